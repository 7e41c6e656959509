// What of older styles comes into a material library, and what is told when some of it can't.
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "Request/Material/MigrateColorMaterialXMLReq.h"
#include "Request/Material/Resources.h"
#include "Workbench.h"

#include <filesystem>
#include <fstream>

namespace {
using testing::ElementsAre;
using Util = KUxTavrineUtil;

// Writes small files of older styles, migrates them into a library and checks the names and values
// found there and the message that comes back. Each test works in a folder named after itself,
// where the library is made too. Write replaces a style file, Migrate hands the folder and the
// library's path to the request, and the lists of names are then read from the library manager.
// That manager and the switch for generic styles outlast a test, so the destructor puts both back.
class Migration : public Workbench
{
protected:
    Migration() { std::filesystem::create_directory(folder); }
    ~Migration() override
    {
        // The libraries are let go before the folder is removed, since Windows doesn't delete a
        // file that is held open.
        libraries.UnloadLibs();
        Util::SetMigrateColorStylesToGeneric(false);
        std::filesystem::remove_all(folder);
    }

    void Write(const char* file, const std::string& styles)
    {
        std::ofstream(folder / file) << "<Styles Version=\"1\">" << styles << "</Styles>";
    }
    // The number of the message is returned, and 0 when there is nothing to tell.
    uint32_t Migrate(bool colorsOnly = false)
    {
        return part
            ->ProcessNoTxnRequest(*MakeCounted<QVxMigrateColorMaterialXMLReq>(folder.wstring(), path, colorsOnly))
            .GetId();
    }
    std::vector<std::wstring> NamesOf(const char* collection)
    {
        std::vector<std::wstring> names;
        // A library that isn't loaded gives an empty list, just as one without definitions does.
        if (KUxTavrineLib* library = libraries.FindTavrineLibByPath(path))
            for (const KUxTavrineDefinitionPtr& definition : library->GetDefinitions(collection))
                names.push_back(definition->GetUIName());
        return names;
    }
    std::vector<std::wstring> GetColors() { return NamesOf(KUxStylesManager::c_RenderingCollection); }
    std::vector<std::wstring> GetMaterials() { return NamesOf(KUxStylesManager::c_MaterialCollection); }

