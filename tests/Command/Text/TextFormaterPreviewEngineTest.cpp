// What the text dialog shows in the model while the user types.
#include "Command/Text/TextFormaterPreviewEngine.h"
#include "KU/Document.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Text/Notes.h"
#include "tqu/TxnMgr.h"

namespace {

// Drives a preview engine through the life of a dialog and checks that typed text stands in the
// model just while a preview is open. The engine calls back into this helper, which writes the
// typed text into the instance or supplies a new note when there is none. Updates before
// OnReadyForPreview, without an active document or after TerminatePreview must leave the old note
// at "bolt".
class Notes : public QVxITextFormaterPreviewUpdateHelper
{
public:
    explicit Notes(KYxPart& part) : m_part(part) {}

    void UpdateComputeInstance(QVxTextFormater*, const TQuRef<KYxInstance>& instance) override
    {
        TQuRefCast<KYxString>(instance)->SetValue(typed);
    }
    TQuRef<KYxInstance> CreateComputeInstance(QVxTextFormater*) override { return KYxNotes::Need(m_part, L"New"); }

    std::wstring typed;

private:
    KYxPart& m_part;
};

TEST(TextFormaterPreview, StaysInTheModelForAsLongAsTheDialogIsOpen)
{
    ZOxApp app{L"Test"};
    ZOxSceneDoc* const document = app.NewDocument(QOxDocument::PartDocument);
    app.SetActiveDocument(document);
    const TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    const TQuRef<KYxString> note = KYxNotes::Need(*part, L"Old");
    note->SetValue(L"bolt");
    const size_t steps = TQuTxnMgr::GetDoneTxns().size();
    int dialog; // nothing here looks into it
    auto* const formater = reinterpret_cast<QVxTextFormater*>(&dialog);

    // The first pass previews an existing note; the second passes a null reference, so the engine
    // has to get its instance from CreateComputeInstance.
    for (const TQuRef<KYxString>& shown : {note, TQuRef<KYxString>()}) {
        const auto notes = MakeCounted<Notes>(*part);
        notes->typed = L"nut";
        const auto engine = MakeCounted<QVxTextFormaterTransactPreviewEngine>(notes.get(), shown);
        engine->UpdateTextPreview(formater);
        EXPECT_EQ(note->GetValue(), L"bolt") << "the dialog isn't ready";
        EXPECT_FALSE(engine->GetPreviewComputeInstance() && !shown);

        engine->OnReadyForPreview();
        engine->UpdateTextPreview(formater);
        const auto preview = TQuRefCast<KYxString>(engine->GetPreviewComputeInstance());
        ASSERT_TRUE(preview);
        EXPECT_EQ(preview->GetValue(), L"nut");
        // Aborting takes back what the preview did: the existing note reads "bolt" again, while a
        // note created for the preview is gone, so the reference to it turns null.
        engine->AbortPreviewTransaction();
        EXPECT_EQ(note->GetValue(), L"bolt");
        EXPECT_EQ(bool(preview), bool(shown));

        notes->typed = L"washer";
        engine->UpdateTextPreview(formater);
        EXPECT_EQ(TQuRefCast<KYxString>(engine->GetPreviewComputeInstance())->GetValue(), L"washer");
        app.SetActiveDocument(nullptr);
        engine->UpdateTextPreview(formater);
        EXPECT_EQ(note->GetValue(), L"bolt") << "without a preview nothing is written";
        // Losing the active document doesn't end the engine: the next update shows "washer" again.
        app.SetActiveDocument(document);
        engine->UpdateTextPreview(formater);
        EXPECT_EQ(TQuRefCast<KYxString>(engine->GetPreviewComputeInstance())->GetValue(), L"washer");
        engine->TerminatePreview();
        engine->UpdateTextPreview(formater);
        EXPECT_EQ(note->GetValue(), L"bolt");
        engine->TerminatePreview();
    }
    // Previews must leave neither a finished transaction nor an open one behind.
    EXPECT_EQ(TQuTxnMgr::GetDoneTxns().size(), steps);
    EXPECT_EQ(TQuTxnMgr::GetCurrentTxn(), nullptr);
}

} // namespace
