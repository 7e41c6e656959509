/*
 * Holds a picker's characters in two lists, copies of the dialog's own in the grid and the common
 * ones, and numbers both as one sequence. A pick runs from Select, which settles the list, to
 * SetCurrentCharacter, which stores the character for the next time and then tells the target.
 * Both depend on m_isCurrentCommon naming the right list. The constructor fills the two lists
 * first, because the remembered character is looked up in them.
 */
#include "Control/Picker/CharacterTable.h"

#include "Control/Picker/Lists/Resources.h"
#include "JAx/Message.h"
#include "JAx/ProcessCreator.h"
#include "MFC/CmdTarget.h"
#include "MFC/ExtensionModule.h"
#include "Util/Symbols/Resources.h"
#include "Windows/System/Resource.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

#include <map>

QVxCharacterTable::QVxCharacterTable(const QVxCharInfo* offered, bool withoutCharacterMap)
    : m_hasCharacterMap(!withoutCharacterMap)
{
    if (offered) {
        m_target = offered->target;
        LayOut(*offered);
    }
    AddCommon();
    RecallCharacter();
}

void QVxCharacterTable::LayOut(const QVxCharInfo& offered)
{
    struct Group
    {
        std::vector<std::unique_ptr<QVxCharDesc>> characters;
        size_t placed = 0;

        // Rounds up: 7 characters in 5 rows take (7 + 4) / 5 = 2 columns.
        int Columns() const { return (Count() + kRows - 1) / kRows; }
        int Count() const { return static_cast<int>(characters.size()); }
        bool IsBlank(int row, int column) const
        {
            // With 7 characters the last column holds 7 - 5 = 2 of them, so its rows 2 to 4 are
            // blank.
            return column == Columns() - 1 && row >= Count() - kRows * (Columns() - 1);
        }
    };
    std::map<int, Group> groups;
    for (int i = 0; i < offered.Size(); ++i)
        if (const QVxCharDesc* character = offered.GetCharacter(i)) {
            auto copy = std::make_unique<QVxCharDesc>(*character);
            // The current character has to be the copy, not the dialog's object. Moving the
            // unique_ptr afterwards leaves the copy at its address, so this pointer stays good.
            if (character == offered.GetCurrentCharacter())
                m_grid.SetCurrentCharacter(copy.get());
            groups[character->group].characters.push_back(std::move(copy));
        }

    int columns = 0;
    // The running total less one: groups of 7 and 3 characters take 2 and 1 columns and end at
    // columns 1 and 2.
    for (const auto& [number, group] : groups)
        m_lastColumns.push_back((columns += group.Columns()) - 1);
    // Each row runs across all groups, as the cells are numbered, and `placed` remembers how far a
    // group has got. A group of 7 puts its characters 0 and 1 into row 0, but character 4 and a
    // blank into row 2.
    for (int row = 0; row < kRows && !groups.empty(); ++row)
        for (auto& [number, group] : groups)
            for (int column = 0; column < group.Columns(); ++column)
                m_grid.AddCharacter(group.IsBlank(row, column) ? nullptr : std::move(group.characters[group.placed++]));
}

void QVxCharacterTable::AddCommon()
{
    // Has to keep the order of ECommon, since GetCommon() takes those values as indexes.
    constexpr struct
    {
        UINT bitmapId;
        uint32_t tooltip;
        const wchar_t* character;
        int kind;
    } kCommon[CommonCount] = {
        {IDB_CHARACTER_MAP, MSG_CHARACTER_MAP, L"charMap", 0},
        {IDB_PICKER_DIAMETER, MSG_SYMBOL_DIAMETER, L"\u00D8", 2},
        {IDB_PICKER_DEGREE, MSG_SYMBOL_DEGREE, L"\u00B0", 1},
        {IDB_PICKER_PLUS_MINUS, MSG_SYMBOL_PLUS_MINUS, L"\u00B1", 8},
    };
    for (const auto& each : kCommon) {
        const HBITMAP bitmap = LoadBitmapW(AfxFindResourceHandle(each.bitmapId, RT_BITMAP), each.bitmapId);
        constexpr int kNoGroup = -1;
        auto character =
            std::make_unique<QVxCharDesc>(bitmap, JAxUtil::LoadJAxMessage(each.tooltip), each.character, kNoGroup);
        character->kind = each.kind;
        m_common.AddCharacter(std::move(character));
    }
}

