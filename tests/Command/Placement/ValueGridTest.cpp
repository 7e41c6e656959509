// To which steps typed values go.
#include "Command/Placement/RealEditIncCtrl.h"

#include <gtest/gtest.h>

namespace {
// With base 1 and increment 2 the steps are 1, 3, 5, 7 and 9, so 4.2 goes to 5, and 10 to 9, the
// last step within the limit. A limit that is not inclusive is no step itself: 10 gives 8. Without
// an increment only the limits act.
TEST(ValueGrid, ValuesGoToTheNearestStepWithinTheLimits)
{
    const ValueGrid odd{.base = 1, .increment = 2, .upper = 10, .lower = 0};
    const ValueGrid open{.increment = 2, .upper = 10, .lower = 0, .isUpperInclusive = false, .isLowerInclusive = false};
    const ValueGrid plain{.upper = 10, .lower = 0, .isUpperInclusive = false};
    const ValueGrid endless{.increment = 0.5};
    const struct
    {
        const ValueGrid& grid;
        double value, expected;
    } cases[] = {
        {odd, 4.2, 5},     {odd, 3.9, 3},          {odd, -3, 1},      {odd, 10, 9},
        {open, 0, 2},      {open, 10, 8},          {open, 11, 8},     {plain, -1, 0},
        {plain, 4.2, 4.2}, {plain, 12, 10 - 1e-6}, {endless, -3, -3}, {endless, 2.74, 2.5},
    };
    for (const auto& [grid, value, expected] : cases)
        EXPECT_NEAR(SnapValueToGrid(value, grid), expected, 1e-9) << value;
}

TEST(ValueGrid, TheMiddleBetweenStepsIsAsExactAsTheValueIsShown)
{
    EXPECT_DOUBLE_EQ(PrecisionTolerance(3), 1e-8);
    EXPECT_DOUBLE_EQ(PrecisionTolerance(6), 1e-9 + DBL_EPSILON);
    EXPECT_EQ(PrecisionTolerance(20), 0);
    // The value lies just below the middle, but within the tolerance, so it rounds up.
    EXPECT_EQ(SnapValueToGrid(0.5 - 1e-9, {.increment = 1}), 1);
}
} // namespace
