// Leads to what a dump shows, and is empty once that is gone. What was made for the dump alone lives as long as
// somebody leads to it.
#pragma once

#include "Windows/SmartPtr.h"
#include "tqu/DumpObj.h"
#include "tqu/IDed.h"

#include <memory>

class TQuDumpRef
{
public:
    TQuDumpRef() = default;
    TQuDumpRef(std::nullptr_t) {}
    template <class T> requires std::is_base_of_v<TQuIDed, T> TQuDumpRef(const TQuRef<T>& object) : m_ref(object) {}
    template <class T> requires std::is_base_of_v<IDumpObj, T>
    TQuDumpRef(const SmartPtr<T>& object) : m_kept(object.get(), [object](IDumpObj*) {})
    {
    }
    template <class T> requires std::is_base_of_v<IDumpObj, T>
    TQuDumpRef(std::shared_ptr<T> temporary) : m_kept(std::move(temporary))
    {
    }
    template <class T> requires std::is_base_of_v<IDumpObj, T>
    TQuDumpRef(std::unique_ptr<T> temporary) : m_kept(std::move(temporary))
    {
    }

    IDumpObj* get() const { return m_kept ? m_kept.get() : m_ref.GetTarget(); }
    IDumpObj* operator->() const { return get(); }
    IDumpObj& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }
    bool operator==(const TQuDumpRef& other) const { return m_kept == other.m_kept && m_ref == other.m_ref; }

    // The same object when it is a T of a database, otherwise an empty reference.
    template <class T> TQuRef<T> As() const { return TQuRefCast<T>(m_ref); }

private:
    std::shared_ptr<IDumpObj> m_kept;
    TQuRefBase m_ref;
};
