/*
 * Turns a document into paragraphs with places on the screen and answers where characters and
 * lines are. SetUp and OnChange keep the list of paragraphs in step with the text, while heights,
 * tops and line numbers are worked out by Place only when asked for. LayoutOf makes the layout of
 * a paragraph at first use and keeps it there, so const methods write to the paragraphs too.
 * Positions in a layout count from the start of its paragraph, those outside from the start of the
 * text. Rich text measures in twips, everything drawn in pixels.
 */
#include "Windows/Text/TextFlow.h"

#include "Windows/Controls/RichEditOle.h"
#include "Windows/Drawing/DeviceContext.h"

static constexpr int kTwipsPerPixel = 15;

static RECT Moved(const RECT& box, int x, int y)
{
    return {box.left + x, box.top + y, box.right + x, box.bottom + y};
}

// Converts a rich edit format to what a layout understands. Lengths go from twips to pixels: a
// yHeight of 200 gives an lfHeight of -13, negative because it is the height of the characters and
// not of the cell.
static TextStyle StyleOf(const CharStyle& style)
{
    TextStyle made;
    made.font.lfHeight = -style.yHeight / kTwipsPerPixel;
    // The bold effect wins over whatever weight the format carries.
    made.font.lfWeight = style.dwEffects & CFE_BOLD ? int(FW_BOLD) : style.wWeight;
    made.font.lfItalic = !!(style.dwEffects & CFE_ITALIC);
    made.font.lfUnderline = !!(style.dwEffects & (CFE_UNDERLINE | CFE_LINK));
    made.font.lfStrikeOut = !!(style.dwEffects & CFE_STRIKEOUT);
    std::ranges::copy(style.szFaceName, made.font.lfFaceName);
    // An automatic colour stays unset, so that the colour given at drawing applies.
    if (!(style.dwEffects & CFE_AUTOCOLOR))
        made.color = style.crTextColor;
    if (!(style.dwEffects & CFE_AUTOBACKCOLOR))
        made.background = style.crBackColor;
    made.rise = style.yOffset / kTwipsPerPixel;
    made.spacing = double(style.sSpacing) / kTwipsPerPixel;
    if (style.object) {
        made.object = style.object->GetSize();
        made.descent = style.object->flags & REO_BELOWBASELINE ? style.object->GetDescent() : 0;
    }
    // Hidden text becomes an object without a size and so takes no room. This has to come after
    // the object above, whose size it replaces.
    if (style.dwEffects & CFE_HIDDEN)
        made.object = SIZE();
    return made;
}

void TextFlow::SetUp(const TextFlowSetup& setup)
{
    m_setup = setup;
    m_setup.wraps &= setup.width > 0; // a control without a size would break behind every character
    const TEXTMETRICW metrics = MeasureFont(setup.font);
    m_lineHeight = metrics.tmHeight;
    m_tabWidth = 8 * metrics.tmAveCharWidth;
    // The end lies one behind the length, so that an empty text still gets a paragraph: the loop
    // in Split runs once for 0 < 1.
    m_paragraphs = Split(0, m_document.Length() + 1);
    m_placed = 0;
}

// --- Paragraphs -----------------------------------------------------------------------------------------------------

std::vector<TextFlow::Paragraph> TextFlow::Split(int first, int last) const
{
    std::vector<Paragraph> paragraphs;
    for (int start = first; start < last;) {
        // With a single line, everything is one paragraph, line breaks included. LayoutOf shows
        // those as blanks.
        const int next = m_setup.isMultiLine ? m_document.NextParagraph(start) : m_document.Length() + 1;
        Paragraph& paragraph = paragraphs.emplace_back();
        paragraph.first = start;
        paragraph.length = (m_setup.isMultiLine ? m_document.ParagraphEnd(start) : m_document.Length()) - start;
        start = next;
    }
    return paragraphs;
}

void TextFlow::Measure(Paragraph& paragraph) const
{
    paragraph.height = m_lineHeight;
    paragraph.lines = 1;
    if (!m_setup.isRich && !m_setup.wraps)
        return; // long texts are not laid out before they are seen
    const int spaceBehind =
        m_setup.isRich ? m_document.GetParagraphStyle(paragraph.first, paragraph.first).dySpaceAfter / kTwipsPerPixel
                       : 0;
    // Must run before the inset is read below, because ApplyParagraphStyle fills that in while the
    // layout is made.
    const int height = LayoutOf(paragraph).Size().cy;
    paragraph.height = paragraph.inset.y + height + spaceBehind;
    paragraph.lines = static_cast<int>(paragraph.layoutLines.size());
}

