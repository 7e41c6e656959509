/*
 * Supplies the two steps behind the look of a surface: turning a material into a drawing
 * attribute, and finding the occurrence path for which the model must be asked.
 */
#include "QvVoObjects/SurfaceLook.h"

#include "QvVoObjects/CachedGraphics.h"

SmartPtr<VOxPrimitiveAttr> QVxSurfaceLook::MakeAttribute(const JOxMaterial& material)
{
    constexpr int kWeakest = -1; // whatever else has a say is nearer
    // A default material counts as unpainted and gives null, so nothing is pushed.
    return material == JOxMaterial() ? nullptr : MakeCounted<VOxColorMaterialPrimAttr>(material, kWeakest);
}

KYxOccurrencePath QVxSurfaceLook::FindPaintedPlace(const VOxScenePath& path)
{
    KYxOccurrencePath place;
    bool isPainted = false;
    for (const TQuRef<VOxSceneNode>& node : path) {
        auto instance = TQuRefCast<WOxComponentInstanceNode>(node);
        // Cached graphics stand in for a component, so their source instance supplies the step of
        // the path.
        if (!instance)
            if (const auto cached = TQuRefCast<QVxCachedGraphicsInstanceNode>(node))
                instance = cached->GetSource();
        if (!instance)
            continue;
        // One assembly with painted places is enough to keep the whole path, including the
        // instances before it.
        isPainted = isPainted || KYxAppearances::HasPaintedPlaces(*TQu::DatabaseOf(instance->GetComponentInstance()));
        place.Push(instance->GetComponentInstance());
    }
    return isPainted ? place : KYxOccurrencePath();
}
