/*
 * Turns what objects tell of themselves into names, plain text and rich text. The strings may
 * carry codes for colour, bold and tables: the functions for names read or drop the format codes,
 * the plain text drops the codes, and the RTF writer translates them. DumpObjectText appends to
 * the caller's text and calls itself for children, while ConvertDumpToRtf handles a single line
 * and uses a fresh writer for each table cell.
 */
#include "DebugCommands/Dump/DumpText.h"

#include "Windows/Text/Format.h"
#include "tqu/TempDumpObj.h"

#include <algorithm>
#include <cwctype>

namespace {
// A format code is followed by one digit, as in "%FN5". A table code is followed by columns,
// comma, rows and a space, as in "%FT2,3 ", and then by the cells, each closed by "%FC".
constexpr std::wstring_view kFormat = L"%FN", kTable = L"%FT", kCellEnd = L"%FC";

// --- Names -----------------------------------------------------------------------------------------------------------

void ReadFormat(wchar_t digit, QVxDumpTextFormat& format)
{
    static constexpr COLORREF kColors[] = {RGB(0, 0, 0), RGB(255, 0, 0), RGB(0, 128, 0), RGB(0, 0, 255)};
    // The digits 4 to 7 repeat the colours of 0 to 3 in bold, so 5 is bold red. An unknown digit
    // leaves the format as it was.
    if (digit >= L'0' && digit <= L'7')
        format = {kColors[(digit - L'0') % 4], digit >= L'4'};
    else if (digit == L'8')
        format = {RGB(128, 128, 128), false};
}
} // namespace

// Only the first code in each name is read and removed; if several names have one, the last known
// digit counts. Names that are empty afterwards get no comma: "%FN1Face", "" and "7" give "Face,
// 7" in red.
std::wstring JoinDumpNames(const std::vector<std::wstring>& names, std::optional<QVxDumpTextFormat>* format)
{
    std::wstring text;
    for (std::wstring name : names) {
        if (const size_t code = name.find(kFormat); code != name.npos) {
            if (format) {
                *format = format->value_or(QVxDumpTextFormat());
                // The code may stand at the very end without its digit. The blank then leaves the
                // format unchanged, and erase stops at the end of the name.
                ReadFormat(code + 3 < name.size() ? name[code + 3] : L' ', **format);
            }
            name.erase(code, 4);
        }
        if (!name.empty())
            text += (text.empty() ? L"" : L", ") + name;
    }
    return text;
}

std::wstring GetDumpName(const TQuDumpRef& object, std::optional<QVxDumpTextFormat>* format)
{
    return object ? JoinDumpNames(object->Dump_Name(), format) : L"[NULL]";
}

// --- Plain text ------------------------------------------------------------------------------------------------------

namespace {
// Cell ends become commas, so "%FT2,1 a%FCb%FC" gives "a,b,". A table code without the closing
// space swallows the rest of the line.
std::wstring WithoutCodes(std::wstring_view line)
{
    std::wstring plain;
    for (size_t i = 0; i < line.size();) {
        const std::wstring_view rest = line.substr(i);
        if (rest.starts_with(kFormat)) {
            i += 4;
        } else if (rest.starts_with(kTable)) {
            const size_t end = rest.find(L' ');
            i = end == rest.npos ? line.size() : i + end + 1;
        } else if (rest.starts_with(kCellEnd)) {
            plain += L',';
            i += 3;
        } else {
            plain += line[i++];
        }
    }
    return plain;
}

// Neighbours are listed by name only and not followed further. Without any, the caption is left
// out as well.
void DumpRelated(const TQuDumpRef& object, int relation, const std::wstring& caption, const std::wstring& tabs,
                 std::wstring& text)
{
    std::wstring label;
    const std::vector<TQuDumpRef> related = object->Dump_Children(relation, label);
    if (related.empty())
        return;
    text += L"\r\n" + tabs + caption + L"\r\n";
    for (const TQuDumpRef& each : related)
        if (each)
            text += tabs + GetDumpName(each) + L"\r\n";
}
} // namespace

void DumpObjectText(const TQuDumpRef& object, std::wstring& text, bool withChildren, int indent)
{
    if (!object)
        return;
    const std::wstring tabs(indent, L'\t'), name = GetDumpName(object);
    text += tabs + std::wstring(name.size(), L'-') + L"\r\n" + tabs + name + L"\r\n";
    TQuDumpAttrs attributes;
    object->Dump_Attributes(attributes);
    for (const auto& [attribute, value] : attributes)
        text += tabs + WithoutCodes(attribute + L" = " + value) + L"\r\n";
    DumpRelated(object, IDumpObj::Predecessors, L"= Predecessors: =", tabs, text);
    DumpRelated(object, IDumpObj::Successors, L"= Successors: =", tabs, text);

    std::wstring label;
    const std::vector<TQuDumpRef> children =
        withChildren ? object->Dump_Children(IDumpObj::Children, label) : std::vector<TQuDumpRef>();
    if (!children.empty())
        text += L"\r\n" + tabs + L"\t*** Children: ***\r\n";
    // Ordinary children are written without children of their own, which keeps the text from
    // running through the whole model. Temporary dump objects are expanded further.
    for (const TQuDumpRef& child : children)
        DumpObjectText(child, text, dynamic_cast<const TQuTempDumpObj*>(child.get()) != nullptr, indent + 1);
    text += L"\r\n";
}

// --- Rich text -------------------------------------------------------------------------------------------------------

