/*
 * Chooses a selector by the type of an object and implements how the kinds are shown. Objects of
 * the model are selected through the browser helpers where that is possible, while sketch geometry
 * and pieces that a body no longer has are drawn as shapes. Model shapes are kept in the
 * coordinates of their component and placed by the occurrence; objects of the scene are placed by
 * their scene path instead. Scene nodes and display list items go through the one observer of the
 * manager, so showing one replaces the other.
 */
#include "DebugCommands/Dump/DumpSelectors.h"

#include "DebugCommands/Dump/DumpSelectManager.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/VertexSelection.h"
#include "QvVoObjects/PathUtil.h"
#include "VO/SceneView.h"
#include "VOData/DisplayListItems.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/AssyConstraint.h"
#include "ky/Component/ComponentDef.h"
#include "ky/Family/DeselTable.h"
#include "ky/Part/BrepId.h"
#include "ky/Part/MatchedGeometry.h"
#include "ky/Sketch/Constraint2.h"
#include "ky/Sketch/SketchPattern.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Text/Picture.h"

// --- Objects of the model --------------------------------------------------------------------------------------------

SmartPtr<ZOxSelection> QVxDumpKYxNodeSelector::MakeSelection(const TQuRef<TQuIDed>& object,
                                                             const VOxScenePath& component)
{
    if (!component.IsValid())
        return nullptr;
    // The entry in the browser is preferred. If the browser has none for the object, the node is
    // selected directly.
    const QExAbsPath entry = QVxPathUtil::FindBrowserPath(component, object);
    return entry.IsEmpty() ? QVxBrowserHelper::SelectNode(TQuRefCast<KYxNode>(object), component)
                           : QVxBrowserHelper::MakeSelection(entry);
}

bool QVxDumpKYxNodeSelector::SelectObject()
{
    const SmartPtr<ZOxSelection> selection = MakeSelection(GetObject().As<TQuIDed>(), GetPlace().component);
    Select(selection);
    // Tells whether a selection could be made, not whether the set accepted it. Select copes with
    // null.
    return bool(selection);
}

void QVxDumpKYxComponentInstanceSelector::HighlightWithCoordinates()
{
    Highlight();
    m_visualizer.AddBBox(GetObject().As<KYxComponentInstance>()->GetBounds());
    m_visualizer.Display(GetManager().GetView(), ItemTransform());
}

void QVxDumpKYxComponentInstanceSelector::DrawCoordinates()
{
    const BBox box = GetObject().As<KYxComponentInstance>()->GetBounds();
    // An empty box has no corners to tell, so both labels then stand at the origin of the
    // component.
    ShowLabel(L"Min", box.IsEmpty() ? PkGePoint3d() : box.Min());
    ShowLabel(L"Max", box.IsEmpty() ? PkGePoint3d() : box.Max());
}

void QVxDumpKYxGeometry3Selector::Highlight()
{
    const auto geometry = GetObject().As<KYxGeometry3>();
    // Work features can be selected like by a click. Sketched geometry is drawn as a shape
    // instead, and nothing is seen if it has none.
    if (!geometry->IsSketched())
        SelectObject();
    else if (const std::unique_ptr<PkGeEntity3d> shape = geometry->GetGeometry())
        ShowGeometry(*shape);
}

void QVxDumpKYxGeometry3Selector::DrawCoordinates()
{
    if (const auto point = GetObject().As<KYxPoint3>())
        ShowLabel(L"Point", point->GetPoint());
    const auto curve = GetObject().As<KYxCurve3>();
    const auto circle = GetObject().As<KYxCircle3>();
    // Points are done here, and curves other than circles and lines get no labels. A full circle
    // gets only its center, an arc its center and both ends, a bounded line both ends, and an
    // unbounded line nothing.
    if (!circle && !GetObject().As<KYxLine3>())
        return;
    if (circle)
        ShowLabel(L"Center", circle->GetCenter()->GetPoint());
    if (curve->IsBounded()) {
        ShowLabel(L"Start", curve->GetStartPoint()->GetPoint());
        ShowLabel(L"End", curve->GetEndPoint()->GetPoint());
    }
}

