// What picking steps tell the application's observers, who may change or take over what happens.
#pragma once

#include "KU/SelectionSet.h"
#include "MFC/Rect.h"
#include "tqu/Notifier.h"

class XSelectorTargetEvent : public TQuEvent
{
public:
    enum SelectorEventType : uint32_t
    {
        DoubleClick = 0x3002231,
        SelectOther =
            0x3002234, // a new first candidate; the sender is the selector state of the pick, not the application
        Candidate = 0x3002235, // something lies under the cursor
        ClickOnNothing = 0x3002236,
        Accepted = 0x3002237,
        Left = 0x3002238, // a selection left the accepted ones, or without a selection: all of them
        Delete = 0x300223D,
    };

    XSelectorTargetEvent(TQuSubject sender, SelectorEventType type) : TQuEvent(sender, type) {}

    // Tells the observers; afterwards the members hold what they answered.
    void Notify() { TQuNotifier::NotifyOf(*this, kBeforeChange); }

    CPoint position;
    SmartPtr<ZOxSelection> selection; // an observer may put another one in its place
    SmartPtr<ZOxSelectionSet> selections = MakeCounted<ZOxSelectionSet>(); // and add further ones here
    bool isHandled = false;                                                // an observer took care of it
    bool appliesDefault = true; // cleared: the sender leaves out what it would do by itself
};
