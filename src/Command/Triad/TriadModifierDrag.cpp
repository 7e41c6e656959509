// How drags and typed values move a triad.
#include "Command/Triad/TriadAccessible.h"
#include "Command/Triad/TriadManipulatorNotifier.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "Command/Triad/TriadNode.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/MVZInfo.h"

#include <algorithm>
#include <numbers>

namespace {
using T = WAxTriadTypes;

struct Frame
{
    explicit Frame(const PkGeMatrix3d& matrix) { matrix.getCoordSystem(origin, axes[0], axes[1], axes[2]); }
    // Rebuilds the matrix from the current origin and axes, so a caller can move the origin and
    // keep the orientation.
    PkGeMatrix3d GetMatrix() const { return PkGeMatrix3d().setCoordSystem(origin, axes[0], axes[1], axes[2]); }

    PkGePoint3d origin;
    PkGeVector3d axes[3];
};

// Anything that is neither X nor Y gives the Z axis. The vectors are meant for the triad's own
// frame and have to be multiplied in from the right.
PkGeVector3d UnitAxis(T::EAxisType axis)
{
    return axis == T::XAxis ? PkGeVector3d::kXAxis : axis == T::YAxis ? PkGeVector3d::kYAxis : PkGeVector3d::kZAxis;
}

// The position in this array is also the index into Frame::axes, so the order must stay X, Y, Z.
constexpr T::EHotZone kDraggedZones[] = {T::DragX, T::DragY, T::DragZ};
} // namespace

// The values of a combined hot zone are those of the axes that it moves along.
std::vector<QVxTriadModifierImpl::Component> QVxTriadModifierImpl::ComponentsOf(EHotZone zone)
{
    // The second member is the place of the value among the three values and texts that are
    // exchanged with the notifier.
    switch (zone) {
    case T::OriginSphere:
    case T::DragSphere:
        return {{T::DragX, 0}, {T::DragY, 1}, {T::DragZ, 2}};
    case T::PlaneYZ:
        return {{T::DragY, 0}, {T::DragZ, 1}};
    case T::PlaneXZ:
        // Z comes before X here. Texts "5" and "2" for this plane mean 5 along Z and 2 along X.
        return {{T::DragZ, 0}, {T::DragX, 1}};
    case T::PlaneXY:
        return {{T::DragX, 0}, {T::DragY, 1}};
    default:
        // A single zone, and also T::None, is its own only component, so callers can loop without
        // a special case.
        return {{zone, 0}};
    }
}

QVxTriadValues QVxTriadModifierImpl::GetDragValues() const
{
    QVxTriadValues values;
    // Places whose zone has no text entry keep the initial state of QVxTriadValues.
    for (const auto& [zone, place] : ComponentsOf(m_zone.hotZone))
        if (const QVxTriadValueText* text = m_now.texts.Find(zone)) {
            values.values[place] = GetValue(zone);
            // What the user typed wins over the stored equation, so the notifier gets the text in
            // the user's own spelling.
            values.texts[place] = text->entered.empty() ? GetEquation(zone) : text->entered;
        }
    return values;
}

// --- A drag ----------------------------------------------------------------------------------------------------------

bool QVxTriadModifierImpl::NotifyPreDragStart()
{
    // The increments are computed before the notifier is asked, so they are renewed even if it
    // refuses the drag.
    ComputeDragIncrements();
    return !m_notifier || m_notifier->OnPreDragStart(m_zone);
}

void QVxTriadModifierImpl::BeginDrag()
{
    m_isDragging = true;
    // The copy must be taken before ReconcileRotation, which changes texts and the applied matrix.
    // CancelDrag puts back exactly this state.
    m_beforeDrag = m_now;
    // A drag by program leaves the node alone. EndDrag and CancelDrag test the same condition, so
    // m_isByProgram must not change in between or the node's calls no longer pair up.
    if (m_node && !m_isByProgram)
        m_node->StartDrag();
    // After a drag in another zone, the old distances and angles have to be fitted to the new zone
    // before anything is measured.
    if (m_now.previousHotZone && m_zone.hotZone != m_now.previousHotZone)
        ReconcileRotation();
    SetActiveDimension(CurrentHotZoneField());
    if (QVxTriadAccessible* element = GetAccessible())
        element->OnDragStarted(m_zone.hotZone);
}

