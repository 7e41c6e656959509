// Tells that something about the whole application changes. The subject is KAxApp::Get().
#pragma once

#include "ZOSrv/App.h"
#include "tqu/Notifier.h"

class ZOxAppEvent : public TQuEvent
{
public:
    enum ECode : uint32_t
    {
        DocumentIsToClose = 1540, // before anything of it is gone
        DocumentCloses = 1541,
        DocumentSaved = 1542,     // also before
        DocumentActivated = 1546, // also before, while the old one is still active
        DisplayChanged = 1555,    // how a view shows the model
        DrawingWaits = 1565,      // a new one, for the model that it is to show
        OtherComponent = 1581,    // the document is another one of its file's now
        InPlaceEditBegan = 1585,  // another document is edited in the views of the active one; also before
        InPlaceEditEnded = 1586,  // also before
    };

    explicit ZOxAppEvent(uint32_t code, ZOxSceneDoc* document = nullptr)
        : TQuEvent(KAxApp::Get(), code), m_document(document)
    {
    }

    ZOxSceneDoc* GetDocument() const { return m_document; } // null: it is about no document

private:
    ZOxSceneDoc* m_document;
};
