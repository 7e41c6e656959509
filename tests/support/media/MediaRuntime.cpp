// A small media runtime that keeps what is written, for tests.
#include "MediaRecord.h"

namespace {
// Both the writer below and GetWritten work on this one record, so a test can still read it after
// Release. A new SetProfile empties `times` and `isComplete`, but `frame` and `room` keep their
// last values.
MediaRecord s_written;

class Manager final : public IWMProfileManager
{
    void Release() override {}
    int GetSystemProfileCount() override { return 3; }
    bool LoadSystemProfile(int index, WMProfile& profile) override
    {
        // Index 1 adds video of 320 by 240 and index 2 video of 0 by 0, while index 0 adds none.
        // An index past 2 still overwrites `profile`, though the result is false.
        profile = {L"Profile", L"For networks", {{}}, {}};
        if (index == 1)
            profile.video.push_back({{'W', 'M', 'V', '2'}, 100, 320, 240});
        if (index == 2)
            profile.video.push_back({{'W', 'M', 'V', '2'}, 100, 0, 0});
        return index < 3;
    }
    std::vector<WMAudioFormat> GetAudioFormats() override
    {
        return {{0x161, 2, 8000, 1000, 8}, {0x161, 1, 8000, 1000, 64}, {0x161, 1, 8000, 1010, 32}};
    }
    std::vector<WMVideoFormat> GetVideoFormats() override { return {{{'M', 'P', '4', 'S'}}, {{'W', 'M', 'V', '1'}}}; }
} s_manager;

class Writer final : public IWMWriter
{
    // The writer is a static object that WMCreateWriter hands out again, so this drops the sample
    // and keeps the object.
    void Release() override { m_sample.clear(); }
    bool SetProfile(const WMProfile& profile) override
    {
        s_written.profile = profile;
        s_written.times.clear();
        s_written.isComplete = false;
        return true;
    }
    bool SetOutputFilename(const std::wstring&) override { return true; }
    bool SetInputProps(const BITMAPINFOHEADER& frame, int64_t) override
    {
        s_written.frame = frame;
        return true;
    }
    bool BeginWriting() override { return true; }
    std::span<std::byte> AllocateSample(uint32_t size) override
    {
        // With a `room` of 16, a request for 100 bytes gets a span of 16. The span points into
        // m_sample and is valid until the next resize or Release.
        m_sample.resize(std::min(size, s_written.room));
        return m_sample;
    }
    bool WriteSample(int64_t time) override
    {
        s_written.times.push_back(time);
        return true;
    }
    bool Flush() override { return true; }
    bool EndWriting() override { return s_written.isComplete = true; }

    std::vector<std::byte> m_sample;
} s_writer;
} // namespace

extern "C" {
IWMProfileManager* WMCreateProfileManager()
{
    return &s_manager;
}
IWMWriter* WMCreateWriter()
{
    return &s_writer;
}
MediaRecord* GetWritten()
{
    return &s_written;
}
}