void QVxTriadModifierImpl::NotifyDragStart()
{
    if (m_notifier)
        m_notifier->OnDragStart(m_zone, m_isByProgram);
}

bool QVxTriadModifierImpl::NotifyPreRestrictedDrag(const std::wstring& e1, const std::wstring& e2,
                                                   const std::wstring& e3)
{
    if (!m_notifier)
        return false;
    QVxTriadValues values{.texts = {e1, e2, e3}};
    // Texts that are not restricted pass without a question. The notifier decides on restricted
    // ones, and without a notifier the answer is false.
    return !EvaluateDragTexts(values, TestType()) || m_notifier->OnPreRestrictedDrag(m_zone, values);
}

void QVxTriadModifierImpl::NotifyDrag(const std::wstring& e1, const std::wstring& e2, const std::wstring& e3)
{
    QVxTriadValues values{.texts = {e1, e2, e3}};
    OnDragReporting(values);
    const bool isRestricted = EvaluateDragTexts(values, TestType());
    // Taken before the notifier runs, because afterwards the object may be gone and its members
    // must not be read.
    const uint64_t serial = m_serial.Get();
    if (m_notifier && isRestricted)
        m_notifier->OnRestrictedDrag(m_zone, values);
    else if (m_notifier)
        m_notifier->OnDrag(m_zone, values);
    // The order of the two tests matters: m_isByProgram may be read only once the object is known
    // to be alive. A drag by program also ends here, so it neither announces a value nor moves the
    // focus.
    if (!SerialNumber::IsAlive(serial) || m_isByProgram)
        return;
    if (QVxTriadAccessible* element = GetAccessible())
        element->OnValueChanged(m_zone.hotZone);
    FocusHeadsUpDisplay(false);
}

bool QVxTriadModifierImpl::NotifyPreDragEnd()
{
    if (!m_notifier)
        return true;
    // The scale is recorded before the question, so the notifier already finds it as the previous
    // one.
    m_now.previousScale = m_now.scale;
    return m_notifier->OnPreDragEnd(m_zone, GetDragValues());
}

void QVxTriadModifierImpl::EndDrag()
{
    // These texts are now the base against which HasValueChanged compares.
    m_committed = m_now.texts;
    // The next BeginDrag compares its zone with this one to see whether ReconcileRotation is
    // needed.
    m_now.previousHotZone = m_zone.hotZone;
    m_isDragging = false;
    if (m_node && !m_isByProgram)
        m_node->EndDrag();
    if (QVxTriadAccessible* element = GetAccessible())
        element->OnDragEnded(m_zone.hotZone);
}

void QVxTriadModifierImpl::CancelDrag()
{
    // Brings back matrices, scale, texts and the previous hot zone in one step. The committed
    // texts were not touched by BeginDrag and need no restoring.
    m_now = m_beforeDrag;
    m_isDragging = false;
    if (m_node && !m_isByProgram)
        m_node->EndDrag();
    OnDragCancelled();
}

void QVxTriadModifierImpl::NotifyDragEnd(bool isCancelled, bool notify, bool refocus)
{
    OnDragEnding(isCancelled, notify, refocus);
    const uint64_t serial = m_serial.Get();
    if (m_notifier && notify) {
        QVxTriadValues values = GetDragValues();
        // A local copy stays the same while the notifier runs, even if that moves or destroys the
        // triad.
        const PkGeMatrix3d applied = m_now.applied;
        if (EvaluateDragTexts(values, WAxTriadValueRestriction::Dragging))
            m_notifier->OnRestrictedDragEnd(m_zone, values, isCancelled, applied);
        else
            m_notifier->OnDragEnd(m_zone, values, isCancelled, applied);
    }
    // The serial is tested first, since focusing uses the object.
    if (SerialNumber::IsAlive(serial) && refocus)
        FocusHeadsUpDisplay(false);
}

