/*
 * Replays the records of a weld dialog, in their order, on the state of a weld symbol. Play hands
 * them one by one to a Player, which remembers the current line of the symbol and the weld and
 * place that the next typed value belongs to. So the order matters: a record that picks a line, a
 * weld or a place acts on those behind it until another one picks anew. Choosing or removing a
 * weld ends in Check, which looks at what the line may show.
 */
#include "Ze/Weld/WeldEdits.h"

#include "Ze/Weld/SymbolDesc.h"
#include "Ze/Weld/WeldCatalog.h"

namespace {
// Where the records have got to.
class Player
{
public:
    explicit Player(const TQuRef<ZExWeldState>& state) : m_state(state) { GoTo(0); }

    void Play(const KUxObjectEditRecord& record);

private:
    void GoTo(int line)
    {
        m_line = m_state->subWelding(line);
        Check();
    }
    // An identification line that the current line doesn't allow is switched off by writing type
    // 0. GoTo ends here as well, since another line may allow something else.
    void Check()
    {
        ZExWeldSymbolHelper::checkVisibility(m_line);
        if (!ZExWeldSymbolHelper::allowedIdentLine(m_line))
            ZExWeldStyleWrapper(m_state).SetIdentLineType(0);
    }
    ZExCWeld GetWeld(bool isArrowSide, bool isFirst) const
    {
        return isArrowSide ? m_line.weldOnArrowSide(isFirst) : m_line.weldOnOtherSide(isFirst);
    }
    void SetWeld(bool isArrowSide, bool isFirst, const std::optional<ZExWeldData>& weld)
    {
        isArrowSide ? m_line.setWeldOnArrowSide(weld, isFirst) : m_line.setWeldOnOtherSide(weld, isFirst);
    }
    void ChooseSymbol(bool isArrowSide, uint32_t type, int group);

    const TQuRef<ZExWeldState> m_state;
    ZExCSubWelding m_line;
    // The number of the record that picks it tells the side: 0 is the other side, anything else
    // the arrow side. It has to be picked before a value comes; without an index that value goes
    // to place 0.
    ZExCWeld m_valueOf; // whose value the next records name
    int m_valueIndex = 0;
};

// Type 0 takes the first weld of the side away. With another type an existing weld is kept and
// only retyped, while a missing one is created first, because the type needs a weld to be set on.
void Player::ChooseSymbol(bool isArrowSide, uint32_t type, int group)
{
    if (type == 0)
        SetWeld(isArrowSide, true, std::nullopt);
    else {
        if (!GetWeld(isArrowSide, true))
            SetWeld(isArrowSide, true, ZExWeldData());
        GetWeld(isArrowSide, true).setWeldType(type, group);
        const ZExCWeldService* const service = ZExWeldSrvUtils::GetService(type, group);
        // The second weld goes only if a service is found and refuses it under the symbol's
        // standard. For a type without a service it stays.
        if (service && !service->AdmitsSecondWeld(m_state->GetStandard()))
            SetWeld(isArrowSide, false, std::nullopt);
    }
    Check();
}

void Player::Play(const KUxObjectEditRecord& record)
{
    using namespace ZExWeldEdits;
    const std::wstring& key = record.key;
    const auto number = int(record.GetNumber());
    if (key == kPrimaryValues || key == kSecondaryValues)
        m_valueOf = GetWeld(number != 0, key == kPrimaryValues);
    else if (key == kValueIndex)
        m_valueIndex = number;
    else if (key == kValue)
        m_valueOf.SetValue(m_valueIndex, record.GetText());
    else if (key == kArrowPrefix || key == kOtherPrefix)
        GetWeld(key == kArrowPrefix, true).SetPrefix(record.GetText());
    else if (key == kArrowContour || key == kOtherContour)
        GetWeld(key == kArrowContour, true).setContourType(uint32_t(number));
    else if (key == kArrowSecondContour || key == kOtherSecondContour)
        GetWeld(key == kArrowSecondContour, false).setContourType(uint32_t(number));
    else if (key == kArrowWeld || key == kOtherWeld)
        ChooseSymbol(key == kArrowWeld, uint32_t(number), int(record.GetNumber(kGroup)));
    else if (key == kArrowFillet || key == kOtherFillet) {
        const bool isArrowSide = key == kArrowFillet;
        // A toggle: the record adds the second weld if there is none and removes it if there is
        // one, whatever type it names. Leaving one such record out would reverse the effect of the
        // next.
        if (GetWeld(isArrowSide, false))
            SetWeld(isArrowSide, false, std::nullopt);
        else {
            SetWeld(isArrowSide, false, ZExWeldData());
            GetWeld(isArrowSide, false).setWeldType(uint32_t(number), int(record.GetNumber(kGroup)));
        }
        Check();
    } else if (key == kIdentLine)
        ZExWeldStyleWrapper(m_state).SetIdentLineType(number);
    else if (key == kAssociation)
        m_line.setAssociationType(number);
    else if (key == kAllAround)
        m_line.setAreaDescType(uint32_t(number));
    else if (key == kFieldWeld)
        m_line.SetFieldWeldType(uint32_t(number));
    else if (key == kSwap)
        m_line.SetArrowSidePosition(m_line.GetArrowSidePosition() == 0 ? 1 : 0);
    else if (key == kNoteBox)
        m_line.setClosedTail(number != 0);
    else if (key == kNoteText)
        m_line.SetNotes(record.GetText());
    else if (key == kDeleteLine)
        m_state->removeSubWelding(number);
    else if (key == kLineIndex)
        GoTo(number);
    else if (key == kPreset)
        m_line.SetPresetInfo(record.GetText(), record.GetText(kPresetName));
    else if (key == kAddLine)
        GoTo(m_state->addSubWelding());
}
} // namespace

void ZExWeldEdits::Play(const TQuRef<ZExWeldState>& state, const KUxObjectEditRecords& records)
{
    Player player(state);
    for (const KUxObjectEditRecord& record : records)
        player.Play(record);
}
