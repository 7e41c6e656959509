#include "ZOSrv/SceneDocDump.h"

#include "KU/PropertyManager.h"
#include "ZOSrv/DebugUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Component/DesignUnit.h"

std::vector<std::wstring> ZOxSceneDocDump::Dump_Name() const
{
    return {m_document ? m_document->GetTitle() : std::wstring(), L"ZOxSceneDoc"};
}

std::vector<TQuDumpRef> ZOxSceneDocDump::Dump_Children(int relation, std::wstring&) const
{
    std::vector<TQuDumpRef> children;
    if (!m_document || relation != Children)
        return children;
    if (const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(m_document->GetTQuDb()))
        children.emplace_back(unit);
    if (const KUxPropertyManager* properties = KUxPropertyManager::Find(m_document->GetTQuDb()))
        children.emplace_back(TQuRef<KUxPropertyManager>(const_cast<KUxPropertyManager*>(properties)));
    if (const auto* util = TQu::InterfaceSet(m_document->GetTQuDb()).Find<QOxDebugUtil>(JAxGuidForQOxDebugUtil)) {
        if (TQuDumpRef masses = util->DumpChildrenForMassProperties(KYxComponent::Of(m_document->GetTQuDb())))
            children.push_back(std::move(masses));
        util->DumpChildrenForZOxSceneDoc(m_document, children);
    }
    return children;
}

void ZOxSceneDocDump::Dump_Attributes(TQuDumpAttrs& attributes) const
{
    if (!m_document)
        return;
    attributes.AddAttr(L"Path", m_document->GetPathName());
    attributes.AddAttr(L"Type", std::to_wstring(m_document->GetDocumentType()));
    attributes.AddAttrBool(L"Modified", m_document->IsModified());
    attributes.AddAttrBool(L"Lightweight", m_document->IsLWResolvedState());
}
