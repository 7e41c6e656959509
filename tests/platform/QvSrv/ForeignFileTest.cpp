// Files that are damaged, or made on purpose: they are small, and say that they hold more than there is.
#include "Bench.h"
#include "Jo/ImageProvider.h"
#include "QvSrv/Workbook/FormulaCells.h"
#include "QvSrv/Workbook/Workbook.h"
#include "Vy-Qoj/BodyArchive.h"
#include "Vy-Qoj/Modeling.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Util.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <limits>
#include <random>

namespace {
// Writes the bytes of the number as they lie in memory, without looking whether they fit: the
// string must already reach to place + sizeof number. The type of the argument sets the width,
// hence the casts and the u of the literals.
template <class Number> void Put(std::string& bytes, size_t place, Number number)
{
    std::memcpy(bytes.data() + place, &number, sizeof number);
}

uint64_t ChecksumOf(std::string_view bytes)
{
    // FNV-1a with 64 bits. The cast to an unsigned byte matters: a negative char would otherwise
    // be widened with ones and flip the upper bits of the sum.
    uint64_t sum = 0xcbf29ce484222325u;
    for (const char byte : bytes)
        sum = (sum ^ static_cast<uint8_t>(byte)) * 0x100000001b3u;
    return sum;
}

// A header, the list of blocks, a folder, and a workbook whose one sheet has two numbers and some formulas.
std::string MakeOldWorkbook(uint16_t lengthOfName)
{
    // Block n of the file starts at (n + 1) * 512, as the header takes the first 512 bytes: the
    // list is block 0, the folder block 1, and the workbook blocks 2 to 9.
    constexpr size_t kBlock = 512, kList = kBlock, kFolder = 2 * kBlock, kBook = 3 * kBlock;
    constexpr uint32_t kNone = 0xFFFFFFFF, kEnd = 0xFFFFFFFE;
    std::string bytes(kBook + 8 * kBlock, '\0');
    std::memcpy(bytes.data(), "\xD0\xCF\x11\xE0\xA1\xB1\x1A\xE1", 8);
    const uint16_t version[]{0x3E, 3, 0xFFFE, 9, 6};
    std::memcpy(bytes.data() + 24, version, sizeof version);
    for (const auto& [place, value] :
         {std::pair(44, 1u), std::pair(48, 1u), std::pair(56, 4096u), std::pair(60, kEnd), std::pair(68, kEnd)})
        Put(bytes, size_t(place), value);
    // Starts at 80, since the four bytes at 76 must stay zero: they say that block 0 holds the
    // list. The loop runs on through the list itself, whose used entries are set afterwards.
    for (size_t place = 80; place < kFolder; place += 4)
        Put(bytes, place, kNone);
    Put(bytes, kList, 0xFFFFFFFD);
    Put(bytes, kList + 4, kEnd);
    // Chains 2 to 3 and so on up to 9, which ends it. These eight blocks make 4096 bytes, just the
    // limit written at 56, so the workbook lies in ordinary blocks and not among the small
    // streams.
    for (uint32_t block = 2; block < 10; ++block)
        Put(bytes, kList + 4 * block, block < 9 ? block + 1 : kEnd);
    // The length counts bytes, two for each character and two for the closing zero: 22 for Root
    // Entry, 18 for Workbook. Only the root, kind 5, points to a child, which is entry 1.
    const auto name = [&](size_t entry, std::string_view text, uint16_t length, char kind) {
        for (size_t i = 0; i < text.size(); ++i)
            bytes[entry + 2 * i] = text[i];
        Put(bytes, entry + 64, length);
        bytes[entry + 66] = kind;
        for (const size_t relative : {68, 72, 76})
            Put(bytes, entry + relative, kind == 5 && relative == 76 ? 1 : kNone);
    };
    name(kFolder, "Root Entry", lengthOfName, 5);
    name(kFolder + 128, "Workbook", 18, 2);
    Put(bytes, kFolder + 128 + 116, 2u);
    Put(bytes, kFolder + 128 + 120, uint32_t(8 * kBlock));

    size_t place = kBook;
    const auto record = [&](uint16_t type, std::string_view content) {
        Put(bytes, place, type);
        Put(bytes, place + 2, uint16_t(content.size()));
        std::ranges::copy(content, bytes.begin() + ptrdiff_t(place) + 4);
        place += 4 + content.size();
    };
    const auto begin = [&](char kind) {
        record(0x809, std::string{0, 6, kind, 0, '\xBB', '\x0D', '\xCC', 7, 0, 0, 0, 0, 6, 0, 0, 0});
    };
    const auto number = [&](char row, char column, double value) {
        std::string cell{row, 0, column, 0, 0, 0};
        cell.resize(14);
        Put(cell, 6, value);
        record(0x203, cell);
    };
    const auto formula = [&](char row, char column, std::string_view result) {
        std::string cell{row, 0, column, 0, 0, 0};
        cell += result;
        cell.resize(22);
        record(0x6, cell);
    };
    begin(5);
    // Where the sheet starts is known only once the records before it are written. The spot for it
    // inside the 0x85 record is kept here and filled in below, counted from the start of the
    // workbook.
    const size_t sheet = place + 4;
    record(0x85, std::string{0, 0, 0, 0, 0, 0, 1, 0, 'S'});
    record(0xA, {});
    Put(bytes, sheet, uint32_t(place - kBook));
    begin(0x10);
    record(0x200, std::string{0, 0, 0, 0, 4, 0, 0, 0, 0, 0, 2, 0, 0, 0});
    number(0, 0, 1.5);
    number(1, 1, -2.25);
    std::string value(8, '\0');
    Put(value, 0, 1234567890.125);
    formula(1, 0, value);
    // Two bytes of 0xFF at the end say that the result is no number, and the first byte then gives
    // its kind: 0 is a text, which the next record brings, 2 an error, 3 an empty text.
    formula(2, 0, std::string{0, 0, 0, 0, 0, 0, '\xFF', '\xFF'});
    record(0x207, std::string{2, 0, 0, 'm', '\xB2'});
    formula(2, 1, std::string{2, 0, 7, 0, 0, 0, '\xFF', '\xFF'}); // divided by zero
    formula(3, 0, std::string{3, 0, 0, 0, 0, 0, '\xFF', '\xFF'}); // an empty text
    record(0xA, {});
    return bytes;
}
} // namespace

