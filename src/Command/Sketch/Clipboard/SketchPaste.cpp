/*
 * Decides whether copied nodes fit the place where the user is, and builds the request that clones
 * them. The constructor reads the clipboard and the grid; Prepare then goes by the flags to
 * PasteInSpace, PasteSketches or PasteElements, which look for a target in the selection or the
 * active command. Where the place fits they call Accept, and they build a request only if it
 * returns true, so a successful Prepare may leave none. SketchPastes is held by reference and
 * carries the count, the mouse and the last place from one paste to the next.
 */
#include "Command/Sketch/Clipboard/SketchPaste.h"

#include "Command/Sketch/Clipboard/CopyPasteSketchCmd.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "Scene/Sketch/ImageSelection.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Input.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/Preferences/SketchPreferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/SketchCopy.h"
#include "ky/Sketch/SketchUtil.h"
#include "ky/Sketch/Spline2.h"
#include "tqu/RefsOf.h"

#include <algorithm>

namespace {
using Blocks = std::vector<TQuRef<KYxSketchRigidSetDef>>;

// Only a block as target sets conditions, and then every instance must pass. Any other target
// takes all instances.
bool CanHold(const TQuRef<KYxPlanarSketch>& target, const std::vector<TQuRef<KYxRigidSetInstance2>>& instances)
{
    const auto block = TQuRefCast<KYxSketchRigidSetDef>(target);
    return !block || std::ranges::all_of(instances, [&](const TQuRef<KYxRigidSetInstance2>& instance) {
        return CloneSketchToSketchRequest::CanCloneBlockInstance(*instance, *block);
    });
}

// Adds the inner blocks before the block itself, each once even if several blocks share it. Null
// is allowed because PasteSketches passes the result of a cast, which is null for a plain sketch.
void AddWithInner(Blocks& blocks, const TQuRef<KYxSketchRigidSetDef>& block)
{
    if (!block)
        return;
    Blocks all = KYxSketchUtil::GetSketchBlockDefs(*block);
    all.push_back(block);
    for (const TQuRef<KYxSketchRigidSetDef>& each : all)
        if (!std::ranges::count(blocks, each))
            blocks.push_back(each);
}
} // namespace

SketchPaste::SketchPaste(ZOxSceneDoc& document, ZOxDataObject& data, SketchPastes& pastes)
    : m_document(document), m_data(data), m_pastes(pastes), m_copied(ReadClipboardBlock(data)),
      m_part(TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb())))
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const JOxDrawTarget* target = view ? view->GetGraphicsContext()->GetDrawTarget() : nullptr;
    // Without a view or with snapping off m_grid stays empty: SnapToGrid then returns the place
    // unchanged.
    if (!target || !ZOxSketchPreferences().IsSnappingToGrid())
        return;
    m_grid.emplace(document.GetTQuDb());
    m_pixel = target->DeviceToWorld(1, 0);
}

// Reports that the data fits, then tells whether a request is wanted as well. Whatever changes
// m_pastes must wait for true; otherwise a mere question would shift the next copy.
bool SketchPaste::Accept()
{
    m_data.SetAccepted(true);
    return m_data.GetAccept();
}

bool SketchPaste::Prepare()
{
    // Nothing to paste is no misfit: the result is true, but nothing is accepted and there is no
    // request.
    if (m_copied.nodes.empty())
        return true;
    const ZOxSceneDoc* source = KAxDocUtil::DocumentOf(m_copied.nodes.front());
    if (m_data.GetOperation() == ZOxDataObject::PasteInDocument && source != &m_document)
        return false;
    if (m_copied.flags & CopiedNodes::InSpace) {
        // Has no result of its own; a copy that can't go here shows only in that Accept wasn't
        // called.
        PasteInSpace();
        return true;
    }
    // CollectWhole doesn't look into the sketches, so their texts and pictures are found only
    // here. For elements the flags were already set when copying.
    if (m_copied.flags & CopiedNodes::WholeSketches)
        for (const TQuRef<KYxPlanarSketch>& sketch : TQuRefsOf<KYxPlanarSketch>(m_copied.nodes)) {
            if (!KYxSketchUtil::GetText(*sketch).empty())
                m_copied.flags |= CopiedNodes::Texts;
            if (!KYxSketchUtil::GetPictures(*sketch).empty())
                m_copied.flags |= CopiedNodes::Images;
        }
    // Texts and pictures go only between documents of the same type; plain geometry isn't held to
    // that.
    const bool hasForeign = m_copied.flags & (CopiedNodes::Texts | CopiedNodes::Images);
    if (hasForeign && source && source->GetDocumentType() != m_document.GetDocumentType())
        return false;
    if (m_copied.IsOnly(CopiedNodes::WholeSketches))
        return PasteSketches();
    // Flags with neither or both of the two main bits match no branch and give true without a
    // request.
    return !m_copied.IsOnly(CopiedNodes::Elements) || PasteElements();
}

