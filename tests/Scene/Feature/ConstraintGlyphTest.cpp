// The glyphs that a sketch shows of its constraints: what they can delete, how their bars are dragged, and what is
// selected together with them.
#include "Jo/RecordingDrawTarget.h"
#include "KU/SelectionSetMgr.h"
#include "PickBench.h"
#include "QvSrv/Constraint/ConstraintReqs.h"
#include "QvSrv/Constraint/Util.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Feature/ConstraintBoxManipulator.h"
#include "Scene/Feature/GeoConstraintSelection.h"
#include "Scene/Feature/SketchConstraintEx.h"
#include "Util/ConstraintBarUIUtil.h"
#include "Util/Util.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/CommandCtx.h"
#include "ky/Sketch/RigidSetInstance2.h"
#include "tqu/TxnMgr.h"

namespace {
using Type = KYxConstraint2Type;

// A line that is horizontal, another that stands upon its end at a right angle, and a point on the first.
class ConstraintGlyphTest : public PickBench
{
protected:
    // Builds the sketch on the part's XY plane, so sketch coordinates can be used as model
    // coordinates with z = 0. The nodes are looked up by part and sketch later, and Show() comes
    // last because it needs the finished constraints.
    ConstraintGlyphTest()
    {
        QIxPartNode::Create(part, *document->GetSceneRoot());
        for (const TQuRef<KYxGeometry3>& feature : part->GetWorkFeatures())
            if (feature->GetName() == L"XY Plane")
                KYxPlanarSketch::Create(part, {.node = feature}, &sketch);
        // Both lines get this same point object, so they meet at (4, 0) without a constraint that
        // joins them.
        const auto corner = sketch->NewPoint({4, 0});
        line = sketch->NewLine(sketch->NewPoint({0, 0}), corner);
        upright = sketch->NewLine(corner, sketch->NewPoint({4, 3}));
        point = sketch->NewPoint({2, 0});
        horizontal = Bind(Type::Horizontal, {line});
        perpendicular = Bind(Type::Perpendicular, {line, upright});
        onLine = Bind(Type::PointOnCurve, {point, line});
        // Without this flag the glyphs refuse to be deleted, as CannotDeleteWhatIsFixed checks.
        sketch->SetFlag(KYxPlanarSketch::Edited);
        document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true)->Activate(sketch);
        Show();
    }
    // The object behind Get() is shared by the whole process and outlives the document of this
    // test. What it keeps is cleared here, so that the next test doesn't start with selections of
    // a document that is gone.
    ~ConstraintGlyphTest() override { QVxSketchConstraintEx::Get().ClearSelection(); }

    // A constraint that can't be made fails the test but doesn't end it; the caller then gets
    // whatever the reference holds, which may be null.
    TQuRef<KYxConstraint2> Bind(Type::Constraint2Type type, const std::vector<TQuRef<KYxGeometry2>>& geometries)
    {
        TQuRef<KYxConstraint2> constraint;
        EXPECT_TRUE(sketch->NewConstraint(type, geometries, &constraint).IsOk());
        return constraint;
    }

    // Gives geometry the attribute that makes its bar appear. Projected geometry is included even
    // when it has no box to show, since its bar can still offer to break the link. The list of
    // added attributes is required by the call and not used here.
    void Show()
    {
        std::vector<TQuRef<KYxAttribute>> added;
        for (const TQuRef<KYxGeometry2>& geometry : sketch->GetGeometries())
            if (QVxConstraintBarUIUtil::HasBoxToShow(geometry) || geometry->IsGeomFlagOn(KYxGeometry2::Projected))
                QVxConstraintBarUIUtil::AddShowConstraintBoxAttr(geometry, sketch,
                                                                 &document->GetTQuDb().TransientSegment(), added);
        Update();
    }
    // Brings the display lists up to date with the model. Glyph() searches what this leaves
    // behind, so a change of constraints or attributes shows up there only after an update.
    void Update()
    {
        VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(part)->Update();
        qvsrv::QVxUtil::UpdateScene(sketch);
    }

