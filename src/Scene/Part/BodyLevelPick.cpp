/*
 * Tells whether a pick means whole bodies, from the context's permission, the shared flag and the
 * command state of the active view's document.
 */
#include "Scene/Part/BodyLevelPick.h"

#include "Scene/Selector/SelectorState.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/SelectionContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

bool IsPickingBodies(const VOxSelectionContextBase& context)
{
    if (!context.IsBodyPickAllowed() || !s_bodyLevelTask)
        return false;
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const ZOxSceneDoc* document = view ? view->GetDocument() : nullptr;
    // The static command being the active one means that no other runs.
    return document && document->UI() && document->UI()->GetActiveCommand() == document->UI()->GetStaticCommand();
}