// --- Where it goes ---------------------------------------------------------------------------------------------------

TQuRef<KYxPlanarSketch> SketchPaste::FindEditedSketch() const
{
    const QVxCommandCtx* context = m_document.FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch);
    return context ? context->GetSketch() : nullptr;
}

// Counts only a sketch selected as such or an image, not a line in a sketch. isUsable is written
// only when one is found, so the caller must give it a value first.
TQuRef<KYxPlanarSketch> SketchPaste::FindSelectedSketch(bool* isUsable) const
{
    const auto selection = DynamicCast<WUxSketchSelection>(m_data.GetSelection());
    if (!DynamicCast<WUxSketchObjectSelection>(selection) && !DynamicCast<WUxImageSelection>(selection))
        return {};
    if (isUsable)
        *isUsable = selection->IsInModel();
    return selection->GetSketch();
}

// Takes the longer of the fixed and the visible step, to the right and downwards, hence the
// minimum for y. A fixed step of (2, -2) and a visible one of (5, 5) give (5, -5).
PkGeVector2d SketchPaste::GetStep() const
{
    const PkGeVector2d seen = m_grid ? m_grid->GetSeenStep(m_pixel) : PkGeVector2d();
    const PkGeVector2d step = CloneSketchRequest::kStep;
    return {std::max(step.x, seen.x), std::min(step.y, -seen.y)};
}

// Under the mouse. While that rests, a copy would hide the last one, or the original on which the user has clicked.
// Over a menu the mouse means no place.
PkGePoint2d SketchPaste::ChoosePlace(const TQuRef<KYxPlanarSketch>& target, bool hasOriginalBeside)
{
    CPoint mouse;
    GetCursorPos(&mouse);
    CRect view;
    if (const VOxSceneView* active = VOxSceneUtil::GetActiveView())
        active->GetWindowRect(&view);
    const bool isOverView = view.PtInRect(mouse);
    // The comparison comes first so that the mouse position is recorded even when it is outside
    // the view. With the operands swapped, the next paste would compare with an outdated one.
    const bool isPointing = mouse != std::exchange(m_pastes.mouse, mouse) && isOverView;
    // The last place is in the coordinates of its sketch and means nothing in another one.
    if (target.get() != std::exchange(m_pastes.sketch, target.get()))
        m_pastes.place = CloneSketchRequest::kNoPlace;
    // A resting mouse moves on from copy to copy: from (10, 10) with a step of (2, -2) to (12, 8),
    // then to (14, 6).
    if (!isPointing && m_pastes.place != CloneSketchRequest::kNoPlace)
        m_pastes.place = m_pastes.place + GetStep();
    else if (isPointing || !hasOriginalBeside) {
        // Reached when the mouse has moved, or when there is neither an earlier place nor an
        // original in the target to step away from.
        const CPoint middle(view.Width() / 2, view.Height() / 2);
        m_pastes.place = QIxCopyPasteSketchCmd::GetPlacedPoint(m_document, target,
                                                               isOverView ? m_data.GetCursorPointOnView() : middle);
    }
    // Still kNoPlace when the mouse rests, nothing has been placed yet and the original lies in
    // the target. The number of copies then decides the offset.
    return m_pastes.place;
}

PkGePoint2d SketchPaste::SnapToGrid(const PkGePoint2d& place, const PkGePoint2d& middle) const
{
    if (!m_grid)
        return place;
    const bool hasPlace = place != CloneSketchRequest::kNoPlace;
    // The way from the original is snapped, not the place, so the copy keeps its position relative
    // to the grid lines. If Snap rounds to steps of 10, a middle of (3, 4) and a place of (27, 18)
    // give the way (24, 14), snapped (20, 10), and the result (23, 14). Without a place the way is
    // one step for each copy counted so far.
    const PkGeVector2d way = hasPlace ? place - middle : GetStep() * m_pastes.count;
    return middle + (m_grid->Snap(PkGePoint2d::kOrigin + way, m_pixel) - PkGePoint2d::kOrigin);
}

// --- Whole sketches and blocks ---------------------------------------------------------------------------------------

