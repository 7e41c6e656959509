/*
 * Draws and picks a tree of items in which lists can hold lists. Drawing goes down through
 * DrawInContext, which puts an item's attributes and place around its OnDraw; a list's OnDraw then
 * does the same for its items. A pick enters at Select, after which SelectItem and OnSelect call
 * each other level by level while the pick volume is carried into each list's coordinates, and
 * hits go through Offer to the selector. Each list keeps the boxes of its items from the first
 * pick on, so a change has to climb the owners through Changed, or picks would go by old places.
 */
#include "VOData/DisplayList.h"

#include "KU/SelectionFilter.h"
#include "VOData/BodyDisplayList.h"
#include "VOData/BoundingTree.h"
#include "VOData/DLSelection.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListNode.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/DisplayListText.h"
#include "VOData/GraphicsContext.h"
#include "VOData/Prefetch.h"
#include "VOData/PrimAttr.h"
#include "tqu/DumpRef.h"

#include <bit>

const TQuMetaType* VOxModelProxy::_GetMeta()
{
    static const TQuMeta<VOxModelProxy> meta("VOxModelProxy", nullptr);
    return &meta;
}

TQU_TRANSIENT_META_IMPL(VOxDisplayListItem, TQuIDed)
TQU_TRANSIENT_META_IMPL(VOxDisplayList, VOxDisplayListItem)

namespace {
// Prefetch also counts on this limit: it keeps one bit of a 32-bit mask for each item of a list
// without a tree, so a larger value needs a wider mask.
constexpr size_t kLongList = 32; // above that it is quicker to search a tree than to look at every item

// Tells whether a pick must skip an item together with all that is inside it. Without attributes
// nothing is off. An invisible item stays off even when selecting is forced; forcing overrules
// only the selectable attribute.
bool IsOff(const SmartPtr<VOxPrimAttrStack>& attributes)
{
    if (!attributes)
        return false;
    const auto visibility = attributes->Find(VOxPrimitiveAttr::Visibility);
    if (visibility && !static_cast<VOxVisibilityPrimAttr&>(*visibility).IsVisible())
        return true;
    const auto selectable = attributes->Find(VOxPrimitiveAttr::Selectable);
    return selectable && !static_cast<VOxSelectablePrimAttr&>(*selectable).IsSelectable() &&
           !VOxPrimAttrCtx::GetForceSelectable();
}
} // namespace

VOxDisplayListItem::VOxDisplayListItem() = default;
VOxDisplayListItem::~VOxDisplayListItem() = default;

// Climbs from the owner to the outermost list and puts each transform in front, so the outermost
// one is applied last. Sizes and turns that depend on the view are not in it; GetXformInView has
// those. The result says whether the matrix differs from the identity.
bool VOxDisplayListItem::GetNetXform(PkGeMatrix3d& matrix) const
{
    matrix.setToIdentity();
    for (TQuRef<VOxDisplayList> list = m_owner; list; list = list->m_owner)
        matrix.preMultBy(list->GetTransform());
    return matrix != PkGeMatrix3d::kIdentity;
}

// With create set, an item without attributes gets an empty stack. That alone does not call
// Changed; whoever then alters the stack has to see to it, as PushAttribute does.
SmartPtr<VOxPrimAttrStack> VOxDisplayListItem::GetAttributes(bool create)
{
    if (!m_attributes && create)
        TakeAttributes(MakeCounted<VOxPrimAttrStack>());
    return m_attributes;
}

void VOxDisplayListItem::SetAttributes(const SmartPtr<VOxPrimAttrStack>& attributes)
{
    TakeAttributes(attributes);
    Changed();
}

// The owner's flag is cleared even when the new stack is null or empty, because it promises that
// no item ever had attributes. Taking them away again does not bring it back.
void VOxDisplayListItem::TakeAttributes(const SmartPtr<VOxPrimAttrStack>& attributes)
{
    m_attributes = attributes;
    if (m_owner)
        m_owner->m_areItemsPlain = false;
}

void VOxDisplayListItem::PushAttribute(const SmartPtr<VOxPrimitiveAttr>& attribute)
{
    GetAttributes(true)->Push(attribute);
    Changed();
}