void QVxTriadModifierImpl::NotifyDragBack()
{
    // Values, zone and validity are read before the first notification, as the calls below may
    // change them.
    const uint64_t serial = m_serial.Get();
    const QVxTriadValues values = GetDragValues();
    const EHotZone zone = m_zone.hotZone;
    const bool isValid = GetValueState(zone);
    NotifyDrag(values.texts[0], values.texts[1], values.texts[2]);
    // The arguments mean cancelled, notify and refocus: the values go out as one more drag and
    // then as a cancelled end.
    if (SerialNumber::IsAlive(serial))
        NotifyDragEnd(true, true, true);
    // A start outside the limits is no fault of the user's.
    if (SerialNumber::IsAlive(serial) && GetValueState(zone) != isValid) {
        SetValueState(zone, isValid);
        OnValueStateChanged(zone, isValid);
    }
}

// --- Texts that move it ----------------------------------------------------------------------------------------------

bool QVxTriadModifierImpl::SetSingleEquation(EHotZone zone, const std::wstring& equation)
{
    // TryEquation returns true for a refused text, and the setters below pass on this sense: true
    // means rejected.
    const bool isRejected = TryEquation(zone, equation, true);
    // The state belongs to the zone being dragged. For a plane that is the plane itself, while the
    // text belongs to one of its axes.
    SetValueState(m_zone.hotZone, !isRejected);
    return isRejected;
}

bool QVxTriadModifierImpl::SetAxialEquation(const std::wstring& equation)
{
    // A refused text returns before UpdateTranslation, so the pending matrix stays as it was.
    if (SetSingleEquation(m_zone.hotZone, equation))
        return true;
    UpdateTranslation(true);
    return false;
}

bool QVxTriadModifierImpl::SetFreeMoveEquations(const std::wstring& e1, const std::wstring& e2, const std::wstring& e3,
                                                bool inTriadFrame)
{
    // The texts are tried from left to right and the first refusal stops the chain, leaving the
    // pending matrix unchanged.
    if (TryEquation(T::DragX, e1, true) || TryEquation(T::DragY, e2, true) || TryEquation(T::DragZ, e3, true) ||
        TryEquation(T::eDragRadius, e1, true))
        return true;
    UpdateTranslation(inTriadFrame);
    return false;
}

bool QVxTriadModifierImpl::SetPlanarEquations(const std::wstring& e1, const std::wstring& e2)
{
    // There are two entries, so the dragged zone must have no place beyond 1. The planes meet
    // this, the spheres with their three components do not.
    const std::wstring* texts[] = {&e1, &e2};
    for (const auto& [zone, text] : ComponentsOf(m_zone.hotZone))
        if (SetSingleEquation(zone, *texts[text]))
            return true;
    UpdateTranslation(true);
    return false;
}

// A new angle turns the triad by what it differs from the one that is applied.
bool QVxTriadModifierImpl::SetRotateEquation(const std::wstring& equation)
{
    if (SetSingleEquation(m_zone.hotZone, equation))
        return true;
    // If 30 deg is applied and 45 deg is typed, the triad turns by a further 15 deg. Typing 45 deg
    // again gives a turn of 0.
    const double turn = AngularStringToDouble(equation) - AngularStringToDouble(m_now.appliedRotation);
    m_now.appliedRotation = equation;
    // Multiplying from the right turns the triad about its own axis and leaves its origin in
    // place. The rotate sphere has no single axis, so its text is recorded but the matrix is not
    // turned here.
    if (m_zone.hotZone != T::RotateSphere)
        m_now.pending.postMultBy(PkGeMatrix3d().setToRotation(turn, UnitAxis(m_zone.axis)));
    return false;
}

