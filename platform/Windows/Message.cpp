// The queue of the main thread: posted messages, input, painting and timers, in this order.
#include "Windows/MessageQueue.h"

#include "Windows/Input.h"
#include "Windows/Menu.h"
#include "Windows/Question.h"
#include "Windows/WindowTree.h"

#include <mutex>
#include <ranges>
#include <unistd.h>

namespace {

// It lies just below 0xC000, where RegisterWindowMessage starts, so no registered message can take
// its number.
constexpr UINT kWorkMessage = 0xBFFF; // MSG::objects.kept is the function

// Window and id together name a timer. The window is null for one that belongs to the thread;
// period and due count in the milliseconds of Clock.
struct Timer
{
    HWND window;
    uintptr_t id;
    int64_t period;
    int64_t due;
    TIMERPROC procedure;
};

struct Hook
{
    int which;
    HOOKPROC procedure;
};

struct Queue
{
    // Guards `posted` and nothing else. The other members are used without a lock and so belong to
    // the main thread.
    std::mutex mutex;
    std::deque<MSG> posted; // guarded: other threads post too

    std::vector<Timer> timers;
    std::optional<int64_t> lastTimerTime;            // while the loop runs until everything is quiet
    std::vector<std::unique_ptr<Hook>> windowsHooks; // the newest of its kind is asked first
    std::shared_ptr<MessageLoopHooks> hooks = std::make_shared<MessageLoopHooks>(); // may be replaced while they run
    std::vector<std::shared_ptr<const MessageTranslator::Take>> translators;
    DWORD time = 0; // of the current message
    POINT position;
};

Queue& TheQueue()
{
    static auto* queue = new Queue; // never destroyed: static objects may still post
    return *queue;
}

// The thread that loads the platform.
[[maybe_unused]] const DWORD s_mainThread = GetMainThreadId();

POINT CursorPosition()
{
    POINT position;
    GetCursorPos(&position);
    return position;
}

// A message without window and without target is never stale, which holds for posted work.
bool IsStale(const MSG& message)
{
    return (message.hwnd && !IsWindow(message.hwnd)) ||
           (message.objects.target && !SerialNumber::IsAlive(message.objects.target));
}

bool TakePosted(const MessageFilter& filter, bool remove, MSG& message)
{
    Queue& queue = TheQueue();
    // Locals end in reverse order, so it has to stand before the lock to outlive it.
    std::deque<MSG> dropped; // what they kept alive may do anything when it ends, so without the lock
    const std::lock_guard lock(queue.mutex);
    for (auto each = queue.posted.begin(); each != queue.posted.end();) {
        // Stale messages are thrown out on the way even when the caller only peeks, but just those
        // in front of the first that fits.
        if (IsStale(*each)) {
            dropped.push_back(std::move(*each));
            each = queue.posted.erase(each);
        } else if (filter.Fits(*each)) {
            message = *each;
            if (remove)
                queue.posted.erase(each);
            return true;
        } else {
            ++each;
        }
    }
    return false;
}

// Has no `remove`, as there is nothing to take out: the message is made up from the window that
// needs painting. It is written even when the answer is false.
bool TakePaint(const MessageFilter& filter, MSG& message)
{
    const HWND window = FindWindowToPaint();
    message = {window, WM_PAINT, 0, 0, GetTickCount(), CursorPosition(), {}};
    return window && filter.Fits(message);
}

bool TakeTimer(const MessageFilter& filter, bool remove, MSG& message)
{
    Queue& queue = TheQueue();
    // Inside PumpMessages time stands still at the start of that loop. A timer due at 120 waits if
    // the loop began at 100, though the clock says 130.
    const int64_t now = std::min(Clock::Now(), queue.lastTimerTime.value_or(INT64_MAX));
    Timer* next = nullptr;
    for (Timer& timer : queue.timers) {
        const MSG tick{timer.window, WM_TIMER, timer.id, 0, 0, {}, {}};
        // The earliest due wins, and among equals the one set first. The tick needs only window
        // and number, since Fits reads nothing else.
        if (timer.due <= now && (!next || timer.due < next->due) && filter.Fits(tick))
            next = &timer;
    }
    if (!next)
        return false;
    message = {next->window,   WM_TIMER,         next->id, reinterpret_cast<LPARAM>(next->procedure),
               GetTickCount(), CursorPosition(), {}};
    // Counting from now and not from the old due time lets missed ticks fall away: period 10, due
    // at 100, taken at 135 gives 145, so one tick stands for four.
    if (remove)
        next->due = Clock::Now() + next->period;
    return true;
}

} // namespace

