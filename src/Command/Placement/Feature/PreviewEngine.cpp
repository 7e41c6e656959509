/*
 * Shows a feature template in the scene by borrowing the nodes of its document and hanging them
 * below a temporary root. InitializeTree builds the tree, Place moves it, and Show switches
 * between the feature and the computed result, hiding the real body and sketches behind the
 * latter. The providers draw their signs into the display lists of two nodes of the tree. An empty
 * m_base means that there is no tree, and most steps then do nothing. PreviewShutdown has to hand
 * the borrowed nodes back before the temporary ones are destroyed.
 */
#include "Command/Placement/Feature/PreviewEngine.h"

#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "QvSrv/Selection/Sketch/SketchSelection.h"
#include "QvVoObjects/Sketch/SketchNode.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Template/TemplateHints.h"

#include <algorithm>

namespace {
std::unique_ptr<QVxCatalogPlacementData> MakePlacementData(QVxPlacementInterfaceCtx* placement, QVxSpecCatalogType type)
{
    if (type == QVX_PUNCH_TOOL)
        return std::make_unique<QVxPunchToolPlacementData>(placement);
    return std::make_unique<QVxCatalogPlacementData>(placement, type);
}

// Looks at direct children only and takes the first of the type; empty without one.
template <class Node> TQuRef<Node> FindChild(const VOxGroupNode& parent)
{
    for (const TQuRef<VOxSceneNode>& child : parent.GetChildren())
        if (const auto found = TQuRefCast<Node>(child))
            return found;
    return {};
}

template <class Node, class... Arguments> TQuRef<Node> AddNode(VOxGroupNode& parent, Arguments... arguments)
{
    const auto node = TQuNew<Node>(TQu::TransientSegment(), arguments...);
    parent.AddChild(node);
    return node;
}

// The node leaves its parent before it is destroyed. The root has no parent here, so an empty one
// is allowed.
void TakeDown(const TQuRef<VOxGroupNode>& parent, const TQuRef<VOxGroupNode>& node)
{
    if (parent && node)
        parent->RemoveChild(node);
    if (node)
        node->Destroy();
}
} // namespace

QVxFeaturePreviewEngine::QVxFeaturePreviewEngine(QVxProviderCoordinator* coordinator,
                                                 QVxPlacementInterfaceCtx* placement, QVxSpecCatalogType type)
    : m_coordinator(coordinator), m_data(MakePlacementData(placement, type))
{
}

QVxFeaturePreviewEngine::~QVxFeaturePreviewEngine() = default;

// --- The tree --------------------------------------------------------------------------------------------------------

bool QVxFeaturePreviewEngine::InitializeTree(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument,
                                             QVxPlacementCommandType commandType, const VYxBODY& body,
                                             const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix,
                                             bool isShown)
{
    // Comes before the test, since the placement data is needed even when no tree is built, as in
    // a replay.
    m_data->Initialize(viewDocument, sceneDocument, commandType, body, feature, matrix);
    if (!isShown || commandType == QVX_REPLAY)
        return false;
    m_root = TQuNew<QIxCatalogIntermediateNode>(TQu::TransientSegment());

    // The catalog's nodes hang below the root while they show the preview; they belong to the template's document.
    m_base = FindChild<QIxCatalogIntermediateNode>(*sceneDocument->GetSceneRoot());
    // Both nodes are looked up before new children are added to the base.
    m_featureNode = FindChild<QIxCatalogFeatureNode>(*m_base);
    m_part = FindChild<QIxPartNode>(*m_base);
    m_root->AddChild(m_base);
    m_triad = AddNode<QVxTRHintPreviewNode>(*m_base, m_data->GetInterfaceCtx(), QVxTRHintPreviewNode::WithFeature);
    m_intermediate = AddNode<QIxCatalogIntermediateNode>(*m_base);
    m_partParent = AddNode<QIxCatalogIntermediateNode>(*m_base);
    // The part gets a parent of its own, whose matrix can cancel that of the base. PreviewShutdown
    // undoes this move.
    m_base->RemoveChild(m_part);
    m_partParent->AddChild(m_part);
    // Hangs on the root and not on the base, so Place doesn't move these signs.
    m_hintParent = AddNode<QVxTRHintPreviewNode>(*m_root, m_data->GetInterfaceCtx(), QVxTRHintPreviewNode::InPlacement);
    m_hintParent->SetMatrix(m_data->GetPlacementMatrix());

    // What the author of the template had is drawn around the place of its sketch.
    for (const auto& element : m_data->GetInterfaceCtx()->Elements())
        if (const auto place = TQu::FindAttribute<KYxTransformInitialValueAttribute>(*element->GetTemplateArg()))
            m_data->initialValueTransform = place->GetTransform();
    // Together with the matrix of the base this draws the template at the new place relative to
    // the old one. If its sketch stood at x = 10 and is placed at x = 30, the feature appears
    // shifted by 20.
    const PkGeMatrix3d toSketch = m_data->initialValueTransform.inverse();
    m_featureNode->SetMatrix(toSketch);
    m_triad->SetMatrix(toSketch);
    Place(m_data->initialValueTransform);
    Show(Nothing);
    return true;
}

