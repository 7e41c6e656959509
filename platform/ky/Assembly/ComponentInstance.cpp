#include "ky/Assembly/ComponentInstance.h"

#include "Windows/System/Path.h"
#include "WyKernel/NodeVisitor.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/RigidPlace.h"
#include "ky/Component/ComponentDef.h"
#include "ky/Part/DisplayMesh.h"
#include "tqu/DumpRef.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxComponentInstance, KYxNode)

KYxComponentInstance::KYxComponentInstance() = default;

TQuRef<KYxAssembly> KYxComponentInstance::GetOwner() const
{
    const TQuRef<KYxFragment> fragment = GetFragment();
    return fragment ? TQuRefCast<KYxAssembly>(fragment->GetOwner()) : nullptr;
}

void KYxComponentInstance::Resolve(const TQuRef<KYxComponent>& component, std::shared_ptr<const void> keepsOpen)
{
    m_component = component;
    m_keepsOpen = keepsOpen;
    TellDependents();
}

// "Plate:1", which the user hasn't changed.
static bool IsNamedAfter(const std::wstring& component, const std::wstring& name)
{
    return name.starts_with(component + L":") &&
           name.find_first_not_of(L"0123456789", component.size() + 1) == name.npos;
}

void KYxComponentInstance::TakeFile(const std::wstring& file)
{
    const std::wstring before = FromPath(ToPath(m_file.Get()).stem()), now = FromPath(ToPath(file).stem());
    if (now != before && IsNamedAfter(before, GetName()))
        Rename(GetOwner()->NewInstanceName(now));
    m_file = file;
}

void KYxComponentInstance::SetDisplayMesh(std::shared_ptr<const KYxDisplayMesh> mesh)
{
    m_displayMesh = std::move(mesh);
}

// No file says what it shows, or an assembly could hold itself. It is moved and turned, and keeps its shape.
bool KYxComponentInstance::IsWhole() const
{
    return KYxNode::IsWhole() && !m_component && kyx::IsRigid(m_position);
}

void KYxComponentInstance::SetPosition(const PkGeMatrix3d& position)
{
    if (m_position == position)
        return;
    m_position = position;
    TellDependents();
}

void KYxComponentInstance::Suppress(bool isSuppressed)
{
    if (m_isSuppressed == isSuppressed)
        return;
    m_isSuppressed = isSuppressed;
    TellDependents();
}

BBox KYxComponentInstance::GetOwnBounds() const
{
    if (m_isSuppressed || !(m_component || m_displayMesh.Get()))
        return {};
    return m_component ? m_component->GetBoundingBox() : m_displayMesh.Get()->GetBox();
}

void KYxNodeVisitorWYKernel::Visit(KYxComponentInstance* instance) // who doesn't know the kind sees a plain node
{
    Visit(static_cast<KYxNode*>(instance));
}

void KYxComponentInstance::Accept(KYxNodeVisitorWYKernel& visitor)
{
    visitor.Visit(this);
}

std::vector<TQuDumpRef> KYxComponentInstance::Dump_Children(int relation, std::wstring& label) const
{
    std::vector<TQuDumpRef> children = KYxNode::Dump_Children(relation, label);
    if (relation == Children)
        children.insert(children.begin(), KYxComponentDef::Of(*this));
    return children;
}
