#include "engine/draw/MeshRenderer.h"
#include "engine/base/RectAround.h"
#include "engine/draw/Painter.h"

COMPONENT(MeshRenderer)

// A mesh has y up, but a Renderer draws with y down.
static const Affine flipY = Affine::Scale({1, -1});

void MeshRenderer::Fields(Archive& archive) {
    Renderer::Fields(archive);
    EACH_FIELD(archive, sprite, material);
}

Rect MeshRenderer::OwnBounds() const {
    return flipY.Bounds(RectAround(mesh.vertices, &Mesh::Vertex::position));
}

void MeshRenderer::Draw(Painter& painter) {
    Mesh tinted = mesh;
    for (Mesh::Vertex& vertex : tinted.vertices) vertex.color = vertex.color * color;
    painter.PushTransform(flipY);
    painter.Draw(tinted, sprite, material.get());
    painter.PopTransform();
}
