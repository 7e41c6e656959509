// Text in which the members of database objects are saved: numbers, quoted strings and object ids, separated by blanks.
//
// A type of its own becomes savable by naming its fields once, beside the type:
//     template <class Archive> void TQuFields(Archive& archive, Range& range) { archive(range.from, range.to); }
//
// An enum names its last value beside the type, or all its flags when they can be combined. Another number is a fault
// of the file.
//     constexpr EShape TQuLast(EShape) { return EShape::Round; }
//     constexpr EParts TQuFlags(EParts) { return EParts(Head | Tail); }
// One that a class has says so in that class, as its friend.
#pragma once

#include "Windows/Guid.h"
#include "pkge232/BBox.h"
#include "pkge232/Geometry2d.h"
#include "pkge232/Geometry3d.h"
#include "tqu/Ref.h"

#include <limits>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

class TQuReader;
class TQuSegment;
class TQuWriter;

template <class Archive> void TQuFields(Archive& archive, PkGePoint2d& point)
{
    archive(point.x, point.y);
}

template <class Archive> void TQuFields(Archive& archive, PkGePoint3d& point)
{
    archive(point.x, point.y, point.z);
}

template <class Archive> void TQuFields(Archive& archive, PkGeVector3d& vector)
{
    archive(vector.x, vector.y, vector.z);
}

template <class Archive> void TQuFields(Archive& archive, BBox& box)
{
    bool isEmpty = box.IsEmpty();
    archive(isEmpty);
    PkGePoint3d from = box.Min(), to = box.Max();
    box = {};
    if (isEmpty)
        return;
    archive(from, to);
    box.Extend(from);
    box.Extend(to);
}

template <class Archive> void TQuFields(Archive& archive, JAxGUID& guid)
{
    archive(guid.data1, guid.data2, guid.data3);
    for (uint8_t& byte : guid.data4)
        archive(byte);
}

namespace tqu {
template <class T> constexpr bool kIsVector = false;
template <class T> constexpr bool kIsVector<std::vector<T>> = true;
template <class T> constexpr bool kIsMap = false;
template <class Key, class Value> constexpr bool kIsMap<std::map<Key, Value>> = true;

template <class T>
concept HasFields = requires(TQuWriter& writer, T& value) { TQuFields(writer, value); };

template <class T>
concept HasLast = requires(T code) { TQuLast(code); };
template <class T>
concept HasFlags = requires(T code) { TQuFlags(code); };

template <class T> constexpr bool IsCode(std::underlying_type_t<T> number)
{
    static_assert(HasLast<T> || HasFlags<T>, "an enum that is saved names its last value, see above");
    if constexpr (HasFlags<T>)
        return (number & ~std::underlying_type_t<T>(TQuFlags(T()))) == 0;
    else
        return number >= 0 && number <= std::underlying_type_t<T>(TQuLast(T()));
}

template <class T> constexpr bool IsLink()
{
    if constexpr (kIsVector<T>)
        return IsLink<typename T::value_type>();
    else if constexpr (kIsMap<T>)
        return IsLink<typename T::mapped_type>();
    else
        return std::is_base_of_v<TQuRefBase, T>;
}

template <class T> constexpr bool IsSavable()
{
    if constexpr (kIsVector<T>)
        return IsSavable<typename T::value_type>();
    else if constexpr (kIsMap<T>)
        return IsSavable<typename T::key_type>() && IsSavable<typename T::mapped_type>();
    else
        return std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string> ||
               std::is_same_v<T, std::wstring> || std::is_base_of_v<TQuRefBase, T> || HasFields<T>;
}
} // namespace tqu

class TQuWriter
{
public:
    // References are written only to objects of this segment; others are empty after loading.
    explicit TQuWriter(const TQuSegment& segment) : m_segment(segment) {}

    template <class... T> void operator()(const T&... values) { (Put(values), ...); }