void QVxDumpKYxGeometry2Selector::Highlight()
{
    if (const std::unique_ptr<PkGeEntity3d> shape = GetObject().As<KYxGeometry2>()->GetGeometry())
        ShowGeometry(*shape);
}

void QVxDumpKYxGeometry2Selector::DrawCoordinates()
{
    if (const auto point = GetObject().As<KYxPoint2>())
        ShowPoint(L"Point", point);
    const auto curve = GetObject().As<KYxCurve2>();
    const auto arc = GetObject().As<KYxArc2>();
    if (!arc && !GetObject().As<KYxLine2>())
        return;
    if (arc)
        ShowPoint(L"Center", arc->GetCenter());
    // A closed curve has no ends to label, so a full circle shows just its center.
    if (curve->IsOpen()) {
        ShowPoint(L"Start", curve->GetStartPoint());
        ShowPoint(L"End", curve->GetEndPoint());
    }
}

// The option chooses between three sets of numbers for the same point. Take a sketch whose plane
// lies at z = 5 with its axes along those of the part, and a part moved by 10 in x: the sketch
// point 2/3 is told as 2/3 for Sketch, as 12/3/5 for Global, and as 2/3/5 otherwise.
void QVxDumpKYxGeometry2Selector::ShowPoint(std::wstring_view caption, const TQuRef<KYxPoint2>& point)
{
    const PkGePoint3d inPart = point->GetPosition3d();
    const int32_t type = GetManager().GetOptions().SketchCoordinatesType;
    const PkGePoint3d told = type == QVxDumpDocSelectOptions::Global ? ItemTransform() * inPart : inPart;
    const PkGePoint2d& inSketch = point->GetPosition();
    ShowText(type == QVxDumpDocSelectOptions::Sketch ? FormatCoordinates(caption, {inSketch.x, inSketch.y})
                                                     : FormatCoordinates(caption, {told.x, told.y, told.z}),
             inPart);
}

void QVxDumpKYxPictureSelector::Highlight()
{
    if (const TQuRef<KYxPictureFrameConstraint> frame = GetObject().As<KYxPicture>()->GetFrame())
        for (const auto& side : frame->GetGeometries())
            ShowGeometry(*side->GetGeometry());
}

// --- Pieces of bodies ------------------------------------------------------------------------------------------------

namespace {
// Makes a selection only for a face or edge that the present geometry of the body still has. Null
// for anything else, such as vertices, loops or outdated entities, tells Highlight to draw the
// entity itself. The path is taken by value, so the caller can use its own for the next entity.
SmartPtr<ZOxSelection> SelectDumpEntity(const TQuRef<KYxBody>& body, const VYxENTITY& entity, VOxScenePath path)
{
    const VYxBODY present = body ? body->GetGeometry() : VYxBODY();
    const auto has = [&](const auto& all) { return std::ranges::find(all, entity) != all.end(); };
    if (!present || !path.IsValid())
        return nullptr;
    const auto node = QVxPathUtil::PushNodeOf<QIxBodyNode>(body, path);
    if (!node)
        return nullptr;
    if (vyx::is_FACE(entity) && has(vyx::get_all_faces(present)))
        return MakeCounted<QIxFaceSelection>(node, VYxFACE(entity), path, PkGePoint3d());
    if (vyx::is_EDGE(entity) && has(vyx::get_all_edges(present)))
        return MakeCounted<QIxEdgeSelection>(node, VYxEDGE(entity), path, PkGePoint3d());
    return nullptr;
}

// From the component that is dumped to one below it.
VOxScenePath FindComponent(const QVxDumpPlace& dumped, const KYxOccurrencePath& below)
{
    if (below.IsEmpty())
        return dumped.component;
    // The instances are appended to a copy of the dumped occurrence: if the dump is of A/B and the
    // body is in C below it, the scene path is looked up for A/B/C. If that gives no valid path,
    // SelectDumpEntity returns null and the entity is drawn.
    KYxOccurrencePath occurrence = dumped.occurrence;
    for (const TQuRef<KYxComponentInstance>& instance : below)
        occurrence.Push(instance);
    VOxScenePath path;
    QVxPathUtil::PathToPath(occurrence, path, true);
    return path;
}

QVxDumpVYxENTITYSelector::Entities FindEntityOfBrepId(const TQuDumpRef& object)
{
    // The cast is unchecked. MakeSelector uses this function only after a dynamic_cast has shown
    // that the object is a KYxBrepId.
    const auto& id = static_cast<const KYxBrepId&>(*object);
    return {id.GetBody(), {id.GetEntity()}, id.GetPath()};
}

QVxDumpVYxENTITYSelector::Entities FindMatchedEntities(const TQuDumpRef& object)
{
    // The path stays empty, which means that the body is in the dumped component itself. The
    // entities stay empty too if the object is none of the three kinds below.
    QVxDumpVYxENTITYSelector::Entities found{object.As<KYxMatchedEntity>()->GetBody(), {}};
    const auto add = [&](const auto& entities) { found.entities.assign(entities.begin(), entities.end()); };
    if (const auto face = object.As<KYxMatchedFace>())
        add(face->GetFaces());
    else if (const auto edge = object.As<KYxMatchedEdge>())
        add(edge->GetEdges());
    else if (const auto loop = object.As<KYxMatchedLoop>())
        add(loop->GetLoops());
    return found;
}
} // namespace

