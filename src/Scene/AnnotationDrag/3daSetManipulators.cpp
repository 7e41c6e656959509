/*
 * Drags for selections of several annotations. InterestedInSelectionSet comes first: it decides
 * whether the set is taken and records what the later calls work on, which is one grabbed
 * selection for a composite and a list of members for a set. StartDrag, Drag, EndDrag, CancelDrag
 * and GetRequest then pass everything on to the manipulators recorded there. With nothing
 * recorded, the composite's drag calls report success without doing anything, whereas StartDrag
 * and Drag of the set report failure.
 */
#include "Scene/AnnotationDrag/3daSetManipulators.h"

#include "KU/SelectionSet.h"
#include "QvSrv/Drag/DragCompositeRequest.h"
#include "Scene/AnnotationDrag/3daManipulators.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/GeneralNoteState.h"

#include <ranges>
#include <set>

namespace {
// Also false without an active document or without an annotation, so after true the caller may use
// GetAnnotation() untested.
bool IsOfEditedDocument(const QVx3daSelection& selection)
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    return document && selection.GetAnnotation() && KAxDocUtil::DocumentOf(selection.GetAnnotation()) == document;
}
} // namespace

// --- Members of one composite ----------------------------------------------------------------------------------------

bool QVx3daCompositeManipulator::InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d&)
{
    // Cleared before any test, so that a refused set leaves no grab from an earlier one.
    m_grabbed = nullptr;
    if (!selections)
        return false;
    VOxScenePath composite; // of the grabbed one
    // From the back, because the grabbed one is last. If that one has no manipulator, the nearest
    // before it that has one stands in: of A, B, C with none on C, B is taken.
    for (const SmartPtr<ZOxSelection>& each : std::views::reverse(selections->GetSelections())) {
        const auto annotation = DynamicCast<QVx3daSelection>(each);
        // An annotation of another document is passed over and doesn't spoil the set. A selection
        // that is no annotation goes on to the test below, which refuses the set.
        if (annotation && annotation->GetAnnotation() && !IsOfEditedDocument(*annotation))
            continue;
        VOxScenePath path;
        // One selection that doesn't fit refuses the whole set: no annotation, a weld symbol, no
        // composite, or another composite than the one before. The path is still empty in the
        // first round, so there is nothing to compare with yet.
        if (!annotation || DynamicCast<QVxWeldSymbolSelection>(annotation) || !annotation->GetCompositeNode(&path) ||
            (!composite.IsEmpty() && !(path == composite))) {
            // An earlier round may have set it: if the last selection is in composite P and the
            // one before it in Q, the first round grabs and the second has to undo that.
            m_grabbed = nullptr;
            return false;
        }
        composite = path;
        if (!m_grabbed && annotation->GetManipulator())
            m_grabbed = annotation;
    }
    return bool(m_grabbed);
}

// Null until a set has been accepted, and again after CancelDrag or PostRequest.
VOxManipulator* QVx3daCompositeManipulator::GetManipulator() const
{
    return m_grabbed ? m_grabbed->GetManipulator() : nullptr;
}

// Without a grabbed selection this counts as done, not as failed; the other drag calls below do
// the same.
bool QVx3daCompositeManipulator::StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray)
{
    VOxManipulator* manipulator = GetManipulator();
    return !manipulator || manipulator->StartDrag(context, ray);
}

bool QVx3daCompositeManipulator::StartDrag(VOxGraphicsContext* context, const PkGePoint3d& point)
{
    VOxManipulator* manipulator = GetManipulator();
    return !manipulator || manipulator->StartDrag(context, point);
}

bool QVx3daCompositeManipulator::Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to)
{
    VOxManipulator* manipulator = GetManipulator();
    return !manipulator || manipulator->Drag(context, from, to);
}

bool QVx3daCompositeManipulator::Drag(VOxGraphicsContext* context, const PkGePoint3d& from, const PkGePoint3d& to)
{
    VOxManipulator* manipulator = GetManipulator();
    return !manipulator || manipulator->Drag(context, from, to);
}

