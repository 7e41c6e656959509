// Owns an object that no document holds, such as a preview that a tool shows, and deletes it in the end.
#pragma once

#include "tqu/Ref.h"

#include <type_traits>
#include <utility>

template <class T> class TQuOwned
{
public:
    TQuOwned() = default;
    explicit TQuOwned(T* object) : m_ref(object) {}
    explicit TQuOwned(const TQuRef<T>& object) : m_ref(object) {}
    TQuOwned(TQuOwned&& other) noexcept : m_ref(std::exchange(other.m_ref, {})) {}
    TQuOwned& operator=(TQuOwned&& other) noexcept
    {
        TQuOwned taken(std::move(other));
        std::swap(m_ref, taken.m_ref);
        return *this;
    }
    ~TQuOwned() { reset(); }

    void reset() { TQuRefDeleteTarget(std::exchange(m_ref, {})); }

    // Others may refer to it.
    template <class U> requires std::is_convertible_v<T*, U*> operator TQuRef<U>() const { return m_ref; }
    T* get() const { return m_ref.get(); }
    T* operator->() const { return m_ref.get(); }
    T& operator*() const { return *m_ref; }
    explicit operator bool() const { return bool(m_ref); }

private:
    TQuRef<T> m_ref;
};
