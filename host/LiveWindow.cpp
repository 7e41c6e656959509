#include "LiveWindow.h"

#include "Application.h"
#include "DesktopRequests.h"
#include "DesktopResolution.h"
#include "DesktopTime.h"
#include "QvSrv/Parameters/LinkedParamUtil.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Input.h"
#include "Windows/InputTime.h"
#include "Windows/Message.h"
#include "Windows/Screen.h"
#include "Windows/System/Clipboard.h"
#include "Windows/System/Registry.h"
#include "Windows/Text/Format.h"
#include "Windows/Window.h"
#include "ZOSrv/Linked/LinkManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <csignal>
#include <cstdlib>

namespace {

constexpr int64_t kFrame = 16; // milliseconds: a faster mouse would flood the tools

// --- Keys ----------------------------------------------------------------------------------------------------------

struct KeyName
{
    SDL_Scancode place;
    int key;
};

constexpr KeyName kKeys[] = {
    {SDL_SCANCODE_RETURN, VK_RETURN},
    {SDL_SCANCODE_KP_ENTER, VK_RETURN},
    {SDL_SCANCODE_ESCAPE, VK_ESCAPE},
    {SDL_SCANCODE_BACKSPACE, VK_BACK},
    {SDL_SCANCODE_TAB, VK_TAB},
    {SDL_SCANCODE_SPACE, VK_SPACE},
    {SDL_SCANCODE_INSERT, VK_INSERT},
    {SDL_SCANCODE_DELETE, VK_DELETE},
    {SDL_SCANCODE_HOME, VK_HOME},
    {SDL_SCANCODE_END, VK_END},
    {SDL_SCANCODE_PAGEUP, VK_PRIOR},
    {SDL_SCANCODE_PAGEDOWN, VK_NEXT},
    {SDL_SCANCODE_LEFT, VK_LEFT},
    {SDL_SCANCODE_RIGHT, VK_RIGHT},
    {SDL_SCANCODE_UP, VK_UP},
    {SDL_SCANCODE_DOWN, VK_DOWN},
    {SDL_SCANCODE_LSHIFT, VK_SHIFT},
    {SDL_SCANCODE_RSHIFT, VK_SHIFT},
    {SDL_SCANCODE_LCTRL, VK_CONTROL},
    {SDL_SCANCODE_RCTRL, VK_CONTROL},
    {SDL_SCANCODE_LALT, VK_MENU}, // the right one writes further characters
    {SDL_SCANCODE_CAPSLOCK, VK_CAPITAL},
    {SDL_SCANCODE_APPLICATION, VK_APPS},
    {SDL_SCANCODE_SEMICOLON, VK_OEM_1},
    {SDL_SCANCODE_EQUALS, VK_OEM_PLUS},
    {SDL_SCANCODE_COMMA, VK_OEM_COMMA},
    {SDL_SCANCODE_MINUS, VK_OEM_MINUS},
    {SDL_SCANCODE_PERIOD, VK_OEM_PERIOD},
    {SDL_SCANCODE_SLASH, VK_OEM_2},
    {SDL_SCANCODE_GRAVE, VK_OEM_3},
    {SDL_SCANCODE_LEFTBRACKET, 0xDB},
    {SDL_SCANCODE_BACKSLASH, 0xDC},
    {SDL_SCANCODE_RIGHTBRACKET, 0xDD},
    {SDL_SCANCODE_APOSTROPHE, 0xDE},
    {SDL_SCANCODE_KP_MULTIPLY, VK_MULTIPLY},
    {SDL_SCANCODE_KP_PLUS, VK_ADD},
    {SDL_SCANCODE_KP_MINUS, VK_SUBTRACT},
    {SDL_SCANCODE_KP_PERIOD, VK_DECIMAL},
    {SDL_SCANCODE_KP_DIVIDE, VK_DIVIDE},
};

// What the number keys at the side are without Num Lock, from 1 to 0.
constexpr int kPadKeys[] = {VK_END, VK_DOWN, VK_NEXT, VK_LEFT, 0, VK_RIGHT, VK_HOME, VK_UP, VK_PRIOR, VK_INSERT};

// Letters go by what the key writes, all others by where it lies. 0: the application knows no such key.
int FindKey(const SDL_Keysym& key)
{
    const SDL_Scancode place = key.scancode;
    if (key.sym >= SDLK_a && key.sym <= SDLK_z)
        return 'A' + key.sym - SDLK_a;
    if (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z)
        return 'A' + place - SDL_SCANCODE_A;
    if (place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_0)
        return '0' + (place - SDL_SCANCODE_1 + 1) % 10;
    if (place >= SDL_SCANCODE_F1 && place <= SDL_SCANCODE_F12)
        return VK_F1 + (place - SDL_SCANCODE_F1);
    if (place == SDL_SCANCODE_KP_PERIOD && !(key.mod & KMOD_NUM))
        return VK_DELETE;
    if (place >= SDL_SCANCODE_KP_1 && place <= SDL_SCANCODE_KP_0) {
        const int number = place - SDL_SCANCODE_KP_1;
        return key.mod & KMOD_NUM ? VK_NUMPAD0 + (number + 1) % 10 : kPadKeys[number];
    }
    const auto found = std::ranges::find(kKeys, place, &KeyName::place);
    return found == std::end(kKeys) ? 0 : found->key;
}

// The desktop knows the user's keyboard. Only with Ctrl or Alt a key means the same on all of them.
bool IsShortcut(const SDL_Keysym& key)
{
    return key.mod & (KMOD_CTRL | KMOD_LALT);
}

// What such a key writes the desktop tells apart, and of a dead key with the next one: "^" and "e" are one letter.
bool WritesText(SDL_Scancode place)
{
    return (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_0) ||
           (place >= SDL_SCANCODE_SPACE && place <= SDL_SCANCODE_SLASH) ||
           (place >= SDL_SCANCODE_KP_DIVIDE && place <= SDL_SCANCODE_KP_PERIOD && place != SDL_SCANCODE_KP_ENTER);
}

// Another window comes to the front. Then all keys count as released, though the user still holds them: Alt with Tab.
bool IsLosingFocus()
{
    std::array<SDL_Event, 64> waiting;
    const int count =
        SDL_PeepEvents(waiting.data(), int(waiting.size()), SDL_PEEKEVENT, SDL_WINDOWEVENT, SDL_WINDOWEVENT);
    return std::any_of(waiting.begin(), waiting.begin() + std::max(count, 0),
                       [](const SDL_Event& each) { return each.window.event == SDL_WINDOWEVENT_FOCUS_LOST; });
}

// --- Cursors -------------------------------------------------------------------------------------------------------

std::optional<SDL_SystemCursor> FindSystemCursor(UINT id)
{
    switch (id) {
    case IDC_ARROW:
        return SDL_SYSTEM_CURSOR_ARROW;
    case IDC_IBEAM:
        return SDL_SYSTEM_CURSOR_IBEAM;
    case IDC_WAIT:
        return SDL_SYSTEM_CURSOR_WAIT;
    case IDC_APPSTARTING:
        return SDL_SYSTEM_CURSOR_WAITARROW;
    case IDC_CROSS:
        return SDL_SYSTEM_CURSOR_CROSSHAIR;
    case IDC_SIZENWSE:
        return SDL_SYSTEM_CURSOR_SIZENWSE;
    case IDC_SIZENESW:
        return SDL_SYSTEM_CURSOR_SIZENESW;
    case IDC_SIZEWE:
        return SDL_SYSTEM_CURSOR_SIZEWE;
    case IDC_SIZENS:
        return SDL_SYSTEM_CURSOR_SIZENS;
    case IDC_SIZEALL:
        return SDL_SYSTEM_CURSOR_SIZEALL;
    case IDC_NO:
        return SDL_SYSTEM_CURSOR_NO;
    case IDC_HAND:
        return SDL_SYSTEM_CURSOR_HAND;
    default:
        return std::nullopt;
    }
}

// Each pixel becomes a square. `stride` is from one line to the next.
std::vector<uint32_t> Enlarge(const uint32_t* pixels, int stride, SIZE size, int scale)
{
    const size_t width = size_t(size.cx) * scale;
    std::vector<uint32_t> large(width * size.cy * scale);
    auto line = large.begin();
    for (int y = 0; y < size.cy; ++y, pixels += stride) {
        for (int x = 0; x < size.cx; ++x)
            std::fill_n(line + x * scale, scale, pixels[x]);
        for (int i = 1; i < scale; ++i)
            std::copy_n(line, width, line + i * width);
        line += scale * width;
    }
    return large;
}

SDL_Cursor* MakeCursor(const CursorHandle& shape, int scale)
{
    if (const auto system = FindSystemCursor(shape.id))
        return SDL_CreateSystemCursor(*system);
    if (shape.image.IsEmpty())
        return nullptr;
    // Our colours are multiplied by their alpha, those of the desktop aren't.
    std::vector<uint32_t> pixels = shape.image.pixels;
    for (uint32_t& pixel : pixels)
        if (const uint32_t alpha = pixel >> 24; alpha > 0 && alpha < 255) {
            const auto plain = [&](int shift) { return std::min(255u, (pixel >> shift & 255) * 255 / alpha) << shift; };
            pixel = alpha << 24 | plain(16) | plain(8) | plain(0);
        }
    pixels = Enlarge(pixels.data(), shape.image.width, {shape.image.width, shape.image.height}, scale);
    const int width = shape.image.width * scale, height = shape.image.height * scale;
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, 4 * width, SDL_PIXELFORMAT_ARGB8888);
    SDL_Cursor* cursor = SDL_CreateColorCursor(surface, shape.hotSpot.x * scale, shape.hotSpot.y * scale);
    SDL_FreeSurface(surface);
    return cursor;
}

