/*
 * Reads a document's grid from its modeling settings and rounds places to it. Steps too small to
 * be seen give way to the distance of the drawn lines, so a place snaps to what the user sees.
 */
#include "QvSrv/Sketch/SketchGrid.h"

#include "ky/Component/ModelingSettings.h"

#include <algorithm>
#include <cmath>

static constexpr double kClosestLines = 5; // pixels

QVxSketchGrid::QVxSketchGrid(const TQuDatabase& database)
{
    const TQuRef<KYxModelingSettings> settings = KYxModelingSettings::Of(database);
    if (!settings)
        return;
    const KYxSketchOptions& options = settings->GetSketchOptions();
    const auto find = [&](const std::wstring& snap) {
        return std::max(settings->GetLength(snap.empty() ? KYxModelingSettings::GetUsualSnap(database) : snap), 0.0);
    };
    step = {find(options.snapX), find(options.snapY)};
    stepsPerLine = std::max(options.snapsPerLine, 1);
    linesPerThickOne = std::max(options.linesPerMajor, 1);
}

double QVxSketchGrid::GetLineDistance(double step, double pixel) const
{
    double distance = step * stepsPerLine;
    // With step 0.5, 2 steps per line, 10 lines per thick one and a pixel of 1, the distance 1 is
    // below 5 and becomes 10. The factor is at least 2, because with 1 the loop would not end.
    while (distance > 0 && distance < kClosestLines * pixel)
        distance *= std::max(linesPerThickOne, 2);
    return distance;
}

PkGeVector2d QVxSketchGrid::GetSeenStep(double pixel) const
{
    const auto find = [&](double way) { return way < kClosestLines * pixel ? GetLineDistance(way, pixel) : way; };
    return {find(step.x), find(step.y)};
}

PkGePoint2d QVxSketchGrid::Snap(const PkGePoint2d& place, double pixel) const
{
    const auto snap = [](double value, double seen) { return seen > 0 ? std::round(value / seen) * seen : value; };
    const PkGeVector2d seen = GetSeenStep(pixel);
    return {snap(place.x, seen.x), snap(place.y, seen.y)};
}
