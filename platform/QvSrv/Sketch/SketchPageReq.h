// What the page of a document's sketch settings changes, until it is applied.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Component/ModelingSettings.h"

struct QVxSketchPageData
{
    QVxSketchPageData() = default;
    explicit QVxSketchPageData(const ZOxSceneDoc* document); // as the document has it now

    KYxSketchOptions options{};
    bool hasBendRadius = false; // sketches in space round their corners
    KYxLineWeightDisplay lineWeights{};
};

// Writes it to the document.
class QVxSketchPageReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxSketchPageReq)

public:
    QVxSketchPageReq();
    explicit QVxSketchPageReq(QVxSketchPageData data);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    QVxSketchPageData m_data;
};
