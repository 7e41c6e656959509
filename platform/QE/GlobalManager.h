// The pictures of the model browser.
#pragma once

#include "QE/Context.h"
#include "Windows/Drawing/Icon.h"

// Entries that have a picture answer this too.
class IQExIconEntry
{
public:
    virtual ~IQExIconEntry() = default;
    virtual uint32_t GetIconId(const QExContext& context) const = 0;
    virtual bool HasLargeIcon(const QExContext& context) const = 0;
};

class QExGlobalManager
{
public:
    static QExGlobalManager& Singleton();
    HICON GetZedadaroImage(UINT iconId) const; // the caller's; null when there is none
};
