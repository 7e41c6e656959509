#include "QvSrv/Appearance/PaintTargets.h"

#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/BodySelection.h"
#include "QvSrv/Selection/ClientFeatureSelection.h"
#include "QvSrv/Selection/DocSelection.h"
#include "QvSrv/Selection/FaceSelection.h"
#include "QvSrv/Selection/FeatureSelection.h"
#include "QvSrv/Selection/PartSelection.h"
#include "QvVoObjects/PathUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part.h"

#include <algorithm>

namespace {

TQuRef<KYxBody> GetSelectedBody(const SmartPtr<VOxSelection>& selection)
{
    if (const auto body = DynamicCast<QIxBodySelection>(selection))
        return body->BodyNode() ? body->BodyNode()->GetBody() : nullptr;
    const auto ofBody = DynamicCast<QIxBodyNodeSelection>(selection); // its edge, for instance
    return ofBody && ofBody->GetBodyNode() ? ofBody->GetBodyNode()->GetBody() : nullptr;
}

// What the document itself models.
std::vector<KYxPaintTarget> TargetsInPart(const SmartPtr<VOxSelection>& selection)
{
    if (const auto face = DynamicCast<QIxFaceSelectionBase>(selection))
        return {KYxPaintTarget::Of(face->Face())};
    if (const TQuRef<KYxBody> body = GetSelectedBody(selection))
        return {KYxPaintTarget::Of(*body)};

    std::vector<TQuRef<KYxFeature>> features;
    if (const auto feature = DynamicCast<QIxFeatureSelection>(selection))
        features = {feature->Feature()};
    else if (const auto mesh = DynamicCast<QVxMeshFeatureSelection>(selection))
        features = {mesh->GetFeature()};
    else if (const auto collector = DynamicCast<QIxBrowserCollectorSelection>(selection))
        features = collector->GetCollector() ? collector->GetCollector()->GetFeatures() : features;
    else if (const auto client = DynamicCast<QIxClientFeatureSelection>(selection))
        features = client->GetClientFeature() ? client->GetClientFeature()->GetFeatures() : features;
    else if (selection->IsA<QIxPartSelection, QVxDocSelection>())
        return {KYxPaintTarget()};

    std::vector<KYxPaintTarget> targets;
    for (const TQuRef<KYxFeature>& feature : features)
        if (feature)
            targets.push_back(KYxPaintTarget::Of(*feature));
    return targets;
}

} // namespace

bool QVxFindPlace(ZOxSceneDoc& document, const SmartPtr<ZOxSelection>& selection, KYxOccurrencePath& place)
{
    const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
    if (!picked)
        return false;
    KYxOccurrencePath whole, edited;
    QVxPathUtil::PathToPath(picked->GetPath(), whole);
    if (const ZOxSceneDoc* shownIn = KAxDocUtil::GetEditingDocument(&document); shownIn && shownIn != &document)
        QVxPathUtil::PathToPath(shownIn->GetEditContext()->GetScenePath(), edited);
    if (whole.GetCount() < edited.GetCount() || !std::equal(edited.begin(), edited.end(), whole.begin()))
        return false;
    place = KYxOccurrencePath({whole.begin() + std::ptrdiff_t(edited.GetCount()), whole.end()});
    return true;
}

std::vector<KYxPaintTarget> QVxFindPaintTargets(ZOxSceneDoc& document, const ZOxSelectionSet::List& selections)
{
    const bool isPart = bool(TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb())));
    std::vector<KYxPaintTarget> all;
    for (const SmartPtr<ZOxSelection>& selection : selections) {
        KYxOccurrencePath place;
        if (!QVxFindPlace(document, selection, place))
            continue;
        const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
        std::vector<KYxPaintTarget> targets;
        if (!place.IsEmpty())
            targets = {KYxPaintTarget::Of(place, GetSelectedBody(picked))};
        else if (isPart)
            targets = TargetsInPart(picked);
        for (const KYxPaintTarget& target : targets)
            if (!std::ranges::count(all, target))
                all.push_back(target);
    }
    return all;
}
