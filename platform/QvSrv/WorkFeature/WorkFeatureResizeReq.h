// Change how large work planes and axes are shown.
#pragma once

#include "KU/PathedObject.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/WorkFeature/Plane.h"

// From then on they are shown as large as their component, or stay as they are.
class JYxWorkGeometryResizeRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(JYxWorkGeometryResizeRequest)

public:
    explicit JYxWorkGeometryResizeRequest(std::vector<TQuRef<KYxGeometry3>> geometries = {}, bool autoResize = true);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<TQuRef<KYxGeometry3>> m_geometries;
    bool m_autoResize;
};

// The corners are in the plane's own coordinates.
class JYxWorkPlaneResizeReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(JYxWorkPlaneResizeReq)

public:
    JYxWorkPlaneResizeReq();
    JYxWorkPlaneResizeReq(const KUxPathedObject& plane, const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxPlane> m_plane;
    PkGePoint3d m_lowerLeft, m_upperRight;
};

// The ends are in the coordinates of the part.
class JYxWorkAxisResizeReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(JYxWorkAxisResizeReq)

public:
    explicit JYxWorkAxisResizeReq(const TQuRef<KYxLine3>& axis = {}, const PkGePoint3d& start = {},
                                  const PkGePoint3d& end = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxLine3> m_axis;
    PkGePoint3d m_start, m_end;
};
