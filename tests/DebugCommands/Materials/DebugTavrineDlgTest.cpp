/*
 * Exports, copies and compares libraries of materials. The MaterialTools tests write real
 * libraries into a folder of their own, drive the dialog through Bench and read the files and
 * messages that result; the MaterialComparison tests skip the dialog and give XML straight to
 * TavrineCompareState. In the played lines an answer stands before the push or choice that asks
 * for it, because the dialog waits for it there.
 */
#include "Bench.h"
#include "DebugCommands/Materials/TavrineCompareState.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "Windows/Question.h"
#include "Windows/System/Path.h"

#include <gmock/gmock.h>

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

class MaterialTools : public testing::Test
{
protected:
    MaterialTools()
    {
        std::filesystem::remove_all(m_folder);
        std::filesystem::create_directories(m_folder / "other");
    }
    ~MaterialTools() override { std::filesystem::remove_all(m_folder); }

    KUxTavrineLib* MakeLibrary(const char* file, const wchar_t* appearance)
    {
        KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
        KUxTavrineLib* const library = manager.CreateTavrineLib(FromPath(m_folder / file), FromUtf8(file));
        const KUxTavrineAssetPtr asset = KUxTavrineUtil::MakeAppearance(appearance, {1, 0, 0});
        library->AddAssetToLibrary(asset);
        EXPECT_TRUE(manager.CommitLibrary(*library).IsOk());
        return library;
    }

    // The process ID keeps test runs side by side out of each other's folder. The folder must be
    // declared before m_bench, which is built from it.
    const std::filesystem::path m_folder =
        std::filesystem::path(testing::TempDir()) / ("materials-" + std::to_string(getpid()));
    Bench m_bench{m_folder};
};

KUxXmlElement Parse(std::wstring_view text)
{
    KUxXmlElement element;
    EXPECT_TRUE(element.xml(text));
    return element;
}

} // namespace

TEST_F(MaterialTools, ExportLibrariesOfAnyName)
{
    MakeLibrary("1 \"A&B\": <new>?.xml", L"\"Red\" <&> 5/8\": \u00fc");
    MakeLibrary("other/Favorites.xml", L"Other"); // the application has one of that name
    m_bench.Play({"switch ZedadaroTestToolbar", "part", "command ID_DEBUG_MATERIALS", "answer " + m_folder.string(),
                  "answer OK", "push IDC_DEBUG_MATERIALS_EXPORT_ALL", "key Esc"});
    KUxXmlElement exported;
    // In the file name the quotes, the colon, the angle brackets and the question mark each become
    // an underscore, while & and blanks stay, and .xml is appended even after .xml. In the root
    // element & and blanks are replaced too, and an underscore goes in front because an XML name
    // can't begin with a digit.
    ASSERT_TRUE(exported.load(FromPath(m_folder / "1 _A&B__ _new__.xml.xml")));
    EXPECT_EQ(exported.GetName(), L"_1__A_B____new__.xml");
    EXPECT_EQ(exported.GetChildren().front().attribute_value(L"LocalUIName"), L"\"Red\" <&> 5/8\": \u00fc");
    EXPECT_TRUE(std::filesystem::exists(m_folder / "Favorites.xml.xml"));
    // Of the two libraries called Favorites.xml the second gets a number. It has the single
    // appearance made above, so neither export overwrote the other.
    ASSERT_TRUE(exported.load(FromPath(m_folder / "Favorites.xml (2).xml")));
    EXPECT_EQ(exported.GetChildren().size(), 1u);
}

