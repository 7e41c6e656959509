// Selection sets of QVxUIUtil.
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Util/UIUtil.h"

// Null for a selection that isn't a face, and for a face without a body node.
static TQuRef<KYxBody> BodyOf(const SmartPtr<ZOxSelection>& selection)
{
    const auto face = DynamicCast<QIxFaceSelection>(selection);
    return face && face->GetBodyNode() ? face->GetBodyNode()->GetBody() : TQuRef<KYxBody>();
}

void QVxUIUtil::RemoveDuplicates(const SmartPtr<ZOxSelectionSet>& selections)
{
    selections->SetSelections(selections->GetSelections()); // what has become equal since it was added comes in once
}

TQuRef<KYxBody> QVxUIUtil::GetMostSelectedBody(const std::vector<SmartPtr<ZOxSelection>>& selections)
{
    std::vector<std::pair<TQuRef<KYxBody>, int>> counts; // in the order in which they were met
    for (const SmartPtr<ZOxSelection>& selection : selections) {
        const TQuRef<KYxBody> body = BodyOf(selection);
        if (!body)
            continue;
        // A linear search keeps the bodies in the order of their first selection, which decides
        // ties below.
        const auto found = std::ranges::find(counts, body, &std::pair<TQuRef<KYxBody>, int>::first);
        if (found == counts.end())
            counts.emplace_back(body, 1);
        else
            ++found->second;
    }
    // Of equal counts max_element answers the first. With counts of 2, 3 and 3 the second body
    // wins. Without any body the list is empty and the answer is null.
    const auto most = std::ranges::max_element(counts, {}, &std::pair<TQuRef<KYxBody>, int>::second);
    return most == counts.end() ? TQuRef<KYxBody>() : most->first;
}

SmartPtr<ZOxSelectionSet> QVxUIUtil::RemoveOffendingBodySelections(const SmartPtr<ZOxSelectionSet>& selections,
                                                                   const SmartPtr<ZOxSelectionSet>& other)
{
    const auto difference = MakeCounted<ZOxSelectionSet>(*selections);
    if (other->IsEmpty())
        return difference;
    // What is in one set but not in both: the union less the intersection. For selections 1, 2 and
    // another set 2, 3 the common part is 2, and the difference is 1, 3. The common part must be
    // computed from the untouched selections, before they are replaced below.
    const auto common = MakeCounted<ZOxSelectionSet>(*selections);
    common->Intersect(other);
    difference->Union(other);
    difference->Subtract(common);

    // The first selection of the difference decides, even if more bodies occur in it. If it has no
    // body, nothing is kept and the set ends up empty.
    TQuRef<KYxBody> body =
        difference->IsEmpty() ? GetMostSelectedBody(selections->GetSelections()) : BodyOf(difference->GetFirst());
    ZOxSelectionSet::List kept;
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections())
        if (body && BodyOf(selection) == body)
            kept.push_back(selection);
    selections->SetSelections(std::move(kept));
    return difference;
}
