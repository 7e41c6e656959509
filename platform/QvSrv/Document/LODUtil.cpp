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

ZOxSceneDoc* QVxLODUtil::GetLODSceneDoc(ZOxSceneDoc* document)
{
    const YAZxRep* rep = document->GetYAZxRep();
    if (!rep->IsLODFactoryRep())
        return document;
    const YAZxFactory* factory = rep->Document()->GetFactory();
    const YAZxFactoryRow* row = factory ? factory->GetActiveFactoryRow() : nullptr;
    return row && row->GetLODRep() ? row->GetLODRep()->SceneDoc() : nullptr;
}

TQuRef<KYxDeselTable> QVxPartDeselUtil::FindDeselTable(const ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    return component ? TQu::FindAttribute<KYxDeselTable>(*component) : nullptr;
}
