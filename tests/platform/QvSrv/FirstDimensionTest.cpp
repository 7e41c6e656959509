/*
 * Draws a small sketch with one fixed point, gives its length dimension and then its angle another
 * value through the document, and checks where the geometry lands. The length edit must enlarge
 * the whole sketch about the fixed point, radius and dimension text included, while the angle edit
 * must leave the radius alone. Both edits go through the same three requests, and undoing them
 * brings the drawn shape back.
 */
#include "KU/Document.h"
#include "QvSrv/Dimension/AutoScaleWithFirstDimensionEditReq.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch3d/Geometry3.h"

#include <gtest/gtest.h>

// A sketch keeps its shape when its first dimension gets another value.
TEST(FirstDimension, ScalesTheSketchAboutWhatIsFixed)
{
    using Type = KYxConstraint2Type;
    ZOxApp app(L"Test");
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
    const TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    TQuRef<KYxPlanarSketch> sketch;
    ASSERT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
    const auto start = sketch->NewPoint({1, 0}), end = sketch->NewPoint({2, 0});
    const auto line = sketch->NewLine(start, end);
    const auto slope = sketch->NewLine(start, sketch->NewPoint({2, 1}));
    const auto circle = sketch->NewCircle(sketch->NewPoint({0, 3}), 0.5);
    const auto held = sketch->NewPoint({5, 5});
    ASSERT_TRUE(sketch->NewConstraint(Type::Fixed, {held}).IsOk());
    ASSERT_TRUE(sketch->NewConstraint(Type::Horizontal, {line}).IsOk());
    TQuRef<KYxDimensionConstraint2> length, angle;
    ASSERT_TRUE(sketch->NewDimension(Type::Distance, {line}, {.textPoint = {1.5, -1}}, &length).IsOk());
    ASSERT_TRUE(sketch->NewDimension(Type::Angle, {line, slope}, {}, &angle).IsOk());

    // The scaling comes first, then the change of the parameter, then the update of the part. They
    // travel in one composite, so one Undo per edit is enough below.
    const auto edit = [&](const TQuRef<KYxDimensionConstraint2>& dimension, const wchar_t* text) {
        QVxEditDimensionCompositeReq request;
        request.AddRequest(MakeCounted<QVxAutoScaleWithFirstDimensionEditReq>(dimension, text));
        request.AddRequest(MakeCounted<QVxEditFeatureDimensionReq>(dimension->GetParameter(), text));
        request.AddRequest(MakeCounted<QVxPartialUpdateRequest>(part));
        return document->ProcessChangeRequest(request).IsOk();
    };
    // Distances from the fixed point (5, 5) are multiplied. The line was drawn 1 long, so 20 mm
    // means scale 2: start goes from x = 1 to 5 - 4 * 2 = -3, and the text from y = -1 to -7.
    const auto expect = [&](double scale) {
        EXPECT_NEAR(start->GetPosition().x, 5 - 4 * scale, 1e-6);
        EXPECT_NEAR(end->GetPosition().x, 5 - 3 * scale, 1e-6);
        EXPECT_NEAR(circle->GetCenter()->GetPosition().y, 5 - 2 * scale, 1e-6);
        EXPECT_NEAR(circle->GetRadius(), scale / 2, 1e-6);
        EXPECT_NEAR(length->GetTextPoint().y, 5 - 6 * scale, 1e-6);
        EXPECT_NEAR(held->GetPosition().x, 5, 1e-6);
    };
    EXPECT_TRUE(edit(length, L"20 mm"));
    expect(2);
    EXPECT_TRUE(edit(angle, L"60 deg"));
    EXPECT_NEAR(circle->GetRadius(), 1, 1e-6) << "an angle has no size";
    EXPECT_TRUE(document->Undo().IsOk());
    EXPECT_TRUE(document->Undo().IsOk());
    expect(1);
}
