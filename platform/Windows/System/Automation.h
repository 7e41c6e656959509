// How one program drives another: through objects whose members are found by their names. Programs register their class
// in the settings. Here none of them runs beside this one: whoever plays one does so in this process.
#pragma once

#include "Windows/Guid.h"
#include "Windows/SmartPtr.h"
#include "Windows/System/HResult.h"
#include "Windows/Types.h"

#include <functional>
#include <optional>
#include <string_view>
#include <variant>
#include <vector>

class IDispatch;
// A pointer is an argument into which the member writes.
using VARIANT =
    std::variant<std::monostate, bool, int32_t, double, std::wstring, SmartPtr<IDispatch>, bool*, std::wstring*>;

constexpr DWORD LOCALE_USER_DEFAULT = 1024, LOCALE_SYSTEM_DEFAULT = 2048;

enum DispatchKind : WORD
{
    DISPATCH_METHOD = 1,
    DISPATCH_PROPERTYGET = 2,
    DISPATCH_PROPERTYPUT = 4,
    DISPATCH_PROPERTYPUTREF = 8, // the property is to be the very object
};

class IDispatch : public CountedObj
{
public:
    virtual HRESULT GetIDsOfNames(std::wstring_view name, DWORD locale, int32_t& id) = 0;
    // The arguments stand in the order in which the member declares them.
    virtual HRESULT Invoke(int32_t id, DWORD locale, DispatchKind kind, const std::vector<VARIANT>& arguments,
                           VARIANT& result) = 0;
};

// --- The objects of programs
HRESULT CLSIDFromProgID(std::wstring_view programId, JAxGUID& classId);
HRESULT CLSIDFromString(std::wstring_view text, JAxGUID& classId); // as JAxGUID::AsString writes it
HRESULT GetActiveObject(const JAxGUID& classId, SmartPtr<IDispatch>& application);
HRESULT CoCreateInstance(const JAxGUID& classId, SmartPtr<IDispatch>& application); // starts the program

// --- Their members
HRESULT GetProperty(IDispatch& object, std::wstring_view name, VARIANT& value);
HRESULT PutProperty(IDispatch& object, std::wstring_view name, const VARIANT& value);
HRESULT CallMethod(IDispatch& object, std::wstring_view name, const std::vector<VARIANT>& arguments, VARIANT& result);

std::optional<int32_t> ToInteger(const VARIANT& value); // rounded; empty: it is no number

// Plays a program, as long as it exists.
class AutomationServer
{
public:
    using Start = std::function<SmartPtr<IDispatch>()>; // null: it can't be started

    // A program that isn't installed has a name as long as it exists.
    AutomationServer(const JAxGUID& classId, Start start, const SmartPtr<IDispatch>& running = {},
                     std::wstring_view programId = {});
    AutomationServer(const AutomationServer&) = delete;
    ~AutomationServer();

private:
    friend HRESULT CLSIDFromProgID(std::wstring_view programId, JAxGUID& classId);
    friend HRESULT GetActiveObject(const JAxGUID& classId, SmartPtr<IDispatch>& application);
    friend HRESULT CoCreateInstance(const JAxGUID& classId, SmartPtr<IDispatch>& application);

    static std::vector<AutomationServer*>& All();
    static AutomationServer* Find(const JAxGUID& classId);

    JAxGUID m_classId;
    Start m_start;
    SmartPtr<IDispatch> m_running;
    std::wstring m_programId;
};
