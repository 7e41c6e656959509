/*
 * A group of scene nodes with an index over the boxes of its children. Changes to the children are
 * only noted; UpdateChildren brings the index up to date when bounds, a selection or a drawing
 * that leaves out nodes ask for it. Children whose box depends on the view stay out of the tree in
 * a list of their own, and are asked anew each time. Selecting and drawing can change the scene,
 * so both work on lists that such a change doesn't touch.
 */
#include "VOData/GroupNode.h"

#include "VOData/NodeExtension.h"
#include "VOData/Prefetch.h"
#include "VOData/RenderContext.h"
#include "VOData/SelectionContext.h"
#include "tqu/DumpRef.h"
#include "tqu/ValueImpl.h"

TQU_TRANSIENT_META_IMPL(VOxGroupNode, VOxSceneNode)
TQU_TRANSIENT_META_IMPL(VOxSceneRoot, VOxGroupNode)

class VOxGroupNode::Children
{
public:
    struct Hit
    {
        TQuRef<VOxSceneNode> node;
        bool isWhole;
    };

    // Where a child is, so that a drawing that leaves it out needn't look at it.
    struct Place
    {
        PkGePoint3d middle;
        double size = -1; // not known, or not the same in every view
    };

    explicit Children(VOxGroupNode* group) : m_group(group) {}

    const std::vector<TQuRef<VOxSceneNode>>& GetViewDependent() const { return m_viewDependent; }
    BBox GetBounds() { return m_tree.GetBounds(); } // without those

    // A child may be noted several times, or be removed before the next Update; UpdateBox copes
    // with both.
    void Changed(VOxSceneNode& child) { m_changed.emplace_back(&child); }
    void Replace(size_t index, size_t count, std::span<const TQuRef<VOxSceneNode>> children);
    void Update();

    std::vector<Hit> Find(const VOxSelectionContextBase& context);
    // Shared, so that a drawing can go on with its list after a change has dropped it here.
    std::shared_ptr<const std::vector<Place>> GetPlaces(); // in the group's order

private:
    // In place of a box's number.
    static constexpr int kNone = -1;          // the node is deleted, but may come back
    // Like kNone it must stay negative: numbers from 0 on belong to the tree, and GetPlaces tells
    // them apart by that.
    static constexpr int kViewDependent = -2; // no box holds for every view

    struct Known
    {
        int number = kNone;  // of the box
        bool isTold = false; // that this is one of its parents. A node may have thousands of them.
    };

    void Forget(const TQuRef<VOxSceneNode>& child);
    void TakeBox(const TQuRef<VOxSceneNode>& child, int& number);
    void UpdateBox(const TQuRef<VOxSceneNode>& child);

    TQuRef<VOxGroupNode> m_group;
    // m_known repeats the group's own vector entry by entry, so an index into one holds for the
    // other.
    std::vector<TQuRef<VOxSceneNode>> m_known, m_changed, m_viewDependent;
    std::unordered_map<TQuRef<VOxSceneNode>, Known> m_children;
    std::vector<TQuRef<VOxSceneNode>> m_nodes; // by the numbers of their boxes
    VOxBoundingTree m_tree;
    std::shared_ptr<const std::vector<Place>> m_places; // null after a change
};

void VOxGroupNode::Children::Replace(size_t index, size_t count, std::span<const TQuRef<VOxSceneNode>> children)
{
    m_places = nullptr;
    const auto gone = m_known.begin() + index;
    // The old entries go before the new ones come, so a child that is in both starts afresh and is
    // added to the changed ones again.
    std::for_each(gone, gone + count, [this](const TQuRef<VOxSceneNode>& child) { Forget(child); });
    m_known.insert(m_known.erase(gone, gone + count), children.begin(), children.end());
    // A child that is known already, such as one that occurs twice, keeps its single entry and
    // box.
    for (const TQuRef<VOxSceneNode>& child : children)
        if (m_children.try_emplace(child).second)
            m_changed.push_back(child);
}

void VOxGroupNode::Children::Update()
{
    if (m_changed.empty())
        return;
    m_places = nullptr;
    // The list is emptied first: a change that is reported while a box is computed goes into the
    // new one, for the next Update, and doesn't disturb this loop.
    for (const TQuRef<VOxSceneNode>& child : std::exchange(m_changed, {}))
        UpdateBox(child);
}

std::shared_ptr<const std::vector<VOxGroupNode::Children::Place>> VOxGroupNode::Children::GetPlaces()
{
    if (m_places)
        return m_places;
    auto places = std::make_shared<std::vector<Place>>(m_known.size());
    // Hidden, deleted and view-dependent children have no box in the tree. They keep the size -1,
    // as do those with an empty box, and Render then doesn't judge them by size.
    for (size_t i = 0; i < m_known.size(); ++i)
        if (const auto found = m_children.find(m_known[i]); found != m_children.end() && found->second.number >= 0)
            if (const BBox& box = m_tree.GetBox(found->second.number); !box.IsEmpty())
                (*places)[i] = {box.Center(), box.Diagonal()};
    return m_places = places;
}

