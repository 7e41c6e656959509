/*
 * Implements the arithmetic of points, vectors and 4 by 4 transforms, and the transformation of a
 * bounding box. Comparisons and normalising use a tolerance that falls back on one shared global
 * value. Transforms are built from a linear 3 by 3 part plus a translation column, and applying,
 * inverting or centring one treats the two separately: points take both, vectors the linear part
 * alone.
 */
#include "pkge232/Geometry3d.h"
#include "pkge232/BBox.h"
#include "pkge232/Geometry2d.h"

#include <numbers>

// Shared mutable state: changing it affects later calls that leave out their tolerance, in
// whatever file they are.
PkGeTol PkGeContext::gTol;

// These initialisers are constant expressions, so the values are in place before any run-time
// initialisation, and static objects of other files can build on them.
const PkGePoint2d PkGePoint2d::kOrigin{};
const PkGePoint3d PkGePoint3d::kOrigin{};
const PkGeVector3d PkGeVector3d::kIdentity{};
const PkGeVector3d PkGeVector3d::kXAxis{1, 0, 0};
const PkGeVector3d PkGeVector3d::kYAxis{0, 1, 0};
const PkGeVector3d PkGeVector3d::kZAxis{0, 0, 1};
const PkGeMatrix3d PkGeMatrix3d::kIdentity{};

double PkGePoint3d::distanceTo(const PkGePoint3d& other) const
{
    return (*this - other).length();
}

bool PkGePoint3d::isEqualTo(const PkGePoint3d& other, const PkGeTol& tol) const
{
    return distanceTo(other) <= tol.equalPoint();
}

PkGeVector3d PkGePoint3d::asVector() const
{
    return {x, y, z};
}

PkGePoint3d& PkGePoint3d::transformBy(const PkGeMatrix3d& matrix)
{
    return *this = matrix * *this;
}

PkGePoint3d& PkGePoint3d::set(double newX, double newY, double newZ)
{
    return *this = {newX, newY, newZ};
}

PkGeVector3d PkGeVector3d::crossProduct(const PkGeVector3d& other) const
{
    return {y * other.z - z * other.y, z * other.x - x * other.z, x * other.y - y * other.x};
}

PkGeVector3d PkGeVector3d::normal(const PkGeTol& tol) const
{
    const double size = length();
    // The length is tested before the division, so a null vector stays null instead of turning
    // into NaN. (3, 0, 4) gives (0.6, 0, 0.8).
    return size <= tol.equalVector() ? PkGeVector3d{} : *this / size;
}

PkGeVector3d& PkGeVector3d::normalize(const PkGeTol& tol)
{
    return *this = normal(tol);
}

PkGeVector3d& PkGeVector3d::negate()
{
    return *this = -*this;
}

PkGeVector3d PkGeVector3d::perpVector() const
{
    // Cross with the axis that the vector leans to least, so that the result is never short.
    const double ax = std::abs(x), ay = std::abs(y), az = std::abs(z);
    // For (0, 0, 5) the x component is the smallest, ties going to the earlier axis; the x axis
    // crossed with it is (0, -5, 0), and the result (0, -1, 0).
    const PkGeVector3d& axis = ax <= ay && ax <= az ? kXAxis : ay <= az ? kYAxis : kZAxis;
    return axis.crossProduct(*this).normal();
}

double PkGeVector3d::angleTo(const PkGeVector3d& other) const
{
    // Sine and cosine both carry the product of the two lengths, which cancels in atan2, so
    // nothing needs normalising. Unlike acos, this stays accurate near 0 and pi.
    return std::atan2(crossProduct(other).length(), dotProduct(other));
}

double PkGeVector3d::angleTo(const PkGeVector3d& other, const PkGeVector3d& reference) const
{
    const double angle = angleTo(other);
    // The cross product points against the reference when the turn goes the other way round. From
    // x to -y about z the plain angle is pi / 2 and the cross product (0, 0, -1), so the answer is
    // 3 pi / 2.
    return crossProduct(other).dotProduct(reference) < 0 ? 2 * std::numbers::pi - angle : angle;
}

PkGeVector3d& PkGeVector3d::rotateBy(double angle, const PkGeVector3d& axis)
{
    return transformBy(PkGeMatrix3d().setToRotation(angle, axis));
}

