/*
 * Switches a document's views to editing another document inside it, and back, with observers told
 * before and after the change.
 */
#include "ZOSrv/InPlaceEditor.h"

#include "ZOSrv/App.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

void ZOxInPlaceEditor::Connect(ZOxSceneDoc* server, VOxScenePath path)
{
    if (ZOxApp* app = server ? ZOxApp::Get() : nullptr)
        app->OnEditInPlace(server);
    ZOxAppEvent event(server ? ZOxAppEvent::InPlaceEditBegan : ZOxAppEvent::InPlaceEditEnded, m_container);
    TQuNotifier::NotifyOf(event, kBeforeChange);
    m_container->UI()->TerminateDynamicContexts(); // they edit what was edited before
    m_server = server;
    m_path = std::move(path);
    TQuNotifier::NotifyOf(event, kAfterChange);
}

void ZOxInPlaceEditor::Disconnect()
{
    // Without a connection nothing is sent, so a second call doesn't announce the end again.
    if (m_server)
        Connect(nullptr, {});
}
