// Whatever a part can store is changed, and looks the same when the part is saved and opened again, and when another
// part gets it from the transcript.
#include "Bench.h"
#include "Windows/Drawing/Image.h"
#include "ZOSrv/SceneDoc.h"

namespace {
using Steps = std::vector<std::string>;

struct Stored
{
    const char* name;
    Steps change;
    Steps look; // up to the dialog that shows it; Esc leaves that again
    const char* print = "dialog";
};

const Steps kSheet = {"menu Document Settings..."};

Steps Page(const std::string& name, const Steps& more = {})
{
    Steps steps = {kSheet.front(), "choose 12320 " + name};
    steps.insert(steps.end(), more.begin(), more.end());
    return steps;
}

// What an OK of the sheet takes over.
Steps Change(const std::string& page, const Steps& more)
{
    Steps steps = Page(page, more);
    steps.push_back("push IDOK");
    return steps;
}

const std::vector<Stored>& GetAll()
{
    static const std::vector<Stored> all = {
        {"standards", Change("Standard", {"choose 3086 \"Default IBL\"", "choose 3087 Glass", "choose 3088 DIN"}),
         kSheet},
        {"modeling",
         Change("Modeling", {"push 2887", "push 2695", "push 3070", "set 3022 5 mm", "set 3020 30 deg",
                             "set 3051 20 mm", "set 3049 10 mm", "answer OK", "choose 3047 \"Pitch diameter\"",
                             "set 3077 Plate", "set 3098 Skin", "push 3031"}),
         Page("Modeling")},
        {"made components",
         Change("Modeling", {"push 3461", "push 3483", "set 3484 Part_", "push 3485", "set 3486 _x", "choose 3482 Ask",
                             "choose 3481 \"In the workspace\"", "choose 3478 Purchased", "push 3468", "set 3469 All_",
                             "choose 3467 Ask", "choose 3462 Phantom", "push 3463", "push 3475", "push 3474",
                             "push 3489", "push 3476", "push IDOK"}),
         Page("Modeling", {"push 3461"})},
        {"coordinate systems",
         Change("Modeling",
                {"push 4231", "set 4233 Frame", "choose 4232 \"XZ Plane\"", "push 4235", "push 4241", "push IDOK"}),
         Page("Modeling", {"push 4231"})},
        {"sketches",
         Change("Sketch", {"set 3113 2 mm", "set 3115 3 mm", "set 3061 4", "set 3057 5", "push 3074", "set 3054 0.1",
                           "set 3055 0.2", "set 3056 0.3", "set 3029 2 mm"}),
         Page("Sketch")},
        {"units",
         Change("Units", {"choose 4180 Centimeter", "choose 4181 Radian", "choose 4182 Gram", "choose 4183 Minute",
                          "choose 4184 2.12", "choose 4185 3.123", "push 4191", "push 4196"}),
         Page("Units")},
        {"bill of materials",
         Change("\"Bill of Materials\"",
                {"choose 2997 Purchased", "push 2782", "choose 4060 \"Model Parameters/d0*\"", "push IDOK"}),
         Page("\"Bill of Materials\"")},
        {"tolerances",
         Change("Tolerances", {"push 3100", "push 4050", "click cell 3053 1 2", "choose 4081 0.12",
                               "click cell 3053 1 3", "key ctrl A", "type 0.05", "key Enter"}),
         Page("Tolerances")},
        {"plane under the model",
         {"command ID_GROUND_PLANE_SHOW", "command ID_GROUND_PLANE_EDIT", "push 15102", "push 15109", "set 15106 5 mm",
          "set 15107 4", "set 15113 3 mm", "push IDOK"},
         {"command ID_GROUND_PLANE_EDIT"}},
        {"styles", {"style text Own Size 0.4"}, {}, "styles text"},
        {"model",
         {"cylinder 1 1 0 0.5 2 cut", "group Box1", "interface A mate face 4 1 1 value d0/4 nominal matches bolt",
          "model state Short", "design view Side"},
         {},
         "model"},
        {"pictures", {"link picture.png 2 1"}, {}, "pictures"},
        {"names", {"browse Cylinder1", "browse Cylinder1", "key ctrl A", "type Bore", "key Enter"}, {}, "browser"},
        {"appearances", {"paint body Solid1 Red"}, {}, "appearances"},
        {"analyses", {"analyze draft pull 4 1 1 start \"-5 deg\" end \"50 deg\""}, {}, "analyses"},
        {"annotations",
         {"annotate text FLAT 2 2.5 2 text 2 4.5 2", "annotate dimension Width 0 0 2  4 0 2 at 1.25 0 2.8",
          "annotate tolerance T 0.5 2.5 2 text 2 5.5 2"},
         {},
         "annotations"},
    };
    return all;
}

class StoredValues : public testing::Test
{
protected:
    std::vector<std::string> Look()
    {
        std::vector<std::string> seen;
        for (const Stored& each : GetAll()) {
            Steps steps = each.look;
            steps.push_back("print " + std::string(each.print));
            if (!each.look.empty())
                steps.insert(steps.end(), 3, "key Esc"); // some dialogs open another one
            seen.push_back(bench.Show(steps));
            const std::string title = ToUtf8(bench.GetApplication().GetActiveDocument()->GetTitle());
            for (size_t at; (at = seen.back().find(title)) != std::string::npos;)
                seen.back().erase(at, title.size());
        }
        return seen;
    }

    static void ExpectSame(const std::vector<std::string>& now, const std::vector<std::string>& wanted)
    {
        for (size_t i = 0; i < wanted.size(); ++i)
            EXPECT_EQ(now[i], wanted[i]) << GetAll()[i].name;
    }

    Bench bench;
};

TEST_F(StoredValues, AreThereAfterOpeningAndAfterAReplay)
{
    Image(8, 4, 0xFFFFFFFF).WritePng("picture.png");
    bench.Play({"part", "record stored.transcript", "box 0 0 0  4 3 2", "view iso"});
    const std::vector<std::string> before = Look();
    for (const Stored& each : GetAll())
        bench.Play(each.change);
    const std::vector<std::string> changed = Look();
    for (size_t i = 0; i < changed.size(); ++i)
        EXPECT_NE(changed[i], before[i]) << GetAll()[i].name;

    bench.Play({"record", "save stored.qpk", "close", "open stored.qpk"});
    ExpectSame(Look(), changed);
    bench.Play({"close", "part", "replay stored.transcript"});
    ExpectSame(Look(), changed);
}

} // namespace
