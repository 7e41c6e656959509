/*
 * Judges two pictures pixel by pixel inside a region. CompareWithKept shrinks what is shown,
 * writes it as a file, reads the kept picture and has CountDifferences go over the whole area of
 * both. Each step that fails ends in a step error.
 */
#include "steps/View/KeptPicture.h"

#include "Scenario.h"

#include <algorithm>
#include <cstdlib>
#include <span>

namespace {
constexpr int kScale = 4; // keeps the files small, and evens out most of what is rounded
constexpr int kVisible = 16;
constexpr size_t kSinglePixels = 5;

// Compares the three low bytes one by one and ignores the top one. A byte that goes from 100 to
// 116 still passes, 117 doesn't.
bool LooksDifferent(uint32_t one, uint32_t other)
{
    for (int shift = 0; shift < 24; shift += 8)
        if (std::abs(int(one >> shift & 0xFF) - int(other >> shift & 0xFF)) > kVisible)
            return true;
    return false;
}
} // namespace

size_t CountDifferences(const Image& one, const Image& other, const Region& area)
{
    size_t count = 0;
    for (const RECT& part : area.Rects())
        for (int y = part.top; y < part.bottom; ++y) {
            // One start index serves both pictures, so they must have the same width, and the area
            // must lie inside both.
            const size_t start = size_t(y) * one.width + part.left, width = part.right - part.left;
            const std::span row = std::span(one.pixels).subspan(start, width);
            const std::span otherRow = std::span(other.pixels).subspan(start, width);
            if (!std::ranges::equal(row, otherRow)) // which is much quicker
                for (size_t x = 0; x < width; ++x)
                    count += LooksDifferent(row[x], otherRow[x]);
        }
    // Five different pixels give 0, six give 6.
    return count > kSinglePixels ? count : 0;
}

void CompareWithKept(const Image& shown, const std::filesystem::path& kept, const std::filesystem::path& written)
{
    const Image now = ScaleImage(shown, shown.width / kScale, shown.height / kScale);
    // Written before the kept picture is read, so that the file is there even when there is
    // nothing to compare with yet.
    if (!now.WritePng(written.string()))
        throw StepError("cannot write " + written.string());
    const Image before = Image::ReadPng(kept.string());
    if (before.IsEmpty())
        throw StepError("there is no picture " + kept.filename().string() + " to compare with");
    if (now.width != before.width || now.height != before.height)
        throw StepError("the view has another size than in " + kept.filename().string());

    if (const size_t differences = CountDifferences(now, before, RECT{0, 0, now.width, now.height}))
        throw StepError(std::to_string(differences) + " pixels look different in " + kept.filename().string());
}
