/*
 * Builds small solids from boxes, cylinders, spheres and holes and checks their volumes, faces and
 * saved files after parameters change. Document holds a database with one part; MakeBracket fills
 * it with three features whose nine parameters are named d0 to d8 in the order of the definitions,
 * and the tests address them by these names. After a new equation a test calls the part's Update
 * before it looks at the geometry. Transact puts a change into a transaction where a test needs
 * rollback or undo. Lengths come out in centimetres, volumes in cubic centimetres.
 */
#include "ky/Part/Part.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "WyKernel/SimpleParameters.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/Part/SolidFeature.h"
#include "tqu/TxnMgr.h"

#include <filesystem>
#include <fstream>
#include <numbers>
#include <regex>

namespace {

using Shape = KYxSolidFeature::EShape;
using Operation = KYxSolidFeature::EOperation;

// The database stands before the part because the part is created in it. Members are destroyed in
// reverse order, so the reference to the part goes before its database does.
struct Document
{
    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);

    // Starts no transaction itself: a test that wants a refused definition taken back calls this
    // inside Transact.
    JAxResult Add(const KYxSolidFeature::Definition& definition) const
    {
        return KYxSolidFeature::Create(part, definition);
    }
    // An unknown name gives a null reference, which one test uses to see that no d9 was left
    // behind. Callers that use the result at once need a name that exists.
    TQuRef<KYxReal> Parameter(const wchar_t* name) const
    {
        return TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(name));
    }
    // Adds up the bodies one by one: an empty part gives 0, and space shared by two bodies would
    // count twice.
    double Volume() const
    {
        double sum = 0;
        for (const VYxBODY& body : part->GetSolidModelerBodies())
            sum += vyx::get_mass_properties(body).volume;
        return sum;
    }
};

// As a change request works: an error takes back everything.
template <class Change> JAxResult Transact(TQuDatabase& database, const Change& change)
{
    uint32_t id = 0;
    // StartTxn fills in id, by which the commit or the abort below finds this transaction. The
    // checks here cover the transaction calls only; the outcome of the change goes back to the
    // caller, since some tests want an error.
    EXPECT_TRUE(TQuTxnMgr::StartTxn(&database, L"change", id).IsOk());
    const JAxResult result = change();
    EXPECT_TRUE((result.IsOk() ? TQuTxnMgr::CommitTxn(id) : TQuTxnMgr::AbortTxns(id)).IsOk());
    return result;
}

// A box of 4 × 3 × 2 cm with a hole down to half its height, and a boss that is as high as the box.
void MakeBracket(const Document& document)
{
    // Has to be the first feature: it takes the names d0, d1 and d2, and the equations below refer
    // to d2, the height. The 20 without a unit is read as millimetres, so the box is 2 cm high.
    ASSERT_TRUE(document.Add({.shape = Shape::Box, .dimensions = {L"4 cm", L"3 cm", L"20"}}).IsOk());
    const TQuRef<KYxBody> body = document.part->GetBodies().at(0);
    // The cut takes d3 to d5, with d5 = d2 / 2 = 1 cm, so it removes 1 × 1 × 1 = 1 cm³.
    ASSERT_TRUE(document
                    .Add({.shape = Shape::Box,
                          .origin = {1, 1, 0},
                          .dimensions = {L"1 cm", L"1 cm", L"d2 / 2"},
                          .operation = Operation::Cut,
                          .target = body})
                    .IsOk());
    // The boss takes d6 to d8 and starts at x = 4, where the box ends. The two touch without
    // overlapping, so the join adds the full 1 × 3 × 2 = 6 cm³.
    ASSERT_TRUE(document
                    .Add({.shape = Shape::Box,
                          .origin = {4, 0, 0},
                          .dimensions = {L"1 cm", L"3 cm", L"d2"},
                          .operation = Operation::Join,
                          .target = body})
                    .IsOk());
}

