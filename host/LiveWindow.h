// The screen in a window of the desktop, where a person works with it.
#pragma once

#include "Windows/Drawing/Gdi.h"

#include <filesystem>
#include <optional>

class Application;
struct SDL_Cursor;
struct SDL_Window;
union SDL_Event;

class LiveWindow
{
public:
    explicit LiveWindow(Application& application); // throws when there is no display
    // To a person: the scenario has played, and the application fills the window and keeps his settings in that file.
    void HandOver(const std::filesystem::path& settings);
    bool IsHandedOver() const { return m_isHandedOver; }
    LiveWindow(const LiveWindow&) = delete;
    ~LiveWindow();

    // Everything is quiet: shows what was drawn since, and hands on the next thing that the user does; what he did
    // after it waits until everything is quiet again. Comes back without it when a timer is due.
    void GiveTurn();

private:
    void ShowChanges();
    void ShowCursor();
    void ExchangeClipboard();
    void TakeDesktopText();

    void Handle(const SDL_Event& event);
    void HandleKey(const SDL_Event& event);
    void FetchKeys();
    void HandleWindow(const SDL_Event& event);
    void MoveMouse(POINT place);
    POINT FromDesktop(int x, int y) const { return {x / m_scale, y / m_scale}; }
    void Close();

    Application& m_application;
    SDL_Window* m_window = nullptr;
    int m_scale = 1; // pixels of the desktop, in width and height, for one of ours
    bool m_isHandedOver = false;
    std::optional<POINT> m_waitingMove; // only the last one counts
    int64_t m_lastMove = 0;             // when it was handed on
    double m_wheel = 0;                 // parts of a notch
    bool m_isShortcut = false;          // the last key that was pressed
    std::wstring m_title;
    HCURSOR m_shape = nullptr;
    SDL_Cursor* m_cursor = nullptr;
    std::string m_desktopText; // on the desktop's clipboard, as far as known
    DWORD m_clipboardNumber = 0;
};
