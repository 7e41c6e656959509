#include "Ze/Annotation/DraftingState.h"

#include "VOData/DisplayList.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZExDraftingState, TQuIDed)

ZExDraftingState::ZExDraftingState() = default;

TQuRef<ZExDraftingState> ZExDraftingState::NewCopy() const
{
    TQuDatabase& database = *TQu::DatabaseOf(this);
    const auto copy = TQuRefCast<ZExDraftingState>(TQu::NewOf(*GetMeta(), database.TransientSegment()));
    TQu::ReadMembers(*copy, TQu::WriteMembers(*this, database.MainSegment()), database.MainSegment());
    return copy;
}

TQuMemberTexts ZExDraftingState::GetChanges(const ZExDraftingState& other) const
{
    const TQuSegment& segment = TQu::DatabaseOf(this)->MainSegment();
    TQuMemberTexts changes = TQu::WriteMembers(*this, segment);
    for (const auto& [name, text] : TQu::WriteMembers(other, segment))
        if (const auto found = changes.find(name); found != changes.end() && found->second == text)
            changes.erase(found);
    return changes;
}

void ZExDraftingState::Draw(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    list.SetTransform(place.frame);
    BuildDisplayList(list, place);
}

void ZExDraftingState::OnMemberChanged()
{
    if (m_annotation)
        m_annotation->OnStateChanged();
}
