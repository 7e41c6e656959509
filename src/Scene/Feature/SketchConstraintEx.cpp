/*
 * Keeps constraint glyphs selected together with sketch entities, in a set of its own beside the
 * ordinary selection. The listener turns keys and clicks into calls to one shared
 * QVxSketchConstraintEx, which holds that set and registers it with the active document under
 * kSetName. From there the contents are either dropped by ClearSelection or handed to the
 * preselection by MoveToPreSelection. During a suspension the set is unregistered but kept, and an
 * observer reports what leaves the preselection.
 */
#include "Scene/Feature/SketchConstraintEx.h"

#include "JAxShared/Util.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Document/SelectCmdInterfaces.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Selection/Sketch/SketchRigidSetInstSelection.h"
#include "Scene/Feature/GeoConstraintSelection.h"
#include "Scene/Selector/SelectorState.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <algorithm>

// --- What the user does ----------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxSketchConstraintListener, ZOxEventTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
ON_EVENT(WM_KEYUP, OnKeyUp)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
ON_EVENT(WM_RBUTTONDOWN, OnRButtonDown)
END_MESSAGE_MAP()

QVxSketchConstraintListener::~QVxSketchConstraintListener()
{
    // The states hold a plain pointer to this listener, so those still listed have to let go of it
    // before it is destroyed.
    for (QVxSelectorState* state : m_states)
        state->UnregisterObserver(this);
}

void QVxSketchConstraintListener::AddSelectorState(QVxSelectorState* state)
{
    // Refusing duplicates keeps one registration for each listed state, which a single removal
    // undoes.
    if (!state || std::ranges::find(m_states, state) != m_states.end())
        return;
    m_states.push_back(state);
    state->RegisterObserver(this);
}

void QVxSketchConstraintListener::RemoveSelectorState(QVxSelectorState* state)
{
    if (std::erase(m_states, state))
        state->UnregisterObserver(this);
}

QVxSelectorState* QVxSketchConstraintListener::FindSelectorState() const
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const auto found =
        std::ranges::find_if(m_states, [&](const QVxSelectorState* state) { return state->GetDocument() == document; });
    // Without an active document the search compares with null and could match a state that has no
    // document, so the document is tested as well.
    return document && found != m_states.end() ? *found : nullptr;
}

YUxTargetStatus QVxSketchConstraintListener::OnKeyDown(YUxEvent* event)
{
    if (GetState() != Active && (event->wParam == VK_ESCAPE || event->wParam == VK_SPACE))
        QVxSketchConstraintEx::Get().ClearSelection();
    return {};
}

YUxTargetStatus QVxSketchConstraintListener::OnLButtonDown(YUxEvent* event)
{
    const QVxSelectorState* state = FindSelectorState();
    if (!state || !state->IsFlagOn(QVxSelectorState::StaticCmd))
        return {};
    // Space held down counts like Shift or Ctrl.
    const bool adds = JAxSharedUtil::IsKeyPressed(VK_SPACE) || event->wParam & (MK_SHIFT | MK_CONTROL);
    // Working on a copy keeps the clicked set apart from the preview set.
    const auto clicked = MakeCounted<ZOxSelectionSet>(*state->GetPreviewSelectionSet());
    QVxSketchConstraintEx& constraints = QVxSketchConstraintEx::Get();
    // A click on glyphs alone updates the set, except that an adding click does nothing here while
    // no set is visible. A click on something else hands the set over if it adds and clears it if
    // not. An empty click counts as something else, since "only" is false for an empty set.
    if (QVxSketchConstraintEx::HasConstraintSelections(clicked).only) {
        if (!adds || constraints.IsVisible())
            constraints.UpdateSelection(state->GetSelectionSet(), clicked, adds);
    } else if (adds)
        constraints.MoveToPreSelection();
    else
        constraints.ClearSelection();
    return {};
}

// Picks as the left button does, unless it asks for the menu of what is selected.
YUxTargetStatus QVxSketchConstraintListener::OnRButtonDown(YUxEvent* event)
{
    const QVxSelectorState* state = FindSelectorState();
    const VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!state || !view || JAxSharedUtil::IsKeyPressed(VK_SHIFT))
        return {};
    const size_t count = state->GetSelectionSet()->GetCount();
    // With nothing selected, or one thing in a view that is not 3D, the click picks. Otherwise the
    // selection is left as it is for the menu.
    return count == 0 || (count == 1 && !view->Is3dView()) ? OnLButtonDown(event) : YUxTargetStatus();
}

void QVxSketchContraintObserver::OnRemove(SmartPtr<ZOxSelectionSet> selections)
{
    QVxSketchConstraintEx::Get().RemoveFromSelection(selections);
}

void QVxSketchContraintObserver::OnRemove(SmartPtr<ZOxSelection> selection)
{
    const auto removed = MakeCounted<ZOxSelectionSet>();
    removed->Add(selection);
    QVxSketchConstraintEx::Get().RemoveFromSelection(removed);
}

// --- What is kept ----------------------------------------------------------------------------------------------------