    // The glyph of the constraint, or the grip of the bar beside the geometry; null when it isn't shown.
    SmartPtr<QVxGeoConstraintSelection> Glyph(const TQuRef<KYxConstraint2>& constraint,
                                              const TQuRef<KYxGeometry2>& geometry = {})
    {
        const auto node = VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(sketch);
        VOxScenePath path;
        path.Push(document->GetSceneRoot());
        path.Push(VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(part));
        path.Push(node);
        SmartPtr<QVxGeoConstraintSelection> found;
        // Has to be a std::function and not auto, because it calls itself for nested lists. A list
        // is also tested as an item of its own after its contents.
        const std::function<void(const VOxDisplayList&)> search = [&](const VOxDisplayList& list) {
            for (const TQuRef<VOxDisplayListItem>& item : list) {
                if (const auto inner = TQuRefCast<VOxDisplayList>(item))
                    search(*inner);
                const auto proxy = DynamicCast<QVxGeoConstraintModelProxy>(item->GetModelProxy());
                // The first match wins; the walk goes on but changes nothing more. An empty
                // constraint is compared like any other and so finds the grip, whose proxy has
                // none. An empty geometry, by contrast, isn't compared and lets glyphs beside any
                // geometry match.
                if (found || !proxy || proxy->GetConstraint() != constraint ||
                    (geometry && proxy->GetGeometry() != geometry))
                    continue;
                found = MakeCounted<QVxGeoConstraintSelection>(proxy, path, PkGePoint3d());
                // The manipulator gets a plain pointer to the selection that owns it. Holding one
                // more reference instead would keep both alive forever.
                found->SetManipulator(std::make_unique<QVxConstraintBoxManipulator>(item, found.get()));
            }
        };
        search(*node->GetDisplayList());
        return found;
    }

    // The glyph itself changes nothing: it hands out a request, which the document then carries
    // out. The request is returned so that a test can check which kind it was. Without a request
    // nothing is processed and the test fails.
    SmartPtr<ZOxChangeRequest> Delete(const SmartPtr<QVxGeoConstraintSelection>& glyph)
    {
        SmartPtr<ZOxChangeRequest> request;
        EXPECT_TRUE(glyph->Delete(request).IsOk());
        EXPECT_TRUE(request && document->ProcessChangeRequest(*request).IsOk());
        Update();
        return request;
    }

    // Looks straight down from a height of 10 and meets the sketch plane at (x, y), like a mouse
    // position in a view from above.
    static PkGeLine3d RayAt(double x, double y) { return {{x, y, 10}, {0, 0, -1}}; }

    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    TQuRef<KYxPlanarSketch> sketch;
    TQuRef<KYxLine2> line, upright;
    TQuRef<KYxPoint2> point;
    TQuRef<KYxConstraint2> horizontal, perpendicular, onLine;
};

SmartPtr<ZOxSelectionSet> SetOf(std::initializer_list<SmartPtr<ZOxSelection>> selections)
{
    const auto set = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& selection : selections)
        set->Add(selection);
    return set;
}
} // namespace

TEST_F(ConstraintGlyphTest, DeletesItsConstraintOrClosesItsBar)
{
    // Closing a bar must not become a step that can be undone, so the number of finished
    // transactions is compared before and after.
    const size_t steps = TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size();
    ASSERT_TRUE(Glyph(horizontal, line) && Glyph({}, line) && Glyph(perpendicular));
    Delete(Glyph({}, line));
    EXPECT_FALSE(Glyph(horizontal, line)) << "its bar is closed";
    EXPECT_TRUE(Glyph(perpendicular)) << "which stands elsewhere";
    EXPECT_TRUE(horizontal);
    EXPECT_EQ(TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size(), steps) << "the model is as it was";

    Show();
    ASSERT_TRUE(Glyph(horizontal, line)) << "it can be shown again";
    // The glyph of a constraint deletes the constraint, whereas the grip above only closed the
    // bar. The reference turns false when its object is deleted and true again after the undo, so
    // it needn't be fetched anew.
    Delete(Glyph(horizontal, line));
    EXPECT_FALSE(horizontal);
    document->Undo();
    EXPECT_TRUE(horizontal);
}

