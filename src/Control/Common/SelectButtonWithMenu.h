// A select button with a menu in its right third. Its entries show what they would pick while they are highlighted.
#pragma once

#include "Control/Common/SelectButton.h"
#include "MFC/Static.h"

class QVxSelectButtonWithMenu : public QVxSelectButton
{
    DECLARE_MESSAGE_MAP()

public:
    class MenuCallback
    {
    public:
        virtual ~MenuCallback() = default;
        virtual void Run() = 0;
        virtual void ClearPreview() = 0;
        virtual void Preview() = 0;
        virtual std::wstring GetText() const = 0;
    };

    QVxSelectButtonWithMenu();
    explicit QVxSelectButtonWithMenu(UINT bitmapId) : QVxSelectButton(bitmapId) {}

    void AddMenuItem(std::shared_ptr<MenuCallback> item) { m_items.push_back(std::move(item)); }
    void ClearMenuItems() { m_items.clear(); }
    void SetMenuEnabled(bool isEnabled);
    virtual void ActivatePopupMenu(); // picking starts, if it hasn't yet
    void RunMenuItem(int number);     // the same, from 1; nothing for others
    HWND GetMenuButton() const { return m_menuButton.m_hWnd; }
    virtual CRect CalcMenuButtonRect(int width, int height) const;

    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void OnMenuSelect(UINT item, UINT flags, HMENU menu);
    void OnDestroy();
    void OnEnable(BOOL enable);
    void OnSize(UINT type, int width, int height);
    UINT OnGetDlgCode();
    void OnKeyDown(UINT key, UINT repeats, UINT flags);

protected:
    void PreSubclassWindow() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    void UpdateMenuButtonEnabledState();
    BOOL OnClicked();
    bool StartPicking(); // false: the window has gone

    QojButton m_menuButton;
    CStatic m_cover; // over the menu button while there is no menu
    std::vector<std::shared_ptr<MenuCallback>> m_items;
    bool m_isMenuEnabled = true;
};
