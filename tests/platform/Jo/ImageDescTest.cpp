// Pictures of everything around a place, from files as other programs write them, and from damaged ones.
#include "Jo/ImageDesc.h"

#include <filesystem>
#include <fstream>

namespace {

constexpr int kWidth = 8, kHeight = 4;

// The sky is 2, the ground 0.5, and what lies ahead is red.
std::array<float, 3> ColorAt(int x, int y)
{
    const float light = y < kHeight / 2 ? 2 : 0.5f;
    return {light, x == 3 || x == 4 ? 0 : light, x == 3 || x == 4 ? 0 : light};
}

std::array<uint8_t, 4> PixelAt(int x, int y)
{
    // Three mantissas share one exponent: 128 / 256 × 2^(130 - 128) = 2 for the sky, and 0.5 with
    // the exponent 128, as in ColorAt.
    const uint8_t exponent = y < kHeight / 2 ? 130 : 128, other = x == 3 || x == 4 ? 0 : 128;
    return {128, other, other, exponent};
}

enum class Packing
{
    None,
    Runs,    // of each channel
    Repeats, // of pixels
};

// Writes the picture of ColorAt as a Radiance file: a text header closed by an empty line, the
// size, then the pixels from the top row down. Whatever the packing, reading must give the same
// picture.
std::string MakeHdr(Packing packing)
{
    std::string file = "#?RADIANCE\n# made by hand\nFORMAT=32-bit_rle_rgbe\n\n-Y 4 +X 8\n";
    const auto put = [&](std::initializer_list<int> bytes) { file.append(bytes.begin(), bytes.end()); };
    for (int y = 0; y < kHeight; ++y) {
        if (packing == Packing::Runs) {
            // Marks a row packed by channels; its width follows in two bytes, the high one first.
            put({2, 2, 0, kWidth});
            const int exponent = PixelAt(0, y)[3];
            // A count above 128 means a run: here 8 times 128, the red of the whole row.
            put({128 + kWidth, 128});
            // Green and blue mix both kinds: 3 single bytes, a run of 2 zeros for the red columns
            // 3 and 4, and a run of 3, together 8.
            for (int channel = 1; channel < 3; ++channel)
                put({3, 128, 128, 128, 128 + 2, 0, 128 + 3, 128});
            put({128 + kWidth, exponent});
            continue;
        }
        for (int x = 0; x < kWidth; ++x) {
            const auto pixel = PixelAt(x, y);
            if (packing == Packing::Repeats && x == 1) {
                // A pixel 1, 1, 1, n repeats the one before it n times. It stands for pixels 1 and
                // 2 here, so x skips one more.
                put({1, 1, 1, 2});
                ++x;
            } else {
                put({pixel[0], pixel[1], pixel[2], pixel[3]});
            }
        }
    }
    return file;
}

// Writes the same picture as an uncompressed OpenEXR file: the header attributes, a table with the
// place of each row, then the rows themselves.
std::string MakeExr()
{
    // The length is given because the bytes contain zeros, at which a plain string would end.
    std::string file("\x76\x2f\x31\x01\x02\0\0\0", 8);
    const auto number = [](auto value) {
        return std::string(reinterpret_cast<const char*>(&value), sizeof(value)); // the machine's order is the file's
    };
    const auto attribute = [&](std::string_view name, std::string_view type, const std::string& value) {
        file.append(name).push_back('\0');
        file.append(type).push_back('\0');
        file += number(int32_t(value.size())) + value;
    };
    std::string channels;
    // Listed by the alphabet; the rows below must store their channels in this order.
    for (const char name : {'B', 'G', 'R'})
        channels +=
            std::string{name, '\0'} + number(int32_t(2)) + number(int32_t(0)) + number(int32_t(1)) + number(int32_t(1));
    const std::string window = number(0) + number(0) + number(kWidth - 1) + number(kHeight - 1);
    attribute("channels", "chlist", channels + '\0');
    attribute("compression", "compression", std::string(1, '\0'));
    attribute("dataWindow", "box2i", window);
    attribute("displayWindow", "box2i", window);
    attribute("lineOrder", "lineOrder", std::string(1, '\0'));
    attribute("pixelAspectRatio", "float", number(1.f));
    attribute("screenWindowCenter", "v2f", number(0.f) + number(0.f));
    attribute("screenWindowWidth", "float", number(1.f));
    file.push_back('\0');

    constexpr size_t kRow = kWidth * 3 * sizeof(float);
    // The rows begin after the table of 4 × 8 bytes. Each takes 8 bytes for its number and length
    // and 8 × 3 × 4 = 96 for its floats, so they lie 104 apart.
    const size_t first = file.size() + kHeight * sizeof(uint64_t);
    for (size_t y = 0; y < kHeight; ++y)
        file += number(uint64_t(first + y * (kRow + 8)));
    for (int y = 0; y < kHeight; ++y) {
        file += number(int32_t(y)) + number(int32_t(kRow));
        for (const size_t channel : {2, 1, 0})
            for (int x = 0; x < kWidth; ++x)
                file += number(ColorAt(x, y)[channel]);
    }
    return file;
}

class ImageDesc : public testing::Test
{
protected:
    // Writes the bytes to a temporary file with this extension, lets the member image read it and
    // deletes it. The image keeps its state between calls.
    bool Load(const std::string& file, const char* extension)
    {
        const std::filesystem::path path = std::filesystem::temp_directory_path() / "picture";
        const std::wstring name = path.wstring() + FromAscii(extension);
        // The unnamed stream closes the file at the end of this statement, before Load opens it.
        // Binary mode keeps bytes of value 10 as they are.
        std::ofstream(std::filesystem::path(name), std::ios::binary) << file;
        const bool isLoaded = image.Load(name);
        std::filesystem::remove(name);
        return isLoaded;
    }
    static std::wstring FromAscii(std::string_view text) { return {text.begin(), text.end()}; }