SmartPtr<VOxPrimitiveAttr> VOxDisplayListItem::FindAttribute(int type) const
{
    return m_attributes ? m_attributes->Find(type) : nullptr;
}

// A proxy of the display list kind also learns which item it stands for. When several items share
// one, it points to the last that took it.
void VOxDisplayListItem::SetModelProxy(const SmartPtr<VOxModelProxy>& proxy)
{
    m_proxy = proxy;
    if (const auto leadingBack = DynamicCast<VOxDLModelProxy>(proxy))
        leadingBack->m_item = TQuRef<VOxDisplayListItem>(this);
}

// Draws the item with its attributes laid over those from outside. Without any, it goes straight
// to OnDraw and saves the pushes. Otherwise both the attribute context and the draw target are
// back in their earlier state on return, so that the next item in the list starts from the same
// point.
void VOxDisplayListItem::DrawInContext(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes, int)
{
    JOxDrawTarget* target = graphics->GetDrawTarget();
    if (!m_attributes || m_attributes->GetAttrs().empty()) {
        if (target && attributes->IsVisible())
            OnDraw(graphics, attributes);
        return;
    }
    // The depth is noted before the push, so that PopTo takes off everything added here, also when
    // the item turns out invisible or there is no target.
    const size_t depth = attributes->GetDepth();
    attributes->Push(*m_attributes);
    if (target && attributes->IsVisible()) {
        target->Push(0, 0);
        target->SetModelingMatrix(Place(*graphics, target->GetModelingMatrix()));
        // With several passes the item is drawn once for each, every time with that pass's
        // attributes on top of its own. Popping to the depth noted here keeps one pass from
        // leaking into the next.
        if (const auto multiPass = FindAttribute(VOxPrimitiveAttr::MultiPass)) {
            const size_t outside = attributes->GetDepth();
            for (const SmartPtr<VOxPrimAttrStack>& pass : static_cast<VOxMultiPassPrimAttr&>(*multiPass).passes) {
                target->Push(0, 0);
                attributes->Push(*pass);
                attributes->Apply(*target);
                OnDraw(graphics, attributes);
                attributes->PopTo(outside);
                target->Pop(0);
            }
        } else {
            attributes->Apply(*target);
            OnDraw(graphics, attributes);
        }
        target->Pop(0);
    }
    attributes->PopTo(depth);
}

// What is turned towards the viewer comes before the plane in which it lay: a face there would hide half of it.
static PkGeMatrix3d TurnToViewer(const VOxDisplayListItem& item, const VOxBillboardPrimAttr& billboard,
                                 const JOxViewTransform& view, const PkGeMatrix3d& toScene)
{
    const PkGeMatrix3d turned = billboard.GetMatrix(view, toScene);
    if (billboard.StaysInPlane())
        return turned;
    // The direction in which the turned item faces, in the coordinates it had before the turn.
    // Moving along it brings the item nearer to the viewer.
    const PkGeVector3d back = turned * PkGeVector3d::kZAxis;
    const BBox box = const_cast<VOxDisplayListItem&>(item).BoundingBox(nullptr); // which changes nothing
    // Only the corners at the lowest z are tried, as those at the highest cannot lie deeper while
    // the item faces upwards. Dividing by back.z turns a depth along z into a way along the view:
    // a corner 2 below the plane with back.z at 0.5 needs a move of 4.
    double depth = 0; // of the corner that is furthest behind
    for (const double x : {box.Min().x, box.Max().x})
        for (const double y : {box.Min().y, box.Max().y})
            depth = std::max(depth, (box.Min().z - (turned * PkGePoint3d{x, y, box.Min().z}).z) / back.z);
    depth = std::min(depth, box.Diagonal()); // a plane that is seen from its edge has no end
    if (depth == 0)
        return turned;
    // In a parallel view a shift towards the viewer does not change the size on the screen, so a
    // translation will do.
    if (!view.IsPerspective())
        return PkGeMatrix3d().setToTranslation(back * depth) * turned;
    const PkGePoint3d eye = toScene.inverse() * view.eye; // from there it looks the same
    // Shrinking about the eye brings the item nearer without changing how it looks. With the
    // centre 10 away and a depth of 2 the factor is 0.8, which puts the centre 8 away. The factor
    // never falls below 0.5, so the item cannot reach the eye.
    const double distance = (eye - turned * box.Center()).dotProduct(back);
    return PkGeMatrix3d().setToScaling(std::max(0.5, 1 - depth / distance), eye) * turned;
}

