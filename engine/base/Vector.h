// Points, directions, rectangles and colors.
#pragma once

#include <algorithm>
#include <cmath>

struct Vector2 {
    float x = 0, y = 0;

    bool operator==(const Vector2&) const = default;
    Vector2 operator-() const { return {-x, -y}; }
    Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    Vector2 operator/(Vector2 o) const { return {x / o.x, y / o.y}; }
    Vector2 operator*(float f) const { return {x * f, y * f}; }
    Vector2 operator/(float f) const { return {x / f, y / f}; }
    Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    Vector2& operator*=(float f) { return *this = *this * f; }
    float Along(bool vertical) const { return vertical ? y : x; }
    float& Along(bool vertical) { return vertical ? y : x; }
    float Length() const { return std::hypot(x, y); }
    float Dot(Vector2 o) const { return x * o.x + y * o.y; }
    Vector2 Normalized() const {
        float length = Length();
        return length > 0 ? *this / length : Vector2{};
    }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    Vector3() = default;
    Vector3(float x_, float y_, float z_ = 0) : x(x_), y(y_), z(z_) {}
    Vector3(Vector2 v, float z_ = 0) : x(v.x), y(v.y), z(z_) {}

    bool operator==(const Vector3&) const = default;
    Vector3 operator-() const { return {-x, -y, -z}; }
    Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vector3 operator*(Vector3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    Vector3& operator-=(Vector3 o) { return *this = *this - o; }
    float Length() const { return std::hypot(x, y, z); }
    Vector2 Flat() const { return {x, y}; }
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;
    bool operator==(const Vector4&) const = default;
};

// Red, green, blue and alpha from 0 to 1, not premultiplied.
struct Color {
    float r = 0, g = 0, b = 0, a = 1;

    static constexpr Color White() { return {1, 1, 1, 1}; }
    static constexpr Color Clear() { return {0, 0, 0, 0}; }
    static constexpr Color Bytes(int red, int green, int blue) { // each up to 255
        return {float(red) / 255, float(green) / 255, float(blue) / 255, 1};
    }
    bool operator==(const Color&) const = default;
    Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    Color operator-(Color o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// A rectangle: its corner with the smallest x and y, and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    bool operator==(const Rect&) const = default;
    Vector2 Position() const { return {x, y}; }
    Vector2 Size() const { return {width, height}; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    float Right() const { return x + width; }
    float Bottom() const { return y + height; } // if y points down, as on pages
    bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Bottom(); }
    bool Overlaps(const Rect& o) const {
        return x < o.Right() && o.x < Right() && y < o.Bottom() && o.y < Bottom();
    }
    Rect Union(const Rect& o) const { // zero-width rects add nothing
        if (width <= 0) return o;
        if (o.width <= 0) return *this;
        const float left = std::min(x, o.x), right = std::max(Right(), o.Right());
        const float top = std::min(y, o.y), bottom = std::max(Bottom(), o.Bottom());
        return {left, top, right - left, bottom - top};
    }
    Rect Intersect(const Rect& o) const {
        const float left = std::max(x, o.x), right = std::min(Right(), o.Right());
        const float top = std::max(y, o.y), bottom = std::min(Bottom(), o.Bottom());
        return {left, top, std::max(0.f, right - left), std::max(0.f, bottom - top)};
    }
};

// A value for each side of a rectangle, such as its margins.
template <class T> struct Sides {
    T left{}, top{}, right{}, bottom{};
    bool operator==(const Sides&) const = default;
};
