// Drag the hot zones of triads.
#pragma once

#include "Command/Triad/TriadManipulatorNotifier.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "VO/Manipulator.h"
#include "ZOSrv/ChangeRequest.h"
#include "pkge232/Curves3d.h"

#include <memory>
#include <vector>

class QVx3dXfmTransientPreview;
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

    void OnPendingXformChanged() override;
    void OnTriadGone() override;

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
    QVxTriadManipulatorBase(T::EActionType action, UINT prompt, UINT cursor, uint32_t usage);

    virtual bool Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const { return zone.action == m_action; }
    virtual void Begin(const Start& start) = 0;
    virtual bool Step(const PkGeLine3d& from, const PkGeLine3d& to) = 0; // false: nothing has changed
    virtual void Finish() {}

    QVxTriadModifierImpl& Triad() const { return *m_triad; }
    const WAxTriadZone& Zone() const { return m_zone; }
    bool IsDragging() const { return m_isDragging; }
    PkGeMatrix3d GetXformToScene() const { return m_toTriad.inverse(); }
    double GetLengthIncrement() const; // as the user sees it
    double GetAngleIncrement() const;

private:
    void StopShowing();
    void Forget(); // what it was interested in: nothing may keep a selection that the cursor has left

    T::EActionType m_action; // of the hot zones that it drags
    UINT m_prompt, m_cursor;
    uint32_t m_usage; // WAxMVZInfo::EFlags
    SmartPtr<QVxTriadSelection> m_selection;
    QVxTriadModifierImpl* m_triad = nullptr; // of the selection
    WAxTriadZone m_zone;
    PkGeMatrix3d m_toTriad; // from the scene to the coordinates of the transforms
    bool m_isDragging = false;
    std::unique_ptr<QVx3dXfmTransientPreview> m_copy; // follows the mouse, only during a drag
};

// One for each kind of hot zone; at most one of them takes a pick.
std::vector<std::unique_ptr<QVxTriadManipulatorBase>> MakeTriadManipulators();
