// A menu of characters in columns, one for each row of the table, with a common character at the top of each.
#pragma once

#include "Control/Picker/CharacterTable.h"
#include "MFC/Menu.h"
#include "MFC/Rect.h"

class QVxCharacterMenu : public CMenu
{
public:
    QVxCharacterMenu(const QVxCharInfo* offered, bool withoutCharacterMap) : m_table(offered, withoutCharacterMap) {}

    QVxCharacterTable& GetTable() { return m_table; }
    const QVxCharacterTable& GetTable() const { return m_table; }

    QVxCharDesc* GetCharacter(int index) const { return m_table.GetCharacter(index); }
    int GetCharactersCount() const { return m_table.GetCount(); }
    QVxCharDesc* GetCurrentCharacter() const { return m_table.GetCurrentCharacter(); }
    void SetCurrentCharacter(QVxCharDesc* character, bool notify) { m_table.SetCurrentCharacter(character, notify); }
    void SetCurrentCharacter(int index, bool notify) { m_table.Select(index, notify); }

    // Lets the user choose, and does what was chosen. False: nothing was. The target may have closed the owner.
    bool SelectCharacter(CWnd* owner, CPoint screen);

    void DrawItem(DRAWITEMSTRUCT* item) override;
    void MeasureItem(MEASUREITEMSTRUCT* item) override;

private:
    void Fill();
    void AddCharacter(int index, bool startsColumn);
    void AddSeparator(bool isVisible);

    QVxCharacterTable m_table;
};