TEST(ForeignFile, OfAnOldWorkbookCantReachBehindItsEnd)
{
    const auto file = std::filesystem::temp_directory_path() / ("old" + std::to_string(getpid()) + ".xls");
    const auto read = [&](uint16_t lengthOfName) {
        // The stream is a temporary, so the file is complete and closed before it is read.
        std::ofstream(file, std::ios::binary) << MakeOldWorkbook(lengthOfName);
        return LibXLUtil::CreateBook(file.wstring());
    };
    const std::unique_ptr<QVxWorkbook> book = read(22);
    ASSERT_TRUE(book && book->size() == 1);
    EXPECT_EQ(book->front().GetText({0, 0}), L"1.5");
    EXPECT_EQ(book->front().GetText({1, 1}), L"-2.25");
    EXPECT_EQ(book->front().GetText({1, 0}), L"1234567890.125");
    EXPECT_EQ(book->front().GetText({2, 0}), L"m²");
    EXPECT_TRUE(book->front().LacksValue({2, 1}));
    EXPECT_FALSE(book->front().LacksValue({3, 0}));
    EXPECT_FALSE(read(0xFFFF));
    std::filesystem::remove(file);
}

TEST(ForeignFile, DamagedOldWorkbooksEndTheirFormulasSomewhere)
{
    const std::string whole = MakeOldWorkbook(22);
    EXPECT_EQ(QVxReadFormulaCells(whole).size(), 4u);
    std::minstd_rand random(7);
    size_t most = 0;
    for (int i = 0; i < 5000; ++i) {
        // Every third round cuts the file at a random length, then one to four bytes change. The
        // fixed seed repeats the same damage in each run.
        std::string damaged = whole.substr(0, i % 3 ? whole.size() : random() % whole.size());
        // The records end at byte 1764, so the limit of 2400 keeps changes from being spent on the
        // empty rest of the 5632 bytes.
        for (int change = 0; change < 1 + i % 4 && !damaged.empty(); ++change)
            damaged[random() % std::min<size_t>(damaged.size(), 2400)] = char(random() >> 8);
        most = std::max(most, QVxReadFormulaCells(damaged).size());
    }
    // A chain of blocks that runs in a circle, or a record that does not move on, would show as
    // more formulas than the file has bytes.
    EXPECT_LT(most, whole.size());
}

