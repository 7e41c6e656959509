// What a triad shows of a drag: how far it went, how much it turned.
#include "Command/Triad/DisplayListTorus.h"
#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadDisplayListBuilder.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/DisplayListText.h"
#include "ZOUI/WAxUtils.h"

#include <cmath>
#include <iomanip>
#include <numbers>

using T = WAxTriadTypes;
namespace Flag = QVxTriadDisplayFlag;

namespace {
const PkGePoint3d kTriadOrigin = PkGePoint3d::kOrigin;
constexpr double kTipRadius = 0.1;
constexpr T::EHotZone kDragAxes[] = {T::DragX, T::DragY, T::DragZ};
const PkGeVector3d kTriadAxes[] = {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis};

std::wstring FormatMark(double value, int decimals)
{
    std::wostringstream text;
    text << std::fixed << std::setprecision(decimals) << value;
    return text.str();
}
} // namespace

// A line from where the triad started, in the size of the model.
void QVxTriadDisplayListBuilder::AddDisplacement(int axis)
{
    const EHotZone zone = kDragAxes[axis];
    const double way = axis == 0 ? m_displacement.x : axis == 1 ? m_displacement.y : m_displacement.z;
    if (way != 0 && !IsSinglePart()) {
        const List line = AddPart(zone, {GetAxisColor(axis), 4, Scaling::InModel});
        Add<VOxDisplayListLine>(line, zone, kTriadOrigin - kTriadAxes[axis] * way, kTriadOrigin);
    }
    if (HasFlag(Flag::Ruler) && IsActive(zone) && WAxUtils::IsUIOptionSet(WAxUtils::LinearRuler))
        AddRuler(axis, way);
}

// Marks from the start of the drag to somewhat beyond the triad. They can be clicked.
void QVxTriadDisplayListBuilder::AddRuler(int axis, double way)
{
    const EHotZone zone = kDragAxes[axis];
    const QVxTriadRuler& ruler = m_triad.GetRuler();
    const double step = ruler.unitMultiplier;
    const double beyond = (step >= 10 ? 1 : step >= 2.5 ? 2 : 5) * step;
    const double end = (std::trunc(way / step) + 1) * step + beyond;
    const PkGeVector3d& direction = kTriadAxes[axis];
    const PkGeVector3d mark = kTriadAxes[(axis + 2) % 3] * 0.1;
    const PkGePoint3d start = kTriadOrigin - direction * way;

    const List marks = AddPart(zone, {m_colors.GetTriadUnselectableColor(), 1, Scaling::InModel});
    for (int number = 0; number * step <= end; ++number) {
        const PkGePoint3d place = start + direction * (number * step);
        const int between = number && ruler.isShown ? int(ruler.subdivisions) : 1;
        for (int part = between - 1; part >= 1; --part) {
            const PkGePoint3d small = place - direction * (step * part / between);
            Add<VOxDisplayListLine>(marks, T::LinearTick, small, small + mark * (2 * part == between ? 0.7 : 0.4));
        }
        const List whole(new VOxDisplayList);
        marks->Add(whole, T::LinearTick);
        Add<VOxDisplayListLine>(whole, T::LinearTick, place, place + mark);
        Add<VOxDisplayListText>(whole, T::LinearTick, FormatMark(number * ruler.multiplier, ruler.decimals),
                                place + mark * 1.25);
    }
    // After the marks: a click on both is meant for the mark.
    Add<VOxDisplayListLine>(marks, zone, start, start + direction * end);
    Add<VOxDisplayListText>(marks, zone, ruler.unitLabel, start + direction * end - mark * 1.25);
}

