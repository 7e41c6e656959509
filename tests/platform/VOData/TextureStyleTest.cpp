// Pictures that views draw into the scene.
#include "VOData/TextureStyle.h"
#include "Windows/Text/Format.h"

#include <filesystem>

TEST(TextureStyle, KeepsPicturesByTheirIds)
{
    const std::filesystem::path file = std::filesystem::temp_directory_path() / "texture.png";
    ASSERT_TRUE(Image(3, 2, 0xFF102030).WritePng(file.string()));

    VOxTextureStyleManager& styles = VOxDataUtil::GetSceneManager().GetTextureStyleManager();
    EXPECT_EQ(styles.Find(43010), nullptr);
    VOxTextureStyle& style = styles.Add(43010);
    VOxTexture& picture = style.AddTexture(FromUtf8(file.string()));
    const uint32_t id = picture.GetId();
    // The same file added again becomes a picture of its own with a new id.
    EXPECT_NE(style.AddTexture(picture.GetName()).GetId(), id);
    EXPECT_EQ(picture.GetImage().width, 3);
    for (const wchar_t* missing : {L">#64999.png", L">#.png", L"nowhere.png"})
        EXPECT_TRUE(style.AddTexture(missing).GetImage().IsEmpty());
    // The file was added twice and three names led to no image, yet those count as well, which
    // makes 5.
    EXPECT_EQ(styles.Find(43010)->GetCount(), 5u);
    EXPECT_EQ(style.FindTexture(id), &picture);

    // Adding an id that exists replaces its style, so the earlier references are not used from
    // here on.
    EXPECT_EQ(styles.Add(43010).FindTexture(id), nullptr) << "it begins anew";
    // The manager is shared, so the style must not stay behind for others.
    styles.Remove(43010);
}