// --- Sending and posting -------------------------------------------------------------------------------------------

LRESULT SendMessage(HWND handle, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (GetCurrentThreadId() != GetMainThreadId())
        throw std::logic_error("windows take messages only from the main thread; others post them");
    // Holds the window until its procedure returns, even if the procedure destroys it. A handle
    // without a window gets 0.
    const std::shared_ptr<Window> window = HoldWindow(handle);
    return window ? window->procedure(handle, message, wParam, lParam) : 0;
}

static void Post(MSG message)
{
    message.time = GetTickCount();
    // From another thread the position stays 0, 0, as the callers pass it.
    if (GetCurrentThreadId() == GetMainThreadId())
        message.pt = CursorPosition();
    Queue& queue = TheQueue();
    const std::lock_guard lock(queue.mutex);
    queue.posted.push_back(std::move(message));
}

BOOL PostMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam, MessageObjects objects)
{
    // A null window means the calling thread, so on any thread but the main one this fails.
    if (!window)
        return PostThreadMessage(GetCurrentThreadId(), message, wParam, lParam, std::move(objects));
    if (!IsWindow(window))
        return FALSE;
    Post({window, message, wParam, lParam, 0, {}, std::move(objects)});
    return TRUE;
}

BOOL PostThreadMessage(DWORD thread, UINT message, WPARAM wParam, LPARAM lParam, MessageObjects objects)
{
    if (thread != GetMainThreadId())
        return FALSE;
    Post({nullptr, message, wParam, lParam, 0, {}, std::move(objects)});
    return TRUE;
}

void PostWork(std::function<void()> work)
{
    // The function travels as a shared object, so copies of the message share one. With target 0
    // it isn't tied to the life of an object.
    Post({nullptr, kWorkMessage, 0, 0, 0, {}, {0, std::make_shared<std::function<void()>>(std::move(work))}});
}

void RunPostedWork()
{
    MSG message;
    // Runs in the order of posting and includes work that the work itself posts. Other live
    // messages keep their places in the queue.
    while (TakePosted({nullptr, kWorkMessage, kWorkMessage}, true, message))
        DispatchMessage(message);
}

void ResetMessages()
{
    Queue& queue = TheQueue();
    std::deque<MSG> dropped;
    {
        const std::lock_guard lock(queue.mutex);
        // Swapped out under the lock but destroyed at the end of the function, without it: what
        // the messages kept may post again and would otherwise wait for a lock that its own thread
        // holds.
        dropped.swap(queue.posted);
    }
    queue.timers.clear();
    queue.windowsHooks.clear();
    SetMouseTracker({});
}

DWORD GetCurrentThreadId()
{
    static thread_local const DWORD id = DWORD(gettid());
    return id;
}

DWORD GetMainThreadId()
{
    // The first call settles the answer for good. s_mainThread makes it during static
    // initialization, before another thread could become the main one by asking first.
    static const DWORD id = GetCurrentThreadId();
    return id;
}

UINT RegisterWindowMessage(std::wstring_view name)
{
    static std::map<std::wstring, UINT> numbers;
    // The size is read before the insertion, so the first name gets 0xC000 and the second 0xC001.
    // A known name keeps its number, in whatever case it is written.
    return numbers.try_emplace(ToLower(name), UINT(0xC000 + numbers.size())).first->second;
}

