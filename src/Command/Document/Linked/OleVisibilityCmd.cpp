#include "Command/Document/Linked/OleVisibilityCmd.h"

#include "Command/Document/Linked/Resources.h"
#include "Jo/SeenPlane.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Linked/OleImageRequests.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/MenuContext.h"

IMPLEMENT_DYNAMIC(QVxOleVisibilityCmd, QVxOleItemCmd)

BEGIN_MESSAGE_MAP(QVxOleVisibilityCmd, QVxOleItemCmd)
ON_COMMAND(ID_OLE_VISIBILITY, OnCommand)
ON_UPDATE_COMMAND_UI(ID_OLE_VISIBILITY, OnUpdateVisibility)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

void QVxOleVisibilityCmd::Run(QVxOleLinkEmbedEntrySelection& selection)
{
    SmartPtr<ZOxChangeRequest> request;
    if (const TQuRef<QVxOleImageNode> picture = GetPicture(selection))
        request = MakeCounted<QVxChangeOleImageVisibilityRequest>(picture);
    else if (const ZOxOleClientItem* item = selection.GetCntrItem())
        request = MakeInsertRequest(*GetEditContext(), *item);
    if (request && Process(*request))
        GetPreSelectionSet()->RemoveAll();
}

SmartPtr<ZOxChangeRequest> QVxOleVisibilityCmd::MakeInsertRequest(const ZOxEditContext& context,
                                                                  const ZOxOleClientItem& item)
{
    constexpr double kUnitsPerCm = 1000;
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const JOxDrawTarget* target = view ? view->GetGraphicsContext()->GetDrawTarget() : nullptr;
    if (!target)
        return nullptr;

    // A component that is edited in place has its own XY plane.
    const PkGeMatrix3d toWorld = context.GetScenePath().NetXform();
    CRect window;
    view->GetClientRect(&window);
    const CPoint before = item.GetItemPosition();
    PkGePoint3d corner(before.x / kUnitsPerCm, before.y / kUnitsPerCm, 0);
    const PkGePoint3d pixel = target->WorldToDevice(toWorld * corner);
    if (before == CPoint() || !window.PtInRect(CPoint(int(pixel.x), int(pixel.y)))) {
        PkGePlane plane = PkGePlane::kXYPlane;
        plane.transformBy(toWorld);
        const std::optional<PkGePoint3d> middle =
            JOxFindSeenPoint(target->GetViewTransform(), window.Width() / 2, window.Height() / 2, plane);
        corner = middle ? toWorld.inverse() * *middle : PkGePoint3d::kOrigin;
    }
    const CSize extent = item.GetExtent();
    return MakeCounted<QVxInsertOleImageRequest>(&item, corner, extent.cx / kUnitsPerCm, extent.cy / kUnitsPerCm);
}

void QVxOleVisibilityCmd::ExtendMenu(QVxOleLinkEmbedEntrySelection& selection, ZOxMenuContext& menu)
{
    // Documents of the application itself aren't shown as pictures.
    const ZOxOleClientItem* item = selection.GetCntrItem();
    if (GetEditedDocument()->SupportsPictures() && item &&
        !ZOxDocManager::FindDocTemplate(item->GetDisplayName(true)) && selection.GetHierPath(typeid(QExAbsPath)))
        AppendCommand(menu, ID_OLE_VISIBILITY, MSG_OLE_VISIBILITY);
}

void QVxOleVisibilityCmd::OnUpdateVisibility(CCmdUI* ui)
{
    const bool isSupported = GetEditedDocument()->SupportsPictures();
    const SmartPtr<QVxOleLinkEmbedEntrySelection> selection = GetOnlyItem(*GetPreSelectionSet());
    if (isSupported && selection) {
        const TQuRef<QVxOleImageNode> picture = GetPicture(*selection);
        ui->SetCheck(picture && picture->IsVisible());
    }
    ui->Enable(isSupported);
}
