/*
 * Keeps an open document in step with its file, its changes, its views and the items that other
 * programs have put into it. SaveAlone and Open both end in SetPath and DocumentFile::Note, so
 * that the saved step and the mark of the file describe the same state. A change runs through
 * ProcessChangeRequest: the request and its followers work in one transaction, which is committed
 * and recorded before the views are told. Undo and redo take ProcessNoTxnRequest instead, which
 * starts no transaction itself. Where a command may close the document, its serial number is kept
 * to find out whether it is still there.
 */
#include "ZOSrv/SceneDoc.h"

#include "KU/Document.h"
#include "KU/HatchPatternManager.h"
#include "KU/LostSelections.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "QE/DocManager.h"
#include "Windows/System/FileLock.h"
#include "Windows/System/Path.h"
#include "ZOSrv/AfterStep.h"
#include "ZOSrv/App.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Hospital.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Linked/LinkManager.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Linked/RefdFile.h"
#include "ZOSrv/Previewer.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDocDump.h"
#include "ZOSrv/SceneDocExBuilder.h"
#include "ZOSrv/StepFollower.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/TxnStages.h"
#include "ZOSrv/TxnWrapper.h"
#include "ZOSrv/UndoRequest.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/CommandEvents.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/UnsavedWork.h"
#include "ZOUI/Frame/View.h"
#include "ky/Component/Component.h"
#include "tqu/FileInterface.h"
#include "tqu/TraceUtil.h"

#include <fstream>

namespace {
// Tells the document's representations of its file.
class DocumentFile : public QOxFile, public TQuInterface
{
public:
    explicit DocumentFile(ZOxSceneDoc* document)
        : TQuInterface(document->GetTQuDb(), JAxGuidForQOxFile), m_document(document)
    {
    }

    ZOxSceneDoc* GetSceneDoc() const override { return m_document; }
    std::wstring GetPath() const override { return m_document->GetPathName(); }
    std::vector<YAZxReference> GetReferences() const override
    {
        return KAxUtil::GetDocManager()->GetReferences(*m_document);
    }
    // Compares with the time at the last Note. A file that has vanished has the lowest time and so
    // isn't newer.
    bool IsNewer() const override { return m_time < GetTime(); }

    // What an application that writes the file changes in any case: the last line has a checksum.
    struct Mark
    {
        // Two files of the same size with the same last bytes count as the same content, without
        // reading the rest.
        std::uintmax_t size = 0;
        std::string end{};

        bool operator==(const Mark&) const = default;
    };
    // Also gives nothing when the file can't be opened, so callers can't tell that from a missing
    // one.
    static std::optional<Mark> GetMark(const std::wstring& path) // nothing of a file that isn't there
    {
        constexpr std::uintmax_t kLongestEnd = 64;
        std::error_code error;
        Mark mark{.size = std::filesystem::file_size(ToPath(path), error)};
        std::ifstream file(ToPath(path), std::ios::binary);
        if (error || !file)
            return {};
        mark.end.resize(std::min(mark.size, kLongestEnd));
        // Of 1000 bytes the last 64 are read, from 936 on; of 20 bytes all, from 0 on.
        file.seekg(std::streamoff(mark.size - mark.end.size()));
        file.read(mark.end.data(), std::streamsize(mark.end.size()));
        return mark;
    }
    // The caller brings the mark, because he knows the moment at which it fitted the document:
    // before reading, or right after writing under the lock. What was seen earlier no longer
    // counts.
    void Note(std::optional<Mark> mark)
    {
        m_time = GetTime();
        m_mark = std::move(mark);
        m_seen.reset();
    }
    // Besides answering, this remembers what the file holds now, which WasJustWritten needs. A
    // missing file is remembered as an empty mark and isn't other content. Without a noted mark
    // whatever is there is other content.
    bool HasOtherContent()
    {
        const std::optional<Mark> now = GetMark(m_document->GetPathName());
        m_seen = now.value_or(Mark());
        return now && now != m_mark;
    }
    // Since somebody looked the last time, who then asked the user.
    bool WasJustWritten() const
    {
        // Say the document noted A and HasOtherContent saw B. While B is there this is false, as
        // the user could decide about it; with C it is true. It is also false for A, and as long
        // as HasOtherContent wasn't called since the last Note.
        const std::optional<Mark> now = GetMark(m_document->GetPathName());
        return now && m_seen && now != m_seen && now != m_mark;
    }

private:
    using Time = std::filesystem::file_time_type;

    Time GetTime() const // the beginning of all time for a file that isn't there
    {
        std::error_code error;
        const Time time = std::filesystem::last_write_time(ToPath(m_document->GetPathName()), error);
        return error ? Time::min() : time;
    }

    ZOxSceneDoc* m_document;
    Time m_time = Time::min();
    std::optional<Mark> m_mark, m_seen;
};
} // namespace

