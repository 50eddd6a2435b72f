#include "engine/draw/Quads.h"
#include "engine/draw/Material.h"
#include "engine/draw/Shaders.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_video.h>
#include <cstddef>
#include <fmt/format.h>

namespace {

constexpr int MaskUnit = 15; // the texture unit for masks; materials use the lower ones

std::unique_ptr<Program> MakeProgram(int traits, std::string_view paint) {
    std::string defines;
    if (traits & DrawState::WithPicture) defines += "#define PICTURE\n";
    if (traits & DrawState::WithEdges) defines += "#define EDGES\n";
    if (traits & DrawState::WithBorder) defines += "#define BORDER\n";
    if (traits & DrawState::Clipped) defines += "#define CLIPPED\n";
    if (traits & DrawState::Masked) defines += "#define MASKED\n";

    auto make = [&](std::string_view corners, std::string_view parts, std::string_view fragment) {
        return std::make_unique<Program>(fmt::format("{}{}", Shaders::Place, corners),
                                         fmt::format("{}{}{}{}", Shaders::Cover, parts, paint, fragment),
                                         defines);
    };
    if (traits & DrawState::Glyphs) return make(Shaders::GlyphVertex, "", Shaders::GlyphFragment);
    bool isMesh = traits & DrawState::Triangles;
    if (paint.empty()) paint = isMesh ? Shaders::PaintRepeated : Shaders::Paint;
    if (!(traits & DrawState::WithPicture)) paint = "";
    return isMesh ? make(Shaders::TriangleVertex, Shaders::TriangleParts, Shaders::TriangleFragment)
                  : make(Shaders::BoxVertex, Shaders::BoxParts, Shaders::BoxFragment);
}

} // namespace

Quads::Quads() {
    glGenBuffers(1, &indexBuffer);
    glGenTextures(1, &white);
    glBindTexture(GL_TEXTURE_2D, white);
    const uint32_t pixel = 0xffffffff;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    struct Attribute {
        int count;
        size_t offset;
        GLenum type = GL_FLOAT;
    };
    auto describe = [&](Corners& corners, size_t stride, std::initializer_list<Attribute> attributes) {
        glGenVertexArrays(1, &corners.arrays);
        glGenBuffers(1, &corners.buffer);
        glBindVertexArray(corners.arrays);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
        glBindBuffer(GL_ARRAY_BUFFER, corners.buffer);
        GLuint location = 0;
        for (auto [count, offset, type] : attributes) {
            glEnableVertexAttribArray(location);
            glVertexAttribPointer(location++, count, type, type == GL_UNSIGNED_BYTE, GLsizei(stride),
                                  reinterpret_cast<const void*>(offset));
        }
    };
    describe(boxCorners, sizeof(BoxVertex),
             {{2, offsetof(BoxVertex, position)},
              {2, offsetof(BoxVertex, local)},
              {4, offsetof(BoxVertex, halfSize)},
              {4, offsetof(BoxVertex, radii)},
              {4, offsetof(BoxVertex, color), GL_UNSIGNED_BYTE},
              {2, offsetof(BoxVertex, opacity)},
              {2, offsetof(BoxVertex, uv)},
              {4, offsetof(BoxVertex, uvArea)},
              {4, offsetof(BoxVertex, tint), GL_UNSIGNED_BYTE},
              {4, offsetof(BoxVertex, border)},
              {4, offsetof(BoxVertex, borderColor.left), GL_UNSIGNED_BYTE},
              {4, offsetof(BoxVertex, borderColor.top), GL_UNSIGNED_BYTE},
              {4, offsetof(BoxVertex, borderColor.right), GL_UNSIGNED_BYTE},
              {4, offsetof(BoxVertex, borderColor.bottom), GL_UNSIGNED_BYTE}});
    describe(glyphCorners, sizeof(GlyphVertex),
             {{2, offsetof(GlyphVertex, position)},
              {3, offsetof(GlyphVertex, x), GL_UNSIGNED_SHORT},
              {4, offsetof(GlyphVertex, color), GL_UNSIGNED_BYTE}});
    describe(triangleCorners, sizeof(TriangleVertex),
             {{2, offsetof(TriangleVertex, position)},
              {2, offsetof(TriangleVertex, uv)},
              {4, offsetof(TriangleVertex, uvArea)},
              {4, offsetof(TriangleVertex, color), GL_UNSIGNED_BYTE}});
    glBindVertexArray(0);
}

Quads::~Quads() {
    if (!SDL_GL_GetCurrentContext()) return;
    for (Corners* corners : {&boxCorners, &glyphCorners, &triangleCorners}) {
        glDeleteVertexArrays(1, &corners->arrays);
        glDeleteBuffers(1, &corners->buffer);
    }
    glDeleteBuffers(1, &indexBuffer);
    glDeleteTextures(1, &white);
}

template <class Change>
static void ForEachVertex(const DrawState& state, const Item& item, Vertices& vertices, Change change) {
    const uint32_t corners = state.Corners();
    for (uint32_t i = item.first * corners; i < (item.first + item.count) * corners; i++) {
        if (state.traits & DrawState::Glyphs)
            change(vertices.glyphs[i]);
        else if (state.traits & DrawState::Triangles)
            change(vertices.triangles[i]);
        else
            change(vertices.boxes[i]);
    }
}

