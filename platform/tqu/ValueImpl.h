// How transacted members are changed and saved. For the source files of the classes that have such members: it is
// compiled where they are constructed, and everybody else gets on with tqu/Value.h.
#pragma once

#include "tqu/Describe.h"
#include "tqu/Recording.h"
#include "tqu/Stream.h"
#include "tqu/Value.h"

#include <algorithm>
#include <concepts>

namespace tqu {
template <class Member> constexpr TQuMemberType MemberTypeOf()
{
    using Content = typename Member::Content;
    if constexpr (IsSavable<Content>())
        return {[](const TQuMember& member, TQuWriter& writer) { writer(static_cast<const Member&>(member).Get()); },
                [](TQuMember& member, TQuReader& reader) {
                    Content content{};
                    reader(content);
                    static_cast<Member&>(member) = std::move(content);
                },
                [](const TQuMember& member, const TQuSegment& segment, TQuDescription& description) {
                    Describe(static_cast<const Member&>(member).Get(), segment, description);
                }};
    else
        return {};
}

// The compiler drops a function of a template that nobody calls in the same source. Here they are named by what every
// constructor needs, and so stay for the others.
template <class Member> struct MemberType;
template <class T> struct MemberType<TQuValue<T>> : TQuMemberType
{
    TQuValue<T>& (TQuValue<T>::*assign)(T) = &TQuValue<T>::operator=;
};
template <class T> struct MemberType<TQuVector<T>> : TQuMemberType
{
    size_t (TQuVector<T>::*find)(const T&) const = &TQuVector<T>::Find;
    void (TQuVector<T>::*insert)(size_t, T) = &TQuVector<T>::Insert;
    void (TQuVector<T>::*set)(size_t, T) = &TQuVector<T>::Set;
    void (TQuVector<T>::*replace)(size_t, size_t, std::vector<T>) = &TQuVector<T>::Replace;
};
template <class Key, class Value> struct MemberType<TQuOrderedMap<Key, Value>> : TQuMemberType
{
    void (TQuOrderedMap<Key, Value>::*set)(const Key&, Value) = &TQuOrderedMap<Key, Value>::Set;
    void (TQuOrderedMap<Key, Value>::*erase)(const Key&) = &TQuOrderedMap<Key, Value>::Erase;
};
template <class Member> inline constexpr MemberType<Member> kMemberType{MemberTypeOf<Member>()};

template <class T> struct ValueBulletin : TQuMemberBulletin
{
    ValueBulletin(TQuMember& member, T& value) : TQuMemberBulletin(member, false), value(value), other(value) {}
    void Exchange(TQuMember&, bool exact) override
    {
        if (exact)
            std::swap(value, other);
    }
    T& value;
    T other;
};
template <class T> void RecordValue(TQuMember& member, T& value)
{
    Record(std::unique_ptr<TQuTxnBulletin>(new ValueBulletin<T>(member, value)));
}
} // namespace tqu

template <class T>
TQuValue<T>::TQuValue(TQuIDed* owner, T value, const char* name)
    : TQuMember(owner, tqu::kMemberType<TQuValue>, name), m_value(std::move(value))
{
}

template <class T> TQuValue<T>& TQuValue<T>::operator=(T value)
{
    if constexpr (std::equality_comparable<T>)
        if (m_value == value)
            return *this;
    using Stored = std::conditional_t<std::is_base_of_v<TQuRefBase, T>, TQuRefBase, T>; // one class for all references
    if (MustRecordValue())
        tqu::RecordValue<Stored>(*this, m_value);
    m_value = std::move(value);
    Changed();
    return *this;
}

