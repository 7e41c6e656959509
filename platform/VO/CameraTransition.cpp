/*
 * Computes a camera between two others without keeping any state. The axes of both pictures become
 * quaternions, which are blended along the shorter arc and turned back into an up and a back axis.
 * Target and distance are blended separately, and the position follows from them.
 */
#include "VO/CameraTransition.h"

#include <array>
#include <numeric>

namespace {
// A rotation as a unit quaternion, the real part first.
using Rotation = std::array<double, 4>;

// Takes the axes of the world to those of the picture: right, up and towards the viewer.
Rotation GetRotation(const JOxWorldCamera& camera)
{
    const JOxViewTransform view = camera.GetTransform(1, 1);
    const PkGeVector3d &x = view.right, &y = view.up, z = -view.direction;
    // Four times the square of each part. They add up to 4, so the largest is at least 1 and the
    // divisor s at least 2, whatever the rotation.
    const double squares[] = {1 + x.x + y.y + z.z, 1 + x.x - y.y - z.z, 1 - x.x + y.y - z.z, 1 - x.x - y.y + z.z};
    const size_t largest = std::max_element(std::begin(squares), std::end(squares)) - std::begin(squares);
    const double s = 2 * std::sqrt(squares[largest]); // the largest part, to divide by
    const double a = (y.z - z.y) / s, b = (z.x - x.z) / s, c = (x.y - y.x) / s;
    const double ab = (x.y + y.x) / s, ac = (x.z + z.x) / s, bc = (y.z + z.y) / s;
    switch (largest) {
    case 0:
        return {s / 4, a, b, c};
    case 1:
        return {a, s / 4, ab, ac};
    case 2:
        return {b, ab, s / 4, bc};
    default:
        return {c, ac, bc, s / 4};
    }
}

Rotation Between(const Rotation& start, Rotation end, double part)
{
    double cosine = std::inner_product(start.begin(), start.end(), end.begin(), 0.0);
    if (cosine < 0) { // the same rotation by the shorter way
        cosine = -cosine;
        for (double& value : end)
            value = -value;
    }
    // Rounding can lift the cosine of equal rotations just above 1, where acos has no result.
    const double angle = std::acos(std::min(cosine, 1.0));
    // Near zero both sines vanish and their quotient is useless; plain linear weights are as good
    // there.
    const bool isTiny = angle < 1e-6;
    const double ofStart = isTiny ? 1 - part : std::sin((1 - part) * angle) / std::sin(angle);
    const double ofEnd = isTiny ? part : std::sin(part * angle) / std::sin(angle);
    Rotation result;
    for (size_t i = 0; i < result.size(); ++i)
        result[i] = start[i] * ofStart + end[i] * ofEnd;
    return result;
}

// Where the rotation takes the world's y and z axes.
PkGeVector3d GetUp(const Rotation& r)
{
    return {2 * (r[1] * r[2] - r[0] * r[3]), 1 - 2 * (r[1] * r[1] + r[3] * r[3]), 2 * (r[2] * r[3] + r[0] * r[1])};
}

PkGeVector3d GetBack(const Rotation& r)
{
    return {2 * (r[1] * r[3] + r[0] * r[2]), 2 * (r[2] * r[3] - r[0] * r[1]), 1 - 2 * (r[1] * r[1] + r[2] * r[2])};
}
} // namespace

JOxWorldCamera CameraBetween(const JOxWorldCamera& start, const JOxWorldCamera& end, double part)
{
    const Rotation rotation = Between(GetRotation(start), GetRotation(end), part);
    const PkGePoint3d target = start.GetTarget() + (end.GetTarget() - start.GetTarget()) * part;
    // Blending the distance instead of the positions keeps the camera off the target: between
    // opposite sides, both 10 away, it swings round at 10 instead of passing through.
    const double distance = std::lerp(start.GetDistance(), end.GetDistance(), part);

    double startWidth, startHeight, endWidth, endHeight;
    start.GetFieldOfView(startWidth, startHeight);
    end.GetFieldOfView(endWidth, endHeight);
    // What isn't set below comes from the end camera, even at part 0.
    JOxWorldCamera camera = end;
    camera.SetPositionTargetUpVector(target + GetBack(rotation) * distance, target, GetUp(rotation));
    // Equal parts multiply the field by equal factors: from 10 to 40, the half is 20, not 25. The
    // widths and heights must be above zero.
    camera.SetFieldOfView(startWidth * std::pow(endWidth / startWidth, part),
                          startHeight * std::pow(endHeight / startHeight, part));
    return camera;
}
