// A recorded view is a file that players read.
#include "Bench.h"
#include "Control/Picker/ASFProfDlg.h"
#include "Control/Picker/WriteASFFile.h"
#include "Control/Picker/WriteAVIFile.h"
#include "JAx/PrefReg.h"
#include "VO/SceneView.h"
#include "Windows/Drawing/AviFile.h"
#include "ZOUI/UIUtil.h"
#include "media/MediaRecord.h"

#include <cstring>
#include <fstream>

namespace {

using testing::ElementsAre;

class Video : public testing::Test
{
protected:
    std::string ReadFile() const
    {
        std::ifstream stream(file, std::ios::binary);
        return {std::istreambuf_iterator<char>(stream), {}};
    }
    // Reads four bytes in the byte order of the machine, which fits the file on a little-endian
    // one. Asking for the last of them with at() throws when the number would run past the end.
    static uint32_t Number(const std::string& bytes, size_t at)
    {
        uint32_t number = 0;
        std::memcpy(&number, &bytes.at(at + 3) - 3, 4);
        return number;
    }
    // The samples of a stream, as its index of indexes tells.
    static std::vector<std::string> ReadSamples(const std::string& bytes, int stream)
    {
        // The search starts behind the last hit, so stream 0 takes the first indx and stream 1 the
        // second. The 8 skips the name and size of the chunk.
        size_t indexes = 0;
        for (int i = 0; i <= stream; ++i)
            indexes = bytes.find("indx", indexes) + 8;
        std::vector<std::string> samples;
        for (uint32_t i = 0; i < Number(bytes, indexes + 4); ++i) {
            // Entries of 16 bytes start at 24 and tell where an index chunk of the stream lies.
            // Places are read as 32 bits, which is enough for the small files here.
            const size_t entry = indexes + 24 + 16 * i, index = Number(bytes, entry) + 8;
            EXPECT_EQ(bytes.substr(index - 8, 4), "ix0" + std::to_string(stream));
            EXPECT_EQ(Number(bytes, entry + 12), Number(bytes, index + 4));
            for (uint32_t j = 0; j < Number(bytes, index + 4); ++j) {
                // An entry gives the place of the data from a base at 12, so the name and size of
                // the sample's own chunk stand 8 and 4 bytes in front.
                const size_t sample = Number(bytes, index + 12) + Number(bytes, index + 24 + 8 * j);
                const uint32_t size = Number(bytes, index + 28 + 8 * j);
                EXPECT_EQ(bytes.substr(sample - 8, 4), bytes.substr(indexes + 8, 4));
                EXPECT_EQ(Number(bytes, sample - 4), size);
                samples.push_back(bytes.substr(sample, size));
            }
        }
        return samples;
    }
    uint32_t ReadSetting(const wchar_t* name)
    {
        HKEY key = nullptr;
        uint32_t value = 0;
        if (JAxPref_Reg::OpenKey(HKEY_CURRENT_USER, GetVideoSettingsKey(), key).IsOk()) {
            JAxPref_Reg::Read(key, name, value);
            JAxPref_Reg::CloseKey(key);
        }
        return value;
    }