    // Members are made in the order of their declaration: the file needs the folder and the path
    // needs the file. All are ready when the constructor's body creates the folder.
    const std::filesystem::path folder =
        std::filesystem::absolute(testing::UnitTest::GetInstance()->current_test_info()->name());
    const std::filesystem::path file = folder / "Company.mrvqlib";
    const std::wstring path = file.wstring();
    KUxTavrineLibManager& libraries = KUxTavrineLibManager::GetTavrineLibManager();
};

TEST_F(Migration, TellsOfTheFirstStyleThatIsDamaged)
{
    // Odd has two numbers for a colour that takes three, and the 300 of Loud is above 255. Both
    // are left out, yet Blue behind them still comes in.
    Write("Appearances.xml", "<Other/><Style Name='Red' Color='255 0 0'/><Style Name='Odd' Color='1 2'/>"
                             "<Style Name='Loud' Color='300 0 0'/><Style Name='Blue' Color='0 0 255'/>");
    Write("Materials.xml", "<Style Name='Wall' Density='1.8'/>");
    EXPECT_EQ(Migrate(), MSG_MIGRATION_DAMAGED_STYLE);
    EXPECT_THAT(GetColors(), ElementsAre(L"Red", L"Blue"));
    EXPECT_THAT(GetMaterials(), ElementsAre()); // they may refer to the colour that is missing
}

TEST_F(Migration, KeepsWhatTheLibraryHas)
{
    Write("Appearances.xml", "<Style Name='Red' Color='255 0 0' Schema='MetalSchema'/>");
    Write("Materials.xml", "<Style Name='Lead' Density='11.3' Appearance='Grey'/>");
    // With colours only, Lead stays out although its file is there; the second call brings it.
    EXPECT_EQ(Migrate(true), 0);
    EXPECT_THAT(GetMaterials(), ElementsAre());
    // Names are compared without regard to case: red meets the Red of the library and doesn't
    // replace it, so the colour stays 255 0 0.
    Write("Appearances.xml",
          "<Style Name='red' Color='0 255 0'/><Style Name='Gold' Color='9 9 9' Schema='MetalSchema'/>");
    Util::SetMigrateColorStylesToGeneric(true);
    EXPECT_EQ(Migrate(), 0); // the grey that isn't there is worth a warning only
    EXPECT_THAT(GetColors(), ElementsAre(L"Red", L"Gold"));
    EXPECT_THAT(GetMaterials(), ElementsAre(L"Lead"));
    KUxTavrineLib& library = *libraries.FindTavrineLibByPath(path);
    const KUxTavrineAssetPtr red = library.InstantiateAsset(KUxStylesManager::c_RenderingCollection, L"Red"),
                             gold = library.InstantiateAsset(KUxStylesManager::c_RenderingCollection, L"Gold");
    EXPECT_EQ(Util::GetAppearanceColor(red), (JOxColor{1, 0, 0}));
    EXPECT_EQ(red->GetSchemaName(), L"MetalSchema");
    // The switch works on what is newly taken over. Gold becomes generic, while Red keeps the
    // schema it came with before.
    EXPECT_EQ(gold->GetSchemaName(), L"GenericSchema");
}

TEST_F(Migration, FindsPicturesBesideTheOlderLibrary)
{
    Write("Appearances.xml", "<Style Name='Brick' Color='180 70 50' Texture='brick.png'/>");
    EXPECT_EQ(Migrate(), 0);
    const KUxTavrineAssetPtr brick =
        libraries.FindTavrineLibByPath(path)->InstantiateAsset(KUxStylesManager::c_RenderingCollection, L"Brick");
    const std::vector<KUxTavrineAssetPtr> pictures = KUxTavrineTextureUtil::GetTextures(brick);
    ASSERT_EQ(pictures.size(), 1);
    // No picture is written by this test: the bare name is completed with the folder of the style
    // file, whether the picture exists or not.
    EXPECT_EQ(KUxTavrineTextureUtil::GetFile(pictures.front()), (folder / "brick.png").wstring());
}

TEST_F(Migration, MakesALibraryAnewWhoseFileIsGone)
{
    Write("Appearances.xml", "<Style Name='Red' Color='255 0 0'/>");
    EXPECT_EQ(Migrate(), 0);
    // The library is still loaded when its file goes. The next migration starts an empty one, so
    // Red doesn't come back.
    std::filesystem::remove(file);
    Write("Appearances.xml", "<Style Name='Blue' Color='0 0 255'/>");
    Write("Materials.xml", "<Style Name='Wall' Density='1.8' Appearance='Blue'/>");
    EXPECT_EQ(Migrate(), 0);
    // Loaded again from the disk, so the names below are those that were really saved.
    libraries.UnloadLibs();
    ASSERT_TRUE(libraries.LoadTavrineLibByPath(path));
    EXPECT_THAT(GetColors(), ElementsAre(L"Blue"));
    EXPECT_THAT(GetMaterials(), ElementsAre(L"Wall"));
}

TEST_F(Migration, LeavesALibraryAloneThatItCannotChange)
{
    EXPECT_EQ(Migrate(), 0); // there is nothing to take over, and no library for it
    EXPECT_FALSE(std::filesystem::exists(file));

    Write("Appearances.xml", "<Style Name='Red' Color='255 0 0'/>");
    // The library can't be read, and the first line of its file shows that it wasn't written over.
    std::ofstream(file) << "damaged";
    EXPECT_NE(Migrate(), 0);
    std::string content;
    std::getline(std::ifstream(file), content);
    EXPECT_EQ(content, "damaged");

    std::filesystem::remove(file);
    ASSERT_TRUE(libraries.CreateTavrineLib(path, L"Company"));
    // This marks the loaded library. Red still waits in the style file, so there is something to
    // write and the request has to refuse.
    libraries.FindTavrineLibByPath(path)->SetReadOnly();
    EXPECT_EQ(Migrate(), MSG_MIGRATION_READ_ONLY);

    // The first 20 bytes are the opening tag and the next 20 end within the word Color, so the
    // file is cut in the middle of a style. This is told although the library is still read-only.
    std::filesystem::resize_file(folder / "Appearances.xml", 40);
    EXPECT_EQ(Migrate(), MSG_MIGRATION_DAMAGED_FILE);
}
} // namespace
