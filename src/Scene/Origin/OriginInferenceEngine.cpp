/*
 * Replaces the picks in a candidate set by origins. The adjustor runs its base adjustment, then
 * Infer and PostInfer on the same set. Infer empties the set and refills it pick by pick:
 * InferSelections matches a pick by flag and type, a validity check and a maker yield the origin,
 * and unmatched picks go to AcceptSelection. Makers for faces, edges and sketch geometry build an
 * origin, snap it and set its draw flags, while those for work planes and axes build a vector
 * selection. PostInfer falls back on the remembered origin when the set ends up empty.
 */
#include "Scene/Origin/OriginInferenceEngine.h"

#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "Scene/Origin/OriginSelectorBase.h"
#include "Scene/Selector/SelectionType.h"
#include "Util/KeyboardUtil.h"
#include "ky/Sketch/EllipticArc2.h"

QVxOriginInferenceEngine::QVxOriginInferenceEngine() : m_snapHelper(std::make_unique<QVxOriginSnapHelper>()) {}

QVxOriginInferenceEngine::~QVxOriginInferenceEngine() = default;

void QVxOriginInferenceEngine::SetOriginSelector(QVxOriginSelectorBase* selector)
{
    // Setting the same selector again must not delete it, or the pointer stored below would
    // dangle. Passing null deletes the current one.
    if (selector != m_originSelector)
        delete m_originSelector;
    m_originSelector = selector;
}

void QVxOriginInferenceEngine::Infer(const Set& candidates)
{
    if (!candidates || candidates->IsEmpty())
        return;
    // The list is taken before RemoveAll because the loop refills the very set that the picks come
    // from.
    const ZOxSelectionSet::List picks = candidates->GetSelections();
    candidates->RemoveAll();
    for (const SmartPtr<ZOxSelection>& selection : picks) {
        const SmartPtr<VOxSelection> pick = VOxToSceneSelection(selection);
        // Without flags nothing is inferred and scene picks pass on as they are. With PartFaces
        // alone, a planar face becomes an origin, an edge goes to AcceptSelection, and a face that
        // has no origin disappears from the set. Whatever does not convert to a scene selection is
        // dropped too.
        if (pick && !(m_flags && InferSelections(pick, candidates)))
            AcceptSelection(pick, candidates);
    }
}

void QVxOriginInferenceEngine::PostInfer(const Set& candidates)
{
    // An origin or pick that survived Infer wins over the remembered one, which only fills an
    // empty set.
    if (!candidates || !candidates->IsEmpty() || !QVxKeyboardUtil::IsCTRLKeyDown())
        return;
    if (const SmartPtr<ZOxSelection> remembered = GetCTRLPreSelection())
        candidates->Add(remembered);
}

SmartPtr<ZOxSelection> QVxOriginInferenceEngine::GetCTRLPreSelection() const
{
    return m_originSelector ? m_originSelector->CTRLPreSelection() : nullptr;
}

bool QVxOriginInferenceEngine::AcceptSelection(const SmartPtr<VOxSelection>& pick, const Set& candidates) const
{
    // Infer ignores the result, so an override that leaves a pick out must do so by not adding it.
    candidates->Add(pick);
    return true;
}

// Returns true once flag and type match, even if no origin comes of it; the caller then treats the
// pick as dealt with and it is lost from the set. The member pointers name virtual methods, so the
// overrides of a derived engine are the ones called.
template <class Pick>
bool QVxOriginInferenceEngine::InferKind(uint32_t flag, const SmartPtr<VOxSelection>& selection, const Set& candidates,
                                         bool (QVxOriginInferenceEngine::*isValid)(const Pick&) const,
                                         SmartPtr<VOxSelection> (QVxOriginInferenceEngine::*make)(const Pick&)
                                             const) const
{
    // The type test is what permits the static_cast below.
    if (!IsFlagOn(flag) || !selection->IsA<Pick>())
        return false;
    const auto& pick = static_cast<const Pick&>(*selection);
    if (const SmartPtr<VOxSelection> origin = (this->*isValid)(pick) ? (this->*make)(pick) : nullptr)
        candidates->Add(origin);
    return true;
}

