// The button behind which the user picks objects: pressed while that goes on, with the number of what was picked.
#pragma once

#include "Pravik/Wnd.h"

// Its button has been pressed or released.
constexpr UINT JEVXN_SELECTBUTTON = 2233;
struct JEVxSelectButtonNotification
{
    NMHDR hdr;
    bool isPressed;
    bool byUser;
};

class JEVxButton : public JEVxWnd
{
public:
    using JEVxWnd::JEVxWnd;

    int GetCheck() const { return int(SendMessage(BM_GETCHECK)); }
    void SetCheck(int check) { SendMessage(BM_SETCHECK, check); }
};

class JEVxSelectButton : public JEVxButton
{
    DECLARE_MESSAGE_MAP()

public:
    static constexpr uint32_t kNoColor = 0xFFFFFFFF;

    using JEVxButton::JEVxButton;

    // The user releases the others of the panel by pressing one.
    void SetDownState(bool isDown) { ChangeDownState(isDown, false); }
    bool GetDownState() const { return GetCheck() != 0; }
    void SetFilledState(bool isFilled); // something is picked
    void UpdateButtonLabelCount(size_t count);
    uint32_t GetColorIndex() const { return m_color; } // of what is picked, in the user's preferences

    // Sets of filters by name. The user chooses one from the button's menu, or all of them.
    void AddFilter(const std::wstring& name); // once, however often it is added
    void RemoveFilter(const std::wstring& name) { std::erase(m_filters, name); }
    void RemoveAllFilters() { m_filters.clear(); }
    void ActivateFilter(const std::wstring& name);

    std::wstring GetDefaultPromptKey() const { return GetName(); }

    void OnContextMenu(CWnd* window, CPoint screen);

    // --- For other modules
    bool GetFilledState() const { return m_isFilled; }
    void SetColorIndex(uint32_t index) { m_color = index; }

protected:
    virtual void OnClear() {} // the user wants to start over
    virtual void OnActivateFilter(const std::wstring& /*name*/) {}
    virtual void OnActivateDefaultFilter() {} // all of them

    void PreSubclassWindow() override;

private:
    void OnClicked() { ChangeDownState(!GetDownState(), true); }
    void ReleaseOthers(const JEVxWndContainer& container);
    void ChangeDownState(bool isDown, bool byUser);
    void UpdateLabel();

    CString m_label;
    std::vector<std::wstring> m_filters;
    size_t m_count = 0;
    uint32_t m_color = kNoColor;
    bool m_isFilled = false;
};
