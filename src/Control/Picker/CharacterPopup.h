// A button that sends its character again, and opens a menu to pick another from its right part.
#pragma once

#include "Control/Picker/CharacterMenu.h"
#include "Control/Picker/CharacterTip.h"
#include "MFC/Button.h"
#include "Pravik/SelectableInterface.h"

class QVxCharacterPopup : public CButton, public JEVxSelectableInterface
{
    DECLARE_DYNAMIC(QVxCharacterPopup)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCharacterPopup(const QVxCharInfo* offered, bool withoutCharacterMap = false)
        : m_menu(offered, withoutCharacterMap)
    {
    }

    QVxCharacterMenu& GetMenu() { return m_menu; }
    void SetCommandTarget(CCmdTarget* target) { m_menu.GetTable().SetCommandTarget(target); }
    void SetCurrentFontID(int fontId) { m_menu.GetTable().SetCurrentFontID(fontId); }

    bool IsPointInDropDown(CPoint point, CRect& dropDown) const; // fills in where that part is

    void DrawItem(DRAWITEMSTRUCT* draw) override;

    // --- JEVxSelectableInterface
    bool SetSelected(int index) override;
    int GetSelected() const override { return m_menu.GetTable().FindIndex(m_menu.GetCurrentCharacter()); }
    int NumberOfSelections() const override { return m_menu.GetCharactersCount(); }
    CString GetUniqueIdOfSelected(int index) const override; // "null" when there is none

    void OnMouseMove(UINT keys, CPoint point);
    void OnMouseLeave();
    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonUp(UINT keys, CPoint point);
    void OnMenuSelect(UINT item, UINT flags, HMENU menu);

protected:
    void PreSubclassWindow() override;

private:
    void Press(bool isDown);
    void DrawDropDown(CDC* dc, const CRect& place, UINT state) const;
    void DrawBorder(CDC* dc, CRect place, UINT state) const;

    QVxCharacterMenu m_menu;
    bool m_isHot = false; // the mouse is over the right part
    CharacterTip m_tip;
};
