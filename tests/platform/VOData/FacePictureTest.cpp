// Pictures on the faces of bodies: how large they are, where they lie, and how they come around corners.
#include "VOData/FacePicture.h"

#include "Jo/ImageDrawTarget.h"
#include "KU/TavrineUtil.h"
#include "PartScene.h"
#include "VO/ScenePainter.h"
#include "Windows/System/Path.h"

#include <fstream>

namespace {

using Util = KUxTavrineTextureUtil;

// The top of a box, seen from above, with a picture that is red on the left and green on the right.
class FacePicture : public PartScene
{
protected:
    FacePicture()
    {
        Image image(16, 16);
        for (int y = 0; y < 16; ++y)
            for (int x = 0; x < 16; ++x)
                image.At(x, y) = x < 8 ? 0xFFFF0000 : 0xFF00FF00;
        const std::vector<std::byte> png = image.ToPng();
        std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), png.size());
        appearance->SetConnected(L"generic_diffuse", Util::MakeTexture(FromPath(file)));
        AddBox({0, 0, 0}, 4, 4, 1);
        LookAlong({0, 0, -1}, {0, 1, 0});
        Draw(); // from now on the node leaves the attributes alone
    }

    Image Draw()
    {
        JOxImageDrawTarget target(kWidth, kHeight, *context.GetCamera());
        context.PaintOn(&target);
        VOxScenePainter(context).DrawScene(*root, {});
        context.PaintOn(nullptr);
        return target.Finish();
    }
    void Show(const VOxTextureTypePrimAttr::TextureParameters& mapping)
    {
        TQuRef<VOxBodyDLNode> body;
        for (const TQuRef<VOxSceneNode>& child : node->GetChildren())
            if (const auto found = TQuRefCast<VOxBodyDLNode>(child))
                body = found;
        ASSERT_TRUE(body);
        const auto attributes = body->GetBodyDisplayList().GetAttributes(1, true);
        attributes->RemoveAll();
        attributes->Push(MakeCounted<VOxPicturePrimAttr>(JOxMaterial(), VOxGetPicture(appearance)));
        const auto type = MakeCounted<VOxTextureTypePrimAttr>();
        type->Initialize(mapping);
        attributes->Push(type);
    }
    // Red, green or neither, at a place of the top.
    char ColorAt(const Image& image, double x, double y, double z = 1) const
    {
        const PkGePoint3d pixel = context.GetDrawTarget()->WorldToDevice({x, y, z});
        const uint32_t color = image.At(int(pixel.x), int(pixel.y));
        const int red = color >> 16 & 0xFF, green = color >> 8 & 0xFF;
        return red > green + 60 ? 'r' : green > red + 60 ? 'g' : '-';
    }

    const std::filesystem::path file = std::filesystem::path(testing::TempDir()) / "sides.png";
    const KUxTavrineAssetPtr appearance = KUxTavrineUtil::MakeAppearance(L"Sides", {1, 1, 1});
};

TEST_F(FacePicture, LiesWhereTheAppearanceSays)
{
    struct Case
    {
        double width, offset, degrees;
        std::string alongX, alongY; // from 0.5 to 3.5
    };
    const Case cases[] = {
        {2, 0, 0, "rgrg", "rrrr"}, {4, 0, 0, "rrgg", "rrrr"}, {2, 1, 0, "grgr", "gggg"}, {2, 0, 90, "rrrr", "rgrg"}};
    for (const MeshTextureData::TextureMapType type : {MeshTextureData::NoMap, MeshTextureData::Box})
        for (const Case& each : cases) {
            SCOPED_TRACE(testing::Message() << type << " " << each.width << " " << each.offset << " " << each.degrees);
            Util::SetPropertyForAllTextures(appearance, Util::ScaleX, each.width);
            Util::SetPropertyForAllTextures(appearance, Util::OffsetX, each.offset);
            Util::SetPropertyForAllTextures(appearance, Util::Rotation, each.degrees);
            Show({.mapType = type});
            const Image image = Draw();
            std::string alongX, alongY;
            for (const double place : {0.5, 1.5, 2.5, 3.5}) {
                alongX += ColorAt(image, place, 0.5);
                alongY += ColorAt(image, 0.5, place);
            }
            EXPECT_EQ(alongX, each.alongX);
            EXPECT_EQ(alongY, each.alongY);
        }
}

// The picture meets itself in the middle of the front, where it doesn't fit. However large the triangles are, that is a
// straight line.
TEST_F(FacePicture, LiesAroundACoarseBody)
{
    constexpr double kRadius = 2, kWidth = 2;
    Util::SetPropertyForAllTextures(appearance, Util::ScaleX, kWidth);
    LookAlong({0, 1, 0});
    for (const MeshTextureData::TextureMapType type : {MeshTextureData::Cylindrical, MeshTextureData::Spherical}) {
        Show({.mapType = type, .axis = 4});
        const Image image = Draw();
        for (double x = 0.05; x < 4; x += 0.1) {
            const double columns = std::atan2(2 - x, -2) * kRadius / kWidth, part = columns - std::floor(columns);
            if (std::abs(part - 0.5) < 0.03 || std::abs(part - 0.5) > 0.47)
                continue;
            for (const double z : {0.1, 0.3, 0.5, 0.7, 0.9})
                EXPECT_EQ(ColorAt(image, x, 0, z), part < 0.5 ? 'r' : 'g') << type << " " << x << " " << z;
        }
    }
}
} // namespace
