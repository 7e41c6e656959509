// Steps of a history and components that the user arranges in the browser, and the folders that hold them.
#include "ky/Browser/BrowserOrder.h"
#include "Vy-Qoj/Geometry.h"
#include "Windows/Text/Format.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Part/Part.h"
#include "ky/Part/Pattern.h"
#include "ky/Part/SolidFeature.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "ky/WorkFeature/WorkMethod.h"
#include "ky/WorkFeature/WorkReference.h"

namespace {
using Place = KYxBrowserPlace;
using Nodes = std::vector<TQuRef<KYxNode>>;

// Writes the tree on one line by calling itself for what a folder holds, so that one comparison
// checks both order and nesting: "outer(a c) b" is a folder with two steps and a step behind it.
// An empty folder ends in "()".
std::wstring NamesOf(const Nodes& nodes)
{
    std::wstring names;
    for (const TQuRef<KYxNode>& node : nodes) {
        names += (names.empty() ? L"" : L" ") + node->GetName();
        if (const auto folder = TQuRefCast<KYxBrowserCollector>(node))
            names += L"(" + NamesOf(folder->GetChildren()) + L")";
    }
    return names;
}

class BrowserOrder : public testing::Test
{
protected:
    using Operation = KYxSolidFeature::EOperation;

    // The first box has to be a new body, since the other operations take the part's first body as
    // their target.
    TQuRef<KYxFeature> AddBox(const wchar_t* name, const PkGePoint3d& corner, const std::vector<std::wstring>& sizes,
                              Operation operation = Operation::NewBody)
    {
        TQuRef<KYxSolidFeature> feature;
        EXPECT_TRUE(
            KYxSolidFeature::Create(part,
                                    {.origin = corner,
                                     .dimensions = sizes,
                                     .operation = operation,
                                     .target = operation == Operation::NewBody ? nullptr : part->GetBodies().at(0)},
                                    &feature)
                .IsOk());
        feature->Rename(name);
        return feature;
    }
    // The reference makes the new plane depend on another feature, and a move must not break that
    // order.
    TQuRef<KYxFeature> AddPlane(const wchar_t* name, const KYxWorkReference& from)
    {
        TQuRef<KYxGeometry3> plane;
        EXPECT_TRUE(KYxGeometry3::Create(
                        part, {.method = KYxWorkMethod::PlaneOffset, .references = {from}, .value = L"1 cm"}, &plane)
                        .IsOk());
        plane->Rename(name);
        return plane;
    }
    // Rounded to six decimals, so that the tests can compare volumes with EXPECT_EQ in spite of
    // floating-point noise.
    double Volume() const
    {
        return std::round(vyx::get_mass_properties(part->GetBodies().at(0)->GetGeometry()).volume * 1e6) / 1e6;
    }
    // The order of computation, without nesting: a folder appears as a step of its own, ahead of
    // what it holds.
    std::wstring History() const
    {
        const std::vector<TQuRef<KYxFeature>> features = part->GetAllFeatures();
        std::wstring names;
        for (const TQuRef<KYxFeature>& feature : features)
            names += (names.empty() ? L"" : L" ") + feature->GetName();
        return names;
    }

    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
};
} // namespace

TEST_F(BrowserOrder, StepsThatMoveAreComputedInTheirNewPlaces)
{
    const TQuRef<KYxFeature> plate = AddBox(L"plate", {0, 0, 0}, {L"12 cm", L"3 cm", L"2 cm"});
    const TQuRef<KYxFeature> boss = AddBox(L"boss", {1, 1, 2}, {L"1 cm", L"1 cm", L"1 cm"}, Operation::Join);
    const TQuRef<KYxFeature> slot = AddBox(L"slot", {1, 1, 1}, {L"1 cm", L"1 cm", L"3 cm"}, Operation::Cut);
    // The slot reaches from z = 1 to 4. It removes 1 cm³ of the plate and the whole boss, which
    // stands on z = 2 to 3.
    ASSERT_EQ(Volume(), 72 - 1) << "the slot takes the boss away";

    ASSERT_TRUE(KYxBrowserOrder::Move({slot}, {boss, Place::Before}).IsOk());
    EXPECT_EQ(History(), L"plate slot boss");
    // The slot now cuts before the boss exists, so the boss is added whole.
    EXPECT_EQ(Volume(), 72 - 1 + 1);
    // Parameters are numbered as the boxes were created, three to a box, and keep their names when
    // steps move: d0 to d2 belong to the plate, d3 to d5 to the boss. So d5 is the height of the
    // boss.
    const auto height = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(L"d5"));
    ASSERT_TRUE(height->SetEquation(L"2 cm").IsOk() && part->Update().IsOk());
    EXPECT_EQ(Volume(), 72 - 1 + 2) << "they still follow their dimensions";
    // The plate becomes 12 × 4 × 2 = 96.
    const auto width = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(L"d1"));
    ASSERT_TRUE(width->SetEquation(L"4 cm").IsOk() && part->Update().IsOk());
    EXPECT_EQ(Volume(), 96 - 1 + 2);

    TQuRef<KYxPattern> pattern;
    ASSERT_TRUE(KYxPattern::Create(part, {.features = {boss}, .count = L"2", .distance = L"4 cm"}, &pattern).IsOk());
    // These moves run one after another on the same part, so a refused one must leave the history
    // as it was for the next.
    const struct
    {
        TQuRef<KYxNode> moved;
        Place place;
    } refused[] = {
        {slot, {plate, Place::Before}},   // there is no body yet
        {plate, {slot, Place::Behind}},   //
        {pattern, {boss, Place::Before}}, // which it repeats
        {boss, {pattern, Place::Behind}}, //
        {boss, {boss, Place::Behind}},    // itself
        {boss, {slot, Place::Inside}},    // that is no folder
        {part->GetOriginFeatures().front(), {slot, Place::Behind}},
    };
    for (const auto& [moved, place] : refused)
        EXPECT_TRUE(KYxBrowserOrder::Move({moved}, place).IsError()) << ToUtf8(moved->GetName());
    EXPECT_TRUE(KYxBrowserOrder::Move({pattern}, {slot, Place::Behind}).IsError()) << "it would pass the boss";
    EXPECT_TRUE(KYxBrowserOrder::Move({slot}, {pattern, Place::Behind}).IsOk());
    EXPECT_EQ(History(), L"plate boss Pattern1 slot");
    // Two bosses of 2 cm³ make 96 + 4. The slot, last again, takes 1 from the plate and 2 from the
    // boss above it, which leaves 97.
    EXPECT_EQ(Volume(), 96 - 1 + 2) << "of the two bosses the slot takes one, above one";
}