PkGeMatrix3d PkGeVector3d::rotateTo(const PkGeVector3d& other, const PkGeVector3d& axis) const
{
    PkGeVector3d about = crossProduct(other);
    // The cross product of parallel vectors is too short to name an axis. For half a turn any
    // perpendicular axis will do, and a given one has to be perpendicular for the turn to end on
    // the other vector; for equal directions the angle is about 0 and the axis hardly matters.
    if (isParallelTo(other))
        about = axis.isZeroLength() ? perpVector() : axis;
    return PkGeMatrix3d().setToRotation(angleTo(other), about);
}

PkGeVector3d& PkGeVector3d::transformBy(const PkGeMatrix3d& matrix)
{
    return *this = matrix * *this;
}

bool PkGeVector3d::isParallelTo(const PkGeVector3d& other, const PkGeTol& tol) const
{
    // Both are normalised first, so the tolerance limits the sine of the angle and not a length.
    // Opposite vectors pass, and so does a null vector against anything.
    return normal().crossProduct(other.normal()).length() <= tol.equalVector();
}

bool PkGeVector3d::isCodirectionalTo(const PkGeVector3d& other, const PkGeTol& tol) const
{
    // The strict comparison drops opposite vectors and null ones, which isParallelTo lets through.
    return isParallelTo(other, tol) && dotProduct(other) > 0;
}

bool PkGeVector3d::isPerpendicularTo(const PkGeVector3d& other, const PkGeTol& tol) const
{
    return std::abs(normal().dotProduct(other.normal())) <= tol.equalVector();
}

bool PkGeVector3d::isEqualTo(const PkGeVector3d& other, const PkGeTol& tol) const
{
    return (*this - other).length() <= tol.equalVector();
}

PkGeMatrix3d& PkGeMatrix3d::setToIdentity()
{
    return *this = kIdentity;
}

PkGeMatrix3d& PkGeMatrix3d::setToTranslation(const PkGeVector3d& vector)
{
    return setToIdentity().setTranslation(vector);
}

PkGeMatrix3d& PkGeMatrix3d::setTranslation(const PkGeVector3d& vector)
{
    for (int row = 0; row < 3; ++row)
        entry[row][3] = row == 0 ? vector.x : row == 1 ? vector.y : vector.z;
    return *this;
}

PkGeMatrix3d& PkGeMatrix3d::setToRotation(double angle, const PkGeVector3d& axis, const PkGePoint3d& center)
{
    // Rotation by Rodrigues' formula, which holds for a unit axis. A null axis is not allowed:
    // just the cosines on the diagonal would remain, which is a scaling.
    const PkGeVector3d a = axis.normal();
    const double c = std::cos(angle), s = std::sin(angle), t = 1 - c;
    *this = {{{t * a.x * a.x + c, t * a.x * a.y - s * a.z, t * a.x * a.z + s * a.y, 0},
              {t * a.x * a.y + s * a.z, t * a.y * a.y + c, t * a.y * a.z - s * a.x, 0},
              {t * a.x * a.z - s * a.y, t * a.y * a.z + s * a.x, t * a.z * a.z + c, 0},
              {0, 0, 0, 1}}};
    // The translation is still zero here, so the product is the centre after the bare turn, and
    // the difference brings it back. A quarter turn about z takes the centre (1, 0, 0) to (0, 1,
    // 0); the translation (1, -1, 0) returns it to (1, 0, 0).
    return setTranslation(center - *this * center);
}

PkGeMatrix3d& PkGeMatrix3d::setToScaling(double scale, const PkGePoint3d& center)
{
    *this = {{{scale, 0, 0, 0}, {0, scale, 0, 0}, {0, 0, scale, 0}, {0, 0, 0, 1}}};
    // Keeps the centre in place: with scale 3 and centre (2, 0, 0) the translation is (-4, 0, 0),
    // and 3 * 2 - 4 is 2 again.
    return setTranslation(center.asVector() * (1 - scale));
}