// Keeps m_grabbed, so that GetRequest and PostRequest can still reach the manipulator after the
// drag.
bool QVx3daCompositeManipulator::EndDrag(VOxGraphicsContext* context)
{
    VOxManipulator* manipulator = GetManipulator();
    return !manipulator || manipulator->EndDrag(context);
}

bool QVx3daCompositeManipulator::CancelDrag(VOxGraphicsContext* context)
{
    VOxManipulator* manipulator = GetManipulator();
    // Called before m_grabbed is released, as that may drop the last reference to the selection
    // from which the manipulator was got.
    const bool result = !manipulator || manipulator->CancelDrag(context);
    m_grabbed = nullptr;
    return result;
}

SmartPtr<ZOxChangeRequest> QVx3daCompositeManipulator::GetRequest()
{
    VOxManipulator* manipulator = GetManipulator();
    return manipulator ? manipulator->GetRequest() : nullptr;
}

bool QVx3daCompositeManipulator::PostRequest(VOxGraphicsContext* context)
{
    VOxManipulator* manipulator = GetManipulator();
    // As in CancelDrag, the manipulator has to finish before its selection is let go.
    const bool result = !manipulator || manipulator->PostRequest(context);
    m_grabbed = nullptr;
    return result;
}

uint32_t QVx3daCompositeManipulator::GetPromptCursor()
{
    VOxManipulator* manipulator = GetManipulator();
    return manipulator ? manipulator->GetPromptCursor() : VOxManipulator::GetPromptCursor();
}

// --- Several annotations of a kind -----------------------------------------------------------------------------------

std::unique_ptr<QVx3daManipulatorBase> QVx3daSetManipulator::CreateMemberManipulator(QVx3daSelection& selection)
{
    // The manipulator's type appears only as a template argument and can't be deduced from the
    // call, hence the spelling make.operator()<...> below.
    const auto make = [&]<class Manipulator>(VOxSelection::EClass rank) {
        return std::make_unique<Manipulator>(&selection, selection.GetNode(), rank);
    };
    using enum ZEx3daType;
    // A selection without an annotation counts as None, which has no case of its own and so gets
    // null.
    switch (selection.GetAnnotation() ? selection.GetAnnotation()->GetAnnotationType() : None) {
    case LinearDimension:
    case AngularDimension:
        return make.operator()<QVx3daDimTextManipulator>(VOxSelection::Face);
    case DiameterDimension:
    case RadiusDimension:
    case HoleNote:
    case ThreadNote:
        return make.operator()<QVx3daDimElbowManipulator>(VOxSelection::Point);
    case ToleranceFrame:
    case SurfaceTexture:
    case DatumIdentifier:
    case DatumTarget:
    case LeaderText:
    case PlainWeldSymbol:
    case SymbolOfWeld:
        return make.operator()<QVx3daLeaderTextManipulator>(VOxSelection::Point); // by its root
    case GeneralNote: {
        // A note that lies on the screen, or that has no state, gets no manipulator and stays out
        // of the set.
        const auto note = selection.GetAnnotation()->GetState<ZEx3daGeneralNoteState>();
        return note && !note->IsOnScreen() ? make.operator()<QVx3daGeneralNoteManipulator>(VOxSelection::Face)
                                           : nullptr;
    }
    // InterestedInSelectionSet leaves out annotations of the kinds that end here, without refusing
    // the others.
    default:
        return nullptr;
    }
}

