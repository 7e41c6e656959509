// A vertical bar with a button for each character.
#pragma once

#include "Control/Picker/CharacterTable.h"
#include "Control/Picker/CharacterTip.h"
#include "MFC/ToolBar.h"

class QVxCharacterBar : public CToolBar
{
    DECLARE_DYNAMIC(QVxCharacterBar)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCharacterBar(const QVxCharInfo* offered, bool withoutCharacterMap = false)
        : m_table(offered, withoutCharacterMap)
    {
    }

    BOOL Create(CWnd* frame);

    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonUp(UINT keys, CPoint point);
    void OnMouseMove(UINT keys, CPoint point);
    void OnMouseLeave();

    // --- For other modules
    void SetCommandTarget(CCmdTarget* target) { m_table.SetCommandTarget(target); }
    void SetCurrentFontID(int fontId) { m_table.SetCurrentFontID(fontId); }

private:
    void AddCharacter(int index); // a blank cell leaves no gap
    void AddSeparator();
    int HitTest(CPoint point); // the button under the mouse, negative: none
    void ShowTip(int button);

    QVxCharacterTable m_table;
    std::vector<int> m_characters; // the index of each button's, -1 for separators
    CharacterTip m_tip;
    int m_hot = -1;
    bool m_isPressed = false;
};
