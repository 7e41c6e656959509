/*
 * Removes what the selected glyph stands for through a change request, as soon as the command is
 * activated.
 */
#include "Command/Sketch/CloseSketchConstraintBarCmd.h"

#include "KU/SelectionSet.h"
#include "Scene/Feature/GeoConstraintSelection.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"

static constexpr UINT ID_CLOSE_CONSTRAINT_BAR = 34691;

IMPLEMENT_DYNAMIC(QVxCloseSketchConstraintBarCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxCloseSketchConstraintBarCmd, ZOxDocCmd)
ON_COMMAND(ID_CLOSE_CONSTRAINT_BAR, OnCommand)
END_MESSAGE_MAP()

void QVxCloseSketchConstraintBarCmd::OnActivate()
{
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    const auto glyph = DynamicCast<QVxGeoConstraintSelection>(selected->GetFirst());
    SmartPtr<ZOxChangeRequest> request;
    // Delete only fills in the request; ProcessChangeRequest below carries it out. Without a
    // request there is nothing to do, and the selection stays.
    if (!glyph || glyph->IsConstraint() || glyph->Delete(request).IsError() || !request)
        return;
    // Both selections are emptied first, so that neither holds on to what the request removes.
    GetDocument()->GetPreviewSelectionSet()->RemoveAll();
    selected->RemoveAll();
    if (GetDocument()->ProcessChangeRequest(*request).IsOk())
        UpdateViews(ZOX_UPDATE_SCENE);
}
