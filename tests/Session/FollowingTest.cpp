// A user who works in a part and in the assemblies that show it, in any order and in any window. Each document is what
// its own steps say, with what follows from the others as they are now: whatever was changed, undone and redone
// between.
//
// The steps are in following/SEED/steps below the folder of the run. RANDOM_SEEDS works as for the other random test.
#include "Bench.h"
#include "KU/Document.h"
#include "RandomArea.h"
#include "RandomRun.h"
#include "SavedPart.h"
#include "Windows/Question.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "tqu/TxnMgr.h"

namespace {
constexpr const char* kFiles[] = {"plate.qpk", "frame.qmb", "machine.qmb"}; // each shows those before it

// Keeps the three documents open on one bench. Act plays a chance action, and CheckAll then
// compares each model with the one first seen in the same state. ReplayInNewProcess comes last, as
// it compares the files with a replay of all that was recorded.
class FollowingUser
{
public:
    explicit FollowingUser(uint32_t seed) : m_dice(seed), m_folder(MakeEmptyFolder("following", seed))
    {
        {
            // The inner scope ends this bench before the files are copied and before m_bench is
            // made.
            Bench bench(m_folder);
            bench.Play({"part", "box 0 0 0  4 3 2", "save plate.qpk"});
            bench.Play({"assembly", "place plate.qpk 0 0 0 A", "place plate.qpk 6 1 1 B turned 90", "save frame.qmb"});
            bench.Play({"assembly", "place frame.qmb 0 0 0 A", "place plate.qpk 0 0 9 B", "save machine.qmb"});
        }
        // Copies from before the first action, on which the replay starts.
        std::filesystem::create_directories(m_folder / "again");
        for (const char* file : kFiles)
            std::filesystem::copy(m_folder / file, m_folder / "again" / file);

        m_bench = std::make_unique<Bench>(m_folder);
        // Escape answers the question that a step raises, so that a chance step doesn't wait for a
        // user.
        SetModalTurn([](HWND) { // an assembly can't follow, or there is nothing to undo
            Input::KeyDown(VK_ESCAPE);
            Input::KeyUp(VK_ESCAPE);
            return true;
        });
        for (const char* file : kFiles)
            Play({std::string("answer file ") + file, "menu Open...", "size 300 200"});
        Play({"record transcript"});
    }

    void Act()
    {
        ZOxSceneDoc& document = Show(kFiles[m_dice.Below(3)]);
        const size_t steps = TQuTxnMgr::GetDoneTxns().size();
        // Ten equal chances: 0 to 2 undo, 3 and 4 redo. The other five change a part; in an
        // assembly one of them edits in place and four change the assembly itself.
        const size_t action = m_dice.Below(10);
        if (action < 3) {
            Play({"undo"});
            // The sum stands on the left because steps - 1 would wrap around at zero. With 5 steps
            // before, 4 or more must be left.
            EXPECT_GE(TQuTxnMgr::GetDoneTxns().size() + 1, steps) << "only one step goes";
        } else if (action < 5) {
            Play({"redo"});
        } else if (document.GetDocumentType() == QOxDocument::PartDocument) {
            Play(ChangePart());
        } else if (action == 5) {
            const std::string component = Component();
            Play({"edit in place " + component});
            Play(ChangePart(component + "/"));
            Play({"end edit"});
        } else {
            Play(ChangeAssembly());
        }
        CheckAll();
    }

    void ReplayInNewProcess()
    {
        std::filesystem::copy(m_folder / "transcript", m_folder / "again" / "transcript");
        // The stream is a temporary, so the script is written and closed before the command below
        // runs.
        std::ofstream(m_folder / "again" / "replay")
            << "part\nreplay transcript\nanswer file machine.qmb\nmenu Open...\nsave machine.qmb\n";
        const std::string folder = m_folder / "again";
        const std::string host = GetModuleFileName(nullptr).parent_path() / "host";
        std::system((host + " --out " + folder + " " + folder + "/replay >" + folder + "/replayed 2>&1").c_str());
        Show(kFiles[2]);
        Play({"save machine.qmb"});
        for (const char* file : kFiles)
            ExpectSame(ReadObjects(m_folder / "again" / file), ReadObjects(m_folder / file),
                       std::string("Replayed in ") + file);
    }

private:
    ZOxSceneDoc& GetDocument(const char* file) const
    {
        return *KAxUtil::GetDocManager()->FindDocument((m_folder / file).wstring());
    }

