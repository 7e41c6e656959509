// The test server, which the running application makes when somebody asks for it. It computes checksums and compares
// them.
#pragma once

#include "Windows/System/Automation.h"

class QVxTestServer
{
public:
    // The answer tells what went wrong; it is empty when nothing did. The name is that of the function in this text.
    // Once it was found, the server is kept.
    std::wstring Call(std::wstring_view function, const std::vector<VARIANT>& arguments, std::wstring_view nameForUser);

private:
    static HRESULT GetTestServerUtility(SmartPtr<IDispatch>& server);

    SmartPtr<IDispatch> m_server;
};