// What keeps its size or its side towards the viewer has its own place in each view.
PkGeMatrix3d VOxDisplayListItem::Place(const VOxGraphicsContext& graphics, const PkGeMatrix3d& around) const
{
    // The size comes first and the turn second, since the turn is worked out from the matrix that
    // already holds the scaling. SelectItem keeps the same order, so that a pick meets what was
    // drawn.
    PkGeMatrix3d placed = around;
    if (const auto nonScalable = FindAttribute(VOxPrimitiveAttr::NonScalable))
        placed.postMultBy(
            static_cast<VOxNonScalablePrimAttr&>(*nonScalable).GetMatrix(graphics.GetPixelLength().Inside(placed)));
    if (const auto billboard = FindAttribute(VOxPrimitiveAttr::Billboard))
        placed.postMultBy(TurnToViewer(*this, static_cast<VOxBillboardPrimAttr&>(*billboard),
                                       graphics.GetDrawTarget()->GetViewTransform(), placed));
    return placed;
}

// Gives the coordinates around this item, with the view-dependent places of all lists above it but
// not the item's own, which Place adds. The recursion ends at the item without an owner, where the
// node's matrix is taken as it is.
PkGeMatrix3d VOxDisplayListItem::GetXformInView(const VOxGraphicsContext& graphics, const PkGeMatrix3d& node) const
{
    return m_owner ? m_owner->Place(graphics, m_owner->GetXformInView(graphics, node)) * m_owner->GetTransform() : node;
}

// The matrix reaches no further than the outermost list; what a node adds above that is not in it.
BBox VOxDisplayListItem::BoundingBoxInWorld(VOxDLContext* context)
{
    PkGeMatrix3d matrix;
    GetNetXform(matrix);
    return BoundingBox(context).TransformedBy(matrix);
}

BBox VOxDisplayListItem::GetBoxInView(const VOxGraphicsContext& graphics, const PkGeMatrix3d& toScene)
{
    return BoundingBox(nullptr).TransformedBy(Place(graphics, toScene));
}

bool VOxDisplayListItem::IsViewDependent()
{
    return FindAttribute(VOxPrimitiveAttr::NonScalable) || FindAttribute(VOxPrimitiveAttr::Billboard);
}

bool VOxDisplayListItem::OnQualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit)
{
    // Items of a class of their own that know no better count when their box does.
    const BBox box = BoundingBox(nullptr);
    // The centre of the box serves as the hit point and is set even when the answer is no.
    hit = box.Center();
    return frustum.Test(VOxSearchBox(box)) != VOxOverlap::None;
}

void VOxDisplayListItem::Dump_Attributes(TQuDumpAttrs& attributes) const
{
    TQuIDed::Dump_Attributes(attributes);
    std::vector<std::pair<std::wstring, std::wstring>> values;
    AddToDump(values);
    for (const auto& [name, value] : values)
        attributes.AddAttr(name, value);
}

void VOxDisplayListItem::AddToDump(std::vector<std::pair<std::wstring, std::wstring>>& values) const
{
    values.emplace_back(L"Id", std::to_wstring(m_id));
    const auto add = [&](const wchar_t* name, size_t count) { values.emplace_back(name, std::to_wstring(count)); };
    // The first cast that succeeds decides what is shown. Corners are stored three to a triangle,
    // so 36 of them are listed as 12 triangles.
    if (const auto* list = dynamic_cast<const VOxDisplayList*>(this)) {
        add(L"Items", list->GetCount());
    } else if (const auto* entity = dynamic_cast<const VOxBodyDLEntity*>(this)) {
        add(entity->IsFace() ? L"Face" : L"Edge", entity->GetIndex());
        add(L"Points", entity->GetPolyline().size());
        add(L"Triangles", entity->GetMesh().triangles.size() / 3);
    } else if (const auto* mesh = dynamic_cast<const VOxDisplayListMesh*>(this)) {
        add(L"Points", mesh->GetPoints().size());
        add(L"Triangles", mesh->GetCorners().size() / 3);
    } else if (const auto* curve = dynamic_cast<const VOxDisplayListCurve*>(this)) {
        add(L"Points", curve->GetPoints().size());
    } else if (const auto* text = dynamic_cast<const VOxDisplayListText*>(this)) {
        values.emplace_back(L"Text", text->GetText());
    }
}

