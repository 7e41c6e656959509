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

// Makes of the symbol on which the dialog was opened what it showed at the end.
void Play(const TQuRef<ZExWeldState>& state, const KUxObjectEditRecords& records);

} // namespace ZExWeldEdits
