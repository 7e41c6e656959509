#include "Bench.h"
#include "QvSrv/Family/MemberRequests.h"
#include "QvSrv/Family/TableRequests.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Component/PartDeselUtil.h"
#include "tqu/Desel.h"

namespace {
constexpr wchar_t kTable[] = L"names plate-00\ndefault B\n"
                             L"Member; d0 key; d1 key; d2 custom 10 mm to 40 mm step 5 mm; General:Title\n"
                             L"A; 100 mm; 30 mm; 20 mm; Wide\n"
                             L"plate-04; 40 mm; 50 mm; 20 mm\n"
                             L"B; 4 cm; 30 mm; 20 mm\n";

class FamilyTable : public testing::Test
{
protected:
    FamilyTable()
    {
        bench.Play({"part", "box 0 0 0  4 3 2"});
        EXPECT_TRUE(Do(*MakeCounted<QVxCreateTableRequest>(kTable)).IsOk());
    }

    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetActiveDocument(); }
    TQuRef<KYxDeselTable> Table() const { return QVxPartDeselUtil::GetTableAndDefaultRow(&Document()); }
    JAxResult Do(ZOxChangeRequest& request) const { return Document().ProcessChangeRequest(request); }
    bool IsRefused(ZOxChangeRequest& request) const // and the user is told
    {
        const JAxResult result = Do(request);
        GiveAnswer(L"OK");
        PumpMessages();
        return result.IsError() && TakeQuestions().size() == 1;
    }
    std::wstring Names() const
    {
        std::wstring names;
        for (int row = 1; row < Table()->NumRows(); ++row)
            names += QVxPartDeselUtil::GetRowName(Table(), row) + L" ";
        return names;
    }

    Bench bench{testing::TempDir()};
};
} // namespace

TEST_F(FamilyTable, TellsKeysAndLimits)
{
    EXPECT_EQ(QVxPartDeselUtil::GetKeyList(Table()), (std::vector<int>{1, 2}));
    EXPECT_EQ(QVxPartDeselUtil::GetFreeList(Table(), 1), (std::vector<int>{3}));
    EXPECT_EQ(QVxPartDeselUtil::GetDefaultRow(Table()), 3);
    std::wstring nominal, lower, upper;
    EXPECT_FALSE(QVxPartDeselUtil::GetMinMax(Table(), 1, 1, nominal, lower, upper));
    ASSERT_TRUE(QVxPartDeselUtil::GetMinMax(Table(), 1, 3, nominal, lower, upper));
    EXPECT_EQ(nominal + L"|" + lower + L"|" + upper, L"20 mm|10 mm|40 mm");

    std::wstring partNumber, memberName;
    Table()->GetNamingScheme()->GetStrings(*Table(), partNumber, memberName);
    EXPECT_EQ(memberName, L"plate-05") << "a member has the name of the fourth row";
    EXPECT_TRUE(partNumber.empty());
}

TEST_F(FamilyTable, IsSortedByValues)
{
    EXPECT_TRUE(QVxPartDeselUtil::SortTable(Table(), 1, true).IsOk());
    EXPECT_EQ(Names(), L"plate-04 B A ") << "4 cm is as long as 40 mm";
    EXPECT_EQ(QVxPartDeselUtil::GetDefaultRow(Table()), 2) << "the family shows the same member";
    EXPECT_TRUE(QVxPartDeselUtil::SortTable(Table(), 0, false).IsOk());
    EXPECT_EQ(Names(), L"plate-04 B A ");
    bench.Play({"undo", "undo"});
    EXPECT_EQ(Names(), L"A plate-04 B ");
}

