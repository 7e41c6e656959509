/*
 * Turns paths of instances into ids and back, and finds transforms and components along them.
 * MakePassiveOccPath keeps just the ids, and GetPath walks them down again from a root, reading
 * each id in the fragment of the component reached so far. An empty path stands for nothing found,
 * and the lookups here accept one.
 */
#include "ky/Assembly/OccurrencePath.h"

#include "KU/PathedObject.h"
#include "ky/Assembly/Assembly.h"

#include <algorithm>
#include <functional>
#include <set>

bool KYxOccurrencePath::IsValid() const
{
    return !IsEmpty() && std::ranges::all_of(m_instances, [](const auto& instance) { return bool(instance); });
}

PkGeMatrix3d KYxOccurrencePath::EffectiveTransform() const
{
    PkGeMatrix3d matrix;
    // Multiplies from the outermost instance inwards, which gives outer * inner: a point is placed
    // by the deepest instance first. Empty instances are skipped.
    for (const TQuRef<KYxComponentInstance>& instance : m_instances)
        if (instance)
            matrix.postMultBy(instance->GetPosition());
    return matrix;
}

YAZxPassiveOccPath KYxOccurrencePath::MakePassiveOccPath() const
{
    std::vector<uint32_t> ids;
    for (const TQuRef<KYxComponentInstance>& instance : m_instances)
        ids.push_back(instance.GetObjID());
    return YAZxPassiveOccPath(std::move(ids));
}

KYxOccurrencePath KYxOccurrenceUtil::GetPath(const TQuRef<KYxComponent>& root, const YAZxPassiveOccPath& path)
{
    KYxOccurrencePath found;
    TQuRef<KYxComponent> component = root;
    for (const uint32_t id : path.GetInstanceIds()) {
        const auto instance =
            component ? TQuRefCast<KYxComponentInstance>(component->GetFragment()->GetNode(id)) : nullptr;
        // Gives up the part found so far, since a shorter path would lead to another component.
        if (!instance)
            return {};
        found.Push(instance);
        component = instance->GetComponent();
    }
    return found;
}

KYxOccurrencePath KYxOccurrenceUtil::FindPath(const TQuRef<KYxComponent>& root, const TQuRef<KYxComponent>& component)
{
    std::set<TQuRef<KYxComponent>> seen; // an assembly is searched once, in however many places it stands
    KYxOccurrencePath path;
    const std::function<bool(const TQuRef<KYxComponent>&)> find = [&](const TQuRef<KYxComponent>& owner) {
        const auto assembly = TQuRefCast<KYxAssembly>(owner);
        // The failed insert also ends the recursion if an assembly should contain itself.
        if (!assembly || !seen.insert(owner).second)
            return false;
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
            path.Push(instance);
            // Success returns before Pop, so the path keeps just the instances on the way. A
            // search that fails has popped them all and leaves it empty.
            if (instance->GetComponent() == component || find(instance->GetComponent()))
                return true;
            path.Pop();
        }
        return false;
    };
    find(root);
    return path;
}

TQuRef<KYxComponent> KYxOccurrenceUtil::GetComponent(const KYxOccurrencePath& path)
{
    const TQuRef<KYxComponentInstance> instance = path.Last();
    return instance ? instance->GetComponent() : nullptr;
}

TQuRef<KYxAssembly> KYxOccurrenceUtil::GetOwner(const KYxOccurrencePath& path)
{
    return path.IsEmpty() || !path[0] ? nullptr : path[0]->GetOwner();
}
