#pragma once

#include <cmath>
#include <cstdint>

namespace engine {

// A point or an offset, in design units. Y grows upwards.
struct Vec2 {
    float x = 0, y = 0;

    Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
    Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
    Vec2 operator*(float factor) const { return {x * factor, y * factor}; }
    bool operator==(const Vec2&) const = default;
    float length() const { return std::hypot(x, y); }
};

struct Size {
    float width = 0, height = 0;

    bool operator==(const Size&) const = default;
};

// From the lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float right() const { return x + width; }
    float top() const { return y + height; }
    Vec2 centre() const { return {x + width / 2, y + height / 2}; }
    bool contains(Vec2 point) const {
        return point.x >= x && point.x < right() && point.y >= y && point.y < top();
    }
    bool meets(const Rect& other) const {
        return x < other.right() && other.x < right() && y < other.top() && other.y < top();
    }
    Rect cut(const Rect& other) const;
    Rect with(const Rect& other) const;  // the smallest one around both
    bool operator==(const Rect&) const = default;
};

inline Rect Rect::cut(const Rect& other) const {
    const float left = std::fmax(x, other.x), low = std::fmax(y, other.y);
    return {left, low, std::fmax(0.f, std::fmin(right(), other.right()) - left),
            std::fmax(0.f, std::fmin(top(), other.top()) - low)};
}

inline Rect Rect::with(const Rect& other) const {
    const float left = std::fmin(x, other.x), low = std::fmin(y, other.y);
    return {left, low, std::fmax(right(), other.right()) - left, std::fmax(top(), other.top()) - low};
}

// How far something reaches in from the four sides.
struct Insets {
    float top = 0, right = 0, bottom = 0, left = 0;

    bool operator==(const Insets&) const = default;
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    bool operator==(const Color&) const = default;

    // Both colours as filters, one behind the other.
    Color operator*(Color other) const {
        const auto mix = [](int p, int q) { return static_cast<uint8_t>((p * q + 127) / 255); };
        return {mix(r, other.r), mix(g, other.g), mix(b, other.b), mix(a, other.a)};
    }
};

inline constexpr Color white{255, 255, 255, 255};

// Turns points of one space into points of another: x' = a x + c y + x0, y' = b x + d y + y0.
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, x0 = 0, y0 = 0;

    Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + x0, b * p.x + d * p.y + y0}; }
    // Applies the other one first, and then this one.
    Affine operator*(const Affine& o) const {
        return {a * o.a + c * o.b, b * o.a + d * o.b,        a * o.c + c * o.d,
                b * o.c + d * o.d, a * o.x0 + c * o.y0 + x0, b * o.x0 + d * o.y0 + y0};
    }
    // A flattened space (scale 0) has no inverse; all points lead to its origin then.
    Affine inverse() const {
        const float det = a * d - b * c;
        if (det == 0) return {0, 0, 0, 0, 0, 0};
        return {d / det, -b / det, -c / det, a / det, (c * y0 - d * x0) / det, (b * x0 - a * y0) / det};
    }
    bool straight() const { return b == 0 && c == 0; }
    bool operator==(const Affine&) const = default;
};

}  // namespace engine