TEST_F(FamilyTable, RefusesWhatNoMemberCanHave)
{
    const auto add = [&](std::initializer_list<const wchar_t*> texts) {
        YAZxTableFields fields;
        for (const wchar_t* text : texts)
            fields.emplace_back(text);
        return MakeCounted<QVxAddTableRowRequest>(fields);
    };
    EXPECT_TRUE(IsRefused(*add({L"A", L"1 mm", L"1 mm", L"20 mm"}))) << "the name is taken";
    EXPECT_TRUE(IsRefused(*add({L"a/b", L"1 mm", L"1 mm", L"20 mm"}))) << "no file can have the name";
    EXPECT_TRUE(IsRefused(*add({L"C", L"1 kg", L"1 mm", L"20 mm"})));
    EXPECT_TRUE(IsRefused(*add({L"C", L"1 mm", L"1 mm", L"41 mm"}))) << "above the limit";
    EXPECT_TRUE(Do(*add({L"C", L"1 mm", L"1 mm", L"40 mm"})).IsOk());
    EXPECT_EQ(Names(), L"A plate-04 B C ");

    YAZxTableFields fields{{L"D"}, {L"1 mm"}, {L"1 mm"}, {L"30 mm"}}; // with a limit of its own
    fields.back().SetRange({.upper = L"25 mm"});
    EXPECT_TRUE(IsRefused(*MakeCounted<QVxAddTableRowRequest>(fields)));
    fields.back().SetRange({.upper = L"50 mm"});
    fields.back().SetData(L"45 mm");
    EXPECT_TRUE(Do(*MakeCounted<QVxAddTableRowRequest>(fields)).IsOk());
    bench.Play({"undo"});
    EXPECT_TRUE(IsRefused(
        *MakeCounted<QIxDeselRenameReq>(Table()->GetRowNode(Table()->GetRowId(4), Table()->GetRootNode()), L"B")));
}

TEST_F(FamilyTable, TakesBackWhatWasChangedInTheModel)
{
    const auto differs = [&](std::wstring& text, std::set<int>& rows) {
        bool needsPush = false;
        EXPECT_TRUE(QVxPartDeselUtil::VerifyDefaultRow(&Document(), Table(), text, needsPush, rows));
        return needsPush;
    };
    std::wstring text;
    std::set<int> rows;
    EXPECT_FALSE(differs(text, rows)) << text;
    KYxPartDeselUtil::IsParameter(KYxComponent::Of(Document().GetTQuDb())->GetFragment(), L"d1")->Rename(L"Width");
    bench.Play({"command ID_PARAMETERS", "click cell Width Equation", "key ctrl A", "type 35", "key Enter", "key Esc"});
    ASSERT_TRUE(differs(text, rows));
    EXPECT_EQ(text, L"Width: 35 mm, in the table 30 mm") << "the column follows the name of the parameter";
    EXPECT_TRUE(Do(*MakeCounted<QVxPushTableRequest>(rows)).IsOk());
    EXPECT_EQ(QVxPartDeselUtil::GetCellValue(Table(), 3, 2), L"35 mm");
    EXPECT_EQ(QVxPartDeselUtil::GetCellValue(Table(), 3, 1), L"40 mm") << "4 cm, written like the same key of others";
}

TEST_F(FamilyTable, FindsItsMembersAgain)
{
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "found-again";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    bench.Play({"save found-again/plate.qpk"});
    const auto save = [&](const wchar_t* custom) {
        YAZxTableFields fields = Table()->GetFields(1);
        fields[3].SetData(custom);
        const auto request = MakeCounted<QVxFamvarSaveMemberRequest>(nullptr, fields, 1);
        EXPECT_TRUE(Do(*request).IsOk());
        EXPECT_TRUE(QVxPartDeselUtil::MatchingCustomMemberFile(&Document(), request->GetMemberFile()));
        return ToPath(request->GetMemberFile()).lexically_relative(folder).generic_string();
    };
    EXPECT_EQ(save(L"20 mm"), "plate/A.qpk");
    EXPECT_EQ(save(L"25 mm"), "plate/A1.qpk") << "another one has the name";
    EXPECT_EQ(save(L"2.5 cm"), "plate/A1.qpk");
    EXPECT_EQ(save(L"2 cm"), "plate/A.qpk");
    EXPECT_FALSE(QVxPartDeselUtil::MatchingCustomMemberFile(&Document(), Document().GetPathName()));
}

