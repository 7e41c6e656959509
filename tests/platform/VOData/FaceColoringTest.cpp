// A box with a cone, coloured by draft and curvature and with mirrored stripes, as it is seen.
#include "Jo/ImageDrawTarget.h"
#include "PartScene.h"
#include "QvVoObjects/Analysis/AnalysisColoring.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "VO/ScenePainter.h"
#include "Vy-Qoj/Topology.h"

#include <numbers>

namespace {
using std::numbers::pi;

// Colours are attributes in the display lists of the body nodes. A test sets them with Color,
// takes an image with Draw and asks ColorAt for known points of the surfaces.
class FaceColoring : public PartScene
{
protected:
    FaceColoring()
    {
        AddBox({0, 0, 0}, 4, 3, 2);
        Add({.shape = Shape::Cone, .origin = {8, 1, 0}, .dimensions = {L"2 cm", L"1 cm", L"1 cm"}});
        LookAlong({-0.3, 1, -0.7});
        Draw(); // from now on the nodes leave the attributes alone
    }

    // Calls make once per body with all of its faces. An earlier colouring is taken out before the
    // new one is pushed, so that they don't pile up, and other attributes stay.
    template <class MakeColoring> void Color(const MakeColoring& make)
    {
        for (const TQuRef<VOxSceneNode>& child : node->GetChildren())
            if (const auto body = TQuRefCast<QIxBodyNode>(child)) {
                const auto attributes = body->GetBodyDisplayList().GetAttributes(1, true);
                if (const auto last = attributes->Find(VOxFaceColoringPrimAttr::kType))
                    attributes->Remove(last);
                attributes->Push(
                    MakeCounted<VOxFaceColoringPrimAttr>(make(vyx::get_all_faces(body->GetModelerBody()))));
            }
    }
    // The target is a local, so the context has to leave it before it ends. Afterwards the
    // context's own target serves ColorAt for turning points into pixels.
    Image Draw()
    {
        JOxImageDrawTarget target(kWidth, kHeight, *context.GetCamera());
        context.PaintOn(&target);
        VOxScenePainter(context).DrawScene(*root, {});
        context.PaintOn(nullptr);
        return target.Finish();
    }
    // The strongest of red, green and blue; '-' for grey.
    char ColorAt(const Image& image, const PkGePoint3d& point) const
    {
        const PkGePoint3d pixel = context.GetDrawTarget()->WorldToDevice(point);
        const uint32_t color = image.At(int(pixel.x), int(pixel.y));
        const int red = color >> 16 & 0xFF, green = color >> 8 & 0xFF, blue = color & 0xFF;
        const int most = std::max({red, green, blue});
        // A spread below 60 counts as grey: 200, 180 and 170 differ by 30 and give '-'. On a tie
        // red goes before green, and green before blue.
        return most - std::min({red, green, blue}) < 60 ? '-' : most == red ? 'r' : most == green ? 'g' : 'b';
    }

    // The last point is 1.5 from the cone's axis at half its height, on a side that slopes by 45
    // degrees.
    const PkGePoint3d top{2, 1.5, 2}, front{2, 0, 1}, coneSide{8, -0.5, 0.5};
};
} // namespace

