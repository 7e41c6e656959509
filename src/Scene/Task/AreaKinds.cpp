// What a rectangle selects besides while something else than a plane sketch is edited.
#include "Scene/Selector/AreaKinds.h"

#include "KU/SelectionFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Task/SketchTask.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

static const QVxAreaKinds s_areaKinds([](ZOxSelectionFilter& filter, const QVxSelectorState& step) {
    ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(step.GetDocument());
    if (!document)
        return;
    const bool isSurfaceRepaired = document->FindActiveContext(ZOxSceneDoc::ECommandContext::SurfaceRepair);
    if (isSurfaceRepaired) {
        filter.Add(MakeCounted<J4xCurveFilter>(J4xCurveFilter::AnyKind));
        filter.Add(MakeCounted<J4xPointFilter>(J4xPointFilter::Cached));
    }
    const bool isSketching = dynamic_cast<const QVxSketchTasksSelectSorter*>(step.GetSorter());
    if (isSurfaceRepaired && !isSketching)
        filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies |
                                              QIxFaceFilter::CompositeBodies));
    if (document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch3d)) {
        filter.Add(MakeCounted<J4xCurveFilter>(J4xCurveFilter::AnyKind | J4xCurveFilter::OnActiveSketch));
        filter.Add(MakeCounted<J4xPointFilter>(J4xPointFilter::Cached | J4xPointFilter::OnActiveSketch));
        filter.Add(
            MakeCounted<J4xGeoConstraintFilter>(J4xGeoConstraintFilter::OnActiveSketch | J4xGeoConstraintFilter::Any));
        filter.Add(MakeCounted<J4xConstraintFilter>());
    }
});