template <class T> struct TQuVector<T>::Bulletin : TQuMemberBulletin
{
    Bulletin(TQuVector& member, size_t index, size_t count, const Content& entries)
        : TQuMemberBulletin(member, true), index(index), there(entries),
          away(member.begin() + index, member.begin() + index + count)
    {
    }

    void Exchange(TQuMember& member, bool exact) override
    {
        TQuVector& vector = static_cast<TQuVector&>(member);
        if (exact)
            vector.Splice(index, there.size(), away);
        else {
            // Entries that were taken out in the meantime don't come back later either.
            std::erase_if(there, [&](const T& entry) {
                const size_t found = vector.Find(entry);
                if (found != npos)
                    vector.Splice(found, 1, {});
                return found == npos;
            });
            vector.Splice(std::min(index, vector.size()), 0, away);
        }
        std::swap(there, away);
    }

    size_t index;
    Content there, away; // the entries that are in the vector now, and those that aren't
};

template <class T>
TQuVector<T>::TQuVector(TQuIDed* owner, const char* name) : TQuMember(owner, tqu::kMemberType<TQuVector>, name)
{
}

template <class T> size_t TQuVector<T>::Find(const T& value) const
{
    const auto found = std::find(begin(), end(), value);
    return found == end() ? npos : static_cast<size_t>(found - begin());
}

template <class T> void TQuVector<T>::Insert(size_t index, T value)
{
    Replace(index, 0, Content{std::move(value)});
}

template <class T> void TQuVector<T>::Set(size_t index, T value)
{
    Replace(index, 1, Content{std::move(value)});
}

template <class T> void TQuVector<T>::Replace(size_t index, size_t count, Content entries)
{
    if (!count && entries.empty())
        return;
    if (MustRecordEntry())
        tqu::Record(std::unique_ptr<TQuTxnBulletin>(new Bulletin(*this, index, count, entries)));
    Splice(index, count, entries);
    Changed();
}

template <class T> void TQuVector<T>::Splice(size_t index, size_t count, const Content& entries)
{
    const size_t common = std::min(count, entries.size());
    const auto first = std::copy_n(entries.begin(), common, m_content.begin() + index);
    if (count > common)
        m_content.erase(first, first + (count - common));
    else
        m_content.insert(first, entries.begin() + common, entries.end());
    EntriesReplaced(index, count, entries.size());
}

template <class Key, class Value> struct TQuOrderedMap<Key, Value>::Bulletin : TQuMemberBulletin
{
    Bulletin(TQuOrderedMap& member, const Key& key, std::optional<Value> there)
        : TQuMemberBulletin(member, true), key(key), there(std::move(there)), away(member.Entry(key))
    {
    }

    void Exchange(TQuMember& member, bool exact) override
    {
        TQuOrderedMap& map = static_cast<TQuOrderedMap&>(member);
        if (!exact && map.Entry(key) != there)
            return;
        map.Write(key, away);
        std::swap(there, away);
    }

    Key key;
    std::optional<Value> there, away;
};

template <class Key, class Value>
TQuOrderedMap<Key, Value>::TQuOrderedMap(TQuIDed* owner, const char* name)
    : TQuMember(owner, tqu::kMemberType<TQuOrderedMap>, name)
{
}

template <class Key, class Value> void TQuOrderedMap<Key, Value>::Set(const Key& key, Value value)
{
    Put(key, std::move(value));
}

template <class Key, class Value> void TQuOrderedMap<Key, Value>::Erase(const Key& key)
{
    Put(key, std::nullopt);
}

template <class Key, class Value> std::optional<Value> TQuOrderedMap<Key, Value>::Entry(const Key& key) const
{
    const Value* value = Find(key);
    return value ? std::optional<Value>(*value) : std::nullopt;
}

template <class Key, class Value> void TQuOrderedMap<Key, Value>::Put(const Key& key, std::optional<Value> value)
{
    if (Entry(key) == value)
        return;
    if (MustRecordEntry())
        tqu::Record(std::unique_ptr<TQuTxnBulletin>(new Bulletin(*this, key, value)));
    Write(key, value);
    Changed();
}

template <class Key, class Value>
void TQuOrderedMap<Key, Value>::Write(const Key& key, const std::optional<Value>& value)
{
    if (value)
        m_content.insert_or_assign(key, *value);
    else
        m_content.erase(key);
}
