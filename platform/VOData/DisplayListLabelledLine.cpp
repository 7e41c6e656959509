#include "VOData/DisplayListLabelledLine.h"

#include "VOData/DisplayListText.h"
#include "VOData/GraphicsContext.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(VOxDisplayListLabelledLine, VOxDisplayListPolyLine)

VOxDisplayListLabelledLine::VOxDisplayListLabelledLine(std::vector<PkGePoint3d> points, const VOxDisplayListText& label)
    : VOxDisplayListPolyLine(std::move(points)), m_textPoint(label.GetPosition()), m_textSize(label.GetSize())
{
}

void VOxDisplayListLabelledLine::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* /*attributes*/)
{
    JOxDrawTarget& target = *graphics->GetDrawTarget();
    const PkGePoint3d middle = target.ModelToDevice(m_textPoint);
    constexpr double kGap = 3, kSame = 1e-9;
    const double halfSize[2] = {m_textSize.x / 2 + kGap, m_textSize.y / 2 + kGap};
    for (size_t i = 1; i < GetPoints().size(); ++i) {
        const PkGePoint3d &from = GetPoints()[i - 1], &to = GetPoints()[i];
        const PkGePoint3d start = target.ModelToDevice(from), end = target.ModelToDevice(to);
        double enter = 0, leave = 1; // the part of the segment behind the text
        for (const int axis : {0, 1}) {
            const double way = end[axis] - start[axis], distance = middle[axis] - start[axis];
            if (std::abs(way) < kSame) {
                if (std::abs(distance) > halfSize[axis])
                    leave = 0;
                continue;
            }
            const double a = (distance - halfSize[axis]) / way, b = (distance + halfSize[axis]) / way;
            enter = std::max(enter, std::min(a, b));
            leave = std::min(leave, std::max(a, b));
        }
        if (enter >= leave) {
            target.DrawLine(from, to);
            continue;
        }
        if (enter > 0)
            target.DrawLine(from, from + (to - from) * enter);
        if (leave < 1)
            target.DrawLine(from + (to - from) * leave, to);
    }
}
