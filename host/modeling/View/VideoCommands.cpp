// Asks how the view is to be recorded, and records a few frames while it turns.
#include "Control/Picker/ASFProfDlg.h"
#include "Control/Picker/WriteAVIFile.h"
#include "JAxShared/TextCommand.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOUI/Files/FileDialog.h"

namespace {

class VideoSettingsCommand : public JAxTextCommand
{
public:
    VideoSettingsCommand() : JAxTextCommand(L"VideoSettings", L"Asks how the view is to be recorded.") {}

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        // The dialog writes its choice here through the pointer. It is only reported in the
        // answer; nothing is kept for a later recording.
        VIDPROPS properties;
        if (QVxASFProfDlg(nullptr, &properties).DoModal() != IDOK)
            return L"Cancelled";
        return std::to_wstring(properties.bitrate) + L" bits per second, " + std::to_wstring(properties.width) +
               L" x " + std::to_wstring(properties.height);
    }
} s_videoSettingsCommand;

class RecordVideoCommand : public JAxTextCommand
{
public:
    RecordVideoCommand()
        : JAxTextCommand(L"RecordVideo", L"Records the view while it turns.\r\nUsage: RecordVideo <file> <frames>")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        VOxSceneView* view = VOxSceneUtil::GetActiveView();
        QVxWriteAVIFile video(parameters.Parameter(0), view, true);
        // The question comes first: if the file may not be replaced, OpenAVIFile isn't called at
        // all.
        if (!ZOxFileDialog::MayReplace(parameters.Parameter(0)) || !video.OpenAVIFile())
            return L"Nothing is recorded.";
        // Text that doesn't begin with a number gives 0. Then, as with a negative number, the loop
        // is skipped and the file is closed without a frame.
        const long count = std::wcstol(parameters.Parameter(1).c_str(), nullptr, 10);
        for (long i = 0; i < count; ++i) {
            // In radians: frame 0 looks along 0.6, frame 10 along 1.6. A step of 0.1 is about 5.7
            // degrees, so 63 frames make a full turn. The -0.5 tilts the direction about 27
            // degrees downwards.
            const double angle = 0.6 + 0.1 * double(i);
            view->GetGraphicsContext()->GetCamera()->LookAlong({std::cos(angle), std::sin(angle), -0.5},
                                                               PkGeVector3d::kZAxis);
            const CString caption = L"Frame " + std::to_wstring(i + 1);
            if (!video.WriteAVIFile(&caption))
                return L"The frame can't be written.";
        }
        // Writing all frames isn't enough for success: closing can still fail, and then the answer
        // says so.
        return video.CloseAVIFile() ? L"Recorded" : L"The file isn't complete.";
    }
} s_recordVideoCommand;

} // namespace
