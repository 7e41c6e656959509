/*
 * Keeps an annotation attached to the model while the model changes. It stores the points it
 * refers to, the text and vertices as offsets from the middle of those points, and a state object
 * that supplies wording and kind. Follow finds the points again, from referenced geometry or from
 * a promoted dimension, lets the state adapt, and then settles whether the annotation is lost or
 * waits for a step. GetLayout turns the offsets into positions and TakeLayout turns positions back
 * into offsets, which is why the text goes along with its points. Create and SetLayout use the
 * same path.
 */
#include "Ze/Annotation/3DAnnotation.h"

#include "Fusari/WeldFeature.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/AnchorGeometry.h"
#include "Ze/Annotation/CompositeAnnotation.h"
#include "Ze/Annotation/Resources.h"
#include "Ze/Annotation/SymbolState.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/Lightweight.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Component/Component.h"
#include "ky/Component/MassTexts.h"
#include "ky/Description.h"
#include "ky/Diagnosis/Examination.h"
#include "ky/Diagnosis/Resources.h"
#include "ky/Part/Body.h"
#include "ky/Part/FaceMap.h"
#include "ky/Part/Part.h"
#include "ky/Part/Suppression.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchDimensionInfo.h"
#include "tqu/Unrecorded.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(ZEx3DAnnotation, KYxFollower)

ZEx3DAnnotation::ZEx3DAnnotation() = default;

JAxResult ZEx3DAnnotation::Create(KYxComponent& component, const std::wstring& name, const Definition& definition,
                                  TQuRef<ZEx3DAnnotation>* created)
{
    // The state is named by its class, so the name is checked before anything is made: it must be
    // known, creatable, derived from the drafting state and not transient.
    const TQuMetaType* type = TQuMetaType::Find(definition.state);
    if (!type || !type->GetCreator() || !ZExDraftingState::_GetMeta()->IsMetaBaseOf(type) || type->IsTransient())
        return JAxResult(MSG_ZE_NO_SUCH_ANNOTATION, {definition.state});
    if (definition.references.size() != definition.points.size())
        return JAxResult(MSG_ZE_ANNOTATION_IS_LOOSE);

    const auto annotation = component.NewFollower<ZEx3DAnnotation>(L"Annotation");
    if (!name.empty())
        annotation->SetName(name);
    const auto state = TQuRefCast<ZExDraftingState>(TQu::NewOf(*type, *annotation->GetSegment()));
    annotation->m_state = state;
    state->m_annotation = annotation;
    annotation->m_references = definition.references;
    annotation->m_points = definition.points;
    annotation->m_promoted = definition.promoted;
    // Set before FindPoints, which needs the place of the text to choose the normal. That call may
    // move the points, so the offset is taken once more below, from the middle of the points as
    // found.
    annotation->m_textOffset = definition.textPoint - ZEx3daLayout{.points = definition.points}.GetMiddle();
    // With neither references nor a dimension there is nothing to find, which is allowed only for
    // states that need no geometry.
    const bool isLoose = definition.references.empty() && !definition.promoted;
    if (isLoose ? state->NeedsGeometry() : !annotation->FindPoints())
        return JAxResult(MSG_ZE_ANNOTATION_IS_LOOSE);
    ZEx3daLayout layout = annotation->GetLayout();
    layout.textPoint = definition.textPoint;
    layout.vertices = definition.vertices;
    // The layout still has the points just found, so TakeLayout keeps the places on faces that
    // belong to them.
    annotation->TakeLayout(layout);
    state->SetText(definition.text);
    state->Follow(*annotation);
    annotation->DependOnShown();
    if (created)
        *created = annotation;
    return {};
}

// A kind of -1 means that no dimension has set one; GetLayout then takes the kind from the state.
bool ZEx3DAnnotation::IsWhole() const
{
    // A promoted dimension has points alone, also when what it showed is gone.
    return KYxFollower::IsWhole() && m_state && m_kind >= -1 && m_kind <= int(KYxFeatureDimInfo::Radius) &&
           (m_references->empty() || m_points->size() == m_references->size());
}

void ZEx3DAnnotation::OnLoaded()
{
    KYxFollower::OnLoaded();
    // Create sets the same link back; after loading it has to be restored here before the state
    // can reach its annotation.
    m_state->m_annotation = TQuRef<ZEx3DAnnotation>(this);
}

