#pragma once

// Messages for developers, written like
//
//     BDDebuggerString(".\\Blocks", 192, "Blocks")("attempt %d of %d", i, attempts);
//
// which makes the line ".\Blocks(192) : Blocks : attempt 1 of 3". The base class drops it; a class that
// wants to see the text replaces Output.

#include <functional>
#include <string>

class BDDebuggerString {
  public:
    // A negative line means that there is no location; file and module may be null.
    BDDebuggerString(const char* file, int line, const char* module);
    virtual ~BDDebuggerString() = default;

    // "file(line)", the file with or without its folders; empty without a location.
    std::string GetLocation(bool fileNameOnly) const;

    // A message keeps its first 2047 bytes and then says that it was cut.
    void operator()(const char* format, ...) __attribute__((format(printf, 2, 3)));

  protected:
    // Gets each message whole: prefix, text and, when there is a prefix, a line break.
    virtual void Output(const std::string& text);

    const std::string& Module() const { return m_module; }

  private:
    std::string m_file;
    int m_line;
    std::string m_module;
};

// Shows its messages to the user.
class BDDebuggerMessageBox : public BDDebuggerString {
  public:
    using BDDebuggerString::BDDebuggerString;

    using Handler = std::function<void(const std::string& title, const std::string& text)>;
    // How the process shows a message; standard error until a program with windows sets its own. An empty
    // handler brings standard error back. The handler may be called on any thread.
    static void SetHandler(Handler handler);

  protected:
    void Output(const std::string& text) override;
};
