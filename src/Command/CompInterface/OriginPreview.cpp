/*
 * Shows the origin geometries of a component for a while and keeps account of those that are
 * picked. The order is collect, show, hide, clear: showing needs collected geometries, and
 * clearing does nothing until they are hidden. Picks are kept apart from the collected geometries,
 * by feature, and outlast the preview. The observer passes changes of the selection set on to the
 * helper, additions during a preview and removals at any time.
 */
#include "Command/CompInterface/OriginPreview.h"

#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"

// --- The component ---------------------------------------------------------------------------------------------------

bool QVxOriginPreviewHelper::CollectOriginGeometries(const VOxScenePath& path)
{
    // The geometries of one component are held at a time. Another path is refused until
    // ClearOriginGeometries has emptied the list.
    if (HasOriginGeometries())
        return false;
    m_geometries = QVxOriginUtil::GetOriginGeometries(path);
    return HasOriginGeometries();
}

void QVxOriginPreviewHelper::ClearOriginGeometries()
{
    // HidePreview still needs the list to hide what was shown, so a call during the preview leaves
    // it alone.
    if (!m_isPreviewing)
        m_geometries.clear();
}

bool QVxOriginPreviewHelper::ShowPreview(const VOxScenePath& path, bool isByRightAlt)
{
    if (m_isPreviewing || !HasOriginGeometries())
        return false;
    QVxOriginUtil::MakeOriginGeometriesVisible(true, m_geometries, m_picked, path);
    m_isPreviewing = true;
    m_isByRightAlt = isByRightAlt;
    return true;
}

bool QVxOriginPreviewHelper::HidePreview()
{
    if (!m_isPreviewing)
        return false;
    QVxOriginUtil::MakeOriginGeometriesVisible(false, m_geometries, m_picked, VOxScenePath::s_EmptyScenePath);
    // m_isByRightAlt keeps its value, so it says something about the present just while
    // IsPreviewing is true.
    m_isPreviewing = false;
    return true;
}

// --- What was picked -------------------------------------------------------------------------------------------------

namespace {
// The node of a picked plane or axis; empty for anything else.
TQuRef<QVxWorkFeatureNode> GetOriginPlaneOrAxis(const SmartPtr<ZOxSelection>& pick)
{
    const auto selection = DynamicCast<QVxWorkFeatureSelection>(pick);
    const TQuRef<KYxGeometry3> feature = selection ? selection->GetFeature() : nullptr;
    // The origin has a point as well, which is left out here.
    const bool isOne = feature && feature->HasState(KYxGeometry3::OfOrigin) && !TQuRefCast<KYxPoint3>(feature);
    return isOne ? selection->GetSceneNode() : nullptr;
}
} // namespace

void QVxOriginPreviewHelper::OnGeometrySelected(const SmartPtr<ZOxSelection>& pick)
{
    const TQuRef<QVxWorkFeatureNode> node = GetOriginPlaneOrAxis(pick);
    const auto shown = std::ranges::find(m_geometries, node, &QVxOriginGeometryData::GetFullGfxSceneNode);
    // The test of node is needed although the search is done: an empty node could match an entry
    // that has none.
    if (!node || shown == m_geometries.end() || shown->IsExcluded())
        return;
    // try_emplace leaves an entry that is there as it is. A plane picked twice thus has one entry
    // with two picks, and loses it when both are gone.
    m_picked.try_emplace(node->GetFeature(), *shown).first->second.picks.push_back(pick);
}

void QVxOriginPreviewHelper::OnGeometryDeselected(const SmartPtr<ZOxSelection>& pick)
{
    for (auto picked = m_picked.begin(); picked != m_picked.end(); ++picked) {
        if (!std::erase(picked->second.picks, pick) || !picked->second.picks.empty())
            continue;
        // The entry has lost its last pick. During a preview the node is left as it is, because
        // HidePreview deals with it later.
        if (const TQuRef<QVxWorkFeatureNode>& node = picked->second.data.GetFullGfxSceneNode(); node && !m_isPreviewing)
            QVxOriginUtil::ShowFitted(*node, false);
        // Erasing makes the iterator invalid, so the loop has to be left at once.
        m_picked.erase(picked);
        return;
    }
}

// Works without collected geometries and outside a preview: the data is built from the node of the
// pick itself. Picks that aren't an origin plane or axis are skipped.
void QVxOriginPreviewHelper::AddSelectedGeometries(const Picks& picks)
{
    for (const SmartPtr<ZOxSelection>& pick : picks)
        if (const TQuRef<QVxWorkFeatureNode> node = GetOriginPlaneOrAxis(pick))
            m_picked.try_emplace(node->GetFeature(), QVxOriginGeometryData(node)).first->second.picks.push_back(pick);
}

void QVxOriginPreviewHelper::GetSelectedGeometries(std::vector<TQuRef<KYxGeometry3>>& geometries, Picks& picks) const
{
    geometries.clear();
    for (const auto& [geometry, picked] : m_picked) {
        geometries.push_back(geometry);
        picks.insert(picks.end(), picked.picks.begin(), picked.picks.end());
    }
}

void QVxOriginPreviewHelper::AutoResizeSelectedGeometries(bool autoResize)
{
    for (const auto& [geometry, picked] : m_picked)
        if (const TQuRef<QVxWorkFeatureNode>& node = picked.data.GetFullGfxSceneNode())
            QVxOriginUtil::ShowFitted(*node, autoResize);
}

// --- The set of picks ------------------------------------------------------------------------------------------------

void QVxGeomSelSetObserver::UpdateViews() const
{
    // The document may be null, and then no view is updated; the helper is used without such a
    // test and has to be there.
    if (m_document)
        m_document->UpdateViews(ZOX_UPDATE_SELECTION);
}

void QVxGeomSelSetObserver::OnAdd(SmartPtr<ZOxSelection> selection)
{
    UpdateViews();
    if (m_helper->IsPreviewing())
        m_helper->OnGeometrySelected(selection);
}

void QVxGeomSelSetObserver::OnAdd(SmartPtr<ZOxSelectionSet> selections)
{
    // Each pick goes through the other overload, so the views are updated once per pick.
    for (const SmartPtr<ZOxSelection>& each : selections->GetSelections())
        OnAdd(each);
}

void QVxGeomSelSetObserver::OnRemove(SmartPtr<ZOxSelection> selection)
{
    UpdateViews();
    // Not tied to the preview as in OnAdd: a pick made during it can be removed long after it has
    // ended.
    m_helper->OnGeometryDeselected(selection);
}

void QVxGeomSelSetObserver::OnRemove(SmartPtr<ZOxSelectionSet> selections)
{
    for (const SmartPtr<ZOxSelection>& each : selections->GetSelections())
        OnRemove(each);
}
