// What asks for the arguments of a feature template, and the signs by which they are shown. Templates of files use only
// some kinds of arguments: here are all.
#include "Command/Placement/Feature/CatalogGlyphs.h"
#include "Command/Placement/Feature/CatalogSelectors.h"
#include "Command/Placement/Feature/GeometryProviders.h"
#include "Command/Placement/Feature/PlaceDragState.h"
#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "Command/Placement/Feature/PunchToolProvider.h"
#include "Command/Placement/Feature/RealProvider.h"
#include "Command/Placement/Feature/ShownPreviewEngines.h"
#include "Command/Placement/Feature/SimpleProviders.h"
#include "KU/Document.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "VOData/DLSelectionContext.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Template/TemplateCopy.h"
#include "ky/Template/TemplateHints.h"

#include <gtest/gtest.h>

#include <map>
#include <numbers>
#include <set>

namespace {

// Radians in one degree. The angle table below is written in degrees, and each result is divided
// by this to be compared in degrees again.
constexpr double kDegree = std::numbers::pi / 180;

// An angle within the tolerance of a major step goes to that step, as 28 goes to 30 with steps of
// 15 and a tolerance of 3. Otherwise it falls back to the minor step it has passed: 19 is 4 away
// from 15, so the minor steps of 5 decide, and they give 15 rather than the nearer 20. A minor
// step of 0 turns the snapping off altogether, so 13.7 stays although 15 is near.
TEST(PlacementDrag, SnapsToMajorStepsNearby)
{
    const struct
    {
        double angle, major, tolerance, minor, snapped;
    } cases[] = {
        {16, 15, 3, 5, 15},  {19, 15, 3, 5, 15},   {-16, 15, 3, 5, -15},   {7.5, 15, 3, 5, 5},
        {26, 15, 3, 5, 25},  {28, 15, 3, 5, 30},   {13.7, 15, 3, 0, 13.7}, // no steps
        {50, 45, 5, 45, 45}, {100, 45, 5, 45, 90}, {-44, 45, 5, 45, -45},
    };
    for (const auto& each : cases)
        EXPECT_NEAR(SnapPlacementAngle(each.angle * kDegree, each.major * kDegree, each.tolerance * kDegree,
                                       each.minor * kDegree) /
                        kDegree,
                    each.snapped, 1e-9)
            << each.angle;
}

TEST(PlacementDrag, TurnsAboutTheOriginAndThenMoves)
{
    // The angle is 630 degrees, which is worth 270, a quarter clockwise. About (1, 0, 0) it takes
    // (2, 0, 0) to (1, -1, 0), and the move by (3, 1) then gives (4, 0, 0). Moving first would end
    // at (2, -4, 0), so the check fixes the order of the two.
    const PkGeMatrix3d net = ComputeNetTransform(7 * std::numbers::pi / 2, 3, 1, {1, 0, 0});
    EXPECT_TRUE((net * PkGePoint3d(2, 0, 0)).isEqualTo({4, 0, 0})) << "as a quarter to the right";
}

// --- Arguments of every kind -----------------------------------------------------------------------------------------

class MadeTemplate : private KYxTemplateCopy
{
public:
    explicit MadeTemplate(const TQuRef<KYxPart>& part) : KYxTemplateCopy(part, nullptr) {}

    // Makes a feature from bare arguments, with no template to copy. Each pair gives a kind and
    // the key by which it is asked for. The feature keeps its arguments in the sequence of the
    // pairs, whatever their keys, and the tests find them again by that index.
    TQuRef<KYxTemplateFeature> Make(const std::vector<std::pair<KYxTemplateArg::EKind, int32_t>>& kindsWithOrders)
    {
        std::vector<TQuRef<KYxTemplateArg>> args;
        for (const auto& [kind, order] : kindsWithOrders) {
            args.push_back(m_part->GetFragment()->New<KYxTemplateArg>(kind));
            args.back()->SetOrder(order);
        }
        return Group(L"Template", {}, args);
    }

private:
    // Make goes straight to Group and copies nothing, so both hooks of the base class do nothing.
    JAxResult Refer(const KYxWorkReference&, const KYxFeature&, KYxWorkReference&) override { return {}; }
    void Place(const KYxPlanarSketch&, KYxPlanarSketch&) override {}
};

// Holds a part with one template feature, and the placement of that feature. Use has to run before
// a test reads feature, placement or GetFirst, because the two pointers are empty until then.
class Placement : public testing::Test
{
protected:
    using Arg = KYxTemplateArg;

