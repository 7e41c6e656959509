/*
 * Keeps a document as a list of paragraphs, each with its place, height, number of lines and, once
 * needed, its layout. SetUp builds the list anew, while OnChange replaces only the paragraphs
 * around a change; both then add up the places with PlaceParagraphs. Questions about positions,
 * lines and points find their paragraph by binary search and go on to its layout, whose positions
 * and heights count from the paragraph's start. The list must never be empty, because the searches
 * and sums rely on a first or last paragraph.
 */
#include "Windows/TextFlow.h"

#include "Windows/DeviceContext.h"

static constexpr int kTwipsPerPixel = 15;

static TextStyle StyleOf(const CharStyle& style)
{
    TextStyle made;
    // A height below 0 asks for the size of the letters, not of the line: 240 twips become -16
    // pixels.
    made.font.lfHeight = -style.yHeight / kTwipsPerPixel;
    made.font.lfWeight = style.dwEffects & CFE_BOLD ? int(FW_BOLD) : style.wWeight;
    made.font.lfItalic = !!(style.dwEffects & CFE_ITALIC);
    made.font.lfUnderline = !!(style.dwEffects & (CFE_UNDERLINE | CFE_LINK));
    made.font.lfStrikeOut = !!(style.dwEffects & CFE_STRIKEOUT);
    std::ranges::copy(style.szFaceName, made.font.lfFaceName);
    if (!(style.dwEffects & CFE_AUTOCOLOR))
        made.color = style.crTextColor;
    if (!(style.dwEffects & CFE_AUTOBACKCOLOR))
        made.background = style.crBackColor;
    made.rise = style.yOffset / kTwipsPerPixel;
    if (style.object) {
        made.object = style.object->GetSize();
        made.objectDescent = style.object->GetDescent();
    }
    return made;
}

// All layouts are dropped, since font, width and alignment are part of them.
void TextFlow::SetUp(const TextFlowSetup& setup)
{
    m_setup = setup;
    m_setup.wraps &= setup.width > 0; // a control without a size would break behind every character
    const TEXTMETRICW metrics = MeasureFont(setup.font);
    m_lineHeight = metrics.tmHeight;
    m_tabWidth = 8 * metrics.tmAveCharWidth;
    // The 1 stands for the place behind the text, so that even an empty document gets a paragraph.
    m_paragraphs = Split(0, m_document.Length() + 1);
    PlaceParagraphs(0);
}

// --- Paragraphs -----------------------------------------------------------------------------------------------------

