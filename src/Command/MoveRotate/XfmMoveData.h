// What a command that moves and turns with a triad works on: where the triad and the moved object stand, as they were
// last accepted and as the running step would leave them.
//
// All transforms are in the coordinates of the edited part. A step is pending exactly while the triad would move.
#pragma once

#include "QvSrv/Triad/XfmTriadNode.h"
#include "VOData/GroupNode.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/UnitManager.h"
#include "ky/Component/Component.h"

class QVx3dXfmMoveData
{
public:
    using EHotZone = QVx3dXfmTriadNode::EHotZone;
    using EAxisType = QVx3dXfmTriadNode::EAxisType;

    enum EOriginInputMode : uint32_t
    {
        NoOriginInput = 0,
        DragsOrigin = 1,
        TypesOrigin = 2, // the origin can't be dragged until the step is finished
    };

    explicit QVx3dXfmMoveData(const TQuRef<KYxUnitManager>& units);

    // --- The running step. Each replaces what was set before: it starts at the base transforms.
    void SetFreeOffset(double x, double y, double z); // along the axes of the edited part, the others along the triad's
    void SetPlanarOffset(double a, double b, EHotZone plane); // along its axes in cyclic order: of XZ that is Z first
    void SetAxialOffset(double distance, EHotZone arrow);
    void SetRotation(double angle, EAxisType axis);
    // One offset, beside those that were typed before; in redefine mode a coordinate of the triad's origin.
    void SetTypedComponent(double value, EAxisType axis);
    void ClearOffsets();

    bool IsMovePending() const { return !pendingTriadXform.isEqualTo(baseTriadXform); }
    void Accept();
    void Revert();

    TQuRef<KYxFragment> GetFragment() const; // whose parameters can be typed
    void SetMoveTriadOnly(bool triadOnly) { moveTriadOnly = triadOnly; }

    PkGeMatrix3d baseTriadXform, pendingTriadXform;
    PkGeMatrix3d baseObjectXform, pendingObjectXform;
    EOriginInputMode originInputMode = NoOriginInput;
    TQuRef<KYxComponent> model;
    TQuRef<VOxGroupNode> sceneParent; // of the triads; empty when the model isn't shown

    const TQuRef<KYxUnitManager> unitManager;
    const KYxUnitComplex lengthUnit, angleUnit;
    const std::wstring zeroLengthText, zeroAngleText; // of value fields before anything is typed

    double offsetX = 0, offsetY = 0, offsetZ = 0;
    double angle = 0;
    bool moveTriadOnly = false;
    bool redefineMode = false;      // the triad is placed anew: by coordinates, or along what is picked
    bool forceObjectAccept = false; // the object's place is accepted even though only the triad moves

private:
    void ApplyOffsets(bool inTriadFrame);
    void MoveTriadBy(const PkGeVector3d& offset);
};
