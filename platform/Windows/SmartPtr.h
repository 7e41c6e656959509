// Intrusive counted pointers of selections, selection sets, filters, requests and display items.
#pragma once

#include <cstddef>
#include <functional>
#include <type_traits>
#include <utility>

// The count lives in the object and starts at zero; the first SmartPtr raises it to one and the
// last Release deletes the object. It must therefore come from new, as in MakeCounted.
class CountedObj
{
public:
    CountedObj() = default;
    CountedObj(const CountedObj&) {} // a copy starts uncounted
    // The count belongs to the object and not to its value, so assignment leaves both counts
    // alone.
    CountedObj& operator=(const CountedObj&) { return *this; }

    void AddRef() const { ++m_count; }
    void Release() const
    {
        if (--m_count == 0)
            delete this;
    }
    long GetRefCount() const { return m_count; }

protected:
    // Virtual, so that delete this in Release destroys the derived object too.
    virtual ~CountedObj() = default;

private:
    mutable long m_count = 0;
};

template <class T> class SmartPtr
{
public:
    SmartPtr() = default;
    SmartPtr(std::nullptr_t) {}
    // Several pointers may be made from the same raw pointer, since they share the count inside
    // the object.
    SmartPtr(T* object) : m_object(object) { Retain(); }
    SmartPtr(const SmartPtr& other) : m_object(other.m_object) { Retain(); }
    SmartPtr(SmartPtr&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    SmartPtr(const SmartPtr<U>& other) : SmartPtr(other.get())
    {
    }
    ~SmartPtr()
    {
        if (m_object)
            m_object->Release();
    }
    // The parameter already holds its own reference. After the swap it takes the former object
    // along and releases it on return, which also makes self-assignment harmless.
    SmartPtr& operator=(SmartPtr other) noexcept
    {
        std::swap(m_object, other.m_object);
        return *this;
    }

    T* get() const { return m_object; }
    T* operator->() const { return m_object; }
    T& operator*() const { return *m_object; }
    explicit operator bool() const { return m_object != nullptr; }
    void reset(T* object = nullptr) { *this = SmartPtr(object); }

    template <class U> bool operator==(const SmartPtr<U>& other) const { return m_object == other.get(); }
    bool operator==(const T* other) const { return m_object == other; }
    bool operator==(std::nullptr_t) const { return !m_object; }
    bool operator<(const SmartPtr& other) const { return std::less<T*>()(m_object, other.m_object); }

private:
    void Retain() const
    {
        if (m_object)
            m_object->AddRef();
    }

    T* m_object = nullptr;
};

// Empty when the object is not a T; otherwise the result shares ownership with the original.
template <class T, class U> SmartPtr<T> DynamicCast(const SmartPtr<U>& pointer)
{
    return SmartPtr<T>(dynamic_cast<T*>(pointer.get()));
}

template <class T, class... Arguments> SmartPtr<T> MakeCounted(Arguments&&... arguments)
{
    return SmartPtr<T>(new T(std::forward<Arguments>(arguments)...));
}
