#include "Control/Picker/WriteAVIFile.h"

#include "Control/Common/GRUtils.h"
#include "Control/Picker/Resources.h"
#include "Control/Picker/VideoSettings.h"
#include "JAx/Message.h"
#include "JAx/PrefReg.h"
#include "Windows/AviFile.h"
#include "Windows/Format.h"
#include "Windows/Gdi.h"
#include "ZOUI/UIUtil.h"

#include <cstring>

namespace {
constexpr uint32_t kCaptionsPerFrame = 4;
constexpr uint32_t kUncompressed = 0x20424944; // "DIB "
constexpr int kCaptionHeight = 20;
} // namespace

struct QVxWriteAVIFile::Recording
{
    AviFile file;
    Image frame; // the latest one
    uint32_t frameCount = 0;
    std::optional<size_t> captions; // their stream
};

QVxWriteAVIFile::QVxWriteAVIFile(const CString& file, VOxSceneView* view, bool withCaptions)
    : m_name(file), m_view(view), m_withCaptions(withCaptions)
{
}

bool QVxWriteAVIFile::OpenAVIFile()
{
    if (m_recording || m_name.IsEmpty() || !m_view || m_rate <= 0)
        return false;
    auto recording = std::make_shared<Recording>();
    if (!recording->file.Open(m_name.c_str()))
        return false;
    m_recording = std::move(recording);

    // The next recording begins with the same choice.
    HKEY key = nullptr;
    if (JAxPref_Reg::CreateKey(HKEY_CURRENT_USER, GetVideoSettingsKey(), key).IsOk()) {
        if (!JAxPref_Reg::Exists(key, L"AVIQuality"))
            JAxPref_Reg::Write(key, L"AVIQuality", 7500u);
        JAxPref_Reg::Write(key, L"AVICompressHandler", kUncompressed);
        JAxPref_Reg::CloseKey(key);
    }
    return true;
}

bool QVxWriteAVIFile::Begin(const CString* caption)
{
    const Image& frame = m_recording->frame;
    BITMAPINFOHEADER header;
    header.biWidth = frame.width;
    header.biHeight = frame.height;
    header.biSizeImage = static_cast<uint32_t>(frame.pixels.size() * sizeof(uint32_t));
    const auto formatOf = [](const auto& value) {
        const auto* bytes = reinterpret_cast<const std::byte*>(&value);
        return std::vector<std::byte>(bytes, bytes + sizeof value);
    };
    const auto rate = static_cast<uint32_t>(m_rate);
    m_recording->file.AddStream({"vids", "DIB ", rate, {0, 0, frame.width, frame.height}, formatOf(header)});
    if (m_withCaptions && caption && !caption->IsEmpty())
        m_recording->captions =
            m_recording->file.AddStream({"txts",
                                         "DRAW",
                                         rate * kCaptionsPerFrame,
                                         {0, frame.height, frame.width, frame.height + kCaptionHeight},
                                         formatOf(uint32_t(4))});
    return true;
}

bool QVxWriteAVIFile::WriteCaption(const CString& caption)
{
    const std::string text = ToUtf8(caption);
    return m_recording->captions &&
           m_recording->file.Write(*m_recording->captions, m_recording->frameCount * kCaptionsPerFrame,
                                   {reinterpret_cast<const std::byte*>(text.c_str()), text.size() + 1});
}

bool QVxWriteAVIFile::WriteAVIFile(const CString* caption)
{
    if (!m_recording)
        return false;
    Image& frame = m_recording->frame;
    const bool isFirst = m_recording->frameCount == 0;
    bool isWritten = isFirst ? QVxGRUtils::CaptureViewFrame(m_view, frame) && Begin(caption)
                             : QVxGRUtils::CaptureViewFrame(m_view, frame, frame.width, frame.height);
    if (isWritten) {
        std::vector<uint32_t> rows; // from the bottom
        rows.reserve(frame.pixels.size());
        for (int y = frame.height; y-- > 0;)
            rows.insert(rows.end(), &frame.At(0, y), &frame.At(0, y) + frame.width);
        isWritten = m_recording->file.Write(0, m_recording->frameCount, std::as_bytes(std::span(rows)));
    }
    if (isWritten && m_withCaptions && caption && !caption->IsEmpty())
        isWritten = WriteCaption(*caption);
    if (isWritten)
        ++m_recording->frameCount;
    else {
        if (isFirst)
            ZOxUIUtil::MessageBoxDummy(JAx::LoadJAxMessage(MSG_VIDEO_FAILED));
        CloseAVIFile();
    }
    return isWritten;
}

bool QVxWriteAVIFile::CloseAVIFile()
{
    const std::shared_ptr<Recording> recording = std::exchange(m_recording, nullptr);
    return recording && (recording.use_count() > 1 || recording->file.Close());
}