// --- Taking messages out -------------------------------------------------------------------------------------------

bool MessageFilter::Fits(const MSG& message) const
{
    // A null window lets everything through; a given one stands for its children as well.
    if (window && message.hwnd != window && !IsChild(window, message.hwnd))
        return false;
    // Only 0 for both ends means every message. Otherwise both ends belong to the range, so equal
    // ones pick a single message, as RunPostedWork does.
    return (!first && !last) || (message.message >= first && message.message <= last);
}

static bool IsMouseMessage(UINT message)
{
    return (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST) ||
           (message >= WM_NCMOUSEMOVE && message <= WM_NCMBUTTONDBLCLK);
}

BOOL PeekMessage(MSG* message, HWND window, UINT first, UINT last, UINT flags)
{
    const MessageFilter filter{window, first, last};
    const bool remove = flags & PM_REMOVE;
    for (;;) {
        // The first source that has something wins, so timers come last and a steady flow of
        // posted messages holds them back. Each source gets the same filter.
        if (!TakePosted(filter, remove, *message) && !TakeInput(filter, remove, *message) &&
            !TakePaint(filter, *message) && !TakeHover(filter, remove, *message) &&
            !TakeTimer(filter, remove, *message))
            return FALSE;
        if (!remove)
            return TRUE;
        // GetMessageTime and GetMessagePos answer from here, so this comes before the hooks and
        // before the caller dispatches. Peeking without removal changes neither.
        TheQueue().time = message->time;
        TheQueue().position = message->pt;
        // A mouse message that a hook swallows is already out of the queue, and the search goes on
        // for the next one.
        if (!IsMouseMessage(message->message) || !CallMouseHooks(*message))
            return TRUE;
    }
}

BOOL TranslateMessage(const MSG& message)
{
    const bool isSystem = message.message == WM_SYSKEYDOWN;
    if ((message.message != WM_KEYDOWN && !isSystem) || message.lParam & kWithoutCharacter)
        return FALSE;
    const auto isDown = [](int key) { return GetKeyState(key) < 0; };
    // A negative key state means that the key is down; the lowest bit means that it is toggled,
    // which is what counts for Caps Lock.
    const wchar_t character =
        GetCharacter(int(message.wParam), isDown(VK_SHIFT), isDown(VK_CONTROL), GetKeyState(VK_CAPITAL) & 1);
    if (!character)
        return FALSE;
    // It comes before anything else that waits.
    MSG typed = message;
    typed.message = isSystem ? WM_SYSCHAR : WM_CHAR;
    typed.wParam = WPARAM(character);
    Queue& queue = TheQueue();
    const std::lock_guard lock(queue.mutex);
    // Put in directly and not through Post, which would append it and stamp it with a new time. A
    // second key press can't get ahead of the character of the first.
    queue.posted.push_front(std::move(typed));
    return TRUE;
}

LRESULT DispatchMessage(const MSG& message)
{
    // The caller's message keeps the function alive while it runs.
    if (message.message == kWorkMessage) {
        (*static_cast<const std::function<void()>*>(message.objects.kept.get()))();
        return 0;
    }
    // A timer with a procedure goes to that procedure alone; its window hears nothing. Without one
    // it arrives as a normal WM_TIMER.
    if (message.message == WM_TIMER && message.lParam) {
        reinterpret_cast<TIMERPROC>(message.lParam)(message.hwnd, WM_TIMER, message.wParam, message.time);
        return 0;
    }
    if (message.message == WM_PAINT) {
        SendPaint(message.hwnd);
        return 0;
    }
    FollowPress(message);
    return SendMessage(message.hwnd, message.message, message.wParam, message.lParam);
}

DWORD GetMessageTime()
{
    return TheQueue().time;
}

