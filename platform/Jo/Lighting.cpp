/*
 * Prepares the light for drawing. A lighting takes over the lights that are switched on, with
 * their colours scaled by the brightness. Surroundings reduce a panorama to six mean colours, one
 * for each side of the axes, and FromWorld turns a direction of the model into those axes so that
 * it can be matched with them.
 */
#include "Jo/Lighting.h"

#include <cmath>
#include <numbers>

namespace {
// What one light of full intensity adds to the surroundings: together they show a surface in about its own colour.
constexpr float kFullLight = 0.52f;

constexpr float kBrightestPixel = 1e6f; // of an environment: the sun. Damaged pictures have worse

JOxColor Scaled(const JOxColor& color, float factor)
{
    return {color.red * factor, color.green * factor, color.blue * factor, color.alpha};
}
} // namespace

JOxLights JOxLighting::GetStandardLights()
{
    // A lamp at the upper left behind the viewer, and a weaker one from the right that is never seen itself.
    JOxLights lights(4, JOxLight({1, 1, 1, 1}));
    // Directions say how the light travels, so this one goes right, down and away from the viewer.
    lights[0].SetDirection(PkGeVector3d(0.55, -0.9, -1).normal());
    lights[1] = JOxLight({0, 0, 0, 1}, {1, 1, 1, 1}, {0, 0, 0, 1});
    lights[1].SetDirection(PkGeVector3d(-1, -0.1, -0.6).normal());
    lights[1].SetIntensity(0.25f);
    return lights;
}

JOxLighting::JOxLighting(const JOxLights& all, uint32_t switches, float brightness, float ambience)
    : ambience(ambience * brightness)
{
    // There are 32 switches, and a shift by 32 or more would be undefined. The standard 0b0011
    // takes lights 0 and 1.
    for (size_t i = 0; i < all.size() && i < 32; ++i) {
        if (!(switches >> i & 1))
            continue;
        JOxLight light(Scaled(all[i].GetAmbient(), brightness), Scaled(all[i].GetDiffuse(), kFullLight * brightness),
                       Scaled(all[i].GetSpecular(), brightness));
        // Intensity is copied unscaled, since the colours already hold the brightness.
        light.SetIntensity(all[i].GetIntensity());
        light.SetDirection(all[i].GetDirection());
        light.SetSpace(all[i].GetSpace());
        lights.push_back(light);
    }
}

PkGeVector3d JOxSurroundings::FromWorld(const PkGeVector3d& way) const
{
    // Front and up should be perpendicular unit vectors, or lengths change. With the default ones,
    // right is x and back is z, so without rotation the direction stays as it is.
    const double right = way.dotProduct(front.crossProduct(up)), back = -way.dotProduct(front);
    const double cosine = std::cos(rotation), sine = std::sin(rotation);
    return {right * cosine - back * sine, way.dotProduct(up), back * cosine + right * sine};
}

JOxSurroundings JOxSurroundings::Of(int width, int height, std::span<const float> pixels)
{
    JOxSurroundings result;
    // Divides rather than multiplies, to avoid overflow: a picture of 4 by 2 needs 24 floats, and
    // 24 / 3 / 4 = 2 rows.
    if (width <= 0 || height <= 0 || pixels.size() / 3 / size_t(width) < size_t(height))
        return result;
    std::array<std::array<double, 3>, 6> sums{};
    std::array<double, 6> weights{};
    for (int row = 0; row < height; ++row) {
        const double polar = (row + 0.5) / height * std::numbers::pi,
                     part = std::sin(polar); // rows shrink to the poles
        for (int column = 0; column < width; ++column) {
            // Taken at the middle of the pixel, from -pi at the left edge to pi at the right; 0
            // looks along -z.
            const double turn = ((column + 0.5) / width - 0.5) * 2 * std::numbers::pi;
            const double way[] = {part * std::sin(turn), std::cos(polar), -part * std::cos(turn)};
            const float* pixel = &pixels[(size_t(row) * width + column) * 3];
            for (int axis = 0; axis < 3; ++axis) {
                // The order of sides: +x is 0, -x is 1, and so on to -z at 5.
                const int side = axis * 2 + (way[axis] < 0);
                // The squares of a unit vector add up to 1, so a pixel shares its whole weight
                // among three sides.
                const double weight = part * way[axis] * way[axis];
                weights[side] += weight;
                for (int channel = 0; channel < 3; ++channel)
                    if (pixel[channel] > 0) // and a number
                        sums[side][channel] += weight * std::min(pixel[channel], kBrightestPixel);
            }
        }
    }
    // Dividing by the weight makes an evenly coloured picture give just its colour on each side
    // that got any.
    for (size_t side = 0; side < sums.size(); ++side)
        if (weights[side] > 0)
            result.sides[side] = {float(sums[side][0] / weights[side]), float(sums[side][1] / weights[side]),
                                  float(sums[side][2] / weights[side]), 1};
    return result;
}
