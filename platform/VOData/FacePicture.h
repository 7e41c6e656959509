// Pictures on the faces of bodies, such as the grain of wood.
#pragma once

#include "Jo/DrawTarget.h"
#include "Jo/Texture.h"
#include "KU/Asset.h"
#include "KU/VisualStyleSettings.h"
#include "VOData/BodyDisplayList.h"
#include "VOData/TextureTypePrimAttr.h"

#include <optional>

class VOxFaceColoring;

// That of an appearance; null when it has none that can be read. The same appearance has the same one, as
// long as somebody holds it. It can be turned further than the appearance says.
std::shared_ptr<const JOxTextureMap> VOxGetPicture(const KUxTavrineAssetPtr& appearance, double moreDegrees = 0);

// What surfaces show in place of a material, for as long as nothing gives them another one. How it comes onto them says
// the VOxTextureTypePrimAttr that their body may have.
class VOxPicturePrimAttr : public VOxPrimitiveAttr
{
public:
    static constexpr EType kType = EType(25); // nothing else may have it

    VOxPicturePrimAttr(const JOxMaterial& material, std::shared_ptr<const JOxTextureMap> picture)
        : VOxPrimitiveAttr(kType, 0), material(material), picture(std::move(picture))
    {
    }

    const JOxMaterial material;
    const std::shared_ptr<const JOxTextureMap> picture; // may be null
};

// How a view wants all bodies to look, whatever they are made of.
class VOxBodyStylePrimAttr : public VOxPrimitiveAttr
{
public:
    static constexpr EType kType = EType(27); // nothing else may have it

    VOxBodyStylePrimAttr(bool showsPictures, std::optional<VisualStyleSettings> illustration, bool showsBoxes = false)
        : VOxPrimitiveAttr(kType, 0), showsPictures(showsPictures), illustration(std::move(illustration)),
          showsBoxes(showsBoxes)
    {
    }

    static const VOxBodyStylePrimAttr& Get(const VOxPrimAttrCtx& attributes);

    const bool showsPictures;
    const std::optional<VisualStyleSettings> illustration; // of views in that style
    const bool showsBoxes;                                 // in place of the bodies
};

// What faces show that are being drawn.
class VOxFacePicture
{
public:
    VOxFacePicture() = default; // none
    VOxFacePicture(const VOxPrimAttrCtx& attributes, VOxDisplayList* body);

    void Draw(const VOxBodyDLEntity& entity, JOxDrawTarget& target) const; // an edge, too
    void Draw(const JOxTriangles& surface, VOxBodyDLEntityEnums::EGeomType type, JOxDrawTarget& target) const;

private:
    // The shape that suits a surface of that type. Facets of an undetermined one take the picture each from its side.
    JOxTextureMap MapOnto(const JOxTriangles& surface, VOxBodyDLEntityEnums::EGeomType type) const;

    std::shared_ptr<const VOxFaceColoring> m_coloring; // wins over pictures; may be null
    std::shared_ptr<const JOxTextureMap> m_picture;    // null: surfaces have their colour
    std::shared_ptr<const JOxTextureMap> m_onBody;     // when the body as a whole has a shape for it
};
