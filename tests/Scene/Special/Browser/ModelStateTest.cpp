/*
 * Checks the selections of model states in the browser: which may be deleted or renamed, and what
 * requests they make. Each test starts from a part with the states Long and Short besides the
 * primary one. Selections are found by state name, and their requests are run by the document or
 * gathered in a composite. Two tests add an assembly that uses a state, and the last one
 * regenerates selections from their targets.
 */
#include "Scene/Special/Browser/ModelStateSelection.h"

#include "Bench.h"
#include "KU/RepObject.h"
#include "QE/DocManager.h"
#include "QvSrv/Document/DeleteReq.h"
#include "QvSrv/Document/LODUtil.h"
#include "QvSrv/Document/ModelStateRequests.h"
#include "QvSrv/Document/ModelStateUtil.h"
#include "Windows/Question.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

namespace {
class ModelStates : public testing::Test
{
protected:
    ModelStates() { bench.Play({"part", "model state Long", "model state Short"}); }

    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetActiveDocument(); }
    // A name that isn't found falls back to the state the document's own representation has, so an
    // empty name gives the primary one. A misspelt name does the same without any error.
    static SmartPtr<QVxModelStateSelection> Select(ZOxSceneDoc& document, const wchar_t* name)
    {
        const TQuRef<ZOxModelState> state = ZOxModelState::Find(document, name);
        const uint32_t id = state ? state->GetRepID() : document.GetYAZxRep()->RepID();
        const QExAbsPath path = QVxModelStateUtil::FindModelStateEntryPath(&document, id);
        return MakeCounted<QVxModelStateSelection>(path, TQuRefCast<QVxModelStateEntry>(path.Entry()));
    }
    template <class Request, class... Arguments> static JAxResult Do(ZOxSceneDoc& document, Arguments&&... arguments)
    {
        return document.ProcessChangeRequest(*MakeCounted<Request>(std::forward<Arguments>(arguments)...));
    }

    Bench bench{testing::TempDir()};
};
} // namespace

TEST_F(ModelStates, CanBeDeletedAndRenamedUnlessTheyAreNeeded)
{
    ZOxSceneDoc& part = Document();
    const auto longOne = Select(part, L"Long"), shortOne = Select(part, L"Short"), primary = Select(part, L"");
    EXPECT_TRUE(longOne->CanDelete() && longOne->CanRename());
    EXPECT_FALSE(primary->CanDelete() || primary->CanRename());
    ASSERT_TRUE(Do<QVxActivateLODRequest>(part, L"Long").IsOk());
    EXPECT_FALSE(longOne->CanDelete()) << "the part is in this state";
    EXPECT_TRUE(shortOne->CanDelete());
    // The undo takes back the activation, so what forbids the deletion now is the new part in
    // front; this time renaming is refused too.
    bench.Play({"undo", "part"});
    EXPECT_FALSE(longOne->CanDelete() || longOne->CanRename()) << "another document is in front";
}

TEST_F(ModelStates, AreDeletedByOneRequest)
{
    ZOxSceneDoc& part = Document();
    const auto composite = MakeCounted<QVxCompositeDeleteRequest>();
    // Delete reads the request it is given as well as setting it. Handed the empty composite, it
    // replaces it with a new request for Short, which is then added to the composite.
    SmartPtr<ZOxChangeRequest> request = composite;
    Select(part, L"Short")->Delete(request);
    composite->AddRequest(request);
    request = composite;
    // The composite already holds a deletion, so Long joins that one and no request comes back.
    // The result is one deletion with both names, in the order they were asked for.
    Select(part, L"Long")->Delete(request);
    EXPECT_FALSE(request);
    ASSERT_EQ(composite->GetChangeRequestPtrs().size(), 1u);
    const auto deletion = DynamicCast<QVxDeleteLODRequest>(composite->GetChangeRequestPtrs().front());
    EXPECT_EQ(deletion->GetRepNames(), (std::vector<std::wstring>{L"Short", L"Long"}));

    QVxPartDeselUtil::FindDeselTable(&part)->SetStatus(0);
    // Cleared so that the composite can't take the name, and a null result can only mean a
    // refusal.
    request = nullptr;
    Select(part, L"Long")->Delete(request);
    EXPECT_FALSE(request) << "the table of the model states can't be changed";
}

