#include "Control/Picker/WriteASFFile.h"

#include "Control/Common/GRUtils.h"
#include "Windows/System/Library.h"

#include <cstring>

namespace {
constexpr int64_t kSecond = 10'000'000;

// Another module may have loaded it already. It is never looked for in the folder where the user works.
template <class Procedure> Procedure FindEntry(const char* name)
{
    constexpr char kRuntime[] = "WMVCORE.DLL";
    HMODULE runtime = GetModuleHandle(kRuntime);
    if (!runtime)
        runtime = LoadLibrary(GetModuleFileName(nullptr).parent_path() / kRuntime);
    return runtime ? reinterpret_cast<Procedure>(GetProcAddress(runtime, name)) : nullptr;
}
} // namespace

QVxWriteASFFile::ProfileManager QVxWriteASFFile::CreateProfileManager()
{
    const auto create = FindEntry<WMCreateProfileManagerProc>("WMCreateProfileManager");
    return ProfileManager(create ? create() : nullptr);
}

QVxWriteASFFile::Writer QVxWriteASFFile::CreateWriter()
{
    const auto create = FindEntry<WMCreateWriterProc>("WMCreateWriter");
    return Writer(create ? create() : nullptr);
}

// --- Profiles --------------------------------------------------------------------------------------------------------

int QVxWriteASFFile::GetSystemProfileCount()
{
    const ProfileManager manager = CreateProfileManager();
    return manager ? manager->GetSystemProfileCount() : 0;
}

bool QVxWriteASFFile::GetSystemProfileInfo(int index, WMProfile& profile)
{
    const ProfileManager manager = CreateProfileManager();
    return manager && manager->LoadSystemProfile(index, profile) && !profile.video.empty();
}

// Files need a stream of sound, too: the one that takes the least room.
bool QVxWriteASFFile::MakeProfile(IWMProfileManager& manager, const VIDPROPS& properties, WMProfile& profile)
{
    constexpr int kMediaAudio = 0x161, kRate = 8000, kSlack = 250;
    const WMAudioFormat* smallest = nullptr;
    const std::vector<WMAudioFormat> sounds = manager.GetAudioFormats();
    for (const WMAudioFormat& sound : sounds)
        if (sound.formatTag == kMediaAudio && sound.channels == 1 && sound.samplesPerSecond == kRate &&
            std::abs(sound.bytesPerSecond * 8 - kRate) < kSlack &&
            (!smallest || sound.blockAlignment <= smallest->blockAlignment))
            smallest = &sound;
    const std::vector<WMVideoFormat> pictures = manager.GetVideoFormats();
    const auto found = std::ranges::find_if(pictures, [&](const WMVideoFormat& each) {
        return !std::memcmp(each.codec, properties.codec, sizeof each.codec);
    });
    if (!smallest || found == pictures.end() || properties.frameRate <= 0)
        return false;

    WMVideoFormat picture = *found;
    picture.bitrate = properties.bitrate;
    picture.width = properties.width;
    picture.height = properties.height;
    picture.timePerFrame = kSecond / properties.frameRate;
    picture.quality = properties.quality;
    picture.keyFrameSpacing = properties.keyFrameSpacing * kSecond;
    profile = {L"Custom Profile", L"Custom Profile Description", {*smallest}, {picture}};
    return true;
}

// --- Recording -------------------------------------------------------------------------------------------------------

bool QVxWriteASFFile::OpenASFFile(const VIDPROPS* properties, int systemProfile)
{
    if (m_writer || m_name.IsEmpty() || !m_view || m_rate <= 0)
        return false;
    const ProfileManager manager = CreateProfileManager();
    Writer writer = CreateWriter();
    WMProfile profile;
    if (!manager || !writer ||
        !(properties ? MakeProfile(*manager, *properties, profile)
                     : manager->LoadSystemProfile(systemProfile, profile)) ||
        profile.video.empty())
        return false;

    // One frame tells the format of all. Some profiles take any size: then it is that of the view.
    const WMVideoFormat& video = profile.video.front();
    const bool hasSize = video.width > 0 && video.height > 0;
    std::vector<uint32_t> pixels;
    BITMAPINFOHEADER header;
    if (!QVxGRUtils::CaptureViewFrame(m_view, pixels, header, hasSize ? video.width : QVxGRUtils::kSizeOfView,
                                      hasSize ? video.height : QVxGRUtils::kSizeOfView))
        return false;
    m_width = header.biWidth;
    m_height = header.biHeight;
    if (!writer->SetProfile(profile) || !writer->SetOutputFilename(m_name) ||
        !writer->SetInputProps(header, kSecond / m_rate) || !writer->BeginWriting())
        return false;
    m_writer = std::move(writer);
    m_frameCount = 0;
    return true;
}

bool QVxWriteASFFile::WriteASFFile()
{
    std::vector<uint32_t> pixels;
    BITMAPINFOHEADER header;
    if (!m_writer || !QVxGRUtils::CaptureViewFrame(m_view, pixels, header, m_width, m_height))
        return false;
    const std::span<std::byte> sample = m_writer->AllocateSample(header.biSizeImage);
    bool isWritten = sample.size() >= header.biSizeImage;
    if (isWritten) {
        std::memcpy(sample.data(), pixels.data(), header.biSizeImage);
        isWritten = m_writer->WriteSample(m_frameCount * kSecond / m_rate) && m_writer->Flush();
    }
    if (isWritten)
        ++m_frameCount;
    else
        CloseASFFile();
    return isWritten;
}

bool QVxWriteASFFile::CloseASFFile()
{
    const Writer writer = std::move(m_writer);
    return writer && writer->EndWriting();
}
