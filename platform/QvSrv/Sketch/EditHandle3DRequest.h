// Bends a spline of a space sketch by one of its handles.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch3d/Spline3.h"

class QVxEditHandle3DRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxEditHandle3DRequest)

public:
    explicit QVxEditHandle3DRequest(const TQuRef<KYxHandle3>& handle = {}, const PkGeLineSeg3d& line = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxHandle3> m_handle;
    PkGePoint3d m_start, m_end;
};
