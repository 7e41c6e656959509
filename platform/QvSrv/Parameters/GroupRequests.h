// The change requests of the user's groups of parameters. What puts a parameter into one is QVxEditParamEqnReq.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Parameters/ParameterFolders.h"

class QVxCreateCustomFolderReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCreateCustomFolderReq)

public:
    explicit QVxCreateCustomFolderReq(const std::wstring& displayName = {}, const std::wstring& internalName = {},
                                      bool isDeletable = true);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_displayName, m_internalName;
    bool m_isDeletable;
};

// Gives a group another name for the user.
class QVxEditCustomFolderReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxEditCustomFolderReq)

public:
    explicit QVxEditCustomFolderReq(const TQuRef<KYxCustomParamFolder>& folder = {}, const std::wstring& newName = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

    // --- For other modules
    void SetNewName(const std::wstring& name) { m_newName = name; }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_internalName, m_newName;
};

// With its parameters, except for those that something else needs, or without.
class QVxDeleteCustomFolderReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteCustomFolderReq)

public:
    explicit QVxDeleteCustomFolderReq(const TQuRef<KYxCustomParamFolder>& folder = {}, bool withParameters = false);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_internalName;
    bool m_withParameters;
};
