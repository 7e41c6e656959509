/*
 * Draws a chain of lines with a gap where its text stands. Draw asks the label for its rectangle
 * in pixels, finds which part of each segment runs through it on the screen, and draws what is
 * left on either side in model coordinates. The gap is worked out anew at each drawing from the
 * target's view and modeling matrix, so it follows every zoom.
 */
#include "VOData/DisplayListLabelledLine.h"

#include "VOData/DisplayListText.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PickVolume.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(VOxDisplayListLabelledLine, VOxDisplayListPolyLine)

VOxLineLabel::VOxLineLabel(const VOxDisplayListText& text) : position(text.GetPosition())
{
    const PkGeVector3d half = text.GetSize().asVector() / 2;
    box = {PkGePoint3d() - half, PkGePoint3d() + half};
}

auto VOxLineLabel::GetPlace(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const -> Place
{
    const double size = isInModel ? 1 / VOxPixelLength(view).Inside(toScene).At(position) : 1;
    const PkGePoint3d point = view.ToDevice(toScene * position), inBox = box.Center();
    const PkGeVector3d whole = box.Max() - box.Min();
    // Up in the box means a smaller y on the screen, hence the minus.
    return {{point.x + inBox.x * size, point.y - inBox.y * size, 0}, whole.x * size / 2, whole.y * size / 2};
}

void VOxDisplayListLabelledLine::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*)
{
    Draw(*graphics->GetDrawTarget(), GetPoints(), m_label);
}

void VOxDisplayListLabelledLine::Draw(JOxDrawTarget& target, const std::vector<PkGePoint3d>& points,
                                      const VOxLineLabel& label)
{
    if (label.box.IsEmpty())
        return target.DrawPolyline(points);
    constexpr double kGap = 3, kSame = 1e-9;
    const VOxLineLabel::Place text = label.GetPlace(target.GetViewTransform(), target.GetModelingMatrix());
    const double halfSize[2] = {text.halfWidth + kGap, text.halfHeight + kGap};
    for (size_t i = 1; i < points.size(); ++i) {
        const PkGePoint3d &from = points[i - 1], &to = points[i];
        const PkGePoint3d start = target.ModelToDevice(from), end = target.ModelToDevice(to);
        double enter = 0, leave = 1; // the part of the segment behind the text
        for (const int axis : {0, 1}) {
            const double way = end[axis] - start[axis], distance = text.middle[axis] - start[axis];
            // The segment doesn't move on this axis, so way can't be a divisor. Either it passes
            // beside the text, and leave = 0 drops the gap, or this axis sets no limit.
            if (std::abs(way) < kSame) {
                if (std::abs(distance) > halfSize[axis])
                    leave = 0;
                continue;
            }
            // From x 0 to 100, with the text at 50 and a half size of 20, a is 0.3 and b is 0.7,
            // which leaves the gap between them. A segment that runs backwards swaps the two,
            // hence min and max.
            const double a = (distance - halfSize[axis]) / way, b = (distance + halfSize[axis]) / way;
            enter = std::max(enter, std::min(a, b));
            leave = std::min(leave, std::max(a, b));
        }
        if (enter >= leave) {
            target.DrawLine(from, to);
            continue;
        }
        // A perspective shortens what is further away.
        const bool isPerspective = target.GetViewTransform().IsPerspective();
        // Turns a part of the way on the screen into one in the model. With start.z 2 and end.z 1,
        // half the way becomes 0.5 * 2 / 1.5, two thirds.
        const auto at = [&](double part) {
            return from + (to - from) * (isPerspective ? part * start.z / (end.z + part * (start.z - end.z)) : part);
        };
        if (enter > 0)
            target.DrawLine(from, at(enter));
        if (leave < 1)
            target.DrawLine(at(leave), to);
    }
}
