// What picks take of drawings that lie under a part, and what filters admit of them.
#include "Bench.h"
#include "PartScene.h"
#include "Scene/Special/Underlay/KdrUnderlayUIUtil.h"
#include "Scene/Special/Underlay/PelmEntityNodeFilter.h"
#include "VOData/DisplayListItems.h"
#include "ZOSrv/SceneDoc.h"

namespace {
using Filter = QVxPelmEntityNodeFilter;

// Puts one drawing under a part and picks in it from above. Tests choose a filter first and then a
// place, because the filter decides whether a hit becomes an entity, a curve, a point, a segment,
// a block or a loop.
class UnderlayPickTest : public PartScene
{
protected:
    using Entity = KYxKdrEntity;

    UnderlayPickTest()
    {
        // Names count the entities from 1 in this order, so the polyline is "Underlay1:4". The
        // last two lines share a block and are picked as one, number 6. The first two meet at 4, 0
        // and form a loop.
        underlay->SetEntities({
            {.kind = Entity::Line, .points = {{0, 0, 0}, {4, 0, 0}}},
            {.kind = Entity::Line, .points = {{4, 0, 0}, {4, 3, 0}}},
            {.kind = Entity::Circle, .points = {{8, 1, 0}}, .radius = 1},
            {.kind = Entity::Polyline, .points = {{0, 5, 0}, {3, 5, 0}, {3, 7, 0}}},
            {.kind = Entity::Point, .points = {{6, 5, 0}}},
            {.kind = Entity::Line, .block = 1, .points = {{8, 5, 0}, {10, 5, 0}}},
            {.kind = Entity::Line, .block = 1, .points = {{9, 6, 0}, {10, 6, 0}}},
        });
        // The drawing is shown only after the node has been updated, so this has to follow each
        // change of the underlay.
        node->Update();
        LookAlong({0, 0, -1}, {0, 1, 0});
    }

    // Boils a pick down to one text. More than one hit gives "several", which no expectation
    // contains, so a surplus hit fails a test as surely as a missing one.
    std::string PickOne(const PkGePoint3d& place)
    {
        const std::vector<std::string> picked = Describe(PickAt(place));
        return picked.empty() ? "" : picked.size() == 1 ? picked.front() : "several";
    }
    void AcceptOnly(const std::type_info& type, uint32_t subtypes, Filter::EFilterType filterType = Filter::AllItems)
    {
        // Items of an earlier call would go on admitting their own types, so the filter is emptied
        // first.
        filter.Clear();
        filter.Add(MakeCounted<Filter>(type, subtypes, filterType));
    }
    TQuRef<QVxPelmEntityNode> GetDrawing() const
    {
        // The drawing is one of several kinds of children that the node may have. The result is
        // null if there is none.
        for (const TQuRef<VOxSceneNode>& child : node->GetChildren())
            if (const auto drawing = TQuRefCast<QVxPelmEntityNode>(child))
                return drawing;
        return {};
    }

    // Created before the body of the constructor runs, which gives it its entities.
    TQuRef<KYxKdrUnderlayGenerator> underlay = part->NewFeature<KYxKdrUnderlayGenerator>(L"Underlay");
};
} // namespace