// Tries a selection for each entity first and draws it only when there is none: a vertex as a
// point, the rest as the curves of their edges. Empty entities are skipped. Selections and shapes
// both take the colour of set 0, because GetShownSet is overridden.
void QVxDumpVYxENTITYSelector::Highlight()
{
    const Entities found = m_findEntities(GetObject());
    const VOxScenePath component = FindComponent(GetPlace(), found.path);
    // Leads from the component that has the body up to the dumped one. Drawn shapes need it before
    // ShowGeometry, which adds only the way from the dumped component to the assembly. Selections
    // don't need it, since their path already leads to the right component.
    const PkGeMatrix3d place = found.path.EffectiveTransform();
    for (const VYxENTITY& entity : found.entities)
        if (!entity)
            continue;
        else if (const SmartPtr<ZOxSelection> selection = SelectDumpEntity(found.body, entity, component))
            Select(selection);
        else if (vyx::is_VERTEX(entity))
            ShowGeometry(PkGePosition3d(place * vyx::get_position(VYxVERTEX(entity))));
        else
            for (const VYxEDGE& edge : vyx::get_all_edges(entity))
                if (const std::unique_ptr<PkGeCurve3d> curve = vyx::make_curve3d(edge)) {
                    curve->transformBy(place);
                    ShowGeometry(*curve);
                }
}

// --- Objects of the scene --------------------------------------------------------------------------------------------

void QVxDumpVOxSceneNodeSelector::Clear()
{
    QVxDumpSelector::Clear();
    // The base class knows nothing of the observer, so what that draws has to be cleared
    // separately.
    GetManager().GetObserver().Clear();
}

void QVxDumpVOxSceneNodeSelector::Highlight()
{
    if (GetPlace().scene.IsValid())
        GetManager().GetObserver().SetSceneNode(GetManager().GetView(), GetPlace().scene);
}

void QVxDumpVOxSceneNodeSelector::HighlightWithCoordinates()
{
    Highlight();
    const VOxScenePath& path = GetPlace().scene;
    if (!path.IsValid())
        return;
    // The box is placed by the scene path, not by ItemTransform, because the node was found
    // through the scene and not through an occurrence.
    m_visualizer.AddBBox(path.Top()->BoundingBox(nullptr));
    m_visualizer.Display(GetManager().GetView(), path.NetXform());
}

void QVxDumpVOxDLItemSelector::Clear()
{
    QVxDumpSelector::Clear();
    GetManager().GetObserver().Clear();
}

void QVxDumpVOxDLItemSelector::Highlight()
{
    // The path leads to the node that has the item, and the item is passed along to narrow the
    // drawing down to it.
    if (GetPlace().scene.IsValid())
        GetManager().GetObserver().SetDisplayListItem(GetManager().GetView(), GetPlace().scene,
                                                      GetObject().As<VOxDisplayListItem>());
}

