// Runs a program and returns its output, including errors, and its exit code.
#pragma once

#include <cstdio>
#include <string>
#include <utility>

inline std::pair<std::string, int> RunProgram(const std::string& program, const std::string& arguments) {
    FILE* output = popen(("\"" + program + "\" 2>&1 " + arguments).c_str(), "r");
    std::string text;
    for (int c; (c = fgetc(output)) != EOF;) text += char(c);
    return {text, WEXITSTATUS(pclose(output))};
}
