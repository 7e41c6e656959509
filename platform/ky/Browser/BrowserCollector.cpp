/*
 * Groups nodes by making them dependencies of a collector, so the children need no list of their
 * own. Changes read a copy through GetChildren, without empty references, and write it back with
 * SetDependencies. Add takes a node out of its former collector and refuses cycles, which Holds
 * and GetFeatures rely on when they recurse; SetDependencies is called without these checks in
 * SetChildren. The collectors for solids find their base feature among their direct children, and
 * the one for derived parts also notes which source each work feature follows.
 */
#include "ky/Browser/BrowserCollector.h"

#include "JAxShared/Util.h"
#include "WyKernel/Births.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Component/Component.h"
#include "ky/Description.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/DerivedPartUtil.h"
#include "ky/Part/Part.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxBrowserCollector, KYxFeature)
TQU_META_IMPL(KYxUserBrowserFolder, KYxBrowserCollector)
TQU_META_IMPL(KYxCompositeFeature, KYxBrowserCollector)
TQU_META_IMPL(KYxBaseSolidCollector, KYxBrowserCollector)
TQU_META_IMPL(KYxImportFileObjectCollector, KYxBrowserCollector)
TQU_META_IMPL(KYxDerivedOccDataCollector, KYxCompositeFeature)

KYxBrowserCollector::KYxBrowserCollector() = default;
KYxUserBrowserFolder::KYxUserBrowserFolder() = default;
KYxCompositeFeature::KYxCompositeFeature() = default;
KYxBaseSolidCollector::KYxBaseSolidCollector() = default;
KYxImportFileObjectCollector::KYxImportFileObjectCollector() = default;
KYxDerivedOccDataCollector::KYxDerivedOccDataCollector() = default;

std::vector<TQuRef<KYxNode>> KYxBrowserCollector::GetChildren() const
{
    std::vector<TQuRef<KYxNode>> children;
    std::ranges::copy_if(GetDependencies(), std::back_inserter(children),
                         [](const auto& child) { return bool(child); });
    return children;
}

bool KYxBrowserCollector::Holds(const KYxNode& node) const
{
    return std::ranges::any_of(GetChildren(), [&](const TQuRef<KYxNode>& child) {
        const auto* folder = dynamic_cast<const KYxBrowserCollector*>(child.get());
        return child.get() == &node || (folder && folder->Holds(node));
    });
}

void KYxBrowserCollector::Add(const TQuRef<KYxNode>& node)
{
    const auto folder = TQuRefCast<KYxBrowserCollector>(node);
    // Holds doesn't count the folder itself, hence the separate test for this. Adding an outer
    // folder to one inside it stops here; otherwise the two would hold each other and GetFeatures
    // would not end.
    if (!node || node.get() == this || (folder && folder->Holds(*this)))
        return;
    if (const TQuRef<KYxBrowserCollector> before = KYxBrowserUtil::GetBrowserCollectorParent(*node))
        before->Remove(node);
    // Read after the removal, since the former collector can be this one. The node then moves to
    // the end and doesn't stand here twice.
    std::vector<TQuRef<KYxNode>> children = GetChildren();
    children.push_back(node);
    SetDependencies(children);
}

void KYxBrowserCollector::Remove(const TQuRef<KYxNode>& node)
{
    std::vector<TQuRef<KYxNode>> children = GetChildren();
    // Writes the dependencies back only if the node was among them.
    if (std::erase(children, node))
        SetDependencies(children);
}

std::vector<TQuRef<KYxFeature>> KYxBrowserCollector::GetFeatures() const
{
    std::vector<TQuRef<KYxFeature>> features;
    // Folders are tested first: a collector is a feature too and would otherwise be listed itself
    // in place of what it holds. The order is that of the children, with a folder's features where
    // the folder stands.
    for (const TQuRef<KYxNode>& child : GetChildren())
        if (const auto folder = TQuRefCast<KYxBrowserCollector>(child)) {
            const std::vector<TQuRef<KYxFeature>> below = folder->GetFeatures();
            features.insert(features.end(), below.begin(), below.end());
        } else if (const auto feature = TQuRefCast<KYxFeature>(child)) {
            features.push_back(feature);
        }
    return features;
}

