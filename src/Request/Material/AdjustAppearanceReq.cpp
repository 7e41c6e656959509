/*
 * Applies one appearance to any mix of targets in a part: the part itself, bodies, features, faces
 * and mesh features. The setters or the transcript fill in the targets. _Execute then finds or
 * makes the document's style for the asset, settles the part, and lets MakeRequests turn the
 * targets into smaller requests. These run in the order of the list, and the first error ends the
 * run.
 */
#include "Request/Material/AdjustAppearanceReq.h"

#include "QvSrv/Appearance/AppearanceRequests.h"
#include "QvSrv/Appearance/PaintTargets.h"
#include "QvSrv/Appearance/PartUtil.h"
#include "QvSrv/Appearance/Resources.h"
#include "QvSrv/Assembly/PositionArguments.h"
#include "Request/Material/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/ClientFeature.h"
#include "ky/Part/MeshFeature.h"
#include "ky/Part/Part.h"

IMPLEMENT_CHANGE_REQUEST(QVxAdjustAppearanceReq, ZOxChangeRequest, L"Adjust Appearance Style")

QVxAdjustAppearanceReq::QVxAdjustAppearanceReq() : ZOxChangeRequest(MSG_QV_APPEARANCE, TQU_CHANGES_MODEL) {}

QVxAdjustAppearanceReq::QVxAdjustAppearanceReq(std::wstring libraryId, const QVxTavrineStyleData& data)
    : ZOxChangeRequest(MSG_QV_APPEARANCE, TQU_CHANGES_MODEL), m_libraryId(std::move(libraryId)), m_data(data)
{
}

QVxAdjustAppearanceReq::QVxAdjustAppearanceReq(std::wstring libraryId, const KUxTavrineAssetPtr& asset)
    : QVxAdjustAppearanceReq(std::move(libraryId), QVxTavrineStyleData{.asset = asset})
{
}

// --- What gets it ----------------------------------------------------------------------------------------------------

void QVxAdjustAppearanceReq::SetApplyToPart(const TQuRef<KYxPart>& part)
{
    m_part = part;
    m_appliesToPart = true;
}

void QVxAdjustAppearanceReq::SetBodies(const Refs<KYxBody>& bodies)
{
    m_bodies = bodies;
}

// The part is needed too, because each request for a feature names both. It is the same m_part
// that SetApplyToPart and SetClientFeatures write, so the last call decides for all of them.
void QVxAdjustAppearanceReq::SetFeatures(const Refs<KYxFeature>& features, const TQuRef<KYxPart>& part)
{
    m_features = features;
    m_part = part;
}

void QVxAdjustAppearanceReq::SetClientFeatures(const Refs<KYxClientFeature>& features, const TQuRef<KYxPart>& part)
{
    m_clientFeatures = features;
    m_part = part;
}

// Keeps only the ids, and replaces the faces of an earlier call.
void QVxAdjustAppearanceReq::SetFaces(const std::vector<VYxFACE>& faces)
{
    m_faces.clear();
    for (const VYxFACE& face : faces)
        m_faces.push_back(face.GetId());
}

void QVxAdjustAppearanceReq::SetMeshFeatures(const Refs<KYxMeshFeature>& features)
{
    m_meshFeatures = features;
}

void QVxAdjustAppearanceReq::SetAlignFaces(bool align)
{
    m_alignsFaces = align;
}

void QVxAdjustAppearanceReq::SetTextureParameters(const VOxTextureTypePrimAttr::TextureParameters& parameters)
{
    m_mapping = parameters;
    m_hasMapping = true;
}

// --- Changing the document -------------------------------------------------------------------------------------------

// The document's own style of the asset's name, which is made when there is none.
JAxResult QVxAdjustAppearanceReq::FindStyle(ZOxSceneDoc& document, TQuRef<ZOxRenderingStyle>& style)
{
    constexpr const char* kAppearances = KUxStylesManager::c_RenderingCollection;
    if (!m_data.asset)
        return JAxResult(MSG_APPEARANCE_FAILED);
    // The style is looked up by the asset's display name alone. When a style of that name exists
    // it is used as it stands, and the asset's values aren't copied into it.
    const std::wstring name = KUxTavrineUtil::GetAssetInstanceUIName(m_data.asset);
    style = TQuRefCast<ZOxRenderingStyle>(
        KUxStylesManager::FindStyle(document.GetTQuDb(), {kAppearances, name}, StylesOfDocument));
    if (style)
        return {};
    QVxCreateTavrineStyleReq create(kAppearances, m_libraryId, m_data.asset);
    const JAxResult result = create._Execute(&document);
    style = TQuRefCast<ZOxRenderingStyle>(create.GetStyle());
    // An error of the creating request is passed on. If it reports success but gives no rendering
    // style, that counts as a failure, so success always means a style.
    return result.IsError() || style ? result : JAxResult(MSG_APPEARANCE_FAILED);
}

