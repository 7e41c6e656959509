#include "Control/ValueEntry/PopupRealEditCtrl.h"

#include "Command/Parameters/Resources.h"
#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "MFC/CmdTarget.h"
#include "QvSrv/Dimension/DimFormatOverrideReq.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "Windows/System/Clipboard.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/MVZInfo.h"
#include "ZOSrv/Preferences/Reg.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"
#include "ky/Parameters/ParamUtil.h"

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

} // namespace

QVxPopupRealEditCtrl::QVxPopupRealEditCtrl(const TQuRef<KYxFragment>& fragment, CString* name, CString* valueText,
                                           const TQuRef<KYxUnitManager>& unitManager,
                                           const KYxUnitComplex& expectedUnit, EValueType valueType,
                                           const CString& mruKey, const CString& mruValue)
    : QVxRealEditCtrlBase(name, valueText, expectedUnit, mruKey, mruValue, valueType),
      m_rangeMessage(MSG_VALUE_OUT_OF_RANGE)
{
    SetFragment(fragment);
    SetUnitManager(unitManager);
    SetUnitsDlgMessage(MSG_VALUE_UNITS);
    SetParsingToolTipMessage(MSG_VALUE_UNREADABLE_TIP);
    SetRangeToolTipMessage(MSG_VALUE_OUT_OF_RANGE_TIP);
    QVxRealEditCtrlBase::ClearLowerRange(); // so that a single limit of 0 is one
    QVxRealEditCtrlBase::ClearUpperRange();
}

uint32_t QVxPopupRealEditCtrl::GetParsingDlgMessage() const
{
    const bool mayNameParameters = GetFragment() || GetLookupFnCtx();
    return m_parsingMessage ? m_parsingMessage : mayNameParameters ? MSG_VALUE_UNREADABLE : MSG_VALUE_NO_NUMBER;
}

void QVxPopupRealEditCtrl::SetOptionalParam(const CString& label, const CString& value)
{
    m_optionalLabel = label;
    m_optionalValue = value;
}

// --- Recent values

bool QVxPopupRealEditCtrl::IsRecentValue(UINT command)
{
    return command >= ID_RECENT_VALUE_FIRST && command < ID_RECENT_VALUE_FIRST + NM_QVMRUVALUEINFO::kMaxValues;
}

std::vector<std::wstring> QVxPopupRealEditCtrl::GetStoredValues()
{
    CString key, name;
    GetMRUNames(key, name);
    if (key.IsEmpty() || name.IsEmpty())
        return {};
    std::vector<std::wstring> values = ZOxReg::GetMRUs(key, name);
    ValidateMRUValues(values);
    return values;
}

void QVxPopupRealEditCtrl::ValidateMRUValues(std::vector<std::wstring>& values)
{
    const QVxValueContext context = MakeValueContext();
    std::erase_if(values, [&](const std::wstring& text) {
        double value = 0;
        return !ParseCurrentValue(text, context, value) || !AreUnitsValid(text, context) || !IsRangeValid(value);
    });
}

// --- The menu

const TQuRef<KYxFragment>& QVxPopupRealEditCtrl::GetListedFragment() const
{
    return m_parameterFragment ? m_parameterFragment : GetFragment();
}

bool QVxPopupRealEditCtrl::IsTargetAbleTo(UINT id) const
{
    AFX_CMDHANDLERINFO handler; // only asks for it
    return GetNotifyTarget() && GetNotifyTarget()->OnCmdMsg(id, CN_RELAYED_EVENT, nullptr, &handler);
}

size_t QVxPopupRealEditCtrl::GetPopupMRUItems(RECMenuData* menu)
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
            ZOxUIUtil::IsCommandEnabled(ID_PARAMETERS);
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
bool QVxPopupRealEditCtrl::AppendLengthDisplays(RECMenuData& menu, bool needsSeparator) const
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

void QVxPopupRealEditCtrl::RunMenuCommand(int command, const RECMenuData& menu)
{
    if (IsRecentValue(UINT(command))) {
        const auto chosen = std::ranges::find(menu.GetItems(), command, &RECMenuItem::id);
        if (chosen == menu.GetItems().end())
            return;
        TakeRecentValue(chosen->label);
        SetMRU(chosen->label);
        NotifyTarget(RVEC_RECENT_VALUE_CHOSEN);
        return;
    }
    switch (command) {
    case 0:
        NotifyTarget(RVEC_MENU_CLOSED);
        break;
    case ID_VALUE_COPY:
        CopySelection();
        break;
    case ID_VALUE_PASTE:
        PasteClipboard();
        break;
    case ID_VALUE_MEASURE: {
        QVxSendRVECData& request = MakeMeasureRequest();
        request.kind = GetEType();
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
        WAxMVZInfo::Set(WAxMVZInfo::NewParameter);
        if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
            document->OnCmdMsg(RVEC_NEW_PARAMETER, CN_RELAYED_EVENT, nullptr, nullptr);
        ZOxUtil::InvokeCommand(ID_PARAMETERS, nullptr, true);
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

void QVxPopupRealEditCtrl::ChangeLengthDisplay(KYxUnit::EnglishLengthDisplay display)
{
    DimFormatOverrideReq* request = GetDimFormatOverrideRequest();
    if (request->GetDimFormatOverride() == display)
        return;
    const KYxUnitContext units = MakeUnitContext();
    KYxUnit::EnglishLengthDisplay current;
    double value = 0;
    if (CanDisplayImperialConversionMenus(units, GetExpectedUnit(), GetValueText(), current, value))
        SetWindowText_Base(QVxUnitUtil::ConvertValueFormat(units, value, display));
    request->SetDimFormatOverride(display);
}

void QVxPopupRealEditCtrl::ReplaceValue(const CString& value)
{
    ClearDisplayText(false);
    SetWindowText_Base(value);
}

void QVxPopupRealEditCtrl::TakeRecentValue(const CString& value)
{
    WAxMVZInfo::Set(WAxMVZInfo::RecentValue);
    ReplaceValue(value);
    SelectFully();
    SetFocus_Base();
}
