// Points, vectors and transforms of model space. Lengths are centimetres.
#pragma once

#include <cmath>

// Defines the value types on which the curves, surfaces and splines are built: points, vectors,
// transforms and the tolerance for comparing them. Points and vectors have the same fields but are
// separate types, because a transform moves a point and merely turns or scales a vector. The
// operators keep them apart: a point minus a point is a vector, a point plus or minus a vector is
// a point. Functions named isEqualTo accept a tolerance, while == compares exactly.
struct PkGeVector3d;
struct PkGeMatrix3d;

// The point value is a distance in model units. The vector value also limits sines, cosines and
// differences between directions, so it has no fixed unit, and the two can be set independently.
class PkGeTol
{
public:
    double equalPoint() const { return m_point; }
    double equalVector() const { return m_vector; }
    void setEqualPoint(double value) { m_point = value; }
    void setEqualVector(double value) { m_vector = value; }

private:
    double m_point = 1e-8;
    double m_vector = 1e-8;
};

struct PkGeContext
{
    // Named as the default argument throughout, and read anew at each call that leaves the
    // tolerance out.
    static PkGeTol gTol;
};

struct PkGePoint3d
{
    double x = 0, y = 0, z = 0;

    static const PkGePoint3d kOrigin;

    double distanceTo(const PkGePoint3d& other) const;
    bool isEqualTo(const PkGePoint3d& other, const PkGeTol& tol = PkGeContext::gTol) const;
    PkGeVector3d asVector() const;
    PkGePoint3d& transformBy(const PkGeMatrix3d& matrix);
    PkGePoint3d& set(double newX, double newY, double newZ);
    // There is no range check: any index other than 0 and 1 means z.
    double operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : z; }
    double& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : z; }
    // Results of arithmetic that differ in the last bit are already unequal here; isEqualTo is the
    // one for computed points.
    bool operator==(const PkGePoint3d&) const = default;
};

struct PkGeVector3d
{
    double x = 0, y = 0, z = 0;

    static const PkGeVector3d kIdentity; // the null vector
    static const PkGeVector3d kXAxis;
    static const PkGeVector3d kYAxis;
    static const PkGeVector3d kZAxis;

    double length() const { return std::sqrt(lengthSqrd()); }
    // Enough for finding the longest of several vectors without taking roots.
    double lengthSqrd() const { return x * x + y * y + z * z; }
    double dotProduct(const PkGeVector3d& other) const { return x * other.x + y * other.y + z * other.z; }
    PkGeVector3d crossProduct(const PkGeVector3d& other) const;
    // Whoever divides by the result or uses it as an axis has to reckon with the null answer.
    PkGeVector3d normal(const PkGeTol& tol = PkGeContext::gTol) const; // unit length; a null vector stays null
    PkGeVector3d& normalize(const PkGeTol& tol = PkGeContext::gTol);
    PkGeVector3d& negate();
    PkGeVector3d perpVector() const;                                                // some unit vector at a right angle
    double angleTo(const PkGeVector3d& other) const;                                // 0 to pi
    double angleTo(const PkGeVector3d& other, const PkGeVector3d& reference) const; // 0 to 2 pi, about the reference
    // Turns about an axis through the origin by the right-hand rule; the length of the axis
    // doesn't matter as long as it isn't null.
    PkGeVector3d& rotateBy(double angle, const PkGeVector3d& axis);
    // The rotation that turns this one onto the other; half a turn goes about the axis, if there is one.
    PkGeMatrix3d rotateTo(const PkGeVector3d& other, const PkGeVector3d& axis = kIdentity) const;
    PkGeVector3d& transformBy(const PkGeMatrix3d& matrix);
    // Measures the vector itself, so short vectors that still have a meaning need a smaller
    // tolerance.
    bool isZeroLength(const PkGeTol& tol = PkGeContext::gTol) const { return length() <= tol.equalVector(); }
    bool isParallelTo(const PkGeVector3d& other, const PkGeTol& tol = PkGeContext::gTol) const;
    bool isCodirectionalTo(const PkGeVector3d& other, const PkGeTol& tol = PkGeContext::gTol) const;
    bool isPerpendicularTo(const PkGeVector3d& other, const PkGeTol& tol = PkGeContext::gTol) const;
    bool isEqualTo(const PkGeVector3d& other, const PkGeTol& tol = PkGeContext::gTol) const;
    bool operator==(const PkGeVector3d&) const = default;
};

