// Transcripts: values that come back as they were, and models that come back from their lines.
#include "Bars.h"
#include "JAx/String.h"
#include "KU/StyleFields.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "Workbench.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

#include <cmath>
#include <limits>

namespace {

// Records each test into a file of its own, from which lines are read back or which is replaced by
// lines to replay.
class TranscriptTest : public Workbench
{
protected:
    TranscriptTest() { EXPECT_TRUE(transcript->Record(file).IsOk()); }
    ~TranscriptTest() override
    {
        transcript->Stop();
        std::filesystem::remove(file);
    }

    // Writes a line and takes it back from the file.
    std::wstring ThroughFile(const std::function<void(std::wstring&)>& putArguments)
    {
        std::wstring line;
        transcript->BeginDocRequest(line, part);
        transcript->PutDocRequestName(line, L"Example");
        putArguments(line);
        transcript->EndDocRequest(line);
        // FileLines opens the file while recording goes on, so the line has to have reached it
        // when WriteLine returns.
        EXPECT_TRUE(transcript->WriteLine(line).IsOk());
        return JAx::MakeWideString(FileLines().back());
    }
    std::vector<std::string> FileLines() const
    {
        std::ifstream stream(file);
        std::vector<std::string> lines;
        for (std::string line; std::getline(stream, line);)
            lines.push_back(line);
        return lines;
    }
    void WriteFile(const std::vector<std::string>& lines) const
    {
        // Opening the stream empties the file, so the given lines replace whatever was recorded.
        std::ofstream stream(file);
        for (const std::string& line : lines)
            stream << line << '\n';
    }

    TQuRef<Bar> Add(const std::wstring& name, double length = 1, TQuRef<Bar> joined = {})
    {
        BarReq request(name, length, joined);
        EXPECT_TRUE(part->ProcessChangeRequest(request).IsOk());
        return request.bar;
    }

