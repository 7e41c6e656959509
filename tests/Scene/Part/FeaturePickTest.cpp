// Features that hold or repeat others, as picks and filters see them.
#include "PartScene.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/SheetMetal/Util.h"
#include "Scene/Part/AssemblyFeatureFilter.h"
#include "Scene/Part/BaseFeatureSelection.h"
#include "Scene/Part/FaceLoopEntrySelection.h"
#include "Scene/Part/FeatureFilter.h"
#include "Scene/Selector/TaskSelectSorter.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Browser/BrowserCollector.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/ClientFeature.h"
#include "ky/Part/Pattern.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {
// A plate with a pin on it, which is repeated: both are one body.
class FeaturePick : public PartScene
{
protected:
    // The plate fills x 0 to 12, y 0 to 3 and z 0 to 2; the pin stands on it from {1, 1, 2} to {2,
    // 2, 3} and is joined to the plate's body. Three occurrences 4 cm apart start at x = 1, 5 and
    // 9. The node is updated last, so that picks meet the finished part, and the view looks
    // straight down.
    FeaturePick()
    {
        AddBox({0, 0, 0}, 12, 3, 2);
        Add({.shape = Shape::Box,
             .origin = {1, 1, 2},
             .dimensions = {L"1 cm", L"1 cm", L"1 cm"},
             .operation = KYxSolidFeature::EOperation::Join,
             .target = part->GetBodies().at(0)});
        // Features are listed in the order they were added, so both are fetched by index before
        // the pattern joins the list.
        plate = part->GetAllFeatures().at(0);
        pin = part->GetAllFeatures().at(1);
        EXPECT_TRUE(KYxPattern::Create(part, {.features = {pin}, .count = L"3", .distance = L"4 cm"}, &pattern).IsOk());
        node->Update();
        LookAlong({0, 0, -1}, {0, 1, 0});
    }

    // The last copy is two steps on from the pin: 1.5 + 2 * 4 = 9.5. onPlate misses all
    // occurrences, as x = 7.5 lies between those at 5 to 6 and 9 to 10.
    const PkGePoint3d onPin{1.5, 1.5, 3}, onLastCopy{9.5, 1.5, 3}, onPlate{7.5, 2.5, 2};
    TQuRef<KYxFeature> plate, pin;
    TQuRef<KYxPattern> pattern;
};
} // namespace

