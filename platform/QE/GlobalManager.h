// The pictures of the model browser.
#pragma once

#include "QE/AbsPath.h"
#include "Windows/Icon.h"

// Where in the browser an entry is asked about.
struct QExContext
{
    explicit QExContext(const QExAbsPath& path) : path(path) {}

    QExAbsPath path;
};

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