void QVxFeaturePreviewEngine::Place(const PkGeMatrix3d& place)
{
    if (!m_base)
        return;
    m_base->SetMatrix(m_data->GetPlacementMatrix() * place);
    // Cancels the place in the matrix of the base: placement * place * inverse of place leaves the
    // placement alone, so a computed part doesn't move along with the feature.
    m_partParent->SetMatrix(place.inverse());
}

void QVxFeaturePreviewEngine::Show(EShown shown)
{
    if (!m_base)
        return;
    m_shown = shown;
    // Any explicit change of what is shown ends the pause for picking, so ShowResultAgain then has
    // nothing to bring back.
    m_isResultAside = false;
    m_featureNode->SetVisible(shown == Feature && !HasManySketches());
    for (const TQuRef<VOxSceneNode>& child : m_partParent->GetChildren()) // also the dimensions of the result
        child->SetVisible(shown == Result);
    // Only the result replaces the source; every other state has to bring it back, or the part
    // would stay hidden.
    if (shown == Result)
        HideSource();
    else
        ShowSource();
}

void QVxFeaturePreviewEngine::ShowPartForPicking()
{
    // Without a result in view the part is already visible, and nothing must be remembered.
    if (m_shown != Result)
        return;
    Show(Feature);
    // Has to follow Show, which clears the flag.
    m_isResultAside = true;
    InvalidateViews(4, false);
}

void QVxFeaturePreviewEngine::ShowResultAgain()
{
    if (!m_isResultAside)
        return;
    Show(Result);
    InvalidateViews(4, false);
}

// Each sketch identifier among the template's attributes counts as one sketch. With two or more
// the feature isn't drawn by itself, as a single matrix can't put them all in place.
bool QVxFeaturePreviewEngine::HasManySketches() const
{
    const TQuRef<KYxTemplateFeature> feature = m_data->GetTemplate();
    return feature && std::ranges::count_if(TQu::GetAttributes(*feature), [](const auto& attribute) {
                          return bool(TQuRefCast<KYxInterfaceSketchIdentifier>(attribute));
                      }) > 1;
}

void QVxFeaturePreviewEngine::ShowSource()
{
    // The list is emptied before the loop, so no attribute is taken off twice. A node may have
    // gone in the meantime and is then passed over.
    for (const auto& [node, hides] : std::exchange(m_hiddenSources, {}))
        if (node && node->GetAttributeStack()) {
            node->GetAttributeStack()->Remove(hides);
            node->Invalidate(false, VOxSceneNode::Display);
        }
}

// The result stands for the body, or nobody would see what was cut away, and for the sketches of an edited feature.
// Everything else stays in view, also the body in other places of an edited part.
void QVxFeaturePreviewEngine::HideSource()
{
    // A list that isn't empty means that the source is hidden already; a second pass would push
    // the attributes twice. To hide another body, ShowSource has to run first.
    if (!m_hiddenSources.empty() || !m_data->GetDataCtx()->body) // work features change none
        return;
    const VOxSceneTagMap& nodes = VOxDataUtil::GetSceneTagMap();
    // In an assembly the path leads to the edited occurrence; otherwise it is empty and starts at
    // the part itself.
    VOxScenePath part = m_data->GetViewDocument()->GetInPlaceEditor()->GetScenePath();
    if (part.IsEmpty())
        part.Push(nodes.GetScene<QIxPartNode>(m_data->GetSourcePart()));
    const auto hide = [&](const TQuRef<VOxSceneNode>& node) {
        if (!node)
            return;
        // Each node gets an attribute for its own full path, which limits the hiding to this
        // occurrence. It is stored beside the node because ShowSource must remove that very
        // attribute.
        VOxScenePath path = part;
        path.Push(node);
        m_hiddenSources.emplace_back(node, MakeCounted<VOxScenePreviewedAttr>(path));
        node->PushAttribute(m_hiddenSources.back().second);
    };
    hide(nodes.GetScene<QIxBodyNode>(FindBody()));
    // All steps of the placed feature are tried; those without a sketch node give an empty one,
    // which hide ignores.
    if (const TQuRef<KYxTemplateFeature>& placed = m_data->GetPlacedFeature())
        for (const TQuRef<KYxFeature>& step : placed->GetFeatures())
            hide(nodes.GetScene<WUxSketchNode>(step));
}

// Signs go first, while their display lists still exist. Then the source is shown again, the part
// returns from its temporary parent to the base, and only after that are the temporary nodes
// destroyed. Emptying the members at the end lets a second call, such as that from a destructor,
// find no tree to take down.
void QVxFeaturePreviewEngine::PreviewShutdown()
{
    RemoveHintPreview();
    if (m_base) {
        Show(Feature);
        m_partParent->RemoveChild(m_part);
        m_base->AddChild(m_part);
        // Show has hidden it along with the other children of its parent when no result was in
        // view.
        m_part->SetVisible(true);
        TakeDown(m_base, m_intermediate);
        TakeDown(m_base, m_triad);
        TakeDown(m_base, m_partParent);
        // The base belongs to the template's document and mustn't keep the placement.
        m_base->SetMatrix(PkGeMatrix3d::kIdentity);
        m_root->RemoveChild(m_base);
        TakeDown(m_root, m_hintParent);
        TakeDown({}, m_root);
    }
    m_root = m_base = m_partParent = m_intermediate = {};
    m_featureNode = {};
    m_part = {};
    m_triad = m_hintParent = {};
    m_data->Uninitialize();
}

