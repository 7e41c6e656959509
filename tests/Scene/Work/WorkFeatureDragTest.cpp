// Work planes and axes in a view: what a pick takes, and how their size is dragged.
#include "MFC/String.h"
#include "PickBench.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Edit/EditListener.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VO/Manipulator.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/SolidFeature.h"
#include "tqu/TxnMgr.h"

namespace {
// Each test clicks to select and then drags in pixels, and reads the result from the plane and the
// axis themselves. The undo steps are counted beside it, since a drag must leave exactly one or
// none.
class WorkFeatureTest : public PickBench
{
protected:
    // A plane and an axis above a box in the middle of the view. 10 pixels are 1 cm.
    WorkFeatureTest()
    {
        // At 10 pixels per cm these are 5000 pixels to either side, far out of the view.
        left->SetMatrix(PkGeMatrix3d().setToTranslation(PkGeVector3d(-500, 0, 0)));
        right->SetMatrix(PkGeMatrix3d().setToTranslation(PkGeVector3d(500, 0, 0)));
        QIxPartNode::Create(part, *document->GetSceneRoot());
        EXPECT_TRUE(KYxSolidFeature::Create(part, {.shape = KYxSolidFeature::EShape::Box,
                                                   .origin = {-5, -5, 0},
                                                   .dimensions = {L"10 cm", L"10 cm", L"10 cm"}})
                        .IsOk());
        const TQuRef<KYxBody> body = part->GetBodies().at(0);
        const auto make = [&](KYxWorkMethod method, const VYxENTITY& entity, const std::wstring& value) {
            TQuRef<KYxGeometry3> made;
            EXPECT_TRUE(KYxGeometry3::Create(part, {method, {{body, entity.GetId()}}, value}, &made).IsOk());
            return made;
        };
        // The box reaches from z = 0 to 10, so only its top face lies above 9 as a whole. The
        // offset of 1 cm puts the plane at z = 11.
        for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometry()))
            if (vyx::get_entity_box(face).Min().z > 9)
                plane = TQuRefCast<KYxPlane>(make(KYxWorkMethod::PlaneOffset, face, L"1 cm"));
        // Of the four upper edges only the one at y = -5 stays below y = 0 over its whole length.
        for (const VYxEDGE& edge : vyx::get_all_edges(body->GetGeometry()))
            if (vyx::get_entity_box(edge).Min().z > 9 && vyx::get_entity_box(edge).Max().y < 0)
                axis = TQuRefCast<KYxLine3>(make(KYxWorkMethod::AxisOnLine, edge, {}));
        // The axis reaches 5 cm beyond the plane on both sides, so its ends can be clicked without
        // touching the frame.
        plane->SetExtent({-10, -8, 0}, {10, 8, 0});
        axis->SetExtent({-15, -5, 10}, {15, -5, 10});
        VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(part)->Update();

        faces = {};
        faces.Add(MakeCounted<QVxWorkplaneFilter>());
        faces.Add(MakeCounted<QVxWorkaxisFilter>());
        StartPicking();
    }

    // Runs a new command and takes over its selection set. The listener has to get the same set,
    // otherwise it would go on with that of the command before.
    void StartPicking()
    {
        PickCmd& command = Run(0);
        picked = command.selector.GetSelectionSet();
        command.AddListener(&listener);
        listener.SetSelectionSet(picked);
    }

    // The origin is at (400, 300) and pixels count downwards, so y changes its sign: Pixel(0, 8)
    // is (400, 220).
    static CPoint Pixel(double x, double y) { return CPoint(int(400 + 10 * x), int(300 - 10 * y)); }

    // The corners rounded to whole cm, so that small deviations of a drag don't matter. Before any
    // drag this is "-10 -8 10 8 ", with the blank at the end.
    std::string Extent()
    {
        PkGePoint3d low, high;
        plane->GetExtent(low, high);
        std::ostringstream text;
        for (const double value : {low.x, low.y, high.x, high.y})
            text << std::lround(value) << " ";
        return text.str();
    }

    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    TQuRef<KYxPlane> plane;
    TQuRef<KYxLine3> axis;
    SmartPtr<ZOxSelectionSet> picked;
    QVxEditListener listener;
};
} // namespace

TEST_F(WorkFeatureTest, PlaneIsMovedByItsFrameAndStretchedByItsGrips)
{
    // The drag of (10, -20) pixels is 1 cm to the right and 2 cm up. The frame moves all four
    // values, a corner only its own two: the upper left turns x from -10 to -9 and y from 8 to 10.
    // With Alt the opposite corner goes the other way as well, from (10, -8) to (9, -10).
    const struct
    {
        const char* what;
        CPoint from;
        int key;
        std::string extent;
    } cases[] = {
        {"the frame", Pixel(0, 8), 0, "-9 -6 11 10 "},
        {"lower left", Pixel(-10, -8), 0, "-9 -6 10 8 "},
        {"upper left", Pixel(-10, 8), 0, "-9 -8 10 10 "},
        {"upper right", Pixel(10, 8), 0, "-10 -8 11 10 "},
        {"lower right", Pixel(10, -8), 0, "-10 -6 11 8 "},
        {"upper left with Alt", Pixel(-10, 8), VK_MENU, "-9 -10 9 10 "},
    };
    for (const auto& [what, from, key, extent] : cases) {
        StartPicking(); // undoing has ended the command
        Click(from);
        EXPECT_EQ(picked->GetSelections().size(), 1u) << what;
        // Counted after the click, so the difference is what the drag alone has added.
        const size_t steps = TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size();
        if (key)
            Input::KeyDown(key);
        Drag(from, from + CPoint(10, -20));
        if (key)
            Input::KeyUp(key);
        EXPECT_EQ(Extent(), extent) << what;
        EXPECT_EQ(TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size(), steps + 1) << what;
        // Puts the plane back, since each expected extent starts from the original one.
        document->Undo();
    }
}

