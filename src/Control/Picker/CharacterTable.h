// The characters of a picker: a dialog's own in a grid, and a few that every picker offers.
//
// Each group of the dialog's characters takes whole columns of the grid; the last one ends with blank cells. Characters
// are numbered through: first the cells row by row, then the common ones.
#pragma once

#include "Ze/CharInfo.h"

// What the target hears when a character was picked, with the code CN_RELAYED_EVENT and the QVxCharDesc.
constexpr UINT ID_PICKED_CHARACTER = 34652;

class QVxCharacterTable
{
public:
    static constexpr int kRows = 5;
    enum ECommon // in their order
    {
        CharacterMap, // a program that shows all characters
        Diameter,
        Degree,
        PlusMinus,
        CommonCount,
    };

    // Copies the dialog's characters; there may be none.
    QVxCharacterTable(const QVxCharInfo* offered, bool withoutCharacterMap);

    int CountCells() const { return m_grid.Size(); }
    int CountColumns() const { return CountCells() / kRows; }
    int GetCount() const { return CountCells() + CommonCount; }
    QVxCharDesc* GetCharacter(int index) const; // null for a blank cell and outside the table
    QVxCharDesc* GetCommon(int which) const { return m_common.GetCharacter(which); }
    int FindIndex(const QVxCharDesc* character) const; // 0 when it isn't there
    bool EndsGroup(int column) const;                  // another group follows
    bool HasCharacterMap() const { return m_hasCharacterMap; }

    // Whether the one picked last is a common one. That one has no font of its own.
    bool IsCurrentCommon() const { return m_isCurrentCommon; }
    void SetCurrentCommon(bool isCommon) { m_isCurrentCommon = isCommon; }
    QVxCharDesc* GetCurrentCharacter() const { return CurrentList().GetCurrentCharacter(); }
    // `notify` also tells the target, and remembers the character for the next time.
    void SetCurrentCharacter(QVxCharDesc* character, bool notify);
    void Select(int index, bool notify); // and its list

    void SetCommandTarget(CCmdTarget* target) { m_target = target; }
    void SetCurrentFontID(int fontId); // of the text, which the common characters take
    // The last call of who picks: the target may close the dialog.
    void Tell(QVxCharDesc* character) const;

    static void StartCharacterMap();

private:
    const QVxCharInfo& CurrentList() const { return m_isCurrentCommon ? m_common : m_grid; }
    void LayOut(const QVxCharInfo& offered);
    void AddCommon();
    void RecallCharacter();
    void RememberCharacter(const QVxCharDesc& character) const;

    QVxCharInfo m_grid;
    QVxCharInfo m_common;
    std::vector<int> m_lastColumns; // of the groups
    CCmdTarget* m_target = nullptr;
    bool m_isCurrentCommon = true;
    bool m_hasCharacterMap;
};
