#include "Bench.h"
#include "Command/Document/Print/3DPreviewBar.h"
#include "Command/Document/Print/3DPrintPreview.h"
#include "QvSrv/Print/3DPrintContext.h"
#include "QvSrv/Print/DataManager.h"
#include "Windows/Question.h"
#include "Windows/System/Shell.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/3DPrintPreviewUtil.h"
#include "ZOUI/Command/CommandEvent.h"

#include <clocale>
#include <fstream>

namespace {

class Print3D : public testing::Test
{
protected:
    Print3D()
    {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
    }
    ~Print3D() override
    {
        QVx3DPrintContext::Get()->ResetMe();
        QVxDataManager::Instance()->SetOutputStructure(QVxDataManager::OneFile);
        TakeShellRequests();
    }

    std::wstring GetTitle() const { return bench.GetApplication().GetActiveDocument()->GetTitle(); }

    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "print";
    Bench bench{folder};
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
};

TEST_F(Print3D, OneTypedSizeGivesTheOthersInItsUnit)
{
    const struct
    {
        const char *control, *text;
        double scale;
        std::wstring length, width, height;
    } kCases[] = {
        {"2664", "1/2", 0.5, L"20.0000 mm", L"10.0000 mm", L"15.0000 mm"},
        {"2664", "2", 2, L"80.0000 mm", L"40.0000 mm", L"60.0000 mm"},
        {"2664", "1/3", 1 / 3.0, L"13.3333 mm", L"6.6667 mm", L"10.0000 mm"},
        {"3382", "1 in", 0.635, L"1 in", L"0.5000 in", L"0.7500 in"},
        {"4603", "10", 0.5, L"20.0000 mm", L"10", L"15.0000 mm"},
        {"3317", "3 cm/2", 0.5, L"20.0000 mm", L"10.0000 mm", L"3 cm/2"},
        {"3382", "0.0004 mm", 1e-5, L"0.0004 mm", L"0.0002 mm", L"0.0003 mm"},
    };
    bench.Play({"part", "box 0 0 0  4 3 2"});
    for (const auto& [control, text, scale, length, width, height] : kCases) {
        SCOPED_TRACE(text);
        bench.Play(
            {"command ID_3D_PRINT_SERVICE", std::string("set ") + control + " " + text, "push IDC_PRINT_PREVIEW"});
        const ScalingData& scaling = context.GetScalingData();
        EXPECT_NEAR(scaling.scale, scale, scale * 1e-9);
        EXPECT_EQ(scaling.lengthText, length);
        EXPECT_EQ(scaling.widthText, width);
        EXPECT_EQ(scaling.heightText, height);
        bench.Play({"push IDC_PREVIEW_CLOSE", "touch fields", "push IDC_PRINT_PREVIEW"});
        EXPECT_NEAR(context.GetScalingData().scale, scale, scale * 1e-9) << "the fields show fewer digits";
        bench.Play({"push IDC_PREVIEW_CLOSE", "push IDCANCEL"}); // back to the dialog, and out of it
        EXPECT_FALSE(context.UseMe());
    }
}

TEST_F(Print3D, ASpoiltSizeFollowsTheOthers)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_3D_PRINT_SERVICE", "set IDC_PRINT_LENGTH 5 deg",
                "set IDC_PRINT_SCALE 2", "push IDC_PRINT_PREVIEW"});
    EXPECT_EQ(context.GetScalingData().lengthText, L"80.0000 mm");
    bench.Play({"push IDC_PREVIEW_CLOSE", "set IDC_PRINT_LENGTH 4 in", "set IDC_PRINT_HEIGHT much",
                "set IDC_PRINT_SCALE 2.54", "push IDC_PRINT_PREVIEW"});
    EXPECT_EQ(context.GetScalingData().heightText, L"3.0000 in");
    bench.Play({"push IDC_PREVIEW_CLOSE", "push IDCANCEL"});
}

