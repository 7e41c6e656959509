// Drawings and presentations that are started from the model.
#include "Bench.h"
#include "JAx/Util.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/PrivateEventQueueMgr.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Files/FileUIEventsMgr.h"

#include <gmock/gmock.h>

namespace {
using testing::HasSubstr;
using testing::IsEmpty;

class ModelViews : public testing::Test
{
protected:
    // The command leaves a note in this queue for the document it starts. One that stays behind
    // would reach a document it isn't meant for.
    static bool HaveNotesBeenLeft() { return bool(KAxUtil::GetPrivateEventQueueMgr()->GetPrivateEvent()); }

    Bench bench{testing::TempDir()};
};

// Answers as a program that manages files, in the user's place.
class Vault : public ZOxFileUIEventsHandler
{
public:
    // Without a file, the answer alone counts, as for a refusal.
    Vault(int answer, std::wstring file = {}) : m_answer(answer), m_file(std::move(file)) {}
    int GetTemplateFilename(const std::wstring&, std::wstring& file) override
    {
        file = m_file;
        return m_answer;
    }

private:
    int m_answer;
    std::wstring m_file;
};

TEST_F(ModelViews, DrawingLearnsItsModelAndWhatIsSelectedInIt)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "save plate.qpk", "assembly", "place plate.qpk 0 0 0 A",
                "place plate.qpk 6 0 0 B", "save frame.qmb", "command ID_CREATE_DRAWING_VIEW"});
    EXPECT_EQ(bench.Print("model"), "CreateDrawingViewCMDPrePopulate FullFilePath \"frame.qmb\"\n");
    // Closing the drawing makes the assembly active again. With one component selected the note
    // also holds its path; with two, further down, it names just the file, as without a selection.
    bench.Play({"menu Close", "browse B", "command ID_CREATE_DRAWING_VIEW"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("PassiveOccPath"));
    bench.Play({"menu Close", "browse ctrl A", "command ID_CREATE_DRAWING_VIEW"}); // both are selected now
    EXPECT_EQ(bench.Print("model"), "CreateDrawingViewCMDPrePopulate FullFilePath \"frame.qmb\"\n");
    EXPECT_FALSE(HaveNotesBeenLeft());
}

TEST_F(ModelViews, MenusOfferADrawingOnceAModuleDrawsIt)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "save bolt.qpk"});
    const auto choose = [&] { bench.Play({"answer Create Drawing View", "rightclick at 2 1.5 2"}); };
    // The menu doesn't have the entry yet, so choosing it throws.
    EXPECT_ANY_THROW(choose());
    JAxUtil::SetDrawingFunctionalityIsAvailable(true);
    choose();
    // The setting isn't tied to the bench, so it is put back for the tests that follow.
    JAxUtil::SetDrawingFunctionalityIsAvailable(false);
    EXPECT_THAT(bench.Print("model"), HasSubstr("\"bolt.qpk\""));
}

TEST_F(ModelViews, NewModelIsSavedFirst)
{
    // Cancel declines saving, and the part is still the active document. Below, OK agrees to it
    // and the next answer names the file, which the drawing needs to refer to its model.
    bench.Play({"part", "box 0 0 0  4 3 2", "answer Cancel", "command ID_CREATE_DRAWING_VIEW"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("box")) << "no drawing has come";
    bench.Play({"answer OK", "answer new bolt.qpk", "command ID_CREATE_DRAWING_VIEW"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("\"bolt.qpk\""));
}

TEST_F(ModelViews, DrawingBeginsWithTheTemplateThatAnotherProgramGives)
{
    // The property marks the template: "Bridge" in the new drawing shows that it was made from
    // sheet.qdv.
    bench.Play({"drawing", "property Project Bridge", "save sheet.qdv", "part", "save bolt.qpk"});
    {
        // Lives just for this block, so that it is gone before the next one begins to answer.
        const Vault refusing(ZOxFileUIEventsHandler::Stop);
        bench.Play({"command ID_CREATE_DRAWING_VIEW"});
        EXPECT_EQ(KAxDocUtil::GetActiveDocument()->GetTitle(), L"bolt");
    }
    const Vault vault(ZOxFileUIEventsHandler::FileSupplied, FromUtf8(testing::TempDir() + "sheet.qdv"));
    bench.Play({"command ID_CREATE_DRAWING_VIEW"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("Bridge"));
    EXPECT_THAT(bench.Print("model"), HasSubstr("\"bolt.qpk\""));
    EXPECT_THAT(KAxDocUtil::GetActiveDocument()->GetPathName(), IsEmpty()) << "or saving would replace the template";
}

TEST_F(ModelViews, PresentationComesFromATemplateOrNotAtAll)
{
    // The presentation is closed again, so it serves merely as a template. Cancel goes to the
    // question for that template.
    bench.Play({"presentation", "save steps.qpx", "menu Close", "part", "box 0 0 0  4 3 2", "save bolt.qpk",
                "answer Cancel", "command ID_CREATE_PRESENTATION"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("box"));
    EXPECT_FALSE(HaveNotesBeenLeft()) << "a later presentation would read it";
    bench.Play({"answer file steps.qpx", "command ID_CREATE_PRESENTATION"});
    EXPECT_EQ(bench.Print("model"), "ModelInformation\nPhysicalPathName Value \"bolt.qpk\"\n");
    // The new presentation is a copy without a file, not steps.qpx itself opened for editing.
    EXPECT_THAT(KAxDocUtil::GetActiveDocument()->GetPathName(), IsEmpty());
    EXPECT_FALSE(HaveNotesBeenLeft());
}
} // namespace
