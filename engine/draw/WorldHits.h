// WorldHits: finds the topmost object under a finger in the world. It knows the parts of pages, such as
// CanvasImage. Anything else, such as colliders, needs a function that finds it:
//
//     static const WorldHits colliderHits([](Vector2 worldPoint) { ... });
#pragma once

#include "engine/scene/Object.h"

class Camera;
class Renderer;

class WorldHits {
public:
    using Find = std::vector<Ref<Object>> (*)(Vector2 worldPoint);
    explicit WorldHits(Find find) { Finders().push_back(find); }

    static Ref<Object> Topmost(Vector2 screenPoint);
    static bool IsOverPage(Vector2 screenPoint); // colliders alone don't count

private:
    struct Hit {
        Ref<Object> object;
        const Renderer* part = nullptr; // the part of a page that was hit; null for other things in the world
    };
    static std::vector<Hit> FindAll(const Camera& camera, Vector2 screenPoint);
    static std::vector<Find>& Finders() {
        static std::vector<Find> all;
        return all;
    }
};