TEST_F(ConstraintGlyphTest, TakesCoincidentConstraintsFromTheCurve)
{
    const auto dot = TQu::FindAttribute<QVxShowCoincidentDotAttr>(*point);
    ASSERT_TRUE(dot);
    EXPECT_FALSE(Glyph(onLine)) << "only its dot is shown";
    // A point on a curve has a dot in place of a box. The box that can be selected and deleted
    // appears once the tooltip of the dot is on and the scene is updated.
    dot->ShowTooltip(true);
    Update();
    const auto glyph = Glyph(onLine, point);
    ASSERT_TRUE(glyph);
    EXPECT_TRUE(QVxConstraintBarUIUtil::IsCoincidentBox(glyph.get()));
    const auto request = DynamicCast<QVxDeleteConstraintRequest>(Delete(glyph));
    ASSERT_TRUE(request);
    // The glyph was found beside the point, yet the request names the line: the constraint is
    // taken off the curve, not off the point that shows it.
    EXPECT_EQ(request->GetGeometry(), line);
    EXPECT_FALSE(onLine);
}

TEST_F(ConstraintGlyphTest, BreaksTheLinkOfWhatWasProjectedTogether)
{
    const auto cut = part->GetFragment()->New<KYxProjectCutEdges>();
    // Both lines follow one projecting feature. Breaking the link at either of them therefore has
    // to free the other as well and remove the feature.
    for (const TQuRef<KYxLine2>& each : {line, upright}) {
        each->Follow(cut);
        each->SetGeomFlag(KYxGeometry2::Projected, true);
    }
    Show();
    // The same grip that closes an ordinary bar gives a request to break the link when its
    // geometry is projected.
    const auto glyph = Glyph({}, upright);
    ASSERT_TRUE(glyph);
    EXPECT_TRUE(glyph->CanDelete());
    EXPECT_TRUE(DynamicCast<QVxBreakLinkRequest>(Delete(glyph)));
    EXPECT_FALSE(cut);
    EXPECT_FALSE(line->IsGeomFlagOn(KYxGeometry2::Projected) || upright->IsGeomFlagOn(KYxGeometry2::Projected));
    EXPECT_EQ(upright->GetStartPoint(), line->GetEndPoint()) << "they are drawn as before";

    document->Undo();
    EXPECT_TRUE(cut && line->IsGeomFlagOn(KYxGeometry2::Projected));
}

TEST_F(ConstraintGlyphTest, CannotDeleteWhatIsFixed)
{
    const auto glyph = Glyph(horizontal, line);
    EXPECT_TRUE(glyph->CanDelete());
    horizontal->SetModelState(KYxConstraint2::OfObject);
    EXPECT_FALSE(glyph->CanDelete());
    // Back to the state in which deleting was possible, so that the next refusal can come from the
    // sketch's flag alone. The glyph isn't fetched again: it has to ask for the present state at
    // each call.
    horizontal->SetModelState(0);
    sketch->SetFlag(KYxPlanarSketch::Edited, false);
    EXPECT_FALSE(glyph->CanDelete()) << "the sketch isn't edited";
}

TEST_F(ConstraintGlyphTest, StaysSelectedWhenTheSketchIsDrawnAnew)
{
    const auto glyph = Glyph(horizontal, line);
    // Drawing the sketch anew replaces the items in its display list. The glyph from before has to
    // equal the one found now, or a selection would be lost at each update.
    Update();
    EXPECT_TRUE(glyph->IsEqual(SmartPtr<VOxSelection>(Glyph(horizontal, line))));
    EXPECT_FALSE(glyph->IsEqual(SmartPtr<VOxSelection>(Glyph(perpendicular))));
    EXPECT_TRUE(glyph->CanDelete()) << "it knows the new glyph";
}

