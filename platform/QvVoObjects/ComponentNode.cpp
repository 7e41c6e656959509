/*
 * Keeps the scene node of a part or assembly in step with its model. Events only collect objects
 * in m_changed; Update then adds those affected by settings, styles or the pictures they appear
 * in, and makes, refreshes or removes their nodes through the callbacks of their kind. A change
 * count shared by all component nodes tells when a list of children outside cached graphics is
 * stale. Select and Render go by that list when the path has cached graphics, and otherwise treat
 * the node as a plain group.
 */
#include "QvVoObjects/ComponentNode.h"

#include "KU/StylesCollection.h"
#include "KU/TextStyleManager.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "QvVoObjects/Assembly/CachedGraphics.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/DataUtil.h"
#include "VOData/RenderContext.h"
#include "VOData/SelectionContext.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Suppression.h"

TQU_TRANSIENT_META_IMPL(QVxComponentNode, VOxGroupNode)

TQuRef<QVxComponentNode> QVxComponentNode::GetNodeOf(const TQuRef<KYxComponent>& component)
{
    auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component);
    if (node || !component)
        return node;
    TQuSegment& segment = TQu::DatabaseOf(component)->TransientSegment();
    if (const auto part = TQuRefCast<KYxPart>(component))
        node = TQuNew<QIxPartNode>(segment, part);
    else if (const auto assembly = TQuRefCast<KYxAssembly>(component))
        node = TQuNew<WOxAssmNode>(segment, assembly);
    // Not done in the constructor, since a virtual call to OnUpdated from there wouldn't reach the
    // override of a derived class.
    if (node)
        node->Update();
    return node;
}

// GetValueStyle reads m_component, so that member must stay declared before m_valueStyle.
QVxComponentNode::QVxComponentNode(const TQuRef<KYxComponent>& component)
    : m_component(component), m_hiddenKinds(component->GetHiddenKinds()), m_valueStyle(GetValueStyle())
{
    VOxDataUtil::GetSceneTagMap().AttachScene(component, TQuRef<VOxSceneNode>(this));
    // Objects that exist already send no Added event, so they are entered as changed and the first
    // Update makes their nodes.
    component->GetSegment()->ForEach([this](TQuIDed& each) {
        if (auto* object = dynamic_cast<KYxNode*>(&each))
            if (QVxObjectKinds::Get(*object, &QVxObjectKind::newSceneNode))
                m_changed.insert(Object(object));
    });
    constexpr uint64_t events =
        TQuEventMask(KYxNodeEvent::Added) | TQuEventMask(KYxNodeEvent::Removed) | TQuEventMask(KYxNodeEvent::Changed);
    TQuNotifier::NotifyOnEventTo(component, *this, events & kAfterChange);
}

bool QVxComponentNode::OnEvent(TQuEvent& event)
{
    // Within a transaction this only takes note. An object that changes ten times is in the set
    // once and is updated once.
    m_changed.insert(Object(&static_cast<KYxNodeEvent&>(event).GetNode()));
    return false;
}

