#include "VOData/DisplayListLabelledLine.h"

#include "VOData/DisplayListText.h"
#include "VOData/GraphicsContext.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(VOxDisplayListLabelledLine, VOxDisplayListPolyLine)

VOxLineLabel::VOxLineLabel(const VOxDisplayListText& text) : position(text.GetPosition())
{
    const PkGeVector3d half = text.GetSize().asVector() / 2;
    box = {PkGePoint3d() - half, PkGePoint3d() + half};
}

namespace {
// Of a length of 1 that lies across the view.
double GetPixels(const JOxDrawTarget& target, const PkGePoint3d& place)
{
    const JOxViewTransform& view = target.GetViewTransform();
    const PkGeMatrix3d& toScene = target.GetModelingMatrix();
    const PkGePoint3d point = toScene * place;
    const PkGeVector3d across = view.right * (toScene * PkGeVector3d::kXAxis).length();
    return view.ToDevice(point).distanceTo(view.ToDevice(point + across));
}
} // namespace

void VOxDisplayListLabelledLine::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes)
{
    if (m_label.box.IsEmpty())
        return VOxDisplayListPolyLine::OnDraw(graphics, attributes);
    JOxDrawTarget& target = *graphics->GetDrawTarget();
    constexpr double kGap = 3, kSame = 1e-9;
    const double size = m_label.isInModel ? GetPixels(target, m_label.position) : 1;
    const PkGePoint3d position = target.ModelToDevice(m_label.position), inBox = m_label.box.Center();
    const PkGePoint3d middle{position.x + inBox.x * size, position.y - inBox.y * size, 0};
    const PkGeVector3d whole = m_label.box.Max() - m_label.box.Min();
    const double halfSize[2] = {whole.x * size / 2 + kGap, whole.y * size / 2 + kGap};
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
        // A perspective shortens what is further away.
        const bool isPerspective = target.GetViewTransform().IsPerspective();
        const auto at = [&](double part) {
            return from + (to - from) * (isPerspective ? part * start.z / (end.z + part * (start.z - end.z)) : part);
        };
        if (enter > 0)
            target.DrawLine(from, at(enter));
        if (leave < 1)
            target.DrawLine(at(leave), to);
    }
}
