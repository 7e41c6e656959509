// Copies have all that their originals have, also members that are younger than this test.
#include "QvSrv/Document/DesignViewRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Parameters/ParameterCopies.h"
#include "ky/Sketch/SketchCopy.h"
#include "ky/Sketch/SketchPattern.h"
#include "ky/Template/TemplateFeature.h"
#include "ky/WorkFeature/Plane.h"
#include "tqu/Members.h"

#include <gtest/gtest.h>

namespace {

using Names = std::set<std::string>;

// Compares objects by the written texts of their members, so no member has to be listed to be
// covered. Those that can't agree are named in a set instead, and about them the comparison says
// nothing.
class WholeCopy : public testing::Test
{
protected:
    // Gives each number, text and truth another value, except what is named.
    static void ChangeAll(TQuIDed& object, const Names& but)
    {
        const TQuSegment& segment = *object.GetSegment();
        // The texts are written once before the loop, so changing a member doesn't disturb the
        // list being walked.
        for (const auto& [name, text] : TQu::WriteMembers(object, segment)) {
            if (but.contains(name))
                continue;
            // A quoted text becomes other, a 1 becomes 0, and a number such as 0 or 3.5 becomes 1.
            // Written numbers end with a space, which the comparison relies on.
            const bool isText = text.starts_with('"');
            // If the new text can't be read, the member gets its own text back, in case the
            // attempt has changed part of it.
            if (!TQu::ReadMembers(object, {{name, isText ? "\"other\" " : text == "1 " ? "0 " : "1 "}}, segment))
                TQu::ReadMembers(object, {{name, text}}, segment); // a record or a list
        }
    }
    static void ExpectSame(const TQuIDed& copy, const TQuIDed& original, const Names& but)
    {
        const TQuMemberTexts texts = TQu::WriteMembers(copy, *copy.GetSegment());
        // Names in the set are skipped before the lookup, so the copy may lack them. For another
        // missing name, at throws and the test fails.
        for (const auto& [name, text] : TQu::WriteMembers(original, *original.GetSegment()))
            EXPECT_TRUE(but.contains(name) || texts.at(name) == text)
                << name << ": " << texts.at(name) << "instead of " << text;
    }

    TQuRef<KYxPlanarSketch> NewSketch(const TQuRef<KYxPart>& in) const
    {
        TQuRef<KYxPlanarSketch> sketch;
        EXPECT_TRUE(KYxPlanarSketch::Create(in, {.node = in->GetOriginFeatures()[2]}, &sketch).IsOk());
        return sketch;
    }

