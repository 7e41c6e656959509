/*
 * Reads a workbook file into sheets of cell texts. CreateBook first tries the file as a zipped
 * archive of XML, which ZippedBook walks from part to part, and then as an older binary file. For
 * the latter ReadOldBook forks a process in which OldBook reads through FreeXL and writes SentCell
 * records into a pipe, and TakeCells builds the sheets from them in the parent. Both ways store
 * cells by SetText and mark formulas or errors without a usable result by SetLacksValue. The
 * limits below bound how much a file can make either way read.
 */
#include "QvSrv/Workbook/Workbook.h"

#include "JAx/String.h"
#include "QvSrv/Workbook/FormulaCells.h"

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fmt/format.h>
#include <freexl.h>
#include <fstream>
#include <pugixml.hpp>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>
#include <zip.h>

namespace {

constexpr uint64_t kMaxFile = 64 << 20;
// Also bounds the letters kept from a zipped book and how long the parent goes on reading from the
// pipe.
constexpr uint64_t kMaxPart = 256 << 20; // of the file, when it isn't compressed
constexpr size_t kMaxCells = 2'000'000;
constexpr size_t kMaxMarks = 8 * kMaxCells; // of elements and attributes: a tree of them takes far more room than text
// 1048576 rows and 16384 columns, of which the last is XFD.
constexpr uint32_t kMaxRows = 1 << 20, kMaxColumns = 1 << 14;

// --- Files of today: archives of XML ---------------------------------------------------------------------------------

class ZippedBook
{
public:
    // Null when the file is no archive, as with older workbooks; Read then fails and CreateBook
    // goes on to the other reader.
    explicit ZippedBook(const std::string& path) : m_archive(zip_open(path.c_str(), ZIP_RDONLY, nullptr)) {}
    ZippedBook(const ZippedBook&) = delete;
    ZippedBook& operator=(const ZippedBook&) = delete;
    ~ZippedBook()
    {
        if (m_archive)
            zip_discard(m_archive);
    }

    // The shared texts have to be loaded before the sheets, whose cells refer to them by index. A
    // failure can leave some sheets in the book, so the caller has to clear it.
    bool Read(QVxWorkbook& book)
    {
        const std::string main = FindRelated("", "/officeDocument");
        pugi::xml_document list;
        if (!m_archive || main.empty() || !ReadPart(main, list) || !ReadSharedTexts(main))
            return false;
        for (const pugi::xml_node& sheet : Child(list.document_element(), "sheets")) {
            pugi::xml_document content;
            const std::string part = FindRelated(main, "/worksheet", Attribute(sheet, "id"));
            if (part.empty())
                continue; // it is a chart
            if (!ReadPart(part, content) || !ReadSheet(content.document_element(), book.emplace_back()))
                return false;
        }
        return !book.empty();
    }

private:
    // Programs give elements and attributes whatever prefixes they like.
    static std::string_view LocalName(const char* name)
    {
        const std::string_view whole(name);
        // "x:row" gives "row". Without a colon find returns npos, and npos + 1 wraps to 0, which
        // keeps the whole name.
        return whole.substr(whole.find(':') + 1);
    }
    static pugi::xml_node Child(const pugi::xml_node& parent, std::string_view name)
    {
        return parent.find_child([&](const pugi::xml_node& each) { return LocalName(each.name()) == name; });
    }
    static std::string Attribute(const pugi::xml_node& node, std::string_view name)
    {
        return node.find_attribute([&](const auto& each) { return LocalName(each.name()) == name; }).value();
    }

    bool ReadPart(const std::string& name, pugi::xml_document& document)
    {
        // The unpacked size must be known and within the limit before room is made for the text.
        zip_stat_t about;
        if (zip_stat(m_archive, name.c_str(), 0, &about) != 0 || !(about.valid & ZIP_STAT_SIZE) ||
            about.size > kMaxPart)
            return false;
        zip_file_t* part = zip_fopen(m_archive, name.c_str(), 0);
        if (!part)
            return false;
        std::string text(about.size, '\0');
        const bool isWhole = zip_fread(part, text.data(), text.size()) == zip_int64_t(text.size());
        zip_fclose(part);
        // Each element has a "<" and each attribute a "=", so this estimates the size of the tree
        // before it is built: <c r="A1"> counts 2. The same signs inside texts count too, which
        // only makes the estimate higher.
        const auto marks = size_t(std::ranges::count_if(text, [](char c) { return c == '<' || c == '='; }));
        return isWhole && marks <= kMaxMarks &&
               document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata);
    }

