/*
 * Checks what the filters for faces, edges, loops, vertices and bodies accept on a row of
 * different bodies. Test() makes one filter item the only one in force and picks at each place
 * through the scene, which gives a word with one letter for each place; Expect() does so for a
 * table of sub-type words. Other tests keep a picked selection and ask the filter again after
 * visibility, history or the filter's own switches have changed.
 */
#include "JAx/Util.h"
#include "MFC/ExtensionModule.h"
#include "MFC/String.h"
#include "PartScene.h"
#include "QvSrv/Selection/ViewTypeSelection.h"
#include "Scene/Part/BodyFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/LoopFilter.h"
#include "Scene/Part/VertexFilter.h"

namespace {

// Bodies of several kinds in a row, seen from above: a box, a cylinder, a cone, a sphere and a sheet.
class PartFilter : public PartScene
{
protected:
    // The round bodies lie along x with their axis at height 0.5. With a radius of 5 mm the
    // cylinder and the sphere reach height 1, level with the box and the sheet. The cone is lower
    // in its middle, which does no harm as the picks go straight down.
    PartFilter()
    {
        AddBox({0, 0, 0}, 1, 1, 1);
        AddRound(Shape::Cylinder, {3, 0.5, 0.5}, {L"5 mm", L"1 cm"});
        AddRound(Shape::Cone, {6, 0.5, 0.5}, {L"5 mm", L"2 mm", L"1 cm"});
        AddRound(Shape::Sphere, {9.5, 0.5, 0.5}, {L"5 mm"});
        Add({.shape = Shape::Sheet, .profile = {{12, 0, 1}, {13, 0, 1}, {13, 1, 1}, {12, 1, 1}}});
        LookAlong({0, 0, -1}, {0, 1, 0});
    }

    void AddRound(Shape shape, const PkGePoint3d& origin, std::vector<std::wstring> dimensions)
    {
        Add({.shape = shape, .origin = origin, .axis = {1, 0, 0}, .dimensions = std::move(dimensions)});
    }

    // The places at which the item accepts something: an 'x' for each.
    std::string Test(const SmartPtr<ZOxFilterItem>& item, const std::vector<PkGePoint3d>& places)
    {
        // Without this, the item of the call before would go on accepting things beside the new
        // one.
        filter.Clear();
        filter.Add(item);
        std::string accepted;
        for (const PkGePoint3d& place : places)
            accepted += PickAt(place)->IsEmpty() ? '-' : 'x';
        return accepted;
    }

    // For each sub-type word what is accepted.
    template <class Filter>
    void Expect(const std::vector<PkGePoint3d>& places, const std::map<uint32_t, std::string>& expected)
    {
        for (const auto& [subtypes, accepted] : expected)
            EXPECT_EQ(Test(MakeCounted<Filter>(subtypes), places), accepted) << std::hex << subtypes;
    }
};

} // namespace

// The words are bit sets, and a single bit can decide. For faces, 0x3F takes all but the sheet,
// 0x3F + 0x180 = 0x1BF takes the sheet as well, and 0x3F + 0xC0 = 0xFF takes nothing but the
// sheet. 0x02, 0x04 and 0x10 each let one round body through.
TEST_F(PartFilter, TellsKindsOfGeometryAndOfBodiesApart)
{
    // The top of each body.
    Expect<QIxFaceFilter>({{0.5, 0.5, 1}, {3.5, 0.5, 1}, {6.5, 0.5, 1}, {9.5, 0.5, 1}, {12.5, 0.5, 1}},
                          {{0x3F, "xxxx-"},
                           {0x1BF, "xxxxx"},
                           {0x81, "x---x"},
                           {0x02, "-x---"},
                           {0x04, "--x--"},
                           {0x10, "---x-"},
                           {0x28, "-----"},
                           {0xFF, "----x"}});
    // Edges of the box, the cylinder and the sheet, away from their middles.
    const std::vector<PkGePoint3d> edges{{0.3, 0, 1}, {3, 0.7, 0.9}, {12.3, 0, 1}};
    // 0x01 takes the straight edge of the box and 0x02 the round one of the cylinder. 0x57 takes
    // all three; adding 0x08 to it gives 0x5F, which leaves only the sheet. 0x54 has neither 0x01
    // nor 0x02 and takes nothing.
    Expect<QIxEdgeFilter>(
        edges,
        {{0x07, "xx-"}, {0x01, "x--"}, {0x02, "-x-"}, {0x17, "xx-"}, {0x57, "xxx"}, {0x5F, "--x"}, {0x54, "---"}});
    Expect<QIxEdgePointFilter>(edges, {{0x0, "xx-"}, {0x2, "xx-"}, {0xA, "xxx"}, {0xB, "--x"}});
    Expect<QIxLoopFilter>(edges, {{0x07, "xx-"}, {0x17, "xxx"}, {0x1F, "--x"}, {0x16, "-x-"}});
    // Among several bodies, midpoints have to be asked for.
    Expect<QIxEdgeMidpointFilter>({{0.5, 0, 1}, {3, 0.5, 1}, {12.5, 0, 1}},
                                  {{0x0F, "---"}, {0x8F, "x--"}, {0xAF, "x-x"}, {0xBF, "--x"}, {0xAE, "---"}});
    Expect<QIxVertexFilter>({{0, 0, 1}, {12, 0, 1}}, {{0x0, "x-"}, {0x2, "x-"}, {0xA, "xx"}, {0xB, "-x"}});
}

