/*
 * Makes a picked dimension comparable, drawable as a highlight and recognisable to a filter.
 * Equality rests on the parameter that the dimension drives, reached through its state, and not on
 * the display list. Drawing and bounds take the list from the node's coordinates to the scene.
 * Apart from that, a flag about linear dimensions is kept for the whole process.
 */
#include "Scene/Edit/FeaturePlacementPreviewSelection.h"

#include "QvVoObjects/DimensionItem.h"
#include "Scene/Edit/Resources.h"
#include "VOData/GraphicsContext.h"

constinit const VOxSelectionRecord QVxFeaturePlacementPreviewSelection::kRecord{
    .type = 306, .name = MSG_PREVIEW_DIMENSION, .word = L"preview dimension", .rank = Annotation};

namespace {

TQuRef<KYxReal> ParameterOf(const TQuRef<VOxDisplayList>& list)
{
    const auto dimension = TQuRefCast<QVxPlacementDimensionItem>(list);
    const TQuRef<ZExDimState> state = dimension ? dimension->GetDimState() : nullptr;
    return state ? state->GetParameter() : nullptr;
}

bool IsHidden(const TQuRef<VOxDisplayListItem>& item)
{
    // An item without a visibility attribute counts as visible.
    const auto visibility = item ? item->FindAttribute(VOxPrimitiveAttr::Visibility) : nullptr;
    return visibility && !static_cast<VOxVisibilityPrimAttr&>(*visibility).IsVisible();
}

// Nothing here resets it, so whoever sets it has to clear it again.
bool s_needsOtherThanLinear = false;

} // namespace

bool QVxFeaturePlacementPreviewSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // Needed for a dimension without a parameter, which would otherwise not even equal itself.
    if (other == this)
        return true;
    const auto dimension = DynamicCast<QVxFeaturePlacementPreviewSelection>(other);
    if (!dimension || !VOxSelection::IsEqual(other))
        return false;
    const TQuRef<KYxReal> parameter = ParameterOf(m_list);
    // Two missing parameters don't make two dimensions equal.
    return parameter && parameter == ParameterOf(dimension->m_list);
}

void QVxFeaturePlacementPreviewSelection::Draw(VOxGraphicsContext* context, bool)
{
    // While its text is typed into, the dimension isn't highlighted.
    if (!m_list || std::ranges::any_of(*m_list, IsHidden))
        return;
    constexpr int kPriority = 3;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    // The list is drawn here outside its node, so the node's transform has to be set by hand,
    // between Push and Pop.
    target->SetModelingMatrix(NetXform());
    VOxPrimAttrCtx attributes;
    attributes.Push(MakeCounted<VOxVisibilityPrimAttr>(true, kPriority));
    m_list->Draw(context, &attributes);
    target->Pop(0);
}

BBox QVxFeaturePlacementPreviewSelection::BoundingBox() const
{
    return m_list ? m_list->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

bool QVxFeaturePlacementPreviewSelectFilterItem::Qualify(const SmartPtr<VOxSelection>& selection)
{
    return IsActive() && selection && selection->IsA<QVxFeaturePlacementPreviewSelection>();
}

void QVxLinearDimensionPreviewSelectHelper::SetNeedFilterOutLinearDimension(bool isNeeded)
{
    s_needsOtherThanLinear = isNeeded;
}

bool QVxLinearDimensionPreviewSelectHelper::IsNeedFilterOutLinearDimension()
{
    return s_needsOtherThanLinear;
}