bool QVxOriginInferenceEngine::InferSelections(const SmartPtr<VOxSelection>& pick, const Set& candidates) const
{
    using Engine = QVxOriginInferenceEngine;
    // This kind is recognized by its selection type number and goes first, so with the flag on
    // such a pick never reaches the class tests below. The base check refuses them all, so they
    // vanish unless a derived engine overrides both the check and the maker.
    if (IsFlagOn(UnderlaidEntities) && pick->IsKindOf(QVxSelectionType::UnderlaidEntity)) {
        if (const auto origin = IsValidPelmSelection(*pick) ? MakeInferredPelmSelection(*pick) : nullptr)
            candidates->Add(origin);
        return true;
    }
    // One of the two bits is enough for both points and curves: after SetFlag(0x4), 0x4 & 0xC is
    // 0x4, which is not zero.
    if (IsFlagOn(SketchGeometry) && pick->IsA<WUxCurveSelection, WUxPointSelection>())
        return InferKind(SketchGeometry, pick, candidates, &Engine::IsValidSketchGeomSelection,
                         &Engine::MakeInferredSketchGeomSelection);
    // The chain stops at the first kind that deals with the pick, and false means that none did.
    // The base maker for work points returns null, so turning on WorkPoints without an override
    // removes those picks.
    return InferKind(PartFaces, pick, candidates, &Engine::IsValidFaceSelection, &Engine::MakeInferredFaceSelection) ||
           InferKind(PartEdges, pick, candidates, &Engine::IsValidEdgeSelection, &Engine::MakeInferredEdgeSelection) ||
           InferKind(MeshFaces, pick, candidates, &Engine::IsValidMeshFaceSelection,
                     &Engine::MakeInferredMeshFaceSelection) ||
           InferKind(MeshEdges, pick, candidates, &Engine::IsValidMeshEdgeSelection,
                     &Engine::MakeInferredMeshEdgeSelection) ||
           InferKind(WorkPlanes, pick, candidates, &Engine::IsValidWorkPlaneSelection,
                     &Engine::MakeInferredWorkPlaneSelection) ||
           InferKind(WorkAxes, pick, candidates, &Engine::IsValidWorkAxisSelection,
                     &Engine::MakeInferredWorkAxisSelection) ||
           InferKind(WorkPoints, pick, candidates, &Engine::IsValidWorkPointSelection,
                     &Engine::MakeInferredWorkPointSelection);
}

// --- Faces and edges -------------------------------------------------------------------------------------------------

bool QVxOriginInferenceEngine::IsValidFaceSelection(const QIxFaceSelection& pick) const
{
    // This relies on the order of the enumerators: everything before Plane is refused, and of the
    // rest only OtherSurface.
    const VOxBodyDLEntityEnums::EGeomType type = pick.GetGeomType();
    return type >= VOxBodyDLEntityEnums::Plane && type != VOxBodyDLEntityEnums::OtherSurface;
}

bool QVxOriginInferenceEngine::IsValidEdgeSelection(const QIxEdgeSelection& pick) const
{
    // Also bound to the enumerators' order: only the closed range from Line to Ellipse has places
    // to snap to.
    const VOxBodyDLEntityEnums::EGeomType type = pick.GetGeomType();
    return type >= VOxBodyDLEntityEnums::Line && type <= VOxBodyDLEntityEnums::Ellipse;
}

SmartPtr<VOxSelection> QVxOriginInferenceEngine::MakeInferredFaceSelection(const QIxFaceSelection& pick) const
{
    const SmartPtr<QVxOriginFaceSelectionBase> origin = MakeFaceSelection(pick);
    if (origin) {
        // The origin is passed to Snap in both roles: its closest point, taken over from the pick,
        // is where the search starts, and its pick point is what gets moved.
        UpdateFacePointInfo(*origin);
        SetDrawFlags(*origin);
    }
    return origin;
}

SmartPtr<VOxSelection> QVxOriginInferenceEngine::MakeInferredEdgeSelection(const QIxEdgeSelection& pick) const
{
    const SmartPtr<QVxOriginEdgeSelectionBase> origin = MakeEdgeSelection(pick);
    if (origin) {
        UpdateEdgePointInfo(*origin);
        SetDrawFlags(*origin);
    }
    return origin;
}

bool QVxOriginInferenceEngine::IsValidMeshFaceSelection(const QVxMeshFaceSelection& pick) const
{
    // The body node is tested here because the mesh maker has no test of its own, unlike
    // MakeFaceSelection, which returns null without one.
    return pick.GetBodyNode() && pick.GetGeomType() == VOxBodyDLEntityEnums::Plane;
}

bool QVxOriginInferenceEngine::IsValidMeshEdgeSelection(const QVxMeshEdgeSelection& pick) const
{
    return pick.GetBodyNode() && pick.GetGeomType() == VOxBodyDLEntityEnums::Line;
}

SmartPtr<VOxSelection> QVxOriginInferenceEngine::MakeInferredMeshFaceSelection(const QVxMeshFaceSelection& pick) const
{
    const auto origin = MakeCounted<QVxOriginMeshFaceSelection>(pick);
    UpdateMeshFacePointInfo(*origin);
    SetDrawFlags(*origin);
    return origin;
}

SmartPtr<VOxSelection> QVxOriginInferenceEngine::MakeInferredMeshEdgeSelection(const QVxMeshEdgeSelection& pick) const
{
    const auto origin = MakeCounted<QVxOriginMeshEdgeSelection>(pick);
    UpdateMeshEdgePointInfo(*origin);
    SetDrawFlags(*origin);
    return origin;
}

