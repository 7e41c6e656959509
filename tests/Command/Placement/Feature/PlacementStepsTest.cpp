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
#include "QvSrv/Selection/FaceSelection.h"
#include "Scene/Part/FaceFilter.h"
#include "VOData/DLSelectionContext.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/SolidFeature.h"
#include "ky/TemplateCopy.h"
#include "ky/TemplateHints.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {

constexpr double kDegree = std::numbers::pi / 180;

TEST(PlacementDrag, SnapsToMajorStepsNearby)
{
    const struct
    {
        double angle, major, tolerance, minor, snapped;
    } cases[] = {
        {16, 15, 3, 5, 15},  {19, 15, 3, 5, 15},   {-16, 15, 3, 5, -15},   {7.5, 15, 3, 5, 5},
        {27, 15, 3, 5, 25},  {28, 15, 3, 5, 30},   {13.7, 15, 3, 0, 13.7}, // no steps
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
    const PkGeMatrix3d net = ComputeNetTransform(7 * std::numbers::pi / 2, 3, 1, {1, 0, 0});
    EXPECT_TRUE((net * PkGePoint3d(2, 0, 0)).isEqualTo({4, 0, 0})) << "as a quarter to the right";
}

// --- Arguments of every kind -----------------------------------------------------------------------------------------

class MadeTemplate : private KYxTemplateCopy
{
public:
    explicit MadeTemplate(const TQuRef<KYxPart>& part) : KYxTemplateCopy(part, nullptr) {}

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
    JAxResult Refer(const KYxWorkReference&, const KYxFeature&, KYxWorkReference&) override { return {}; }
    void Place(const KYxPlanarSketch&, KYxPlanarSketch&) override {}
};

class Placement : public testing::Test
{
protected:
    using Arg = KYxTemplateArg;

    void Use(const std::vector<std::pair<Arg::EKind, int32_t>>& kindsWithOrders)
    {
        feature = MadeTemplate(KYxPart::Create(source.GetTQuDb())).Make(kindsWithOrders);
        placement = std::make_unique<QVxPlacementInterfaceCtx>(feature);
        coordinator.CreatePreviewEngine(QVX_NO_PREVIEW, placement.get());
        coordinator.PopulateProvider(placement.get());
    }
    const QVxInterfaceProvider& GetFirst() { return *coordinator.InterfaceProviderCtx()->Elements().front(); }

    ZOxSceneDoc source{QOxDocument::PartDocument, L"Source"}, document{QOxDocument::PartDocument, L"Part"};
    TQuRef<KYxTemplateFeature> feature;
    std::unique_ptr<QVxPlacementInterfaceCtx> placement;
    QVxProviderCoordinator coordinator;
};

TEST_F(Placement, AsksForEachKindInItsOwnWay)
{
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
    for (const auto& [kind, type] : kinds)
        all.emplace_back(kind, int32_t(all.size()));
    Use(all);
    for (size_t i = 0; i < std::size(kinds); ++i) {
        const QVxInterfaceProvider* found = coordinator.InterfaceProviderCtx()->GetProvider(feature->GetArgs()[i]);
        ASSERT_EQ(found != nullptr, kinds[i].second != nullptr) << i;
        if (found) {
            EXPECT_EQ(typeid(*found), *kinds[i].second) << i;
        }
    }
    QVxInterfaceProvider* body = nullptr;
    coordinator.InterfaceProviderCtx()->FindProviderForBody(body);
    EXPECT_TRUE(dynamic_cast<QVxBodyProvider*>(body));
    for (const auto& element : placement->Elements())
        EXPECT_EQ(element->IsSatisfied(), element->GetTemplateArg()->GetKind() > Arg::Curve ||
                                              element->GetTemplateArg()->GetKind() == Arg::Real);
}

TEST_F(Placement, AsksInTheOrderOfTheKeys)
{
    Use({{Arg::Plane, 2}, {Arg::Vertex, 1}, {Arg::Curve, 2}});
    std::vector<int32_t> kinds;
    for (const auto& provider : coordinator.InterfaceProviderCtx()->Elements())
        kinds.push_back(provider->GetElementMachinery()->GetKind());
    EXPECT_EQ(kinds, (std::vector<int32_t>{Arg::Vertex, Arg::Curve, Arg::Plane}));
}

TEST_F(Placement, TakesOnlyFacesOfTheWantedKind)
{
    const VYxBODY bodies[] = {vyx::create_box({0, 0, 0}, {1, 1, 1}),
                              vyx::create_cylinder({}, PkGeVector3d::kZAxis, 1, 1),
                              vyx::create_cone({}, PkGeVector3d::kZAxis, 2, 1, 1),
                              vyx::create_torus({}, PkGeVector3d::kZAxis, 3, 1), vyx::create_sphere({}, 1)};
    // For each variant the letters of those that it takes: plane, cylinder, cone, torus, sphere.
    const std::string taken[] = {"pckts", "c", "k", "k", "t", "s", "pckts", ""};
    for (int32_t variant = 0; variant < int32_t(std::size(taken)); ++variant) {
        Use({{Arg::Surface, 0}});
        feature->GetArgs()[0]->SetVariant(variant);
        const auto& provider = dynamic_cast<const QVxSurfaceProvider&>(GetFirst());
        const std::unique_ptr<ZOxSelectionFilter> filter = provider.CreateFilter();
        std::string found;
        for (size_t i = 0; i < std::size(bodies); ++i)
            for (const VYxFACE& face : vyx::get_all_faces(bodies[i])) {
                if (i > 0 && vyx::is_PlanarFace(face))
                    continue; // a lid
                const auto pick =
                    MakeCounted<QIxFaceSelection>(TQuRef<QIxBodyNode>(), face, VOxScenePath(), PkGePoint3d());
                if (provider.Takes(pick) && filter->Qualify(pick))
                    found += "pckts"[i];
                break;
            }
        EXPECT_EQ(found, taken[variant]) << variant;
    }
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
            coordinator.CreatePreviewEngine(each.type, placement.get());
            const size_t before = source.GetSceneRoot()->GetChildren().size();
            coordinator.Initialize(&document, &source, type, {}, {}, {}, true);
            QVxFeaturePreviewEngine& engine = *coordinator.PreviewEngine();
            EXPECT_EQ(bool(engine.GetRootNode()), type == QVX_PLACE) << each.type;
            EXPECT_EQ(engine.CanPreview(QVxFeaturePreviewEngine::Move), each.canMove) << each.type;
            EXPECT_EQ(engine.CanPreview(QVxFeaturePreviewEngine::Compute), each.canCompute) << "nothing is given";
            engine.Preview(QVxFeaturePreviewEngine::Move, nullptr, QVxFeaturePreviewEngine::DropErrors);
            engine.UpdateHintPreview();
            engine.PreviewShutdown();
            EXPECT_FALSE(engine.GetRootNode());
            engine.PreviewShutdown(); // again
            EXPECT_LE(source.GetSceneRoot()->GetChildren().size(), before);
        }
}

