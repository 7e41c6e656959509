// Changes the colours of the application, as a line of the transcript. Colours are no part of a document, so there is
// nothing to undo.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Preferences/ColorScheme.h"

#include <vector>

using JAxColorSchemesData = std::vector<JAxColorSchemeItem>;

class ZOxColorsOptionsRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(ZOxColorsOptionsRequest)

public:
    ZOxColorsOptionsRequest(); // with the present preferences

    void SetScheme(uint32_t index); // and its pictures

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    uint32_t m_scheme;
    bool m_usesGradient, m_usesBackground, m_usesSliceCap, m_usesEnvironment, m_usesCubeMap;
    uint32_t m_applicationTheme, m_iconTheme;
    ZOxColorSchemeImages m_images; // of the scheme
    JAxColorSchemesData m_schemes;
};
