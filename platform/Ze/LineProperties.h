// How a line of a sketch looks. What it doesn't say itself comes from its layer, and the scale from the standard.
#pragma once

#include "JOData/Color.h"

#include <cstdint>
#include <optional>
#include <type_traits>

struct QVxLinePropertiesData
{
    std::optional<JOxColor> color;
    std::optional<uint32_t> lineType; // the id of a KUxLineType
    std::optional<double> weight;     // centimetres
    std::optional<double> scale;      // of the line type's pattern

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
