#include "ZOSrv/App.h"

#include "JAx/ScopedFlag.h"
#include "JAx/String.h"
#include "Jo/Camera.h"
#include "KU/Document.h"
#include "KU/LostSelections.h"
#include "KU/SelectionSet.h"
#include "QE/DocManager.h"
#include "ZOSrv/AfterStep.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/PartAssemblyFileOptions.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/OpenEditor.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/Assembly.h"
#include "tqu/FileTypes.h"
#include "tqu/TraceUtil.h"
#include "tqu/TxnMgr.h"
#include "tqu/Unrecorded.h"

#include <algorithm>
#include <malloc.h>
#include <optional>
#include <stdexcept>

namespace {
KAxApp* s_app = nullptr;

const std::wstring& GetTraceName(const ZOxSceneDoc& document)
{
    return document.GetPathName().empty() ? document.GetTitle() : document.GetPathName();
}
} // namespace

KAxApp::KAxApp()
{
    s_app = this;
}

KAxApp::~KAxApp()
{
    if (s_app == this)
        s_app = nullptr;
}

KAxApp* KAxApp::Get()
{
    return s_app;
}

IMPLEMENT_DYNAMIC(ZOxApp, CWinApp)

ZOxApp::ZOxApp(std::wstring_view name) : CWinApp(name) {}

ZOxApp::~ZOxApp()
{
    while (!m_documents.empty())
        ZOxApp::CloseDocument(m_documents.back().get());
    m_unseen.clear();
    TQuNotifier::EraseSubject(this);
}

void ZOxApp::SetDocumentFactory(int type, DocumentFactory factory)
{
    m_factories[type] = std::move(factory);
}

ZOxSceneDoc* ZOxApp::AddDocument(int type, const std::wstring& file)
{
    m_documentNumber += file.empty(); // files have names of their own
    const std::wstring title = L"Document" + std::to_wstring(m_documentNumber);
    const YAZxTracedOperation traced(file.empty() ? L"New Document" : L"Open Document", file.empty() ? title : file);
    const auto factory = m_factories.find(type);
    auto made =
        factory == m_factories.end() ? std::make_unique<ZOxSceneDoc>(type, title) : factory->second(title, file);
    if (factory == m_factories.end() && !file.empty())
        if (const JAxResult result = made->Open(file); result.IsError())
            throw std::runtime_error(JAx::MakeNarrowString(result.GetString()));
    ZOxSceneDoc* document = m_unseen.emplace_back(std::move(made)).get();
    if (const QExDocManager* browser = QExDocManager::Of(document->GetTQuDb()))
        browser->GetRoot()->SetLabel(document->GetTitle());
    const auto* options = dynamic_cast<const ZOxPartAssemblyFileOptions*>(m_fileOptions.get());
    document->SetLWResolvedState(!file.empty() && type == QOxDocument::AssemblyDocument && options &&
                                 options->GetOpenInLWGMode());
    KAxUtil::GetDocManager()->ResolveComponents(*document); // which may refer to this one
    return document;
}

ZOxSceneDoc* ZOxApp::NewDocument(int type, const std::wstring& file)
{
    TQuTxnMgr::TakeBackPreviews(); // it takes from others only what was confirmed
    ZOxSceneDoc* document = AddDocument(type, file);
    if (!file.empty()) {
        KAxUtil::GetTranscriptMgr()->NoteOpening(*document);
        document = OnOpened(document);
    }
    BringToUser(document);
    return document;
}

ZOxSceneDoc* ZOxApp::NewDocumentFromTemplate(const std::wstring& file)
{
    ZOxSceneDoc* document = AddDocument(JAxPath(file).GetFileType(), file);
    document->ForgetFile(L"Document" + std::to_wstring(++m_documentNumber));
    KAxUtil::GetTranscriptMgr()->NoteTemplate(*document, file);
    BringToUser(document);
    return document;
}

ZOxSceneDoc* ZOxApp::NewHiddenDocument(int type)
{
    const int number = m_documentNumber; // the user counts only those that he makes
    ZOxSceneDoc* document = AddDocument(type, {});
    m_documentNumber = number;
    return document;
}

JAxResult ZOxApp::LoadDocument(const std::wstring& file, ZOxSceneDoc*& document)
{
    const TQuUnrecorded opening; // it stays open when a transaction that needs it is aborted
    try {
        document = AddDocument(GetDocumentType(file), file);
    } catch (const std::runtime_error& error) {
        document = nullptr;
        return JAxResult(MSG_ZO_FILE_NOT_OPENED, {file, JAx::MakeWideString(error.what())});
    }
    return JAxResult::Ok();
}

