/*
 * Ties the library into the user interface of a document: a builder gives each document a
 * QVxSceneDocUI, which the document then owns until the builder sets it back to null. Command and
 * view events pass through that object on their way to the base class, so that glyph hovering and
 * the 3D mouse follow along. Lookups of sketch loops go to one cache per object. The static
 * operations on candidates share one helper, which rebuilds the whole set to keep its order. Apart
 * from these, one flag for all documents tells whether cameras may be reset.
 */
#include "Command/Measure/SceneDocUI.h"

#include "Command/Measure/SceneDocUIExBuilder.h"
#include "Command/Navigation/MagellanListener.h"
#include "Control/MiniToolbar/HoverMiniToolbar.h"
#include "KU/Document.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ky/Sketch/LoopCache.h"

#include <algorithm>

IMPLEMENT_DYNAMIC(QVxSceneDocUI, ZOxSceneDocUI)

QVxSceneDocUI::QVxSceneDocUI(ZOxSceneDoc* document) : ZOxSceneDocUI(document), m_loops(std::make_unique<KYxLoopCache>())
{
}

QVxSceneDocUI::~QVxSceneDocUI() = default;

QVxSceneDocUI* QVxSceneDocUI::GetUIfromDoc(ZOxSceneDoc* document)
{
    // The cast also gives null when the document has no user interface or one of another class, so
    // callers must test the result even for an existing document.
    return document ? dynamic_cast<QVxSceneDocUI*>(document->UI()) : nullptr;
}

const QVxSceneDocUI* QVxSceneDocUI::GetUIfromDoc(const ZOxSceneDoc* document)
{
    return document ? dynamic_cast<const QVxSceneDocUI*>(document->UI()) : nullptr;
}

bool QVxSceneDocUI::IsAssemblyDocument() const
{
    // May be null, which the lambda counts as no assembly. The document itself and its in-place
    // editor are needed here.
    const ZOxSceneDoc* edited = GetDocument()->GetInPlaceEditor()->GetServerDocument();
    const auto isAssembly = [](const ZOxSceneDoc* document) {
        return document && document->GetDocumentType() == QOxDocument::AssemblyDocument;
    };
    return isAssembly(GetDocument()) || isAssembly(edited);
}

// --- Commands and views ----------------------------------------------------------------------------------------------

int QVxSceneDocUI::Activate(ZOxCommandEventContext* context, YUxContextState state, ZOxCommand* command)
{
    QVxGlyphHoverManager::RefreshObserver(GetDocument());
    return ZOxSceneDocUI::Activate(context, state, command);
}

int QVxSceneDocUI::Terminate(ZOxCommandEventContext* context, int64_t reason)
{
    QVxGlyphHoverManager::RefreshObserver(GetDocument());
    return ZOxSceneDocUI::Terminate(context, reason);
}

void QVxSceneDocUI::OnNewView(ZOxView* view)
{
    ZOxSceneDocUI::OnNewView(view);
    // InitMagellan stands first and so runs for browser views too; only the handle is withheld
    // from them.
    if (QVxMagellanListener::InitMagellan() && !dynamic_cast<ZOxBrowserView*>(view))
        QVxMagellanListener::AddSpaceballHandle(view);
}

void QVxSceneDocUI::OnRemoveView(ZOxView* view)
{
    // Asks for the state instead of calling InitMagellan, so that closing a view doesn't set up
    // the device. The order mirrors OnNewView: the handle goes before the base class lets go of
    // the view.
    if (QVxMagellanListener::IsMagellanInitialized() && !dynamic_cast<ZOxBrowserView*>(view))
        QVxMagellanListener::RemoveSpaceballHandle(view);
    ZOxSceneDocUI::OnRemoveView(view);
}

