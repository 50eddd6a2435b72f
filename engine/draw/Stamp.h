// Draws meshes into textures immediately, not with the frame. Existing contents are kept.
#pragma once

#include "engine/draw/Mesh.h"

class Material;
class RenderTexture;

enum class Stamping {
    Covers, // each pixel of the texture keeps the stronger value
    Erases, // removes what's underneath
};

// Takes a single draw call. The texture goes from (0, 0) at the lower left to (1, 1) at the upper right.
// Without a material, the mesh is drawn in its own colors.
void Stamp(const Mesh& mesh, const Material* material, RenderTexture& into, Stamping mode = Stamping::Covers);