namespace {
// The two messages are told apart in Follow: only MSG_KY_SICK_GEOMETRY counts there as lost. An
// annotation that is still attached but unhealthy gets the other one, and so doesn't make those
// that show it lost.
const KYxGeometryLoss s_lostAnnotations([](const TQuRef<KYxNode>& node) {
    const auto annotation = TQuRefCast<ZEx3DAnnotation>(node);
    if (!annotation || annotation->IsHealthy())
        return KYxGeometryLoss::Fault();
    return annotation->IsAttached()
               ? KYxGeometryLoss::Fault{MSG_KY_SICK_FIT, JAx::LoadJAxMessage(MSG_ZE_NOT_NOMINAL, annotation->GetName())}
               : KYxGeometryLoss::Fault{MSG_KY_SICK_GEOMETRY};
});
} // namespace

// What it was attached to is gone, but the weld that it describes is elsewhere now.
bool ZEx3DAnnotation::AttachToWeld()
{
    PkGePoint3d ignored;
    KYxWorkReference anchor;
    for (const TQuRef<KYxNode>& shown : m_state->GetShown())
        if (const auto weld = TQuRefCast<KYxWeldFeature>(shown); weld && !anchor.node)
            anchor = weld->GetAnchor(ignored);
    if (!anchor.node)
        return false;
    std::vector<KYxWorkReference> references = m_references;
    // Only references that no longer lead to geometry are replaced; those that still hold stay
    // where they are.
    for (KYxWorkReference& reference : references)
        if (!ZExAnchorGeometry(reference))
            reference = anchor;
    m_references = references;
    // The stored places belong to the old geometry. Without them FindPoints starts from the last
    // known points and looks for the closest ones on the new anchor, and TurnTo has no earlier
    // placement to compare with, so the text isn't turned.
    m_placesOnFaces = std::vector<KYxPlaceOnFace::Place>();
    m_places = std::vector<PkGeMatrix3d>();
    return true;
}

void ZEx3DAnnotation::Follow()
{
    // What its text tells of others is true also when it has lost its own place.
    m_state->ChangeTexts([&](KYxFormattedText& text) { kyx::UpdateMassText(text, *KYxComponent::Of(*this)); });
    // The weld is tried only when the first search fails, and the points must then be found anew.
    // CanFollow comes last because it judges the points as they are now.
    const bool isFound = (FindPoints() || (AttachToWeld() && FindPoints())) && m_state->CanFollow(*this);
    if (isFound)
        m_state->Follow(*this);
    // What tells of a weld that isn't there is as lost as that, or waits with it.
    std::vector<TQuRef<KYxNode>> lost = m_state->GetShown();
    std::erase_if(
        lost, [](const TQuRef<KYxNode>& each) { return KYxGeometryLoss::Find(each).message != MSG_KY_SICK_GEOMETRY; });
    // A promoted dimension may still give its points while its step isn't computed, so it is asked
    // even when it was found. Others wait only if their place is missing.
    SetWaiting(((!isFound || m_promoted) && AwaitsStep()) || std::ranges::any_of(lost, &kyx::IsWaiting));
    // In a lightweight component nothing is reported as lost, whether the place or the shown
    // object is missing.
    const bool isLost = (!isFound || !lost.empty()) && !kyx::IsLightweight(*KYxComponent::Of(*this));
    if (isLost != m_isLost)
        m_isLost = isLost;
    if (m_lacksNominalSize)
        m_lacksNominalSize = false;
    DependOnShown();
}

// Features find their symbols by this, and parameters know that somebody would miss them.
void ZEx3DAnnotation::DependOnShown()
{
    std::vector<TQuRef<KYxNode>> shown = m_state->GetShown();
    std::erase_if(shown, [&](const TQuRef<KYxNode>& each) {
        const bool isOfDocument = each && each->GetFragment() == GetFragment(); // files keep nothing of others
        return !isOfDocument || !(TQuRefCast<KYxFeature>(each) || TQuRefCast<KYxScalar>(each));
    });
    SetDependencies(shown);
}

