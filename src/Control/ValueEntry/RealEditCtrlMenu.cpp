// The menu of a dialog's value edit, and the recent values that it offers.
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "MFC/Menu.h"
#include "QvSrv/Dimension/DimFormatOverrideReq.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "Windows/Clipboard.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/MVZInfo.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Reg.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"
#include "ky/ParamUtil.h"

namespace {

struct LengthDisplay
{
    int command;
    uint32_t name;
    KYxUnit::EnglishLengthDisplay display;
};
constexpr LengthDisplay kLengthDisplays[] = {
    {ID_LENGTH_DECIMAL, MSG_LENGTH_DECIMAL, KYxUnit::Decimal},
    {ID_LENGTH_FRACTIONAL, MSG_LENGTH_FRACTIONAL, KYxUnit::Fractional},
    {ID_LENGTH_FEET_AND_INCHES, MSG_LENGTH_FEET_AND_INCHES, KYxUnit::FeetAndInches},
};

RECMenuItem& AddCommand(RECMenuData& menu, int command, uint32_t label, uint32_t description = 0)
{
    return menu.AddItem(command, JAxUtil::LoadJAxMessage(label),
                        description ? JAxUtil::LoadJAxMessage(description) : std::wstring());
}

bool IsRecentValue(UINT command)
{
    return command >= ID_RECENT_VALUE_FIRST && command <= ID_RECENT_VALUE_LAST;
}

} // namespace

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

std::vector<std::wstring> QVxRealEditCtrl::GetStoredValues()
{
    CString key, name;
    GetMRUNames(key, name);
    if (key.IsEmpty() || name.IsEmpty())
        return {};
    std::vector<std::wstring> values = ZOxReg::GetMRUs(key, name);
    ValidateMRUValues(values);
    return values;
}

void QVxRealEditCtrl::ValidateMRUValues(std::vector<std::wstring>& values)
{
    const QVxValueContext context = MakeValueContext();
    std::erase_if(values, [&](const std::wstring& text) {
        double value = 0;
        return !ParseCurrentValue(text, context, value) || !AreUnitsValid(text, context) || !IsRangeValid(value);
    });
}

// --- The menu

TQuRef<KYxFragment> QVxRealEditCtrl::GetListedFragment() const
{
    return m_parameterFragment ? m_parameterFragment : GetFragment();
}

bool QVxRealEditCtrl::IsTargetAbleTo(UINT id) const
{
    AFX_CMDHANDLERINFO handler; // only asks for it
    return GetNotifyTarget() && GetNotifyTarget()->OnCmdMsg(id, CN_RELAYED_EVENT, nullptr, &handler);
}

size_t QVxRealEditCtrl::GetPopupMRUItems(RECMenuData* menu)
{
    if (!menu)
        return 0;
    if (m_allowCopyPaste) {
        AddCommand(*menu, ID_VALUE_COPY, MSG_VALUE_COPY).isEnabled = !GetSelectedString().IsEmpty();
        AddCommand(*menu, ID_VALUE_PASTE, MSG_VALUE_PASTE).isEnabled = IsClipboardFormatAvailable(CF_TEXT);
    }
    if (m_allowMeasure)
        AddCommand(*menu, ID_VALUE_MEASURE, MSG_VALUE_MEASURE).isEnabled = IsTargetAbleTo(RVEC_MEASURE);
    if (m_allowShowDimensions)
        AddCommand(*menu, ID_VALUE_SHOW_DIMENSIONS, MSG_VALUE_SHOW_DIMENSIONS, MSG_VALUE_SHOW_DIMENSIONS_HELP)
            .isEnabled = IsTargetAbleTo(RVEC_SHOW_DIMENSIONS);
    bool needsSeparator = menu->GetCount() > 0;

    if (m_allowParameters && CanAllowNewParameterSelection())
        AddCommand(*menu, ID_VALUE_NEW_PARAMETER, MSG_VALUE_NEW_PARAMETER, MSG_VALUE_NEW_PARAMETER_HELP).isEnabled =
            ZOxUIUtil::IsCommandEnabled(ID_NEW_PARAMETER);
    if (GetToleranceRequest())
        AddCommand(*menu, ID_VALUE_TOLERANCE, MSG_VALUE_TOLERANCE);
    if (m_allowListParameters && KYxParamUtil::HasNamedParameter(GetListedFragment())) {
        AddCommand(*menu, ID_VALUE_LIST_PARAMETERS, MSG_VALUE_LIST_PARAMETERS);
        needsSeparator = true;
    }
    if (!m_optionalLabel.IsEmpty() && !m_optionalValue.IsEmpty()) {
        menu->AddItem(ID_VALUE_OPTIONAL_PARAMETER, m_optionalLabel);
        needsSeparator = true;
    }
    needsSeparator = AppendExtraMenus(*menu) || needsSeparator;
    needsSeparator = AppendLengthDisplays(*menu, needsSeparator) || needsSeparator;

    // The dialog's values come first, then those that were typed here.
    int command = ID_RECENT_VALUE_FIRST;
    const auto append = [&](const std::vector<std::wstring>& values) {
        constexpr int kEnd = ID_RECENT_VALUE_FIRST + NM_QVMRUVALUEINFO::kMaxValues;
        if (values.empty() || command == kEnd)
            return;
        if (needsSeparator)
            menu->AddSeparator();
        for (size_t i = 0; i < values.size() && command < kEnd; ++i)
            menu->AddItem(command++, values[i]);
        needsSeparator = true;
    };
    if (NM_QVMRUVALUEINFO owners; GetMRUItems(owners, RVECN_RECENT_VALUES))
        append(owners.values);
    append(GetStoredValues());
    return menu->GetCount();
}