// The same places are picked again and again while the pin is put into more and more holders. Each
// stage builds on the one before, so the order of the steps matters.
TEST_F(FeaturePick, GivesWhatHoldsTheFeature)
{
    const std::string kBehind = "feature \"Box1\""; // the bottom of the plate
    Accept<QIxFeatureFilter>();
    EXPECT_THAT(Describe(PickAt(onPin)), UnorderedElementsAre("feature \"Box2\"", kBehind));
    // A copy answers with the pattern that made it, not with the pin it repeats.
    EXPECT_THAT(Describe(PickAt(onLastCopy)), UnorderedElementsAre("feature \"Pattern1\"", kBehind));

    // Once the composite holds the pin, it takes the pin's place in the pick.
    const auto composite = part->NewFeature<KYxCompositeFeature>(L"Composite");
    composite->Add(pin);
    EXPECT_THAT(Describe(PickAt(onPin)), UnorderedElementsAre("composite feature \"Composite1\"", kBehind));
    // With this template the composite no longer hides its step: both are given for the same
    // place.
    composite->SetTemplateGUID(ZUxBend::g_guid);
    EXPECT_THAT(Describe(PickAt(onPin)),
                UnorderedElementsAre("composite feature \"Composite1\"", "feature \"Box2\"", kBehind));
    const SmartPtr<ZOxSelection> whole = new QIxCompositeFeatureSelection(composite, {}, {});
    const SmartPtr<ZOxSelection> step = new QIxFeatureSelection(pin, {}, {});
    // Asking both ways round shows a strict order: the composite goes before the step it holds,
    // and never the reverse.
    EXPECT_TRUE(QVxFeatureTasksSelectSorter().Compare(whole, step));
    EXPECT_FALSE(QVxFeatureTasksSelectSorter().Compare(step, whole));

    // The outermost holder wins. The client feature replaces the pattern on the copy, and on the
    // pin both the composite and the step that was given beside it.
    ASSERT_TRUE(KYxClientFeature::Create(part, {composite, pattern}).IsOk());
    EXPECT_THAT(Describe(PickAt(onLastCopy)), UnorderedElementsAre("client feature \"Client Feature1\"", kBehind));
    EXPECT_THAT(Describe(PickAt(onPin)), UnorderedElementsAre("client feature \"Client Feature1\"", kBehind));
    // The line of sight meets the plate at its top and its bottom, but both belong to one feature,
    // which is listed once. The client feature doesn't hold the plate, so the plate still answers
    // for itself.
    EXPECT_THAT(Describe(PickAt(onPlate)), ElementsAre(kBehind));

    QIxClientFeatureFilter ofClients;
    // The set also has the plate behind the pin, so a count of 1 shows that the filter leaves out
    // the other entry.
    const auto picked = PickAt(onPin)->GetSelections();
    EXPECT_EQ(std::ranges::count_if(picked, [&](const auto& each) { return ofClients.Qualify(each); }), 1);
    // A false answer for the type doesn't mean that Qualify turns down each object: the count
    // above found one that it admits.
    EXPECT_FALSE(ofClients.PreQualify(typeid(QIxClientFeatureSelection)));
}

TEST_F(FeaturePick, FiltersTellFeaturesApart)
{
    // The selections need a path from the root to the part's node; all of those in this test share
    // it.
    VOxScenePath path(root);
    path.Push(node);
    const auto feature = [&](const TQuRef<KYxFeature>& each) -> SmartPtr<VOxSelection> {
        return new QIxFeatureSelection(each, path, {});
    };
    using Filter = QIxFeatureFilter;
    EXPECT_TRUE(Filter().Qualify(feature(pin)));
    EXPECT_FALSE(Filter(Filter::OfSurfaces).Qualify(feature(pin)));
    // The pair of flags is the same in both lines, so the different answers come from the
    // features: the pin passes and the pattern doesn't.
    EXPECT_TRUE(Filter(Filter::OfOtherBodies | Filter::ExceptInvalidForPattern).Qualify(feature(pin)));
    EXPECT_FALSE(Filter(Filter::OfOtherBodies | Filter::ExceptInvalidForPattern).Qualify(feature(pattern)));

    // Occurrences count from 0, which is the original. Index 2 is the last of three, and its box
    // starts at x = 1 + 2 * 4 = 9.
    const SmartPtr<VOxSelection> last = new QIxPatternOccuranceSelection(pattern, 2, path, {});
    const SmartPtr<VOxSelection> original = new QIxPatternOccuranceSelection(pattern, 0, path, {});
    EXPECT_EQ(last->BoundingBox(), BBox({9, 1, 2}, {10, 2, 3}));
    EXPECT_EQ(original->BoundingBox(), BBox({1, 1, 2}, {2, 2, 3}));
    // Both name the same pattern and path, so the index alone has to tell them apart.
    EXPECT_FALSE(last->IsEqual(original));
    EXPECT_TRUE(QIxPatternOccuranceFilter().Qualify(last));
    EXPECT_FALSE(QIxPatternOccuranceFilter(1).Qualify(last));

    const auto folder = part->NewFeature<KYxUserBrowserFolder>(L"Folder");
    // The selection refers to the folder itself, so features added to the folder later change the
    // answers for this same entry.
    const SmartPtr<VOxSelection> entry = new QVxUserBrowserFolderSelection(folder, path, {});
    using FolderFilter = QIxBrowserCollectorFilter;
    EXPECT_TRUE(FolderFilter().Qualify(entry));
    folder->Add(pin);
    EXPECT_TRUE(FolderFilter(FolderFilter::ValidForPattern).Qualify(entry));
    // One unsuitable feature spoils the whole folder, even though the pin in it was fine by
    // itself.
    folder->Add(pattern);
    EXPECT_FALSE(FolderFilter(FolderFilter::ValidForPattern).Qualify(entry));
    EXPECT_TRUE(QVxUserBrowserFolderFilter().Qualify(SmartPtr<ZOxSelection>(entry)));

    // Kept to the end because it changes the part for everything after it. The marker now stands
    // before the pin, so the plate is still in the history and the pin isn't.
    ASSERT_TRUE(part->MoveEndTo(pin).IsOk());
    EXPECT_FALSE(Filter().Qualify(feature(pin))) << "it stands behind the end marker";
    EXPECT_TRUE(Filter().Qualify(feature(plate)));
}