JAxResult ZOxApp::LoadCopy(const std::wstring& file, ZOxSceneDoc*& document)
{
    const int number = m_documentNumber; // the user counts only those that he makes
    JAxResult result = LoadDocument(file, document);
    m_documentNumber = number;
    return result;
}

int ZOxApp::GetDocumentType(const std::wstring& file)
{
    const TQuMetaType* type = TQu::FindTypeInFile(JAx::MakeNarrowString(file), KYxComponent::_GetMeta());
    return KYxAssembly::_GetMeta()->IsMetaBaseOf(type) ? QOxDocument::AssemblyDocument
           : type                                      ? QOxDocument::PartDocument
                                                       : QOxDocument::DrawingDocument;
}

void ZOxApp::CloseDocument(ZOxSceneDoc* document)
{
    const auto found = std::ranges::find(m_documents, document, &std::unique_ptr<ZOxSceneDoc>::get);
    if (found == m_documents.end()) { // the user doesn't see it
        CloseUnreferencedDocuments();
        return;
    }
    if (document == m_activeDocument)
        ZOxOpenEditor::Drop();
    const YAZxTracedOperation traced(L"Close Document", GetTraceName(*document));
    ZOxAppEvent isToClose(ZOxAppEvent::DocumentIsToClose, document);
    TQuNotifier::NotifyOf(isToClose, kBeforeChange);
    ZOxAppEvent event(ZOxAppEvent::DocumentCloses, document);
    TQuNotifier::NotifyOf(event, kAfterChange);
    document->UI()->TerminateDynamicContexts();
    document->GetInPlaceEditor()->Disconnect();
    for (POSITION position = document->GetFirstViewPosition(); position; position = document->GetFirstViewPosition())
        document->GetNextView(position)->DestroyWindow();
    document->GetPreviewSelectionSet()->RemoveAll(); // the mouse is over nothing there any more
    m_unseen.push_back(std::move(*found));           // an assembly may show it
    m_documents.erase(found);
    std::erase(m_wereInFront, document);
    if (m_activeDocument == document)
        SetActiveDocument(m_wereInFront.empty() ? nullptr : m_wereInFront.back());
    CloseUnreferencedDocuments();
}

void ZOxApp::CloseUnreferencedDocuments()
{
    // With an assembly goes what only it has needed.
    const auto find = [this] {
        return std::ranges::find_if(m_unseen, [this](const auto& each) {
            const ZOxDocManager& documents = *KAxUtil::GetDocManager();
            return !documents.IsKeptOpen(*each) && (m_documents.empty() || !documents.IsLeftOver(*each));
        });
    };
    const size_t before = m_unseen.size();
    const auto closeUnneeded = [&] {
        for (auto unneeded = find(); unneeded != m_unseen.end(); unneeded = find())
            Destroy(unneeded->get());
    };
    closeUnneeded();
    // Two may take something from each other, or undo could bring back one in the other: then they keep each other
    // open.
    if (!m_isReopening && !TQuTxnMgr::GetCurrentTxn())
        for (std::vector<ZOxSceneDoc*> forgotten = KAxUtil::GetDocManager()->GetForgotten(); !forgotten.empty();
             forgotten = KAxUtil::GetDocManager()->GetForgotten())
            Destroy(forgotten.front());
    if (m_unseen.size() < before)
        malloc_trim(0); // the process would keep what they had
}

void ZOxApp::CloseUnusedCopies()
{
    const auto isUnused = [](const auto& each) {
        return each->GetShownState() && !KAxUtil::GetDocManager()->IsKeptOpen(*each);
    };
    for (auto unused = std::ranges::find_if(m_unseen, isUnused); unused != m_unseen.end();
         unused = std::ranges::find_if(m_unseen, isUnused))
        Destroy(unused->get());
}

void ZOxApp::Destroy(const ZOxSceneDoc* unseen)
{
    const auto find = [&] { return std::ranges::find(m_unseen, unseen, &std::unique_ptr<ZOxSceneDoc>::get); };
    if (ZOxSceneDoc* editing = FindDocument(
            [&](const ZOxSceneDoc& each) { return each.GetInPlaceEditor()->GetServerDocument() == unseen; }))
        editing->GetInPlaceEditor()->Disconnect(); // which may close others
    const auto found = find();
    if (found == m_unseen.end())
        return;
    const YAZxTracedOperation traced(L"Unload Document", GetTraceName(*unseen));
    std::unique_ptr<ZOxSceneDoc> closed = std::move(*found);
    m_unseen.erase(found);
    std::erase(m_wereInFront, unseen);
    const std::wstring droppedChangesOf = closed->HasUnsavedSteps() ? closed->GetPathName() : std::wstring();
    const bool hadCopies = std::ranges::any_of(m_unseen, [&](const auto& each) {
        return each->GetShownState() && each->GetShownState()->original == closed->GetSerial();
    });
    closed.reset();
    if (hadCopies)
        CloseUnusedCopies();
    KAxUtil::GetDocManager()->ShowInLightweightAssemblies(droppedChangesOf);
}

