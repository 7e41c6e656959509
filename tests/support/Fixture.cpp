#include "Windows/Clipboard.h"
#include "Windows/Input.h"
#include "Windows/Question.h"
#include "Windows/Registry.h"
#include "Windows/Shell.h"
#include "Windows/Window.h"

namespace {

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
    testing::InitGoogleMock(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshSurroundings);
    return RUN_ALL_TESTS();
}
