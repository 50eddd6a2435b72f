// The shape by which an object of the world is touched, whatever it looks like: by fingers, and by other
// colliders, of which a ContactHandler hears. A Body on the same object or around it moves it.
#pragma once

#include "engine/scene/Object.h"

class Collider : public Component {
public:
    Vector2 offset;         // of the shape from its object
    bool isTrigger = false; // an area that others enter; it stops nothing
    float friction = 0.4f;
    float bounce = 0; // 1: what falls on it comes back as high; of two that collide the greater holds

    float DistanceTo(Vector2 worldPoint) const; // 0 inside
    bool Contains(Vector2 worldPoint) const { return DistanceTo(worldPoint) <= 0; }
    Rect Bounds() const; // in the world

    void Fields(Archive& archive) override;

protected:
    // A shape is all points that lie no farther than the radius from the area between its corners, which lie
    // around the offset: a circle has a single corner.
    virtual std::vector<Vector2> Corners() const = 0;
    virtual float Radius() const { return 0; }

private:
    friend class Physics;
    friend class World;
    friend class Touches;
    struct Shape {
        std::vector<Vector2> corners;
        float radius;
    };
    Shape In(const Affine& fromObject) const;
    Shape InWorld() const { return In(GetObject()->ToWorld()); }
    void Enabled() override { active.push_back(this); }
    void Disabled() override { std::erase(active, this); }

    static inline std::vector<Collider*> active;
};

class BoxCollider : public Collider {
public:
    Vector2 size{1, 1};
    void Fields(Archive& archive) override;

private:
    std::vector<Vector2> Corners() const override;
};

class CircleCollider : public Collider {
public:
    float radius = 0.5f; // stays a circle, where its object is stretched, by the longer side
    void Fields(Archive& archive) override;

private:
    std::vector<Vector2> Corners() const override { return {{}}; }
    float Radius() const override { return radius; }
};

class PolygonCollider : public Collider {
public:
    std::vector<Vector2> points; // one after the other, in either direction; hollows are fine
    void Fields(Archive& archive) override;

private:
    std::vector<Vector2> Corners() const override { return points; }
};
