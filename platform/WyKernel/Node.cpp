/*
 * Keeps both directions of the dependency graph in step and sends out news of nodes.
 * TellDependents calls the direct dependents, while Notify sends one event to the observers of the
 * fragment's owner and then one to those who follow all models. Notify needs a fragment with an
 * owner, and is silent without.
 */
#include "WyKernel/Node.h"

#include "WyKernel/EntityEvent.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/NodeVisitor.h"
#include "WyKernel/ObjectEvent.h"
#include "tqu/DumpRef.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxNode, KYxObject)

KYxNode::KYxNode() = default;

TQuRef<KYxFragment> KYxNode::GetFragment() const
{
    return TQuRefCast<KYxFragment>(m_fragment.Get());
}

bool KYxNode::IsWhole() const
{
    return bool(GetFragment());
}

JAxResult KYxNode::Rename(const std::wstring& name)
{
    SetName(name);
    return {};
}

void KYxNode::SetDependencies(const std::vector<TQuRef<KYxNode>>& dependencies)
{
    if (dependencies == m_dependencies.Get())
        return;
    const TQuRef<KYxNode> self(this);
    // Both loops compare with the old list, so it is replaced last. Going from A, B to B, C, A
    // loses this node as a dependent, C gains it and B isn't touched.
    for (const TQuRef<KYxNode>& old : m_dependencies)
        if (old && !std::ranges::count(dependencies, old))
            old->m_dependents.Remove(self);
    for (const TQuRef<KYxNode>& added : dependencies)
        if (added && !std::ranges::count(m_dependencies, added))
            added->m_dependents.push_back(self);
    m_dependencies = dependencies;
}

namespace {
void TellObservers(KYxNode& node, KYxObjectEvent code)
{
    TQuEvent event(&node, code);
    TQuNotifier::NotifyOf(event, kAfterChange);
}
} // namespace

void KYxNode::TellDependents()
{
    TellObservers(*this, KYX_OBJECT_CHANGED);
    // Goes over a copy, as an override of OnDependencyChanged can call SetDependencies and so
    // change the list. Dependents further on hear of it only if those called here pass it on.
    for (const TQuRef<KYxNode>& dependent : std::vector(m_dependents.Get()))
        if (dependent)
            dependent->OnDependencyChanged();
}

void KYxNode::Notify(uint32_t code)
{
    const TQuRef<KYxFragment> fragment = GetFragment();
    if (!fragment || !fragment->GetOwner())
        return;
    KYxNodeEvent event(fragment->GetOwner(), code, *this);
    TQuNotifier::NotifyOf(event, kAfterChange);
    // Changed is 2 for the fragment's observers but 4 here; Added and Removed have the same
    // numbers in both.
    KYxEntityEvent toAll(code == KYxNodeEvent::Changed ? uint32_t(KYxEntityEvent::Changed) : code, *this);
    TQuNotifier::NotifyOf(toAll, kAfterChange);
}

TQuSubject KYxEntityEvent::GetSubject()
{
    // Its address is the subject, so its value doesn't matter.
    static const char allModels = 0;
    return &allModels;
}

void KYxNode::OnMemberChanged()
{
    Notify(KYxNodeEvent::Changed);
}
void KYxNode::OnErased()
{
    Notify(KYxNodeEvent::Removed);
    TellObservers(*this, KYX_OBJECT_DELETED);
}
void KYxNode::OnRestored()
{
    Notify(KYxNodeEvent::Added);
}

void KYxNode::Accept(KYxNodeVisitorWYKernel& visitor)
{
    visitor.Visit(this);
}

std::vector<std::wstring> KYxNode::Dump_Name() const
{
    std::vector<std::wstring> names = TQuIDed::Dump_Name();
    if (!GetName().empty())
        names.insert(names.begin(), GetName());
    // The mark goes before the node's name or, without one, before the first text from TQuIDed, so
    // the list must not be empty here.
    if (!IsUnsuppressed())
        names.front().insert(0, L"%FN8");
    return names;
}

std::vector<TQuDumpRef> KYxNode::Dump_Children(int relation, std::wstring& label) const
{
    if (relation == Children) { // nodes are listed by their fragment
        std::vector<TQuDumpRef> children = TQuIDed::Dump_Children(relation, label);
        std::erase_if(children, [](const TQuDumpRef& child) { return bool(child.As<KYxNode>()); });
        return children;
    }
    // A relation other than children and predecessors is answered with the dependents.
    label = relation == Predecessors ? L"Depends on" : L"Needed by";
    const std::vector<TQuRef<KYxNode>> related = relation == Predecessors ? KYxFragment::GetImmediateDependencies(*this)
                                                                          : KYxFragment::GetImmediateDependents(*this);
    return {related.begin(), related.end()};
}
