// Tells that an assembly becomes lightweight: once of its document and once of the assembly itself. Before it happens
// an observer can forbid it by cancelling the event.
#pragma once

#include "tqu/Notifier.h"

class ZOxSceneDoc;

class ZOxLWGDocEvent : public TQuEvent
{
public:
    static constexpr uint32_t AssmDocEventsType = 1025;

    ZOxLWGDocEvent(TQuSubject subject, ZOxSceneDoc* document)
        : TQuEvent(subject, AssmDocEventsType), m_document(document)
    {
    }

    // After a switch another one than before, and null when its file couldn't be opened again.
    ZOxSceneDoc* GetDocument() const { return m_document; }
    void SetDocument(ZOxSceneDoc* document) { m_document = document; }
    bool HasFailed() const { return m_hasFailed; } // told afterwards: the document isn't lightweight
    void SetFailed() { m_hasFailed = true; }

private:
    ZOxSceneDoc* m_document;
    bool m_hasFailed = false;
};
