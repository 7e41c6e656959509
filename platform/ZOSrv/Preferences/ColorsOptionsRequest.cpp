#include "ZOSrv/Preferences/ColorsOptionsRequest.h"

#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"

IMPLEMENT_CHANGE_REQUEST(ZOxColorsOptionsRequest, ZOxNoTxnRequest, L"ColorsOptions")

ZOxColorsOptionsRequest::ZOxColorsOptionsRequest() : ZOxNoTxnRequest(MSG_ZO_COLORS, TQU_CHANGES_SETTINGS)
{
    const ZOxColorSchemePreferences& preferences = *KAxUtil::GetPreferences()->GetColorSchemePreferences();
    m_scheme = preferences.GetCurrentSchemeIndex();
    m_usesGradient = preferences.UseGradient();
    m_usesBackground = preferences.UseBackgroundTexturePath();
    m_usesSliceCap = preferences.UseSliceCapTexturePath();
    m_usesEnvironment = preferences.UseEnvironmentTexturePath();
    m_usesCubeMap = preferences.UseCubeMapEnvironment();
    m_applicationTheme = preferences.GetApplicationTheme();
    m_iconTheme = KAxUtil::GetPreferences()->GetUIPreferences()->GetIconTheme();
    m_images = preferences.GetCurrentScheme()->GetImages();
    for (const ZOxColorScheme& scheme : preferences.GetColorSchemes())
        m_schemes.push_back(scheme.GetItem());
}

void ZOxColorsOptionsRequest::SetScheme(uint32_t index)
{
    m_scheme = index;
    m_images = KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetColorSchemes().at(index).GetImages();
}

void ZOxColorsOptionsRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Scheme", m_scheme);
    arguments(L"Gradient", m_usesGradient);
    arguments(L"BackgroundImage", m_usesBackground);
    arguments(L"SliceCapImage", m_usesSliceCap);
    arguments(L"EnvironmentImage", m_usesEnvironment);
    arguments(L"CubeMap", m_usesCubeMap);
    arguments(L"ApplicationTheme", m_applicationTheme);
    arguments(L"IconTheme", m_iconTheme);
    arguments(L"BackgroundPath", m_images.background);
    arguments(L"EnvironmentCubePath", m_images.environmentCube);
    arguments(L"EnvironmentPath", m_images.environment);
    arguments(L"SliceCapPath", m_images.sliceCap);
    arguments.List(L"Name", m_schemes, [&](JAxColorSchemeItem& item, const std::wstring& number) {
        arguments(L"Name" + number, item.displayName);
        arguments(L"Visible" + number, item.isVisible);
    });
}

JAxResult ZOxColorsOptionsRequest::_Execute(ZOxSceneDoc*)
{
    ZOxColorSchemePreferences& preferences = *KAxUtil::GetPreferences()->GetColorSchemePreferences();
    std::vector<ZOxColorScheme>& schemes = preferences.GetColorSchemes();
    for (size_t i = 0; i < std::min(schemes.size(), m_schemes.size()); ++i)
        schemes[i].SetItem(m_schemes[i]);
    if (m_scheme < schemes.size())
        schemes[m_scheme].SetImages(m_images);
    preferences.SetCurrentSchemeIndex(m_scheme);
    preferences.UseGradient(m_usesGradient);
    preferences.UseBackgroundTexturePath(m_usesBackground);
    preferences.UseSliceCapTexturePath(m_usesSliceCap);
    preferences.UseEnvironmentTexturePath(m_usesEnvironment);
    preferences.UseCubeMapEnvironment(m_usesCubeMap);
    preferences.SetApplicationTheme(m_applicationTheme);
    KAxUtil::GetPreferences()->GetUIPreferences()->SetIconTheme(m_iconTheme);
    return {};
}