bool QVxTriadModifierImpl::SetScaleEquation(const std::wstring& equation)
{
    if (SetSingleEquation(m_zone.hotZone, equation))
        return true;
    m_now.previousScale = m_now.scale;
    const double value = GetValue(m_zone.hotZone);
    const double factor = std::abs(value) < vyx::get_resabs() ? 1 : value; // nothing shrinks to a point
    const uint32_t zone = m_zone.hotZone;
    // For each axis, the zones that scale it. ScaleXY is in the first two masks, so a value of 2
    // sets X and Y to 2 and leaves Z as it was.
    const uint32_t along[] = {T::Scale | T::ScaleX | T::ScaleXY | T::ScaleXZ,
                              T::Scale | T::ScaleY | T::ScaleXY | T::ScaleYZ,
                              T::Scale | T::ScaleZ | T::ScaleXZ | T::ScaleYZ};
    for (int axis = 0; axis < 3; ++axis)
        if (zone & along[axis])
            m_now.scale.entry[axis][axis] = factor;
    return false;
}

void QVxTriadModifierImpl::ApplyTexts(const std::array<std::wstring, 3>& texts)
{
    // The results of the setters are dropped: a refused text just leaves the triad where it is.
    // m_zone must be set before, since both the choice here and the setters depend on it.
    switch (m_zone.action) {
    case T::FreeDrag:
        SetFreeMoveEquations(texts[0], texts[1], texts[2], true);
        break;
    case T::AxialDrag:
    case T::FollowEdge:
    case T::DragRadius:
    case T::CustomAction:
        SetAxialEquation(texts[0]);
        break;
    case T::AxialRotate:
    case T::SphereRotate:
        SetRotateEquation(texts[0]);
        break;
    case T::PlanarDrag:
        SetPlanarEquations(texts[0], texts[1]);
        break;
    case T::UniformScale:
    case T::AxialScale:
    case T::PlanarScale:
        SetScaleEquation(texts[0]);
        break;
    case T::NoAction:
        break;
    }
}

void QVxTriadModifierImpl::UpdateTranslation(bool inTriadFrame)
{
    // The values of these zones are not distances along X, Y and Z, so they must not shift the
    // triad.
    if (m_zone.hotZone & (T::eDragRadius | T::eFollowEdge | T::eFollowEdgesSphere))
        return;
    PkGeVector3d way(GetDragXValue(), GetDragYValue(), GetDragZValue());
    // Distances in the triad's frame are turned into the outer frame by its present orientation.
    if (inTriadFrame)
        way.transformBy(m_now.pending);
    // The way is added to the applied origin, not to the pending one, so repeated calls do not
    // pile up. From an applied origin at x = 10, a distance of 5 leads to 15, and a later 7 leads
    // to 17, not 22.
    m_now.pending.setTranslation(m_now.applied.translation() + way);
}

// The user went on to another hot zone. A turn starts from where the triad has come to, along its axis the distance can
// still be changed.
void QVxTriadModifierImpl::ReconcileRotation()
{
    const bool isRotation = m_zone.hotZone & T::kAxialRotations;
    // Angles are dropped when the user goes from a turn to another kind of zone or back. Between
    // two axes of rotation they stay.
    if (isRotation != ((m_now.previousHotZone & T::kAxialRotations) != 0))
        for (const EHotZone zone : {T::RotateX, T::RotateY, T::RotateZ})
            m_now.texts[zone].equation.clear();
    if (isRotation) {
        // X, Y and Z must follow each other in EAxisType for this to give 0, 1 and 2.
        const int own = m_zone.axis - T::XAxis;
        Frame frame(m_now.pending);
        // The distance along the axis of rotation is taken out of the origin again. With the triad
        // unturned at z = 20 and a distance of 5 along Z, the applied origin becomes z = 15, and a
        // later UpdateTranslation adds the 5 back.
        frame.origin = frame.origin - frame.axes[own] * GetValue(kDraggedZones[own]);
        // The distances along the other two axes are now part of the applied matrix. Keeping their
        // texts would count them twice.
        for (int axis = 0; axis < 3; ++axis)
            if (axis != own)
                m_now.texts[kDraggedZones[axis]].equation.clear();
        m_now.applied = frame.GetMatrix();
        // The angle that is already in the matrix becomes the base for the next turn in
        // SetRotateEquation.
        m_now.appliedRotation = m_now.texts[m_zone.hotZone].equation;
    }
    // Marks the change of zone as dealt with, so the next BeginDrag does not repeat it.
    m_now.previousHotZone = T::None;
}