// Gives paragraphs their top and first line, each from the one before it. The first m_placed of
// them are already right, so only the rest is visited. After heights of 16 and 32 the third
// paragraph has its top at 48.
void TextFlow::Place() const
{
    for (; m_placed < m_paragraphs.size(); ++m_placed) {
        Paragraph& paragraph = m_paragraphs[m_placed];
        // No lines means not measured yet. Paragraphs that OnChange merely moved keep their
        // measures and get only new places.
        if (!paragraph.lines)
            Measure(paragraph);
        paragraph.top = paragraph.firstLine = 0;
        if (m_placed > 0) {
            const Paragraph& before = m_paragraphs[m_placed - 1];
            paragraph.top = before.top + before.height;
            paragraph.firstLine = before.firstLine + before.lines;
        }
    }
}

// Has to be called when the document has already changed but the list still has the old positions:
// the indices are looked up with the old ones, and Split reads the new text. If 3 characters are
// put into paragraph 5 of 10, paragraphs 4 to 6 are split anew and those from 7 on move by 3.
void TextFlow::OnChange(int position, int removed, int inserted)
{
    // One paragraph more on both sides, because half a line break may have met its other half there.
    size_t from = IndexAt(position), to = IndexAt(position + removed) + 1;
    from -= from > 0;
    to += to < m_paragraphs.size();

    const int shift = inserted - removed;
    const int first = m_paragraphs[from].first;
    const int last = to < m_paragraphs.size() ? m_paragraphs[to].first + shift : m_document.Length() + 1;
    std::vector<Paragraph> changed = Split(first, last);
    for (size_t i = to; i < m_paragraphs.size(); ++i)
        m_paragraphs[i].first += shift;
    m_paragraphs.erase(m_paragraphs.begin() + from, m_paragraphs.begin() + to);
    m_paragraphs.insert(m_paragraphs.begin() + from, std::move_iterator(changed.begin()),
                        std::move_iterator(changed.end()));
    // Tops and line numbers hold only in front of the first replaced paragraph.
    m_placed = std::min(m_placed, from);
}

// The last paragraph that starts at or before the position. With starts at 0, 6 and 12, position 6
// gives index 1, and so does 11, even if that is within a line break. It needs no Place, as it
// looks only at the starts.
size_t TextFlow::IndexAt(int position) const
{
    const auto behind = std::ranges::upper_bound(m_paragraphs, position, {}, &Paragraph::first);
    return behind == m_paragraphs.begin() ? 0 : behind - m_paragraphs.begin() - 1;
}

TextFlow::Paragraph& TextFlow::ParagraphAt(int position) const
{
    Place();
    return m_paragraphs[IndexAt(position)];
}

TextFlow::Paragraph& TextFlow::ParagraphOfLine(int line) const
{
    Place();
    const auto behind = std::ranges::upper_bound(m_paragraphs, line, {}, &Paragraph::firstLine);
    // The element in front of the one found, or the first when there is none. A line behind the
    // end gives the last paragraph.
    return behind[behind == m_paragraphs.begin() ? 0 : -1];
}

// Makes the layout once and fills layoutLines with it; whoever reads those must have come through
// here. Characters are only exchanged one for one, so that positions in the layout stay those of
// the document.
const TextLayout& TextFlow::LayoutOf(Paragraph& paragraph) const
{
    if (paragraph.layout)
        return *paragraph.layout;
    std::wstring text(m_document.Text().substr(paragraph.first, paragraph.length));
    if (m_setup.password)
        std::ranges::fill(text, m_setup.password);
    constexpr wchar_t kLineSeparator = 0x2028;
    std::ranges::replace_if(text, [](wchar_t c) { return c == L'\r' || c == L'\n'; }, L' ');
    std::ranges::replace(text, L'\v', kLineSeparator); // a new line in the same paragraph
    LOGFONTW font = m_setup.font;
    // Without characters no style reaches the layout, so an empty paragraph takes its font, and
    // with it its height, from the format at its start.
    if (m_setup.isRich && text.empty() && m_document.StyleOf(paragraph.first).yHeight > 0)
        font = StyleOf(m_document.StyleOf(paragraph.first)).font;
    TextLayout& layout = paragraph.layout.emplace(font, text);
    layout.SetTabStops({m_tabWidth});
    TextLayout::Align align = m_setup.align;
    int width = m_setup.width;
    // Needs the layout to be in place already, and narrows the width by the indents before that is
    // used for breaking and aligning.
    if (m_setup.isRich)
        align = ApplyParagraphStyle(paragraph, width);
    if (m_setup.wraps)
        layout.SetWidth(width);
    if (align != TextLayout::Align::Left)
        layout.SetAlign(align, width);
    // Taken last, since width, styles and alignment all decide where the lines are.
    paragraph.layoutLines = layout.Lines();
    return layout;
}

