/*
 * Reaches the test server by COM automation and calls its functions by name. GetTestServerUtility
 * finds the running application and has it make the server object; Call does this on first use,
 * keeps the object, and turns each failure into a text for the user.
 */
#include "DebugCommands/Model/Checksum/TestServer.h"

static constexpr wchar_t kTestServerId[] = L"TestServer.Utility";

HRESULT QVxTestServer::GetTestServerUtility(SmartPtr<IDispatch>& server)
{
    constexpr int32_t kMakeObject = 0x03000153; // the application's method: it gets the name of the object's class
    JAxGUID classId;
    SmartPtr<IDispatch> application;
    VARIANT made;
    if (!SUCCEEDED(CLSIDFromProgID(L"Zedadaro.Application", classId)) ||
        !SUCCEEDED(GetActiveObject(classId, application)) ||
        !SUCCEEDED(application->Invoke(kMakeObject, LOCALE_SYSTEM_DEFAULT, DISPATCH_METHOD,
                                       {std::wstring(kTestServerId)}, made)))
        return E_FAIL;
    // The pointer is null if the variant holds another type, and the object in it can be null as
    // well; both count as failure.
    const auto* const object = std::get_if<SmartPtr<IDispatch>>(&made);
    if (!object || !*object)
        return E_FAIL;
    server = *object;
    return S_OK;
}

std::wstring QVxTestServer::Call(std::wstring_view function, const std::vector<VARIANT>& arguments,
                                 std::wstring_view nameForUser)
{
    const std::wstring server = kTestServerId;
    // After a failure m_server is still null, so the next call tries again.
    if (!m_server && !SUCCEEDED(GetTestServerUtility(m_server)))
        return L"Internal error (failed to get the interface " + server + L"), restart Zedadaro";

    const std::wstring called = server + L"::" + std::wstring(nameForUser);
    int32_t id = 0;
    if (!SUCCEEDED(m_server->GetIDsOfNames(function, LOCALE_SYSTEM_DEFAULT, id)))
        return L"Internal error (failed to get the function " + called + L"), restart Zedadaro";
    // Results come back through pointers among the arguments, not through the return value.
    VARIANT ignored;
    if (!SUCCEEDED(m_server->Invoke(id, LOCALE_SYSTEM_DEFAULT, DISPATCH_METHOD, arguments, ignored)))
        return L"Internal error (failed to invoke the function " + called + L")";
    return {};
}
