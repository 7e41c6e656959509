// Points and vectors of sketch planes and of the screen.
#pragma once

#include <cmath>

// Plain value types for flat coordinates, where the difference of two points is a vector and a
// point plus a vector is a point again. Adding two points doesn't compile.
struct PkGeVector2d
{
    double x = 0, y = 0;

    // hypot doesn't overflow on the squares of very large components.
    double length() const { return std::hypot(x, y); }
    double dotProduct(const PkGeVector2d& other) const { return x * other.x + y * other.y; }
    // Exact, without a tolerance.
    bool operator==(const PkGeVector2d&) const = default;
};

struct PkGePoint2d
{
    double x = 0, y = 0;

    static const PkGePoint2d kOrigin;

    double distanceTo(const PkGePoint2d& other) const { return std::hypot(x - other.x, y - other.y); }
    bool operator==(const PkGePoint2d&) const = default;
};

inline PkGeVector2d operator-(const PkGePoint2d& a, const PkGePoint2d& b)
{
    return {a.x - b.x, a.y - b.y};
}
inline PkGePoint2d operator+(const PkGePoint2d& p, const PkGeVector2d& v)
{
    return {p.x + v.x, p.y + v.y};
}
inline PkGeVector2d operator*(const PkGeVector2d& v, double s)
{
    return {v.x * s, v.y * s};
}