bool SketchPaste::PasteSketches()
{
    const auto sketches = TQuRefsOf<KYxPlanarSketch>(m_copied.nodes);
    const TQuRef<KYxFragment> source = m_copied.nodes.front()->GetFragment();
    // A shorter list means that some node is no planar sketch. All must also share one fragment,
    // because the block check below compares only that one with the part.
    if (sketches.size() != m_copied.nodes.size() ||
        std::ranges::any_of(sketches, [&](const auto& each) { return each->GetFragment() != source; }))
        return false;
    const auto definitions = TQuRefsOf<KYxSketchRigidSetDef>(m_copied.nodes);
    if (!m_part && !definitions.empty())
        return false;
    // The blocks are compared only when a request is wanted and they come from another fragment;
    // within the same one they are already there.
    if (m_data.GetAccept() && m_part && m_part->GetFragment() != source) {
        Blocks blocks;
        for (const TQuRef<KYxPlanarSketch>& sketch : sketches) {
            for (const TQuRef<KYxSketchRigidSetDef>& block : KYxSketchUtil::GetSketchBlockDefs(*sketch))
                AddWithInner(blocks, block);
            AddWithInner(blocks, TQuRefCast<KYxSketchRigidSetDef>(sketch));
        }
        if (!QIxCopyPasteSketchCmd::CheckExistingBlockDef(*m_part->GetFragment(), blocks))
            return false;
    }
    // Blocks are cloned as definitions and need no target sketch, so the selection isn't asked.
    if (!definitions.empty()) {
        if (Accept())
            m_request = MakeCounted<CloneDefinitionRequest>(definitions);
        return true;
    }
    // Several plain sketches give true without being accepted; only a single one looks for a
    // target.
    return sketches.size() > 1 || PasteSketch(sketches.front());
}

bool SketchPaste::PasteSketch(const TQuRef<KYxPlanarSketch>& sketch)
{
    const TQuRef<KYxPlanarSketch> edited = FindEditedSketch();
    // Outside a sketch, a part takes the copy on a planar face or a workplane. With anything else
    // selected the result is still true, only nothing is accepted.
    if (!edited && m_part) {
        const auto face = DynamicCast<QIxFaceSelection>(m_data.GetSelection());
        const auto plane = DynamicCast<QVxWorkplaneSelection>(m_data.GetSelection());
        if (face && face->IsPlanarFace()) {
            if (Accept())
                m_request = MakeCounted<CloneSketchToFaceRequest>(face->GetPart(), face->GetBodyNode()->GetBody(),
                                                                  face->Face(), sketch);
        } else if (plane && plane->IsInModel() && Accept())
            m_request = MakeCounted<CloneSketchToPlaneRequest>(plane->GetPart(), plane->GetWorkplane(), sketch);
        return true;
    }
    // Starts as true because FindSelectedSketch leaves it alone when the target is the edited
    // sketch.
    bool isUsable = true;
    const TQuRef<KYxPlanarSketch> selected = FindSelectedSketch(&isUsable);
    const TQuRef<KYxPlanarSketch> target = selected ? selected : edited;
    if (!CanHold(target, KYxSketchUtil::GetSketchBlockInstances(*sketch)))
        return false;
    // A selected sketch isn't pasted into itself. The edited one isn't compared, so it can take a
    // copy of itself.
    if (!target || !isUsable || selected == sketch)
        return true;
    // The false lets ChoosePlace take the cursor or the middle of the view when there is no
    // earlier place.
    if (Accept())
        m_request = MakeCounted<CloneSketchToSketchRequest>(
            sketch, target, SnapToGrid(ChoosePlace(target, false), kyx::SketchCopy(sketch).GetMiddle()));
    return true;
}

// --- What was in sketches --------------------------------------------------------------------------------------------

std::vector<SketchPaste::Group> SketchPaste::FindGroups() const
{
    std::vector<Group> groups;
    // Begins with the sketch that CollectCopyNodes put in front, and keeps its value from node to
    // node: a node that can't name its sketch goes to that of the one before.
    TQuRef<KYxPlanarSketch> sketch = TQuRefCast<KYxPlanarSketch>(m_copied.nodes.front());
    for (size_t i = 1; i < m_copied.nodes.size(); ++i) {
        TQuRef<KYxNode> node = m_copied.nodes[i];
        // What belongs to the others comes along with them: handles, frames, the places of texts.
        if (const auto handle = TQuRefCast<KYxGeometry2>(node); handle && handle->GetOwner())
            node = handle->GetOwner();
        if (const auto geometry = TQuRefCast<KYxGeometry2>(node))
            sketch = geometry->GetPlanarSketch();
        else if (const auto picture = TQuRefCast<KYxPicture>(node); picture && picture->GetSketch())
            sketch = picture->GetSketch();
        else if (const auto text = TQuRefCast<KYxString>(node); text && text->GetConstraint()) {
            if (!text->GetConstraint()->IsIntact())
                return {};
            sketch = text->GetPlanarSketch();
        }
        if (!sketch)
            return {};
        // Groups stay in the order in which their sketches first appear, since a new one is
        // inserted at the end.
        auto group = std::ranges::find(groups, sketch, &Group::sketch);
        if (group == groups.end())
            group = groups.insert(group, {sketch, {}});
        // Needed because handles were replaced by their owners: two handles of one curve both
        // become the curve, which must be cloned once.
        if (!std::ranges::count(group->nodes, node))
            group->nodes.push_back(node);
    }
    return groups;
}

