// Changes how the illustration style shows the model: in the document when that says how its views begin, otherwise in
// the application.
#pragma once

#include "KU/VisualStyleSettings.h"
#include "ZOSrv/ChangeRequest.h"

class QVxVisualStyleSettingsReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxVisualStyleSettingsReq)

public:
    QVxVisualStyleSettingsReq();
    explicit QVxVisualStyleSettingsReq(const VisualStyleSettings& settings); // the colours get 8 bits a channel

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    VisualStyleSettings m_settings;
};
