// What the shared dialogs allow.
#pragma once

class WJxUtil
{
public:
    static bool AllowTestToolbar(); // the tools of developers: only where the environment variable asks for them
};
