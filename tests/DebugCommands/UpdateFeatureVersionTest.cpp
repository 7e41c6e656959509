#include "JAxShared/TextCommand.h"
#include "LoadedLibrary.h"
#include "Workbench.h"
#include "ky/FeatureVersionUtil.h"
#include "ky/Geometry3.h"
#include "ky/Part.h"
#include "ky/PlanarSketch.h"

class FeatureVersions : public Workbench
{
protected:
    LoadedLibrary library;
};

TEST_F(FeatureVersions, AreBroughtUpToDateForSomeFeaturesOrAll)
{
    EXPECT_EQ(JAxTextCommand::Run(L"UpdateFeatureVersion"), L"UpdateFeatureVersion: This command only works for parts");
    const TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    for (int i = 0; i < 4; ++i)
        ASSERT_TRUE(KYxPlanarSketch::Create(model, {.node = model->GetOriginFeatures()[2]}).IsOk());
    const std::vector<TQuRef<KYxFeature>> features = model->GetAllFeatures();
    const int32_t current = KYxFeatureVersionUtil::GetFeatureBehavioralVersion();
    const auto idOf = [&](int i) { return L" " + std::to_wstring(features[i]->GetNodeId()); };

    const std::tuple<std::wstring, int, std::set<int>> cases[] = {
        // what is typed, how many are updated, which are old still
        {L"", 4, {}},
        {idOf(1) + idOf(3), 2, {0, 2}},
        {L" exclude" + idOf(1), 3, {1}},
        {L" exclude", 4, {}},
    };
    for (const auto& [parameters, updated, old] : cases) {
        for (const TQuRef<KYxFeature>& feature : features)
            KYxFeatureVersionUtil::SetBirthday(*feature, current - 1);
        EXPECT_EQ(JAxTextCommand::Run(L"UpdateFeatureVersion" + parameters),
                  L"Updated birthday for " + std::to_wstring(updated) + L" features");
        for (int i = 0; i < 4; ++i)
            EXPECT_EQ(KYxFeatureVersionUtil::GetBirthday(*features[i]), current - int(old.contains(i)));
    }
    EXPECT_EQ(JAxTextCommand::Run(L"UpdateFeatureVersion"), L"Updated birthday for 0 features");
}
