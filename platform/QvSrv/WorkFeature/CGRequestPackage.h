// What a request builder hands over: the request, and the geometry that it will make.
#pragma once

#include "QvSrv/WorkFeature/CGRequest.h"
#include "VOData/Selection.h"

class QVxCGRequestPackage
{
public:
    QVxCGRequestPackage(SmartPtr<QVxCGRequest> request, std::unique_ptr<PkGeEntity3d> geometry);

    const SmartPtr<QVxCGRequest>& GetRequest() const { return m_request; }
    const PkGeEntity3d* GetGeometry() const { return m_geometry.get(); } // a plane, a line segment or a point

    // The result as an input of another work feature, before either is made.
    SmartPtr<VOxSelection> BuildSelection() const;

private:
    SmartPtr<QVxCGRequest> m_request;
    std::unique_ptr<PkGeEntity3d> m_geometry;
};