// Counts what is computed: such as a work plane that follows what lies before it.
class Follower : public KYxFeature
{
    TQU_META(Follower)

public:
    void Follow(const TQuRef<KYxNode>& node) { SetDependencies({node}); }
    JAxResult Compute() override
    {
        // Makes no geometry, so the count is the only trace of a computation.
        ++count;
        return {};
    }

    int count = 0;
};
TQU_META_IMPL(Follower, KYxFeature)

} // namespace

TEST(Part, RecomputesWhatAChangedParameterDrives)
{
    Document document;
    MakeBracket(document);
    EXPECT_NEAR(document.Volume(), 24 - 1 + 6, 1e-9);
    const VYxBODY before = document.part->GetSolidModelerBodies().at(0);
    // The name is made of the id of the feature and the side, without any position, so the same
    // name can be looked up again in the recomputed body.
    const VYxENTITY top = vyx::find_entity(
        {&before, 1}, {"F" + std::to_string(document.part->GetAllFeatures()[0]->GetNodeId()) + ".top"});
    ASSERT_TRUE(top);

    ASSERT_TRUE(document.Parameter(L"d2")->SetEquation(L"5 cm").IsOk());
    ASSERT_TRUE(document.part->Update().IsOk());
    // With d2 = 5 cm the box has 4 × 3 × 5 = 60, the cut is 2.5 deep and the boss has 1 × 3 × 5 =
    // 15. One equation has to reach three features to give 72.5.
    EXPECT_NEAR(document.Volume(), 60 - 2.5 + 15, 1e-9);
    const VYxBODY after = document.part->GetSolidModelerBodies().at(0);
    const VYxFACE raised(vyx::find_entity({&after, 1}, top.GetId()));
    // The two are equal although the plane has moved from z = 2 to z = 5, so equality goes by the
    // identity of the face and not by its place. The height below shows that the face is really
    // the new one.
    EXPECT_EQ(raised, top);
    EXPECT_NEAR(vyx::plane_point(raised).z, 5, 1e-9);
}

TEST(Part, ComputesOnlyFromTheFirstChangedFeatureOn)
{
    Document document;
    MakeBracket(document);
    // Stands apart from the bracket and becomes features[3], which comes after the cut in the list
    // but does not build on it.
    ASSERT_TRUE(document.Add({.shape = Shape::Sphere, .origin = {9, 9, 9}, .dimensions = {L"1 cm"}}).IsOk());
    const auto features = document.part->GetAllFeatures();
    const auto ofBox = document.part->NewFeature<Follower>(L"Follower");
    const auto ofSphere = document.part->NewFeature<Follower>(L"Follower");
    // ofBox depends on features[1], the box that cuts, and ofSphere on features[3]. Only the first
    // of these is touched by the change below.
    ofBox->Follow(features[1]);
    ofSphere->Follow(features[3]);
    ASSERT_TRUE(document.part->Update().IsOk());
    // The Update above belongs to the setup. Without this reset its computations would mix with
    // those that the test counts.
    ofBox->count = ofSphere->count = 0;

    std::vector<VYxBODY> results;
    for (const auto& feature : features)
        results.push_back(feature->GetResult());
    const TQuRef<KYxReal> depth = document.Parameter(L"d5"); // of the cut
    ASSERT_TRUE(depth->SetEquation(L"3 mm").IsOk());
    ASSERT_TRUE(document.part->Update().IsOk());
    // The plate before the cut keeps its very body, the cut and the boss built on it get new ones,
    // and the sphere keeps its own. Being later in the list is not enough to be computed again.
    EXPECT_EQ(features[0]->GetResult(), results[0]);
    EXPECT_NE(features[1]->GetResult(), results[1]);
    EXPECT_NE(features[2]->GetResult(), results[2]);
    EXPECT_EQ(features[3]->GetResult(), results[3]);
    EXPECT_EQ(ofBox->count, 1);
    EXPECT_EQ(ofSphere->count, 0);
    EXPECT_EQ(features[2]->GetPrevious(), features[1]);
}