void QVxComponentNode::Update()
{
    // Undo may have taken this node away, with the component that it shows.
    if (!TQuRef<QVxComponentNode>(this) || !m_component)
        return;
    const bool haveRepresentationsChanged = std::exchange(m_seenRepresentations, ZOxRepresentation::GetChangeCount()) !=
                                            ZOxRepresentation::GetChangeCount();
    const uint64_t styles =
        ZOxStyle::GetChangeCount() + ZOxStylesCollection::GetChangeCount() + VOxTextStyleManager::GetChangeCount();
    const bool haveStylesChanged = std::exchange(m_seenStyles, styles) != styles;
    if (haveRepresentationsChanged || haveStylesChanged) // another design view may write larger
        for (const auto& [object, known] : m_known)
            if (object && known.node && QVxObjectKinds::Get(*object, &QVxObjectKind::showsValues))
                m_changed.insert(object);
    // FollowSettings stands first so that it runs even when objects have changed: it also stores
    // the new settings and adds to m_changed.
    if (!FollowSettings() && m_changed.empty()) {
        if (haveRepresentationsChanged)
            m_hiddenBodies.Update(*this);
        return;
    }
    // Emptied before the work starts, so that what is reported meanwhile waits for the next Update
    // instead of getting lost.
    std::set<Object> changed = std::exchange(m_changed, {});
    // The loop runs over a copy because the set grows. This goes one step only: if B shows A and C
    // shows only B, a change of A adds B but not C.
    for (const Object& object : std::vector(changed.begin(), changed.end()))
        if (const auto known = m_known.find(object); known != m_known.end())
            changed.insert(known->second.shownBy.begin(), known->second.shownBy.end());
    // Objects that follow the model are set aside, and all of them are updated on each pass that
    // gets this far, after the others, so that they find the other nodes up to date.
    for (const Object& object : changed)
        if (object && QVxObjectKinds::Get(*object, &QVxObjectKind::followsModel))
            m_followers.insert(object);
        else
            Update(object);
    for (const Object& object : m_followers)
        Update(object);
    // Comes after the loop, which has already removed the nodes of followers that are no longer
    // there.
    std::erase_if(m_followers, [](const Object& each) { return each.IsGone() || (each && !IsThere(*each)); });
    if (m_known.size() > m_sizeToClean)
        ForgetLost();
    if (m_dimensions)
        m_dimensions->Update();
    // Makes the uncached lists of all components stale, since an assembly's list depends on those
    // of the components below it.
    ++s_changeCount;
    OnUpdated();
    m_hiddenBodies.Update(*this);
}

void QVxComponentNode::ShowDimensions(const std::vector<TQuRef<KYxFeature>>& features)
{
    if (!m_dimensions) {
        // This node isn't entered in m_objectNodes, so ShowsObject is false for it.
        m_dimensions = TQuNew<QVxFeatureDimNode>(*GetSegment());
        AddChild(m_dimensions);
    }
    m_dimensions->Show(features);
}

QVxComponentNode::ValueStyle QVxComponentNode::GetValueStyle() const
{
    const TQuRef<KYxUnitManager> units = m_component->GetUnitManager();
    const TQuRef<KYxDimensionSettings> settings = KYxDimensionSettings::Of(*TQu::DatabaseOf(m_component));
    // A document without units or settings gets the default style. When they turn up later, the
    // style differs and the values are written anew.
    if (!units || !settings)
        return {};
    return {units->System(), units->DisplaySettings(), settings->GetDisplay(), settings->GetStandardTolerances(),
            (m_component->GetHiddenKinds() & KYX_SKETCH_DIMENSIONS) != 0};
}

bool QVxComponentNode::FollowSettings()
{
    // The exclusive or leaves just the kinds whose switch was flipped: from 0110 to 0011 it is
    // 0101, and applying that to the old value gives 0011.
    const uint32_t switched = m_hiddenKinds ^ m_component->GetHiddenKinds();
    m_hiddenKinds ^= switched;
    const ValueStyle valueStyle = GetValueStyle();
    const bool isWrittenAnew = !(valueStyle == m_valueStyle);
    m_valueStyle = valueStyle;
    if (!switched && !isWrittenAnew)
        return false;
    // Objects without a node are passed over, as there is nothing to write anew.
    for (const auto& [object, known] : m_known) {
        if (!object || !known.node)
            continue;
        const auto getSwitches = QVxObjectKinds::Get(*object, &QVxObjectKind::getSwitches);
        if ((getSwitches && getSwitches(*object) & switched) ||
            (isWrittenAnew && QVxObjectKinds::Get(*object, &QVxObjectKind::showsValues)))
            m_changed.insert(object);
    }
    return true;
}

// A lightweight assembly shows nothing but the bodies of parts, also of those that are loaded all the same.
static bool IsPartInLightweight(const VOxScenePath& path)
{
    const ZOxSceneDoc* const document = KAxDocUtil::GetActiveDocument();
    if (!document || !document->IsLWResolvedState())
        return false;
    bool isBelow = false;
    for (const TQuRef<VOxSceneNode>& each : path)
        if (const auto node = TQuRefCast<QVxComponentNode>(each)) {
            // Components above the active document's own don't count. From that one on, the first
            // part on the path decides.
            isBelow |= TQu::DatabaseOf(node->GetComponent()) == &document->GetTQuDb();
            if (isBelow && TQuRefCast<KYxPart>(node->GetComponent())) {
                const VOxScenePath edited = document->GetEditContext()->GetScenePath(); // shows all that it has
                return edited.IsEmpty() || !path.HasSameRootPath(edited);
            }
        }
    return false;
}