DWORD GetMessagePos()
{
    const POINT position = TheQueue().position;
    // x is in the low half and y in the high one: 10, 20 gives 0x0014000A.
    return DWORD(MAKELPARAM(position.x, position.y));
}

// --- Timers --------------------------------------------------------------------------------------------------------

uintptr_t SetTimer(HWND window, uintptr_t id, UINT milliseconds, TIMERPROC procedure)
{
    constexpr int64_t shortest = 10;
    static uintptr_t lastThreadTimer = 0x7000;
    if (window && !IsWindow(window))
        return 0;
    std::vector<Timer>& timers = TheQueue().timers;
    const auto isSame = [&](const Timer& timer) { return timer.window == window && timer.id == id; };
    // An existing timer with the same window and id is replaced and starts its period afresh.
    const auto old = std::ranges::find_if(timers, isSame);
    // A thread timer gets its own number unless the id is one already running, so a first call
    // with id 0 answers 0x7001. Callers need the answer for KillTimer.
    if (!window && old == timers.end())
        id = ++lastThreadTimer;
    // Shorter periods are raised to 10, so a timer of 0 isn't due again at once.
    const int64_t period = std::max<int64_t>(milliseconds, shortest);
    const Timer timer{window, id, period, Clock::Now() + period, procedure};
    if (old == timers.end())
        timers.push_back(timer);
    else
        *old = timer;
    // 0 means failure, so a window timer with id 0 answers 1; KillTimer still needs 0 for it.
    return window && !id ? 1 : id;
}

BOOL KillTimer(HWND window, uintptr_t id)
{
    return std::erase_if(TheQueue().timers,
                         [&](const Timer& timer) { return timer.window == window && timer.id == id; }) > 0;
}

// Null means that neither hover nor timer will ever bring a message by itself. The time may lie in
// the past, for which WaitUntil returns at once.
std::optional<int64_t> GetNextDueTime()
{
    std::optional<int64_t> next = GetHoverTime();
    for (const Timer& timer : TheQueue().timers)
        next = std::min(next.value_or(INT64_MAX), timer.due);
    return next;
}

void ForgetWindowMessages(HWND window)
{
    // Posted messages stay where they are; TakePosted drops them once the window is gone.
    std::erase_if(TheQueue().timers, [&](const Timer& timer) { return timer.window == window; });
    ForgetTracking(window);
}

// --- The loop ------------------------------------------------------------------------------------------------------

MessageLoopHooks SetMessageLoopHooks(MessageLoopHooks hooks)
{
    // The old hooks are the answer, so a caller can put them back. A new object is made instead of
    // changing the old, which a running Translate or GiveIdleTurn may still hold.
    return *std::exchange(TheQueue().hooks, std::make_shared<MessageLoopHooks>(std::move(hooks)));
}

MessageTranslator::MessageTranslator(Take take) : m_take(std::make_shared<const Take>(std::move(take)))
{
    // The queue shares the pointer, and its address tells the destructor which entry to erase.
    TheQueue().translators.push_back(m_take);
}

MessageTranslator::~MessageTranslator()
{
    std::erase(TheQueue().translators, m_take);
}

namespace {
bool Translate(MSG& message)
{
    const auto translators = TheQueue().translators; // they may come and go while they run
    // The newest translator is asked first and the general hook last. The first that takes the
    // message ends the search, and PumpMessage then doesn't dispatch it.
    for (const auto& take : std::views::reverse(translators))
        if ((*take)(message))
            return true;
    const auto hooks = TheQueue().hooks;
    return hooks->translate && hooks->translate(message);
}
} // namespace

bool PumpMessage()
{
    MSG message;
    if (!PeekMessage(&message, nullptr, 0, 0, PM_REMOVE))
        return false;
    // Keys go straight to dispatch while a menu is open, or a translator could take them for a
    // shortcut before the menu sees them.
    const bool isForMenu = IsMenuOpen() && message.message >= WM_KEYFIRST && message.message <= WM_KEYLAST;
    if (isForMenu || !Translate(message)) {
        TranslateMessage(message);
        DispatchMessage(message);
    }
    return true;
}