    // The part to which another one refers: by the id of the reference, or the first of the kind.
    std::string FindRelated(const std::string& part, std::string_view kind, const std::string& id = {})
    {
        // The references of "xl/workbook.xml" are in "xl/_rels/workbook.xml.rels". An empty part
        // gives "_rels/.rels", those of the archive itself.
        const std::filesystem::path path(part);
        pugi::xml_document references;
        if (!m_archive || !ReadPart((path.parent_path() / "_rels" / (path.filename().string() + ".rels")), references))
            return {};
        for (const pugi::xml_node& each : references.document_element()) {
            // Only the end of the type is compared, because its beginning differs between the
            // variants of the format.
            if (!std::string_view(each.attribute("Type").value()).ends_with(kind) ||
                (!id.empty() && id != each.attribute("Id").value()))
                continue;
            // "/xl/a.xml" counts from the root of the archive and "a.xml" from the folder of the
            // referring part. Names in the archive have no leading slash and no "..", so both are
            // removed.
            const std::filesystem::path target(each.attribute("Target").value());
            return (target.is_absolute() ? target.relative_path() : path.parent_path() / target)
                .lexically_normal()
                .string();
        }
        return {};
    }

    // Of a text whose letters differ, and which may also say how it is pronounced.
    static std::wstring JoinText(const pugi::xml_node& node)
    {
        // The text is either directly in "t" or in several runs "r", each with its own "t".
        // Elements of other names, such as "rPh" for the pronunciation, are left out.
        std::string text;
        for (const pugi::xml_node& each : node)
            if (LocalName(each.name()) == "t")
                text += each.text().get();
            else if (LocalName(each.name()) == "r")
                text += Child(each, "t").text().get();
        return JAx::MakeWideString(text);
    }

    bool ReadSharedTexts(const std::string& main)
    {
        const std::string part = FindRelated(main, "/sharedStrings");
        if (part.empty())
            return true; // there are none
        pugi::xml_document texts;
        if (!ReadPart(part, texts))
            return false;
        // Cells use the position in this list, so an empty text must be added as well, or all
        // later ones would shift.
        for (const pugi::xml_node& each : texts.document_element())
            if (LocalName(each.name()) == "si")
                m_texts.push_back(JoinText(each));
        return true;
    }

    // False for a bad cell name, an unreadable value or a passed limit, which ends the reading of
    // the whole book.
    bool ReadSheet(const pugi::xml_node& root, QVxWorksheet& sheet)
    {
        QVxCellPlace place; // of cells that don't say where they are: behind the last one
        for (const pugi::xml_node& row : Child(root, "sheetData")) {
            // Rows count from 1 in the file. Without a number the row stays the one behind the
            // last.
            if (const uint32_t number = row.attribute("r").as_uint())
                place.row = number - 1;
            place.column = 0;
            for (const pugi::xml_node& cell : row) {
                if (LocalName(cell.name()) != "c")
                    continue;
                // A name given by the cell replaces both row and column. After C5, a cell without
                // a name is D5.
                if (const char* name = cell.attribute("r").value(); *name) {
                    const auto named = QVxCellPlace::FromText(JAx::MakeWideString(name));
                    if (!named)
                        return false;
                    place = *named;
                }
                std::wstring text;
                // The limits hold for all sheets together, as the counters are members. The
                // letters are counted after ReadCell, which may have fetched a long shared text
                // once more.
                if (place.row >= kMaxRows || place.column >= kMaxColumns || ++m_cells > kMaxCells ||
                    !ReadCell(cell, text) || (m_letters += text.size()) > kMaxPart)
                    return false;
                const bool hasFormula = !Child(cell, "f").empty();
                const std::string_view type = cell.attribute("t").value();
                // An empty result of type "str" is a real empty text, so it isn't marked. Errors
                // always are, and as ReadCell leaves their text empty, SetText below stores
                // nothing for them.
                if (type == "e" || (hasFormula && text.empty() && type != "str"))
                    sheet.SetLacksValue(place);
                sheet.SetText(place, text);
                ++place.column;
            }
            ++place.row;
        }
        return true;
    }

