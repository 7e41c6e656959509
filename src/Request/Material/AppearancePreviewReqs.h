// The changes by which the user sees an appearance before he decides for it: on what is selected, or on all that has
// the style that he edits. They are only ever previewed, and leave nothing behind.
#pragma once

#include "KU/MaterialStyle.h"
#include "KU/SelectionSet.h"
#include "VOData/TextureTypePrimAttr.h"
#include "ZOSrv/ChangeRequest.h"

#include <optional>

class QVxAppearancePrePreviewReq : public ZOxChangeRequest
{
    DECLARE_DYNAMIC(QVxAppearancePrePreviewReq)

public:
    // The appearance may be that of a material: whole components then show it, wherever they stand.
    QVxAppearancePrePreviewReq(KUxTavrineAssetPtr appearance, ZOxSelectionSet::List selections, bool isOfMaterial);

    // How the picture comes onto the bodies that are selected as a whole.
    void SetTextureParameters(const VOxTextureTypePrimAttr::TextureParameters& mapping) { m_mapping = mapping; }
    void SetAlignDirection(bool align) { m_alignsDirection = align; } // of the picture on the faces

    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    JAxResult PaintWithMaterial(ZOxSceneDoc& document) const;
    JAxResult Paint(ZOxSceneDoc& document) const;
    JAxResult Map(ZOxSceneDoc& document) const;

    const KUxTavrineAssetPtr m_appearance;
    const ZOxSelectionSet::List m_selections;
    const bool m_isOfMaterial;
    std::optional<VOxTextureTypePrimAttr::TextureParameters> m_mapping; // none: as it is
    bool m_alignsDirection = false;
};

class QVxEditStylePreviewReq : public ZOxChangeRequest
{
    DECLARE_DYNAMIC(QVxEditStylePreviewReq)

public:
    // A material shows the appearance in place of its own. Without one nothing happens.
    QVxEditStylePreviewReq(const TQuRef<ZOxTavrineStyleBase>& style, KUxTavrineAssetPtr appearance);

    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    const TQuRef<ZOxTavrineStyleBase> m_style;
    const KUxTavrineAssetPtr m_appearance;
};
