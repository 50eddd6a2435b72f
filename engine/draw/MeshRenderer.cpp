#include "engine/draw/MeshRenderer.h"
#include "engine/base/RectAround.h"
#include "engine/draw/Painter.h"

COMPONENT(MeshRenderer)

static const Affine upwards = Affine::Scale({1, -1});

void MeshRenderer::Fields(Archive& archive) {
    Renderer::Fields(archive);
    EACH_FIELD(archive, sprite, material);
}

Rect MeshRenderer::OwnBounds() const {
    return upwards.Bounds(RectAround(mesh.vertices, &Mesh::Vertex::position));
}

void MeshRenderer::Draw(Painter& painter) {
    Mesh tinted = mesh;
    for (Mesh::Vertex& vertex : tinted.vertices) vertex.color = vertex.color * color;
    painter.PushTransform(upwards);
    painter.Draw(tinted, sprite, material.get());
    painter.PopTransform();
}
