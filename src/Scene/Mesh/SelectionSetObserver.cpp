/*
 * Finds the symmetric partners of the selected entities and gives them to one selection to draw.
 * Adding and removing lead to the same update, which starts from the whole set each time and needs
 * no record of earlier changes.
 */
#include "Scene/Mesh/SelectionSetObserver.h"

#include "QvSrv/Selection/Part/TSBodyNodeSelection.h"

#include <set>

void KOxSelectionSetObserver::UpdateCrossHighlighting() const
{
    if (!m_selections)
        return;
    SmartPtr<QVxTSBodyNodeSelection> last;
    std::set<KOxENTITY> selected, partners;
    for (const SmartPtr<ZOxSelection>& selection : m_selections->GetSelections())
        if (const auto entity = DynamicCast<QVxTSBodyNodeSelection>(selection)) {
            last = entity;
            // An earlier update may have left partners on a selection that is no longer the last.
            last->SetCrossHighlightEntities({});
            last->SetMarkerStyle(VOxMarkerStyle::Freeform);
            selected.insert(last->GetEntity());
            std::vector<KOxENTITY> symmetric;
            if (last->GetEntity().has_symmetric_entity(symmetric))
                partners.insert(symmetric.begin(), symmetric.end());
        } else if (const auto point = DynamicCast<QVxTSEdgePointSelection>(selection)) {
            point->SetMarkerStyle(VOxMarkerStyle::Freeform);
            point->SetShowEdge(false);
        }

    // One selection draws them all.
    std::vector<KOxENTITY> highlighted;
    // With A and B selected and B and C as partners, C remains. Both sets are sorted, as
    // set_difference requires.
    std::ranges::set_difference(partners, selected, std::back_inserter(highlighted));
    if (last)
        last->SetCrossHighlightEntities(highlighted);
}
