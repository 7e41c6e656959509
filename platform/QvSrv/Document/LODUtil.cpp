/*
 * Answers questions about the model states of a document without changing it: which states an edit
 * reaches, whether the document can have any, which document stands for it, and which components
 * show it. The edit scope comes from the document's table, the places from the assemblies that the
 * document manager lists for it.
 */
#include "QvSrv/Document/LODUtil.h"

#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"

YAZxScopeEdit::EScope YAZxScopeEdit::GetEditScope(const ZOxSceneDoc& document)
{
    // Without a table there is nothing to narrow the scope, so edits go to all states.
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
    // Null comes only from here on: when the factory, its active row or that row's representation
    // is missing.
    const YAZxFactory* factory = rep->Document()->GetFactory();
    const YAZxFactoryRow* row = factory ? factory->GetActiveFactoryRow() : nullptr;
    return row && row->GetLODRep() ? row->GetLODRep()->SceneDoc() : nullptr;
}

std::vector<TQuRef<KYxComponentInstance>> QVxLODUtil::FindPlaces(const ZOxSceneDoc& document)
{
    std::vector<TQuRef<KYxComponentInstance>> places;
    // The originals are compared, so a component in another model state still matches. An assembly
    // that holds the document three times gives three places.
    for (const ZOxSceneDoc* each : KAxUtil::GetDocManager()->GetAssemblies(document))
        for (const TQuRef<KYxComponentInstance>& instance : KYxAssembly::Of(each->GetTQuDb())->GetInstances())
            if (KAxDocUtil::OriginalOf(instance->GetComponent()) == &document)
                places.push_back(instance);
    return places;
}