// An item keeps no places itself, so the news goes to its owner. Without an owner there is nothing
// to do.
void VOxDisplayListItem::Changed()
{
    if (m_owner)
        m_owner->Changed();
}

// What a pick must know of an item to pass it over.
struct VOxDisplayList::Whereabouts
{
    VOxSearchBox box;
    EShape shape;
    bool isViewDependent; // then the box is around everything
};

VOxDisplayList::VOxDisplayList() = default;

VOxDisplayList::~VOxDisplayList()
{
    for (const TQuRef<VOxDisplayListItem>& item : m_items)
        TQuRefDeleteTarget(item);
}

// The item remembers only one owner, the list that took it last. An empty reference is ignored.
void VOxDisplayList::Add(const TQuRef<VOxDisplayListItem>& item, uint32_t id)
{
    if (!item)
        return;
    item->m_owner = TQuRef<VOxDisplayList>(this);
    item->m_id = id;
    m_areItemsPlain &= !item->HasAttributes();
    m_items.push_back(item);
    Changed();
}

// Takes out every entry of the item, should it have been added more than once. The owner is
// cleared before the item may be deleted, and nothing changes when the item is not in the list.
bool VOxDisplayList::Remove(const TQuRef<VOxDisplayListItem>& item, bool deleteItem)
{
    if (!std::erase(m_items, item))
        return false;
    if (item)
        item->m_owner = {};
    if (deleteItem)
        TQuRefDeleteTarget(item);
    Changed();
    return true;
}

// A depth of 0 stays in this list, while -1 counts away from 0 and so sets no limit. A list that
// itself bears the number is removed whole and not searched inside.
bool VOxDisplayList::Remove(uint32_t id, bool deleteItems, int depth)
{
    bool removed = false;
    // The loop runs over a copy because Remove erases from m_items, which would spoil both the
    // iteration and the reference handed to it. The call stands before the "or", so it is made
    // even after an earlier success.
    for (const TQuRef<VOxDisplayListItem>& item : std::vector(m_items)) {
        const auto list = TQuRefCast<VOxDisplayList>(item);
        if (item && item->GetId() == id)
            removed = Remove(item, deleteItems) || removed;
        else if (list && depth)
            removed = list->Remove(id, deleteItems, depth - 1) || removed;
    }
    return removed;
}

// The list is emptied before the first item is deleted, so nothing that a destructor sets off
// finds half-deleted items in it.
void VOxDisplayList::RemoveAll(bool deleteItems)
{
    for (const TQuRef<VOxDisplayListItem>& item : std::exchange(m_items, {})) {
        if (item)
            item->m_owner = {};
        if (deleteItems)
            TQuRefDeleteTarget(item);
    }
    Changed();
}

TQuRef<VOxDisplayListItem> VOxDisplayList::GetItemAt(size_t index) const
{
    return index < m_items.size() ? m_items[index] : TQuRef<VOxDisplayListItem>();
}

// All items of this list are tried before any list inside, so the nearer one wins when a number is
// used twice. Among the inner lists the first that finds something decides. Depth counts as in
// Remove.
TQuRef<VOxDisplayListItem> VOxDisplayList::FindItem(uint32_t id, int depth) const
{
    for (const TQuRef<VOxDisplayListItem>& item : m_items)
        if (item && item->GetId() == id)
            return item;
    if (depth)
        for (const TQuRef<VOxDisplayListItem>& item : m_items)
            if (const auto list = TQuRefCast<VOxDisplayList>(item))
                if (const TQuRef<VOxDisplayListItem> found = list->FindItem(id, depth - 1))
                    return found;
    return {};
}

// The identity is kept as null, so that GetTransform returns the shared kIdentity object itself.
// Scope recognises it by its address and then spares the work of entering.
void VOxDisplayList::SetTransform(const PkGeMatrix3d& transform)
{
    m_transform = transform == PkGeMatrix3d::kIdentity ? nullptr : std::make_unique<const PkGeMatrix3d>(transform);
    Changed();
}

