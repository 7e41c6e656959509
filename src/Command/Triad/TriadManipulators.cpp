// What the drags of the hot zones do: each turns the way of the mouse into values.
#include "Command/Triad/Resources.h"
#include "Command/Triad/TriadDisplayList.h"
#include "Command/Triad/TriadManipulator.h"
#include "QvSrv/Drag/Dragger.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/MVZInfo.h"

#include <cmath>
#include <numbers>
#include <optional>

namespace {
// All the angles here are in radians, so one full turn is twice this value and turns are added or
// taken away as 2 * kHalfTurn.
constexpr double kHalfTurn = std::numbers::pi;

// The axes along which a plane is dragged.
std::pair<int, int> GetPlaneAxes(WAxTriadTypes::EAxisType normal)
{
    // The remainder wraps the index, so the two axes follow the normal in cyclic order: a normal
    // of value 1 gives the pair (1, 2), 2 gives (2, 0) and 3 gives (0, 1). Callers hand both to a
    // dragger in this order, and the order of the two resulting values depends on it.
    return {normal % 3, (normal + 1) % 3};
}

// Moves the triad along one of its axes. It differs from the other moves in that the command is
// asked before each notification and may change the distance factor while it hears of the drag.
class QVxTriadAxialMoveManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadAxialMoveManipulator()
        : QVxTriadManipulatorBase(T::AxialDrag, MSG_TRIAD_ALONG_AXIS, IDC_TRIAD_MOVE, WAxMVZInfo::DraggedAway)
    {
    }

protected:
    void Begin(const Start& start) override
    {
        // The dragger is made anew for each drag, so nothing of an earlier one remains. The
        // product of pending and inverted applied is the transform that leads from applied to
        // pending, which is the move that the present value already makes.
        m_dragger.emplace(GetLengthIncrement(), start.GetAxis(Zone().axis - T::XAxis), start.GetPendingOrigin(),
                          start.pending * start.applied.inverse());
        m_dragger->SetSnapValues(Triad().GetSnapValues());
    }
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override
    {
        // When the dragger reports no new place, neither the equation nor the command is touched.
        // The other manipulators keep to the same rule.
        if (!m_dragger->SnapDrag(from, to))
            return false;
        const double offset = m_dragger->GetSignedOffset();
        const std::wstring text = Triad().DistanceToString(offset);
        Triad().SetAxialEquation(text);
        // The factor is kept from before the notifications because the command may change it while
        // it hears of the drag. The offset is a local copy too, so the text can be written again
        // later without asking the dragger.
        const double factor = Triad().DragScaleFactorForDistance();
        // A refusal by the command only leaves out NotifyDrag. The equation is already set, so the
        // step still counts as done.
        if (!Triad().NotifyPreRestrictedDrag(text))
            return true;
        Triad().NotifyDrag(text);
        // The command may have turned the sense of the distance.
        if (IsDragging() && factor != Triad().DragScaleFactorForDistance())
            Triad().SetAxialEquation(Triad().DistanceToString(offset));
        return true;
    }

private:
    std::optional<QVxAxialMoveDragger> m_dragger;
};

// Turns the triad about one of its axes, with the angle kept within half a turn to either side.
class QVxTriadAxialRotateManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadAxialRotateManipulator()
        : QVxTriadManipulatorBase(T::AxialRotate, MSG_TRIAD_ABOUT_AXIS, IDC_TRIAD_ROTATE, WAxMVZInfo::DraggedAround)
    {
    }

protected:
    void Begin(const Start& start) override
    {
        // The dragger starts from the value that the zone has now, so a second drag goes on from
        // the angle that the first one reached.
        m_dragger.emplace(GetAngleIncrement(), start.GetAxis(Zone().axis - T::XAxis), start.GetAppliedOrigin(),
                          Triad().GetValue(Zone().hotZone));
        m_dragger->SetSnapValues(Triad().GetSnapValues());
    }
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override
    {
        if (!m_dragger->SnapDrag(from, to))
            return false;
        double angle = m_dragger->GetAngle();
        // One turn at most is added or taken away, which is enough for angles up to three half
        // turns either way. For example, 3.5 becomes 3.5 − 2π, about −2.78, while exactly π and −π
        // stay as they are.
        if (angle < -kHalfTurn)
            angle += 2 * kHalfTurn;
        else if (angle > kHalfTurn)
            angle -= 2 * kHalfTurn;
        const std::wstring text = Triad().AngleToString(angle);
        Triad().SetRotateEquation(text);
        Triad().NotifyDrag(text);
        return true;
    }

