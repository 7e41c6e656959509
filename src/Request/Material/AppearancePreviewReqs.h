// The changes by which the user sees an appearance before he decides for it: on what is selected, or on all that has
// the style that he edits. They are only ever previewed, and leave nothing behind.
#pragma once

#include "KU/MaterialStyle.h"
#include "KU/SelectionSet.h"
#include "VOData/TextureTypePrimAttr.h"
#include "ZOSrv/ChangeRequest.h"

class QVxAppearancePrePreviewReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxAppearancePrePreviewReq)

public:
    QVxAppearancePrePreviewReq();
    // The views of the document are painted at once. The appearance may be that of a material.
    QVxAppearancePrePreviewReq(KUxTavrineAssetPtr appearance, ZOxSelectionSet::List selections, ZOxSceneDoc* document,
                               bool isOfMaterial);

    void SetTextureParameters(const VOxTextureTypePrimAttr::TextureParameters& mapping) { m_mapping = mapping; }
    void SetAlignDirection(bool align) { m_alignsDirection = align; } // of the picture on the faces

    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    KUxTavrineAssetPtr m_appearance;
    TQuRef<ZOxRenderingStyle> m_style; // made for the preview
    ZOxSelectionSet::List m_selections;
    VOxTextureTypePrimAttr::TextureParameters m_mapping;
    bool m_alignsDirection = false;
    ZOxSceneDoc* m_document;
    bool m_isOfMaterial;
};

class QVxEditStylePreviewReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxEditStylePreviewReq)

public:
    QVxEditStylePreviewReq();
    QVxEditStylePreviewReq(const TQuRef<ZOxRenderingStyle>& style, KUxTavrineAssetPtr appearance,
                           ZOxSceneDoc* document);

    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    KUxTavrineAssetPtr m_appearance;
    TQuRef<ZOxRenderingStyle> m_style;
    ZOxSceneDoc* m_document;
};