void Vertices::Fade(const DrawState& state, const Item& item, float opacity) {
    ForEachVertex(state, item, *this, [&](auto& vertex) {
        if constexpr (requires { vertex.opacity; })
            vertex.opacity *= opacity;
        else
            vertex.color.a = Rgba::Byte(float(vertex.color.a) / 255 * opacity);
    });
}

void Quads::Upload(const Vertices& vertices, const std::vector<Layer*>& layers) {
    std::vector<uint32_t> indices;
    for (Layer* layer : layers)
        for (Batch& batch : layer->batches) {
            batch.firstIndex = indices.size();
            const uint32_t corners = batch.state.Corners();
            for (const Item& item : batch.items) {
                for (uint32_t i = item.first * corners; i < (item.first + item.count) * corners;
                     i += corners) {
                    indices.insert(indices.end(), {i, i + 1, i + 2});
                    if (corners == 4) indices.insert(indices.end(), {i, i + 2, i + 3});
                }
            }
            batch.indices = indices.size() - batch.firstIndex;
        }

    glBindVertexArray(0);
    auto upload = [](GLenum kind, GLuint buffer, const auto& data) {
        glBindBuffer(kind, buffer);
        glBufferData(kind, GLsizeiptr(data.size() * sizeof(data[0])), data.data(), GL_STREAM_DRAW);
    };
    upload(GL_ARRAY_BUFFER, boxCorners.buffer, vertices.boxes);
    upload(GL_ARRAY_BUFFER, glyphCorners.buffer, vertices.glyphs);
    upload(GL_ARRAY_BUFFER, triangleCorners.buffer, vertices.triangles);
    upload(GL_ELEMENT_ARRAY_BUFFER, indexBuffer, indices);
}

const Program& Quads::Use(const DrawState& state) {
    std::string shader = state.material ? state.material->Shader() : "";
    auto& program = programs[{state.traits, shader}];
    if (!program) program = MakeProgram(state.traits, shader);
    program->Use();
    if (state.traits & DrawState::Glyphs)
        glBindTexture(GL_TEXTURE_2D_ARRAY, atlas.Handle());
    else
        glBindTexture(GL_TEXTURE_2D, state.texture ? state.texture : white);
    if (state.material) state.material->Apply(*program);
    return *program;
}

void Quads::Draw(const Layer& layer, const std::vector<Clip>& clips, const Target& target, const Rect& area) {
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glViewport(0, 0, int(area.width), int(area.height));
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBlendEquation(layer.isUnion ? GL_MAX : GL_FUNC_ADD);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    // Rows start at the bottom in the window, but at the top in textures.
    float upwards = target.framebuffer ? 1 : -1;

    for (const Batch& batch : layer.batches) {
        const DrawState& state = batch.state;
        const Program& program = Use(state);
        glUniform4f(program.Uniform("view"), 2 / area.width, 2 / area.height * upwards,
                    -2 * area.x / area.width - 1, (-2 * area.y / area.height - 1) * upwards);
        const Corners& corners = state.traits & DrawState::Glyphs      ? glyphCorners
                                 : state.traits & DrawState::Triangles ? triangleCorners
                                                                       : boxCorners;
        glBindVertexArray(corners.arrays);

        const Clip& clip = clips[size_t(state.clip)];
        if (state.clip == 0) {
            glDisable(GL_SCISSOR_TEST);
        } else {
            Rect r = clip.bounds;
            glEnable(GL_SCISSOR_TEST);
            glScissor(int(r.x - area.x), int(upwards > 0 ? r.y - area.y : area.Bottom() - r.Bottom()),
                      int(r.width), int(r.height));
        }
        if (state.traits & DrawState::Clipped) {
            const Affine& frame = clip.toLocal;
            const float matrix[] = {frame.right.x,  frame.right.y,  0, frame.down.x, frame.down.y, 0,
                                    frame.origin.x, frame.origin.y, 1};
            glUniformMatrix3fv(program.Uniform("clipFrame"), 1, GL_FALSE, matrix);
            glUniform2f(program.Uniform("clipHalfSize"), clip.halfSize.x, clip.halfSize.y);
            glUniform2f(program.Uniform("clipPixelsPerPoint"), clip.pixelsPerPoint.x, clip.pixelsPerPoint.y);
            glUniform4f(program.Uniform("clipRadii"), clip.radii.topLeft, clip.radii.topRight,
                        clip.radii.bottomRight, clip.radii.bottomLeft);
            glUniform4f(program.Uniform("clipBorder"), clip.border.left, clip.border.top, clip.border.right,
                        clip.border.bottom);
        }
        if (state.traits & DrawState::Masked) {
            glActiveTexture(GL_TEXTURE0 + MaskUnit);
            glBindTexture(GL_TEXTURE_2D, clip.mask->Handle());
            glActiveTexture(GL_TEXTURE0);
            glUniform1i(program.Uniform("mask"), MaskUnit);
            glUniform2f(program.Uniform("maskOrigin"), clip.maskOrigin.x, clip.maskOrigin.y);
            glUniform1i(program.Uniform("isHole"), clip.isHole);
        }

        drawCalls++;
        glDrawElements(GL_TRIANGLES, GLsizei(batch.indices), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(batch.firstIndex * sizeof(uint32_t)));
    }
    glDisable(GL_SCISSOR_TEST);
    glBindVertexArray(0);
}
