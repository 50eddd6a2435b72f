// Triangles whose corners are free: bands, stamps, pages that turn.
#pragma once

#include "engine/base/Vector.h"

#include <array>
#include <cstdint>
#include <vector>

struct Mesh {
    struct Vertex {
        Vector2 position;
        Vector2 uv;                   // 0 to 1 is the whole picture, which repeats beyond
        Color color = Color::White(); // times the picture; from corner to corner it passes smoothly
    };
    std::vector<Vertex> vertices;
    std::vector<uint32_t> triangles; // three vertices each. Edges look smooth if their alpha runs out

    // Corners one after the other, around the quad.
    void AddQuad(const std::array<Vertex, 4>& corners) {
        auto first = uint32_t(vertices.size());
        vertices.insert(vertices.end(), corners.begin(), corners.end());
        for (uint32_t corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
    }
    void Clear() { vertices.clear(), triangles.clear(); }
};