// Tells other modules what kind of document a database belongs to.
class ZOxDocumentInterface : public QOxDocument, public TQuInterface
{
public:
    explicit ZOxDocumentInterface(ZOxSceneDoc* document)
        : TQuInterface(document->GetTQuDb(), JAxGuidForQOxDocument), m_document(document)
    {
    }

    EType GetDocumentType() const override { return EType(m_document->GetDocumentType()); }
    DocumentFile& GetFile() { return m_file; }
    ZOxDocumentChanges& GetChanges() { return m_changes; }
    ZOxHospital& GetHospital() { return m_hospital.GetHospitalAdministrator()->GetHospital(); }

private:
    // Members are initialized in this order, and those below are made from m_document, so it must
    // stay first.
    ZOxSceneDoc* m_document;
    DocumentFile m_file{m_document};
    std::vector<std::unique_ptr<TQuInterfaceBase>> m_parts = ZOxDocumentPart::MakeAll(*m_document);
    ZOxDocumentHospital m_hospital{m_document};
    ZOxDocumentChanges m_changes{m_document};
};

// The saved step begins as kNoTxn, which is also what GetLastStep gives while nothing was done. So
// a new document has no step to save until the first one is committed.
ZOxSceneDoc::ZOxSceneDoc(int type, std::wstring title)
    : m_type(type), m_title(std::move(title)), m_savedStep(kNoTxn),
      m_rep(m_repDocument.AddRep(JAxUtil::LoadJAxMessage(MSG_ZO_PRIMARY), YAZxRep::Primary)),
      m_hatchPatterns(std::make_unique<KUxHatchPatternManager>(m_database)),
      m_linkManager(std::make_unique<ZOxLinkManager>(this)),
      m_sceneRoot(TQuNew<VOxSceneRoot>(m_database.TransientSegment(),
                                       [this] {
                                           // Goes through the views at the time of the call, so
                                           // those added after construction are reached too.
                                           for (ZOxView* view : m_views)
                                               view->InvalidateView(ZOX_UPDATE_SCENE, false);
                                       })),
      m_interface(std::make_unique<ZOxDocumentInterface>(this)),
      m_selectionSetMgr(std::make_unique<ZOxSelectionSetMgr>(
          [this] { KAxDocUtil::GetEditingDocument(this)->UpdateViews(ZOX_UPDATE_SELECTION); })),
      m_inPlaceEditor(std::make_unique<ZOxInPlaceEditor>(this)), m_editContext(std::make_unique<ZOxEditContext>(this)),
      m_dump(std::make_shared<ZOxSceneDocDump>(this))
{
    // When several templates have this type, the subtype of the last one stays.
    for (const ZOxDocTemplate& each : ZOxDocTemplate::GetAll())
        if (each.type == type)
            m_subType = ZOxDocSubType(each.subType);
    if (ZOxQOxSceneDocExBuilder* builder = ZOxQOxSceneDocExBuilder::Get())
        builder->CreateSceneDocExtension(this);
    // The builder may have set a user interface of its own through UI(). The plain one is made
    // just when it hasn't, so this must come after the builder.
    if (!m_ui)
        m_ui = std::make_unique<ZOxSceneDocUI>(this);
}

ZOxSceneDoc::~ZOxSceneDoc()
{
    // Its commands end, and may still use the document.
    if (ZOxQOxSceneDocExBuilder* builder = ZOxQOxSceneDocExBuilder::Get())
        builder->DestroySceneDocExtension(this);
    // Reset by hand while the other members still exist; left to the order of the members, some
    // could be gone when its commands end.
    m_ui.reset();
    // The dump is shared, so others may hold it longer than the document lives.
    m_dump->DocumentCloses();
}

void ZOxSceneDoc::UI(std::unique_ptr<ZOxSceneDocUI> ui)
{
    // The former user interface, if there was one, is destroyed here.
    m_ui = std::move(ui);
}

void ZOxSceneDoc::SetYAZxRep(YAZxRep* rep)
{
    // Setting the same one again tells nobody. Observers that are told find the new one already in
    // m_rep.
    if (std::exchange(m_rep, rep) == rep)
        return;
    ZOxAppEvent event(ZOxAppEvent::OtherComponent, this);
    TQuNotifier::NotifyOf(event, kAfterChange);
}

// Whoever opens the file takes all from the files of the sources again. One of these that has followed others is as old
// as before they changed, and they may be gone then. A file that isn't the user's to write stays as it is.
static void SaveFollowedSources(const ZOxSceneDoc& document)
{
    // HasFileOfOthers also remembers what the file holds at this moment, so SaveAlone refuses if
    // somebody writes it in between. SaveAlone rather than Save keeps this from starting again
    // with the components and sources of each source.
    for (ZOxSceneDoc* each : KAxUtil::GetDocManager()->GetNeeded(document))
        if (const ZOxDocumentChanges& changes = *ZOxDocumentChanges::Of(each->GetTQuDb());
            !each->GetPathName().empty() && changes.IsSaved() && changes.HasTakenSaved() && !each->HasFileOfOthers())
            each->SaveAlone(each->GetPathName());
}

