// Kinds of curves and the tests of their filters share the bits of one number. The compiler says so when they meet.
#pragma once

#include <cstdint>
#include <string_view>

// The enumerator with this value; empty when there is none. The compiler writes "[with auto bit = KYxCurve2::Lines;
// ...", or "(KYxCurve2::EFilterBit)2048".
template <auto bit> consteval std::string_view NameOfBit()
{
    std::string_view name = __PRETTY_FUNCTION__;
    name.remove_prefix(name.find("bit = "));
    name = name.substr(0, name.find_first_of(";]"));
    name.remove_prefix(name.find_last_of(":)") + 1);
    return name[0] >= '0' && name[0] <= '9' ? std::string_view() : name;
}

// Whether each bit means the same in both enumerations, or is free in one of them.
template <class Kinds, class Filter, int position = 0> consteval bool AreBitsApart()
{
    if constexpr (position < 32) {
        constexpr std::string_view kind = NameOfBit<Kinds(1u << position)>();
        constexpr std::string_view other = NameOfBit<Filter(1u << position)>();
        return (kind.empty() || other.empty() || kind == other) && AreBitsApart<Kinds, Filter, position + 1>();
    }
    return true;
}
