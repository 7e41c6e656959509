/*
 * Tells which values a member got from its family's table, and whether it got one for a given
 * parameter. The lists in Origin belong together by index, and a search that fails gives an index
 * behind the last, which callers compare with the size of values.
 */
#include "ky/Family/FamilyMember.h"

#include "ky/Component/Component.h"
#include "ky/Family/DeselTable.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(KYxFamilyMember, TQuIDed)

KYxFamilyMember::KYxFamilyMember() = default;

bool KYxFamilyMember::Origin::HasValueFor(const KYxScalar& parameter) const
{
    const size_t index = size_t(std::ranges::find(nodes, parameter.GetNodeId()) - nodes.begin());
    return index < values.size() && !values[index].empty();
}

size_t KYxFamilyMember::Origin::FindColumn(const KYxDeselTable& table, int column) const
{
    const KYxDeselColumn& head = table.GetColumn(column);
    // Parameters are found by node, since their labels change with a renaming; other columns have
    // only the label.
    if (head.content == KYxDeselColumn::Parameter)
        return size_t(std::ranges::find(nodes, head.nodeId) - nodes.begin());
    return size_t(std::ranges::find(names, table.GetColumnLabel(column)) - names.begin());
}

const std::wstring* KYxFamilyMember::Origin::FindTyped(const KYxDeselTable& table, int column) const
{
    const size_t index = FindColumn(table, column);
    // The pointer leads into this Origin and is good only as long as its values stay.
    return index < values.size() && !std::ranges::count(untyped, index) ? &values[index] : nullptr;
}

TQuRef<KYxFamilyMember> KYxFamilyMember::Of(const TQuDatabase& database)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(database);
    return component ? TQu::FindAttribute<KYxFamilyMember>(*component) : nullptr;
}

bool KYxFamilyMember::Sets(const KYxScalar& parameter)
{
    const TQuRef<KYxFamilyMember> member = Of(*TQu::DatabaseOf(&parameter));
    return member && member->GetOrigin().HasValueFor(parameter);
}
