/*
 * Reads the picture of an appearance and lays it onto surfaces. Pictures and textures are kept in
 * maps of weak pointers, so equal appearances share them while somebody holds one. VOxFacePicture
 * takes what it needs from the attributes once, in its constructor; its Draw then prefers the
 * colours of an analysis, next the picture, and otherwise the plain surface. The shape that
 * carries the picture is either one for the whole body or is found for each surface from its
 * points and normals.
 */
#include "VOData/FacePicture.h"

#include "Jo/DrawTarget.h"
#include "KU/TavrineUtil.h"
#include "VOData/FaceColoring.h"
#include "VOData/PictureMesh.h"
#include "VOData/TextureStyle.h"

#include <numbers>

// --- From the appearance -------------------------------------------------------------------------------------------

namespace {
// Light and dark stay; only the mean becomes the colour.
Image Tint(Image image, const JOxColor& color)
{
    // In the order of the bytes in a pixel, from the lowest: channel 0 is blue.
    const float wanted[] = {color.blue, color.green, color.red};
    for (int channel = 0; channel < 3; ++channel) {
        double sum = 0, most = 0;
        for (const uint32_t pixel : image.pixels) {
            sum += pixel >> 8 * channel & 0xFF;
            // A channel is at most as large as its pixel's alpha, so the sum of the alphas is what
            // a channel of full strength would reach. Transparent pixels thus don't pull the mean
            // down.
            most += pixel >> 24;
        }
        // In an opaque image with a mean of 51 and 0.5 wanted, the factor is 0.5 * 255 / 51 = 2.5:
        // a pixel of 51 becomes 128, one of 110 would be 275 and stops at 255. A channel that is 0
        // everywhere stays so, since no factor can raise it.
        const double factor = sum > 0 ? wanted[channel] * most / sum : 0;
        for (uint32_t& pixel : image.pixels) {
            const auto tinted = uint32_t(std::min((pixel >> 8 * channel & 0xFF) * factor + 0.5, double(pixel >> 24)));
            pixel = (pixel & ~(0xFFu << 8 * channel)) | tinted << 8 * channel;
        }
    }
    return image;
}

using Channels = std::array<float, 4>;

Channels GetChannels(const JOxColor& color)
{
    // An array brings the order that the key of a map needs.
    return {color.red, color.green, color.blue, color.alpha};
}

// Faces that show the same picture share it.
std::shared_ptr<const JOxTexture> ReadTexture(const std::wstring& name, const JOxColor& tint)
{
    static std::map<std::pair<std::wstring, Channels>, std::weak_ptr<const JOxTexture>> all;
    std::erase_if(all, [](const auto& each) { return each.second.expired(); });
    // This makes an empty entry if there is none. The reference stays valid, as a std::map doesn't
    // move its entries. When the file can't be read the entry remains empty, counts as expired and
    // goes at the next call, which tries to read again.
    std::weak_ptr<const JOxTexture>& known = all[{name, GetChannels(tint)}];
    std::shared_ptr<const JOxTexture> texture = known.lock();
    if (texture)
        return texture;
    const VOxTexture file(0, name);
    // A tint with alpha 0 means none, and the image is used as it is.
    if (!file.GetImage().IsEmpty())
        known = texture = std::make_shared<JOxTexture>(
            std::make_shared<const Image>(tint.alpha > 0 ? Tint(file.GetImage(), tint) : file.GetImage()));
    return texture;
}
} // namespace