PkGeMatrix3d QVxTriadModifierImpl::GetAppliedXformOfTriad() const
{
    // Turns the pending matrix back by the current angle, which gives the pose before the turn.
    if (m_zone.hotZone & T::kAxialRotations)
        return m_now.pending * PkGeMatrix3d().setToRotation(-GetValue(m_zone.hotZone), UnitAxis(m_zone.axis));
    // The remaining zones have no distances to take back. This test also keeps zones that are not
    // in kDraggedZones from giving an index past the end below.
    if (!(m_zone.hotZone & (T::OriginSphere | T::kAxialDrags | T::kPlanes)))
        return m_now.applied;
    Frame frame(m_now.pending);
    // For the XY plane with values 3 and 4, the origin goes back by 3 along the X axis and by 4
    // along the Y axis.
    for (const auto& [zone, text] : ComponentsOf(m_zone.hotZone))
        frame.origin = frame.origin -
                       frame.axes[std::ranges::find(kDraggedZones, zone) - std::begin(kDraggedZones)] * GetValue(zone);
    return frame.GetMatrix();
}

// --- Drags by program ------------------------------------------------------------------------------------------------

void QVxTriadModifierImpl::ApplyDrag(const std::wstring& e1, const std::wstring& e2, const std::wstring& e3,
                                     EHotZone zone, bool notify)
{
    // A running drag is not disturbed. This also stops a notifier that calls ApplyDrag from within
    // the notifications of a drag.
    if (m_isDragging)
        return;
    const uint64_t serial = m_serial.Get();
    const EHotZone saved = m_zone.hotZone;
    // Stays set until the last line, so that the node, the focus and the notifier can tell this
    // from a drag by the user.
    m_isByProgram = true;
    m_zone = zone;
    BeginDrag();
    if (notify)
        NotifyDragStart();
    if (!SerialNumber::IsAlive(serial))
        return;
    ApplyTexts({e1, e2, e3});
    if (notify) {
        // The values are read back after ApplyTexts, because a text may have been refused or have
        // another spelling.
        const QVxTriadValues values = GetDragValues();
        NotifyDrag(values.texts[0], values.texts[1], values.texts[2]);
        if (!SerialNumber::IsAlive(serial))
            return;
    }
    EndDrag();
    NotifyDragEnd(false, notify, false);
    if (!SerialNumber::IsAlive(serial))
        return;

    // The user's zone has to be back before the active field is chosen and the graphics are
    // updated.
    m_zone = saved;
    // The field of an axis stays active while the user drags a plane or sphere that contains it.
    const auto parts = ComponentsOf(saved);
    // If the user is on the XY plane and the program moved DragY, the field of DragY becomes
    // active and not that of the plane, which is X.
    const bool isPart = saved && std::ranges::any_of(parts, [&](const Component& part) { return part.zone == zone; });
    if (saved && zone)
        SetActiveDimension(DimensionFromHotZone(isPart ? zone : saved));
    if (saved != zone)
        OnPositionChanged();
    UpdateTriadGraphics();
    // Set at the end, so that the text as it was passed in is what GetDragValues prefers from now
    // on.
    if (QVxTriadValueText* text = m_now.texts.Find(zone))
        text->entered = e1;
    m_isByProgram = false;
}

