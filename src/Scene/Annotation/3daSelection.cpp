/*
 * Implements what the selections of all kinds of annotations have in common. A selection holds a
 * scene node and a path that should end in it, and reaches the annotation through the node each
 * time, so nearly every method has to allow for there being none. Drawing and the bounding box use
 * the node's display list. Deletion and renaming only make requests for the caller to carry out.
 * Where the kinds differ in their codes, OnTarget asks the table of kinds.
 */
#include "Scene/Annotation/3daSelection.h"

#include "QvSrv/Annotation/AnnotationReqs.h"
#include "QvSrv/Annotation/MoveRequests.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Annotation/3daKinds.h"
#include "Scene/Annotation/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/DLSelection.h"
#include "ZOSrv/DocUtil.h"

// In this and the following records only the type number is unique. Several classes share a name,
// such as MSG_ANNOTATION_DIMENSION for angles, diameters and radii, and all share the word, so
// neither tells the classes apart.
constinit const VOxSelectionRecord QVx3daSelection::kRecord{
    .type = 499, .name = MSG_ANNOTATION, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daDimSelection::kRecord{
    .type = 492, .name = MSG_ANNOTATION_DIMENSION, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daSymSelection::kRecord{
    .type = 501, .name = MSG_ANNOTATION_SYMBOL, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daLinDimSelection::kRecord{
    .type = 497, .name = MSG_ANNOTATION_LINEAR_DIMENSION, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daAngDimSelection::kRecord{
    .type = 486, .name = MSG_ANNOTATION_DIMENSION, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daDiaDimSelection::kRecord{
    .type = 491, .name = MSG_ANNOTATION_DIMENSION, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daRadDimSelection::kRecord{
    .type = 498, .name = MSG_ANNOTATION_DIMENSION, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daHoleNoteSelection::kRecord{
    .type = 495, .name = MSG_ANNOTATION_DIMENSION, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daThreadNoteSelection::kRecord{
    .type = 503, .name = MSG_ANNOTATION_DIMENSION, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daGDTSelection::kRecord{
    .type = 494, .name = MSG_ANNOTATION_SYMBOL, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daSrfTxtSymSelection::kRecord{
    .type = 500, .name = MSG_ANNOTATION_SURFACE_TEXTURE, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daDatumIdSelection::kRecord{
    .type = 488, .name = MSG_ANNOTATION_SYMBOL, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daDatumTargetSelection::kRecord{
    .type = 489, .name = MSG_ANNOTATION_DATUM_TARGET, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daLeaderTextSelection::kRecord{
    .type = 496, .name = MSG_ANNOTATION_SYMBOL, .word = L"annotation", .rank = Point};
constinit const VOxSelectionRecord QVx3daTextSelection::kRecord{
    .type = 502, .name = MSG_ANNOTATION_SYMBOL, .word = L"annotation", .rank = Point};
// One class and one record serve both types of weld symbols. IsDumbWeldingSymbol separates them by
// the type of the annotation.
constinit const VOxSelectionRecord QVxWeldSymbolSelection::kRecord{
    .type = 653, .name = MSG_ANNOTATION_WELD_SYMBOL, .word = L"annotation", .rank = Point};

namespace {
// The node is pushed only onto a path that was converted. After a failure it would otherwise hang
// below the wrong parent or below nothing.
VOxScenePath FindPath(QVx3DAnnotationNode* node, const QExAbsPath& browserPath)
{
    VOxScenePath path;
    if (QVxPathUtil::PathToPath(browserPath, path) && node)
        path.Push(TQuRef<VOxSceneNode>(node));
    return path;
}
} // namespace

// Hands over to the other constructor, so FindPath runs before any member exists and can't be a
// method that uses them.
QVx3daSelection::QVx3daSelection(QVx3DAnnotationNode* node, const QExAbsPath& browserPath)
    : QVx3daSelection(node, FindPath(node, browserPath), PkGePoint3d::kOrigin)
{
}

// Nobody checks here that the path ends in the node. GetCompositeNode and GetPathWithNeighbours
// take off the last element on that assumption, so callers must pass the full path.
QVx3daSelection::QVx3daSelection(QVx3DAnnotationNode* node, const VOxScenePath& path, const PkGePoint3d& point)
    : VOxSelection(path, point), m_node(node)
{
}

TQuRef<QVx3daCompositeNode> QVx3daSelection::GetCompositeNode(VOxScenePath* path) const
{
    // This also makes sure that there is an annotation, which is used below without another test.
    if (!IsCompositeMember())
        return {};
    VOxScenePath parent = GetPath();
    // The composite's node stands beside its member, not above it. From assembly/part/member the
    // path shrinks to assembly/part and then grows to assembly/part/composite.
    parent.Pop();
    const auto node = QVxPathUtil::PushNodeOf<QVx3daCompositeNode>(GetAnnotation()->GetComposite(), parent);
    // The caller's path is written only on success and otherwise keeps what it held.
    if (path && node)
        *path = parent;
    return node;
}

// Adds to the list without clearing it. An empty path adds nothing.
void QVx3daSelection::GetPathWithNeighbours(std::vector<VOxScenePath>& paths) const
{
    if (GetPath().IsEmpty())
        return;
    const TQuRef<QVx3daCompositeNode> composite = GetCompositeNode();
    // Also taken when the annotation has a composite whose node can't be found, so the caller
    // still gets the path of this one.
    if (!composite) {
        paths.push_back(GetPath());
        return;
    }
    // Members share a parent, so changing the last element is enough. Selected at part/B, a
    // composite of A, B and C gives part/A, part/B and part/C. The selection's own path comes from
    // this list too and isn't added separately.
    for (const TQuRef<QVx3DAnnotationNode>& member : composite->GetMembers()) {
        VOxScenePath path = GetPath();
        path.Pop();
        path.Push(member);
        paths.push_back(path);
    }
}

const JAxHierPath* QVx3daSelection::GetHierPath(const std::type_info& type, bool allowDerived)
{
    // The browser path isn't stored here but looked up by the annotation. If there is none, the
    // base class gets the question after all.
    if (type == typeid(QExAbsPath))
        if (const QExAbsPath* path = FindBrowserPath(GetAnnotation()))
            return path;
    return VOxSelection::GetHierPath(type, allowDerived);
}

bool QVx3daSelection::IsThere() const
{
    // A path that still holds isn't enough, because its node may have no annotation.
    return VOxSelection::IsThere() && GetAnnotation();
}

// The class must match exactly, and the node is compared on top of what the base class compares.
// The picked item and the text flag don't count, so two picks on different spots of one annotation
// can be equal.
bool QVx3daSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* annotation = dynamic_cast<const QVx3daSelection*>(other.get());
    return annotation && typeid(*annotation) == typeid(*this) && VOxSelection::IsEqual(other) &&
           annotation->m_node == m_node;
}

TQuRef<ZEx3daToleranceFeature> QVx3daSelection::GetToleranceFeature() const
{
    return ZEx3daToleranceFeature::Of(GetAnnotation());
}

bool QVx3daSelection::CanDelete() const
{
    // The test for an annotation must stay in front, as the document is asked of it. One that
    // belongs to a tolerance feature is refused even in the active document.
    return GetAnnotation() && KAxDocUtil::DocumentOf(GetAnnotation()) == KAxDocUtil::GetActiveServerDocument() &&
           !GetToleranceFeature();
}

JAxResult QVx3daSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    request = MakeCounted<QVx3daDeleteRequest>(GetAnnotation());
    return {};
}

JAxResult QVx3daSelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    request = MakeCounted<QVx3DARenameRequest>(GetAnnotation(), name);
    return {};
}

void QVx3daSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (m_node && m_node->IsVisible()) // during a drag a copy is seen in its place
        DrawSelected(*context, NetXform(), *m_node->GetDisplayList());
}

// The size depends on the view, so a view with a graphics context and a draw target is needed.
// When any of these or the node is missing, the box is empty, and callers must cope with that.
BBox QVx3daSelection::BoundingBox() const
{
    VOxSceneView* const view = VOxSceneUtil::GetActiveView();
    const VOxGraphicsContext* const graphics = view ? view->GetGraphicsContext() : nullptr;
    return m_node && graphics && graphics->GetDrawTarget()
               ? m_node->GetDisplayList()->GetBoxInView(*graphics, NetXform())
               : BBox();
}

std::wstring QVx3daSelection::GetNameInModel() const
{
    return GetAnnotation() ? GetAnnotation()->GetName() : std::wstring();
}

KUxPathedObject QVx3daSelection::OnTarget() const
{
    const TQuRef<ZEx3DAnnotation> annotation = GetAnnotation();
    const QVx3daKind* const kind = annotation ? QVx3daKind::Find(annotation->GetAnnotationType()) : nullptr;
    // A type without a row has no code under which it could be named, so the target stays empty.
    if (!kind)
        return {};
    KUxPath path(TQu::DatabaseOf(annotation));
    GetPath().ConvertTo(path);
    // GenerateFromTarget compares with the same code from the table. A radius dimension goes out
    // as 0x5021700 and comes back through the maker for 0x5021700.
    return {path, MakeCounted<KUxIDedObject>(annotation, kind->code)};
}

// False also when there is no annotation, so false alone doesn't prove that a weld exists.
bool QVxWeldSymbolSelection::IsDumbWeldingSymbol() const
{
    return GetAnnotation() && GetAnnotation()->GetAnnotationType() == ZEx3daType::PlainWeldSymbol;
}
