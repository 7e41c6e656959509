// Tells that something about the whole application changes. The subject is KAxApp::Get().
#pragma once

#include "ZOSrv/App.h"
#include "tqu/Notifier.h"

class ZOxAppEvent : public TQuEvent
{
public:
    enum ECode : uint32_t
    {
        DocumentCloses = 1541,
        DocumentActivated = 1546,
        DisplayChanged = 1555,   // how a view shows the model
        DrawingWaits = 1565,     // a new one, for the model that it is to show
        InPlaceEditBegan = 1585, // another document is edited in the views of the active one
        InPlaceEditEnded = 1586,
    };

    explicit ZOxAppEvent(uint32_t code, ZOxSceneDoc* document = nullptr)
        : TQuEvent(KAxApp::Get(), code), m_document(document)
    {
    }

    ZOxSceneDoc* GetDocument() const { return m_document; } // null: it is about no document

private:
    ZOxSceneDoc* m_document;
};
