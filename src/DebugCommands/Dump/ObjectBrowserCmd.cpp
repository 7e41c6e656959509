/*
 * Runs a debug command whose dialog shows one document at a time and lets the user switch to
 * another by picking it. While picking is on, the command offers the selection set and filter of
 * the picker; otherwise it offers none. A pick goes from OnAccept through FindDocument to
 * ShowDocument of the dialog state, which holds a document without a view open and passes it to
 * the dialog. The dialog state also observes application events, so that the dialog leaves a
 * document that is about to close. OnOpen attaches that observer, and OnTerminate has to remove it
 * again.
 */
#include "DebugCommands/Dump/ObjectBrowserCmd.h"

#include "DebugCommands/Dump/DumpDocDlg.h"
#include "DebugCommands/Dump/Resources.h"
#include "DebugCommands/Group/DebugCmdGroup.h"
#include "KU/Document.h"
#include "QvSrv/Selection/Assembly/ComponentFilter.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/PartFilter.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Browser/BrowserCollector.h"
#include "ky/Part/BaseSolidFeature.h"

static const QVxDebugTool<QVxObjectBrowserCmd> s_objectBrowser(21);

BEGIN_MESSAGE_MAP(QVxObjectBrowserCmd, ZOxDocStateCmd)
ON_COMMAND(ID_OBJECT_BROWSER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_OBJECT_BROWSER, OnUpdateCommand)
END_MESSAGE_MAP()

SmartPtr<ZOxSelectionSet> QVxObjectBrowserCmd::GetSelectionSet()
{
    const QVxObjectBrowserCompSelState* picker = m_state.GetPicker();
    return picker ? picker->GetSelectionSet() : nullptr;
}

ZOxSelectionFilter* QVxObjectBrowserCmd::GetSelectionFilter()
{
    const QVxObjectBrowserCompSelState* picker = m_state.GetPicker();
    return picker ? picker->GetFilter() : nullptr;
}

// --- Picks -----------------------------------------------------------------------------------------------------------

namespace {
// Admits whole documents: the one at the top of the model browser, and components.
class DumpedDocumentFilter : public QVxFilterItemFor<QVxDocSelection>
{
public:
    DumpedDocumentFilter() : QVxFilterItemFor(kTexts, 0) {}

protected:
    bool Admits(const QVxDocSelection&) override { return true; }

private:
    static constexpr Texts kTexts{L"Documents", {}};
};

TQuRef<KYxDerivedOccDataCollector> GetDerivedPart(const QIxCompositeFeatureSelection& selection)
{
    // Null if the collector is of another kind. DerivedPartFilter uses this as its test, and
    // FindDocument relies on it to end without a result.
    return TQuRefCast<KYxDerivedOccDataCollector>(selection.GetCollector());
}

// Admits what was derived from another part, which is picked in the model browser.
class DerivedPartFilter : public QVxFilterItemFor<QIxCompositeFeatureSelection>
{
public:
    DerivedPartFilter() : QVxFilterItemFor(kTexts, 0) {}

protected:
    bool Admits(const QIxCompositeFeatureSelection& selection) override { return bool(GetDerivedPart(selection)); }

private:
    static constexpr Texts kTexts{L"Derived Parts", {}};
};
} // namespace

QVxObjectBrowserCompSelState::QVxObjectBrowserCompSelState(QVxObjectBrowserDlgState& owner)
    : QVxSelectorState(MakeCounted<ZOxSelectionSet>(), nullptr, SelectOne | ReplaceOnPick | NoEnter), m_owner(owner)
{
    // m_filter is constructed after the base class, so it can be handed over only here, once it
    // exists.
    SetFilter(&m_filter);
    SetStatusText(MSG_DUMP_PICK);
}

void QVxObjectBrowserCompSelState::SetUp(ZOxSceneDoc& document)
{
    // The same filter is set up again at each OnOpen. Without clearing it, the items for the
    // document before would stay and add up.
    m_filter.Clear();
    m_filter.Add(MakeCounted<DumpedDocumentFilter>());
    // In a document of another type only whole documents can be picked.
    if (document.GetDocumentType() == QOxDocument::AssemblyDocument) {
        m_filter.Add(MakeCounted<QIxFaceFilter>());
        m_filter.Add(MakeCounted<WOxComponentFilter>(&document)); // in place of the face
    } else if (document.GetDocumentType() == QOxDocument::PartDocument) {
        m_filter.Add(MakeCounted<QIxPartFilter>());
        m_filter.Add(MakeCounted<DerivedPartFilter>());
    }
}

YUxTargetStatus QVxObjectBrowserCompSelState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    // The base class handles the pick first, and its status is returned whether or not a document
    // is found. If there is not exactly one selection, or it leads to no document, the dialog
    // keeps what it shows.
    const YUxTargetStatus status = QVxSelectorState::OnAccept(pick, event);
    if (pick && pick->GetCount() == 1)
        if (ZOxSceneDoc* document = FindDocument(pick->GetFirst()))
            m_owner.ShowDocument(*document);
    return status;
}

