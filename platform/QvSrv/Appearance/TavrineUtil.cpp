/*
 * Answers what a picked object shows and which assets a document holds. A selection is first
 * turned into a scene selection and an occurrence path; its kind then decides whose appearance is
 * asked for, and where no kind fits, the component at the end of the path decides. Physical assets
 * come from the active material of the component's own database. The lists of local assets share
 * one collector, which walks a style collection and differs only by the condition given to it.
 * Nothing is kept between calls.
 */
#include "QvSrv/Appearance/TavrineUtil.h"

#include "KU/PreviewStyle.h"
#include "KU/StyleUse.h"
#include "KU/TavrineUtil.h"
#include "QvSrv/Appearance/PaintTargets.h"
#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "QvVoObjects/PathUtil.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/ClientFeature.h"
#include "ky/Part/FFColorUtil.h"
#include "ky/Part/MeshFeature.h"
#include "ky/Part/Part.h"

// --- What is selected ------------------------------------------------------------------------------------------------

KYxShownAppearance QVxTavrineUtil::GetShownAppearance(const SmartPtr<ZOxSelection>& selection)
{
    // A selection that is not of the scene has no path to follow, so the result is an empty
    // appearance.
    const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
    if (!picked)
        return {};
    KYxOccurrencePath path;
    QVxPathUtil::PathToPath(picked->GetPath(), path);
    // The kinds are tried in turn, and each branch also requires that its object still exists. If
    // the cast succeeds but the body, feature or mesh is null, the search goes on with the later
    // kinds and finally with the path.
    if (const auto onBody = DynamicCast<QIxBodyNodeSelection>(picked); onBody && onBody->GetBodyNode()->GetBody())
        return KYxShownAppearance::Of(*onBody->GetBodyNode()->GetBody(), onBody->Face(), path);
    if (const auto body = DynamicCast<QIxBodySelection>(picked); body && body->BodyNode()->GetBody())
        return KYxShownAppearance::Of(*body->BodyNode()->GetBody(), {}, path);
    if (const auto feature = DynamicCast<QIxFeatureSelection>(picked); feature && feature->Feature())
        return KYxShownAppearance::Of(*feature->Feature(), path);
    if (const auto mesh = DynamicCast<QVxMeshFeatureSelection>(picked); mesh && mesh->GetFeature())
        return KYxShownAppearance::Of(*mesh->GetFeature(), path);
    if (const auto ofPart = DynamicCast<QIxPartSelectionBase>(picked))
        return KYxShownAppearance::Of(ofPart->GetComponent(), path);
    // Only a document picked at the top, with an empty path, answers for itself. With a longer
    // path the component at its end is looked up below.
    if (const auto document = DynamicCast<QVxDocSelection>(picked); document && path.IsEmpty())
        return KYxShownAppearance::Of(document->GetComponent(), path);
    TQuRef<KYxComponent> component = path.IsEmpty() ? nullptr : KYxOccurrenceUtil::GetComponent(path);
    // Goes down until the component is no assembly or has no instances. If the path is {A}, A is
    // an assembly and its first instance B shows a part, the path becomes {A, B} and the part is
    // used. The path has to grow along with the component, because the appearance is asked for
    // with both.
    for (auto assembly = TQuRefCast<KYxAssembly>(component); assembly && !assembly->GetInstances().empty();
         assembly = TQuRefCast<KYxAssembly>(component)) { // its first part stands for it
        path.Push(*assembly->GetInstances().begin());
        component = KYxOccurrenceUtil::GetComponent(path);
    }
    const auto part = TQuRefCast<KYxPart>(component);
    const std::vector<TQuRef<KYxBody>> bodies = part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>();
    // This also catches a null component, an empty assembly and a part without bodies; there is no
    // body to ask, so the component itself is passed on.
    if (bodies.empty())
        return KYxShownAppearance::Of(component, path);
    const std::vector<VYxFACE> faces = vyx::get_all_faces(bodies.front()->GetGeometry());
    // The first face speaks for the body only where QVxCoversPaint holds for the path. Otherwise
    // an empty face goes in, as for a body that is picked whole.
    const VYxFACE face = !faces.empty() && QVxCoversPaint(path) ? faces.front() : VYxFACE();
    return KYxShownAppearance::Of(*bodies.front(), face, path);
}