void VOxGroupNode::Children::Forget(const TQuRef<VOxSceneNode>& child)
{
    const auto found = m_children.find(child);
    if (found == m_children.end())
        return;
    // Before the entry is erased, since the number is part of it.
    TakeBox(child, found->second.number);
    m_children.erase(found);
    if (child)
        std::erase(child->m_parents, m_group);
}

void VOxGroupNode::Children::TakeBox(const TQuRef<VOxSceneNode>& child, int& number)
{
    if (number == kViewDependent)
        std::erase(m_viewDependent, child);
    else if (number != kNone)
        m_tree.Remove(number);
    number = kNone;
}

void VOxGroupNode::Children::UpdateBox(const TQuRef<VOxSceneNode>& child)
{
    // The child may have left the group after its change was noted.
    const auto found = m_children.find(child);
    if (found == m_children.end())
        return;
    auto& [number, isTold] = found->second;
    if (!child) {
        TakeBox(child, number);
        return;
    }

    // Once for each entry, which spares a search through the parents. Forget takes the group out
    // again.
    if (!std::exchange(isTold, true))
        child->m_parents.push_back(m_group);
    // The child's own flag, not the one of the entry above.
    child->m_isTold = false;

    // Just the box goes. The entry stays, so a later change can bring the child back into the
    // tree.
    if (child->IsHiddenEverywhere()) {
        TakeBox(child, number);
        return;
    }
    const bool isViewDependent = child->IsViewDependent();
    // The child has changed sides and must leave the old place, tree or list, before it enters the
    // other.
    if (isViewDependent != (number == kViewDependent))
        TakeBox(child, number);
    if (isViewDependent) {
        // If it is in the list already the number is kViewDependent, and it isn't added twice.
        if (number == kNone)
            m_viewDependent.push_back(child);
        number = kViewDependent;
        return;
    }
    // The child's box is in its own coordinates; the tree holds those of the group. No context is
    // needed, as the box is the same in every view.
    const BBox box = child->BoundingBox(nullptr).TransformedBy(child->Matrix());
    if (number != kNone) {
        m_tree.Update(number, box);
        return;
    }
    number = m_tree.Insert(box);
    // Grows to fit the number and doesn't shrink: number 5 with 3 entries makes 6.
    m_nodes.resize(std::max(m_nodes.size(), size_t(number) + 1));
    m_nodes[number] = child;
}

std::vector<VOxGroupNode::Children::Hit> VOxGroupNode::Children::Find(const VOxSelectionContextBase& context)
{
    std::vector<Hit> hits;
    const auto add = [&](int number, bool isWhole) { hits.push_back({m_nodes[number], isWhole}); };
    if (context.IsWholeInside())
        m_tree.Query(VOxFrustumContext(), add);
    else if (context.IsWindow())
        m_tree.Query(context.GetFrustum(), add);
    else
        m_tree.Query(context.GetPickLine(), add);
    // Without a box there is nothing to test, so these are hits at any place, and none counts as
    // whole.
    for (const TQuRef<VOxSceneNode>& child : m_viewDependent)
        hits.push_back({child, false});
    // In the order in which the nodes came into being, whatever the tree looks like.
    std::sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) { return a.node < b.node; });
    return hits;
}

VOxGroupNode::VOxGroupNode() = default;
// Here, where Children is complete.
VOxGroupNode::~VOxGroupNode() = default;

void VOxGroupNode::AddChild(const TQuRef<VOxSceneNode>& child)
{
    if (!child)
        return;
    m_children.push_back(child);
    child->EnterScene();
}

void VOxGroupNode::Destroy()
{
    // Goes through a copy, since deleting a child may change the vector. Groups below destroy
    // their own children first, and this group goes last.
    for (const TQuRef<VOxSceneNode>& child : std::vector(m_children.Get()))
        if (const auto group = TQuRefCast<VOxGroupNode>(child))
            group->Destroy();
        else
            TQuRefDeleteTarget(child);
    TQuRefDeleteTarget(TQuRef<VOxGroupNode>(this));
}

void VOxGroupNode::Accept(VOxVisitor& visitor)
{
    // The visitor decides whether to go below this node. The copy lets it change the children
    // meanwhile.
    if (visitor.Visit(*this))
        for (const TQuRef<VOxSceneNode>& child : std::vector(m_children.Get()))
            if (child)
                child->Accept(visitor);
}

std::vector<TQuDumpRef> VOxGroupNode::Dump_Children(int relation, std::wstring& label) const
{
    std::vector<TQuDumpRef> children = VOxSceneNode::Dump_Children(relation, label);
    if (relation == IDumpObj::Children)
        children.insert(children.end(), m_children.begin(), m_children.end());
    return children;
}