// Components come first, then sources that have followed others, and the document last. The time
// is the one that the caller saw on the target file; SaveAlone looks at it when the path is
// another than the document's own. An error can also come from a component although the document
// itself was saved.
JAxResult ZOxSceneDoc::Save(const std::wstring& path, std::optional<std::filesystem::file_time_type> time)
{
    const ZOxSceneDoc* open = path == m_path ? this : KAxUtil::GetDocManager()->FindDocument(path);
    if (open && open != this)
        return JAxResult(MSG_ZO_FILE_IS_OPEN, {path});
    JAxResult ofComponents;                            // one that can't be saved keeps nobody from saving the rest
    if (!KAxUtil::GetTranscriptMgr()->IsReplaying()) { // whose lines say it
        // Goes on after a failure and keeps the first error, which is returned if the document
        // itself can be saved.
        for (ZOxSceneDoc* component : GetComponentsToSave())
            if (JAxResult result = component->SaveAlone(component->m_path); result.IsError() && ofComponents.IsOk())
                ofComponents = std::move(result);
        SaveFollowedSources(*this);
    }
    JAxResult result = SaveAlone(path, time);
    // The document's own error goes before that of a component.
    return result.IsOk() ? ofComponents : result;
}

// Writes this document and no other. When it is refused or the writing fails, path, title, saved
// step and mark stay as they were, so the document still counts as unsaved.
JAxResult ZOxSceneDoc::SaveAlone(const std::wstring& path, std::optional<std::filesystem::file_time_type> time)
{
    const YAZxTracedOperation traced(L"Save Document", path);
    ZOxAppEvent event(ZOxAppEvent::DocumentSaved, this);
    TQuNotifier::NotifyOf(event, kBeforeChange);
    TQuTxnMgr::TakeBackPreviews(); // a file holds only what was confirmed
    std::optional<DocumentFile::Mark> mark;
    {
        // Whoever saves the same file at this moment waits, and then sees that it has changed.
        const FileLock lock = FileLock::OfFolder(ToPath(ZOxDocManager::GetWholePath(path)).parent_path());
        std::error_code isNew;
        // The own file is judged by its content, another one by its time, and that just when the
        // caller gave one. If he saw 10:00 and the file now has 10:05, it was replaced after he
        // looked. A file that has vanished since gets the lowest time and is refused likewise.
        if (path == m_path ? m_interface->GetFile().WasJustWritten()
                           : time && std::filesystem::last_write_time(ToPath(path), isNew) != time)
            return JAxResult(MSG_ZO_FILE_JUST_WRITTEN, {FromPath(ToPath(path).stem())});
        m_interface->GetChanges().BeforeSave();
        const JAxResult result = ZOxDocManager::WriteFile(*this, path);
        // Called after a failure too, so that each BeforeSave gets its answer before the error is
        // returned.
        m_interface->GetChanges().AfterSave(result.IsOk());
        if (result.IsError())
            return result;
        // Taken while the lock is held: afterwards the next one to save could have written
        // already, and his content would pass for ours.
        mark = DocumentFile::GetMark(path);
    }
    KAxUtil::GetTranscriptMgr()->NoteSaving(*this, path);
    // Kept because SetPath overwrites it. FollowFile needs the former path, and is called when
    // there was one and the document has moved to another.
    const std::wstring before = m_path;
    SetPath(path);
    m_interface->GetFile().Note(std::move(mark));
    if (!before.empty() && before != path)
        KAxUtil::GetDocManager()->FollowFile(*this, before);
    UpdateAllViews(); // the browser has the document's name
    TQuNotifier::NotifyOf(event, kAfterChange);
    ZOxDocumentPart::TellSaved(*this);
    return {};
}

// Gives the changed components and those that have taken something from them. If A is changed, B
// has followed A and C has nothing to do with it, the result is A and B. Read-only ones are taken
// out first, so a change in them doesn't bring others along either.
std::vector<ZOxSceneDoc*> ZOxSceneDoc::GetComponentsToSave() const
{
    std::vector<ZOxSceneDoc*> components = KAxUtil::GetDocManager()->GetKept(*this);
    std::erase_if(components, [](const ZOxSceneDoc* each) { return each->IsReadOnly(); });
    std::vector<ZOxSceneDoc*> changed = components;
    std::erase_if(changed, [](const ZOxSceneDoc* each) { return !each->HasUnsavedSteps(); });
    // Without a changed component nothing is to be saved, so the search for followers is spared.
    if (changed.empty())
        return {};
    std::erase_if(components, [&](const ZOxSceneDoc* each) { // who has followed these goes along
        return !std::ranges::count(changed, each) &&
               (each->m_path.empty() || !each->m_interface->GetChanges().HasTakenSaved(changed));
    });
    return components;
}

