// Command targets: objects whose message map names the handler of each command, update, notification and message.
#pragma once

#include "MFC/Object.h"
#include "Windows/Message.h"

#include <iterator>
#include <type_traits>
#include <utility>

class CCmdTarget;

// Codes of OnCmdMsg. A routed code's high word is the message, its low word the notification, so a framework event
// matches whether it comes plain (0xFFFF) or relayed (0x0111FFFF). The update code is -1 as 32 bits, and is told first.
constexpr int CN_COMMAND = 0;
constexpr int CN_UPDATE_COMMAND_UI = -1;
constexpr int CN_FRAMEWORK_EVENT = 0xFFFF;
constexpr int CN_RELAYED_EVENT = 0x0111FFFF;

// What a handler is called with, and its answer.
struct AfxCall
{
    UINT message = 0;
    int code = 0;
    UINT id = 0;
    WPARAM wParam = 0;
    LPARAM lParam = 0;
    void* extra = nullptr; // CCmdUI*, NMHDR*, the argument of a framework event, an event of the event manager
    LRESULT result = 0;
};

struct NMHDR;
// The extra argument of a routed WM_NOTIFY.
struct AFX_NOTIFY
{
    NMHDR* pNMHDR = nullptr;
    LRESULT* pResult = nullptr;
};

struct AFX_MSGMAP_ENTRY
{
    UINT message;
    int code;
    UINT id;
    UINT lastId;
    bool (*invoke)(CCmdTarget&, AfxCall&); // false: the handler passes the command on
};

struct AFX_MSGMAP
{
    const AFX_MSGMAP* (*baseMap)();
    const AFX_MSGMAP_ENTRY* entries;
    size_t count;
};

struct AFX_CMDHANDLERINFO
{
    CCmdTarget* target = nullptr;
    const AFX_MSGMAP_ENTRY* entry = nullptr;
};

class CCmdTarget : public CObject
{
    DECLARE_DYNAMIC(CCmdTarget)

public:
    // Routes a command to the map's handler. With `info`, only tells who would handle it.
    virtual BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info);

    static const AFX_MSGMAP* GetThisMessageMap();
    virtual const AFX_MSGMAP* GetMessageMap() const { return GetThisMessageMap(); }

    // For messages that are posted to this object: see PostCommand in MFC/App.h.
    uint64_t GetSerial() const { return m_serial.Get(); }

protected:
    // The first entry of the map and its bases for a window message, or null.
    const AFX_MSGMAP_ENTRY* FindMessageEntry(UINT message) const;

private:
    SerialNumber m_serial;
};

namespace afx {
template <class Member> struct HandlerTraits;
template <class C, class R, class... A> struct HandlerTraits<R (C::*)(A...)>
{
    using Class = C;
    using Result = R;
};

struct AnyPointer
{
    void* pointer;
    template <class T> operator T*() const { return static_cast<T*>(pointer); }
};

// Calls a command handler with what its signature asks for: nothing, the id, or the extra argument as a pointer.
// A handler that answers BOOL passes the command on with FALSE, unless it serves a framework event: its int is the
// answer.
template <auto Handler> bool InvokeCommand(CCmdTarget& target, AfxCall& call)
{
    using Traits = HandlerTraits<decltype(Handler)>;
    auto& self = static_cast<typename Traits::Class&>(target);
    auto run = [&](auto&&... arguments) {
        if constexpr (std::is_void_v<typename Traits::Result>) {
            (self.*Handler)(std::forward<decltype(arguments)>(arguments)...);
            return true;
        } else {
            call.result = static_cast<LRESULT>((self.*Handler)(std::forward<decltype(arguments)>(arguments)...));
            return call.result != 0;
        }
    };
    if constexpr (std::is_invocable_v<decltype(Handler), typename Traits::Class&>)
        return run();
    else if constexpr (std::is_invocable_v<decltype(Handler), typename Traits::Class&, UINT>)
        return run(call.id);
    else
        return run(AnyPointer{call.extra});
}

// Calls the handler of a WM_NOTIFY: with the header and the place of the result, and before them the id if it asks for
// it. A handler that answers BOOL passes the notification on with FALSE.
template <auto Handler> bool InvokeNotify(CCmdTarget& target, AfxCall& call)
{
    using Traits = HandlerTraits<decltype(Handler)>;
    auto& self = static_cast<typename Traits::Class&>(target);
    const auto* notify = static_cast<const AFX_NOTIFY*>(call.extra);
    auto run = [&] {
        if constexpr (std::is_invocable_v<decltype(Handler), typename Traits::Class&, UINT, AnyPointer, LRESULT*>)
            return (self.*Handler)(call.id, AnyPointer{notify->pNMHDR}, notify->pResult);
        else
            return (self.*Handler)(AnyPointer{notify->pNMHDR}, notify->pResult);
    };
    if constexpr (std::is_void_v<typename Traits::Result>) {
        run();
        return true;
    } else
        return run() != 0;
}

// Runs a call of a window message's handler and keeps its answer as the message's result.
template <class Call> bool Answer(AfxCall& call, Call&& run)
{
    if constexpr (std::is_void_v<decltype(run())>)
        run();
    else
        call.result = LRESULT(run());
    return true;
}
} // namespace afx