    bool ReadCell(const pugi::xml_node& cell, std::wstring& text) const
    {
        const std::string_view type = cell.attribute("t").value();
        const std::string_view value = Child(cell, "v").text().get();
        if (type == "inlineStr")
            text = JoinText(Child(cell, "is"));
        else if (type == "s") {
            // The value is an index into m_texts; one behind the end means a damaged file, as does
            // any index when there is no table of shared texts.
            size_t index = 0;
            if (std::from_chars(value.data(), value.data() + value.size(), index).ec != std::errc() ||
                index >= m_texts.size())
                return false;
            text = m_texts[index];
        } else if (type == "str" || type == "b" || type == "d")
            text = JAx::MakeWideString(std::string(value));
        else if (type != "e" && !value.empty()) {
            // Files may hold up to 17 digits, so 0.30000000000000004 is read and written anew as
            // 0.3, just as in older files.
            double number = 0;
            if (std::from_chars(value.data(), value.data() + value.size(), number).ec != std::errc())
                return false;
            text = JAx::MakeWideString(QVxFormatCellNumber(number));
        }
        return true;
    }

    zip_t* m_archive;
    std::vector<std::wstring> m_texts;
    size_t m_cells = 0, m_letters = 0; // many cells may share a long text
};

// --- Files of before -------------------------------------------------------------------------------------------------

// The library believes what such a file says of its lengths, so it reads in a process of its own. That may end as it
// likes, and sends the cells that it has found.
struct SentCell
{
    // Goes through the pipe as it lies in memory. This works because both ends are the same
    // program after a fork.
    uint32_t sheet = 0, row = 0, column = 0;
    uint32_t length = 0; // of the text that follows
    uint32_t hasValue = true;
};

class OldBook
{
public:
    explicit OldBook(const std::string& path) : m_path(path), m_isOpen(freexl_open(path.c_str(), &m_book) == FREEXL_OK)
    {
    }

    // For each sheet an empty cell goes first, by which TakeCells adds the sheet; the formulas
    // come when all sheets are known.
    bool Send(std::FILE* to) const
    {
        unsigned sheets = 0;
        if (!m_isOpen || freexl_get_info(m_book, FREEXL_BIFF_SHEET_COUNT, &sheets) != FREEXL_OK || !sheets)
            return false;
        size_t cells = 0;
        for (unsigned i = 0; i < sheets; ++i) {
            unsigned rows = 0;
            unsigned short columns = 0;
            // Checked before the loops, for the sum of all sheets: one that claims 65536 rows and
            // 256 columns has 16777216 cells and is refused.
            if (freexl_select_active_worksheet(m_book, static_cast<unsigned short>(i)) != FREEXL_OK ||
                freexl_worksheet_dimensions(m_book, &rows, &columns) != FREEXL_OK ||
                (cells += size_t(rows) * columns) > kMaxCells)
                return false;
            SendCell(to, {.sheet = i}, {}); // it may have no others
            for (unsigned row = 0; row < rows; ++row)
                for (unsigned short column = 0; column < columns; ++column)
                    if (const std::string text = ReadCell(row, column); !text.empty())
                        SendCell(to, {.sheet = i, .row = row, .column = column}, text);
        }
        SendFormulaCells(to, sheets);
        // The process ends by _exit, which doesn't flush streams, so this has to. The error flag
        // tells of writes that failed earlier.
        return std::fflush(to) == 0 && !std::ferror(to);
    }

private:
    static void SendCell(std::FILE* to, SentCell cell, const std::string& text)
    {
        // Set here for every cell, so callers can leave the length at 0.
        cell.length = uint32_t(text.size());
        std::fwrite(&cell, sizeof cell, 1, to);
        std::fwrite(text.data(), 1, text.size(), to);
    }

