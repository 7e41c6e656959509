/*
 * Turns a resource number or a name into the name of a texture, and that into a marker id in one
 * texture style or into a bitmap for menus. Both maps are filled on the first request and answer
 * the later ones. Marker ids hold only as long as the style keeps its textures, so the style is
 * checked on each marker request; the bitmaps don't depend on it and are deleted with the cache.
 */
#include "Control/MiniToolbar/GlyphImageCache.h"

#include "JAx/Util.h"
#include "VOData/TextureStyle.h"
#include "Windows/Drawing/Gdi.h"

namespace {
constexpr uint32_t kTextureStyle = 43010; // holds nothing but glyphs

std::wstring GetTextureName(uint32_t resourceId)
{
    return L">#" + std::to_wstring(resourceId) + L".png";
}

std::wstring GetTextureName(const std::wstring& name)
{
    static const std::wstring folder = JAxUtil::GetCompatibilitySupportPathName() + L"Glyphs/";
    // A slash, a backslash or a colon counts as a folder: "C:ok.png" stays as it is, while
    // "ok.png" is looked for in the Glyphs folder.
    const bool hasFolder = name.find_first_of(L"/\\:") != std::wstring::npos;
    return hasFolder ? name : folder + name;
}
} // namespace

GlyphImageCache& GlyphImageCache::Get()
{
    static GlyphImageCache cache;
    return cache;
}

GlyphImageCache::GlyphImageCache()
{
    DeleteObject(CreateBitmapFromImage(Image(1, 1))); // what keeps the bitmaps has to outlive the cache
}

GlyphImageCache::~GlyphImageCache()
{
    for (const auto& [name, bitmap] : m_menuBitmaps)
        if (bitmap)
            DeleteObject(bitmap);
}

uint32_t GlyphImageCache::MarkerIdForResource(uint32_t resourceId, bool isDisabled)
{
    return GetMarkerId(GetTextureName(resourceId), isDisabled);
}

uint32_t GlyphImageCache::MarkerIdForName(const std::wstring& name, bool isDisabled)
{
    return GetMarkerId(GetTextureName(name), isDisabled);
}

HBITMAP GlyphImageCache::GetMenuBitmap(uint32_t resourceId)
{
    return GetBitmap(GetTextureName(resourceId));
}

HBITMAP GlyphImageCache::GetMenuBitmapByName(const std::wstring& name)
{
    return GetBitmap(GetTextureName(name));
}

// Somebody else may have emptied the style: its textures are made again as they are needed.
VOxTextureStyle& GlyphImageCache::GetTextureStyle()
{
    VOxTextureStyleManager& styles = VOxDataUtil::GetSceneManager().GetTextureStyleManager();
    VOxTextureStyle* style = styles.Find(kTextureStyle);
    // Each marker has one texture in the style, so a different count means that the ids are stale.
    // They are dropped together.
    if (style && style->GetCount() == m_markers.size())
        return *style;
    m_markers.clear();
    return styles.Add(kTextureStyle);
}

uint32_t GlyphImageCache::GetMarkerId(const std::wstring& name, bool isDisabled)
{
    // Has to come before the insertion, because it may clear the map.
    VOxTextureStyle& style = GetTextureStyle();
    const auto [marker, isNew] = m_markers.try_emplace({name, isDisabled});
    if (!isNew)
        return marker->second;
    VOxTexture& texture = style.AddTexture(name);
    if (isDisabled)
        texture.SetColor({1, 1, 1, 0.4f});
    return marker->second = texture.GetId();
}

HBITMAP GlyphImageCache::GetBitmap(const std::wstring& name)
{
    // A picture that turns out to be empty is kept as null, so it isn't read again.
    const auto [bitmap, isNew] = m_menuBitmaps.try_emplace(name);
    if (!isNew)
        return bitmap->second;
    const VOxTexture texture(0, name); // only to read it
    const Image& image = texture.GetImage();
    return bitmap->second = image.IsEmpty() ? nullptr : CreateBitmapFromImage(image);
}
