// Event targets, states and commands that write down what the framework does with them.
#pragma once

#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Command/TargetStateResolver.h"

#include <functional>
#include <string>

// One log for all recording classes, so that the order of calls between targets, states and
// commands can be checked. It outlives a single test, which is why fixtures empty it before they
// begin.
inline std::string s_log;

inline void Note(const std::string& what)
{
    s_log += (s_log.empty() ? "" : " ") + what;
}
// Returns the notes since the last call and leaves the log empty.
inline std::string TakeLog()
{
    return std::exchange(s_log, {});
}

// Answers every event with what it was told to.
class RecordingTarget : public ZOxDocEventTarget
{
public:
    explicit RecordingTarget(std::string name) : name(std::move(name)) {}

    YUxTargetStatus OnEvent(YUxEvent* event) override
    {
        // Notes only messages from WM_KEYFIRST up to below WM_USER, which takes in keys and mouse.
        // Others, such as WM_CONTEXTMENU, lie below that range and go to the base class without a
        // note.
        if (event->message < WM_KEYFIRST || event->message >= WM_USER)
            return ZOxDocEventTarget::OnEvent(event);
        // Written before the handler runs, since a handler may delete this target; nothing here is
        // used after it returns. Key 8 sent to step.target reads "step.target?8".
        Note(name + "?" + std::to_string(event->wParam));
        return onEvent ? onEvent(*event) : ZOxDocEventTarget::OnEvent(event);
    }
    YUxTargetStatus OnActivate() override
    {
        Note(name + "+");
        return {};
    }
    void OnTerminate(int64_t reason) override { Note(name + "-" + std::to_string(reason)); }
    void OnSuspend() override { Note(name + ".suspend"); }
    void OnResume() override { Note(name + ".resume"); }

    std::string name;
    std::function<YUxTargetStatus(YUxEvent&)> onEvent;
};

// Owns its target, which is named after it, so state "step" logs "step+" and then "step.target+".
// The target lives exactly as long as the state.
class RecordingTargetState : public ZOxTargetState
{
public:
    explicit RecordingTargetState(const std::string& name) : name(name), target(name + ".target") {}

    YUxEventTarget* OnActivate() override
    {
        Note(name + "+");
        // Without a target the state has nothing to wait for and ends at once with reason 8, as if
        // it were done.
        return hasTarget ? &target : nullptr;
    }
    void OnTerminate(int64_t reason) override { Note(name + "-" + std::to_string(reason)); }
    void OnDone() override { Note(name + ".done"); }
    void OnCancel() override { Note(name + ".cancel"); }
    void OnBackup() override { Note(name + ".backup"); }
    void OnNext() override { Note(name + ".next"); }

    std::string name;
    bool hasTarget = true;
    RecordingTarget target;
};

// Has no target of its own and just decides which child runs. Children are plain pointers that it
// doesn't delete, so the test must keep them alive or delete them itself.
class RecordingComplexState : public ZOxComplexState
{
public:
    explicit RecordingComplexState(std::string name) : name(std::move(name)) {}

    YUxEventTarget* OnActivate() override
    {
        Note(name + "+");
        return nullptr;
    }
    void OnTerminate(int64_t reason) override { Note(name + "-" + std::to_string(reason)); }
    ZOxState* OnNextState(ZOxState* finished) override
    {
        // A null state means that no child has finished yet and the first one is wanted. If onNext
        // is set, its answer replaces the fixed next.
        Note(name + (finished ? ".next" : ".first"));
        return onNext ? onNext(finished) : next;
    }
    ZOxState* OnPreviousState(ZOxState*) override
    {
        Note(name + ".previous");
        return previous;
    }
    void OnChildFinished(ZOxState* child, int64_t reason) override
    {
        // Noted before the handler is called, because that may delete the child or activate a
        // state anew, which adds notes of its own.
        Note(name + ".finished" + std::to_string(reason));
        if (onChildFinished)
            onChildFinished(child, reason);
    }

    std::string name;
    ZOxState* next = nullptr;
    ZOxState* previous = nullptr;
    std::function<ZOxState*(ZOxState*)> onNext;
    std::function<void(ZOxState*, int64_t)> onChildFinished;
};

// Runs the states under root through its own resolver. GetResolver hands out the address of that
// member, so it is valid only while the command exists.
class RecordingCommand : public ZOxDocStateCmd
{
public:
    RecordingCommand(ZOxSceneDoc* document, std::string name, ZOxState* root, bool endsOthers = true)
        : ZOxDocStateCmd(document, endsOthers), name(std::move(name)), resolver(root)
    {
    }

    void OnActivate() override
    {
        Note(name + "+");
        if (onActivate)
            onActivate();
    }
    void OnTerminate(int64_t reason) override { Note(name + "-" + std::to_string(reason)); }
    void OnSuspend() override { Note(name + ".suspend"); }
    void OnResume() override { Note(name + ".resume"); }
    YUxTargetResolver* GetResolver() override { return &resolver; }

    std::string name;
    ZOxTargetStateResolver resolver;
    std::function<void()> onActivate;
};
