// Deletes points, curves and constraints of a space sketch, with what can't be without them.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch3d.h"

class QVxDeleteSketch3dObjectsRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteSketch3dObjectsRequest)

public:
    explicit QVxDeleteSketch3dObjectsRequest(const TQuRef<KYxSketch3d>& sketch = {},
                                             const std::vector<TQuRef<KYxNode>>& objects = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxSketch3d> m_sketch;
    std::vector<TQuRef<KYxNode>> m_objects;
};
