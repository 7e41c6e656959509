// The combo box: a field, with or without an edit, and a list that is always there or drops down.
#pragma once

#include "Windows/Controls/Control.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Controls/ListBox.h"

#include <optional>

class ComboBoxControl : public Control
{
public:
    explicit ComboBoxControl(HWND window);
    ~ComboBoxControl() override;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    // Has an item of an owner-drawn combo box measured, drawn, compared or forgotten: WM_MEASUREITEM, ...
    virtual LRESULT AskOwner(UINT message, LPARAM item) { return SendMessage(Listener(), message, Id(), item); }

    LRESULT SendList(UINT message, WPARAM wParam = 0, LPARAM lParam = 0) const;
    std::wstring ItemText(int index) const;

    DWORD m_style = 0;

private:
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    void OnFontChanged() override;
    std::optional<LRESULT> OnComboMessage(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT OnListCommand(int notification);
    LRESULT OnEditCommand(int notification);
    LRESULT OnOwnerDraw(UINT message, LPARAM lParam);

    DWORD Kind() const { return m_style & CBS_DROPDOWNLIST; }
    bool IsOwnerDrawn() const { return m_style & (CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE); }
    int Current() const;

    void Create(const CREATESTRUCT& creation);
    void Arrange();
    int ClosedHeight() const;
    RECT FieldRect() const; // inside the border, without the arrow
    RECT ArrowRect() const;
    RECT ListRect() const; // on the screen

    void DropDown();
    enum class Ending
    {
        Accepted, // by a key
        Clicked,  // an entry: a choice, even if it is the old one
        Left,     // for something else: what the keys have reached stays, what the mouse was over doesn't
        Cancelled,
    };
    void CloseUp(Ending ending); // the owner hears of the choice only now
    void ShowCurrentInField();
    void SetFieldText(const std::wstring& text);
    bool OnKey(UINT message, int key); // false: the key isn't the combo box's
    static LRESULT EditProcedure(HWND edit, UINT message, WPARAM wParam, LPARAM lParam);
    static LRESULT MouseHook(int code, WPARAM wParam, LPARAM lParam);

    HWND m_edit = nullptr;
    HWND m_list = nullptr;
    WNDPROC m_editProcedure = nullptr;
    int m_fieldHeight = 0;
    int m_openHeight = 0; // as the dialog wants it
    int m_openWidth = 0;  // 0: as wide as the combo box
    int m_minVisible = 30;
    bool m_isOpen = false;
    bool m_isExtended = false; // the Down key opens the list
    bool m_isFillingEdit = false;
    int m_before = -1;         // what was chosen when the list opened, as the owner knows
    int m_reached = -1;        // by keys since then
    std::wstring m_textBefore; // and what the field showed
    bool m_isTyped = false;    // since the list opened, after all that the keys have reached
    std::wstring m_cue;
};
