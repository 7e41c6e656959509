/*
 * Draws a polyline in dashes by walking along its segments and through the pattern at the same
 * time, so that the pattern runs on around corners, or as a continuous line when the pattern is
 * not worth showing.
 */
#include "VOData/DisplayListDashedLine.h"

#include "VOData/GraphicsContext.h"

TQU_TRANSIENT_META_IMPL(VOxDisplayListDashedLine, VOxDisplayListPolyLine)

// A pattern too fine to be seen, or without any length, is a continuous line.
bool VOxDisplayListDashedLine::ShowsDashes(const std::vector<double>& dashes, const JOxDrawTarget& target) const
{
    constexpr double kFinest = 3; // pixels
    constexpr double kMost = 10000;
    double pattern = 0, whole = 0;
    for (const double dash : dashes)
        pattern += std::abs(dash);
    for (size_t i = 1; i < GetPoints().size(); ++i)
        whole += GetPoints()[i - 1].distanceTo(GetPoints()[i]);
    // Both comparisons are strict, so an empty or all-zero pattern fails. OnDraw relies on this:
    // it reads the first element and needs some length to advance.
    return pattern > target.DeviceToModel(kFinest, 0) && whole < kMost * pattern;
}

void VOxDisplayListDashedLine::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes)
{
    JOxDrawTarget& target = *graphics->GetDrawTarget();
    const std::vector<double> dashes = GetDashes();
    if (!ShowsDashes(dashes, target)) {
        VOxDisplayListPolyLine::OnDraw(graphics, attributes);
        return;
    }

    constexpr double kNothing = 1e-9; // what rounding leaves of an element
    size_t element = 0;
    double left = std::abs(dashes[0]); // of the element
    std::vector<PkGePoint3d> dash;
    // Draws the points gathered so far as one polyline. After a gap there are none and nothing is
    // drawn.
    const auto end = [&] {
        if (!dash.empty())
            target.DrawPolyline(dash);
        dash.clear();
    };
    const std::vector<PkGePoint3d>& points = GetPoints();
    for (size_t i = 1; i < points.size(); ++i) {
        const PkGeVector3d way = points[i] - points[i - 1];
        const double length = way.length();
        // With dashes 2 and -1, a segment of 5 gives a dash from 0 to 2, a gap to 3 and a dash to
        // 5. A segment without length is skipped, which also avoids dividing by zero.
        for (double at = 0; at < length;) {
            const double next = std::min(length, at + left);
            if (dashes[element] >= 0) {
                if (dash.empty())
                    dash.push_back(points[i - 1] + way * (at / length));
                dash.push_back(points[i - 1] + way * (next / length));
            }
            left -= next - at;
            at = next;
            // The segment ended before the element did. The dash stays open, and the next segment
            // adds to it, so it bends around the corner.
            if (left > kNothing)
                continue;
            end();
            element = (element + 1) % dashes.size();
            left = std::abs(dashes[element]);
        }
    }
    end();
}