TEST_F(FeaturePick, EntriesOfTheBrowserStandForWhatCameFromAFile)
{
    VOxScenePath path(root);
    path.Push(node);
    TQuRef<KYxBaseSolidFeature> base;
    // This solid comes ready-made from the modeler, apart from the plate, so its box from 20 to 21
    // can't be mistaken for that of another feature.
    ASSERT_TRUE(KYxBaseSolidFeature::Create(part, vyx::create_box({20, 0, 0}, {21, 1, 1}), &base).IsOk());
    const auto solid = part->NewFeature<KYxBaseSolidCollector>(L"Solid");
    solid->Add(base);
    node->Update();
    const SmartPtr<VOxSelection> entry = new QIxBaseFeatureSelection(solid, path, {});
    EXPECT_EQ(entry->BoundingBox(), BBox({20, 0, 0}, {21, 1, 1}));
    // The entry is made for the collector, but its target leads to the base feature inside.
    EXPECT_EQ(DynamicCast<KUxIDedObject>(entry->Target().Object())->ObjectRef(), base);
    EXPECT_TRUE(QIxFeatureFilter().Qualify(entry));

    const auto folder = part->NewFeature<KYxUserBrowserFolder>(L"Folder");
    folder->Add(pin);
    // A folder holding only the pin has no base feature to stand for, so box and target are both
    // empty.
    const SmartPtr<VOxSelection> other = new QIxBaseFeatureSelection(folder, path, {});
    EXPECT_TRUE(other->BoundingBox().IsEmpty());
    EXPECT_TRUE(other->Target().IsEmpty());

    const TQuRef<KYxBody> body = part->GetBodies().at(0);
    // The matched objects are made from the IDs of real topology. GetFaces then leads back from
    // the matched face to the actual one, whose loop gives the box to compare with.
    const auto face =
        part->GetFragment()->New<KYxMatchedFace>(body, vyx::get_all_faces(body->GetGeometry())[0].GetId());
    const VYxLOOP around = vyx::get_all_loops(face->GetFaces().at(0)).at(0);
    const auto loop = part->GetFragment()->New<KYxMatchedLoop>(face, around.GetId());
    const QIxFaceLoopEntrySelection asLoop({}, loop), asEdges({}, std::vector<TQuRef<KYxMatchedEdge>>());
    EXPECT_EQ(asLoop.GetSelectionObject(), loop);
    EXPECT_EQ(asLoop.BoundingBox(), vyx::get_entity_box(around));
    // Made from a list of edges, here an empty one, the selection has no single object to return.
    EXPECT_FALSE(asEdges.GetSelectionObject());
}

