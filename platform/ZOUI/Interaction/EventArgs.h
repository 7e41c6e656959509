// What the inputs of an interactor tell each other, their views and the interactor.
//
// An event has a number, its subject and whatever its class adds. Events that can be made again from their record go
// into the journal of what the user did.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

class KUxXmlElement;
class WAxInput;
class WAxIEventScripting;

class WAxEventArgs
{
public:
    enum EEvent : uint32_t
    {
        NoEvent = 0,
        Changed = 2, // another value: selections, a choice, a switch, a text
        Activated = 3,
        Deactivated = 4,

        DragStarted = 5,
        Dragged = 6, // a step of a drag, or a value that was typed
        DragEnded = 7,
        PositionChanged = 8,
        InteractiveDragStarted = 9, // the modifier is about to move with the mouse
        InteractiveDragEnded = 10,
        ActiveDimensionChanged = 12,
        DraggedUnchanged = 13,  // a value was typed, and it is the old one
        RestrictedDragged = 14, // the step leaves the limits, and the modifier stays where it is
        RestrictedDragEnded = 15,

        DisabledChanged = 16,
        DialogRequest = 17, // a control wants to be brought up to date
        NothingPicked = 18,
        Accepted = 19, // a pick has changed the selections
        Hovered = 20,  // a value that could be chosen
        DoubleClicked = 21,
        TriadHovered = 22,
        AddAreaSelectFilters = 24,
        QuasiActivated = 25,
        QuasiDeactivated = 26,
        DimensionTextChanged = 30,

        RowInserted = 38,
        RowDeleted = 39,
        ActiveRowChanged = 40,
        CellEditing = 41,
        CellValueChanged = 42,
        CellValueStateChanged = 43,
        CellInputEvent = 44, // of the input that a cell stands for
        CellButtonClicked = 45,
        CellClicked = 46,

        // Questions that a view or the interactor may answer with a refusal.
        PreChange = 101,    // asked by inputs of other modules only
        PreHighlight = 102, // of a candidate under the cursor, which a click would select
        PreDragStart = 103,
        PreDragEnd = 104,
        PreClick = 105,
        PreRestrictedDrag = 106,
        HighlightRowChanged = 107,
    };

    enum EFlag : uint32_t
    {
        RecordsSteps = 4,   // the journal also wants what happens between the start and the end of a drag
        UpdatesPreview = 8, // once the event has been heard by all
    };

    WAxEventArgs(EEvent event, WAxInput* subject, bool updatesPreview = true)
        : m_event(event), m_subject(subject), m_flags(updatesPreview ? uint32_t(UpdatesPreview) : 0)
    {
    }
    WAxEventArgs(const WAxEventArgs&) = default;
    WAxEventArgs& operator=(const WAxEventArgs&) = default;
    virtual ~WAxEventArgs() = default;

    EEvent Event() const { return m_event; }
    WAxInput* Subject() const { return m_subject; }

    bool IsFlagOn(EFlag flag) const { return m_flags & flag; }
    void SetFlag(EFlag flag, bool on) { m_flags = on ? m_flags | flag : m_flags & ~uint32_t(flag); }
    void MarkAsPrivate() { m_isPrivate = true; } // between the input and its views: never recorded
    bool IsPrivate() const { return m_isPrivate; }

    virtual std::wstring Description() const;                          // for developers
    virtual WAxIEventScripting* ScriptingSupport() { return nullptr; } // null: it can't be recorded

private:
    EEvent m_event;
    WAxInput* m_subject;
    uint32_t m_flags;
    bool m_isPrivate = false;
};

// A question before something happens. The first refusal counts.
class WAxPreEventArgs : public WAxEventArgs
{
public:
    WAxPreEventArgs(EEvent event, WAxInput* subject) : WAxEventArgs(event, subject, false) {}

    void Reject() { m_isRejected = true; }
    bool Rejected() const { return m_isRejected; }

private:
    bool m_isRejected = false;
};

// An event that writes itself into the journal, and happens again from there.
class WAxIEventScripting
{
public:
    virtual ~WAxIEventScripting() = default;

    virtual std::string TypeName() const = 0; // that of its element
    virtual bool Record(KUxXmlElement& element, std::wstring* error) = 0;
    virtual bool Initialize(const KUxXmlElement& element, std::wstring* error) = 0; // and makes it happen
};

// Makes events of one class for an input. The factory exists as long as the module that brings the class.
class WAxEventArgsFactory
{
public:
    // `recordedAs`: the name in the journal, when the events have another one there.
    explicit WAxEventArgsFactory(std::string key, std::string recordedAs = {});
    WAxEventArgsFactory(const WAxEventArgsFactory&) = delete;
    WAxEventArgsFactory& operator=(const WAxEventArgsFactory&) = delete;
    virtual ~WAxEventArgsFactory();

    // Null when the class isn't for such an input.
    virtual std::unique_ptr<WAxEventArgs> Make(WAxInput* input) const = 0;

    static const WAxEventArgsFactory* Find(const std::string& name); // by either name; null when there is none

private:
    std::string m_key, m_recordedAs;
};

// --- Events of the framework's own inputs ----------------------------------------------------------------------------

class WAxDeactivatedEventArgs : public WAxEventArgs
{
public:
    WAxDeactivatedEventArgs(WAxInput* subject, WAxInput* activating)
        : WAxEventArgs(Deactivated, subject, false), m_activating(activating)
    {
    }

    WAxInput* ActivatingInput() const { return m_activating; } // that takes over; null: none does

private:
    WAxInput* m_activating;
};

// A control of a dialog wants to show the input as it is now.
class WAxDialogRequestEventArgs : public WAxEventArgs
{
public:
    explicit WAxDialogRequestEventArgs(WAxInput* subject, bool includeEnabling = true, bool commitImmediately = false)
        : WAxEventArgs(DialogRequest, subject, false), m_includesEnabling(includeEnabling),
          m_commitsImmediately(commitImmediately)
    {
    }

    bool IncludeEnabling() const { return m_includesEnabling; }

    // --- For other modules
    bool GetCommitEditImmediately() const { return m_commitsImmediately; } // instead of after a pause in typing

private:
    bool m_includesEnabling, m_commitsImmediately;
};