namespace {
// Writes a fragment that assumes an open paragraph group around it, and leaves one open at its
// end. The width function is held by reference and has to outlive the writer.
class DumpRtfWriter
{
public:
    explicit DumpRtfWriter(const std::function<int(const std::wstring&)>& getTextWidth) : m_getTextWidth(getTextWidth)
    {
    }

    std::wstring Convert(std::wstring_view line)
    {
        while (!line.empty())
            if (line.starts_with(kFormat))
                line = PutFormat(line.substr(3));
            else if (line.starts_with(kTable))
                line = PutTable(line.substr(3));
            else {
                PutCharacter(line.front());
                line.remove_prefix(1);
            }
        return std::move(m_rtf);
    }

private:
    // Of codes that follow each other the last one counts.
    std::wstring_view PutFormat(std::wstring_view rest)
    {
        const wchar_t digit = rest.empty() ? L'0' : rest.front();
        rest.remove_prefix(std::min<size_t>(1, rest.size()));
        // A code directly before another one writes nothing, nor does an unknown digit, though
        // that is still consumed.
        if (rest.starts_with(kFormat) || digit < L'0' || digit > L'8')
            return rest;
        const int number = digit - L'0';
        // The colour is an index into the colour table of the document that receives the text,
        // which needs the places 0 to 4. Digit 5 gives \cf1 with bold; 8 gives \cf4 without bold,
        // as 8 / 4 is 2.
        m_rtf += L"\\cf" + std::to_wstring(number == 8 ? 4 : number % 4) + (number / 4 == 1 ? L"\\b " : L"\\b0 ");
        return rest;
    }

    void PutCharacter(wchar_t character)
    {
        if (character == L'\n') {
            // Closing the group also ends the colour and bold set in it, so the next paragraph
            // starts plain.
            m_rtf += L"\\par}{\\pard ";
        } else if (character == L'\\' || character == L'{' || character == L'}') {
            m_rtf += L'\\';
            m_rtf += character;
        } else if (character < 0x80) {
            m_rtf += character;
        } else {
            for (const char16_t unit : ToUtf16(std::wstring_view(&character, 1)))
                m_rtf += L"\\u" + std::to_wstring(int16_t(unit)) + L'?';
        }
    }

    // Reads up to the end character and consumes that too; if it isn't found, all the text is
    // consumed. The lower limit of 1 also covers text that is no number, and keeps PutTable from
    // dividing by zero columns.
    static int TakeNumber(std::wstring_view& text, wchar_t end)
    {
        const size_t length = std::min(text.find(end), text.size());
        const int number = int(std::wcstol(std::wstring(text.substr(0, length)).c_str(), nullptr, 10));
        text.remove_prefix(std::min(length + 1, text.size()));
        return std::clamp(number, 1, 1000);
    }

    std::wstring_view PutTable(std::wstring_view rest)
    {
        const size_t columns = TakeNumber(rest, L','), rows = TakeNumber(rest, L' ');
        std::vector<std::wstring_view> cells;
        // Stops early when cell ends run out, so a table may have fewer cells than announced. Text
        // behind the last cell is returned to Convert.
        for (size_t end; cells.size() < columns * rows && (end = rest.find(kCellEnd)) != rest.npos;) {
            cells.push_back(rest.substr(0, end));
            rest.remove_prefix(end + kCellEnd.size());
        }
        if (cells.empty())
            return rest;

        constexpr int kTwipsPerPixel = 15;
        const int margin = 3 * m_getTextWidth(L"x");
        std::vector<int> widths(columns);
        // A column is as wide as its widest cell, measured without codes. At 96 pixels per inch a
        // pixel is 15 twips: a text of 40 pixels with a margin of 21 needs 61 * 15 = 915.
        for (size_t i = 0; i < cells.size(); ++i)
            widths[i % columns] =
                std::max(widths[i % columns], (m_getTextWidth(WithoutCodes(cells[i])) + margin) * kTwipsPerPixel);
        std::wstring head = L"\\trowd\\trgaph96\n";
        int right = 0;
        // \cellx takes the right edge of a cell and not its width, so widths of 915 and 600 give
        // 915 and 1515.
        for (const int width : widths)
            head += L"\\clbrdrt\\brdrth \\clbrdrl\\brdrth \\clbrdrb\\brdrth \\clbrdrr\\brdrth \\cellx" +
                    std::to_wstring(right += width) + L"\n";
        head += L"\\keepn\\widctlpar\\intbl\\adjustright\n\\pard\\intbl\n";

        // The table can't stand inside the paragraph group, so that is closed here and a new one
        // is opened after the last row.
        m_rtf += L"\\par}\n{\n";
        for (size_t i = 0; i < cells.size(); ++i) {
            // Each row repeats the definition. With 5 cells in 3 columns, rows start at cells 0
            // and 3 and end at 2 and 4, so a short last row is closed too.
            if (i % columns == 0)
                m_rtf += head;
            // Braces and a writer of its own keep the format of a cell from reaching the next one.
            m_rtf += L'{' + DumpRtfWriter(m_getTextWidth).Convert(cells[i]) + L"\\cell}\n";
            if (i % columns == columns - 1 || i == cells.size() - 1)
                m_rtf += L"\\nowidctlpar\\widctlpar\\intbl\\adjustright\n{\\row }\n";
        }
        m_rtf += L"}{\\pard\n";
        return rest;
    }

    const std::function<int(const std::wstring&)>& m_getTextWidth;
    std::wstring m_rtf;
};
} // namespace

std::wstring ConvertDumpToRtf(std::wstring_view line, const std::function<int(const std::wstring&)>& getTextWidth)
{
    return DumpRtfWriter(getTextWidth).Convert(line);
}
