// A number of a lighting page: a slider, and often a text field and a spin control that show the same.
#pragma once

#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "MFC/SpinButtonCtrl.h"
#include "ZOUI/Controls/MonitorSlider.h"

int QVxTruncate(double value);   // 29 for what only rounding keeps below it
double QVxToPercent(float part); // 29 for 0.29, which is a little less inside
inline float QVxToPart(double percent)
{
    return static_cast<float>(percent / 100);
}

class QVxLightingValue
{
public:
    struct Scale // of the slider
    {
        int first, last, ticks;
        double (*valueAt)(int position);
        int (*positionOf)(double value);
        const wchar_t* tip; // shows the value while the cursor is over the slider
    };
    static const Scale kPercent; // 0 to 100
    static const Scale kDegrees; // -180 to 180

    struct Field
    {
        UINT edit, spin;
        const wchar_t *group, *name; // under which the values that were typed are remembered
        double lowest, highest;      // that can be typed
        double step = 1;
        double lowestStep = lowest; // the spin control goes no lower
    };

    QVxLightingValue(UINT slider, const Scale& scale, std::optional<Field> field = {});

    double Get() const { return m_value; }
    void Show(double value); // in all controls
    void Exchange(CDataExchange& exchange);
    void Initialize(CToolTipCtrl& toolTip); // once there are controls

    // What the page hears. They answer whether the user has changed the value.
    bool OnScroll(const CWnd* bar);
    bool OnEdit(UINT id);
    bool OnStep(UINT id, NMUPDOWN& step);

    bool IsSlider(const CWnd* window) const { return window == &m_slider; }
    CString GetTip() const { return FormatText(m_scale.tip, {m_value}); }

private:
    void ShowInEdit();

    UINT m_sliderId;
    Scale m_scale;
    std::optional<Field> m_field;
    double m_value = 0;
    bool m_isShowing = false; // the text changes, but not by the user

    ZOxMonitorSlider m_slider;
    QVxRealEditCtrlEx m_edit{KYxUnitComplex(), QVxRealEditCtrlBase::Number};
    CSpinButtonCtrl m_spin;
};