bool ZOxSceneDoc::HasFileOfOthers() const
{
    return !m_path.empty() && m_interface->GetFile().HasOtherContent();
}

JAxResult ZOxSceneDoc::Open(const std::wstring& path)
{
    // Taken before reading. If somebody writes meanwhile, the mark is the older one and
    // HasOtherContent notices the difference; taken afterwards, it would hide that the document
    // shows the older content.
    auto mark = DocumentFile::GetMark(path);
    JAxResult result = ZOxDocManager::ReadFile(*this, path);
    if (result.IsError())
        return result;
    // The file holds just the saved part of each item. The object around it belongs to the
    // document and is made here, before anything asks for items by number.
    m_database.MainSegment().ForEach([&](TQuIDed& object) {
        if (auto* saved = dynamic_cast<ZOxSavedClientItem*>(&object))
            m_cntrItems.push_back(std::make_unique<ZOxOleClientItem>(this, TQuRef<ZOxSavedClientItem>(saved)));
    });
    SetPath(path);
    m_interface->GetFile().Note(std::move(mark));
    m_interface->GetChanges().Opened();
    // Comes after the document has its path, its mark and its opened state, so that updating a
    // link finds them set.
    for (const auto& item : m_cntrItems)
        if (item->IsPictureOutdated())
            item->UpdateLink();
    ZOxDocumentPart::TellOpened(*this);
    return result;
}

JAxHospital* ZOxSceneDoc::GetHospital(const TQuRefBase&) const
{
    // There is one for the whole document, whatever the reference names.
    return &m_interface->GetHospital();
}

// Afterwards the document is like one that was never saved: HasFileOfOthers is false, and
// HasUnsavedSteps no longer compares followed files. The saved step is kept.
void ZOxSceneDoc::ForgetFile(std::wstring title)
{
    m_path.clear();
    m_title = std::move(title);
    if (const QExDocManager* browser = QExDocManager::Of(m_database))
        browser->GetRoot()->SetLabel(m_title);
}

void ZOxSceneDoc::SetShownState(ShownState state)
{
    // Must be set before GetOriginal is called, which without it would give this document itself.
    // The copy then takes the title of the original but has no file, so that it can't be taken for
    // the one that owns the file.
    m_shownState = std::move(state);
    if (const ZOxSceneDoc* original = GetOriginal())
        ForgetFile(original->GetTitle());
}

// A document that isn't a copy is its own original. A copy knows the serial number instead of a
// pointer, so when the original has closed the result is null, which callers must expect.
ZOxSceneDoc* ZOxSceneDoc::GetOriginal() const
{
    if (!m_shownState)
        return const_cast<ZOxSceneDoc*>(this);
    const ZOxApp* app = ZOxApp::Get();
    return app ? app->FindDocument([&](const ZOxSceneDoc& each) { return each.GetSerial() == m_shownState->original; })
               : nullptr;
}

// Declares what the document holds now to be what the file holds, so it may be called just after
// reading or writing has succeeded. The title is the name without folder and extension:
// "parts/box.abc" gives "box".
void ZOxSceneDoc::SetPath(const std::wstring& path)
{
    m_path = path;
    m_title = FromPath(ToPath(path).stem());
    m_savedStep = GetLastStep();
    m_savedFiles = ZOxDocManager::GetFollowedFiles(*this);
    if (const QExDocManager* browser = QExDocManager::Of(m_database))
        browser->GetRoot()->SetLabel(m_title);
}

void ZOxSceneDoc::TakeAsUnchanged()
{
    // Settles just the steps. Differences in followed files or other changes still make
    // HasUnsavedSteps true.
    m_savedStep = GetLastStep();
}

// Gives the newest step that isn't undone. When the document was saved at step 7 and undone to
// step 6, 6 differs from 7 and the document counts as changed, until step 7 is the newest one
// again.
uint32_t ZOxSceneDoc::GetLastStep() const
{
    const std::vector<const TQuTxn*> done = TQuTxnMgr::GetDoneTxns(&m_database);
    return done.empty() ? kNoTxn : done.back()->GetId();
}

bool ZOxSceneDoc::IsModified() const
{
    // Components count too, because Save writes them along with the document.
    return HasUnsavedSteps() || !GetComponentsToSave().empty();
}

bool ZOxSceneDoc::HasUnsavedSteps() const
{
    // Steps and other changes count in any case. What was taken from other documents is compared
    // with a saved state, so it counts just when there is a file.
    return GetLastStep() != m_savedStep || m_interface->GetChanges().HasOtherChanges() ||
           (!m_path.empty() &&
            (ZOxDocManager::GetFollowedFiles(*this) != m_savedFiles || m_interface->GetChanges().HasTakenSaved() ||
             m_interface->GetChanges().HasPlacesToSave()));
}