void QVxTriadModifierImpl::ApplyDrag(double d1, double d2, double d3, EHotZone zone, bool notify)
{
    if (m_isDragging)
        return;
    std::array<std::wstring, 3> texts;
    // The action of the zone decides how many of the numbers count and in which measure they are
    // written.
    switch (WAxTriadTypes::GetActionType(zone)) {
    case T::FreeDrag:
        texts = {DistanceToString(d1), DistanceToString(d2), DistanceToString(d3)};
        break;
    case T::PlanarDrag:
        texts = {DistanceToString(d1), DistanceToString(d2)};
        break;
    case T::AxialDrag:
    case T::DragRadius:
        texts = {DistanceToString(d1)};
        break;
    case T::FollowEdge:
        // A place on a single edge is a plain number, the other zone with this action takes a
        // distance.
        texts = {zone == T::eFollowEdge ? UnitlessToString(d1) : DistanceToString(d1)};
        break;
    case T::AxialRotate:
    case T::SphereRotate:
        texts = {AngleToString(d1)};
        break;
    // Scales and custom actions get empty texts from this overload. They need the one that takes
    // texts.
    default:
        break;
    }
    ApplyDrag(texts[0], texts[1], texts[2], zone, notify);
}

void QVxTriadModifierImpl::SilentDrag(const std::wstring& equation, EHotZone zone)
{
    m_isByProgram = true;
    // The texts from before the move are committed, so HasValueChanged can afterwards see what it
    // changed.
    m_committed = m_now.texts;
    const WAxTriadZone saved = std::exchange(m_zone, zone);
    // The one equation is enough for these actions. Free and planar drags would need more texts,
    // and scales are not applied here.
    constexpr uint32_t kApplied = T::AxialDrag | T::AxialRotate | T::SphereRotate | T::FollowEdge | T::DragRadius;
    if (m_zone.action & kApplied)
        ApplyTexts({equation});
    m_zone = saved;
    if (m_zone.hotZone)
        SetActiveDimension(CurrentHotZoneField());
    UpdateTriadGraphics();
    m_isByProgram = false;
}

void QVxTriadModifierImpl::ResetMatrix(const PkGeMatrix3d& original, const PkGeMatrix3d& pending,
                                       const PkGeMatrix3d& applied, EHotZone zone, EFreeMoveType freeMove)
{
    m_original = original;
    m_now.pending = pending;
    m_now.applied = applied;
    ResetScaleMatrix();
    m_freeMove = freeMove;
    // Applies the zone's present equation to the new matrices without telling of a drag. While a
    // drag is running this call has no effect, but the matrices above are replaced all the same.
    ApplyDrag(GetEquation(zone), {}, {}, zone, false);
}

void QVxTriadModifierImpl::ResetTriad(const PkGeMatrix3d& matrix, EHotZone zone, EFreeMoveType freeMove)
{
    // With the three matrices equal, the triad has no pending movement. The zero drag below then
    // brings the zone's text into line.
    m_original = m_now.pending = m_now.applied = matrix;
    ResetScaleMatrix();
    m_freeMove = freeMove;
    if (zone)
        ApplyDrag(0, 0, 0, zone, false);
}

// --- Typed values ----------------------------------------------------------------------------------------------------

void QVxTriadModifierImpl::SetDimensionText(uint32_t field, const std::wstring& text)
{
    // A field out of range becomes T::None.
    const EHotZone zone = field < m_fields.size() ? m_fields[field] : T::None;
    bool isValid = false;
    // Just the validity is wanted here; ApplyDrag evaluates the text again when it applies it.
    Evaluate(text, GetMeasure(zone), zone, &isValid);
    SetValueState(zone, isValid);
    OnValueStateChanged(zone, isValid);
    const QVxTriadValueText* before = m_now.texts.Find(zone);
    // Must be worked out before ApplyDrag, which overwrites the stored text.
    const bool isSame = before && *before == QVxTriadValueText{text, text}; // what was refused may be right now
    // An unchanged text still moves the triad but is reported only where TellsOfSameText asks for
    // it.
    ApplyDrag(text, {}, {}, zone, TellsOfSameText(zone) || !isSame);
}

