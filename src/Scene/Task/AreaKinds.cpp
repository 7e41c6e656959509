// What a rectangle selects besides while something else than a plane sketch is edited, and where.
#include "Scene/Selector/AreaKinds.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Document/EnvironmentInterfaces.h"
#include "Scene/Part/Collector/GeometryFilter.h"
#include "Scene/Part/EditTargetFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Selector/TaskSelectSorter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Task/SketchTask.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"

static const QVxAreaKinds s_areaKinds([](ZOxSelectionFilter& filter, const QVxSelectorState& step) {
    constexpr uint32_t kOfWires =
        YOxEdgeFilter::Line | YOxEdgeFilter::Ellipse | YOxEdgeFilter::OtherCurve | YOxEdgeFilter::WireBodies;
    filter.Add(MakeCounted<YOxEdgeFilter>(kOfWires));
    if (const ZOxEditContext* context = step.GetEditContext())
        filter.Add(MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(nullptr, context->GetScenePath()));
    ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(step.GetDocument());
    if (!document)
        return;
    if (document->FindActiveContext(ZOxSceneDoc::ECommandContext::RepairEnvironment) &&
        !dynamic_cast<const QVxWireTasksSelectSorter*>(step.GetSorter()))
        filter.Add(MakeCounted<YOxFaceFilter>(YOxFaceFilter::Any));
    const bool isSurfaceRepaired = document->FindActiveContext(ZOxSceneDoc::ECommandContext::SurfaceRepair);
    if (isSurfaceRepaired) {
        filter.Add(MakeCounted<J4xCurveFilter>(J4xCurveFilter::AnyKind));
        filter.Add(MakeCounted<J4xPointFilter>(J4xPointFilter::Cached));
    }
    const bool isSketching = dynamic_cast<const QVxSketchTasksSelectSorter*>(step.GetSorter());
    if (isSurfaceRepaired && !isSketching)
        filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies |
                                              QIxFaceFilter::CompositeBodies));
    const auto* own =
        isSurfaceRepaired
            ? TQu::InterfaceSet(step.GetActiveDocument()->GetTQuDb()).Find<QOxAreaFilters>(JAxGuidForQOxAreaFilters)
            : nullptr;
    if (own)
        own->AddAreaFilters(filter);
    if (document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch3d)) {
        filter.Add(MakeCounted<J4xCurveFilter>(J4xCurveFilter::AnyKind | J4xCurveFilter::OnActiveSketch));
        filter.Add(MakeCounted<J4xPointFilter>(J4xPointFilter::Cached | J4xPointFilter::OnActiveSketch));
        filter.Add(
            MakeCounted<J4xGeoConstraintFilter>(J4xGeoConstraintFilter::OnActiveSketch | J4xGeoConstraintFilter::Any));
        filter.Add(MakeCounted<J4xConstraintFilter>());
    }
});
