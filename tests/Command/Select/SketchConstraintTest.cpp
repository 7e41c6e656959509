// What the default command does in a sketch whose constraints are shown.
#include "Command/Document/DeleteCmd.h"
#include "Command/Select/SelectCmd.h"
#include "Command/Select/SelectCmdEditSelectorState.h"
#include "KU/SelectionSetMgr.h"
#include "PickBench.h"
#include "QvSrv/Constraint/Util.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Feature/ConstraintBoxManipulator.h"
#include "Scene/Feature/GeoConstraintSelection.h"
#include "Scene/Feature/SketchConstraintEx.h"
#include "Util/ConstraintBarUIUtil.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DataUtil.h"
#include "VOData/DisplayListSelector.h"
#include "ZOSrv/CommandCtx.h"
#include "tqu/TxnMgr.h"

namespace {
// Makes points, lines and glyphs pickable.
class Selector : public VOxDisplayListSelector
{
public:
    // Lets each item through, so that OnSelection and the filter of the command decide alone.
    bool OnSelectFilterTest(ZOxSelectionFilter*, VOxScenePath&) override { return true; }
    using VOxDisplayListSelector::OnSelection;
    // Turns the display item under the cursor into a selection that fits its proxy. Items of other
    // kinds leave the selection as it was, and the result tells whether there is one.
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& hit) override
    {
        const VOxScenePath& path = context->GetSceneContext()->Path();
        const SmartPtr<VOxModelProxy> proxy = item->GetModelProxy();
        if (const auto point = DynamicCast<QVxPoint2ModelProxy>(proxy))
            *selection = MakeCounted<WUxPointSelection>(point->GetPoint()->GetPlanarSketch(),
                                                        KYxSketchOccGeom(point->GetPoint()), path, hit);
        if (const auto curve = DynamicCast<QVxCurve2ModelProxy>(proxy))
            *selection = MakeCounted<WUxCurveSelection>(curve->GetCurve()->GetPlanarSketch(),
                                                        KYxSketchOccGeom(curve->GetCurve()), path, hit);
        if (const auto glyph = DynamicCast<QVxGeoConstraintModelProxy>(proxy)) {
            *selection = MakeCounted<QVxGeoConstraintSelection>(glyph, path, hit);
            (*selection)
                ->SetManipulator(
                    std::make_unique<QVxConstraintBoxManipulator>(TQuRef<VOxDisplayListItem>(item), selection->get()));
        }
        return bool(*selection);
    }
};

// A horizontal line, with a point on it. 10 pixels are 1 cm.
class SketchConstraintTest : public PickBench
{
protected:
    // Builds the sketch, its scene and the command in the order in which they need each other:
    // geometry and constraints first, then the scene nodes, then the active sketch, and last the
    // glyphs.
    SketchConstraintTest()
    {
        // Moves the two boxes of the bench far out of the view, so that they can't be hit instead
        // of the sketch.
        left->SetMatrix(PkGeMatrix3d().setToTranslation(PkGeVector3d(-500, 0, 0)));
        right->SetMatrix(PkGeMatrix3d().setToTranslation(PkGeVector3d(500, 0, 0)));
        auto owned = std::make_unique<QVxSelectCmd>(document);
        command = owned.get();
        for (const std::type_info* type :
             {&typeid(WUxPointSelection), &typeid(WUxCurveSelection), &typeid(QVxGeoConstraintSelection)})
            command->AddFilterItem(MakeCounted<VOxTypeFilterItem>(*type, 0u, true));
        // Replaces the selector state the command starts with, using the same selection set and
        // filter.
        command->GetSelectCmdState()->SetSelectorState(new QVxSelectCmdEditSelectorState(
            document->GetPreSelectionSet(), command->GetSelectionFilter(), QVxSelectorState::StaticCmd));
        document->UI()->SetStaticCommand(std::move(owned));
        document->UI()->AddCommand(std::make_unique<QVxDeleteCmd>(document));

        QIxPartNode::Create(part, *document->GetSceneRoot());
        EXPECT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
        line = sketch->NewLine(sketch->NewPoint({0, 0}), sketch->NewPoint({20, 0}));
        point = sketch->NewPoint({5, 0});
        EXPECT_TRUE(sketch->NewConstraint(KYxConstraint2Type::Horizontal, {line}, &horizontal).IsOk());
        EXPECT_TRUE(sketch->NewConstraint(KYxConstraint2Type::PointOnCurve, {point, line}, &onLine).IsOk());
        VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(part)->Update();
        // The node of the sketch is looked up only after the part's node has been updated with the
        // sketch in it.
        VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(sketch)->SetSelector(std::make_unique<Selector>());

        document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true)->Activate(sketch);
        sketch->SetFlag(KYxPlanarSketch::Edited);
        command->OnSketchActivate(true);
        std::vector<TQuRef<KYxAttribute>> added;
        // Each piece of geometry gets the attribute that shows its constraints; the update below
        // then brings the glyphs into the scene.
        for (const TQuRef<KYxGeometry2>& geometry : sketch->GetGeometries())
            QVxConstraintBarUIUtil::AddShowConstraintBoxAttr(geometry, sketch, &document->GetTQuDb().TransientSegment(),
                                                             added);
        qvsrv::QVxUtil::UpdateScene(sketch);
    }

    // The origin of the sketch lies at pixel (400, 300), and y grows upwards: (5, 5) becomes (450,
    // 250).
    static CPoint Pixel(double x, double y) { return CPoint(int(400 + 10 * x), int(300 - 10 * y)); }

    // The only selection; null when there are several, or none.
    static const ZOxSelection* Only(const SmartPtr<ZOxSelectionSet>& selections)
    {
        return selections && selections->GetCount() == 1 ? selections->GetFirst().get() : nullptr;
    }
    template <class Selection> bool IsOnlySelected() const
    {
        return dynamic_cast<const Selection*>(Only(document->GetPreSelectionSet()));
    }
    // Asks without creating the set, so null means that nothing is kept.
    SmartPtr<ZOxSelectionSet> Kept() const
    {
        return document->GetSelectionSetMgr()->Get(QVxSketchConstraintEx::kSetName, false);
    }
    // Needs the attribute to be on the point already, because the result is dereferenced
    // unchecked.
    bool IsPointedAt() const { return TQu::FindAttribute<QVxShowCoincidentDotAttr>(*point)->IsTooltipShown(); }

    QVxSelectCmd* command;
    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    TQuRef<KYxPlanarSketch> sketch;
    TQuRef<KYxLine2> line;
    TQuRef<KYxPoint2> point;
    TQuRef<KYxConstraint2> horizontal, onLine;

    // The middle of the line is at pixel (500, 300), so the glyph stands just above it.
    const CPoint kGlyph{504, 286}; // of the horizontal line
};
} // namespace

