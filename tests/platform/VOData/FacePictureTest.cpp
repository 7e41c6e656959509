// Pictures on the faces of bodies: how large they are, where they lie, and how they come around corners.
#include "VOData/FacePicture.h"

#include "Jo/ImageDrawTarget.h"
#include "KU/TavrineUtil.h"
#include "PartScene.h"
#include "VO/ScenePainter.h"
#include "Windows/Path.h"

#include <fstream>

namespace {

using Util = KUxTavrineTextureUtil;

class FacePicture : public PartScene
{
protected:
    // Red on the left, green on the right.
    FacePicture()
    {
        Image image(16, 16);
        for (int y = 0; y < 16; ++y)
            for (int x = 0; x < 16; ++x)
                image.At(x, y) = x < 8 ? (y < 8 ? 0xFFFF0000 : 0xFFFF8080) : (y < 8 ? 0xFF00FF00 : 0xFF008000);
        const std::vector<std::byte> png = image.ToPng();
        std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), png.size());
        appearance->SetConnected(L"generic_diffuse", Util::MakeTexture(FromPath(file)));
    }

    void Show()
    {
        for (const TQuRef<VOxSceneNode>& child : node->GetChildren())
            if (const auto body = TQuRefCast<VOxBodyDLNode>(child)) {
                const auto attributes = body->GetBodyDisplayList().GetAttributes(1, true);
                attributes->RemoveAll();
                attributes->Push(MakeCounted<VOxPicturePrimAttr>(JOxMaterial(), VOxGetPicture(appearance)));
                const auto type = MakeCounted<VOxTextureTypePrimAttr>();
                type->Initialize(mapping);
                attributes->Push(type);
            }
    }
    Image Draw()
    {
        Show();
        JOxImageDrawTarget target(kWidth, kHeight, *context.GetCamera());
        context.PaintOn(&target);
        VOxScenePainter(context).DrawScene(*root, {});
        context.PaintOn(nullptr);
        return target.Finish();
    }

    const std::filesystem::path file = std::filesystem::path(testing::TempDir()) / "sides.png";
    const KUxTavrineAssetPtr appearance = KUxTavrineUtil::MakeAppearance(L"Sides", {1, 1, 1});
    VOxTextureTypePrimAttr::TextureParameters mapping;
};

TEST_F(FacePicture, Look)
{
    Add({.shape = Shape::Box, .origin = {0, 0, 0}, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}});
    Add({.shape = Shape::Cylinder, .origin = {7, 1.5, 0}, .dimensions = {L"1.5 cm", L"3 cm"}});
    Add({.shape = Shape::Sphere, .origin = {11, 1.5, 1.5}, .dimensions = {L"1.5 cm"}});
    LookAlong({-1, 2, -1.5});
    for (int type = 0; type < 5; ++type) {
        mapping.mapType = MeshTextureData::TextureMapType(type);
        const auto png = Draw().ToPng();
        std::ofstream("/tmp/w6_" + std::to_string(type) + ".png", std::ios::binary)
            .write(reinterpret_cast<const char*>(png.data()), png.size());
    }
}
} // namespace
