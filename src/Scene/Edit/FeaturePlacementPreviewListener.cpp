/*
 * Searches the selections highlighted in the event's view for the first one that the filter
 * qualifies. The search by event hands the preview set on to the search by set, which puts each
 * selection to a single test.
 */
#include "Scene/Edit/FeaturePlacementPreviewListener.h"

#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"

SmartPtr<ZOxSelection> QVxFeaturePlacementPreviewListener::GetInterestedSelection(const YUxEvent* event) const
{
    const VOxSceneView* view = m_isListening ? VOxSceneUtil::GetView(event) : nullptr;
    const ZOxSceneDoc* document = view ? view->GetDocument() : nullptr;
    // No view, no document or a stopped listener all end here as null.
    return document ? FilterInterestedSelection(document->GetPreviewSelectionSet()) : nullptr;
}

bool QVxFeaturePlacementPreviewListener::InterestedInSelection(const SmartPtr<ZOxSelection>& selection) const
{
    return m_isListening && selection && m_filter.Qualify(selection);
}

SmartPtr<ZOxSelection>
QVxFeaturePlacementPreviewListener::FilterInterestedSelection(const SmartPtr<ZOxSelectionSet>& selections) const
{
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections())
        if (InterestedInSelection(selection))
            return selection;
    return nullptr;
}
