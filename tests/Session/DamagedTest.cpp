// Whatever is wrong in a file, the application says in which line, and goes on with what is open.
#include "Bench.h"
#include "SavedPart.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchPattern.h"

#include <regex>

namespace {
// Which line the message has to name: a value that can't be read is noticed at its member, a wrong
// relation only when the object is looked at as a whole.
enum class Told
{
    Member, // in the line of the member
    Object, // in the first line of its object
};

// One change to a file that is otherwise whole. The replacement may use the groups of the
// expression, so $1 keeps the number that was matched first.
struct Damage
{
    const char* object; // its class
    const char* member;
    const char* from; // a regular expression, for what stands behind the member's name
    const char* to;   // SELF is the number of the object
    Told told = Told::Object;
};

// In lists the first number is the count. With "$1 SELF" a list such as 2 14 17 in object 30
// becomes 2 30 17, so the object depends on itself. For KYxUCS the second and the fifth number
// change places: 4 11 12 13 14 becomes 4 14 12 13 11. Where "2 ..." becomes "1 $1", the list stays
// well formed but is too short.
const Damage kOfPart[] = {
    // Made from itself
    {"KYxInterfaceGeometry", "reference", R"(^\d+)", "SELF"},
    {"KYxTemplateArg", "picks", R"(^1 \d+)", "1 SELF"},
    {"KYxTemplateFeature", "dependencies", R"(^(\d+) \d+)", "$1 SELF"},
    {"KYxSketchOccNode", "dependencies", R"(^(\d+) \d+)", "$1 SELF"},
    {"KYxArc2", "dependencies", R"(^(\d+) \d+)", "$1 SELF"},
    // Other geometry than it needs, or too little
    {"KYxUCS", "geometries", R"(^(\d+) (\d+) (\d+) (\d+) (\d+))", "$1 $5 $3 $4 $2"},
    {"KYxBendConstraint", "geometries", R"(^3 (\d+) \d+ (\d+))", "3 $1 $2 $1"},
    {"KYxPatternDim2", "geometries", R"(^2 (\d+) \d+)", "1 $1"},
    {"KYxDistanceDimension2", "type", "^101", "106"},
    {"KYxConstraint2", "type", R"(^\d+)", "203"},
    {"KYxTemplateFeature", "args", R"(^(\d+) \d+)", "$1 0"},
    {"KYxProfileMemory", "sketch", R"(^\d+)", "0"},
    // Codes that there aren't
    {"ZExSurfTXTState", "subType", "^0", "3", Told::Member},
    {"ZExWeldState", "subWeldings", "^1 0 0 1 0", "1 0 0 1 900000000", Told::Member},
    {"ZExWeldState", "subWeldings", "^1 0 0 1 0", "1 0 0 2 0", Told::Member},
    {"KYxExtrusion", "operation", R"(^\d+)", "-1", Told::Member},
};
const Damage kOfAssembly[] = {
    {"KYxOccurrenceNode", "path", R"(^1 \d+)", "0"},
};

class DamagedFile : public testing::Test
{
protected:
    // Without the checksum, of which a message of its own would tell.
    static std::vector<std::string> ReadLines(const std::string& file)
    {
        std::istringstream text(ReadFile(file));
        std::vector<std::string> lines;
        // Cuts off the last word of the line that starts with "end ", and keeps all other lines as
        // they are.
        for (std::string line; std::getline(text, line);)
            lines.push_back(line.starts_with("end ") ? line.substr(0, line.rfind(' ')) : line);
        return lines;
    }

    static void Write(const std::string& file, const std::vector<std::string>& lines)
    {
        std::ofstream text(file);
        for (const std::string& line : lines)
            text << line << '\n';
    }