TEST_F(ConstraintGlyphTest, HighlightsWhatItBindsWithWholeBlocks)
{
    const TQuRef<KYxSketchRigidSetDef> block = KYxSketchRigidSetDef::Create(sketch, L"Bar");
    const auto end = block->NewPoint({1, 0});
    block->NewLine(block->NewPoint({0, 0}), end);
    const TQuRef<KYxRigidSetInstance2> instance = KYxRigidSetInstance2::Create(*sketch, block, {6, 1});
    // The block's end (1, 0) is placed with an offset of (6, 1) and so lands on (7, 1), exactly
    // where this point is. The constraint holds from the start and nothing has to move.
    const TQuRef<KYxPoint2> held = sketch->NewPoint({7, 1});
    const auto onBlock = Bind(Type::PointOnPoint, {KYxRigidSetInstanceGeom2::Get(instance, end), held});
    Update();
    Show();
    TQu::FindAttribute<QVxShowCoincidentDotAttr>(*held)->ShowTooltip(true);
    Update();

    // Tells whether the glyph, drawn by itself into a recording target, leaves a polyline that
    // runs from the one point to the other. The direction counts: the same line drawn from its
    // other end isn't found.
    const auto draws = [&](const SmartPtr<QVxGeoConstraintSelection>& glyph, const PkGePoint3d& from,
                           const PkGePoint3d& to) {
        VOxGraphicsContext& context = *view->GetGraphicsContext();
        JOxRecordingDrawTarget target(800, 600, *context.GetCamera());
        context.PaintOn(&target);
        glyph->Draw(&context, false);
        // The target is a local of this lambda, so the context has to let go of it before it is
        // destroyed.
        context.PaintOn(nullptr);
        return std::ranges::any_of(target.GetEntries(), [&](const JOxRecordingDrawTarget::Entry& entry) {
            return entry.kind == JOxRecordingDrawTarget::Kind::Polyline && entry.points.front().isEqualTo(from) &&
                   entry.points.back().isEqualTo(to);
        });
    };
    ASSERT_TRUE(Glyph(onBlock, held));
    // The constraint binds just the end of the block, but the line from (0, 0) to (1, 0) in the
    // block is expected as well, moved to (6, 1) and (7, 1).
    EXPECT_TRUE(draws(Glyph(onBlock, held), {6, 1, 0}, {7, 1, 0}));
    EXPECT_TRUE(draws(Glyph(horizontal, line), {0, 0, 0}, {4, 0, 0}));
    EXPECT_FALSE(draws(Glyph({}, line), {0, 0, 0}, {4, 0, 0})) << "the grip is about its bar";
}

TEST_F(ConstraintGlyphTest, ItsBarIsDraggedInTheSketch)
{
    // Where the bar stands is kept in the transform two owners above the glyph's item, not in the
    // item itself.
    const auto place = [&](const SmartPtr<QVxGeoConstraintSelection>& glyph) {
        return glyph->GetModelProxy()->GetDisplayListItem()->GetOwner()->GetOwner()->GetTransform().translation();
    };
    for (const auto& [constraint, geometry] :
         {std::pair(horizontal, TQuRef<KYxGeometry2>(line)), std::pair(perpendicular, TQuRef<KYxGeometry2>())}) {
        const PkGeVector3d before = place(Glyph(constraint, geometry));
        // Starts at the first ray and drags from each ray to the next; a single ray means a press
        // without a drag. The glyph is fetched anew because the update redraws it. The result is
        // measured from the place before the first drag, so the moves of successive calls add up.
        const auto drag = [&](std::initializer_list<PkGeLine3d> rays) {
            const auto glyph = Glyph(constraint, geometry);
            VOxManipulator* manipulator = glyph->GetManipulator();
            EXPECT_TRUE(manipulator->StartDrag(nullptr, *rays.begin()));
            for (const PkGeLine3d* ray = rays.begin(); ray + 1 != rays.end(); ++ray)
                EXPECT_TRUE(manipulator->Drag(nullptr, ray[0], ray[1]));
            EXPECT_TRUE(manipulator->EndDrag(nullptr));
            Update();
            return place(Glyph(constraint, geometry)) - before;
        };
        EXPECT_TRUE(drag({RayAt(1, 1)}).isEqualTo({0, 0, 0})) << "only pressed";
        EXPECT_TRUE(drag({RayAt(1, 1), RayAt(2, 1), RayAt(3, 2)}).isEqualTo({2, 1, 0}));
        // Runs parallel to the sketch at a height of 1 and never meets it. That step has no place
        // to go to, so what remains is the one from (3, 2) to (3, 1): the offset goes from (2, 1)
        // to (2, 0).
        const PkGeLine3d beside({0, 0, 1}, {1, 0, 0});
        EXPECT_TRUE(drag({RayAt(3, 2), RayAt(3, 1), beside}).isEqualTo({2, 0, 0})) << "it stays in the sketch";
    }
}

