// Drag the parts of the triad with which a coordinate system is placed. Each step changes the placement, and shows
// beside the cursor how far it went.
#pragma once

#include "Command/UCS/UCSTriadSelection.h"
#include "QvSrv/Drag/Dragger.h"
#include "VO/Manipulator.h"

#include <optional>

class CGUCSPlacementData;
class QVx3dXfmTransientPreview;
class QVxCGUCSState;

class CGUCSManipulator : public VOxManipulator
{
public:
    ~CGUCSManipulator() override;

    bool InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d& point) override;
    using VOxManipulator::Drag;
    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override { return EndDrag(context); } // it stays where it is
    uint32_t GetPromptCursor() override { return m_cursor; }
    JAxStringResource GetPromptText() override { return m_prompt; }
    SmartPtr<VOxSelection> GetSelection() const override { return m_selection; }

protected:
    CGUCSManipulator(QVxCGUCSState& owner, CGUCSTriadNode::EKind kind, UINT cursor, UINT prompt);

    // The lines lie in the coordinates of the placement.
    virtual void Begin(const PkGeLine3d& ray) = 0;
    virtual bool Step(const PkGeLine3d& from, const PkGeLine3d& to) = 0; // false: nothing has changed

    CGUCSPlacementData& GetPlacementData() const;
    PkGeVector3d GetDirection() const; // of the axis that is dragged

    QVxCGUCSState& m_owner;
    CGUCSTriadNode::EHotZone m_zone = CGUCSTriadNode::None; // that is dragged: the triad itself is gone meanwhile

private:
    CGUCSTriadNode::EKind m_kind; // of the parts that it drags
    UINT m_cursor, m_prompt;
    SmartPtr<CGUCSTriadSelection> m_selection;
    PkGeMatrix3d m_toPart;                               // from the scene to the coordinates of the placement
    std::unique_ptr<QVx3dXfmTransientPreview> m_preview; // only during a drag
};

class CGUCSAxialMoveManipulator : public CGUCSManipulator
{
public:
    explicit CGUCSAxialMoveManipulator(QVxCGUCSState& owner);

protected:
    void Begin(const PkGeLine3d& ray) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxAxialMoveDragger> m_dragger;
};

class CGUCSAxialRotateManipulator : public CGUCSManipulator
{
public:
    explicit CGUCSAxialRotateManipulator(QVxCGUCSState& owner);

protected:
    void Begin(const PkGeLine3d& ray) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxAxialRotateDragger> m_dragger;
};

class CGUCSFreeMoveManipulator : public CGUCSManipulator
{
public:
    explicit CGUCSFreeMoveManipulator(QVxCGUCSState& owner);

protected:
    void Begin(const PkGeLine3d& ray) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxFreeMoveDragger> m_dragger;
    uint32_t m_lastShown = 0; // milliseconds
};