bool QVx3daSetManipulator::InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d&)
{
    m_members.clear();
    if (!selections || selections->GetCount() < 2)
        return false;
    // The last selection decides for the set: unless it has an annotation manipulator and is of
    // the edited document, nothing is taken, whatever else is selected.
    const auto grabbed = DynamicCast<QVx3daSelection>(selections->GetLast());
    auto* const grip = grabbed ? dynamic_cast<QVx3daManipulatorBase*>(grabbed->GetManipulator()) : nullptr;
    if (!grip || !IsOfEditedDocument(*grabbed))
        return false;
    if (!grip->MovesWhole()) {
        // The grabbed selection's own manipulator is used, so there is nothing to own and made
        // stays null. The member holds the selection as well as the bare pointer. The other
        // selected annotations stay where they are.
        m_members.push_back({grabbed, nullptr, grip});
        return true;
    }

    // Can't be null: IsOfEditedDocument has tested it. Its type and plane are what the others are
    // measured by.
    const TQuRef<ZEx3DAnnotation> first = grabbed->GetAnnotation();
    const PkGePlane plane = first->GetLayout().GetPlane();
    // An annotation found in here gets no manipulator of its own. If A is grabbed, B is selected
    // too and A's GetMovedWith() names B, then A becomes a member and B is skipped, as it goes
    // along already. An annotation that is selected twice is likewise taken once.
    std::set<TQuRef<ZEx3DAnnotation>> moved; // with those that are dragged
    // From the back, so that the grabbed one is tried before the others and they are skipped if
    // they move with it, not the reverse.
    for (const SmartPtr<ZOxSelection>& each : std::views::reverse(selections->GetSelections())) {
        const auto selection = DynamicCast<QVx3daSelection>(each);
        if (!selection || !IsOfEditedDocument(*selection))
            continue;
        const TQuRef<ZEx3DAnnotation> annotation = selection->GetAnnotation();
        if (annotation->GetAnnotationType() != first->GetAnnotationType() || moved.contains(annotation) ||
            !annotation->GetLayout().GetPlane().isParallelTo(plane))
            continue;
        // Made anew even for the grabbed annotation, so each member is moved by the manipulator
        // that suits its kind, whichever of its items was hit.
        std::unique_ptr<QVx3daManipulatorBase> manipulator = CreateMemberManipulator(*selection);
        if (!manipulator)
            continue;
        // True only until the first push_back, so this has to stay ahead of it.
        manipulator->SetShowAnnotationPlane(m_members.empty()); // that of the grabbed one is enough
        // Taken before the move: the braces below are evaluated from left to right, and
        // manipulator.get() after std::move would give null.
        VOxManipulator* const made = manipulator.get();
        m_members.push_back({selection, std::move(manipulator), made});
        moved.insert(annotation);
        for (const TQuRef<ZEx3DAnnotation>& other : annotation->GetMovedWith())
            moved.insert(other);
    }
    return !m_members.empty();
}

// All members start or none does.
bool QVx3daSetManipulator::StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray)
{
    for (const Member& member : m_members)
        if (!member.manipulator->StartDrag(context, ray)) {
            // Goes to every member, not just to those that have started: if the second of three
            // refuses, the third is cancelled without a start. A member's CancelDrag has to bear
            // that.
            CancelDrag(context);
            return false;
        }
    return !m_members.empty();
}

bool QVx3daSetManipulator::Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to)
{
    bool isTaken = !m_members.empty();
    // Drag stands to the left of && so that it is called for each member even after one has
    // returned false. With the results true, false, true all three move and the whole is false.
    for (const Member& member : m_members)
        isTaken = member.manipulator->Drag(context, from, to) && isTaken;
    return isTaken;
}

bool QVx3daSetManipulator::EndDrag(VOxGraphicsContext* context)
{
    // The results of the members are not looked at, and the members are kept, so GetRequest can
    // still collect from them.
    for (const Member& member : m_members)
        member.manipulator->EndDrag(context);
    return true;
}

bool QVx3daSetManipulator::CancelDrag(VOxGraphicsContext* context)
{
    for (const Member& member : m_members)
        member.manipulator->CancelDrag(context);
    return true;
}

// Puts the requests of the members into one, so the caller has a single change for the whole drag.
// Null if there is nothing in it.
SmartPtr<ZOxChangeRequest> QVx3daSetManipulator::GetRequest()
{
    const auto all = MakeCounted<QVxDragCompositeRequest>();
    for (const Member& member : m_members)
        all->AddRequest(member.manipulator->GetRequest());
    return all->IsEmpty() ? nullptr : all;
}

uint32_t QVx3daSetManipulator::GetPromptCursor()
{
    // The members share one kind, or there is just one, so the first can speak for them all.
    return m_members.empty() ? VOxManipulator::GetPromptCursor() : m_members.front().manipulator->GetPromptCursor();
}