// --- Size ----------------------------------------------------------------------------------------------------------

constexpr SIZE kSmallest{640, 400};   // of the window
constexpr SIZE kForDialogs{900, 700}; // the highest ones fit
constexpr int kTitle = 40;            // that desktops give a window

// Whole pixels keep texts and lines sharp. What doesn't fit on the desktop is of no use, however large.
int FindScale(SIZE desktop)
{
    if (std::string_view(SDL_GetCurrentVideoDriver()) != "x11")
        return 1; // the desktop enlarges the window
    const int wanted = int(std::lround(GetDesktopResolution() / 96));
    const int possible = std::min(desktop.cx / kForDialogs.cx, desktop.cy / kForDialogs.cy);
    return std::max(1, std::min(wanted, possible));
}

} // namespace

LiveWindow::LiveWindow(Application& application) : m_application(application)
{
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY"))
        throw std::runtime_error("The window needs a display: start it on a desktop, or set DISPLAY.");
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland");              // others show nothing that a person can see
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"); // it's no game
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    if (SDL_Init(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("The display doesn't open: ") + SDL_GetError());
    // We bring finished pixels, so no graphics driver needs to start.
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "x11")
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    SDL_EnableScreenSaver();
    // Whoever ends the application from a terminal is asked about his work, as by the window's frame: SDL sees to that,
    // but not when the terminal closes. Nor does the application end because nobody reads any more what it writes.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
        std::signal(SIGHUP, SIG_IGN);
    std::signal(SIGPIPE, [](int) {});

    const Image& screen = GetScreenImage();
    SDL_Rect desktop{0, 0, screen.width, screen.height};
    SDL_GetDisplayUsableBounds(0, &desktop);
    m_scale = FindScale({desktop.w, desktop.h});
    desktop.h -= kTitle * m_scale; // or the status bar would be outside
    const int width = screen.width * m_scale, height = screen.height * m_scale;
    const bool isMaximized = width > desktop.w || height > desktop.h;
    m_window =
        SDL_CreateWindow("", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, std::min(width, desktop.w),
                         std::min(height, desktop.h), SDL_WINDOW_RESIZABLE | (isMaximized ? SDL_WINDOW_MAXIMIZED : 0));
    if (!m_window) {
        const std::string error = SDL_GetError();
        SDL_Quit();
        throw std::runtime_error("The window cannot open: " + error);
    }
    SDL_SetWindowMinimumSize(m_window, kSmallest.cx * m_scale, kSmallest.cy * m_scale);

    TakeDesktopText();
    TakeTimesOfDesktop();
    Input::SetSource([this] { FetchKeys(); });
}

