// What a dump says of a transacted member: its value as a text, or the objects to which it leads.
#pragma once

#include "tqu/Stream.h"

struct TQuDescription
{
    std::wstring text;
    std::vector<TQuRefBase> links; // that aren't empty
};

namespace tqu {
// Shortens what nobody reads, such as the points of a mesh.
std::wstring ToDumpText(std::string_view text);

template <class T> void Describe(const T& value, const TQuSegment& segment, TQuDescription& description)
{
    std::wstring& text = description.text;
    const auto separate = [&] { text += text.empty() ? L"" : L", "; };
    if constexpr (std::is_base_of_v<TQuRefBase, T>) {
        if (value.GetTarget())
            description.links.push_back(value);
    } else if constexpr (kIsVector<T> && IsLink<T>()) {
        for (const auto& each : value)
            Describe(each, segment, description);
    } else if constexpr (kIsMap<T> && IsLink<T>()) {
        for (const auto& [key, each] : value)
            Describe(each, segment, description);
    } else if constexpr (std::is_same_v<T, bool>) {
        separate();
        text += value ? L"true" : L"false";
    } else if constexpr (std::is_same_v<T, std::wstring>) {
        separate();
        text += value;
    } else if constexpr (std::is_same_v<T, PkGeMatrix3d>) {
        text += L"%FT4,3 ";
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 4; ++column) {
                TQuWriter writer(segment);
                writer(value(row, column));
                text += ToDumpText(writer.Text()) + L"%FC";
            }
    } else {
        TQuWriter writer(segment);
        writer(value);
        separate();
        text += ToDumpText(writer.Text());
    }
}
} // namespace tqu
