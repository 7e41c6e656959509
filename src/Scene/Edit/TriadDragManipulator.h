// Drags a part of a triad, in the coordinates in which the triad is placed. Meanwhile a preview over the scene stands
// for the triad.
#pragma once

#include "VO/Manipulator.h"

class QVx3dXfmTransientPreview;

class QVxTriadDragManipulator : public VOxManipulator
{
public:
    ~QVxTriadDragManipulator() override;

    using VOxManipulator::Drag;
    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override { return EndDrag(context); } // the user can take it back
    uint32_t GetPromptCursor() override { return m_cursor; }
    JAxStringResource GetPromptText() override { return m_prompt; }

protected:
    QVxTriadDragManipulator(UINT cursor, UINT prompt);

    // Takes the triad away and answers the preview, which is shown.
    virtual std::unique_ptr<QVx3dXfmTransientPreview> ReplaceTriad(const PkGeMatrix3d& toScene) = 0;
    virtual void RestoreTriad() = 0; // where it is now; the drag is over

    virtual void Begin(const PkGeLine3d& ray) = 0;
    virtual bool Step(const PkGeLine3d& from, const PkGeLine3d& to) = 0; // false: nothing has changed
    virtual const PkGeMatrix3d& GetPlacement() const = 0;                // of the triad
    virtual void OnMoved() {}

private:
    UINT m_cursor, m_prompt;
    PkGeMatrix3d m_toPart;                               // from the scene to the coordinates of the placement
    std::unique_ptr<QVx3dXfmTransientPreview> m_preview; // only during a drag
};
