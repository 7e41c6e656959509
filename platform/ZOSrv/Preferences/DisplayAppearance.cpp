/*
 * Carries out the change of a document's visual style and shadows, and decides which illustration
 * settings a view gets. The request keeps its data as a member, hands it to ExchangeArguments by
 * name, and _Execute puts it into the scene options of the document's database. Illustration
 * settings are looked up in a fixed order: a running preview, then the document, then the user's
 * preferences.
 */
#include "ZOSrv/Preferences/DisplayAppearance.h"

#include "KU/LocalStylesManager.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/Database.h"
#include "tqu/Stream.h"

IMPLEMENT_CHANGE_REQUEST(ZOxUpdateDisplayAppearanceReq, ZOxChangeRequest, L"UpdateDisplayAppearance")

ZOxUpdateDisplayAppearanceReq::ZOxUpdateDisplayAppearanceReq(const ZOxDisplayAppearanceData& data)
    : ZOxChangeRequest(MSG_ZO_DISPLAY_APPEARANCE, TQU_CHANGES_SETTINGS), m_data(data)
{
}

void ZOxUpdateDisplayAppearanceReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"VisualStyle", m_data.visualStyle);
    arguments(L"ShadowType", m_data.shadowType);
}

JAxResult ZOxUpdateDisplayAppearanceReq::_Execute(ZOxSceneDoc* document)
{
    KUxLocalStylesManager* const styles = KUxStyles::Of(document->GetTQuDb());
    if (!styles)
        return JAxResult(MSG_ZO_NO_DISPLAY_APPEARANCE);
    // The whole options are fetched first, since SetSceneOptions takes all of them: the
    // illustration, for one, must go back unchanged.
    KUxSceneOptions options = styles->GetSceneOptions();
    options.renderingMode = m_data.visualStyle;
    options.shadowType = m_data.shadowType;
    styles->SetSceneOptions(options);
    return {};
}

// --- Illustrations ---------------------------------------------------------------------------------------------------

VisualStyleSettings ZOxVisualStylePreferences::GetIllustration() const
{
    const std::string text = ToUtf8(GetText(L"Illustration"));
    VisualStyleSettings settings;
    TQuReader reader(TQu::TransientSegment(), text);
    reader(settings);
    // After a failed read, settings may be half filled, so fresh defaults are returned instead.
    return reader.HasFailed() ? VisualStyleSettings() : settings;
}

void ZOxVisualStylePreferences::SetIllustration(const VisualStyleSettings& settings)
{
    TQuWriter writer(TQu::TransientSegment());
    writer(settings);
    SetText(L"Illustration", FromUtf8(writer.Text()));
}

bool ZOxIllustration::AreFromDocument(const ZOxSceneDoc& document)
{
    const KUxLocalStylesManager* const styles = KUxStyles::Of(document.GetTQuDb());
    return styles && styles->GetSceneOptions().HasRenderingMode() && ZOxVisualStylePreferences().IsVisualStyleFromDoc();
}

// One for the whole process: a preview shows in the views of all documents until Preview gets
// nullopt.
static std::optional<VisualStyleSettings> s_previewedIllustration;

void ZOxIllustration::Preview(const std::optional<VisualStyleSettings>& settings)
{
    s_previewedIllustration = settings;
}

VisualStyleSettings ZOxIllustration::GetSettings(const ZOxSceneDoc* document)
{
    if (s_previewedIllustration)
        return *s_previewedIllustration;
    // AreFromDocument has already found the styles manager to be there, so its pointer needs no
    // second test.
    return document && AreFromDocument(*document) ? KUxStyles::Of(document->GetTQuDb())->GetSceneOptions().illustration
                                                  : ZOxVisualStylePreferences().GetIllustration();
}
