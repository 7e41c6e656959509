/*
 * Stores the illustration settings that the request carries, either in the document's scene
 * options or in the application's preferences. The constructor with settings rounds the colours
 * down to bytes, ExchangeArguments passes the settings to or from the transcript, and _Execute
 * picks the place.
 */
#include "Request/View/VisualStyleSettingsReq.h"

#include "KU/LocalStylesManager.h"
#include "Request/View/Resources.h"
#include "ZOSrv/Preferences/DisplayAppearance.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_CHANGE_REQUEST(QVxVisualStyleSettingsReq, ZOxChangeRequest, L"VisualStyleSettings")

static JOxColor ToBytes(const JOxColor& color)
{
    // Expects a channel from 0 to 1 and cuts off what doesn't fit a byte: 0.5 gives 127.5, then
    // 127, and comes back as about 0.498. Alpha always becomes 1.
    const auto channel = [](float value) { return float(uint8_t(int(value * 255))) / 255; };
    return {channel(color.red), channel(color.green), channel(color.blue), 1};
}

QVxVisualStyleSettingsReq::QVxVisualStyleSettingsReq()
    : ZOxChangeRequest(MSG_VISUAL_STYLE_SETTINGS, TQU_CHANGES_SETTINGS)
{
}

QVxVisualStyleSettingsReq::QVxVisualStyleSettingsReq(const VisualStyleSettings& settings) : QVxVisualStyleSettingsReq()
{
    m_settings = settings;
    m_settings.oneFaceColor = ToBytes(settings.oneFaceColor);
    m_settings.oneEdgeColor = ToBytes(settings.oneEdgeColor);
}

void QVxVisualStyleSettingsReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // A colour travels as a point with red, green and blue for x, y and z. Alpha isn't passed on
    // and is set to 1 afterwards.
    const auto exchange = [&](const wchar_t* name, JOxColor& color) {
        PkGePoint3d channels{color.red, color.green, color.blue};
        arguments(name, channels);
        color = {float(channels.x), float(channels.y), float(channels.z), 1};
    };
    arguments(L"IllustrationUseHandDrawn", m_settings.useHandDrawn);
    arguments(L"IllustrationFaceColorType", m_settings.faceColorType);
    exchange(L"IllustrationOneFaceColor", m_settings.oneFaceColor);
    arguments(L"IllustrationShowEdgesType", m_settings.showEdgesType);
    arguments(L"IllustrationLineWeight", m_settings.lineWeight);
    exchange(L"IllustrationOneEdgeColor", m_settings.oneEdgeColor);
}

JAxResult QVxVisualStyleSettingsReq::_Execute(ZOxSceneDoc* document)
{
    if (!ZOxIllustration::AreFromDocument(*document)) {
        ZOxVisualStylePreferences().SetIllustration(m_settings);
        return {};
    }
    KUxLocalStylesManager& styles = *KUxStyles::Of(document->GetTQuDb());
    // The options are read, changed in one field and set as a whole, so that the other scene
    // options stay as they are.
    KUxSceneOptions options = styles.GetSceneOptions();
    options.illustration = m_settings;
    styles.SetSceneOptions(options);
    return {};
}
