// Drag the hot zones of triads, one class for each kind of them.
#pragma once

#include "Command/Triad/TriadManipulatorNotifier.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "QvSrv/Dragger.h"
#include "VO/Manipulator.h"

#include <optional>

class QVxTriadDLViewObserver;
class QVxTriadSelection;

// The base runs the drag; a derived class turns the way of the mouse into values.
class QVxTriadManipulatorBase : public VOxManipulator,
                                public IVOxExtendedManipulator,
                                public QVxTriadManipulatorNotifier
{
public:
    ~QVxTriadManipulatorBase() override;

    bool InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d& point) override;
    using VOxManipulator::Drag;
    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override;
    bool InterestedInHover() override { return m_isDragging; }
    uint32_t GetPromptCursor() override;
    SmartPtr<VOxSelection> GetSelection() const override;

    bool OnClick(VOxGraphicsContext* context, const PkGeLine3d& ray, bool* takesAll) override;
    SmartPtr<ZOxChangeRequest> GetRequest(ZOxSceneDoc**) override { return nullptr; } // the triad tells its command
    using VOxManipulator::GetRequest;
    bool OnHover() override;

    void OnPendingXformChanged() override; // a value was typed during the drag

protected:
    using T = WAxTriadTypes;

    // Where a drag starts: rays are in the coordinates of the transforms.
    struct Start
    {
        VOxGraphicsContext* context;
        PkGeLine3d ray;
        PkGeMatrix3d applied, pending;

        PkGeVector3d GetAxis(int number) const; // of the applied transform
        PkGePoint3d GetAppliedOrigin() const { return PkGePoint3d::kOrigin + applied.translation(); }
        PkGePoint3d GetPendingOrigin() const { return PkGePoint3d::kOrigin + pending.translation(); }
    };

    // The message is the tool tip of hot zones that have no own one. Cursor 0: the usual one.
    QVxTriadManipulatorBase(UINT prompt, UINT cursor, uint32_t usage);

    virtual bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl& triad) const = 0;
    virtual void Begin(const Start& start) = 0;
    virtual bool Step(const PkGeLine3d& from, const PkGeLine3d& to) = 0; // false: nothing has changed
    virtual void Finish() {}

    QVxTriadModifierImpl& Triad() const { return *m_triad; }
    const WAxTriadZone& Zone() const { return m_zone; }
    bool IsDragging() const { return m_isDragging; }
    double GetLengthIncrement() const; // as the user sees it
    double GetAngleIncrement() const;

private:
    void StopShowing();
    void Forget(); // what it was interested in: nothing may keep a selection that the cursor has left

    UINT m_prompt, m_cursor;
    uint32_t m_usage; // WAxMVZInfo::EFlags
    SmartPtr<QVxTriadSelection> m_selection;
    QVxTriadModifierImpl* m_triad = nullptr; // of the selection
    WAxTriadZone m_zone;
    PkGeMatrix3d m_toTriad; // from the scene to the coordinates of the transforms
    bool m_isDragging = false;
    std::unique_ptr<QVxTriadDLViewObserver> m_copy; // only during a drag
};

class QVxTriadAxialMoveManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadAxialMoveManipulator();

protected:
    bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const override;
    void Begin(const Start& start) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxAxialMoveDragger> m_dragger;
};

class QVxTriadAxialRotateManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadAxialRotateManipulator();

protected:
    bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const override;
    void Begin(const Start& start) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxAxialRotateDragger> m_dragger;
};

class QVxTriadPlanarMoveManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadPlanarMoveManipulator();

protected:
    bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const override;
    void Begin(const Start& start) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxPlanarMoveDragger> m_dragger;
};

class QVxTriadFreeMoveManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadFreeMoveManipulator();

    uint32_t GetPromptCursor() override { return IsDragging() ? QVxTriadManipulatorBase::GetPromptCursor() : 0; }

protected:
    bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl& triad) const override;
    void Begin(const Start& start) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;
    void Finish() override;

private:
    std::optional<QVxFreeMoveDragger> m_dragger;
    double m_increment = 0;
};

// About the place where the triad started.
class QVxTriadSphereRotateManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadSphereRotateManipulator();

protected:
    bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const override;
    void Begin(const Start& start) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxAxialRotateDragger> m_dragger;
};

// In the plane of the triad or along its axis, whatever the command has allowed.
class QVxTriadSphereDragManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadSphereDragManipulator();

protected:
    bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl& triad) const override;
    void Begin(const Start& start) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxPlanarMoveDragger> m_inPlane;
    std::optional<QVxAxialMoveDragger> m_alongAxis;
};

class QVxTriadRadiusDragManipulator : public QVxTriadManipulatorBase
{
public:
    QVxTriadRadiusDragManipulator();

protected:
    bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const override;
    void Begin(const Start& start) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxRadiusDragger> m_dragger;
};

// The base of the three that scale: the factor of the drag multiplies the one from before.
class QVxTriadScaleManipulator : public QVxTriadManipulatorBase
{
protected:
    explicit QVxTriadScaleManipulator(UINT prompt);

    bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const override { return zone.action == m_action; }
    void Begin(const Start& start) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;
    virtual std::unique_ptr<QVxScaleDragger> MakeDragger(const Start& start) const = 0;

    T::EActionType m_action = T::NoAction;

private:
    std::unique_ptr<QVxScaleDragger> m_dragger;
    double m_startFactor = 1;
};

class QVxTriadAxialScaleManipulator : public QVxTriadScaleManipulator
{
public:
    QVxTriadAxialScaleManipulator();

protected:
    std::unique_ptr<QVxScaleDragger> MakeDragger(const Start& start) const override;
};

class QVxTriadPlanarScaleManipulator : public QVxTriadScaleManipulator
{
public:
    QVxTriadPlanarScaleManipulator();

protected:
    std::unique_ptr<QVxScaleDragger> MakeDragger(const Start& start) const override;
};

class QVxTriadGlobalScaleManipulator : public QVxTriadScaleManipulator
{
public:
    QVxTriadGlobalScaleManipulator();

protected:
    std::unique_ptr<QVxScaleDragger> MakeDragger(const Start& start) const override;
};
