/*
 * Shows an appearance for a preview, either on the selection or in a style that is already in use.
 * For a selection, the appearance goes into a style with a temporary name, the targets are painted
 * by that name, and a texture mapping may follow. A material is painted in the document of each
 * selected component instead. For a style no painting is needed, since its asset itself is
 * exchanged.
 */
#include "Request/Material/AppearancePreviewReqs.h"

#include "QvSrv/Appearance/AppearanceRequests.h"
#include "QvSrv/Appearance/PaintTargets.h"
#include "QvSrv/Appearance/PartUtil.h"
#include "QvSrv/Appearance/TavrineUtil.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Request/Material/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

#include <algorithm>

IMPLEMENT_DYNAMIC(QVxAppearancePrePreviewReq, ZOxChangeRequest)
IMPLEMENT_DYNAMIC(QVxEditStylePreviewReq, ZOxChangeRequest)

// --- On what is selected ---------------------------------------------------------------------------------------------

QVxAppearancePrePreviewReq::QVxAppearancePrePreviewReq(KUxTavrineAssetPtr appearance, ZOxSelectionSet::List selections,
                                                       bool isOfMaterial)
    : ZOxChangeRequest(MSG_PREVIEW_APPEARANCE, TQU_CHANGES_DISPLAY), m_appearance(std::move(appearance)),
      m_selections(std::move(selections)), m_isOfMaterial(isOfMaterial)
{
}

namespace {
// The document's own style for as long as the preview lasts.
bool AddPreviewStyle(ZOxSceneDoc& document, const KUxTavrineAssetPtr& appearance)
{
    // The style has to be there before any painting, because the paint requests refer to it only
    // by its temporary name.
    const TQuRef<ZOxStylesCollection> collection =
        KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection(KUxStylesManager::c_RenderingCollection);
    const auto style =
        collection
            ? TQuRefCast<ZOxRenderingStyle>(collection->AddStyle(QVxTavrineUtil::GetTempRenderingStyleNameForPreview()))
            : nullptr;
    // Covers a missing collection, a style that couldn't be had as a rendering style, and a null
    // appearance.
    if (!style || !appearance)
        return false;
    style->SetPurgePolicy(ZOxStyle::ManualPurge);
    style->SetAsset(appearance);
    return true;
}

JAxResult PaintWithPreviewStyle(ZOxSceneDoc& document, const std::vector<KYxPaintTarget>& targets)
{
    return QVxPaintReq(QVxTavrineUtil::GetTempRenderingStyleNameForPreview(), targets).Execute(&document);
}
} // namespace

JAxResult QVxAppearancePrePreviewReq::_Execute(ZOxSceneDoc* document)
{
    // This way out skips Paint and Map, so the mapping and the alignment have no effect on a
    // material.
    if (m_isOfMaterial)
        return PaintWithMaterial(*document);
    if (!AddPreviewStyle(*document, m_appearance))
        return JAxResult(MSG_APPEARANCE_FAILED);
    const JAxResult result = Paint(*document);
    return result.IsOk() ? Map(*document) : result;
}

// A material belongs to the part itself, so every place shows it. Assemblies have none.
JAxResult QVxAppearancePrePreviewReq::PaintWithMaterial(ZOxSceneDoc& document) const
{
    // Several selections can lead to the same component, and its document needs painting only
    // once. Two selected places of one part give one entry.
    std::vector<ZOxSceneDoc*> painted;
    for (const SmartPtr<ZOxSelection>& selection : m_selections) {
        KYxOccurrencePath place;
        if (!QVxFindPlace(document, selection, place))
            continue;
        // An empty path stands for the open document itself.
        ZOxSceneDoc* component =
            place.IsEmpty() ? &document : KAxDocUtil::DocumentOf(KYxOccurrenceUtil::GetComponent(place));
        // Passes over components without a document, those that aren't parts, and those already
        // painted. If nothing else is selected, the request succeeds without a change.
        if (!component || !TQuRefCast<KYxPart>(KYxComponent::Of(component->GetTQuDb())) ||
            std::ranges::count(painted, component))
            continue;
        painted.push_back(component);
        if (!AddPreviewStyle(*component, m_appearance))
            return JAxResult(MSG_APPEARANCE_FAILED);
        // A default target means the part as a whole; Map looks for the same value.
        if (const JAxResult result = PaintWithPreviewStyle(*component, {KYxPaintTarget()}); result.IsError())
            return result;
    }
    return {};
}

