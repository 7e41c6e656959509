/*
 * Keeps a text together with runs of character and paragraph styles, finds its paragraphs and
 * their labels, and holds the history for undo and redo. Edits and changes of style alike go
 * through Replace, which records the old and the new fragment and then applies the new one. Undo
 * and Redo call Apply themselves, so they aren't recorded again. The text ends with a break of its
 * own at Length(), which the search for paragraphs relies on and which carries the format for what
 * is still to be written.
 */
#include "Windows/Text/TextDocument.h"

#include "Windows/Text/Format.h"
#include "Windows/Text/Numbering.h"

#include <algorithm>
#include <cstring>

template <class Format> static std::wstring FaceOf(const Format& format)
{
    return FromUtf16(format.szFaceName);
}

template <class Format> static void SetFace(Format& format, std::wstring_view name)
{
    // Cut so that a zero still fits behind the name. The rest of the array is filled with zeros
    // because styles are compared byte by byte: what remained of a longer name would make two
    // equal names differ.
    const std::u16string units = ToUtf16(name).substr(0, std::size(format.szFaceName) - 1);
    std::fill(std::ranges::copy(units, format.szFaceName).out, std::end(format.szFaceName), u'\0');
}

std::wstring GetFaceName(const CHARFORMATW& format)
{
    return FaceOf(format);
}

std::wstring GetFaceName(const CHARFORMAT2W& format)
{
    return FaceOf(format);
}

void SetFaceName(CHARFORMATW& format, std::wstring_view name)
{
    SetFace(format, name);
}

void SetFaceName(CHARFORMAT2W& format, std::wstring_view name)
{
    SetFace(format, name);
}

// --- Styles ---------------------------------------------------------------------------------------------------------

// Calls back with each member and the bit of the mask that names it.
template <class Visit> static void ForEachCharMember(Visit visit)
{
    // Apply and Common both work from this list, so a member left out would be neither copied nor
    // compared. One bit may stand for two members, as CFM_FACE does for the name and the pitch.
    visit(CFM_SIZE, &CHARFORMAT2W::yHeight);
    visit(CFM_OFFSET, &CHARFORMAT2W::yOffset);
    visit(CFM_COLOR, &CHARFORMAT2W::crTextColor);
    visit(CFM_BACKCOLOR, &CHARFORMAT2W::crBackColor);
    visit(CFM_FACE, &CHARFORMAT2W::szFaceName);
    visit(CFM_FACE, &CHARFORMAT2W::bPitchAndFamily);
    visit(CFM_CHARSET, &CHARFORMAT2W::bCharSet);
    visit(CFM_WEIGHT, &CHARFORMAT2W::wWeight);
    visit(CFM_LCID, &CHARFORMAT2W::lcid);
    visit(CFM_KERNING, &CHARFORMAT2W::wKerning);
    visit(CFM_SPACING, &CHARFORMAT2W::sSpacing);
    visit(CFM_UNDERLINETYPE, &CHARFORMAT2W::bUnderlineType);
}

template <class Visit> static void ForEachParagraphMember(Visit visit)
{
    visit(PFM_STARTINDENT, &PARAFORMAT2::dxStartIndent);
    visit(PFM_RIGHTINDENT, &PARAFORMAT2::dxRightIndent);
    visit(PFM_OFFSET, &PARAFORMAT2::dxOffset);
    visit(PFM_ALIGNMENT, &PARAFORMAT2::wAlignment);
    visit(PFM_TABSTOPS, &PARAFORMAT2::cTabCount);
    visit(PFM_TABSTOPS, &PARAFORMAT2::rgxTabs);
    visit(PFM_NUMBERING, &PARAFORMAT2::wNumbering);
    visit(PFM_NUMBERINGSTYLE, &PARAFORMAT2::wNumberingStyle);
    visit(PFM_NUMBERINGTAB, &PARAFORMAT2::wNumberingTab);
    visit(PFM_NUMBERINGSTART, &PARAFORMAT2::wNumberingStart);
    visit(PFM_SPACEBEFORE, &PARAFORMAT2::dySpaceBefore);
    visit(PFM_SPACEAFTER, &PARAFORMAT2::dySpaceAfter);
    visit(PFM_LINESPACING, &PARAFORMAT2::dyLineSpacing);
    visit(PFM_LINESPACING, &PARAFORMAT2::bLineSpacingRule);
    visit(PFM_BORDER, &PARAFORMAT2::wBorderSpace);
    visit(PFM_BORDER, &PARAFORMAT2::wBorders);
}