// Places and tree are dropped together, as they number the same items. The lists above must hear
// of it too, because their boxes enclose this one.
void VOxDisplayList::Changed()
{
    m_places.clear();
    m_tree = nullptr;
    if (m_node)
        m_node->Invalidate(false, VOxSceneNode::Bounds);
    VOxDisplayListItem::Changed();
}

void VOxDisplayList::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes)
{
    JOxDrawTarget* target = graphics->GetDrawTarget();
    // The matrix is put back by hand, since a list without attributes is drawn with no Push and
    // Pop around it.
    const PkGeMatrix3d around = target->GetModelingMatrix();
    if (m_transform)
        target->SetModelingMatrix(around * *m_transform);
    DrawItems(graphics, attributes);
    target->SetModelingMatrix(around);
}

void VOxDisplayList::DrawItems(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes)
{
    for (const TQuRef<VOxDisplayListItem>& item : m_items)
        if (item)
            item->DrawInContext(graphics, attributes);
}

// Without a context, view-dependent items are left out, as their extent means nothing without a
// view. An inner list with even one such item is then left out whole.
BBox VOxDisplayList::BoundingBox(VOxDLContext* context)
{
    BBox box;
    for (const TQuRef<VOxDisplayListItem>& item : m_items)
        if (item && (context || !item->IsViewDependent()))
            box.Extend(item->BoundingBox(context));
    return m_transform ? box.TransformedBy(*m_transform) : box;
}

// Asks each item anew with the full matrix down to it, so items that keep their size or turn count
// with the extent they have in this view.
BBox VOxDisplayList::GetBoxInView(const VOxGraphicsContext& graphics, const PkGeMatrix3d& toScene)
{
    const PkGeMatrix3d inside = Place(graphics, toScene) * GetTransform();
    BBox box;
    for (const TQuRef<VOxDisplayListItem>& item : m_items)
        if (item)
            box.Extend(item->GetBoxInView(graphics, inside));
    return box;
}

std::vector<TQuDumpRef> VOxDisplayList::Dump_Children(int relation, std::wstring& label) const
{
    std::vector<TQuDumpRef> children = VOxDisplayListItem::Dump_Children(relation, label);
    if (relation == Children)
        children.insert(children.end(), m_items.begin(), m_items.end());
    return children;
}

bool VOxDisplayList::IsViewDependent()
{
    return VOxDisplayListItem::IsViewDependent() ||
           std::any_of(m_items.begin(), m_items.end(),
                       [](const TQuRef<VOxDisplayListItem>& item) { return item && item->IsViewDependent(); });
}

// Fills the places on the first pick after a change; equal counts mean that they still hold. The
// boxes are in the coordinates of the items, inside the list's transform. A list of 32 items is
// searched one by one, and one of 33 gets a tree.
void VOxDisplayList::FindPlaces()
{
    constexpr double kFar = 1e30;
    static const BBox kAnywhere({-kFar, -kFar, -kFar}, {kFar, kFar, kFar});
    if (m_places.size() == m_items.size())
        return;
    m_places.reserve(m_items.size());
    if (m_items.size() > kLongList)
        m_tree = std::make_unique<VOxBoundingTree>();
    for (const TQuRef<VOxDisplayListItem>& item : m_items) {
        const bool isViewDependent = item && item->IsViewDependent();
        // A view-dependent item gets a box so large that no pick passes it over, and the exact
        // test is left to the item. An empty entry is recorded too, because the position in
        // m_places has to match that in m_items.
        const BBox box = isViewDependent ? kAnywhere : item ? item->BoundingBox(nullptr) : BBox();
        m_places.push_back({VOxSearchBox(box), item ? item->GetShape() : EShape::Any, isViewDependent});
        if (m_tree)
            m_tree->Insert(box); // numbered like the items
    }
}