TEST(Part, AFailedChangeLeavesTheModelAsItWas)
{
    Document document;
    MakeBracket(document);
    const VYxBODY before = document.part->GetSolidModelerBodies().at(0);
    // The count of objects catches what the body can't show, such as a feature or a parameter that
    // stays in the database after the rollback.
    const size_t objects = document.database.MainSegment().GetObjectCount();
    const auto refused = [&](const auto& change) {
        EXPECT_TRUE(Transact(document.database, change).IsError());
        EXPECT_EQ(document.part->GetSolidModelerBodies().at(0), before);
        EXPECT_EQ(document.database.MainSegment().GetObjectCount(), objects);
        // The equation was entered as 20 and reads back with its unit. The bracket ends at d8, so
        // d9 would be the first parameter of a refused feature.
        EXPECT_EQ(document.Parameter(L"d2")->GetEquation(), L"20 mm");
        EXPECT_FALSE(document.Parameter(L"d9"));
        EXPECT_TRUE(document.part->Update().IsOk());
    };
    // In turn: a height of zero, a box with two of its three lengths, an angle where a length
    // belongs, a shape outside the enumeration, and a cut without a target.
    refused([&] { return document.Add({.shape = Shape::Box, .dimensions = {L"4 cm", L"3 cm", L"0"}}); });
    refused([&] { return document.Add({.shape = Shape::Box, .dimensions = {L"4 cm", L"3 cm"}}); });
    refused([&] { return document.Add({.shape = Shape::Sphere, .dimensions = {L"30 deg"}}); });
    refused([&] { return document.Add({.shape = Shape(77), .dimensions = {L"30"}}); });
    refused([&] { return document.Add({.shape = Shape::Sphere, .dimensions = {L"5"}, .operation = Operation::Cut}); });
    // The bracket reaches only 5 cm along x, so a sphere of this size around the origin swallows
    // it and the cut would leave no body.
    refused([&] {
        return document.Add({.shape = Shape::Sphere,
                             .dimensions = {L"1 m"},
                             .operation = Operation::Cut,
                             .target = document.part->GetBodies()[0]});
    });
    refused([&] {
        // The zero may be refused as an equation or later as geometry; both count as the failed
        // change, and Update must not run after the first.
        const JAxResult error = document.Parameter(L"d2")->SetEquation(L"0 mm");
        return error.IsError() ? error : document.part->Update();
    });
}

