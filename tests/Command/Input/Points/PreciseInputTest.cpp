// A point that follows the mouse as far as the typed coordinates let it.
#include "Command/Input/Points/PreciseInputMiniToolbar.h"
#include "PickBench.h"
#include "QvVoObjects/Part/PartNode.h"

namespace {
using MTB = ZOxMiniToolbar;
using T = WAxTriadTypes;

constexpr const wchar_t* kFields[] = {L"PreciseInput_RVEC_X", L"PreciseInput_RVEC_Y", L"PreciseInput_RVEC_Z"};

class PreciseInput : public PickBench
{
protected:
    PreciseInput()
    {
        input.Create(document, document, node, QVxPreciseInputMiniToolbar::GetDefaultPosition());
        input.SetVisible(true);
        input.Resume(nullptr, false);
    }
    ~PreciseInput() override { input.SetVisible(false); }

    void Type(size_t axis, const std::wstring& text)
    {
        input.GetMiniToolbar()->SetItemInfo(kFields[axis], MTB::ValueText, text);
        const std::array changes{&QVxPreciseInputMiniToolbar::OnChangeX, &QVxPreciseInputMiniToolbar::OnChangeY,
                                 &QVxPreciseInputMiniToolbar::OnChangeZ};
        (input.*changes[axis])();
    }
    std::wstring GetText(size_t axis) const
    {
        std::wstring text;
        input.GetMiniToolbar()->GetItemInfo(kFields[axis], MTB::ValueText, text);
        return text;
    }
    PkGePoint3d Adjust(const PkGePoint3d& seenThere)
    {
        const PkGePoint3d pixel = view->GetGraphicsContext()->GetDrawTarget()->WorldToDevice(seenThere);
        PkGePoint3d point;
        std::vector<PkGePlane> planes;
        input.AdjustInput(point, planes, {int(std::lround(pixel.x)), int(std::lround(pixel.y))});
        EXPECT_GE(planes.size(), 3 - input.RemainingDOF());
        for (const PkGePlane& plane : planes)
            EXPECT_TRUE(plane.isOn(point, tolerance));
        return point;
    }

    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    TQuRef<QIxPartNode> node = QIxPartNode::Create(part, *document->GetSceneRoot());
    QVxPreciseInputMiniToolbar input;
    PkGeTol tolerance = [] {
        PkGeTol pixel;
        pixel.setEqualPoint(0.15); // the mouse stands on whole pixels
        return pixel;
    }();
};

// Whichever coordinates are typed, the mouse finds the others of a point that it points at.
TEST_F(PreciseInput, PointLiesUnderTheMouse)
{
    view->GetGraphicsContext()->GetCamera()->LookAlong({1, 2, -1}, PkGeVector3d::kZAxis);
    PkGeMatrix3d frame;
    frame.setToRotation(0.5, {1, 1, 0}, {3, 0, 2});
    const PkGePoint3d wanted{1, 2, 4};
    for (const PkGeMatrix3d& placement : {PkGeMatrix3d(), frame}) {
        input.SetNetXForm(placement);
        for (unsigned typed = 1; typed < 8; ++typed) {
            SCOPED_TRACE(typed);
            for (size_t axis = 0; axis < 3; ++axis)
                Type(axis, typed >> axis & 1 ? std::to_wstring(wanted[int(axis)]) + L" cm" : L"");
            const PkGePoint3d point = Adjust(placement * wanted);
            EXPECT_TRUE(point.isEqualTo(placement * wanted, tolerance)) << point.x << ' ' << point.y << ' ' << point.z;
        }
    }
}

TEST_F(PreciseInput, HasNoDepthOfItsOwnAlongTheView)
{
    EXPECT_TRUE(Adjust({3, 2, 7}).isEqualTo({3, 2, 0}));
    EXPECT_EQ(GetText(0), L"30 mm");
    Type(0, L"1 cm");
    EXPECT_TRUE(Adjust({3, 2, 7}).isEqualTo({1, 2, 0}));
    Type(1, L"5 mm");
    EXPECT_TRUE(Adjust({3, 2, 7}).isEqualTo({1, 0.5, 0}));
    EXPECT_EQ(GetText(2), L"0 mm");
    Type(1, L"5 mm +"); // unfinished: the last value holds
    EXPECT_TRUE(Adjust({3, 2, 7}).isEqualTo({1, 0.5, 0}));
}

TEST_F(PreciseInput, CoordinatesLastAsLongAsTheyAreMeant)
{
    Type(0, L"1 cm");
    input.Resume(nullptr, true);
    EXPECT_TRUE(input.HasValidX()) << "a single one is for the next point too";
    Type(2, L"1 cm");
    input.Resume(nullptr, true);
    EXPECT_EQ(input.RemainingDOF(), 3u);

    input.SetPlane(T::PlaneXZ);
    EXPECT_EQ(GetText(1), L"0 mm");
    EXPECT_TRUE(!input.HasValidX() && input.HasValidY() && !input.HasValidZ());

    PkGeMatrix3d plane;
    plane.setToTranslation({0, 0, 2});
    input.AlignToPlane(plane);
    Type(0, L"1 cm");
    input.Resume(nullptr, true);
    EXPECT_TRUE(!input.HasValidX() && input.HasValidZ()) << "points stay in the plane";
    EXPECT_TRUE(Adjust({3, 2, 7}).isEqualTo({3, 2, 2}));

    Type(0, L"1 cm");
    Type(1, L"oops");
    input.SetVisible(false);
    input.SetVisible(true);
    EXPECT_EQ(GetText(0), L"1 cm");
    EXPECT_EQ(GetText(1), L"");
    bool isEnabled = true;
    input.GetMiniToolbar()->GetItemInfo(kFields[2], MTB::Enabled, isEnabled);
    EXPECT_FALSE(isEnabled);
}

TEST_F(PreciseInput, TriadStandsWhereCoordinatesAreMeasuredFrom)
{
    const auto countShown = [&] { return node->GetChildren().size(); };
    const size_t shown = countShown();
    input.Resume(nullptr, false);
    EXPECT_EQ(countShown(), shown);

    PkGeMatrix3d turned;
    turned.setToRotation(1, PkGeVector3d::kZAxis);
    input.SetNetXForm(turned);
    input.SetRelativeOrigin({3, 4, 0});
    EXPECT_TRUE(input.GetRelativeOrigin().isEqualTo({0, 0, 0})) << "input is absolute";
    input.OnTriadInputMode(true);
    input.SetNetXForm(turned);
    input.SetRelativeOrigin({3, 4, 0});
    EXPECT_TRUE(input.GetTriadNode()->Matrix().isEqualTo(turned.setTranslation({3, 4, 0})));
    input.SetDefaultOrigin({1, 0, 0});
    EXPECT_FALSE(input.GetUseRelativeOrigin());
    input.OnResetTriad();
    EXPECT_TRUE(input.GetTriadNode()->Matrix().isEqualTo({}));

    EXPECT_TRUE(input.Suspend(true));
    EXPECT_EQ(countShown(), shown - 1);
}

} // namespace
