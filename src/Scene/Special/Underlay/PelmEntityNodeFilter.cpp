/*
 * Decides whether a picked piece of an underlaid drawing may be selected. Qualify first lets
 * FilterSelItem refuse what a crop has cut, as the filter type demands, and then compares the kind
 * of the selection with the subtypes that are asked for. Where the kind alone does not suffice,
 * QualifyDlItem looks at the shape of the item behind it.
 */
#include "Scene/Special/Underlay/PelmEntityNodeFilter.h"

#include "QvSrv/Underlay/KdrUnderlayUtil.h"
#include "Scene/Special/Underlay/Resources.h"
#include "VOData/DisplayListItems.h"

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{MSG_UNDERLAY_ENTITIES, {MSG_UNDERLAY_ENTITIES}};
} // namespace

QVxPelmEntityNodeFilter::QVxPelmEntityNodeFilter(const std::type_info& type, uint32_t subtypes, EFilterType filterType)
    : QVxNamedFilterItem(kTexts, type, subtypes), m_filterType(filterType)
{
}

bool QVxPelmEntityNodeFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    const auto picked = DynamicCast<QVxPelmSelection>(selection);
    if (!IsActive() || !picked || FilterSelItem(*picked))
        return false;

    // A selection can be of several kinds: what one of them refuses, the next one may admit.
    struct Kind
    {
        int32_t type;
        uint32_t subtype;
        bool isByShape; // the shape of a single item may be asked for instead
    };
    const Kind kinds[] = {
        {QVxPelmCurveSelection::SelectionTypeID(), AnyEntity, true},
        {QVxPelmPointSelection::SelectionTypeID(), Points, false},
        {QVxPelmComplexEntitySegmentSelection::SelectionTypeID(), AnyEntity, true},
        {QVxPelmEntityNodeSelection::SelectionTypeID(), AnyEntity, true},
        {QVxPelmBlockRefSelection::SelectionTypeID(), Blocks, false},
        {QVxPelmLinePointSelection::SelectionTypeID(), LinePoints, false},
    };
    for (const Kind& kind : kinds) {
        if (!picked->IsKindOf(kind.type))
            continue;
        // This ends the whole test, unlike a subtype that does not fit, after which the next kind
        // still gets its turn.
        if (!picked->IsInModel())
            return false;
        // With Lines as the one subtype, a curve selection fails on AnyEntity, but is admitted by
        // its shape if its leaf item is a line.
        if (IsSelectable(kind.subtype) || (kind.isByShape && QualifyDlItem(*picked)))
            return true;
    }
    return picked->IsA<QVxPelmLoopSelection>() && IsSelectable(Loops);
}

bool QVxPelmEntityNodeFilter::QualifyDlItem(const VOxSelection& selection) const
{
    const auto* entity = dynamic_cast<const QVxPelmEntityNodeSelectionBase*>(&selection);
    const TQuRef<VOxDisplayListItem> leaf =
        entity ? QVxPelmEntityNodeSelectionBase::GetLeafDisplayListItem(entity->GetItem()) : nullptr;
    // FilterSelItem has tested the item under the cursor; this tests the leaf of the selected
    // item, which can be a different one.
    if (!leaf || (m_filterType == UncutItems && QVxKdrUnderlayUtil::IsItemCut(leaf)))
        return false;
    return (IsSelectable(Points) && TQuRefCast<VOxDisplayListPoint>(leaf)) ||
           (IsSelectable(Lines) && TQuRefCast<VOxDisplayListLine>(leaf)) ||
           (IsSelectable(Arcs) && TQuRefCast<VOxDisplayListArc>(leaf)) ||
           (IsSelectable(Ellipses) && TQuRefCast<VOxDisplayListEllipArc>(leaf)) ||
           (IsSelectable(Splines) && TQuRefCast<VOxDisplayListSpline3d>(leaf));
}

namespace {
// Of these a part is no use; other entities are judged by the item that was hit.
bool IsOfManyPieces(uint32_t kind)
{
    return kind == 13 || kind == 14 || kind == 15 || kind == 18 || kind == 20;
}
} // namespace

bool QVxPelmEntityNodeFilter::FilterSelItem(const VOxSelection& selection) const
{
    const auto* entity = dynamic_cast<const QVxPelmEntityNodeSelectionBase*>(&selection);
    // Selections that are not entities, such as those without a QVxPelmEntityNodeSelectionBase,
    // pass this filter type untested.
    if (m_filterType == UncutItems)
        return entity && QVxKdrUnderlayUtil::IsItemCut(entity->GetCursorHitItem());
    if (m_filterType != UncutInCrop)
        return false;

    // Qualify has already established this type, which is what the static cast relies on.
    const auto& picked = static_cast<const QVxPelmSelection&>(selection);
    const TQuRef<KYxKdrUnderlayGenerator> generator = picked.GetGenerator();
    // Without a generator the crop cannot be known and the selection is refused; with a generator
    // that is not cropped, nothing can be cut and it is admitted.
    if (!generator)
        return true;
    if (!generator->IsCropped())
        return false;
    const TQuRef<VOxDisplayListItem>& hit = picked.GetCursorHitItem();
    TQuRef<VOxDisplayList> list;
    if (!hit || !QVxKdrUnderlayUtil::FindOwningGeomDisplayList(hit, list))
        return true;
    // For the kinds of many pieces, clipping anywhere in the list decides, whichever piece was
    // hit. For the others the hit item must be cut and also have an index id other than zero to be
    // refused.
    const bool isRefused =
        IsOfManyPieces(static_cast<const QVxKdrDisplayList&>(*list).GetKind())
            ? QVxKdrUnderlayUtil::IsDisplayListClipped(list)
            : QVxKdrUnderlayUtil::IsItemCut(hit) && QVxKdrUnderlayUtil::GetKdrGeomDispItemIndexId(hit);
    // Qualifying has an effect here: an entity that is admitted gets its invalid items filtered,
    // while a refused one is left as it was.
    if (!isRefused && entity)
        entity->FilterInvalidItems();
    return isRefused;
}