void LiveWindow::HandOver(const std::filesystem::path& settings)
{
    if (std::exchange(m_isHandedOver, true))
        return;
    const HWND active = GetActiveWindow(), focus = GetFocus(); // of the dialog or the field in which the scenario ended
    SetRegistryFile(settings);
    ForgetDesktopRequests();
    m_application.ShowBrowsers();
    m_application.ShowViewCubes();
    for (const auto& document : m_application.GetDocuments())
        if (document->GetPathName().empty())
            document->TakeAsUnchanged();
    // The window has the frame, so ours needs none.
    ZOxMainFrame* frame = m_application.GetFrame();
    frame->ModifyStyle(WS_CAPTION | WS_THICKFRAME | WS_SYSMENU, 0);
    frame->ShowWindow(SW_SHOWMAXIMIZED);
    if (active && active != frame->m_hWnd)
        SetActiveWindow(active);
    SetFocus(focus);
    int width = 0, height = 0;
    SDL_GetWindowSize(m_window, &width, &height);
    SetScreenSize(width / m_scale, height / m_scale);
}

LiveWindow::~LiveWindow()
{
    Input::SetSource({});
    SDL_FreeCursor(m_cursor);
    SDL_DestroyWindow(m_window);
    SDL_Quit();
}

void LiveWindow::GiveTurn()
{
    Clock::UseRealTime();
    ExchangeClipboard();
    if (MakeDesktopRequests(*m_application.GetFrame()))
        return;
    ShowCursor();
    ShowChanges();

    constexpr int64_t kLongest = 1000; // whoever ends the application right before it waits wakes nobody
    const int64_t patience = std::clamp<int64_t>(GetNextDueTime().value_or(INT64_MAX) - Clock::Now(), 0, kLongest);
    SDL_Event event;
    if (!SDL_WaitEventTimeout(&event, int(patience)))
        return;
    Handle(event);

    // A move waits for its frame, unless something else happens.
    while (m_waitingMove) {
        const int64_t left = std::max<int64_t>(0, m_lastMove + kFrame - Clock::Now());
        if (SDL_WaitEventTimeout(&event, int(left)))
            Handle(event);
        else
            MoveMouse(*m_waitingMove);
    }
}

