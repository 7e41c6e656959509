// A value edit that knows whether the user has typed its text.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"

class QVxGeomSelectionRealEditCtrl : public QVxRealEditCtrl
{
public:
    using QVxRealEditCtrl::QVxRealEditCtrl;

    bool IsTyped() const { return m_isTyped; }
    virtual void SetValueFromCode(const CString& text);

    using QVxRealEditCtrl::SetValue;
    void SetValue(double value) override;
    bool OnKeyDownMessage(MSG* message) override;

private:
    bool m_isTyped = false;
};
