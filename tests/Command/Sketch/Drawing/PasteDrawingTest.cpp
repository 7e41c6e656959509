/*
 * Pastes drawings from the clipboard into sketches and checks where and how they arrive. A file is
 * written, the clipboard gets its name and a base point, and Paste sends the command the
 * framework's event: without accept it only asks, with accept it starts the command, and a click
 * or the menu then places the drawing. The paste settings are one shared object, so the fixture
 * resets them before each of its tests. The last test looks at the clipboard record by itself.
 */
#include "Bench.h"
#include "Command/Sketch/Drawing/PastePelmSettings.h"
#include "Command/Sketch/Drawing/Resources.h"
#include "QvSrv/Document/ClipboardUtil.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Resources.h"

#include <cstring>
#include <fstream>

using testing::HasSubstr;
using testing::Not;

namespace {

// A rectangle of 100 by 50 units whose lower left corner lies at (20, 10), and a circle in it.
constexpr char kDrawing[] = "extents 20 10 120 60\n"
                            "line 20 10 120 10\nline 120 10 120 60\nline 120 60 20 60\nline 20 60 20 10\n"
                            "circle 70 35 10\n";

class PasteDrawing : public testing::Test
{
protected:
    PasteDrawing()
    {
        QVxPastePelmSettings::Get() = {};
        bench.Play({"part", "sketch \"XY Plane\"", "size 900 600", "view top"});
    }

    void Write(const std::string& content) const { std::ofstream(file) << content; }

    // What the framework does with the clipboard. Answers whether the command would paste it.
    bool Paste(bool accept)
    {
        COleDataObject clipboard;
        clipboard.AttachClipboard();
        ZOxDataObject data(clipboard, nullptr, ZOxDataObject::Paste, accept);
        bench.GetApplication()
            .GetActiveDocument()
            ->UI()
            ->FindCommand(ID_PASTE_PELM)
            ->OnCmdMsg(ID_ACCEPT_DATA, CN_FRAMEWORK_EVENT, &data, nullptr);
        return data.GetAccepted();
    }
    void PasteIntoSketch(const std::string& basePoint)
    {
        bench.Play({"edit sketch Sketch1", "clipboard drawing drawing.kdr " + basePoint});
        EXPECT_TRUE(Paste(false));
        Paste(true);
    }

