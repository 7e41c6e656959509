// Brings a sketch to the size that its first dimension is about to get, so that its shape stays.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/PlanarSketch.h"

class QVxAutoScaleWithFirstDimensionEditReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxAutoScaleWithFirstDimensionEditReq)

public:
    // The text is the dimension's next expression; the request that gives it to the dimension follows this one.
    explicit QVxAutoScaleWithFirstDimensionEditReq(const TQuRef<KYxDimensionConstraint2>& dimension = {},
                                                   const std::wstring& equation = {});

    // The first value of a sketch that was drawn by eye tells how large that is meant to be. What was placed exactly,
    // or has its size already, stays where it is.
    static bool IsWantedFor(const KYxDimensionConstraint2& dimension);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxDimensionConstraint2> m_dimension;
    std::wstring m_equation;
};