    // Two documents, so that copies can be made beside the original as well as in another
    // database.
    ZOxSceneDoc document{1, L"Part"}, other{1, L"Other"};
    TQuRef<KYxPart> part = KYxPart::Create(document.GetTQuDb()), otherPart = KYxPart::Create(other.GetTQuDb());
};

// These tie a node to its place in its own document, so a copy may differ in them.
const Names kOfNodes{"fragment", "name", "dependencies", "dependents", "modelState"};

// Takes the first set by value, so the shared kOfNodes stays as it is.
Names With(Names names, const Names& more)
{
    names.insert(more.begin(), more.end());
    return names;
}

TEST_F(WholeCopy, OfWhatIsDrawn)
{
    const TQuRef<KYxPlanarSketch> sketch = NewSketch(part);
    const TQuRef<KYxLine2> line = sketch->NewLine(sketch->NewPoint({0, 0}), sketch->NewPoint({3, 0}));
    TQuRef<KYxDimensionConstraint2> width;
    ASSERT_TRUE(sketch->NewDimension(KYxConstraint2Type::Distance, {line}, {.text = L"30 mm"}, &width).IsOk());
    const TQuRef<KYxString> text = KYxString::Create(*sketch, KYxString::AtPoint, L"A", {1, 1}, 0.5);
    // One set serves for changing and for comparing: what is named here keeps its value and isn't
    // checked.
    const Names ofParameters = With(kOfNodes, {"byUser", "linked", "broken", "ofStyle", "unit", "equation", "value",
                                               "keepsValue", "internal"}),
                ofTexts = With(kOfNodes, {"states", "value", "currentValue"});
    ChangeAll(*width->GetParameter(), ofParameters);
    ChangeAll(*text, ofTexts);
    // ChangeAll was given the dimension's parameter and the text but not the line, so the line's
    // flag is set by hand.
    line->SetGeomFlag(KYxGeometry2::Construction, true);

    for (const TQuRef<KYxPart>& into : {part, otherPart}) {
        const TQuRef<KYxPlanarSketch> target = NewSketch(into);
        kyx::SketchCopy copy(sketch);
        ASSERT_TRUE(copy.Draw(*target, {1, 0}).IsOk());
        // Constraints of other kinds give a null cast and are passed over.
        for (const TQuRef<KYxConstraint2>& each : target->GetConstraints())
            if (const auto dimension = TQuRefCast<KYxDimensionConstraint2>(each))
                ExpectSame(*dimension->GetParameter(), *width->GetParameter(), ofParameters);
        ExpectSame(*KYxSketchUtil::GetText(*target).at(0), *text, ofTexts);
        EXPECT_TRUE(copy.GetCopies().at(line)->IsGeomFlagOn(KYxGeometry2::Construction));
    }
    ASSERT_TRUE(bool(KYx2dSketchPattern::Create(*sketch, {line}, {0, 1}, 2)));
    // The pattern adds its geometry at the end, so the last one is a copy of the line and must
    // have its flag.
    EXPECT_TRUE(TQuRefCast<KYxGeometry2>(sketch->GetGeometries().back())->IsGeomFlagOn(KYxGeometry2::Construction));
}

TEST_F(WholeCopy, OfAStoredPlane)
{
    TQuRef<KYxGeometry3> plane;
    const KYxWorkReference ground{.node = part->GetOriginFeatures()[2]};
    ASSERT_TRUE(KYxGeometry3::Create(part, {KYxWorkMethod::PlaneOffset, {ground}, L"10 mm"}, &plane).IsOk());
    const Names own = With(kOfNodes, {"states", "place", "isTruncated", "method", "references", "solution", "parameter",
                                      "isHealthy", "sketch", "flags", "origin", "normal"});
    ChangeAll(*plane, own);
    ASSERT_TRUE(KYxTemplateFeature::Store({.features = {plane}}, otherPart, nullptr).IsOk());
    // The stored plane is the template's single feature, so it is found at index 0.
    const TQuRef<KYxFeature> copy = KYxTemplateFeature::Of(other.GetTQuDb())->GetFeatures().at(0);
    ExpectSame(*copy, *plane, own);
    // The normal was left out of the texts, so it is compared as geometry instead.
    EXPECT_EQ(TQuRefCast<KYxPlane>(copy)->GetPlane().normal(), TQuRefCast<KYxPlane>(plane)->GetPlane().normal());
}

TEST_F(WholeCopy, OfADesignView)
{
    const TQuRef<ZOxDesignView> view = ZOxDesignView::New(document, L"First");
    ZOxDesignView::Activate(document, view);
    const Names own{"name", "isActive", "isLocked"};
    ChangeAll(*view, own);
    QVxCopyDesignViewRequest copy(L"First", L"Copy");
    ASSERT_TRUE(document.ProcessChangeRequest(copy).IsOk());
    ExpectSame(*ZOxDesignView::Find(document, L"Copy"), *view, own);
    QVxNewDesignViewRequest fresh(L"New");
    ASSERT_TRUE(document.ProcessChangeRequest(fresh).IsOk());
    // A new view isn't filled with defaults: it too must agree with First, except for the camera.
    ExpectSame(*ZOxDesignView::Find(document, L"New"), *view, With(own, {"camera"}));
}

} // namespace
