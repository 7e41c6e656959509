#include "Control/Picker/WriteAVIFile.h"

#include "Control/Common/GRUtils.h"
#include "Control/Picker/Resources.h"
#include "Control/Picker/VideoSettings.h"
#include "JAx/Message.h"
#include "JAx/PrefReg.h"
#include "Windows/Drawing/AviFile.h"
#include "Windows/System/Path.h"
#include "Windows/Text/Format.h"
#include "ZOUI/UIUtil.h"

namespace {
constexpr uint32_t kCaptionsPerFrame = 4;
constexpr int kCaptionHeight = 20;

constexpr uint32_t kStandardQuality = 7500;
constexpr uint32_t kUncompressed = 0x20424944;     // "DIB "
constexpr uint32_t kCommonCompressor = 0x6376736D; // "msvc"

// --- The compressor that was chosen last -----------------------------------------------------------------------------

AVICOMPRESSOPTIONS ReadAviCompressOptions()
{
    AVICOMPRESSOPTIONS options;
    options.dwFlags = AVICOMPRESSF_VALID;
    options.dwQuality = kStandardQuality;
    options.fccHandler = kUncompressed;
    if (HKEY key = nullptr; JAxPref_Reg::OpenKey(HKEY_CURRENT_USER, GetVideoSettingsKey(), key).IsOk()) {
        JAxPref_Reg::Read(key, L"AVIQuality", options.dwQuality);
        JAxPref_Reg::Read(key, L"AVICompressHandler", options.fccHandler);
        JAxPref_Reg::CloseKey(key);
    }
    return options;
}

void WriteAviCompressOptions(const AVICOMPRESSOPTIONS& options)
{
    HKEY key = nullptr;
    if (JAxPref_Reg::CreateKey(HKEY_CURRENT_USER, GetVideoSettingsKey(), key).IsError())
        return;
    JAxPref_Reg::Write(key, L"AVIQuality", options.dwQuality);
    JAxPref_Reg::Write(key, L"AVICompressHandler", options.fccHandler);
    JAxPref_Reg::CloseKey(key);
}

template <class Value> std::vector<std::byte> BytesOf(const Value& value)
{
    const auto* bytes = reinterpret_cast<const std::byte*>(&value);
    return {bytes, bytes + sizeof value};
}
} // namespace

std::unique_ptr<AVICOMPRESSOPTIONS> QVxWriteAVIFile::GetCompressorOptions(bool useDefault)
{
    auto options = std::make_unique<AVICOMPRESSOPTIONS>();
    if (useDefault) {
        options->fccHandler = kCommonCompressor;
        options->dwQuality = kStandardQuality;
        options->dwFlags = AVICOMPRESSF_VALID;
        options->cbParms = 4;
    } else if (!AVISaveOptions(nullptr, *options))
        return nullptr;
    return options;
}

// --- Recording -------------------------------------------------------------------------------------------------------

struct QVxWriteAVIFile::Recording
{
    AviFile file;
    uint32_t rate;
    std::vector<uint32_t> pixels; // of the latest frame
    BITMAPINFOHEADER format;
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
    // First the question: who cancels it keeps the file that was there.
    AVICOMPRESSOPTIONS options = m_options ? *m_options : ReadAviCompressOptions();
    if (!m_options && !AVISaveOptions(m_parent, options))
        return false;
    auto recording = std::make_shared<Recording>();
    if (!recording->file.Open(ToPath(m_name)))
        return false;
    recording->rate = static_cast<uint32_t>(m_rate);
    m_recording = std::move(recording);
    WriteAviCompressOptions(options);
    return true;
}

bool QVxWriteAVIFile::Begin(const BITMAPINFOHEADER& frame, bool hasCaptions)
{
    AviFile& file = m_recording->file;
    const uint32_t rate = m_recording->rate;
    file.AddStream({"vids", "DIB ", rate, {0, 0, frame.biWidth, frame.biHeight}, BytesOf(frame)});
    if (hasCaptions)
        m_recording->captions = file.AddStream({"txts",
                                                "DRAW",
                                                rate * kCaptionsPerFrame,
                                                {0, frame.biHeight, frame.biWidth, frame.biHeight + kCaptionHeight},
                                                BytesOf(uint32_t(4))});
    if (file.Begin())
        return true;
    ZOxUIUtil::MessageBoxDummy(JAx::LoadJAxMessage(MSG_VIDEO_FAILED));
    return false;
}

bool QVxWriteAVIFile::WriteFrame(const CString& caption)
{
    Recording& recording = *m_recording;
    BITMAPINFOHEADER& format = recording.format;
    const bool isFirst = recording.frameCount == 0;
    if (!(isFirst ? QVxGRUtils::CaptureViewFrame(m_view, recording.pixels, format) && Begin(format, !caption.IsEmpty())
                  : QVxGRUtils::CaptureViewFrame(m_view, recording.pixels, format, format.biWidth, format.biHeight)) ||
        !recording.file.Write(0, recording.frameCount, std::as_bytes(std::span(recording.pixels))))
        return false;
    if (caption.IsEmpty())
        return true;
    const std::string text = ToUtf8(caption);
    return recording.captions && recording.file.Write(*recording.captions, recording.frameCount * kCaptionsPerFrame,
                                                      std::as_bytes(std::span(text.c_str(), text.size() + 1)));
}

bool QVxWriteAVIFile::WriteAVIFile(const CString* caption)
{
    if (!m_recording)
        return false;
    const bool isWritten = WriteFrame(m_withCaptions && caption ? *caption : CString());
    if (isWritten)
        ++m_recording->frameCount;
    else
        CloseAVIFile();
    return isWritten;
}

bool QVxWriteAVIFile::CloseAVIFile()
{
    const std::shared_ptr<Recording> recording = std::exchange(m_recording, nullptr);
    return recording && (recording.use_count() > 1 || recording->file.Close());
}