// --- What the desktop shows ----------------------------------------------------------------------------------------

void LiveWindow::ShowChanges()
{
    CString title;
    m_application.GetFrame()->GetWindowText(title);
    if (title != m_title) {
        m_title = title;
        SDL_SetWindowTitle(m_window, ToUtf8(m_title).c_str());
    }

    const Image& screen = GetScreenImage();
    SDL_Surface* surface = SDL_GetWindowSurface(m_window);
    if (!surface)
        return;
    Region changes = TakeScreenChanges();
    changes &= RECT{0, 0, std::min(surface->w / m_scale, screen.width), std::min(surface->h / m_scale, screen.height)};
    std::vector<SDL_Rect> areas;
    std::vector<uint32_t> large;
    for (const RECT& rect : changes.Rects()) {
        const uint32_t* pixels = &screen.pixels[size_t(rect.top) * screen.width + rect.left];
        int width = screen.width;
        const SDL_Rect area{rect.left * m_scale, rect.top * m_scale, (rect.right - rect.left) * m_scale,
                            (rect.bottom - rect.top) * m_scale};
        if (m_scale > 1) {
            large = Enlarge(pixels, width, {rect.right - rect.left, rect.bottom - rect.top}, m_scale);
            pixels = large.data();
            width = area.w;
        }
        SDL_ConvertPixels(area.w, area.h, SDL_PIXELFORMAT_RGB888, pixels, 4 * width, surface->format->format,
                          static_cast<char*>(surface->pixels) + area.y * surface->pitch +
                              area.x * surface->format->BytesPerPixel,
                          surface->pitch);
        areas.push_back(area);
    }
    if (!areas.empty())
        SDL_UpdateWindowSurfaceRects(m_window, areas.data(), int(areas.size()));
}

void LiveWindow::ShowCursor()
{
    const HCURSOR shape = GetCursor();
    if (shape == m_shape)
        return;
    m_shape = shape;
    SDL_Cursor* old = std::exchange(m_cursor, shape ? MakeCursor(*shape, m_scale) : nullptr);
    SDL_SetCursor(m_cursor ? m_cursor : SDL_GetDefaultCursor());
    SDL_FreeCursor(old);
}

// Texts only, in both directions.
void LiveWindow::ExchangeClipboard()
{
    if (GetClipboardSequenceNumber() == m_clipboardNumber)
        return;
    m_clipboardNumber = GetClipboardSequenceNumber();
    const std::string text = ToUtf8(GetClipboardText());
    if (text.empty() || text == m_desktopText)
        return;
    m_desktopText = text;
    SDL_SetClipboardText(text.c_str());
}

void LiveWindow::TakeDesktopText()
{
    char* found = SDL_GetClipboardText();
    const std::string text = found ? found : "";
    SDL_free(found);
    if (text.empty() || text == m_desktopText)
        return;
    m_desktopText = text;
    SetClipboardText(FromUtf8(text));
    m_clipboardNumber = GetClipboardSequenceNumber();
}

// --- What the user does --------------------------------------------------------------------------------------------

void LiveWindow::MoveMouse(POINT place)
{
    m_waitingMove.reset();
    m_lastMove = Clock::Now();
    Input::Move(place);
}

