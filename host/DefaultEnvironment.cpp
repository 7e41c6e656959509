/*
 * Computes a small sky picture, stores it as a Radiance file and registers it as an image-based
 * light source with a thumbnail. GetSky gives the colour of a pixel and WritePicture encodes it.
 * The picture has to be written first, since it is loaded again both to check it and to render the
 * thumbnail.
 */
#include "DefaultEnvironment.h"

#include "VOData/IBLRenderContext.h"
#include "Windows/System/Path.h"
#include "ZOSrv/IBLMgr.h"

#include <cmath>
#include <fstream>

namespace {

constexpr int kWidth = 128, kHeight = 64;

JOxColor GetSky(int x, int y)
{
    const double height = 0.5 - (y + 0.5) / kHeight; // of the zenith it is a half
    // The lower half, from row 32 on, is plain ground.
    if (height < 0)
        return {0.32f, 0.3f, 0.27f, 1};
    // The height is halved because the picture is twice as wide as high, so both distances are in
    // widths. The sun's middle is at 0.35 of the width and a height of 0.3, about row 13.
    const double toSun = std::hypot((x + 0.5) / kWidth - 0.35, height / 2 - 0.15);
    const auto sun = static_cast<float>(12 * std::exp(-toSun * toSun * 600)), haze = static_cast<float>(1 - 2 * height);
    return {0.35f + 0.45f * haze + sun, 0.55f + 0.3f * haze + sun, 0.95f + sun, 1};
}

void WritePicture(const std::filesystem::path& path)
{
    std::ofstream file(path, std::ios::binary);
    file << "#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n\n-Y " << kHeight << " +X " << kWidth << "\n";
    for (int y = 0; y < kHeight; ++y)
        for (int x = 0; x < kWidth; ++x) {
            const JOxColor color = GetSky(x, y);
            int exponent = 0;
            // The three channels share the exponent of the brightest. If that is 1.0, the exponent
            // is 1, the channel is stored as 128 and the exponent byte as 129. The brightest
            // always stays below 256.
            std::frexp(std::max({color.red, color.green, color.blue}), &exponent);
            for (const float channel : {color.red, color.green, color.blue})
                file.put(static_cast<char>(static_cast<int>(std::ldexp(channel, 8 - exponent))));
            file.put(static_cast<char>(exponent + 128));
        }
}

} // namespace

void MakeDefaultEnvironment(const std::filesystem::path& environments)
{
    const std::filesystem::path folder = environments / ToPath(kDefaultEnvironment), picture = folder / "Sky.hdr";
    // A failure here isn't looked at: the picture then can't be written, and loading it fails
    // below.
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    WritePicture(picture);
    JOxImageDesc image;
    if (!image.Load(FromPath(picture)))
        return; // the disk is full: views are lit without it
    ZOxIBLSource source(kDefaultEnvironment, kDefaultEnvironment);
    // Joining with an empty name leaves a separator at the end of the folder.
    source.SetImage(FromPath(folder / ""), FromPath(picture));
    source.SetDimension(kWidth, kHeight);
    source.SaveInstanceToXml(FromPath(folder / "Sky.xml"));
    VOxIBLRenderContext(image).Render(160, 90).WritePng((folder / ToPath(VOxBridgeUtility::kThumbnail)).string());
}
