#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Painter.h"

COMPONENT(MeshRenderer)

static const Affine upwards = Affine::Scale({1, -1});

void MeshRenderer::Fields(Archive& archive) {
    Renderer::Fields(archive);
    EACH_FIELD(archive, sprite, material);
}

Rect MeshRenderer::OwnBounds() const {
    if (mesh.vertices.empty()) return {};
    Vector2 first = mesh.vertices[0].position, last = first;
    for (const Mesh::Vertex& vertex : mesh.vertices) {
        first = {std::min(first.x, vertex.position.x), std::min(first.y, vertex.position.y)};
        last = {std::max(last.x, vertex.position.x), std::max(last.y, vertex.position.y)};
    }
    return upwards.Bounds({first.x, first.y, last.x - first.x, last.y - first.y});
}

void MeshRenderer::Draw(Painter& painter) {
    Mesh tinted = mesh;
    for (Mesh::Vertex& vertex : tinted.vertices) vertex.color = vertex.color * color;
    painter.PushTransform(upwards);
    painter.Draw(tinted, sprite, material.get());
    painter.PopTransform();
}