// Splines have no place that a user would know.
bool QVxOriginInferenceEngine::IsValidSketchGeomSelection(const WUxSketchGeomSelection& pick) const
{
    const TQuRef<KYxGeometry2>& geometry = pick.GetGeometry();
    const bool isKnown = TQuRefCast<KYxPoint2>(geometry) || TQuRefCast<KYxLine2>(geometry) ||
                         TQuRefCast<KYxArc2>(geometry) || TQuRefCast<KYxEllipticArc2>(geometry);
    // The order matters: geometry is dereferenced only after one of the casts has succeeded.
    // Geometry that has a progenitor node gets no origin.
    return isKnown && !geometry->GetFragment()->GetProgenitorNode();
}

SmartPtr<VOxSelection>
QVxOriginInferenceEngine::MakeInferredSketchGeomSelection(const WUxSketchGeomSelection& pick) const
{
    // The base MakeSketchGeomSelection returns null, so sketch picks yield an origin only in an
    // engine that overrides it.
    const SmartPtr<WUxOriginSketchGeomSelectionBase> origin = MakeSketchGeomSelection(pick);
    if (origin) {
        UpdateSketchPointInfo(*origin);
        SetDrawFlags(*origin);
    }
    return origin;
}

SmartPtr<QVxOriginFaceSelectionBase> QVxOriginInferenceEngine::MakeFaceSelection(const QIxFaceSelection& pick) const
{
    if (!pick.GetBodyNode())
        return nullptr;
    return MakeCounted<QVxOriginFaceSelection>(pick.GetBodyNode(), pick.Face(), pick.GetPath(), pick.ClosestPoint());
}

SmartPtr<QVxOriginEdgeSelectionBase> QVxOriginInferenceEngine::MakeEdgeSelection(const QIxEdgeSelection& pick) const
{
    if (!pick.GetBodyNode())
        return nullptr;
    return MakeCounted<QVxOriginEdgeSelection>(pick.GetBodyNode(), pick.Edge(), pick.GetPath(), pick.ClosestPoint());
}

void QVxOriginInferenceEngine::Snap(const VOxSelection& selection, QVxOriginSelectionInterface& origin) const
{
    const std::vector<PkGePoint3d> points = origin.SnapPoints();
    double distance = 0;
    // The helper is fetched through the virtual getter and used without a null test, so there must
    // be one before picks are inferred. A negative index leaves the pick point alone; an index of
    // 2 puts it on points[2].
    const int index = SnapHelper()->Snap(selection.ClosestPoint(), points, selection, distance);
    if (index >= 0)
        origin.SetPickPoint(points[index]);
}

void QVxOriginInferenceEngine::SetDrawFlags(QVxOriginSelectionInterface& origin) const
{
    origin.SetDrawGeometry(true);
    origin.SetDrawSnapPoints(true);
    origin.SetDrawOriginGlyph(true);
    origin.SetDrawOriginPoint(true);
}

// --- Work planes and axes --------------------------------------------------------------------------------------------

SmartPtr<VOxSelection> QVxOriginInferenceEngine::MakeInferredWorkPlaneSelection(const QVxWorkplaneSelection& pick) const
{
    const TQuRef<KYxPlane>& plane = pick.GetWorkplane();
    // The default validity check accepts every work plane, so a pick without a plane is caught
    // here, and the null result makes InferKind add nothing.
    if (!plane)
        return nullptr;
    const auto proxy = MakeCounted<QVxWorkplaneProxy>(pick.GetComponent(), plane);
    const auto normal = MakeCounted<QVxWorkPlaneNormalSelection>(proxy, pick.GetPath(), pick.ClosestPoint());
    // The vector is the normal as the plane itself gives it; no transform is applied here.
    normal->SetVector(plane->GetPlane().normal());
    return normal;
}

SmartPtr<VOxSelection> QVxOriginInferenceEngine::MakeInferredWorkAxisSelection(const QVxWorkaxisSelection& pick) const
{
    const TQuRef<KYxLine3>& axis = pick.GetWorkaxis();
    // As with planes, a missing axis ends in no origin instead of a null dereference.
    if (!axis)
        return nullptr;
    const auto proxy = MakeCounted<QVxWorkaxisProxy>(pick.GetComponent(), axis);
    const auto direction = MakeCounted<QVxWorkAxisVectorSelection>(proxy, pick.GetPath(), pick.ClosestPoint());
    direction->SetVector(axis->GetLine3().direction());
    return direction;
}

void QVxOriginAdjustor::Adjust(SmartPtr<ZOxSelectionSet> candidates)
{
    // The base goes first, so that origins are inferred from the candidates it leaves. Without an
    // engine its result stands.
    QVxSelectAdjustor::Adjust(candidates);
    if (!m_engine)
        return;
    m_engine->Infer(candidates);
    // It must follow Infer, as it judges by what Infer has left. If the only pick was refused, the
    // set is empty and Ctrl can bring the remembered origin back.
    m_engine->PostInfer(candidates);
}
