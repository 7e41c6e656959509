/*
 * Puts annotation items into a selection filter, and narrows two of them by what the annotation
 * itself says, which the type of the selection can't tell.
 */
#include "Scene/Annotation/3daFilter.h"

#include "Ze/Annotation/GeneralNoteState.h"

void QVx3daFilter::Add3daFilterItems(ZOxSelectionFilter& filter, bool perKind)
{
    if (!perKind)
        return filter.Add(MakeCounted<QVx3daFilter>());
    // The fold adds one item for each type, in the order of the list below.
    const auto add = [&]<class... Items>() { (filter.Add(MakeCounted<Items>()), ...); };
    add.
    operator()<QVxWeldSymbolFilter, QVx3daLinDimFilter, QVx3daSrfTxtSymFilter, QVx3daLeaderTextFilter, QVx3daGDTFilter,
               QVx3daAngDimFilter, QVx3daRadDimFilter, QVx3daDiaDimFilter, QVx3daHoleNoteFilter, QVx3daThreadNoteFilter,
               QVx3daDatumIdFilter, QVx3daDatumTargetFilter, QVx3daCompositeFilter, QVx3daTextOnSceneFilter>();
}

bool QVx3daTextOnSceneFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    const auto* note = dynamic_cast<const QVx3daTextSelection*>(selection.get());
    const auto state =
        note && note->GetAnnotation() ? note->GetAnnotation()->GetState<ZEx3daGeneralNoteState>() : nullptr;
    // A text without a general note's state is refused, as nothing tells where it stands.
    return QVx3daTextFilter::Qualify(selection) && state && !state->IsOnScreen();
}

bool QVxWeldSymbolFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    constexpr uint32_t kOfWelds = 2;
    const auto* symbol = dynamic_cast<const QVxWeldSymbolSelection*>(selection.get());
    // The further test applies only while the sub-type 2 is selectable; otherwise dumb symbols
    // pass too.
    return QVx3daFilterOf::Qualify(selection) && symbol && (!IsSelectable(kOfWelds) || !symbol->IsDumbWeldingSymbol());
}
