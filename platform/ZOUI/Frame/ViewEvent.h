// Tells that something about a view has changed.
#pragma once

#include "tqu/Notifier.h"

class ZOxSceneDoc;
class ZOxView;

class ZOxViewEvent : public TQuEvent
{
public:
    enum ECode : uint32_t
    {
        CameraChanged = 3, // without an entry in the transcript
    };

    ZOxViewEvent(ECode code, ZOxView* view, ZOxSceneDoc* document)
        : TQuEvent(GetSubject(), code), m_view(view), m_document(document)
    {
    }

    static TQuSubject GetSubject(); // the same for all views

    ZOxView* GetView() const { return m_view; }
    ZOxSceneDoc* GetDocument() const { return m_document; }

private:
    ZOxView* m_view;
    ZOxSceneDoc* m_document;
};
