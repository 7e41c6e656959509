// What the text editor asks of the dialog that it stands in: one that formats texts answers this beside being a window.
#pragma once

#include "Windows/Types.h"
#include "tqu/Interface.h"

#include <cstdint>

class CWnd;

class TextFormatterWindow
{
public:
    virtual ~TextFormatterWindow() = default;

    virtual int GetZoomStep() const = 0;                     // 0: texts are shown as large as they are
    virtual bool GetPasteSetting(COLORREF& color) const = 0; // the colour of pasted text; false: its own
    virtual bool UpdateParameters(uint32_t /*request*/) { return false; }
    virtual double SetFontSize(double size) = 0; // the size that the dialog then shows
    virtual void SetPasteBusy(bool on) = 0;      // calls nest
};

// Answers for editors in other windows.
class QOxEditTextUtil : public QOxStaticInterface
{
public:
    virtual bool GetPasteSetting(const CWnd* window, COLORREF& color) const = 0;
};

constexpr JAxGUID JAxGuidForQOxEditTextUtil = JAxGUID::FromName("QOxEditTextUtil");