// Whoever wants the same one takes theirs.
TEST_F(FamilyTable, ReplacesNoMemberThatSomebodyElseMakesMeanwhile)
{
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "meanwhile";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    bench.Play({"save meanwhile/plate.qpk", "save member A", "save member B", "close", "open meanwhile/plate.qpk"});
    std::filesystem::rename(folder / "plate", folder / "theirs");
    for (const std::string made : {"A", "B"}) {
        std::filesystem::remove_all(folder / "plate");
        const std::filesystem::path theirs = folder / "theirs" / (made + ".qpk"), file = folder / "plate/B.qpk";
        const ZOxDocumentPart colleague({}, [&](const ZOxSceneDoc&) { // while it is made of a copy of the family
            std::error_code isThere;
            std::filesystem::create_hard_link(theirs, file, isThere);
        });
        bench.Play({"save member B"});
        EXPECT_TRUE(std::filesystem::equivalent(file, theirs));
        EXPECT_EQ(std::filesystem::exists(folder / "plate/B1.qpk"), made == "A") << "it gets another name";
    }
}

TEST_F(FamilyTable, AsksNothingAboutMembersThatSomebodyElseHasMadeAnew)
{
    using std::filesystem::copy_options;
    const std::filesystem::path top = testing::TempDir(), folder = top / "made-anew", theirs = top / "made-by-others";
    std::filesystem::remove_all(folder);
    std::filesystem::remove_all(theirs);
    std::filesystem::create_directories(folder);
    bench.Play({"save made-anew/plate.qpk", "save member A", "save member B", "assembly",
                "place made-anew/plate/A.qpk 0 0 0 A", "place made-anew/plate/B.qpk 0 9 0 B",
                "save made-anew/first.qmb", "save made-anew/second.qmb", "close", "close"});
    std::filesystem::copy(folder, theirs, copy_options::recursive);
    const auto makeAnew = [&](const std::string& height) {
        bench.Play({"open made-by-others/plate.qpk", "box 0 0 0  1 1 " + height, "save made-by-others/plate.qpk",
                    "close", "open made-by-others/first.qmb", "close"});
        std::filesystem::copy(theirs, folder, copy_options::overwrite_existing | copy_options::recursive);
    };
    bench.Play({"open made-anew/first.qmb"});
    makeAnew("8");
    EXPECT_EQ(bench.Show({"open made-anew/second.qmb", "print bounds", "print questions"}),
              "component \"A\" from 0 0 0 to 10 3 8\ncomponent \"B\" from 0 9 0 to 4 12 8\n");
    bench.Play({"edit in place A", "box 0 0 0  1 7 1", "end edit"});
    makeAnew("9");
    EXPECT_EQ(bench.Show({"answer No", "open made-anew/first.qmb", "print bounds", "print questions"}),
              "component \"A\" from 0 0 0 to 10 7 8\ncomponent \"B\" from 0 9 0 to 4 12 9\n"
              "The family of A has changed, and so has the member itself. Make it anew? What was changed in it is "
              "lost then. No\n");
}

TEST_F(FamilyTable, OpensNoMemberThatSomebodyElseDeletesMeanwhile)
{
    const std::filesystem::path file = std::filesystem::path(testing::TempDir()) / "deleted/plate/B.qpk";
    std::filesystem::remove_all(file.parent_path().parent_path());
    std::filesystem::create_directories(file.parent_path());
    struct Colleague : TQuInterface
    {
        Colleague(TQuDatabase& database, const std::filesystem::path& deleted)
            : TQuInterface(database, JAxGUID()), file(deleted)
        {
        }
        ~Colleague() override { std::filesystem::remove(file); }

        std::filesystem::path file;
    };
    bench.Play({"save deleted/plate.qpk", "save member B", "close", "open deleted/plate.qpk", "box 0 0 0  1 1 9",
                "save deleted/plate.qpk", "close", "part"});
    const ZOxDocumentPart colleague([&](ZOxSceneDoc& document) { // when the old one is closed, to open the new one
        return std::make_unique<Colleague>(document.GetTQuDb(), file);
    });
    bench.Play({"answer file deleted/plate/B.qpk", "answer OK", "menu Open..."});
    EXPECT_THAT(bench.Show({"print title", "print questions"}),
                testing::MatchesRegex("Document[0-9]+\nThere is no file [^ ]+B.qpk. OK\n")); // which is told once
}