std::vector<SmartPtr<ZOxChangeRequest>>
QVxAdjustAppearanceReq::MakeRequests(const TQuRef<ZOxRenderingStyle>& style) const
{
    const std::wstring name = style->GetStyleName();
    // May be null. Then only the requests made directly here, for the whole part and for faces,
    // get into the list.
    const auto* const util = TQu::StaticInterfaceSet().Find<QOxPartUtil>(JAxGuidForQOxPartUtil);
    std::vector<SmartPtr<ZOxChangeRequest>> requests;
    const auto paintFeature = [&](const TQuRef<KYxFeature>& feature) {
        if (util)
            requests.push_back(util->MakeFeatureColorReq({{YIxColorInfo::OfFeature, name}, m_part, feature}));
    };

    if (m_appliesToPart)
        requests.push_back(MakeCounted<QVxColorChangeReq>(style, false));
    std::ranges::for_each(m_features, paintFeature);
    // A client feature is painted through the features it consists of.
    for (const TQuRef<KYxClientFeature>& feature : m_clientFeatures)
        if (feature)
            std::ranges::for_each(feature->GetFeatures(), paintFeature);
    // A copy, so that bodies taken out here still get the mapping below. With a mapping and bodies
    // A and B, where QVxCoversPaint holds for B, A gets style and mapping but B only the mapping.
    Refs<KYxBody> painted = m_bodies;
    if (m_hasMapping) // where the faces have pictures of their own it still says how these lie
        std::erase_if(painted, [](const TQuRef<KYxBody>& body) { return body && QVxCoversPaint(*body); });
    if (util && !painted.empty())
        requests.push_back(util->MakeBodyAppearanceReq(painted, style));
    if (util && m_hasMapping) {
        // Joins the bodies picked singly with those that look like the part. Using m_part without
        // a test relies on _Execute having filled it before.
        Refs<KYxBody> mapped = m_bodies;
        if (m_appliesToPart)
            std::ranges::copy(QVxFindBodiesLikePart(*m_part), std::back_inserter(mapped));
        requests.push_back(util->MakeTextureMappingReq(mapped, m_mapping));
    }
    if (!m_faces.empty()) {
        const auto faces = MakeCounted<QVxFaceColorReq>(name, m_faces);
        faces->SetAlignFaces(m_alignsFaces);
        requests.push_back(faces);
    }
    if (util && !m_meshFeatures.empty())
        requests.push_back(util->MakeMeshAppearanceReq(m_meshFeatures, name));
    return requests;
}

JAxResult QVxAdjustAppearanceReq::_Execute(ZOxSceneDoc* document)
{
    TQuRef<ZOxRenderingStyle> style;
    if (JAxResult result = FindStyle(*document, style); result.IsError())
        return result;
    if (!m_part) // the transcript names it
        m_part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    // A document whose component isn't a part fails the cast above and ends here.
    if (!m_part)
        return JAxResult(MSG_APPEARANCE_FAILED);
    // A null request counts as done, and the next one follows.
    for (const SmartPtr<ZOxChangeRequest>& request : MakeRequests(style))
        if (JAxResult result = request ? request->_Execute(document) : JAxResult(); result.IsError())
            return result;
    return {};
}

// --- In the transcript -----------------------------------------------------------------------------------------------

void QVxAdjustAppearanceReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"StyleLibraryID", m_libraryId);
    // The asset travels as a string. The same steps run in both directions, so writing also
    // rebuilds the asset from its own text.
    std::wstring asset = KUxTavrineUtil::ConvertAssetInstanceToString(m_data.asset);
    QVxExchangeAsset(arguments, L"AssetInstance", asset);
    m_data.asset = KUxTavrineUtil::ConvertStringToAssetInstance(asset);
    arguments(L"Part", m_part);
    arguments(L"ApplyToPart", m_appliesToPart);
    arguments.Optional(L"Bodies", m_bodies);

    // The optional type stands for the whole mapping: empty means none. What comes back in it sets
    // m_hasMapping, and the other texture arguments are exchanged only when it has a value.
    std::optional<uint32_t> type = m_hasMapping ? std::optional<uint32_t>(m_mapping.mapType) : std::nullopt;
    arguments(L"TextureType", type);
    m_hasMapping = type.has_value();
    if (m_hasMapping) {
        m_mapping.mapType = MeshTextureData::TextureMapType(*type);
        arguments(L"TextureAlignment", m_mapping.axis);
        arguments.Optional(L"TextureSecondAxis", m_mapping.secondAxis, decltype(m_mapping)().secondAxis);
        arguments.Optional(L"HasTextureAxis", m_mapping.isSet);
        // The position is exchanged only when the transform isn't the identity. On reading, the
        // flag in the line decides whether a position follows.
        bool isPlaced = !(m_mapping.transform == PkGeMatrix3d::kIdentity);
        arguments.Optional(L"HasTexturePlace", isPlaced);
        if (isPlaced)
            ExchangePosition(arguments, m_mapping.transform);
    }

    arguments.Optional(L"Features", m_features);
    arguments.Optional(L"ClientFeatures", m_clientFeatures);
    arguments.Optional(L"Faces", m_faces);
    // The faces have just been exchanged, so this test holds for reading as well as for writing.
    if (!m_faces.empty())
        arguments(L"AlignFaces", m_alignsFaces);
    arguments.Optional(L"MeshFeatures", m_meshFeatures);
}