    // Applies each damage alone to a fresh copy of the lines, tries to open the result and
    // compares the line in the message.
    void ExpectTold(std::span<const Damage> all, const std::string& file)
    {
        const std::vector<std::string> lines = ReadLines(file);
        for (const Damage& each : all) {
            std::vector<std::string> changed = lines;
            // 0 means not found for both. That is no loss, since the first line holds the format
            // and neither an object nor a member.
            size_t object = 0, member = 0;
            const std::string start = std::string(" ") + each.member + ' ';
            // Each line that begins an object decides anew whether the members after it are meant.
            // The search ends with the first member that has really changed.
            for (size_t i = 0; i < lines.size() && !member; ++i)
                if (lines[i].starts_with("object "))
                    object = lines[i].find(std::string(" ") + each.object + ' ') != std::string::npos ? i : 0;
                else if (object && lines[i].starts_with(start)) {
                    // The number stands between "object ", which is 7 characters long, and the
                    // next blank.
                    const std::string id = lines[object].substr(7, lines[object].find(' ', 7) - 7);
                    // SELF is replaced before the expression is applied. A $1 in the replacement
                    // passes through this step untouched and gets its meaning in the next one.
                    const std::string to = std::regex_replace(each.to, std::regex("SELF"), id);
                    changed[i] = start + std::regex_replace(lines[i].substr(start.size()), std::regex(each.from), to);
                    // If the expression doesn't fit this member, the line is unchanged, and the
                    // search goes on to the next object of the class.
                    member = changed[i] == lines[i] ? 0 : i;
                }
            // A row that fits nothing in the file fails here, instead of passing without having
            // damaged anything.
            ASSERT_NE(member, 0u) << each.object << ' ' << each.member;
            Write("damaged-" + file, changed);
            // Messages count lines from 1, the vector from 0.
            const size_t line = 1 + (each.told == Told::Member ? member : object);
            EXPECT_THAT(bench.Show({"fails open damaged-" + file}),
                        testing::HasSubstr("damaged at line " + std::to_string(line) + "."))
                << each.object << changed[member];
        }
    }

