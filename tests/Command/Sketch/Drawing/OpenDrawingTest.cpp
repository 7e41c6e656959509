/*
 * Runs the command that opens a model's drawing, and the import of a drawing into a sketch, on
 * real files in a temporary folder. The fixture saves a part there, Put adds drawings around it,
 * and Open executes the command and turns the outcome into one string. Files add up within a test,
 * so the order of the Put calls decides what each Open can find. The project file outlives a
 * fixture, so the destructor clears it.
 */
#include "Bench.h"
#include "Command/Sketch/Drawing/ImportPELMCmd.h"
#include "JAx/Util.h"
#include "QvSrv/Document/OptionsUtil.h"
#include "Windows/Question.h"
#include "Windows/System/Registry.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Util.h"

#include <fstream>

namespace {

class OpenDrawing : public testing::Test
{
protected:
    OpenDrawing()
    {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder / "model");
        // The drawing is saved as a pattern for Put to copy. The part comes last so that it is the
        // active document, whose command Open runs.
        bench.Play({"drawing", "save any.qdv", "part", "save model/wheel.part"});
        document = bench.GetApplication().GetActiveDocument();
    }
    ~OpenDrawing() override { JAx::SetProjectFile({}); }

    void Put(const std::string& name)
    {
        const std::filesystem::path file = folder / name;
        std::filesystem::create_directories(file.parent_path());
        if (file.extension() == ".qdv")
            std::filesystem::copy_file(folder / "any.qdv", file);
        else
            std::ofstream(file) << (name.starts_with("foreign") ? "KDR Pelmora\n" : "KDR Zedadaro\n")
                                << "line 0 0 10 0\ncircle 5 5 2\n";
    }

    // The file that the command opens; "prompt" when it asks the user.
    std::string Open()
    {
        // The answer is given in advance because the question comes up inside Execute.
        GiveAnswer(L"Cancel");
        const size_t before = bench.GetApplication().GetDocuments().size();
        document->UI()->FindCommand(kOpenDrawing)->Execute();
        const bool hasAsked = !TakeQuestions().empty();
        ResetQuestions();
        const auto& documents = bench.GetApplication().GetDocuments();
        if (documents.size() == before)
            return hasAsked ? "prompt" : "nothing";
        ZOxSceneDoc* opened = documents.back().get();
        const std::filesystem::path path = opened->GetPathName();
        // A .kdr is shown without a path, so its title is all there is to report, and two files of
        // the same name look alike here.
        const std::string name = path.empty() ? "shown " + std::filesystem::path(opened->GetTitle()).string()
                                              : std::filesystem::relative(path, folder).string();
        ZOxUtil::GetApp()->CloseDocument(opened);
        return name;
    }

    static constexpr UINT kOpenDrawing = 20120; // of the host's command
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "drawings";
    Bench bench{folder};
    ZOxSceneDoc* document = nullptr;
};

TEST_F(OpenDrawing, LooksBelowTheModelThenInTheProject)
{
    EXPECT_EQ(Open(), "prompt");
    Put("model/1/2/3/4/5/6/wheel.qdv");
    EXPECT_EQ(Open(), "prompt") << "too deep";
    JAx::SetProjectFile((folder / "project/cars.project").wstring());
    Put("project/drawings/wheel.kdr");
    EXPECT_EQ(Open(), "shown wheel") << "the other type, in the project";
    Put("project/wheel.qdv");
    EXPECT_EQ(Open(), "project/wheel.qdv") << "its type comes first";
    // Five folders down is still searched, six was not. What lies below the model comes before the
    // project, yet the type counts more than the distance: wheel.kdr right beside the model
    // doesn't win.
    Put("model/1/2/3/4/5/wheel.qdv");
    EXPECT_EQ(Open(), "model/1/2/3/4/5/wheel.qdv");
    Put("model/wheel.kdr");
    EXPECT_EQ(Open(), "model/1/2/3/4/5/wheel.qdv");
    WIxOptionsUtil::SetDefaultFileTypeIsQdv(false);
    EXPECT_EQ(Open(), "shown wheel") << "the user prefers the other type";
}

TEST_F(OpenDrawing, LeavesDrawingsOfTheOtherProgramToTheUser)
{
    std::ofstream(folder / "model/wheel.kdr") << "KDR Pelmora\nline 0 0 10 0\n";
    EXPECT_EQ(Open(), "prompt");
}

TEST_F(OpenDrawing, IsThereForDocumentsWithAFile)
{
    EXPECT_EQ(bench.Print("command ID_OPEN_DRAWING"), "enabled\n");
    bench.Play({"part"});
    EXPECT_EQ(bench.Print("command ID_OPEN_DRAWING"), "disabled\n");
}

TEST_F(OpenDrawing, IsInsertedWithTheOptionsOfTheFile)
{
    std::ofstream(folder / "plan.kdr") << "KDR Pelmora\nunits 2\nextents 1 2 5 2\nline 1 2 5 2\n";
    bench.Play({"sketch \"XY Plane\"", "edit sketch Sketch1", "answer Cancel", "command ID_IMPORT_PELM"});
    EXPECT_THAT(bench.Print("model"), testing::Not(testing::HasSubstr("line")));
    ZOxApp& application = *ZOxUtil::GetApp();
    // The import has to leave no current options behind, even if there were some when it began.
    application.SetCurrentFileOptions(std::make_unique<ZOxFileOptions>());
    bench.Play({"answer file plan.kdr", "command ID_IMPORT_PELM"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("from 1 2 to 5 2")) << "where it lies in its drawing";
    EXPECT_EQ(application.GetCurrentFileOptions(), nullptr);
}

TEST(InsertIntoSketch, IsToldToTheTranslatorThatHasSettings)
{
    const std::wstring key = JAxUtil::GetFullSoftwareKey() + L"\\Translators\\KDR";
    const auto read = [&] {
        return ReadRegistryValue(HKEY_CURRENT_USER, key + L"\\InsertingIntoSketch", L"InsertingIntoSketch");
    };
    // Without a key for the translator the call succeeds and writes nothing. Writing the Version
    // value creates the key, and from then on TRUE or FALSE is stored as text.
    EXPECT_TRUE(WUxImportPELMCmd::SetInsertToSketchKey(true));
    EXPECT_FALSE(read());
    WriteRegistryValue(HKEY_CURRENT_USER, key, L"Version", {std::wstring(L"1")});
    for (const bool isIntoSketch : {true, false}) {
        EXPECT_TRUE(WUxImportPELMCmd::SetInsertToSketchKey(isIntoSketch));
        EXPECT_EQ(read(), (RegistryValue{std::wstring(isIntoSketch ? L"TRUE" : L"FALSE")}));
    }
}

} // namespace
