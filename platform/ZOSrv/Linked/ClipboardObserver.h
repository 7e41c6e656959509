// Hears of every change of the clipboard, whichever program makes it.
#pragma once

#include "Windows/System/Clipboard.h"

#include <optional>

class ZOxClipboardObserver
{
public:
    ZOxClipboardObserver() = default;
    ZOxClipboardObserver(const ZOxClipboardObserver&) = delete;
    ZOxClipboardObserver& operator=(const ZOxClipboardObserver&) = delete;
    virtual ~ZOxClipboardObserver() = default;

    void StartObserving()
    {
        m_listener.emplace([this] { OnClipboardChanged(); });
    }
    void StopObserving() { m_listener.reset(); }

protected:
    virtual bool OnClipboardChanged() = 0; // it may stop observing

private:
    std::optional<ClipboardListener> m_listener;
};