bool QVxComponentNode::IsBesideWork(const VOxScenePath& path)
{
    const auto count = [](const VOxScenePath& nodes) {
        return std::ranges::count_if(nodes, [](const auto& node) { return bool(TQuRefCast<QVxComponentNode>(node)); });
    };
    const ZOxSceneDoc* const document = KAxDocUtil::GetActiveDocument();
    const VOxScenePath edited = document ? document->GetEditContext()->GetScenePath() : VOxScenePath();
    // Without editing in place, assembly and part make two components, so the part is beside the
    // work, while a document's own component alone is not. With editing in place, the path must
    // share the edited root and have as many components: if assembly and subassembly are edited, a
    // part below them is a third and thus beside it.
    return edited.IsEmpty() ? count(path) > 1 : count(path) != count(edited) || !path.HasSameRootPath(edited);
}

VOxScenePath QVxComponentNode::GetPathToComponent(VOxScenePath path)
{
    // Ends with an empty path when no component is on it.
    while (!path.IsEmpty() && !TQuRefCast<QVxComponentNode>(path.Top()))
        path.Pop();
    return path;
}

bool QVxComponentNode::IsHiddenByAssembly(const VOxScenePath& path, uint32_t switches)
{
    if (switches != KYX_CONSTRUCTION_SURFACES && IsPartInLightweight(path)) // surfaces are bodies
        return true;
    // The result lags one component behind. If the assembly hides planes, it sets isHiding, and
    // the part below it then turns isHidden true. What the last component itself hides is left
    // out, because IsSeen has put that into the visibility of its nodes.
    bool isHidden = false, isHiding = false; // what stands below the component at hand
    for (const TQuRef<VOxSceneNode>& each : path)
        if (const auto node = TQuRefCast<QVxComponentNode>(each)) {
            isHidden = isHiding;
            isHiding |= (node->GetComponent()->GetHiddenKinds() & switches) != 0;
        }
    return isHidden;
}

bool QVxComponentNode::IsHiddenByAssembly(const VOxScenePath& path, const TQuRef<KYxNode>& object)
{
    // An object whose kind has no switches is never hidden this way, not even in a lightweight
    // assembly.
    const auto getSwitches = object ? QVxObjectKinds::Get(*object, &QVxObjectKind::getSwitches) : nullptr;
    return getSwitches && IsHiddenByAssembly(path, getSwitches(*object));
}

bool QVxComponentNode::IsThere(const KYxNode& object)
{
    // A kind that can't make a scene node is never there; one without an isThere callback is there
    // as long as the object exists.
    const auto isThere = QVxObjectKinds::Get(object, &QVxObjectKind::isThere);
    return QVxObjectKinds::Get(object, &QVxObjectKind::newSceneNode) && (!isThere || isThere(object));
}

// Asks only the switches of this component. Since one node serves all places of the component,
// what assemblies above it hide depends on the path and is left to IsHiddenByAssembly.
bool QVxComponentNode::IsSeen(const KYxNode& object) const
{
    const auto* feature = dynamic_cast<const KYxFeature*>(&object);
    const auto* follower = dynamic_cast<const KYxFollower*>(&object);
    const auto getSwitches = QVxObjectKinds::Get(object, &QVxObjectKind::getSwitches);
    return object.IsVisible() && (!feature || kyx::IsComputed(*feature)) && !(follower && follower->IsWaiting()) &&
           !(getSwitches && getSwitches(object) & m_hiddenKinds);
}

