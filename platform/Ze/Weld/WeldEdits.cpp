#include "Ze/Weld/WeldEdits.h"

#include "Ze/Weld/SymbolDesc.h"

namespace ZExWeldEdits {

ZExCWeld Player::GetWeld(bool isArrowSide, bool isFirst) const
{
    return isArrowSide ? m_line.weldOnArrowSide(isFirst) : m_line.weldOnOtherSide(isFirst);
}

void Player::SetWeld(bool isArrowSide, bool isFirst, uint32_t type, int group)
{
    const auto set = [&](bool first, const std::optional<ZExWeldData>& weld) {
        isArrowSide ? m_line.setWeldOnArrowSide(weld, first) : m_line.setWeldOnOtherSide(weld, first);
    };
    if (type == 0)
        set(isFirst, std::nullopt);
    else {
        if (!GetWeld(isArrowSide, isFirst))
            set(isFirst, ZExWeldData());
        GetWeld(isArrowSide, isFirst).setWeldType(type, group);
        const ZExCWeldService* const service = ZExWeldSrvUtils::GetService(type, group);
        if (isFirst && service && !service->AdmitsSecondWeld(m_state->GetStandard()))
            set(false, std::nullopt);
    }
    Check();
}

void Player::Check()
{
    ZExWeldSymbolHelper::checkVisibility(m_line);
    if (!ZExWeldSymbolHelper::allowedIdentLine(m_line))
        ZExWeldStyleWrapper(m_state).SetIdentLineType(0);
}

void Player::Play(const KUxObjectEditRecord& record)
{
    if (!m_state)
        return;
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
        SetWeld(key == kArrowWeld, true, uint32_t(number), int(record.GetNumber(kGroup)));
    else if (key == kArrowFillet || key == kOtherFillet) {
        const bool isArrowSide = key == kArrowFillet, isThere = bool(GetWeld(isArrowSide, false));
        SetWeld(isArrowSide, false, isThere ? 0 : uint32_t(number), int(record.GetNumber(kGroup)));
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
        m_state->addSubWelding();
}

} // namespace ZExWeldEdits