// Points are drawn by the visualizer and not by the observer, so the Clear of the base class is
// enough for them.
void QVxDumpVOxDLPointSelector::Highlight()
{
    if (!GetPlace().scene.IsValid())
        return;
    m_visualizer.AddPoint(GetObject().As<VOxDisplayListPoint>()->GetPoint());
    m_visualizer.Display(GetManager().GetView(), GetPlace().scene.NetXform());
}

// --- Which object gets which -----------------------------------------------------------------------------------------

namespace {
using DumpObjects = std::vector<TQuDumpRef>;

DumpObjects FindInstances(const TQuDumpRef& object)
{
    const std::vector<TQuRef<KYxComponentInstance>> instances = object.As<KYxComponentDef>()->GetInstances();
    return {instances.begin(), instances.end()};
}

DumpObjects FindConstrainedGeometry(const TQuDumpRef& object)
{
    const auto& geometries = object.As<KYxConstraint2>()->GetGeometries();
    return {geometries.begin(), geometries.end()};
}

DumpObjects FindNeeded(const TQuDumpRef& object)
{
    // Dump_Children requires a label to fill in, but only the objects matter here.
    std::wstring label;
    return object->Dump_Children(IDumpObj::Predecessors, label);
}

// The arguments are template parameters, so that each instance is a plain function without
// parameters and fits into the table, even where the constructor needs a function to find objects.
template <class Selector, auto... arguments> std::unique_ptr<QVxDumpSelector> NewDumpSelector()
{
    return std::make_unique<Selector>(arguments...);
}

struct DumpSelectorKind
{
    const TQuMetaType* type;
    std::unique_ptr<QVxDumpSelector> (*make)();
};
} // namespace

// The first match wins, so a specific type has to stand above a general one that also covers it;
// KYxNode comes last as the general case for the model. KYxBrepId is recognized by dynamic_cast
// before the table is searched. Null means that such an object can't be shown. The selector is
// returned unattached and needs Attach before any other call.
std::unique_ptr<QVxDumpSelector> QVxDumpSelectManager::MakeSelector(const TQuDumpRef& object)
{
    // The first whose type the object has.
    static const DumpSelectorKind kKinds[] = {
        {KYxGeometry3::_GetMeta(), &NewDumpSelector<QVxDumpKYxGeometry3Selector>},
        {KYxGeometry2::_GetMeta(), &NewDumpSelector<QVxDumpKYxGeometry2Selector>},
        {KYxPicture::_GetMeta(), &NewDumpSelector<QVxDumpKYxPictureSelector>},
        {KYxDeselTableNode::_GetMeta(), &NewDumpSelector<QVxDumpKYxNodeSelector>},
        {KYxComponentInstance::_GetMeta(), &NewDumpSelector<QVxDumpKYxComponentInstanceSelector>},
        {KYxComponentDef::_GetMeta(), &NewDumpSelector<QVxDumpComplexSelector, &FindInstances>},
        {KYxConstraint2::_GetMeta(), &NewDumpSelector<QVxDumpComplexSelector, &FindConstrainedGeometry>},
        {KYx2dSketchPattern::_GetMeta(), &NewDumpSelector<QVxDumpComplexSelector, &FindNeeded>},
        {KYxMatchedEntity::_GetMeta(), &NewDumpSelector<QVxDumpVYxENTITYSelector, &FindMatchedEntities>},
        {VOxSceneNode::_GetMeta(), &NewDumpSelector<QVxDumpVOxSceneNodeSelector>},
        {VOxDisplayListPoint::_GetMeta(), &NewDumpSelector<QVxDumpVOxDLPointSelector>},
        {VOxDisplayListItem::_GetMeta(), &NewDumpSelector<QVxDumpVOxDLItemSelector>},
        {KYxNode::_GetMeta(), &NewDumpSelector<QVxDumpKYxNodeSelector>},
    };
    if (dynamic_cast<const KYxBrepId*>(object.get()))
        return std::make_unique<QVxDumpVYxENTITYSelector>(&FindEntityOfBrepId);
    const auto ided = object.As<TQuIDed>();
    const auto found = std::ranges::find_if(
        kKinds, [&](const DumpSelectorKind& kind) { return tqu::IsKindOf(ided.get(), kind.type); });
    return found == std::end(kKinds) ? nullptr : found->make();
}
