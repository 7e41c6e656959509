// Collects the resources of all areas and writes them as one library.
#pragma once

#include "Tokens.h"
#include "Windows/System/ResourceFormat.h"

#include <map>
#include <type_traits>

// Writes records as words; the reader of the platform is its counterpart.
class Writer
{
public:
    template <class... Values> void operator()(Values&... values) { (Write(values), ...); }

    template <class Value> void Write(Value& value)
    {
        if constexpr (std::is_integral_v<Value>)
            m_words += static_cast<wchar_t>(value);
        else
            resource_format::Transfer(*this, value);
    }
    void Write(std::wstring& text)
    {
        m_words += static_cast<wchar_t>(text.size());
        m_words += text;
    }
    template <class Value> void Write(std::vector<Value>& values)
    {
        m_words += static_cast<wchar_t>(values.size());
        for (Value& value : values)
            Write(value);
    }

    const std::wstring& Words() const { return m_words; }

private:
    std::wstring m_words;
};

// What a script calls GROUP is an item with this flag until the menu is whole. Then separators stand around its lines.
constexpr UINT kMenuGroup = 0x80000000;

class Library
{
public:
    template <class Value> void Add(UINT type, UINT id, Value value, const Place& place)
    {
        Writer writer;
        writer.Write(value);
        AddWords(type, id, writer.Words(), place);
    }
    void AddText(UINT type, UINT id, const std::wstring& text, const Place& place);

    // Several areas make one menu, or one table of keys: submenus and groups of the same name become one.
    void AddMenuPart(UINT id, const std::vector<MenuTemplateItem>& items, const Place& place);
    void AddAcceleratorPart(UINT id, const std::vector<AcceleratorEntry>& entries, const Place& place);
    void JoinParts(); // when all are added

    void Write(const std::filesystem::path& file) const;

private:
    struct Resource
    {
        std::wstring words;
        Place place;
    };

    void AddWords(UINT type, UINT id, const std::wstring& words, const Place& place);

    template <class Item> struct Parts
    {
        std::vector<Item> items;
        Place place; // of the first
    };

    void RefuseTwice(const std::vector<MenuTemplateItem>& items, std::map<UINT, Place>& known, const Place& place);

    std::map<std::pair<UINT, UINT>, Resource> m_resources;
    std::map<UINT, Parts<MenuTemplateItem>> m_menus;
    std::map<UINT, std::map<UINT, Place>> m_menuCommands; // of each menu, and where they come from
    std::map<UINT, Parts<AcceleratorEntry>> m_accelerators;
};