// They are computed together, but each has left a body of its own, and says itself what can't be made.
TEST(Part, HolesFollowAChangedPlateOneByOne)
{
    Document document;
    ASSERT_TRUE(document.Add({.shape = Shape::Box, .dimensions = {L"20 cm", L"3 cm", L"2 cm"}}).IsOk());
    const TQuRef<KYxBody> body = document.part->GetBodies().at(0);
    // The volume of one hole: the 5 mm are a radius, so π × 0.5² × 2 ≈ 1.571 cm³.
    constexpr double kHole = std::numbers::pi * 0.25 * 2;
    // Each hole adds two parameters, radius and height, after d0 to d2 of the plate. The third
    // hole, at x = 4.5, therefore owns d7 and d8 and is steps[3], as steps[0] is the plate.
    for (const double x : {1., 3., 4.5, 6., 9., 18.})
        ASSERT_TRUE(document
                        .Add({.shape = Shape::Cylinder,
                              .origin = {x, 1.5, 0},
                              .dimensions = {L"5 mm", L"2 cm"},
                              .operation = Operation::Cut,
                              .target = body})
                        .IsOk());
    const auto steps = document.part->GetAllFeatures();
    const auto volumeAfter = [&](size_t step) { return vyx::get_mass_properties(steps[step]->GetResult()).volume; };
    const auto change = [&](const wchar_t* name, const wchar_t* text) {
        const JAxResult error = document.Parameter(name)->SetEquation(text);
        return error.IsError() ? error : document.part->Update();
    };
    // The plate now ends at x = 15, so the hole at 18 cuts nothing. That is no error: Update
    // succeeds, and the feature only reports a lost source.
    ASSERT_TRUE(change(L"d0", L"15 cm").IsOk());
    EXPECT_NEAR(document.Volume(), 90 - 5 * kHole, 1e-6);
    // Asks in mixed order, so that no result can lean on the one asked for before. Step 3 has
    // three holes, 90 - 3 × 1.571 ≈ 85.29, and step 6 still has five because its own hole misses
    // the plate.
    for (const size_t step : {3, 1, 5, 0, 6})
        EXPECT_NEAR(volumeAfter(step), 90 - double(std::min<size_t>(step, 5)) * kHole, 1e-6) << step;
    EXPECT_TRUE(TQuRefCast<KYxBodyFeature>(steps[6])->HasLostSource()) << "beside the plate now";
    EXPECT_FALSE(TQuRefCast<KYxBodyFeature>(steps[5])->HasLostSource());

    // With a radius of 1.4 the third hole spans x = 3.1 to 5.9 and cuts into the holes at 3 and 6,
    // which span 2.5 to 3.5 and 5.5 to 6.5. The two steps before it must not notice.
    ASSERT_TRUE(change(L"d7", L"14 mm").IsOk()); // the third one reaches its neighbours
    EXPECT_NEAR(volumeAfter(2), 90 - 2 * kHole, 1e-6);
    const double third = document.Volume();
    EXPECT_LT(third, 90 - 5 * kHole);
    // A radius of 30 cm takes the whole plate away. The message has to name steps[3], where the
    // material runs out, and the rollback has to bring back the volume with the 14 mm hole.
    const JAxResult refused = Transact(document.database, [&] { return change(L"d7", L"30 cm"); });
    EXPECT_TRUE(refused.IsError());
    EXPECT_NE(refused.GetString().find(steps[3]->GetName()), std::wstring::npos) << "not the last one";
    EXPECT_NEAR(document.Volume(), third, 1e-9);
}

TEST(Part, UndoAndRedoBringBackTheGeometryWithoutComputing)
{
    Document document;
    // MakeBracket returns nothing, so an empty result, which counts as success, makes Transact
    // commit. The whole bracket becomes a single step to undo.
    Transact(document.database, [&] {
        MakeBracket(document);
        return JAxResult();
    });
    const VYxBODY low = document.part->GetSolidModelerBodies().at(0);
    Transact(document.database, [&] {
        EXPECT_TRUE(document.Parameter(L"d2")->SetEquation(L"5 cm").IsOk());
        return document.part->Update();
    });
    const VYxBODY high = document.part->GetSolidModelerBodies().at(0);
    EXPECT_NE(low, high);
    // The first undo takes back the new height, the second the bracket with its features and
    // parameters. The bodies are compared with those kept from before, without any call of Update
    // in between.
    ASSERT_TRUE(TQuTxnMgr::UndoTxn().IsOk());
    EXPECT_EQ(document.part->GetSolidModelerBodies().at(0), low);
    ASSERT_TRUE(TQuTxnMgr::UndoTxn().IsOk());
    EXPECT_TRUE(document.part->GetSolidModelerBodies().empty());
    EXPECT_TRUE(document.part->GetAllFeatures().empty());
    EXPECT_TRUE(KYxParamUtil::GetAllParameters(document.part->GetFragment()).empty());
    ASSERT_TRUE(TQuTxnMgr::RedoTxn().IsOk());
    ASSERT_TRUE(TQuTxnMgr::RedoTxn().IsOk());
    EXPECT_EQ(document.part->GetSolidModelerBodies().at(0), high);
}