TEST_F(UnderlayPickTest, TakesWhatTheFilterAsksFor)
{
    // The places follow from the entities: 9, 1 is on the circle around 8, 1 with radius 1, and 3,
    // 6 is on the second segment of the polyline. 2, 0 is the middle of the first line and gives a
    // point, where 1, 0 gives the curve. The circle is a loop by itself, being closed.
    const struct
    {
        const std::type_info& type;
        uint32_t subtypes;
        PkGePoint3d place;
        std::string picked;
    } cases[] = {
        {typeid(QVxPelmEntityNodeSelection), Filter::AnyEntity, {1, 0, 0}, "drawing entity \"Underlay1:1\""},
        {typeid(QVxPelmEntityNodeSelection), Filter::AnyEntity, {1, 5, 0}, "drawing entity \"Underlay1:4\""},
        {typeid(QVxPelmEntityNodeSelection), Filter::Lines, {1, 0, 0}, "drawing entity \"Underlay1:1\""},
        {typeid(QVxPelmEntityNodeSelection), Filter::Lines, {9, 1, 0}, ""},
        {typeid(QVxPelmEntityNodeSelection), Filter::Arcs, {9, 1, 0}, "drawing entity \"Underlay1:3\""},
        {typeid(QVxPelmCurveSelection), Filter::AnyEntity, {1, 0, 0}, "drawing curve \"Underlay1:1\""},
        {typeid(QVxPelmCurveSelection), Filter::AnyEntity, {2, 0, 0}, "point of a drawing's line \"Underlay1:1\""},
        {typeid(QVxPelmCurveSelection), Filter::LinePoints, {1, 0, 0}, ""},
        {typeid(QVxPelmCurveSelection), Filter::LinePoints, {0, 0, 0}, "point of a drawing's line \"Underlay1:1\""},
        {typeid(QVxPelmPointSelection), Filter::Points, {6, 5, 0}, "drawing point \"Underlay1:5\""},
        {typeid(QVxPelmPointSelection), Filter::Points, {1, 0, 0}, ""},
        {typeid(QVxPelmComplexEntitySegmentSelection), Filter::AnyEntity, {3, 6, 0}, "drawing segment \"Underlay1:4\""},
        {typeid(QVxPelmBlockRefSelection), Filter::Blocks, {9, 5, 0}, "drawing block \"Underlay1:6\""},
        {typeid(QVxPelmBlockRefSelection), Filter::Blocks, {1, 0, 0}, ""},
        {typeid(QVxPelmLoopSelection), Filter::Loops, {1, 0, 0}, "drawing loop \"Underlay1:1\""},
        {typeid(QVxPelmLoopSelection), Filter::Loops, {9, 1, 0}, "drawing loop \"Underlay1:3\""},
        {typeid(QVxPelmLoopSelection), Filter::Loops, {9, 5, 0}, ""}, // touches no other curve
    };
    for (const auto& [type, subtypes, place, picked] : cases) {
        // Each case replaces the filter, so the order of the cases doesn't matter.
        AcceptOnly(type, subtypes);
        EXPECT_EQ(PickOne(place), picked) << type.name() << " at " << place.x << ", " << place.y;
    }
}

TEST_F(UnderlayPickTest, GivesTheGeometryOfWhatIsPicked)
{
    AcceptOnly(typeid(QVxPelmCurveSelection), Filter::AnyEntity);
    const auto geometryAt = [this](const PkGePoint3d& place) {
        return DynamicCast<QVxGeometrySelection>(PickAt(place)->GetFirst())->AllocPkGeRep();
    };
    // The first place is a little beside the middle of the line, and the result must be the exact
    // middle, 2, 0, not the place of the mouse.
    const auto middle = geometryAt({2.02, 0, 0}), arc = geometryAt({8, 2, 0});
    // The casts below are unchecked, so the types have to be certain first.
    ASSERT_TRUE(dynamic_cast<PkGePosition3d*>(middle.get()) && dynamic_cast<PkGeCircArc3d*>(arc.get()));
    EXPECT_TRUE(static_cast<PkGePosition3d&>(*middle).point3d().isEqualTo({2, 0, 0}));
    EXPECT_DOUBLE_EQ(static_cast<PkGeCircArc3d&>(*arc).radius(), 1);

    AcceptOnly(typeid(QVxPelmLoopSelection), Filter::Loops);
    const auto loop = DynamicCast<QVxPelmLoopSelection>(PickAt({1, 0, 0})->GetFirst());
    // The line along the bottom and the one going up from its end. Together they reach to 4, 3,
    // though only the first was hit.
    ASSERT_EQ(loop->GetItems().size(), 2u);
    EXPECT_TRUE(loop->BoundingBox().Max().isEqualTo({4, 3, 0}));
}

TEST_F(UnderlayPickTest, LeavesOutWhatIsNotInTheModel)
{
    // Holds the types by address, because type_info can't be copied.
    for (const auto& [type, subtypes, isAdmitted] :
         {std::tuple(&typeid(QVxPelmEntityNodeSelection), uint32_t(Filter::AnyEntity), false),
          {&typeid(QVxPelmLoopSelection), uint32_t(Filter::Loops), true}}) {
        AcceptOnly(*type, subtypes);
        const auto picked = DynamicCast<QIxPartSelectionBase>(PickAt({1, 0, 0})->GetFirst());
        ASSERT_TRUE(picked);
        // Marks the selection as rolled out only after the pick, so the filter has to judge the
        // state of the selection itself. It refuses the entity but still admits the loop.
        picked->RolledOut(true);
        EXPECT_EQ(filter.Qualify(picked), isAdmitted) << type->name();
    }
}

