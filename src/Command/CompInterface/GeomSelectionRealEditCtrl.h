// A value edit that knows whether the user has typed its text, and whether that fits the dialog's other values.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"

class QVxGeomSelectionRealEditCtrl : public QVxRealEditCtrl
{
public:
    using QVxRealEditCtrl::QVxRealEditCtrl;

    bool IsTyped() const { return m_isTyped; }
    virtual void SetValueFromCode(const CString& text);

    void SetContradictsOthers(bool contradicts); // it is red then
    void CheckAgain() { OnChange(); }            // what is expected has changed

    using QVxRealEditCtrl::SetValue;
    void SetValue(double value) override;
    bool OnKeyDownMessage(MSG* message) override;

protected:
    void _OnTextBoxTextChanged() override;

private:
    bool m_isTyped = false;
    bool m_contradictsOthers = false;
};