YUxEventTarget* QVxSceneDocUI::_AddSpaceballListener()
{
    if (!QVxMagellanListener::IsMagellanInitialized())
        return nullptr;
    auto listener = std::make_unique<QVxMagellanListener>();
    // Taken before the move, which leaves listener empty. The caller gets a pointer it doesn't
    // own.
    YUxEventTarget* added = listener.get();
    AddCommonListener(std::move(listener));
    return added;
}

// --- Measuring -------------------------------------------------------------------------------------------------------

PkGePoint3d QVxSceneDocUI::ProcessMeasurePoint(const SmartPtr<VOxSelection>&, const PkGePoint3d& point)
{
    return point;
}

void QVxSceneDocUI::ClearLoopCaches()
{
    m_loops->Clear();
}

JAxResult QVxSceneDocUI::GetLoopsInSketch(const TQuRef<KYxPlanarSketch>& sketch, Loops& loops)
{
    return m_loops->GetClosed(sketch, loops);
}

JAxResult QVxSceneDocUI::GetOpenLoopsInSketch(const TQuRef<KYxPlanarSketch>& sketch, Loops& loops)
{
    return m_loops->GetOpen(sketch, loops);
}

// --- The order of candidates -----------------------------------------------------------------------------------------

namespace {
// Puts others in the place of a selection, which may be among them.
void Exchange(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& old,
              const ZOxSelectionSet::List& others)
{
    // A copy, which keeps the old order and the selections themselves beyond RemoveAll.
    const ZOxSelectionSet::List before = set->GetSelections();
    // A pick that has already left the set is not brought back, and nothing is put in its place.
    if (!std::ranges::count(before, SmartPtr<ZOxSelection>(old)))
        return;
    set->RemoveAll();
    // With a, b, c in the set, b as old and d, b as others, the outcome is a, d, b, c. Empty
    // others simply drop b.
    for (const SmartPtr<ZOxSelection>& each : before)
        if (each != old)
            set->Add(each);
        else
            for (const SmartPtr<ZOxSelection>& other : others)
                set->Add(other);
}
} // namespace

void QVxSceneDocUI::InsertSelection(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& pick,
                                    const SmartPtr<VOxSelection>& derived, bool before)
{
    // The pick has to be among the others again, since Exchange drops it otherwise.
    if (before)
        Exchange(set, pick, {derived, pick});
    else
        Exchange(set, pick, {pick, derived});
}

void QVxSceneDocUI::RemoveSelection(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& selection)
{
    Exchange(set, selection, {});
}

void QVxSceneDocUI::ReplaceSelection(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& old,
                                     const SmartPtr<VOxSelection>& replacement)
{
    Exchange(set, old, {replacement});
}

// --- Its place in the documents --------------------------------------------------------------------------------------

void QVxQOxSceneDocUIExBuilder_QV::CreateSceneDocExtension(ZOxSceneDoc* document)
{
    document->UI(std::make_unique<QVxSceneDocUI>(document));
}

void QVxQOxSceneDocUIExBuilder_QV::DestroySceneDocExtension(ZOxSceneDoc* document)
{
    document->UI(nullptr);
}

namespace {
QVxQOxSceneDocUIExBuilder_QV s_sceneDocUIBuilder;
// Holds 0 or 1, not a depth.
uint32_t s_preventsCameraReset = 0;
} // namespace

// The exchange returns the previous value: the outermost preventer gets 0 and becomes the owner, a
// nested one gets 1 and leaves the flag alone when it goes. This needs preventers to end in the
// reverse order of their start, as local variables do.
QVxSceneDocViewAutoResetCameraPreventer::QVxSceneDocViewAutoResetCameraPreventer()
    : m_isOwner(std::exchange(s_preventsCameraReset, 1) == 0)
{
}

QVxSceneDocViewAutoResetCameraPreventer::~QVxSceneDocViewAutoResetCameraPreventer()
{
    if (m_isOwner)
        s_preventsCameraReset = 0;
}

bool QVxSceneDocViewAutoResetCameraPreventer::IsPreventSceneDocViewAutoResetCamera()
{
    return s_preventsCameraReset != 0;
}
