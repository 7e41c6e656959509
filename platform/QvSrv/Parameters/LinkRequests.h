// The change requests of parameters that come from workbooks, and from other documents.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Parameters/ParameterCopier.h"
#include "ky/Parameters/ParameterFolders.h"

// Takes the parameters of a workbook, which becomes an item of the document.
class QVxCreateParamFolderReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCreateParamFolderReq)

public:
    explicit QVxCreateParamFolderReq(const std::wstring& file = {}, bool isLink = true,
                                     const std::wstring& startCell = L"A1");

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_file;
    bool m_isLink;
    std::wstring m_startCell;
};

// Reads a workbook again, from that cell on.
class QVxEditStartCellReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxEditStartCellReq)

public:
    explicit QVxEditStartCellReq(const TQuRef<KYxExternalParamFolder>& folder = {}, const std::wstring& startCell = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    uint32_t m_container;
    std::wstring m_startCell; // empty: it stays
};

// With the workbook. The parameters stay, and are the user's own.
class QVxDeleteParamFolderReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteParamFolderReq)

public:
    explicit QVxDeleteParamFolderReq(uint32_t container = 0);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    uint32_t m_container;
};

// Opens a document of which others may copy parameters, and tells which these are.
class JYxGetParametersRequest : public ZOxChangeRequest
{
public:
    // The path may name a model state. Without a name the active member of a family is meant.
    explicit JYxGetParametersRequest(const std::wstring& path, const std::wstring& member = {});

    ZOxSceneDoc* GetSource() const { return m_source; }
    const std::shared_ptr<const void>& KeepsOpen() const { return m_keepsOpen; }
    const std::vector<TQuRef<KYxScalar>>& GetParameters() const { return m_parameters; }

    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    std::wstring m_path, m_member;
    ZOxSceneDoc* m_source = nullptr;
    std::shared_ptr<const void> m_keepsOpen;
    std::vector<TQuRef<KYxScalar>> m_parameters;
};

// Copies parameters of another document, and no others of it. One that has copies already is asked for them again.
class JYxDeriveParamsRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(JYxDeriveParamsRequest)

public:
    JYxDeriveParamsRequest();
    // The source has a file. With a copier its copies come from there from now on.
    JYxDeriveParamsRequest(const ZOxSceneDoc& source, const std::vector<TQuRef<KYxScalar>>& parameters,
                           const TQuRef<KYxDerivedParameterCopier>& copier = {});

    void SetModelState(const std::wstring& name) { m_modelState = name; } // of the source; empty: the primary one

    // Between the two documents; empty when there is none.
    static TQuRef<KYxDerivedParameterCopier> GetDerivedParameterCopier(const ZOxSceneDoc& document,
                                                                       const ZOxSceneDoc& source);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_source;
    std::vector<uint32_t> m_nodeIds;
    std::wstring m_replaced; // another file; empty: none
    std::wstring m_modelState;
};

// The copies stay, and are the user's own.
class QVxDeleteDerivedParamFolderReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteDerivedParamFolderReq)

public:
    explicit QVxDeleteDerivedParamFolderReq(const TQuRef<KYxDerivedParameterCopier>& copier = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_source;
};
