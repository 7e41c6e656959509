/*
 * Ties edit controls of a dialog to numbers of an asset by a getter, a setter and a check that the
 * caller supplies. Show writes the numbers out, Take reads one back while the user types, and
 * Check goes over them all. Getters and setters work in the field's own unit, whereas the text
 * follows m_units. Input that can't be used marks its field as wrong, and Show then leaves that
 * text alone until Take accepts it or Forget clears the mark.
 */
#include "MvMaterialUI/Editors/AssetFields.h"

#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "MvMaterialUI/Editors/Resources.h"
#include "Windows/Controls/Edit.h"
#include "WyKernel/QuantityText.h"
#include "WyKernel/UnitConversion.h"
#include "WyKernel/UnitUtil.h"

namespace Morvanta::MaterialUI {

void AssetFields::Add(UINT id, std::wstring_view unit, std::function<std::optional<double>()> get,
                      std::function<void(double)> set, std::function<bool(double)> isAllowed)
{
    KYxUnitComplex parsed;
    KYxUnitUtil::ParseUnit(unit, parsed);
    m_fields.push_back({id, parsed, std::move(get), std::move(set), std::move(isAllowed)});
}

void AssetFields::Show(UINT except)
{
    // Setting a text sends EN_CHANGE at once, which leads back into Take. The flag makes Take
    // ignore it, or a rounded text would overwrite the exact value.
    const JAxScopedFlag showing(m_isShowing);
    for (Field& field : m_fields) {
        const std::optional<double> value = field.get();
        m_dialog.GetDlgItem(int(field.id))->EnableWindow(value.has_value());
        if (field.id == except || field.isWrong)
            continue;
        field.shownText = value ? Write(field.unit, *value) : L"";
        field.shownValue = value.value_or(0);
        m_dialog.SetDlgItemText(int(field.id), field.shownText);
    }
}

void AssetFields::Forget()
{
    for (Field& field : m_fields)
        field.isWrong = false;
}

std::wstring AssetFields::Describe(std::wstring_view unit, double value) const
{
    KYxUnitComplex parsed;
    KYxUnitUtil::ParseUnit(unit, parsed);
    return Write(parsed, value);
}

std::wstring AssetFields::Write(const KYxUnitComplex& unit, double value) const
{
    return KYxUnitUtil::DisplayQuantity(m_units, unit, KYxUnitConversion::ToInternal(unit, value));
}

std::optional<double> AssetFields::Read(const Field& field) const
{
    CString text;
    m_dialog.GetDlgItemText(int(field.id), text);
    // While the text stands as shown, the exact value counts: if 2.54 is shown as "2.5", it stays
    // 2.54.
    if (!text.empty() && text == field.shownText)
        return field.shownValue;
    double value = 0;
    if (!KYxUnitUtil::EqnIsDouble(text, value, m_units, &field.unit))
        return {};
    value = KYxUnitConversion::FromInternal(field.unit, value);
    return field.isAllowed(value) ? std::optional(value) : std::nullopt;
}

bool AssetFields::Take(UINT id)
{
    const auto field = std::ranges::find(m_fields, id, &Field::id);
    if (m_isShowing || field == m_fields.end())
        return false;
    const std::optional<double> value = Read(*field);
    // The setter runs only for an allowed value, so the asset keeps its last good one meanwhile.
    field->isWrong = !value;
    if (value)
        field->set(*value);
    return value.has_value();
}

bool AssetFields::IsWrong(UINT id) const
{
    const auto field = std::ranges::find(m_fields, id, &Field::id);
    return field != m_fields.end() && field->isWrong;
}

bool AssetFields::Check()
{
    for (const Field& field : m_fields) {
        CWnd* const edit = m_dialog.GetDlgItem(int(field.id));
        // A disabled field has nothing to edit, so its empty text is no mistake.
        if (!edit->IsWindowEnabled() || Read(field))
            continue;
        CString text;
        edit->GetWindowText(text);
        JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ASSET_NO_VALUE, text));
        edit->SetFocus();
        edit->SendMessage(EM_SETSEL, 0, -1);
        return false;
    }
    return true;
}

} // namespace Morvanta::MaterialUI
