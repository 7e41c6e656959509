/*
 * Finds or makes the one node that stands for a file within an assembly. The node hangs on the
 * assembly as an attribute and lives in the transient segment. It holds only the assembly and the
 * file; instances and component are looked up again at each call, so nothing here has to follow
 * changes of the assembly.
 */
#include "ky/Component/ComponentDef.h"

#include "WyKernel/NodeVisitor.h"
#include "ky/Assembly/Assembly.h"
#include "tqu/DumpRef.h"

TQU_TRANSIENT_META_IMPL(KYxComponentDef, KYxNode)

KYxComponentDef::KYxComponentDef(const TQuRef<KYxAssembly>& assembly, std::wstring file)
    : m_assembly(assembly), m_file(std::move(file))
{
    // Without a separator find_last_of returns npos, and npos + 1 wraps round to 0, so the whole
    // text becomes the name.
    SetName(m_file.substr(m_file.find_last_of(L"/\\") + 1));
}

TQuRef<KYxComponentDef> KYxComponentDef::Of(const KYxComponentInstance& instance)
{
    const TQuRef<KYxAssembly> assembly = instance.GetOwner();
    for (const TQuRef<TQuIDed>& attribute : TQu::GetAttributes(*assembly))
        if (const auto definition = TQuRefCast<KYxComponentDef>(attribute);
            definition && definition->GetFile() == instance.GetFile())
            return definition;
    const auto made = TQuNew<KYxComponentDef>(assembly->GetSegment()->GetDatabase()->TransientSegment(), assembly,
                                              instance.GetFile());
    // Once attached, the node is what the loop above finds at the next call, so a file gets no
    // second one.
    TQu::AddAttribute(*assembly, *made);
    return made;
}

std::vector<TQuRef<KYxComponentInstance>> KYxComponentDef::GetInstances() const
{
    std::vector<TQuRef<KYxComponentInstance>> instances;
    if (m_assembly)
        for (const TQuRef<KYxComponentInstance>& instance : m_assembly->GetInstances())
            if (instance->GetFile() == m_file)
                instances.push_back(instance);
    return instances;
}

TQuRef<KYxComponent> KYxComponentDef::GetComponent() const
{
    // The first instance that has its component speaks for all, since they share the file.
    for (const TQuRef<KYxComponentInstance>& instance : GetInstances())
        if (instance->GetComponent())
            return instance->GetComponent();
    return {};
}

void KYxNodeVisitorWYKernel::Visit(KYxComponentDef* definition) // who doesn't know the kind sees a plain node
{
    // The cast selects the overload for plain nodes; without it this function would call itself
    // without end.
    Visit(static_cast<KYxNode*>(definition));
}

void KYxComponentDef::Accept(KYxNodeVisitorWYKernel& visitor)
{
    visitor.Visit(this);
}

std::vector<TQuDumpRef> KYxComponentDef::Dump_Children(int relation, std::wstring& label) const
{
    if (relation != Children)
        return KYxNode::Dump_Children(relation, label);
    const TQuRef<KYxComponent> component = GetComponent();
    return component ? std::vector<TQuDumpRef>{component} : std::vector<TQuDumpRef>();
}