namespace {
JOxWorldCamera* CameraOf(const ZOxSceneDoc* document)
{
    ZOxView* view = ZOxUtil::GetDefaultSceneViewOf(document);
    return view ? view->GetCamera() : nullptr;
}
} // namespace

void ZOxApp::ReopenDocuments(const std::vector<ZOxSceneDoc*>& documents)
{
    const JAxScopedFlag reopening(m_isReopening);
    ZOxDocManager& manager = *KAxUtil::GetDocManager();
    std::vector<std::shared_ptr<const void>> keepers; // of what only these documents show
    for (const ZOxSceneDoc* each : GetAllDocuments())
        if (!each->GetShownState()) // a copy in a model state goes with its original, and is made anew
            keepers.push_back(manager.KeepOpen(*each));
    const std::wstring active = m_activeDocument ? m_activeDocument->GetPathName() : std::wstring();
    const uint64_t activeSerial = m_activeDocument ? m_activeDocument->GetSerial() : 0;
    std::map<uint64_t, std::wstring> files;
    for (const ZOxSceneDoc* each : documents)
        files[each->GetSerial()] = each->GetPathName();
    std::vector<std::pair<std::wstring, std::optional<JOxWorldCamera>>> shown;
    for (ZOxSceneDoc* each : documents)
        if (each->GetFirstViewPosition()) {
            const JOxWorldCamera* camera = CameraOf(each);
            shown.emplace_back(each->GetPathName(), camera ? std::optional(*camera) : std::nullopt);
            ZOxApp::CloseDocument(each); // what it shows keeps its changes
        }
    for (const ZOxSceneDoc* each : documents)
        Destroy(each);
    for (const auto& [serial, path] : files)
        manager.NoteReadAnew(serial, path);
    manager.ResolveLostComponents();
    for (const auto& [path, camera] : shown)
        if (JOxWorldCamera* now = CameraOf(OpenDocumentFile(path)); now && camera)
            *now = *camera;
    if (ZOxSceneDoc* before = SerialNumber::IsAlive(activeSerial) ? FindDocument([&](const ZOxSceneDoc& each) {
            return each.GetSerial() == activeSerial;
        })
                                                                  : manager.FindDocument(active))
        Show(before);
    else // its file is gone
        Show(m_activeDocument);
    keepers.clear();
    CloseUnreferencedDocuments();
    NoteLostSelections(); // others may have picked something of them
    ZOxAfterStep::Schedule();
}

void ZOxApp::BringToUser(ZOxSceneDoc* document)
{
    if (const auto found = std::ranges::find(m_unseen, document, &std::unique_ptr<ZOxSceneDoc>::get);
        found != m_unseen.end()) {
        m_documents.push_back(std::move(*found));
        m_unseen.erase(found);
    }
    SetActiveDocument(document);
    OnNewDocument(document);
}

std::vector<ZOxSceneDoc*> ZOxApp::GetAllDocuments() const
{
    std::vector<ZOxSceneDoc*> all;
    for (const auto* documents : {&m_documents, &m_unseen})
        for (const auto& document : *documents)
            all.push_back(document.get());
    return all;
}

void ZOxApp::SetActiveDocument(ZOxSceneDoc* document)
{
    if (m_activeDocument == document)
        return;
    const YAZxTracedOperation traced(L"Activate Document", document ? GetTraceName(*document) : std::wstring());
    ZOxAppEvent event(ZOxAppEvent::DocumentActivated, document);
    TQuNotifier::NotifyOf(event, kBeforeChange);
    m_activeDocument = document;
    if (document) {
        std::erase(m_wereInFront, document);
        m_wereInFront.push_back(document);
    }
    TQuNotifier::NotifyOf(event, kAfterChange);
    ZOxAfterStep::Schedule(); // its previews may have been taken back
}

void ZOxApp::Show(ZOxSceneDoc* document)
{
    if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
        frame->SetActiveView(ZOxUtil::GetDefaultSceneViewOf(document));
}

void ZOxApp::SetCurrentFileOptions(std::unique_ptr<ZOxFileOptions> options)
{
    m_fileOptions = std::move(options);
}

void ZOxApp::LockDownCommands(ZOxSceneDoc* document)
{
    document->UI()->LockDown(true);
}

void ZOxApp::UnLockDownCommands(ZOxSceneDoc* document)
{
    document->UI()->LockDown(false);
}
