// The characters that a picker offers: small pictures with their meaning.
#pragma once

#include "Windows/Drawing/Gdi.h"

#include <memory>
#include <string>
#include <vector>

class CCmdTarget;

class QVxCharDesc
{
public:
    // Takes the bitmap: 32 × 16, on white. Copies share it.
    QVxCharDesc(HBITMAP bitmap, std::wstring tooltip, std::wstring character, int group)
        : group(group), m_bitmap(bitmap, &DeleteObject), m_tooltip(std::move(tooltip)),
          m_character(std::move(character))
    {
    }

    HBITMAP bitmap() const { return m_bitmap.get(); }
    const std::wstring& tooltip() const { return m_tooltip; }
    const std::wstring& character() const { return m_character; }

    int group; // characters of one group stand together
    int kind = 0;
    int fontId = 0;

private:
    std::shared_ptr<BitmapHandle> m_bitmap;
    std::wstring m_tooltip;
    std::wstring m_character;
};

class QVxCharInfo
{
public:
    int Size() const { return static_cast<int>(m_characters.size()); }
    // Null for a blank cell, and for an index outside the list.
    QVxCharDesc* GetCharacter(int index) const
    {
        return index >= 0 && index < Size() ? m_characters[index].get() : nullptr;
    }
    void AddCharacter(std::unique_ptr<QVxCharDesc> character) { m_characters.push_back(std::move(character)); }
    void Clear()
    {
        m_current = nullptr;
        m_characters.clear();
    }

    QVxCharDesc* GetCurrentCharacter() const { return m_current; }
    void SetCurrentCharacter(QVxCharDesc* character) { m_current = character; } // one of the list, or null

    CCmdTarget* target = nullptr; // hears which character was picked

private:
    std::vector<std::unique_ptr<QVxCharDesc>> m_characters;
    QVxCharDesc* m_current = nullptr;
};
