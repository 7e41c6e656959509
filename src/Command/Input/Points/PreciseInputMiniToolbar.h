// Lets the user place a point in space by typing coordinates while the mouse moves it.
//
// A coordinate that was typed holds the point in a plane; the others follow the mouse and stand in their fields too.
#pragma once

#include "Command/Input/Points/PreciseInput.h"
#include "pkge232/Curves3d.h"

class JOxDrawTarget;

class QVxPreciseInputMiniToolbar : public QVxPreciseInput
{
public:
    QVxPreciseInputMiniToolbar();

    void SetPlane(EHotZone zone) override;           // 0 is typed for the axis that the plane doesn't contain
    void SyncPositionFrom(const PkGePoint3d& point); // shows it, as if the mouse were there
    bool IsAligned() const { return m_isAligned; }

    // For each position of the mouse, in pixels of the active view: moves the point to where the typed coordinates let
    // it be, and shows the others. Adds the planes that hold the point.
    void AdjustInput(PkGePoint3d& point, std::vector<PkGePlane>& planes, CPoint pixel);

    bool HasValidX() const { return GetField(0).IsValid(); }
    bool HasValidY() const { return GetField(1).IsValid(); }
    bool HasValidZ() const { return GetField(2).IsValid(); }
    unsigned RemainingDOF() const override;

    bool IsShowing() const override { return s_isShowing; }
    bool Is3d() const override { return true; }
    void AlignToPlane(const PkGeMatrix3d& transform) override;

    // --- For other modules
    void OnChangeX() { OnChange(0); }
    void OnChangeY() { OnChange(1); }
    void OnChangeZ() { OnChange(2); }
    void SetAlignToPLaneOnHover(bool align) { m_alignsOnHover = align; } // kept for the command
    bool GetAlignToPLaneOnHover() const { return m_alignsOnHover; }

protected:
    void PrepareToolbar() override { EnableZ(!m_isAligned); }
    void ResetInputs() override;

private:
    void EnableZ(bool enable);
    PkGePoint3d FindPoint(const std::vector<PkGePlane>& planes, const JOxDrawTarget& target, CPoint pixel) const;

    static bool s_isShowing; // as the user left it, for the next input too

    bool m_alignsOnHover = false;
    bool m_isAligned = false;
};