// --- Changes -------------------------------------------------------------------------------------------------------

// While it exists, the application knows which request it executes.
class ZOxExecutingRequest
{
public:
    explicit ZOxExecutingRequest(ZOxChangeRequest& request) : m_app(KAxApp::Get())
    {
        // Requests can execute others. The outermost one stays the known one until it ends; inner
        // ones neither replace nor clear it. Without an application m_isOutermost stays false, so
        // the destructor doesn't touch m_app.
        if (m_app && !m_app->m_executingRequest) {
            m_app->m_executingRequest = &request;
            m_isOutermost = true;
        }
    }
    ZOxExecutingRequest(const ZOxExecutingRequest&) = delete;
    ZOxExecutingRequest& operator=(const ZOxExecutingRequest&) = delete;
    ~ZOxExecutingRequest()
    {
        if (!m_isOutermost)
            return;
        m_app->m_executingRequest = nullptr;
        // Goes up by one for each outermost request, also for one that fails, and not for those
        // inside it.
        ++m_app->m_requestCookie;
    }

private:
    KAxApp* m_app;
    bool m_isOutermost = false;
};

JAxResult ZOxSceneDoc::ProcessChangeRequest(ZOxChangeRequest& request)
{
    if (request.IsKindOf(RUNTIME_CLASS(ZOxNoTxnRequest)))
        return ProcessNoTxnRequest(request);

    // Asked before this request starts its own transaction. Inside another one the error is just
    // returned and no view is told, since the outer request concludes for all.
    const bool isPartOfAnother = TQuTxnMgr::GetCurrentTxn() != nullptr;
    JAxResult result, recorded;
    {
        const ZOxTxnStage stage(ZOxTxnStage::Identified);
        const ZOxExecutingRequest executing(request);
        TQuTxnMgr::TakeBackPreviews(); // here, so that observers know for whom
        // A copy that shows another model state takes no changes. The error skips validation and
        // execution but still reaches Conclude.
        if (m_shownState)
            result = JAxResult(MSG_ZO_SHOWN_STATE, {m_title, m_shownState->name});
        if (result.IsOk())
            result = request.ValidateInputs(this);
        if (result.IsOk())
            result = ExecuteInTxn(request, recorded);
    }
    // Stage and executing request have ended by now, so what Conclude sets off doesn't count as
    // part of this request.
    if (!isPartOfAnother)
        Conclude(result, recorded);
    return result;
}

JAxResult ZOxSceneDoc::ExecuteInTxn(ZOxChangeRequest& request, JAxResult& recorded)
{
    // Noted before the first change, because TellOfOtherUnits compares with it and says nothing as
    // long as it is missing.
    if (!m_toldUnits)
        m_toldUnits = GetUnits();
    // A replay doesn't know in which windows the user worked.
    const ZOxSceneDoc* front = KAxUtil::GetTranscriptMgr()->IsReplaying() ? this : KAxDocUtil::GetActiveDocument();
    ZOxTxnWrapper txn(m_database, request.GetRequestIdentityString(), front ? &front->m_database : nullptr);
    JAxResult result = txn.GetStartResult();
    const ZOxStepFollower::Step followers(*this);
    const ZOxChangeCounter counter(*this);
    if (result.IsOk())
        result = request._Execute(this);
    // Whatever follows this change is computed inside the same transaction, so one undo takes back
    // both. When a follower fails, Commit isn't reached.
    if (result.IsOk())
        result = followers.Finish();
    if (result.IsError())
        return result;
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    if (TQuTxnMgr::IsMakingPreview())
        documents.PreviewInAssemblies(*this);
    counter.Count();
    m_interface->GetChanges().NoteComputed();
    result = txn.Commit();
    // A step inside another transaction is neither recorded nor followed here. Its outermost
    // request does both once, after its own commit, when no transaction is left.
    if (result.IsOk() && !TQuTxnMgr::GetCurrentTxn()) {
        recorded = Record(request); // it may name something of a component in another model state, now made anew
        documents.FollowStep(txn.GetId());
    }
    return result;
}

JAxResult ZOxSceneDoc::ProcessNoTxnRequest(ZOxChangeRequest& request)
{
    const bool isPartOfAnother = TQuTxnMgr::GetCurrentTxn() != nullptr;
    // The request may close and destroy this document. After Execute the number is the one thing
    // that can be asked about; members may be used just when it is still alive.
    const uint64_t serial = GetSerial();
    JAxResult result;
    {
        const ZOxExecutingRequest executing(request);
        result = request.Execute(this);
    }
    // Conclude would need the document, so here the result is posted directly.
    if (!SerialNumber::IsAlive(serial)) // the user has closed the document meanwhile
        result.PostResult();
    else if (!isPartOfAnother)
        Conclude(result, result.IsOk() ? Record(request) : JAxResult());
    // Touches no member, as the document may be gone.
    return result;
}

