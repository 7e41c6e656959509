/*
 * Carries a visual style and a shadow type as a change request, and writes both into the scene
 * options of the document's styles manager.
 */
#include "ZOSrv/DisplayAppearance.h"

#include "KU/LocalStylesManager.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"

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
    // Fails before anything has changed.
    if (!styles)
        return JAxResult(MSG_ZO_NO_DISPLAY_APPEARANCE);
    // Begins with the present options, as they are set as a whole: the others would otherwise fall
    // back to their defaults.
    KUxSceneOptions options = styles->GetSceneOptions();
    options.renderingMode = m_data.visualStyle;
    options.shadowType = m_data.shadowType;
    styles->SetSceneOptions(options);
    return {};
}
