// Fills the clipboard: it is open while the object exists.
#pragma once

#include "Windows/Types.h"

#include <string_view>

namespace JAxShared {

class ZedadaroClipboardManager
{
public:
    explicit ZedadaroClipboardManager(bool startsAnew); // otherwise it adds to what is there
    ZedadaroClipboardManager(const ZedadaroClipboardManager&) = delete;
    ZedadaroClipboardManager& operator=(const ZedadaroClipboardManager&) = delete;
    ~ZedadaroClipboardManager();

    // False when another window has the clipboard open.
    bool PlaceTextOnClipboard(std::wstring_view text);
    bool PlaceTextOnClipboard(std::string_view text);
    bool PlaceTextOnClipboard(std::string_view text, UINT format);

private:
    bool m_isOpen;
};

} // namespace JAxShared