namespace {
// The symbol of a weld points at the seam, which may be a piece of the edge to which it is attached.
PkGePoint3d HoldToSeam(const ZExDraftingState& state, const PkGePoint3d& point)
{
    // The closest place on all pieces of all shown seams. A point that is within 1e-6 of it is
    // returned unchanged, and so is one for which no weld is shown.
    std::optional<PkGePoint3d> nearest;
    for (const TQuRef<KYxNode>& shown : state.GetShown())
        if (const auto weld = TQuRefCast<KYxWeldFeature>(shown))
            for (const auto& [start, end] : weld->GetSeam())
                if (const PkGePoint3d place = PkGeLineSeg3d(start, end).closestPointTo(point);
                    !nearest || place.distanceTo(point) < nearest->distanceTo(point))
                    nearest = place;
    constexpr double kSame = 1e-6;
    return nearest && nearest->distanceTo(point) > kSame ? *nearest : point;
}

// Beyond all that the cuts of an assembly have left of its component.
bool IsCutAway(const KYxWorkReference& reference, const PkGePoint3d& point)
{
    // Only a body that an assembly shows through an occurrence can be cut this way; for other
    // references no cut body is found and the answer is false.
    const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(reference.node);
    const auto body = elsewhere ? TQuRefCast<KYxBody>(elsewhere->GetNode()) : nullptr;
    const auto assembly = body ? TQuRefCast<KYxAssembly>(KYxComponent::Of(*elsewhere)) : nullptr;
    const VYxBODY left = assembly ? assembly->GetCutBody(elsewhere->GetPath(), *body) : VYxBODY();
    if (!left)
        return false;
    BBox reach = vyx::get_entity_box(left);
    const double size = reach.Diagonal();
    // The point is brought into the component's own coordinates and added to the box of what is
    // left. If the box grows, the point lay outside: a box of 3 by 4 by 0 has the diagonal 5, and
    // a point that stretches it to 6 by 4 makes that about 7.2. A point in a gap inside the box
    // doesn't count as cut away.
    reach.Extend(elsewhere->GetPath().EffectiveTransform().inverse() * point);
    return reach.Diagonal() > size + PkGeContext::gTol.equalPoint();
}
} // namespace

// The text keeps its place beside a component that turns. Between components that turn apart it stays as it is.
void ZEx3DAnnotation::TurnTo(const std::vector<PkGeMatrix3d>& places)
{
    std::vector<PkGeMatrix3d> turns;
    // A comparison needs a component's place for each point, and as many from last time. Otherwise
    // the new places are only remembered for the next call.
    if (places.size() == m_points->size() && m_places->size() == places.size())
        for (size_t i = 0; i < places.size(); ++i) {
            // What leads from the old orientation to the new one: from 90 to 180 degrees about an
            // axis it is a turn by 90. The shift is dropped, since offsets and normals are
            // directions and the points already carry the movement.
            turns.push_back(places[i] * m_places.Get()[i].inverse());
            turns.back().setTranslation({});
        }
    // Stored even if nothing is turned below, so that the next turn is measured from here and not
    // counted twice.
    m_places = places;
    if (turns.empty() || turns.front().isEqualTo({}) ||
        !std::ranges::all_of(turns, [&](const PkGeMatrix3d& each) { return each.isEqualTo(turns.front()); }))
        return;
    m_normal = turns.front() * m_normal.Get();
    m_textOffset = turns.front() * m_textOffset.Get();
    std::vector<PkGeVector3d> offsets = m_vertexOffsets;
    for (PkGeVector3d& offset : offsets)
        offset = turns.front() * offset;
    m_vertexOffsets = std::move(offsets);
}

