/*
 * Watches copied nodes, the clipboard and undo or redo, and ends the watch once the copy is
 * outdated. EndWatch does all the clean-up, and nothing when no watch runs.
 */
#include "Command/Sketch/Clipboard/ClipboardChangeObserver.h"

#include "Command/Sketch/Clipboard/SketchClipboard.h"
#include "WyKernel/ObjectEvent.h"

ClipboardChangeObserver& GetClipboardChangeObserver()
{
    static ClipboardChangeObserver observer;
    return observer;
}

void ClipboardChangeObserver::BeginWatch(const std::vector<TQuRef<KYxNode>>& nodes, int ownChanges)
{
    // A running watch may empty the clipboard here, so new data must be written after this call.
    EndWatch(true);
    m_nodes = nodes;
    m_countdown = ownChanges;
    for (const TQuRef<KYxNode>& node : m_nodes)
        TQuNotifier::NotifyOnEventTo(node, *this, TQuEventMask(KYX_OBJECT_CHANGED) & kAfterChange);
    StartObserving();
    m_isStopped = false;
}

void ClipboardChangeObserver::EndWatch(bool emptiesClipboard)
{
    if (m_isStopped)
        return;
    // Marked and unsubscribed before EmptyClipboard, which is itself a change of the clipboard.
    m_isStopped = true;
    StopObserving();
    if (emptiesClipboard && IsClipboardFormatAvailable(GetCopiedNodesFormat()) && OpenClipboard(nullptr)) {
        EmptyClipboard();
        CloseClipboard();
    }
    for (const TQuRef<KYxNode>& node : m_nodes)
        if (node)
            TQuNotifier::EraseObserverOf(node, *this);
    m_nodes.clear();
}

bool ClipboardChangeObserver::OnClipboardChanged()
{
    // With ownChanges 2 the count goes to 1, then 0; the third change makes it -1 and ends the
    // watch, leaving the new content alone.
    if (--m_countdown < 0)
        EndWatch(false);
    return false;
}

bool ClipboardChangeObserver::OnEvent(TQuEvent& event)
{
    if (event.GetCode() == KYX_OBJECT_DELETED || event.GetCode() == KYX_OBJECT_CHANGED)
        EndWatch(true);
    return false;
}

JAxResult ClipboardChangeObserver::OnPreUndo(const TQuTxn&)
{
    EndWatch(true);
    return {};
}

JAxResult ClipboardChangeObserver::OnPreRedo(const TQuTxn&)
{
    EndWatch(true);
    return {};
}
