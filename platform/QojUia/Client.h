// An assistive program inside the process: it walks the elements, reads and sets their values, and invokes them. Any
// thread may do that; the elements themselves are only touched on the user interface's.
#pragma once

#include "QojUia/Accessible.h"

#include <future>

enum class UiaResult
{
    Ok,
    ElementNotAvailable, // what it stood for is gone
    NotSupported,        // it has no value, or no action
    ReadOnly,
};

// An element as a client holds it: nothing happens to who keeps it too long.
class UiaClientElement
{
public:
    UiaClientElement() = default;
    explicit UiaClientElement(UiaAccessibleBase* element)
        : m_element(element), m_serial(element ? element->GetSerial() : 0)
    {
    }

    bool IsAvailable() const;
    std::wstring GetName() const; // these are empty when it is gone
    std::wstring GetAutomationId() const;
    CRect GetRect() const;
    UiaClientElement GetParent() const;
    std::vector<UiaClientElement> GetChildren() const; // those that stand for something
    UiaClientElement FromPoint(CPoint screen) const;   // the innermost one below it. Not available when there is none.

    UiaResult GetValue(std::wstring& value) const;
    UiaResult SetValue(const std::wstring& value) const;
    UiaResult Invoke() const;

    bool operator==(const UiaClientElement& other) const { return m_serial == other.m_serial; }

private:
    UiaAccessibleBase* Get() const; // on the user interface's thread; null when it is gone

    UiaAccessibleBase* m_element = nullptr;
    uint64_t m_serial = 0;
};

class UiaClient
{
public:
    static std::vector<UiaClientElement> GetRoots();
    // By its name or its automation id, parents before their children. Not available when there is none.
    static UiaClientElement Find(const std::wstring& name);
    // A line for each element, deeper ones indented: its name in quotes, then its id and value.
    static std::wstring Describe();

    template <class Call> static auto OnMainThread(Call call)
    {
        if (GetCurrentThreadId() == GetMainThreadId())
            return call();
        auto task = std::make_shared<std::packaged_task<decltype(call())()>>(std::move(call));
        auto result = task->get_future();
        PostWork([task] { (*task)(); });
        return result.get();
    }
};
