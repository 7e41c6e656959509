// A window that writes down the messages it gets.
#pragma once

#include "Windows/Window.h"

#include <map>

// All windows of this class share one list of watched messages and one record, so the record also
// shows the order between windows. Watch clears it and is best called before the windows are made,
// or their first messages are missed.
class RecordingWindow
{
public:
    explicit RecordingWindow(std::string name, DWORD style = WS_POPUP | WS_VISIBLE, RECT rect = {100, 100, 300, 200},
                             HWND parent = nullptr, DWORD exStyle = 0)
        : m_name(std::move(name))
    {
        WNDCLASS windowClass;
        // Without this style a second quick press would arrive as an ordinary WM_LBUTTONDOWN.
        windowClass.style = CS_DBLCLKS;
        windowClass.lpszClassName = L"RecordingWindow";
        windowClass.lpfnWndProc = Procedure;
        RegisterClass(windowClass);
        // The callback enters the new window into the map while it is being created, so Procedure
        // can find the object before handle is set.
        handle = CreateWindowEx(exStyle, L"RecordingWindow", std::wstring(m_name.begin(), m_name.end()), style,
                                rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top, parent, 0, nullptr,
                                [this](HWND made) { All()[made] = this; });
    }
    RecordingWindow(const RecordingWindow&) = delete;
    ~RecordingWindow()
    {
        // Destroyed before it is erased, so that its last messages still find their object.
        DestroyWindow(handle);
        All().erase(handle);
    }
    operator HWND() const { return handle; }

    // Which messages are written down, and what all these windows got of them since the last call: "name.message ...".
    static void Watch(std::map<UINT, std::string> messages)
    {
        watched = std::move(messages);
        heard.clear();
    }
    static std::string Heard() { return std::exchange(heard, {}); }

    HWND handle = nullptr;
    // Sees messages after they were written down. A value is the answer, and an empty optional
    // passes the message on to DefWindowProc.
    std::function<std::optional<LRESULT>(UINT, WPARAM, LPARAM)> onMessage;

private:
    static LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        // A window not entered yet gives nullptr and gets the default handling only.
        RecordingWindow* self = All()[window];
        if (self && watched.contains(message))
            heard += (heard.empty() ? "" : " ") + self->m_name + "." + watched[message];
        if (self && self->onMessage)
            if (const auto answer = self->onMessage(message, wParam, lParam))
                return *answer;
        return DefWindowProc(window, message, wParam, lParam);
    }
    static std::map<HWND, RecordingWindow*>& All()
    {
        static std::map<HWND, RecordingWindow*> all;
        return all;
    }
    static inline std::map<UINT, std::string> watched;
    static inline std::string heard;

    std::string m_name;
};
