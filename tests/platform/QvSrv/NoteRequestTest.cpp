/*
 * Stores a formatted note in a part and checks that its text follows the parameter it shows. The
 * fixture records a transcript and gives the part a Width of 10 mm; MakeText() builds a note that
 * refers to it, and Read() returns the note as it currently reads. The main test sends the note
 * and a change of width as requests, then compares the document with a replay of the transcript
 * and with a saved and reopened file before it undoes and redoes both steps.
 */
#include "KU/Document.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "QvSrv/Style/FontUtil.h"
#include "QvSrv/Text/NoteReq.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "Ze/Annotation/StringUtil.h"
#include "ky/Text/Notes.h"
#include "tqu/TxnMgr.h"

#include <filesystem>

namespace {

class NoteRequest : public testing::Test
{
protected:
    NoteRequest()
    {
        EXPECT_TRUE(KAxUtil::GetTranscriptMgr()->Record(transcript).IsOk());
        width = AddWidth(*document);
    }
    // Recording has to stop before its file is removed. Removing the saved part is harmless for a
    // test that never wrote one, as a missing file is no error.
    ~NoteRequest() override
    {
        KAxUtil::GetTranscriptMgr()->Stop();
        std::filesystem::remove(transcript);
        std::filesystem::remove(file);
    }

    static KYxPart& PartOf(const ZOxSceneDoc& document)
    {
        return *TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    }
    // Sets the parameter up by direct calls, which the transcript does not repeat. A document
    // meant for a replay therefore needs this call first.
    static TQuRef<KYxReal> AddWidth(ZOxSceneDoc& document)
    {
        KYxPart::Create(document.GetTQuDb());
        TQuRef<KYxReal> width;
        const KYxUnitComplex unit(KYxUnitSimple(KYxUnitSimple::Metre, 0.001));
        EXPECT_TRUE(PartOf(document).GetFragment()->NewUserParameter(L"Width", L"10 mm", unit, width).IsOk());
        return width;
    }
    static std::wstring Read(const ZOxSceneDoc& document)
    {
        const TQuRef<KYxString> note = KYxNotes::Find(PartOf(document), L"A");
        return note ? note->GetCurrentValue() : L"no note";
    }

    // The text shows the parameter with two decimals, between two fonts.
    KYxFormattedText MakeText()
    {
        const int font = QVxFontUtil::AddStyle({.face = L"Serif"}, *document);
        const int large = QVxFontUtil::AddStyle({.face = L"Serif", .height = 1}, *document);
        KYxFormattedText text;
        // \F with a number switches to that font and \V0; stands for the first entry of
        // parameters. A doubled backslash reads as one, and the carriage return starts a new line.
        text.value = L"\\F" + std::to_wstring(font) + L";L = \\V0;\\F" + std::to_wstring(large) + L"; mm \"\\\\\"\r1";
        text.parameters = {{.scalar = width, .name = L"Width"}};
        return text;
    }

    const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("notes" + std::to_string(getpid()) + ".qpt");
    // Built from file, which must therefore be declared first.
    const std::filesystem::path transcript = file.string() + ".transcript";
    ZOxApp app{L"Test"};
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
    TQuRef<KYxReal> width;
};

TEST_F(NoteRequest, ShowsWhatTheModelHasNow)
{
    QVxNoteReq store(*document, L"A", MakeText());
    ASSERT_TRUE(document->ProcessChangeRequest(store).IsOk());
    EXPECT_FALSE(width->CanDelete({})) << "the text needs it";
    const std::wstring before = L"L = 10.00 mm \"\\\"\n1", after = L"L = 25.00 mm \"\\\"\n1";
    EXPECT_EQ(Read(*document), before);
    QVxEditFeatureDimensionReq widen(width, L"25 mm");
    ASSERT_TRUE(document->ProcessChangeRequest(widen).IsOk());
    EXPECT_EQ(Read(*document), after);

    // Another document has no fonts yet, and gives them other numbers.
    KAxUtil::GetTranscriptMgr()->Stop();
    ZOxSceneDoc* const replayed = app.NewDocument(QOxDocument::PartDocument);
    AddWidth(*replayed);
    // Takes up a font number in advance, so the numbers written in the recorded text cannot simply
    // be reused.
    QVxFontUtil::AddStyle({.face = L"Sans"}, *replayed);
    ASSERT_TRUE(KAxUtil::GetTranscriptMgr()->Replay(transcript, replayed).IsOk());
    ASSERT_TRUE(document->Save(file.wstring()).IsOk());
    ZOxSceneDoc* const opened = app.NewDocument(QOxDocument::PartDocument);
    ASSERT_TRUE(opened->Open(file.wstring()).IsOk());
    for (const ZOxSceneDoc* each : {document, replayed, opened}) {
        EXPECT_EQ(Read(*each), after);
        const auto lines = QVxStringUtil::GetDialogLineFrags(*KYxNotes::Find(PartOf(*each), L"A"), each);
        ASSERT_EQ(lines.size(), 2u);
        // The pieces are "L = ", the parameter and the unit with the quoted backslash; the second
        // line holds just the 1 in the large font.
        ASSERT_EQ(lines[0].size(), 3u);
        EXPECT_EQ(lines[0][1].type, RichStringFrag::Parameter);
        EXPECT_EQ(lines[0][1].text, L"25.00");
        // The first font was added without a height, so it has the default one.
        EXPECT_EQ(lines[0][1].height, 0.35);
        EXPECT_EQ(lines[1][0].height, 1);
        EXPECT_EQ(lines[1][0].face, L"Serif");
    }

    ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_EQ(Read(*document), before);
    ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_EQ(Read(*document), L"no note");
    ASSERT_TRUE(document->Redo().IsOk());
    ASSERT_TRUE(document->Redo().IsOk());
    EXPECT_EQ(Read(*document), after);
}

TEST_F(NoteRequest, RefusesWhatIsNoText)
{
    // Both lines are accepted when read and refused only when processed, which must leave no note
    // behind.
    for (const wchar_t* line : {L"EditNote Name=A Text=\"x\"", L"EditNote Name=A"}) {
        QVxNoteReq broken;
        ASSERT_TRUE(broken.InitFromTranscript(document, line).IsOk());
        EXPECT_TRUE(document->ProcessChangeRequest(broken).IsError());
        EXPECT_EQ(Read(*document), L"no note");
    }
}

} // namespace
