// Steps in which the mouse moves or turns what is being placed, in its plane and without a button: a click ends the
// step, and whatever else ends it takes the change back.
#pragma once

#include "Scene/Selector/ViewObserverTarget.h"
#include "ZOUI/Command/State.h"
#include "pkge232/Curves3d.h"

#include <functional>

class QVxInterfaceProvider;

// Turns to multiples of the major step when the angle comes near one, otherwise of the minor step. Without steps it
// stays as it is. Radians.
double SnapPlacementAngle(double angle, double majorStep, double tolerance, double minorStep);
// Turned about the origin, and then moved: in the plane of a sketch.
PkGeMatrix3d ComputeNetTransform(double angle, double x, double y, const PkGePoint3d& origin);

class QVxPlaceDragTarget : public QVxViewObserverTarget
{
    DECLARE_MESSAGE_MAP()

public:
    // In the coordinates of the part.
    void Start(const PkGePlane& plane, const PkGePoint3d& center);

    VOxSceneViewObserver* GetViewObserver() override { return nullptr; }
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnLButtonDown(YUxEvent* event);
    YUxTargetStatus OnKeyDown(YUxEvent* event);

protected:
    explicit QVxPlaceDragTarget(QVxInterfaceProvider* provider) : m_provider(provider) {}

    const PkGePlane& GetPlane() const { return m_plane; }
    const PkGePoint3d& GetCenter() const { return m_center; }

    void DragTo(CWnd* view, CPoint point);
    virtual void OnHit(const PkGePoint3d& hit) = 0; // of the plane
    virtual void Drop() = 0;                        // the change is taken back

private:
    QVxInterfaceProvider* const m_provider;
    PkGePlane m_plane;
    PkGePoint3d m_center;
};

class QVxPlaceTranslateTarget : public QVxPlaceDragTarget
{
public:
    using Move = std::function<void(double x, double y)>; // along the axes of the plane

    QVxPlaceTranslateTarget(QVxInterfaceProvider* provider, Move move, std::function<void()> drop)
        : QVxPlaceDragTarget(provider), m_move(std::move(move)), m_drop(std::move(drop))
    {
    }

protected:
    void OnHit(const PkGePoint3d& hit) override;
    void Drop() override { m_drop(); }

private:
    const Move m_move;
    const std::function<void()> m_drop;
};

class QVxPlaceRotateTarget : public QVxPlaceDragTarget
{
public:
    using Turn = std::function<void(double angle)>;
    using Snap = std::function<double(double angle)>;

    QVxPlaceRotateTarget(QVxInterfaceProvider* provider, Snap snap, Turn turn, std::function<void()> drop)
        : QVxPlaceDragTarget(provider), m_snap(std::move(snap)), m_turn(std::move(turn)), m_drop(std::move(drop))
    {
    }

    YUxTargetStatus OnActivate() override;

protected:
    void OnHit(const PkGePoint3d& hit) override;
    void Drop() override { m_drop(); }

private:
    const Snap m_snap;
    const Turn m_turn;
    const std::function<void()> m_drop;
    PkGePoint3d m_reference; // where the drag began; the center until then
};

template <class Target> class QVxPlaceDragState : public ZOxTargetState
{
public:
    template <class... Arguments>
    explicit QVxPlaceDragState(Arguments&&... arguments) : m_target(std::forward<Arguments>(arguments)...)
    {
    }

    Target& GetTarget() { return m_target; }
    YUxEventTarget* OnActivate() override { return &m_target; }

private:
    Target m_target;
};
using QVxPlaceTranslateState = QVxPlaceDragState<QVxPlaceTranslateTarget>;
using QVxPlaceRotateState = QVxPlaceDragState<QVxPlaceRotateTarget>;
