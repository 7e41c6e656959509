/*
 * Collects the commands for work points, axes, planes and coordinate systems of one document, and
 * decides when they can be used. The constructor fills the group in an order that matters for the
 * lookup by id, and ends with commands that only a part gets. IsEnabled then goes through the
 * states of the document that rule the whole group out, and the first one that applies ends the
 * test.
 */
#include "Command/WorkFeature/CGCmdGroup.h"

#include "Command/UCS/UCSCommands.h"
#include "Command/WorkFeature/AxisCommands.h"
#include "Command/WorkFeature/EditCommands.h"
#include "Command/WorkFeature/FixedWkPtCmd.h"
#include "Command/WorkFeature/PlaneCommands.h"
#include "Command/WorkFeature/PointCommands.h"
#include "KU/Document.h"
#include "QiKy/FlatPatternUtil.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_DYNAMIC(QVxCGCmdGroup, ZOxDocCommandGroup)

BEGIN_MESSAGE_MAP(QVxCGCmdGroup, ZOxDocCommandGroup)
END_MESSAGE_MAP()

QVxCGCmdGroup::QVxCGCmdGroup(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component)
    : ZOxDocCommandGroup(document)
{
    // A command's id leads to the first of them that knows it. Methods know the id of their general command too, so
    // that one comes first.
    Add<QVxCGPointCommand>(component);
    Add<QVxCGAxisCommand>(component);
    Add<QVxCGPlaneCommand>(component);

    Add<QVxCGPlaneEditCommand>(component);
    Add<QVxCGPointEditCommand>(component);
    Add<QVxCGAxisEditCommand>(component);
    Add<QVxCGPlaneDMUIEditCommand>(component);
    Add(std::make_unique<QVxFixedWkPtEditCmd>(document));

    Add<QVxCGPointPointCommand>(component);
    Add<QVxCGThreePlanePointCommand>(component);
    Add<QVxCGTwoLinePointCommand>(component);
    Add<QVxCGTorusPointCommand>(component);
    Add<QVxCGSpherePointCommand>(component);
    Add<QVxCGPointCloudPointCommand>(component);

    Add<QVxCGLineAxisCommand>(component);
    Add<QVxCGPointLineAxisCommand>(component);
    Add<QVxCGTwoPointAxisCommand>(component);
    Add<QVxCGTwoPlaneAxisCommand>(component);
    Add<QVxCGEdgeCenterAxisCommand>(component);
    Add<QVxCGCylindricalFaceAxisCommand>(component);

    Add<QVxCGPointPlanePlaneCommand>(component);
    Add<QVxCGMidplanePlaneCommand>(component);
    Add<QVxCGTorusPlaneCommand>(component);
    Add<QVxCGThreePointPlaneCommand>(component);
    Add<QVxCGTwoLinePlaneCommand>(component);
    Add<QVxCGLineSurfacePlaneCommand>(component);
    Add<QVxCGPlaneSurfacePlaneCommand>(component);
    Add<QVxCGPointLinePlaneCommand>(component);
    Add<QVxCGPlanarFacePlaneCommand>(component);
    Add<QVxCGLinePlanePlaneCommand>(component);
    Add<QVxCGPointCloudPlaneCommand>(component);
    Add<QVxCGPlanarFacePlaneEditCommand>(component);
    Add<QVxCGLinePlanePlaneEditCommand>(component);

    Add(std::make_unique<QVxCGUCSCommand>(document));
    Add(std::make_unique<QVxCGUCSEditCommand>(document));

    // Everything below is for parts only, so a command meant for other components too has to be
    // added above this line. The general commands stay available either way.
    if (!TQuRefCast<KYxPart>(component))
        return;
    Add(std::make_unique<CGFlipCommand>(document));
    Add(std::make_unique<QVxFixedWkPtCmd>(document));
    Add<QVxCGCurveSurfacePointCommand>(component);
    Add<QVxCGLoopCenterPointCommand>(component);
    Add<QVxCGPlanePointAxisCommand>(component);
    Add<QVxCGPointSurfacePlaneCommand>(component);
    Add<QVxCGPointCurvePlaneCommand>(component);
}

// Gives 1 or 0 for the group as a whole; single commands aren't looked at.
int QVxCGCmdGroup::IsEnabled()
{
    using Context = ZOxSceneDoc::ECommandContext;
    // A missing context counts as not editing. The document is a parameter because the active
    // server is asked as well.
    const auto isEditing = [](ZOxSceneDoc* document, Context context) {
        const QVxCommandCtx* found = document->GetCommandContext(context, false);
        return found && found->IsEditing();
    };
    ZOxSceneDoc* document = GetDocument();
    // The missing sketch context needs its own test, as isEditing would answer false for it and
    // let the commands through.
    if (!document->GetCommandContext(Context::Sketch, false) || isEditing(document, Context::Sketch))
        return 0;
    if (document->GetInPlaceEditor()->IsConnected())
        return 0; // they are meant for the component that is edited
    // The document's own sketch was tested above, so this concerns just another document: an
    // assembly whose sketch is being edited blocks the commands here too.
    ZOxSceneDoc* server = KAxDocUtil::GetActiveServerDocument();
    if (server && server != document && server->GetDocumentType() == QOxDocument::AssemblyDocument &&
        isEditing(server, Context::Sketch))
        return 0;
    // Unlike the sketch, surface repair may be missing without harm; it blocks the commands only
    // while it is active.
    const QVxCommandCtx* repair = document->GetCommandContext(Context::SurfaceRepair, false);
    if (repair && repair->IsActive())
        return 0;

    // The flat pattern utility is optional. If it isn't registered, no flat pattern can be
    // reported and the commands stay enabled.
    const auto* flatPattern = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    return !flatPattern || !flatPattern->IsShowingFlatPattern(document);
}