    // Each step needs the one before: the placement is built over the feature, and the coordinator
    // takes its engine and its providers from the placement. A test may call this again, which
    // replaces both the feature and the placement, so references from an earlier call must not be
    // kept.
    void Use(const std::vector<std::pair<Arg::EKind, int32_t>>& kindsWithOrders)
    {
        feature = MadeTemplate(part).Make(kindsWithOrders);
        placement = std::make_unique<QVxPlacementInterfaceCtx>(feature);
        coordinator.CreatePreviewEngine(QVX_NO_PREVIEW, placement.get());
        coordinator.PopulateProvider(placement.get());
    }
    // Needs at least one provider, because the front of an empty list is undefined.
    const QVxInterfaceProvider& GetFirst() { return *coordinator.InterfaceProviderCtx()->Elements().front(); }

    // The template feature lives in source, while document is the one it is placed into and the
    // one whose bodies are picked.
    ZOxSceneDoc source{QOxDocument::PartDocument, L"Source"}, document{QOxDocument::PartDocument, L"Part"};
    // Declared after source, because its initializer uses the database of that document.
    const TQuRef<KYxPart> part = KYxPart::Create(source.GetTQuDb());
    TQuRef<KYxTemplateFeature> feature;
    std::unique_ptr<QVxPlacementInterfaceCtx> placement;
    // Declared last and so destroyed first, while the placement whose raw pointer it was given
    // still exists.
    QVxProviderCoordinator coordinator;
};

TEST_F(Placement, AsksForEachKindInItsOwnWay)
{
    // A null type stands for a kind that gets no provider at all. Such a kind must be passed over
    // without disturbing the others.
    const std::pair<Arg::EKind, const std::type_info*> kinds[] = {
        {Arg::Vertex, &typeid(QVxVertexProvider)},
        {Arg::SketchPlane, &typeid(QVxSketchPlaneProvider)},
        {Arg::Surface, &typeid(QVxSurfaceProvider)},
        {Arg::Real, &typeid(QVxRealProvider)},
        {Arg::PunchTool, &typeid(QVxPunchToolProvider)},
        {Arg::Plane, &typeid(QVxPlaneProvider)},
        {Arg::MatchedFace, &typeid(QVxMatchedFaceProvider)},
        {Arg::MatchedEdge, &typeid(QVxMatchedEdgeProvider)},
        {Arg::Curve, &typeid(QVxCurveProvider)},
        {Arg::Wire, &typeid(QVxWireProvider)},
        {Arg::Transform, &typeid(QVxTransformProvider)},
        {Arg::Thread, &typeid(QVxThreadProvider)},
        {Arg::TerminationEnum, &typeid(QVxTerminationEnumProvider)},
        {Arg::SolvedSubstMap, &typeid(QVxSolvedSubstMapProvider)},
        {Arg::SolvedSketch, &typeid(QVxSolvedSketchProvider)},
        {Arg::DimInfo, &typeid(QVxDimInfoProvider)},
        {Arg::Body, &typeid(QVxBodyProvider)},
        {Arg::Bool, &typeid(QVxBoolProvider)},
        {Arg::Unknown, &typeid(QVxUnknownProvider)},
        {Arg::Table, &typeid(QVxTableProvider)},
        {Arg::Int, &typeid(QVxIntProvider)},
        {Arg::EKind(21), nullptr}, // of a newer version
    };
    std::vector<std::pair<Arg::EKind, int32_t>> all;
    // The key is the size before the element is added, so the keys run 0, 1, 2 and so on, and
    // argument i of the feature belongs to row i of the table.
    for (const auto& [kind, type] : kinds)
        all.emplace_back(kind, int32_t(all.size()));
    Use(all);
    for (size_t i = 0; i < std::size(kinds); ++i) {
        const QVxInterfaceProvider* found = coordinator.InterfaceProviderCtx()->GetProvider(feature->GetArgs()[i]);
        // Compares presence only: both must be there or both missing. It stops the test at the
        // first mismatch, so the type of a missing row is not read below.
        ASSERT_EQ(found != nullptr, kinds[i].second != nullptr) << i;
        if (found) {
            // Applied to an object, typeid names its most derived class, so a provider of some
            // common base class would not pass.
            EXPECT_EQ(typeid(*found), *kinds[i].second) << i;
        }
    }
    // The result comes back through this pointer. It starts as null, and dynamic_cast of null
    // gives null, so finding nothing fails the check too.
    QVxInterfaceProvider* body = nullptr;
    coordinator.InterfaceProviderCtx()->FindProviderForBody(body);
    EXPECT_TRUE(dynamic_cast<QVxBodyProvider*>(body));
    // Nothing has been picked yet, so whatever is satisfied now needs no pick. The condition leans
    // on the numbering of the enumeration: Real and the kinds above Curve are satisfied at once,
    // the rest are not. Renumbering the kinds would change what is expected here.
    for (const auto& element : placement->Elements())
        EXPECT_EQ(element->IsSatisfied(), element->GetTemplateArg()->GetKind() > Arg::Curve ||
                                              element->GetTemplateArg()->GetKind() == Arg::Real);
}

// The lowest key comes first, although the vertex was given second. Equal keys don't keep the
// sequence in which they were given: Curve and Plane share key 2, and Curve comes first although
// it was given last.
TEST_F(Placement, AsksInTheOrderOfTheKeys)
{
    Use({{Arg::Plane, 2}, {Arg::Vertex, 1}, {Arg::Curve, 2}});
    std::vector<int32_t> kinds;
    for (const auto& provider : coordinator.InterfaceProviderCtx()->Elements())
        kinds.push_back(provider->GetElementMachinery()->GetKind());
    EXPECT_EQ(kinds, (std::vector<int32_t>{Arg::Vertex, Arg::Curve, Arg::Plane}));
}

// Faces and edges of the simplest bodies.
class PlacementPicks : public Placement
{
protected:
    // Fills picks with one selection for each letter. The checks here are EXPECT and not ASSERT,
    // because ASSERT returns from the function, which a constructor doesn't allow.
    PlacementPicks()
    {
        const std::pair<char, VYxBODY> bodies[] = {
            {'p', vyx::create_box({0, 0, 0}, {1, 1, 1})},
            {'c', vyx::create_cylinder({}, PkGeVector3d::kZAxis, 1, 1)},
            {'k', vyx::create_cone({}, PkGeVector3d::kZAxis, 2, 1, 1)},
            {'t', vyx::create_torus({}, PkGeVector3d::kZAxis, 3, 1)},
            {'s', vyx::create_sphere({}, 1)},
        };
        // One part in the target document takes all five bodies, so the body just made is the last
        // in its list.
        const TQuRef<KYxPart> target = KYxPart::Create(document.GetTQuDb());
        for (const auto& [letter, geometry] : bodies) {
            EXPECT_TRUE(KYxBaseSolidFeature::Create(target, geometry).IsOk());
            nodes.push_back(TQuNew<QIxBodyNode>(TQu::TransientSegment(), target->GetBodies().back()));
            nodes.back()->Update();
            const VYxBODY body = nodes.back()->GetModelerBody();
            // The box gives a planar face and the other bodies a curved one, so the flat ends of
            // the cylinder and the cone are skipped. try_emplace keeps what is already there, so
            // the first face that fits stays and later ones are dropped.
            for (const VYxFACE& face : vyx::get_all_faces(body))
                if (vyx::is_PlanarFace(face) == (letter == 'p')) // no lids
                    picks.try_emplace(letter,
                                      MakeCounted<QIxFaceSelection>(nodes.back(), face, VOxScenePath(), PkGePoint3d()));
            // Edges come from two bodies only: a straight one of the box under 'l', and one of the
            // cylinder that isn't straight under 'o'.
            if (letter == 'p' || letter == 'c')
                for (const VYxEDGE& edge : vyx::get_all_edges(body))
                    if (vyx::is_LinearEdge(edge) == (letter == 'p'))
                        picks.try_emplace(
                            letter == 'p' ? 'l' : 'o',
                            MakeCounted<QIxEdgeSelection>(nodes.back(), edge, VOxScenePath(), PkGePoint3d()));
        }
    }
    // The nodes are destroyed by hand, while the documents of the base class are still alive.
    ~PlacementPicks() override
    {
        for (const TQuRef<QIxBodyNode>& node : nodes)
            node->Destroy();
    }

