#include "engine/draw/Stamp.h"
#include "engine/base/Singletons.h"
#include "engine/draw/Material.h"
#include "engine/draw/Program.h"
#include "engine/draw/Texture.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_video.h>
#include <cstddef>
#include <fmt/format.h>

namespace {

constexpr std::string_view VertexShader = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uvIn;
layout(location = 2) in vec4 colorIn;
out vec2 uv;
out vec4 color;

void main() {
    gl_Position = vec4(position.x * 2.0 - 1.0, 1.0 - position.y * 2.0, 0.0, 1.0); // textures begin at the top
    uv = uvIn;
    color = vec4(colorIn.rgb * colorIn.a, colorIn.a);
}
)";

constexpr std::string_view FragmentParts = R"(
uniform sampler2D picture;
const vec4 uvArea = vec4(0.0, 0.0, 1.0, 1.0);
in vec2 uv;
in vec4 color;
out vec4 result;
)";

constexpr std::string_view Plain = "vec4 Paint(vec2 uv) { return vec4(1.0); }";

constexpr std::string_view FragmentShader = "void main() { result = Paint(uv) * color; }";

class Stamper {
public:
    Stamper();
    ~Stamper();

    void Use(const Material* material);
    void Draw(const Mesh& mesh) const;

private:
    const Program& ProgramFor(const std::string& shader);

    std::map<std::string, Program> programs; // keyed by the material's shader
    GLuint arrays = 0, vertexBuffer = 0, indexBuffer = 0;
};

Stamper::Stamper() {
    glGenVertexArrays(1, &arrays);
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    glBindVertexArray(arrays);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    const std::pair<int, size_t> attributes[] = {{2, offsetof(Mesh::Vertex, position)},
                                                 {2, offsetof(Mesh::Vertex, uv)},
                                                 {4, offsetof(Mesh::Vertex, color)}};
    GLuint location = 0;
    for (auto [count, offset] : attributes) {
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location, count, GL_FLOAT, GL_FALSE, sizeof(Mesh::Vertex),
                              reinterpret_cast<const void*>(offset));
        location++;
    }

    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBindVertexArray(0);
}

Stamper::~Stamper() {
    if (!SDL_GL_GetCurrentContext()) return;
    glDeleteVertexArrays(1, &arrays);
    glDeleteBuffers(1, &vertexBuffer);
    glDeleteBuffers(1, &indexBuffer);
}

void Stamper::Use(const Material* material) {
    const Program& program = ProgramFor(material ? material->Shader() : std::string(Plain));
    program.Use();
    if (material) material->Apply(program);
}

const Program& Stamper::ProgramFor(const std::string& shader) {
    const auto known = programs.find(shader);
    if (known != programs.end()) return known->second;
    const std::string fragmentShader = fmt::format("{}{}\n{}", FragmentParts, shader, FragmentShader);
    return programs.try_emplace(shader, VertexShader, fragmentShader).first->second;
}

void Stamper::Draw(const Mesh& mesh) const {
    auto upload = [](GLenum kind, const auto& data) {
        glBufferData(kind, GLsizeiptr(data.size() * sizeof(data[0])), data.data(), GL_STREAM_DRAW);
    };
    glBindVertexArray(arrays);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    upload(GL_ARRAY_BUFFER, mesh.vertices);
    upload(GL_ELEMENT_ARRAY_BUFFER, mesh.triangles);
    glDrawElements(GL_TRIANGLES, GLsizei(mesh.triangles.size()), GL_UNSIGNED_INT, nullptr);
    glBindVertexArray(0);
}

} // namespace

void Stamp(const Mesh& mesh, const Material* material, RenderTexture& into, Stamping mode) {
    if (!SDL_GL_GetCurrentContext()) return;  // without a window there are no textures
    if (material) material->FinishTextures(); // a texture that's still loading would be missing for good
    const Target target = into.AsTarget();
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glViewport(0, 0, target.width, target.height);
    for (GLenum test : {GL_SCISSOR_TEST, GL_DEPTH_TEST, GL_CULL_FACE}) glDisable(test);
    glEnable(GL_BLEND);
    glBlendEquation(mode == Stamping::Covers ? GL_MAX : GL_FUNC_ADD);
    glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA); // only matters for Erases, since GL_MAX ignores it

    auto& stamper = Single<Stamper>();
    stamper.Use(material);
    stamper.Draw(mesh);
}
