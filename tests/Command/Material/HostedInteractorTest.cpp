// The commands with a browser of materials or appearances.
#include "Bench.h"
#include "KU/TavrineLib.h"
#include "Windows/Question.h"

namespace {

TEST(HostedInteractor, DoesNotStartWithoutTheLibraryOfAppearances)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2"});
    // From here on the commands find no library, though the part was made with it.
    KUxTavrineLibManager::GetTavrineLibManager().UnloadLibs();
    for (const char* command : {"command ID_MATERIAL_BROWSER", "command ID_APPEARANCE_BROWSER"}) {
        SCOPED_TRACE(command);
        // The answer waits before the command starts; if it is gone afterwards, a message has
        // taken it.
        bench.Play({"answer OK", command});
        EXPECT_FALSE(HasAnswers()) << "the user was told";
        EXPECT_EQ(bench.Print("dialog"), "");
        // Were the command still running, this click might go to it instead of selecting.
        bench.Play({"view iso", "click at 2 1.5 2"});
        EXPECT_NE(bench.Print("selection"), "") << "he can go on";
    }
}

} // namespace
