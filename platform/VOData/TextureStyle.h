// The pictures that views draw into the scene, in styles: sets that are known by a number.
#pragma once

#include "JOData/Color.h"
#include "Windows/Drawing/Image.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

// A picture of a resource library, named ">#123.png" after its id, or of a file.
class VOxTexture
{
public:
    VOxTexture(uint32_t id, std::wstring name) : m_id(id), m_name(std::move(name)) {}

    uint32_t GetId() const { return m_id; } // by which a marker names it; no other texture has the same
    const std::wstring& GetName() const { return m_name; }
    const Image& GetImage() const; // read on first use; empty when there is none

    void SetColor(const JOxColor& color) { m_color = color; }

    // --- For other modules
    const JOxColor& GetColor() const { return m_color; } // multiplies that of the picture

private:
    uint32_t m_id;
    std::wstring m_name;
    JOxColor m_color{1, 1, 1, 1};
    mutable std::optional<Image> m_image;
};

class VOxTextureStyle
{
public:
    // Two textures of one name are two textures. One without a picture counts too: its user needn't try again.
    VOxTexture& AddTexture(const std::wstring& name);
    VOxTexture* FindTexture(uint32_t id) const; // null when there is none
    size_t GetCount() const { return m_textures.size(); }
    void Clear() { m_textures.clear(); }

private:
    std::map<uint32_t, std::unique_ptr<VOxTexture>> m_textures;
};

class VOxTextureStyleManager
{
public:
    VOxTextureStyle* Find(uint32_t number) const; // null when there is none
    VOxTextureStyle& Add(uint32_t number);        // an empty one, in place of an older one of the number
    void Remove(uint32_t number) { m_styles.erase(number); }

private:
    std::map<uint32_t, std::unique_ptr<VOxTextureStyle>> m_styles;
};

// What all scenes of the process share.
class VOxSceneManager
{
public:
    VOxTextureStyleManager& GetTextureStyleManager() { return m_textureStyles; }

private:
    VOxTextureStyleManager m_textureStyles;
};

namespace VOxDataUtil {
VOxSceneManager& GetSceneManager();
}