PkGeMatrix3d& PkGeMatrix3d::setCoordSystem(const PkGePoint3d& origin, const PkGeVector3d& x, const PkGeVector3d& y,
                                           const PkGeVector3d& z)
{
    // The axes become columns, so the matrix takes coordinates of this system to model space. They
    // are used as given, without normalising.
    return *this = {{{x.x, y.x, z.x, origin.x}, {x.y, y.y, z.y, origin.y}, {x.z, y.z, z.z, origin.z}, {0, 0, 0, 1}}};
}

void PkGeMatrix3d::getCoordSystem(PkGePoint3d& origin, PkGeVector3d& x, PkGeVector3d& y, PkGeVector3d& z) const
{
    origin = {entry[0][3], entry[1][3], entry[2][3]};
    x = {entry[0][0], entry[1][0], entry[2][0]};
    y = {entry[0][1], entry[1][1], entry[2][1]};
    z = {entry[0][2], entry[1][2], entry[2][2]};
}

PkGeMatrix3d PkGeMatrix3d::operator*(const PkGeMatrix3d& other) const
{
    PkGeMatrix3d product;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) {
            double sum = 0;
            for (int k = 0; k < 4; ++k)
                sum += entry[row][k] * other.entry[k][column];
            product.entry[row][column] = sum;
        }
    return product;
}

double PkGeMatrix3d::det() const
{
    const auto& e = entry;
    return e[0][0] * (e[1][1] * e[2][2] - e[1][2] * e[2][1]) - e[0][1] * (e[1][0] * e[2][2] - e[1][2] * e[2][0]) +
           e[0][2] * (e[1][0] * e[2][1] - e[1][1] * e[2][0]);
}

bool PkGeMatrix3d::isSingular() const
{
    // The determinant grows with the cube of a uniform scale: scaling by 1e-9 gives 1e-27 and can
    // still be inverted, 1e-11 gives 1e-33 and counts as singular.
    return std::abs(det()) < 1e-30;
}

PkGeMatrix3d PkGeMatrix3d::inverse() const
{
    if (isSingular())
        return kIdentity;
    const auto& e = entry;
    const double d = 1 / det();
    PkGeMatrix3d result;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            // Going round cyclically gives the cofactors their signs, and swapping row and column
            // transposes them. Row 0, column 1 has r1 = 2, r2 = 0, c1 = 1, c2 = 2, hence e[2][1] *
            // e[0][2] - e[2][2] * e[0][1].
            const int r1 = (column + 1) % 3, r2 = (column + 2) % 3, c1 = (row + 1) % 3, c2 = (row + 2) % 3;
            result.entry[row][column] = (e[r1][c1] * e[r2][c2] - e[r1][c2] * e[r2][c1]) * d;
        }
    // Undoing p -> A p + t takes the inverse of A and the translation -(inverse of A) t. The
    // bottom row is taken to be 0 0 0 1.
    return result.setTranslation(-(result * translation()));
}

bool PkGeMatrix3d::isEqualTo(const PkGeMatrix3d& other, const PkGeTol& tol) const
{
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column)
            if (std::abs(entry[row][column] - other.entry[row][column]) > tol.equalPoint())
                return false;
    return true;
}

PkGePoint3d operator*(const PkGeMatrix3d& m, const PkGePoint3d& p)
{
    // The bottom row is not read, so there is no perspective division.
    return PkGePoint3d{} + (m * p.asVector() + m.translation());
}

PkGeVector3d operator*(const PkGeMatrix3d& m, const PkGeVector3d& v)
{
    const auto& e = m.entry;
    return {e[0][0] * v.x + e[0][1] * v.y + e[0][2] * v.z, e[1][0] * v.x + e[1][1] * v.y + e[1][2] * v.z,
            e[2][0] * v.x + e[2][1] * v.y + e[2][2] * v.z};
}

BBox BBox::TransformedBy(const PkGeMatrix3d& matrix) const
{
    BBox result;
    // An empty box has no corners worth transforming.
    if (IsEmpty())
        return result;
    // The bits of the number pick the corner: 5 is binary 101, so x and z come from the maximum
    // and y from the minimum. The result encloses the turned box and can be larger than it.
    for (int corner = 0; corner < 8; ++corner)
        result.Extend(matrix * PkGePoint3d{corner & 1 ? m_max.x : m_min.x, corner & 2 ? m_max.y : m_min.y,
                                           corner & 4 ? m_max.z : m_min.z});
    return result;
}
