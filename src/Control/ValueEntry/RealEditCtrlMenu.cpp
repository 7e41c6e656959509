// The menu of a dialog's value edit, and the recent values that it offers.
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Control/ValueEntry/Resources.h"
#include "MFC/Menu.h"
#include "WJ/Dialog.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

// --- Recent values

bool QVxRealEditCtrl::GetMRUItems(NM_QVMRUVALUEINFO& values, int code)
{
    values.values.clear();
    const bool hasAny = Notify(values.hdr, code) != 0;
    values.values.resize(std::min(values.values.size(), NM_QVMRUVALUEINFO::kMaxValues));
    return hasAny;
}

BOOL QVxRealEditCtrl::OnMRUValueInfo(NMHDR* header, LRESULT* result)
{
    if (!UseMRU())
        return TRUE;
    const ZOxMostRecentValuePreferences& preferences = *KAxUtil::GetPreferences()->GetMostRecentValuePreferences();
    std::vector<std::wstring>& values = reinterpret_cast<NM_QVMRUVALUEINFO*>(header)->values;
    if (GetEType() == Length)
        values = preferences.GetLinearMRV();
    else if (GetEType() == Angle)
        values = preferences.GetAngularMRV();
    else if (GetEType() == Radius)
        values = preferences.GetRadialMRV();
    *result = TRUE;
    return TRUE;
}

// --- The menu

// Where nobody has been in the field yet, what the menu brings or the user types after it takes the place of the value.
void QVxRealEditCtrl::FocusForMenu()
{
    if (GetFocus() == this)
        return;
    SetFocus();
    int start = 0, end = 0;
    GetSel(start, end);
    if (end == 0)
        SelectFully();
}

void QVxRealEditCtrl::OnContextMenu(CWnd* window, CPoint screen)
{
    if (!m_isOwnWindow || IsReadOnly()) {
        JEVxPresetEdit::OnContextMenu(window, screen);
        return;
    }
    FocusForMenu();
    for (CWnd* parent = GetParent(); parent; parent = parent->GetParent())
        if (auto* dialog = dynamic_cast<QVxDialog*>(parent)) // which knows what the entries can do for this field
            dialog->NoteActiveControl();
    RECMenuData data;
    if (!GetPopupMRUItems(&data))
        return;
    CMenu menu;
    menu.CreatePopupMenu();
    data.FillMenu(menu);
    // A frame would grey what isn't one of its own commands.
    const int command = menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, screen.x, screen.y, GetParent());
    if (command && GetFocus() != this)
        SetFocus();
    RunMenuCommand(command, data);
}

QVxSendRVECData& QVxRealEditCtrl::MakeMeasureRequest()
{
    QVxSendRVECData& request = GetSendRVECDataObject();
    request.requester = this;
    return request;
}

void QVxRealEditCtrl::ListParameters()
{
    QVxReceiveRVECData& answer = GetReceiveRVECDataObject();
    QVxSendRVECData& request = GetSendRVECDataObject();
    request.kind = GetEType();
    request.requester = this;
    request.fragment = GetListedFragment();
    GetWindowRect(&request.rect);
    if (m_listsOnlyKnownNames)
        request.lookup = GetLookupFnCtx();
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        document->OnCmdMsg(RVEC_LIST_PARAMETERS, CN_RELAYED_EVENT, &request, nullptr);
    if (answer.isReceived)
        ReplaceSel(answer.text.c_str());
    SetFocus();
    NotifyTarget(RVEC_LIST_CLOSED);
}

// --- Recent values in the menu of a button beside the edit. One of its entries marks their place.

void QVxRealEditCtrl::AnswerPopupInfo(NMHDR* header, LRESULT* result)
{
    auto& info = *reinterpret_cast<NM_POPUPINFO*>(header);
    info.place = NM_POPUPINFO::Right;
    info.isForBuddy = TRUE;
    info.menuId = IDM_RECENT_VALUES;
    *result = TRUE;
}

void QVxRealEditCtrl::OnInitMenuPopup(CMenu* menu, UINT index, BOOL isSystemMenu)
{
    JEVxPresetEdit::OnInitMenuPopup(menu, index, isSystemMenu);
    if (!menu->RemoveMenu(ID_RECENT_VALUE_FIRST, MF_BYCOMMAND))
        return;
    if (NM_QVMRUVALUEINFO recent; GetMRUItems(recent, RVECN_APPLICATION_VALUES)) {
        int command = ID_RECENT_VALUE_FIRST;
        for (const std::wstring& value : recent.values)
            menu->AppendMenu(MF_STRING, command++, value);
    } else if (const int last = static_cast<int>(menu->GetMenuItemCount()) - 1; menu->GetMenuItemID(last) == 0)
        menu->RemoveMenu(last, MF_BYPOSITION); // a separator with nothing below it
}

void QVxRealEditCtrl::OnMenuSelect(UINT item, UINT flags, HMENU menu)
{
    JEVxPresetEdit::OnMenuSelect(item, flags, menu);
    if (!menu || !IsRecentValue(item)) {
        EndPreview();
        return;
    }
    if (!m_beforePreview)
        m_beforePreview = {GetValueText(), HasDisplayText() ? std::optional(GetDisplayText()) : std::nullopt};
    CMenu::FromHandle(menu)->GetMenuString(item, m_previewedValue, MF_BYCOMMAND);
    ReplaceValue(m_previewedValue);
}

// The menu is closed, or its next entry is no value.
void QVxRealEditCtrl::EndPreview()
{
    const std::optional<Shown> before = std::exchange(m_beforePreview, std::nullopt);
    if (!before)
        return;
    ReplaceValue(before->value);
    if (before->displayText)
        SetDisplayText(*before->displayText, false);
}

void QVxRealEditCtrl::OnMRUCommand(UINT)
{
    EndPreview();
    TakeRecentValue(m_previewedValue);
}
