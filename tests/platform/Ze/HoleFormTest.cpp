/*
 * Turns each known hole type number into its form with GetHoleForm and checks which parts that
 * form has. A table groups the numbers by a short code of letters; the test spells the code again
 * from the returned form and compares the two.
 */
#include "Ze/DimStyle.h"

#include <set>

TEST(DimStyle, TypesOfHolesAreKnownByTheirNumbers)
{
    // What each has besides a diameter: a depth, a counterbore or a countersink, the depth of its thread, a tap drill.
    const std::vector<std::pair<std::string, std::vector<int>>> types = {
        {"", {0, 1}},
        {"t", {2, 30}},
        {"d", {3}},
        {"td", {4, 36}},
        {"B", {5, 6, 42, 44}},
        {"Bt", {7, 32, 46}},
        {"Bd", {8, 45}},
        {"Btd", {9, 38, 47}},
        {"S", {10, 11}},
        {"St", {12, 31}},
        {"Sd", {13}},
        {"Std", {14, 37}},
        {"D", {15, 16}},
        {"Dt", {17, 33}},
        {"Dd", {18}},
        {"Dtd", {19, 39}},
        {"DB", {20, 21, 43, 48}},
        {"DBt", {22, 35, 50}},
        {"DBd", {23, 49}},
        {"DBtd", {24, 41, 51}},
        {"DS", {25, 26}},
        {"DSt", {27, 34}},
        {"DSd", {28}},
        {"DStd", {29, 40}},
    };
    std::set<int> known;
    for (const auto& [expected, same] : types)
        for (const int type : same) {
            known.insert(type);
            const ZExDimStyle::HoleForm form = ZExDimStyle::GetHoleForm(ZExDimStyle::eHoleType(type));
            // The letters have to come in the order the table uses: D, then B or S, then t, then
            // d. Type 24 has them all and spells DBtd.
            std::string parts = form.isBlind ? "D" : "";
            if (form.head != ZExDimStyle::NoHead)
                parts += form.head == ZExDimStyle::Countersink ? "S" : "B";
            parts += std::string(form.hasThreadDepth ? "t" : "") + (form.showsTapDrill ? "d" : "");
            EXPECT_EQ(parts, expected) << type;
        }
    // A set drops repeats, so a type that was left out shows here even if another one is listed
    // twice.
    EXPECT_EQ(known.size(), ZExDimStyle::eHoleTypes);
}