std::vector<TextFlow::Paragraph> TextFlow::Split(int first, int last) const
{
    // Both ends must be starts of paragraphs, or the end of the document plus 1. Places are not
    // set here; PlaceParagraphs has to follow.
    std::vector<Paragraph> paragraphs;
    for (int start = first; start < last;) {
        // On a single line the whole document is one paragraph, and this value ends the loop.
        const int next = m_setup.isMultiLine ? m_document.NextParagraph(start) : m_document.Length() + 1;
        Paragraph& paragraph = paragraphs.emplace_back();
        paragraph.first = start;
        paragraph.length = (m_setup.isMultiLine ? m_document.ParagraphEnd(start) : m_document.Length()) - start;
        Measure(paragraph);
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
    // LayoutOf also fills layoutLines, so the lines can be counted only after it.
    paragraph.height = LayoutOf(paragraph).Size().cy;
    paragraph.lines = static_cast<int>(paragraph.layoutLines.size());
}

void TextFlow::PlaceParagraphs(size_t from)
{
    int top = 0, line = 0;
    if (from > 0) {
        const Paragraph& before = m_paragraphs[from - 1];
        top = before.top + before.height;
        line = before.firstLine + before.lines;
    }
    for (size_t i = from; i < m_paragraphs.size(); ++i) {
        m_paragraphs[i].top = top;
        m_paragraphs[i].firstLine = line;
        top += m_paragraphs[i].height;
        line += m_paragraphs[i].lines;
    }
}

// Must be called after the document has changed and once for each change: the list still has the
// old positions here, while the document already gives the new text.
void TextFlow::OnChange(int position, int removed, int inserted)
{
    // One paragraph more on both sides, because half a line break may have met its other half there.
    const auto indexAt = [&](int at) { return size_t(&ParagraphAt(at) - m_paragraphs.data()); };
    // Both lookups use positions from before the change, as the list does. `to` is behind the last
    // paragraph concerned.
    size_t from = indexAt(position), to = indexAt(position + removed) + 1;
    from -= from > 0;
    to += to < m_paragraphs.size();

    // Replacing 2 characters by 5 moves everything behind by 3, so a paragraph that began at 40
    // begins at 43.
    const int shift = inserted - removed;
    const int first = m_paragraphs[from].first;
    const int last = to < m_paragraphs.size() ? m_paragraphs[to].first + shift : m_document.Length() + 1;
    std::vector<Paragraph> changed = Split(first, last);
    // Done before anything is erased, because `to` is an index in the old list. These paragraphs
    // keep their layouts, which don't know their position in the document.
    for (size_t i = to; i < m_paragraphs.size(); ++i)
        m_paragraphs[i].first += shift;
    m_paragraphs.erase(m_paragraphs.begin() + from, m_paragraphs.begin() + to);
    m_paragraphs.insert(m_paragraphs.begin() + from, std::move_iterator(changed.begin()),
                        std::move_iterator(changed.end()));
    PlaceParagraphs(from);
}

const TextFlow::Paragraph& TextFlow::ParagraphAt(int position) const
{
    // Finds the first paragraph that starts behind the position; the one before it holds the
    // position. Places in a line break belong to the paragraph they end, and places behind the
    // text to the last one.
    const auto behind = std::ranges::upper_bound(m_paragraphs, position, {}, &Paragraph::first);
    return behind[behind == m_paragraphs.begin() ? 0 : -1];
}

const TextFlow::Paragraph& TextFlow::ParagraphOfLine(int line) const
{
    // First lines strictly ascend, since each paragraph has at least one line. A number that is
    // too high leads to the last paragraph.
    const auto behind = std::ranges::upper_bound(m_paragraphs, line, {}, &Paragraph::firstLine);
    return behind[behind == m_paragraphs.begin() ? 0 : -1];
}

const TextLayout& TextFlow::LayoutOf(const Paragraph& paragraph) const
{
    // A layout stays until SetUp or OnChange replaces its paragraph. The reference is valid only
    // that long.
    if (paragraph.layout)
        return *paragraph.layout;
    std::wstring text(m_document.Text().substr(paragraph.first, paragraph.length));
    if (m_setup.password)
        std::ranges::fill(text, m_setup.password);
    // Where all stands on one line, the paragraph contains line breaks, at which Pango would start
    // new lines. Like the password, the blank replaces one character by one, so positions stay the
    // same.
    std::ranges::replace_if(
        text, [](wchar_t c) { return c == L'\r' || c == L'\n'; }, L' ');
    TextLayout& layout = paragraph.layout.emplace(m_setup.font, text);
    layout.SetTabStops({m_tabWidth});
    TextLayout::Align align = m_setup.align;
    if (m_setup.isRich) {
        // The slice counts from its own start, as the layout does, hence the range from 0.
        m_document.Slice(paragraph.first, paragraph.first + paragraph.length)
            .characters.ForEach(0, paragraph.length, [&](int from, int to, const CharStyle& style) {
                layout.SetStyle(from, to, StyleOf(style));
            });
        const ParagraphStyle style = m_document.GetParagraphStyle(paragraph.first, paragraph.first);
        align = style.wAlignment == PFA_CENTER  ? TextLayout::Align::Center
                : style.wAlignment == PFA_RIGHT ? TextLayout::Align::Right
                                                : TextLayout::Align::Left;
    }
    if (m_setup.wraps)
        layout.SetWidth(m_setup.width);
    // After styles and width, because SetAlign measures the text to see whether it fits.
    if (align != TextLayout::Align::Left)
        layout.SetAlign(align, m_setup.width);
    // Read last, since alignment moves the boxes of the lines.
    paragraph.layoutLines = layout.Lines();
    return layout;
}

// --- Lines ----------------------------------------------------------------------------------------------------------

SIZE TextFlow::Size() const
{
    int width = 0;
    // This lays out every paragraph, also those that Measure has left for later, so it is slow for
    // a long text.
    for (const Paragraph& paragraph : m_paragraphs)
        width = std::max<int>(width, LayoutOf(paragraph).Size().cx);
    return {width, m_paragraphs.back().top + m_paragraphs.back().height};
}

int TextFlow::LineCount() const
{
    return m_paragraphs.back().firstLine + m_paragraphs.back().lines;
}

TextLine TextFlow::FindLine(int line) const
{
    const Paragraph& paragraph = ParagraphOfLine(line);
    // Here the paragraph is the line, and no layout is needed. The box tells only top and bottom;
    // its width stays 0.
    if (!m_setup.isRich && !m_setup.wraps)
        return {paragraph.first,
                paragraph.first + paragraph.length,
                {0, paragraph.top, 0, paragraph.top + paragraph.height},
                0};
    LayoutOf(paragraph);
    // A line behind the last one gives the last.
    TextLine found = paragraph.layoutLines[std::min(line - paragraph.firstLine, paragraph.lines - 1)];
    found.first += paragraph.first;
    found.last += paragraph.first;
    found.box.top += paragraph.top;
    found.box.bottom += paragraph.top;
    return found;
}

int TextFlow::LineAt(int position) const
{
    const Paragraph& paragraph = ParagraphAt(position);
    int line = 0;
    // With lines that start at 0, 10 and 20, position 9 is in the first and 10 in the second. A
    // paragraph with one line never gets to layoutLines, which may still be empty.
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
    // A real line break lies between the end of one line and the start of the next; at the width
    // both are the same position. For a line from 0 to 10 that goes on at 10, the result is 9.
    const bool goesOn = line + 1 < LineCount() && LineStart(line + 1) == found.last;
    return goesOn ? std::max(found.first, found.last - 1) : found.last;
}

// --- Characters -----------------------------------------------------------------------------------------------------

RECT TextFlow::CharBox(int position) const
{
    const Paragraph& paragraph = ParagraphAt(position);
    // A position within the line break is taken as the end of the paragraph.
    RECT box = LayoutOf(paragraph).CharBox(std::min(position - paragraph.first, paragraph.length));
    box.top += paragraph.top;
    box.bottom += paragraph.top;
    return box;
}

int TextFlow::CharAt(POINT point) const
{
    // Points above the text lead to the first paragraph, points below it to the last.
    const auto below = std::ranges::upper_bound(m_paragraphs, point.y, {}, &Paragraph::top);
    const Paragraph& paragraph = below[below == m_paragraphs.begin() ? 0 : -1];
    return paragraph.first + LayoutOf(paragraph).CharAt({point.x, point.y - paragraph.top});
}

// --- Drawing --------------------------------------------------------------------------------------------------------

void TextFlow::Draw(HDC dc, int x, int y, const RECT& visible, CHARRANGE selected, COLORREF text, COLORREF selectedText,
                    COLORREF selectedGround) const
{
    // In each paragraph the ground of the selection comes first, then the text and at last the
    // objects, so that none is covered by what belongs beneath it.
    BrushHandle ground;
    ground.color = selectedGround;
    for (const Paragraph& paragraph : m_paragraphs) {
        const int top = y + paragraph.top;
        // What is above the visible part is skipped before its layout is made. Tops ascend, so the
        // first paragraph below that part ends the loop.
        if (top + paragraph.height <= visible.top)
            continue;
        if (top >= visible.bottom)
            break;
        const TextLayout& layout = LayoutOf(paragraph);
        // A paragraph outside the selection gets two equal ends. Both ends of the selection must
        // be real positions: the -1 for the end of the text isn't resolved here.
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
            // If only the line break is selected, the ground starts where the text of the line
            // ends.
            const int left = from >= to ? line.box.right : layout.CharBox(from).left;
            // At the end of a line that is broken at the width, the box of the next character is
            // already on the following line, so the edge of this line counts.
            const int right = to >= line.last ? line.box.right : layout.CharBox(to).left;
            FillRect(
                dc,
                {x + left, top + line.box.top, x + right + (isLast && isBreakSelected ? 4 : 0), top + line.box.bottom},
                &ground);
        }
        layout.Draw(Canvas(*dc), x, top, text, first, last, selectedText);
        if (m_setup.isRich)
            m_document.Slice(paragraph.first, paragraph.first + paragraph.length)
                .characters.ForEach(0, paragraph.length, [&](int from, int, const CharStyle& style) {
                    if (!style.object)
                        return;
                    // The first line that ends behind the character is the one that holds it.
                    const auto line = std::ranges::find_if(paragraph.layoutLines,
                                                           [&](const TextLine& each) { return from < each.last; });
                    if (line == paragraph.layoutLines.end())
                        return;
                    const SIZE size = style.object->GetSize();
                    const int left = x + layout.CharBox(from).left;
                    // The lower edge is the line of writing plus the descent: with a baseline of
                    // 20, a descent of 4 and a height of 16 the object reaches from 8 to 24 in the
                    // paragraph.
                    const int bottom = top + line->baseline + style.object->GetDescent();
                    style.object->Draw(dc, {left, bottom - size.cy, left + size.cx, bottom});
                });
    }
}
