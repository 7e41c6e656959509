// The command that records a view while the user works in it, until it is chosen again.
#include "Control/Picker/WriteAVIFile.h"
#include "JAx/Message.h"
#include "MFC/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "View/Resources.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZOUI/UIUtil.h"

#include <optional>

namespace {
constexpr int kFramesPerSecond = 15;

class VideoRecorder : public ZOxCommandSupport
{
public:
    VideoRecorder() : ZOxCommandSupport(ID_RECORD_VIDEO) {}
    // Ends a recording that still runs when the program does. Whether the file was closed well is
    // not told to anyone here.
    ~VideoRecorder() override { Stop(); }

    // While it records, the command stays enabled even without an active view, since choosing it
    // again is how the user ends the recording.
    bool ShouldEnable() const override { return m_video || VOxSceneUtil::GetActiveView(); }
    bool ShouldSetCheck() const override { return m_video.has_value(); }
    void OnCommand() override
    {
        if (!m_video)
            Start();
        else if (!Stop())
            TellFailure();
    }

private:
    void Start()
    {
        VOxSceneView* view = VOxSceneUtil::GetActiveView();
        std::wstring file;
        if (!view || !ZOxDocManagerUI::Get()->DoPromptFileName(file, IDS_SAVE_FILE, OFN_OVERWRITEPROMPT,
                                                               KAxUtilTypes::SaveFile, L"AVI|*.avi|", L".avi"))
            return;
        // Cancelling here or at the file name leaves m_video empty, so the command remains
        // switched off.
        const std::unique_ptr<AVICOMPRESSOPTIONS> compressor = QVxWriteAVIFile::GetCompressorOptions(false);
        if (!compressor)
            return;
        QVxWriteAVIFile video(file, view, false);
        video.SetRate(kFramesPerSecond);
        video.SetCompressorOptions(compressor.get());
        if (!video.OpenAVIFile()) {
            TellFailure();
            return;
        }
        video.SetCompressorOptions(nullptr); // they were only needed to begin
        // Copied only after the pointer to the options was cleared: compressor frees them when
        // Start returns, and the copy would still point to them.
        m_video = video;
        m_view = view->GetSafeHwnd();
        // A timer without a window gets its id from the system, and KillTimer needs that id. The
        // division is in whole numbers: 1000 / 15 gives 66 ms. The ticks come through the message
        // loop of this thread.
        m_timer = SetTimer(nullptr, 0, 1000 / kFramesPerSecond, &OnTimer);
    }
    // False means that the file couldn't be closed well; with nothing to stop it is true. The
    // timer ends first, so that no tick finds m_video empty.
    bool Stop()
    {
        if (!m_video)
            return true;
        KillTimer(nullptr, m_timer);
        const bool isWhole = m_video->CloseAVIFile();
        m_video.reset();
        return isWhole;
    }
    void WriteFrame()
    {
        // This looks up existing window objects only and makes no temporary one, so null means
        // that the view is gone.
        if (!CWnd::FromHandlePermanent(m_view)) // it was closed, and with it the video ends
            Stop();
        else if (!m_video->WriteAVIFile()) {
            // Stopped before the message appears, so that no further tick writes to the broken
            // recording while the user reads it.
            Stop();
            TellFailure();
        }
    }
    static void TellFailure() { ZOxUIUtil::MessageBoxDummy(JAx::LoadJAxMessage(MSG_RECORDING_BROKEN)); }
    static void OnTimer(HWND, UINT, uintptr_t, DWORD);

    std::optional<QVxWriteAVIFile> m_video; // while it records
    HWND m_view = nullptr;
    uintptr_t m_timer = 0;
} s_videoRecorder;

// The system passes no pointer to an object, so the tick goes to the one static recorder. That is
// why this is defined after it.
void VideoRecorder::OnTimer(HWND, UINT, uintptr_t, DWORD)
{
    s_videoRecorder.WriteFrame();
}
} // namespace
