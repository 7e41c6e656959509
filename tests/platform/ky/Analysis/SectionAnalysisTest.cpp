// Where the sections of an analysis lie, and what becomes of them.
#include "ky/Analysis/SectionAnalysis.h"

#include "Bench.h"
#include "QvSrv/Analysis/AnalysisRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/WorkFeature/Plane.h"

namespace {
// Names the first flag of the styles in the table below, which asks for a single section instead
// of a series.
constexpr bool kIsSimple = true;
constexpr auto kSpan = VOxSectionStyle::Span, kSpacing = VOxSectionStyle::Spacing;
} // namespace

TEST(SectionSeries, LiesAlongTheNormalAsItsSpacingSays)
{
    // The third flag sends a series along the normal or against it. The fourth puts sections on
    // both sides in turn, and the third then says which side comes first.
    const struct
    {
        VOxSectionStyle style;
        uint32_t count;
        std::vector<double> offsets;
    } cases[]{
        {{kIsSimple, false, true, false, kSpan}, 5, {10}},
        {{kIsSimple, false, false, true, kSpan}, 5, {10}}, // the way only turns its arrow
        {{false, false, true, false, kSpan}, 5, {0, 2, 4, 6, 8}},
        {{false, false, true, false, kSpacing}, 5, {0, 8, 16, 24, 32}},
        {{false, false, false, false, kSpan}, 3, {0, -4, -8}},
        {{false, false, true, true, kSpan}, 5, {0, 2, -2, 4, -4}},
        {{false, false, false, true, kSpacing}, 3, {0, -8, 8}},
        {{false, false, true, false, kSpan}, 1, {0}},
    };
    // The 10 is the offset of a simple section, which ignores the count; a series starts at 0. The
    // 8 is the whole length for kSpan, so five sections lie 8 / 4 = 2 apart, but the step itself
    // for kSpacing. One section alone has no step and lies at 0.
    for (const auto& each : cases)
        EXPECT_THAT((KYxSectionSeries{each.style, 10, 8, each.count}.GetOffsets()),
                    testing::Pointwise(testing::DoubleEq(), each.offsets));
}

TEST(SectionAnalysis, KeepsThePlaceOfAPlaneThatIsGone)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2"});
    ZOxSceneDoc* document = bench.GetApplication().GetActiveDocument();
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    // The id names the face by the feature that made it. It has to lead to a plane, as both work
    // planes are built on it.
    const KYxWorkReference bottom{part->GetBodies().front(), {"F8.bottom"}};
    ASSERT_TRUE(KYxSectionSeries::GetPlane(bottom));

    QVxATCrossSectionData data(document);
    data.SetName(L"Cuts");
    data.SetCSAnalysisType(false);
    data.SetSelectMode(true);
    std::vector<TQuRef<KYxGeometry3>> planes(2);
    for (TQuRef<KYxGeometry3>& plane : planes) {
        // Negative distances lead from the bottom into the box, to heights of 0.5 and 1.5 cm, so
        // each section measures 4 × 3 = 12.
        const std::wstring distance = &plane == &planes[0] ? L"-5 mm" : L"-15 mm";
        ASSERT_TRUE(KYxGeometry3::Create(part, {KYxWorkMethod::PlaneOffset, {bottom}, distance}, &plane).IsOk());
        data.AddSelPlane({plane});
    }
    ASSERT_TRUE(document->ProcessChangeRequest(*MakeCounted<QVxATCrossSectionRequest>(&data)).IsOk());
    const TQuRef<KYxATCSConstraint> sections = KYxATCSConstraint::GetATCSConstraint(part->GetFragment(), L"Cuts");
    ASSERT_TRUE(sections);
    EXPECT_FALSE(KYxATCSConstraint::GetATCSConstraint(part->GetFragment(), L"Others"));
    // Writes one mark for each section in order: ? without results, - if invalid, otherwise the
    // rounded area. 1212 is thus two sections of 12. The word lost follows once both planes are
    // gone, not after the first.
    const auto describe = [&] {
        std::string text;
        for (const KYxATCSConstraint::Info& info : sections->GetSectionAnalysisVec())
            text += info->isWithoutResults ? "?" : info->isInvalid ? "-" : std::to_string(std::lround(info->area));
        return text + (sections->HasLostGeometry() ? " lost" : "");
    };
    ASSERT_EQ(describe(), "1212");

    // A hidden section is not computed anew when the model changes, so the new length below turns
    // its 12 into a question mark.
    sections->GetSectionAnalysisVec()[1]->isShown = false;
    sections->NotifyStateChanged();
    bench.Play({"browse Work Plane1", "key Delete"});
    EXPECT_EQ(describe(), "-12") << "the hidden one was computed from what still is";
    bench.Play({"text Length d0 \"5 cm\""});
    EXPECT_EQ(describe(), "-?");
    bench.Play({"browse Work Plane2", "key Delete"});
    EXPECT_EQ(describe(), "-? lost");
    // Takes back the second deletion, the length and the first deletion. The shown section is
    // computed again from the box of 4 cm.
    bench.Play({"undo", "undo", "undo"});
    EXPECT_EQ(describe(), "12?") << "what was hidden stays so";
    // Fills in the hidden section too. It is 12 and not 5 × 3 = 15, since the length was undone.
    sections->ComputeMissing();
    EXPECT_EQ(describe(), "1212");
}
