// The Parameters dialog: values that are chosen from a list.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "JAx/Message.h"
#include "WyKernel/UnitUtil.h"

void EquationParamDlg::PopulateMultiValueEditor(const TQuRef<KYxScalar>& parameter)
{
    CComboBox& list = *m_editors.values;
    const CString current = BuildEqnCtx(parameter).equation;
    if (parameter->GetScalarType() == KYxScalar::BooleanScalar) {
        list.AddString(JAx::LoadJAxMessage(MSG_PARAM_TRUE));
        list.AddString(JAx::LoadJAxMessage(MSG_PARAM_FALSE));
    } else {
        for (const std::wstring& value : parameter->GetValueList())
            list.AddString(value);
        if (FindString(current, parameter) < 0)
            list.InsertString(0, current);
    }
    list.SetCurSel(FindString(current, parameter));
}

// The very same text, or else the same value: "5 MN" is neither "5 mN" nor that.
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
            KYxUnitUtil::EqnIsDouble(equation, value, m_fragment->GetUnitManager(), m_fragment, &real->GetUnit());
        return isValid ? std::optional(value) : std::nullopt;
    };
    const std::optional<double> value = evaluate(text);
    return value ? find([&](const CString& entry) { return evaluate(entry) == value; }) : -1;
}
