// Pictures on the faces of bodies, such as the grain of wood.
#pragma once

#include "Jo/Texture.h"
#include "KU/Asset.h"
#include "VOData/TextureTypePrimAttr.h"

#include <optional>

class VOxBodyDLEntity;
class VOxDisplayList;
class VOxGraphicsContext;

// That of an appearance, for materials; null when it has none that can be read. The same appearance has the same one, as
// long as somebody holds it. It can be turned further than the appearance says.
std::shared_ptr<const JOxTextureMap> VOxGetPicture(const KUxTavrineAssetPtr& appearance, double moreDegrees = 0);

// What faces show that are being drawn: the picture of their material. How it comes onto them says the
// VOxTextureTypePrimAttr that their body may have.
class VOxFacePicture
{
public:
    VOxFacePicture() = default; // none
    VOxFacePicture(const VOxPrimAttrCtx& attributes, const VOxGraphicsContext& graphics, VOxDisplayList* body);

    std::optional<JOxTextureMap> MapOnto(const VOxBodyDLEntity& face) const; // nothing: the face has its colour

private:
    std::shared_ptr<const JOxTextureMap> m_picture;
    std::shared_ptr<const JOxTextureMap> m_onBody; // when the body as a whole has a shape for it
};
