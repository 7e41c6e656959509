/*
 * Holds two filters that turn down visible geometry a part can't use. The first compares the
 * component of a pick with the one being edited in place; the second asks whether the picked
 * geometry is available to a given step of the history. FindLaterMaker goes with the second and
 * names the newer step behind a refusal.
 */
#include "Scene/Part/EditTargetFilter.h"

#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/Selection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"

namespace {
bool IsEditingInPlace()
{
    // Without an active document nothing counts as edited, and the filter built on this admits
    // everything.
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document && document->GetInPlaceEditor()->IsConnected();
}
} // namespace

// Whether editing is in place is settled here once; a filter made before such editing begins goes
// on admitting everything.
QVxDisallowOtherInstancesOfEditTargetFilter::QVxDisallowOtherInstancesOfEditTargetFilter(
    const SmartPtr<ZOxSelection>& editTarget, const VOxScenePath& path)
    : ZOxEntityFilterItem(editTarget, true), m_path(path), m_admitsAll(!IsEditingInPlace())
{
}

bool QVxDisallowOtherInstancesOfEditTargetFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    if (m_admitsAll)
        return true;
    const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
    if (!picked)
        return false;
    // The path is cut back to the component, so that picks of different faces in one component
    // compare equal.
    const VOxScenePath path = QVxComponentNode::GetPathToComponent(picked->GetPath());
    if (!path.IsValid())
        return false;
    if (path == m_path)
        return true;

    // The edited place itself has passed above. If both nodes show the same part here, the pick
    // lies in another occurrence and is refused.
    const auto edited = TQuRefCast<QIxPartNode>(m_path.Top());
    const auto part = TQuRefCast<QIxPartNode>(path.Top());
    return part ? !edited || part->GetPart() != edited->GetPart() : !edited;
}

QVxDisallowLaterGeometryFilter::QVxDisallowLaterGeometryFilter(const TQuRef<KYxFeature>& step)
    : ZOxEntityFilterItem(nullptr, true), m_step(step)
{
}

bool QVxDisallowLaterGeometryFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    // Without a step the reference stays empty, and the next test admits the pick.
    const KYxWorkReference picked = m_step ? QVxReferenceUtil::MakeReference(selection) : KYxWorkReference();
    if (!picked.node || picked.node->GetFragment() != m_step->GetFragment())
        return true; // of another component it takes only the place
    // Only whether the geometry can be had for the step matters; the geometry itself is dropped.
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    return picked.GetGeometry(*m_step, geometry);
}

TQuRef<KYxFeature> QVxDisallowLaterGeometryFilter::FindLaterMaker(const SmartPtr<ZOxSelection>& selection) const
{
    const KYxWorkReference picked = m_step ? QVxReferenceUtil::MakeReference(selection) : KYxWorkReference();
    if (!picked.node || picked.node->GetFragment() != m_step->GetFragment())
        return {};
    const TQuRef<KYxFeature> maker = QVxReferenceUtil::FindMaker(picked);
    // Strictly newer: for a step with id 12, a maker with id 15 is returned, but one with 12 or 9
    // gives null.
    return maker && maker->GetChronoId() > m_step->GetChronoId() ? maker : nullptr;
}
