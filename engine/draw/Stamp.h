// Prints meshes into textures at once, apart from what frames draw. What was there before stays.
#pragma once

#include "engine/draw/Mesh.h"

class Material;
class RenderTexture;

enum class Stamping {
    Covers, // leaves each point of the texture with the stronger of both
    Rubs,   // takes away what lies below
};

// In a single draw call. The texture reaches from (0, 0) at its lower left to (1, 1) at its upper right.
// Without a material the mesh has its colours alone.
void Stamp(const Mesh& mesh, const Material* material, RenderTexture& into, Stamping way = Stamping::Covers);
