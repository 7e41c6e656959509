// The change requests of parameters: to make one, to change or delete it, and to build with other values of the
// tolerances. None of them brings the model up to date: see QVxPartialUpdateRequest.
#pragma once

#include "QvSrv/Parameters/ExportFormat.h"
#include "QvSrv/Parameters/ParamData.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/ChangeRequest.h"

// Makes a parameter of the user's: a text or what is true or false when the data has such a value, otherwise a number.
// Input that can't be taken answers MSG_QV_PARAMETER_REFUSED, with the reason as its text.
class QVxCreateParamEqnReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCreateParamEqnReq)

public:
    QVxCreateParamEqnReq();
    explicit QVxCreateParamEqnReq(const ParamData& data);

    void SetExportFormat(const QVxFormatExportParamData& format) { m_format = format; }

    const TQuRef<KYxScalar>& GetParameter() const { return m_parameter; } // empty until it is executed

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    JAxResult Make(KYxFragment& fragment);

    ParamData m_data;
    std::optional<QVxFormatExportParamData> m_format;
    TQuRef<KYxScalar> m_parameter;
};

// Changes one parameter. With empty data it can be deleted, linked parameters become the user's own, and it goes into
// groups or leaves them. Input that can't be taken answers MSG_QV_PARAMETER_REFUSED.
class QVxEditParamEqnReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxEditParamEqnReq)

public:
    QVxEditParamEqnReq();
    explicit QVxEditParamEqnReq(const TQuRef<KYxScalar>& parameter, const ParamData& data = {});

    void SetComputeType(KYxReal::EComputeType type) { m_computeType = type; }
    void DeleteParameter() { m_action = Delete; } // refused while something else needs it
    void Localize() { m_action = MakeLocal; }
    void AddToCustomFolder(const std::wstring& privateName);
    void RemoveFromCustomFolder(const std::wstring& privateName);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    enum EAction : int // transcripts hold the numbers
    {
        Change = 0,
        Delete = 1,
        MakeLocal = 2,
        AddToFolder = 3,
        RemoveFromFolder = 4,
    };

    TQuRef<KYxScalar> m_parameter;
    ParamData m_data;
    std::optional<KYxReal::EComputeType> m_computeType;
    EAction m_action = Change;
    std::wstring m_folder;
};

// Builds with the same value of every tolerance: the upper one, say.
class QVxResetRealsComputeTypeReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxResetRealsComputeTypeReq)

public:
    explicit QVxResetRealsComputeTypeReq(KYxReal::EComputeType type = KYxRealToleranceInfo::Nominal);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KYxReal::EComputeType m_type;
};