// Members are numbers or arrays of numbers, so their bytes tell it all.
template <class Format, class Member> static void CopyMember(Format& to, const Format& from, Member member)
{
    std::memcpy(&(to.*member), &(from.*member), sizeof(to.*member));
}

template <class Format, class Member> static bool IsSameMember(const Format& a, const Format& b, Member member)
{
    return std::memcmp(&(a.*member), &(b.*member), sizeof(a.*member)) == 0;
}

void CharStyle::Apply(const CHARFORMAT2W& change)
{
    const uint32_t mask = change.dwMask;
    // An effect has the same bit in the mask and in dwEffects: with just the bold bit in the mask
    // and no effects, bold goes off and the others stay.
    dwEffects = (dwEffects & ~mask) | (change.dwEffects & mask);
    ForEachCharMember([&](uint32_t bit, auto member) {
        if (mask & bit)
            CopyMember<CHARFORMAT2W>(*this, change, member);
    });
    // Bold is told twice.
    if (mask & CFM_WEIGHT)
        dwEffects = wWeight >= 600 ? dwEffects | CFE_BOLD : dwEffects & ~CFE_BOLD;
    else if (mask & CFM_BOLD)
        wWeight = dwEffects & CFE_BOLD ? 700 : 400;
}

uint32_t CharStyle::Common(const CHARFORMAT2W& other) const
{
    // A bit stays set where both agree. Some effects share their bit with a member, as
    // CFE_AUTOCOLOR does with CFM_COLOR, so the colour counts as common only if both the flag and
    // the value are the same.
    uint32_t common = ~(dwEffects ^ other.dwEffects);
    ForEachCharMember([&](uint32_t bit, auto member) {
        if (!IsSameMember<CHARFORMAT2W>(*this, other, member))
            common &= ~bit;
    });
    return common;
}

void ParagraphStyle::Apply(const PARAFORMAT2& change)
{
    ForEachParagraphMember([&](uint32_t bit, auto member) {
        if (change.dwMask & bit)
            CopyMember<PARAFORMAT2>(*this, change, member);
    });
}

uint32_t ParagraphStyle::Common(const PARAFORMAT2& other) const
{
    uint32_t common = ~0u;
    ForEachParagraphMember([&](uint32_t bit, auto member) {
        if (!IsSameMember<PARAFORMAT2>(*this, other, member))
            common &= ~bit;
    });
    return common;
}

// --- Fragments ------------------------------------------------------------------------------------------------------

TextFragment TextFragment::Slice(int first, int last) const
{
    return {text.substr(first, last - first), characters.Slice(first, last), paragraphs.Slice(first, last)};
}

// The three parts count in the same positions, so the text and both lists of runs that go in must
// have the same length.
void TextFragment::Replace(int first, int last, const TextFragment& with)
{
    text.replace(first, last - first, with.text);
    characters.Replace(first, last, with.characters);
    paragraphs.Replace(first, last, with.paragraphs);
}

// --- The text -------------------------------------------------------------------------------------------------------

TextDocument::TextDocument() : m_content{L"\r", {1, CharStyle()}, {1, ParagraphStyle()}} {}

void TextDocument::Apply(int position, int removed, const TextFragment& inserted)
{
    // Has to be compared before the old text is replaced. A change of style puts in the text that
    // was there, so onChange hears of it and onTextChange doesn't. Both are called when the new
    // content is in place.
    const bool isSameText = m_content.text.compare(position, removed, inserted.text) == 0;
    m_content.Replace(position, position + removed, inserted);
    if (onChange)
        onChange(position, removed, inserted.Length());
    if (onTextChange && !isSameText)
        onTextChange(position, removed, inserted.Length());
}