bool ZEx3DAnnotation::FindPoints()
{
    if (m_references->empty())
        return m_promoted ? FollowPromoted() : !m_state->NeedsGeometry();
    // The search works on copies, and members are written only after the last point has been
    // found. A failure therefore leaves the annotation with its last good place, from which a
    // later call can start again.
    std::vector<PkGePoint3d> points = m_points;
    std::vector<KYxPlaceOnFace::Place> onFaces = m_placesOnFaces;
    const bool hasPlaces = onFaces.size() == points.size(); // new ones don't
    onFaces.resize(points.size());
    std::vector<KYxPlaceOnFace::Put> put = hasPlaces ? m_putOnFaces.Get() : std::vector<KYxPlaceOnFace::Put>();
    put.resize(points.size());
    PkGePoint3d center = m_center;
    std::vector<ZExAnchorGeometry> anchors;
    std::vector<PkGeMatrix3d> places;
    for (size_t i = 0; i < points.size(); ++i) {
        const KYxWorkReference& reference = m_references.Get()[i];
        const ZExAnchorGeometry whole(reference);
        const std::optional<KYxPlaceOnFace::Place> place = hasPlaces ? whole.Follow(onFaces[i], put[i]) : std::nullopt;
        // If the place on the face can be followed, it tells where the point has gone; otherwise
        // the search starts from the last position. The geometry is then chosen near that
        // position, and a reference without any ends the search.
        const PkGePoint3d wanted = place ? whole.GetPoint(*place) : points[i];
        const ZExAnchorGeometry& geometry = anchors.emplace_back(reference, wanted);
        if (!geometry)
            return false;
        if (const PkGeMatrix3d* const place = geometry.GetComponentPlace())
            places.push_back(*place);
        constexpr double kSame = 1e-6; // or the point would wander, a little with each step
        if (const PkGePoint3d point = geometry.GetClosest(wanted); point.distanceTo(points[i]) > kSame)
            points[i] = point;
        onFaces[i] = place ? *place : geometry.GetPlace(points[i]).value_or(KYxPlaceOnFace::Place());
        // Has to come after the search on the edge, which may lead beyond the end of the seam, and
        // before the test for cuts, which must judge the final point.
        points[i] = HoldToSeam(*m_state.Get(), points[i]);
        if (IsCutAway(reference, points[i]))
            return false;
        // Anchors without a centre leave the value alone; of several that have one, the last
        // decides.
        center = geometry.GetCenter().value_or(center);
    }
    // Must run before the next lines read the normal and the text offset, since it turns both.
    TurnTo(places);
    PkGeVector3d normal = m_normal;
    const PkGePoint3d text = ZEx3daLayout{.points = points}.GetMiddle() + m_textOffset; // which goes with the points
    // An anchor that yields no normal gives a zero vector and is passed over. If none yields one,
    // the former normal stays, turned with its component.
    for (size_t i = 0; i < points.size(); ++i)
        if (const PkGeVector3d found = anchors[i].GetNormal(points[i], text); !found.isZeroLength())
            normal = found;
    m_points = std::move(points);
    m_placesOnFaces = std::move(onFaces);
    m_putOnFaces = std::move(put);
    m_normal = normal;
    m_center = center;
    return true;
}

void ZEx3DAnnotation::FindMissingPlaces()
{
    // Differing counts show that places were never stored or were dropped by TakeLayout; a
    // complete set isn't searched again.
    if (m_placesOnFaces->size() != m_references->size())
        FindPoints();
}

static bool IsComputed(const TQuRef<KYxFeature>& step)
{
    return kyx::IsComputed(*step);
}

static const ZOxDocumentPart s_placesOfOpened({}, [](ZOxSceneDoc& document) {
    const TQuUnrecorded unrecorded;
    KYxPiecePlaces::FindMissing(document.GetTQuDb());
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb()))
        for (const TQuRef<ZEx3DAnnotation>& each : component->GetFollowers<ZEx3DAnnotation>())
            each->FindMissingPlaces();
    // Files of earlier builds don't tell what waits for a step that isn't computed now.
    const TQuRef<KYxPart> part = KYxPart::Of(document.GetTQuDb());
    if (part && part->IsUpToDate() && !std::ranges::all_of(part->GetAllFeatures(), &IsComputed))
        part->Update();
});

