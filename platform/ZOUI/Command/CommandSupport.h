// Serves one command id for the whole application, without a document. Made as a static object.
#pragma once

#include "Windows/Types.h"

class ZOxCommandSupport
{
public:
    explicit ZOxCommandSupport(UINT id);
    ZOxCommandSupport(const ZOxCommandSupport&) = delete;
    ZOxCommandSupport& operator=(const ZOxCommandSupport&) = delete;
    virtual ~ZOxCommandSupport();

    virtual bool ShouldEnable() const { return true; }
    virtual bool ShouldSetCheck() const { return false; }
    virtual void OnCommand() = 0;

    // Null when the id has no support.
    static ZOxCommandSupport* Find(UINT id);

private:
    UINT m_id;
};
