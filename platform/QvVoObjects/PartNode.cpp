/*
 * Keeps the scene nodes of a part in step with its model in two stages. Reported changes only mark
 * bodies, sketches, scans and parameters in sets; UpdateContent later empties those sets and
 * makes, refreshes or removes the node of each marked object. The constructor marks everything, so
 * a new part is filled by the same route as a changed one. Parameters have no node here: they are
 * first turned into the sketches whose dimensions they affect. The class keeps no list of body or
 * sketch nodes, since the scene tag map leads from a model object to its node.
 */
#include "QvVoObjects/PartNode.h"

#include "QvVoObjects/MeshNode.h"
#include "QvVoObjects/PointCloudNode.h"
#include "QvVoObjects/RigidSetInstanceNode.h"
#include "VOData/DataUtil.h"
#include "ky/Picture.h"
#include "ky/String.h"

TQU_TRANSIENT_META_IMPL(QIxPartNode, QVxComponentNode)

TQuRef<QIxPartNode> QIxPartNode::Create(const TQuRef<KYxPart>& part, VOxGroupNode& parent)
{
    // The node lives in the transient segment of the part's own database. It joins the parent
    // before its first update, so the nodes made by that update go below one that already has its
    // place.
    const auto node = TQuNew<QIxPartNode>(TQu::DatabaseOf(part)->TransientSegment(), part);
    parent.AddChild(node);
    node->Update();
    return node;
}

QIxPartNode::QIxPartNode(const TQuRef<KYxPart>& part) : QVxComponentNode(part)
{
    for (const TQuRef<KYxBody>& body : part->GetBodies())
        m_changed.insert(body);
    m_changedScans.insert(part->GetScans().begin(), part->GetScans().end());
    InsertSketches();
}

void QIxPartNode::InsertSketches()
{
    for (const TQuRef<KYxFeature>& feature : GetPart()->GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature))
            m_changedSketches.insert(sketch);
        else if (const auto inSpace = TQuRefCast<KYxSketch3d>(feature))
            m_changedSketches3d.insert(inSpace);
}

namespace {
template <class Dimension, class Sketch>
void InsertIfShown(const std::set<TQuRef<KYxReal>>& parameters, const TQuRef<Sketch>& sketch,
                   std::set<TQuRef<Sketch>>& changed)
{
    // A failed cast in the caller arrives here as null. A sketch that is already marked isn't
    // searched again.
    if (!sketch || changed.contains(sketch))
        return;
    for (const auto& constraint : sketch->GetConstraints())
        if (const auto dimension = TQuRefCast<Dimension>(constraint);
            dimension && parameters.contains(dimension->GetParameter())) {
            changed.insert(sketch);
            return;
        }
}
} // namespace

// Marks the sketches that changed parameters affect. The dependents of a parameter lead straight
// to its constraints and their sketches; only parameters without such a lead need the search
// through the dimensions of all sketches.
void QIxPartNode::InsertSketchesThatShow(const std::set<TQuRef<KYxReal>>& parameters)
{
    std::set<TQuRef<KYxReal>> measured; // by references, which don't depend on their parameters
    for (const TQuRef<KYxReal>& parameter : parameters) {
        if (!parameter)
            continue;
        // A user parameter doesn't count as measured, whatever depends on it.
        bool drives = parameter->IsUserParameter();
        for (const TQuRef<KYxNode>& dependent : parameter->GetDependents()) {
            if (const auto constraint = TQuRefCast<KYxConstraint2>(dependent))
                m_changedSketches.insert(constraint->GetPlanarSketch());
            else if (const auto inSpace = TQuRefCast<KYxConstraint3>(dependent))
                m_changedSketches3d.insert(inSpace->GetSketch3d());
            // Another parameter as a dependent doesn't count. A parameter with a constraint as
            // dependent marks that sketch and is done, while one on which nothing or only other
            // parameters depend goes into the search below, unless it is a user parameter.
            drives = drives || (dependent && !TQuRefCast<KYxReal>(dependent));
        }
        if (!drives)
            measured.insert(parameter);
    }
    // Spares the walk through every feature and its constraints.
    if (measured.empty())
        return;
    for (const TQuRef<KYxFeature>& feature : GetPart()->GetAllFeatures()) {
        InsertIfShown<KYxDimensionConstraint2>(measured, TQuRefCast<KYxPlanarSketch>(feature), m_changedSketches);
        InsertIfShown<KYxDimensionConstraint3>(measured, TQuRefCast<KYxSketch3d>(feature), m_changedSketches3d);
    }
}