// Tries the kinds of selection that the filter lets through: a document, a part, then something
// derived from another part. The last may load the source document, which then possibly has no
// view; ShowDocument deals with that. Null if the selection leads to no document.
ZOxSceneDoc* QVxObjectBrowserCompSelState::FindDocument(const SmartPtr<ZOxSelection>& selection)
{
    if (const auto document = DynamicCast<QVxDocSelection>(selection))
        return document->GetSceneDoc();
    if (const auto part = DynamicCast<QIxPartSelection>(selection))
        return KAxDocUtil::DocumentOf(part->GetSelectionObject());
    // From here each step passes a null on to the next, so a selection of any other kind needs no
    // branch of its own and ends with a null source.
    const auto steps = DynamicCast<QIxCompositeFeatureSelection>(selection);
    const TQuRef<KYxDerivedOccDataCollector> derived = steps ? GetDerivedPart(*steps) : nullptr;
    const TQuRef<KYxBaseSolidFeature> taken = derived ? derived->GetDerivedFeature() : nullptr;
    ZOxSceneDoc* source = nullptr;
    if (taken && taken->IsDerived())
        KAxUtil::GetDocManager()->LoadDocument(taken->GetSource(), source);
    return source;
}

// --- The dialog ------------------------------------------------------------------------------------------------------

QVxObjectBrowserDlgState::QVxObjectBrowserDlgState()
    : m_appObserver([this](TQuEvent& event) { return OnAppEvent(event); })
{
}

QVxDumpDocDlg* QVxObjectBrowserDlgState::GetDumpDialog() const
{
    // The cast is unchecked. It relies on OnOpen, which gives SetDialog a QVxDumpDocDlg; another
    // kind of dialog there would break all callers of this method.
    return IsOpen() ? static_cast<QVxDumpDocDlg*>(GetDialog()) : nullptr;
}

bool QVxObjectBrowserDlgState::OnOpen()
{
    ZOxSceneDoc& document = *GetActiveDocument();
    m_picker.SetUp(document);
    // Set directly, as SetPicking would also reactivate this state through the resolver while it
    // is still being opened.
    m_isPicking = false;
    SetDialog(std::make_unique<QVxDumpDocDlg>(*this, document));
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), m_appObserver,
                                 TQuEventMask(ZOxAppEvent::DocumentIsToClose)); // and others
    return true;
}

void QVxObjectBrowserDlgState::OnTerminate(int64_t reason)
{
    // The observer goes first, so that OnAppEvent is no longer called for events sent while the
    // state ends or while documents are closed below.
    TQuNotifier::EraseObserverOf(KAxApp::Get(), m_appObserver);
    QVxDialogState::OnTerminate(reason);
    m_isPicking = false;
    m_picker.GetSelectionSet()->RemoveAll();
    // The exchange empties the member, and its temporary result dies with the condition. So this
    // hold is gone before unreferenced documents are closed. If nothing was held, nothing is
    // closed.
    if (std::exchange(m_keepsOpen, nullptr))
        KAxDocUtil::CloseUnreferencedDocuments();
}

void QVxObjectBrowserDlgState::OnModelChanged()
{
    if (QVxDumpDocDlg* dialog = GetDumpDialog())
        dialog->OnModelChanged();
}

ZOxState* QVxObjectBrowserDlgState::GetStepInView(ZOxState* finished)
{
    // While picking is on, the picker stays in view whichever step has finished, so the user can
    // pick one document after another.
    return m_isPicking ? &m_picker : QVxDialogState::GetStepInView(finished);
}

void QVxObjectBrowserDlgState::SetPicking(bool isPicking)
{
    // GetPicker and GetStepInView both depend on this flag, so it has to be set before the state
    // is activated again.
    m_isPicking = isPicking;
    // What was picked last must not still be selected when picking is next turned on.
    if (!isPicking)
        m_picker.GetSelectionSet()->RemoveAll();
    GetResolver()->ReActivate(this, yux::kReplaced);
}

// --- Documents -------------------------------------------------------------------------------------------------------

void QVxObjectBrowserDlgState::ShowDocument(ZOxSceneDoc& document)
{
    QVxDumpDocDlg* dialog = GetDumpDialog();
    if (!dialog)
        return;
    // This copy holds the former document until the method returns. Without it, the assignment
    // below could let that document go while the dialog still shows it.
    const std::shared_ptr<const void> before = m_keepsOpen;
    // A document with a view is open anyway and needs no hold, so showing one also ends the hold
    // on the document before.
    const bool isSeen = document.GetFirstViewPosition() != nullptr;
    m_keepsOpen = isSeen ? nullptr : KAxUtil::GetDocManager()->KeepOpen(document);
    dialog->ShowDocument(document);
}

bool QVxObjectBrowserDlgState::OnAppEvent(TQuEvent& event)
{
    const auto* told = dynamic_cast<const ZOxAppEvent*>(&event);
    QVxDumpDocDlg* dialog = GetDumpDialog();
    // Only events about the document that is shown matter; it may be another than the active one.
    if (!told || !dialog || told->GetDocument() != dialog->GetShownDocument())
        return false;
    ZOxSceneDoc* start = GetActiveDocument();
    // If the starting document itself is to close, there is none to go back to, so the dialog is
    // left as it is.
    if (told->GetCode() == ZOxAppEvent::DocumentIsToClose && told->GetDocument() != start)
        dialog->ShowDocument(*start); // the user goes on where he has started
    else if (told->GetCode() == ZOxAppEvent::DocumentSaved && !told->IsPre())
        dialog->OnModelChanged(); // perhaps it has another name
    return false;
}
