#include "Command/Input/Points/PreciseInputMiniToolbar.h"

#include "VO/SceneUtil.h"
#include "VOData/GraphicsContext.h"

using T = WAxTriadTypes;

namespace {
constexpr size_t kAxisCount = 3;
constexpr wchar_t kZField[] = L"PreciseInput_RVEC_Z";
const PkGeVector3d kAxes[kAxisCount] = {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis};
} // namespace

bool QVxPreciseInputMiniToolbar::s_isShowing = false;

QVxPreciseInputMiniToolbar::QVxPreciseInputMiniToolbar()
    : QVxPreciseInput(L"QVxPreciseInputMTB", s_isShowing, QVxPreciseInputTriad::InSpace,
                      {{L"PreciseInput_RVEC_X"}, {L"PreciseInput_RVEC_Y"}, {kZField}})
{
}

unsigned QVxPreciseInputMiniToolbar::RemainingDOF() const
{
    return unsigned(!HasValidX()) + !HasValidY() + !HasValidZ();
}

// One coordinate that was typed may be meant for the next point too.
void QVxPreciseInputMiniToolbar::ResetInputs()
{
    if (GetField(0).isTyped + GetField(1).isTyped + GetField(2).isTyped < 2)
        return;
    Type(0, {});
    Type(1, {});
    if (!m_isAligned)
        Type(2, {});
    FocusField(0);
    PostToActiveView(QVX_PRECISE_INPUT_REFRESH);
}

void QVxPreciseInputMiniToolbar::SetPlane(EHotZone zone)
{
    static constexpr EHotZone kPlanes[] = {T::PlaneYZ, T::PlaneXZ, T::PlaneXY};
    if (zone != T::None && std::ranges::find(kPlanes, zone) == std::end(kPlanes))
        return;
    m_isAligned = false;
    EnableZ(true);
    for (size_t axis = 0; axis < kAxisCount; ++axis)
        Type(axis, kPlanes[axis] == zone ? Format(axis, 0) : std::wstring());
    PostToActiveView(QVX_PRECISE_INPUT_REFRESH);
}

void QVxPreciseInputMiniToolbar::EnableZ(bool enable)
{
    if (GetMiniToolbar())
        GetMiniToolbar()->SetItemInfo(kZField, ZOxMiniToolbar::Enabled, enable);
}

void QVxPreciseInputMiniToolbar::AlignToPlane(const PkGeMatrix3d& transform)
{
    SetNetXForm(transform);
    SetPlane(T::PlaneXY);
    m_isAligned = true;
    EnableZ(false);
    UpdateViews();
}

// --- The point ------------------------------------------------------------------------------------------------------

void QVxPreciseInputMiniToolbar::AdjustInput(PkGePoint3d& point, std::vector<PkGePlane>& planes, CPoint pixel)
{
    const PkGeMatrix3d toModel = GetBaseTransform() * GetNetXForm();
    std::vector<PkGePlane> held;
    for (size_t axis = 0; axis < kAxisCount; ++axis) {
        ReadField(axis);
        const Field& field = GetField(axis);
        if (!field.isTyped)
            continue;
        PkGePlane plane(PkGePoint3d::kOrigin + kAxes[axis] * field.value, kAxes[(axis + 1) % 3], kAxes[(axis + 2) % 3]);
        plane.transformBy(toModel);
        held.push_back(plane);
    }
    planes.insert(planes.end(), held.begin(), held.end());

    const VOxGraphicsContext* graphics = VOxSceneUtil::GetActiveGraphicsContext();
    const JOxDrawTarget* target = graphics ? graphics->GetDrawTarget() : nullptr;
    if (!target)
        return;
    point = GetBaseTransform().inverse() * FindPoint(held, *target, pixel);
    SyncPositionFrom(point);
}

PkGePoint3d QVxPreciseInputMiniToolbar::FindPoint(const std::vector<PkGePlane>& planes, const JOxDrawTarget& target,
                                                  CPoint pixel) const
{
    const JOxViewTransform& view = target.GetViewTransform();
    const PkGeLine3d sight = view.GetRay(pixel.x, pixel.y);
    if (planes.empty()) {
        PkGePoint3d point;
        sight.intersectWith(PkGePlane(GetBaseTransform() * GetRelativeOrigin(), view.direction), point);
        return point;
    }

    // Where the line of sight doesn't tell how deep the point lies. Along an axis of the model that is at its 0.
    constexpr double kFarthest = 1e8;
    PkGePoint3d before = view.ToWorld({double(pixel.x), double(pixel.y), 0});
    for (int axis = 0; axis < 3; ++axis)
        before[axis] = view.direction.isParallelTo(kAxes[axis]) ? 0 : std::min(before[axis], kFarthest);

    PkGePoint3d point;
    if (planes.size() == 1)
        return sight.intersectWith(planes[0], point) ? point : planes[0].closestPointTo(before);
    PkGeLine3d line;
    planes[0].intersectWith(planes[1], line);
    if (planes.size() == 3) {
        line.intersectWith(planes[2], point);
        return point;
    }
    PkGePoint3d onSight;
    return line.closestPoints(sight, point, onSight) ? point : line.closestPointTo(before);
}

void QVxPreciseInputMiniToolbar::SyncPositionFrom(const PkGePoint3d& point)
{
    const PkGePoint3d local = GetNetXForm().inverse() * point;
    for (size_t axis = 0; axis < kAxisCount; ++axis)
        ShowValue(axis, local[int(axis)]);
}