// How a length in inches and feet is written.
bool QVxRealEditCtrl::AppendLengthDisplays(RECMenuData& menu, bool needsSeparator) const
{
    const DimFormatOverrideReq* request = GetDimFormatOverrideRequest();
    KYxUnit::EnglishLengthDisplay display;
    double value = 0;
    if (GetEType() != Length || !request ||
        !CanDisplayImperialConversionMenus(MakeUnitContext(), GetExpectedUnit(), GetValueText(), display, value))
        return false;
    if (needsSeparator)
        menu.AddSeparator();
    const std::wstring current = JAxUtil::LoadJAxMessage(kLengthDisplays[display].name);
    menu.AddItem(ID_LENGTH_AS_IN_DOCUMENT, JAx::LoadJAxMessage(MSG_LENGTH_AS_IN_DOCUMENT, current)).isChecked =
        !request->HasDimFormatOverride();
    for (const LengthDisplay& each : kLengthDisplays)
        AddCommand(menu, each.command, each.name).isChecked = request->GetDimFormatOverride() == each.display;
    return true;
}

void QVxRealEditCtrl::OnContextMenu(CWnd* window, CPoint screen)
{
    if (!m_isOwnWindow || IsReadOnly()) {
        JEVxPresetEdit::OnContextMenu(window, screen);
        return;
    }
    SetFocus();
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
    if (IsRecentValue(command)) {
        const auto chosen = std::ranges::find(data.GetItems(), command, &RECMenuItem::id);
        TakeRecentValue(chosen->label);
        SetMRU(chosen->label);
        NotifyTarget(RVEC_RECENT_VALUE_CHOSEN);
    } else
        RunMenuCommand(command);
}

void QVxRealEditCtrl::RunMenuCommand(int command)
{
    switch (command) {
    case 0:
        NotifyTarget(RVEC_MENU_CLOSED);
        break;
    case ID_VALUE_COPY:
        Copy();
        break;
    case ID_VALUE_PASTE:
        Paste();
        break;
    case ID_VALUE_MEASURE: {
        QVxSendRVECData& request = GetSendRVECDataObject();
        request.kind = GetEType();
        request.requester = this;
        WAxMVZInfo::Set(WAxMVZInfo::Measure);
        NotifyTarget(RVEC_MEASURE, &request);
        break;
    }
    case ID_VALUE_SHOW_DIMENSIONS:
        WAxMVZInfo::Set(WAxMVZInfo::ShowDimensions);
        NotifyTarget(RVEC_SHOW_DIMENSIONS);
        break;
    case ID_VALUE_TOLERANCE:
        if (SetupForToleranceCmd())
            NotifyTarget(RVEC_TOLERANCE);
        break;
    case ID_VALUE_NEW_PARAMETER:
        ZOxUtil::InvokeCommand(ID_NEW_PARAMETER, nullptr, true);
        break;
    case ID_VALUE_LIST_PARAMETERS:
        ListParameters();
        break;
    case ID_VALUE_OPTIONAL_PARAMETER:
        ReplaceValue(m_optionalValue);
        break;
    case ID_LENGTH_AS_IN_DOCUMENT:
        GetDimFormatOverrideRequest()->ClearDimFormatOverride();
        break;
    case ID_LENGTH_DECIMAL:
    case ID_LENGTH_FRACTIONAL:
    case ID_LENGTH_FEET_AND_INCHES:
        ChangeLengthDisplay(std::ranges::find(kLengthDisplays, command, &LengthDisplay::command)->display);
        break;
    default:
        OnExtraMenus(command);
    }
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

void QVxRealEditCtrl::ChangeLengthDisplay(KYxUnit::EnglishLengthDisplay display)
{
    DimFormatOverrideReq* request = GetDimFormatOverrideRequest();
    if (request->GetDimFormatOverride() == display)
        return;
    const KYxUnitContext units = MakeUnitContext();
    KYxUnit::EnglishLengthDisplay current;
    double value = 0;
    if (CanDisplayImperialConversionMenus(units, GetExpectedUnit(), GetValueText(), current, value))
        SetWindowText(QVxUnitUtil::ConvertValueFormat(units, value, display));
    request->SetDimFormatOverride(display);
}

void QVxRealEditCtrl::ReplaceValue(const CString& value)
{
    ClearDisplayText(false);
    SetWindowText(value);
}

void QVxRealEditCtrl::TakeRecentValue(const CString& value)
{
    WAxMVZInfo::Set(WAxMVZInfo::RecentValue);
    ReplaceValue(value);
    SelectFully();
    SetFocus();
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