JAxResult QVxAppearancePrePreviewReq::Paint(ZOxSceneDoc& document) const
{
    // A copy, as the aligned faces are taken out of it. Of two faces and a body, the predicate
    // moves both faces to the aligned list and leaves the body for the general painting.
    ZOxSelectionSet::List selections = m_selections;
    std::vector<VYxFACE> aligned;
    if (m_alignsDirection)
        std::erase_if(selections, [&](const SmartPtr<ZOxSelection>& selection) {
            const auto face = DynamicCast<QIxFaceSelection>(selection);
            if (face)
                aligned.push_back(face->Face());
            return bool(face);
        });
    // Without alignment this list is empty, and selected faces stay with the other selections. An
    // error here keeps those from being painted.
    QVxFaceColorReq faces(QVxTavrineUtil::GetTempRenderingStyleNameForPreview(), aligned);
    faces.SetAlignFaces(true);
    const JAxResult result = faces.Execute(&document);
    return result.IsOk() ? PaintWithPreviewStyle(document, QVxFindPaintTargets(document, selections)) : result;
}

JAxResult QVxAppearancePrePreviewReq::Map(ZOxSceneDoc& document) const
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    const auto* util = TQu::StaticInterfaceSet().Find<QOxPartUtil>(JAxGuidForQOxPartUtil);
    // No mapping, a document that isn't a part or a missing util all count as success, so the
    // painting stands without a mapping.
    if (!m_mapping || !part || !util)
        return {};
    // Looks at the full selection again, not at the copy that Paint has reduced.
    const std::vector<KYxPaintTarget> targets = QVxFindPaintTargets(document, m_selections);
    std::vector<TQuRef<KYxBody>> bodies;
    // When the part is a target, the bodies that look like it get the mapping; bodies that are
    // targets themselves are added below.
    if (std::ranges::count(targets, KYxPaintTarget()))
        bodies = QVxFindBodiesLikePart(*part);
    for (const TQuRef<KYxBody>& body : part->GetBodies())
        if (std::ranges::count(targets, KYxPaintTarget::Of(*body)))
            bodies.push_back(body);
    const SmartPtr<ZOxChangeRequest> request = util->MakeTextureMappingReq(bodies, *m_mapping);
    return request ? request->Execute(&document) : JAxResult();
}

// --- On all that has the style ---------------------------------------------------------------------------------------

QVxEditStylePreviewReq::QVxEditStylePreviewReq(const TQuRef<ZOxTavrineStyleBase>& style, KUxTavrineAssetPtr appearance)
    : ZOxChangeRequest(MSG_PREVIEW_APPEARANCE, TQU_CHANGES_DISPLAY), m_style(style), m_appearance(std::move(appearance))
{
}

JAxResult QVxEditStylePreviewReq::_Execute(ZOxSceneDoc*)
{
    if (!m_style || !m_appearance)
        return {};
    KUxTavrineAssetPtr asset = m_appearance;
    if (TQuRefCast<ZOxMaterialStyle>(m_style)) {
        // A material keeps its own asset and only gets the new appearance connected to it. The
        // clone leaves the asset it holds now unaltered. Any other style takes the appearance
        // directly.
        asset = m_style->GetAsset()->DeepClone();
        asset->SetConnected(KUxTavrineDefs::s_appearance_aspects, m_appearance);
    }
    m_style->SetAsset(asset);
    return {};
}