// The check comes first so that GetAsset is not asked of the empty appearance which
// GetShownAppearance returns for a selection outside the scene.
KUxTavrineAssetPtr QVxTavrineUtil::GetAppearanceAssetFromSelectedObject(const SmartPtr<ZOxSelection>& selection)
{
    return VOxToSceneSelection(selection) ? GetShownAppearance(selection).GetAsset() : nullptr;
}

// Gives one asset or none. The component that a part selection names goes before the one at the
// end of the path; without either, or without an active material that has an asset, the list is
// empty.
std::vector<KUxTavrineAssetPtr>
QVxTavrineUtil::GetPhysicalAssetsFromSelectedObject(const SmartPtr<ZOxSelection>& selection)
{
    const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
    KYxOccurrencePath path;
    if (picked)
        QVxPathUtil::PathToPath(picked->GetPath(), path);
    const auto ofPart = DynamicCast<QIxPartSelectionBase>(picked);
    const TQuRef<KYxComponent> component = ofPart           ? ofPart->GetComponent()
                                           : path.IsEmpty() ? nullptr
                                                            : KYxOccurrenceUtil::GetComponent(path);
    const TQuRef<ZOxMaterialStyle> material =
        component ? ZOxMaterialStyle::GetActive(*TQu::DatabaseOf(component)) : nullptr;
    return material && material->GetAsset() ? std::vector{material->GetAsset()} : std::vector<KUxTavrineAssetPtr>();
}

// --- Assets and styles -----------------------------------------------------------------------------------------------

std::wstring QVxTavrineUtil::GetAssetUIName(const KUxTavrineAssetPtr& asset)
{
    return KUxTavrineUtil::GetAssetInstanceUIName(asset);
}

namespace {
// A missing styles manager or collection gives an empty list, and a style without an asset is
// skipped before the condition is asked. Assets are not compared with each other, so two styles
// with the same asset list it twice.
template <class Condition>
std::vector<KUxTavrineAssetPtr> CollectAssets(const ZOxSceneDoc& document, std::string_view name,
                                              const Condition& condition)
{
    std::vector<KUxTavrineAssetPtr> assets;
    const KUxStylesManager* manager = KUxStylesManager::Find(document.GetTQuDb());
    if (const auto collection = manager ? manager->FindStylesCollection(name) : nullptr)
        for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles(StylesOfDocument))
            if (const auto ofAsset = TQuRefCast<ZOxTavrineStyleBase>(style);
                ofAsset && ofAsset->GetAsset() && condition(*style))
                assets.push_back(ofAsset->GetAsset());
    return assets;
}
} // namespace

std::vector<KUxTavrineAssetPtr> QVxTavrineUtil::GetAllLocalStyleInstances(const ZOxSceneDoc& document,
                                                                          std::string_view collection)
{
    return CollectAssets(document, collection, [](const ZOxStyle&) { return true; });
}

std::vector<KUxTavrineAssetPtr> QVxTavrineUtil::GetLocalStyleInstances(const ZOxSceneDoc& document,
                                                                       std::string_view collection, bool areUsed)
{
    return CollectAssets(document, collection, [areUsed](const ZOxStyle& style) {
        // With areUsed false this takes every style whose check gives anything other than Used, so
        // the two lists together make up that of GetAllLocalStyleInstances.
        return (style.GetPurgeCheck() == ZOxStyle::Used) == areUsed;
    });
}

std::wstring QVxTavrineUtil::GetTempRenderingStyleNameForPreview()
{
    return KUxPreviewStyleName;
}