TEST_F(Print3D, SizesHaveTheUnitOfTheDocument)
{
    const std::pair<KYxUnitSimple, std::wstring> kUnits[] = {
        {KYxUnitSimple::Inch, L"1.5748 in"},
        {KYxUnitSimple::Foot, L"0.1312 ft"},
        {{KYxUnitSimple::Metre, 0.01}, L"4.0000 cm"},
        {KYxUnitSimple::Yard, L"40.0000 mm"},
    };
    bench.Play({"part", "box 0 0 0  4 3 2"});
    const auto units = KYxUnitManager::Of(bench.GetApplication().GetActiveDocument()->GetTQuDb());
    for (const auto& [unit, length] : kUnits) {
        KYxUnitSystem system;
        system.SetLength(unit);
        units->SetSystem(system);
        bench.Play({"command ID_3D_PRINT_SERVICE", "set IDC_PRINT_SCALE 1", "push IDC_PRINT_PREVIEW"});
        EXPECT_EQ(context.GetScalingData().lengthText, length);
        EXPECT_EQ(context.GetScalingData().scale, 1);
        bench.Play({"push IDC_PREVIEW_CLOSE", "push IDCANCEL"});
    }
}

TEST_F(Print3D, AFlatModelKeepsItsFlatSide)
{
    bench.Play({"part", "mesh 0 0 0  4 3 0", "command ID_3D_PRINT_SERVICE", "set IDC_PRINT_LENGTH 20 mm",
                "push IDC_PRINT_PREVIEW"});
    EXPECT_EQ(context.GetScalingData().scale, 0.5);
    EXPECT_EQ(context.GetScalingData().widthText, L"0.0000 mm");
    bench.Play({"push IDC_PREVIEW_CLOSE", "push IDCANCEL"});
}

TEST_F(Print3D, WrongSizesKeepTheDialogOpen)
{
    bench.Play({"part", "box 0 0 0  4 3 2"});
    for (const char* wrong : {"2664 0", "2664 -1", "2664 2 mm", "3382 much", "4603 0", "3317 5 deg"}) {
        SCOPED_TRACE(wrong);
        bench.Play(
            {"command ID_3D_PRINT_SERVICE", std::string("set ") + wrong, "answer OK", "push IDOK", "push IDCANCEL"});
        EXPECT_THAT(TakeQuestions().at(0).text, testing::HasSubstr(L"isn't valid"));
    }
    bench.Play({"command ID_3D_PRINT_SERVICE", "set IDC_PRINT_SCALE 5", "key ctrl A", "key Delete", "answer OK",
                "push IDOK", "push IDCANCEL"});
    EXPECT_EQ(TakeQuestions().size(), 1u) << "without a scale";
    EXPECT_TRUE(std::filesystem::is_empty(folder));
}

TEST_F(Print3D, PrintsNothingWhenThereIsNothingOrSomethingIsEdited)
{
    bench.Play({"part", "answer OK", "command ID_3D_PRINT_PREVIEW"});
    EXPECT_THAT(TakeQuestions().at(0).text, testing::HasSubstr(L"no body can be seen"));
    EXPECT_FALSE(KAxApp::Get()->In3DPrintPreviewMode());
    bench.Play({"command ID_3D_PRINT_SERVICE", "answer OK", "push IDOK", "push IDCANCEL"});
    EXPECT_THAT(TakeQuestions().at(0).text, testing::HasSubstr(L"no body can be seen"));

    bench.Play({"box 0 0 0  4 3 2", "sketch \"XY Plane\"", "edit sketch Sketch1"});
    for (const char* command : {"command ID_3D_PRINT_SERVICE", "command ID_3D_PRINT_PREVIEW"}) {
        bench.Play({"answer OK", command});
        EXPECT_THAT(TakeQuestions().at(0).text, testing::HasSubstr(L"Finish what you are editing"));
    }
    bench.Play({"end sketch", "command ID_3D_PRINT_PREVIEW"});
    EXPECT_TRUE(KAxApp::Get()->In3DPrintPreviewMode());
}

