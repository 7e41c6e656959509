// The change requests of a value that is edited in place: the dimension of a feature, and the update of its part.
#pragma once

#include "QvSrv/Dimension/DimFormatOverrideReq.h"
#include "QvSrv/Dimension/ModifyToleranceReq.h"
#include "ZOSrv/CompositeRequest.h"
#include "ky/Part/Part.h"

// Gives a feature's dimension another expression, with the tolerance and format that were chosen in its field. One that
// only tells what it measures keeps its expression.
class QVxEditFeatureDimensionReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxEditFeatureDimensionReq)

public:
    explicit QVxEditFeatureDimensionReq(const TQuRef<KYxReal>& real = {}, const std::wstring& equation = {},
                                        SmartPtr<RVECModifyToleranceReq> tolerance = nullptr);

    void SetDimFormatOverrideRequest(SmartPtr<DimFormatOverrideReq> request) { m_format = std::move(request); }

    bool HasTolerance() const { return bool(m_tolerance); }

    JAxResult Script(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxReal> m_real;
    std::wstring m_equation;
    SmartPtr<RVECModifyToleranceReq> m_tolerance; // null: it stays
    SmartPtr<DimFormatOverrideReq> m_format;      // null: it stays
};

class QVxEditDimensionCompositeReq : public ZOxCompositChangeRequest
{
public:
    QVxEditDimensionCompositeReq() : ZOxCompositChangeRequest(TQU_CHANGES_MODEL) {}
};

// Computes what has changed in a part.
class QVxPartialUpdateRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxPartialUpdateRequest)

public:
    explicit QVxPartialUpdateRequest(const TQuRef<KYxComponent>& component = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    TQuRef<KYxComponent> m_component;
};
