// What a style consists of: fields with names, listed once beside the data of each class. Whatever is done with all of
// them goes through this list: copying and comparing styles, finding what they use, writing them into files and into
// the transcript. A record of a document's settings may have such a list too.
//
//     struct ZExTextStyleData
//     {
//         double size = 0.35;
//         bool operator==(const ZExTextStyleData&) const = default;
//         template <class Fields> friend void KUxStyleFields(Fields& fields, ZExTextStyleData& data)
//         {
//             fields(L"Size", data.size);
//         }
//     };
#pragma once

#include "Windows/Text/Format.h"
#include "tqu/Database.h"
#include "tqu/Stream.h"

using KUxStyleValues = std::map<std::wstring, std::wstring>; // the text of each field, by the field's name

// A style that another one uses. It goes by the name, as in the files, whether the document has it or only the library.
struct KUxStyleLink
{
    std::string collection;
    std::wstring name; // empty: none

    bool Names(const KUxStyleLink& other) const; // the same style; case does not matter
    bool operator==(const KUxStyleLink&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KUxStyleLink& link)
    {
        archive(link.collection, link.name);
    }
};

class KUxStyleFieldWriter
{
public:
    explicit KUxStyleFieldWriter(KUxStyleValues& values) : m_values(values) {}

    template <class T> void operator()(const wchar_t* name, T& value)
    {
        static_assert(!tqu::IsLink<T>(), "a style names others with a KUxStyleLink");
        if constexpr (std::is_same_v<T, std::wstring>)
            m_values[name] = value;
        else if constexpr (std::is_same_v<T, KUxStyleLink>)
            m_values[name] = value.name;
        else {
            TQuWriter writer(TQu::TransientSegment());
            writer(value);
            std::wstring text = FromUtf8(writer.Text());
            text.erase(text.find_last_not_of(L' ') + 1); // it separates values
            m_values[name] = std::move(text);
        }
    }

private:
    KUxStyleValues& m_values;
};

// Leaves a field alone that the values don't have, or whose text can't be read.
class KUxStyleFieldReader
{
public:
    explicit KUxStyleFieldReader(const KUxStyleValues& values) : m_values(values) {}

    bool HasFailed() const { return m_hasFailed; }

    template <class T> void operator()(const wchar_t* name, T& value)
    {
        const auto found = m_values.find(name);
        if (found == m_values.end())
            return;
        if constexpr (std::is_same_v<T, std::wstring>)
            value = found->second;
        else if constexpr (std::is_same_v<T, KUxStyleLink>)
            value.name = found->second;
        else {
            const std::string text = ToUtf8(found->second);
            TQuReader reader(TQu::TransientSegment(), text);
            T read{};
            reader(read);
            if (reader.HasFailed() || !reader.IsAtEnd())
                m_hasFailed = true;
            else
                value = std::move(read);
        }
    }

private:
    const KUxStyleValues& m_values;
    bool m_hasFailed = false;
};

// Collects the links of all fields, also those inside lists, for reading and for changing them.
class KUxStyleLinkFinder
{
public:
    std::vector<KUxStyleLink*> links;

    template <class T> void operator()(const wchar_t*, T& value) { Find(value); }

private:
    struct Inner
    {
        KUxStyleLinkFinder& finder;
        template <class... T> void operator()(T&... values) { (finder.Find(values), ...); }
    };

    template <class T> void Find(T& value)
    {
        if constexpr (std::is_same_v<T, KUxStyleLink>)
            links.push_back(&value);
        else if constexpr (tqu::kIsVector<T> && !std::is_same_v<T, std::vector<bool>>) {
            for (auto& each : value)
                Find(each);
        } else if constexpr (tqu::kIsMap<T>) {
            for (auto& [key, each] : value)
                Find(each);
        } else if constexpr (tqu::HasFields<T>) {
            Inner inner{*this};
            TQuFields(inner, value);
        }
    }
};

template <class Data>
concept KUxHasStyleFields = requires(KUxStyleFieldWriter& writer, Data& data) { KUxStyleFields(writer, data); };

// In the file of a document too each field has its name.
template <class Archive, KUxHasStyleFields Data> void TQuFields(Archive& archive, Data& data)
{
    KUxStyleValues values;
    if constexpr (std::is_same_v<Archive, TQuReader>) {
        archive(values);
        KUxStyleFieldReader reader(values);
        KUxStyleFields(reader, data);
    } else {
        KUxStyleFieldWriter writer(values);
        KUxStyleFields(writer, data);
        archive(values);
    }
}