template <class Volume, class Visit>
void VOxDisplayList::Query(const Volume& volume, bool withBodyEdges, const Visit& visit)
{
    // Body edges are dropped before any test of their box when the selector does not want them.
    const auto isPassedOver = [&](size_t item) { return !withBodyEdges && m_places[item].shape == EShape::BodyEdge; };
    // A view-dependent item is never reported as whole, since its box says nothing about where it
    // appears. It has to be tested itself.
    const auto visitItem = [&](size_t item, bool isWhole) { visit(item, isWhole && !m_places[item].isViewDependent); };
    if (m_tree) {
        m_tree->Query(volume, [&](int item, bool isWhole) {
            if (!isPassedOver(item))
                visitItem(item, isWhole);
        });
        return;
    }
    for (size_t i = 0; i < m_places.size(); ++i) {
        if (isPassedOver(i))
            continue;
        const VOxSearchBox& box = m_places[i].box;
        const VOxOverlap overlap = m_places[i].shape == EShape::Surface ? volume.TestSurface(box) : volume.Test(box);
        if (overlap != VOxOverlap::None)
            visitItem(i, overlap == VOxOverlap::Whole);
    }
}

void VOxDisplayList::Select(VOxSelectionContextBase* context, VOxDisplayListSelector* selector)
{
    VOxDLSelectionContext(context, selector).SelectItem(*this, context->IsWholeInside());
}

void VOxDisplayList::Prefetch(const VOxPickLine* line, int step)
{
    // A tree exists only after FindPlaces has run on a long list, so below this line there are at
    // most 32 places.
    if (m_tree)
        return; // of a long list a pick needs little
    if (step == 1) {
        VOxPrefetch(m_places.data(), m_places.size() * sizeof(Whereabouts));
        VOxPrefetch(m_items.data(), m_items.size() * sizeof(m_items[0]));
    } else if (step == 2) {
        // The surfaces that the line meets. Of other items a pick seldom asks.
        m_prefetched = 0;
        // The line is given in the coordinates around the list, so with a transform it cannot be
        // compared with the boxes and nothing is marked.
        for (size_t i = 0; i < m_places.size() && line && !m_transform; ++i)
            if (m_places[i].shape == EShape::Surface && line->TestSurface(m_places[i].box) != VOxOverlap::None) {
                VOxPrefetch(m_items[i].get(), sizeof(VOxBodyDLEntity));
                // The last step takes the marks from the lowest up and clears each. For items 1
                // and 3 the mask is 10: item 1 is fetched and 8 remains, then item 3 and 0
                // remains.
                m_prefetched |= 1u << i;
            }
    } else
        for (; m_prefetched; m_prefetched &= m_prefetched - 1)
            if (const VOxDisplayListItem* item = m_items[std::countr_zero(m_prefetched)].get())
                item->Prefetch();
}

void VOxDisplayList::OnSelect(VOxDLSelectionContext& context, bool isWholeInside)
{
    // From here to the end of the method the volume is in the coordinates of the items, which both
    // the stored boxes and the calls of SelectItem need.
    const VOxDLSelectionContext::Scope inside(context, GetTransform());

    struct Hit
    {
        size_t index;
        TQuRef<VOxDisplayListItem> item;
        bool isWhole;
    };
    // Hits are gathered first and handed on only after the search, so that a selector that changes
    // the list does not disturb the places or the tree while they are being read.
    std::vector<Hit> hits;
    hits.reserve(8);
    FindPlaces();
    const auto add = [&](size_t index, bool isWhole) { hits.push_back({index, m_items[index], isWhole}); };
    if (isWholeInside)
        Query(VOxFrustumContext(), context.SelectsBodyEdges(), add);
    else if (context.IsWindow())
        Query(context.GetFrustum(), context.SelectsBodyEdges(), add);
    else
        Query(context.GetPickLine(), context.SelectsBodyEdges(), add);

    // In the order of the list. A selector may change the list meanwhile.
    std::sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) { return a.index < b.index; });
    for (const Hit& hit : hits)
        if (hit.item)
            context.SelectItem(*hit.item, hit.isWhole);
}

// For an item that is no list: collects its hit points afresh, then asks for the test that suits a
// window or a line. If the item is already known to be wholly inside, a frustum without limits
// replaces the real one.
void VOxDisplayListItem::OnSelect(VOxDLSelectionContext& context, bool isWholeInside)
{
    PkGePoint3d hit;
    context.StartHitPoints();
    const bool isHit = context.IsWindow()
                           ? OnQualifyWindow(isWholeInside ? VOxFrustumContext() : context.GetFrustum(), hit)
                           : OnQualify(&context, hit);
    if (isHit)
        context.Offer(*this, hit);
}

