// What is selected before a command is what the command picks, in the view and in the browser.
#include "Bench.h"

#include <gtest/gtest.h>

namespace {
// The same part by itself, and two levels deep in an assembly, where it is moved and turned.
struct Place
{
    const char* name;
    std::vector<std::string> steps;
    std::vector<std::string> picks;
};

const std::vector<std::string> kPart = {"part",
                                        "box 0 0 0  4 3 2",
                                        "box 6 0 0  8 3 2",
                                        "command ID_CG_OFFSET_PLANE",
                                        "click at 2 1.5 2",
                                        "type 1 cm",
                                        "key Enter",
                                        "save selected-first.qpk",
                                        "view iso"};

const Place kPlaces[] = {
    {"part",
     {},
     {"browse \"Solid Bodies/Solid2\"", "browse Box2", "browse \"Work Plane1\"", "click at 2 0 0.5",
      "click at 7 0 0.5"}},
    {"deep",
     {"assembly", "place selected-first.qpk 0 0 0 A", "save selected-first.qmb", "assembly",
      "place selected-first.qmb 10 0 0 P turned 90", "view iso"},
     {"browse \"P/A/Solid Bodies/Solid2\"", "browse P/A", "browse P", "browse \"P/A/Work Plane1\"",
      "click at 10 2 0.5"}},
};

constexpr int kWorkPlane = 29809;
constexpr int kCommands[] = {31195, 31196, 20180, kWorkPlane}; // material, appearance, its adjustment

TEST(SelectedFirst, IsWhatTheCommandPicks)
{
    Bench bench;
    bench.Play(kPart);
    for (const Place& place : kPlaces) {
        bench.Play(place.steps);
        size_t taken = 0;
        for (const int command : kCommands)
            for (const std::string& pick : place.picks) {
                if (command == kWorkPlane && pick == "click at 10 2 0.5")
                    continue; // which selects the component, while the command takes a face
                SCOPED_TRACE(std::string(place.name) + ", " + std::to_string(command) + ", " + pick);
                const std::vector<std::string> end = {"key Esc", "key Esc", "key Esc"};
                const std::string start = "command " + std::to_string(command);
                bench.Play({pick, start});
                const std::string first = bench.Print("picked");
                bench.Play(end);
                bench.Play({start, pick});
                const std::string later = bench.Print("picked");
                bench.Play(end);
                EXPECT_EQ(first, later);
                taken += !first.empty();
            }
        EXPECT_GE(taken, 10u) << place.name;
    }
}
} // namespace