    // To the library these are empty.
    void SendFormulaCells(std::FILE* to, unsigned sheets) const
    {
        // Reads the file a second time, still under the limits of this process. Sheets beyond
        // those that the library counts are dropped, since TakeCells would add or refuse them.
        std::ifstream stream(m_path, std::ios::binary);
        const std::string file{std::istreambuf_iterator<char>(stream), {}};
        for (const QVxFormulaCell& cell : QVxReadFormulaCells(file))
            if (cell.sheet < sheets)
                SendCell(to, {cell.sheet, cell.row, cell.column, 0, cell.hasValue}, cell.text);
    }

    std::string ReadCell(unsigned row, unsigned short column) const
    {
        FreeXL_CellValue cell;
        if (freexl_get_cell_value(m_book, row, column, &cell) != FREEXL_OK)
            return {};
        // Numbers get the same form as in zipped books; the types that remain carry a text.
        switch (cell.type) {
        case FREEXL_CELL_NULL:
            return {};
        case FREEXL_CELL_INT:
            return QVxFormatCellNumber(cell.value.int_value);
        case FREEXL_CELL_DOUBLE:
            return QVxFormatCellNumber(cell.value.double_value);
        default:
            return cell.value.text_value;
        }
    }

    const std::string m_path;
    const void* m_book = nullptr; // until the process ends
    // Must stay behind m_book: its initializer opens the file and fills m_book, which would
    // otherwise be set back to null afterwards.
    bool m_isOpen;
};

rlim_t GetMemorySize() // of this process, with all that it has only reserved
{
    // The first number in statm is the whole address space in pages, the same that RLIMIT_AS
    // limits: 50000 pages of 4096 bytes are 204800000 bytes. It stays 0 if the file can't be read.
    rlim_t pages = 0;
    std::ifstream("/proc/self/statm") >> pages;
    return pages * rlim_t(sysconf(_SC_PAGESIZE));
}

// Runs in the forked process and never returns. _exit skips the exit handlers and stream buffers
// copied from the parent, which must not be run or written twice.
[[noreturn]] void SendOldBook(const std::string& path, int pipe)
{
    constexpr rlimit kSeconds{20, 20}, kNothing{0, 0};
    constexpr rlim_t kMostMemory = 1 << 30; // a small file can have many sheets that say they are full
    // The fork starts with all the memory of the parent, so the limit is set on top of that; 1 GiB
    // alone might already be used up.
    const rlim_t memory = GetMemorySize() + kMostMemory;
    const rlimit upToThat{memory, memory};
    // The limits are set before the file is opened. Passing 20 seconds of processor time kills the
    // process, which the parent sees as a failure.
    setrlimit(RLIMIT_CPU, &kSeconds);
    setrlimit(RLIMIT_CORE, &kNothing);
    setrlimit(RLIMIT_AS, &upToThat);
    std::FILE* const to = fdopen(pipe, "w");
    _exit(to && OldBook(path).Send(to) ? EXIT_SUCCESS : EXIT_FAILURE);
}

bool TakeCells(std::string_view sent, QVxWorkbook& book)
{
    while (!sent.empty()) {
        SentCell cell;
        // A record that is cut off, in its head or in its text, makes the whole book fail.
        if (sent.size() < sizeof cell)
            return false;
        std::memcpy(&cell, sent.data(), sizeof cell);
        sent.remove_prefix(sizeof cell);
        // Sheets come in order, so a number may be at most one more than the last: with 2 sheets,
        // 2 adds the third and 3 is refused.
        if (cell.sheet > book.size() || cell.length > sent.size())
            return false;
        if (cell.sheet == book.size())
            book.emplace_back();
        if (cell.hasValue)
            book[cell.sheet].SetText({cell.row, cell.column},
                                     JAx::MakeWideString(std::string(sent.substr(0, cell.length))));
        else
            book[cell.sheet].SetLacksValue({cell.row, cell.column});
        // The text is skipped even if it wasn't used, as the next record begins behind it.
        sent.remove_prefix(cell.length);
    }
    return !book.empty();
}

