/*
 * Edits a line distance whose format, unit and check follow from the type set by SetType, which
 * also locks the field for the fixed distances.
 */
#include "Control/Picker/LineSpacingEdit.h"

#include "Control/Picker/Resources.h"
#include "JAx/Message.h"
#include "Ze/UnitUtil.h"

QVxLineSpacingEdit::QVxLineSpacingEdit() : QVxRealEditCtrlEx(KYxUnitComplex(), Number) {}

void QVxLineSpacingEdit::SetType(int type, bool isMetric)
{
    m_type = type;
    m_isMetric = isMetric;
    if (type == Multiple || type == Exact) {
        const bool isLength = type == Exact;
        KYxUnitDisplaySettings settings;
        settings.linearPrecision = isLength && !isMetric ? 3 : 2;
        SetFormatSettings(true, &settings, isLength ? KYxUnitSimple::ValueWithUnit : KYxUnitSimple::ValueOnly);
        const auto unit = isMetric ? ZExUnitUtil::Millimeter : ZExUnitUtil::Inch;
        SetExpectedUnit(isLength ? *ZExUnitUtil::GetTransientDefaultLengthUnit(unit) : KYxUnitComplex());
        SetEType(isLength ? Length : Number);
    }
    // The fixed types 0 to 2 empty the field, so no old number stays in it.
    const bool isTyped = type < Single || type > OneAndHalf;
    if (!isTyped)
        SetCommittedText({});
    Enable(isTyped);
}

bool QVxLineSpacingEdit::GetValue(double& value)
{
    return GetValueAsReal(value);
}

std::wstring QVxLineSpacingEdit::FindFault()
{
    if (m_type >= Single && m_type <= OneAndHalf)
        return {};
    // The value must lie above the limit; the limit itself is refused. For lengths in centimetres,
    // 0.001 is 0.01 mm and 0.00254 is 0.001 inch: one step of the last decimal shown. A factor is
    // held to the same limits.
    double value = 0;
    if (QVxRealEditCtrlEx::FindFault().empty() && ParseCurrentValue(value) && value > (m_isMetric ? 0.001 : 0.00254))
        return {};
    return JAxUtil::LoadJAxMessage(m_type == Multiple ? MSG_LINE_SPACING_FACTOR
                                   : m_isMetric       ? MSG_TEXT_SIZE_METRIC
                                                      : MSG_TEXT_SIZE_ENGLISH);
}