TEST(Part, IsTheSameAfterSavingAndOpening)
{
    const std::string path = testing::TempDir() + "bracket";
    Document document;
    MakeBracket(document);
    ASSERT_TRUE(document.database.Save(path).IsOk());

    TQuDatabase opened;
    ASSERT_TRUE(opened.Load(path).IsOk());
    // The file goes right after loading, so everything below works from the opened database alone.
    std::filesystem::remove(path);
    const TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(opened));
    ASSERT_TRUE(part);
    ASSERT_EQ(part->GetSolidModelerBodies().size(), 1);
    const VYxBODY body = part->GetSolidModelerBodies()[0];
    // Looks up the faces by the names they had before saving: both the names and the extents must
    // survive, or references to faces would break on opening.
    for (const VYxFACE& face : vyx::get_all_faces(document.part->GetSolidModelerBodies()[0])) {
        const VYxENTITY again = vyx::find_entity({&body, 1}, face.GetId());
        EXPECT_EQ(again.GetId(), face.GetId());
        EXPECT_EQ(vyx::get_entity_box(again), vyx::get_entity_box(face));
    }
    EXPECT_NEAR(vyx::get_mass_properties(body).volume, document.Volume(), 1e-9);

    const auto height = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(L"d2"));
    // Shows that the opened part can still be changed and is not just a stored shape. Box and boss
    // both follow d2, so the highest point is at 1 in = 2.54 cm.
    ASSERT_TRUE(height->SetEquation(L"1 in").IsOk());
    EXPECT_TRUE(part->Update().IsOk());
    EXPECT_NEAR(vyx::get_entity_box(part->GetSolidModelerBodies()[0]).Max().z, 2.54, 1e-9);
}

// Nothing computes here that could hide what the file holds: the saved results are those of a part with another height.
TEST(Part, OpensWithItsSavedResultsUnlessTheyAreDamaged)
{
    const std::string path = testing::TempDir() + "results";
    Document document;
    MakeBracket(document);
    ASSERT_TRUE(document.database.Save(path).IsOk());
    const auto read = [&] {
        std::ifstream file(path, std::ios::binary);
        return std::string{std::istreambuf_iterator<char>(file), {}};
    };
    const auto volumeWith = [&](std::string text, const std::string& from, const std::string& to) {
        // Replaces the first occurrence only. If nothing is found, the check reports it and
        // replace then throws, so a changed file format can't pass unnoticed.
        const size_t place = text.find(from);
        EXPECT_NE(place, std::string::npos) << from;
        // The stream is a temporary that closes at the end of this statement, so the file is
        // complete before Load reads it.
        std::ofstream(path, std::ios::binary) << text.replace(place, from.size(), to);
        TQuDatabase opened;
        EXPECT_TRUE(opened.Load(path).IsOk());
        std::filesystem::remove(path);
        return vyx::get_mass_properties(TQuRefCast<KYxPart>(KYxComponent::Of(opened))->GetSolidModelerBodies().at(0))
            .volume;
    };
    // Changes the stored height from 2 to 5 but leaves the stored bodies alone. The volume then
    // tells which path was taken: 29 from the saved results, 60 - 1 + 6 = 65 if computed. Cut and
    // boss keep their stored values of 1 and 2, as no equation is evaluated anew.
    const std::string text = read(), other = std::string(text).replace(text.find(" value 2 "), 9, " value 5 ");
    EXPECT_NEAR(volumeWith(other, "tqu", "tqu"), 29, 1e-9) << "as saved";
    // Finds the character after the first quote behind the results keyword, which stands for the
    // version. The text before it goes into the search as well, so that the replacement hits this
    // very place.
    const size_t results = other.find("results "), version = other.find('"', results) + 1;
    const std::string before = other.substr(results, version - results);
    EXPECT_NEAR(volumeWith(other, before + other[version], before + '1'), 60 - 1 + 6, 1e-9)
        << "an older version: computed";
    EXPECT_NEAR(volumeWith(other, ".left", ".lift"), 60 - 1 + 6, 1e-9) << "damaged: computed";

    // Empties the list of features up to the end of its line while the saved body stays in the
    // file. Such a file is refused as a whole.
    const size_t history = text.find(" features "), end = text.find('\n', history);
    std::ofstream(path, std::ios::binary) << std::string(text).replace(history, end - history, " features 0 ");
    TQuDatabase withoutSteps;
    EXPECT_TRUE(withoutSteps.Load(path).IsError()) << "the next saving would lose the body";
    std::filesystem::remove(path);
}

