/*
 * Checks that the outline of a round face, as seen from the front of a sketch, is found near a
 * picked point, gets the right type and ends where the face ends. EditSketch() turns the sketch
 * plane and starts editing; FindOn() takes its viewing direction from that sketch, so it has to
 * come second. Two tests hand bodies straight to the search, and the last one goes through the
 * filter and a pick in the scene.
 */
#include "Scene/Part/Silhouette.h"
#include "KU/Document.h"
#include "PartScene.h"
#include "Scene/Part/SilhoutteEdgeFilter.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/App.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/SilhoutteEdge.h"
#include "ky/Sketch/PlanarSketch.h"

namespace {

using Type = KYxSilhoutteEdgeTypeEnum;

// A document in which a sketch can be edited. A pixel is 0.01 long.
class Silhouette : public PartScene
{
protected:
    Silhouette() { app.SetActiveDocument(document); }
    // Runs before the members are destroyed, so app is still there to close the document.
    ~Silhouette() override { app.CloseDocument(document); }

    void EditSketch(const PkGeVector3d& normal)
    {
        sketch->SetPlane({{0, 0, 0}, normal});
        document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true)->Activate(sketch);
    }

    // Of the round face of the body, where the sketch is looked at from the front.
    SmartPtr<KYxSilhoutteEdgeHelper> FindOn(const VYxBODY& body, const PkGePoint3d& picked)
    {
        // Looking from the front means looking against the direction of the sketch. The pick line
        // runs through the picked point, which lies at its middle.
        const PkGeVector3d view = -sketch->GetDirection();
        VOxPickVolume volume;
        volume.pixel = VOxPixelLength(0.01);
        volume.line = VOxPickLine(picked - view * 100, picked + view * 100, volume.pixel, 4);
        const VOxSelectionContextBase context(nullptr, volume, nullptr, nullptr);
        // Only the first face that isn't flat is searched, which is enough for the bodies here:
        // each has a single round face. A body with flat faces only would give null.
        for (const VYxFACE& face : vyx::get_all_faces(body))
            if (!vyx::is_PlanarFace(face))
                return FindSilhouette(face, context, picked);
        return nullptr;
    }

    ZOxApp app{L"Test"};
    // Must follow app, which creates it.
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
    TQuRef<KYxPlanarSketch> sketch = part->NewFeature<KYxPlanarSketch>(L"Sketch");
};

const PkGeVector3d kAcross{0, -1, 0}, kAlong{0, 0, 1}, kOblique{0, -1, 1};

} // namespace

TEST_F(Silhouette, IsFoundWhereTheFaceTurnsAwayFromTheSketch)
{
    const VYxBODY cylinder = vyx::create_cylinder({0, 0, 0}, {0, 0, 1}, 1, 4);
    const VYxBODY cone = vyx::create_cone({0, 0, 0}, {0, 0, 1}, 1, 3, 2);
    const VYxBODY sphere = vyx::create_sphere({0, 0, 0}, 2);
    const VYxBODY torus = vyx::create_torus({0, 0, 0}, {0, 0, 1}, 5, 1);
    // On the cylinder of radius 1 this misses the outline by 1 - cos(0.05) = 0.00125, about an
    // eighth of a pixel. An angle of 0.4 misses by 0.079, nearly eight pixels, and finds nothing.
    const double near = 0.05; // angle by which the pick misses the outline

    // An outline runs where the face's normal is square to the direction. The cone's radius is 1 +
    // z, its normal (cos a, sin a, -1). For {0, -2, 1} that asks for sin a = -1/2, which at z = 1
    // is the picked point (sqrt(3), -1, 1). For {0, -1, 2} it would ask for sin a = -2, so there
    // is no outline. The oblique torus expects None although its point does meet this condition.
    const struct
    {
        const char* what;
        const VYxBODY& body;
        PkGeVector3d direction;
        PkGePoint3d picked;
        Type::Evalue type;
    } cases[] = {
        {"cylinder", cylinder, kAcross, {std::cos(near), -std::sin(near), 2}, Type::SecondLine},
        {"other side", cylinder, kAcross, {-std::cos(near), -std::sin(near), 2}, Type::FirstLine},
        {"too far from the outline", cylinder, kAcross, {std::cos(0.4), -std::sin(0.4), 2}, Type::None},
        {"along the axis", cylinder, kAlong, {1, 0, 2}, Type::None},
        {"cone", cone, {0, -2, 1}, {std::sqrt(3.0), -1, 1}, Type::SecondLine},
        {"side of the cone", cone, {0, -2, 1}, {2, 0, 1}, Type::None},
        {"into the cone", cone, {0, -1, 2}, {0, -2, 1}, Type::None},
        {"sphere", sphere, kOblique, {2, 0, 0}, Type::Sphere},
        {"inside the sphere's outline", sphere, kOblique, {1.8, -0.871779788, 0}, Type::None},
        {"tube", torus, kAcross, {6, 0, 0}, Type::SecondOuterTube},
        {"hole of the tube", torus, kAcross, {-4, 0, 0}, Type::FirstInnerTube},
        {"rim", torus, kAcross, {0, -5, 1}, Type::UpperRim},
        {"ring", torus, kAlong, {0, 6, 0}, Type::OuterRing},
        {"hole of the ring", torus, kAlong, {0, 4, 0}, Type::InnerRing},
        {"oblique torus", torus, kOblique, {6, 0, 0}, Type::None},
    };
    for (const auto& [what, body, direction, picked, type] : cases) {
        SCOPED_TRACE(what);
        EditSketch(direction);
        const auto helper = FindOn(body, picked);
        // No helper at all and a helper of type None count as the same result.
        EXPECT_EQ(helper ? helper->GetType() : Type::None, type);
    }
}

TEST_F(Silhouette, EndsWithTheFace)
{
    EditSketch(kAcross);
    const auto line = FindOn(vyx::create_cylinder({0, 0, 0}, {0, 0, 1}, 1, 4), {1, 0, 2});
    ASSERT_TRUE(line);
    // Picked halfway up at z = 2, the line still spans the whole height of the face, from 0 to 4.
    EXPECT_TRUE(line->GetBox().Min().isEqualTo({1, 0, 0}));
    EXPECT_TRUE(line->GetBox().Max().isEqualTo({1, 0, 4}));
}

TEST_F(Silhouette, IsPickedWhileASketchIsEdited)
{
    Add({.shape = Shape::Cylinder, .dimensions = {L"1 cm", L"4 cm"}});
    LookAlong({0, 1, 0});
    Accept<QIxSilhoutteEdgeFilter>();
    // The same pick at the same place finds nothing until a sketch is being edited. The view
    // already looks against kAcross, so it faces the sketch from the front.
    EXPECT_THAT(Describe(PickAt({1, 0, 2}, -2)), testing::IsEmpty());
    EditSketch(kAcross);
    EXPECT_THAT(Describe(PickAt({1, 0, 2}, -2)), testing::ElementsAre("silhouette \"F2.side\""));
}