TextLayout::Align TextFlow::ApplyParagraphStyle(Paragraph& paragraph, int& width) const
{
    TextLayout& layout = *paragraph.layout;
    m_document.Slice(paragraph.first, paragraph.first + paragraph.length)
        .characters.ForEach(0, paragraph.length, [&](int from, int to, const CharStyle& style) {
            layout.SetStyle(from, to, StyleOf(style));
        });

    const ParagraphStyle style = m_document.GetParagraphStyle(paragraph.first, paragraph.first);
    constexpr int kNumberWidth = 480; // twips, when the format leaves no room for it
    const bool isNumbered = style.wNumbering != PFN_NONE;
    const int others = isNumbered && style.dxOffset <= 0 ? kNumberWidth : style.dxOffset;
    // Behind a number the first line starts where the others do.
    const int left = style.dxStartIndent + (isNumbered ? others : std::min(0, others));
    paragraph.inset = {left / kTwipsPerPixel, style.dySpaceBefore / kTwipsPerPixel};
    if (!isNumbered)
        layout.SetIndent(-others / kTwipsPerPixel);
    width = std::max(1, width - (left + style.dxRightIndent) / kTwipsPerPixel);

    std::vector<int> stops;
    const int defaultTab = m_document.DefaultTab();
    int last = left;
    // The position is in the lower 24 bits. Stops that don't lie behind the one before are left
    // out, and the rest count from the left edge of the lines, not of the control.
    for (int i = 0; i < style.cTabCount; ++i)
        if (const int stop = style.rgxTabs[i] & 0xFFFFFF; stop > last)
            stops.push_back((last = stop) - left);
    // Goes on with multiples of the default distance: behind a stop at 1000, a distance of 720
    // adds 1440 and 2160.
    for (int i = 0; i < 2; ++i)
        stops.push_back((last = (last / defaultTab + 1) * defaultTab) - left);
    for (int& stop : stops)
        stop = std::max(1, stop / kTwipsPerPixel);
    if (defaultTab >= 2 * kTwipsPerPixel)
        layout.SetTabStops(stops);
    else
        layout.SetTabStops({1});

    // Rules 1 and 2 give 1.5 and 2 lines, and rule 5 counts in twentieths of a line, so 30 is 1.5
    // too. These multiples are passed as double, the heights of rules 3 and 4 as whole pixels.
    // Rule 3 is a minimum: 300 twips are 20 pixels, which count if the usual line has 16 but not
    // if it has 24.
    constexpr double kLine = 20;
    if (style.bLineSpacingRule == 1 || style.bLineSpacingRule == 2)
        layout.SetLineHeight(1 + style.bLineSpacingRule / 2.0);
    else if (style.bLineSpacingRule == 5 && style.dyLineSpacing > 0)
        layout.SetLineHeight(style.dyLineSpacing / kLine);
    else if (style.bLineSpacingRule == 4 ||
             (style.bLineSpacingRule == 3 && style.dyLineSpacing / kTwipsPerPixel > m_lineHeight))
        layout.SetLineHeight(std::max(1, style.dyLineSpacing / kTwipsPerPixel));

    return style.wAlignment == PFA_CENTER    ? TextLayout::Align::Center
           : style.wAlignment == PFA_RIGHT   ? TextLayout::Align::Right
           : style.wAlignment == PFA_JUSTIFY ? TextLayout::Align::Justify
                                             : TextLayout::Align::Left;
}

// --- Lines ----------------------------------------------------------------------------------------------------------

int TextFlow::Height() const
{
    Place();
    return m_paragraphs.back().top + m_paragraphs.back().height;
}

RECT TextFlow::Extent() const
{
    RECT extent{std::numeric_limits<LONG>::max(), 0, 0, Height()};
    for (Paragraph& paragraph : m_paragraphs) {
        // Widths are known only from a layout, so here even paragraphs that Place could measure
        // without one are laid out.
        LayoutOf(paragraph);
        for (const TextLine& line : paragraph.layoutLines) {
            extent.left = std::min(extent.left, line.box.left);
            extent.right = std::max(extent.right, paragraph.inset.x + line.box.right);
        }
    }
    return extent;
}