TEST_F(ConstraintGlyphTest, IsKeptTogetherWithTheGeometryThatWasSelected)
{
    QVxSketchConstraintEx& kept = QVxSketchConstraintEx::Get();
    const SmartPtr<ZOxSelectionSet> selection = document->GetPreSelectionSet();
    const auto curve = MakeCounted<WUxCurveSelection>(sketch, KYxSketchOccGeom(line), VOxScenePath(), PkGePoint3d());
    const SmartPtr<ZOxSelection> first = Glyph(horizontal, line), second = Glyph(perpendicular);
    // Does what a click on a glyph does. UpdateSelection has to come first, while the geometry is
    // still in the set; after RemoveAll nothing would tell which curve was selected. With adds the
    // glyph is toggled, without it the glyph replaces the rest.
    const auto click = [&](const SmartPtr<ZOxSelection>& glyph, bool adds) {
        kept.UpdateSelection(selection, SetOf({glyph}), adds);
        if (!adds)
            selection->RemoveAll();
        if (selection->Contains(glyph))
            selection->Remove(glyph);
        else
            selection->Add(glyph);
    };

    click(first, false);
    EXPECT_FALSE(kept.IsVisible()) << "no geometry was selected";

    selection->SetSelections({curve});
    click(first, false);
    EXPECT_TRUE(kept.IsVisible());
    EXPECT_TRUE(kept.GetSelectionSet()->Contains(SetOf({curve, first})));
    EXPECT_EQ(document->GetSelectionSetMgr()->Get(QVxSketchConstraintEx::kSetName, false), kept.GetSelectionSet());

    // The selection itself holds just the first glyph by now, so the curve can only come from what
    // was kept.
    click(second, false);
    EXPECT_TRUE(kept.GetSelectionSet()->Contains(SetOf({curve, second})));
    EXPECT_FALSE(kept.GetSelectionSet()->Contains(first));

    // Makes three: the curve and both glyphs. The next click takes the first glyph out again and
    // leaves the second, so the set stays visible.
    click(first, true);
    EXPECT_EQ(kept.GetSelectionSet()->GetCount(), 3u);
    click(first, true);
    EXPECT_TRUE(kept.IsVisible());
    click(second, true);
    EXPECT_FALSE(kept.IsVisible()) << "the last glyph is gone";
    // With no glyph left, the kept curve goes back into the ordinary selection, and is all that it
    // contains.
    EXPECT_TRUE(selection->GetCount() == 1 && selection->Contains(SmartPtr<ZOxSelection>(curve)));
}

TEST_F(ConstraintGlyphTest, IsToldFromGeometry)
{
    const SmartPtr<ZOxSelection> glyph = Glyph(horizontal, line), other = Glyph(perpendicular),
                                 curve = MakeCounted<WUxCurveSelection>(sketch, KYxSketchOccGeom(line), VOxScenePath(),
                                                                        PkGePoint3d());
    EXPECT_TRUE(QVxUtil::AreAllConstraintBoxSelection({glyph, other}));
    EXPECT_FALSE(QVxUtil::AreAllConstraintBoxSelection({glyph, curve}));
    // An empty list counts as having no glyphs, although none of its members is anything else.
    EXPECT_FALSE(QVxUtil::AreAllConstraintBoxSelection({}));
}

TEST_F(ConstraintGlyphTest, ForgetsWhatIsDeselectedWhileACommandRuns)
{
    QVxSketchConstraintEx& kept = QVxSketchConstraintEx::Get();
    const SmartPtr<ZOxSelectionSet> selection = document->GetPreSelectionSet();
    const auto select = [&](const TQuRef<KYxLine2>& each) {
        return MakeCounted<WUxCurveSelection>(sketch, KYxSketchOccGeom(each), VOxScenePath(), PkGePoint3d());
    };
    const SmartPtr<ZOxSelection> lines[] = {select(line), select(upright)}, glyph = Glyph(horizontal, line);
    selection->SetSelections({lines[0], lines[1]});
    kept.UpdateSelection(selection, SetOf({glyph}), false);
    selection->SetSelections({lines[0], lines[1], glyph});
    // From here on the kept set is hidden, as while a command runs. The line removed meanwhile
    // must not come back when the suspension ends: of three selected objects, the other line and
    // the glyph remain.
    kept.SetSuspended(document, true);
    EXPECT_FALSE(kept.IsVisible());
    selection->Remove(lines[0]);
    document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true)->Deactivate();
    kept.SetSuspended(document, false);
    EXPECT_FALSE(selection->Contains(lines[0]));
    EXPECT_EQ(selection->GetCount(), 2u);
    EXPECT_TRUE(kept.GetSelectionSet()->IsEmpty());
}