namespace {
void EndSuspension(ZOxSceneDoc* document)
{
    if (auto* util = TQu::StaticInterfaceSet().Find<QOxSketchConstraintUtil>(JAxGuidForQOxSketchConstraintUtil))
        util->SetSuspended(document, false);
}

bool IsOfSketch(const SmartPtr<ZOxSelection>& selection)
{
    return selection->IsA<WUxCurveSelection, WUxPointSelection, QVxSketchRigidSetInstSelection>();
}
} // namespace

QVxSketchConstraintEx& QVxSketchConstraintEx::Get()
{
    static QVxSketchConstraintEx instance;
    return instance;
}

bool QVxSketchConstraintEx::IsVisible() const
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    // Being visible is no flag of its own: it means that the set is registered with the active
    // document, and that there is no suspension.
    return !m_isSuspended && document && document->GetSelectionSetMgr()->Get(kSetName, false);
}

void QVxSketchConstraintEx::ClearSelection()
{
    // A suspended set must survive until SetSuspended hands it over, so clearing has to wait.
    if (m_isSuspended)
        return;
    if (IsVisible()) {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        document->GetSelectionSetMgr()->Remove(kSetName);
        EndSuspension(document);
    }
    // The contents go even if the set was not visible.
    m_selections->RemoveAll();
}

void QVxSketchConstraintEx::MoveToPreSelection()
{
    if (m_isSuspended)
        return;
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument()) {
        // The set is unregistered before its contents join the preselection. An empty set is just
        // unregistered.
        document->GetSelectionSetMgr()->Remove(kSetName);
        if (!m_selections->IsEmpty()) {
            EndSuspension(document);
            document->GetPreSelectionSet()->Union(m_selections);
        }
    }
    m_selections->RemoveAll();
}

void QVxSketchConstraintEx::UpdateSelection(const SmartPtr<ZOxSelectionSet>& selections,
                                            const SmartPtr<ZOxSelectionSet>& glyphs, bool add)
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    if (m_isSuspended || !document || !HasConstraintSelections(glyphs).any)
        return;
    m_isEditing = true;
    if (!IsVisible()) {
        // Glyphs open a set only when a curve, point or block of a sketch is already selected. The
        // selection is taken over before it is emptied, since otherwise those entities would be
        // lost.
        if (std::ranges::any_of(selections->GetSelections(), IsOfSketch)) {
            m_selections->SetSelections(selections);
            m_selections->Union(glyphs);
            selections->RemoveAll();
            document->GetSelectionSetMgr()->Add(kSetName, m_selections);
        }
    } else if (!add) {
        // Without adding, the clicked glyphs take the place of what the preselection holds. If the
        // set is {A, g1} and the preselection {g1}, a click on g2 leaves {A, g2}.
        m_selections->Subtract(document->GetPreSelectionSet());
        m_selections->Union(glyphs);
    } else if (m_selections->Contains(glyphs)) {
        // Adding glyphs that are already in the set takes them out again. If the preselection is
        // empty or counts as many as were taken out, the rest is handed over: 1 of 1 ends the set,
        // 1 of 3 leaves it.
        m_selections->Subtract(glyphs);
        const size_t count = document->GetPreSelectionSet()->GetCount();
        if (count == 0 || count == glyphs->GetCount())
            MoveToPreSelection();
    } else
        m_selections->Union(glyphs);
    m_isEditing = false;
}

void QVxSketchConstraintEx::SetSuspended(ZOxSceneDoc* document, bool isSuspended)
{
    // The sketch may have been left meanwhile, but what was suspended goes on.
    if (isSuspended == m_isSuspended || (isSuspended && !IsSketching(document)))
        return;
    // The flag has to change first, because MoveToPreSelection returns at once while it is set. As
    // a repeated call with the same value has already returned, the observer is not added twice.
    m_isSuspended = isSuspended;
    if (isSuspended) {
        // This unregisters the set but leaves m_selections filled, for the handover when the
        // suspension ends.
        document->GetSelectionSetMgr()->Remove(kSetName);
        document->GetPreSelectionSet()->AddObserver(&m_observer);
    } else {
        document->GetPreSelectionSet()->RemoveObserver(&m_observer);
        MoveToPreSelection();
    }
}

bool QVxSketchConstraintEx::IsSketching(ZOxSceneDoc* document)
{
    // The sketch context is looked up in the server document, which may differ from the one passed
    // in. Without either of them the answer is false.
    ZOxSceneDoc* server = KAxDocUtil::GetServerDocument(document);
    const QVxCommandCtx* sketching =
        server ? server->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, false) : nullptr;
    return sketching && sketching->IsActive();
}

QVxSketchConstraintEx::Found QVxSketchConstraintEx::HasConstraintSelections(const SmartPtr<ZOxSelectionSet>& selections)
{
    const auto isGlyph = [](const SmartPtr<ZOxSelection>& each) { return each->IsA<QVxGeoConstraintSelection>(); };
    const ZOxSelectionSet::List& all = selections->GetSelections();
    // A glyph with a curve gives any but not only. An empty set gives neither, which needs the
    // extra test because all_of is true for an empty range.
    return {std::ranges::any_of(all, isGlyph), !all.empty() && std::ranges::all_of(all, isGlyph)};
}
