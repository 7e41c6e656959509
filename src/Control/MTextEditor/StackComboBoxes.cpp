#include "Control/MTextEditor/StackComboBoxes.h"

#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/Resources.h"
#include "JAx/Message.h"

static constexpr int kTileSize = 16;

static void AddTiles(CMixedMediaBox& box, UINT id)
{
    CBitmap tiles;
    tiles.LoadBitmap(id);
    box.SetBitmapTileSize(kTileSize);
    box.AddBitmapTiles(tiles);
}

// --- Style ----------------------------------------------------------------------------------------------------------

void CStackStyleComboBox::PreSubclassWindow()
{
    struct Style
    {
        UINT name;
        wchar_t character;
    };
    static constexpr Style kStyles[] = {{MSG_STACK_NONE, L' '}, // in the order of the pictures
                                        {MSG_STACK_HORIZONTAL, L'/'},
                                        {MSG_STACK_DIAGONAL, L'#'},
                                        {MSG_STACK_TOLERANCE, L'^'},
                                        {MSG_STACK_DECIMAL, L'.'}};
    CMixedMediaBox::PreSubclassWindow();
    AddTiles(*this, IDB_STACK_STYLES);
    const std::wstring_view offered = m_mode == kNoneOrFractions ? L" /#" : m_mode == kLinearFormats ? L" /#." : L"/#^";
    for (int tile = 0; const Style& style : kStyles) {
        if (offered.find(style.character) != offered.npos)
            InsertEntry(-1, JAxUtil::LoadJAxMessage(style.name), tile, style.character);
        ++tile;
    }
}

wchar_t CStackStyleComboBox::GetStackStyle() const
{
    return wchar_t(GetEntryExtraData(GetSelectedEntry()));
}

void CStackStyleComboBox::SetStackStyle(wchar_t style)
{
    SelectEntry(std::max(0, FindEntryWithValue(style)));
}

static constexpr std::wstring_view kStackCharacters = L" /#^"; // from ZExDimStyle::eNotStacked on

void CStackStyleComboBox::GetLinearFormat(bool& isFractional, ZExDimStyle::eFractionStackStyle& style) const
{
    const size_t place = kStackCharacters.find(GetStackStyle());
    isFractional = place != kStackCharacters.npos;
    style = ZExDimStyle::eFractionStackStyle(ZExDimStyle::eNotStacked + (isFractional ? int(place) : 0));
}

void CStackStyleComboBox::SetLinearFormat(bool isFractional, ZExDimStyle::eFractionStackStyle style)
{
    const size_t place = size_t(style - ZExDimStyle::eNotStacked);
    SetStackStyle(!isFractional ? L'.' : place < kStackCharacters.size() ? kStackCharacters[place] : L'\0');
}

// --- Alignment ------------------------------------------------------------------------------------------------------

void CStackAlignComboBox::PreSubclassWindow()
{
    CMixedMediaBox::PreSubclassWindow();
    AddTiles(*this, IDB_STACK_ALIGNMENTS);
    const std::pair<UINT, VerticalAlignment> alignments[] = {
        {MSG_STACK_TOP, kStackAtTop}, {MSG_STACK_CENTER, kStackAtCenter}, {MSG_STACK_BOTTOM, kStackAtBottom}};
    for (const auto& [name, alignment] : alignments)
        InsertEntry(-1, JAxUtil::LoadJAxMessage(name), alignment, alignment);
}

void CStackAlignComboBox::SetStackAlignment(int alignment)
{
    if (const int entry = FindEntryWithValue(uint32_t(alignment)); entry >= 0)
        SelectEntry(entry);
}
