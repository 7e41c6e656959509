/*
 * Edits one value of a weld, as a QVxBeadField describes it. The field's getter and setter link
 * the text to QVxWeldData, and its limits go to the base class. When a text is checked, names that
 * the weld's other values define are replaced by their expressions first, where needed.
 */
#include "Command/Weld/Feature/BeadEdit.h"

#include "JAx/Message.h"
#include "WyKernel/UnitEquationParser.h"
#include "ZOUI/Util.h"

#include <limits>

QVxBeadEdit::QVxBeadEdit(const QVxBeadField& field, QVxWeldData& data, const KYxUnitComplex& unit)
    : QVxRealEditCtrl(data.GetUnitManager(), unit, field.value == KYxWeldValue::Number ? Number : Length),
      m_field(&field), m_data(data)
{
    SetFragment(data.GetFragment());
    SetAllowParamRename(true);
    SetUpperRange(std::numeric_limits<double>::max(), true);
    // SetField renews limits and name, but the choice between Number and Length above is made only
    // here. The field is kept by address and must outlive the control.
    SetField(field);
}

void QVxBeadEdit::SetField(const QVxBeadField& field)
{
    m_field = &field;
    SetLowerRange(field.lowest, field.isLowestAllowed);
    SetAllowEmptyValue(field.isEmptyAllowed);
    SetFieldName(field.name);
}

void QVxBeadEdit::SetFieldName(uint32_t message)
{
    SetName(JAxUtil::LoadJAxMessage(message));
}

void QVxBeadEdit::EditParameterOf(const KYxWeldSide& weld)
{
    SetParameter(weld ? weld.GetParameter(m_field->value) : nullptr);
}

void QVxBeadEdit::Show()
{
    if (GetValueText() != GetStored())
        SetValue(GetStored());
}

void QVxBeadEdit::ShowResult()
{
    SetValue(ZOxUtil::ConvertStringToDisplayOnlyValue(GetStored()));
}

// The weld's other values may bring names that the model doesn't know yet: "Leg=5 mm", and here "Leg*2".
CString QVxBeadEdit::GetTextWithoutNewNames() const
{
    std::wstring text = GetValueText();
    const KYxWeldDefinition weld = m_data.GetDefinition();
    // Backwards, so that a value may use names from those before it. With "A=5 mm" and "B=A*2",
    // the text "B" turns into A*2 first, and then A is replaced as well. The brackets keep a sum
    // together: "2 mm+3 mm" times 2 is 10 mm, not 8.
    for (size_t i = weld.values.size(); i-- > 0;) {
        const KYxUnitUtil::Equation value = KYxUnitUtil::SplitEquation(weld.values[i]);
        const KYxUnitComplex& unit =
            KYxWeldValue(i) == KYxWeldValue::Number ? *m_data.GetUnitlessUnit() : *m_data.GetDistanceUnit();
        if (!value.name.empty() && KYxWeldValue(i) != m_field->value)
            text = KYxUnitEquationParser::ReplaceName(
                text, value.name,
                L"(" + KYxUnitEquationParser::NameUnits(value.expression, MakeUnitContext(), unit) + L")");
    }
    return text;
}

bool QVxBeadEdit::ParseCurrentValue(double& value)
{
    // The text is tried as typed first; only if that fails are the names replaced.
    return QVxRealEditCtrl::ParseCurrentValue(value) ||
           QVxRealEditCtrl::ParseCurrentValue(GetTextWithoutNewNames(), MakeValueContext(), value);
}

bool QVxBeadEdit::AreUnitsValid(std::wstring* message)
{
    return QVxRealEditCtrl::AreUnitsValid(message, GetTextWithoutNewNames());
}