    std::vector<TQuRef<QIxBodyNode>> nodes;
    // Faces: plane, cylinder, cone (k), torus, sphere. Edges: line, circle (o).
    std::map<char, SmartPtr<VOxSelection>> picks;
};

// A pick counts when both the filter and the provider accept it. The variant narrows the kind: a
// surface of variant 0 takes all five faces, variant 1 only the cylinder, and variant 7 nothing.
// An edge to match also takes faces in variants 1 and 2, and only variant 2 takes the plane.
TEST_F(PlacementPicks, OnlyWhatTheArgumentCanUseIsTaken)
{
    const struct
    {
        Arg::EKind kind;
        int32_t variant;
        std::string taken; // sorted
    } cases[] = {
        {Arg::Surface, 0, "ckpst"},     {Arg::Surface, 1, "c"},     {Arg::Surface, 2, "k"}, //
        {Arg::Surface, 3, "k"},         {Arg::Surface, 4, "t"},     {Arg::Surface, 5, "s"}, //
        {Arg::Surface, 6, "ckpst"},     {Arg::Surface, 7, ""},      {Arg::Plane, 0, "p"},   //
        {Arg::MatchedFace, 0, "ckpst"}, {Arg::MatchedEdge, 0, "l"}, {Arg::MatchedEdge, 1, "cklt"},
        {Arg::MatchedEdge, 2, "cklpt"}, {Arg::Curve, 0, "o"},       {Arg::Vertex, 0, "o"},
    };
    for (const auto& each : cases) {
        Use({{each.kind, 0}});
        // The variant is set after the providers have been made, so they have to read it when they
        // are asked and not when they are created.
        feature->GetArgs()[0]->SetVariant(each.variant);
        // The cast to a reference throws when the provider doesn't ask for geometry, so a wrong
        // kind in the table can't pass unnoticed.
        const auto& provider = dynamic_cast<const QVxGeometryProvider&>(GetFirst());
        const std::unique_ptr<ZOxSelectionFilter> filter = provider.CreateFilter();
        std::string taken;
        // The map is walked by letter, so the letters collect in sorted order and can be compared
        // with the table as one string.
        for (const auto& [letter, pick] : picks)
            if (filter->Qualify(pick) && provider.Takes(pick))
                taken += letter;
        EXPECT_EQ(taken, each.taken) << "kind " << each.kind << ", variant " << each.variant;
    }
}

// Until something is picked a sign shows what the author had, and moves with the feature.
TEST_F(PlacementPicks, SignsGoToWhatWasPicked)
{
    // The keys equal the positions, so the numbers 0 to 6 below mean the same argument in the
    // feature, in the placement and in the string of picks.
    Use({{Arg::Vertex, 0},
         {Arg::MatchedEdge, 1},
         {Arg::Plane, 2},
         {Arg::Curve, 3},
         {Arg::Surface, 4},
         {Arg::MatchedFace, 5},
         {Arg::MatchedEdge, 6}});
    const auto& args = feature->GetArgs();
    TQuSegment& segment = *feature->GetSegment();
    const auto face = DynamicCast<QIxFaceSelection>(picks.at('c'))->Face();
    const PkGePlane plane;
    // The hints have to be attached before Initialize, which draws the first signs from them. Each
    // argument gets the kind of hint that suits it: a point, an edge, a face, a curve or a
    // surface.
    KYxNewAttribute<KYxTemplatePointArgHint>(*args[0], segment, PkGePoint3d(1, 2, 3));
    KYxNewAttribute<KYxTemplateEdgeArgHint>(*args[1], segment, PkGePoint3d(), PkGePoint3d(1, 0, 0));
    KYxNewAttribute<KYxTemplateFaceArgHint>(*args[2], segment, plane, 1.0);
    KYxNewAttribute<KYxTemplateCurveArgHint>(*args[3], segment, PkGeCircArc3d({}, PkGeVector3d::kZAxis, 1));
    KYxNewAttribute<KYxTemplateSurfaceArgHint>(*args[4], segment, face);
    KYxNewAttribute<KYxTemplateFaceArgHint>(*args[5], segment, plane, 1.0);
    KYxNewAttribute<KYxTemplateEdgeArgHint>(*args[6], segment, PkGePoint3d(), PkGePoint3d(0, 1, 0));
    args[6]->SetVariant(Arg::Direction);
    coordinator.Initialize(&document, &source, QVX_PLACE, {}, {}, {}, true);

    const QVxFeaturePreviewEngine& engine = *coordinator.PreviewEngine();
    // Tells which arguments have a sign in a node, by comparing the ids of its display items with
    // the display id of each element. Several items of one argument count once in the set, so this
    // can't show that signs pile up; the item count below does that.
    const auto find = [&](const TQuRef<QVxTRHintPreviewNode>& node) {
        std::set<uint32_t> arguments;
        for (size_t i = 0; i < node->GetDisplayList()->GetCount(); ++i)
            for (const auto& element : placement->Elements())
                if (node->GetDisplayList()->GetItemAt(i)->GetId() == uint32_t(element->GetDisplayId()))
                    arguments.insert(uint32_t(element->GetStateIndex()));
        return arguments;
    };
    using Arguments = std::set<uint32_t>;
    // With nothing picked, all seven signs hang under the triad node, and the hint parent node has
    // none.
    EXPECT_EQ(find(engine.GetTriadNode()), (Arguments{0, 1, 2, 3, 4, 5, 6}));
    EXPECT_EQ(find(engine.GetHintParentNode()), Arguments());

    // One letter for each argument in turn: a circle for the vertex, a line for the first edge, a
    // plane, a circle for the curve, the cylinder for the surface and the matched face, and a
    // plane for the edge that means a direction.
    const std::string picked = "olpoccp";
    for (size_t i = 0; i < picked.size(); ++i) {
        const auto set = MakeCounted<ZOxSelectionSet>();
        set->Add(picks.at(picked[i]));
        // The selection is set directly, past the filter and the provider, so the letters above
        // have to fit their arguments.
        placement->Elements()[i]->SetSelectionSet(set);
    }
    // The first pass moves the signs from the triad node to the hint parent node. The second
    // repeats the update with the same picks and must leave the number of items as it was, so the
    // count is compared only then.
    for (int i = 0; i < 2; ++i) { // they don't pile up
        const size_t before = engine.GetHintParentNode()->GetDisplayList()->GetCount();
        coordinator.UpdateHintPreview();
        EXPECT_EQ(find(engine.GetTriadNode()), Arguments());
        EXPECT_EQ(find(engine.GetHintParentNode()), (Arguments{0, 1, 2, 3, 4, 5, 6}));
        EXPECT_TRUE(i == 0 || engine.GetHintParentNode()->GetDisplayList()->GetCount() == before);
    }
    coordinator.RemoveHintPreview();
    EXPECT_EQ(find(engine.GetHintParentNode()), Arguments());
}

// --- Previews --------------------------------------------------------------------------------------------------------

// Each engine builds a tree of its own, and leaves nothing behind.
TEST_F(Placement, EnginesPutTheirSceneBack)
{
    KYxPart::Create(document.GetTQuDb());
    const struct
    {
        QVxSpecCatalogType type;
        bool canMove, canCompute;
    } engines[] = {{QVX_NO_PREVIEW, false, false},
                   {QVX_MINIMAL_PREVIEW, true, false},
                   {QVX_IDEAL_PREVIEW, true, false},
                   {QVxSpecCatalogType(7), false, false}};
    Use({{Arg::Vertex, 0}, {Arg::Plane, 1}});
    for (const auto& each : engines)
        for (const QVxPlacementCommandType type : {QVX_PLACE, QVX_REPLAY}) {
            // Replaces the engine that Use or the previous round has made; the providers stay the
            // same.
            coordinator.CreatePreviewEngine(each.type, placement.get());
            const size_t before = source.GetSceneRoot()->GetChildren().size();
            coordinator.Initialize(&document, &source, type, {}, {}, {}, true);
            QVxFeaturePreviewEngine& engine = *coordinator.PreviewEngine();
            EXPECT_EQ(bool(engine.GetRootNode()), type == QVX_PLACE) << each.type;
            EXPECT_EQ(engine.CanPreview(QVxFeaturePreviewEngine::Move), each.canMove) << each.type;
            EXPECT_EQ(engine.CanPreview(QVxFeaturePreviewEngine::Compute), each.canCompute) << "nothing is given";
            // Called for each engine, also for those that have just said they can't preview a
            // move, so it must do no harm there.
            engine.Preview(QVxFeaturePreviewEngine::Move, nullptr, QVxFeaturePreviewEngine::DropErrors);
            engine.UpdateHintPreview();
            engine.PreviewShutdown();
            EXPECT_FALSE(engine.GetRootNode());
            engine.PreviewShutdown(); // again
            // The count was taken before Initialize, so anything the engine has added and not
            // removed shows up here. Fewer children than before are accepted.
            EXPECT_LE(source.GetSceneRoot()->GetChildren().size(), before);
        }
}

// --- Signs -----------------------------------------------------------------------------------------------------------

TEST(PlacementGlyph, HasItsPlaceAndSize)
{
    // The box reaches 1 beyond both ends of the line, from 0 to 12 instead of from 1 to 11, and
    // gets no thickness across it.
    QVxCatalogLineGlyph line({}, {PkGePoint3d(1, 0, 0), PkGePoint3d(11, 0, 0)});
    EXPECT_TRUE(line.BoundingBox(nullptr).Min().isEqualTo({0, 0, 0}));
    EXPECT_TRUE(line.BoundingBox(nullptr).Max().isEqualTo({12, 0, 0}));
    // A vector of no length is drawn as one unit along z, so the box ends at z = 2 above the start
    // at z = 1.
    QVxCatalogVectorGlyph vector({}, {1, 1, 1}, {});
    EXPECT_TRUE(vector.BoundingBox(nullptr).Max().isEqualTo({1, 1, 2})) << "upwards, when it leads nowhere";
    // All coordinates are negative, so a box that wrongly began at the origin would show a maximum
    // of 0.
    const std::vector<PkGePoint3d> corners{{-3, -3, -1}, {-3, -2, -1}, {-2, -2, -1}, {-2, -3, -1}};
    QVxCatalogPlaneGlyph plane({}, corners, PkGeVector3d::kYAxis);
    EXPECT_EQ(plane.GetPoints().size(), 4u);
    EXPECT_TRUE(plane.BoundingBox(nullptr).Max().isEqualTo({-2, -2, -1}));
    // The first two corners coincide, so the corners are no proper rectangle. The glyph then drops
    // both the corners and the given normal, and shows a plane about the origin that faces z.
    QVxCatalogPlaneGlyph broken({}, {corners[0], corners[0], corners[2], corners[3]}, PkGeVector3d::kYAxis);
    EXPECT_TRUE(broken.GetNormal().isEqualTo(PkGeVector3d::kZAxis));
    EXPECT_TRUE(broken.BoundingBox(nullptr).Min().isEqualTo({-1, -1, 0}));
}
} // namespace