void VOxGroupNode::Invalidate(bool withChildren, int change)
{
    VOxSceneNode::Invalidate(withChildren, change);
    if (withChildren)
        for (const TQuRef<VOxSceneNode>& child : m_children)
            if (child)
                child->Invalidate(true, change);
}

void VOxGroupNode::OnEntriesReplaced(const TQuMember& vector, size_t index, size_t removed, size_t added)
{
    if (&vector != &m_children)
        return;
    // Without an index there is nothing to do: UpdateChildren builds it later from the whole
    // vector.
    if (m_index)
        m_index->Replace(index, removed, std::span(m_children.Get()).subspan(index, added));
    OnContentChanged();
}

void VOxGroupNode::ChildChanged(VOxSceneNode& child)
{
    // The box isn't computed here, only when somebody asks for the children.
    if (m_index)
        m_index->Changed(child);
    BoundsChanged();
    OnContentChanged();
}

// Null when there are no children.
VOxGroupNode::Children* VOxGroupNode::UpdateChildren()
{
    if (m_children.empty())
        m_index = nullptr;
    else if (!m_index) {
        m_index = std::make_unique<Children>(this);
        // A new index starts empty and takes in the whole vector as if it had just been added.
        m_index->Replace(0, 0, m_children.Get());
    }
    if (m_index)
        m_index->Update();
    return m_index.get();
}

BBox VOxGroupNode::BoundingBox(VOxSceneContext* context)
{
    Children* children = UpdateChildren();
    if (!children)
        return {};
    // The tree covers the children with a fixed box; the others are added for the given context.
    BBox box = children->GetBounds();
    for (const TQuRef<VOxSceneNode>& child : children->GetViewDependent())
        box.Extend(child->BoundingBox(context).TransformedBy(child->Matrix(context)));
    return box;
}

BBox VOxGroupNode::BoundingBoxViewDependent(VOxSceneContext* context)
{
    BBox box;
    if (Children* children = UpdateChildren())
        for (const TQuRef<VOxSceneNode>& child : children->GetViewDependent())
            box.Extend(child->BoundingBoxViewDependent(context).TransformedBy(child->Matrix(context)));
    return box;
}

bool VOxGroupNode::IsViewDependent()
{
    const Children* children = UpdateChildren();
    // One such child is enough. The group then counts as view-dependent for its own parents too,
    // and so on upwards.
    return children && !children->GetViewDependent().empty();
}

void VOxGroupNode::Select(VOxSelectionContextBase* context)
{
    Children* children = UpdateChildren();
    if (!children)
        return;
    const std::vector<Children::Hit> hits = children->Find(*context);
    constexpr size_t kTogether = 64; // more would drive each other out of the caches
    // 150 hits are handled as 64, 64 and 22.
    for (auto rest = std::span(hits); !rest.empty(); rest = rest.subspan(std::min(rest.size(), kTogether))) {
        const auto next = rest.first(std::min(rest.size(), kTogether));
        for (const Children::Hit& hit : next)
            VOxPrefetch(hit.node.get(), sizeof(VOxGroupNode) + 32); // most show something
        const VOxPickLine* line = context->IsWindow() ? nullptr : &context->GetPickLine();
        // The steps are the outer loop, so that what one step fetches for a node can arrive while
        // the other nodes have their turn, before the next step needs it.
        for (int step = 0; step < kPrefetchSteps; ++step)
            for (const Children::Hit& hit : next)
                if (hit.node)
                    hit.node->Prefetch(line, step);
        // A selection may change the scene, for it can fill a node that nobody has needed before.
        for (const auto& [node, isWhole] : next)
            if (node)
                context->SelectNode(*node, isWhole);
    }
}

void VOxGroupNode::Render(VOxRenderContext* context)
{
    // When nothing is left out, the boxes would be of no use and the index isn't updated for them.
    Children* children = context->LeavesOutNodes() ? UpdateChildren() : nullptr;
    if (!children) {
        for (const TQuRef<VOxSceneNode>& child : m_children)
            if (child)
                context->RenderNode(*child);
        return;
    }
    const auto places = children->GetPlaces();
    // Drawing may change the children, while places keeps its old length; the smaller count stays
    // within both.
    for (size_t i = 0; i < std::min(places->size(), m_children.size()); ++i) {
        const auto& [middle, size] = (*places)[i];
        // Size 0 is known, too: a box that is a single point.
        const bool isKnown = size >= 0;
        if (isKnown && !context->IsLargeEnough(middle, size))
            continue;
        // A known child has passed the test of its size here. One without a known size goes the
        // usual way.
        if (const TQuRef<VOxSceneNode>& child = m_children[i])
            isKnown ? context->RenderLargeNode(*child) : context->RenderNode(*child);
    }
}
