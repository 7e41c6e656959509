#include "Ze/TextStyleUtil.h"

#include "JAx/Message.h"
#include "KU/DocumentStyles.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Resources.h"

ZExTextStyle ZExTextStyleUtil::GetDefaultTextStyle(const ZOxSceneDoc* document)
{
    ZExTextStyle style(JAxUtil::LoadJAxMessage(IDS_ZE_DEFAULT_TEXT_STYLE));
    GetTextStyle(style.GetStyleName(), style, document); // the document may have changed it
    return style;
}

bool ZExTextStyleUtil::GetTextStyle(std::wstring_view name, ZExTextStyle& style, const ZOxSceneDoc* document)
{
    if (const auto styles = document ? KUxDocumentStyles::Of(document->GetTQuDb()) : TQuRef<KUxDocumentStyles>()) {
        const auto found = styles->GetTextStyles().find(std::wstring(name));
        if (found != styles->GetTextStyles().end()) {
            style = found->second;
            return true;
        }
    }
    ZExTextStyle standard(JAxUtil::LoadJAxMessage(IDS_ZE_DEFAULT_TEXT_STYLE));
    if (standard.GetStyleName() != name)
        return false;
    style = std::move(standard);
    return true;
}
