// What other modules may ask about the panes that show a document's browsers.
#pragma once

#include "Windows/SmartPtr.h"
#include "tqu/DumpRef.h"
#include "tqu/Interface.h"

#include <optional>

class ZOxBrowserPane : public CountedObj
{
public:
    virtual std::wstring GetName() const = 0; // as the user reads it
    virtual std::wstring InternalName() const = 0;
    virtual std::wstring Identifier() const { return InternalName(); }
    virtual bool Hidden() const = 0;
    virtual bool ManagedPane() const { return true; } // the main window has its place
    virtual std::optional<std::wstring> GetHelpLocation() const { return {}; }
    virtual uint32_t GetHelpContextID() const { return 0; }
    virtual bool IsBuiltIn() const { return true; } // no other program has added it

    virtual TQuDumpRef GetContent() const { return {}; } // what it shows
};

class QOxBrowserControls : public QOxInterface
{
public:
    virtual std::vector<SmartPtr<ZOxBrowserPane>> GetPanes() const = 0;
};

constexpr JAxGUID JAxGuidForQOxBrowserControls = JAxGUID::FromName("QOxBrowserControls");
