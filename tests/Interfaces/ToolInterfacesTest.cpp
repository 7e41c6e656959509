// What other modules get from the tools of this library through its interfaces.
#include "QvSrv/Document/ToolInterfaces.h"
#include "Interfaces/TweakOriginInferenceEngine.h"
#include "KU/LightingStyle.h"
#include "LoadedLibrary.h"
#include "Workbench.h"

namespace {
using testing::ElementsAre;

template <class T> T& Get(const JAxGUID& guid)
{
    return *TQu::StaticInterfaceSet().Find<T>(guid);
}

TEST(OriginInterface, SetsUpOnlyEnginesOfTweaks)
{
    auto& origins = Get<QOxOriginInterface>(JAxGuidForQOxOriginInterface);
    EXPECT_FALSE(origins.CreateInferenceEngine(nullptr));
    origins.SetEngineKind(QOxOriginInterface::kTweaks);
    const std::unique_ptr<QVxOriginInferenceEngine> tweaks = origins.CreateInferenceEngine(nullptr);
    origins.SetEngineKind(0);
    ASSERT_TRUE(tweaks);
    EXPECT_TRUE(origins.AcceptsTriadSelections(tweaks.get()));
    origins.SetAcceptTriadSelections(tweaks.get(), false);
    EXPECT_FALSE(origins.AcceptsTriadSelections(tweaks.get()));
    origins.EnableFaceAndEdgeInference(tweaks.get());
    EXPECT_TRUE(tweaks->IsFlagOn(QVxOriginInferenceEngine::PartEdges));
    origins.EnableFaceAndEdgeInference(nullptr);
    EXPECT_FALSE(origins.AcceptsTriadSelections(nullptr));
}

class StudioInterface : public Workbench
{
    const LoadedLibrary library;
};

TEST_F(StudioInterface, FindsTheStylesThatUseAnEnvironment)
{
    const auto lights =
        KUxStylesManager::Of(part->GetTQuDb()).GetStylesCollection(KUxStylesManager::c_LightingCollection);
    const auto add = [&](const wchar_t* name, bool isImageBased, const wchar_t* source) {
        TQuRefCast<ZOxLightingStyle>(lights->AddStyle(name))
            ->SetData({.isImageBased = isImageBased, .imageSource = source});
    };
    add(L"Outside", true, L"Sky");
    add(L"Lamps", false, L"Sky");
    add(L"Inside", true, L"sky");
    std::vector<std::wstring> styles{L"before"};
    const auto& studio = Get<QOxStudioUtilEx>(JAxGuidForQOxStudioUtilEx);
    studio.GetLightingStylesUsingIBL(nullptr, L"Sky", styles);
    EXPECT_THAT(styles, ElementsAre(L"before"));
    studio.GetLightingStylesUsingIBL(part, L"Sky", styles);
    EXPECT_THAT(styles, ElementsAre(L"Outside"));

    std::wstring text = L"before";
    studio.GetStudioMessage(text, 7, L"Sky");
    EXPECT_EQ(text, L"before");
    studio.GetStudioMessage(text, QOxStudioUtilEx::CannotDelete, L"Sky");
    EXPECT_NE(text.find(L"Sky"), std::wstring::npos);
}
} // namespace