int TextFlow::LineCount() const
{
    Place();
    return m_paragraphs.back().firstLine + m_paragraphs.back().lines;
}

TextLine TextFlow::FindLine(int line) const
{
    Paragraph& paragraph = ParagraphOfLine(line);
    // Plain text that doesn't wrap has one line per paragraph, which is found without a layout.
    // Its box has a top and a bottom but no width.
    if (!m_setup.isRich && !m_setup.wraps)
        return {paragraph.first,
                paragraph.first + paragraph.length,
                {0, paragraph.top, 0, paragraph.top + paragraph.height},
                0};
    LayoutOf(paragraph);
    // A line number behind the end gives the last line.
    TextLine found = paragraph.layoutLines[std::min(line - paragraph.firstLine, paragraph.lines - 1)];
    found.first += paragraph.first;
    found.last += paragraph.first;
    found.box = Moved(found.box, paragraph.inset.x, paragraph.inset.y + paragraph.top);
    return found;
}

int TextFlow::LineAt(int position) const
{
    const Paragraph& paragraph = ParagraphAt(position);
    int line = 0;
    // More than one line is only counted from a layout, so layoutLines is filled whenever this
    // looks into it. A position where one line ends and the next starts belongs to the next.
    while (line + 1 < paragraph.lines && paragraph.layoutLines[line + 1].first <= position - paragraph.first)
        ++line;
    return paragraph.firstLine + line;
}

int TextFlow::LineStart(int line) const
{
    return FindLine(line).first;
}

int TextFlow::LineEnd(int line) const
{
    return FindLine(line).last;
}

int TextFlow::LineTop(int line) const
{
    return FindLine(line).box.top;
}

int TextFlow::LastPlace(int line) const
{
    // Behind the last character of a line that is broken at the width the next line starts.
    const TextLine found = FindLine(line);
    // If a line covers 0 to 10 and the next starts at 10, the last place is 9, for 10 is already
    // on the next line. If a line break lies between and the next starts at 12, it is 10.
    const bool goesOn = line + 1 < LineCount() && LineStart(line + 1) == found.last;
    return goesOn ? std::max(found.first, found.last - 1) : found.last;
}

// --- Characters -----------------------------------------------------------------------------------------------------

RECT TextFlow::CharBox(int position) const
{
    Paragraph& paragraph = ParagraphAt(position);
    // A position inside the line break gets the box of the paragraph's end.
    const RECT box = LayoutOf(paragraph).CharBox(std::min(position - paragraph.first, paragraph.length));
    return Moved(box, paragraph.inset.x, paragraph.inset.y + paragraph.top);
}

int TextFlow::CharAt(POINT point) const
{
    Place();
    // A point above the text falls to the first paragraph, one below it to the last.
    const auto below = std::ranges::upper_bound(m_paragraphs, point.y, {}, &Paragraph::top);
    Paragraph& paragraph = below[below == m_paragraphs.begin() ? 0 : -1];
    const TextLayout& layout = LayoutOf(paragraph);
    return paragraph.first + layout.CharAt({point.x - paragraph.inset.x, point.y - paragraph.top - paragraph.inset.y});
}

// --- Drawing --------------------------------------------------------------------------------------------------------