namespace {

bool GiveIdleTurn(int turn)
{
    // The local copy keeps the hooks alive if the idle function replaces them. True asks for
    // another turn; without an idle function the answer is false.
    const auto hooks = TheQueue().hooks;
    return hooks->idle && hooks->idle(turn);
}

// Timers that come due while the loop runs wait, or slow handlers would keep it running.
class TimersUntilNow
{
public:
    // Nested loops each set a limit of their own, and the destructor brings back the outer one,
    // also when PumpMessages throws.
    TimersUntilNow() : m_before(TheQueue().lastTimerTime) { TheQueue().lastTimerTime = Clock::Now(); }
    TimersUntilNow(const TimersUntilNow&) = delete;
    ~TimersUntilNow() { TheQueue().lastTimerTime = m_before; }

private:
    std::optional<int64_t> m_before;
};

void WaitUntil(int64_t time)
{
    if (const int64_t left = time - Clock::Now(); left > 0)
        Sleep(DWORD(left));
}

// Whether the modal window has ended whose loop waits for the current turn: what is still in the queue belongs to the
// loop outside, as it does when a person has ended the window.
const std::function<bool()>* s_isTurnOver = nullptr;

bool IsTurnOver()
{
    return s_isTurnOver && (*s_isTurnOver)();
}

bool GiveTurn(HWND window, const std::function<bool()>& isFinished)
{
    // A shared_ptr calls its deleter even for null, which makes it a guard: the outer condition
    // returns however GiveModalTurn ends. Modal windows can nest, so the old pointer is kept and
    // not simply cleared.
    const std::shared_ptr<void> restore(
        nullptr, [outer = std::exchange(s_isTurnOver, &isFinished)](void*) { s_isTurnOver = outer; });
    return GiveModalTurn(window);
}

} // namespace

void PumpMessages()
{
    constexpr int most = 1'000'000;
    const TimersUntilNow timers;
    int turn = 0;
    for (int steps = 0; steps < most; ++steps) {
        // Asked before each message, because any message may have ended the modal window.
        if (IsTurnOver())
            return;
        if (PumpMessage()) {
            // The idle function gets 0, 1, 2 and so on; each message starts the count again.
            turn = 0;
        } else if (!GiveIdleTurn(turn++)) {
            // An idle turn that wants no other may still have posted something, so the queue is
            // asked once more before all counts as quiet.
            if (!PumpMessage())
                return;
            turn = 0;
        }
    }
    throw std::logic_error("messages or idle turns that never end");
}

void PumpMessagesFor(DWORD milliseconds)
{
    const int64_t end = Clock::Now() + milliseconds;
    for (;;) {
        // Each pass sets a new limit for timers, so those that came due during the sleep now fire.
        // With 0 milliseconds there is still one pass.
        PumpMessages();
        if (Clock::Now() >= end || IsTurnOver())
            return;
        // Sleeps to the next timer or the end, whichever is earlier: with the end at 500 and a
        // timer at 200, it wakes at 200.
        WaitUntil(std::min(GetNextDueTime().value_or(end), end));
    }
}