// Makes, refreshes or removes the node of one object, and first notes in the entries of the
// objects it shows that it shows them. Such an entry may have no node yet, which is why other
// methods test for it.
void QVxComponentNode::Update(const Object& object)
{
    // Also of one that isn't there: these can bring it back.
    if (const auto getShown = object ? QVxObjectKinds::Get(*object, &QVxObjectKind::getShown) : nullptr)
        for (const Object& shown : getShown(*object))
            if (std::vector<Object>& shownBy = m_known[shown].shownBy;
                std::ranges::find(shownBy, object) == shownBy.end())
                shownBy.push_back(object);
    if (!object || !IsThere(*object)) {
        const auto known = m_known.find(object);
        if (known == m_known.end() || !known->second.node)
            return;
        RemoveChild(known->second.node);
        // The entry stays in m_known, with its shownBy list, so the object can get a node again
        // later.
        TQuRefDeleteTarget(known->second.node);
        return;
    }
    // Such a node is made and registered, but it neither becomes a child here nor has its
    // visibility set here.
    const bool isShownByOthers = QVxObjectKinds::Get(*object, &QVxObjectKind::isShownByOthers);
    TQuRef<VOxSceneNode>& node = m_known[object].node;
    if (!node) {
        node = QVxObjectKinds::Get(*object, &QVxObjectKind::newSceneNode)(*GetSegment(), object);
        VOxDataUtil::GetSceneTagMap().AttachScene(object, node);
        m_objectNodes.insert(node);
        if (!isShownByOthers)
            AddChild(node);
    }
    if (!isShownByOthers)
        node->SetVisible(IsSeen(*object));
    // Runs for a new node as well as for a known one.
    if (const auto update = QVxObjectKinds::Get(*object, &QVxObjectKind::updateSceneNode))
        update(*node);
}

void QVxComponentNode::ForgetLost()
{
    std::erase_if(m_known, [](const auto& each) { return each.first.IsGone(); });
    std::erase_if(m_objectNodes, [](const TQuRef<VOxSceneNode>& each) { return each.IsGone(); });
    // The next cleaning waits until the map has more than doubled, so its cost stays small beside
    // that of the growth: with 100 entries left, it comes at 265.
    m_sizeToClean = 2 * m_known.size() + 64;
}

// --- Beside cached graphics ------------------------------------------------------------------------------------------

uint64_t QVxComponentNode::s_changeCount = 0;

void QVxComponentNode::OnEntriesReplaced(const TQuMember& vector, size_t index, size_t removed, size_t added)
{
    VOxGroupNode::OnEntriesReplaced(vector, index, removed, added);
    // Also counts children that are added or removed outside Update, such as those of commands.
    ++s_changeCount;
}

const std::vector<TQuRef<VOxSceneNode>>& QVxComponentNode::GetUncached()
{
    // The stamp is renewed even when the list is stale. A component that stands in many places is
    // thus worked out once per change, and further calls return its list at once.
    if (std::exchange(m_uncachedSince, s_changeCount) == s_changeCount)
        return m_uncached;
    m_uncached.clear();
    for (const TQuRef<VOxSceneNode>& child : GetChildren())
        if (const auto instance = TQuRefCast<WOxComponentInstanceNode>(child)) {
            // An instance is listed if anything below it is uncached, as it is the only way there.
            // Suppressed instances have no component node and drop out.
            const TQuRef<QVxComponentNode> component = instance->GetComponentNode();
            if (component && !component->GetUncached().empty())
                m_uncached.push_back(child);
        } else if (child && !QVxCachedGraphicsUtil::IsCached(*this, child))
            m_uncached.push_back(child);
    return m_uncached;
}

void QVxComponentNode::Select(VOxSelectionContextBase* context)
{
    if (!QVxCachedGraphicsUtil::HasCachedGraphics(context->Path()))
        return VOxGroupNode::Select(context);
    // A copy, because a change of the scene during a pick can rebuild the list that is being
    // walked.
    for (const TQuRef<VOxSceneNode>& node : std::vector(GetUncached())) // picks may change the scene
        if (node)
            context->SelectNode(*node, false);
}

void QVxComponentNode::Render(VOxRenderContext* context)
{
    if (!QVxCachedGraphicsUtil::HasCachedGraphics(context->Path()))
        return VOxGroupNode::Render(context);
    // Nested components come through here again and pick out their own uncached children.
    for (const TQuRef<VOxSceneNode>& node : GetUncached())
        if (node)
            context->RenderNode(*node);
}