std::shared_ptr<const JOxTextureMap> VOxGetPicture(const KUxTavrineAssetPtr& appearance, double moreDegrees)
{
    using Util = KUxTavrineTextureUtil;
    const std::vector<KUxTavrineAssetPtr> textures = Util::GetTextures(appearance);
    if (textures.empty())
        return {};
    const JOxColor tint = Util::GetTint(textures.front());
    // Width, height, two offsets and the rotation in degrees, in step with kTypes below.
    std::array<double, 5> values{1, 1, 0, 0, 0};
    constexpr Util::TextureTransformPropertyType kTypes[] = {Util::ScaleX, Util::ScaleY, Util::OffsetX, Util::OffsetY,
                                                             Util::Rotation};
    for (size_t i = 0; i < values.size(); ++i)
        Util::GetTextureProperty(appearance, kTypes[i], values[i]);
    // Added before the key is built, so that the same appearance turned differently is another
    // picture.
    values.back() += moreDegrees;

    using Key = std::tuple<std::wstring, std::array<double, 5>, Channels>;
    static std::map<Key, std::weak_ptr<const JOxTextureMap>> all;
    std::erase_if(all, [](const auto& each) { return each.second.expired(); });
    std::weak_ptr<const JOxTextureMap>& known = all[{Util::GetFile(textures.front()), values, GetChannels(tint)}];
    if (auto picture = known.lock())
        return picture;
    const auto picture = std::make_shared<JOxTextureMap>();
    picture->texture = ReadTexture(Util::GetFile(textures.front()), tint);
    constexpr double kLeast = 1e-4; // centimetres: nobody sees smaller ones
    // The size may be negative and keeps its sign: -0.5 stays, 0.00005 becomes 1.
    picture->width = std::abs(values[0]) >= kLeast ? values[0] : 1;
    picture->height = std::abs(values[1]) >= kLeast ? values[1] : 1;
    picture->offsetX = values[2];
    picture->offsetY = values[3];
    picture->rotation = values[4] * std::numbers::pi / 180;
    // Returns before the entry is filled, so a picture without a texture is not remembered.
    if (!picture->texture)
        return {};
    known = picture;
    return picture;
}

// --- Onto faces ----------------------------------------------------------------------------------------------------