    ZOxSceneDoc& Show(const char* file)
    {
        ZOxSceneDoc& document = GetDocument(file);
        while (m_bench->GetApplication().GetActiveDocument() != &document)
            Play({"menu Next Document"});
        return document;
    }

    // The constructor places only A and B; C comes with ChangeAssembly, and a step that names it
    // earlier may fail.
    const char* Component()
    {
        constexpr const char* kComponents[] = {"A", "B", "C"};
        return m_dice.From(kComponents);
    }

    // What is in front of its entries in the browser tells where the part is edited.
    Steps ChangePart(const std::string& place = {})
    {
        if (m_dice.OneIn(5))
            return {Line("browse", place + m_dice.From({"Box1", "Box2", "Box3"})), "key Delete"};
        // The first x is -2 to 4 and the second 3 to 9, so the box can come out flat, as from 4 to
        // 4, or turned round, as from 4 to 3.
        if (m_dice.OneIn(4))
            return {Line("box", m_dice.Coordinate(), 0, 1, m_dice.Coordinate() + 5, 1, m_dice.Size() + 2, "join")};
        const std::string name = "d" + std::to_string(m_dice.Below(3));
        return {Line("text QVxEditParameter", name, '"' + Line(m_dice.Size(), "cm") + '"')};
    }

    Steps ChangeAssembly()
    {
        constexpr const char* kFaces[] = {"top", "bottom", "left", "right", "front", "back"};
        switch (m_dice.Below(5)) {
        case 0:
            return {Line("place plate.qpk", m_dice.Coordinate(), m_dice.Coordinate(), 5, "C")};
        case 1:
            // Here the corners can't meet: x goes from at most 4 to at least 5, and y from -1 to
            // at least 0.5.
            return {Line("carve", m_dice.Coordinate(), -1, 0, m_dice.Coordinate() + 7, m_dice.Size(), 9)};
        case 2:
            return {"browse " + std::string(Component()), "key Delete"};
        default:
            return {Line("mate", Component(), m_dice.From(kFaces), "to", Component(), m_dice.From(kFaces),
                         m_dice.Size(), "cm")};
        }
    }

    // Each step is noted before it is played, so the notes of a run that breaks off end with the
    // step that did it. A StepError only marks its step, and the next one follows; other
    // exceptions go on to the caller.
    void Play(const Steps& steps)
    {
        for (const std::string& step : steps) {
            m_played.push_back(step);
            WritePlayed();
            try {
                m_bench->Play({step});
            } catch (const StepError&) {
                m_played.back().insert(0, "fails ");
                WritePlayed();
            }
        }
    }

    void WritePlayed() const
    {
        // Written whole each time, because a mark changes a line that is already there. The stream
        // closes on return, so the file is complete before the step is played.
        std::ofstream file(m_folder / "steps");
        for (const std::string& step : m_played)
            file << step << "\n";
    }

    // What each document is depends on its newest step, and on those of what it shows.
    void CheckAll()
    {
        std::string newest;
        for (const char* file : kFiles) {
            const TQuDatabase& database = GetDocument(file).GetTQuDb();
            const std::vector<const TQuTxn*> done = TQuTxnMgr::GetDoneTxns(&database);
            // After two files the key may be "plate.qpk 12 frame.qmb 7 ", without machine.qmb, on
            // which neither depends. This needs an id to stand for one step only; 0 means that
            // nothing is done.
            newest += std::string(file) + " " + std::to_string(done.empty() ? 0 : done.back()->GetId()) + " ";
            if (database.Save(m_folder / "model").IsError())
                throw Fault("The model can't be saved");
            const std::string model = ReadObjects(m_folder / "model");
            // The first model under a key is stored and compared with itself. When undo or redo
            // leads back to that key, the new model has to equal the stored one.
            ExpectSame(model, m_models.try_emplace(newest, model).first->second, "After " + newest);
        }
    }

    Dice m_dice;
    std::filesystem::path m_folder;
    // A pointer, so that it can be filled in the constructor's body, after the first bench is
    // gone.
    std::unique_ptr<Bench> m_bench;
    Steps m_played;
    std::map<std::string, std::string> m_models;
};
} // namespace

TEST(Random, DocumentsFollowEachOtherAndKeepTheirSteps)
{
    RunSeeds("following", 1, [](uint32_t seed) {
        FollowingUser user(seed);
        for (size_t i = 0; i < 60; ++i)
            user.Act();
        user.ReplayInNewProcess();
    });
}
