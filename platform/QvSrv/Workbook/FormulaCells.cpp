/*
 * Finds the formula cells of an ".xls" file and the results saved with them, working on the raw
 * bytes. A file with the signature is a small file system: Container joins the blocks of the
 * workbook in it, RecordReader steps through the records of that, and ReadFormula makes a cell of
 * each formula. The list of sheets is read first, as it says where the records of each sheet
 * begin. A file without the signature is taken as one bare row of records, and its formulas are
 * reported by place only, without values.
 */
#include "QvSrv/Workbook/FormulaCells.h"

#include "Windows/Text/Format.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <fmt/format.h>

namespace {

// A number at a place; 0 behind the end.
template <class Number> Number Get(std::string_view bytes, size_t place)
{
    // The first test keeps the subtraction from wrapping. The bytes are copied because a number in
    // the file needn't be aligned.
    Number number = 0;
    if (place <= bytes.size() && bytes.size() - place >= sizeof number)
        std::memcpy(&number, bytes.data() + place, sizeof number);
    return number;
}

// --- The file: a small file system -----------------------------------------------------------------------------------

constexpr std::string_view kSignature = "\xD0\xCF\x11\xE0\xA1\xB1\x1A\xE1";

class Container
{
public:
    // The field at 30 is a power of two: 12 stands for 4096, and whatever else is there counts as
    // 512. The file is only viewed, so it must outlive this object.
    explicit Container(std::string_view file) : m_file(file), m_blockSize(Get<uint16_t>(file, 30) == 12 ? 4096 : 512)
    {
        // The header holds the first 109 numbers itself, up to its end: 76 + 4 * 109 = 512.
        constexpr size_t kFirstLists = 109;
        std::string lists(file.substr(std::min(file.size(), size_t(76)), 4 * kFirstLists));
        // More of them may follow in a chain of blocks. Counting the steps ends a chain that leads
        // back into itself.
        uint32_t next = Get<uint32_t>(file, 68);
        for (size_t count = 0; IsBlock(next) && count < CountBlocks(); ++count) {
            const std::string_view block = GetBlock(next);
            lists += block.substr(0, m_blockSize - 4); // the last one names the next of these blocks
            next = Get<uint32_t>(block, m_blockSize - 4);
        }
        // Each block needs 4 bytes in m_next, so a list that names the same blocks repeatedly
        // can't make it grow much beyond that. Unused places fail IsBlock.
        for (size_t i = 0; i < lists.size() && m_next.size() < 4 * CountBlocks(); i += 4)
            if (const uint32_t list = Get<uint32_t>(lists, i); IsBlock(list))
                m_next += GetBlock(list);
    }

    std::string ReadWorkbook() const
    {
        constexpr size_t kEntry = 128;
        const std::string folder = ReadChain(Get<uint32_t>(m_file, 48));
        std::string small; // files that share blocks
        for (size_t at = 0; at + kEntry <= folder.size(); at += kEntry) {
            const std::string_view entry = std::string_view(folder).substr(at, kEntry);
            const uint32_t start = Get<uint32_t>(entry, 116), size = Get<uint32_t>(entry, 120);
            // The entry of kind 5 is the root, whose chain holds all small blocks. It has to come
            // before the workbook for a small workbook to be found.
            if (entry[66] == 5)
                small = ReadChain(start);
            if (!IsNamed(entry, "Workbook") && !IsNamed(entry, "Book"))
                continue;
            // Chains give whole blocks, so the rest is cut off: 5000 bytes in blocks of 512 arrive
            // as 5120.
            std::string content = size < Get<uint32_t>(m_file, 56) ? ReadSmall(small, start) : ReadChain(start);
            content.resize(std::min(content.size(), size_t(size)));
            return content;
        }
        return {};
    }

private:
    static bool IsNamed(std::string_view entry, std::string_view name)
    {
        // Names are stored in UTF-16 and their length counts the closing zero: "Book" has 4 * 2 +
        // 2 = 10 bytes. Comparing the length keeps out longer names that begin alike.
        std::string wide;
        for (const char letter : name)
            wide += {letter, '\0'};
        return Get<uint16_t>(entry, 64) == wide.size() + 2 && entry.starts_with(wide);
    }

    size_t CountBlocks() const { return m_file.size() / m_blockSize; }
    // The header takes the place of one block, so block 0 is the second: a file of 10 blocks has
    // the numbers 0 to 8. Marks such as 0xFFFFFFFF, which end a chain, are too large to pass.
    bool IsBlock(uint32_t block) const { return size_t(block) + 1 < CountBlocks(); }
    std::string_view GetBlock(uint32_t block) const
    {
        return m_file.substr((size_t(block) + 1) * m_blockSize, m_blockSize);
    }

    std::string ReadChain(uint32_t block) const
    {
        std::string content;
        for (size_t count = 0; IsBlock(block) && count < CountBlocks(); ++count) {
            content += GetBlock(block);
            block = 4 * size_t(block) < m_next.size() ? Get<uint32_t>(m_next, 4 * size_t(block)) : UINT32_MAX;
        }
        return content;
    }

    std::string ReadSmall(std::string_view small, uint32_t block) const
    {
        constexpr size_t kSmallBlock = 64;
        const std::string next = ReadChain(Get<uint32_t>(m_file, 60));
        std::string content;
        // Small blocks have a table of their own. The second test ends a chain that runs in a
        // circle.
        while (size_t(block) * kSmallBlock < small.size() && content.size() < small.size()) {
            content += small.substr(size_t(block) * kSmallBlock, kSmallBlock);
            block = 4 * size_t(block) < next.size() ? Get<uint32_t>(next, 4 * size_t(block)) : UINT32_MAX;
        }
        return content;
    }

