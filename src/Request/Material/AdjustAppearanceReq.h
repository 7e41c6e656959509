// Gives an appearance to whatever the user picked in a part, and makes a style of it when the document has none yet.
#pragma once

#include "QvSrv/Style/TavrineStyleRequests.h"
#include "VOData/TextureTypePrimAttr.h"
#include "Vy-Qoj/Entity.h"

class KYxBody;
class KYxClientFeature;
class KYxFeature;
class KYxMeshFeature;
class KYxPart;

// The kinds of target add up: each setter replaces its own list and leaves the other lists alone.
// All have to be set before the request is executed.
class QVxAdjustAppearanceReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxAdjustAppearanceReq)

public:
    template <class T> using Refs = std::vector<TQuRef<T>>;

    QVxAdjustAppearanceReq();
    QVxAdjustAppearanceReq(std::wstring libraryId, const QVxTavrineStyleData& data);
    QVxAdjustAppearanceReq(std::wstring libraryId, const KUxTavrineAssetPtr& asset);

    void SetApplyToPart(const TQuRef<KYxPart>& part); // the whole part
    void SetBodies(const Refs<KYxBody>& bodies);
    void SetFeatures(const Refs<KYxFeature>& features, const TQuRef<KYxPart>& part);
    void SetClientFeatures(const Refs<KYxClientFeature>& features, const TQuRef<KYxPart>& part);
    void SetFaces(const std::vector<VYxFACE>& faces);
    void SetMeshFeatures(const Refs<KYxMeshFeature>& features);
    void SetAlignFaces(bool align); // the picture runs alike on all faces
    void SetTextureParameters(const VOxTextureTypePrimAttr::TextureParameters& parameters);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    // On success the style isn't null, and MakeRequests relies on that when it asks for the name.
    JAxResult FindStyle(ZOxSceneDoc& document, TQuRef<ZOxRenderingStyle>& style);
    // Only builds the requests and changes nothing; running them is left to _Execute.
    std::vector<SmartPtr<ZOxChangeRequest>> MakeRequests(const TQuRef<ZOxRenderingStyle>& style) const;

    std::wstring m_libraryId;
    QVxTavrineStyleData m_data;
    bool m_alignsFaces = false;
    bool m_appliesToPart = false;
    VOxTextureTypePrimAttr::TextureParameters m_mapping;
    // Tells whether m_mapping counts, as its values alone can't say that none was set.
    bool m_hasMapping = false;
    // May be null until _Execute, which then takes the part of the document.
    TQuRef<KYxPart> m_part;
    Refs<KYxBody> m_bodies;
    Refs<KYxFeature> m_features;
    Refs<KYxClientFeature> m_clientFeatures;
    // Ids instead of faces, the form in which the transcript exchanges them.
    std::vector<_GeomId> m_faces;
    Refs<KYxMeshFeature> m_meshFeatures;
};
