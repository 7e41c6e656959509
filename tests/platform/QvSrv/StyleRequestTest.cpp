/*
 * Sends requests for hatch patterns and line types to a new part document and checks what the
 * document then has. Loading packs several updates into one composite request, so that they are
 * undone as one step. Requests are recorded while a test runs; the transcript replayed into a
 * second document and the saved file opened in a third must lead to the same patterns as in the
 * first. Names are found whatever their case, and loading a name that exists redefines its entry
 * under the same id.
 */
#include "KU/Document.h"
#include "KU/HatchPatternManager.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "QvSrv/Style/HatchPatternReq.h"
#include "QvSrv/Style/UpdateLineTypeReq.h"
#include "Windows/Question.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "Ze/LineTypeUtil.h"
#include "tqu/TxnMgr.h"

#include <filesystem>

namespace {

using testing::ElementsAre;

class StyleRequest : public testing::Test
{
protected:
    // The members are set up before this runs, so making the document isn't in the transcript. A
    // replay therefore needs a document given to it.
    StyleRequest() { EXPECT_TRUE(KAxUtil::GetTranscriptMgr()->Record(transcript).IsOk()); }
    ~StyleRequest() override
    {
        // Recording ends before its file is removed. Removing a file that a test didn't write is
        // no error.
        KAxUtil::GetTranscriptMgr()->Stop();
        std::filesystem::remove(transcript);
        std::filesystem::remove(file);
    }

    static std::vector<std::wstring> NamesOf(const ZOxSceneDoc& document)
    {
        // Patterns come first and line types after them, in the order in which they are listed, so
        // comparing two results also notices a change of order.
        std::vector<std::wstring> names;
        for (const KUxHatchPattern& pattern : document.GetHatchPatternManager()->GetPatterns())
            names.push_back(pattern.Name());
        for (const KUxLineType& type : ZExLineTypeUtil::GetLineTypes(&document))
            names.push_back(type.Name());
        return names;
    }

