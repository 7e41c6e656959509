#include "Command/Document/DesignView/AnnoScaleCmd.h"

#include "Command/Document/DesignView/AnnoScaleDlg.h"
#include "Command/Document/DesignView/DesignViewWindowMgr.h"
#include "Command/Document/DesignView/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Document/DesignViewRequests.h"
#include "Scene/Special/Browser/ViewRepSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/MenuContext.h"

#include <algorithm>

BEGIN_MESSAGE_MAP(QVxDesignViewAnnoScaleCmd, ZOxDocCmd)
ON_COMMAND_RANGE(ID_ANNOTATION_SCALE_FIRST, ID_ANNOTATION_SCALE_OTHER, OnScale)
ON_UPDATE_COMMAND_UI_RANGE(ID_ANNOTATION_SCALE_FIRST, ID_ANNOTATION_SCALE_OTHER, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

namespace {
// The only one that is selected, if the user may change it.
TQuRef<ZOxDesignView> GetSelectedView(const SmartPtr<ZOxSelectionSet>& selected)
{
    if (!selected || selected->GetSelections().size() != 1)
        return {};
    const auto view = DynamicCast<QVxViewRepSelection>(selected->GetFirst());
    return view && !view->IsSystem() ? view->ViewRep() : nullptr;
}

// Behind the last one when it isn't offered: there the user types it.
size_t GetPredefinedScaleIdx(double scale)
{
    const auto& scales = GetPredefinedAnnoScales();
    return std::ranges::find(scales, scale, [](const auto& each) { return each.first; }) - scales.begin();
}
} // namespace

void QVxDesignViewAnnoScaleCmd::OnScale(UINT id)
{
    m_id = id;
    OnCommand();
}

void QVxDesignViewAnnoScaleCmd::OnUpdateCommand(CCmdUI* ui)
{
    ZOxDocCmd::OnUpdateCommand(ui);
    ZOxSceneDoc* document = GetActiveDocument();
    const TQuRef<ZOxDesignView> view = GetSelectedView(GetPreSelectionSet());
    const bool isRefused = KAxDocUtil::GetServerDocument(document) != document ||
                           (document->GetDocumentType() == QOxDocument::AssemblyDocument &&
                            !ZOxDocUtil::IsCommandEnabledInLWMode(document));
    if (isRefused || !view || view->IsLocked() || !view->IsActive())
        ui->Enable(FALSE);
}

void QVxDesignViewAnnoScaleCmd::OnActivate()
{
    const TQuRef<ZOxDesignView> view = GetSelectedView(GetPreSelectionSet());
    if (!view)
        return;
    double scale = 0;
    if (const size_t index = m_id - ID_ANNOTATION_SCALE_FIRST; index < GetPredefinedAnnoScales().size()) {
        scale = GetPredefinedAnnoScales()[index].first;
    } else {
        bool isDefault = false;
        QVxDesignViewAnnoScaleDlg dialog(QVxDesignViewWindowMgr::GetDesignViewAnnoScale(view, isDefault));
        if (dialog.DoModal() != IDOK)
            return;
        scale = dialog.GetValue();
    }
    QVx3daScaleRequest request(view, scale);
    if (GetDocument()->ProcessChangeRequest(request).IsOk())
        GetDocument()->UpdateViews();
}

int QVxDesignViewAnnoScaleCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const TQuRef<ZOxDesignView> view = GetSelectedView(extender->GetSelectionSet());
    CMenu menu;
    if (!view || !menu.LoadMenu(IDM_ANNOTATION_SCALE))
        return 0;
    bool isDefault = false;
    const double scale = QVxDesignViewWindowMgr::GetDesignViewAnnoScale(view, isDefault);
    const size_t count = GetPredefinedAnnoScales().size(), shown = isDefault ? 0 : GetPredefinedScaleIdx(scale);
    const bool isFollowed = scale != ZOxDesignView::kDefaultScale && isDefault && view->IsActive() &&
                            !GetActiveDocument()->IsLWResolvedState();
    CMenu* scales = menu.GetSubMenu(0);
    if (shown == count || isFollowed) {
        CString text, value;
        scales->GetMenuString(UINT(shown), text, MF_BYPOSITION);
        value.Format(L" (%.2f)", scale);
        scales->ModifyMenu(UINT(shown), MF_BYPOSITION, ID_ANNOTATION_SCALE_FIRST + shown, text + value);
    }
    scales->CheckMenuItem(UINT(shown), MF_BYPOSITION | MF_CHECKED);
    CMenu* all = extender->GetMenu();
    all->AppendMenu(MF_POPUP, uintptr_t(scales->m_hMenu), JAxUtil::LoadJAxMessage(MSG_ANNOTATION_SCALE_TITLE));
    all->AppendMenu(MF_SEPARATOR);
    menu.RemoveMenu(0, MF_BYPOSITION); // it belongs to the other menu now
    return 0;
}
