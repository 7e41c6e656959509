// The change request for how exported parameters are written.
#pragma once

#include "WyKernel/Scalar.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Parameters/ParameterAttributes.h"

class QVxFormatExportParamData
{
public:
    QVxFormatExportParamData() = default;
    explicit QVxFormatExportParamData(const KYxExportFormat& format) : format(format) {}

    void SetType(KYxExportFormat::EType type) { format.type = type; }
    void SetUnit(const std::wstring& unit) { format.unit = unit; }
    void SetApplyToAll(bool applies) { applyToAll = applies; } // to all exported parameters of the same type

    KYxExportFormat format;
    bool applyToAll = false;
};

// Of a number, or of what is true or false.
class FormatExportParamReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(FormatExportParamReq)

public:
    FormatExportParamReq();
    FormatExportParamReq(const TQuRef<KYxScalar>& parameter, const QVxFormatExportParamData& data);

    static void Exchange(ZOxRequestArguments& arguments, KYxExportFormat& format);
    static void SetFormat(KYxScalar& parameter, const KYxExportFormat& format);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxScalar> m_parameter;
    QVxFormatExportParamData m_data;
};
