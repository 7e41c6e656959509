// The change request with which scenarios bring meshes and point clouds into a part.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "pkge232/Geometry3d.h"

class ScanRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(ScanRequest)

public:
    enum EKind : int
    {
        Mesh,  // a box of twelve triangles between the corners
        Cloud, // a point every centimetre from one corner to the other
    };

    explicit ScanRequest(EKind kind = Mesh, const PkGePoint3d& corner = {}, const PkGePoint3d& opposite = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    EKind m_kind;
    PkGePoint3d m_corner, m_opposite;
};