    std::filesystem::path file = std::filesystem::temp_directory_path() / ("transcript" + std::to_string(getpid()));
    ZOxTranscriptMgr* transcript = KAxUtil::GetTranscriptMgr();
};

// The texts imitate the line's own syntax: quotes, escapes, the closing semicolon and whole
// arguments. None of them may end a value early or pass for another argument.
TEST_F(TranscriptTest, AnyTextComesBack)
{
    const std::wstring texts[] = {
        L"",
        L"plain",
        L"10 mm",
        L" two  blanks ",
        L"Other=5 ;",
        L"\" Value=\"false",
        L"\\",
        L"\\\"",
        L"\\x41;",
        L"two\nlines\r\n\ttab",
        std::wstring(L"zero\0inside", 11),
        L"Größe ⌀ 長さ \U0001F600",
        L"\x2028\x2029\x85\x7F",
        {wchar_t(0xD800), L'a', wchar_t(0xDFFF)}, // halves of characters
        std::wstring(100000, L'"'),
    };
    // FileLines splits at line feeds, so a text with one must be written without it, or the last
    // line would hold just a part of the request.
    for (const std::wstring& text : texts) {
        const std::wstring line = ThroughFile([&](std::wstring& written) {
            // The same text stands in front of the value looked for, so a reader that merely
            // searches for the name would find it inside this one.
            transcript->PutString(written, L"Before", text);
            // An argument's name has to survive the same characters as its value.
            transcript->PutString(written, text.substr(0, 20) + L"'s name", L"other");
            transcript->PutString(written, L"Value", text);
        });
        // The question mark shows that an empty text was really read and not just left as it was.
        std::wstring read = L"?";
        EXPECT_TRUE(transcript->GetString(line, L"Value", read).IsOk());
        // One text has 100000 quotes, so a failure prints the beginning of the line.
        EXPECT_EQ(read, text) << FileLines().back().substr(0, 200);
        EXPECT_TRUE(transcript->GetString(line, text.substr(0, 20) + L"'s name", read).IsOk());
        EXPECT_EQ(read, L"other");
        // One of the texts contains "Other=5", which must stay text.
        EXPECT_FALSE(transcript->ArgumentExists(line, L"Other"));
    }
}

TEST_F(TranscriptTest, NumbersComeBackToTheLastDigit)
{
    // The values include a negative zero, the smallest positive double and a fraction without an
    // exact form. The smallest one becomes zero as a float, which has to come back as well.
    for (const double value : {0.1, -0.0, 1e30, 5e-324, 1.0 / 3}) {
        const std::wstring line = ThroughFile([&](std::wstring& written) {
            transcript->PutDouble(written, L"Double", value);
            transcript->PutFloat(written, L"Float", float(value));
            transcript->PutPoint3(written, L"Point", {value, 1, -value});
        });
        // 7 is none of the values, so a reader that leaves the number alone is noticed.
        double number = 7;
        EXPECT_TRUE(transcript->GetDouble(line, L"Double", number).IsOk());
        EXPECT_EQ(number, value);
        // Negative zero equals zero, so the comparison above can't tell a lost sign.
        EXPECT_EQ(std::signbit(number), std::signbit(value));
        PkGePoint3d point;
        EXPECT_TRUE(transcript->GetPoint3(line, L"Point", point).IsOk());
        EXPECT_EQ(point, PkGePoint3d(value, 1, -value));
        // A value may be read as another type than it was written as.
        float read = 7;
        EXPECT_TRUE(transcript->GetFloat(line, L"Double", read).IsOk());
        EXPECT_EQ(read, float(value));
        EXPECT_TRUE(transcript->GetFloat(line, L"Float", read).IsOk());
        EXPECT_EQ(read, float(value));
    }
    // Infinity and NaN can be written, but reading them is an error that leaves the number at 7.
    for (const double value : {std::numeric_limits<double>::infinity(), std::numeric_limits<double>::quiet_NaN()}) {
        const std::wstring line =
            ThroughFile([&](std::wstring& written) { transcript->PutDouble(written, L"D", value); });
        double number = 7;
        EXPECT_TRUE(transcript->GetDouble(line, L"D", number).IsError());
        EXPECT_EQ(number, 7);
    }
    const std::wstring line = ThroughFile([&](std::wstring& written) {
        transcript->PutInt(written, L"Int", INT32_MIN);
        transcript->PutUint32(written, L"Unsigned", UINT32_MAX);
        transcript->PutBool(written, L"Bool", true);
    });
    int32_t number = 0;
    uint32_t unsignedNumber = 0;
    bool flag = false;
    EXPECT_TRUE(transcript->GetInt(line, L"Int", number).IsOk());
    EXPECT_TRUE(transcript->GetUint32(line, L"Unsigned", unsignedNumber).IsOk());
    EXPECT_TRUE(transcript->GetBool(line, L"Bool", flag).IsOk());
    EXPECT_EQ(number, INT32_MIN);
    EXPECT_EQ(unsignedNumber, UINT32_MAX);
    EXPECT_TRUE(flag);
}

struct GridSettings
{
    double size = 1;
    int32_t lines = 10;
    std::wstring name = L"Grid";

