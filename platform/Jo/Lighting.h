// All that lights a picture: lamps, and what comes from everywhere around the model.
#pragma once

#include "JOData/Light.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>

// The light of an environment, as the mean colour of what lies on each side of the model.
struct JOxSurroundings
{
    std::array<JOxColor, 6> sides; // of its axes x, y and z; of each first the side to which it points
    double rotation = 0;           // about its vertical axis, y, anticlockwise seen from above
    // How the model stands in it: the way to look at its front, which is -z there, and what is above.
    PkGeVector3d front{0, 0, -1}, up{0, 1, 0};

    PkGeVector3d FromWorld(const PkGeVector3d& way) const; // on its axes, as it is turned

    // Of a picture of everything around, with red, green and blue for each pixel, from the zenith down. Its middle lies
    // towards -z, which is behind the model as the front view shows it, and x to the right of that.
    static JOxSurroundings Of(int width, int height, std::span<const float> pixels);

    bool operator==(const JOxSurroundings&) const = default;
};

struct JOxLighting
{
    // What a lighting style holds when nobody has changed it.
    static constexpr float kStandardBrightness = 1, kStandardAmbience = 0.55f;
    static constexpr uint32_t kStandardSwitches = 0b0011; // a bit for each light that is on
    static JOxLights GetStandardLights();                 // four

    // Like a view without a lighting style.
    JOxLighting() : JOxLighting(GetStandardLights(), kStandardSwitches, kStandardBrightness, kStandardAmbience) {}
    // The lights are those of a style, so bright that several of them don't dazzle.
    JOxLighting(const JOxLights& lights, uint32_t switches, float brightness, float ambience);
    // Only these, as they are.
    explicit JOxLighting(JOxLights only) : lights(std::move(only)), ambience(0) {}

    JOxLights lights;
    float ambience;                              // how much of what is around the model reaches it
    std::optional<JOxSurroundings> surroundings; // without them it is white, and a little brighter above

    bool operator==(const JOxLighting&) const = default;
};
