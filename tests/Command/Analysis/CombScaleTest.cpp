// The positions of the sliders that stand for scales of curvature combs.
#include "Command/Analysis/DisplayCurvature.h"

#include <gtest/gtest.h>

TEST(CombScale, HasAPositionOnTheSlider)
{
    const struct
    {
        float scale;
        int position;
        float shown; // what that position stands for
    } cases[]{
        {1, 9, 1},           {0.3F, 4, 0.25F},       {0.5F, 6, 0.5F},     {0.01F, 0, 0.015F},
        {0.015F, 1, 0.015F}, {1500.1F, 40, 1500.1F}, {9999, 40, 1500.1F},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(CombScaleToPosition(each.scale), each.position) << each.scale;
        EXPECT_EQ(CombScaleAt(each.position), each.shown) << each.scale;
    }
    for (int position = 1; position <= kCombScaleCount; ++position)
        EXPECT_EQ(CombScaleToPosition(CombScaleAt(position)), position);
}