TEST_F(SketchConstraintTest, ShowsWhatCoincidesUnderTheCursor)
{
    Move(Pixel(5, 0));
    EXPECT_TRUE(IsPointedAt());
    Move(Pixel(5, 5));
    EXPECT_FALSE(IsPointedAt());

    Move(Pixel(5, 0));
    // Climbs from the point in steps of one pixel, from y = 300 to 291. The tooltip must stay all
    // the way, or the glyph at 290 could not be reached for the click below.
    for (int pixels = 0; pixels < 10; ++pixels) {
        Move(Pixel(5, pixels / 10.));
        EXPECT_TRUE(IsPointedAt()) << "on the way to the glyph, " << pixels;
    }
    Click(Pixel(5, 1));
    EXPECT_TRUE(IsOnlySelected<QVxGeoConstraintSelection>());

    // Points at it once more, so that leaving the sketch has something to hide.
    Move(Pixel(5, 0));
    command->OnSketchActivate(false);
    EXPECT_FALSE(IsPointedAt()) << "the sketch is left";
}

TEST_F(SketchConstraintTest, KeepsGeometryWithTheGlyphThatIsClicked)
{
    Click(Pixel(15, 0));
    EXPECT_TRUE(IsOnlySelected<WUxCurveSelection>());
    // A plain click replaces the selection of the line, but the line and the glyph are kept
    // together in a named set, hence the count of 2.
    Click(kGlyph);
    EXPECT_TRUE(IsOnlySelected<QVxGeoConstraintSelection>());
    ASSERT_TRUE(Kept());
    EXPECT_EQ(Kept()->GetCount(), 2u);
    // With Ctrl the glyph is taken out again; the line returns as the only selection and the set
    // is gone.
    Click(kGlyph, VK_CONTROL);
    EXPECT_TRUE(IsOnlySelected<WUxCurveSelection>());
    EXPECT_FALSE(Kept());

    Click(kGlyph);
    Input::KeyDown(VK_ESCAPE);
    PumpMessages();
    // Checked before the key is released, because pressing Esc alone must drop the set.
    EXPECT_FALSE(Kept());
    Input::KeyUp(VK_ESCAPE);
}

TEST_F(SketchConstraintTest, DragsAndDeletesWhatIsClicked)
{
    // Counted before the drag, so that a transaction made by it would show.
    const size_t steps = TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size();
    const CPoint place{kGlyph.x + 40, kGlyph.y - 50};
    Drag(kGlyph, place);
    EXPECT_EQ(TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size(), steps) << "that is no change of the model";
    // Clicks where the glyph was dropped; hitting it there proves that it has moved.
    Click(place);
    ASSERT_TRUE(IsOnlySelected<QVxGeoConstraintSelection>());
    Input::KeyDown(VK_DELETE);
    Input::KeyUp(VK_DELETE);
    PumpMessages();
    // Deleting the glyph deletes its constraint, but neither the line it belongs to nor the other
    // constraint on that line.
    EXPECT_FALSE(horizontal);
    EXPECT_TRUE(onLine && line);
}