    Bench bench;
    const std::string file = (std::filesystem::temp_directory_path() / "view.avi").string();
};

TEST_F(Video, HoldsItsFramesAndCaptions)
{
    bench.Play({"part", "box 0 0 0 4 3 2", "text RecordVideo \"" + file + "\" 3", "push IDOK"});
    const std::string bytes = ReadFile();
    ASSERT_EQ(bytes.substr(0, 4) + bytes.substr(8, 4), "RIFFAVI ");
    EXPECT_EQ(Number(bytes, 4), bytes.size() - 8);
    const size_t header = bytes.find("avih") + 8;
    EXPECT_EQ(Number(bytes, header + 16), 3u) << "frames";
    EXPECT_EQ(Number(bytes, header + 32), 1264u);
    EXPECT_EQ(Number(bytes, header + 36), 736u);
    EXPECT_EQ(Number(bytes, bytes.find("vidsDIB ") + 24), 15u) << "a second";
    EXPECT_EQ(Number(bytes, bytes.find("txtsDRAW") + 24), 60u);

    // Captions begin with their frames: every fourth one.
    const std::vector<std::string> captions = ReadSamples(bytes, 1), frames = ReadSamples(bytes, 0);
    // At four captions to a frame, three frames start at captions 0, 4 and 8, and nothing follows
    // the last one, so there are 9 and not 12. Those between are empty: caption 4 reads "Frame 2"
    // and caption 5 has no text.
    ASSERT_EQ(captions.size(), 9u);
    for (size_t i = 0; i < captions.size(); ++i)
        EXPECT_STREQ(captions[i].c_str(), i % 4 ? "" : ("Frame " + std::to_string(i / 4 + 1)).c_str());
    ASSERT_EQ(frames.size(), 3u);
    EXPECT_NE(frames[0], frames[1]) << "the view has turned";

    // Old players know this index only.
    size_t count = 0;
    const size_t content = bytes.find("movi"), index = bytes.find("idx1");
    for (size_t at = index + 8; at < index + 8 + Number(bytes, index + 4); at += 16, ++count) {
        // Here places count from the name movi and lead to the chunk's name, not to its data as in
        // the other index. Both indexes must hold the same 12 samples.
        const size_t sample = content + Number(bytes, at + 8);
        ASSERT_EQ(bytes.substr(sample, 4), bytes.substr(at, 4));
        ASSERT_EQ(Number(bytes, sample + 4), Number(bytes, at + 12));
    }
    EXPECT_EQ(count, captions.size() + frames.size());
}

TEST_F(Video, IsRecordedWhileTheUserWorksUntilHeClosesTheView)
{
    std::filesystem::remove(file); // or the prompt would ask about it
    // The recording runs on from the OK through the change of view until the view is closed. The
    // part opened at the end is where the command must be enabled again.
    bench.Play({"part", "box 0 0 0 4 3 2", "view iso", "answer " + file, "menu Record Video...", "push IDOK",
                "wait 200", "view top", "wait 200", "close", "wait 200", "part"});
    EXPECT_EQ(bench.Print("command ID_RECORD_VIDEO"), "enabled\n");
    const std::string bytes = ReadFile();
    const std::vector<std::string> frames = ReadSamples(bytes, 0);
    ASSERT_GE(frames.size(), 4u);
    EXPECT_EQ(Number(bytes, bytes.find("avih") + 24), frames.size());
    EXPECT_NE(frames.front(), frames.back()) << "the view has turned";
}

TEST_F(Video, GoesOnInFurtherPartsWhenItIsLong)
{
    // A frame takes 64 * 64 * 4 = 16'384 bytes, so at most 6 fit into 100'000, and 50 frames need
    // 9 parts or more.
    constexpr uint32_t partSize = 100'000, frameCount = 50;
    AviFile video(partSize);
    ASSERT_TRUE(video.Open(file));
    BITMAPINFOHEADER format;
    format.biWidth = format.biHeight = 64;
    const auto* bytes = reinterpret_cast<const std::byte*>(&format);
    video.AddStream({"vids", "DIB ", 15, {0, 0, 64, 64}, {bytes, bytes + sizeof format}});
    video.AddStream({"txts", "DRAW", 60, {0, 64, 64, 84}, std::vector<std::byte>(4)});
    ASSERT_TRUE(video.Begin());
    for (uint32_t i = 0; i < frameCount; ++i) {
        ASSERT_TRUE(video.Write(0, i, std::vector<std::byte>(64 * 64 * 4, std::byte(i))));
        // Frames 0, 20 and 40 get a caption, at 0, 80 and 160. The gaps are filled, which makes
        // 161 samples. With its closing zero the text has 5 bytes, an odd length.
        if (i % 20 == 0) {
            ASSERT_TRUE(video.Write(1, i * 4, std::as_bytes(std::span("odd!"))));
        }
    }
    ASSERT_TRUE(video.Close());

    const std::string content = ReadFile();
    const std::vector<std::string> frames = ReadSamples(content, 0), captions = ReadSamples(content, 1);
    ASSERT_EQ(frames.size(), frameCount);
    for (uint32_t i = 0; i < frameCount; ++i)
        ASSERT_EQ(frames[i], std::string(64 * 64 * 4, char(i)));
    ASSERT_EQ(captions.size(), 161u);
    EXPECT_STREQ(captions[160].c_str(), "odd!");
    EXPECT_EQ(Number(content, content.find("dmlh") + 8), frameCount);

    size_t part = 0, partCount = 0;
    // The size of a part leaves out 8 bytes, so they are added to reach the next one. The walk
    // must end exactly at the end of the file.
    for (; part < content.size(); part += 8 + Number(content, part + 4), ++partCount) {
        ASSERT_EQ(content.substr(part, 4) + content.substr(part + 8, 4), partCount ? "RIFFAVIX" : "RIFFAVI ");
        EXPECT_LE(Number(content, part + 4) + 8, partSize);
    }
    EXPECT_EQ(part, content.size());
    EXPECT_GT(partCount, 8u);
}

TEST_F(Video, IsCompressedAsTheCallerOrTheUserSays)
{
    bench.Play({"part", "box 0 0 0 4 3 2"});
    VOxSceneView* view = bench.GetApplication().GetView();
    std::ofstream(file) << "older";
    // Escape answers the dialog that opening brings up, so opening fails, no options are kept and
    // the older file stays as it was.
    const ModalTurn before = SetModalTurn([](HWND) {
        Input::KeyDown(VK_ESCAPE);
        return true;
    });
    QVxWriteAVIFile video(FromUtf8(file), view, true);
    EXPECT_FALSE(video.OpenAVIFile()) << "the user cancels";
    EXPECT_EQ(QVxWriteAVIFile::GetCompressorOptions(false), nullptr);
    SetModalTurn(before);
    EXPECT_EQ(ReadFile(), "older");

    const auto options = QVxWriteAVIFile::GetCompressorOptions(true);
    options->dwQuality = 5000;
    video.SetCompressorOptions(options.get());
    ASSERT_TRUE(video.OpenAVIFile()) << "nothing is asked";
    EXPECT_EQ(ReadSetting(L"AVIQuality"), 5000u);
    EXPECT_EQ(ReadSetting(L"AVICompressHandler"), 0x6376736Du);
    const CString caption = L"late";
    EXPECT_TRUE(video.WriteAVIFile());
    // Whether there are captions is settled by the first frame. A caption that comes later is
    // refused and closes the file, so CloseAVIFile has nothing left to close.
    EXPECT_FALSE(video.WriteAVIFile(&caption)) << "the first frame had none";
    EXPECT_FALSE(video.CloseAVIFile()) << "it is closed already";

    // Writing to /dev/full fails for want of space, though opening it works. The answer given for
    // the message is used up, which shows that the message came.
    QVxWriteAVIFile full(L"/dev/full", view, false);
    full.SetCompressorOptions(options.get());
    ASSERT_TRUE(full.OpenAVIFile());
    GiveAnswer(L"OK");
    EXPECT_FALSE(full.WriteAVIFile());
    EXPECT_FALSE(HasAnswers()) << "the user is told";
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

    // Until this module is loaded there are no profiles and opening fails. It keeps a record of
    // what is written, which the test reaches through the exported GetWritten.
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

    // Without properties the profile settles the size: 2 takes that of the view, 1264 by 736, and
    // 1 has a width of 320.
    ASSERT_TRUE(video.OpenASFFile(nullptr, 2)) << "a profile for any size";
    EXPECT_EQ(record.frame.biWidth, 1264);
    EXPECT_EQ(record.frame.biHeight, 736);
    video.CloseASFFile();

    // 100 bytes are far too few for a frame 320 pixels wide. The failed write closes the file by
    // itself.
    record.room = 100;
    ASSERT_TRUE(video.OpenASFFile(nullptr, 1));
    EXPECT_EQ(record.frame.biWidth, 320);
    EXPECT_FALSE(video.WriteASFFile()) << "the sample is too short for the frame";
    EXPECT_FALSE(video.CloseASFFile()) << "it is closed already";

    // The dialog starts with the first profile that has pictures.
    const ModalTurn before = SetModalTurn([](HWND) {
        Input::KeyDown(VK_RETURN);
        return true;
    });
    VIDPROPS chosen;
    // The 7 is a mark: profile 0 has only sound, so profile 1 is chosen, and the bitrate must come
    // back as it was.
    chosen.bitrate = 7;
    EXPECT_EQ(QVxASFProfDlg(nullptr, &chosen).DoModal(), IDOK);
    SetModalTurn(before);
    EXPECT_EQ(chosen.profile, 1);
    EXPECT_EQ(chosen.bitrate, 7) << "that is for the custom profile";
}

TEST_F(Video, SettingsOfferHelp)
{
    HKEY key = nullptr;
    ASSERT_TRUE(JAxPref_Reg::CreateKey(HKEY_CURRENT_USER, GetVideoSettingsKey(), key).IsOk());
    // 5 fits no button, so the dialog settles on one itself and OK stores 3190 in its place.
    JAxPref_Reg::Write(key, L"NetworkOption", 5u); // no button
    JAxPref_Reg::CloseKey(key);
    bench.Play({"part", "text VideoSettings", "push IDC_VIDEO_HELP", "push IDC_VIDEO_OK"});
    EXPECT_THAT(ZOxUIUtil::TakeHelpTopics(), ElementsAre(2704));
    EXPECT_EQ(ReadSetting(L"NetworkOption"), 3190u);
}
} // namespace
