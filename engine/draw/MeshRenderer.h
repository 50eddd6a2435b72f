// Draws a mesh at its object's position, with y up.
#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"

class MeshRenderer : public Renderer {
public:
    Mesh mesh;
    Sprite sprite;
    std::shared_ptr<Material> material;

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;
};