private:
    std::optional<QVxAxialRotateDragger> m_dragger;
};

class QVxTriadPlanarMoveManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadPlanarMoveManipulator()
        : QVxTriadManipulatorBase(T::PlanarDrag, MSG_TRIAD_IN_PLANE, IDC_TRIAD_MOVE, WAxMVZInfo::DraggedFreely)
    {
    }

protected:
    void Begin(const Start& start) override
    {
        // The order of the axes matters up to the end of each step: GetOffsets().x belongs to the
        // first and y to the second, and both the equations and the notification take them in that
        // order.
        const auto [first, second] = GetPlaneAxes(Zone().axis);
        m_dragger.emplace(GetLengthIncrement(), start.GetPendingOrigin(), start.GetAppliedOrigin(),
                          start.GetAxis(first), start.GetAxis(second));
    }
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override
    {
        if (!m_dragger->SnapDrag(from, to))
            return false;
        const std::wstring first = Triad().DistanceToString(m_dragger->GetOffsets().x);
        const std::wstring second = Triad().DistanceToString(m_dragger->GetOffsets().y);
        Triad().SetPlanarEquations(first, second);
        Triad().NotifyDrag(first, second);
        return true;
    }

private:
    std::optional<QVxPlanarMoveDragger> m_dragger;
};

// Moves the triad by its origin along all three axes at once. The offset of the mouse is split
// along the axes of the triad, and each part is rounded by itself.
class QVxTriadFreeMoveManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadFreeMoveManipulator()
        : QVxTriadManipulatorBase(T::FreeDrag, MSG_TRIAD_FREELY, IDC_TRIAD_MOVE, WAxMVZInfo::DraggedFreely)
    {
    }

    // No prompt cursor is given while the mouse only rests on the origin; the one of the base
    // appears once the drag runs.
    uint32_t GetPromptCursor() override { return IsDragging() ? QVxTriadManipulatorBase::GetPromptCursor() : 0; }

protected:
    bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl& triad) const override
    {
        // The action alone can't tell this manipulator from the one for the drag sphere, since
        // both pass FreeDrag to the base. The hot zone and the free move type decide instead.
        return zone.hotZone == T::OriginSphere && triad.GetFreeMoveType() != T::FreeMoveFixed;
    }
    void Begin(const Start& start) override
    {
        constexpr double kLeastIncrement = 0.005;
        // The type stays FreeMoving for the length of the drag, and Finish puts it back to
        // FreeMoveIdle, with which the origin can be taken again.
        Triad().SetFreeMoveType(T::FreeMoving);
        // Step divides by the increment, so a distance increment of 0 has to be replaced by a
        // small positive one.
        m_increment = Triad().GetDistanceIncrement() != 0 ? Triad().GetDistanceIncrement() : kLeastIncrement;
        m_dragger.emplace(start.GetPendingOrigin(), start.GetAppliedOrigin());
    }
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override
    {
        if (!m_dragger->FreeDrag(from, to))
            return false;
        PkGePoint3d origin;
        PkGeVector3d axes[3];
        Triad().GetPendingXformOfTriad().getCoordSystem(origin, axes[0], axes[1], axes[2]);
        std::wstring texts[3];
        for (int axis = 0; axis < 3; ++axis) {
            // The axis is brought to length 1 first. A scale in the pending transform would
            // otherwise stretch or shrink the measured offset.
            const double offset = m_dragger->GetOffset().dotProduct(axes[axis].normal());
            // Rounds down to a multiple of the increment, for negative offsets too: with 0.005, an
            // offset of 0.0149 gives 0.01 and −0.001 gives −0.005. The small addend keeps a
            // quotient such as 2.9999999999, which is 3 but for rounding errors, from falling to
            // 2.
            texts[axis] = Triad().DistanceToString(std::floor(offset / m_increment + 1e-9) * m_increment);
        }
        Triad().SetFreeMoveEquations(texts[0], texts[1], texts[2], true);
        Triad().NotifyDrag(texts[0], texts[1], texts[2]);
        return true;
    }
    void Finish() override { Triad().SetFreeMoveType(T::FreeMoveIdle); }

private:
    std::optional<QVxFreeMoveDragger> m_dragger;
    double m_increment = 0;
};

// About the place where the triad started.
class QVxTriadSphereRotateManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadSphereRotateManipulator()
        : QVxTriadManipulatorBase(T::SphereRotate, MSG_TRIAD_ABOUT_START, 0, WAxMVZInfo::DraggedAround)
    {
    }

