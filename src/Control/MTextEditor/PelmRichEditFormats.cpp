// Formats of the selection in the text control, and the numbering of its paragraphs.
#include "Control/MTextEditor/PelmRichEdit.h"
#include "QOBSrv/Parser.h"

// --- What they are --------------------------------------------------------------------------------------------------

int CPelmRichEdit::IsSelectionSubscripted(int offset) const
{
    const int is = SelectionCharFormat().yOffset;
    // With -1, lowered text of whatever distance counts; another offset must equal yOffset with
    // its sign, so -60 finds text lowered by 60 twips.
    return offset == -1 ? is < 0 : is == offset;
}

int CPelmRichEdit::IsSelectionSuperscripted(int offset) const
{
    const int is = SelectionCharFormat().yOffset;
    return offset == -1 ? is > 0 : is == offset;
}

COLORREF CPelmRichEdit::GetSelectionColor() const
{
    constexpr COLORREF kSeveral = 0xFFFFFFFF;
    const CHARFORMAT2W format = SelectionCharFormat();
    // The mask lacks a bit when the selected characters differ in that attribute, and the value
    // beside it then means nothing.
    if (!(format.dwMask & CFM_COLOR))
        return kSeveral;
    return format.dwEffects & CFE_AUTOCOLOR ? kAutomaticColor : format.crTextColor;
}

CString CPelmRichEdit::GetSelectionFont() const
{
    const CHARFORMAT2W format = SelectionCharFormat();
    return format.dwMask & CFM_FACE ? CString(GetFaceName(format)) : CString();
}

int CPelmRichEdit::GetSelectionTwipSize() const
{
    const CHARFORMAT2W format = SelectionCharFormat();
    return format.dwMask & CFM_SIZE ? format.yHeight : -1;
}

int CPelmRichEdit::GetSelectionPointSize() const
{
    const int twips = GetSelectionTwipSize();
    // A point has 20 twips and halves are dropped, so 210 twips give 10. Testing for -1 first
    // matters, as -1 / 20 would be 0.
    return twips < 0 ? -1 : twips / 20;
}

DWORD CPelmRichEdit::GetSelectionCharFormatPelm(CHARFORMAT2W& format) const
{
    format.dwMask = GetSelectionCharFormat(format);
    return format.dwMask;
}

// --- Changes --------------------------------------------------------------------------------------------------------

void CPelmRichEdit::SetSelectionCharFormatPelm(const CHARFORMAT2W& format)
{
    const RichEditBusy busy(*this);
    SetSelectionCharFormat(format);
    ReformatSpecialCharObjects(1); // stacks look like the text around them
}

void CPelmRichEdit::SetSelectionEffect(uint32_t effect, int on)
{
    CHARFORMAT2W format;
    // Bits outside the mask stay as they are. A masked bit that is missing in dwEffects is
    // switched off.
    format.dwMask = effect;
    format.dwEffects = on ? effect : 0;
    SetSelectionCharFormat(format);
    ReformatSpecialCharObjects(1);
}

void CPelmRichEdit::SetSelectionColor(COLORREF color)
{
    CHARFORMAT2W format;
    format.dwMask = CFM_COLOR;
    // Automatic color is an effect, not a color value; CFM_COLOR makes the control read both.
    if (color == kAutomaticColor)
        format.dwEffects = CFE_AUTOCOLOR;
    else
        format.crTextColor = color;
    SetSelectionCharFormatPelm(format);
}

void CPelmRichEdit::SetSelectionFont(const CString& face, BYTE charset, BYTE pitchAndFamily)
{
    CHARFORMAT2W format;
    format.dwMask = CFM_FACE | CFM_CHARSET;
    SetFaceName(format, face);
    format.bCharSet = charset;
    format.bPitchAndFamily = pitchAndFamily;
    SetSelectionCharFormatPelm(format);
}

void CPelmRichEdit::SetSelectionTwipSize(int height)
{
    CHARFORMAT2W format;
    format.dwMask = CFM_SIZE;
    format.yHeight = height;
    SetSelectionCharFormatPelm(format);
}

void CPelmRichEdit::SetSelectionNormal(int restoreSize)
{
    CHARFORMAT2W format = SelectionCharFormat();
    format.dwMask = CFM_OFFSET;
    if (restoreSize && format.yOffset != 0) {
        format.dwMask |= CFM_SIZE;
        // Undoes the 70 percent of ShiftSelection: 200 twips became 140, and 140 * 100 / 70 is 200
        // again. The test above needs the old yOffset, so that is cleared afterwards.
        format.yHeight = format.yHeight * 100 / 70;
    }
    format.yOffset = 0;
    SetSelectionCharFormatPelm(format);
}

