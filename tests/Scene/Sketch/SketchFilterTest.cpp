// What the filters for plane sketches admit, and how blocks and pictures in them are renamed.
#include "Scene/Sketch/SketchFilter.h"
#include "Hands.h"
#include "PickBench.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"
#include "Scene/Sketch/ImageSelection.h"
#include "Scene/Sketch/RigidSetSelection.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/CommandCtx.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/DerivedCurves2.h"
#include "ky/Sketch/EllipticArc2.h"
#include "ky/Sketch/RigidSetInstance2.h"
#include "ky/Sketch/SketchPattern.h"
#include "ky/Sketch/Spline2.h"
#include "ky/Sketch3d/Geometry3.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "ky/Text/String.h"

#include <regex>

namespace {
class SketchFilterTest : public PickBench
{
protected:
    SketchFilterTest()
    {
        QIxPartNode::Create(part, *document->GetSceneRoot());
        for (const TQuRef<KYxGeometry3>& feature : part->GetWorkFeatures())
            if (feature->GetName() == L"XY Plane")
                KYxPlanarSketch::Create(part, {.node = feature}, &sketch);
        start = sketch->NewPoint({0, 0});
        end = sketch->NewPoint({4, 0});
        Name("line", line = sketch->NewLine(start, end));
    }

    void Name(const std::string& name, const TQuRef<KYxGeometry2>& geometry) { named.emplace_back(name, geometry); }

    // The names of what the item admits, of curves or of points.
    template <class Selection> std::string Admitted(VOxTypeFilterItem& item) const
    {
        std::string names;
        for (const auto& [name, geometry] : named) {
            const SmartPtr<VOxSelection> selection = MakeCounted<Selection>(
                geometry->GetPlanarSketch(), KYxSketchOccGeom(geometry), VOxScenePath(), PkGePoint3d());
            if (item.Qualify(selection))
                names += (names.empty() ? "" : " ") + name;
        }
        return names;
    }

    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    TQuRef<KYxPlanarSketch> sketch;
    TQuRef<KYxPoint2> start, end;
    TQuRef<KYxLine2> line;
    std::vector<std::pair<std::string, TQuRef<KYxGeometry2>>> named;
};

struct Case
{
    uint32_t subtypes;
    const char* admitted;
};
} // namespace