namespace {
// In the coordinates of the component; nothing when the object measures nothing now.
std::optional<KYxFeatureDimInfo> FindDimension(const TQuRef<KYxNode>& source, TQuRef<KYxFeature>* step = nullptr)
{
    // A dimension of a sketch is its own source. Any other node is taken as a parameter: its
    // dependents are searched for the first feature with a dimension that it drives. The step is
    // set only together with a result.
    if (const auto dimension = TQuRefCast<KYxDimensionConstraint2>(source)) {
        const TQuRef<KYxPlanarSketch> sketch = dimension->GetPlanarSketch();
        if (!sketch || !dimension->IsIntact())
            return std::nullopt;
        if (step)
            *step = sketch;
        KYxFeatureDimInfo info = kyx::GetDimensionInfo(*dimension);
        info.frame = sketch->GetTransform();
        return info;
    }
    if (source)
        for (const TQuRef<KYxNode>& dependent : source->GetDependents())
            if (const TQuRef<KYxFeature> feature = KYxFeature::GetStepOf(dependent))
                for (const KYxFeatureDimInfo& info : feature->GetDimensions())
                    if (info.parameter == source) {
                        if (step)
                            *step = feature;
                        return info;
                    }
    return std::nullopt;
}
} // namespace

bool ZEx3DAnnotation::AwaitsStep() const
{
    TQuRef<KYxFeature> step;
    // For a promoted dimension that can be found, its step alone decides. The rest is for
    // references: at least one must be waiting and each other must still have geometry. Without
    // references the answer is false.
    if (FindDimension(m_promoted, &step))
        return !kyx::IsComputed(*step);
    // One that is lost for good doesn't come back with the others.
    return std::ranges::any_of(m_references.Get(), &KYxWorkReference::IsWaiting) &&
           std::ranges::all_of(m_references.Get(), [](const KYxWorkReference& each) {
               return each.IsWaiting() || ZExAnchorGeometry(each);
           });
}

std::optional<ZEx3DAnnotation::Definition> ZEx3DAnnotation::Promote(const TQuRef<KYxNode>& dimension)
{
    const std::optional<KYxFeatureDimInfo> info = FindDimension(dimension);
    if (!info)
        return std::nullopt;
    const wchar_t* state = info->kind == KYxFeatureDimInfo::Angle      ? L"ZEx3daAngDimState"
                           : info->kind == KYxFeatureDimInfo::Diameter ? L"ZEx3daDiaDimState"
                           : info->kind == KYxFeatureDimInfo::Radius   ? L"ZEx3daRadDimState"
                                                                       : L"ZExFormattedDimBoxState";
    // No references or points are given: Create gets the points through FindPoints, which asks
    // FollowPromoted. The text point is moved from the frame of the dimension to the component.
    return Definition{.state = state, .textPoint = info->frame * info->textPoint, .promoted = dimension};
}

bool ZEx3DAnnotation::FollowPromoted()
{
    const std::optional<KYxFeatureDimInfo> info = FindDimension(m_promoted);
    if (!info || info->anchors.size() < 2)
        return false;
    std::vector<PkGePoint3d> points;
    for (const PkGePoint3d& anchor : info->anchors)
        points.push_back(info->frame * anchor);
    // For these kinds the first anchor is the centre and not a point to attach to: anchors c, a, b
    // become the centre c and the points a, b.
    if (info->kind == KYxFeatureDimInfo::Diameter || info->kind == KYxFeatureDimInfo::Radius) {
        m_center = points.front();
        points.erase(points.begin());
    }
    m_points = std::move(points);
    m_normal = info->frame * PkGeVector3d::kZAxis;
    m_right = info->frame * PkGeVector3d::kXAxis;
    // From now on this kind takes precedence over that of the state in GetLayout.
    m_kind = int(info->kind);
    return true;
}

ZEx3DAnnotation::AnnotationType ZEx3DAnnotation::GetAnnotationType() const
{
    return m_state->GetAnnotationType();
}

bool ZEx3DAnnotation::IsDimension() const
{
    const AnnotationType type = GetAnnotationType();
    // These notes count as dimensions even if their state has no dimension kind, so IsSymbol turns
    // them down as well.
    return m_state->GetDimensionKind() || type == AnnotationType::HoleNote || type == AnnotationType::ThreadNote;
}

bool ZEx3DAnnotation::IsSymbol() const
{
    return GetState<ZExSymbolState>() && !IsDimension();
}

