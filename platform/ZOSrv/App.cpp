#include "ZOSrv/App.h"

#include "ZOSrv/AppEvent.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ZOUI/SceneDocUI.h"
#include "ZOUI/View.h"

#include <algorithm>

namespace {
KAxApp* theApp = nullptr;
}

KAxApp::KAxApp()
{
    theApp = this;
}

KAxApp::~KAxApp()
{
    if (theApp == this)
        theApp = nullptr;
}

KAxApp* KAxApp::Get()
{
    return theApp;
}

IMPLEMENT_DYNAMIC(ZOxApp, CWinApp)

ZOxApp::ZOxApp(std::wstring_view name) : CWinApp(name) {}

ZOxApp::~ZOxApp()
{
    while (!m_documents.empty())
        ZOxApp::CloseDocument(m_documents.back().get());
    TQuNotifier::EraseSubject(this);
}

void ZOxApp::SetDocumentFactory(int type, DocumentFactory factory)
{
    m_factories[type] = std::move(factory);
}

ZOxSceneDoc* ZOxApp::NewDocument(int type)
{
    const std::wstring title = L"Document" + std::to_wstring(++m_documentNumber);
    const auto factory = m_factories.find(type);
    m_documents.push_back(factory == m_factories.end() ? std::make_unique<ZOxSceneDoc>(type, title)
                                                       : factory->second(title));
    SetActiveDocument(m_documents.back().get());
    OnNewDocument(m_activeDocument);
    return m_activeDocument;
}

void ZOxApp::CloseDocument(ZOxSceneDoc* document)
{
    for (const auto& each : m_documents) // it may be edited inside another one
        if (each->GetInPlaceEditor()->GetServerDocument() == document)
            each->GetInPlaceEditor()->Disconnect();
    const auto found = std::ranges::find(m_documents, document, &std::unique_ptr<ZOxSceneDoc>::get);
    if (found == m_documents.end())
        return;
    ZOxAppEvent event(ZOxAppEvent::DocumentCloses, document);
    TQuNotifier::NotifyOf(event, kAfterChange);
    document->UI()->TerminateDynamicContexts();
    for (POSITION position = document->GetFirstViewPosition(); position; position = document->GetFirstViewPosition())
        document->GetNextView(position)->DestroyWindow();
    const std::unique_ptr<ZOxSceneDoc> closed = std::move(*found);
    m_documents.erase(found);
    if (m_activeDocument == document)
        SetActiveDocument(m_documents.empty() ? nullptr : m_documents.back().get());
}

void ZOxApp::SetActiveDocument(ZOxSceneDoc* document)
{
    if (std::exchange(m_activeDocument, document) == document)
        return;
    ZOxAppEvent event(ZOxAppEvent::DocumentActivated, document);
    TQuNotifier::NotifyOf(event, kAfterChange);
}

void ZOxApp::SetCurrentFileOptions(std::unique_ptr<ZOxFileOptions> options)
{
    m_fileOptions = std::move(options);
}

bool ZOxApp::IsReplayingTranscript() const
{
    return KAxUtil::GetTranscriptMgr()->IsReplaying();
}

void ZOxApp::LockDownCommands(ZOxSceneDoc* document)
{
    document->UI()->LockDown(true);
}

void ZOxApp::UnLockDownCommands(ZOxSceneDoc* document)
{
    document->UI()->LockDown(false);
}
