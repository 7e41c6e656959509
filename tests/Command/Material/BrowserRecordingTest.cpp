// What the user does in the browsers of materials and assets can be recorded and done again.
#include "Bench.h"
#include "ZOUI/Uia.h"

namespace {

// Initialised before the tests run, so that the variable is set before they use the browsers. The
// last argument replaces a value that is there already; the result itself isn't read.
[[maybe_unused]] const int s_hasAssistivePrograms = setenv("MRVQ_UIA_SUPPORT", "1", true);

TEST(BrowserRecording, DoesTheSameAgain)
{
    Bench bench;
    // The first row is for the browser of materials, the second for that of assets, which has to
    // be opened between them.
    const std::vector<std::vector<std::string>> parts = {
        {"answer New", "choose right IDC_DOCUMENT_ASSETS Generic", "choose IDC_LIBRARY_ASSETS Titanium",
         "answer Duplicate", "choose right IDC_DOCUMENT_ASSETS Titanium", "answer Edit...",
         "choose right IDC_DOCUMENT_ASSETS Titanium(1)"},
        {"choose IDC_ASSET_LIBRARY SystemAppearance.xml", "choose IDC_LIBRARY_ASSETS Blue",
         "choose IDC_ASPECT_KIND Physical properties", "choose IDC_LIBRARY_ASSETS Glass"},
    };
    // Does the same work twice in a new part. Only what doPart does differs: the first time it
    // plays and records, the second time it replays.
    const auto work = [&](const auto& doPart) {
        bench.Play({"part", "box 0 0 0  4 3 2", "command ID_MATERIAL_BROWSER"});
        doPart(0);
        bench.Play({"push IDC_MATERIAL_REPLACE"}); // opens the browser of assets
        doPart(1);
        bench.Play({"front Material Editor", "push IDOK", "choose IDC_DOCUMENT_ASSETS Titanium(1)", "key Esc"});
        // Both lists as text, so that names and colours are compared at once.
        return bench.Print("styles materials") + bench.Print("appearances");
    };
    std::vector<ZOxUia::Action> recorded[2];
    const std::string made = work([&](size_t part) {
        ZOxUia::Get()->StartRecording();
        bench.Play(parts[part]);
        recorded[part] = ZOxUia::Get()->StopRecording();
    });
    // Makes sure that the first run had an effect; two runs without any would be equal as well.
    EXPECT_THAT(made, testing::HasSubstr("Blue"));
    EXPECT_EQ(work([&](size_t part) { EXPECT_TRUE(ZOxUia::Get()->Replay(recorded[part])); }), made);
}

} // namespace
