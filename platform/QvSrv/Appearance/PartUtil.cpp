/*
 * Makes paint and mapping requests for callers that know just the QOxPartUtil interface; nothing
 * is executed here. The paint methods turn their objects into targets with PaintTargetsOf and pass
 * them to Make, while the mapping request takes the bodies as they are. The one constant object at
 * the end provides the interface, under the identifier that its constructor hands to the base.
 */
#include "QvSrv/Appearance/PartUtil.h"

#include "QvSrv/Appearance/AppearanceRequests.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "ky/Part/MeshFeature.h"

namespace {
template <class Node> std::vector<KYxPaintTarget> PaintTargetsOf(const std::vector<TQuRef<Node>>& nodes)
{
    std::vector<KYxPaintTarget> targets;
    for (const TQuRef<Node>& node : nodes)
        if (node)
            targets.push_back(KYxPaintTarget::Of(*node));
    return targets;
}

class PartUtil : public QOxPartUtil, public TQuStaticInterface
{
public:
    PartUtil() : TQuStaticInterface(JAxGuidForQOxPartUtil) {}

    TQuRef<KYxFeature> GetFeature(const SmartPtr<ZOxSelection>& selection) const override
    {
        const auto feature = DynamicCast<QIxFeatureSelection>(selection);
        return feature ? feature->Feature() : nullptr;
    }
    Request MakeFeatureColorReq(const FFColorData& data) const override
    {
        return Make(data.color.styleName, PaintTargetsOf(std::vector{data.feature}));
    }
    Request MakeBodyAppearanceReq(const Refs<KYxBody>& bodies, const TQuRef<ZOxRenderingStyle>& style) const override
    {
        // Without a style there is no request, rather than one with an empty name, which would
        // clear the bodies.
        return style ? Make(style->GetStyleName(), PaintTargetsOf(bodies)) : nullptr;
    }
    Request MakeClearBodiesReq(const Refs<KYxBody>& bodies) const override { return Make({}, PaintTargetsOf(bodies)); }
    Request MakeMeshAppearanceReq(const Refs<KYxMeshFeature>& meshes, const std::wstring& name) const override
    {
        return Make(name, PaintTargetsOf(meshes));
    }
    Request MakeTextureMappingReq(const Refs<KYxBody>& bodies,
                                  const VOxTextureTypePrimAttr::TextureParameters& mapping) const override
    {
        // Null entries aren't filtered here; the request answers them with an error.
        if (bodies.empty())
            return nullptr;
        return MakeCounted<QVxTextureMappingReq>(
            bodies,
            KYxTextureMapping{mapping.mapType, mapping.transform, mapping.axis, mapping.secondAxis, mapping.isSet});
    }

private:
    static Request Make(const std::wstring& name, std::vector<KYxPaintTarget> targets)
    {
        // Null objects were dropped before, so a missing feature also ends as a null request,
        // which callers have to expect.
        return targets.empty() ? nullptr : Request(MakeCounted<QVxPaintReq>(name, std::move(targets)));
    }
};
const PartUtil s_partUtil;
} // namespace
