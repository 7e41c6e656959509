// Change how large work planes and axes are shown.
#pragma once

#include "KU/PathedObject.h"
#include "ZOSrv/ScriptedRequest.h"
#include "ky/Line3.h"
#include "ky/Plane.h"

// The corners are in the plane's own coordinates.
class JYxWorkPlaneResizeReq : public ZOxScriptedRequest
{
    DECLARE_DYNCREATE(JYxWorkPlaneResizeReq)

public:
    JYxWorkPlaneResizeReq() : ZOxScriptedRequest(TQU_CHANGES_MODEL) {}
    JYxWorkPlaneResizeReq(const KUxPathedObject& plane, const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight);

    JAxStringResource GetRequestIdentity() const override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxPlane> m_plane;
    PkGePoint3d m_lowerLeft, m_upperRight;
};

// The ends are in the coordinates of the part.
class JYxWorkAxisResizeReq : public ZOxScriptedRequest
{
    DECLARE_DYNCREATE(JYxWorkAxisResizeReq)

public:
    JYxWorkAxisResizeReq() : ZOxScriptedRequest(TQU_CHANGES_MODEL) {}
    JYxWorkAxisResizeReq(const TQuRef<KYxLine3>& axis, const PkGePoint3d& start, const PkGePoint3d& end)
        : ZOxScriptedRequest(TQU_CHANGES_MODEL), m_axis(axis), m_start(start), m_end(end)
    {
    }

    JAxStringResource GetRequestIdentity() const override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxLine3> m_axis;
    PkGePoint3d m_start, m_end;
};
