// What change requests leave behind, when they succeed and when they don't.
#include "Bars.h"
#include "Workbench.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/Previewer.h"
#include "ZOSrv/RequestPreview.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/StepFollower.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

namespace {

// Starts each test with a bar "a" of length 1 and a running transcript. The bar is made before
// recording starts, so it counts as an undo step but not as a recorded request: the first state is
// "a 1 | Bar a | 0".
class RequestTest : public Workbench
{
protected:
    RequestTest()
    {
        BarReq first(L"a");
        part->ProcessChangeRequest(first);
        a = first.bar;
        EXPECT_TRUE(transcript->Record(file).IsOk());
    }
    ~RequestTest() override
    {
        // Recording ends before its file is removed.
        transcript->Stop();
        std::filesystem::remove(file);
    }

    // The model, the undo steps and how many requests were recorded.
    std::string State()
    {
        // The first line names the document and is no request, so two lines count as one request.
        // An empty transcript must not be reduced by one, as the unsigned size would wrap around.
        const size_t lines = transcript->GetLines().size();
        return Describe(part) + " | " + DescribeUndoSteps(part) + " | " + std::to_string(lines ? lines - 1 : 0);
    }

    // The process number keeps test runs that go on side by side out of each other's file.
    std::filesystem::path file = std::filesystem::temp_directory_path() / ("transcript" + std::to_string(getpid()));
    ZOxTranscriptMgr* transcript = KAxUtil::GetTranscriptMgr();
    TQuRef<Bar> a;
};

// Undo and redo are recorded as lines of their own: the change is the first, two undos and two
// redos make it five. The undo steps, in contrast, shrink and grow again with the model.
TEST_F(RequestTest, AChangeIsOneUndoStepAndOneLine)
{
    const uint32_t cookie = app.GetRequestCookie();
    BarReq longer(L"longer", 5);
    longer.changed = a;
    longer.andNow = [&] {
        EXPECT_EQ(app.GetExecutingRequest(), &longer);
        return JAxResult::Ok();
    };
    EXPECT_TRUE(part->ProcessChangeRequest(longer).IsOk());
    EXPECT_EQ(State(), "longer 5 | Bar a, Bar longer | 1");
    EXPECT_FALSE(app.IsRequestActive());
    EXPECT_NE(app.GetRequestCookie(), cookie);

    EXPECT_TRUE(part->Undo().IsOk());
    EXPECT_EQ(State(), "a 1 | Bar a | 2");
    EXPECT_TRUE(part->Undo().IsOk());
    // The second undo takes back the making of the bar, which empties references to it. Redo fills
    // the same reference again, as the last check shows.
    EXPECT_FALSE(a);
    EXPECT_TRUE(part->Redo().IsOk());
    EXPECT_TRUE(part->Redo().IsOk());
    EXPECT_EQ(State(), "longer 5 | Bar a, Bar longer | 5");
    EXPECT_EQ(a->name.Get(), L"longer");
}

TEST_F(RequestTest, AFailureLeavesNothingBehindAndIsTold)
{
    const std::string before = State();
    // Expects the request to fail, the model, undo steps and transcript to be as before, and the
    // user to be told exactly once. The state is compared before messages are pumped, so the
    // clean-up can't depend on the user's answer.
    const auto fail = [&](double length, std::function<JAxResult()> andNow) {
        BarReq request(L"b", length);
        request.andNow = std::move(andNow);
        EXPECT_TRUE(part->ProcessChangeRequest(request).IsError());
        EXPECT_EQ(State(), before);
        // The answer is laid ready first, because the message appears while messages are pumped.
        GiveAnswer(L"OK");
        PumpMessages();
        EXPECT_EQ(TakeQuestions().size(), 1u);
    };
    // Zero is refused by ValidateInputs, before there is a bar; 101 by _Execute, when the new bar
    // has to be taken back.
    fail(0, nullptr);
    fail(101, nullptr);
    fail(1, [&] {
        BarReq inner(L"c", 101); // it is told of once, by the outer request
        return part->ProcessChangeRequest(inner);
    });

    BarReq request(L"b");
    // An exception isn't turned into a result. It reaches the caller, but the bar made before it
    // is taken back and the request no longer counts as active.
    request.andNow = []() -> JAxResult { throw std::runtime_error("broken"); };
    EXPECT_THROW(part->ProcessChangeRequest(request), std::runtime_error);
    EXPECT_EQ(State(), before);
    EXPECT_FALSE(app.IsRequestActive());
}

TEST_F(RequestTest, ARequestInsideAnotherIsAPartOfIt)
{
    BarReq outer(L"b");
    outer.andNow = [&] {
        BarReq inner(L"c"), failing(L"d", 101);
        EXPECT_TRUE(part->ProcessChangeRequest(inner).IsOk());
        // The failed request takes back its own bar d and leaves b and c alone. Since the outer
        // request doesn't return this error, it still succeeds.
        EXPECT_TRUE(part->ProcessChangeRequest(failing).IsError()); // the outer one can do without it
        EXPECT_EQ(app.GetExecutingRequest(), &outer);
        return JAxResult::Ok();
    };
    EXPECT_TRUE(part->ProcessChangeRequest(outer).IsOk());
    // The inner request adds neither an undo step nor a line, so one undo removes b and c
    // together.
    EXPECT_EQ(State(), "a 1, b 1, c 1 | Bar a, Bar b | 1");
    part->Undo();
    EXPECT_EQ(Describe(part), "a 1");
}

TEST_F(RequestTest, ACompositeSucceedsOrFailsAsAWhole)
{
    ZOxGenericCompositeRequest both(MSG_ZO_CHANGE, TQU_CHANGES_MODEL);
    EXPECT_TRUE(both.IsEmpty());
    both.AddRequest(MakeCounted<BarReq>(L"b"));
    both.AddRequest(MakeCounted<BarReq>(L"c"));
    EXPECT_TRUE(part->ProcessChangeRequest(both).IsOk());
    // Four lines are recorded for two requests, as the group has a line for its beginning and one
    // for its end. The undo step bears the name of the composite, not those of its parts.
    EXPECT_EQ(State(), "a 1, b 1, c 1 | Bar a, Change | 4");

    // The composite still holds b and c from the first run. Processing it again adds both a second
    // time before d fails at 101, and these have to vanish too.
    both.AddRequest(MakeCounted<BarReq>(L"d", 101));
    const std::string before = State();
    EXPECT_TRUE(part->ProcessChangeRequest(both).IsError());
    EXPECT_EQ(State(), before);
}

TEST_F(RequestTest, APreviewLastsUntilItIsTakenBack)
{
    const std::string before = State();
    {
        BarReq preview(L"b");
        // The first function takes the preview back, the second shows it again, which this test
        // has no need of. The previewer is declared after the request it refers to, so it goes
        // first.
        ZOxPreviewer previewer{[&] { preview.AbortTxn(); }, [] {}};
        preview.andNow = [&] {
            EXPECT_TRUE(preview.ExecutingForPreview());
            return JAxResult::Ok();
        };
        EXPECT_TRUE(part->PreviewChangeRequest(preview, previewer).IsOk());
        EXPECT_EQ(Describe(part), "a 1, b 1");
        preview.length = 2;
        EXPECT_TRUE(part->PreviewChangeRequest(preview, previewer).IsOk()); // in place of the one before
        EXPECT_EQ(Describe(part), "a 1, b 2");
        preview.AbortTxn();
        // A preview leaves neither an undo step nor a line, so the whole state equals the one
        // before.
        EXPECT_EQ(State(), before);

        preview.length = 101;
        EXPECT_TRUE(part->PreviewChangeRequest(preview, previewer).IsError());
        EXPECT_EQ(State(), before);
        preview.length = 3;
        // This preview is left showing on purpose: the end of the block has to take it back.
        EXPECT_TRUE(part->PreviewChangeRequest(preview, previewer).IsOk());
    }
    EXPECT_EQ(State(), before);
    PumpMessages(); // nobody is told of a preview that fails
}

// Whatever else happens meanwhile, happens as if there were no preview. Afterwards it shows again.
TEST_F(RequestTest, APreviewStepsAside)
{
    // Notes which request was executing when a transaction was aborted. That tells whether the
    // preview went away inside the request that displaced it.
    struct Listener : TQuTxnObserver
    {
        void OnPostAbort(uint32_t) override { heardIn = KAxApp::Get()->GetExecutingRequest(); }
        ZOxChangeRequest* heardIn = nullptr;
    } listener;
    ZOxSceneDoc* other = app.NewDocument(QOxDocument::PartDocument);
    app.SetActiveDocument(part);
    const std::wstring saved = file.wstring() + L".qpk";
    BarReq preview(L"preview");
    ZOxPreviewer previewer{[&] { preview.AbortTxn(); }, [&] { part->PreviewChangeRequest(preview, previewer); }};
    const auto change = [&](ZOxSceneDoc* document, uint32_t number) {
        BarReq request(L"new");
        ASSERT_TRUE(document->ProcessChangeRequest(request).IsOk());
        EXPECT_EQ(listener.heardIn, &request);
        // Bar a has number 1 and the preview took 2. If it weren't taken back before the new bar
        // is made, that one would get 3.
        EXPECT_EQ(request.bar.GetObjID(), number) << "the preview's numbers are free again";
    };

    // The cases build on each other and keep their order: undo takes back the first case's change,
    // redo restores it, and opening reads the file that saving wrote.
    const struct
    {
        const char* what;
        std::function<void()> act;
        const char* model;
    } cases[] = {
        {"a change", [&] { change(part, 2); }, "a 1, new 1"},
        {"undo", [&] { part->Undo(); }, "a 1"},
        {"redo", [&] { part->Redo(); }, "a 1, new 1"},
        {"a change elsewhere", [&] { change(other, 1); }, "a 1, new 1"},
        {"saving", [&] { EXPECT_TRUE(part->Save(saved).IsOk()); }, "a 1, new 1"},
        {"opening",
         [&] {
             ZOxSceneDoc* opened = app.NewDocument(QOxDocument::PartDocument, saved);
             EXPECT_EQ(Describe(opened), "a 1, new 1") << "the file holds what was confirmed";
             app.CloseDocument(opened);
             // The new document came to the front, and the preview returns only while its own
             // document is active.
             app.SetActiveDocument(part);
         },
         "a 1, new 1"},
    };
    for (const auto& [what, act, model] : cases) {
        SCOPED_TRACE(what);
        ASSERT_TRUE(part->PreviewChangeRequest(preview, previewer).IsOk());
        act();
        PumpMessages();
        EXPECT_EQ(Describe(part), std::string(model) + ", preview 1");
        // A preview that shows must not remain the current transaction, or later changes would
        // fall into it.
        EXPECT_EQ(TQuTxnMgr::GetCurrentTxn(), nullptr);
        preview.AbortTxn();
        EXPECT_EQ(Describe(part), model);
    }
    // Nothing but previews touched this document since it was saved, and they don't count as
    // modifications.
    EXPECT_FALSE(part->IsModified());
    std::filesystem::remove(saved);

    // In front of the other document nobody sees it, and a dialog's own transaction holds nothing of it.
    ASSERT_TRUE(part->PreviewChangeRequest(preview, previewer).IsOk());
    app.SetActiveDocument(other);
    // The other document already has bar 1 from the table, so the new one gets 2. The preview
    // gives way here too, but doesn't return, since its document isn't in front.
    change(other, 2);
    PumpMessages();
    EXPECT_EQ(Describe(part), "a 1, new 1");
    // While this transaction is open the preview stays away, even with its document in front
    // again. The request joins the transaction, so aborting that removes its bar although the
    // request succeeded; then the preview returns.
    uint32_t dialog = kNoTxn;
    TQuTxnMgr::StartTxn(&part->GetTQuDb(), L"Dialog", dialog);
    app.SetActiveDocument(part);
    PumpMessages();
    EXPECT_EQ(Describe(part), "a 1, new 1");
    BarReq joining(L"joining");
    EXPECT_TRUE(part->ProcessChangeRequest(joining).IsOk());
    TQuTxnMgr::AbortTxns(dialog);
    EXPECT_EQ(Describe(part), "a 1, new 1");
    PumpMessages();
    EXPECT_EQ(Describe(part), "a 1, new 1, preview 1");
}

TEST_F(RequestTest, WhatFollowsStepsIsAPartOfThem)
{
    std::string called;
    {
        // The bar a is as long as all that were changed with it, which it hears of at the end.
        const ZOxStepFollower sum(ZOxStepFollower::ComputesModel, ZOxStepFollower::InPreviews,
                                  [&](ZOxSceneDoc&, const TQuTxn& step) {
                                      called += "sum ";
                                      double length = 0;
                                      // The step lists the objects it changed, not the whole
                                      // model: when c is added, a becomes 8 and not 15. Bar a
                                      // itself is left out, or its old length would be added.
                                      for (const TQuRef<TQuIDed>& object : step.GetObjects())
                                          length += object == a ? 0 : TQuRefCast<Bar>(object)->length.Get();
                                      a->length = length;
                                      // A follower's error fails the whole step. The bar of length
                                      // 60 passes the request's own limit of 100 and is refused
                                      // here.
                                      return length > 50 ? JAxResult(MSG_ZO_CHANGE) : JAxResult();
                                  });
        const ZOxStepFollower before(ZOxStepFollower::NotesEdits, ZOxStepFollower::WithoutPreviews,
                                     [&](const ZOxSceneDoc&) -> ZOxStepFollower::Follow {
                                         // This runs before the step and returns what to call
                                         // after it; an empty function means nothing to call. At
                                         // length 7 it declines, so the later request for d adds
                                         // no "was".
                                         if (a->length == 7)
                                             return {};
                                         return [&, length = a->length.Get()](ZOxSceneDoc&, const TQuTxn&) {
                                             called += "was " + std::to_string(int(length)) + " ";
                                             return JAxResult();
                                         };
                                     });
        BarReq b(L"b", 7), c(L"c", 8), tooLong(L"d", 60);
        EXPECT_TRUE(part->ProcessChangeRequest(b).IsOk());
        EXPECT_EQ(State(), "a 7, b 7 | Bar a, Bar b | 1");
        {
            ZOxPreviewer previewer{[&] { c.AbortTxn(); }, [] {}};
            EXPECT_TRUE(part->PreviewChangeRequest(c, previewer).IsOk());
            EXPECT_EQ(Describe(part), "a 8, b 7, c 8");
            c.AbortTxn();
            EXPECT_TRUE(part->PreviewChangeRequest(tooLong, previewer).IsError());
            EXPECT_EQ(State(), "a 7, b 7 | Bar a, Bar b | 1");
        }
        EXPECT_TRUE(part->ProcessChangeRequest(tooLong).IsError());
        EXPECT_EQ(State(), "a 7, b 7 | Bar a, Bar b | 1");
        part->Undo();
        EXPECT_EQ(Describe(part), "a 1");
        // One "sum" each comes from b, the preview of c, the preview of d and the request for d;
        // undo calls nobody. "was 1" stands first although its follower was registered second.
        EXPECT_EQ(called, "was 1 sum sum sum sum ");
    }
    // Both followers ended with the block, so a keeps its length of 1.
    BarReq alone(L"b", 7);
    EXPECT_TRUE(part->ProcessChangeRequest(alone).IsOk());
    EXPECT_EQ(Describe(part), "a 1, b 7");
    GiveAnswer(L"OK");
    PumpMessages();
    // The one message is from the refused request for d; its refused preview told nobody.
    EXPECT_EQ(TakeQuestions().size(), 1u);
}

// As a dialog has it, in which the user types one length after the other.
TEST_F(RequestTest, APreviewedRequestFollowsWhatTheUserEnters)
{
    double length = 2;
    int made = 0, redrawn = 0;
    ZOxRequestPreview preview(
        [&]() -> ZOxRequestPreview::Content {
            ++made;
            return {part, length ? MakeCounted<BarReq>(L"p", length) : nullptr};
        },
        [&] { ++redrawn; });
    const auto type = [&](double typed) {
        length = typed;
        preview.ShowAfterwards();
    };
    // ShowAfterwards just notes the wish. Two entries before messages are pumped make one request,
    // with the latest length.
    type(2);
    type(3);
    EXPECT_EQ(Describe(part), "a 1");
    PumpMessages();
    EXPECT_EQ(Describe(part), "a 1, p 3");
    EXPECT_EQ(made, 1);

    BarReq other(L"b");
    EXPECT_TRUE(part->ProcessChangeRequest(other).IsOk());
    EXPECT_EQ(Describe(part), "a 1, b 1");
    // The other request took the preview away, but it is still wanted and comes back with the next
    // messages.
    EXPECT_TRUE(preview.IsWanted());
    PumpMessages();
    EXPECT_EQ(Describe(part), "a 1, b 1, p 3");

    // Length 0 yields no request at all, 101 one that fails. After either the preview isn't
    // wanted, so undo and redo don't bring it back, until a valid length is typed.
    for (const double wrong : {0.0, 101.0}) { // nothing to show, and what is refused: nobody is asked
        type(wrong);
        PumpMessages();
        EXPECT_EQ(Describe(part), "a 1, b 1");
        EXPECT_FALSE(preview.IsWanted());
        part->Undo();
        part->Redo();
        PumpMessages();
        EXPECT_EQ(Describe(part), "a 1, b 1");
        type(4);
        PumpMessages();
        EXPECT_EQ(Describe(part), "a 1, b 1, p 4");
    }

    type(5); // and closes the dialog at once
    // Hiding also cancels a preview that was asked for but not yet shown, so pumping makes neither
    // a bar nor a redraw.
    preview.Hide();
    const int drawn = redrawn;
    PumpMessages();
    EXPECT_EQ(Describe(part), "a 1, b 1");
    EXPECT_EQ(redrawn, drawn);

    preview.Show();
    // Undo removes b and would have the preview return with the next messages; Hide has to cancel
    // that as well.
    part->Undo(); // meanwhile it steps aside, and then isn't wanted any more
    preview.Hide();
    PumpMessages();
    EXPECT_EQ(Describe(part), "a 1");
}

// Both ways change the model without an undo step. The first is recorded as a line, the second
// isn't, so the count stays at 1.
TEST_F(RequestTest, SomeRequestsMakeNoUndoStep)
{
    BarReq longer(L"a", 2);
    longer.changed = a;
    EXPECT_TRUE(part->ProcessNoTxnRequest(longer).IsOk());
    EXPECT_EQ(State(), "a 2 | Bar a | 1");
    longer.length = 3;
    EXPECT_TRUE(part->ProcessQueryRequest(longer).IsOk());
    EXPECT_EQ(State(), "a 3 | Bar a | 1");
}

} // namespace