    std::string_view m_file;
    size_t m_blockSize;
    std::string m_next; // of each block the one behind it
};

// --- The workbook: a row of records ----------------------------------------------------------------------------------

enum ERecord : uint16_t
{
    kFormula = 0x6,
    kEnd = 0xA,
    kSheet = 0x85,
    kText = 0x207,
    kBegin = 0x809, // of a sheet, or of a chart on it
};

class RecordReader
{
public:
    RecordReader(std::string_view book, size_t start) : m_rest(book.substr(std::min(start, book.size()))) {}

    // False at the end and also for a record that is cut off, whose remaining bytes are then in
    // content.
    bool Next()
    {
        if (m_rest.size() < 4)
            return false;
        type = Get<uint16_t>(m_rest, 0);
        const size_t size = Get<uint16_t>(m_rest, 2);
        content = m_rest.substr(4, size);
        m_rest.remove_prefix(4 + content.size());
        return content.size() == size;
    }

    uint16_t type = 0;
    std::string_view content;

private:
    std::string_view m_rest;
};

// Of a whole record. Letters of a country are written in its own way in older files, which can't be told apart.
bool ReadText(std::string_view content, std::string& text)
{
    // The size of the record tells the forms apart: "Abc" takes 6 bytes with the mark 0, 9 with
    // the mark 1, and 5 in older files, which have no mark.
    const size_t length = Get<uint16_t>(content, 0);
    const bool isWide = content.size() == 3 + 2 * length && content[2] == 1;
    if (isWide || (content.size() == 3 + length && content[2] == 0)) {
        std::u16string letters;
        for (size_t i = 0; i < length; ++i)
            letters += isWide ? Get<char16_t>(content, 3 + 2 * i) : char16_t(uint8_t(content[3 + i]));
        text = ToUtf8(FromUtf16(letters));
        return true;
    }
    text = content.substr(std::min(content.size(), size_t(2)));
    return text.size() == length && std::ranges::all_of(text, [](char letter) { return letter > 0; });
}

QVxFormulaCell ReadFormula(const RecordReader& record, uint32_t sheet)
{
    QVxFormulaCell cell{sheet, Get<uint16_t>(record.content, 0), Get<uint16_t>(record.content, 2)};
    constexpr size_t kResult = 6, kOptions = 14;
    enum EKind : uint8_t
    {
        TextFollows,
        Truth,
        Error,
        EmptyText,
    };
    if (record.content.size() <= kOptions)
        return cell;
    // The result is a double unless its last two bytes are 0xFFFF. Then its first byte says what
    // kind of result it is.
    if (Get<uint16_t>(record.content, kResult + 6) != 0xFFFF) {
        const auto value = Get<double>(record.content, kResult);
        cell.hasValue = std::isfinite(value);
        cell.text = QVxFormatCellNumber(value);
        return cell;
    }
    const auto kind = Get<uint8_t>(record.content, kResult);
    if (kind == Truth)
        cell.text = record.content[kResult + 2] ? "1" : "0";
    else if (kind == TextFollows) {
        // The text is in a later record. Looking ahead with a copy leaves the caller's reader at
        // the formula.
        RecordReader next = record;
        constexpr uint16_t kBetween[] = {0x221, 0x236, 0x4BC}; // say of what table the formula is a part
        while (next.Next() && std::ranges::count(kBetween, next.type))
            ;
        cell.hasValue = next.type == kText && ReadText(next.content, cell.text);
        return cell;
    }
    // Programs that compute nothing write an empty text, and want it computed when the file is opened.
    const bool isComputed = (record.content[kOptions] & 3) == 0;
    // Errors never count as a value, and an empty text does only when both low bits of the options
    // are clear.
    cell.hasValue = kind == Truth || (kind == EmptyText && isComputed);
    return cell;
}

} // namespace

std::string QVxFormatCellNumber(double number)
{
    constexpr double kWhole = 1e15; // beyond it not every whole number has one of its own
    // 15 digits hide the rounding of binary fractions, so 0.1 + 0.2 gives 0.3. 1e15 itself already
    // goes that way and gives 1e+15, as do infinity and NaN, which fail one of the tests.
    const bool isWhole = number == std::trunc(number) && std::abs(number) < kWhole;
    return isWhole ? fmt::format("{:.0f}", number) : fmt::format("{:.15g}", number);
}

std::vector<QVxFormulaCell> QVxReadFormulaCells(std::string_view file)
{
    std::vector<QVxFormulaCell> cells;
    if (!file.starts_with(kSignature)) { // one sheet, in which nobody stores tables any more
        constexpr uint16_t kFormulas[] = {0x6, 0x206, 0x406};
        for (RecordReader record(file, 0); record.Next();)
            if (std::ranges::count(kFormulas, record.type))
                cells.push_back({0, Get<uint16_t>(record.content, 0), Get<uint16_t>(record.content, 2)});
        return cells;
    }
    const std::string book = Container(file).ReadWorkbook();
    uint32_t sheet = 0;
    // Each kSheet record starts with the place of its sheet in the book, and each raises the sheet
    // number.
    for (RecordReader list(book, 0); list.Next() && list.type != kEnd;) {
        if (list.type != kSheet)
            continue;
        int depth = 0;
        for (RecordReader record(book, Get<uint32_t>(list.content, 0)); record.Next();) {
            // A chart inside a sheet has its own begin and end, so the depth goes 1, 2, 1, 0 and
            // only the last end closes the sheet.
            depth += record.type == kBegin;
            if (record.type == kEnd && --depth <= 0)
                break;
            if (record.type == kFormula)
                cells.push_back(ReadFormula(record, sheet));
        }
        ++sheet;
    }
    return cells;
}
