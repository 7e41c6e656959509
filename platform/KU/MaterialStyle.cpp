#include "KU/MaterialStyle.h"

#include "KU/Resources.h"

TQU_META_IMPL(ZOxTavrineStyleBase, ZOxStyle)
TQU_META_IMPL(ZOxRenderingStyle, ZOxTavrineStyleBase)
TQU_META_IMPL(ZOxMaterialStyle, ZOxTavrineStyleBase)

static const KUxStyleClassFor<ZOxRenderingStyle> s_renderingClass(MSG_KU_APPEARANCES);
static const KUxStyleClassFor<ZOxMaterialStyle> s_materialClass(MSG_KU_MATERIALS);

ZOxTavrineStyleBase::ZOxTavrineStyleBase() = default;
ZOxTavrineStyleBase::~ZOxTavrineStyleBase() = default;
ZOxRenderingStyle::ZOxRenderingStyle() = default;
ZOxRenderingStyle::~ZOxRenderingStyle() = default;
ZOxMaterialStyle::ZOxMaterialStyle() = default;
ZOxMaterialStyle::~ZOxMaterialStyle() = default;

void ZOxRenderingStyle::SetTavrineLibraryId(const std::wstring& id)
{
    ZOxRenderingData data = GetData();
    data.asset.libraryId = id;
    SetData(data);
}

void ZOxMaterialStyle::SetTavrineLibraryId(const std::wstring& id)
{
    ZOxMaterialData data = GetData();
    data.asset.libraryId = id;
    SetData(data);
}

TQuRef<ZOxRenderingStyle> ZOxMaterialStyle::GetRenderingStyle() const
{
    return TQuRefCast<ZOxRenderingStyle>(
        KUxStylesManager::FindStyle(*GetSegment()->GetDatabase(), GetData().rendering));
}

TQuRef<ZOxMaterialStyle> ZOxMaterialStyle::GetActive(const TQuDatabase& database)
{
    const KUxStylesManager* manager = KUxStylesManager::Find(database);
    const TQuRef<ZOxStylesCollection> collection =
        manager ? manager->FindStylesCollection(GetInternalStylesCollectionNameStatic()) : nullptr;
    return collection ? TQuRefCast<ZOxMaterialStyle>(collection->GetDefaultStyle()) : nullptr;
}

void ZOxMaterialStyle::AllowWelding()
{
    ZOxMaterialData data = GetData();
    data.isWeldable = true;
    SetData(data);
}