// The turn about the place where the triad started: a ball with an arrow, or an arc as long as the angle.
void QVxTriadDisplayListBuilder::AddSphereRotation()
{
    const QVxTriadSphereRotateGeometry arc = ComputeSphereRotateGeometry(m_triad);
    if (!arc.isShown)
        return;
    constexpr EHotZone zone = T::RotateSphere;
    const bool isMirrored = HasFlag(Flag::Displacement) && m_displacement.x < 0;
    const PkGePoint3d pivot = kTriadOrigin + arc.centerOffset, handle = kTriadOrigin + arc.handleOffset;
    const PkGeVector3d reference = isMirrored ? -kTriadAxes[0] : kTriadAxes[0];
    const List part = AddPart(zone, {GetAxisColor(0), 2, Scaling::InModel});

    if (HasFlag(Flag::AngleArc)) {
        // A negative angle goes backwards, or else all the way round to the same place.
        constexpr double kBeyond = 0.3;
        const bool isBackwards = arc.angle < 0 && HasFlag(Flag::MirrorNegativeArc);
        const double angle = arc.angle < 0 && !isBackwards ? arc.angle + 2 * std::numbers::pi : arc.angle;
        const double end = angle + (isBackwards ? -kBeyond : kBeyond);
        const PkGeCircArc3d curve(pivot, kTriadAxes[2], reference, arc.radius, std::min(0.0, end), std::max(0.0, end));
        Add<VOxDisplayListArc>(part, zone, curve);
        const PkGePoint3d tip = curve.evalPoint(end);
        const PkGeVector3d along = kTriadAxes[2].crossProduct(tip - pivot).normal() * (end < 0 ? -1.0 : 1.0);
        Add<VOxDisplayListRefinedCone>(AddPart(zone, {.color = GetAxisColor(0), .anchor = tip}), zone, tip, along,
                                       m_head, 0, 1.2 * kTipRadius, m_segments);
        if (WAxUtils::IsUIOptionSet(WAxUtils::AngularRuler))
            AddAngularRuler(pivot, reference);
        return;
    }

    Add<VOxDisplayListSphere>(AddPart(zone, {GetAxisColor(0)}), zone, kTriadOrigin, 0.08);
    const bool isTurning = IsActive(zone) || arc.angle != 0;
    const bool hasArrow = HasFlag(Flag::RotationArrow) || (IsActive(zone) && !HasFlag(Flag::NoPivot)) ||
                          (HasFlag(Flag::ActiveRotationArrow) && isTurning);
    if (hasArrow) {
        const List arrow = AddPart(zone, {.color = GetAxisColor(0), .anchor = handle});
        Add<VOxDisplayListCylinder>(arrow, zone, handle, arc.arcDirection, -0.15, 0.06, 0.024, m_segments);
        Add<VOxDisplayListRefinedCone>(arrow, zone, handle, arc.arcDirection, 0.15, 0.06, kTipRadius, m_segments);
    }
    if (!HasFlag(Flag::NoPivot) || (hasArrow && HasFlag(Flag::PivotWithArrow))) {
        const double span = std::min(std::abs(arc.angle) + 0.5 / arc.radius * std::numbers::pi / 2, std::numbers::pi);
        Add<VOxDisplayListArc>(part, zone, PkGeCircArc3d(pivot, kTriadAxes[2], reference, arc.radius, -span, span));
        Add<VOxDisplayListLine>(part, zone, pivot - kTriadAxes[2] * 0.5, pivot + kTriadAxes[2] * 0.5);
        Add<VOxDisplayListLine>(part, zone, pivot, kTriadOrigin);
        Add<VOxDisplayListLine>(part, zone, pivot, handle);
    }
}

void QVxTriadDisplayListBuilder::AddAngularRuler(const PkGePoint3d& pivot, const PkGeVector3d& reference)
{
    const double radius = (kTriadOrigin - pivot).length(), step = std::max(m_triad.GetAngleIncrement(), 0.01);
    const List marks = AddPart(T::RotateSphere, {m_colors.GetTriadUnselectableColor(), 1, Scaling::InModel});
    for (double angle = 0; angle < 2 * std::numbers::pi - step / 2; angle += step) {
        PkGeVector3d direction = reference;
        direction.rotateBy(angle, kTriadAxes[2]);
        Add<VOxDisplayListLine>(marks, T::AngularTick, pivot + direction * (1.1 * radius),
                                pivot + direction * (1.2 * radius));
    }
    // After the marks: a click on both is meant for the mark.
    Add<VOxDisplayListArc>(marks, T::RotateSphere, PkGeCircArc3d(pivot, kTriadAxes[2], 1.2 * radius));
}

void QVxTriadDisplayListBuilder::AddEdgeArc()
{
    const auto& [radius, start, end] = m_triad.GetEdgeArc();
    const PkGeCircArc3d arc(kTriadOrigin, kTriadAxes[0], -kTriadAxes[1], radius > 0 ? radius : m_shaftEnd,
                            start > 0 ? start : -std::numbers::pi / 4, end > 0 ? end : std::numbers::pi / 4);
    Add<QVxDisplayListTorus>(AddPart(T::DragY, {GetAxisColor(1)}), T::DragY, arc, 2, true);
}

void QVxTriadDisplayListBuilder::AddRadiusRing()
{
    const double radius = m_triad.GetDragRadiusValue();
    const PkGeCircArc3d ring(kTriadOrigin, kTriadAxes[2], radius > 0 ? radius : m_shaftEnd);
    Add<QVxDisplayListTorus>(
        AddPart(T::eDragRadius, {GetAxisColor(0), 1, radius > 0 ? Scaling::InModel : Scaling::OnScreen}),
        T::eDragRadius, ring, 3, false);
}
