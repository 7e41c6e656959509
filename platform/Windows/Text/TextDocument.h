// A text with the formats of its characters and paragraphs, and its history of changes.
#pragma once

#include "Windows/Text/TextFormat.h"
#include "Windows/Text/TextObject.h"

#include <algorithm>
#include <deque>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct CharStyle : CHARFORMAT2W
{
    std::shared_ptr<TextObject> object;

    CharStyle() { dwEffects = CFE_AUTOCOLOR | CFE_AUTOBACKCOLOR; }
    // Takes over what the mask of the change names.
    void Apply(const CHARFORMAT2W& change);
    // The mask of what is the same in both.
    uint32_t Common(const CHARFORMAT2W& other) const;
    bool operator==(const CharStyle& other) const { return object == other.object && Common(other) == ~0u; }
};

constexpr uint32_t PFM_BORDER = 0x800;
constexpr uint16_t kCellBorders = 0x3F; // around the paragraph, and at each tab stop: it is a row of a table

struct ParagraphStyle : PARAFORMAT2
{
    void Apply(const PARAFORMAT2& change);
    uint32_t Common(const PARAFORMAT2& other) const;
    bool operator==(const ParagraphStyle& other) const { return Common(other) == ~0u; }
};

// One style for each position, kept as stretches of equal ones.
template <class Style> class StyleRuns
{
public:
    struct Run
    {
        int length;
        Style style;
    };

    StyleRuns() = default;
    StyleRuns(int length, const Style& style) { Append({length, style}); }

    const std::vector<Run>& Runs() const { return m_runs; }
    void Append(const Run& run)
    {
        if (run.length <= 0)
            return;
        if (!m_runs.empty() && m_runs.back().style == run.style) {
            m_runs.back().length += run.length;
            m_ends.back() += run.length;
            return;
        }
        m_ends.push_back((m_ends.empty() ? 0 : m_ends.back()) + run.length);
        m_runs.push_back(run);
    }
    // Behind the last position its style goes on.
    const Style& At(int position) const { return m_runs[std::min(IndexAt(position), m_runs.size() - 1)].style; }
    int EndAt(int position) const { return m_ends[std::min(IndexAt(position), m_ends.size() - 1)]; }
    // Calls back with each stretch between the positions.
    template <class Visit> void ForEach(int first, int last, Visit visit) const
    {
        for (size_t i = IndexAt(first); i < m_runs.size(); ++i) {
            const int start = StartOf(i);
            const int from = std::max(first, start), to = std::min(last, m_ends[i]);
            if (start >= last)
                break;
            if (from < to)
                visit(from, to, m_runs[i].style);
        }
    }
    StyleRuns Slice(int first, int last) const
    {
        StyleRuns part;
        ForEach(first, last, [&](int from, int to, const Style& style) { part.Append({to - from, style}); });
        return part;
    }
    void Replace(int first, int last, const StyleRuns& with)
    {
        // Only the runs around the positions are made anew.
        const size_t at = IndexAt(first);
        const size_t from = at > 0 && first == StartOf(at) ? at - 1 : at;
        const size_t to = std::min(IndexAt(last) + 1, m_runs.size());
        StyleRuns changed;
        if (from < to)
            changed = Slice(StartOf(from), first);
        for (const Run& run : with.m_runs)
            changed.Append(run);
        if (from < to)
            ForEach(last, m_ends[to - 1],
                    [&](int start, int end, const Style& style) { changed.Append({end - start, style}); });
        const auto place = m_runs.erase(m_runs.begin() + from, m_runs.begin() + to);
        m_runs.insert(place, std::move_iterator(changed.m_runs.begin()), std::move_iterator(changed.m_runs.end()));
        m_ends.resize(m_runs.size());
        for (size_t i = from; i < m_runs.size(); ++i)
            m_ends[i] = StartOf(i) + m_runs[i].length;
    }

private:
    int StartOf(size_t run) const { return run == 0 ? 0 : m_ends[run - 1]; }
    size_t IndexAt(int position) const { return std::ranges::upper_bound(m_ends, position) - m_ends.begin(); }

    std::vector<Run> m_runs;
    std::vector<int> m_ends; // where each run ends
};

// A piece of text with everything that belongs to it, as it is cut out of one place and put into another.
struct TextFragment
{
    std::wstring text;
    StyleRuns<CharStyle> characters;
    StyleRuns<ParagraphStyle> paragraphs;

