// Objects that tools write into their transcripts.
#include "ZOUI/UiaTranscriptUtil.h"
#include "KU/PathedObject.h"
#include "LoadedLibrary.h"
#include "Workbench.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Part/Part.h"

namespace {

class TranscriptsOfTools : public Workbench
{
protected:
    // Makes a user parameter with the value 2, so there is an object that a path or a transcript
    // can refer to.
    TQuRef<KYxReal> Add(const std::wstring& name)
    {
        TQuRef<KYxReal> parameter;
        EXPECT_TRUE(model->GetFragment()->NewUserParameter(name, L"2", {}, parameter).IsOk());
        return parameter;
    }

    LoadedLibrary library;
    // Uses the database of the part, which is also the one the path is made for.
    TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
};

TEST_F(TranscriptsOfTools, ObjectsComeBackWithTheirPaths)
{
    QOxUiaTranscriptUtil* util = QOxUiaTranscriptUtil::Get();
    ASSERT_TRUE(util);
    // The path holds one parameter and the object refers to the other, so mixing them up would
    // show.
    const TQuRef<KYxReal> outer = Add(L"Outer"), inner = Add(L"Inner");
    KUxPath path(&part->GetTQuDb());
    path.Push(outer);

    std::wstring line;
    transcript.BeginDocRequest(line, part);
    transcript.PutDocRequestName(line, L"Pick");
    // Keeps the line as it was, because a call without an object must fail and add nothing to it.
    const std::wstring empty = line;
    EXPECT_FALSE(util->ScriptPathedObject(line, L"Target", {}));
    EXPECT_EQ(line, empty);
    EXPECT_TRUE(util->ScriptPathedObject(line, L"Target", {path, MakeCounted<KUxIDedObject>(inner, 0x5014C00)}));
    transcript.EndDocRequest(line);

    KUxPathedObject object;
    // A name that isn't in the line must leave the object empty; the same object is then filled
    // under the right name.
    EXPECT_FALSE(util->InitPathedObjectFromTranscript(line, L"Other", object));
    EXPECT_TRUE(object.IsEmpty());
    ASSERT_TRUE(util->InitPathedObjectFromTranscript(line, L"Target", object));
    const auto named = DynamicCast<KUxIDedObject>(object.Object());
    ASSERT_TRUE(named);
    EXPECT_EQ(named->ObjectRef(), TQuRef<TQuIDed>(inner));
    // The type has to come back exactly as it was written.
    EXPECT_EQ(named->GetObjectType(), 0x5014C00u);
    EXPECT_EQ(object.Path(), path);
}

TEST_F(TranscriptsOfTools, StartOneUnlessItIsBeingWritten)
{
    // The process number keeps test runs at the same time out of each other's folder, so the count
    // of files is reliable.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("transcripts" + std::to_string(getpid()));
    std::filesystem::create_directory(folder);
    const auto countFiles = [&] {
        return std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator());
    };
    ZOxTranscriptPreferences& preferences = *KAxUtil::GetPreferences()->GetTranscriptPreferences();
    const std::wstring before = preferences.GetTranscriptDir();
    preferences.SetTranscriptDir(folder.wstring());
    // The folder must be set before this, as it is where the new transcript is created.
    QOxUiaTranscriptUtil::Get()->Init();
    EXPECT_TRUE(transcript.IsRecording());
    EXPECT_EQ(countFiles(), 1);
    transcript.WriteLine(L"1 Pick ;");
    // While a transcript is being written, another Init must not start a new one: the line written
    // before is still there and still the only one.
    QOxUiaTranscriptUtil::Get()->Init();
    EXPECT_EQ(transcript.GetLines().size(), 1u);
    // Recording ends before the folder is deleted, and the preference goes back to what it was for
    // the tests that follow.
    transcript.Stop();
    preferences.SetTranscriptDir(before);
    std::filesystem::remove_all(folder);
}

} // namespace
