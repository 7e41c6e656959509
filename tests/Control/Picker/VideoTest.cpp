// A recorded view is a file that players read.
#include "Bench.h"
#include "Control/Picker/WriteASFFile.h"
#include "VO/SceneView.h"
#include "media/MediaRecord.h"

#include <cstring>
#include <fstream>

namespace {

class Video : public testing::Test
{
protected:
    std::string ReadFile() const
    {
        std::ifstream stream(file, std::ios::binary);
        return {std::istreambuf_iterator<char>(stream), {}};
    }
    static uint32_t Number(const std::string& bytes, size_t at)
    {
        uint32_t number = 0;
        std::memcpy(&number, &bytes.at(at + 3) - 3, 4);
        return number;
    }

    Bench bench;
    const std::string file = (std::filesystem::temp_directory_path() / "view.avi").string();
};

TEST_F(Video, HoldsItsFramesAndCaptions)
{
    bench.Play({"part", "box 0 0 0 4 3 2", "text RecordVideo \"" + file + "\" 3"});
    const std::string bytes = ReadFile();
    ASSERT_EQ(bytes.substr(0, 4) + bytes.substr(8, 4), "RIFFAVI ");
    EXPECT_EQ(Number(bytes, 4), bytes.size() - 8);
    const size_t header = bytes.find("avih") + 8;
    EXPECT_EQ(Number(bytes, header + 16), 3u) << "frames";
    EXPECT_EQ(Number(bytes, header + 32), 1264u);
    EXPECT_EQ(Number(bytes, header + 36), 736u);
    EXPECT_EQ(Number(bytes, bytes.find("vidsDIB ") + 24), 15u) << "a second";
    EXPECT_EQ(Number(bytes, bytes.find("txtsDRAW") + 24), 60u);

    // Each sample is where the index says. Captions begin with their frames: every fourth one.
    const size_t content = bytes.find("movi"), index = bytes.find("idx1");
    std::vector<std::string> captions;
    std::vector<std::string> frames;
    for (size_t at = index + 8; at < index + 8 + Number(bytes, index + 4); at += 16) {
        const size_t sample = content + Number(bytes, at + 8);
        ASSERT_EQ(bytes.substr(sample, 4), bytes.substr(at, 4));
        ASSERT_EQ(Number(bytes, sample + 4), Number(bytes, at + 12));
        (bytes.substr(at, 4) == "01tx" ? captions : frames).push_back(bytes.substr(sample + 8, Number(bytes, at + 12)));
    }
    ASSERT_EQ(captions.size(), 9u);
    for (size_t i = 0; i < captions.size(); ++i)
        EXPECT_STREQ(captions[i].c_str(), i % 4 ? "" : ("Frame " + std::to_string(i / 4 + 1)).c_str());
    ASSERT_EQ(frames.size(), 3u);
    EXPECT_NE(frames[0], frames[1]) << "the view has turned";
}

TEST_F(Video, IsEncodedByTheMediaRuntimeWhenThereIsOne)
{
    bench.Play({"part", "box 0 0 0 4 3 2"});
    VOxSceneView* view = bench.GetApplication().GetView();
    EXPECT_EQ(QVxWriteASFFile::GetSystemProfileCount(), 0);
    VIDPROPS properties;
    properties.bitrate = 256000;
    properties.width = 640;
    properties.height = 480;
    EXPECT_FALSE(QVxWriteASFFile(L"video.wmv", view).OpenASFFile(&properties, 0)) << "this machine has none";

    const HMODULE runtime = LoadLibrary(GetModuleFileName(nullptr).parent_path() / "media" / "WMVCORE.DLL");
    ASSERT_NE(runtime, nullptr) << GetLoadError();
    MediaRecord& record = *reinterpret_cast<MediaRecord* (*)()>(GetProcAddress(runtime, "GetWritten"))();
    WMProfile profile;
    EXPECT_FALSE(QVxWriteASFFile::GetSystemProfileInfo(0, profile)) << "only sound";
    EXPECT_TRUE(QVxWriteASFFile::GetSystemProfileInfo(1, profile));

    QVxWriteASFFile video(L"video.wmv", view);
    ASSERT_TRUE(video.OpenASFFile(&properties, 0));
    EXPECT_FALSE(video.OpenASFFile(&properties, 0));
    for (int i = 0; i < 13; ++i)
        EXPECT_TRUE(video.WriteASFFile());
    EXPECT_TRUE(video.CloseASFFile());
    EXPECT_TRUE(record.isComplete);
    EXPECT_EQ(record.times.back(), 24'000'000);
    EXPECT_EQ(record.frame.biWidth, 640);
    EXPECT_EQ(record.profile.audio.at(0).blockAlignment, 32);
    EXPECT_EQ(record.profile.video.at(0).timePerFrame, 10'000'000 / 15);

    record.room = 100;
    ASSERT_TRUE(video.OpenASFFile(nullptr, 1));
    EXPECT_FALSE(video.WriteASFFile()) << "the sample is too short for the frame";
    EXPECT_FALSE(video.CloseASFFile()) << "it is closed already";
}
} // namespace
