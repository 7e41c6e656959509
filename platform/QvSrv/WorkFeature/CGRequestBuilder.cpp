/*
 * Works out where a pick lies as the edited component sees it, using the active documents and the
 * edit context. GetInputPlace joins the other helpers: the pick goes to the scene and from there
 * to the edited component. Nothing is stored, so an answer holds only while the same component is
 * edited.
 */
#include "QvSrv/WorkFeature/CGRequestBuilder.h"

#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "QvVoObjects/PathUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"

IMPLEMENT_DYNAMIC(QVxCGRequestBuilder, CObject)

PkGeMatrix3d QVxCGRequestBuilder::ToEditedPartsSpace()
{
    return GetTargetPath().NetXform().inverse();
}

PkGeMatrix3d QVxCGRequestBuilder::GetOccurrenceTransform(const SmartPtr<ZOxSelection>& selection)
{
    const auto ofPart = DynamicCast<QIxPartSelectionBase>(selection);
    return ofPart ? ofPart->GetOccNetXForm() : PkGeMatrix3d::kIdentity;
}

TQuRef<KYxComponent> QVxCGRequestBuilder::GetTarget()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    return document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
}

VOxScenePath QVxCGRequestBuilder::GetTargetPath()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document ? document->GetEditContext()->GetScenePath() : VOxScenePath();
}

QVxCGInputPlace QVxCGRequestBuilder::GetInputPlace(const SmartPtr<ZOxSelection>& selection,
                                                   const TQuRef<KYxComponent>& component)
{
    const TQuRef<KYxComponent> target = GetTarget();
    const auto inScene = DynamicCast<VOxSelection>(selection);
    if (!target || !inScene || component == target)
        return {};

    const VOxScenePath edited = GetTargetPath();
    // The right factor applies first: from the pick's component to the scene, then to the edited
    // one.
    QVxCGInputPlace place{.toTarget = ToEditedPartsSpace() * GetOccurrenceTransform(selection)};
    KYxOccurrencePath occurrence, editedOccurrence;
    QVxPathUtil::PathToPath(inScene->GetPath(), occurrence);
    QVxPathUtil::PathToPath(edited, editedOccurrence);
    // Cuts off the steps that lead to the edited assembly. With four steps to the pick and one to
    // the assembly, the last three remain; an empty edited path cuts none.
    if (TQuRefCast<KYxAssembly>(target) && (edited.IsEmpty() || inScene->GetPath().HasSameRootPath(edited)))
        place.path.assign(occurrence.begin() + editedOccurrence.GetCount(), occurrence.end());
    place.isForeign = place.path.empty();
    return place;
}
