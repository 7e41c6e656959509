// What the application has done with its files, for developers: what it opened, saved, closed, activated and
// suppressed, and what these operations called.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class YAZxEventOperation
{
public:
    YAZxEventOperation(std::wstring name, std::wstring subject, uint32_t nesting)
        : m_name(std::move(name)), m_subject(std::move(subject)), m_nesting(nesting)
    {
    }

    uint32_t Nesting() const { return m_nesting; } // 0: no other operation encloses it
    const std::wstring& Name() const { return m_name; }
    const std::wstring& Subject() const { return m_subject; }
    std::wstring CompositeText() const; // its name, and what it is done to: of a file without the folder
    bool Finished() const { return m_isFinished; }

private:
    friend class YAZxTraceUtil;

    std::wstring m_name, m_subject;
    uint32_t m_nesting;
    bool m_isFinished = false;
};

class YAZxTraceUtil
{
public:
    using Callback = void (*)(); // an operation has begun or ended

    // In the order in which they began. Of a long list the oldest ones are dropped, with all that they enclose.
    static const std::vector<YAZxEventOperation>& Operations();
    static uint32_t GetMaximumOperations();
    static void SetMaximumOperations(uint32_t maximum);
    static void SetTraceToolCallback(Callback callback); // null: nobody wants to know
    static void ClearOperations();
    static bool SaveOperationsAsXml(const std::wstring& path); // false: the file couldn't be written

private:
    friend class YAZxTracedOperation;

    static void Begin(const wchar_t* name, const std::wstring& subject);
    static void End();
    static bool DropOldest();
    static void Tell();
};

// An operation that lasts as long as the object.
class YAZxTracedOperation
{
public:
    YAZxTracedOperation(const wchar_t* name, const std::wstring& subject) { YAZxTraceUtil::Begin(name, subject); }
    YAZxTracedOperation(const YAZxTracedOperation&) = delete;
    YAZxTracedOperation& operator=(const YAZxTracedOperation&) = delete;
    ~YAZxTracedOperation() { YAZxTraceUtil::End(); }
};