TEST_F(PartFilter, TellsBodiesApart)
{
    const std::vector<PkGePoint3d> tops{{0.5, 0.5, 1}, {3.5, 0.5, 1}, {12.5, 0.5, 1}};
    EXPECT_EQ(Test(MakeCounted<QIxBodyFilter>(), tops), "xx-");
    EXPECT_EQ(Test(MakeCounted<QIxBodyFilter>(QIxBodyFilter::SurfaceBodies), tops), "--x");
    const auto bodies = MakeCounted<QIxBodyFilter>(QIxBodyFilter::SolidAndSurfaceBodies);
    EXPECT_EQ(Test(bodies, tops), "xxx");

    const SmartPtr<ZOxSelection> sheet = PickAt(tops[2])->GetFirst();
    // The selection leads to the node that shows the body, so hiding the node changes what the
    // kept selection refers to.
    const TQuRef<QIxBodyNode> shown = dynamic_cast<const QIxBodySelection&>(*sheet).BodyNode();
    shown->SetVisible(false);
    // Visibility doesn't count until SetQualifyVisible(true) asks for it: the hidden sheet passes
    // here and fails after that call.
    EXPECT_TRUE(bodies->Qualify(sheet));
    bodies->SetQualifyVisible(true);
    EXPECT_FALSE(bodies->Qualify(sheet));
    shown->SetVisible(true);
    EXPECT_TRUE(bodies->Qualify(sheet));

    // The sheet was added last, so rolling back to the last feature takes just the sheet out of
    // the history.
    ASSERT_TRUE(part->RollBackTo(part->GetAllFeatures().back()).IsOk());
    EXPECT_FALSE(bodies->Qualify(sheet)) << "the history doesn't have it yet";
    // Switching this check off lets the same selection pass again while the part is still rolled
    // back.
    bodies->SetQualifyTruncated(false);
    EXPECT_TRUE(bodies->Qualify(sheet));
}

TEST_F(PartFilter, AcceptsNothingWhenItIsSwitchedOffOrMeantForAnotherView)
{
    const auto faces = MakeCounted<QIxFaceFilter>();
    const std::vector<PkGePoint3d> top{{0.5, 0.5, 1}};
    EXPECT_EQ(Test(faces, top), "x");
    // Picked while the filter is still active, because the pick yields nothing once it is switched
    // off.
    const SmartPtr<ZOxSelection> picked = PickAt(top[0])->GetFirst();
    faces->SetActive(false);
    EXPECT_EQ(Test(faces, top), "-");

    const auto& face = static_cast<const QIxFaceSelection&>(*picked);
    // Takes body node, face, path and point from the picked selection, so that the two differ only
    // in being tied to a view type.
    const SmartPtr<ZOxSelection> inView = new QIxViewTypeFaceSelection(
        JAxGUID::FromName("view"), face.GetBodyNode(), face.Face(), face.GetPath(), face.ClosestPoint());
    QIxViewTypeFaceFilter& ofView = *new QIxViewTypeFaceFilter;
    // Owns the filter made above; the reference only gives access to it by its own type.
    const SmartPtr<ZOxFilterItem> keep(&ofView);
    EXPECT_TRUE(ofView.Qualify(inView));
    EXPECT_FALSE(ofView.Qualify(picked));
}

TEST_F(PartFilter, HasATextForEachKind)
{
    const HMODULE texts = AfxLoadLibrary(JAxUtil::GetLPResourceDLLPath(L"QvRes.dll"));
    // The texts come from a resource library, which is registered before the first GetString and
    // freed after the last.
    JAx::RegisterLibrary(texts, 14);
    const auto faces = MakeCounted<QIxFaceFilter>();
    CString text;
    EXPECT_TRUE(faces->GetString(text));
    EXPECT_EQ(text, L"Faces");
    // A set drops duplicates, so a size of 9 means nine different texts.
    std::set<std::wstring> kinds;
    for (size_t i = 0; i < faces->GetCount(); ++i) {
        EXPECT_TRUE(faces->GetString(int(i), text));
        kinds.insert(text);
    }
    EXPECT_EQ(kinds.size(), 9u);
    // Valid indexes are 0 to 8. A failed call leaves the string as it was, so it still holds the
    // last text read.
    EXPECT_FALSE(faces->GetString(9, text));
    EXPECT_TRUE(kinds.contains(text));
    AfxFreeLibrary(texts);
}

TEST_F(PartFilter, FindsNoSurfaceWhileTheseAreHidden)
{
    const std::vector<PkGePoint3d> boxAndSheet{{0.5, 0.5, 1}, {12.5, 0.5, 1}};
    // 0x1BF accepts both box and sheet, so the missing sheet is due to the hidden kind. The node
    // has to be updated after each change before picks notice it.
    part->SetHiddenKinds(KYX_CONSTRUCTION_SURFACES);
    node->Update();
    Expect<QIxFaceFilter>(boxAndSheet, {{0x1BF, "x-"}});
    part->SetHiddenKinds(0);
    node->Update();
    Expect<QIxFaceFilter>(boxAndSheet, {{0x1BF, "xx"}});
}
