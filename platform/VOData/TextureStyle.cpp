/*
 * Keeps textures in numbered styles and loads their pictures late. The one scene manager holds the
 * style manager, which owns the styles, and each style owns its textures by id. AddTexture only
 * notes the name; GetImage reads the resource or the file when the picture is first wanted.
 */
#include "VOData/TextureStyle.h"

#include "Jo/ImageProvider.h"
#include "MFC/ExtensionModule.h"
#include "Windows/System/Path.h"
#include "Windows/System/Resource.h"
#include "Windows/Text/Format.h"

#include <charconv>

namespace {
// The id in ">#123.png"; nothing for the name of a file.
std::optional<UINT> GetResourceId(const std::wstring& name)
{
    const std::string text = ToUtf8(name);
    if (!text.starts_with(">#"))
        return {};
    UINT id = 0;
    const char* first = text.data() + 2;
    // Reading stops at the first character that isn't a digit, so ">#123.png" gives 123. Without a
    // digit the pointer hasn't moved, and there is no id.
    return std::from_chars(first, text.data() + text.size(), id).ptr == first ? std::nullopt : std::optional(id);
}

Image Load(const std::wstring& name)
{
    const std::optional<UINT> id = GetResourceId(name);
    if (!id)
        return JOxImageUtils::ReadImageFile(ToPath(name));
    for (const UINT type : {RT_BITMAP, RT_GROUP_ICON})
        if (std::optional<ResourceImage> found = FindImage(AfxFindResourceHandle(*id, type), type, *id))
            return std::move(found->image);
    return {};
}
} // namespace

const Image& VOxTexture::GetImage() const
{
    // An empty image is kept too, so a missing picture is looked for once.
    if (!m_image)
        m_image = Load(m_name);
    return *m_image;
}

VOxTexture& VOxTextureStyle::AddTexture(const std::wstring& name)
{
    static uint32_t lastId = 0;
    // Counted over all styles, from 1.
    const uint32_t id = ++lastId;
    return *(m_textures[id] = std::make_unique<VOxTexture>(id, name));
}

VOxTexture* VOxTextureStyle::FindTexture(uint32_t id) const
{
    const auto found = m_textures.find(id);
    return found == m_textures.end() ? nullptr : found->second.get();
}

VOxTextureStyle* VOxTextureStyleManager::Find(uint32_t number) const
{
    const auto found = m_styles.find(number);
    return found == m_styles.end() ? nullptr : found->second.get();
}

VOxTextureStyle& VOxTextureStyleManager::Add(uint32_t number)
{
    // Destroys an older style of the number with its textures, so references to them end here.
    return *(m_styles[number] = std::make_unique<VOxTextureStyle>());
}

VOxSceneManager& VOxDataUtil::GetSceneManager()
{
    static VOxSceneManager manager;
    return manager;
}
