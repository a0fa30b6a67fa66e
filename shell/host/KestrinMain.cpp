#include "shell/host/Commands.h"

int main(int argc, char** argv) { return Kestrin::RunCommand({argv + 1, argv + argc}); }