// --- Signs -----------------------------------------------------------------------------------------------------------

TEST(PlacementGlyph, HasItsPlaceAndSize)
{
    QVxCatalogLineGlyph line({}, {PkGePoint3d(1, 0, 0), PkGePoint3d(11, 0, 0)});
    EXPECT_TRUE(line.BoundingBox(nullptr).Min().isEqualTo({0, 0, 0}));
    EXPECT_TRUE(line.BoundingBox(nullptr).Max().isEqualTo({12, 0, 0}));
    QVxCatalogVectorGlyph vector({}, {1, 1, 1}, {});
    EXPECT_TRUE(vector.BoundingBox(nullptr).Max().isEqualTo({1, 1, 2})) << "upwards, when it leads nowhere";
    const std::vector<PkGePoint3d> corners{{-3, -3, -1}, {-3, -2, -1}, {-2, -2, -1}, {-2, -3, -1}};
    QVxCatalogPlaneGlyph plane({}, corners, PkGeVector3d::kYAxis);
    EXPECT_EQ(plane.GetPoints().size(), 4u);
    EXPECT_TRUE(plane.BoundingBox(nullptr).Max().isEqualTo({-2, -2, -1}));
    QVxCatalogPlaneGlyph broken({}, {corners[0], corners[0], corners[2], corners[3]}, PkGeVector3d::kYAxis);
    EXPECT_TRUE(broken.GetNormal().isEqualTo(PkGeVector3d::kZAxis));
    EXPECT_TRUE(broken.BoundingBox(nullptr).Min().isEqualTo({-1, -1, 0}));
}
} // namespace
