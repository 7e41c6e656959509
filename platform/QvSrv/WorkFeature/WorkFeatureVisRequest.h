// Shows or hides whole kinds of objects around the solids: the origin, work features, sketches, annotations.
#pragma once

#include "ZOSrv/ChangeRequest.h"

class QVxWorkFeatureVisRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxWorkFeatureVisRequest)

public:
    explicit QVxWorkFeatureVisRequest(uint32_t kinds = 0, bool visible = true); // of KYxAuxiliaryKind

    static uint32_t GetVisibleFlags(uint32_t kinds, ZOxSceneDoc* document); // those of the kinds that are shown
    static bool IsVisible(uint32_t kind, ZOxSceneDoc* document) { return GetVisibleFlags(kind, document) == kind; }

    JAxResult ValidateInputs(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    uint32_t m_kinds;
    bool m_visible;
};