    const std::filesystem::path folder = testing::TempDir();
    const std::filesystem::path file = folder / "drawing.kdr";
    Bench bench{folder};
};

TEST_F(PasteDrawing, PutsTheBasePointWhereTheUserClicks)
{
    // The lowest line runs from 20 10 to 120 10. In millimetres it is 10 cm long and, with its
    // left end as base point, goes from the click at 2 3 to 12 3. In centimetres with base point
    // 120 60 it starts at 2 - 100 = -98 and 3 - 50 = -47. With base point 0 0 the 20 and 10 mm
    // remain: 2 + 2 = 4 and 3 + 1 = 4.
    const struct
    {
        std::string units, basePoint;
        const char* lowestLine;
    } cases[] = {
        {"units 3\n", "20 10", "from 2 3 to 12 3"},       // millimetres
        {"units 2\n", "120 60", "from -98 -47 to 2 -47"}, // centimetres, placed by the upper right corner
        {"units 77\n", "20 10", "from 2 3 to 12 3"},      // unknown ones
        {"", "0 0", "from 4 4 to 14 4"},                  // copied with a point far from the objects
    };
    for (const auto& [units, basePoint, lowestLine] : cases) {
        SCOPED_TRACE(units + basePoint);
        Write("KDR Pelmora\n" + units + kDrawing);
        PasteIntoSketch(basePoint);
        bench.Play({"move at 0 0 0", "click at 2 3 0"});
        EXPECT_THAT(bench.Print("model"), HasSubstr(lowestLine));
        bench.Play({"undo"}); // one step
        EXPECT_THAT(bench.Print("model"), Not(HasSubstr("line")));
    }
}

TEST_F(PasteDrawing, ReadsItAsTheOptionsSay)
{
    Write(std::string("KDR Pelmora\n") + kDrawing);
    PasteIntoSketch("20 10");
    const auto openOptions = [&](const std::vector<std::string>& steps) {
        bench.Play({"answer Paste Options..."});
        // The answer for the menu is given before the right click, and the dialog's steps go into
        // the same Play as the click that opens it.
        std::vector<std::string> all{"rightclick at 0 0 0"};
        all.insert(all.end(), steps.begin(), steps.end());
        bench.Play(all);
    };
    const std::string constrain = std::to_string(IDC_PELM_CONSTRAIN), join = std::to_string(IDC_PELM_JOIN_ENDS);
    openOptions({"push " + constrain, "push " + std::to_string(IDC_PELM_USE_CHOSEN_UNITS),
                 "choose " + std::to_string(IDC_PELM_CHOSEN_UNITS) + " inch", "push IDOK"});
    bench.Play({"click at 2 3 0"});
    const std::string joined = bench.Print("model");
    // 100 inches are 254 cm, and 2 + 254 = 256.
    EXPECT_THAT(joined, HasSubstr("from 2 3 to 256 3")) << "100 inches";
    EXPECT_THAT(joined, HasSubstr("horizontal"));
    EXPECT_THAT(joined, HasSubstr("vertical"));

    bench.Play({"undo"});
    Paste(true);
    // Constraining is still switched on from the first round, as the settings last from one paste
    // to the next. This push switches joining off.
    openOptions({"push " + join, "push IDOK"});
    bench.Play({"click at 2 3 0"});
    EXPECT_THAT(bench.Print("model"), Not(HasSubstr("horizontal"))) << "only joined lines are constrained";

    bench.Play({"undo"});
    Paste(true);
    openOptions({"push " + std::to_string(IDC_PELM_AS_BLOCK), "push IDOK"});
    bench.Play({"click at 2 3 0"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("Block1"));
}

TEST_F(PasteDrawing, DoneInTheMenuPutsItAtTheOrigin)
{
    Write(std::string("KDR Pelmora\n") + kDrawing);
    PasteIntoSketch("20 10");
    // The base point 20 10 goes to the origin, and the place of the right click, 2 3, has no
    // influence.
    bench.Play({"answer Done", "rightclick at 2 3 0"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("from 0 0 to 10 0"));
}

TEST_F(PasteDrawing, EndsWithNothingWhenItCannotBe)
{
    Write("no drawing");
    PasteIntoSketch("0 0");
    bench.Play({"answer OK", "click at 2 3 0"}); // a message
    EXPECT_THAT(bench.Print("model"), Not(HasSubstr("line")));

    Write(std::string("KDR Pelmora\n") + kDrawing);
    Paste(true);
    bench.Play({"key Esc", "click at 2 3 0"});
    EXPECT_THAT(bench.Print("model"), Not(HasSubstr("line")));

    Paste(true);
    EXPECT_THAT(bench.Print("status"), HasSubstr("drawing"));
    bench.Play({"end sketch", "move at 1 1 0"});
    EXPECT_THAT(bench.Print("status"), Not(HasSubstr("drawing"))) << "there is no sketch for it";

    // The clipboard still holds the record. What changes the answer is the file it names.
    std::filesystem::remove(file);
    EXPECT_FALSE(Paste(false)) << "the drawing is gone";
}

TEST_F(PasteDrawing, LeavesTheRestToOthersOutsideOfSketches)
{
    // Both the document and the file name matter: in a drawing, zrkclpdata.kdr leads to the same
    // calls as a part does, while another name leads to a different first one.
    const struct
    {
        const char *document, *file, *calls;
    } cases[] = {
        {"part", "drawing.kdr", "29841\nCommandNameEvent 34712\n"},
        {"drawing", "drawing.kdr", "30167\nCommandNameEvent 34712\n"},
        {"drawing", "zrkclpdata.kdr", "29841\nCommandNameEvent 34712\n"},
    };
    for (const auto& [document, name, calls] : cases) {
        std::ofstream(folder / name) << "KDR Pelmora\n";
        bench.Play({document, std::string("clipboard drawing ") + name + " 0 0"});
        Paste(true);
        bench.Play({"wait 0"});
        EXPECT_EQ(bench.Print("calls"), calls) << document << " " << name;
    }
}

TEST(PelmoraClipboard, HoldsARecordOfEitherKind)
{
    COleDataObject clipboard;
    clipboard.AttachClipboard();
    EXPECT_FALSE(QVxClipboardUtil::GetPelmoraData(clipboard));

    // With its final zero this fills a field of 260 characters, so one character more is refused
    // below.
    const std::wstring longest(259, L'ö');
    ASSERT_TRUE(QVxClipboardUtil::SetPelmoraData({longest, L"house.kdr", {1, 2, 3}}));
    const auto wide = QVxClipboardUtil::GetPelmoraData(clipboard);
    ASSERT_TRUE(wide);
    EXPECT_EQ(wide->temporaryFile, longest);
    EXPECT_EQ(wide->sourceDrawing, L"house.kdr");
    EXPECT_EQ(wide->basePoint, (PkGePoint3d{1, 2, 3}));
    EXPECT_FALSE(QVxClipboardUtil::SetPelmoraData({longest + L'x', {}, {}})) << "too long for the record";

    // The record has two names of 260 bytes, 8 bytes left at zero and three doubles from 528 on:
    // 528 + 24 = 552. Taking off the last byte further down cuts into the base point.
    std::vector<std::byte> narrow(552);
    const double basePoint[] = {4, 5, 6};
    // The 16 bytes are 15 characters and the final zero.
    std::memcpy(narrow.data(), "/tmp/copied.kdr", 16);
    // This name ends where its field does, so reading has to stop after 260 characters by itself.
    std::memset(narrow.data() + 260, 'x', 260); // without a final zero
    std::memcpy(narrow.data() + 528, basePoint, sizeof(basePoint));
    const auto put = [&](std::vector<std::byte> data) {
        OpenClipboard(nullptr);
        EmptyClipboard();
        SetClipboardData(RegisterClipboardFormat(L"PelmoraDrawing"), std::move(data));
        CloseClipboard();
        return QVxClipboardUtil::GetPelmoraData(clipboard);
    };
    const auto read = put(narrow);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->temporaryFile, L"/tmp/copied.kdr");
    EXPECT_EQ(read->sourceDrawing, std::wstring(260, L'x'));
    EXPECT_EQ(read->basePoint, (PkGePoint3d{4, 5, 6}));
    narrow.pop_back();
    EXPECT_FALSE(put(narrow)) << "it is cut off";
}

} // namespace