    const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("styles" + std::to_string(getpid()) + ".qpt");
    const std::filesystem::path transcript = file.string() + ".transcript";
    ZOxApp app{L"Test"};
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
    KUxHatchPatternManager& patterns = *KAxDocUtil::GetHatchPatternManager(document);
};

TEST_F(StyleRequest, LoadedPatternsAreOneStepThatUndoReplayAndFilesKnow)
{
    const std::vector<std::wstring> before = NamesOf(*document);
    const std::vector<uint32_t> offeredBefore = patterns.GetOfferedHatches();
    EXPECT_TRUE(patterns.GetHatchIsOffered(kSolidHatchPattern));

    const KUxHatchPattern steel({}, L"Steel", L"Two by two", {{45, 0.3}, {45, 0.3, {0.5, -0.1, 0}, {0.05, -0.1}, 0.2}});
    const auto load = QVxCompositeRequests::CreateHatchPatternCompositeRequest();
    load->AddRequest(MakeCounted<QVxUpdateHatchPatternRequest>(steel));
    load->AddRequest(MakeCounted<QVxUpdateHatchPatternRequest>(KUxHatchPattern({}, L"Sand", L"", {{10, 1, {0, -1}}})));
    load->AddRequest(
        MakeCounted<QVxUpdateHatchPatternRequest>(KUxHatchPattern({}, L"DIAGONAL", L"", {{60, 0.4}}))); // redefined
    ASSERT_TRUE(document->ProcessChangeRequest(*load).IsOk());
    KUxHatchPattern found, sand, diagonal;
    // Asks in lower case for what was loaded as Steel.
    ASSERT_TRUE(patterns.GetUnmodifiedPattern(L"steel", found));
    EXPECT_EQ(found.PatternLines(), steel.PatternLines());
    ASSERT_TRUE(patterns.GetUnmodifiedPattern(L"Sand", sand));
    EXPECT_NE(found.Id(), sand.Id());
    // DIAGONAL redefines the pattern with id 1 instead of adding one, so the new angle is found
    // under the old id.
    ASSERT_TRUE(patterns.GetUnmodifiedPattern(1, diagonal));
    EXPECT_EQ(diagonal.PatternLines()[0].Angle(), 60);
    EXPECT_EQ(patterns.GetOfferedHatches(), offeredBefore);

    // Patterns that the document doesn't have can't be offered, nor one of them twice.
    QVxOfferedHatchPatternsRequest offer({3, found.Id(), 0, 3, 77});
    ASSERT_TRUE(document->ProcessChangeRequest(offer).IsOk());
    // The second 3 and the unknown 77 drop out and the others keep their order. That puts the new
    // pattern at index 1 of the offered ones.
    EXPECT_THAT(patterns.GetOfferedHatches(), ElementsAre(3, found.Id(), 0));
    std::vector<KUxHatchPattern> offered;
    patterns.GetOfferedPatterns(offered);
    EXPECT_EQ(offered.at(1), found);

    const std::vector<std::wstring> after = NamesOf(*document);
    // Stopping here keeps what is done to the next documents out of the transcript.
    KAxUtil::GetTranscriptMgr()->Stop();
    ZOxSceneDoc* const replayed = app.NewDocument(QOxDocument::PartDocument);
    ASSERT_TRUE(KAxUtil::GetTranscriptMgr()->Replay(transcript, replayed).IsOk());
    ASSERT_TRUE(document->Save(file.wstring()).IsOk());
    ZOxSceneDoc* const opened = app.NewDocument(QOxDocument::PartDocument);
    ASSERT_TRUE(opened->Open(file.wstring()).IsOk());
    for (const ZOxSceneDoc* each : {replayed, opened}) {
        EXPECT_EQ(NamesOf(*each), after);
        EXPECT_EQ(each->GetHatchPatternManager()->GetPatterns(), patterns.GetPatterns());
        EXPECT_EQ(each->GetHatchPatternManager()->GetOfferedHatches(), patterns.GetOfferedHatches());
    }

    // The load is one step and the offer the other. The first undo therefore brings back the
    // offered list, and the second the names.
    EXPECT_EQ(TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size(), 2);
    ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_EQ(patterns.GetOfferedHatches(), offeredBefore);
    ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_EQ(NamesOf(*document), before);
    // One redo brings back the load but not the offer. That is enough here, as offering changes no
    // names.
    ASSERT_TRUE(document->Redo().IsOk());
    EXPECT_EQ(NamesOf(*document), after);
}

TEST_F(StyleRequest, LineTypesAreAddedAndRedefinedButNotTheStandardOnes)
{
    const auto update = [&](const wchar_t* name, std::vector<double> dashes) {
        const auto load = QVxCompositeRequests::CreateLineTypeCompositeRequest();
        // From the second call on this redefines Border with the values it already has, so it adds
        // to the count just once.
        load->AddRequest(MakeCounted<QVxUpdateLineTypeRequest>(L"Border", L"__ .", std::vector{1.2, -0.3, 0., -0.3}));
        load->AddRequest(MakeCounted<QVxUpdateLineTypeRequest>(name, L"", std::move(dashes)));
        return document->ProcessChangeRequest(*load);
    };
    KUxLineType border, other;
    ASSERT_TRUE(update(L"Cut", {1, -1}).IsOk());
    ASSERT_TRUE(ZExLineTypeUtil::GetLineType(L"BORDER", border, document));
    EXPECT_TRUE(border.CanModify());
    EXPECT_EQ(border.Description(), L"__ .");
    EXPECT_THAT(border.LineTypePattern(), ElementsAre(1.2, -0.3, 0, -0.3));
    ASSERT_TRUE(ZExLineTypeUtil::GetLineType(L"Cut", other, document));

    ASSERT_TRUE(update(L"cut", {2, -2}).IsOk());
    KUxLineType redefined;
    // Looks the type up by the id it had as Cut, which shows that cut replaced its dashes and kept
    // the entry.
    ASSERT_TRUE(ZExLineTypeUtil::GetLineType(other.Id(), redefined, document));
    EXPECT_THAT(redefined.LineTypePattern(), ElementsAre(2, -2));

    const size_t count = ZExLineTypeUtil::GetLineTypes(document).size();
    EXPECT_TRUE(update(L"Dashed", {9}).IsError());
    EXPECT_EQ(ZExLineTypeUtil::GetLineTypes(document).size(), count);
    // Border and Cut are the two that aren't standard.
    EXPECT_EQ(ZExLineTypeUtil::GetLineTypes(document, ZExLineTypeUtil::Standard).size(), count - 2);
    ASSERT_TRUE(ZExLineTypeUtil::GetLineType(EDashedPattern, other, document));
    EXPECT_FALSE(other.CanModify());
}

} // namespace
