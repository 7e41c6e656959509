/*
 * Measures, draws and stores a stacked fraction as one object in a line of text. The text, height,
 * font and alignment that the editor sets feed MakeFont and MakeLayout; GetSize, GetDescent and
 * Draw each compute the layout anew, so a setter has nothing to invalidate. Setters only store,
 * and Refresh passes the news on through onChange. Heights count downwards, so whatever stands
 * above the line of writing is negative.
 */
#include "QOBSrv/StackObject.h"

#include "QOBSrv/Parser.h"
#include "Windows/Text/Format.h"
#include "Windows/Text/TextLayout.h"

#include <algorithm>
#include <charconv>
#include <cmath>

static constexpr int kTwipsPerPixel = 15;
static constexpr int kSmallestHeight = 20, kLargestHeight = 32000; // twips, of what is read

static const TextObjectClass s_class(kStackObjectClass, [] { return std::make_shared<QOBxStackObject>(); });

// Pixels, from the line of writing down.
struct QOBxStackObject::Layout
{
    struct Part
    {
        std::wstring text;
        int left = 0;
        int baseline = 0;
    };
    Part upper, lower;
    int ascent = 0; // of the letters
    int top = 0, bottom = 0, width = 0;
    int lineWidth = 0; // 0: no line
    POINT lineStart, lineEnd;
};

LOGFONTW QOBxStackObject::MakeFont() const
{
    LOGFONTW font;
    // A negative height asks GDI for the size of the letters themselves, without the leading. 240
    // twips at 70 % give 240 * 70 / 1500 = 11 pixels. The minimum of 1 matters because a height of
    // 0 would select a default size.
    font.lfHeight = -std::max(1, m_height * m_font.SizePercent() / (100 * kTwipsPerPixel));
    font.lfWeight = m_font.flags & SpecialCharFont::kBold ? FW_BOLD : FW_NORMAL;
    font.lfItalic = !!(m_font.flags & SpecialCharFont::kItalic);
    font.lfUnderline = !!(m_font.flags & SpecialCharFont::kUnderline);
    font.lfStrikeOut = !!(m_font.flags & SpecialCharFont::kStrikethrough);
    // The cast keeps the low byte of the flags, which is the character set.
    font.lfCharSet = m_font.flags & SpecialCharFont::kNoCharSet ? uint8_t(DEFAULT_CHARSET) : uint8_t(m_font.flags);
    ::SetFaceName(font, m_font.face);
    return font;
}

QOBxStackObject::Layout QOBxStackObject::MakeLayout() const
{
    const LOGFONTW font = MakeFont();
    const TEXTMETRICW metrics = MeasureFont(font);
    const auto widthOf = [&](const std::wstring& text) { return text.empty() ? 0 : TextLayout(font, text).Size().cx; };
    const auto pixels = [](double value) { return int(std::lround(value)); };
    const double size = double(m_height) / kTwipsPerPixel; // of the text around
    // Turns the negative font height back into a positive size.
    const double partSize = -font.lfHeight;
    static constexpr double kDigitHeight = 0.73; // of the size of letters, as is the next
    static constexpr double kMiddle = 0.36;      // of a digit, above the line of writing

    Layout layout;
    layout.ascent = metrics.tmAscent;
    const size_t separator = QOBxUtil::FindStackSeparator(m_text);
    layout.upper.text = m_text.substr(0, separator);
    // Without a separator the upper part already holds the whole text, which is laid out as one
    // plain line in the letters of the parts.
    if (separator == m_text.npos) {
        layout.width = widthOf(m_text);
        layout.top = -metrics.tmAscent;
        layout.bottom = metrics.tmDescent;
        return layout;
    }
    layout.lower.text = m_text.substr(separator + 1);
    const int upperWidth = widthOf(layout.upper.text), lowerWidth = widthOf(layout.lower.text);
    if (m_text[separator] != L'^')
        layout.lineWidth = std::max(1, pixels(partSize / 14));

    if (m_text[separator] == L'#') {
        // The upper number rises until its digits end level with those of the text around, while
        // the lower one stays on the line of writing. With size 16 and parts of 11, the upper
        // baseline is -4 and the line climbs 12 pixels over a slant of 6.
        const int slant = pixels(0.4 * size);
        layout.upper.baseline = -pixels(kDigitHeight * (size - partSize));
        layout.lower.left = upperWidth + slant;
        layout.width = layout.lower.left + lowerWidth;
        layout.lineStart = {upperWidth, 0};
        layout.lineEnd = {upperWidth + slant, -pixels(kDigitHeight * size)};
    } else {
        const int gap = std::max(1, pixels(partSize / 8));
        // The parts are first placed around the middle of a digit. With size 16 and parts of 11
        // the middle is -6, the line and the gap are 1 each, the upper baseline is -7 and the
        // lower one -6 + 1 + 1 + 8 = 4.
        const int middle = -pixels(kMiddle * size), half = layout.lineWidth / 2;
        layout.width = std::max(upperWidth, lowerWidth) + 2;
        layout.upper.left = (layout.width - upperWidth) / 2;
        layout.upper.baseline = middle - half - gap;
        layout.lower.left = (layout.width - lowerWidth) / 2;
        layout.lower.baseline = middle + layout.lineWidth - half + gap + pixels(kDigitHeight * partSize);
        // Bottom puts the lower number on the line of writing, top brings the upper digits level
        // with the tops of those around, and any other value keeps the fraction centred. In the
        // example above the shifts are -4 and 3.
        const int shift = m_alignment == 0   ? -layout.lower.baseline
                          : m_alignment == 2 ? pixels(kDigitHeight * (partSize - size)) - layout.upper.baseline
                                             : 0;
        layout.upper.baseline += shift;
        layout.lower.baseline += shift;
        layout.lineStart = {0, middle + shift};
        layout.lineEnd = {layout.width, middle + shift};
    }
    layout.top = std::min(layout.upper.baseline, layout.lower.baseline) - metrics.tmAscent;
    layout.bottom = std::max(layout.upper.baseline, layout.lower.baseline) + metrics.tmDescent;
    return layout;
}

