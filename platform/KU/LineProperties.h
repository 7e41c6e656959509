// How a line of a sketch looks. What it doesn't say itself comes from its layer, and the scale from the standard.
#pragma once

#include "JOData/Color.h"

#include <cstdint>
#include <optional>
#include <type_traits>

// A colour as a COLORREF, and back.
constexpr uint32_t ZExToRGB(const JOxColor& color)
{
    const auto channel = [](float value) { return uint32_t(value * 255 + 0.5f); };
    return channel(color.red) | channel(color.green) << 8 | channel(color.blue) << 16;
}
constexpr JOxColor ZExFromRGB(uint32_t color)
{
    const auto channel = [color](int shift) { return float(color >> shift & 0xFF) / 255; };
    return {channel(0), channel(8), channel(16), 1};
}

struct QVxLinePropertiesData
{
    std::optional<JOxColor> color{};
    std::optional<uint32_t> lineType{}; // the id of a KUxLineType
    std::optional<double> weight{};     // centimetres
    std::optional<double> scale{};      // of the line type's pattern

    bool operator==(const QVxLinePropertiesData&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, JOxColor& color)
{
    archive(color.red, color.green, color.blue, color.alpha);
}

template <class Archive> void TQuFields(Archive& archive, QVxLinePropertiesData& data)
{
    const auto exchange = [&](auto& property) {
        bool isSet = property.has_value();
        auto value = property.value_or(typename std::remove_reference_t<decltype(property)>::value_type{});
        archive(isSet, value);
        if (isSet)
            property = value;
        else
            property.reset();
    };
    exchange(data.color);
    exchange(data.lineType);
    exchange(data.weight);
    exchange(data.scale);
}