bool ReadOldBook(const std::string& path, QVxWorkbook& book)
{
    int ends[2];
    // O_CLOEXEC keeps the ends out of programs that are started meanwhile, which would hold the
    // pipe open.
    if (pipe2(ends, O_CLOEXEC) != 0)
        return false;
    const pid_t reader = fork();
    if (reader == 0)
        SendOldBook(path, ends[1]);
    // As long as the parent held this end too, read would never report the end. After a failed
    // fork it does so at once.
    close(ends[1]);
    std::string sent, some(1 << 16, '\0');
    while (sent.size() <= kMaxPart) {
        // An interrupted read is tried again; at the end or on another error the loop stops.
        const ssize_t count = read(ends[0], some.data(), some.size());
        if (count > 0)
            sent.append(some, 0, size_t(count));
        else if (count == 0 || errno != EINTR)
            break;
    }
    close(ends[0]); // which ends who sends more
    int status = EXIT_FAILURE;
    // Waiting also removes the ended process from the system's table.
    while (reader > 0 && waitpid(reader, &status, 0) < 0 && errno == EINTR)
        ;
    // The cells count only if the reader ended by itself with success, so half a book is never
    // taken.
    return reader > 0 && WIFEXITED(status) && WEXITSTATUS(status) == EXIT_SUCCESS && TakeCells(sent, book);
}

} // namespace

std::optional<QVxCellPlace> QVxCellPlace::FromText(std::wstring_view text)
{
    size_t at = 0;
    // Letters are digits from 1 to 26: "AB12" gives 1 * 26 + 2 = 28 and 12, so column 27 and row
    // 11 counted from 0. Both loops stop once past the limit, before a long text could overflow
    // the numbers.
    uint32_t column = 0, row = 0;
    for (; at < text.size() && column <= kMaxColumns; ++at) {
        const wchar_t letter = text[at] & ~0x20; // also small ones
        if (letter < L'A' || letter > L'Z')
            break;
        column = column * 26 + uint32_t(letter - L'A') + 1;
    }
    const size_t digits = at;
    for (; at < text.size() && row <= kMaxRows && text[at] >= L'0' && text[at] <= L'9'; ++at)
        row = row * 10 + uint32_t(text[at] - L'0');
    // Needs letters, then digits, and nothing behind them; row 0 is refused, as 1 is the first.
    if (!digits || digits == at || at != text.size() || !row || row > kMaxRows || column > kMaxColumns)
        return std::nullopt;
    return QVxCellPlace{row - 1, column - 1};
}

std::wstring QVxCellPlace::GetText() const
{
    std::wstring text = std::to_wstring(row + 1);
    // The letters are put in front from the last to the first: column 27 starts with 28, gives
    // "B", leaves 1, gives "A" and leaves 0. As there is no letter for zero, 1 is taken off each
    // time.
    for (uint32_t rest = column + 1; rest; rest = (rest - 1) / 26)
        text.insert(0, 1, wchar_t(L'A' + (rest - 1) % 26));
    return text;
}

const std::wstring& QVxWorksheet::GetText(const QVxCellPlace& place) const
{
    // Lets a reference be returned for cells without a text too.
    static const std::wstring none;
    const auto found = m_texts.find(place);
    return found == m_texts.end() ? none : found->second;
}

void QVxWorksheet::SetText(const QVxCellPlace& place, const std::wstring& text)
{
    // An empty text neither makes the sheet larger nor removes an earlier one.
    if (text.empty())
        return;
    m_texts.insert_or_assign(place, text);
    Include(place);
}

void QVxWorksheet::SetLacksValue(const QVxCellPlace& place)
{
    m_withoutValue.insert(place);
    Include(place);
}

void QVxWorksheet::Include(const QVxCellPlace& place)
{
    // Counts, not places: a cell in row 11 makes 12 rows.
    m_rows = std::max(m_rows, place.row + 1);
    m_columns = std::max(m_columns, place.column + 1);
}

std::unique_ptr<QVxWorkbook> LibXLUtil::CreateBook(const std::wstring& path)
{
    const std::string file = JAx::MakeNarrowString(path);
    std::error_code error;
    // A missing file gives an error here instead of an exception, and null as the result.
    if (const uint64_t size = std::filesystem::file_size(file, error); error || size > kMaxFile)
        return nullptr;
    auto book = std::make_unique<QVxWorkbook>();
    if (ZippedBook(file).Read(*book))
        return book;
    // The first reader may have added sheets before it failed, and TakeCells relies on starting
    // with none.
    book->clear();
    return ReadOldBook(file, *book) ? std::move(book) : nullptr;
}
