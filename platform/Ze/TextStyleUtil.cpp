#include "Ze/TextStyleUtil.h"

#include "JAx/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Resources.h"
#include "tqu/Unrecorded.h"

namespace {
// Belongs to no document: one that changes it gets its own.
TQuRef<ZExTextStyle> GetStandard(const std::wstring& name)
{
    static TQuDatabase& database = *new TQuDatabase;
    const TQuUnrecorded unrecorded;
    const TQuRef<ZOxStylesCollection> collection =
        KUxStylesManager::Of(database).GetStylesCollection(ZExTextStyle::GetInternalStylesCollectionNameStatic());
    const TQuRef<ZOxStyle> style = collection->GetStyleByName(name, StylesOfDocument);
    return TQuRefCast<ZExTextStyle>(style ? style : collection->AddStyle(name));
}
} // namespace

TQuRef<ZExTextStyle> ZExTextStyleUtil::GetDefaultTextStyle(const ZOxSceneDoc* document)
{
    return GetTextStyle(JAxUtil::LoadJAxMessage(IDS_ZE_DEFAULT_TEXT_STYLE), document);
}

TQuRef<ZExTextStyle> ZExTextStyleUtil::GetTextStyle(std::wstring_view name, const ZOxSceneDoc* document)
{
    const KUxStyleLink link{ZExTextStyle::GetInternalStylesCollectionNameStatic(), std::wstring(name)};
    if (document)
        if (const auto style = TQuRefCast<ZExTextStyle>(KUxStylesManager::FindStyle(document->GetTQuDb(), link)))
            return style;
    const std::wstring standard = JAxUtil::LoadJAxMessage(IDS_ZE_DEFAULT_TEXT_STYLE);
    return standard == name ? GetStandard(standard) : nullptr;
}
