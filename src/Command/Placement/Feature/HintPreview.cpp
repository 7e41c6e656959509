/*
 * Lets placement hints be picked and highlighted in the scene, and keeps track of the nodes that
 * preview sketches. A hint node carries its own selector, which turns the display item that was
 * hit into a selection, provided the filter accepts it. That selection holds on to the item and
 * uses it for comparison, drawing and bounds. Sketch nodes enter themselves in one shared list,
 * through which a node can be found by its sketch.
 */
#include "Command/Placement/Feature/HintPreview.h"

#include "Command/Placement/Feature/CatalogGlyphs.h"
#include "Command/Placement/Feature/Resources.h"
#include "KU/SelectionFilter.h"
#include "MFC/String.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"

TQU_TRANSIENT_META_IMPL(QVxTRHintPreviewNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(QVxSketchPreviewNode, WUxSketchNode)

constinit const VOxSelectionRecord QVxTRHintPreviewSelection::kRecord{
    .type = 636, .name = MSG_PLACEMENT_HINT, .word = L"placement hint", .rank = Curve};

QVxTRHintPreviewNode::QVxTRHintPreviewNode(QVxPlacementInterfaceCtx* placement, EKind kind)
    : m_placement(placement), m_kind(kind)
{
    GetDisplayList()->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1)); // in front of the model
    SetSelector(std::make_unique<QVxTRHintPreviewSelector>());
}

// --- Picking ---------------------------------------------------------------------------------------------------------

bool QVxTRHintPreviewSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath&)
{
    return filter->PreQualify(typeid(QVxTRHintPreviewSelection));
}

// A glyph is picked by itself, while a hit on another item counts for its owner, so that two lines
// with the same owner give the same pick. Meshes and items without an owner give none. Whenever
// this returns false, the selection is null.
bool QVxTRHintPreviewSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                           VOxScenePath& path, ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    *selection = nullptr;
    TQuRef<VOxDisplayListItem> picked;
    if (dynamic_cast<QVxCatalogGlyph*>(item))
        picked = TQuRef<VOxDisplayListItem>(item);
    else if (!dynamic_cast<VOxDisplayListMesh*>(item)) // surfaces only colour a sign
        picked = item->GetOwner();
    if (!picked)
        return false;
    const auto hint = MakeCounted<QVxTRHintPreviewSelection>(path, point, picked);
    if (filter->Qualify(hint))
        *selection = hint;
    return *selection != nullptr;
}

bool QVxTRHintPreviewSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // A selection without an item equals nothing, not even itself.
    const auto* hint = dynamic_cast<const QVxTRHintPreviewSelection*>(other.get());
    return hint && m_item && hint->m_item == m_item && VOxDLSelection::IsEqual(other);
}

void QVxTRHintPreviewSelection::OnDraw(VOxGraphicsContext* context, bool)
{
    if (!m_item)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->SetModelingMatrix(m_item->GetXformInView(*context, target->GetModelingMatrix()));
    VOxPrimAttrCtx* attributes = context->GetPrimAttrCtx();
    // Holds for this one drawing only, so each push needs the pop below.
    attributes->Push(MakeCounted<VOxVisibilityPrimAttr>(true, 3));
    m_item->DrawInContext(context, attributes);
    attributes->Pop();
}

BBox QVxTRHintPreviewSelection::BoundingBox() const
{
    return m_item ? m_item->BoundingBoxInWorld(nullptr).TransformedBy(NetXform()) : BBox();
}

bool QVxTRHintPreviewSelectFilterItem::GetString(CString& text)
{
    text = L"Excuse me.\n";
    return true;
}

// --- Sketches --------------------------------------------------------------------------------------------------------

namespace {
std::vector<QVxSketchPreviewNode*>& GetSketchPreviews()
{
    // These pointers own nothing; the destructor of a node must take it out, or Find would read a
    // dead node.
    static std::vector<QVxSketchPreviewNode*> nodes;
    return nodes;
}
} // namespace

QVxSketchPreviewNode::QVxSketchPreviewNode(const TQuRef<KYxPlanarSketch>& sketch) : WUxSketchNode(sketch)
{
    GetSketchPreviews().push_back(this);
    // While the base is being constructed this class's Update can't run yet, so the identity
    // matrix is set from here.
    Update();
}

QVxSketchPreviewNode::~QVxSketchPreviewNode()
{
    std::erase(GetSketchPreviews(), this);
}

void QVxSketchPreviewNode::Update()
{
    // The base goes first, so that whatever matrix it leaves is replaced.
    WUxSketchNode::Update();
    SetMatrix(PkGeMatrix3d::kIdentity); // the node around it says where it stands
}

// With several nodes for one sketch the oldest is returned, and with none an empty reference.
TQuRef<QVxSketchPreviewNode> QVxSketchPreviewNode::Find(const TQuRef<KYxPlanarSketch>& sketch)
{
    for (QVxSketchPreviewNode* node : GetSketchPreviews())
        if (node->GetSketch() == sketch)
            return TQuRef<QVxSketchPreviewNode>(node);
    return {};
}
