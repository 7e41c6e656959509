// Change how large work planes and axes are shown.
#pragma once

#include "KU/PathedObject.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Line3.h"
#include "ky/Plane.h"

// The corners are in the plane's own coordinates.
class JYxWorkPlaneResizeReq : public ZOxChangeRequest
{
    // The macro creates objects by their class at run time, which needs the constructor without
    // arguments.
    DECLARE_DYNCREATE(JYxWorkPlaneResizeReq)

public:
    // Leaves the plane and the corners as their own types create them.
    JYxWorkPlaneResizeReq() : ZOxChangeRequest(TQU_CHANGES_MODEL) {}
    // Takes the plane as a pathed object, while the axis request below wants a finished reference.
    JYxWorkPlaneResizeReq(const KUxPathedObject& plane, const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight);

    JAxStringResource GetRequestIdentity() const override;
    JAxResult Script(ZOxSceneDoc* document) override;
    JAxResult InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    TQuRef<KYxPlane> m_plane;
    PkGePoint3d m_lowerLeft, m_upperRight;
};

// The ends are in the coordinates of the part.
class JYxWorkAxisResizeReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(JYxWorkAxisResizeReq)

public:
    // Passes the same TQU_CHANGES_MODEL as the constructor below, so both ways of making a request
    // agree on it.
    JYxWorkAxisResizeReq() : ZOxChangeRequest(TQU_CHANGES_MODEL) {}
    // Only stores what it is given: the ends keep their order, and equal ends aren't refused here.
    JYxWorkAxisResizeReq(const TQuRef<KYxLine3>& axis, const PkGePoint3d& start, const PkGePoint3d& end)
        : ZOxChangeRequest(TQU_CHANGES_MODEL), m_axis(axis), m_start(start), m_end(end)
    {
    }

    JAxStringResource GetRequestIdentity() const override;
    JAxResult Script(ZOxSceneDoc* document) override;
    JAxResult InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    TQuRef<KYxLine3> m_axis;
    PkGePoint3d m_start, m_end;
};
