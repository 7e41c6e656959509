// What comes first, and what is offered besides, while a sketch is edited.
#include "Scene/Task/SketchTask.h"
#include "PickBench.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "ZOSrv/CommandCtx.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/DerivedCurves2.h"
#include "ky/Sketch/SketchRigidSetDef.h"

namespace {
// The selections are built by hand from sketch geometry instead of being picked in the view, so a
// test decides exactly what the sorter and the adjustor get. The constructor body runs after the
// members below have been made, so the sketch that it activates is already there.
class SketchTask : public PickBench
{
protected:
    SketchTask() { Context().Activate(sketch); }

    QVxCommandCtx& Context() { return *document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true); }

    TQuRef<KYxPlanarSketch> NewSketch()
    {
        TQuRef<KYxPlanarSketch> created;
        // An EXPECT, since ASSERT_TRUE can only stand in a function that returns nothing.
        EXPECT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &created).IsOk());
        return created;
    }
    static TQuRef<KYxLine2> NewLine(const TQuRef<KYxPlanarSketch>& owner, uint32_t flag = 0)
    {
        // Each line gets two points of its own at the same coordinates, so that lines differ by
        // owner and flag and not by where they lie.
        const TQuRef<KYxLine2> line = owner->NewLine(owner->NewPoint({0, 0}), owner->NewPoint({4, 0}));
        line->SetGeomFlag(flag, true);
        return line;
    }

    SmartPtr<ZOxSelection> Select(const TQuRef<KYxLine2>& line) const
    {
        return MakeCounted<WUxCurveSelection>(line->GetPlanarSketch(), KYxSketchOccGeom(line), path, PkGePoint3d());
    }
    SmartPtr<ZOxSelection> Select(const TQuRef<KYxPoint2>& point) const
    {
        return MakeCounted<WUxPointSelection>(point->GetPlanarSketch(), KYxSketchOccGeom(point), path, PkGePoint3d());
    }

    // The part is declared before the sketch because NewSketch() reads it while the members are
    // initialized in this order.
    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    TQuRef<KYxPlanarSketch> sketch = NewSketch();
    VOxScenePath path{document->GetSceneRoot()};
};
} // namespace

TEST_F(SketchTask, TheEditedSketchComesFirst)
{
    const auto spatial = KYxSketch3d::Create(part);
    const auto edge = spatial->NewLine(spatial->NewPoint({0, 0, 0}), spatial->NewPoint({4, 0, 0}));
    // The third line belongs to a second planar sketch that is never activated.
    const auto edited = Select(NewLine(sketch)), construction = Select(NewLine(sketch, KYxGeometry2::Construction)),
               other = Select(NewLine(NewSketch()));
    const SmartPtr<ZOxSelection> inSpace = MakeCounted<J4xCurveSelection>(spatial, edge, path, PkGePoint3d());
    // Together the pairs form a chain: what the edited sketch draws, its construction lines,
    // another planar sketch, a sketch in space.
    const struct
    {
        const char* what;
        SmartPtr<ZOxSelection> first, second;
    } cases[] = {
        {"it before another", construction, other},
        {"what it draws before what only helps", edited, construction},
        {"the plane before space", other, inSpace},
    };
    const QVxSketchTasksSelectSorter sorter(document);
    for (const auto& [what, first, second] : cases) {
        EXPECT_TRUE(sorter.Compare(first, second)) << what;
        // The swapped question has to be denied too, otherwise a sorter that agrees to everything
        // would pass.
        EXPECT_FALSE(sorter.Compare(second, first)) << what;
    }
    // With no sketch active the last pair turns round, and the curve in space goes before the one
    // in the plane.
    Context().Deactivate();
    EXPECT_TRUE(sorter.Compare(inSpace, other));

    spatial->SetFlag(KYxSketch3d::Edited);
    document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch3d, true)->Activate(spatial);
    // Both points lie at the same place, so only the Projected flag is left to tell them apart.
    const auto free = spatial->NewPoint({9, 0, 0}), projected = spatial->NewPoint({9, 0, 0});
    projected->SetGeomFlag(KYxGeometry3::Projected, true);
    const SmartPtr<ZOxSelection> movable = MakeCounted<J4xPointSelection>(spatial, free, path, PkGePoint3d()),
                                 fixed = MakeCounted<J4xPointSelection>(spatial, projected, path, PkGePoint3d());
    EXPECT_TRUE(sorter.Compare(movable, fixed));
    EXPECT_FALSE(sorter.Compare(fixed, movable));
}

