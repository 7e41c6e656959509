// Where a coordinate system lies while a command places it, and what is being done to it: the steps, the fields beside
// the cursor and the drags of the triad all write through here into the data of the request.
#pragma once

#include "Command/UCS/UCSTriadNode.h"
#include "QvSrv/WorkFeature/UCSRequestData.h"

class KYxComponent;

class CGUCSPlacementData
{
public:
    using EHotZone = CGUCSTriadNode::EHotZone;
    using EKind = CGUCSTriadNode::EKind;
    using EAxisType = CGUCSTriadNode::EAxisType;

    CGUCSPlacementData(QVxCGUCSRequestData& data, const TQuRef<KYxComponent>& component);

    QVxCGUCSRequestData& GetRequestData() const { return m_data; }
    const TQuRef<KYxComponent>& GetComponent() const { return m_component; } // in whose coordinates it lies
    TQuRef<KYxFragment> GetFragment() const;                                 // whose parameters texts may name

    // --- The part of the triad that is being moved
    void SetActiveHotZone(EHotZone zone, EKind kind, EAxisType axis);
    EHotZone GetActiveHotZone() const { return m_zone; }
    EKind GetActiveKind() const { return m_kind; }

    // --- The placement
    const PkGeMatrix3d& GetPlacement() const { return m_placement; }
    void UpdatePlacement();                                // to what the request data say
    bool IsAxisAlignedWithReference(EHotZone arrow) const; // the axis points where its offset is measured
    bool IsReferenceUsed(const QVxCGUCSReference& reference) const;
    bool IsReferencePointUsed(const QVxCGUCSReference& reference) const; // or another one at the same point

    // --- Values
    void SetValue(double value, EHotZone zone);
    void ClearOffsetsAndAngles();
    void SetValueExpression(const std::wstring& text, EHotZone zone);
    // Moves or turns it by the typed value, from where it was when the fields were shown.
    void StartValueEntry() { m_valueEntryBase = m_placement; }
    void ApplyValueText(const std::wstring& text, EHotZone zone);

    // --- Drags. Each value replaces the one before, until the drag is committed.
    const PkGeMatrix3d& GetDragTransform() const { return m_dragTransform; }
    void ResetDragTransform() { m_dragTransform = m_placement; }
    void ClearDragValues();
    void SetDragDistance(double distance); // along the active axis
    void SetDragOffsets(double x, double y, double z);
    void SetDragAngle(double angle); // about the active axis, backwards
    void CommitDrag();               // makes offsets and angles of it

    // --- For a step that is cancelled
    void TakeSnapshot() { m_snapshot = m_data; }
    void RestoreSnapshot() { m_data = m_snapshot; }
    bool GetRestoreOnCancel() const { return m_restoresOnCancel; }
    void SetRestoreOnCancel(bool restores) { m_restoresOnCancel = restores; }

    // --- For other modules
    void Reset();
    EAxisType GetActiveAxis() const { return m_axis; }

private:
    void Move(const PkGeVector3d& way);

    QVxCGUCSRequestData& m_data;
    TQuRef<KYxComponent> m_component;
    PkGeMatrix3d m_placement, m_dragTransform, m_valueEntryBase;
    EHotZone m_zone = EHotZone::None;
    EKind m_kind = EKind::NoKind;
    EAxisType m_axis = {};
    bool m_isTurned = false; // by the drag
    QVxCGUCSRequestData m_snapshot;
    bool m_restoresOnCancel = false;
};