inline PkGeVector3d operator-(const PkGePoint3d& a, const PkGePoint3d& b)
{
    return {a.x - b.x, a.y - b.y, a.z - b.z};
}
inline PkGePoint3d operator+(const PkGePoint3d& p, const PkGeVector3d& v)
{
    return {p.x + v.x, p.y + v.y, p.z + v.z};
}
inline PkGePoint3d operator-(const PkGePoint3d& p, const PkGeVector3d& v)
{
    return {p.x - v.x, p.y - v.y, p.z - v.z};
}
inline PkGePoint3d& operator+=(PkGePoint3d& p, const PkGeVector3d& v)
{
    // Built on operator+ and assigned as a whole, so p stays intact until the sum is complete.
    return p = p + v;
}
inline PkGeVector3d operator+(const PkGeVector3d& a, const PkGeVector3d& b)
{
    return {a.x + b.x, a.y + b.y, a.z + b.z};
}
inline PkGeVector3d operator-(const PkGeVector3d& a, const PkGeVector3d& b)
{
    return {a.x - b.x, a.y - b.y, a.z - b.z};
}
inline PkGeVector3d operator-(const PkGeVector3d& v)
{
    return {-v.x, -v.y, -v.z};
}
inline PkGeVector3d operator*(const PkGeVector3d& v, double s)
{
    return {v.x * s, v.y * s, v.z * s};
}
inline PkGeVector3d operator*(double s, const PkGeVector3d& v)
{
    return v * s;
}
inline PkGeVector3d operator/(const PkGeVector3d& v, double s)
{
    // A zero divisor is not caught, so callers check the length first, as normal() does.
    return {v.x / s, v.y / s, v.z / s};
}

// 4 by 4, row-major; a point is a column: entry[r][3] holds the translation.
struct PkGeMatrix3d
{
    // Starts as the identity, so a new matrix leaves points where they are, and code that fills
    // just the upper rows gets a valid bottom row.
    double entry[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    static const PkGeMatrix3d kIdentity;

    // Row first, counted from 0: (1, 3) is the y of the translation.
    double& operator()(int row, int column) { return entry[row][column]; }
    double operator()(int row, int column) const { return entry[row][column]; }

    PkGeMatrix3d& setToIdentity();
    PkGeMatrix3d& setToTranslation(const PkGeVector3d& vector);
    PkGeMatrix3d& setToRotation(double angle, const PkGeVector3d& axis,
                                const PkGePoint3d& center = PkGePoint3d::kOrigin);
    PkGeMatrix3d& setToScaling(double scale, const PkGePoint3d& center = PkGePoint3d::kOrigin);
    // Keeps the rotation and scaling that are already there, whereas setToTranslation resets them
    // to the identity first.
    PkGeMatrix3d& setTranslation(const PkGeVector3d& vector);
    PkGeVector3d translation() const { return {entry[0][3], entry[1][3], entry[2][3]}; }
    PkGeMatrix3d& setCoordSystem(const PkGePoint3d& origin, const PkGeVector3d& x, const PkGeVector3d& y,
                                 const PkGeVector3d& z);
    // Reads the columns back as they are, so after a scaling the axes are not of unit length.
    void getCoordSystem(PkGePoint3d& origin, PkGeVector3d& x, PkGeVector3d& y, PkGeVector3d& z) const;

    PkGeMatrix3d operator*(const PkGeMatrix3d& other) const; // applies the other first
    // The left matrix acts after what is already here: a rotation pre-multiplied by a translation
    // turns first and shifts then. postMultBy puts the new step before the present ones.
    PkGeMatrix3d& preMultBy(const PkGeMatrix3d& left) { return *this = left * *this; }
    PkGeMatrix3d& postMultBy(const PkGeMatrix3d& right) { return *this = *this * right; }
    PkGeMatrix3d inverse() const; // a singular matrix answers the identity
    // A singular matrix is overwritten with the identity without a signal; ask isSingular first
    // where that matters.
    PkGeMatrix3d& invert() { return *this = inverse(); }
    // Negative when the transform mirrors, and then a right-handed system comes out left-handed.
    double det() const; // of the upper-left 3 by 3
    bool isSingular() const;
    bool isEqualTo(const PkGeMatrix3d& other, const PkGeTol& tol = PkGeContext::gTol) const;
    bool operator==(const PkGeMatrix3d&) const = default;
};

PkGePoint3d operator*(const PkGeMatrix3d& matrix, const PkGePoint3d& point);
PkGeVector3d operator*(const PkGeMatrix3d& matrix, const PkGeVector3d& vector);