    std::string& Text() { return m_text; }

private:
    template <class T> void Put(const T& value)
    {
        if constexpr (tqu::kIsVector<T>) {
            PutUnsigned(value.size());
            for (const auto& element : value)
                Put<typename T::value_type>(element);
        } else if constexpr (tqu::kIsMap<T>) {
            PutUnsigned(value.size());
            for (const auto& [key, mapped] : value)
                (*this)(key, mapped);
        } else if constexpr (std::is_enum_v<T>)
            Put(static_cast<std::underlying_type_t<T>>(value));
        else if constexpr (std::is_floating_point_v<T>)
            PutReal(value);
        else if constexpr (std::is_signed_v<T> && std::is_integral_v<T>)
            PutSigned(value);
        else if constexpr (std::is_integral_v<T>)
            PutUnsigned(value);
        else if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, std::wstring>)
            PutString(value);
        else if constexpr (std::is_base_of_v<TQuRefBase, T>)
            PutRef(value);
        else
            TQuFields(*this, const_cast<T&>(value));
    }

    void PutReal(double value);
    void PutSigned(int64_t value);
    void PutUnsigned(uint64_t value);
    void PutString(std::string_view value);
    void PutString(const std::wstring& value);
    void PutRef(const TQuRefBase& ref);

    const TQuSegment& m_segment;
    std::string m_text;
};

// Reads what the writer wrote. After the first thing that doesn't fit every further value is zero or empty.
class TQuReader
{
public:
    TQuReader(const TQuSegment& segment, std::string_view text) : m_segment(segment), m_text(text) {}

    template <class... T> void operator()(T&... values) { (Get(values), ...); }

    bool HasFailed() const { return m_failed; }
    bool IsAtEnd() const { return m_text.empty(); }

private:
    template <class T> void Get(T& value)
    {
        if constexpr (tqu::kIsVector<T>) {
            value.clear();
            for (size_t count = GetCount(); count && !m_failed; --count) {
                typename T::value_type element{};
                Get(element);
                value.push_back(std::move(element));
            }
        } else if constexpr (tqu::kIsMap<T>) {
            value.clear();
            for (size_t count = GetCount(); count && !m_failed; --count) {
                typename T::key_type key{};
                typename T::mapped_type mapped{};
                (*this)(key, mapped);
                value.insert_or_assign(std::move(key), std::move(mapped));
            }
        } else if constexpr (std::is_enum_v<T>) {
            std::underlying_type_t<T> number{};
            Get(number);
            m_failed = m_failed || !tqu::IsCode<T>(number);
            value = m_failed ? T() : static_cast<T>(number);
        } else if constexpr (std::is_floating_point_v<T>)
            value = static_cast<T>(GetReal());
        else if constexpr (std::is_signed_v<T> && std::is_integral_v<T>)
            value = static_cast<T>(GetSigned(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
        else if constexpr (std::is_integral_v<T>)
            value = static_cast<T>(GetUnsigned(std::numeric_limits<T>::max()));
        else if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, std::wstring>)
            GetString(value);
        else if constexpr (std::is_base_of_v<TQuRefBase, T>)
            value = GetRef<typename T::Target>();
        else
            TQuFields(*this, value);
    }

    // An object of another type than expected is a fault of the file.
    template <class Target> TQuRef<Target> GetRef()
    {
        const TQuRefBase ref = FindObject();
        TQuRef<Target> typed = TQuRefCast<Target>(ref);
        m_failed = m_failed || (ref && !typed);
        return typed;
    }

    std::string_view GetToken();
    size_t GetCount(); // never more than the rest of the text could hold
    double GetReal();
    int64_t GetSigned(int64_t lowest, int64_t highest);
    uint64_t GetUnsigned(uint64_t highest);
    void GetString(std::string& value);
    void GetString(std::wstring& value);
    TQuRefBase FindObject();

    const TQuSegment& m_segment;
    std::string_view m_text;
    bool m_failed = false;
};