SIZE QOBxStackObject::GetSize() const
{
    const Layout layout = MakeLayout();
    // An empty text still gets a width of one pixel.
    return {std::max(1, layout.width), layout.bottom - layout.top};
}

int QOBxStackObject::GetDescent() const
{
    return MakeLayout().bottom;
}

void QOBxStackObject::Draw(HDC dc, const RECT& place, bool isSelected)
{
    const Layout layout = MakeLayout();
    // layout.top is negative or zero in the usual case, so subtracting it leads from the upper
    // edge of the place down to the line of writing.
    const int x = place.left, y = place.top - layout.top;
    const int saved = SaveDC(dc);
    // A selected fraction keeps the text colour already set in the device context, as does one
    // with the colour of the text around.
    if (m_color != kColorOfText && !isSelected)
        SetTextColor(dc, m_color);
    SetBkMode(dc, TRANSPARENT);
    const HFONT font = CreateFontIndirectW(MakeFont());
    // Must follow SetTextColor, since the pen takes its colour from the device context.
    const HPEN pen = CreatePen(PS_SOLID, layout.lineWidth, GetTextColor(dc));
    SelectObject(dc, font);
    for (const Layout::Part* part : {&layout.upper, &layout.lower})
        TextOutW(dc, x + part->left, y + part->baseline - layout.ascent, part->text);
    if (layout.lineWidth) {
        SelectObject(dc, pen);
        MoveToEx(dc, x + layout.lineStart.x, y + layout.lineStart.y);
        LineTo(dc, x + layout.lineEnd.x, y + layout.lineEnd.y);
    }
    // Deselects the font and the pen, which GDI requires before they are deleted.
    RestoreDC(dc, saved);
    DeleteObject(font);
    DeleteObject(pen);
}

void QOBxStackObject::Refresh()
{
    if (onChange)
        onChange();
}

// --- Storage: a line for each number and for the face, then the text ------------------------------------------------

std::string QOBxStackObject::Save() const
{
    // Load reads the lines in this same order. The text comes last because it takes all that
    // remains, so it may contain line breaks itself.
    return std::to_string(m_height) + '\n' + std::to_string(m_color) + '\n' + std::to_string(m_font.flags) + '\n' +
           ToUtf8(m_font.face) + '\n' + ToUtf8(m_text);
}

bool QOBxStackObject::Load(std::string_view data)
{
    const auto takeLine = [&] {
        const std::string_view line = data.substr(0, data.find('\n'));
        // The last line may have no line break after it; the minimum then keeps remove_prefix
        // within the data.
        data.remove_prefix(std::min(data.size(), line.size() + 1));
        return line;
    };
    const auto takeNumber = [&](auto& number) {
        const std::string_view line = takeLine();
        // An empty line or a number too large for its type fails.
        return std::from_chars(line.data(), line.data() + line.size(), number).ec == std::errc();
    };
    // The numbers go into locals first, so that a failed read leaves the object as it was.
    int height = 0;
    COLORREF color = 0;
    SpecialCharFont font;
    if (!takeNumber(height) || !takeNumber(color) || !takeNumber(font.flags))
        return false;
    font.face = FromUtf8(takeLine());
    m_height = std::clamp(height, kSmallestHeight, kLargestHeight);
    m_color = color;
    m_font = font;
    m_text = FromUtf8(data);
    return true;
}
