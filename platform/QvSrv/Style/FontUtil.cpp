#include "QvSrv/Style/FontUtil.h"

#include "ZOSrv/SceneDoc.h"

const JOxTextStyle* QVxFontUtil::GetStyle(int id, const ZOxSceneDoc* document)
{
    if (!document)
        return nullptr;
    const auto* styles = TQu::InterfaceSet(document->GetTQuDb()).Find<VOxTextStyles>(JAxGuidForVOxTextStyles);
    return styles ? styles->Find(id) : nullptr;
}