    int Length() const { return static_cast<int>(text.size()); }
    TextFragment Slice(int first, int last) const;
    void Replace(int first, int last, const TextFragment& with);
    void Append(const TextFragment& more) { Replace(Length(), Length(), more); }
};

// Text from elsewhere, with what follows it.
struct FormattedText
{
    TextFragment text;
    CharStyle styleBehind;
    ParagraphStyle lastParagraph;  // which no line break ends
    std::optional<int> defaultTab; // twips
};

// How a change continues the one before: typed characters are undone together.
enum class TextChange
{
    Single,
    Typing,
    Deleting
};

class TextDocument
{
public:
    TextDocument();

    std::wstring_view Text() const { return std::wstring_view(m_content.text).substr(0, Length()); }
    int Length() const { return m_content.Length() - 1; }
    TextFragment Slice(int first, int last) const { return m_content.Slice(first, last); }

    void Replace(int first, int last, const TextFragment& with, TextChange change = TextChange::Single);
    void Replace(int first, int last, std::wstring_view text, const CharStyle& style,
                 TextChange change = TextChange::Single);

    // The last paragraph of the text goes on as the one that it is put into.
    void Replace(int first, int last, const FormattedText& with);
    void ReplaceAll(const FormattedText& with);

    // Of a single character, and where the stretch of characters with the same style ends.
    const CharStyle& StyleOf(int position) const { return m_content.characters.At(position); }
    int StyleEnd(int position) const { return m_content.characters.EndAt(position); }
    // What typed text takes over: the style in front of the position, or behind it at the start of a paragraph.
    CharStyle StyleAt(int position) const;
    // The style of the first character, the mask telling what holds for all.
    CharStyle GetStyle(int first, int last) const;
    void SetStyle(int first, int last, const CHARFORMAT2W& change);
    // Whether some character between the positions has it.
    bool HasEffect(int first, int last, uint32_t effect) const;
    int PositionOf(const TextObject& object) const; // -1: it isn't in the text
    // Of the paragraphs that the positions touch.
    ParagraphStyle GetParagraphStyle(int first, int last) const;
    void SetParagraphStyle(int first, int last, const PARAFORMAT2& change);

    // The paragraph around a position: its start, the end of its text, and the start of the next.
    int ParagraphStart(int position) const;
    int ParagraphEnd(int position) const;
    int NextParagraph(int position) const;

    // What stands in front of a numbered paragraph: "1." or "b)"; empty without numbering.
    std::wstring NumberingLabel(int position) const;

    static constexpr int kDefaultTab = 720; // twips
    int DefaultTab() const { return m_defaultTab; }

    bool CanUndo() const { return !m_done.empty(); }
    bool CanRedo() const { return !m_undone.empty(); }
    // The selection before the step, as far as it was told, or the range that has changed.
    std::optional<CHARRANGE> Undo();
    std::optional<CHARRANGE> Redo(); // the range that has changed
    void SetUndoLimit(int steps);
    void ClearHistory();
    void EndTyping();                                                   // what is typed from now on is undone by itself
    void SetSelection(CHARRANGE selection) { m_selection = selection; } // before the change that follows
    // Changes between these are undone in one step. They may be nested.
    void BeginGroup(std::optional<CHARRANGE> selection = {}); // which comes back with undo
    void EndGroup();
    // What changes between these can't be undone, but the steps before it still can, unless the text has become longer
    // or shorter. They may be nested.
    void SuspendHistory() { ++m_suspensions; }
    void ResumeHistory() { --m_suspensions; }

    // Hears of every change, also of undo: `removed` characters at the position made way for `inserted` ones.
    std::function<void(int position, int removed, int inserted)> onChange;
    // The same, but not of changes that leave every character as it is.
    std::function<void(int position, int removed, int inserted)> onTextChange;

private:
    struct Edit
    {
        int position;
        TextFragment removed;
        TextFragment inserted;
    };
    struct Step
    {
        std::vector<Edit> edits;
        TextChange change = TextChange::Single;
        std::optional<CHARRANGE> selection; // before it
    };

    void Apply(int position, int removed, const TextFragment& inserted);
    void Record(Edit edit, TextChange change);

    TextFragment m_content; // ends with a mark that holds the styles of the place behind the text
    int m_defaultTab = kDefaultTab;
    std::deque<Step> m_done;
    std::deque<Step> m_undone;
    size_t m_undoLimit = 100;
    int m_groupDepth = 0;
    std::optional<CHARRANGE> m_selection, m_groupSelection;
    int m_suspensions = 0;
    bool m_isStepOpen = false; // the last step takes up what follows
};
