// What the part modeling modules know of appearances, and the change requests that they build for others.
#pragma once

#include "KU/SelectionSet.h"
#include "VOData/TextureTypePrimAttr.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Part/FFColorUtil.h"

class KYxMeshFeature;

class QOxPartUtil : public QOxStaticInterface
{
public:
    using Request = SmartPtr<ZOxChangeRequest>;
    template <class T> using Refs = std::vector<TQuRef<T>>;

    virtual TQuRef<KYxFeature> GetFeature(const SmartPtr<ZOxSelection>& selection) const = 0; // empty: it means none

    // A name may also be that text which means none of its own. Null when there is nothing to change.
    virtual Request MakeFeatureColorReq(const FFColorData& data) const = 0;
    virtual Request MakeBodyAppearanceReq(const Refs<KYxBody>& bodies,
                                          const TQuRef<ZOxRenderingStyle>& style) const = 0;
    virtual Request MakeClearBodiesReq(const Refs<KYxBody>& bodies) const = 0;
    virtual Request MakeMeshAppearanceReq(const Refs<KYxMeshFeature>& meshes, const std::wstring& name) const = 0;
    virtual Request MakeTextureMappingReq(const Refs<KYxBody>& bodies,
                                          const VOxTextureTypePrimAttr::TextureParameters& mapping) const = 0;
};
constexpr JAxGUID JAxGuidForQOxPartUtil = JAxGUID::FromName("QOxPartUtil");