JAxResult ZOxSceneDoc::ProcessQueryRequest(ZOxChangeRequest& request)
{
    // A question starts no transaction, isn't recorded and updates no view, so its request mustn't
    // change the document.
    return request.Execute(this);
}

JAxResult ZOxSceneDoc::PreviewChangeRequest(ZOxChangeRequest& request, ZOxPreviewer& previewer)
{
    // Comes first, so that the request begins without a transaction of its own from an earlier
    // preview.
    request.AbortTxn();
    const ZOxExecutingRequest executing(request);
    if (m_shownState)
        return JAxResult(MSG_ZO_SHOWN_STATE, {m_title, m_shownState->name});
    JAxResult result = request.ValidateInputs(this);
    if (result.IsError())
        return result;
    ZOxTxnWrapper txn(m_database, request.GetRequestIdentityString(), previewer);
    result = txn.GetStartResult();
    if (result.IsOk()) {
        // The scene and other observers follow what is committed, also inside a transaction that stays open.
        request.m_isPreview = true;
        // The inner transaction is committed while the one around it stays open. The flag for the
        // preview is set just while the request executes and is taken back after an error too.
        result = TQuTxnMgr::WrapInUnidentifiedTxn([&] {
            const ZOxStepFollower::Step followers(*this);
            const JAxResult error = request._Execute(this);
            return error.IsError() ? error : followers.Finish();
        });
        request.m_isPreview = false;
    }
    if (result.IsError())
        return result;
    KAxUtil::GetDocManager()->PreviewInAssemblies(*this);
    // Release takes the transaction out of the wrapper, and the request holds it beyond this call.
    // After an error this isn't reached and the request holds none.
    request.m_previewTxn = txn.Release();
    TQuTxnMgr::CompletePreview(request.m_previewTxn);
    return result;
}

JAxResult ZOxSceneDoc::Record(ZOxChangeRequest& request)
{
    // When nothing is recorded the result is a success, so Conclude has nothing to post.
    return KAxUtil::GetTranscriptMgr()->IsRecording() ? request.Script(this) : JAxResult();
}

// Tells the user of a failure, also of one to record the step, and the views of a success.
void ZOxSceneDoc::Conclude(const JAxResult& result, const JAxResult& recorded)
{
    // Scheduled after a failure as well, before the early return.
    ZOxAfterStep::Schedule();
    if (result.IsError()) {
        if (!KAxUtil::GetTranscriptMgr()->IsReplaying()) // who replays hears of it
            result.PostResult();
        return;
    }
    UpdateAllViews();
    UpdateRefingDocViews();
    NoteLostSelections();
    // The step stands even if it couldn't be recorded, so this is posted after the views show it.
    recorded.PostResult();
}

ZOxSceneDoc::Units ZOxSceneDoc::GetUnits() const
{
    const TQuRef<KYxUnitManager> manager = KYxUnitManager::Of(m_database);
    // A document without a unit manager has default units, so it also compares equal to itself.
    return manager ? Units(manager->System(), manager->DisplaySettings()) : Units();
}

void ZOxSceneDoc::TellOfOtherUnits()
{
    if (const Units units = GetUnits(); m_toldUnits && units != *m_toldUnits) {
        // Set before anybody is told. If a handler gets here again, it finds no difference and the
        // message isn't sent twice.
        m_toldUnits = units;
        OnCmdMsg(ZOX_SYSTEM_UNIT_CHANGE, CN_RELAYED_EVENT, nullptr, nullptr);
        UpdateAllViews();
    }
}

JAxResult ZOxSceneDoc::Undo()
{
    return ProcessStep(MakeCounted<ZOxUndoRequest>(), L"UndoInCmd");
}

JAxResult ZOxSceneDoc::Redo()
{
    return ProcessStep(MakeCounted<ZOxRedoRequest>(), L"RedoInCmd");
}

// The transcript tells apart what the user did in the middle of a command. Who serves commands registers that request.
JAxResult ZOxSceneDoc::ProcessStep(SmartPtr<ZOxStepRequest> request, const std::wstring& nameInCommand)
{
    // If nobody has registered that name, or it makes some other kind of request, the given
    // request is used.
    if (m_ui->IsCommandContext())
        if (const auto inCommand = DynamicCast<ZOxStepRequest>(KAxUtil::GetTranscriptMgr()->NewRequest(nameInCommand)))
            request = inCommand;
    const auto getNewest = [] {
        const std::vector<const TQuTxn*> steps = TQuTxnMgr::GetDoneTxns();
        return steps.empty() ? nullptr : steps.back();
    };
    const TQuTxn* const newest = getNewest();
    // Ending commands may commit a step. Had the newest step been 4 and were it 5 now, undo would
    // take away just that work, so nothing is done and the result is a success.
    if (!ZOxUnsavedWork::MayEndCommands(*m_ui) || getNewest() != newest)
        return {}; // what the user has just decided to keep isn't taken back at once
    // SendMessage returns after the window has handled it, so the drag is over before the model
    // changes under it.
    if (const HWND dragging = GetCapture())
        SendMessage(dragging, WM_CANCELMODE, 0, 0);
    m_ui->TerminateDynamicContexts(); // what runs was begun on the model as it is now
    // Comes after the commands and dynamic contexts have ended, so that it chooses from the steps
    // as they are then.
    request->Choose(this);
    const JAxResult result = ProcessNoTxnRequest(*request);
    if (ZOxCommand* command = result.IsOk() ? m_ui->FindCommand(ZOX_UNDO_REDO_EVENT) : nullptr)
        command->CCmdTarget::OnCmdMsg(ZOX_UNDO_REDO_EVENT, CN_COMMAND, nullptr, nullptr); // not to its running steps
    return result;
}