namespace {
PkGeMatrix3d FrameOf(const PkGePoint3d& origin, const PkGeVector3d& x, const PkGeVector3d& z)
{
    // x and z must be perpendicular and of length 1, as y is their product. The frame leads from
    // the shape to the model; the callers need the other way and invert it.
    return PkGeMatrix3d().setCoordSystem(origin, x, z.crossProduct(x), z);
}

// The normals of a cylinder or cone lie on a circle around its axis, and all lead to that.
void LayAround(JOxTextureMap& map, const JOxTriangles& mesh)
{
    const auto findFarthest = [&](const auto& measure) {
        size_t farthest = 0;
        for (size_t i = 1; i < mesh.normals.size(); ++i)
            if (measure(mesh.normals[i]) > measure(mesh.normals[farthest]))
                farthest = i;
        return farthest;
    };
    // Three normals far apart give the plane of their circle, and the axis is perpendicular to it.
    // Differences of normals are used because on a cone the normals lean along the axis, all by
    // the same amount, and the difference removes that.
    const PkGeVector3d first = mesh.normals[0];
    const size_t other = findFarthest([&](const PkGeVector3d& n) { return n.crossProduct(first).length(); });
    const PkGeVector3d way = mesh.normals[other] - first;
    const size_t third = findFarthest([&](const PkGeVector3d& n) { return (n - first).crossProduct(way).length(); });
    PkGeVector3d axis = (mesh.normals[third] - first).crossProduct(way);
    // All differences are then parallel and their product vanishes. The product of the two normals
    // themselves still lies along the axis of a cylinder.
    if (axis.length() < 1e-6) // a strip that knows only two directions
        axis = first.crossProduct(mesh.normals[other]);
    // The map keeps the box that MapOnto has set.
    if (axis.length() < 1e-9)
        return;
    axis = axis.normal();
    if (axis.x + axis.y + axis.z < 0) // the same for all parts of a cylinder
        axis.negate();

    // Drops the part along the axis; what follows happens in the plane across it.
    const auto across = [&](const PkGeVector3d& v) { return v - axis * v.dotProduct(axis); };
    const PkGeVector3d one = across(first), two = across(mesh.normals[other]);
    const PkGeVector3d between = across(mesh.points[other] - mesh.points[0]);
    const double turn = one.crossProduct(two).dotProduct(axis);
    // Finds where the lines through two points along their normals meet. With points (5, 0) and
    // (0, 5) and normals (1, 0) and (0, 1), turn is 1 and length is -5, which leads from the first
    // point to (0, 0). Parallel normals have no such place, and the first point serves.
    const double length = turn ? between.crossProduct(two).dotProduct(axis) / turn : 0;
    // Without a part along the axis, so that faces of one cylinder share the frame wherever on it
    // they lie.
    const PkGePoint3d middle = PkGePoint3d::kOrigin + across(mesh.points[0] + one * length - PkGePoint3d::kOrigin);
    map.shape = JOxTextureMap::Cylinder;
    map.radius = 1e-6;
    for (const PkGePoint3d& point : mesh.points) // the first may be the tip of a cone
        map.radius = std::max(map.radius, across(point - middle).length());
    map.toShape = FrameOf(middle, JOxGetPictureRows(axis), axis).inverse();
}

void LayOntoSphere(JOxTextureMap& map, const JOxTriangles& mesh)
{
    size_t other = 0;
    for (size_t i = 1; i < mesh.normals.size(); ++i)
        if ((mesh.normals[i] - mesh.normals[0]).length() > (mesh.normals[other] - mesh.normals[0]).length())
            other = i;
    const PkGeVector3d way = mesh.normals[other] - mesh.normals[0];
    const double square = way.dotProduct(way);
    // On a sphere, points differ by the radius times the difference of their normals. It is
    // negative where the normals point inwards; the centre below needs that sign, while the map
    // gets the plain length.
    const double radius = square > 0 ? (mesh.points[other] - mesh.points[0]).dotProduct(way) / square : 0;
    map.shape = JOxTextureMap::Sphere;
    map.radius = std::max(std::abs(radius), 1e-6);
    map.toShape = PkGeMatrix3d().setToTranslation(PkGePoint3d::kOrigin - (mesh.points[0] - mesh.normals[0] * radius));
}

// The shape for a whole body, as the user has chosen it.
JOxTextureMap LayOntoBody(JOxTextureMap map, const VOxTextureTypePrimAttr::TextureParameters& mapping, const BBox& body)
{
    static constexpr PkGeVector3d kAxes[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    // Two numbers in a row mean the same axis: 0 and 1 are x, 2 and 3 are y, 4 and 5 are z.
    const PkGeVector3d& axis = kAxes[mapping.axis / 2 % 3];
    const uint32_t secondAxis = mapping.secondAxis / 2 % 3;
    // The two axes must differ or the frame would collapse. If both are z, the second becomes x.
    const PkGeVector3d& second = kAxes[secondAxis == mapping.axis / 2 % 3 ? (secondAxis + 1) % 3 : secondAxis];
    PkGeMatrix3d frame;
    switch (mapping.mapType) {
    case MeshTextureData::Spherical:
    case MeshTextureData::Cylindrical: {
        const bool isSphere = mapping.mapType == MeshTextureData::Spherical;
        map.shape = isSphere ? JOxTextureMap::Sphere : JOxTextureMap::Cylinder;
        frame = mapping.transform * FrameOf(PkGePoint3d::kOrigin, second, axis);
        const PkGePoint3d middle = body.Center();
        // Replaces any shift in the user's transform: these shapes are centred on the body, and
        // just its turning counts.
        frame.setTranslation(middle - PkGePoint3d::kOrigin);
        const BBox around = body.TransformedBy(frame.inverse());
        // The box lies around the origin of the frame, so Max holds half its extent. Half extents
        // of 2 and 1 give a radius of 1.5.
        map.radius = std::max((around.Max().x + around.Max().y) / 2, 1e-6);
        break;
    }
    case MeshTextureData::Planar: // the axes are those of the picture
        map.shape = JOxTextureMap::Plane;
        frame = mapping.transform *
                PkGeMatrix3d().setCoordSystem(PkGePoint3d::kOrigin, axis, second, axis.crossProduct(second));
        break;
    default:
        map.shape = JOxTextureMap::Box;
        frame = mapping.transform;
    }
    map.toShape = frame.inverse();
    return map;
}
} // namespace

const VOxBodyStylePrimAttr& VOxBodyStylePrimAttr::Get(const VOxPrimAttrCtx& attributes)
{
    // Holds for views that set no style: pictures are shown, with neither illustration nor boxes.
    static const VOxBodyStylePrimAttr usual(true, {});
    const VOxPrimitiveAttr* const found = attributes.Find(kType);
    return found ? static_cast<const VOxBodyStylePrimAttr&>(*found) : usual;
}

VOxFacePicture::VOxFacePicture(const VOxPrimAttrCtx& attributes, VOxDisplayList* body)
{
    // Taken before the style is asked, so an analysis also shows in views without pictures.
    if (const VOxPrimitiveAttr* const analysis = attributes.Find(VOxFaceColoringPrimAttr::kType))
        m_coloring = static_cast<const VOxFaceColoringPrimAttr*>(analysis)->coloring;
    if (!VOxBodyStylePrimAttr::Get(attributes).showsPictures)
        return;
    const auto* own = static_cast<const VOxPicturePrimAttr*>(attributes.Find(VOxPicturePrimAttr::kType));
    const auto* color = static_cast<const VOxColorMaterialPrimAttr*>(attributes.Find(VOxPrimitiveAttr::ColorMaterial));
    // The picture belongs to one material. If the colour attribute now holds another, that one
    // wins and the picture is left out.
    if (own && own->material == (color ? color->GetMaterial() : JOxMaterial()))
        m_picture = own->picture;
    const auto* mapping = static_cast<const VOxTextureTypePrimAttr*>(attributes.Find(VOxPrimitiveAttr::TextureType));
    if (m_picture && mapping && mapping->GetMeshTextureType() != MeshTextureData::NoMap)
        m_onBody = std::make_shared<JOxTextureMap>(
            LayOntoBody(*m_picture, mapping->GetParameters(),
                        mapping->GetBody().IsEmpty() && body ? body->BoundingBox(nullptr) : mapping->GetBody()));
}

void VOxFacePicture::Draw(const VOxBodyDLEntity& entity, JOxDrawTarget& target) const
{
    const bool isSeen = target.GetState().hiding != JOxHiding::OnlyOutlined; // which is drawn only where faces are lit
    // False means that the colouring lacks this face, which is then drawn as usual.
    if (m_coloring && isSeen && entity.IsFace() && m_coloring->Draw(entity.GetIndex(), target))
        return;
    if (!m_picture || entity.IsEdge())
        return entity.DrawOn(target);
    const VOxBodyDLEntity::FaceMesh mesh = entity.GetMesh();
    Draw({mesh.points, mesh.normals, mesh.triangles}, entity.GetGeomType(), target);
}

void VOxFacePicture::Draw(const JOxTriangles& surface, VOxBodyDLEntityEnums::EGeomType type,
                          JOxDrawTarget& target) const
{
    if (!m_picture || surface.points.empty())
        return target.DrawTriangles(surface);
    const JOxTextureMap map = m_onBody ? *m_onBody : MapOnto(surface, type);
    // The target can place a flat picture from the map alone. The curved shapes and the box go
    // through a mesh of their own, which needs normals.
    if (map.shape == JOxTextureMap::Plane || surface.normals.empty()) {
        const JOxPlacedTexture placed{.map = &map};
        target.DrawTriangles({surface.points, surface.normals, surface.corners, &placed});
    } else {
        VOxPictureMesh(surface, map, bool(m_onBody)).DrawOn(target);
    }
}

JOxTextureMap VOxFacePicture::MapOnto(const JOxTriangles& surface, VOxBodyDLEntityEnums::EGeomType type) const
{
    JOxTextureMap map = *m_picture;
    map.shape = JOxTextureMap::Box;
    if (surface.normals.empty() || type == VOxBodyDLEntityEnums::Undetermined)
        return map;
    const PkGeVector3d& normal = surface.normals.front();
    // Tested before the type, for a narrow strip of a cylinder may be flat, and LayAround would
    // find no axis in equal normals.
    if (std::ranges::all_of(surface.normals, [&](const PkGeVector3d& n) { return n.isEqualTo(normal); })) {
        map.shape = JOxTextureMap::Plane;
        // The frame starts at the origin of the model and not at the surface, so that the picture
        // runs on across faces in one plane.
        map.toShape = FrameOf(PkGePoint3d::kOrigin, JOxGetPictureRows(normal), normal).inverse();
    } else if (type == VOxBodyDLEntityEnums::Cylinder || type == VOxBodyDLEntityEnums::Cone) {
        LayAround(map, surface);
    } else if (type == VOxBodyDLEntityEnums::Sphere) {
        LayOntoSphere(map, surface);
    }
    return map;
}
