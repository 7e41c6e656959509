/*
 * Finds, starts and drives the automation objects of programs. Each AutomationServer enters itself
 * in a shared list when constructed and leaves it when destroyed, and the lookups by class or
 * program ID search that list. Once a caller has an object, properties and methods go through
 * InvokeNamed, which turns the name into an ID and then invokes it.
 */
#include "Windows/System/Automation.h"

#include "Windows/System/Registry.h"

#include <algorithm>
#include <cmath>
#include <cwchar>

// --- The objects of programs

HRESULT CLSIDFromProgID(std::wstring_view programId, JAxGUID& classId)
{
    // Registered servers take precedence over the registry. An empty ID is kept from matching a
    // server that was registered without one.
    for (const AutomationServer* const server : AutomationServer::All())
        if (!programId.empty() && server->m_programId == programId) {
            classId = server->m_classId;
            return S_OK;
        }
    const auto value = ReadRegistryValue(HKEY_CLASSES_ROOT, std::wstring(programId) + L"\\CLSID", {});
    const auto* const text = value ? std::get_if<std::wstring>(&value->data) : nullptr;
    return text ? CLSIDFromString(*text, classId) : CO_E_CLASSSTRING;
}

HRESULT CLSIDFromString(std::wstring_view text, JAxGUID& classId)
{
    JAxGUID read;
    unsigned bytes[8] = {};
    const int count = std::swscanf(std::wstring(text).c_str(), L"{%8x-%4hx-%4hx-%2x%2x-%2x%2x%2x%2x%2x%2x}",
                                   &read.data1, &read.data2, &read.data3, &bytes[0], &bytes[1], &bytes[2], &bytes[3],
                                   &bytes[4], &bytes[5], &bytes[6], &bytes[7]);
    std::copy(std::begin(bytes), std::end(bytes), read.data4.begin());
    // The scan accepts fields with too few digits and does not report whether the closing brace
    // matched, so length and last character are checked as well. classId is left untouched on
    // failure.
    if (count != 11 || text.size() != read.AsString().size() || text.back() != L'}')
        return CO_E_CLASSSTRING;
    classId = read;
    return S_OK;
}

HRESULT GetActiveObject(const JAxGUID& classId, SmartPtr<IDispatch>& application)
{
    const AutomationServer* const server = AutomationServer::Find(classId);
    if (!server || !server->m_running)
        return MK_E_UNAVAILABLE;
    application = server->m_running;
    return S_OK;
}

HRESULT CoCreateInstance(const JAxGUID& classId, SmartPtr<IDispatch>& application)
{
    AutomationServer* const server = AutomationServer::Find(classId);
    if (!server || !server->m_start)
        return REGDB_E_CLASSNOTREG;
    // The start function may return nothing, which is reported as E_FAIL and leaves application
    // empty.
    application = server->m_start();
    return application ? S_OK : E_FAIL;
}

AutomationServer::AutomationServer(const JAxGUID& classId, Start start, const SmartPtr<IDispatch>& running,
                                   std::wstring_view programId)
    : m_classId(classId), m_start(std::move(start)), m_running(running), m_programId(programId)
{
    // The list holds the address, so the server must stay in place while it lives. Of two with the
    // same class ID, Find returns the one registered first.
    All().push_back(this);
}

AutomationServer::~AutomationServer()
{
    std::erase(All(), this);
}

std::vector<AutomationServer*>& AutomationServer::All()
{
    // Created at first use, so servers that are static objects elsewhere can register during
    // start-up.
    static std::vector<AutomationServer*> all;
    return all;
}

AutomationServer* AutomationServer::Find(const JAxGUID& classId)
{
    const auto found =
        std::ranges::find_if(All(), [&](const AutomationServer* server) { return server->m_classId == classId; });
    return found == All().end() ? nullptr : *found;
}

// --- Their members

static HRESULT InvokeNamed(IDispatch& object, std::wstring_view name, DWORD locale, DispatchKind kind,
                           const std::vector<VARIANT>& arguments, VARIANT& result)
{
    int32_t id = 0;
    const HRESULT found = object.GetIDsOfNames(name, locale, id);
    // If the name is unknown, the error of the lookup is returned and nothing is invoked.
    return SUCCEEDED(found) ? object.Invoke(id, locale, kind, arguments, result) : found;
}

HRESULT GetProperty(IDispatch& object, std::wstring_view name, VARIANT& value)
{
    return InvokeNamed(object, name, LOCALE_USER_DEFAULT, DISPATCH_PROPERTYGET, {}, value);
}

HRESULT PutProperty(IDispatch& object, std::wstring_view name, const VARIANT& value)
{
    VARIANT ignored;
    // An object is first offered as a reference; if the property refuses that, it is put like a
    // plain value.
    if (std::holds_alternative<SmartPtr<IDispatch>>(value)) {
        const HRESULT result =
            InvokeNamed(object, name, LOCALE_USER_DEFAULT, DISPATCH_PROPERTYPUTREF, {value}, ignored);
        if (SUCCEEDED(result))
            return result;
    }
    return InvokeNamed(object, name, LOCALE_USER_DEFAULT, DISPATCH_PROPERTYPUT, {value}, ignored);
}

HRESULT CallMethod(IDispatch& object, std::wstring_view name, const std::vector<VARIANT>& arguments, VARIANT& result)
{
    return InvokeNamed(object, name, LOCALE_SYSTEM_DEFAULT, DISPATCH_METHOD, arguments, result);
}

std::optional<int32_t> ToInteger(const VARIANT& value)
{
    double number = 0;
    if (const auto* const integer = std::get_if<int32_t>(&value)) {
        return *integer;
    } else if (const auto* const flag = std::get_if<bool>(&value)) {
        // True is -1, as in automation's own booleans.
        return *flag ? -1 : 0;
    } else if (const auto* const real = std::get_if<double>(&value)) {
        number = *real;
    } else if (const auto* const text = std::get_if<std::wstring>(&value)) {
        wchar_t* end = nullptr;
        number = std::wcstod(text->c_str(), &end);
        // The whole text has to be a number: "12" gives 12, while "12 kg" and an empty text give
        // nothing.
        if (text->empty() || *end)
            return {};
    } else {
        return {};
    }
    // In the default rounding mode halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
    // NaN fails the comparison below and so gives nothing, like numbers that are too large.
    number = std::nearbyint(number);
    return std::abs(number) <= INT32_MAX ? std::optional<int32_t>(static_cast<int32_t>(number)) : std::nullopt;
}