TEST(Part, FollowsItsParametersAlthoughAFileHasLostWhoDependsOnWhom)
{
    const std::string path = testing::TempDir() + "dependents";
    Document document;
    MakeBracket(document);
    ASSERT_TRUE(document.database.Save(path).IsOk());
    std::ifstream saved(path, std::ios::binary);
    // Read once before the loop, so that each round starts from the file as saved and not from the
    // one altered in the round before.
    const std::string text{std::istreambuf_iterator<char>(saved), {}};
    for (const std::string lost : {"dependents", "dependencies"}) {
        // Renames the keyword wherever it starts a line, so the loader doesn't find that list.
        // Each of the two lists is lost in its own round, and the new height must still reach cut
        // and boss.
        std::ofstream(path, std::ios::binary) << std::regex_replace(text, std::regex("\n " + lost + " "), "\n lost ");
        TQuDatabase opened;
        ASSERT_TRUE(opened.Load(path).IsOk());
        const TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(opened));
        ASSERT_TRUE(TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(L"d2"))->SetEquation(L"5 cm").IsOk());
        EXPECT_TRUE(part->Update().IsOk());
        EXPECT_NEAR(vyx::get_mass_properties(part->GetSolidModelerBodies().at(0)).volume, 60 - 2.5 + 15, 1e-9) << lost;
    }
    std::filesystem::remove(path);
}

TEST(Part, MakesNothingThatNoFileCouldHold)
{
    Document document;
    MakeBracket(document);
    using Solid = KYxSolidFeature;
    const std::vector<std::wstring> sizes(3, L"1 cm");
    const size_t before = document.part->GetAllFeatures().size();
    for (const auto& [shape, operation] : {std::pair(Solid::EShape(99), Solid::EOperation::NewBody),
                                           std::pair(Solid::EShape::Box, Solid::EOperation(99))})
        EXPECT_TRUE(Solid::Create(document.part,
                                  {.shape = shape, .dimensions = sizes, .operation = operation, .findsTarget = true})
                        .IsError());
    // There is no transaction around these calls, so Create itself must leave no feature behind
    // when it refuses.
    EXPECT_EQ(document.part->GetAllFeatures().size(), before);
}

TEST(Parameters, AreListedByWhoMadeThem)
{
    Document document;
    MakeBracket(document);
    const TQuRef<KYxFragment> fragment = document.part->GetFragment();
    TQuRef<KYxSimpleString> text;
    ASSERT_TRUE(fragment->NewUserParameter(L"Note", text).IsOk());
    EXPECT_FALSE(KYxParamUtil::HasNamedParameter(fragment)) << "no value can use a text";
    TQuRef<KYxReal> real;
    ASSERT_TRUE(fragment->NewUserParameter(L"Length", L"25", KYxUnitComplex(KYxUnitSimple::Inch), real).IsOk());
    ASSERT_TRUE(document.Parameter(L"d1")->Rename(L"Depth").IsOk());
    const auto names = [](const std::vector<TQuRef<KYxScalar>>& parameters) {
        std::wstring joined;
        for (const auto& parameter : parameters)
            joined += parameter->GetName() + L" ";
        return joined;
    };
    EXPECT_EQ(names(KYxParamUtil::GetModelParameters(fragment)), L"d0 Depth d2 d3 d4 d5 d6 d7 d8 ");
    // The renamed parameter of the model comes before those of the user. The text Note is listed
    // here, although on its own it did not count for HasNamedParameter.
    EXPECT_EQ(names(KYxParamUtil::GetNamedParameters(fragment)), L"Depth Note Length ");
    EXPECT_TRUE(KYxParamUtil::HasNamedParameter(fragment));
}

