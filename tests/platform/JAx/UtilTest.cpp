/*
 * Checks what is put off until messages are pumped, and what is read at once: typed settings in
 * the registry and the state of keys. Posted results and asynchronous work wait in the queue, so
 * the tests look before and after PumpMessages().
 */
#include "JAx/Util.h"
#include "JAx/Async.h"
#include "JAx/Message.h"
#include "JAx/PrefReg.h"
#include "JAx/Resources.h"
#include "JAxShared/Util.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "Windows/System/Resource.h"

TEST(Message, ResultIsShownAfterTheCurrentMessage)
{
    const JAxResult result(MSG_JAX_NO_PREFERENCE, {L"x"});
    result.PostResult();
    // A result that is Ok asks nothing, which is why just one question is counted below.
    JAxResult::Ok().PostResult();
    EXPECT_TRUE(TakeQuestions().empty());
    // The answer must be ready beforehand, as the question comes up while messages are pumped.
    GiveAnswer(L"OK");
    PumpMessages();
    const std::vector<Question> questions = TakeQuestions();
    ASSERT_EQ(questions.size(), 1u);
    EXPECT_EQ(questions[0].text, L"There is no setting x.");

    // Holds until the end of the test, so the same result now passes without a question.
    const JAxScopedPrompterDisabler quiet;
    result.PostResult();
    PumpMessages();
    EXPECT_TRUE(TakeQuestions().empty());
}

TEST(Async, WorkRunsLaterUnlessWhatItRefersToIsGone)
{
    std::string log;
    auto gone = std::make_unique<JAxQOxAsyncSupport>();
    JAxQOxAsyncSupport there;
    JAxAsyncProvider::StartAsyncWorker([&] { log += "a"; });
    JAxAsyncProvider::StartAsyncWorker([&] { log += "b"; }, {&there, gone.get()});
    JAxAsyncProvider::StartAsyncWorker([&] { log += "c"; }, {&there});
    // The second worker names two objects, and losing one of them is enough to drop it.
    gone.reset();
    EXPECT_EQ(log, "");
    PumpMessages();
    EXPECT_EQ(log, "ac");
}

TEST(Preferences, KeepTheirTypes)
{
    SetRegistryFile({});
    HKEY system = nullptr, dialog = nullptr;
    ASSERT_TRUE(JAxUtil::GetSystemKey(HKEY_CURRENT_USER, system).IsOk());
    const std::wstring path = JAxUtil::GetSystemPreferencesKeyString() + L"\\Dialog";
    // Opening doesn't create a key, so this fails until CreateKey() has made it.
    EXPECT_TRUE(JAxPref_Reg::OpenKey(system, path, dialog).IsError());
    ASSERT_TRUE(JAxPref_Reg::CreateKey(system, path, dialog).IsOk());
    EXPECT_TRUE(JAxPref_Reg::Write(dialog, L"Size", 7u).IsOk());
    EXPECT_TRUE(JAxPref_Reg::Write(dialog, L"Name", L"text").IsOk());
    uint32_t size = 0;
    bool isSet = false;
    std::wstring name = L"before";
    // Names are found whatever their case. A number can be read as a bool, but not as a text, and
    // the failed read leaves the variable as it was.
    EXPECT_TRUE(JAxPref_Reg::Read(dialog, L"size", size).IsOk());
    EXPECT_TRUE(JAxPref_Reg::Read(dialog, L"Size", isSet).IsOk());
    EXPECT_TRUE(JAxPref_Reg::Read(dialog, L"Size", name).IsError());
    EXPECT_TRUE(size == 7 && isSet && name == L"before");
    EXPECT_TRUE(ReadRegistryValue(
        HKEY_CURRENT_USER, L"Software\\Morvanta\\Zedadaro\\RegistryVersion13.0\\System\\Preferences\\Dialog", L"Name"));
    EXPECT_TRUE(JAxPref_Reg::DeleteValue(dialog, L"Name").IsOk());
    EXPECT_FALSE(JAxPref_Reg::Exists(dialog, L"Name"));
    JAxPref_Reg::CloseKey(dialog);
    JAxPref_Reg::CloseKey(system);
}

TEST(Util, TellsWhetherAKeyIsHeld)
{
    Input::SetKeyState(17, true);
    EXPECT_TRUE(JAxSharedUtil::IsKeyPressed(17));
    Input::Reset();
    EXPECT_FALSE(JAxSharedUtil::IsKeyPressed(17));
}
