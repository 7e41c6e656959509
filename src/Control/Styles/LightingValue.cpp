/*
 * Keeps a number in step between a slider, a text field and a spin control. The value itself is
 * m_value: Show puts it into the controls, while OnScroll, OnEdit and OnStep take a change from
 * one control and pass it on to the others. Initialize needs the controls that Exchange has
 * attached.
 */
#include "Control/Styles/LightingValue.h"

#include "JAx/ScopedFlag.h"
#include "MFC/Dialog.h"
#include "MFC/ToolTipCtrl.h"

#include <cmath>

namespace {
constexpr double kRounding = 1e-4;
}

int QVxTruncate(double value)
{
    // The small push goes away from zero, so both signs behave alike: 28.99999 gives 29 and
    // -28.99999 gives -29, but 28.5 still gives 28.
    return static_cast<int>(value + std::copysign(kRounding, value));
}

double QVxToPercent(float part)
{
    const double percent = part * 100.0, whole = std::round(percent);
    // Only values next to a whole number are rounded: 28.9999992 becomes 29, while 12.5 stays.
    return std::abs(percent - whole) < kRounding ? whole : percent;
}

static double ValueAt(int position)
{
    return position;
}

const QVxLightingValue::Scale QVxLightingValue::kPercent{0, 100, 10, ValueAt, QVxTruncate, L"%.0f"};
const QVxLightingValue::Scale QVxLightingValue::kDegrees{-180, 180, 36, ValueAt, QVxTruncate, L"%.3f"};

QVxLightingValue::QVxLightingValue(UINT slider, const Scale& scale, std::optional<Field> field)
    : m_sliderId(slider), m_scale(scale), m_field(field)
{
}

void QVxLightingValue::Exchange(CDataExchange& exchange)
{
    DDX_Control(&exchange, static_cast<int>(m_sliderId), m_slider);
    if (!m_field)
        return;
    DDX_RealEditCtrl(&exchange, static_cast<int>(m_field->edit), m_edit, m_field->group, m_field->name);
    DDX_Control(&exchange, static_cast<int>(m_field->spin), m_spin);
}

void QVxLightingValue::Initialize(CToolTipCtrl& toolTip)
{
    m_slider.SetRange(m_scale.first, m_scale.last);
    m_slider.SetTicFreq(m_scale.ticks);
    toolTip.AddTool(&m_slider); // asks for the text
    if (m_field) {
        m_edit.SetLowerRange(m_field->lowest, true);
        m_edit.SetUpperRange(m_field->highest, true);
        m_edit.SetFormatSettings(true, nullptr, KYxUnitSimple::ValueOnly);
        m_spin.SetRange(QVxTruncate(m_field->lowest), QVxTruncate(m_field->highest));
    }
    // A value that was given before there were controls appears now.
    Show(m_value);
}

void QVxLightingValue::Show(double value)
{
    m_value = value;
    if (!m_slider.m_hWnd)
        return;
    m_slider.SetPos(m_scale.positionOf(value));
    ShowInEdit();
}

void QVxLightingValue::ShowInEdit()
{
    if (!m_field)
        return;
    // Setting the text can raise the same message as typing. The flag makes OnEdit ignore it.
    const JAxScopedFlag showing(m_isShowing);
    m_edit.SetValue(m_value);
    m_spin.SetPos(QVxTruncate(m_value));
}

bool QVxLightingValue::OnScroll(const CWnd* bar)
{
    if (!IsSlider(bar))
        return false;
    m_value = m_scale.valueAt(m_slider.GetPos());
    ShowInEdit();
    return true;
}

bool QVxLightingValue::OnEdit(UINT id)
{
    double value = 0;
    // A text that can't be read as a number leaves the value and the slider alone. A readable one
    // isn't written back, as that would disturb the typing.
    if (!m_field || id != m_field->edit || m_isShowing || !m_edit.GetValueAsReal(value))
        return false;
    m_value = value;
    m_slider.SetPos(m_scale.positionOf(value));
    m_spin.SetPos(QVxTruncate(value));
    return true;
}

bool QVxLightingValue::OnStep(UINT id, NMUPDOWN& step)
{
    if (!m_field || id != m_field->spin)
        return false;
    // With a change of zero the spin control adds no step of its own; the value moves by the step
    // of the field.
    const int direction = std::exchange(step.iDelta, 0);
    const double limit = direction > 0 ? m_field->highest : m_field->lowestStep;
    // A typed value may lie below lowestStep. With 0.5 typed and a lowestStep of 1, a step down
    // would be clamped to 1 and so go up; this test stops it.
    const bool isAtLimit = direction > 0 ? m_value >= limit : m_value <= limit;
    if (!isAtLimit)
        Show(std::clamp(m_value + direction * m_field->step, m_field->lowestStep, m_field->highest));
    step.iPos = QVxTruncate(m_value);
    return !isAtLimit;
}