void TextFlow::Draw(HDC dc, int x, int y, const RECT& visible, CHARRANGE selected, COLORREF text, COLORREF selectedText,
                    COLORREF selectedGround) const
{
    BrushHandle ground;
    ground.color = selectedGround;
    Place();
    for (Paragraph& paragraph : m_paragraphs) {
        if (y + paragraph.top + paragraph.height <= visible.top)
            continue;
        // Tops only grow, so nothing further down can be visible.
        if (y + paragraph.top >= visible.bottom)
            break;
        const TextLayout& layout = LayoutOf(paragraph);
        const int top = y + paragraph.top + paragraph.inset.y, left = x + paragraph.inset.x;
        // The selection within this paragraph, empty if it lies elsewhere. For a paragraph at 10
        // with 5 characters, a selection from 12 to 16 gives 2 to 5, and as it reaches beyond 15
        // the break is selected as well.
        const int first = std::clamp(selected.cpMin - paragraph.first, 0, paragraph.length);
        const int last = std::clamp(selected.cpMax - paragraph.first, 0, paragraph.length);
        // A selected line break is shown as a narrow blank.
        const bool isBreakSelected =
            selected.cpMin <= paragraph.first + paragraph.length && selected.cpMax > paragraph.first + paragraph.length;
        for (const TextLine& line : paragraph.layoutLines) {
            const int from = std::max(first, line.first), to = std::min(last, line.last);
            const bool isLast = &line == &paragraph.layoutLines.back();
            if (from >= to && !(isLast && isBreakSelected))
                continue;
            const int start = from >= to ? line.box.right : layout.CharBox(from).left;
            // Where the selection goes on to the end of the line, the edge of the line counts: the
            // character at line.last may already stand on the next one.
            const int end = to >= line.last ? line.box.right : layout.CharBox(to).left;
            const int behind = isLast && isBreakSelected ? 4 : 0;
            FillRect(dc, {left + start, top + line.box.top, left + end + behind, top + line.box.bottom}, &ground);
        }
        // Comes after the grounds, which would otherwise cover the text.
        layout.Draw(Canvas(*dc), left, top, text, first, last, selectedText, selectedGround);
        if (!m_setup.isRich)
            continue;
        DrawCellBorders(dc, x, y + paragraph.top, paragraph, text);
        DrawLabel(dc, x, top, paragraph, text);
        m_document.Slice(paragraph.first, paragraph.first + paragraph.length)
            .characters.ForEach(0, paragraph.length, [&](int from, int, const CharStyle& style) {
                if (!style.object || style.dwEffects & CFE_HIDDEN)
                    return;
                const auto line =
                    std::ranges::find_if(paragraph.layoutLines, [&](const TextLine& each) { return from < each.last; });
                if (line == paragraph.layoutLines.end())
                    return;
                const TextStyle made = StyleOf(style);
                // An object stands on the baseline of its line, or lower by its descent. With the
                // baseline at 12, a descent of 3 and a height of 10 it reaches from 5 to 15.
                const int start = left + layout.CharBox(from).left, bottom = top + line->baseline + made.descent;
                const bool isSelected = from >= first && from < last;
                const COLORREF before = SetTextColor(dc, isSelected ? selectedText : text);
                style.object->Draw(dc, {start, bottom - made.object->cy, start + made.object->cx, bottom}, isSelected);
                SetTextColor(dc, before);
            });
    }
}

// Rows share the line between them.
void TextFlow::DrawCellBorders(HDC dc, int x, int y, const Paragraph& paragraph, COLORREF color) const
{
    const ParagraphStyle style = m_document.GetParagraphStyle(paragraph.first, paragraph.first);
    // Without stops there is no last one to take the right border from.
    if (style.wBorders != kCellBorders || style.cTabCount == 0)
        return;
    BrushHandle line;
    line.color = color;
    // Borders lie to the left of the text positions by the border space: a stop at 1440 with a
    // space of 105 gives 89 pixels.
    const auto getBorder = [&](int position) { return x + (position - style.wBorderSpace) / kTwipsPerPixel; };
    const int left = getBorder(style.dxStartIndent), bottom = y + paragraph.height;
    const int right = getBorder(style.rgxTabs[style.cTabCount - 1] & 0xFFFFFF);
    FillRect(dc, {left, y, right + 1, y + 1}, &line);
    // Drawn just below the paragraph, where the next one has its top, so the upper border of a
    // following row falls on the same pixels.
    FillRect(dc, {left, bottom, right + 1, bottom + 1}, &line);
    FillRect(dc, {left, y, left + 1, bottom}, &line);
    for (int i = 0; i < style.cTabCount; ++i) {
        const int end = getBorder(style.rgxTabs[i] & 0xFFFFFF);
        FillRect(dc, {end, y, end + 1, bottom}, &line);
    }
}

// The number in front of the paragraph, wherever that is aligned.
void TextFlow::DrawLabel(HDC dc, int x, int y, const Paragraph& paragraph, COLORREF text) const
{
    // Reads layoutLines, so the paragraph must be laid out already, as Draw has done.
    const std::wstring label = m_document.NumberingLabel(paragraph.first);
    if (label.empty())
        return;
    const TextStyle style = StyleOf(m_document.StyleOf(paragraph.first));
    const TextLayout layout(style.font, label);
    const int indent = m_document.GetParagraphStyle(paragraph.first, paragraph.first).dxStartIndent / kTwipsPerPixel;
    const TextLine& first = paragraph.layoutLines.front();
    // Puts both on one baseline though their fonts may differ: if the line has its own at 20 and
    // the label at 12, the label is drawn 8 pixels lower.
    const int baseline = first.baseline - layout.Lines().front().baseline;
    // The label starts at the start indent, in the room that ApplyParagraphStyle kept free, and
    // moves along with a centred or right-aligned first line.
    layout.Draw(Canvas(*dc), x + indent + first.box.left, y + baseline, style.color.value_or(text));
}