void LiveWindow::Handle(const SDL_Event& event)
{
    if (event.type == SDL_MOUSEMOTION) {
        m_waitingMove = FromDesktop(event.motion.x, event.motion.y);
        return;
    }
    if (m_waitingMove) // what follows happens there
        MoveMouse(*m_waitingMove);

    const std::shared_ptr<void> now(nullptr, [](void*) { Input::SetTime({}); });
    Input::SetTime(GetTickCount() - (SDL_GetTicks() - event.common.timestamp));
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
        if (event.button.button > SDL_BUTTON_RIGHT)
            return;
        const MouseButton button = event.button.button == SDL_BUTTON_LEFT    ? MouseButton::Left
                                   : event.button.button == SDL_BUTTON_RIGHT ? MouseButton::Right
                                                                             : MouseButton::Middle;
        MoveMouse(FromDesktop(event.button.x, event.button.y));
        event.type == SDL_MOUSEBUTTONDOWN ? Input::Press(button) : Input::Release(button);
        return;
    }
    case SDL_MOUSEWHEEL: {
        m_wheel += event.wheel.preciseY;
        const double notches = std::trunc(m_wheel);
        m_wheel -= notches;
        if (notches)
            Input::Wheel(int(notches));
        return;
    }
    case SDL_KEYDOWN:
        HandleKey(event);
        // What it writes belongs to it.
        if (SDL_Event next; SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) == 1 &&
                            next.type == SDL_TEXTINPUT && SDL_PollEvent(&next))
            Handle(next);
        return;
    case SDL_KEYUP:
        return HandleKey(event);
    case SDL_TEXTINPUT:
        if (!m_isShortcut)
            Input::Write(FromUtf8(event.text.text));
        return;
    case SDL_CLIPBOARDUPDATE:
        return TakeDesktopText();
    case SDL_WINDOWEVENT:
        return HandleWindow(event);
    case SDL_QUIT:
        return Close();
    }
}

void LiveWindow::HandleKey(const SDL_Event& event)
{
    const SDL_Keysym& sym = event.key.keysym;
    const int key = FindKey(sym);
    if (event.type == SDL_KEYDOWN)
        m_isShortcut = IsShortcut(sym);
    if (!key)
        return;
    if (event.type == SDL_KEYDOWN && key == 'V' && sym.mod & KMOD_CTRL)
        TakeDesktopText(); // not every desktop tells when it changes
    if (event.type == SDL_KEYUP)
        return key == VK_MENU && IsLosingFocus() ? Input::SetKeyState(key, false) : Input::KeyUp(key);
    if (m_isShortcut || !WritesText(sym.scancode))
        Input::KeyDown(key);
    else
        Input::KeyDownWithoutCharacter(key);
}

// While the application computes it takes no input, but Esc interrupts it, unless the user has done something else
// before: then it is meant for that.
void LiveWindow::FetchKeys()
{
    SDL_PumpEvents();
    ShowCursor();
    ShowChanges(); // what it says of its work
    std::array<SDL_Event, 64> waiting;
    const int count = SDL_PeepEvents(waiting.data(), int(waiting.size()), SDL_PEEKEVENT, SDL_KEYDOWN, SDL_KEYUP);
    SDL_Event click;
    const bool hasClicked = SDL_PeepEvents(&click, 1, SDL_PEEKEVENT, SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONDOWN) == 1;
    const auto isEsc = [](const SDL_Event& each) { return each.key.keysym.sym == SDLK_ESCAPE; };
    const auto isForLater = [&](const SDL_Event& each) {
        return (each.type == SDL_KEYDOWN && !isEsc(each)) ||
               (hasClicked && each.common.timestamp >= click.common.timestamp);
    };
    const auto end = std::find_if(waiting.begin(), waiting.begin() + std::max(count, 0), isForLater);
    if (std::none_of(waiting.begin(), end, isEsc))
        return;
    for (auto each = waiting.begin(); each != end; ++each)
        if (SDL_Event event; SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_KEYDOWN, SDL_KEYUP) == 1)
            HandleKey(event);
}

void LiveWindow::HandleWindow(const SDL_Event& event)
{
    switch (event.window.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        return SetScreenSize(event.window.data1 / m_scale, event.window.data2 / m_scale);
    case SDL_WINDOWEVENT_EXPOSED:
        SDL_UpdateWindowSurface(m_window);
        return;
    case SDL_WINDOWEVENT_LEAVE:
        return Input::Leave();
    case SDL_WINDOWEVENT_FOCUS_GAINED: // the user comes from another program
        PostWork(&ZOxLinkManager::UpdateAllLinks);
        PostWork(&QVxLinkedParamUtil::ReadChangedFolders);
        return TakeDesktopText();
    }
}

void LiveWindow::Close()
{
    const HWND frame = m_application.GetFrame()->GetSafeHwnd();
    if (!IsWindowEnabled(frame)) // a question comes first
        return;
    if (const HWND capture = GetCapture())
        PostMessage(capture, WM_CANCELMODE, 0, 0); // menus and drags end
    PostMessage(frame, WM_CLOSE, 0, 0);
}
