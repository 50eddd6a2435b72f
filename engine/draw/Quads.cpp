#include "engine/draw/Quads.h"
#include "engine/draw/Material.h"
#include "engine/draw/Shaders.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_video.h>
#include <cstddef>
#include <fmt/format.h>

namespace {

constexpr int MaskUnit = 15; // the texture unit for masks; materials use the lower ones

// The part of the shader that paints the picture: the material's own, if it has one.
std::string_view PaintShader(int traits, std::string_view materialShader) {
    if (!(traits & DrawState::Painted)) return "";
    if (!materialShader.empty()) return materialShader;
    return traits & DrawState::Triangles ? Shaders::PaintRepeated : Shaders::Paint;
}

// `materialShader` is empty without a material.
std::unique_ptr<Program> MakeProgram(int traits, std::string_view materialShader) {
    std::string defines;
    if (traits & DrawState::Painted) defines += "#define PICTURE\n";
    if (traits & DrawState::WithEdges) defines += "#define EDGES\n";
    if (traits & DrawState::WithBorder) defines += "#define BORDER\n";
    if (traits & DrawState::Clipped) defines += "#define CLIPPED\n";
    if (traits & DrawState::Masked) defines += "#define MASKED\n";

    std::string_view vertexMain = Shaders::BoxVertex;
    std::string_view fragmentInputs = Shaders::BoxParts, fragmentMain = Shaders::BoxFragment;
    if (traits & DrawState::Glyphs) {
        vertexMain = Shaders::GlyphVertex;
        fragmentInputs = "";
        fragmentMain = Shaders::GlyphFragment;
    } else if (traits & DrawState::Triangles) {
        vertexMain = Shaders::TriangleVertex;
        fragmentInputs = Shaders::TriangleParts;
        fragmentMain = Shaders::TriangleFragment;
    }
    const std::string vertexShader = fmt::format("{}{}", Shaders::Place, vertexMain);
    const std::string fragmentShader = fmt::format("{}{}{}{}", Shaders::Cover, fragmentInputs,
                                                   PaintShader(traits, materialShader), fragmentMain);
    return std::make_unique<Program>(vertexShader, fragmentShader, defines);
}

// A field of a vertex.
struct Attribute {
    int count; // how many numbers it has
    size_t offset;
    GLenum type = GL_FLOAT;
};

// Tells the graphics card where a vertex has its fields. They're numbered in this order, as in the shaders.
void Describe(size_t vertexSize, std::initializer_list<Attribute> attributes) {
    GLuint location = 0;
    for (const Attribute& attribute : attributes) {
        const bool isColor = attribute.type == GL_UNSIGNED_BYTE; // shaders read its bytes as 0 to 1
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location, attribute.count, attribute.type, isColor, GLsizei(vertexSize),
                              reinterpret_cast<const void*>(attribute.offset));
        location++;
    }
}

void AddIndices(const Batch& batch, std::vector<uint32_t>& indices) {
    const uint32_t corners = batch.state.Corners();
    for (const Item& item : batch.items)
        for (uint32_t shape = item.first; shape < item.first + item.count; shape++) {
            const uint32_t corner = shape * corners;
            indices.insert(indices.end(), {corner, corner + 1, corner + 2});
            if (corners == 4) indices.insert(indices.end(), {corner, corner + 2, corner + 3});
        }
}

// Lists the corners of all triangles to draw, and notes in each batch which part of the list is its own.
std::vector<uint32_t> MakeIndices(const std::vector<Layer*>& layers) {
    std::vector<uint32_t> indices;
    for (Layer* layer : layers)
        for (Batch& batch : layer->batches) {
            batch.firstIndex = indices.size();
            AddIndices(batch, indices);
            batch.indexCount = indices.size() - batch.firstIndex;
        }
    return indices;
}

unsigned WhitePixel() {
    unsigned texture;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    const uint32_t pixel = 0xffffffff;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    return texture;
}

// Makes this area of the page fill the target, whose coordinates go from -1 to 1 in both directions. x
// becomes 2 * (x - area.x) / area.width - 1, which the shader computes with a factor and an offset.
void SetView(const Program& program, const Rect& area, bool firstRowIsTop) {
    const float flip = firstRowIsTop ? 1 : -1;
    const Vector2 factor{2 / area.width, 2 / area.height * flip};
    const Vector2 offset{-2 * area.x / area.width - 1, (-2 * area.y / area.height - 1) * flip};
    glUniform4f(program.Uniform("view"), factor.x, factor.y, offset.x, offset.y);
}

