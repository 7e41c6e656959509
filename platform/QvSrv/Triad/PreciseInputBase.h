// Coordinates that the user types while the mouse moves a point: how commands see it, whether they work in a sketch or
// in space.
#pragma once

#include "QvSrv/Triad/XfmTriadNode.h"

class ZOxState;

class QVxPreciseInputBase
{
public:
    using EHotZone = QVx3dXfmTriadNode::EHotZone;

    virtual ~QVxPreciseInputBase() = default;

    // --- The triad in whose frame coordinates are meant. Its net transform lies in the frame of the base transform.
    virtual const PkGeMatrix3d& GetBaseTransform() const = 0;
    virtual const PkGeMatrix3d& GetNetXForm() const = 0;
    virtual PkGePoint3d GetRelativeOrigin() const = 0;
    virtual QVx3dXfmTriadNode* GetTriadNode() const = 0; // null while the triad isn't shown
    virtual EHotZone GetZone() const = 0;
    virtual bool IsShowing() const = 0; // the toolbar with the fields
    virtual bool Is3d() const = 0;
    virtual void SetDefaultOrigin(const PkGePoint3d& origin) = 0; // ends relative input
    virtual void SetNetXForm(const PkGeMatrix3d& transform) = 0;
    virtual void SetDefaultTrans(const PkGeMatrix3d& transform) = 0;
    virtual void SetZone(EHotZone zone) = 0;
    virtual void AlignToPlane(const PkGeMatrix3d& transform) = 0; // points stay in its XY plane

    // The state gets the commands of the toolbar until it suspends the input. `reset`: a point was placed, the next one
    // starts anew.
    virtual bool Resume(ZOxState* state, bool reset) = 0;
    virtual bool Suspend(bool hideTriad) = 0;
    virtual void RepositionTriadDone() = 0;
};
