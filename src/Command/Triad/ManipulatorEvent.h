// Puts a triad into the scene and tells a command what the user does with it, in one vector whatever part is dragged.
//
// Derive from it and override the events that matter. To be dragged, the triad needs a QVxTriadListener with the
// running command.
#pragma once

#include "Command/Triad/TriadModifier.h"
#include "tqu/Owned.h"

class QVxManipulatorEvent
{
public:
    using EHotZone = WAxTriadTypes::EHotZone;

    enum EStatus : uint32_t
    {
        Done = 0,
        Failed = 0x80004005, // nothing was changed
    };

    QVxManipulatorEvent() = default;
    // A copy shows the same hot zones at the same place, with a triad of its own once it is started.
    QVxManipulatorEvent(const QVxManipulatorEvent& other) : m_look(other.m_look) {}
    QVxManipulatorEvent& operator=(const QVxManipulatorEvent& other);
    virtual ~QVxManipulatorEvent() { Stop(); }

    // --- Life. What is started again goes on where it was stopped.
    EStatus Start();
    EStatus Stop();
    EStatus InitializeTriad();
    EStatus ReinitializeTriad();
    EStatus DeactivateTriad(); // refused during a drag
    void BuildTriad();
    void Detach();
    bool IsAttached() const;
    bool ManipulatorStarted() const { return m_triad && m_isActive; }

    // --- Hot zones, as masks. Only those that are displayed can be selected.
    EStatus SetDisplayHotZones(uint32_t displayed, uint32_t selectable);
    EHotZone GetSelectedHotZone() const { return m_isActive ? m_selected : WAxTriadTypes::None; }
    bool SetSelectedHotZone(EHotZone zone); // as if it were clicked
    static bool IsHotZoneTranslate(EHotZone zone);
    static bool IsHotZoneRotate(EHotZone zone);
    static bool IsHotZoneScale(EHotZone zone);

    // --- The drag. The raw vector has X, Y and Z of a move, in the triad's axes; of a turn or a scale the value is its
    // x.
    bool GetMoveHasStarted() const { return m_hasMoveStarted; }
    bool GetProgrammaticDragFlag() const { return m_isByProgram; }
    bool GetDisplayDragValue(EHotZone zone, PkGeVector3d& move, double& value) const; // one of the two
    EStatus ApplyDrag(EHotZone zone, const PkGeVector3d& raw, double value);          // refused during a drag
    EStatus RepositionManipulator(const PkGeMatrix3d& transform);
    EStatus GetOriginalXfromOfManipulator(PkGeMatrix3d& transform) const;
    EStatus GetPendingXformOfManipulator(PkGeMatrix3d& transform) const;
    PkGePoint2d GetMTBPosition(int width, int height) const; // of a value field of that size; −1, −1 while inactive

    // --- For other modules
    void Attach(); // to the scene, after Detach
    bool IsTriadActive() const { return m_isActive; }
    void GetRawHotZones(uint32_t& selectable, uint32_t& displayed) const;
    void ResetDimensionTexts();

protected:
    virtual void RaiseSegmentSelectionChange() {}
    virtual void RaisePreDragStart() {}
    virtual void RaiseDragStart() {}
    virtual void RaiseDrag() {}
    virtual void RaiseDragEnd() {}

private:
    friend class QVxManipulatorEventNotifier;

    struct Look
    {
        PkGeMatrix3d original, applied, pending;
        uint32_t displayed = 0xFC3FF; // no labels and ticks, and no scaling of everything
        uint32_t selectable = 0x3FFFFF;
    };

    void OnClick(EHotZone zone);
    void OnSelected(EHotZone zone);
    void OnDragStart(bool byProgram);
    void OnDrag(EHotZone zone, const std::array<double, 3>& values);
    void OnDragEnd(EHotZone zone, const std::array<double, 3>& values);

    bool AddNode();
    void RemoveNode();
    void KeepTransforms();

    Look m_look;
    bool m_isActive = false;
    TQuRef<VOxGroupNode> m_parent;
    TQuOwned<VOxGroupNode> m_node; // with the triad
    std::unique_ptr<QVxTriadModifier> m_triad;
    EHotZone m_selected = WAxTriadTypes::None;
    PkGeVector3d m_raw;
    bool m_isByProgram = false;
    bool m_hasMoveStarted = false;
};