void TextDocument::Replace(int first, int last, const TextFragment& with, TextChange change)
{
    // The history takes its copy of the old fragment first, since Apply overwrites it.
    Record({first, m_content.Slice(first, last), with}, change);
    Apply(first, last - first, with);
}

void TextDocument::Replace(int first, int last, std::wstring_view text, const CharStyle& style, TextChange change)
{
    const int length = static_cast<int>(text.size());
    Replace(first, last, {std::wstring(text), {length, style}, {length, GetParagraphStyle(first, first)}}, change);
}

void TextDocument::Replace(int first, int last, const FormattedText& with)
{
    if (Length() == 0)
        return ReplaceAll(with);
    TextFragment text = with.text;
    const size_t lastBreak = text.text.rfind(L'\r');
    const int goesOn = lastBreak == text.text.npos ? 0 : int(lastBreak) + 1;
    const int length = text.Length(), around = goesOn ? last : first;
    // What stands behind the last break runs on into the paragraph at last and takes its format:
    // in "ab\rcd" that is "cd", from 3 to 5. Without a break the whole text joins the paragraph at
    // first.
    text.paragraphs.Replace(goesOn, length, {length - goesOn, GetParagraphStyle(around, around)});
    Replace(first, last, text);
}

void TextDocument::ReplaceAll(const FormattedText& with)
{
    CharStyle behind = with.styleBehind;
    // These effects belong to the text they were set on; on the closing break they would pass to
    // what is written at the end.
    behind.dwEffects &= ~(CFE_PROTECTED | CFE_LINK | CFE_HIDDEN);
    TextFragment text = with.text;
    text.Append({L"\r", {1, behind}, {1, with.lastParagraph}});
    if (with.defaultTab)
        m_defaultTab = *with.defaultTab;
    Replace(0, Length() + 1, text);
}

CharStyle TextDocument::StyleAt(int position) const
{
    // New text goes on in the style of the character before it, unless that belongs to the
    // paragraph above; then the character at the position counts, which in an empty paragraph is
    // its break. The object is taken out below, as text typed behind it isn't one.
    const int from = position > ParagraphStart(position) ? position - 1 : position;
    CharStyle style = m_content.characters.At(from);
    style.object = nullptr;
    style.dwMask = ~0u;
    return style;
}

CharStyle TextDocument::GetStyle(int first, int last) const
{
    if (first >= last)
        return StyleAt(first);
    const StyleRuns<CharStyle> styles = m_content.characters.Slice(first, last);
    CharStyle result = styles.Runs().front().style;
    result.dwMask = ~0u;
    // The values come from the first run, and a bit stays in the mask only if the runs behind
    // agree with it: bold followed by plain text leaves CFM_BOLD clear.
    for (const auto& run : styles.Runs())
        result.dwMask &= result.Common(run.style);
    return result;
}

bool TextDocument::HasEffect(int first, int last, uint32_t effect) const
{
    bool has = false;
    m_content.characters.ForEach(first, last,
                                 [&](int, int, const CharStyle& style) { has |= (style.dwEffects & effect) != 0; });
    return has;
}

int TextDocument::PositionOf(const TextObject& object) const
{
    int position = -1;
    m_content.characters.ForEach(0, Length(), [&](int from, int, const CharStyle& style) {
        if (style.object.get() == &object)
            position = from;
    });
    return position;
}

void TextDocument::SetStyle(int first, int last, const CHARFORMAT2W& change)
{
    // All of the text, or nothing at its end: also what is still to be written behind it. Only what is there is
    // protected.
    const bool protects = change.dwMask & change.dwEffects & CFE_PROTECTED;
    const bool isOpen = last == Length() && (first == 0 || first == last);
    const int end = isOpen && !protects ? last + 1 : last;
    // The text is taken as it is and just the character runs are built anew, so that a change of
    // style goes through Replace and can be undone.
    TextFragment changed = m_content.Slice(first, end);
    changed.characters = {};
    m_content.characters.ForEach(first, end, [&](int from, int to, CharStyle style) {
        style.Apply(change);
        changed.characters.Append({to - from, style});
    });
    Replace(first, end, changed);
}

