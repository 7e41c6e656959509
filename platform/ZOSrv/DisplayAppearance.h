// With what the views of a document begin: their visual style, and the shadows in them.
#pragma once

#include "KU/SceneOptions.h"
#include "ZOSrv/ChangeRequest.h"

struct ZOxDisplayAppearanceData
{
    ZOxDisplayAppearanceData() = default;
    explicit ZOxDisplayAppearanceData(const KUxSceneOptions& options)
        : visualStyle(options.renderingMode), shadowType(options.shadowType)
    {
    }

    uint32_t visualStyle = KUxSceneOptions::kNoRenderingMode;
    int32_t shadowType = 0;
};

class ZOxUpdateDisplayAppearanceReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(ZOxUpdateDisplayAppearanceReq)

public:
    explicit ZOxUpdateDisplayAppearanceReq(const ZOxDisplayAppearanceData& data = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    ZOxDisplayAppearanceData m_data;
};
