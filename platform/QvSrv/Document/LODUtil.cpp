#include "QvSrv/Document/LODUtil.h"

#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

YAZxScopeEdit::EScope YAZxScopeEdit::GetEditScope(const ZOxSceneDoc& document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::FindDeselTable(&document);
    return table ? table->GetEditScope() : AllStates;
}

std::vector<uint32_t> YAZxScopeEdit::GetMultiEditMembers(const ZOxSceneDoc& document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::FindDeselTable(&document);
    return table ? table->GetMultiEditMembers() : std::vector<uint32_t>();
}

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
