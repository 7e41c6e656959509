// A select button with a menu as assistive programs see it. While the user's actions are recorded, it tells which entry
// he has chosen.
#pragma once

#include "Control/Common/SelectButtonWithMenu.h"
#include "QojUia/ControlAccessible.h"

class QVxSelectMenuButtonAccessible;

class QVxSelectButtonWithMenuAccessible : public UiaControlAccessible<QVxSelectButtonWithMenu>,
                                          public UiaAccessibleInvokeInterface
{
public:
    explicit QVxSelectButtonWithMenuAccessible(const QVxSelectButtonWithMenu& button);

    void Invoke() override;
    EControlType GetControlTypeId() const override { return ButtonControl; }

    // --- From the button
    void OnButtonClicked();
    void PostMenuItemSelected(int number); // from 1; 0: none
    void SwallowNextClick() { m_swallowsClick = true; }
    QVxSelectMenuButtonAccessible& GetMenuButton() { return *m_menuButton; }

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
    QVxSelectMenuButtonAccessible* m_menuButton;
    bool m_swallowsClick = false;
};

// The part of the button that opens the menu.
class QVxSelectMenuButtonAccessible : public UiaAccessibleBase, public UiaAccessibleInvokeInterface
{
public:
    QVxSelectMenuButtonAccessible(HWND window, QVxSelectButtonWithMenuAccessible& button);

    HWND GetHwnd() const override { return m_window; }
    void Invoke() override;

    void PostMenuInvokeEvent(bool clicksButton); // that click isn't the user's

protected:
    std::wstring _GenerateAutomationId() const override;

private:
    HWND m_window;
    QVxSelectButtonWithMenuAccessible& m_button;
};