bool QVxTriadModifierImpl::SetDimensionValue(const std::wstring& text, EHotZone zone, bool silent)
{
    if (!silent)
        WAxMVZInfo::Set(zone & (T::kTranslations | T::OriginSphere) ? WAxMVZInfo::TypedDistance
                                                                    : WAxMVZInfo::TypedAngle);
    // The setters work on m_zone, so it is lent to them and given back whether or not the text is
    // accepted.
    const WAxTriadZone saved = std::exchange(m_zone, zone);
    bool isRejected = false;
    if (zone & T::kScales)
        isRejected = SetScaleEquation(text);
    else if (zone & T::kRotations)
        isRejected = SetRotateEquation(text);
    else
        isRejected = SetAxialEquation(text);
    m_zone = saved;
    return isRejected;
}

void QVxTriadModifierImpl::TakeTick(const std::wstring& text, EHotZone zone)
{
    // A number alone would be one of the document's unit, which the ruler may not have.
    const std::wstring unit = zone & T::kRotations ? L"deg" : m_ruler.unitLabel;
    // A tick "12" on a ruler in mm stays "12" if the zone is measured in mm as well, otherwise it
    // becomes "12 mm".
    const bool isOwnUnit = unit == GetMeasure(zone).unit.GetText();
    SetHotZone(zone);
    ChooseHotZone();
    if (!SetDimensionValue(isOwnUnit ? text : text + L" " + unit, zone, true))
        CommitDimensionValue();
}

void QVxTriadModifierImpl::CommitDimensionValue()
{
    // While the user drags, only the picture follows.
    if (m_manipulator)
        return m_manipulator->OnPendingXformChanged();
    // The comparison has to come before the next line, which makes the two sets of texts equal.
    const bool isChanged = HasValueChanged();
    m_committed = m_now.texts;
    m_now.previousHotZone = m_zone.hotZone;
    UpdateTriadGraphics();
    // The notifier comes last, so nothing of the object is used after a call that may destroy it.
    if (m_notifier)
        m_notifier->OnValueChanged(m_zone, GetDragValues(), isChanged);
}

bool QVxTriadModifierImpl::HasValueChanged() const
{
    const auto differs = [&](std::initializer_list<EHotZone> zones) {
        return std::ranges::any_of(
            zones, [&](EHotZone zone) { return m_now.texts[zone].equation != m_committed[zone].equation; });
    };
    // Without a hot zone there is nothing to compare, and the answer is that something changed.
    if (!m_zone.hotZone)
        return true;
    if (m_zone.hotZone & T::kAxialRotations)
        return differs({m_zone.hotZone});
    // A full turn of the sphere counts as a change even if its texts are the same as before.
    if (m_zone.hotZone == T::RotateSphere)
        return differs({T::RotateX, T::RotateY, T::RotateSphere}) ||
               std::abs(GetRotateSphereValue() * m_angleFactor - 2 * std::numbers::pi) < vyx::get_resabs();
    // Rotation texts are left out, so an angle that differs does not count while a distance or
    // scale is edited.
    return differs({T::DragX, T::DragY, T::DragZ, T::ScaleX, T::ScaleY, T::ScaleZ, T::ScaleXY, T::ScaleXZ, T::ScaleYZ,
                    T::Scale, T::eDragRadius, T::eFollowEdge, T::Custom});
}

void QVxTriadModifierImpl::ResetDimensionTexts()
{
    // Both sets are cleared together, otherwise HasValueChanged would report the reset as a
    // change. The applied angle goes with them, as it is the base of the next turn.
    m_now.texts.ClearEquations();
    m_committed.ClearEquations();
    m_now.appliedRotation.clear();
}

void QVxTriadModifierImpl::ResetDisplayTexts()
{
    // The equations stay, so GetDragValues falls back on them.
    m_now.texts.ClearEntered();
    m_committed.ClearEntered();
}

void QVxTriadModifierImpl::ForgetEntered(EHotZone zone)
{
    if (QVxTriadValueText* text = m_now.texts.Find(zone))
        text->entered.clear();
}
