// References to database objects: empty while the target is gone, full again when undo brings it back.
#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>
#include <functional>

class TQuIDed;
class TQuMetaType;
class TQuSegment;

// The place through which all references to an object go. Places are used again, never freed.
struct TQuSlot
{
    TQuIDed* target = nullptr; // null while the object is deleted but may come back
    uint64_t serial = 0;       // names one object for the whole run of the process
    TQuSegment* segment = nullptr;
    uint32_t objectId = 0;
};

class TQuRefBase
{
public:
    TQuRefBase() = default;
    explicit TQuRefBase(const TQuIDed* object);

    TQuIDed* GetTarget() const { return m_slot && m_slot->serial == m_serial ? m_slot->target : nullptr; }
    bool IsLoaded() const { return GetTarget() != nullptr; }
    bool IsGone() const { return !m_slot || m_slot->serial != m_serial; } // no undo can bring the target back
    bool IsMissing() const { return m_serial != 0 && !GetTarget(); }      // it names an object, which isn't there now
    uint32_t GetObjID() const;                                            // 0 when the target is gone for good
    TQuSegment* GetSegment() const;                                       // null when the target is gone for good

    explicit operator bool() const { return GetTarget() != nullptr; }

    // References are equal when they name the same object, whether it is there or not; they are ordered by its age.
    bool operator==(const TQuRefBase& other) const { return m_serial == other.m_serial; }
    std::strong_ordering operator<=>(const TQuRefBase& other) const { return m_serial <=> other.m_serial; }
    bool operator==(std::nullptr_t) const { return !GetTarget(); }

    uint64_t GetSerial() const { return m_serial; }

protected:
    TQuSlot* m_slot = nullptr;
    uint64_t m_serial = 0;
};

template <class T> class TQuRef : public TQuRefBase
{
public:
    using Target = T;

    TQuRef() = default;
    TQuRef(std::nullptr_t) {}
    explicit TQuRef(T* object) : TQuRefBase(static_cast<const TQuIDed*>(object)) {}
    template <class U> requires std::is_convertible_v<U*, T*> TQuRef(const TQuRef<U>& other) : TQuRefBase(other) {}

    T* get() const { return static_cast<T*>(GetTarget()); }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }

private:
    template <class U> friend TQuRef<U> TQuRefCast(const TQuRefBase&);

    explicit TQuRef(const TQuRefBase& base) : TQuRefBase(base) {}
};

template <class T> using TQuRefConst = TQuRef<const T>;

template <class T> struct std::hash<TQuRef<T>>
{
    size_t operator()(const TQuRef<T>& ref) const { return ref.GetSerial() * 0x9e3779b97f4a7c15u; }
};

namespace tqu {
bool IsKindOf(const TQuIDed* object, const TQuMetaType* base);
}

// The same object when it is a T, otherwise an empty reference.
template <class T> TQuRef<T> TQuRefCast(const TQuRefBase& ref)
{
    return tqu::IsKindOf(ref.GetTarget(), T::_GetMeta()) ? TQuRef<T>(ref) : TQuRef<T>();
}

// Deletes the target, if there is one. Inside a transaction undo brings it back.
void TQuRefDeleteTarget(const TQuRefBase& ref);
