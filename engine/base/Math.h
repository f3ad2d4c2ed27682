/*
 * Does the arithmetic of the screen on plain values, from vectors and rectangles to colours and 2D
 * maps. Apart from the compound assignments, the operators return new values and leave their
 * operands alone. A `Rect` is stored as corner and size but cut through its corners, and an
 * `Affine` treats points, which it shifts, differently from directions, which it doesn't.
 */
#pragma once

// Small value types of the screen: points, sizes, rectangles, colours.

#include <algorithm>
#include <cmath>

namespace Engine {

struct Vector2 {
    float x = 0;
    float y = 0;

    constexpr bool operator==(const Vector2&) const = default;
    constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    // Component by component, not a dot product: {2, 3} * {4, 5} is {8, 15}.
    constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vector2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vector2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    constexpr Vector2& operator*=(float f) { return *this = *this * f; }

    // Enough for comparing distances, without the cost of a root: {3, 4} gives 25, where `Length`
    // gives 5.
    constexpr float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }
};

struct Vector3 {
    float x = 0;
    float y = 0;
    float z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Not explicit, so a `Vector2` can be passed where a `Vector3` is expected and lands at z = 0.
    constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

    constexpr Vector2 XY() const { return {x, y}; }

    constexpr bool operator==(const Vector3&) const = default;
    constexpr Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator*(Vector3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    constexpr Vector3& operator-=(Vector3 o) { return *this = *this - o; }

    constexpr float SquaredLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }
};

/// An axis-aligned rectangle: lower left corner and size; y points up.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    // `min` has to be the lower left corner: (1, 2) and (4, 6) give {1, 2, 3, 4}, while swapped
    // corners give negative sizes, which `IsEmpty` reports as empty.
    static constexpr Rect FromCorners(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

    constexpr bool operator==(const Rect&) const = default;
    constexpr float MaxX() const { return x + width; }
    constexpr float MaxY() const { return y + height; }
    constexpr Vector2 Min() const { return {x, y}; }
    constexpr Vector2 Max() const { return {MaxX(), MaxY()}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool IsEmpty() const { return width <= 0 || height <= 0; }
    // The left and lower edges belong to the rectangle, the right and upper ones don't, so a point
    // on the border between two neighbours lies in just one of them.
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < MaxX() && p.y < MaxY(); }
    constexpr bool Overlaps(const Rect& o) const {
        // The comparisons are strict: rectangles that only share an edge don't overlap.
        return o.x < MaxX() && x < o.MaxX() && o.y < MaxY() && y < o.MaxY();
    }
    constexpr Rect Intersection(const Rect& o) const {
        const Vector2 min{std::max(x, o.x), std::max(y, o.y)};
        const Vector2 max{std::min(MaxX(), o.MaxX()), std::min(MaxY(), o.MaxY())};
        // Without overlap the upper corner would fall below the lower one; raising it makes the
        // size zero instead of negative. {0, 0, 2, 2} and {5, 0, 2, 2} give min.x = 5 and max.x =
        // 2, hence {5, 0, 0, 2}.
        return FromCorners(min, {std::max(min.x, max.x), std::max(min.y, max.y)});
    }
};

/// Red, green, blue and alpha from 0 to 1, not premultiplied.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    constexpr bool operator==(const Color&) const = default;
    // Tints by channel: white changes nothing, and two alphas of 0.5 give 0.25.
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

inline constexpr Color kWhite{1, 1, 1, 1};
inline constexpr Color kBlack{0, 0, 0, 1};
inline constexpr Color kClear{0, 0, 0, 0};

// `t` is not limited here: from 0 to 10, a `t` of 1.5 gives 15. Pass it through `Clamp01` where
// overshooting is unwanted.
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }
constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t) { return a + (b - a) * t; }
constexpr Vector3 Lerp(Vector3 a, Vector3 b, float t) { return a + (b - a) * t; }
constexpr Color Lerp(const Color& a, const Color& b, float t) {
    // Alpha doesn't weigh the other channels, so halfway from `kClear` to `kWhite` is a half
    // transparent grey, 0.5 in all four.
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}
constexpr float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }

/// A 2D affine map: x' = a x + c y + tx, y' = b x + d y + ty.
struct Affine {
    float a = 1;
    float b = 0;
    float c = 0;
    float d = 1;
    float tx = 0;
    float ty = 0;

    constexpr bool operator==(const Affine&) const = default;
    constexpr Vector2 Apply(Vector2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // Leaves out the shift, as befits a difference between two points.
    constexpr Vector2 ApplyDirection(Vector2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
    /// First `inner`, then this one.
    constexpr Affine operator*(const Affine& inner) const {
        // The columns of `inner` are directions and its shift is a point. Scaling by 2 after a
        // shift by (3, 0) gives tx = 6: the point (1, 0) goes to 2 * 1 + 6 = 8, the same as (1 +
        // 3) * 2.
        const Vector2 x = ApplyDirection({inner.a, inner.b});
        const Vector2 y = ApplyDirection({inner.c, inner.d});
        const Vector2 t = Apply({inner.tx, inner.ty});
        return {x.x, x.y, y.x, y.y, t.x, t.y};
    }
    /// The map back. Where a scale is zero, everything maps to the origin instead of to no number.
    constexpr Affine Inverse() const {
        const float determinant = a * d - b * c;
        if (determinant == 0)
            return {0, 0, 0, 0, 0, 0};
        const float f = 1 / determinant;
        // For {2, 0, 0, 4, 6, 8} the determinant is 8 and the result {0.5, 0, 0, 0.25, -3, -2},
        // which takes (6, 8) back to the origin.
        return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
    }
};

} // namespace Engine
