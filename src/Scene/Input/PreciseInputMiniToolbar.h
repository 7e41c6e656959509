// Lets the user place a point in space by typing coordinates while the mouse moves it.
//
// A coordinate that was typed holds the point in a plane; the others follow the mouse and stand in their fields too.
// Coordinates are measured in the frame of a triad that is shown in the scene.
#pragma once

#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "QvSrv/Triad/PreciseInputBase.h"
#include "Scene/Input/PreciseInputTriad.h"
#include "WyKernel/Fragment.h"

class JOxDrawTarget;

// The commands that the active view gets from the toolbar, for the command that owns it.
enum QVxPreciseInputCommand : UINT
{
    QVX_PRECISE_INPUT_ACCEPT = 31072,  // Enter, when all coordinates are typed
    QVX_PRECISE_INPUT_CANCEL = 34655,  // Esc
    QVX_PRECISE_INPUT_REFRESH = 34656, // the point must be adjusted, though the mouse has not moved
    // Goes to the state that resumed the input: the user wants to move the triad.
    QVX_PRECISE_INPUT_REPOSITION = 34836,
};

class QVxPreciseInputMiniToolbar : public QVxPreciseInputBase
{
public:
    QVxPreciseInputMiniToolbar() = default;
    QVxPreciseInputMiniToolbar(const QVxPreciseInputMiniToolbar&) = delete;
    QVxPreciseInputMiniToolbar& operator=(const QVxPreciseInputMiniToolbar&) = delete;
    ~QVxPreciseInputMiniToolbar() override { Destroy(); }

    static CPoint GetDefaultPosition() { return {10, 15}; }

    // The document has the units, the other one the views in which the triad is seen below the parent. The toolbar is
    // shown if the user had it open the last time.
    bool Create(ZOxSceneDoc* document, ZOxSceneDoc* shownIn, const TQuRef<VOxGroupNode>& parent, CPoint position);
    void Destroy();
    bool SetVisible(bool visible);
    QVxNonWAxMiniToolbar* GetMiniToolbar() const { return m_toolbar.get(); } // null while it is hidden
    ZOxState* GetCurrentState() const { return m_state; }

    void SetFragment(const TQuRef<KYxFragment>& fragment) { m_fragment = fragment; } // whose parameters can be typed
    void SetBaseTransform(const PkGeMatrix3d& transform) { m_triad.SetBaseTransform(transform); }
    void SetUseRelativeOrigin(bool relative);
    bool GetUseRelativeOrigin() const { return m_isRelative; }
    void SetRelativeOrigin(const PkGePoint3d& origin); // heeded by relative input only
    void SetPlane(EHotZone zone);                      // 0 is typed for the axis that the plane doesn't contain
    void SyncPositionFrom(const PkGePoint3d& point);   // shows it, as if the mouse were there
    void SetAlignToPLaneOnHover(bool align) { m_alignsOnHover = align; } // kept for the command
    bool GetAlignToPLaneOnHover() const { return m_alignsOnHover; }
    bool IsAligned() const { return m_isAligned; }

    bool HasValidX() const { return m_fields[0].IsValid(); }
    bool HasValidY() const { return m_fields[1].IsValid(); }
    bool HasValidZ() const { return m_fields[2].IsValid(); }
    bool IsValid() const { return RemainingDOF() == 0; }
    unsigned RemainingDOF() const; // coordinates that follow the mouse

    // --- What the user does in the toolbar
    void OnChangeX() { OnChange(0); }
    void OnChangeY() { OnChange(1); }
    void OnChangeZ() { OnChange(2); }
    void OnRepositionTriad();
    void OnResetTriad();
    void OnTriadInputMode(bool relative);

    // --- Of the base
    const PkGeMatrix3d& GetBaseTransform() const override { return m_triad.GetBaseTransform(); }
    const PkGeMatrix3d& GetNetXForm() const override { return m_triad.GetNetXForm(); }
    PkGePoint3d GetRelativeOrigin() const override { return m_triad.GetRelativeOrigin(); }
    QVx3dXfmTriadNode* GetTriadNode() const override { return m_triad.GetTriadNode(); }
    EHotZone GetZone() const override { return m_triad.GetZone(); }
    bool IsShowing() const override { return s_isShowing; }
    bool Is3d() const override { return true; }
    void SetDefaultOrigin(const PkGePoint3d& origin) override;
    void SetNetXForm(const PkGeMatrix3d& transform) override { m_triad.SetNetXForm(transform); }
    void SetDefaultTrans(const PkGeMatrix3d& transform) override { m_triad.SetDefaultTrans(transform); }
    void SetZone(EHotZone zone) override { m_triad.SetZone(zone); }
    void AlignToPlane(const PkGeMatrix3d& transform) override;
    void AdjustInput(PkGePoint3d& point, std::vector<PkGePlane>& planes, CPoint pixel) override;
    bool Resume(ZOxState* state, bool reset) override;
    bool Suspend(bool hideTriad) override;
    void RepositionTriadDone() override;

private:
    friend class QVxPreciseInputMTBNotifier;

    struct Field
    {
        std::wstring text; // also that which follows the mouse
        bool isTyped = false;
        bool isWrong = false; // what was typed is no length; the last one that was holds the point
        double value = 0;

        bool IsValid() const { return isTyped && !isWrong; }
    };

    bool ShowToolbar();
    void HideToolbar();
    void ResetInputs();
    void OnChange(size_t axis);
    void Type(size_t axis, const std::wstring& text); // as if the user had done it
    void SetText(size_t axis, const std::wstring& text);
    void SetRVECError(size_t axis, bool isWrong);
    void FocusField(size_t axis);
    size_t FindFocusedField() const; // that which had the focus last, when none has it
    void ShowInputMode();
    void StopAligning();

    KYxUnitComplex GetLengthUnit() const;
    bool ToDoubleDistance(const std::wstring& text, double& value) const;
    std::wstring Format(double length) const;

    PkGePoint3d FindPoint(const std::vector<PkGePlane>& planes, const JOxDrawTarget& target, CPoint pixel) const;
    void UpdateRVECs(const PkGePoint3d& point); // in the frame of the triad
    void UpdateViews() const;

    static bool s_isShowing; // as the user left it, for the next input too

    std::unique_ptr<QVxNonWAxMiniToolbar> m_toolbar;
    QVxPreciseInputTriad m_triad{QVxPreciseInputTriad::InSpace};
    TQuRef<VOxGroupNode> m_parent;
    TQuRef<KYxFragment> m_fragment;
    ZOxSceneDoc* m_shownIn = nullptr;
    ZOxState* m_state = nullptr;
    TQuRef<KYxUnitManager> m_units;
    std::array<Field, 3> m_fields;
    CPoint m_position = GetDefaultPosition();
    size_t m_focusedField = 0;
    bool m_isRelative = false;
    bool m_alignsOnHover = false;
    bool m_isAligned = false;
};