VOxDLSelectionContext::VOxDLSelectionContext(VOxSelectionContextBase* scene, VOxDisplayListSelector* selector)
    : m_scene(scene), m_selector(selector), m_selectsEdges(selector->SelectsBodyEdges(scene->GetSelectionFilter())),
      m_volume(scene->GetVolume())
{
}

// Compares addresses, not values: only kIdentity itself is skipped. Any other matrix is entered,
// after the volume and the matrix to the node have been saved.
VOxDLSelectionContext::Scope::Scope(VOxDLSelectionContext& context, const PkGeMatrix3d& matrix)
    : m_context(context), m_isEntered(&matrix != &PkGeMatrix3d::kIdentity)
{
    if (!m_isEntered)
        return;
    m_outer.emplace(context.m_volume, context.m_toNode);
    context.m_volume.Enter(matrix);
    context.m_toNode.postMultBy(matrix);
}

// Restores what was saved on entry, so scopes must end in the reverse order of their beginning, as
// local variables do.
VOxDLSelectionContext::Scope::~Scope()
{
    if (m_isEntered)
        std::tie(m_context.m_volume, m_context.m_toNode) = std::move(*m_outer);
}

// Decides whether and where an item is tested. The usual item without attributes goes straight on.
// One that is off ends the search for everything below it, and one that depends on the view is
// tested in a scope with its own place.
void VOxDLSelectionContext::SelectItem(VOxDisplayListItem& item, bool isWholeInside)
{
    if (!item.HasAttributes()) {
        item.OnSelect(*this, isWholeInside);
        return;
    }
    if (IsOff(item.GetAttributes()))
        return;
    const SmartPtr<VOxPrimitiveAttr> nonScalable = item.FindAttribute(VOxPrimitiveAttr::NonScalable),
                                     billboard = item.FindAttribute(VOxPrimitiveAttr::Billboard);
    if (!nonScalable && !billboard) {
        item.OnSelect(*this, isWholeInside);
        return;
    }
    PkGeMatrix3d place;
    if (nonScalable)
        place = static_cast<VOxNonScalablePrimAttr&>(*nonScalable).GetMatrix(m_volume.pixel);
    // Turning needs the view of a draw target. When the scene has no graphics context or target, a
    // billboard is tested unturned.
    const VOxGraphicsContext* graphics = m_scene->GetGraphicsContext();
    if (const JOxDrawTarget* target = billboard && graphics ? graphics->GetDrawTarget() : nullptr)
        place.postMultBy(TurnToViewer(item, static_cast<VOxBillboardPrimAttr&>(*billboard), target->GetViewTransform(),
                                      NetXform() * place));
    const Scope scaled(*this, place);
    // The flag is put back afterwards rather than cleared, because this item may itself lie inside
    // another that is scaled.
    const bool wasScaled = std::exchange(m_isScaled, true);
    item.OnSelect(*this, isWholeInside);
    m_isScaled = wasScaled;
}

void VOxDLSelectionContext::Offer(VOxDisplayListItem& item, PkGePoint3d hit)
{
    // What keeps its size on the screen is hit where it appears, not where its coordinates say.
    if (PkGeMatrix3d net; m_isScaled) {
        // The hit goes to the node's coordinates by the matrix of this view and back by the one
        // without view-dependent parts. Whoever applies GetNetXform later then gets the visible
        // place: if the view doubles the item and the net matrix is the identity, (1, 0, 0)
        // becomes (2, 0, 0).
        item.GetNetXform(net);
        hit.transformBy(m_toNode).transformBy(net.inverse());
    }
    SmartPtr<VOxSelection> selection;
    // The selector can refuse by its result or by leaving the selection empty; only when both are
    // given does the scene receive it.
    if (m_selector->OnSelection(&selection, &item, this, hit) && selection)
        m_scene->AddSelection(selection);
}

bool VOxDisplayListSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    return filter->PreQualify(path);
}

bool VOxDisplayListSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                         VOxDLSelectionContext* context, PkGePoint3d& point)
{
    VOxSelectionContextBase* scene = context->GetSceneContext();
    // The path is copied, so the overload called below may alter it without touching that of the
    // scene.
    VOxScenePath path = scene->Path();
    return OnSelection(selection, item, path, scene->GetSelectionFilter(), point);
}