// --- Picks and signs -------------------------------------------------------------------------------------------------

namespace {
// Of a part that is edited in its assembly only that place can be picked, and no other component. Signs always can.
class EditedPlaceFilter : public ZOxEntityFilterItem
{
public:
    explicit EditedPlaceFilter(const VOxScenePath& edited) : ZOxEntityFilterItem(nullptr, true), m_edited(edited) {}

    // Picks that aren't scene selections pass, as there is no path to compare.
    bool Qualify(const SmartPtr<ZOxSelection>& selection) override
    {
        const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
        return !picked || picked->IsA<QVxTRHintPreviewSelection>() || picked->GetPath().HasSameRootPath(m_edited);
    }

private:
    VOxScenePath m_edited;
};
} // namespace

void QVxFeaturePreviewEngine::PreviewFilter(VOxScenePath& path, ZOxSelectionFilter* filter)
{
    // Comes before the test for a tree, because the limit to the edited place also holds when
    // nothing is shown.
    if (const ZOxSceneDoc* document = m_data->GetViewDocument();
        document && document->GetInPlaceEditor()->IsConnected())
        filter->Add(MakeCounted<EditedPlaceFilter>(document->GetInPlaceEditor()->GetScenePath()));
    if (!m_base)
        return;
    // The caller's path is extended down to the template's part, and the entries made below use it
    // to name what is on the preview.
    path.Push(m_base);
    path.Push(m_partParent);
    path.Push(m_part);
    // Picks of the template's part as a whole are filtered while placing, but not while a placed
    // feature is edited.
    if (GetCommandType() != QVX_EDIT_PLACED)
        filter->Add(MakeCounted<VOxEntityFilterItem>(MakeCounted<QIxPartSelection>(path, PkGePoint3d::kOrigin), false));
    // The sketches behind sketch elements get entries of their own, under the same path.
    for (const auto& element : m_data->GetInterfaceCtx()->Elements())
        if (const auto* machinery = dynamic_cast<const QVxSketchElementMachinery*>(element->GetElementMachinery()))
            if (const TQuRef<KYxPlanarSketch> sketch = machinery->PlanarSketch())
                filter->Add(MakeCounted<VOxEntityFilterItem>(
                    MakeCounted<WUxSketchObjectSelection>(sketch, path, PkGePoint3d::kOrigin), false));
}

// Each provider is offered both lists and decides itself which one gets its sign. The provider
// list has to be filled before this.
void QVxFeaturePreviewEngine::InitializeHintPreview()
{
    for (const auto& provider : m_coordinator->InterfaceProviderCtx()->Elements()) {
        if (m_triad)
            provider->CreateDisplay(m_triad->GetDisplayList(), false);
        if (m_hintParent)
            provider->CreateDisplay(m_hintParent->GetDisplayList(), true);
    }
}

void QVxFeaturePreviewEngine::UpdateHintPreview()
{
    for (const auto& provider : m_coordinator->InterfaceProviderCtx()->Elements()) {
        if (m_triad)
            provider->UpdateDisplay(m_triad->GetDisplayList(), false);
        if (m_hintParent)
            provider->UpdateDisplay(m_hintParent->GetDisplayList(), true);
    }
    // Does nothing in this class; engines that have views to redraw override it.
    InvalidateViews(4, false);
}

void QVxFeaturePreviewEngine::RemoveHintPreview()
{
    // An engine can be made without a coordinator, and its destructor still comes through here.
    if (!m_coordinator)
        return;
    for (const auto& provider : m_coordinator->InterfaceProviderCtx()->Elements()) {
        if (m_triad)
            provider->RemoveDisplay(m_triad->GetDisplayList(), false);
        if (m_hintParent)
            provider->RemoveDisplay(m_hintParent->GetDisplayList(), true);
    }
}

// --- Without a preview -----------------------------------------------------------------------------------------------

QVxNonPreviewEngine::QVxNonPreviewEngine(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceCtx* placement)
    : QVxFeaturePreviewEngine(coordinator, placement, QVX_NO_PREVIEW)
{
}

// Runs here and not in the base destructor, where virtual calls would no longer reach overrides of
// the derived engine.
QVxNonPreviewEngine::~QVxNonPreviewEngine()
{
    PreviewShutdown();
}

void QVxNonPreviewEngine::Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument,
                                     QVxPlacementCommandType commandType, const VYxBODY& body,
                                     const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix, bool isShown)
{
    // The signs need the nodes of the tree, so they are created only when it was built.
    if (InitializeTree(viewDocument, sceneDocument, commandType, body, feature, matrix, isShown))
        InitializeHintPreview();
}