protected:
    void Begin(const Start&) override
    {
        PkGePoint3d origin;
        PkGeVector3d x, y, z;
        // Centre and axis come from the original transform and not from the start data of the
        // drag, so earlier moves of the triad don't shift the centre of this rotation.
        Triad().GetOriginalXfromOfTriad().getCoordSystem(origin, x, y, z);
        m_dragger.emplace(GetAngleIncrement(), z, origin, Triad().GetRotateSphereValue());
    }
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override
    {
        if (!m_dragger->SnapDrag(from, to))
            return false;
        // The flag has to be set before the next lines read it, since it decides on which side of
        // zero the angle is counted.
        Triad().SetSphereRotateFlag(m_dragger->SignFlipped());
        double angle = m_dragger->GetAngle();
        if (Triad().GetSphereRotateFlag())
            angle -= 2 * kHalfTurn;
        // The scope decides whether the turn taken away above stays. With a scope of 2π, a flipped
        // angle of 1 remains at 1 − 2π, about −5.28; with a scope of π it lies outside and comes
        // back to 1.
        if (angle < -Triad().GetAngleScope())
            angle += 2 * kHalfTurn;
        else if (angle > Triad().GetAngleScope())
            angle -= 2 * kHalfTurn;
        // An angle of nearly 0 becomes a full turn as the user sees it. The division allows for
        // the factor between shown and inner values: with a factor of 2 the inner angle is π,
        // shown as 2π.
        if (Triad().SnapToFullForRotateSphere() && std::abs(angle) <= vyx::get_resabs())
            angle = 2 * kHalfTurn / Triad().DragScaleFactorForAngle();
        const std::wstring text = Triad().AngleToString(angle);
        Triad().SetRotateEquation(text);
        Triad().NotifyDrag(text);
        return true;
    }

private:
    std::optional<QVxAxialRotateDragger> m_dragger;
};

// In the plane of the triad or along its axis, whatever the command has allowed.
class QVxTriadSphereDragManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadSphereDragManipulator()
        : QVxTriadManipulatorBase(T::FreeDrag, MSG_TRIAD_IN_PLANE, 0, WAxMVZInfo::DraggedFreely)
    {
    }

protected:
    bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl& triad) const override
    {
        // An idle triad isn't moved by this sphere: the command first has to choose another free
        // move type, and Step acts on two of them only.
        return zone.hotZone == T::DragSphere && triad.GetFreeMoveType() != T::FreeMoveIdle;
    }
    void Begin(const Start& start) override
    {
        // Dividing by the factor keeps the step that the user sees the same. With a factor of 4
        // the inner step is 2.5 tolerances, shown as 10. The absolute value keeps the step
        // positive when the factor is negative.
        const double increment =
            10 * start.context->GetModelTolerance() / std::abs(Triad().DragScaleFactorForDistance());
        // Both draggers are made at the start because Step asks for the free move type each time.
        // If the type changes during the drag, the other dragger is ready.
        m_inPlane.emplace(increment, start.GetPendingOrigin(), start.GetAppliedOrigin(), start.GetAxis(0),
                          start.GetAxis(1));
        m_alongAxis.emplace(increment, start.GetAxis(0), start.GetPendingOrigin(),
                            start.pending * start.applied.inverse());
    }
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override
    {
        const auto text = [&](double length) { return Triad().DistanceToString(length); };
        // Only the dragger that fits the type is asked. In the plane X and Y are written and Z is
        // kept; along the axis only X is written. With another type, or without movement, nothing
        // changes and nobody is notified.
        if (Triad().GetFreeMoveType() == T::FreeMoveInPlane && m_inPlane->SnapDrag(from, to))
            Triad().SetFreeMoveEquations(text(m_inPlane->GetOffsets().x), text(m_inPlane->GetOffsets().y),
                                         Triad().GetDragZEquation(), true);
        else if (Triad().GetFreeMoveType() == T::FreeMoveAlongAxis && m_alongAxis->SnapDrag(from, to))
            Triad().SetFreeMoveEquations(text(m_alongAxis->GetSignedOffset()), Triad().GetDragYEquation(),
                                         Triad().GetDragZEquation(), true);
        else
            return false;
        // The equations are read back from the triad so that the command gets all three, including
        // those that this step has left alone.
        Triad().NotifyDrag(Triad().GetDragXEquation(), Triad().GetDragYEquation(), Triad().GetDragZEquation());
        return true;
    }

private:
    std::optional<QVxPlanarMoveDragger> m_inPlane;
    std::optional<QVxAxialMoveDragger> m_alongAxis;
};