TEST(Part, HolesHaveACounterboreOrHideItsParameters)
{
    const Document document;
    ASSERT_TRUE(document.Add({.shape = Shape::Box, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}}).IsOk());
    KYxSolidFeature::Definition hole{.shape = Shape::Hole,
                                     .origin = {1, 1.5, 2},
                                     .axis = {0, 0, -1},
                                     .dimensions = {L"6 mm", L"10 mm"},
                                     .operation = Operation::Cut,
                                     .target = document.part->GetBodies().at(0)};
    ASSERT_TRUE(document.Add(hole).IsOk());
    constexpr double kBore = M_PI * 0.09;
    // The 6 mm are a diameter and the 10 mm a depth: π × 0.3² × 1 ≈ 0.283 cm³, drilled down from
    // the top at z = 2.
    EXPECT_NEAR(document.Volume(), 24 - kBore, 1e-6);
    // Three of the box and two of the hole: what a counterbore would need isn't listed.
    EXPECT_EQ(KYxParamUtil::GetModelParameters(document.part->GetFragment()).size(), 5);

    hole.origin.x = 3;
    hole.dimensions = {L"6 mm", L"10 mm", L"10 mm", L"4 mm"};
    ASSERT_TRUE(document.Add(hole).IsOk());
    // The depth of 10 mm includes the counterbore: 4 mm at a radius of 5 mm, then the remaining 6
    // mm at a radius of 3 mm.
    EXPECT_NEAR(document.Volume(), 24 - kBore - (kBore * 0.6 + M_PI * 0.25 * 0.4), 1e-6);
    const auto faces = vyx::get_all_faces(document.part->GetSolidModelerBodies().at(0));
    std::set<std::string> names;
    for (const auto& face : faces)
        names.insert(face.GetId().text);
    // A set drops duplicates, so equal sizes mean that no two faces share a name, even with two
    // holes of the same kind in the body.
    EXPECT_EQ(names.size(), faces.size());

    for (const auto& [place, count] : {std::pair{1, 2}, {2, 4}}) {
        const std::vector<KYxFeatureDimInfo> dimensions = document.part->GetAllFeatures().at(place)->GetDimensions();
        EXPECT_EQ(dimensions.size(), count);
        // Every dimension of a hole points to the same diameter, its first parameter. std::get
        // throws if the note is of another kind.
        for (const KYxFeatureDimInfo& each : dimensions)
            EXPECT_EQ(std::get<KYxFeatureHoleDimInfo>(each.note).diameter, dimensions.front().parameter);
    }
}

TEST(Part, IsBuiltWithTheSizeThatATolerancePicks)
{
    using Info = KYxRealToleranceInfo;
    const Document document;
    ASSERT_TRUE(document.Add({.shape = Shape::Box, .dimensions = {L"1 cm", L"1 cm", L"1 cm"}}).IsOk());
    ASSERT_TRUE(document.part->Update().IsOk());
    // The other two edges are 1 cm, so the volume equals the length picked for d0: 1 + 0.3, 1 -
    // 0.1, or their middle (1.3 + 0.9) / 2 = 1.1. With the Default type the setting has no effect.
    const std::tuple<Info::EToleranceDisplayType, Info::EComputeType, double> cases[] = {
        {Info::Deviation, Info::Upper, 1.3},    {Info::Deviation, Info::Lower, 0.9},
        {Info::Deviation, Info::Median, 1.1},   {Info::Default, Info::Upper, 1},
        {Info::LimitsLinear, Info::Upper, 1.3}, {Info::LimitsLinear, Info::Nominal, 1},
    };
    for (const auto& [type, setting, volume] : cases) {
        Info tolerance;
        tolerance.type = type;
        tolerance.setting = setting;
        tolerance.upper = L"3 mm";
        tolerance.lower = L"-1 mm";
        document.Parameter(L"d0")->SetTolerance(tolerance);
        ASSERT_TRUE(document.part->Update().IsOk());
        EXPECT_NEAR(document.Volume(), volume, 1e-9) << type << " " << setting;
        // The tolerance changes the size that is built, but the nominal value stays at 1.
        EXPECT_EQ(document.Parameter(L"d0")->GetNominalValue(), 1);
    }
}
