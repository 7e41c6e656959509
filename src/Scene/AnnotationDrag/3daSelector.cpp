/*
 * Decides what a hit on an annotation selects and what can be dragged from there. The OnSelection
 * that gets the context lets the other one build the selection for the annotation's kind, filter
 * it and give it a manipulator by kRules. Then it compares the result with the selection set, so
 * that an annotation hit at several items stays selected once, with the more useful manipulator. A
 * rule is found by the annotation's type, the sort of the item and its tag. The static extension
 * gives this selector to annotation nodes that have none.
 */
#include "Scene/AnnotationDrag/3daSelector.h"

#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "Scene/AnnotationDrag/WeldSymbolManipulators.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListText.h"
#include "VOData/NodeExtension.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/GeneralNoteState.h"
#include "Ze/DisplayListHotPoint.h"

namespace {
// The sorts of items by which an annotation can be selected; a hit on an item of another class
// selects nothing.
enum class Item : uint8_t
{
    HotPoint,
    Line, // the dimension line too, whatever its form
    Mesh,
    Text,
};

constexpr int kAnyTag = -1;
constexpr int kArrowHead = 0; // that is drawn in lines

// What belongs to an item with that tag. Of a leader the tag is the part that was hit.
struct PickRule
{
    ZEx3daType type;
    Item item;
    // Compared with the item's whole id for dimensions, and with what AnalyzeItemID returns for
    // the others.
    int tag;
    // Null where nothing can be dragged. The function may return null too, and the annotation is
    // then only selected.
    std::unique_ptr<VOxManipulator> (*manipulator)(QVx3daSelection& selection);
    long primitive = 0;
};

// One function for each pair of manipulator and rank, so that the rules can hold plain pointers.
// Hot points are given the rank Point, and texts, lines and arrow heads Face.
template <class Manipulator, VOxSelection::EClass rank> std::unique_ptr<VOxManipulator> Make(QVx3daSelection& selection)
{
    return std::make_unique<Manipulator>(&selection, selection.GetNode(), rank);
}

std::unique_ptr<VOxManipulator> MakeAnchor(QVx3daSelection& selection)
{
    // The curve is tried first. An annotation that passes neither test, such as one without
    // references, keeps its selection but gets nothing to drag.
    if (QVx3daCurveAnchorPointManipulator::CanCreateFor(selection))
        return Make<QVx3daCurveAnchorPointManipulator, VOxSelection::Point>(selection);
    if (QVx3daSurfaceAnchorPointManipulator::CanCreateFor(selection))
        return Make<QVx3daSurfaceAnchorPointManipulator, VOxSelection::Point>(selection);
    return nullptr;
}

std::unique_ptr<VOxManipulator> MakeSurfaceAnchor(QVx3daSelection& selection)
{
    // Serves diameters, radii and the notes of holes and threads, whose anchor can be dragged only
    // if it is on a surface.
    return QVx3daSurfaceAnchorPointManipulator::CanCreateFor(selection)
               ? Make<QVx3daSurfaceAnchorPointManipulator, VOxSelection::Point>(selection)
               : nullptr;
}

std::unique_ptr<VOxManipulator> MakeLeaderText(QVx3daSelection& selection)
{
    // The text of a composite's member drags nothing, but its hot points still go by their own
    // rules.
    return selection.IsCompositeMember() ? nullptr : Make<QVx3daLeaderTextManipulator, VOxSelection::Face>(selection);
}

std::unique_ptr<VOxManipulator> MakeNote(QVx3daSelection& selection)
{
    // A note that is on the screen can be selected but not dragged, and so can one without this
    // state.
    const auto state = selection.GetAnnotation()->GetState<ZEx3daGeneralNoteState>();
    return state && !state->IsOnScreen() ? Make<QVx3daGeneralNoteManipulator, VOxSelection::Face>(selection) : nullptr;
}

constexpr auto kText = &Make<QVx3daDimTextManipulator, VOxSelection::Face>;
constexpr auto kEdit = &Make<QVx3daDimEditManipulator, VOxSelection::Face>;
constexpr auto kElbow = &Make<QVx3daDimElbowManipulator, VOxSelection::Point>;
constexpr auto kRoot = &Make<QVx3daRootPointManipulator, VOxSelection::Point>;

// The line is a template argument because a rule's function gets nothing but the selection. Make
// doesn't fit here, as this manipulator's constructor takes the line too.
template <QVx3dSymbolModifyLandingLineRequest::EModificationType line>
std::unique_ptr<VOxManipulator> MakeLanding(QVx3daSelection& selection)
{
    return std::make_unique<QVx3daLandingLineManipulator>(&selection, selection.GetNode(), line, VOxSelection::Point);
}
constexpr auto kLanding = &MakeLanding<QVx3dSymbolModifyLandingLineRequest::LandingLine>;
constexpr auto kSecondLanding = &MakeLanding<QVx3dSymbolModifyLandingLineRequest::SecondLandingLine>;

using enum ZEx3daType;
using Leader = ZExLeaderNodeTree;

// The first rule that fits counts. Other items select the annotation and drag nothing.
constexpr PickRule kRules[] = {
    {LinearDimension, Item::Line, 5, kText},
    {LinearDimension, Item::Line, 6, nullptr, 1},
    {LinearDimension, Item::Line, 7, nullptr, 2},
    {LinearDimension, Item::Line, kArrowHead, kEdit},
    {LinearDimension, Item::Mesh, kAnyTag, kEdit},
    {LinearDimension, Item::Text, kAnyTag, kText},

    {AngularDimension, Item::Line, 3, kText},
    {AngularDimension, Item::Line, 4, nullptr, 1},
    {AngularDimension, Item::Line, 5, nullptr, 2},
    {AngularDimension, Item::Line, kArrowHead, kEdit},
    {AngularDimension, Item::Mesh, kAnyTag, kEdit},
    {AngularDimension, Item::Text, kAnyTag, kText},

    {DiameterDimension, Item::HotPoint, 2, kElbow},
    {DiameterDimension, Item::HotPoint, 10, &MakeSurfaceAnchor},
    {DiameterDimension, Item::Line, 4, kText},
    {DiameterDimension, Item::Line, kAnyTag, kEdit},
    {DiameterDimension, Item::Mesh, kAnyTag, kEdit},
    {DiameterDimension, Item::Text, kAnyTag, kText},

    {RadiusDimension, Item::HotPoint, 1, kElbow},
    {RadiusDimension, Item::HotPoint, 6, &MakeSurfaceAnchor},
    {RadiusDimension, Item::Line, 3, kText},
    {RadiusDimension, Item::Line, kArrowHead, kEdit},
    {RadiusDimension, Item::Mesh, kAnyTag, kEdit},
    {RadiusDimension, Item::Text, kAnyTag, kText},

    {HoleNote, Item::HotPoint, 2, kElbow},
    {HoleNote, Item::HotPoint, 15, kElbow},
    {HoleNote, Item::HotPoint, 10, &MakeSurfaceAnchor},
    {HoleNote, Item::Line, 4, kText},
    {HoleNote, Item::Text, kAnyTag, kText},

    {ThreadNote, Item::HotPoint, 2, kElbow},
    {ThreadNote, Item::HotPoint, 10, &MakeSurfaceAnchor},
    {ThreadNote, Item::Text, kAnyTag, kText},

    {LeaderText, Item::HotPoint, Leader::AnchorPoint, &MakeAnchor},
    {LeaderText, Item::HotPoint, Leader::LeaderNode, kRoot},
    {LeaderText, Item::HotPoint, Leader::LandingLine, kLanding},
    {LeaderText, Item::Text, kAnyTag, &MakeLeaderText},

    {DatumIdentifier, Item::HotPoint, Leader::AnchorPoint, &MakeAnchor},
    {DatumIdentifier, Item::HotPoint, Leader::LeaderNode, kRoot},

    {DatumTarget, Item::HotPoint, Leader::LeaderNode, kRoot},

    {SurfaceTexture, Item::HotPoint, Leader::AnchorPoint, &MakeAnchor},
    {SurfaceTexture, Item::HotPoint, Leader::LeaderNode, kRoot},
    {SurfaceTexture, Item::HotPoint, Leader::LandingLine, kLanding},
    {SurfaceTexture, Item::HotPoint, Leader::SecondLandingLine, kSecondLanding},
    {SurfaceTexture, Item::Text, kAnyTag, &Make<QVx3daSurfaceTextureManipulator, VOxSelection::Face>},

    {ToleranceFrame, Item::HotPoint, Leader::AnchorPoint, &MakeAnchor},
    {ToleranceFrame, Item::HotPoint, Leader::LeaderNode, kRoot},
    {ToleranceFrame, Item::HotPoint, Leader::LandingLine, kLanding},

    {GeneralNote, Item::Text, kAnyTag, &MakeNote},

    {PlainWeldSymbol, Item::HotPoint, Leader::AnchorPoint, &MakeAnchor},
    {PlainWeldSymbol, Item::HotPoint, Leader::LeaderNode,
     &Make<QVxWeldSymbolOriginPointManipulator, VOxSelection::Point>},
    {SymbolOfWeld, Item::HotPoint, Leader::AnchorPoint,
     &Make<QVxWeldSymbolAnchorPointManipulator, VOxSelection::Point>},
    {SymbolOfWeld, Item::HotPoint, Leader::LeaderNode, &Make<QVxWeldSymbolOriginPointManipulator, VOxSelection::Point>},
};

std::optional<Item> Sort(VOxDisplayListItem* item)
{
    // The first class that fits counts. A null item fits none and gives nullopt.
    if (dynamic_cast<ZExDisplayListHotPoint*>(item))
        return Item::HotPoint;
    if (dynamic_cast<VOxDisplayListCurve*>(item))
        return Item::Line;
    if (dynamic_cast<VOxDisplayListText*>(item))
        return Item::Text;
    if (dynamic_cast<VOxDisplayListMesh*>(item))
        return Item::Mesh;
    return std::nullopt;
}

const PickRule* FindRule(const ZEx3DAnnotation& annotation, Item item, uint32_t tag)
{
    // The id of a leader's item also holds the node that was hit, which GetPickedNode reads from
    // it, so only the part is compared here.
    const bool isLeader = !annotation.IsDimension();
    for (const PickRule& rule : kRules)
        if (rule.type == annotation.GetAnnotationType() && rule.item == item &&
            (rule.tag == kAnyTag || rule.tag == int(isLeader ? Leader::AnalyzeItemID(tag) : tag)))
            return &rule;
    return nullptr;
}

class AnnotationNodeUIEx : public VOxNodeExtension
{
public:
    // Ties the extension to the class of annotation nodes, on which the static_cast in SetSelector
    // relies.
    AnnotationNodeUIEx() : VOxNodeExtension(QVx3DAnnotationNode::_GetMeta()) {}