TEST_F(WorkFeatureTest, AxisIsStretchedAlongItself)
{
    const CPoint end = Pixel(15, -5);
    Click(end);
    // 3 cm to the right and 4 cm up, of which only the part along the axis counts: 30 cm become
    // 33, and y stays at -5.
    Drag(end, end + CPoint(30, -40));
    const PkGeLineSeg3d segment = axis->GetLine3();
    // Either end may be the start of the segment. The lower x shows that the end which wasn't
    // dragged has stayed.
    const double low = std::min(segment.startPoint().x, segment.endPoint().x);
    EXPECT_NEAR(low, -15, 0.1);
    EXPECT_NEAR(segment.startPoint().distanceTo(segment.endPoint()), 33, 0.1);
    EXPECT_NEAR(segment.endPoint().y, -5, 1e-6);
}

TEST_F(WorkFeatureTest, WhatIsDraggedTogetherIsOneUndoStep)
{
    const CPoint frame = Pixel(0, 8);
    Click(frame);
    Click(Pixel(15, -5), VK_CONTROL);
    ASSERT_EQ(picked->GetSelections().size(), 2u);
    const size_t steps = TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size();
    Drag(frame, frame + CPoint(10, -20));
    EXPECT_EQ(Extent(), "-9 -6 11 10 ");
    // The axis takes its own share of the same drag, 1 cm along itself, so 30 become 31.
    EXPECT_NEAR(axis->GetLine3().startPoint().distanceTo(axis->GetLine3().endPoint()), 31, 0.1);
    EXPECT_EQ(TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size(), steps + 1);
}

TEST_F(WorkFeatureTest, FixedFeaturesKeepTheirSize)
{
    // Returns how many steps are done in all after the drag. Nothing is undone in between, so a
    // refused drag shows as an unchanged number.
    const auto drag = [&](CPoint from) {
        StartPicking();
        Click(from);
        Drag(from, from + CPoint(10, -20));
        return TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size();
    };
    // Taken before the states are set, so the comparisons also require that setting them adds no
    // step.
    const size_t steps = TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size();
    plane->SetModelState(KYxGeometry3::FixedExtent);
    axis->SetModelState(KYxGeometry3::FixedExtent);
    EXPECT_EQ(drag(Pixel(0, 8)), steps);
    EXPECT_EQ(drag(Pixel(15, -5)), steps);
    plane->SetModelState(KYxGeometry3::OfPrinter);
    EXPECT_EQ(drag(Pixel(0, 8)), steps);
    EXPECT_EQ(drag(Pixel(10, 8)), steps + 1) << "its corners can be dragged";
}

TEST_F(WorkFeatureTest, PlaneSeenEdgeOnCanBePickedButNotDragged)
{
    // Seen along y with z upwards, the plane is just a horizontal line at z = 11, which is where
    // the middle is clicked.
    view->GetGraphicsContext()->GetCamera()->LookAlong({0, 1, 0}, {0, 0, 1});
    view->GetGraphicsContext()->GetCamera()->SetTarget({0, 0, 0});
    const CPoint middle = Pixel(0, 11);
    Click(middle);
    ASSERT_EQ(picked->GetSelections().size(), 1u);
    EXPECT_EQ(static_cast<VOxSelection&>(*picked->GetSelections()[0]).GetManipulator(), nullptr);

    // The filter is asked in this view too.
    picked->RemoveAll();
    // A filter for work points must find nothing at the pixel that has just given the plane.
    faces = {};
    faces.Add(MakeCounted<QVxWorkpointFilter>());
    Click(middle);
    EXPECT_TRUE(picked->IsEmpty());
}

TEST_F(WorkFeatureTest, FiltersRefuseWhatIsRolledBack)
{
    Click(Pixel(0, 8));
    const SmartPtr<VOxSelection> selection = VOxToSceneSelection(picked->GetSelections().at(0));
    QVxWorkplaneFilter filter;
    // Accepted first, so that the refusal below can only come from the selection being rolled out.
    EXPECT_TRUE(filter.Qualify(selection));
    EXPECT_FALSE(QVxWorkaxisFilter().Qualify(selection));
    static_cast<QIxPartSelectionBase&>(*selection).RolledOut(true);
    EXPECT_FALSE(filter.Qualify(selection));

    // Shows that an index without a string leaves the argument as it was.
    CString text = L"unchanged";
    EXPECT_FALSE(filter.GetString(1, text));
    EXPECT_EQ(text, L"unchanged");
    EXPECT_TRUE(filter.GetString(0, text));
    EXPECT_EQ(text, L"SingleBox");
}
