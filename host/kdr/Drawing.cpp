#include "Drawing.h"

#include <filesystem>
#include <fstream>

namespace {
// False when there aren't so many numbers, or one can't be a coordinate.
template <class... Numbers> bool ReadNumbers(std::istream& line, Numbers&... numbers)
{
    constexpr double kFarthest = 1e9;
    return (line >> ... >> numbers) && ((std::abs(numbers) <= kFarthest) && ...);
}
} // namespace

std::optional<KdrDrawing> KdrDrawing::Read(const std::wstring& path)
{
    std::ifstream file{std::filesystem::path(path)};
    std::string text, word;
    if (!std::getline(file, text) || !text.starts_with("KDR "))
        return {};
    KdrDrawing drawing;
    while (std::getline(file, text)) {
        std::istringstream line(text);
        if (!(line >> word))
            continue;
        bool isRead = false;
        if (word == "units")
            isRead = ReadNumbers(line, drawing.units);
        else if (word == "extents") {
            auto& [low, high] = drawing.extents;
            isRead = ReadNumbers(line, low.x, low.y, high.x, high.y) && low.x <= high.x && low.y <= high.y;
        } else if (word == "line") {
            auto& [start, end] = drawing.lines.emplace_back();
            isRead = ReadNumbers(line, start.x, start.y, end.x, end.y) && !(start == end);
        } else if (word == "circle") {
            auto& [center, radius] = drawing.circles.emplace_back();
            isRead = ReadNumbers(line, center.x, center.y, radius) && radius > 0;
        }
        if (!isRead)
            return {};
    }
    return drawing;
}