    void SetSelector(VOxDisplayListNode& node) override
    {
        // A selector that the node already has is kept, so a second call changes nothing.
        if (!node.GetSelector())
            node.SetSelector(std::make_unique<QVx3daSelector>(static_cast<QVx3DAnnotationNode*>(&node)));
    }
};
// Not used by name: it exists so that its constructor runs when the module is loaded.
const AnnotationNodeUIEx s_annotations;
} // namespace

bool QVx3daSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    const QVx3daKind* kind = QVx3daKind::Of(*m_node);
    // The path has to pass, and then one of three classes is enough: the kind's own selection, its
    // base, or that of annotations in general. This is only a first sieve, as OnSelection asks the
    // filter again with the finished selection.
    return kind && filter->PreQualify(path) &&
           (filter->PreQualify(*kind->selection) || filter->PreQualify(*kind->base) ||
            filter->PreQualify(typeid(QVx3daSelection)));
}

bool QVx3daSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                 VOxDLSelectionContext* context, PkGePoint3d& point)
{
    *selection = nullptr;
    const bool isHotPoint = Sort(item) == Item::HotPoint;
    // A window ignores hot points, but can still select the annotation by its lines, texts or
    // meshes.
    if (!context || (isHotPoint && context->IsWindow()))
        return false;
    VOxSelectionContextBase& scene = *context->GetSceneContext();
    VOxScenePath path = scene.Path();
    if (!OnSelection(selection, item, path, scene.GetSelectionFilter(), point))
        return false;
    // The other overload returns true only with a QVx3daSelection, so this cast succeeds.
    const auto made = DynamicCast<QVx3daSelection>(*selection);
    for (const SmartPtr<ZOxSelection>& each : ZOxSelectionSet::List(scene.GetSelectionSet()->GetSelections())) {
        const auto known = DynamicCast<QVx3daSelection>(each);
        if (!known || !known->IsEqual(*selection))
            continue;
        const bool isOnText = known->IsOnText() || made->IsOnText(); // whatever else of it lies there
        // Both are told, since it is only decided below which of them stays.
        known->SetOnText(isOnText);
        made->SetOnText(isOnText);
        // The known selection stays if the new hit has nothing to drag, or if the known one has a
        // manipulator already and the new hit is no hot point. So a text hit after a bend changes
        // nothing, while a bend hit after the text takes over, provided that it got a manipulator.
        if (!made->GetManipulator() || (known->GetManipulator() && !isHotPoint)) {
            *selection = nullptr;
            // The caller gets no new selection, but the annotation remains selected through the
            // known one.
            return false;
        }
        // The new selection replaces this one; with both in the set the annotation would be
        // selected twice.
        scene.GetSelectionSet()->Remove(each);
    }
    return true;
}