// --- Characters ----------------------------------------------------------------------------------------------------

QVxCharDesc* QVxCharacterTable::GetCharacter(int index) const
{
    return index < CountCells() ? m_grid.GetCharacter(index) : GetCommon(index - CountCells());
}

int QVxCharacterTable::FindIndex(const QVxCharDesc* character) const
{
    for (int i = 0; character && i < GetCount(); ++i)
        if (GetCharacter(i) == character)
            return i;
    return 0;
}

bool QVxCharacterTable::EndsGroup(int column) const
{
    return column < CountColumns() - 1 && std::ranges::find(m_lastColumns, column) != m_lastColumns.end();
}

void QVxCharacterTable::SetCurrentFontID(int fontId)
{
    for (int i = 0; i < CommonCount; ++i)
        GetCommon(i)->fontId = fontId;
}

// The character goes into the list that m_isCurrentCommon names, so Select() sets that flag first.
void QVxCharacterTable::SetCurrentCharacter(QVxCharDesc* character, bool notify)
{
    (m_isCurrentCommon ? m_common : m_grid).SetCurrentCharacter(character);
    if (!notify || !m_target || !character)
        return;
    // Stored before the target is told, since nothing may follow that call.
    RememberCharacter(*character);
    Tell(character);
}

void QVxCharacterTable::Select(int index, bool notify)
{
    QVxCharDesc* const character = GetCharacter(index);
    // A blank cell leaves the list and the choice as they were.
    if (!character)
        return;
    m_isCurrentCommon = index >= CountCells();
    SetCurrentCharacter(character, notify);
}

void QVxCharacterTable::Tell(QVxCharDesc* character) const
{
    if (m_target && character)
        m_target->OnCmdMsg(ID_PICKED_CHARACTER, CN_RELAYED_EVENT, character, nullptr);
}

// Of the desktops, each of which has one.
void QVxCharacterTable::StartCharacterMap()
{
    constexpr const wchar_t* kPrograms[] = {L"gucharmap", L"kcharselect"};
    // The search stops at the first program that starts. The message appears when both have
    // failed, and names the first.
    if (std::ranges::none_of(kPrograms,
                             [](const wchar_t* each) { return JAxProcessCreator(each, 0).GetResult().IsOk(); }))
        JAx::SafeMessageBox(JAxUtil::LoadJAxMessageN(MSG_PROGRAM_NOT_STARTED, kPrograms[0]), {}, MB_ICONERROR);
}

// --- The character of the last time --------------------------------------------------------------------------------

// The preference holds the character's code, and this bit for a common one.
static constexpr uint32_t kCommonFlag = 0x10000;

void QVxCharacterTable::RememberCharacter(const QVxCharDesc& character) const
{
    ZOxPreferences* const preferences = KAxUtil::GetPreferences();
    // The degree sign is stored as 0x10000 | 0xB0 = 0x100B0 from the common list, and as 0xB0 from
    // the grid.
    if (preferences && !character.character().empty())
        preferences->GetUIPreferences()->SetSpecialCharacter((m_isCurrentCommon ? kCommonFlag : 0) |
                                                             uint16_t(character.character().front()));
}

void QVxCharacterTable::RecallCharacter()
{
    ZOxPreferences* const preferences = KAxUtil::GetPreferences();
    const uint32_t remembered = preferences ? preferences->GetUIPreferences()->GetSpecialCharacter() : 0;
    m_isCurrentCommon = remembered & kCommonFlag;
    QVxCharInfo& list = m_isCurrentCommon ? m_common : m_grid;
    // Comparing 16 bits leaves out the flag. Blank cells of the grid are null and are passed over.
    for (int i = 0; i < list.Size(); ++i)
        if (QVxCharDesc* character = list.GetCharacter(i);
            character && !character->character().empty() &&
            uint16_t(character->character().front()) == uint16_t(remembered)) {
            list.SetCurrentCharacter(character);
            return;
        }
    // Nothing was remembered, or it isn't offered here: the common degree sign becomes current,
    // even if the dialog had a choice of its own.
    m_isCurrentCommon = true;
    m_common.SetCurrentCharacter(GetCommon(Degree));
}