TEST_F(Print3D, ThePreviewLeavesOnlyTheViewToTheUser)
{
    bench.Play({"part", "part", "box 0 0 0  4 3 2", "click at 2 1.5 2"});
    const std::string selection = bench.Print("selection");
    bench.Play({"command ID_3D_PRINT_PREVIEW"});
    EXPECT_EQ(GetTitle(), L"Document2 - 3D Print Preview");
    for (const char* locked : {"24619", "57600", "57603", "57643", "29809", "29782"}) // delete, new, save, undo, ...
        EXPECT_EQ(bench.Print(std::string("command ") + locked), "disabled\n") << locked;
    bench.Play({"key ctrl N", "key Delete", "key ctrl F6"});
    EXPECT_EQ(GetTitle(), L"Document2 - 3D Print Preview");
    const std::string camera = bench.Print("camera");
    bench.Play({"command ID_VIEW_TOP"}); // from the top
    EXPECT_NE(bench.Print("camera"), camera);

    bench.Play({"key Space"}); // the keyboard works in the bar
    EXPECT_EQ(GetTitle(), L"Document2");
    EXPECT_EQ(bench.Print("selection"), selection);
    EXPECT_EQ(bench.Print("dialog"), "") << "the bar goes with the preview";
    EXPECT_FALSE(KAxApp::Get()->In3DPrintPreviewMode());
}

TEST_F(Print3D, SurvivesTheEndOfItsDocuments)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_3D_PRINT_SERVICE", "set IDC_PRINT_SCALE 7",
                "push IDC_PRINT_PREVIEW", "unload", "load"});
    EXPECT_FALSE(KAxApp::Get()->In3DPrintPreviewMode());
    EXPECT_FALSE(context.GetPreviewDoc());
    EXPECT_FALSE(context.GetOriginalDoc());
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_3D_PRINT_PREVIEW"});
    EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("684 bytes"));
    EXPECT_FALSE(context.UseMe()) << "that was another document's";
    bench.Play({"push IDC_PREVIEW_SEND", "answer new sent.stl", "push IDOK"}); // from the preview to the service
    EXPECT_EQ(TakeShellRequests(), (std::vector<ShellRequest>{{L"print", {folder / "sent.stl"}}}));
}

TEST_F(Print3D, ObserversCanKeepItFromStarting)
{
    bench.Play({"part", "box 0 0 0  4 3 2"});
    std::vector<UINT> heard;
    TQuFunctionalObjectObserver observer([&](TQuEvent& event) {
        if (const auto* command = dynamic_cast<const ZOxCommandEvent*>(&event)) {
            heard.push_back(command->GetCommandId());
            event.Cancel();
        }
        return false;
    });
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), observer, kBeforeChange);
    bench.Play({"command ID_3D_PRINT_SERVICE", "command ID_3D_PRINT_PREVIEW"}); // no dialog comes
    EXPECT_EQ(heard, (std::vector<UINT>{29782, 29783}));
    EXPECT_EQ(GetTitle(), L"Document1");
}

TEST_F(Print3D, APreviewFromSaveCopyAsGoesBackThere)
{
    bench.Play({"part", "box 0 0 0  4 3 2"});
    ZOx3DPrintPreviewUtil::SetInSaveCopyAs(true);
    bench.Play({"command ID_3D_PRINT_PREVIEW"});
    EXPECT_EQ(context.GetWorkFlowFlag(), QVx3DPrintContext::SaveCopyAs);
    bench.Play({"answer new copy.stl", "push IDC_PREVIEW_CLOSE"});
    EXPECT_FALSE(ZOx3DPrintPreviewUtil::InSaveCopyAs());
    EXPECT_TRUE(std::filesystem::exists(folder / "copy.stl"));
    EXPECT_TRUE(TakeShellRequests().empty()) << "only what the print service gets is sent";
}