TEST_F(BrowserOrder, FoldersHoldWhatStandsTogether)
{
    const TQuRef<KYxFeature> a = AddPlane(L"a", {part->GetOriginFeatures()[0]});
    const TQuRef<KYxFeature> b = AddPlane(L"b", {part->GetOriginFeatures()[1]});
    const TQuRef<KYxFeature> c = AddPlane(L"c", {a});
    const TQuRef<KYxFeature> d = AddPlane(L"d", {b});
    TQuRef<KYxUserBrowserFolder> outer, inner;
    // The plane c may pass b because it needs only a. The folder stands where the first of its
    // steps stood.
    ASSERT_TRUE(KYxBrowserOrder::GatherInFolder({a, c}, L"outer", outer).IsOk());
    // Lists the level on which b stands at the moment of the call, so it shows the top level only
    // while b is in no folder.
    const auto top = [&] { return NamesOf(KYxBrowserOrder::GetSiblings(*b)); };
    EXPECT_EQ(top(), L"outer(a c) b d");
    EXPECT_EQ(History(), L"outer a c b d");

    // A place beside a step that is in a folder lies in that folder too, so inner becomes a child
    // of outer.
    ASSERT_TRUE(KYxBrowserOrder::NewFolder(part, {c, Place::Before}, L"inner", inner).IsOk());
    ASSERT_TRUE(KYxBrowserOrder::Move({d}, {inner, Place::Inside}).IsError()) << "it would pass b, which it needs";
    // Together they keep their own order, so b still comes before d.
    ASSERT_TRUE(KYxBrowserOrder::Move({b, d}, {inner, Place::Inside}).IsOk());
    EXPECT_EQ(NamesOf(KYxBrowserOrder::GetSiblings(*outer)), L"outer(a inner(b d) c)");
    EXPECT_EQ(History(), L"outer a inner b d c");
    // A folder can't go into one that it holds itself.
    EXPECT_TRUE(KYxBrowserOrder::Move({outer}, {inner, Place::Inside}).IsError());
    EXPECT_TRUE(KYxBrowserOrder::Move({inner}, {outer, Place::Before}).IsOk()) << "with what is in it";
    EXPECT_EQ(History(), L"inner b d outer a c");

    // The marker now divides the history between d and c. A step that is moved across it changes
    // its truncation with its place, in either direction.
    ASSERT_TRUE(part->MoveEndTo(outer).IsOk());
    EXPECT_TRUE(KYxBrowserOrder::Move({d}, {c, Place::Behind}).IsOk());
    EXPECT_TRUE(d->IsTruncated()) << "it went behind the end marker";
    EXPECT_TRUE(KYxBrowserOrder::Move({a}, {b, Place::Before}).IsOk());
    EXPECT_FALSE(a->IsTruncated());
    // By now inner holds a and b, and outer holds c and d. Deleting a folder leaves its steps in
    // its place and in their order.
    KYxBrowserOrder::DeleteFolder(outer);
    KYxBrowserOrder::DeleteFolder(inner);
    EXPECT_EQ(top(), L"a b c d");
}

TEST_F(BrowserOrder, AnAssemblyIsArrangedFreely)
{
    TQuDatabase file;
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Create(file);
    const auto add = [&](const wchar_t* name) { return assembly->NewInstance(name, name); };
    const TQuRef<KYxComponentInstance> a = add(L"a"), b = add(L"b"), c = add(L"c");
    const auto top = [&] { return NamesOf(KYxBrowserOrder::GetSiblings(*b)); };
    // Components don't build on each other as the steps of a part do, so c may pass both others.
    ASSERT_TRUE(KYxBrowserOrder::Move({c}, {a, Place::Before}).IsOk());
    EXPECT_EQ(top(), L"c a b");
    TQuRef<KYxUserBrowserFolder> folder;
    // Without a name the folder gets a numbered one, Folder1.
    ASSERT_TRUE(KYxBrowserOrder::GatherInFolder({a}, {}, folder).IsOk());
    add(L"d");
    EXPECT_EQ(top(), L"c Folder1(a) b d") << "what is new comes last";
    // A folder outlives the last component in it and stays in its place, empty.
    ASSERT_TRUE(assembly->Delete(a).IsOk());
    EXPECT_EQ(top(), L"c Folder1() b d");
    KYxBrowserOrder::DeleteFolder(folder);
    EXPECT_EQ(top(), L"c b d");
}