TEST_F(UnderlayPickTest, ACropTakesAwayWhatLiesOutside)
{
    // Cuts the first line, which runs to x = 4, at 3.5, and the second segment of the polyline,
    // which runs up to y = 7, at 6.
    underlay->Crop({-1, -1, 0}, {3.5, 6, 0});
    node->Update();
    const auto pick = [this](Filter::EFilterType filterType, const PkGePoint3d& place) {
        AcceptOnly(typeid(QVxPelmEntityNodeSelection), Filter::AnyEntity, filterType);
        return PickOne(place);
    };
    EXPECT_EQ(pick(Filter::AllItems, {3, 0, 0}), "drawing entity \"Underlay1:1\"");
    EXPECT_EQ(pick(Filter::AllItems, {3.8, 0, 0}), "") << "cut off";
    // The hit is well inside the crop, but the line as a whole has been shortened, and that is
    // what both of these types refuse.
    EXPECT_EQ(pick(Filter::UncutItems, {3, 0, 0}), "");
    EXPECT_EQ(pick(Filter::UncutInCrop, {3, 0, 0}), "");
    EXPECT_EQ(pick(Filter::UncutItems, {1, 5, 0}), "drawing entity \"Underlay1:4\"") << "only its other segment is cut";
    EXPECT_EQ(pick(Filter::UncutInCrop, {1, 5, 0}), "") << "a part of such an entity is no use";

    // Ends at 3 and so before the border at 3.5: a line that lies wholly inside passes even the
    // strictest type.
    underlay->SetEntities({{.kind = Entity::Line, .points = {{0, 0, 0}, {3, 0, 0}}}});
    node->Update();
    EXPECT_EQ(pick(Filter::UncutInCrop, {1, 0, 0}), "drawing entity \"Underlay1:1\"");
}

TEST_F(UnderlayPickTest, EllipsesAndSplinesCanBeAskedFor)
{
    const auto drawing = GetDrawing();
    const PkGeEllipArc3d arc({}, {2, 0, 0}, {0, 1, 0}, 0, 6);
    for (const auto& [item, subtype] :
         {std::pair<VOxDisplayListItem*, uint32_t>(new VOxDisplayListEllipse(arc), Filter::Ellipses),
          {new VOxDisplayListEllipArc(arc), Filter::Ellipses},
          {new VOxDisplayListSpline3d({{0, 0, 0}, {1, 1, 0}}), Filter::Splines}}) {
        // Takes over the item that the list has created with new, before anything else refers to
        // it.
        const TQuRef<VOxDisplayListItem> shown(item);
        drawing->GetDisplayList()->Add(shown);
        // Made by hand and not by a pick, so the test depends on the filter alone and not on where
        // the curve runs.
        const auto selection =
            MakeCounted<QVxPelmEntityNodeSelection>(drawing, shown, shown, VOxScenePath(), PkGePoint3d());
        // Each item is tried with all four subtypes and must pass with its own only. An elliptical
        // arc counts as an ellipse, not as an arc.
        for (const uint32_t asked : {Filter::Lines, Filter::Arcs, Filter::Ellipses, Filter::Splines}) {
            AcceptOnly(typeid(QVxPelmEntityNodeSelection), asked);
            EXPECT_EQ(filter.Qualify(selection), asked == subtype) << asked;
        }
    }
}

TEST(Underlays, TheNewestOneOfADocumentCanBeAskedFor)
{
    // Uses a bench instead of the fixture, as the function looks for the underlays of a whole
    // document.
    Bench bench;
    bench.Play({"part"});
    const ZOxSceneDoc* document = bench.GetApplication().GetActiveDocument();
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    // The older one is there only to be passed over. Both get the same name, so the name can't
    // decide.
    part->NewFeature<KYxKdrUnderlayGenerator>(L"Underlay");
    const auto second = part->NewFeature<KYxKdrUnderlayGenerator>(L"Underlay");
    TQuRef<KYxKdrUnderlayGenerator> newest;
    QVxKdrUnderlayUIUtil::GetLastKdrUnderlayGenerator(document, newest);
    EXPECT_EQ(newest, second);
    // The variable still holds the second underlay, so the call has to clear it and not just
    // return when there is no document.
    QVxKdrUnderlayUIUtil::GetLastKdrUnderlayGenerator(nullptr, newest);
    EXPECT_FALSE(newest);
}