    JOxImageDesc image;
};

TEST_F(ImageDesc, ReadsWhatOtherProgramsWrite)
{
    const std::pair<std::string, const char*> files[] = {{MakeHdr(Packing::None), ".hdr"},
                                                         {MakeHdr(Packing::Runs), ".hdr"},
                                                         {MakeHdr(Packing::Repeats), ".HDR"},
                                                         {MakeExr(), ".exr"}};
    for (const auto& [file, extension] : files) {
        SCOPED_TRACE(file.size());
        // Without this, the picture of the file before could pass for the new one.
        image = {};
        ASSERT_TRUE(Load(file, extension));
        EXPECT_TRUE(image.ShowsEverything());
        EXPECT_EQ(image.GetColor({0, 1, -5}), (JOxColor{2, 0, 0, 1}));
        EXPECT_EQ(image.GetColor({0, -1, -5}), (JOxColor{0.5f, 0, 0, 1}));
        EXPECT_EQ(image.GetColor({5, 1, 0}), (JOxColor{2, 2, 2, 1}));
        const JOxSurroundings surroundings = image.GetSurroundings();
        EXPECT_GT(surroundings.sides[2].green, surroundings.sides[3].green) << "above it is brighter";
        EXPECT_LT(surroundings.sides[5].green, surroundings.sides[4].green) << "red is ahead";
    }
}

TEST_F(ImageDesc, BearsDamagedFiles)
{
    const std::string hdr = MakeHdr(Packing::None);
    ASSERT_TRUE(Load(hdr, ".hdr"));
    // Cuts each file after 0, 7, 14 bytes and so on, so the end falls into headers as well as
    // pixels.
    for (const auto& [file, extension] : {std::pair(hdr, ".hdr"),
                                          {MakeHdr(Packing::Runs), ".hdr"},
                                          {MakeHdr(Packing::Repeats), ".hdr"},
                                          {MakeExr(), ".exr"}})
        for (size_t size = 0; size < file.size(); size += 7)
            EXPECT_FALSE(Load(file.substr(0, size), extension)) << extension << ' ' << size;
    const std::string header = "#?RADIANCE\n\n-Y ";
    // Sizes that the data cannot fill, empty, negative or beyond a signed 32-bit integer, a
    // mirrored row, a row that claims 0x0108 = 264 pixels instead of 8, and a repeat with no pixel
    // before it.
    for (const char* rest : {"30000 +X 30000\n", "0 +X 0\n", "-4 +X 8\n", "4000000000 +X 8\n", "4 -X 8\n",
                             "1 +X 8\n\x02\x02\x01\x08\xff\x01", "1 +X 8\n\x01\x01\x01\xff"})
        EXPECT_FALSE(Load(header + rest, ".hdr")) << rest;
    EXPECT_EQ(image.GetWidth(), kWidth) << "the picture is still there";
}

TEST_F(ImageDesc, KnowsTheSidesOfACube)
{
    // 3 × 4 pixels, one for each side: up, left, ahead, right, down, behind.
    const int sides[4][3] = {{0, 10, 0}, {20, 30, 40}, {0, 50, 0}, {0, 60, 0}};
    // With the exponent 136, a byte b means b / 256 × 2^8 = b, so the numbers above are also the
    // expected colours.
    std::string file = "#?RADIANCE\n\n-Y 4 +X 3\n";
    for (const auto& row : sides)
        for (const int value : row)
            file += std::string{char(value), char(value), char(value), char(136)};
    ASSERT_TRUE(Load(file, ".hdr"));
    EXPECT_TRUE(image.ShowsEverything());
    // The longest component of a direction selects the side; the others just tilt it.
    const std::pair<PkGeVector3d, float> cases[] = {{{0, 1, 0}, 10.f},   {{-1, 0.2, 0}, 20.f}, {{0, 0, -1}, 30.f},
                                                    {{1, 0, 0.5}, 40.f}, {{0, -1, 0}, 50.f},   {{0.3, 0, 1}, 60.f}};
    for (const auto& [way, value] : cases)
        EXPECT_EQ(image.GetColor(way).red, value);
}

} // namespace
