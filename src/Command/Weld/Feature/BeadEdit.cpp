#include "Command/Weld/Feature/BeadEdit.h"

#include "JAx/Message.h"
#include "ZOUI/Util.h"

#include <limits>

QVxBeadEdit::QVxBeadEdit(const QVxBeadField& field, QVxWeldData& data, const KYxUnitComplex& unit)
    : QVxRealEditCtrl(data.GetUnitManager(), unit, field.value == KYxWeldValue::Number ? Number : Length),
      m_field(&field), m_data(data)
{
    SetFragment(data.GetFragment());
    SetAllowParamRename(true);
    SetUpperRange(std::numeric_limits<double>::max(), true);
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