void CPelmRichEdit::SetSelectionSuperscript(int height, int offset)
{
    if (!IsSelectionSuperscripted())
        ShiftSelection(height, offset, 1);
}

void CPelmRichEdit::SetSelectionSubscript(int height, int offset)
{
    if (!IsSelectionSubscripted())
        ShiftSelection(height, offset, -1);
}

void CPelmRichEdit::ShiftSelection(int height, int offset, int direction)
{
    CHARFORMAT2W format = SelectionCharFormat();
    const int before = format.yHeight;
    // Plain text of 200 twips shrinks to 140 and moves up by 200 - 140 = 60 or down by 200 * 30 /
    // 100 = 60. Text that is shifted already keeps its height and distance and changes just the
    // side: -60 becomes 60.
    if (height == 0)
        height = format.yOffset == 0 ? before * 70 / 100 : before;
    if (offset == 0 && format.yOffset != 0)
        offset = std::abs(format.yOffset);
    else if (offset == 0)
        offset = direction > 0 ? before - height : before * 30 / 100;
    format.dwMask = CFM_SIZE | CFM_OFFSET;
    format.yHeight = height;
    format.yOffset = direction * offset;
    SetSelectionCharFormatPelm(format);
}

// --- Numbering ------------------------------------------------------------------------------------------------------

DWORD CPelmRichEdit::GetNumberingParaFormat(PARAFORMAT2& format) const
{
    // wNumbering and its companions may be read just where the returned mask has their bit; 0
    // means that nothing about the numbering is common to the paragraphs.
    format.dwMask = GetParaFormat(format) & (PFM_NUMBERING | PFM_NUMBERINGSTYLE | PFM_NUMBERINGSTART);
    return format.dwMask;
}

void CPelmRichEdit::SetNumberingFromRichType(uint16_t type, bool force)
{
    constexpr int kNumberWidth = 480; // twips
    PARAFORMAT2 format;
    // The left side of && fills format before wNumbering is read. Asking for the numbering that is
    // there takes it away, unless force is set.
    const bool isSame = GetNumberingParaFormat(format) & PFM_NUMBERING && format.wNumbering == type;
    if (isSame && !force)
        type = PFN_NONE;
    format.dwMask = PFM_NUMBERING | PFM_OFFSET;
    format.wNumbering = type;
    // The lines after the first hang 480 twips to the right of the number; without numbering this
    // indent goes, too.
    format.dxOffset = type == PFN_NONE ? 0 : kNumberWidth;
    if (type != PFN_NONE) {
        format.dwMask |= PFM_NUMBERINGSTART | PFM_NUMBERINGSTYLE | PFM_STARTINDENT;
        format.wNumberingStart = 1;
        format.wNumberingStyle = PFNS_PERIOD;
        format.dxStartIndent = 0;
    }
    SetParaFormat(format);
}

void CPelmRichEdit::SetNumberingFromDataType(int type, bool force)
{
    // The range is checked before the value is narrowed, or 65538 would turn into 2, a valid type.
    SetNumberingFromRichType(type < PFN_BULLET || type > PFN_UCROMAN ? uint16_t(PFN_NONE) : uint16_t(type), force);
}

// The counter lives between calls, so paragraphs must be asked for in order, with reset at the
// first. Three of one list that starts at 3 get 3, 4 and 5. A paragraph of another type or start
// begins anew, and so does a list that goes on after a paragraph without numbering.
uint16_t CPelmRichEdit::GetNumberingString(CString& text, bool reset)
{
    text.Empty();
    if (reset)
        m_lastNumberingType = PFN_NONE;
    PARAFORMAT2 format;
    const bool isUniform = GetNumberingParaFormat(format) & PFM_NUMBERING;
    const int type = isUniform ? format.wNumbering : int(PFN_NONE);
    const int start = std::max<int>(format.wNumberingStart, 1);
    const bool isSameList = type == m_lastNumberingType && start == m_lastNumberingStart;
    m_numberingCounter = isSameList ? m_numberingCounter + 1 : start;
    m_lastNumberingType = type;
    m_lastNumberingStart = start;
    if (type != PFN_NONE)
        text = QOBxParser::BuildNumberingControlString(type, m_numberingCounter);
    return uint16_t(type);
}
