#include "Control/MiniToolbar/MtbEditCtrl.h"

using MTB = ZOxMiniToolbar;

QVxMtbEditCtrl::QVxMtbEditCtrl(ZOxMiniToolbar* toolbar, std::wstring_view item)
    : QVxRealEditCtrlBase(nullptr, nullptr, {}, toolbar ? toolbar->ToolbarId() : std::wstring(), std::wstring(item),
                          Length),
      m_toolbar(toolbar), m_item(item)
{
}

// --- What the text means

bool QVxMtbEditCtrl::ParseInputValue(std::wstring_view text, double& value) const
{
    return QVxRealEditCtrlBase::ParseCurrentValue(text, MakeValueContext(), value);
}

bool QVxMtbEditCtrl::IsInputValueValid(const CString& text)
{
    if (IsEmptyInputValue(text))
        return AllowEmptyValue();
    double value = 0;
    return ParseInputValue(text, value) && IsRangeValid(value) && AreUnitsValid(nullptr, text);
}

bool QVxMtbEditCtrl::IsImperialLength(KYxUnit::EnglishLengthDisplay& display, double& value) const
{
    return CanDisplayImperialConversionMenus(MakeUnitContext(), GetExpectedUnit(), GetValueText(), display, value);
}

CString QVxMtbEditCtrl::GetToolTipDefaultFormat() const
{
    return GetName().IsEmpty() ? CString(L"%s") : CString(GetName() + L" = %s");
}

// A text that is no value is shown as it is.
CString QVxMtbEditCtrl::GetToolTipText()
{
    CString text = QVxRealEditCtrlBase::GetToolTipText();
    if (text.IsEmpty()) {
        text = GetToolTipFormat();
        text.Replace(L"%s", GetValueText());
    }
    return text;
}

// --- The item

void QVxMtbEditCtrl::SetValueAndState(const CString& text, bool isInvalid)
{
    SetValue(text);
    SetValueState(isInvalid);
}

void QVxMtbEditCtrl::SetValueState(bool isInvalid)
{
    if (IsCreated())
        m_toolbar->SetItemInfo(m_item, MTB::Invalid, isInvalid);
}

void QVxMtbEditCtrl::AllowCommand(std::wstring_view command, bool allow)
{
    if (IsCreated())
        m_toolbar->SetItemInfo(m_item + L"::" + std::wstring(command), MTB::Visible, allow);
}

bool QVxMtbEditCtrl::IsCommandAllowed(std::wstring_view command, bool& isAllowed) const
{
    return IsCreated() && m_toolbar->GetItemInfo(m_item + L"::" + std::wstring(command), MTB::Visible, isAllowed);
}

void QVxMtbEditCtrl::SetFocus_Base(const CString&)
{
    if (IsCreated())
        m_toolbar->SetItemInfo(m_item, MTB::HasFocus, true);
}

void QVxMtbEditCtrl::KillFocus()
{
    if (IsCreated())
        m_toolbar->SetItemInfo(m_item, MTB::HasFocus, false);
}

void QVxMtbEditCtrl::GetWindowText_Base(CString& text) const
{
    if (IsCreated())
        m_toolbar->GetItemInfo(m_item, MTB::ValueText, text);
}

void QVxMtbEditCtrl::SetWindowText_Base(const CString& text)
{
    if (IsCreated())
        m_toolbar->SetItemInfo(m_item, MTB::ValueText, text);
}

void QVxMtbEditCtrl::SetSel_Base(int start, int end, bool)
{
    if (!IsCreated())
        return;
    m_toolbar->SetItemInfo(m_item, MTB::SelectionStart, uint64_t(start));
    m_toolbar->SetItemInfo(m_item, MTB::SelectionEnd, uint64_t(end));
}

void QVxMtbEditCtrl::GetSel_Base(int& start, int& end) const
{
    if (!IsCreated())
        return;
    m_toolbar->GetItemInfo(m_item, MTB::SelectionStart, start);
    m_toolbar->GetItemInfo(m_item, MTB::SelectionEnd, end);
}

void QVxMtbEditCtrl::ReplaceSel_Base(const CString& replacement, bool)
{
    CString text;
    GetWindowText_Base(text);
    int start = 0, end = 0;
    GetSel_Base(start, end);
    start = std::clamp(start, 0, text.GetLength());
    end = std::clamp(end, start, text.GetLength());
    SetWindowText_Base(text.Left(start) + replacement + text.Mid(end));
    SetSel_Base(start + replacement.GetLength(), start + replacement.GetLength());
}

CString QVxMtbEditCtrl::GetSelectedString() const
{
    CString text;
    GetWindowText_Base(text);
    int start = 0, end = 0;
    GetSel_Base(start, end);
    return text.Mid(start, end - start);
}

bool QVxMtbEditCtrl::FullySelected() const
{
    CString text;
    GetWindowText_Base(text);
    int start = 0, end = 0;
    GetSel_Base(start, end);
    return end - start == text.GetLength();
}

void QVxMtbEditCtrl::SelectFully()
{
    CString text;
    GetWindowText_Base(text);
    if (!text.IsEmpty())
        m_toolbar->SetItemInfo(m_item, MTB::SelectsAll, true);
}

void QVxMtbEditCtrl::Enable(bool enable)
{
    if (IsCreated() && enable != IsWindowEnabled_Base())
        m_toolbar->SetItemInfo(m_item, MTB::Enabled, enable);
}

bool QVxMtbEditCtrl::IsWindowEnabled_Base() const
{
    bool isEnabled = false;
    return IsCreated() && m_toolbar->GetItemInfo(m_item, MTB::Enabled, isEnabled) && isEnabled;
}

bool QVxMtbEditCtrl::EnableWindow_Base(bool enable)
{
    const bool wasDisabled = IsCreated() && !IsWindowEnabled_Base();
    Enable(enable);
    return wasDisabled;
}