// Along edges of a body: to a place on one of them, or over a distance. The command puts the triad there.
class QVxTriadEdgeDragManipulator : public QVxTriadManipulatorBase
{
public:
    // One class serves two zones, and the zone given here decides what is measured: eFollowEdge
    // gives a parameter on the current edge, the other zone a length along the edges.
    explicit QVxTriadEdgeDragManipulator(T::EHotZone zone)
        : QVxTriadManipulatorBase(T::FollowEdge, MSG_TRIAD_ALONG_AXIS, 0, WAxMVZInfo::DraggedAway), m_zone(zone)
    {
    }

protected:
    bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl& triad) const override
    {
        // A path without edges leaves the dragger nothing to follow, so the zone isn't taken then.
        return zone.hotZone == m_zone && !triad.GetEdgePath().edges.empty();
    }
    void Begin(const Start& start) override
    {
        constexpr double kParameterIncrement = 0.5;
        // This is a copy, which the dragger may empty by moving the edges and directions out of
        // it. The path of the triad stays whole for the next drag.
        QVxTriadModifierImpl::EdgePath path = Triad().GetEdgePath();
        // Read from right to left: from the coordinates of the transforms to the scene, and from
        // there to the coordinates of the edges. The origin and both mouse lines must go through
        // this matrix, or they wouldn't meet the edges.
        m_toEdges = path.toScene.inverse() * GetXformToScene();
        const bool isPlace = m_zone == T::eFollowEdge;
        // The last argument is true only for lengths with a negative distance factor. A place on
        // an edge has no such sense, so the factor plays no part there.
        m_dragger.emplace(isPlace ? kParameterIncrement : GetLengthIncrement(), std::move(path.edges),
                          std::move(path.directions), m_toEdges * start.GetPendingOrigin(),
                          isPlace ? QVxEdgeDragger::Parameter : QVxEdgeDragger::Length,
                          !isPlace && Triad().DragScaleFactorForDistance() < 0);
        Triad().SetCurrentEdge(m_dragger->GetEdge());
    }
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override
    {
        // The lines are copied because transformBy changes a line in place.
        PkGeLine3d before = from, now = to;
        before.transformBy(m_toEdges);
        now.transformBy(m_toEdges);
        if (!m_dragger->Drag(before, now))
            return false;
        Triad().SetCurrentEdge(m_dragger->GetEdge());
        // A length is divided by the factor first, which cancels the factor between inner and
        // shown values: a drag of 3 with a factor of 2 goes in as 1.5 and is shown as 3. A
        // parameter has no unit and no factor.
        const std::wstring text =
            m_zone == T::eFollowEdge
                ? QVxTriadModifierImpl::UnitlessToString(m_dragger->GetEdgeParameter())
                : Triad().DistanceToString(m_dragger->GetDragDistValue() / Triad().DragScaleFactorForDistance());
        Triad().SetAxialEquation(text);
        Triad().NotifyDrag(text);
        return true;
    }

private:
    const T::EHotZone m_zone;
    std::optional<QVxEdgeDragger> m_dragger;
    PkGeMatrix3d m_toEdges; // from the coordinates of the transforms
};

class QVxTriadRadiusDragManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadRadiusDragManipulator()
        : QVxTriadManipulatorBase(T::DragRadius, MSG_TRIAD_ALONG_AXIS, 0, WAxMVZInfo::DraggedFreely)
    {
    }

protected:
    void Begin(const Start& start) override
    {
        // The radius is measured in the plane of the first two axes about the applied origin, and
        // starts from the present radius.
        m_dragger.emplace(GetLengthIncrement(), Triad().GetDragRadiusValue(), start.GetAppliedOrigin(),
                          start.GetAxis(0), start.GetAxis(1));
        m_dragger->SetSnapValues(Triad().GetSnapValues());
    }
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override
    {
        if (!m_dragger->SnapDrag(from, to))
            return false;
        const std::wstring text = Triad().DistanceToString(m_dragger->GetRadialDistance());
        Triad().SetRadiusEquation(text);
        Triad().NotifyDrag(text);
        return true;
    }

private:
    std::optional<QVxRadiusDragger> m_dragger;
};

// The base of the three that scale: the factor of the drag multiplies the one from before.
class QVxTriadScaleManipulator : public QVxTriadManipulatorBase
{
protected:
    QVxTriadScaleManipulator(T::EActionType action, UINT prompt)
        : QVxTriadManipulatorBase(action, prompt, IDC_TRIAD_SCALE, 0)
    {
    }