void SetScissor(const Rect& bounds, const Rect& area, bool firstRowIsTop) {
    const float x = bounds.x - area.x;
    const float y = firstRowIsTop ? bounds.y - area.y : area.Bottom() - bounds.Bottom();
    glEnable(GL_SCISSOR_TEST);
    glScissor(int(x), int(y), int(bounds.width), int(bounds.height));
}

void SetClipShape(const Program& program, const Clip& clip) {
    const Affine& toLocal = clip.toLocal;
    const float matrix[] = {toLocal.right.x,  toLocal.right.y,  0, toLocal.down.x, toLocal.down.y, 0,
                            toLocal.origin.x, toLocal.origin.y, 1};
    glUniformMatrix3fv(program.Uniform("clipFrame"), 1, GL_FALSE, matrix);
    glUniform2f(program.Uniform("clipHalfSize"), clip.halfSize.x, clip.halfSize.y);
    glUniform2f(program.Uniform("clipPixelsPerPoint"), clip.pixelsPerPoint.x, clip.pixelsPerPoint.y);
    glUniform4f(program.Uniform("clipRadii"), clip.radii.topLeft, clip.radii.topRight, clip.radii.bottomRight,
                clip.radii.bottomLeft);
    glUniform4f(program.Uniform("clipBorder"), clip.border.left, clip.border.top, clip.border.right,
                clip.border.bottom);
}

void SetMask(const Program& program, const Clip& clip) {
    glActiveTexture(GL_TEXTURE0 + MaskUnit);
    glBindTexture(GL_TEXTURE_2D, clip.mask->Handle());
    glActiveTexture(GL_TEXTURE0);
    glUniform1i(program.Uniform("mask"), MaskUnit);
    glUniform2f(program.Uniform("maskOrigin"), clip.maskOrigin.x, clip.maskOrigin.y);
    glUniform1i(program.Uniform("isHole"), clip.isHole);
}

void SetClip(const Program& program, const DrawState& state, const Clip& clip, const Rect& area,
             bool firstRowIsTop) {
    const bool isWholePage = state.clip == DrawState::WholePage;
    if (isWholePage)
        glDisable(GL_SCISSOR_TEST);
    else
        SetScissor(clip.bounds, area, firstRowIsTop);
    if (state.traits & DrawState::Clipped) SetClipShape(program, clip);
    if (state.traits & DrawState::Masked) SetMask(program, clip);
}

} // namespace

Quads::Quads() {
    glGenBuffers(1, &indexBuffer);
    white = WhitePixel();
    auto create = [&](VertexArray& array, size_t vertexSize, std::initializer_list<Attribute> attributes) {
        glGenVertexArrays(1, &array.handle);
        glGenBuffers(1, &array.buffer);
        glBindVertexArray(array.handle);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
        glBindBuffer(GL_ARRAY_BUFFER, array.buffer);
        Describe(vertexSize, attributes);
    };
    // An attribute can read several fields in a row. If so, the comment names those after the first.
    create(boxes, sizeof(BoxVertex),
           {{2, offsetof(BoxVertex, position)},
            {2, offsetof(BoxVertex, local)},
            {4, offsetof(BoxVertex, halfSize)}, // and pixelsPerPoint
            {4, offsetof(BoxVertex, radii)},
            {4, offsetof(BoxVertex, color), GL_UNSIGNED_BYTE},
            {2, offsetof(BoxVertex, opacity)}, // and level
            {2, offsetof(BoxVertex, uv)},
            {4, offsetof(BoxVertex, uvArea)},
            {4, offsetof(BoxVertex, tint), GL_UNSIGNED_BYTE},
            {4, offsetof(BoxVertex, border)},
            {4, offsetof(BoxVertex, borderColor.left), GL_UNSIGNED_BYTE},
            {4, offsetof(BoxVertex, borderColor.top), GL_UNSIGNED_BYTE},
            {4, offsetof(BoxVertex, borderColor.right), GL_UNSIGNED_BYTE},
            {4, offsetof(BoxVertex, borderColor.bottom), GL_UNSIGNED_BYTE}});
    create(glyphs, sizeof(GlyphVertex),
           {{2, offsetof(GlyphVertex, position)},
            {3, offsetof(GlyphVertex, x), GL_UNSIGNED_SHORT}, // and y and layer
            {4, offsetof(GlyphVertex, color), GL_UNSIGNED_BYTE}});
    create(triangles, sizeof(TriangleVertex),
           {{2, offsetof(TriangleVertex, position)},
            {2, offsetof(TriangleVertex, uv)},
            {4, offsetof(TriangleVertex, uvArea)},
            {4, offsetof(TriangleVertex, color), GL_UNSIGNED_BYTE}});
    glBindVertexArray(0);
}

