// A pair of shaders on the graphics card.
#pragma once

#include <string>
#include <string_view>

class Program {
public:
    // `defines` holds #define lines that the shaders check.
    Program(std::string_view vertexShader, std::string_view fragmentShader, const std::string& defines = {});
    ~Program();
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    void Use() const;
    int Uniform(const char* name) const; // -1 if not found, which GL ignores; set it while in use

private:
    unsigned handle;
};
