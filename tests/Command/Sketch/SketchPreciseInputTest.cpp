// Typed values hold a point of a sketch on lines and circles about the triad.
#include "Command/Sketch/SketchPreciseInput.h"
#include "PickBench.h"
#include "QvVoObjects/Part/PartNode.h"

#include <numbers>

namespace {
using MTB = ZOxMiniToolbar;
using Input = QVxSketchPreciseInput;

class SketchPreciseInput : public PickBench
{
protected:
    SketchPreciseInput()
    {
        input.Create(document, document, node, Input::GetDefaultPosition());
        input.SetVisible(true);
        input.Resume(nullptr, false);
    }
    ~SketchPreciseInput() override
    {
        input.OnInputType(Input::XAndY);
        input.SetVisible(false);
    }

    // Into the two fields of the type.
    void Type(const std::wstring& first, const std::wstring& second)
    {
        const std::wstring* texts[] = {&first, &second};
        size_t index = 0;
        for (const auto& [item, change] : kFields)
            if (bool isVisible = false;
                input.GetMiniToolbar()->GetItemInfo(item, MTB::Visible, isVisible) && isVisible) {
                input.GetMiniToolbar()->SetItemInfo(item, MTB::ValueText, *texts[index++]);
                (input.*change)();
            }
        EXPECT_EQ(index, 2u);
    }
    PkGePoint2d Adjust(PkGePoint2d point)
    {
        Input::Curves curves;
        input.AdjustInput(point, curves);
        return point;
    }
    // What the fields show that were not typed into.
    std::wstring GetTexts() const
    {
        std::wstring texts;
        for (const auto& field : kFields) {
            std::wstring text;
            input.GetMiniToolbar()->GetItemInfo(field.item, MTB::ValueText, text);
            texts += text + L"; ";
        }
        return texts;
    }

    struct Field
    {
        const wchar_t* item;
        void (Input::*change)();
    };
    static constexpr Field kFields[] = {{L"PreciseInput_RVEC_X", &Input::OnChangeX},
                                        {L"PreciseInput_RVEC_Y", &Input::OnChangeY},
                                        {L"PreciseInput_RVEC_DISTANCE", &Input::OnChangeDistance},
                                        {L"PreciseInput_RVEC_ANGLE", &Input::OnChangeAngle}};

    TQuRef<QIxPartNode> node = QIxPartNode::Create(KYxPart::Create(document->GetTQuDb()), *document->GetSceneRoot());
    Input input;
};

TEST_F(SketchPreciseInput, HoldsThePointWhereItIsTyped)
{
    const struct
    {
        Input::InputType type;
        const wchar_t *first, *second;
        PkGePoint2d mouse, point;
        unsigned left; // to the mouse, or wrong
    } cases[] = {
        {Input::XAndY, L"", L"", {7, 8}, {7, 8}, 2},
        {Input::XAndY, L"10 cm", L"", {7, 8}, {10, 8}, 1},
        {Input::XAndY, L"10 cm", L"50", {7, 8}, {10, 5}, 0},
        {Input::XAndY, L"10 cm", L"50 deg", {7, 8}, {10, 5}, 1}, // the last length holds
        {Input::XAndAngle, L"2 cm", L"45 deg", {7, 8}, {2, 2}, 0},
        {Input::XAndAngle, L"2 cm", L"90 deg", {7, 8}, {7, 8}, 1}, // the lines never meet
        {Input::YAndAngle, L"2 cm", L"135 deg", {7, 8}, {-2, 2}, 0},
        {Input::YAndAngle, L"2 cm", L"0", {7, 8}, {7, 8}, 1},
        {Input::DistanceAndAngle, L"5 cm", L"", {6, 8}, {3, 4}, 1},
        {Input::DistanceAndAngle, L"", L"45 deg", {-3, -3}, {0, 0}, 1}, // not behind the origin
        {Input::DistanceAndAngle, L"5 cm", L"-90 deg", {7, 8}, {0, -5}, 0},
        {Input::DistanceAndAngle, L"-3 cm", L"-90 deg", {7, 8}, {0, -5}, 1},
    };
    PkGeMatrix3d moved;
    moved.setToRotation(std::numbers::pi / 2, PkGeVector3d::kZAxis).setTranslation({3, 4, 0});
    for (const PkGeMatrix3d& frame : {PkGeMatrix3d(), moved})
        for (const auto& each : cases) {
            SCOPED_TRACE(testing::Message() << "case " << &each - cases);
            const auto place = [&](const PkGePoint2d& point) {
                const PkGePoint3d placed = frame * PkGePoint3d{point.x, point.y, 0};
                return PkGePoint2d{placed.x, placed.y};
            };
            input.SetNetXForm(frame);
            input.OnInputType(each.type);
            Type(each.first, each.second);
            const PkGePoint2d point = Adjust(place(each.mouse));
            EXPECT_LT(point.distanceTo(place(each.point)), 1e-6) << point.x << ' ' << point.y;
            EXPECT_EQ(input.RemainingDOF(), each.left);
        }
}

TEST_F(SketchPreciseInput, ShowsWhereThePointIs)
{
    input.SetUseRelativeOrigin(true);
    input.SetRelativeOrigin({3, 4, 0});
    Adjust({6, 8});
    EXPECT_EQ(GetTexts(), L"30 mm; 40 mm; 50 mm; 53.13 deg; ");
    EXPECT_EQ(input.RemainingDOF(), 2u) << "nothing was typed";
    Adjust({3, 3});
    EXPECT_EQ(GetTexts(), L"0 mm; -10 mm; 10 mm; 270 deg; ");
    input.SetUseRelativeOrigin(false);
    Adjust({6, 8});
    EXPECT_EQ(GetTexts(), L"60 mm; 80 mm; 100 mm; 53.13 deg; ");
}

TEST_F(SketchPreciseInput, ValuesLastAsLongAsTheyAreMeant)
{
    Type(L"1 cm", L"");
    input.Resume(nullptr, true);
    EXPECT_TRUE(input.HasValidX()) << "a single one is for the next point too";
    Type(L"1 cm", L"2 cm");
    input.Resume(nullptr, true);
    EXPECT_EQ(input.RemainingDOF(), 2u);

    Type(L"1 cm", L"oops");
    input.OnSetVisible(false);
    EXPECT_TRUE(input.HasValidX());
    EXPECT_FALSE(Input::IsShowingCache());
    input.OnSetVisible(true);
    EXPECT_EQ(GetTexts(), L"1 cm; ; ; ; ");
    input.OnResetTriad();
    EXPECT_FALSE(input.HasValidX());
}
} // namespace