TEST_F(Print3D, ACopyInTheOwnFormatLeavesTheDocumentItsFile)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "save first.qpk", "box 5 0 0  6 1 1", "command ID_3D_PRINT_PREVIEW",
                "answer new copy.qpk", "push IDC_PREVIEW_SAVE_COPY"});
    EXPECT_EQ(GetTitle(), L"first");
    EXPECT_TRUE(bench.GetApplication().GetActiveDocument()->IsModified());
    bench.Play({"open copy.qpk"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("Box2"));
}

TEST_F(Print3D, APartInItsAssemblyIsPrintedAlone)
{
    bench.Play({"part", "box 0 0 0  1 1 1", "save cube.qpk", "assembly", "place cube.qpk 0 0 0 A",
                "place cube.qpk 3 0 0 B", "edit in place B", "command ID_3D_PRINT_PREVIEW"});
    EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("\"12\""));
    bench.Play({"push IDC_PREVIEW_CLOSE"});
    EXPECT_EQ(GetTitle(), L"Document2");
    bench.Play({"box 0 0 0  1 1 3"}); // still in the part
    bench.Play({"end edit", "command ID_3D_PRINT_PREVIEW"});
    EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("\"48\""));
}

TEST_F(Print3D, ShowsWhatTheAssemblyHasLeftOfItsParts)
{
    bench.Play({"part", "box 0 0 0  2 2 2", "save cube.qpk", "assembly", "place cube.qpk 0 0 0 A",
                "place cube.qpk 5 0 0 B", "carve 0 0 0  1 2 2", "browse A", "command ID_3D_PRINT_SERVICE",
                "push IDC_PRINT_SELECTED", "push IDC_PRINT_PREVIEW"});
    const ScalingData& scaling = context.GetScalingData();
    EXPECT_EQ(std::vector({scaling.sizeX, scaling.sizeY, scaling.sizeZ}), (std::vector<double>{1, 2, 2}));
    EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("\"12\""));
    bench.Play({"push IDC_PREVIEW_CLOSE", "push IDCANCEL"});
}

// --- Files -----------------------------------------------------------------------------------------------------------

TEST_F(Print3D, EachPartGetsItsFileAndNoneIsReplacedUnasked)
{
    QVxDataManager::Instance()->SetOutputStructure(QVxDataManager::FilePerPart);
    bench.Play({"part", "box 0 0 0  1 1 1", "save cube.qpk", "part", "box 0 0 0  2 2 2", "save block.qpk", "assembly",
                "place cube.qpk 0 0 0 A", "place block.qpk 5 0 0 B", "place cube.qpk 9 0 0 C"});
    std::ofstream(folder / "all_cube_2.stl") << "precious";
    for (const char* answer : {"No", "Yes"}) {
        bench.Play({"command ID_3D_PRINT_PREVIEW", "answer new all.stl", std::string("answer ") + answer,
                    "push IDC_PREVIEW_SAVE_COPY"});
        const bool isWritten = answer == std::string("Yes");
        for (const char* name : {"all_cube_1.stl", "all_block_1.stl"})
            EXPECT_EQ(std::filesystem::exists(folder / name), isWritten) << name;
        EXPECT_EQ(std::filesystem::file_size(folder / "all_cube_2.stl"), isWritten ? 684u : 8u);
    }
    EXPECT_FALSE(std::filesystem::exists(folder / "all.stl"));
}

TEST_F(Print3D, ACopyGetsTheExtensionOfTheChosenType)
{
    bench.Play({"part", "box 0 0 0  1 1 1", "command ID_3D_PRINT_PREVIEW", "push IDC_PREVIEW_SAVE_COPY",
                "choose IDC_FILE_TYPES Parts (*.qpk)", "set IDC_FILE_NAME " + (folder / "typed").string(),
                "push IDOK"});
    EXPECT_TRUE(std::filesystem::exists(folder / "typed.qpk"));
}