TEST_F(ModelStates, StayWhileAnAssemblyUsesThem)
{
    // The state is placed twice, as A and as B, to show that the assembly is still named once. The
    // menu command then returns to the part, which has to be in front.
    bench.Play({"save stated.qpk", "assembly", "place stated.qpk<Short> 0 0 0 A", "place stated.qpk<Short> 5 0 0 B",
                "save user.qmb", "menu Next Document", "answer OK"});
    // Throws away questions left from the setup, so that those taken below come from Delete.
    TakeQuestions();
    SmartPtr<ZOxChangeRequest> request;
    Select(Document(), L"Short")->Delete(request);
    EXPECT_FALSE(request);
    const std::vector<Question> questions = TakeQuestions();
    ASSERT_EQ(questions.size(), 1u);
    const std::wstring& text = questions.front().text;
    EXPECT_TRUE(text.ends_with(L"user.qmb")) << "the file in which it is used";
    // The first and the last occurrence are at the same position only if there is just one.
    EXPECT_EQ(text.find(L"user.qmb"), text.rfind(L"user.qmb")) << "once";
}

TEST_F(ModelStates, TakeTheirUsersWithThemWhenTheyGetAnotherName)
{
    // Leaves the part in front again, with an assembly open that uses its state Short.
    bench.Play({"save stated.qpk", "assembly", "place stated.qpk<Short> 0 0 0 A", "menu Next Document"});
    SmartPtr<ZOxChangeRequest> request;
    bench.Play({"answer OK"});
    Select(Document(), L"Short")->Rename(L"Long", request);
    EXPECT_TRUE(Document().ProcessChangeRequest(*request).IsError()) << "the name is taken";
    Select(Document(), L"Short")->Rename(L"Brief", request);
    ASSERT_TRUE(Document().ProcessChangeRequest(*request).IsOk());
    // The assembly wasn't touched directly, yet its component must now use the new name.
    bench.Play({"menu Next Document"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("state \"Brief\""));
    // One undo, given in the assembly, takes back the rename in the part as well: the browser of
    // the part lists Short again at the end.
    bench.Play({"undo"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("state \"Short\""));
    bench.Play({"menu Next Document"});
    ASSERT_TRUE(Do<QVxRenameLODRequest>(Document(), L"[Primary]", L"Main").IsOk());
    EXPECT_THAT(bench.Print("browser"), testing::HasSubstr("Model States\n    Main\n    Long\n    Short\n"));
}

TEST_F(ModelStates, AreFoundAgainByTheirTarget)
{
    ZOxSceneDoc& part = Document();
    const auto state = Select(part, L"Long");
    const KUxPathedObject target = state->Target();
    const auto again = DynamicCast<ZOxSelection>(JAxSelection::Generate(target));
    ASSERT_TRUE(again);
    EXPECT_TRUE(again->IsEqual(state));
    EXPECT_FALSE(again->IsEqual(Select(part, L"Short")));

    // One below another one has a longer path; one that is deeper isn't looked for.
    const auto add = [&](const TQuRef<QExEntry>& parent, uint32_t id) {
        const auto entry = TQuNew<QVxModelStateEntry>(part.GetTQuDb().TransientSegment(), L"Below", id);
        parent->AddChild(entry);
        return entry;
    };
    constexpr uint32_t kThird = 71, kFourth = 72;
    // Makes Long > 71 > 72, so the first new entry is one level below the state and the second two
    // levels.
    add(add(state->GetEntry(), kThird), kFourth);
    // Keeps the entry and the object type of the real target and changes just the id, so the
    // search starts from Long each time.
    const auto generate = [&](uint32_t id) {
        return DynamicCast<ZOxSelection>(JAxSelection::Generate(
            {KUxPath(), MakeCounted<KUxIntIDObject>(id, state->GetEntry(), target.Object()->GetObjectType())}));
    };
    const auto below = DynamicCast<QVxModelStateSelection>(generate(kThird));
    ASSERT_TRUE(below);
    EXPECT_EQ(below->GetBrowserPath().GetEntries().size(), state->GetBrowserPath().GetEntries().size() + 1);
    EXPECT_FALSE(generate(kFourth));
    // No entry has this id, in contrast to 72, which exists but lies too deep.
    EXPECT_FALSE(generate(99));

    ASSERT_TRUE(Do<QVxDeleteLODRequest>(part, std::vector<std::wstring>{L"Long"}, &part).IsOk());
    // The selection outlives its state, and its target then has no object.
    EXPECT_FALSE(state->Target().Object()) << "it is gone";
}
