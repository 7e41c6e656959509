/*
 * Checks that a glyph's picture is made once and then shared, as a marker in a texture style for
 * the scene and as a bitmap for menus. Both tests use the one cache of the process, so neither may
 * count on finding it empty. Glyphs must answer with the same markers and bitmaps as the cache
 * itself.
 */
#include "Control/MiniToolbar/GlyphImageCache.h"

#include "Control/MiniToolbar/Glyph.h"
#include "VOData/TextureStyle.h"
#include "Windows/Drawing/Gdi.h"
#include "Windows/Drawing/Image.h"

#include <filesystem>

namespace {

TEST(GlyphImageCacheTest, MakesEachPictureOnce)
{
    GlyphImageCache& cache = GlyphImageCache::Get();
    const uint32_t normal = cache.MarkerIdForResource(9760, false), disabled = cache.MarkerIdForResource(9760, true),
                   named = cache.MarkerIdForName(L"Lock.png", false);
    // The set keeps equal ids once, so a size of 3 means that no two of them are the same.
    EXPECT_EQ((std::set{normal, disabled, named}).size(), 3u);
    EXPECT_EQ(cache.MarkerIdForResource(9760, false), normal);
    EXPECT_EQ(cache.MarkerIdForName(L"Lock.png", false), named);

    VOxTextureStyleManager& styles = VOxDataUtil::GetSceneManager().GetTextureStyleManager();
    const auto getName = [&](uint32_t id) { return styles.Find(43010)->FindTexture(id)->GetName(); };
    EXPECT_EQ(getName(normal), L">#9760.png");
    EXPECT_TRUE(getName(named).ends_with(L"Glyphs/Lock.png"));
    EXPECT_EQ(getName(cache.MarkerIdForName(L"/tmp/Lock.png", false)), L"/tmp/Lock.png");

    // The cache may still remember the id, but its texture is gone. It has to see that and make
    // the picture again, and just the one asked for.
    styles.Find(43010)->Clear();
    EXPECT_EQ(getName(cache.MarkerIdForResource(9760, false)), L">#9760.png") << "somebody has emptied the style";
    EXPECT_EQ(styles.Find(43010)->GetCount(), 1u);
}

TEST(GlyphImageCacheTest, MakesBitmapsForMenus)
{
    const std::filesystem::path file = std::filesystem::temp_directory_path() / "GlyphImageCacheTest.png";
    ASSERT_TRUE(Image(16, 12, 0xFF336699).WritePng(file));
    const HBITMAP bitmap = GlyphImageCache::Get().GetMenuBitmapByName(file.wstring());
    // With the file gone, the later calls can succeed only from what the cache has kept.
    std::filesystem::remove(file);
    BITMAPINFOHEADER info;
    ASSERT_TRUE(GetDIBits(bitmap, 0, 0, nullptr, info));
    EXPECT_EQ(info.biWidth, 16);
    EXPECT_EQ(GlyphImageCache::Get().GetMenuBitmapByName(file.wstring()), bitmap);
    QVxGlyph glyph(QVxGlyphTypes::ChoiceItem, file.wstring(), L"From a file");
    EXPECT_EQ(glyph.MenuBitmap(), bitmap);
    const uint32_t marker = glyph.MarkerId();
    EXPECT_EQ(marker, GlyphImageCache::Get().MarkerIdForName(file.wstring(), false));
    glyph.Disable(true);
    EXPECT_NE(glyph.MarkerId(), marker);
    EXPECT_EQ(GlyphImageCache::Get().GetMenuBitmapByName(L"Missing.png"), nullptr);
}

} // namespace
