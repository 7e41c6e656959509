// The change requests for the design views of a document.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Representation.h"
#include "tqu/Interface.h"

class QVxCreateDesignViewRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCreateDesignViewRequest)

public:
    explicit QVxCreateDesignViewRequest(const std::wstring& name = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
};

class QVxRenameDesignViewRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxRenameDesignViewRequest)

public:
    explicit QVxRenameDesignViewRequest(const TQuRef<ZOxDesignView>& view = {}, const std::wstring& name = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZOxDesignView> m_view;
    std::wstring m_name;
};

// Makes requests for those who know a design view by its name only.
class QOxDesignViewRequests : public QOxStaticInterface
{
public:
    virtual SmartPtr<ZOxChangeRequest> MakeDeleteRequest(const std::wstring& name) const = 0;
};
constexpr JAxGUID JAxGuidForQOxDesignViewRequests = JAxGUID::FromName("QOxDesignViewRequests");
