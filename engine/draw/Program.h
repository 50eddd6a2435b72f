// A pair of shaders on the graphics card.
#pragma once

#include <string>
#include <string_view>

class Program {
public:
    // The defines are names that the shaders test.
    Program(std::string_view vertexShader, std::string_view fragmentShader, const std::string& defines = {});
    ~Program();
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    void Use() const;
    int Uniform(const char* name) const; // to be set while in use; -1, which sets nothing, if there is none

private:
    unsigned handle;
};