bool SketchPaste::PasteElements()
{
    const TQuRef<KYxPlanarSketch> selected = FindSelectedSketch();
    const TQuRef<KYxPlanarSketch> target = selected ? selected : FindEditedSketch();
    if (!target)
        return true;
    if (!CanHold(target, TQuRefsOf<KYxRigidSetInstance2>(m_copied.nodes)))
        return false;
    // Pictures are taken only where there is a part; elsewhere they are not accepted, though the
    // result is true.
    if (!m_part && (m_copied.flags & CopiedNodes::Images))
        return true;
    // Up to here nothing has changed, so a mere question can end at this point. What follows
    // alters m_pastes.
    if (!Accept())
        return true;

    const std::vector<Group> groups = FindGroups();
    if (groups.empty())
        return false;
    // A group whose sketch is the target means that the original lies beside the copy.
    const PkGePoint2d place = ChoosePlace(target, std::ranges::count(groups, target, &Group::sketch) > 0);
    // Counted before the places are worked out, so that the first copy is already one step away
    // from its original.
    ++m_pastes.count;
    const auto composite = QVxCompositeRequests::CreateCloneSketchGeomsCompositeRequest();
    for (const Group& group : groups) {
        // Blocks are compared only when the group comes from another fragment than the target.
        if (target->GetFragment() != group.sketch->GetFragment()) {
            Blocks blocks;
            for (const TQuRef<KYxRigidSetInstance2>& instance : TQuRefsOf<KYxRigidSetInstance2>(group.nodes))
                AddWithInner(blocks, instance->GetBlock());
            if (!QIxCopyPasteSketchCmd::CheckExistingBlockDef(*target->GetFragment(), blocks))
                return false;
        }
        // Each group has its own middle, because SnapToGrid measures the way from there to the
        // common place.
        const PkGePoint2d middle = kyx::SketchCopy(group.sketch, group.nodes).GetMiddle();
        composite->AddRequest(MakeCounted<CloneSketchGeomRequest>(
            group.sketch, group.nodes, target, static_cast<int>(m_pastes.count), SnapToGrid(place, middle)));
    }
    // Set only after every group has passed; an early return leaves no request instead of half of
    // one.
    m_request = composite;
    return true;
}

// --- In space --------------------------------------------------------------------------------------------------------

void SketchPaste::PasteInSpace()
{
    const auto source = TQuRefCast<KYxSketch3d>(m_copied.nodes.front());
    if (!HasNoClient(&m_document) || !m_part || !source)
        return;
    const QVxCommandCtx* context = m_document.FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch3d);
    // Stays null when no space sketch is being edited, and goes into the request like that.
    const auto target = context ? TQuRefCast<KYxSketch3d>(context->GetEditedObject()) : nullptr;
    const bool copiesAll = m_copied.IsOnly(CopiedNodes::WholeSketches);
    // Either one whole sketch or only elements; every other mixture ends without being accepted.
    if (copiesAll ? m_copied.nodes.size() > 1 : !m_copied.IsOnly(CopiedNodes::Elements))
        return;
    if (!Accept())
        return;
    std::vector<TQuRef<KYxGeometry3>> geometries;
    // For a whole sketch the list stays empty and the count unchanged; copiesAll tells the request
    // what is meant.
    if (!copiesAll) {
        ++m_pastes.count;
        // The sketch in front is no geometry and drops out here. Handles give way to their owners,
        // each entered once.
        for (TQuRef<KYxGeometry3>& geometry : TQuRefsOf<KYxGeometry3>(m_copied.nodes)) {
            if (const TQuRef<KYxGeometry3> owner = geometry->GetOwner()) // of a handle
                geometry = owner;
            if (!std::ranges::count(geometries, geometry))
                geometries.push_back(geometry);
        }
    }
    const auto composite = QVxCompositeRequests::CreateCloneSketchGeomsCompositeRequest();
    composite->AddRequest(MakeCounted<QVxCloneSketch3dGeomsRequest>(source, target, geometries, copiesAll,
                                                                    static_cast<int>(m_pastes.count)));
    m_request = composite;
}