    bool operator==(const GridSettings&) const = default;
    // This one list of fields serves for writing and for reading, in a request's arguments and in
    // the model's file. The settings are therefore taken by a reference that isn't const, even
    // when they are just written.
    template <class Fields> friend void KUxStyleFields(Fields& fields, GridSettings& grid)
    {
        fields(L"Size", grid.size);
        fields(L"Lines", grid.lines);
        fields(L"Name", grid.name);
    }
};

TEST_F(TranscriptTest, RecordsNameTheirFieldsOnceForFileAndRequest)
{
    GridSettings written{0.5, 20, L"a b"}, fromFile, fromLine;
    std::wstring line =
        ThroughFile([&](std::wstring& arguments) { ZOxRequestArguments(arguments, true).Fields(written); });
    ZOxRequestArguments(line, false).Fields(fromLine);
    EXPECT_EQ(fromLine, written);

    TQuWriter writer(TQu::TransientSegment());
    writer(written);
    const std::string text = writer.Text();
    TQuReader(TQu::TransientSegment(), text)(fromFile);
    EXPECT_EQ(fromFile, written);

    // A line that knows just one of the three fields: Lines becomes 7, while size 1 and the name
    // Grid stay from the defaults.
    line = ThroughFile([](std::wstring& arguments) {
        int32_t lines = 7;
        ZOxRequestArguments(arguments, true)(L"Lines", lines);
    });
    GridSettings older;
    ZOxRequestArguments(line, false).Fields(older);
    EXPECT_EQ(older, (GridSettings{1, 7, L"Grid"})) << "what is missing keeps its default";
}

TEST_F(TranscriptTest, AMissingOrWrongValueIsAnErrorAndChangesNothing)
{
    // The text begins with a number, but 5 must not be taken from it.
    const std::wstring line =
        ThroughFile([&](std::wstring& written) { transcript->PutString(written, L"Text", L"5 apples"); });
    int32_t number = 7;
    PkGePoint3d point{1, 2, 3};
    TQuRef<Bar> bar = Add(L"a");
    const TQuRef<Bar> before = bar;
    // The first name exists with a value of the wrong kind, the second doesn't exist; both must
    // leave the three variables as they are.
    for (const std::wstring_view name : {L"Text", L"Missing"}) {
        EXPECT_TRUE(transcript->GetInt(line, name, number).IsError());
        EXPECT_TRUE(transcript->GetPoint3(line, name, point).IsError());
        EXPECT_TRUE(transcript->GetTQuRef(line, name, bar).IsError());
    }
    EXPECT_EQ(number, 7);
    EXPECT_EQ(point, PkGePoint3d(1, 2, 3));
    EXPECT_EQ(bar, before);
}

TEST_F(TranscriptTest, ReplayMakesTheSameModelWithTheSameIds)
{
    const TQuRef<Bar> a = Add(L"a");
    // A bar made and undone may affect the numbers of later ones. Replay follows these two lines
    // as well, so b must be found under its old number.
    Add(L"undone");
    part->Undo();
    const TQuRef<Bar> b = Add(L"b \"quoted\"", 2, a);
    ZOxGenericCompositeRequest both(MSG_ZO_CHANGE, TQU_CHANGES_MODEL);
    both.AddRequest(MakeCounted<BarReq>(L"c", 3, b));
    both.AddRequest(MakeCounted<BarReq>(L"d"));
    EXPECT_TRUE(part->ProcessChangeRequest(both).IsOk());
    BarReq change(L"e", 4, b);
    change.changed = a;
    EXPECT_TRUE(part->ProcessChangeRequest(change).IsOk());
    part->Undo();
    part->Redo();
    // The count is taken before the replay, which adds its own lines to the same file.
    const std::vector<std::string> lines = FileLines();

    ZOxSceneDoc* other = app.NewDocument(QOxDocument::PartDocument);
    EXPECT_TRUE(transcript->Replay(file, other).IsOk());
    EXPECT_EQ(Describe(other), Describe(part));
    EXPECT_EQ(DescribeUndoSteps(other), DescribeUndoSteps(part));
    EXPECT_TRUE(other->GetTQuDb().MainSegment().Find(b.GetObjID()));

    // Replay is itself recorded; its lines say the same of another document.
    const std::vector<std::string> all = FileLines();
    // The replay writes as many lines as it reads, including the one that names the document, so
    // the second half is a complete transcript.
    ASSERT_EQ(all.size(), 2 * lines.size());
    // Recording ends before the file is overwritten with that second half.
    transcript->Stop();
    WriteFile({all.begin() + std::ptrdiff_t(lines.size()), all.end()});
    EXPECT_TRUE(transcript->Replay(file).IsOk()); // creates the document
    // The workbench's document, the one made above and the one this replay created.
    EXPECT_EQ(app.GetDocuments().size(), 3u);
    EXPECT_EQ(Describe(app.GetActiveDocument()), Describe(part));
}

TEST_F(TranscriptTest, ReplayStopsWhereALineCantBeFollowed)
{
    Add(L"a");
    Add(L"b");
    transcript->Stop();
    const std::vector<std::string> lines = FileLines();
    // 5000 groups inside each other, each properly closed: it is the depth that must be refused,
    // not a missing end.
    std::string nested;
    for (const char* mark : {"1 #begin name=Group ;\n", "1 #end ;\n"})
        for (int i = 0; i < 5000; ++i)
            nested += mark;
    const std::string bad[] = {
        nested,                                                // would take all memory
        lines[2].substr(0, lines[2].size() - 1),               // a crash cut it off
        "1 \"Unknown Request\" ;",                             //
        "1 \"Change Bar\" Bar=1:999 Name=c Length=1 ;",        // no such object
        "1 \"Change Bar\" Bar=- Name=c Length=101 Joined=- ;", // fails
        "2 \"Change Bar\" Bar=- Name=c Length=1 Joined=- ;",   // no such document
        "1 #begin name=Group ;",                               // has no end
        "",
    };
    for (const std::string& line : bad) {
        // The bad line is the third, after the document's line and bar a. The line for bar b
        // follows it, so a replay that went on would show in the model.
        WriteFile({lines[0], lines[1], line, lines[2]});
        ZOxSceneDoc* other = app.NewDocument(QOxDocument::PartDocument);
        const JAxResult result = transcript->Replay(file, other);
        EXPECT_EQ(result.GetId(), MSG_ZO_TRANSCRIPT_STOPPED) << line;
        EXPECT_NE(result.GetString().find(L"line 3:"), std::wstring::npos) << line;
        // What was replayed before the bad line stays; what the bad line began is taken back.
        EXPECT_EQ(Describe(other), "a 1");
        EXPECT_FALSE(transcript->IsReplaying());
    }
    PumpMessages(); // who replays hears of it, not the user
    EXPECT_TRUE(transcript->Replay("/nowhere/transcript", part).IsError());
    EXPECT_TRUE(transcript->Record("/nowhere/transcript").IsError());
    // A failed start must not leave the recorder believing that it records.
    EXPECT_FALSE(transcript->IsRecording());
}

TEST_F(TranscriptTest, WhatALineLacksKeepsItsDefault)
{
    const TQuRef<Bar> a = Add(L"a");
    transcript->Stop();
    // The second line makes a bar from defaults alone, without a name and with length 1. The third
    // has an argument that the request doesn't know, which is ignored.
    WriteFile({"1 #document type=1 ;", "1 \"Change Bar\" ;", "1 \"Change Bar\" Name=b Older=3 ;",
               "1 \"Change Bar\" Bar=1:" + std::to_string(a.GetObjID()) + " Length=4 ;"});
    const JAxResult result = transcript->Replay(file, part);
    EXPECT_TRUE(result.IsOk()) << JAx::MakeNarrowString(result.GetString());
    // The last line names no Name, so bar a gets the request's default, an empty one, and is shown
    // as " 4". What is missing takes the default of the request, not the bar's present value.
    EXPECT_EQ(Describe(part), " 4,  1, b 1");
}

TEST_F(TranscriptTest, GeometryIsNamedAcrossRecomputedBodies)
{
    // Boxes of different heights are made with the same last argument, so their faces can be
    // matched by id.
    const auto makeBox = [](double height) { return vyx::create_box({0, 0, 0}, {4, 3, height}, {1}); };
    std::vector<_GeomId> ids, read;
    for (const VYxFACE& face : vyx::get_all_faces(makeBox(1)))
        ids.push_back(face.GetId());
    const std::wstring line =
        ThroughFile([&](std::wstring& written) { transcript->PutENTITYVect(written, L"Faces", ids); });
    EXPECT_TRUE(transcript->GetACISEntityIdVect(line, L"Faces", read).IsOk());
    EXPECT_EQ(read, ids);

    // The other box comes first and is made with {2}. Each id must pass over it and find the face
    // at the same place in the taller box.
    const std::vector<VYxBODY> bodies{vyx::create_box({0, 0, 0}, {1, 1, 1}, {2}), makeBox(2)};
    for (size_t i = 0; i < ids.size(); ++i)
        EXPECT_EQ(vyx::find_entity(bodies, read[i]), vyx::get_all_faces(bodies[1])[i]);
    // An id that no face bears finds nothing, rather than something near it.
    EXPECT_FALSE(vyx::find_entity(bodies, {"F9.9"}));
}

TEST_F(TranscriptTest, ANameBelongsToOneClassUntilItsLibraryLeaves)
{
    // The name is already taken by BarReq, so the registration is refused and the earlier one
    // stays in force.
    EXPECT_FALSE(transcript->RegisterRequest(RUNTIME_CLASS(ZOxNoTxnRequest), L"Change Bar"));
    EXPECT_EQ(transcript->GetRequestName(RUNTIME_CLASS(BarReq)), L"Change Bar");
    {
        // The name lasts as long as this object: after the block the class has none.
        const auto registration = transcript->RegisterRequest(RUNTIME_CLASS(ZOxNoTxnRequest), L"Temporary");
        EXPECT_TRUE(registration);
        EXPECT_EQ(transcript->GetRequestName(RUNTIME_CLASS(ZOxNoTxnRequest)), L"Temporary");
    }
    EXPECT_EQ(transcript->GetRequestName(RUNTIME_CLASS(ZOxNoTxnRequest)), L"");
}

} // namespace
