// The edits of a weld symbol, as its dialog records them.
#pragma once

#include "KU/ObjectEditRecord.h"
#include "Ze/Weld/WeldState.h"

namespace ZExWeldEdits {

constexpr wchar_t kPrimaryValues[] = L"WeldPrimaryValuePositions", kSecondaryValues[] = L"WeldSecondaryValuePositions",
                  kValueIndex[] = L"WeldValueIndex", kValue[] = L"WeldValue", kArrowPrefix[] = L"WeldArrowPrefix",
                  kOtherPrefix[] = L"WeldOtherPrefix", kArrowContour[] = L"ArrowContourType",
                  kOtherContour[] = L"OtherContourType", kArrowSecondContour[] = L"ArrowSecContourType",
                  kOtherSecondContour[] = L"OtherSecContourType", kArrowWeld[] = L"AddPrimaryArrowWeld",
                  kOtherWeld[] = L"AddPrimaryOtherWeld", kArrowFillet[] = L"AddSecondaryArrowWeld",
                  kOtherFillet[] = L"AddSecondaryOtherWeld", kIdentLine[] = L"WeldIdentLineType",
                  kAssociation[] = L"WeldAssociationType", kAllAround[] = L"WeldAllAround", kFieldWeld[] = L"FieldWeld",
                  kSwap[] = L"WeldSwap", kNoteBox[] = L"NoteBox", kNoteText[] = L"NoteText",
                  kDeleteLine[] = L"DeleteSubweld", kLineIndex[] = L"SubWeldIndex", kPreset[] = L"AddSubweldPreset",
                  kAddLine[] = L"AddSubweld";                         // by whoever adds one for the dialog
constexpr wchar_t kGroup[] = L"group", kPresetName[] = L"presetName"; // attributes

// Makes the edits on a symbol, one after the other. The dialog does so with its copy, and the request later with the
// symbol of the model: so both come out alike.
class Player
{
public:
    explicit Player(const TQuRef<ZExWeldState>& state) : m_state(state) { GoTo(0); } // empty: nothing happens

    void Play(const KUxObjectEditRecord& record);
    std::wstring GetValue() const { return m_valueOf.GetValue(m_valueIndex); } // that the last edits name

private:
    void GoTo(int line) { m_line = m_state ? m_state->subWelding(line) : ZExCSubWelding(); }
    ZExCWeld GetWeld(bool isArrowSide, bool isFirst) const;
    void SetWeld(bool isArrowSide, bool isFirst, uint32_t type, int group); // 0: none
    void Check();                                                           // what the symbols no longer can have goes

    const TQuRef<ZExWeldState> m_state;
    ZExCSubWelding m_line;
    ZExCWeld m_valueOf; // whose value the next records name
    int m_valueIndex = 0;
};

} // namespace ZExWeldEdits
