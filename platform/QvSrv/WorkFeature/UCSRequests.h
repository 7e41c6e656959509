// The change requests that make coordinate systems and define them anew, and the query that reads one.
#pragma once

#include "QvSrv/WorkFeature/UCSRequestData.h"
#include "ZOSrv/ChangeRequest.h"

class QVxCGUCSRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCGUCSRequest)

public:
    explicit QVxCGUCSRequest(const QVxCGUCSRequestData* data = nullptr); // as they are now

    const TQuRef<KYxUCS>& GetUCS() const { return m_system; } // that it made or defined anew

    JAxResult ValidateInputs(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

    KYxUCS::Definition m_definition;
    TQuRef<KYxUCS> m_system;
};

// Of the coordinate system that the data name. It keeps its place in the history.
class QVxCGUCSEditRequest : public QVxCGUCSRequest
{
    DECLARE_DYNCREATE(QVxCGUCSEditRequest)

public:
    explicit QVxCGUCSEditRequest(const QVxCGUCSRequestData* data = nullptr);

    JAxResult ValidateInputs(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;
};

// Fills the data from the coordinate system that they name. They must live until then.
class QVxCGUCSReadDataRequest : public ZOxNoTxnRequest
{
public:
    explicit QVxCGUCSReadDataRequest(QVxCGUCSRequestData& data);

    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    QVxCGUCSRequestData& m_data;
};