// One kind of selection is built from a loop and from an edge, then drawn under different view
// styles to see whether it comes out as a filled area or as a line.
TEST_F(PartScene, EntriesOfEdgesAreDrawnAsTheViewHighlights)
{
    Add({.shape = Shape::Cylinder, .dimensions = {L"1 cm", L"2 cm"}});
    LookAlong({0, 1, -1});
    const TQuRef<KYxBody> body = part->GetBodies().at(0);
    const std::vector<VYxFACE> faces = vyx::get_all_faces(body->GetGeometry());
    // The result is used without a check, which holds because a cylinder has flat ends.
    const VYxFACE top = *std::ranges::find_if(faces, [](const VYxFACE& face) { return vyx::is_PlanarFace(face); });
    const auto face = part->GetFragment()->New<KYxMatchedFace>(body, top.GetId());
    const auto loop = part->GetFragment()->New<KYxMatchedLoop>(face, vyx::get_all_loops(top).at(0).GetId());
    const auto edge = part->GetFragment()->New<KYxMatchedEdge>(body, vyx::get_all_edges(top).at(0).GetId());
    QIxFaceLoopEntrySelection asLoop({}, loop), asEdges({}, std::vector{edge});

    using View = VOxGraphicsContext;
    using Kind = JOxRecordingDrawTarget::Kind;
    // Records what a selection draws and returns the kinds in drawing order. All styles are
    // cleared first, so that only those passed in count. The target is local, so the context has
    // to let go of it before the function returns.
    const auto draw = [&](VOxSelection& selection, uint32_t styles) {
        JOxRecordingDrawTarget target(kWidth, kHeight, *context.GetCamera());
        context.PaintOn(&target);
        context.SetRenderStyle(~0u, false);
        context.SetRenderStyle(styles, true);
        selection.Draw(&context, false);
        context.PaintOn(nullptr);
        std::vector<Kind> kinds;
        for (const auto& entry : target.GetEntries())
            kinds.push_back(entry.kind);
        return kinds;
    };
    EXPECT_THAT(draw(asLoop, View::Faces | View::FilledHighlights), ElementsAre(Kind::Triangles));
    EXPECT_THAT(draw(asLoop, View::Faces), ElementsAre(Kind::Polyline));
    // ElementsAre also checks the order: the fill comes first and the outline is drawn over it.
    EXPECT_THAT(draw(asLoop, View::Faces | View::OutlinedHighlights), ElementsAre(Kind::Triangles, Kind::Polyline));
    EXPECT_THAT(draw(asLoop, View::Edges), ElementsAre(Kind::Polyline));
    // These styles fill the loop above, but a selection made from edges stays a line.
    EXPECT_THAT(draw(asEdges, View::Faces | View::FilledHighlights), ElementsAre(Kind::Polyline));
}

TEST(AssemblyFeatureFilter, TellsKindsApart)
{
    TQuDatabase database;
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Create(database);
    const auto make = [&](KYxAssemblyFeature::EKind kind) {
        const auto feature = assembly->GetFragment()->New<KYxAssemblyFeature>(kind);
        return QVxAssemblyFeatureSelection::ConstructAssemblyFeatureSelection(feature, {});
    };
    // The factory returns the general selection type; the checks below tell from the object's own
    // kind which class it made.
    const SmartPtr<VOxSelection> hole = make(KYxAssemblyFeature::Hole), middle = make(KYxAssemblyFeature::MidSurface);
    EXPECT_TRUE(hole->IsKindOf(531) && hole->IsKindOf(540) && middle->IsKindOf(532));

    using Filter = QVxAssemblyFeatureFilter;
    Filter any(Filter::AnyButMidSurfacesAndOffsets), middles(Filter::MidSurfaces);
    EXPECT_TRUE(any.Qualify(hole));
    EXPECT_FALSE(any.Qualify(middle));
    EXPECT_TRUE(middles.Qualify(middle));
    EXPECT_FALSE(middles.Qualify(hole));
    // PreQualify decides by the type alone, so no selection has to exist for it.
    EXPECT_TRUE(middles.PreQualify(typeid(QVxAssemblyFeatureMidSurfaceSelection)));
    EXPECT_FALSE(middles.PreQualify(typeid(QVxAssemblyFeatureHoleSelection)));
}
