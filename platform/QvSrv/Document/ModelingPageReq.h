// What the page of a document's modeling settings changes, until it is applied.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Component/ModelingSettings.h"

struct QVxModelingPageData
{
    QVxModelingPageData() = default;
    explicit QVxModelingPageData(const ZOxSceneDoc* document); // as the document has it now

    std::wstring snapDistance{}, snapAngle{}; // expressions; empty: whoever snaps knows the usual step
    KYxModelingOptions options{};
    bool isAdaptiveLocked = false;   // the component stops being adaptive
    bool updatesLegacyHoles = false; // tapped holes are modeled as they are in new documents
};

// Writes it to the document.
class QVxModelingPageReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxModelingPageReq)

public:
    QVxModelingPageReq();
    explicit QVxModelingPageReq(QVxModelingPageData data);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    QVxModelingPageData m_data;
};
