/*
 * Lists the fit classes that the standard tables have for a size and accepts typed ones too.
 * Select, SelectTyped and GetClass rely on Find and on the entry for no class being last, so the
 * list must not be sorted.
 */
#include "Control/Dimension/FitCombo.h"

#include "Control/Dimension/Resources.h"
#include "JAx/Message.h"
#include "WyKernel/StandardToleranceTables.h"

void QVxFitCombo::Fill(double size)
{
    using Tables = KYxStandardToleranceTables;
    // Text that the old list didn't have was typed by somebody and is put back after the refill.
    const std::wstring typed = GetCount() == 0 || HasChoice() ? std::wstring() : std::wstring(GetTyped());
    ResetContent();
    const int row = Tables::GetFeatureSizeRow(size);
    // A negative row means the size isn't in the tables; just the last entry is added.
    for (int i = 0; row >= 0 && i < Tables::kDesignationCount; ++i)
        if (m_isOfHoles ? Tables::HoleRowHasTolerance(row, i) : Tables::ShaftRowHasTolerance(row, i))
            AddString(m_isOfHoles ? Tables::GetHoleDesignation(i) : Tables::GetShaftDesignation(i));
    AddString(JAxUtil::LoadJAxMessage(MSG_TOLERANCE_NO_CLASS));
    Select(typed);
}

int QVxFitCombo::Find(const CString& name) const
{
    for (int i = 0; i < GetCount(); ++i) { // "H7" and "h7" are different classes
        CString entry;
        GetLBText(i, entry);
        if (entry == name)
            return i;
    }
    return CB_ERR;
}

void QVxFitCombo::Select(const std::wstring& name)
{
    const int index = name.empty() ? GetCount() - 1 : Find(name);
    if (index != CB_ERR && index == Find(GetTyped()))
        return; // the user may be typing there
    // With CB_ERR this clears the field, so the text has to be set afterwards.
    SetCurSel(index);
    if (index == CB_ERR)
        SetWindowText(name);
}

bool QVxFitCombo::SelectTyped()
{
    const CString text = GetTyped();
    const int index = Find(text);
    if (index == CB_ERR)
        return false;
    if (const int end = text.GetLength(); end == GetWindowTextLength()) { // a blank stays as long as he is typing
        SetCurSel(index);
        // SetCurSel rewrites the text; the caret returns to its end.
        SetEditSel(end, end);
    }
    return true;
}

CString QVxFitCombo::GetTyped() const
{
    CString text;
    GetWindowText(text);
    return text.Trim();
}

std::wstring QVxFitCombo::GetClass() const
{
    const CString text = GetTyped();
    // In an unfilled box both sides are -1, which also gives no class.
    return Find(text) == GetCount() - 1 ? std::wstring() : std::wstring(text);
}
