#include "engine/draw/Program.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_video.h>
#include <array>
#include <fmt/format.h>
#include <stdexcept>

namespace {

// `readLog` is the function that reads the error messages of a shader or of a program.
[[noreturn]] void Fail(decltype(glGetShaderInfoLog)* readLog, GLuint shaderOrProgram) {
    std::array<char, 1000> log{};
    readLog(shaderOrProgram, log.size(), nullptr, log.data());
    throw std::logic_error(fmt::format("A shader is broken: {}", log.data()));
}

void Attach(GLuint program, GLenum kind, const std::string& text) {
    GLuint shader = glCreateShader(kind);
    const char* start = text.c_str();
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint compiled;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (!compiled) Fail(glGetShaderInfoLog, shader);
    glAttachShader(program, shader);
    glDeleteShader(shader); // takes effect once the program is deleted
}

} // namespace

Program::Program(std::string_view vertexShader, std::string_view fragmentShader, const std::string& defines)
    : handle(glCreateProgram()) {
    auto text = [&](std::string_view shader) {
        return fmt::format("#version 300 es\nprecision highp float;\n{}{}", defines, shader);
    };
    Attach(handle, GL_VERTEX_SHADER, text(vertexShader));
    Attach(handle, GL_FRAGMENT_SHADER, text(fragmentShader));
    glLinkProgram(handle);
    GLint linked;
    glGetProgramiv(handle, GL_LINK_STATUS, &linked);
    if (!linked) Fail(glGetProgramInfoLog, handle);
}

Program::~Program() {
    if (SDL_GL_GetCurrentContext()) glDeleteProgram(handle);
}

void Program::Use() const { glUseProgram(handle); }

int Program::Uniform(const char* name) const { return glGetUniformLocation(handle, name); }
