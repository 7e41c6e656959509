// The Parameters dialog: values that are chosen from a list.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "JAx/Message.h"
#include "VeqNative/ValueListEditor.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Parameters/TextParameterUtil.h"

// --- The list itself -------------------------------------------------------------------------------------------------

void EquationParamDlg::OnMakeMultiValue()
{
    FireCommandInvokeUiaEvent(ID_PARAM_MAKE_VALUE_LIST);
    if (const TQuRef<KYxScalar> parameter = m_tree.GetParameter(m_tree.GetFocusedNode())) {
        const std::wstring current = BuildEqnCtx(parameter).equation;
        EditMultiValue(parameter, current.empty() ? std::vector<std::wstring>() : std::vector{current}, true);
    }
}

void EquationParamDlg::OnEditMultiValue()
{
    if (const TQuRef<KYxScalar> parameter = m_tree.GetParameter(m_tree.GetFocusedNode()))
        EditMultiValue(parameter, KYxTextParameterUtil::UserVisibleValueListGet(*parameter), false);
}

void EquationParamDlg::EditMultiValue(const TQuRef<KYxScalar>& parameter, const std::vector<std::wstring>& initial,
                                      bool isNew)
{
    if (m_isReadOnly)
        return;
    RemoveEditorsAndNewRow();
    const ParameterInfo info(parameter);
    const VEQxFont font = GetApplicationFontNameAndSize();
    VEQxValueListEditor editor(info, initial, font.face, font.points, this);
    editor.SetAllowCustomValue(parameter->AllowsCustomValue());
    editor.SetAllowCustomOrder(parameter->AllowsCustomOrder());
    const auto answer = editor.DoModal();
    if (answer != IDOK && !(isNew && answer == VEQxValueListEditor::kUnchanged))
        return;
    ParamData data;
    UserVisibleValueListSetToData(*parameter, data, editor.GetListValues());
    data.SetAllowCustomValue(editor.GetAllowCustomValue());
    data.SetAllowCustomOrder(editor.GetAllowCustomOrder());
    if (EditParameter(parameter, data).IsOk() && GetDlg())
        RefreshAfterOwnChange();
}

void EquationParamDlg::UserVisibleValueListSetToData(const KYxScalar& parameter, ParamData& data,
                                                     std::vector<std::wstring> values)
{
    if (parameter.GetScalarType() == KYxScalar::TextScalar)
        std::ranges::transform(values, values.begin(), KYxTextParameterUtil::CreateStringExpression);
    data.SetValueList(values);
}

// --- Choosing from it ------------------------------------------------------------------------------------------------

void EquationParamDlg::PopulateMultiValueEditor(const TQuRef<KYxScalar>& parameter)
{
    CComboBox& list = *m_editors.values;
    const EqnElementCtx context = BuildEqnCtx(parameter);
    const CString current = context.equation;
    if (parameter->GetScalarType() == KYxScalar::BooleanScalar) {
        list.AddString(JAx::LoadJAxMessage(MSG_PARAM_TRUE));
        list.AddString(JAx::LoadJAxMessage(MSG_PARAM_FALSE));
    } else {
        for (const std::wstring& value : KYxTextParameterUtil::UserVisibleValueListGet(*parameter)) {
            const bool isCurrent = context.real && value + L" " + context.unit == current; // which names its unit
            if (!isCurrent && FindString(value, parameter) < 0)
                list.AddString(value);
        }
        if (!current.empty() && FindString(current, parameter) < 0)
            list.InsertString(0, current);
        if (parameter->AllowsCustomValue())
            list.AddString(JAx::LoadJAxMessage(MSG_PARAM_CUSTOM_VALUE));
    }
    list.SetCurSel(FindString(current, parameter));
}

bool EquationParamDlg::IsCustomValueChosen() const
{
    return m_editors.values && m_editing.parameter->HasValueList() && m_editing.parameter->AllowsCustomValue() &&
           m_editors.values->GetCurSel() == m_editors.values->GetCount() - 1;
}

bool EquationParamDlg::ProcessCustomValue()
{
    if (!IsCustomValueChosen())
        return false;
    m_editors.values.reset();
    CreateEquationEditor(true);
    return true;
}

// The very same text, or else the same number: "5 MN" is neither "5 mN" nor that, and "d0 / 2" is no number.
int EquationParamDlg::FindString(const CString& text, const TQuRef<KYxScalar>& parameter) const
{
    const CComboBox& list = *m_editors.values;
    const auto find = [&](const auto& isSame) {
        CString entry;
        for (int i = 0; i < list.GetCount(); ++i) {
            list.GetLBText(i, entry);
            if (isSame(entry))
                return i;
        }
        return -1;
    };
    const int index = find([&](const CString& entry) { return entry == text; });
    const auto real = TQuRefCast<KYxReal>(parameter);
    if (index >= 0 || !real)
        return index;
    const auto evaluate = [&](const CString& equation) {
        double value = 0;
        const bool isValid =
            KYxUnitUtil::EqnIsDouble(equation, value, m_fragment->GetUnitManager(), nullptr, &real->GetUnit());
        return isValid ? std::optional(value) : std::nullopt;
    };
    const std::optional<double> value = evaluate(text);
    const auto isSameNumber = [&](const CString& entry) {
        constexpr double kRounding = 1e-12; // of units: "7 mm" and "0.7 cm"
        const std::optional<double> other = evaluate(entry);
        return other && std::abs(*other - *value) <= kRounding * std::abs(*value);
    };
    return value ? find(isSameNumber) : -1;
}
