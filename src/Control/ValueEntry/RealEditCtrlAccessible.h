// A value edit as assistive programs see it: its text, and the button that opens its menu.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"
#include "QojUia/ControlAccessible.h"

class QVxRealEditCtrlAccessible : public UiaControlAccessible<QVxRealEditCtrl>
{
public:
    explicit QVxRealEditCtrlAccessible(const QVxRealEditCtrl& edit);
};

class QVxRealEditCtrlValueAccessible : public UiaAccessibleBase, public UiaAccessibleValueInterface
{
public:
    explicit QVxRealEditCtrlValueAccessible(QVxRealEditCtrlAccessible& edit);

    std::wstring GetText() const override;
    std::wstring GetValue() const override;
    void SetValue(const std::wstring& value) override;

private:
    QVxRealEditCtrlAccessible& m_edit;
};

class QVxRealEditCtrlInvokeAccessible : public UiaAccessibleBase, public UiaAccessibleInvokeInterface
{
public:
    explicit QVxRealEditCtrlInvokeAccessible(QVxRealEditCtrlAccessible& edit);

    void Invoke() override;

private:
    QVxRealEditCtrlAccessible& m_edit;
};