// Each round tries the cheapest way forward first: a message, an idle turn, a turn for the modal
// window, then sleep until a timer. If none is left, nothing could end the window, and it throws.
void RunModalLoop(HWND window, const std::function<bool()>& isFinished)
{
    // As long as a person who doesn't answer is waited for, if a timer may end the window.
    constexpr int64_t patience = 10'000;
    // A loop inside PumpMessages has its own timers.
    const std::optional<int64_t> outer = std::exchange(TheQueue().lastTimerTime, std::nullopt);
    // Put back on every way out, including the exception below.
    const std::shared_ptr<void> restore(nullptr, [&](void*) { TheQueue().lastTimerTime = outer; });

    int64_t lastTurn = Clock::Now();
    int turn = 0;
    while (!isFinished()) {
        if (PumpMessage()) {
            turn = 0;
        } else if (GiveIdleTurn(turn++) || isFinished()) {
            // The idle turn may have finished the window, which must be known before GiveTurn acts
            // on it.
            continue;
        } else if (GiveTurn(window, isFinished)) {
            lastTurn = Clock::Now();
            turn = 0;
        } else if (const auto due = GetNextDueTime(); due && *due - lastTurn < patience) {
            // Measured from the last turn, so a repeating timer can't keep the loop alive for
            // good. With a period of 4,000 set at that turn, the ticks at 4,000 and 8,000 are
            // waited for, and the one at 12,000 is not.
            WaitUntil(*due);
        } else {
            throw UnansweredQuestion(GetWindowText(window));
        }
    }
}

// --- Hooks ---------------------------------------------------------------------------------------------------------

static HHOOK GetHookHandle(const std::unique_ptr<Hook>& hook)
{
    // The address serves as handle. It stays the same when the list grows or shifts, since only
    // the pointers move.
    return reinterpret_cast<HHOOK>(hook.get());
}

// The first of its kind from there on hears it.
static LRESULT CallHook(size_t from, int which, int code, WPARAM wParam, LPARAM lParam)
{
    const auto& hooks = TheQueue().windowsHooks;
    // Only one hook is called here. Older ones hear of the event if that one passes it on with
    // CallNextHookEx.
    for (size_t i = from; i < hooks.size(); ++i)
        if (hooks[i]->which == which)
            return hooks[i]->procedure(code, wParam, lParam);
    return 0;
}

HHOOK SetWindowsHookEx(int which, HOOKPROC procedure, HINSTANCE, DWORD thread)
{
    if ((which != WH_MOUSE && which != WH_MSGFILTER) || thread != GetMainThreadId())
        return nullptr;
    auto& hooks = TheQueue().windowsHooks;
    // Inserted in front, so that CallHook, which searches from the start, meets the newest first.
    return GetHookHandle(*hooks.insert(hooks.begin(), std::make_unique<Hook>(which, procedure)));
}

LRESULT CallNextHookEx(HHOOK hook, int code, WPARAM wParam, LPARAM lParam)
{
    const auto& hooks = TheQueue().windowsHooks;
    const auto self = std::ranges::find(hooks, hook, GetHookHandle);
    // Going on behind itself keeps a hook from being called again. With mouse B, menu, mouse A, a
    // call from B skips the menu hook and reaches A. A handle no longer in the list gives 0.
    return self == hooks.end() ? 0 : CallHook(self - hooks.begin() + 1, (*self)->which, code, wParam, lParam);
}

BOOL UnhookWindowsHookEx(HHOOK hook)
{
    return std::erase_if(TheQueue().windowsHooks, [&](const auto& each) { return GetHookHandle(each) == hook; }) > 0;
}

// Takes a copy, as the hook gets a pointer that it can write through. True means that a hook has
// dealt with the message.
bool CallMenuHooks(MSG message)
{
    return CallHook(0, WH_MSGFILTER, MSGF_MENU, 0, reinterpret_cast<LPARAM>(&message)) != 0;
}

bool CallMouseHooks(const MSG& message)
{
    // Messages of the window frame have numbers below WM_MOUSEFIRST and carry the hit test code in
    // wParam. In the client area wParam holds keys and buttons, so HTCLIENT is given instead.
    const bool isFrame = message.message < WM_MOUSEFIRST;
    MOUSEHOOKSTRUCT record{message.pt, message.hwnd, isFrame ? UINT(message.wParam) : UINT(HTCLIENT)};
    return CallHook(0, WH_MOUSE, 0, message.message, reinterpret_cast<LPARAM>(&record)) != 0;
}
