#include "QvSrv/Document/LODUtil.h"

#include "ZOSrv/SceneDoc.h"
#include "ky/Component.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxDeselTable, TQuIDed)

KYxDeselTable::KYxDeselTable() = default;

bool QVxLODUtil::IsModelStateOperationSupport(const ZOxSceneDoc* document)
{
    return document && KYxComponent::Of(document->GetTQuDb());
}

TQuRef<KYxDeselTable> QVxPartDeselUtil::FindDeselTable(const ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    return component ? TQu::FindAttribute<KYxDeselTable>(*component) : nullptr;
}
