#include "Scene/Selector/TangencySelStrategy.h"

namespace {
// Every part face and every part edge answers to these.
constexpr int32_t kAnyFace = 376;
constexpr int32_t kAnyEdge = 363;
} // namespace

bool QVxTangecySelStrategy::Qualified(const SmartPtr<ZOxSelectionSet>& selections) const
{
    const auto& all = selections->GetSelections();
    return std::any_of(all.begin(), all.end(), [](const SmartPtr<ZOxSelection>& selection) {
        return selection->IsKindOf(kAnyFace) || selection->IsKindOf(kAnyEdge);
    });
}

SmartPtr<ZOxSelectionSet> QVxTangecySelStrategy::Execute(const SmartPtr<ZOxSelectionSet>& selections) const
{
    return MakeCounted<ZOxSelectionSet>(*selections);
}