TEST(ForeignFile, HoldsNoKindThatNobodyKnows)
{
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "kinds";
    std::filesystem::create_directories(folder);
    Bench bench{folder};
    bench.Play({"part", "box 0 0 0  4 3 2", "annotate dimension W 0 0 2  4 0 2 at 2 -1 2", "sketch \"XY Plane\"",
                "line 0 0  4 0", "constrain horizontal Line3", "dimension distance Line3 at 2 -1", "save p.qpk",
                "close"});
    std::ostringstream text;
    text << std::ifstream(folder / "p.qpk").rdbuf();
    const auto opens = [&](std::string_view before, std::string_view after) {
        // A fresh copy for each try, so that one change alone is tested. Words that are not found
        // are reported before replace throws for them.
        std::string changed = text.str();
        const size_t place = changed.find(before);
        EXPECT_NE(place, changed.npos) << before;
        std::ofstream(folder / "changed.qpk") << changed.replace(place, before.size(), after);
        ZOxSceneDoc* document = nullptr;
        return KAxUtil::GetDocManager()->LoadDocument((folder / "changed.qpk").wstring(), document).IsOk();
    };
    for (const auto& [before, after] : {std::pair(" kind -1 ", " kind 255 "),
                                        {" kind -1 ", " kind -2 "},
                                        {" type 1 ", " type 255 "},
                                        {" type 101 ", " type 255 "}})
        EXPECT_FALSE(opens(before, after)) << before;
}

TEST(ForeignFile, OfAPictureCantTakeAllMemory)
{
    const auto read = [](int32_t width, int32_t height) {
        // A bitmap with 24 bits per pixel: 60 pixels make 180 bytes a row, so 20 rows and 54 bytes
        // of header fit into 5000. The other height asks for 180 * 8388638 bytes, about 1.5 GB.
        std::string bytes(5000, '\0');
        bytes[0] = 'B';
        bytes[1] = 'M';
        Put(bytes, 2, uint32_t(bytes.size()));
        Put(bytes, 10, 54u);
        Put(bytes, 14, 40u);
        Put(bytes, 18, width);
        Put(bytes, 22, height);
        Put(bytes, 26, uint16_t(1));
        Put(bytes, 28, uint16_t(24));
        return JOxImageUtils::ReadImageFile(std::as_bytes(std::span(bytes)));
    };
    EXPECT_EQ(read(60, 20).height, 20);
    EXPECT_TRUE(read(60, 8'388'638).IsEmpty());
}

// What is no number would keep the mesher busy for ever.
TEST(ForeignFile, HoldsNoBodyWithoutNumbers)
{
    const VYxBODY body = vyx::create_cylinder({8, 1, 0}, {0, 0, 1}, 0.5, 7.25, {1});
    const uint64_t owner = 7;
    std::string bytes = vyx::write_bodies({&body, 1});
    const size_t start = bytes.find('\n') + 1;
    const std::string version = bytes.substr(0, bytes.find(' ') + 1);
    std::string content = bytes.substr(start);
    // Computes the checksum anew each time, so that changed content is refused for what it holds
    // and not for a wrong sum. The first reading shows that a header made this way is accepted.
    const auto read = [&] {
        return vyx::read_bodies(version + std::to_string(ChecksumOf(content)) + '\n' + content, {&owner, 1});
    };
    EXPECT_EQ(read().size(), 1u);

    double height = 7.25;
    std::string sought(sizeof height, '\0');
    Put(sought, 0, height);
    size_t place = content.find(sought);
    ASSERT_NE(place, content.npos);
    // 7.25 is exact in binary, so its eight bytes can be sought. Each find is overwritten, so
    // searching from the front again ends once none is left.
    for (; place != content.npos; place = content.find(sought))
        Put(content, place, std::numeric_limits<double>::quiet_NaN());
    EXPECT_TRUE(read().empty());
}