ParagraphStyle TextDocument::GetParagraphStyle(int first, int last) const
{
    // The start of a paragraph counts for all of it.
    int start = ParagraphStart(first);
    ParagraphStyle result = m_content.paragraphs.At(start);
    result.dwMask = ~0u;
    // A paragraph that begins at last is no longer part of the range.
    while ((start = NextParagraph(start)) < last)
        result.dwMask &= result.Common(m_content.paragraphs.At(start));
    return result;
}

void TextDocument::SetParagraphStyle(int first, int last, const PARAFORMAT2& change)
{
    // One back from the end, so that a range ending behind a break leaves the next paragraph
    // alone: in "ab\rcd" the range 0 to 3 changes the first one only. The maximum is for an empty
    // range.
    const int start = ParagraphStart(first), end = NextParagraph(std::max(first, last - 1));
    TextFragment changed = m_content.Slice(start, end);
    changed.paragraphs = {};
    for (int from = start; from < end; from = NextParagraph(from)) {
        ParagraphStyle style = m_content.paragraphs.At(from);
        style.Apply(change);
        changed.paragraphs.Append({NextParagraph(from) - from, style});
    }
    Replace(start, end, changed);
}

// --- Paragraphs -----------------------------------------------------------------------------------------------------
//
// A paragraph ends with a carriage return, a line feed or both.

static constexpr const wchar_t* kBreaks = L"\r\n";

int TextDocument::ParagraphStart(int position) const
{
    const std::wstring& text = m_content.text;
    // A position between the two characters of one break belongs to the paragraph that they end,
    // not to an empty one between them.
    if (position > 0 && text[position - 1] == L'\r' && text[position] == L'\n')
        --position;
    const size_t before = position > 0 ? text.find_last_of(kBreaks, position - 1) : text.npos;
    return before == text.npos ? 0 : int(before) + 1;
}

int TextDocument::ParagraphEnd(int position) const
{
    const std::wstring& text = m_content.text;
    if (position > 0 && text[position - 1] == L'\r' && text[position] == L'\n')
        return position - 1;
    return int(text.find_first_of(kBreaks, position)); // the text ends with one
}

// For the last paragraph this gives Length() + 1, behind the closing break, so callers have to
// check before they use it as a position.
int TextDocument::NextParagraph(int position) const
{
    const int end = ParagraphEnd(position);
    return m_content.text.compare(end, 2, L"\r\n") == 0 ? end + 2 : end + 1;
}

std::wstring TextDocument::NumberingLabel(int position) const
{
    int start = ParagraphStart(position);
    const ParagraphStyle& style = m_content.paragraphs.At(start);
    const int signs = style.wNumberingStyle & 0xF00;
    if (style.wNumbering == PFN_NONE || style.wNumbering > PFN_UCROMAN || signs == PFNS_NONUMBER)
        return {};
    if (style.wNumbering == PFN_BULLET)
        return FormatNumbering(PFN_BULLET, 1);
    int number = style.wNumberingStart;
    // Walks back over the paragraphs of the same list and counts them: with a start of 1 and three
    // before it, the label is 4. Those with PFNS_NONUMBER keep the list going but don't count.
    while (start > 0) {
        start = ParagraphStart(start - 1);
        const ParagraphStyle& before = m_content.paragraphs.At(start);
        if (before.wNumbering != style.wNumbering || before.wNumberingStart != style.wNumberingStart)
            break; // another list
        number += (before.wNumberingStyle & 0xF00) != PFNS_NONUMBER;
    }
    const std::wstring label = FormatNumbering(style.wNumbering, number);
    return signs == PFNS_PARENS   ? L"(" + label + L")"
           : signs == PFNS_PAREN  ? label + L")"
           : signs == PFNS_PERIOD ? label + L"."
                                  : label;
}

// --- History --------------------------------------------------------------------------------------------------------

