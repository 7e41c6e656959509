// Hears of the value edit of a mini-toolbar.
#pragma once

#include <string>

class QVxMTBRVECNotifier // for other modules
{
public:
    virtual ~QVxMTBRVECNotifier() = default;

    virtual bool OnValueChanged(const std::wstring& /*text*/) { return false; } // true: it has been dealt with
};