TEST_F(SketchTask, AProjectedCurveOffersItsOutline)
{
    const TQuRef<KYxLine2> line = NewLine(sketch);
    const auto loop = part->GetFragment()->New<KYxReferenceEdgeLoopId>();
    // The line now follows the loop, which is what the adjustor has to find out from the selected
    // curve.
    line->Follow(loop);
    const auto candidates = MakeCounted<ZOxSelectionSet>();
    candidates->Add(Select(line));
    // This line follows nothing. The count of 3 below is therefore the two candidates and one
    // addition, for the first line alone.
    candidates->Add(Select(NewLine(sketch)));
    QVxSketchTaskAdjustor().Adjust(candidates);
    ASSERT_EQ(candidates->GetCount(), 3u);
    // The outline is expected behind the candidates that were there before, so it doesn't displace
    // the curve itself.
    const auto offered = DynamicCast<WUxLoopProjectionSelection>(candidates->GetLast());
    ASSERT_TRUE(offered);
    EXPECT_EQ(offered->GetNode(), loop);
}

TEST_F(SketchTask, TheInsertPointOfTheEditedBlockComesFirst)
{
    const TQuRef<KYxSketchRigidSetDef> block = KYxSketchRigidSetDef::Create(sketch, L"Corner");
    const SmartPtr<ZOxSelection> line = Select(NewLine(block)), insertPoint = Select(block->GetInsertPoint());
    // The candidates go in with the line first both times. Without the flag that order must stay,
    // with it the insert point must move to the front.
    for (const bool isEdited : {false, true}) {
        block->SetFlag(KYxPlanarSketch::Edited, isEdited);
        const auto candidates = MakeCounted<ZOxSelectionSet>();
        candidates->Add(line);
        candidates->Add(insertPoint);
        QVxSketchTaskAdjustor().Adjust(candidates);
        EXPECT_EQ(candidates->GetFirst(), isEdited ? insertPoint : line);
    }
}

TEST_F(SketchTask, RectanglesTakeFacesWhileSurfacesAreRepaired)
{
    QVxCommandCtx& repair = *document->GetCommandContext(ZOxSceneDoc::ECommandContext::SurfaceRepair, true);
    // Starts an area selection with the given sorter and returns whether its filter would take a
    // face, judged by the type alone. It ends the repair and the command again, so each call
    // starts from the same state.
    const auto takesFaces = [&](bool isRepairing, QVxSelectSorter* sorter) {
        PickCmd& command = Run(QVxSelectorState::AreaSelect);
        command.selector.SetSorter(sorter, true);
        if (isRepairing)
            repair.Activate(part);
        ZOxSelectionFilter filter;
        // The qualified name calls the version of QVxSelectorState itself, even if the class of
        // this selector overrides it.
        command.selector.QVxSelectorState::AddAreaSelectFilters(filter);
        repair.Deactivate();
        document->UI()->TerminateDynamicContexts();
        return filter.PreQualify(typeid(QIxFaceSelection));
    };
    // Faces need both conditions: a repair that runs and a sorter other than that of the sketch
    // tasks. Each of the next two lines takes one of them away.
    EXPECT_TRUE(takesFaces(true, new QVxSelectSorter));
    EXPECT_FALSE(takesFaces(true, new QVxSketchTasksSelectSorter(document)));
    EXPECT_FALSE(takesFaces(false, new QVxSelectSorter));
}