// --- What other programs have made -----------------------------------------------------------------------------------

ZOxOleClientItem* ZOxSceneDoc::GetCntrItem(uint32_t number) const
{
    // The number of one that never comes back was given out again.
    const auto found = std::ranges::find(m_cntrItems.rbegin(), m_cntrItems.rend(), number,
                                         [](const auto& each) { return each->GetItemNumber(); });
    // Removed items stay in the list, so two can have the number 3. The search from the end gives
    // the younger one.
    return found == m_cntrItems.rend() ? nullptr : found->get();
}

ZOxOleClientItem* ZOxSceneDoc::GetCntrItemByPath(const std::wstring& path) const
{
    // Removed items are passed over, as they are still in the list. Comparing paths instead of
    // texts lets different separators agree.
    const auto found = std::ranges::find_if(m_cntrItems, [&](const auto& each) {
        return !each->IsRemoved() && ToPath(each->GetDisplayName(true)) == ToPath(path);
    });
    return found == m_cntrItems.end() ? nullptr : found->get();
}

POSITION ZOxSceneDoc::GetStartPosition() const
{
    const auto first = std::ranges::find_if(m_cntrItems, [](const auto& each) { return !each->IsRemoved(); });
    // A position is the index plus one, and zero means the end. With a removed item, A, another
    // removed one and B, this gives 2; GetNextClientItem then returns A and sets 4, and at last
    // returns B and sets 0.
    return reinterpret_cast<POSITION>(first == m_cntrItems.end() ? 0 : first - m_cntrItems.begin() + 1);
}

ZOxOleClientItem* ZOxSceneDoc::GetNextClientItem(POSITION& position) const
{
    const auto number = reinterpret_cast<size_t>(position);
    // Zero, or a number beyond the list, gives null and leaves the position alone.
    if (!number || number > m_cntrItems.size())
        return nullptr;
    const auto next = std::find_if(m_cntrItems.begin() + ptrdiff_t(number), m_cntrItems.end(),
                                   [](const auto& each) { return !each->IsRemoved(); });
    position = reinterpret_cast<POSITION>(next == m_cntrItems.end() ? 0 : next - m_cntrItems.begin() + 1);
    return m_cntrItems[number - 1].get();
}

ZOxOleClientItem* ZOxSceneDoc::AddCntrItem(Image image)
{
    return AddCntrItem(ZOxOleContent{.image = std::move(image)});
}

ZOxOleClientItem* ZOxSceneDoc::AddCntrItem(const ZOxOleContent& content)
{
    // One more than the highest number in use, beginning with 1. With 1, 2 and 5, where 5 is gone
    // for good, the new one gets 3. An item that is removed but may return keeps its number
    // occupied.
    uint32_t number = 1;
    for (const auto& each : m_cntrItems)
        if (!each->GetSaved().IsGone())
            number = std::max(number, each->GetItemNumber() + 1);
    const auto saved = TQuNew<ZOxSavedClientItem>(m_database.MainSegment());
    saved->Define(number, content);
    m_cntrItems.push_back(std::make_unique<ZOxOleClientItem>(this, saved));
    ZOxOleClientItem* item = m_cntrItems.back().get();
    // An embedded item has its content in itself; a link also has to know the file from which it
    // comes.
    if (content.type == ZOxOleContent::Link)
        item->SetOleSourceDisplayName(content.file);
    return item;
}

void ZOxSceneDoc::RemoveCntrItem(const ZOxOleClientItem& item)
{
    // Deletes just the saved object in the database. The item around it stays in m_cntrItems, so
    // undo can bring it back, pointers to it stay valid and positions don't shift.
    TQuRefDeleteTarget(item.GetSaved());
}

bool ZOxSceneDoc::SupportsPictures() const
{
    return bool(KYxComponent::Of(m_database));
}

void ZOxSceneDoc::RemoveRefdFile(uint32_t itemNumber)
{
    // A number that no item has is passed over in silence. The item itself stays.
    if (const ZOxOleClientItem* item = GetCntrItem(itemNumber))
        TQuRefDeleteTarget(item->GetRefdFile());
}