TEST_F(SketchFilterTest, TellsCurvesApart)
{
    const TQuRef<KYxPoint2> center = sketch->NewPoint({2, 5}), left = sketch->NewPoint({1, 5});
    Name("arc", sketch->NewArc(center, sketch->NewPoint({3, 5}), left));
    Name("circle", sketch->NewCircle(center, 1));
    const auto ellipse = sketch->NewGeometry<KYxEllipticArc2>(L"Ellipse");
    ellipse->Define(center, {2, 0}, 1);
    Name("ellipse", ellipse);
    const auto spline = sketch->NewGeometry<KYxSpline2>(L"Spline");
    spline->Define({start, center, end});
    Name("spline", spline);
    const auto handle = sketch->NewGeometry<KYxHandle2>(L"Handle");
    handle->Define(spline, center, sketch->NewPoint({1, 6}), sketch->NewPoint({3, 4}));
    Name("handle", handle);
    const auto offset = sketch->NewGeometry<KYxOffsetCurve2>(L"Offset");
    offset->Define(line, 1);
    Name("offset", offset);
    const auto moved = sketch->NewGeometry<KYxRefSpline>(L"Reference");
    moved->Define({{0, 0}, {1, 1}, {2, 0}}, {3, 0});
    Name("moved", moved);
    const TQuRef<KYxLine2> construction = sketch->NewLine(start, left), projected = sketch->NewLine(end, left),
                           ofObject = sketch->NewLine(center, end);
    construction->SetGeomFlag(KYxGeometry2::Construction, true);
    projected->SetGeomFlag(KYxGeometry2::Projected, true);
    ofObject->SetFlag(KYxPlanarSketch::OfObject);
    Name("construction", construction);
    Name("projected", projected);
    Name("ofObject", ofObject);
    const TQuRef<KYxPicture> picture = KYxPicture::Create(*sketch, 1, {8, 8}, 2, 1);
    Name("frame", picture->GetFrame()->GetGeometries().back());
    const TQuRef<KYxLine2> repeated = sketch->NewLine(sketch->NewPoint({9, 0}), sketch->NewPoint({9, 1}));
    KYx2dSketchPattern::Create(*sketch, {repeated}, {1, 0}, 3);
    Name("repeated", repeated);
    const TQuRef<KYxSketchRigidSetDef> block = KYxSketchRigidSetDef::Create(sketch, L"Block");
    Name("inBlock", block->NewLine(block->GetInsertPoint(), block->NewPoint({1, 0})));

    using Filter = WUxCurveFilter;
    const std::string all = "line arc circle ellipse spline handle offset moved construction projected ofObject frame "
                            "repeated inBlock";
    const auto allBut = [&](const std::string& refused) {
        std::string rest = all;
        std::istringstream words(refused);
        for (std::string word; words >> word;)
            rest = std::regex_replace(rest, std::regex("\\b" + word + "\\b ?"), "");
        return rest.ends_with(' ') ? rest.substr(0, rest.size() - 1) : rest;
    };
    const std::pair<uint32_t, std::string> cases[] = {
        {Filter::AnyKind, all},
        {Filter::Lines, "line construction projected ofObject frame repeated inBlock"},
        {Filter::Arcs | Filter::EllipticArcs, "arc circle ellipse"},
        {Filter::Splines, "spline"},
        {Filter::OffsetCurves | Filter::RefSplines, "offset moved"},
        {Filter::AnyKind | Filter::OnActiveSketch, ""},
        {Filter::AnyKind | Filter::Open, allBut("circle ellipse offset moved")},
        {Filter::AnyKind | Filter::ExceptProjected, allBut("projected")},
        {Filter::AnyKind | Filter::ExceptOfObject, allBut("ofObject")},
        {Filter::AnyKind | Filter::ExceptHandles, allBut("handle")},
        {Filter::AnyKind | Filter::ExceptConstruction, allBut("construction")},
        {Filter::AnyKind | Filter::ExceptOfPicture, allBut("frame")},
        {Filter::AnyKind | Filter::ExceptInPattern, allBut("repeated")},
        {Filter::AnyKind | Filter::ExceptTransformed, allBut("moved")},
        {Filter::AnyKind | Filter::ExceptInBlock, allBut("inBlock")},
    };
    for (const auto& [subtypes, admitted] : cases) {
        Filter filter(subtypes);
        EXPECT_EQ(Admitted<WUxCurveSelection>(filter), admitted) << std::hex << subtypes;
    }
    sketch->SetFlag(KYxPlanarSketch::Edited);
    Filter inEdit(Filter::AnyKind | Filter::OnActiveSketch);
    EXPECT_EQ(Admitted<WUxCurveSelection>(inEdit), allBut("inBlock"));

    // A midpoint that something is bound to is picked as that.
    ASSERT_TRUE(sketch->NewConstraint(KYxConstraint2Type::MidPoint, {sketch->NewPoint({2, 0}), line}).IsOk());
    WUxMidPointFilter midpoints(WUxMidPointFilter::Lines | WUxMidPointFilter::OffsetCurves);
    EXPECT_EQ(Admitted<WUxMidPointSelection>(midpoints),
              "offset construction projected ofObject frame repeated inBlock");
}

TEST_F(SketchFilterTest, TellsPointsApart)
{
    named.clear();
    Name("end", end);
    const TQuRef<KYxString> text = KYxString::Create(*sketch, KYxString::AtPoint, L"Text", {0, 3}, 1);
    Name("ofText", text->GetConstraint()->GetPoint());
    const TQuRef<KYxPicture> picture = KYxPicture::Create(*sketch, 1, {8, 8}, 2, 1);
    Name("corner", picture->GetFrame()->GetCorners()[0]);
    const TQuRef<KYxPoint2> repeated = sketch->NewPoint({9, 0}), hidden = sketch->NewPoint({7, 7});
    KYx2dSketchPattern::Create(*sketch, {repeated}, {1, 0}, 2);
    Name("repeated", repeated);
    hidden->SetGeomFlag(KYxGeometry2::NeverPicked, true);
    Name("never", hidden);
    const TQuRef<KYxSketchRigidSetDef> block = KYxSketchRigidSetDef::Create(sketch, L"Block");
    Name("insert", block->GetInsertPoint());
    Name("inBlock", block->NewPoint({1, 0}));

    using Filter = WUxPointFilter;
    const Case cases[] = {
        {Filter::Cached, "end ofText corner repeated inBlock"},
        {Filter::InsertPoints, "end ofText corner repeated insert inBlock"},
        {Filter::ExceptOfText, "end corner repeated inBlock"},
        {Filter::ExceptOfPicture, "end ofText repeated inBlock"},
        {Filter::ExceptInPattern, "end ofText corner inBlock"},
        {Filter::ExceptInBlock | Filter::InsertPoints, "end ofText corner repeated"},
    };
    for (const auto& [subtypes, admitted] : cases) {
        Filter filter(subtypes);
        EXPECT_EQ(Admitted<WUxPointSelection>(filter), admitted) << std::hex << subtypes;
    }
    block->SetFlag(KYxPlanarSketch::Edited);
    Filter inEdit(Filter::OnActiveSketch);
    EXPECT_EQ(Admitted<WUxPointSelection>(inEdit), "insert inBlock");
    block->GetInsertPoint()->SetVisible(false);
    EXPECT_EQ(Admitted<WUxPointSelection>(inEdit), "inBlock");
}

