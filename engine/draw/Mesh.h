// Triangles of any shape: bands, stamps, turning pages.
#pragma once

#include "engine/base/Vector.h"

#include <array>
#include <cstdint>
#include <vector>

struct Mesh {
    struct Vertex {
        Vector2 position;
        Vector2 uv;                   // 0 to 1 covers the whole picture, which repeats beyond that
        Color color = Color::White(); // multiplied by the picture; blends smoothly between corners
    };
    std::vector<Vertex> vertices;
    std::vector<uint32_t> triangles; // three vertices each; edges look smooth if their alpha fades to 0

    // Takes the corners in order around the quad.
    void AddQuad(const std::array<Vertex, 4>& corners) {
        auto first = uint32_t(vertices.size());
        vertices.insert(vertices.end(), corners.begin(), corners.end());
        for (uint32_t corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
    }
    void Clear() {
        vertices.clear();
        triangles.clear();
    }
};