TEST_F(Print3D, WritesNoSizesThatTheFileCannotHold)
{
    bench.Play({"part", "box 0 0 0  1 1 1", "command ID_3D_PRINT_SERVICE", "set IDC_PRINT_SCALE 1e60",
                "answer new huge.stl", "answer OK", "push IDOK"});
    EXPECT_THAT(TakeQuestions().back().text, testing::HasSubstr(L"can't be written"));
    EXPECT_TRUE(std::filesystem::is_empty(folder));
    EXPECT_TRUE(TakeShellRequests().empty());
}

TEST_F(Print3D, ImportsOnlyWholeFiles)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_3D_PRINT_SERVICE", "answer new box.stl", "push IDOK", "part"});
    std::ifstream file(folder / "box.stl", std::ios::binary);
    const std::string whole{std::istreambuf_iterator<char>(file), {}};
    ASSERT_EQ(whole.size(), 684u);
    std::string notANumber = whole;
    notANumber.replace(84 + 12, 4, "\xFF\xFF\xFF\x7F", 4);
    for (const std::string& broken : {whole.substr(0, 683), whole.substr(0, 50), std::string("solid cube\nendsolid\n"),
                                      std::string(84, '\0'), notANumber, std::string()}) {
        std::ofstream(folder / "broken.stl", std::ios::binary) << broken;
        bench.Play({"answer file broken.stl", "answer OK", "command ID_IMPORT"});
        EXPECT_THAT(TakeQuestions().back().text, testing::HasSubstr(L"no binary STL file"));
        EXPECT_EQ(bench.Print("model"), "");
    }
    bench.Play({"record import.transcript", "answer file box.stl", "command ID_IMPORT"});
    const std::string model = bench.Print("model");
    EXPECT_THAT(model, testing::HasSubstr("facets 12 from 0 0 0 to 4 3 2"));
    const std::string camera = bench.Print("camera");
    bench.Play({"command ID_ZOOM_ALL"});
    EXPECT_EQ(bench.Print("camera"), camera) << "the first model fits into the view";
    bench.Play({"record rest.transcript", "undo"});
    EXPECT_EQ(bench.Print("model"), "");
    std::filesystem::remove(folder / "box.stl");
    bench.Play({"replay import.transcript"});
    EXPECT_EQ(bench.Print("model"), model);
}

TEST_F(Print3D, AnEditedSketchTakesInDrawings)
{
    bench.Play({"assembly"});
    EXPECT_EQ(bench.Print("command ID_IMPORT"), "disabled\n");
    bench.Play({"part", "sketch \"XY Plane\""});
    std::ofstream(folder / "plan.kdr") << "KDR Pelmora\nunits 3\nextents 0 0 10 10\nline 0 0 10 0\n";
    bench.Play({"edit sketch Sketch1", "answer file plan.kdr", "command ID_IMPORT"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("line"));
    bench.Play({"end sketch", "sketch3d", "edit sketch \"3D Sketch1\""});
    EXPECT_EQ(bench.Print("command ID_IMPORT"), "disabled\n");
}

TEST(PreviewBar, WritesCountsAndSizes)
{
    const std::pair<uint32_t, const wchar_t*> kSizes[] = {
        {1023, L"1023 bytes"}, {1024, L"1.00 KB"},       {1536, L"1.50 KB"},
        {1048576, L"1.00 MB"}, {1073741824, L"1.00 GB"}, {4294967295, L"4.00 GB"},
    };
    for (const auto& [size, text] : kSizes)
        EXPECT_EQ(QVx3DPreviewBar::FormatFileSize(size), text);
    EXPECT_EQ(QVx3DPreviewBar::FormatCount(1234567), L"1234567") << "the locale has no separator";
}

} // namespace
