#include "steps/View/KeptPicture.h"

#include "Scenario.h"

#include <cstdlib>

namespace {
constexpr int kScale = 4; // keeps the files small, and evens out most of what is rounded
constexpr int kVisible = 16;
constexpr size_t kSinglePixels = 5;

bool LooksDifferent(uint32_t one, uint32_t other)
{
    for (int shift = 0; shift < 24; shift += 8)
        if (std::abs(int(one >> shift & 0xFF) - int(other >> shift & 0xFF)) > kVisible)
            return true;
    return false;
}
} // namespace

void CompareWithKept(const Image& shown, const std::filesystem::path& kept, const std::filesystem::path& written)
{
    const Image now = ScaleImage(shown, shown.width / kScale, shown.height / kScale);
    if (!now.WritePng(written.string()))
        throw StepError("cannot write " + written.string());
    const Image before = Image::ReadPng(kept.string());
    if (before.IsEmpty())
        throw StepError("there is no picture " + kept.filename().string() + " to compare with");
    if (now.width != before.width || now.height != before.height)
        throw StepError("the view has another size than in " + kept.filename().string());

    size_t differences = 0;
    for (size_t i = 0; i < now.pixels.size(); ++i)
        differences += LooksDifferent(now.pixels[i], before.pixels[i]);
    if (differences > kSinglePixels)
        throw StepError(std::to_string(differences) + " pixels look different in " + kept.filename().string());
}
