// What a rectangle selects besides while something else than a plane sketch is edited.
#include "Scene/Selector/AreaKinds.h"

#include "KU/SelectionFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Task/SketchTask.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

static const QVxAreaKinds s_areaKinds([](ZOxSelectionFilter& filter, const QVxSelectorState& step) {
    ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(step.GetDocument());
    if (!document)
        return;
    const bool isSketching = dynamic_cast<const QVxSketchTasksSelectSorter*>(step.GetSorter());
    if (document->FindActiveContext(ZOxSceneDoc::ECommandContext::SurfaceRepair) && !isSketching)
        filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies |
                                              QIxFaceFilter::CompositeBodies));
});
