#include "QvSrv/Document/LODUtil.h"

#include "QE/Entry.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxDeselTable, TQuIDed)

KYxDeselTable::KYxDeselTable() = default;

void KYxDeselTable::Need(ZOxSceneDoc& document)
{
    if (!QVxPartDeselUtil::FindDeselTable(&document))
        TQu::AddAttribute(*KYxComponent::Of(document.GetTQuDb()),
                          *TQuNew<KYxDeselTable>(document.GetTQuDb().MainSegment()));
}

void KYxDeselTable::SetEditScope(YAZxScopeEdit::EScope scope, const std::vector<uint32_t>& members)
{
    m_scope = scope;
    m_members = members;
}

void KYxDeselTable::OnMemberChanged()
{
    QExEntry::SetModified();
}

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

TQuRef<KYxDeselTable> QVxPartDeselUtil::FindDeselTable(const ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    return component ? TQu::FindAttribute<KYxDeselTable>(*component) : nullptr;
}