// --- Selections ----------------------------------------------------------------------------------------------------

SmartPtr<ZOxSelectionSet> ZOxSceneDoc::GetPreSelectionSet() const
{
    return m_selectionSetMgr->GetPreSelectionSet();
}

SmartPtr<ZOxSelectionSet> ZOxSceneDoc::GetPreviewSelectionSet() const
{
    return m_selectionSetMgr->GetPreviewSelectionSet();
}

SmartPtr<ZOxSelectionSet> ZOxSceneDoc::GetDrawSelectionSet() const
{
    return m_selectionSetMgr->GetDrawSelectionSet();
}

// --- Views ---------------------------------------------------------------------------------------------------------

POSITION ZOxSceneDoc::GetFirstViewPosition() const
{
    return reinterpret_cast<POSITION>(m_views.empty() ? 0 : 1); // the number of the next view
}

ZOxView* ZOxSceneDoc::GetNextView(POSITION& position) const
{
    const auto number = reinterpret_cast<size_t>(position);
    // With two views, 1 gives the first and sets 2, then 2 gives the second and sets 0, which ends
    // the loop.
    position = reinterpret_cast<POSITION>(number < m_views.size() ? number + 1 : 0);
    return number && number <= m_views.size() ? m_views[number - 1] : nullptr;
}

void ZOxSceneDoc::AddView(ZOxView* view)
{
    // The list doesn't own the views. The user interface hears of a new view when it is already
    // listed, and in RemoveView while it still is.
    m_views.push_back(view);
    m_ui->OnNewView(view);
}

void ZOxSceneDoc::RemoveView(ZOxView* view)
{
    m_ui->OnRemoveView(view);
    std::erase(m_views, view);
}

void ZOxSceneDoc::UpdateViews(int updateState, ZOxView* except, LPARAM hint, CObject* hintObject)
{
    // Goes through a copy, because a view may add or remove views while it updates, which would
    // invalidate the iterators of m_views.
    for (ZOxView* view : std::vector(m_views))
        if (view != except)
            view->OnUpdate(updateState, hint, hintObject);
}

void ZOxSceneDoc::UpdateAllViews()
{
    UpdateViews(ZOX_UPDATE_SCENE);
}

void ZOxSceneDoc::UpdateRefingDocViews()
{
    std::vector<ZOxSceneDoc*> others = KAxUtil::GetDocManager()->GetAssemblies(*this);
    // The document in which this one is edited may already be among the assemblies; it is added
    // just when it isn't, so that it updates once.
    if (ZOxSceneDoc* editing = KAxDocUtil::GetEditingDocument(this);
        editing != this && std::ranges::find(others, editing) == others.end())
        others.push_back(editing);
    for (ZOxSceneDoc* other : others)
        other->UpdateAllViews();
}

BOOL ZOxSceneDoc::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    if ((code == CN_UPDATE_COMMAND_UI || code == CN_COMMAND) && m_inPlaceEditor->IsConnected()) {
        // What can't be done to the assembly now may be meant for the component that is edited in it.
        CTestCmdUI state;
        // The own user interface is asked for the state first. Just when it knows the command and
        // has it disabled does the component get it; if that doesn't take it either, the usual way
        // below follows.
        state.m_nID = id;
        if (m_ui->OnCmdMsg(id, CN_UPDATE_COMMAND_UI, &state, nullptr) && !state.m_isEnabled &&
            m_inPlaceEditor->GetServerDocument()->OnCmdMsg(id, code, extra, info))
            return TRUE;
    }
    // A handler may close this document, even one that reports the command as not handled. So the
    // number is taken before and checked before m_inPlaceEditor is used again.
    const uint64_t serial = GetSerial();
    if (CCmdTarget::OnCmdMsg(id, code, extra, info) || m_ui->OnCmdMsg(id, code, extra, info))
        return TRUE;
    ZOxSceneDoc* server = SerialNumber::IsAlive(serial) ? m_inPlaceEditor->GetServerDocument() : nullptr;
    return server && server->OnCmdMsg(id, code, extra, info);
}

QVxCommandCtx* ZOxSceneDoc::GetCommandContext(ECommandContext kind, bool create)
{
    // Contexts are made when first asked for and belong to the document. Without create the result
    // can be null.
    std::unique_ptr<QVxCommandCtx>& context = m_commandContexts[size_t(kind)];
    if (!context && create)
        context = std::make_unique<QVxCommandCtx>();
    return context.get();
}

const QVxCommandCtx* ZOxSceneDoc::FindActiveContext(ECommandContext kind)
{
    // Asks without creating, so a mere question leaves no empty context behind.
    const QVxCommandCtx* context = GetCommandContext(kind, false);
    return context && context->IsActive() ? context : nullptr;
}