bool KYxBrowserCollector::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    const std::vector<TQuRef<KYxNode>> children = GetChildren();
    // all_of is true for no children, so without the first test an empty folder would count as
    // lost. A child that isn't a feature casts to null and keeps the folder, as long as the set
    // holds no null.
    return !children.empty() && std::ranges::all_of(children, [&](const TQuRef<KYxNode>& child) {
        return gone.contains(TQuRefCast<KYxFeature>(child));
    });
}

JAxResult KYxBrowserCollector::DeleteContents()
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(*this);
    // A copy, so that removing features can't upset the loop. The first error ends it, and what
    // was removed before that isn't put back here.
    const std::vector<TQuRef<KYxNode>> children = GetChildren();
    for (auto child = children.rbegin(); child != children.rend(); ++child) // the last one may need the others
        if (const auto feature = TQuRefCast<KYxFeature>(*child))
            if (const JAxResult error = component->RemoveFeature(feature); error.IsError())
                return error;
    return {};
}

std::wstring KYxBrowserCollector::Describe() const
{
    KYxDescription description(GetKind(), GetName());
    for (const TQuRef<KYxNode>& child : GetChildren())
        description.AddText(L"of", child->GetName());
    return description;
}

namespace {
TQuRef<KYxBaseSolidFeature> FindBaseFeature(const KYxBrowserCollector& collector)
{
    // Looks at direct children only, so a base feature inside a nested folder isn't found.
    for (const TQuRef<KYxNode>& child : collector.GetChildren())
        if (const auto feature = TQuRefCast<KYxBaseSolidFeature>(child))
            return feature;
    return {};
}
} // namespace

TQuRef<KYxBaseSolidFeature> KYxBaseSolidCollector::GetFeature() const
{
    return FindBaseFeature(*this);
}

TQuRef<KYxBaseSolidFeature> KYxImportFileObjectCollector::GetCompositeBaseFeature() const
{
    return FindBaseFeature(*this);
}

TQuRef<KYxBaseSolidFeature> KYxDerivedOccDataCollector::GetDerivedFeature() const
{
    return FindBaseFeature(*this);
}

std::wstring KYxDerivedOccDataCollector::GetLostFile() const
{
    const TQuRef<KYxBaseSolidFeature> derived = GetDerivedFeature();
    // Empty also when there is no derived feature, so an empty answer alone doesn't prove that a
    // file exists.
    return derived && !JAxSharedUtil::VerifyFileExists(derived->GetSource()) ? derived->GetSource() : std::wstring();
}

TQuRef<KYxGeometry3> KYxDerivedOccDataCollector::FindSourceOf(const KYxGeometry3& work, const KYxPart& source) const
{
    const WorkSource* known = m_workSources.Find(work.GetNodeId());
    // An id counts only together with its birth, because in another source the same number can
    // belong to something else.
    if (!known || !KYxBirths::Has(*source.GetFragment(), known->id, known->birth))
        return {};
    // Searching the work features, not all nodes, makes sure that the id still names one.
    // CanFollow then has to accept the pair as well.
    for (const TQuRef<KYxGeometry3>& each : source.GetWorkFeatures())
        if (each->GetNodeId() == known->id && KYxDerivedPartUtil::CanFollow(work, *each))
            return each;
    return {};
}

void KYxDerivedOccDataCollector::SetSourceOf(const KYxGeometry3& work, const KYxGeometry3& source)
{
    const uint32_t id = source.GetNodeId();
    // Notes the birth that the source has now, which FindSourceOf later checks against the part it
    // is given.
    m_workSources.Set(work.GetNodeId(), {id, KYxBirths::Get(*source.GetFragment(), id)});
}
