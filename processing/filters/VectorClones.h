#pragma once

// Marks a function whose loop is worth a second version for processors with 256-bit vectors; the program
// chooses when it starts. Both versions give the same results. Functions that it calls must be inlined to get
// there.
#define VECTOR_CLONES __attribute__((target_clones("avx2", "default")))
