// The standard system of limits and fits: by how much a hole or shaft of a class such as "H7" may miss its size.
#pragma once

#include <optional>
#include <string>
#include <string_view>

class KYxStandardToleranceTables
{
public:
    static constexpr int kDesignationCount = 504; // every letter with every grade

    struct Deviations
    {
        double upper = 0; // centimetres, with their signs
        double lower = 0;
    };

    static std::wstring GetHoleDesignation(int index);  // "A1" … "ZC18"
    static std::wstring GetShaftDesignation(int index); // "a1" … "zc18"

    // Nothing where the standard has no tolerance for the size, or when there is no such class.
    static std::optional<Deviations> GetHoleTolerance(std::wstring_view designation, double size);
    static std::optional<Deviations> GetShaftTolerance(std::wstring_view designation, double size);

    static bool IsValidHoleTolerance(std::wstring_view designation, double size)
    {
        return GetHoleTolerance(designation, size).has_value();
    }
    static bool IsValidShaftTolerance(std::wstring_view designation, double size)
    {
        return GetShaftTolerance(designation, size).has_value();
    }

    static bool IsOverMaxSupportSize(double size);

    // The tables have a row for each range of sizes, in which the same classes have the same tolerances.
    static int GetFeatureSizeRow(double size); // −1: none has it
    static bool HoleRowHasTolerance(int row, int index);
    static bool ShaftRowHasTolerance(int row, int index);
};