bool QVx3daSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                                 ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    const QVx3daKind* kind = QVx3daKind::Of(*m_node);
    const std::optional<Item> sort = Sort(item);
    if (!kind || !sort)
        return false;
    PkGeMatrix3d toNode;
    item->GetNetXform(toNode);
    // The hit goes through the item's net transform before the kind sees it; the caller's point
    // stays as it was.
    const SmartPtr<QVx3daSelection> made = kind->pick(m_node, path, toNode * point);
    // When the filter refuses, *selection is left alone; the overload above has already set it to
    // null.
    if (!filter->Qualify(SmartPtr<ZOxSelection>(made)))
        return false;
    // GetPickedNode reads this item when a drag starts, and couldn't tell without it which bend or
    // end was hit.
    made->SetPickedItem(TQuRef<VOxDisplayListItem>(item));
    made->SetOnText(sort == Item::Text);
    if (const PickRule* rule = FindRule(*m_node->GetAnnotation(), *sort, item->GetId())) {
        // Set even if nothing can be dragged, since the rules that name a primitive have no
        // manipulator.
        if (auto* dimension = dynamic_cast<QVx3daDimSelection*>(made.get()))
            dimension->SetActivePrimitiveFlag(rule->primitive);
        // Where no manipulator is set, the overload above prefers an equal selection that is
        // already in the set.
        if (rule->manipulator && CanManipulate())
            if (std::unique_ptr<VOxManipulator> manipulator = rule->manipulator(*made))
                made->SetManipulator(std::move(manipulator));
    }
    *selection = made;
    return true;
}

bool QVx3daSelector::CanManipulate() const
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    // Annotations of other documents can't be dragged, and none can while a sketch, flat or in
    // space, is active. Selecting them still works, because this is asked only before a
    // manipulator is made.
    return document && document == KAxDocUtil::DocumentOf(m_node->GetAnnotation()) &&
           !document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) &&
           !document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch3d);
}
