// Glyphs: the pictures with a meaning that a command shows beside its geometry, in groups.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class QVxGlyph
{
public:
    enum EGlyphType : uint32_t
    {
        Action = 1,
        Switch = 2,
        Choice = 3, // shows one of its children
        Menu = 4,
        ChoiceItem = 5,
        HoverSelect = 6,
        Select = 7,
        SelectTag = 8,
    };

    // The picture is a resource; 0: none.
    QVxGlyph(EGlyphType type, uint32_t imageResourceId, std::wstring tooltip, std::wstring internalName = {})
        : m_type(type), m_imageResourceId(imageResourceId), m_tooltip(std::move(tooltip)),
          m_internalName(std::move(internalName))
    {
    }

    EGlyphType GlyphType() const { return m_type; }
    uint32_t ImageResourceId() const { return m_imageResourceId; }
    const std::wstring& Tooltip() const { return m_tooltip; }
    const std::wstring& InternalName() const { return m_internalName; }
    bool Disabled() const { return m_isDisabled; }
    void Disable(bool disable) { m_isDisabled = disable; }
    bool EnableText() const { return m_showsText; } // beside the picture
    void EnableText(bool enable) { m_showsText = enable; }

    std::vector<std::unique_ptr<QVxGlyph>> children; // of a choice

private:
    EGlyphType m_type;
    uint32_t m_imageResourceId;
    std::wstring m_tooltip;
    std::wstring m_internalName;
    bool m_isDisabled = false;
    bool m_showsText = false;
};

struct QVxGlyphContainer
{
    std::vector<std::unique_ptr<QVxGlyph>> glyphs;
};
