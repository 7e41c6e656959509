// Makes a work point at coordinates of the part, or moves one that was made so: it keeps its name, and what is made
// from it follows.
#pragma once

#include "QvSrv/WorkFeature/CGRequest.h"

class CoordWorkPointReq : public QVxCGRequest
{
    DECLARE_DYNCREATE(CoordWorkPointReq)

public:
    explicit CoordWorkPointReq(const PkGePoint3d& point = {}, const TQuRef<KYxPart>& part = {});

    JAxStringResource GetRequestIdentity() const override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    PkGePoint3d m_point;
};