TEST_F(MaterialTools, TellWhatCannotBeWritten)
{
    KUxTavrineLib* const library = MakeLibrary("Company.xml", L"Red");
    KUxTavrineLib* const other = MakeLibrary("Company.mrvqlib", L"Blue");
    std::filesystem::create_directories(m_folder / "SystemAppearance.xml.xml"); // in the way of the file
    const std::string company = "answer " + (m_folder / "Company").string();    // gets the ending of what is written
    m_bench.Play({"switch ZedadaroTestToolbar", "part", "command ID_DEBUG_MATERIALS",
                  // All others are written.
                  "answer " + m_folder.string(), "answer OK", "push IDC_DEBUG_MATERIALS_EXPORT_ALL",
                  // The files of open libraries stay as they are.
                  "choose IDC_DEBUG_MATERIALS_BASE Company.xml",
                  "choose IDC_DEBUG_MATERIALS_LIBRARY \"Company.xml (1)\"", "answer Save a Copy of the Library...",
                  company, "answer Yes", "answer OK", "choose right IDC_DEBUG_MATERIALS_LIBRARY \"Company.xml (1)\"",
                  "answer Export as XML...", company, "answer Yes", "answer OK",
                  "choose right IDC_DEBUG_MATERIALS_LIBRARY \"Company.xml (1)\"", "key Esc"});
    std::vector<std::wstring> told;
    // The answers to the folder and file dialogs and each Yes are left out; what remains are the
    // messages about failures, in the order they came.
    for (const Question& question : TakeQuestions())
        if (question.kind == QuestionKind::MessageBox && question.answer == L"OK")
            told.push_back(question.text);
    EXPECT_THAT(told, ElementsAre(AllOf(HasSubstr(L"can't be written"), HasSubstr(L"SystemAppearance"),
                                        Not(HasSubstr(L"Company"))),
                                  HasSubstr(L"can't be written"), HasSubstr(L"can't be written")));
    EXPECT_TRUE(std::filesystem::exists(m_folder / "Company.xml.xml"));
    // The refused copies must not have touched the open libraries either: each still has its own
    // appearance, and Red has not got into the other.
    EXPECT_TRUE(library->InstantiateAsset(KUxStylesManager::c_RenderingCollection, L"Red"));
    EXPECT_TRUE(other->InstantiateAsset(KUxStylesManager::c_RenderingCollection, L"Blue"));
    EXPECT_FALSE(other->InstantiateAsset(KUxStylesManager::c_RenderingCollection, L"Red"));
    KUxXmlElement file;
    ASSERT_TRUE(file.load(FromPath(m_folder / "Company.xml")));
    // An export names its root after the library, so another name shows that the library's own
    // file is still there.
    EXPECT_NE(file.GetName(), L"Company.xml");
    EXPECT_FALSE(file.GetChildren().empty());
}

TEST(MaterialComparison, FindsWhatEitherSideHas)
{
    struct Case
    {
        const wchar_t *base, *compare, *difference;
    };
    for (const Case& each : {
             Case{L"<a x='1'><b/></a>", L"<a x='1'><b/></a>", L"<d/>"},
             Case{L"<a x='1' y='2'/>", L"<a x='3' z='4'/>",
                  L"<d><x Baseline='1' Compare='3'/><y Baseline='2' Compare=''/><z Baseline='' Compare='4'/></d>"},
             Case{L"<a><b v='1'/><b v='2'/><c/></a>", L"<a><b v='1'/><b v='3'/><e f='5'/></a>",
                  L"<d><b><v Baseline='2' Compare='3'/></b><c Compare=''><c/></c><e Base=''><e f='5'/></e></d>"},
         }) {
        KUxXmlElement difference(L"d");
        const KUxXmlElement expected = Parse(each.difference);
        // The result has an element for each attribute or child that differs. In the second case x
        // changed from 1 to 3, y is missing in compare and z in base, and the missing side is
        // empty. In the third the b elements are paired in order, so only 2 and 3 differ, while c
        // and e are copied whole from the side that has them.
        EXPECT_EQ(TavrineCompareState::FindDifference(Parse(each.base), Parse(each.compare), difference),
                  !expected.GetChildren().empty());
        EXPECT_EQ(difference.xml(), expected.xml());
    }
}

TEST(MaterialComparison, CountsTheSameEachTime)
{
    const KUxXmlElement old = Parse(L"<Old><A LocalUIName='Both'><BaseSchema Value='S'/></A>"
                                    L"<A LocalUIName='Gone'><BaseSchema Value='S'/></A>"
                                    L"<A LocalUIName='Steel'><BaseSchema Value='PhysMatSchema'/></A>"
                                    L"<A LocalUIName='No schema'/></Old>");
    const KUxXmlElement changed = Parse(L"<New><A LocalUIName='Both'><BaseSchema Value='T'/></A>"
                                        L"<A LocalUIName='Added'><BaseSchema Value='S'/></A></New>");
    TavrineLibEntry base(L"Old", old), compare(L"New", changed);
    TavrineCompareState state;
    // The second round shows that Compare starts afresh: results left from before would make two
    // Steel entries or repeated elements. Steel is the only material, by its PhysMatSchema; among
    // the colours, the asset without a schema is left out.
    for (int time = 0; time < 2; ++time) {
        state.Compare(base, compare, TavrineAssetType::Materials);
        ASSERT_EQ(state.GetResults().size(), 1u);
        EXPECT_EQ(state.GetResults()[0].name, L"Steel");
        state.Compare(base, compare, TavrineAssetType::Colors);
        EXPECT_EQ(state.GetXmlOfKind(TavrineCompareResult::All).xml(),
                  Parse(L"<Compare_Result Asset_Type='Colors' Baseline='Old' Compare='New'>"
                        L"<Base_Only><A LocalUIName='Gone'><BaseSchema Value='S'/></A></Base_Only>"
                        L"<Compare_Only><A LocalUIName='Added'><BaseSchema Value='S'/></A></Compare_Only>"
                        L"<Diff><Both><BaseSchema><Value Baseline='S' Compare='T'/></BaseSchema></Both></Diff>"
                        L"</Compare_Result>")
                      .xml());
    }
}