// Answers whether the dimensions have to be written anew and remembers the present settings in
// doing so. A second call with no change in between therefore answers false.
bool QIxPartNode::HasDimensionDisplayChanged()
{
    const TQuRef<KYxUnitManager> units = GetPart()->GetFragment()->GetUnitManager();
    const TQuRef<KYxDimensionSettings> settings = KYxDimensionSettings::Of(*TQu::DatabaseOf(GetPart()));
    if (!units || !settings)
        return false;
    const auto replace = [](auto& shown, const auto& now) { return !(std::exchange(shown, now) == now); };
    // Each comparison is made before the results are joined, since || between the calls would stop
    // at the first difference. The later values would then stay old and count as a change again
    // next time.
    const bool haveUnitsChanged = replace(m_units, units->System());
    const bool hasPrecisionChanged = replace(m_precision, units->DisplaySettings());
    const bool hasDisplayChanged = replace(m_display, settings->GetDisplay());
    const bool haveTolerancesChanged = replace(m_standardTolerances, settings->GetStandardTolerances());
    return haveUnitsChanged || hasPrecisionChanged || hasDisplayChanged || haveTolerancesChanged;
}

TQuRef<QIxBodyNode> QIxPartNode::GetBodyNode(const TQuRef<KYxBody>& body) const
{
    return VOxDataUtil::GetSceneTagMap().GetScene<QIxBodyNode>(body);
}

// Only marks; the scene stays as it is until UpdateContent. Geometry, texts, pictures and
// constraints mark the sketch they belong to, and as a set holds each sketch once, many changes
// within one sketch lead to a single update of it.
void QIxPartNode::OnNodeChanged(KYxNode& node)
{
    // The order of these tests matters. Sketches are features too, so the test for a feature in
    // general stands last; placed earlier it would catch them and mark only their output bodies.
    if (auto* body = dynamic_cast<KYxBody*>(&node))
        m_changed.insert(TQuRef<KYxBody>(body));
    else if (auto* geometry = dynamic_cast<KYxGeometry3*>(&node))
        m_changedSketches3d.insert(geometry->GetSketch3d());
    else if (auto* inSpace = dynamic_cast<KYxSketch3d*>(&node))
        m_changedSketches3d.insert(TQuRef<KYxSketch3d>(inSpace));
    else if (auto* sketch = dynamic_cast<KYxPlanarSketch*>(&node))
        m_changedSketches.insert(TQuRef<KYxPlanarSketch>(sketch));
    else if (auto* sketched = dynamic_cast<KYxGeometry2*>(&node))
        m_changedSketches.insert(sketched->GetPlanarSketch());
    else if (const auto* text = dynamic_cast<KYxString*>(&node))
        m_changedSketches.insert(text->GetPlanarSketch());
    else if (const auto* picture = dynamic_cast<KYxPicture*>(&node))
        m_changedSketches.insert(picture->GetSketch());
    else if (auto* constraint = dynamic_cast<KYxConstraint2*>(&node))
        m_changedSketches.insert(constraint->GetPlanarSketch());
    else if (auto* constraintInSpace = dynamic_cast<KYxConstraint3*>(&node))
        m_changedSketches3d.insert(constraintInSpace->GetSketch3d());
    else if (auto* parameter = dynamic_cast<KYxReal*>(&node))
        m_changedParameters.insert(TQuRef<KYxReal>(parameter));
    else if (auto* scan = dynamic_cast<KYxScanFeature*>(&node))
        m_changedScans.insert(TQuRef<KYxScanFeature>(scan));
    else if (auto* feature = dynamic_cast<KYxFeature*>(&node))
        for (const TQuRef<KYxBody>& output : feature->GetOutputBodies())
            m_changed.insert(output);
}