    // Called once by Begin for each drag, and replaces the dragger of the drag before.
    virtual std::unique_ptr<QVxScaleDragger> MakeDragger(const Start& start) const = 0;
    void Begin(const Start& start) override
    {
        // From nothing no factor leads anywhere.
        m_startFactor = Triad().GetValue(Zone().hotZone);
        if (std::abs(m_startFactor) < vyx::get_resabs())
            m_startFactor = 1;
        m_dragger = MakeDragger(start);
    }
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override
    {
        if (!m_dragger->SnapDrag(from, to))
            return false;
        // The start factor doesn't change during the drag, so the ratio counts from the start and
        // not from the last step: 2 with a ratio of 1.5 gives 3. UnitlessToString belongs to the
        // class and not to the triad, so no drag factor of the triad comes in.
        const std::wstring text = QVxTriadModifierImpl::UnitlessToString(m_startFactor * m_dragger->GetScaleRatio());
        Triad().SetScaleEquation(text);
        Triad().NotifyDrag(text);
        return true;
    }

private:
    std::unique_ptr<QVxScaleDragger> m_dragger;
    double m_startFactor = 1;
};

class QVxTriadAxialScaleManipulator : public QVxTriadScaleManipulator
{
public:
    QVxTriadAxialScaleManipulator() : QVxTriadScaleManipulator(T::AxialScale, MSG_TRIAD_SCALE_AXIS) {}

protected:
    std::unique_ptr<QVxScaleDragger> MakeDragger(const Start& start) const override
    {
        return std::make_unique<QVxAxialScaleDragger>(start.GetAxis(Zone().axis - T::XAxis), start.ray,
                                                      start.GetPendingOrigin());
    }
};

class QVxTriadPlanarScaleManipulator : public QVxTriadScaleManipulator
{
public:
    QVxTriadPlanarScaleManipulator() : QVxTriadScaleManipulator(T::PlanarScale, MSG_TRIAD_SCALE_PLANE) {}

protected:
    std::unique_ptr<QVxScaleDragger> MakeDragger(const Start& start) const override
    {
        // The two axes in the plane are scaled together by one ratio, which ends up in a single
        // equation.
        const auto [first, second] = GetPlaneAxes(Zone().axis);
        return std::make_unique<QVxPlanarScaleDragger>(start.ray, start.GetAppliedOrigin(), start.GetAxis(first),
                                                       start.GetAxis(second));
    }
};

// Over the length of an arrow the size doubles.
class QVxTriadGlobalScaleManipulator : public QVxTriadScaleManipulator
{
public:
    QVxTriadGlobalScaleManipulator() : QVxTriadScaleManipulator(T::UniformScale, MSG_TRIAD_SCALE_ALL) {}

protected:
    std::unique_ptr<QVxScaleDragger> MakeDragger(const Start& start) const override
    {
        // Worked out once at the start, so the measure stays the same for the whole drag. A
        // tolerance of 0.01 and an extent of 80 give a length of 0.8, and a drag over 0.8 doubles
        // the size.
        const double length = start.context->GetModelTolerance() * GetTriadScreenExtent();
        return std::make_unique<QVxGlobalScaleDragger>(start.GetAxis(0), start.ray, start.GetPendingOrigin(), length);
    }
};
} // namespace

// The caller owns the manipulators. Each call makes new ones, so two triads never share a dragger
// or a start value. The edge manipulator is in the list twice, once for each zone it serves.
std::vector<std::unique_ptr<QVxTriadManipulatorBase>> MakeTriadManipulators()
{
    std::vector<std::unique_ptr<QVxTriadManipulatorBase>> all;
    all.push_back(std::make_unique<QVxTriadAxialMoveManipulator>());
    all.push_back(std::make_unique<QVxTriadAxialRotateManipulator>());
    all.push_back(std::make_unique<QVxTriadPlanarMoveManipulator>());
    all.push_back(std::make_unique<QVxTriadFreeMoveManipulator>());
    all.push_back(std::make_unique<QVxTriadSphereRotateManipulator>());
    all.push_back(std::make_unique<QVxTriadSphereDragManipulator>());
    all.push_back(std::make_unique<QVxTriadEdgeDragManipulator>(WAxTriadTypes::eFollowEdge));
    all.push_back(std::make_unique<QVxTriadRadiusDragManipulator>());
    all.push_back(std::make_unique<QVxTriadAxialScaleManipulator>());
    all.push_back(std::make_unique<QVxTriadPlanarScaleManipulator>());
    all.push_back(std::make_unique<QVxTriadGlobalScaleManipulator>());
    all.push_back(std::make_unique<QVxTriadEdgeDragManipulator>(WAxTriadTypes::eFollowEdgesSphere));
    return all;
}
