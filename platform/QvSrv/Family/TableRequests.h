// The change requests for the tables of families.
#pragma once

#include "QvSrv/Family/PartDeselUtil.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Instance.h"

class ZOxRequestArguments;

void QVxExchangeFields(ZOxRequestArguments& arguments, YAZxTableFields& fields); // of a row

// Makes the document a family, or replaces its table.
class QVxCreateTableRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCreateTableRequest)

public:
    // As it is described in QvSrv/Family/TableText.h.
    explicit QVxCreateTableRequest(const std::wstring& text = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_text;
};

// Adds a member behind the others.
class QVxAddTableRowRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxAddTableRowRequest)

public:
    QVxAddTableRowRequest();
    explicit QVxAddTableRowRequest(const YAZxTableFields& fields);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    YAZxTableFields m_fields;
};

// The rows take what the model is now. What differs is told by QVxPartDeselUtil::VerifyDefaultRow.
class QVxPushTableRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxPushTableRequest)

public:
    explicit QVxPushTableRequest(const std::set<int>& rows = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<int> m_rows;
};

class QVxSortTableRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxSortTableRequest)

public:
    explicit QVxSortTableRequest(int column = 0, bool isAscending = true);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    int m_column;
    bool m_isAscending;
};

// Gives a member another name.
class QIxDeselRenameReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QIxDeselRenameReq)

public:
    explicit QIxDeselRenameReq(const TQuRef<KYxDeselTableNode>& node = {}, const std::wstring& name = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    int m_row;
    std::wstring m_name;
};

// The document is no family any more. The model stays as it is.
class QVxDeleteTableRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteTableRequest)

public:
    QVxDeleteTableRequest();

    JAxResult _Execute(ZOxSceneDoc* document) override;
};

// The same for the table of a feature template.
class QVxDeleteFeatureTableRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteFeatureTableRequest)

public:
    explicit QVxDeleteFeatureTableRequest(const TQuRef<KYxInstance>& feature = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    uint32_t m_featureId;
};