void TextDocument::Record(Edit edit, TextChange change)
{
    // Taken out even if the edit isn't recorded, or it would be attached to a later one.
    const std::optional<CHARRANGE> selection = std::exchange(m_selection, {}); // later ones have their own
    if (m_suspensions > 0) {
        // Older steps would meet their text at another place.
        if (edit.removed.Length() != edit.inserted.Length())
            ClearHistory();
        return;
    }
    m_undone.clear();
    // An open step implies that m_done isn't empty; whoever takes steps out has to keep to that,
    // since back() is used here unchecked. Inside a group edits aren't merged but added to the
    // step one by one.
    if (m_isStepOpen && m_groupDepth == 0 && change == m_done.back().change) {
        Edit& last = m_done.back().edits.back();
        if (change == TextChange::Typing && edit.removed.text.empty() &&
            edit.position == last.position + last.inserted.Length())
            return last.inserted.Append(edit.inserted);
        if (change == TextChange::Deleting && edit.position == last.position)
            return last.removed.Append(edit.removed);
        // Deleting backwards: after "c" at 5 goes "b" at 4, and the two become "bc" at 4. The case
        // above is deleting forwards, where the position stays and the text is added behind.
        if (change == TextChange::Deleting && edit.position + edit.removed.Length() == last.position) {
            last.position = edit.position;
            edit.removed.Append(last.removed);
            last.removed = std::move(edit.removed);
            return;
        }
    }
    if (m_groupDepth == 0 || !m_isStepOpen) {
        m_done.emplace_back();
        m_done.back().selection = m_groupDepth > 0 ? m_groupSelection : selection;
    }
    m_done.back().change = change;
    m_done.back().edits.push_back(std::move(edit));
    // In a group the step stays open for the edits to come. Outside, typing and deleting can still
    // be continued, while a single change is complete.
    m_isStepOpen = m_groupDepth > 0 || change != TextChange::Single;
    SetUndoLimit(static_cast<int>(m_undoLimit));
}

void TextDocument::BeginGroup(std::optional<CHARRANGE> selection)
{
    // Groups may be nested, and only the outermost counts. Closing the step here makes the first
    // edit of the group begin a new one.
    if (m_groupDepth++ > 0)
        return;
    m_isStepOpen = false;
    m_groupSelection = selection;
}

void TextDocument::EndGroup()
{
    if (--m_groupDepth == 0)
        m_isStepOpen = false;
}

void TextDocument::EndTyping()
{
    // Inside a group the step has to stay open, or the group would fall apart into several steps.
    if (m_groupDepth == 0)
        m_isStepOpen = false;
}

std::optional<CHARRANGE> TextDocument::Undo()
{
    if (m_done.empty() || m_groupDepth > 0)
        return std::nullopt;
    m_isStepOpen = false;
    Step step = std::move(m_done.back());
    m_done.pop_back();
    CHARRANGE changed;
    // Backwards, because the position of an edit holds for the text as the edits before it left
    // it.
    for (auto edit = step.edits.rbegin(); edit != step.edits.rend(); ++edit) {
        Apply(edit->position, edit->inserted.Length(), edit->removed);
        changed = {edit->position, edit->position + edit->removed.Length()};
    }
    m_undone.push_back(std::move(step));
    // The selection from before the step if there was one, otherwise the range of the edit undone
    // last, which is the first of the step.
    return m_undone.back().selection.value_or(changed);
}

std::optional<CHARRANGE> TextDocument::Redo()
{
    if (m_undone.empty() || m_groupDepth > 0)
        return std::nullopt;
    m_isStepOpen = false;
    Step step = std::move(m_undone.back());
    m_undone.pop_back();
    CHARRANGE changed;
    // Forwards, in the order in which they were made, and the range returned is that of the last
    // one.
    for (const Edit& edit : step.edits) {
        Apply(edit.position, edit.removed.Length(), edit.inserted);
        changed = {edit.position, edit.position + edit.inserted.Length()};
    }
    m_done.push_back(std::move(step));
    return changed;
}

void TextDocument::SetUndoLimit(int steps)
{
    m_undoLimit = steps;
    // The oldest steps go first. With a limit of zero a step is dropped as soon as it is recorded,
    // and then it must not count as open.
    while (m_done.size() > m_undoLimit)
        m_done.pop_front();
    if (m_done.empty())
        m_isStepOpen = false;
}

void TextDocument::ClearHistory()
{
    m_done.clear();
    m_undone.clear();
    m_isStepOpen = false;
}