void QIxPartNode::UpdateContent(bool haveHiddenKindsChanged)
{
    // Each set is swapped for an empty one before its loop. A mark of the same kind that arrives
    // during the loop waits for the next update instead of changing the set that is being walked.
    for (const TQuRef<KYxBody>& body : std::exchange(m_changed, {}))
        UpdateBody(body);
    for (const TQuRef<KYxScanFeature>& scan : std::exchange(m_changedScans, {}))
        UpdateScan(scan);
    // The call stands first so that it runs every time. Behind a true haveHiddenKindsChanged it
    // would be skipped, and the new settings wouldn't be remembered.
    if (HasDimensionDisplayChanged() || haveHiddenKindsChanged) {
        SetChanged();
        InsertSketches();
    }
    // Has to come before the two loops below, because it adds to the sets that they empty.
    InsertSketchesThatShow(std::exchange(m_changedParameters, {}));
    for (const TQuRef<KYxPlanarSketch>& sketch : std::exchange(m_changedSketches, {}))
        UpdateSketch(sketch);
    for (const TQuRef<KYxSketch3d>& sketch : std::exchange(m_changedSketches3d, {}))
        UpdateSketch3d(sketch);
}

void QIxPartNode::OnWorkFeaturesUpdated()
{
    if (m_dimensions)
        m_dimensions->Update();
}

TQuRef<YOxInstanceNode> QIxPartNode::GetEEInstanceNode()
{
    if (!m_besideModel) {
        m_besideModel = TQuNew<YOxInstanceNode>(*GetSegment());
        AddChild(m_besideModel);
    }
    return m_besideModel;
}

void QIxPartNode::ShowDimensions(const std::vector<TQuRef<KYxFeature>>& features)
{
    if (!m_dimensions) {
        m_dimensions = TQuNew<QVxFeatureDimNode>(*GetSegment());
        AddChild(m_dimensions);
    }
    m_dimensions->Show(features);
}

void QIxPartNode::UpdateBody(const TQuRef<KYxBody>& body)
{
    TQuRef<QIxBodyNode> node = GetBodyNode(body);
    // A body without geometry loses its node. If it has geometry again at a later update, a new
    // node is made below.
    if (!body || !body->GetGeometry()) {
        Remove(body, node);
        return;
    }
    if (!node) {
        node = TQuNew<QIxBodyNode>(*GetSegment(), body);
        Add(body, node);
    }
    node->Update();
}

void QIxPartNode::UpdateScan(const TQuRef<KYxScanFeature>& scan)
{
    TQuRef<VOxSceneNode> node = VOxDataUtil::GetSceneTagMap().GetScene<VOxSceneNode>(scan);
    if (!scan) {
        Remove(scan, node);
        return;
    }
    // The node is made once; later updates only set its visibility. A scan that is neither a mesh
    // nor a point cloud gets no node.
    if (!node) {
        if (const auto mesh = TQuRefCast<KYxMeshFeature>(scan))
            node = VOxMeshFeatureNode::Create(*GetSegment(), mesh);
        else if (const auto cloud = TQuRefCast<KYxPointCloudHolder>(scan))
            node = QVxPointCloudBaseNode::Create(*GetSegment(), cloud);
        else
            return;
        Add(scan, node);
    }
    node->SetVisible(scan->IsVisible());
}

void QIxPartNode::UpdateSketch(const TQuRef<KYxPlanarSketch>& sketch)
{
    auto node = VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(sketch);
    if (!sketch) {
        Remove(sketch, node);
        return;
    }
    if (const auto block = TQuRefCast<KYxSketchRigidSetDef>(sketch)) {
        WUxRigidSetInstanceNode::GetNodeOfBlock(block)->Update(); // it is seen below the block's instances
        return;
    }
    if (!node) {
        node = TQuNew<WUxSketchNode>(*GetSegment(), sketch);
        Add(sketch, node);
    }
    // IsHidden depends on the hidden kinds, which is why UpdateContent marks every sketch when
    // those change.
    node->SetVisible(sketch->IsVisible() && !sketch->IsTruncated() && !IsHidden(KYX_SKETCHES));
    node->Update();
}

void QIxPartNode::UpdateSketch3d(const TQuRef<KYxSketch3d>& sketch)
{
    auto node = VOxDataUtil::GetSceneTagMap().GetScene<J4xSketch3dNode>(sketch);
    if (!sketch) {
        Remove(sketch, node);
        return;
    }
    if (!node) {
        node = TQuNew<J4xSketch3dNode>(*GetSegment(), sketch);
        Add(sketch, node);
    }
    // Sketches in space have a hidden kind of their own, so they can be hidden while the planar
    // ones stay.
    node->SetVisible(sketch->IsVisible() && !sketch->IsTruncated() && !IsHidden(KYX_SKETCHES_IN_SPACE));
    node->Update();
}