    Bench bench;
};

TEST_F(DamagedFile, IsToldWithTheLineWhileOthersStayOpen)
{
    // These steps have to bring an object of each class in the tables into the files, with members
    // in the form that the expressions look for.
    bench.Play({"part", "box 0 0 0  8 6 2", "sketch at 4 3 2", "circle 4 3 0.8", "extrude join 10 mm",
                "template boss.qpk Extrusion1 d3"});
    bench.Play({"part", "box 0 0 0  8 5 2", "view iso", "place template boss.qpk 1 1 2",
                "interface A mate face 4 2.5 2", "menu Coordinate System", "click at 8 0 2", "command ID_UCS_DONE",
                "annotate texture Fine 6 1 2 text 7.2 1 2", "annotate weld First 4 2.5 2 text 5 1.9 2"});
    bench.Play({"sketch3d", "line 0 0 4  4 0 4", "line 4 0 4  4 3 4",
                "dimension bend Line3 and Line5 at 4.5 -0.5 4 1 cm", "end sketch"});
    bench.Play({"sketch \"XY Plane\"", "line 0 8  4 8", "constrain horizontal Line3",
                "dimension distance Line3 at 2 9 4 cm", "block Corner  0 0  1 0  1 1", "insert Corner at 9 0",
                "end sketch", "view top", "command ID_CG_POINT_ON_POINT", "click at 10 1 0", "key Esc"});
    TQuDatabase& database = bench.GetApplication().GetActiveDocument()->GetTQuDb();
    const TQuRef<KYxPlanarSketch> sketch = database.MainSegment().FindFirst<KYxPlanarSketch>();
    // The pattern is made directly in the database and has to be there before the part is saved.
    KYx2dSketchPattern::Create(*sketch, {sketch->GetGeometries().front()}, {1, 0}, 2);
    bench.Play({"save whole.qpk", "assembly", "place whole.qpk 0 0 0 A", "place whole.qpk 20 0 0 B",
                "mate A top to B bottom 1 cm", "save whole.qmb"});

    // The assembly is open all the time. Its model is compared afterwards to show that none of the
    // failed attempts has changed it.
    const std::string before = bench.Print("model");
    ExpectTold(kOfPart, "whole.qpk");
    ExpectTold(kOfAssembly, "whole.qmb");
    EXPECT_EQ(bench.Print("model"), before);
    // The counterpart: the same lines without any damage open without a question, so the messages
    // above come from the changes and not from the missing checksum.
    Write("again.qpk", ReadLines("whole.qpk"));
    EXPECT_EQ(bench.Show({"open again.qpk", "print questions"}), "") << "nothing else is wrong with it";
}

// The number of the format says whether a file is newer, wherever it is read.
TEST_F(DamagedFile, IsToldApartFromANewerOne)
{
    bench.Play({"part", "box 0 0 0  4 3 1", "sketch at 2 1.5 1", "circle 2 1.5 0.5", "extrude join 10 mm",
                "template boss.qpk Extrusion1 d3", "save plate.qpk"});
    // The derived part and the assembly both refer to plate.qpk. All three documents are closed,
    // so only box.qpk is open when the files are changed.
    bench.Play({"part", "derive plate.qpk", "save derived.qpk", "assembly", "place plate.qpk 0 0 0 A",
                "place plate.qpk 9 0 0 B", "save frame.qmb", "close", "close", "close"});
    bench.Play({"part", "box 0 0 0  4 3 1", "save box.qpk"});
    const std::pair<std::string, std::string> formats[] = {
        {"2", "saved by a newer version of the application"}, {"0", "damaged at line 1."}, {"x", "damaged at line 1."}};
    // The file is read directly, as a template, through a derived part, through an assembly and as
    // a component to be placed. Where the document itself opens, the message comes as a question,
    // which is answered and then printed.
    const std::vector<std::string> uses[] = {
        {"fails open plate.qpk"},
        {"fails place template boss.qpk 1 1 1"},
        {"answer OK", "open derived.qpk", "print questions", "close"},
        {"answer OK", "open frame.qmb", "print questions", "close"},
        {"assembly", "answer OK", "fails place plate.qpk 0 5 0 C", "close"},
    };
    for (const auto& [format, told] : formats) {
        for (const char* file : {"plate.qpk", "boss.qpk"}) {
            std::vector<std::string> lines = ReadLines(file);
            // Replaces only the word after "tqu". It fits again in the next round, when the file
            // already has 2 or 0 there.
            lines[0] = std::regex_replace(lines[0], std::regex(R"(^tqu \w+)"), "tqu " + format);
            Write(file, lines);
        }
        // The remark names the second step, or the only one if there is just one.
        for (const std::vector<std::string>& steps : uses)
            EXPECT_THAT(bench.Show(steps), testing::HasSubstr(told)) << steps[1 % steps.size()];
        EXPECT_THAT(bench.Print("model"), testing::HasSubstr("box \"Box1\"")) << "what is open stays so";
    }
}

TEST_F(DamagedFile, IsOpenedWithoutTheBodyThatItHasLost)
{
    bench.Play({"part", "box 0 0 0  4 3 1", "box 9 0 0  10 1 1", "save two.qpk"});
    std::vector<std::string> lines = ReadLines("two.qpk");
    // The first body in the file is the one that gets lost, and 0 refers to no object. The second
    // has to survive with its name.
    const auto body = std::ranges::find_if(lines, [](const std::string& each) { return each.starts_with(" body "); });
    ASSERT_NE(body, lines.end());
    *body = " body 0";
    Write("one.qpk", lines);
    const std::string model = bench.Show({"open one.qpk", "print model"});
    EXPECT_THAT(model, testing::HasSubstr("body \"Solid2\""));
    EXPECT_THAT(model, testing::Not(testing::HasSubstr("body \"Solid1\"")));
}

TEST(Scenarios, TellTheLineWhateverIsThrown)
{
    std::ostringstream output, errors;
    Scenario scenario(output);
    // An int is no std::exception, so a handler for those alone would miss it.
    scenario.Add("fail", [](Words&) { throw 1; }); // as the geometry kernel does
    const std::filesystem::path file = testing::TempDir() + "failing";
    std::ofstream(file) << "# It fails.\nfail\n";
    EXPECT_FALSE(scenario.PlayFile(file, errors));
    EXPECT_THAT(errors.str(), testing::StartsWith("failing:2: "));
}

} // namespace
