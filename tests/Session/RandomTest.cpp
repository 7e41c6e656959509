// A user who does anything, in any order. Whatever happened, the model is that of its last undo step: after undo and
// redo, after saving and opening, and after a replay in a new process.
//
// The steps are in random/SEED/steps below the folder of the run, also after a crash, and the host plays them again.
// With RANDOM_SEEDS="100 500" it takes 500 seeds from 100 on.
#include "Bench.h"
#include "RandomArea.h"
#include "RandomRun.h"
#include "SavedPart.h"
#include "Windows/Question.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/TxnMgr.h"

#include <deque>

namespace {
constexpr size_t kActions = 30;

class RandomUser
{
public:
    explicit RandomUser(uint32_t seed) : m_dice(seed), m_folder(MakeEmptyFolder("random", seed)), m_bench(m_folder)
    {
        SetModalTurn([this](HWND) {
            // Only what is typed reaches a dialog. A message wants nothing but a key.
            while (!m_next.empty() && !m_next.front().starts_with("key") && !m_next.front().starts_with("type"))
                m_next.pop_front();
            if (m_next.empty())
                m_next.push_back(m_dice.OneIn(2) ? "key Esc" : "key Enter");
            PlayNext();
            return true;
        });
        // Drawing takes most of the time, and less in a small window.
        Play({"part", "size 400 298", "record transcript", "box 0 0 0  4 3 2", "view iso"});
    }

    void Act()
    {
        if (GetDocuments().size() < 3 && m_dice.OneIn(30))
            AddDocument();
        Steps steps = RandomArea::MakeUpAction(m_dice, GetPart());
        if (m_dice.OneIn(6)) {
            const Steps other = RandomArea::MakeUpAction(m_dice, GetPart());
            steps.insert(steps.begin() + std::ptrdiff_t(m_dice.Below(steps.size() + 1)), other.begin(), other.end());
        }
        Play(steps);
    }

    void UndoAndRedoAll()
    {
        for (size_t i = 0; i < GetDocuments().size(); ++i) {
            Show(i);
            TQuDatabase& database = GetDocument().GetTQuDb();
            Play(Steps(TQuTxnMgr::GetDoneTxns(&database).size(), "undo"));
            Play(Steps(TQuTxnMgr::GetUndoneTxns(&database).size(), "redo"));
            Play({"save part" + std::to_string(i)});
        }
    }

    // The files are there. What is opened can be changed as before.
    void OpenAll()
    {
        const Steps change{"text QVxEditParameter d0 \"5 cm\"", "box 1 1 1  3 2.5 4  cut", "cylinder 0 1 0  1 6  join"};
        Play({"record afterwards"});
        for (size_t i = 0; i < GetDocuments().size(); ++i) {
            Show(i);
            const std::string model = GetModel();
            Play({"open part" + std::to_string(i)});
            ExpectSame(GetModel(), model, "Opened again");
            Play(change);
            const std::string changed = m_bench.Print("model");
            if (GetDocument().IsModified())
                Play({"answer No"});
            Play({"menu Close"});
            Show(i);
            Play(change);
            ExpectSame(m_bench.Print("model"), changed, "Changed without closing");
        }
    }

    void ReplayInNewProcess()
    {
        std::string wanted;
        std::ofstream scenario(m_folder / "replay");
        scenario << "part\nreplay transcript\n";
        for (size_t i = 0; i < GetDocuments().size(); ++i) {
            Show(i);
            wanted += m_bench.Print("model");
            if (GetDocuments().size() > 1)
                scenario << "menu Next Document\n"; // the last one is shown
            scenario << "print model\nsave replayed" << i << "\n";
        }
        scenario.close();
        const std::string folder = m_folder.string();
        const std::string host = GetModuleFileName(nullptr).parent_path() / "host";
        std::system((host + " --out " + folder + " " + folder + "/replay >" + folder + "/replayed 2>&1").c_str());
        ExpectSame(ReadFile(m_folder / "replayed"), wanted, "Replayed");
        for (size_t i = 0; i < GetDocuments().size(); ++i)
            ExpectSame(WithoutGuids(ReadObjects(m_folder / ("replayed" + std::to_string(i)))),
                       WithoutGuids(ReadObjects(m_folder / ("part" + std::to_string(i)))), "Replayed");
    }

private:
    const std::vector<std::unique_ptr<ZOxSceneDoc>>& GetDocuments() const
    {
        return m_bench.GetApplication().GetDocuments();
    }
    ZOxSceneDoc& GetDocument() const { return *m_bench.GetApplication().GetActiveDocument(); }
    const KYxPart& GetPart() const { return *TQuRefCast<KYxPart>(KYxComponent::Of(GetDocument().GetTQuDb())); }

    static std::string WithoutGuids(const std::string& objects) // a block that is made anew is another one
    {
        std::istringstream lines(objects);
        std::string rest;
        for (std::string line; std::getline(lines, line);)
            if (!line.starts_with(" guid "))
                rest += line + "\n";
        return rest;
    }

    std::string GetModel()
    {
        TQuTxnMgr::TakeBackPreviews(); // they come back after the next step
        const std::filesystem::path file = m_folder / "model";
        const JAxResult result = GetDocument().GetTQuDb().Save(file);
        if (result.IsError())
            throw Fault("The model can't be saved");
        return m_bench.Print("model") + ReadObjects(file);
    }

    void AddDocument() { Play({"part", "box 0 0 0  4 3 2", "view iso"}); }

    void Show(size_t document)
    {
        while (&GetDocument() != GetDocuments()[document].get())
            Play({"menu Next Document"});
    }

    void Play(const Steps& steps)
    {
        m_next.insert(m_next.end(), steps.begin(), steps.end());
        while (!m_next.empty()) {
            PlayNext();
            if (!TQuTxnMgr::GetCurrentTxn())
                CheckLastStep();
        }
    }

    void PlayNext()
    {
        const size_t number = m_played.size(); // others may follow while this one waits
        m_played.push_back(m_next.front());
        m_next.pop_front();
        WritePlayed();
        try {
            m_bench.Play({m_played[number]});
        } catch (const StepError&) {
            m_played[number].insert(0, "fails ");
            WritePlayed();
        }
    }

    void WritePlayed() const
    {
        std::ofstream file(m_folder / "steps");
        for (const std::string& step : m_played)
            file << step << "\n";
    }

    void CheckLastStep()
    {
        const std::vector<const TQuTxn*> done = TQuTxnMgr::GetDoneTxns(&GetDocument().GetTQuDb());
        const uint32_t last = done.empty() ? kNoTxn : done.back()->GetId();
        const std::string model = GetModel();
        const auto [known, isNew] = m_models.try_emplace({GetDocument().GetSerial(), last}, model);
        if (!isNew)
            ExpectSame(model, known->second, "After the same undo step");
    }

    Dice m_dice;
    std::filesystem::path m_folder;
    Bench m_bench;
    std::deque<std::string> m_next; // to play
    Steps m_played;
    std::map<std::pair<uint64_t, uint32_t>, std::string> m_models; // by document and last undo step
};

} // namespace

TEST(Random, ModelIsThatOfItsLastUndoStep)
{
    RunSeeds("random", 3, [](uint32_t seed) {
        RandomUser user(seed);
        for (size_t i = 0; i < kActions; ++i)
            user.Act();
        user.UndoAndRedoAll();
        user.ReplayInNewProcess();
        user.OpenAll();
    });
}