Quads::~Quads() {
    if (!SDL_GL_GetCurrentContext()) return;
    for (VertexArray* array : {&boxes, &glyphs, &triangles}) {
        glDeleteVertexArrays(1, &array->handle);
        glDeleteBuffers(1, &array->buffer);
    }
    glDeleteBuffers(1, &indexBuffer);
    glDeleteTextures(1, &white);
}

void Vertices::Fade(const DrawState& state, const Item& item, float opacity) {
    const uint32_t verticesPerShape = state.Corners();
    const uint32_t firstVertex = item.first * verticesPerShape;
    const uint32_t endVertex = firstVertex + item.count * verticesPerShape;
    const auto fadeColors = [&](auto& vertices) {
        for (uint32_t i = firstVertex; i < endVertex; i++) {
            Rgba& color = vertices[i].color;
            color.a = Rgba::Byte(float(color.a) / 255 * opacity);
        }
    };
    if (state.traits & DrawState::Glyphs)
        fadeColors(glyphs);
    else if (state.traits & DrawState::Triangles)
        fadeColors(triangles);
    else
        for (uint32_t i = firstVertex; i < endVertex; i++) boxes[i].opacity *= opacity;
}

void Quads::Upload(const Vertices& vertices, const std::vector<Layer*>& layers) {
    const std::vector<uint32_t> indices = MakeIndices(layers);
    glBindVertexArray(0); // binding the index buffer would change any vertex array that's still bound
    auto upload = [](GLenum kind, GLuint buffer, const auto& data) {
        glBindBuffer(kind, buffer);
        glBufferData(kind, GLsizeiptr(data.size() * sizeof(data[0])), data.data(), GL_STREAM_DRAW);
    };
    upload(GL_ARRAY_BUFFER, boxes.buffer, vertices.boxes);
    upload(GL_ARRAY_BUFFER, glyphs.buffer, vertices.glyphs);
    upload(GL_ARRAY_BUFFER, triangles.buffer, vertices.triangles);
    upload(GL_ELEMENT_ARRAY_BUFFER, indexBuffer, indices);
}

const Program& Quads::UseProgramFor(const DrawState& state) {
    std::string shader = state.material ? state.material->Shader() : "";
    auto& program = programs[{state.traits, shader}];
    if (!program) program = MakeProgram(state.traits, shader);
    program->Use();
    if (state.traits & DrawState::Glyphs)
        glBindTexture(GL_TEXTURE_2D_ARRAY, atlas.UpdateTexture());
    else
        glBindTexture(GL_TEXTURE_2D, state.texture ? state.texture : white);
    if (state.material) state.material->Apply(*program);
    return *program;
}

const Quads::VertexArray& Quads::ArrayFor(const DrawState& state) const {
    if (state.traits & DrawState::Glyphs) return glyphs;
    if (state.traits & DrawState::Triangles) return triangles;
    return boxes;
}

void Quads::Draw(const Layer& layer, const std::vector<Clip>& clips, const Target& target, const Rect& area) {
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glViewport(0, 0, int(area.width), int(area.height));
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBlendEquation(layer.isUnion ? GL_MAX : GL_FUNC_ADD);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    const bool firstRowIsTop = target.framebuffer != 0; // in a texture; the window's rows start at the bottom

    for (const Batch& batch : layer.batches) {
        const DrawState& state = batch.state;
        const Program& program = UseProgramFor(state);
        SetView(program, area, firstRowIsTop);
        SetClip(program, state, clips[size_t(state.clip)], area, firstRowIsTop);
        glBindVertexArray(ArrayFor(state).handle);
        drawCalls++;
        glDrawElements(GL_TRIANGLES, GLsizei(batch.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(batch.firstIndex * sizeof(uint32_t)));
    }
    glDisable(GL_SCISSOR_TEST);
    glBindVertexArray(0);
}
