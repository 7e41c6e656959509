// The pictures of glyphs, as markers for the scene and as bitmaps for menus. Each is made when it is first asked for,
// and kept.
#pragma once

#include "Windows/Types.h"

#include <cstdint>
#include <map>
#include <string>

class VOxTextureStyle;

class GlyphImageCache
{
public:
    static GlyphImageCache& Get();

    GlyphImageCache(const GlyphImageCache&) = delete;
    GlyphImageCache& operator=(const GlyphImageCache&) = delete;
    ~GlyphImageCache();

    // A picture is a resource or a file. One without a folder is among the application's own glyphs.
    uint32_t MarkerIdForResource(uint32_t resourceId, bool isDisabled);
    uint32_t MarkerIdForName(const std::wstring& name, bool isDisabled);

    // They stay the cache's. Null: there is no such picture.
    HBITMAP GetMenuBitmap(uint32_t resourceId);
    HBITMAP GetMenuBitmapByName(const std::wstring& name);

private:
    GlyphImageCache();

    VOxTextureStyle& GetTextureStyle();
    uint32_t GetMarkerId(const std::wstring& texture, bool isDisabled);
    HBITMAP GetBitmap(const std::wstring& texture);

    std::map<std::pair<std::wstring, bool>, uint32_t> m_markers; // by the names of the textures
    std::map<std::wstring, HBITMAP> m_menuBitmaps;
};
