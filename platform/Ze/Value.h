// A value of a symbol as dialogs show it: where it stands in them, what is written around it, and whether it is there.
#pragma once

#include <string>

class CWnd;

class ZExValue
{
public:
    enum EVisibility : int
    {
        Hidden = 0,
        ReadOnly = 1,
        Editable = 3,
    };

    virtual ~ZExValue() = default;

    virtual int dlgIndex() const = 0;
    virtual EVisibility visible() const = 0;
    virtual std::wstring labelText() const = 0;
    virtual std::wstring tooltip() const { return labelText(); }
    virtual std::wstring prefix() const { return {}; } // of the text; "%%c" stands for a diameter
    virtual std::wstring suffix() const { return {}; } // "%%d" stands for degrees

    virtual std::wstring getString() const = 0; // with codes
    virtual void setString(const std::wstring& text) = 0;

    static void SetVisibility(CWnd* control, int visibility);
};