#define DECLARE_MESSAGE_MAP()                                                                                          \
public:                                                                                                                \
    static const AFX_MSGMAP* GetThisMessageMap();                                                                      \
    const AFX_MSGMAP* GetMessageMap() const override                                                                   \
    {                                                                                                                  \
        return GetThisMessageMap();                                                                                    \
    }

#define BEGIN_MESSAGE_MAP(Class, Base)                                                                                 \
    const AFX_MSGMAP* Class::GetThisMessageMap()                                                                       \
    {                                                                                                                  \
        using ThisClass [[maybe_unused]] = Class;                                                                      \
        using BaseClass = Base;                                                                                        \
        static const AFX_MSGMAP_ENTRY entries[] = {

#define END_MESSAGE_MAP()                                                                                              \
    {                                                                                                                  \
        0, 0, 0, 0, nullptr                                                                                            \
    }                                                                                                                  \
    }                                                                                                                  \
    ;                                                                                                                  \
    static const AFX_MSGMAP map{&BaseClass::GetThisMessageMap, entries, std::size(entries) - 1};                       \
    return &map;                                                                                                       \
    }

#define ON_COMMAND(id, handler) {WM_COMMAND, CN_COMMAND, id, id, &afx::InvokeCommand<&ThisClass::handler>},
#define ON_COMMAND_RANGE(first, last, handler)                                                                         \
    {WM_COMMAND, CN_COMMAND, first, last, &afx::InvokeCommand<&ThisClass::handler>},
#define ON_UPDATE_COMMAND_UI(id, handler)                                                                              \
    {WM_COMMAND, CN_UPDATE_COMMAND_UI, id, id, &afx::InvokeCommand<&ThisClass::handler>},
#define ON_UPDATE_COMMAND_UI_RANGE(first, last, handler)                                                               \
    {WM_COMMAND, CN_UPDATE_COMMAND_UI, first, last, &afx::InvokeCommand<&ThisClass::handler>},
#define ON_FRAMEWORK_EVENT(id, handler)                                                                                \
    {WM_COMMAND, CN_FRAMEWORK_EVENT, id, id, &afx::InvokeCommand<&ThisClass::handler>},

// Notifications of controls, by the control's id. The parent hears those of ON_CONTROL and ON_NOTIFY; with _REFLECT the
// control itself hears them first, and the parent doesn't, unless the handler answers FALSE.
#define ON_CONTROL(notification, id, handler)                                                                          \
    {WM_COMMAND, LOWORD(notification), UINT(id), UINT(id), &afx::InvokeCommand<&ThisClass::handler>},
#define ON_CONTROL_RANGE(notification, first, last, handler)                                                           \
    {WM_COMMAND, LOWORD(notification), UINT(first), UINT(last), &afx::InvokeCommand<&ThisClass::handler>},
#define ON_CONTROL_REFLECT(notification, handler)                                                                      \
    {WM_REFLECT_BASE + WM_COMMAND, LOWORD(notification), 0, 0, &afx::InvokeCommand<&ThisClass::handler>},
#define ON_NOTIFY(notification, id, handler)                                                                           \
    {WM_NOTIFY, LOWORD(notification), UINT(id), UINT(id), &afx::InvokeNotify<&ThisClass::handler>},
#define ON_NOTIFY_RANGE(notification, first, last, handler)                                                            \
    {WM_NOTIFY, LOWORD(notification), UINT(first), UINT(last), &afx::InvokeNotify<&ThisClass::handler>},
#define ON_NOTIFY_REFLECT(notification, handler)                                                                       \
    {WM_REFLECT_BASE + WM_NOTIFY, LOWORD(notification), 0, 0, &afx::InvokeNotify<&ThisClass::handler>},

// A message of any number with its plain parameters: to a window, or to the thread for the application object. A
// registered message's number has to be known when the map is first used.
#define ON_MESSAGE(message, handler)                                                                                   \
    {message, 0, 0, 0, [](CCmdTarget& target, AfxCall& call) {                                                         \
         return afx::Answer(call, [&] { return static_cast<ThisClass&>(target).handler(call.wParam, call.lParam); });  \
     }},
#define ON_REGISTERED_MESSAGE(message, handler) ON_MESSAGE(message, handler)
#define ON_THREAD_MESSAGE(message, handler) ON_MESSAGE(message, handler)
