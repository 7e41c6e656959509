/*
 * Checks the text command that sets the birthday of features to the current version. The first
 * test types it with different parameters on four sketches and looks at the count in the reply and
 * at each feature. The second records the command, undoes it and replays the transcript on a
 * reopened file, where model, birthday and redo must come out the same.
 */
#include "Bench.h"
#include "JAxShared/TextCommand.h"
#include "LoadedLibrary.h"
#include "Workbench.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/FeatureVersionUtil.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Geometry3.h"

class FeatureVersions : public Workbench
{
protected:
    LoadedLibrary library;
};

TEST_F(FeatureVersions, AreBroughtUpToDateForSomeFeaturesOrAll)
{
    // Nothing has made a part in the document yet, so the command refuses; the next line creates
    // one.
    EXPECT_EQ(JAxTextCommand::Run(L"UpdateFeatureVersion"), L"UpdateFeatureVersion: This command only works for parts");
    const TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    for (int i = 0; i < 4; ++i)
        ASSERT_TRUE(KYxPlanarSketch::Create(model, {.node = model->GetOriginFeatures()[2]}).IsOk());
    const std::vector<TQuRef<KYxFeature>> features = model->GetAllFeatures();
    const int32_t current = KYxFeatureVersionUtil::GetFeatureBehavioralVersion();
    // The leading blank lets the numbers be strung together right behind the command or behind
    // "exclude".
    const auto idOf = [&](int i) { return L" " + std::to_wstring(features[i]->GetNodeId()); };

    // Numbers pick the features to update, and "exclude" turns the choice round. With features 1
    // and 3 named, 0 and 2 stay old; with 1 excluded, only 1 does. An "exclude" without numbers
    // leaves out nothing and updates all four.
    const std::tuple<std::wstring, int, std::set<int>> cases[] = {
        // what is typed, how many are updated, which are old still
        {L"", 4, {}},
        {idOf(1) + idOf(3), 2, {0, 2}},
        {L" exclude" + idOf(1), 3, {1}},
        {L" exclude", 4, {}},
    };
    for (const auto& [parameters, updated, old] : cases) {
        // Every case starts with all four one version behind, whatever the case before has
        // updated.
        for (const TQuRef<KYxFeature>& feature : features)
            KYxFeatureVersionUtil::SetBirthday(*feature, current - 1);
        EXPECT_EQ(JAxTextCommand::Run(L"UpdateFeatureVersion" + parameters),
                  L"Updated birthday for " + std::to_wstring(updated) + L" features");
        // A feature listed as old is still one below the current version, any other has reached
        // it.
        for (int i = 0; i < 4; ++i)
            EXPECT_EQ(KYxFeatureVersionUtil::GetBirthday(*features[i]), current - int(old.contains(i)));
    }
    // The last case has updated all of them, so there is nothing left to count.
    EXPECT_EQ(JAxTextCommand::Run(L"UpdateFeatureVersion"), L"Updated birthday for 0 features");
}

TEST(FeatureVersionsOfFiles, AreUpdatedByReplaysToo)
{
    Bench bench(testing::TempDir());
    // Looks up the active document at each call, because the test closes it and opens the file
    // again.
    const auto birthdayOfFirst = [] {
        const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(KAxDocUtil::GetActiveDocument()->GetTQuDb()));
        return KYxFeatureVersionUtil::GetBirthday(*part->GetAllFeatures().front());
    };
    bench.Play({"part", "box 0 0 0  4 3 2"});
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(KAxDocUtil::GetActiveDocument()->GetTQuDb()));
    const int32_t current = birthdayOfFirst();
    // Made old before saving, so that the reopened file starts with the same outdated feature as
    // the recording did.
    KYxFeatureVersionUtil::SetBirthday(*part->GetAllFeatures().front(), current - 1);
    bench.Play({"save old.qpk", "record versions.transcript", "box 0 0 2  1 1 1", "text UpdateFeatureVersion"});
    EXPECT_EQ(birthdayOfFirst(), current);
    bench.Play({"undo"}); // the update, not the box
    const std::string model = bench.Print("model");
    // A "record" without a name ends the recording. The transcript holds the box, the update and
    // its undo, so after the replay the feature is old again and the update waits to be redone.
    bench.Play({"record", "close", "open old.qpk", "replay versions.transcript"});
    EXPECT_EQ(bench.Print("model"), model);
    EXPECT_EQ(birthdayOfFirst(), current - 1);
    bench.Play({"redo"});
    EXPECT_EQ(birthdayOfFirst(), current);
}