TEST_F(SketchFilterTest, RenamesBlocksAndPictures)
{
    const auto rename = [&](ZOxSelection& selection, const std::wstring& name) {
        SmartPtr<ZOxChangeRequest> request;
        EXPECT_TRUE(selection.Rename(name, request).IsOk());
        return request && document->ProcessChangeRequest(*request).IsOk();
    };
    const TQuRef<KYxSketchRigidSetDef> block = KYxSketchRigidSetDef::Create(sketch, L"Corner");
    const auto definition = MakeCounted<QVxSketchRigidSetDefSelection>(block, QExAbsPath());
    EXPECT_TRUE(rename(*definition, L"Bracket"));
    EXPECT_EQ(block->GetName(), L"Bracket");
    {
        const ModalActions confirm{VK_RETURN};
        EXPECT_FALSE(rename(*definition, L"a/b"));
    }
    EXPECT_EQ(block->GetName(), L"Bracket");

    const TQuRef<KYxPicture> picture = KYxPicture::Create(*sketch, 1, {8, 8}, 2, 1);
    EXPECT_TRUE(rename(*MakeCounted<WUxImageSelection>(picture, sketch, VOxScenePath(), PkGePoint3d()), L"Logo"));
    EXPECT_EQ(picture->GetName(), L"Logo");
}

TEST_F(SketchFilterTest, DeletesWhatCantBeWithoutTheRest)
{
    // A text at the end of a line keeps its point. Without the point there is no text.
    const TQuRef<KYxString> text = KYxString::Create(*sketch, KYxString::AtPoint, L"Text", {0, 3}, 1);
    const TQuRef<KYxPoint2> place = text->GetConstraint()->GetPoint();
    const TQuRef<KYxLine2> toText = sketch->NewLine(end, place);
    ASSERT_TRUE(sketch->Delete(toText).IsOk());
    EXPECT_TRUE(text && end && place);
    ASSERT_TRUE(sketch->Delete(place).IsOk());
    EXPECT_FALSE(text);

    // A sketch has bound a point of a block that goes.
    const TQuRef<KYxSketchRigidSetDef> block = KYxSketchRigidSetDef::Create(sketch, L"Block");
    const TQuRef<KYxPoint2> tip = block->NewPoint({1, 0});
    const TQuRef<KYxLine2> edge = block->NewLine(block->GetInsertPoint(), tip);
    const TQuRef<KYxRigidSetInstance2> instance = KYxRigidSetInstance2::Create(*sketch, block, {5, 5}, 0);
    const TQuRef<KYxGeometry2> bound = KYxRigidSetInstanceGeom2::Get(instance, tip);
    ASSERT_TRUE(sketch->NewConstraint(KYxConstraint2Type::PointOnPoint, {bound, end}).IsOk());
    ASSERT_TRUE(block->Delete(edge).IsOk());
    EXPECT_TRUE(tip) << "it is still needed";
    ASSERT_TRUE(block->Delete(tip).IsOk());
    EXPECT_FALSE(bound);
    EXPECT_TRUE(sketch->GetConstraints().empty());
    EXPECT_TRUE(block->GetInsertPoint());
    const TQuRef<KYxPoint2> inserted = instance->GetInsertPoint();
    ASSERT_TRUE(sketch->Delete(instance).IsOk());
    EXPECT_FALSE(inserted);
    EXPECT_TRUE(block);
}
