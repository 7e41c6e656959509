/*
 * Turns the model's looks into drawing attributes for colour, picture and mapping, and finds the
 * place of a node within painted assemblies. That place steers Find: when it is empty, one answer
 * serves until the appearances change, otherwise the model is asked each time.
 */
#include "QvVoObjects/Part/SurfaceLook.h"

#include "QvVoObjects/Assembly/CachedGraphics.h"
#include "VOData/FacePicture.h"

QVxSurfaceLook::Attributes QVxSurfaceLook::Make(const KYxLook& look, int priority)
{
    const JOxMaterial material = look.GetMaterial();
    return {MakeCounted<VOxColorMaterialPrimAttr>(material, priority),
            MakeCounted<VOxPicturePrimAttr>(material, VOxGetPicture(look.appearance, look.isTurned ? 90 : 0))};
}

QVxSurfaceLook::Attributes QVxSurfaceLook::MakeWeak(const KYxLook& look)
{
    constexpr int kWeakest = -1; // whatever else has a say is nearer
    // Both attributes stay null, so a Scope pushes nothing and other looks show through.
    if (!look.appearance)
        return {};
    Attributes attributes = Make(look, kWeakest);
    // A default material has no colour of its own to impose, so just the picture is kept.
    if (look.GetMaterial() == JOxMaterial())
        attributes.color = nullptr;
    return attributes;
}

SmartPtr<VOxPrimitiveAttr> QVxSurfaceLook::MakeMapping(const KYxTextureMapping& mapping, const BBox& body)
{
    if (mapping.type == MeshTextureData::NoMap)
        return nullptr;
    const auto attribute = MakeCounted<VOxTextureTypePrimAttr>();
    attribute->Initialize({MeshTextureData::TextureMapType(mapping.type), mapping.transform, mapping.axis,
                           mapping.secondAxis, mapping.isSet});
    attribute->SetBody(body);
    return attribute;
}

KYxOccurrencePath QVxSurfaceLook::FindPaintedPlace(const VOxScenePath& path)
{
    KYxOccurrencePath place;
    bool isPainted = false;
    for (const TQuRef<VOxSceneNode>& node : path) {
        auto instance = TQuRefCast<WOxComponentInstanceNode>(node);
        // A cached node stands for an instance; without its source, that step would be missing
        // from the place.
        if (!instance)
            if (const auto cached = TQuRefCast<QVxCachedGraphicsInstanceNode>(node))
                instance = cached->GetSource();
        if (!instance)
            continue;
        // One painted assembly on the way is enough, but the whole way is gathered: of three
        // nested instances with paint known only to the second one's document, all three are
        // returned.
        isPainted = isPainted || KYxAppearances::HasPaintedPlaces(*TQu::DatabaseOf(instance->GetComponentInstance()));
        place.Push(instance->GetComponentInstance());
    }
    return isPainted ? place : KYxOccurrencePath();
}
