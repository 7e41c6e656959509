/*
 * Reads a drawing from text, one line at a time, into shapes and into a list of entities in the
 * order of the file. A line's shape is filled first and judged afterwards; one bad or unknown line
 * makes Read return nothing, so half-filled shapes never reach a caller.
 */
#include "Drawing.h"

#include "Windows/System/Path.h"

#include <fstream>

namespace {
// False when there aren't so many numbers, or one can't be a coordinate.
template <class... Numbers> bool ReadNumbers(std::istream& line, Numbers&... numbers)
{
    constexpr double kFarthest = 1e9;
    // NaN fails this comparison too, so it is refused just as 2e9 is.
    return (line >> ... >> numbers) && ((std::abs(numbers) <= kFarthest) && ...);
}

std::vector<PkGePoint3d> ReadPoints(std::istream& line)
{
    std::vector<PkGePoint3d> points;
    for (PkGePoint3d point; ReadNumbers(line, point.x, point.y);)
        points.push_back(point);
    return points;
}
} // namespace

std::optional<KdrDrawing> KdrDrawing::Read(const std::wstring& path)
{
    std::ifstream file{ToPath(path)};
    std::string text, word;
    // A file that can't be opened fails at this first getline and ends here too.
    if (!std::getline(file, text) || !text.starts_with("KDR "))
        return {};
    KdrDrawing drawing;
    uint32_t block = 0, lastBlock = 0; // that is open at present; 0: none
    while (std::getline(file, text)) {
        std::istringstream line(text);
        if (!(line >> word))
            continue;
        // Stays false for a word that no branch knows, which refuses the whole file.
        bool isRead = false;
        if (word == "units")
            isRead = ReadNumbers(line, drawing.units);
        else if (word == "extents") {
            auto& [low, high] = drawing.extents;
            isRead = ReadNumbers(line, low.x, low.y, high.x, high.y) && low.x <= high.x && low.y <= high.y;
        } else if (word == "line") {
            auto& [start, end] = drawing.lines.emplace_back();
            isRead = ReadNumbers(line, start.x, start.y, end.x, end.y) && !(start == end);
            drawing.entities.push_back(
                {.kind = KYxKdrEntity::Line, .block = block, .points = {{start.x, start.y, 0}, {end.x, end.y, 0}}});
        } else if (word == "circle") {
            auto& [center, radius] = drawing.circles.emplace_back();
            isRead = ReadNumbers(line, center.x, center.y, radius) && radius > 0;
            drawing.entities.push_back(
                {.kind = KYxKdrEntity::Circle, .block = block, .points = {{center.x, center.y, 0}}, .radius = radius});
        } else if (word == "point" || word == "polyline") {
            const std::vector<PkGePoint3d> points = ReadPoints(line);
            const bool isPoint = word == "point";
            isRead = isPoint ? points.size() == 1 : points.size() > 1;
            // Equal neighbours give no line, since a line needs length: 0 0, 20 0, 20 0, 20 10
            // makes two lines, while the entity keeps all four points.
            for (size_t i = 1; isRead && i < points.size(); ++i)
                if (!(points[i - 1] == points[i]))
                    drawing.lines.push_back({{points[i - 1].x, points[i - 1].y}, {points[i].x, points[i].y}});
            if (isRead && isPoint)
                drawing.points.emplace_back(points[0].x, points[0].y);
            drawing.entities.push_back(
                {.kind = isPoint ? KYxKdrEntity::Point : KYxKdrEntity::Polyline, .block = block, .points = points});
        } else if (word == "block" || word == "end") {
            // A block may begin only when none is open, and end only when one is, so blocks don't
            // nest. The words block, end, block give the numbers 1, 0, 2.
            isRead = (word == "end") == (block != 0);
            block = word == "block" ? ++lastBlock : 0;
        }
        if (!isRead)
            return {};
    }
    return drawing;
}
