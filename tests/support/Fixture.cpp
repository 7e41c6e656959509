#include "Windows/Input.h"
#include "Windows/Question.h"
#include "Windows/System/Clipboard.h"
#include "Windows/System/Registry.h"
#include "Windows/System/Shell.h"
#include "Windows/Window.h"

#include <cstdlib>
#include <filesystem>

namespace {

// Where tests write their files: those of programs that run at the same time, here or in another work tree, don't meet.
class OwnTempFolder
{
public:
    OwnTempFolder()
    {
        m_path = (std::filesystem::temp_directory_path() / "tests.XXXXXX").string();
        if (!mkdtemp(m_path.data()))
            throw std::runtime_error("there is no room for temporary files");
        setenv("TMPDIR", m_path.c_str(), true);
    }
    ~OwnTempFolder()
    {
        std::error_code ignored;
        std::filesystem::remove_all(m_path, ignored);
    }

private:
    std::string m_path;
};

// Each test meets an empty screen, no settings, and nothing that another one has typed, copied or left waiting.
class FreshSurroundings : public testing::EmptyTestEventListener
{
    void OnTestStart(const testing::TestInfo&) override
    {
        SetRegistryFile({});
        OpenClipboard(nullptr);
        EmptyClipboard();
        CloseClipboard();
        Clock::UseRealTime();
        Input::Reset();
        ResetQuestions();
        TakeShellRequests();
    }
    void OnTestEnd(const testing::TestInfo&) override
    {
        DestroyAllWindows();
        ResetMessages();
    }
};

} // namespace

int main(int argc, char** argv)
{
    const OwnTempFolder folder;
    testing::InitGoogleMock(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshSurroundings);
    return RUN_ALL_TESTS();
}
