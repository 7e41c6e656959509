// The media runtime of the machine, which writes compressed videos. It is loaded by its name, "WMVCORE.DLL", and may be
// missing. This is what it offers; times count in ten millionths of a second.
#pragma once

#include "Windows/Drawing/Gdi.h"

#include <cstddef>
#include <span>
#include <string>
#include <vector>

struct WMAudioFormat
{
    int formatTag = 0;
    int channels = 0;
    int samplesPerSecond = 0;
    int bytesPerSecond = 0;
    int blockAlignment = 0;
};

struct WMVideoFormat
{
    char codec[4]{};
    int bitrate = 0;
    int width = 0, height = 0;
    int64_t timePerFrame = 0;
    int quality = 0;
    int64_t keyFrameSpacing = 0;
};

struct WMProfile
{
    std::wstring name, description;
    std::vector<WMAudioFormat> audio; // one for each stream
    std::vector<WMVideoFormat> video;
};

class IWMProfileManager
{
public:
    virtual void Release() = 0;
    virtual int GetSystemProfileCount() = 0;
    virtual bool LoadSystemProfile(int index, WMProfile& profile) = 0;
    virtual std::vector<WMAudioFormat> GetAudioFormats() = 0; // of all codecs
    virtual std::vector<WMVideoFormat> GetVideoFormats() = 0;

protected:
    ~IWMProfileManager() = default;
};

class IWMWriter
{
public:
    virtual void Release() = 0;
    virtual bool SetProfile(const WMProfile& profile) = 0;
    virtual bool SetOutputFilename(const std::wstring& file) = 0;
    virtual bool SetInputProps(const BITMAPINFOHEADER& frame, int64_t timePerFrame) = 0;
    virtual bool BeginWriting() = 0;
    virtual std::span<std::byte> AllocateSample(uint32_t size) = 0; // to be filled before it is written
    virtual bool WriteSample(int64_t time) = 0;
    virtual bool Flush() = 0;
    virtual bool EndWriting() = 0;

protected:
    ~IWMWriter() = default;
};

// Its entry points "WMCreateProfileManager" and "WMCreateWriter". Null: it can't.
using WMCreateProfileManagerProc = IWMProfileManager* (*)();
using WMCreateWriterProc = IWMWriter* (*)();