TEST_F(FaceColoring, ShowsDraftAndCurvature)
{
    EXPECT_EQ(ColorAt(Draw(), top), '-');
    // The scale runs from -45 degrees to the given end. The top has 90 degrees of draft and passes
    // the green end, the upright front has 0 and lies in the red middle, and the cone's side
    // reaches 45 and is green.
    const auto byDraft = [&](const PkGeVector3d& pull, double end) {
        Color([&](const std::vector<VYxFACE>& faces) {
            return QVxAnalysisColoring::ByDraft(faces, pull, VOxValueScale(-pi / 4, end, true));
        });
        return Draw();
    };
    const Image draft = byDraft(PkGeVector3d::kZAxis, pi / 4);
    EXPECT_EQ(ColorAt(draft, top), 'g');
    EXPECT_EQ(ColorAt(draft, front), 'r');
    EXPECT_EQ(ColorAt(draft, coneSide), 'g');
    // The opposite pull turns the signs: -90 for the top and -45 for the cone, both at the blue
    // end.
    const Image flipped = byDraft(-PkGeVector3d::kZAxis, pi / 4);
    EXPECT_EQ(ColorAt(flipped, top), 'b');
    EXPECT_EQ(ColorAt(flipped, coneSide), 'b');
    // With both limits at -45 degrees, the front's 0 lies above them and gets the upper colour.
    EXPECT_EQ(ColorAt(byDraft(PkGeVector3d::kZAxis, -pi / 4), front), 'g') << "limits may be equal";

    Color([](const std::vector<VYxFACE>& faces) {
        return QVxAnalysisColoring::ByCurvature(faces, &VYxCurvatures::GetMaximum, VOxValueScale(0, 0.3, false));
    });
    const Image curvature = Draw();
    EXPECT_EQ(ColorAt(curvature, front), 'b');
    // A flat face has curvature 0, the blue end. Around the cone it is cos 45° / 1.5, about 0.47,
    // which is beyond 0.3 and therefore green.
    EXPECT_EQ(ColorAt(curvature, coneSide), 'g');
}

TEST_F(FaceColoring, MirrorsStripesThatMoveWithTheView)
{
    Color([](const std::vector<VYxFACE>& faces) {
        return QVxAnalysisColoring::WithStripes(faces, {.pattern = VOxMirroredStripes::Upright}, 0.3);
    });
    // Samples 40 points on the cone's side at half height, over about 0.4 radians to either side
    // of the front, and writes '#' for dark and '.' for light.
    const auto look = [&](const PkGeVector3d& direction) {
        LookAlong(direction);
        const Image image = Draw();
        std::string seen;
        for (int i = 0; i < 40; ++i) {
            const double angle = -pi / 2 + (i - 20) * 0.02;
            const PkGePoint3d pixel =
                context.GetDrawTarget()->WorldToDevice({8 + 1.5 * cos(angle), 1 + 1.5 * sin(angle), 0.5});
            seen += (image.At(int(pixel.x), int(pixel.y)) >> 8 & 0xFF) < 100 ? '#' : '.';
        }
        return seen;
    };
    const std::string here = look({0, 1, -0.7}), there = look({0.1, 1, -0.7});
    // Both changes, from light to dark and back, show that there are stripes and not one even
    // shade.
    EXPECT_NE(here.find(".#"), std::string::npos) << here;
    EXPECT_NE(here.find("#."), std::string::npos) << here;
    EXPECT_NE(here, there);
    // Looking from the first direction again gives the same stripes, so they depend on the view
    // and not on what was drawn before.
    EXPECT_EQ(here, look({0, 1, -0.7}));
}

TEST(ValueScale, GoesFromBlueOverRedToGreen)
{
    for (const bool isGradient : {true, false}) {
        // Swapped limits swap the colours: -100 is blue on the first scale and green on the turned
        // one. Values beyond a limit keep the colour of that end.
        const VOxValueScale scale(-1, 3, isGradient), turned(3, -1, isGradient);
        const JOxColor blue{0, 0, 1, 1}, green{0, 1, 0, 1};
        for (const double low : {-100.0, -1.0}) {
            EXPECT_EQ(scale.GetColor(low), blue);
            EXPECT_EQ(turned.GetColor(low), green);
        }
        for (const double high : {3.0, 100.0})
            EXPECT_EQ(scale.GetColor(high), green);
        // The middle of -1 and 3 is 1, where red is full, with steps as well as with a gradient.
        EXPECT_EQ(scale.GetColor(1).red, 1);
        EXPECT_LT(scale.GetColor(1).green, 0.2);
    }
}
