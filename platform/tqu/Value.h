// Transacted members of database objects. A change keeps what it replaces, so that a transaction costs what it changes,
// not what the object or the collection holds.
//
//     class KYxPlate : public TQuIDed
//     {
//         TQU_META(KYxPlate)
//         TQuValue<double> m_width{this, 0.0, "width"};
//         TQuVector<TQuRef<KYxHole>> m_holes{this, "holes"};
//     };
//
// Reading is as for a plain member. A member is saved under its name; without one it takes part in transactions only.
// The class has its constructor in its source file, which includes tqu/ValueImpl.h: what changes a member is compiled
// there alone, and everybody else is linked to it.
#pragma once

#include "tqu/IDed.h"
#include "tqu/TxnBulletin.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

class TQuMember
{
public:
    TQuMember(const TQuMember&) = delete;
    TQuMember& operator=(const TQuMember&) = delete;

protected:
    TQuMember(TQuIDed* owner, const TQuMemberType& type, const char* name);
    ~TQuMember() = default;

    // Whether the replaced value must be recorded now. A value is recorded once for each transaction, a collection's
    // entries each time.
    bool MustRecordValue();
    bool MustRecordEntry();
    void Changed() { m_owner->OnMemberChanged(); }
    void EntriesReplaced(size_t index, size_t removed, size_t added)
    {
        m_owner->OnEntriesReplaced(*this, index, removed, added);
    }

private:
    friend class TQuMemberBulletin;

    TQuIDed* m_owner;
    uint64_t m_stamp = 0; // names the last change, so that undo notices what was written outside of transactions
};

// What a change of a member replaced. Undo and redo exchange it with what the member holds.
class TQuMemberBulletin : public TQuTxnBulletin
{
public:
    void Abort() override { Step(m_after, m_before); }
    void Undo() override { Step(m_after, m_before); }
    void Redo() override { Step(m_before, m_after); }
    TQuRef<TQuIDed> GetObject() const override { return m_object; }

protected:
    // Made before the change, with the transaction's stamp for a value and a new one for an entry.
    TQuMemberBulletin(TQuMember& member, bool isEntry);

    // Only when `exact` is the member as the transaction left it. Otherwise it was written outside of transactions
    // since; that stays, and only what can still be told apart is exchanged.
    virtual void Exchange(TQuMember& member, bool exact) = 0;

private:
    void Step(uint64_t from, uint64_t to);

    TQuRef<TQuIDed> m_object;
    TQuMember& m_member;
    uint64_t m_before, m_after;
};

template <class T> class TQuValue : public TQuMember
{
public:
    using Content = T;

    explicit TQuValue(TQuIDed* owner, T value = {}, const char* name = nullptr);

    TQuValue& operator=(T value);
    TQuValue& operator=(const TQuValue& other) { return *this = other.m_value; }

    const T& Get() const { return m_value; }
    operator const T&() const { return m_value; }
    explicit operator bool() const requires(!std::is_arithmetic_v<T> && std::is_constructible_v<bool, const T&>)
    {
        return static_cast<bool>(m_value);
    }
    decltype(auto) operator->() const
    {
        if constexpr (requires { m_value.operator->(); })
            return m_value.operator->();
        else
            return &m_value;
    }
    bool operator==(const T& value) const requires(!std::is_arithmetic_v<T>) { return m_value == value; }

private:
    T m_value;
};

extern template class TQuValue<bool>;
extern template class TQuValue<int>;
extern template class TQuValue<unsigned>;
extern template class TQuValue<double>;
extern template class TQuValue<std::string>;
extern template class TQuValue<std::wstring>;

template <class T> class TQuVector : public TQuMember
{
public:
    using Content = std::vector<T>;
    using value_type = T;
    using const_iterator = typename Content::const_iterator;
    static constexpr size_t npos = static_cast<size_t>(-1);

    explicit TQuVector(TQuIDed* owner, const char* name = nullptr);

    TQuVector& operator=(Content content)
    {
        Replace(0, size(), std::move(content));
        return *this;
    }

    const Content& Get() const { return m_content; }
    operator const Content&() const { return m_content; }
    const_iterator begin() const { return m_content.begin(); }
    const_iterator end() const { return m_content.end(); }
    size_t size() const { return m_content.size(); }
    bool empty() const { return m_content.empty(); }
    const T& operator[](size_t index) const { return m_content[index]; }
    const T& front() const { return m_content.front(); }
    const T& back() const { return m_content.back(); }
    size_t Find(const T& value) const; // the first position, or npos

    void push_back(T value) { Insert(size(), std::move(value)); }
    void Insert(size_t index, T value);
    void Set(size_t index, T value);
    void Erase(size_t index, size_t count = 1) { Replace(index, count, {}); }
    bool Remove(const T& value) // the first one that is equal
    {
        const size_t index = Find(value);
        if (index != npos)
            Erase(index);
        return index != npos;
    }
    void clear() { Erase(0, size()); }

    // The one change behind all others: entries out, entries in, at one place.
    void Replace(size_t index, size_t count, Content entries);

private:
    struct Bulletin;

    void Splice(size_t index, size_t count, const Content& entries);

    Content m_content;
};

template <class Key, class Value> class TQuOrderedMap : public TQuMember
{
public:
    using Content = std::map<Key, Value>;
    using const_iterator = typename Content::const_iterator;

    explicit TQuOrderedMap(TQuIDed* owner, const char* name = nullptr);

    TQuOrderedMap& operator=(const Content& content)
    {
        clear();
        for (const auto& [key, value] : content)
            Set(key, value);
        return *this;
    }

    const Content& Get() const { return m_content; }
    const_iterator begin() const { return m_content.begin(); }
    const_iterator end() const { return m_content.end(); }
    size_t size() const { return m_content.size(); }
    bool empty() const { return m_content.empty(); }
    bool contains(const Key& key) const { return m_content.contains(key); }
    const Value* Find(const Key& key) const
    {
        const auto found = m_content.find(key);
        return found == m_content.end() ? nullptr : &found->second;
    }

    void Set(const Key& key, Value value);
    void Erase(const Key& key);
    void clear()
    {
        while (!m_content.empty())
            Erase(Key(m_content.begin()->first));
    }

private:
    struct Bulletin;

    std::optional<Value> Entry(const Key& key) const;
    void Put(const Key& key, std::optional<Value> value);
    void Write(const Key& key, const std::optional<Value>& value);

    Content m_content;
};
