// The area where an object can be touched, whatever it looks like: by fingers, and by other colliders, which
// a ContactHandler is told about. A Body on the same object or one around it moves it.
#pragma once

#include "engine/scene/Object.h"

class Collider : public Component {
public:
    Vector2 offset;         // from the object to the shape
    bool isTrigger = false; // an area that others enter; stops nothing
    float friction = 0.4f;
    float bounce = 0; // 1: things bounce back just as high; if two collide, the higher value counts

    float DistanceTo(Vector2 worldPoint) const; // 0 inside
    bool Contains(Vector2 worldPoint) const { return DistanceTo(worldPoint) <= 0; }
    Rect Bounds() const; // in the world

    void Fields(Archive& archive) override;

protected:
    // A shape is the area between its corners, expanded by the radius: a circle has one corner. Corners are
    // relative to the offset.
    virtual std::vector<Vector2> Corners() const = 0;
    virtual float Radius() const { return 0; }

private:
    friend class Physics;
    friend class World;
    friend class ContactTracker;
    struct Shape {
        std::vector<Vector2> corners;
        float radius;
    };
    Shape ShapeIn(const Affine& fromObject) const;
    Shape ShapeInWorld() const { return ShapeIn(GetObject()->ToWorld()); }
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
    float radius = 0.5f; // stays a circle if its object is stretched, scaled by the longer side
    void Fields(Archive& archive) override;

private:
    std::vector<Vector2> Corners() const override { return {{}}; }
    float Radius() const override { return radius; }
};

class PolygonCollider : public Collider {
public:
    std::vector<Vector2> points; // in order, in either direction; can be concave
    void Fields(Archive& archive) override;

private:
    std::vector<Vector2> Corners() const override { return points; }
};
