/*
 * Renders a picture of an environment with a ball in front of it. Render turns pixel positions
 * into directions and passes them through m_place, so rotation and front turn background and ball
 * alike. The light found there goes to GetPixel, which applies m_exposure and the tone mapping and
 * packs a screen colour.
 */
#include "VOData/IBLRenderContext.h"

#include <cmath>
#include <numbers>

namespace {
constexpr float kLargestExposure = 16;
constexpr double kBallSize = 0.3; // its radius, of the height

float GetLuminance(const JOxColor& color)
{
    return 0.299f * color.red + 0.587f * color.green + 0.114f * color.blue;
}
} // namespace

void VOxIBLRenderContext::SetRotation(double degrees)
{
    m_place.rotation = degrees * std::numbers::pi / 180;
}

void VOxIBLRenderContext::SetFront(const PkGeVector3d& front, const PkGeVector3d& up)
{
    m_place.front = front;
    m_place.up = up;
}

void VOxIBLRenderContext::FindExposure()
{
    constexpr float kMedium = 0.25f;
    const JOxSurroundings light = m_picture.GetSurroundings();
    float sum = 0;
    for (const JOxColor& side : light.sides)
        sum += GetLuminance(side);
    const float mean = sum / static_cast<float>(light.sides.size());
    // A mean of 0.0625 gives log2(0.25 / 0.0625) = 2 steps. A black picture keeps 0, which avoids
    // dividing by zero.
    const float exposure = mean > 0 ? std::clamp(std::log2(kMedium / mean), -kLargestExposure, kLargestExposure) : 0;
    m_exposure = std::round(exposure * 10) / 10;
}

JOxColor VOxIBLRenderContext::GetLightOn(const PkGeVector3d& normal, const JOxSurroundings& surroundings)
{
    const double parts[] = {normal.x, normal.y, normal.z};
    JOxColor light;
    for (size_t axis = 0; axis < 3; ++axis) {
        // The sides lie in pairs by axis, the positive one first: a negative y picks side 3. The
        // squares of a unit normal sum to 1, so the blend neither adds nor loses light.
        const JOxColor& side = surroundings.sides[axis * 2 + (parts[axis] < 0)];
        const auto part = static_cast<float>(parts[axis] * parts[axis]);
        light.red += side.red * part;
        light.green += side.green * part;
        light.blue += side.blue * part;
    }
    return light;
}

uint32_t VOxIBLRenderContext::GetPixel(const JOxColor& color) const
{
    uint32_t pixel = 0xFF;
    for (const float channel : {color.red, color.green, color.blue}) {
        float light = channel * std::exp2(m_exposure);
        if (m_usesToneMapping)
            light = light * (1 + light / 16) / (1 + light); // four times as bright as white is white
        // Clamping comes first: above 1 a channel would spill into its neighbour's bits.
        const float shown = std::pow(std::clamp(light, 0.f, 1.f), 1 / 2.2f);
        pixel = pixel << 8 | static_cast<uint32_t>(std::lround(shown * 255));
    }
    return pixel;
}

Image VOxIBLRenderContext::Render(int width, int height) const
{
    const JOxSurroundings light = m_picture.GetSurroundings();
    Image image(width, height);
    const double ball = height * kBallSize;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const double right = x + 0.5 - width / 2.0, up = height / 2.0 - y - 0.5;
            // The square of the ball's height above the image plane, positive only inside its
            // outline.
            const double depth = ball * ball - right * right - up * up;
            // The view goes along -z; a plane at half the width away makes it 90 degrees wide.
            const JOxColor color =
                depth > 0 ? GetLightOn(m_place.FromWorld(PkGeVector3d(right, up, std::sqrt(depth)).normal()), light)
                          : m_picture.GetColor(m_place.FromWorld({right, up, -width / 2.0}));
            image.At(x, y) = GetPixel(color);
        }
    return image;
}
