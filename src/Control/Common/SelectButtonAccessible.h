// A select button with a menu as assistive programs see it. While the user's actions are recorded, it tells which entry
// he has chosen.
#pragma once

#include "Control/Common/SelectButtonWithMenu.h"
#include "QojUia/ControlAccessible.h"

class QVxSelectButtonWithMenuAccessible : public UiaControlAccessible<QVxSelectButtonWithMenu>,
                                          public UiaAccessibleInvokeInterface
{
public:
    explicit QVxSelectButtonWithMenuAccessible(const QVxSelectButtonWithMenu& button);

    void Invoke() override;
    EControlType GetControlTypeId() const override { return ButtonControl; }

    // --- From the button
    void OnButtonClicked();
    void PostMenuItemSelected(int number); // from 1

    // The number of the entry is its value.
    class QVxMenuAccessible : public UiaAccessibleBase, public UiaAccessibleValueInterface
    {
    public:
        explicit QVxMenuAccessible(QVxSelectButtonWithMenuAccessible& button);

        void SetValue(const std::wstring& number) override;

    protected:
        std::wstring _GenerateAutomationId() const override { return m_button.GetAutomationId() + L"_Menu"; }

    private:
        QVxSelectButtonWithMenuAccessible& m_button;
    };

protected:
    std::wstring _GenerateAutomationId() const override;

private:
    QVxMenuAccessible* m_menu;
};