ZEx3daLayout ZEx3DAnnotation::GetLayout() const
{
    ZEx3daLayout layout{.kind = m_state->GetDimensionKind(),
                        .points = m_points,
                        .center = m_center,
                        .normal = m_normal,
                        .right = m_right,
                        .landing = m_landing,
                        .secondLanding = m_secondLanding};
    if (m_kind >= 0)
        layout.kind = KYxFeatureDimInfo::EKind(m_kind.Get());
    // Offsets become positions: with the middle at (10, 0, 0), a text offset of (0, 5, 0) puts the
    // text at (10, 5, 0).
    const PkGePoint3d middle = layout.GetMiddle();
    layout.textPoint = middle + m_textOffset;
    for (const PkGeVector3d& offset : m_vertexOffsets.Get())
        layout.vertices.push_back(middle + offset);
    const AnnotationType type = GetAnnotationType();
    const bool isOnSurface = type == AnnotationType::DatumIdentifier || type == AnnotationType::SurfaceTexture;
    // Only these two types are given the direction of the geometry at their first point; for the
    // others the edge keeps its default.
    if (isOnSurface && !m_references->empty())
        layout.edge = ZExAnchorGeometry(m_references->front(), m_points->front()).GetDirection(m_points->front());
    return layout;
}

void ZEx3DAnnotation::TakeLayout(const ZEx3daLayout& layout)
{
    if (layout.points != m_points.Get()) { // it was attached elsewhere
        m_points = layout.points;
        m_placesOnFaces = std::vector<KYxPlaceOnFace::Place>();
        m_places = std::vector<PkGeMatrix3d>();
    }
    // Kind, centre and right direction aren't taken over from the layout; they come from finding
    // the points.
    m_normal = layout.normal;
    m_landing = layout.landing;
    m_secondLanding = layout.secondLanding;
    const PkGePoint3d middle = layout.GetMiddle();
    m_textOffset = layout.textPoint - middle;
    std::vector<PkGeVector3d> offsets;
    for (const PkGePoint3d& vertex : layout.vertices)
        offsets.push_back(vertex - middle);
    m_vertexOffsets = std::move(offsets);
}

void ZEx3DAnnotation::SetLayout(const ZEx3daLayout& layout)
{
    // Measured before the layout is taken, or the old place of the text would be gone.
    const PkGeVector3d way = layout.textPoint - GetTextPoint();
    TakeLayout(layout);
    FindPoints();
    if (way.isZeroLength())
        return;
    for (const TQuRef<ZEx3DAnnotation>& other : GetMovedWith()) {
        ZEx3daLayout moved = other->GetLayout();
        moved.Shift(way);
        // Not SetLayout, which would move the members of the composite again, this one included.
        other->TakeLayout(moved);
    }
}

TQuRef<ZEx3DCompositeAnnotation> ZEx3DAnnotation::GetComposite() const
{
    return TQuRefCast<ZEx3DCompositeAnnotation>(m_composite.Get());
}

std::vector<TQuRef<ZEx3DAnnotation>> ZEx3DAnnotation::GetMovedWith() const
{
    const TQuRef<ZEx3DCompositeAnnotation> composite = GetComposite();
    std::vector<TQuRef<ZEx3DAnnotation>> others;
    if (composite)
        others = composite->GetMembers();
    std::erase_if(others, [this](const TQuRef<ZEx3DAnnotation>& each) { return each.get() == this; });
    return others;
}

PkGePoint3d ZEx3DAnnotation::GetTextPoint() const
{
    return GetLayout().textPoint;
}

TQuRef<KYxFeature> ZEx3DAnnotation::GetFeature() const
{
    if (m_references->empty() || !TQuRefCast<KYxBody>(m_references->front().node))
        return {}; // of another component, if any
    const std::vector<uint32_t> makers = vyx::get_features(m_references->front().entity);
    // The entity may carry several features; the one with the highest number is taken, so 3 and 7
    // lead to 7.
    return makers.empty() ? nullptr : KYxComponent::Of(*this)->GetFeature(std::ranges::max(makers));
}

std::wstring ZEx3DAnnotation::Describe() const
{
    return Describe(*m_state.Get());
}

std::wstring ZEx3DAnnotation::Describe(const ZExDraftingState& shown) const
{
    // Name, points and text place are those of this annotation, while wording and details come
    // from the given state, which needn't be its own.
    KYxDescription description(L"annotation", GetName());
    description.AddText(L"reads", shown.GetText());
    for (const PkGePoint3d& point : m_points.Get())
        description.Add(L"on", point);
    description.Add(L"at", GetTextPoint());
    shown.Describe(description);
    return description;
}
