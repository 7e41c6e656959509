/*
 * Keeps the definition of a weld and computes its seam, beads, length and volume from the picked
 * geometry. Create and Edit lead to Define, which turns texts into parameters, stores the
 * definition without them, sets the dependencies and updates the assembly. Compute lets Make
 * choose the method for the kind, and stores the result as one Shape that the getters read. Those
 * methods resolve the picks first, build a seam or fill a gap, and for fillets divide the seam
 * into beads. A fault is kept inside the shape, often beside what could still be made, and Compute
 * itself reports success.
 */
#include "Fusari/WeldFeature.h"

#include "Fusari/Resources.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Pieces.h"
#include "WyKernel/NodeVisitor.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/Lightweight.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Description.h"
#include "ky/Diagnosis/Examination.h"
#include "ky/Diagnosis/Resources.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "ky/Part/Body.h"
#include "ky/Part/Suppression.h"
#include "tqu/ValueImpl.h"

#include <cmath>
#include <deque>
#include <limits>
#include <numeric>
#include <set>

TQU_META_IMPL(KYxWeldFeature, KYxAssemblyFeature)

JAxGUID KYxWeldSide::GetTypeId() const
{
    if (!m_feature)
        return {};
    switch (m_feature->GetWeldKind()) {
    case KYxWeldDefinition::Groove:
        return KYxGrooveWeld::g_guid;
    case KYxWeldDefinition::Cosmetic:
        return KYxCosmeticWeld::g_guid;
    // Whatever is neither a groove nor cosmetic counts as a fillet, as it does in Make.
    default:
        return KYxFilletWeld::g_guid;
    }
}

TQuRef<KYxReal> KYxWeldSide::GetParameter(KYxWeldValue value) const
{
    return m_feature ? m_feature->GetParameter(value) : nullptr;
}

KYxWeldFeature::KYxWeldFeature() : KYxAssemblyFeature(WeldBead) {}

// --- Its definition --------------------------------------------------------------------------------------------------

JAxResult KYxWeldFeature::Create(const TQuRef<KYxAssembly>& assembly, const Definition& definition,
                                 TQuRef<KYxWeldFeature>* created)
{
    const wchar_t* const name = definition.kind == Definition::Groove     ? L"Groove Weld "
                                : definition.kind == Definition::Cosmetic ? L"Cosmetic Weld "
                                                                          : L"Fillet Weld ";
    const auto weld = assembly->NewFeature<KYxWeldFeature>(name);
    weld->SetKind(definition.kind == Definition::Cosmetic ? CosmeticWeld : WeldBead);
    // Handed out before Define, so the caller has the weld even when that returns an error.
    if (created)
        *created = weld;
    return weld->Define(definition);
}

JAxResult KYxWeldFeature::Edit(const Definition& definition)
{
    Definition changed = definition;
    // The kind of a weld stays what it was, whatever the caller gives.
    changed.kind = GetWeldKind();
    std::set<TQuRef<KYxFeature>> ends; // where it ends may be newer
    for (const KYxWorkReference& each : {changed.from, changed.to, changed.fillDirection})
        if (const TQuRef<KYxFeature> step = KYxFeature::GetStepOf(each.node))
            ends.insert(step);
    // This comes before Define, which makes the weld depend on these picks and updates the
    // assembly.
    GetAssembly()->BringBefore(TQuRef<KYxFeature>(this), ends);
    return Define(changed);
}

static KYxUnitComplex GetUnitOfWeld(KYxWeldValue value, const KYxUnitSystem& system)
{
    // The number of beads has no unit, an area is a length times a length, and every other value
    // is a length.
    KYxUnitComplex unit = value == KYxWeldValue::Number ? KYxUnitSimple(KYxUnitSimple::Constant) : system.Length();
    if (value == KYxWeldValue::Area)
        unit.AddToNumerator(system.Length());
    return unit;
}

JAxResult KYxWeldFeature::Define(const Definition& definition)
{
    // A list of its own, so that an error on the way leaves m_parameters with the parameters it
    // had.
    std::vector<TQuRef<KYxReal>> parameters = m_parameters;
    parameters.resize(definition.values.size());
    std::vector<TQuRef<KYxNode>> unused;
    const auto apply = [&](size_t i) {
        const std::wstring& text = definition.values[i];
        TQuRef<KYxReal>& parameter = parameters[i];
        // An empty text, or one of spaces only, means that the value isn't given. Its parameter is
        // only noted here, because the weld still depends on it until SetDependencies has run.
        if (text.find_first_not_of(L' ') == std::wstring::npos) {
            if (parameter)
                unused.push_back(parameter);
            parameter = nullptr;
            return JAxResult();
        }
        if (!parameter)
            return GetFragment()->NewDimension(
                text, GetUnitOfWeld(KYxWeldValue(i), GetFragment()->GetUnitManager()->System()), parameter);
        return text != parameter->GetEquation() ? KYxParamUtil::ChangeEquation(*parameter, text) : JAxResult();
    };
    std::vector<size_t> left(parameters.size());
    std::iota(left.begin(), left.end(), 0);
    while (!left.empty()) { // a value may name a later one
        JAxResult error;
        // Each round tries what is left. If the first value names the second, it fails in round
        // one while the second succeeds, and succeeds in round two. A round without any success
        // ends with its first error, so values that name each other can't keep the loop going.
        const size_t applied = std::erase_if(left, [&](size_t i) {
            const JAxResult result = apply(i);
            if (error.IsOk())
                error = result;
            return result.IsOk();
        });
        if (!applied)
            return error;
    }
    m_parameters = parameters;
    Definition stored = definition;
    // The texts live in the parameters alone. GetDefinition reads them back from there, so it also
    // shows an equation that was changed elsewhere.
    stored.values = {};
    if (stored.isAutomaticChain)
        LeaveOutFacesApart(stored);
    m_definition = stored;

    std::vector<TQuRef<KYxNode>> dependencies;
    for (const TQuRef<KYxReal>& parameter : parameters)
        if (parameter)
            dependencies.push_back(parameter);
    // GetReferences reads m_definition, which therefore has to be stored by now. Several picks can
    // have the same source, which is added once.
    for (const KYxWorkReference& reference : GetReferences())
        if (const TQuRef<KYxNode> source = reference.GetSource(*this); !std::ranges::count(dependencies, source))
            dependencies.push_back(source);
    SetDependencies(dependencies);
    // Only now has the weld let go of these parameters.
    KYxParamUtil::DeleteUnused(unused);
    const TQuRef<KYxAssembly> assembly = GetAssembly();
    assembly->MarkChanged(*this);
    if (const JAxResult error = assembly->Update(); error.IsError())
        return error;
    // Compute doesn't return the weld's own fault, so it is fetched from the shape. The definition
    // stays stored in either case.
    return GetShape().fault;
}

KYxWeldDefinition KYxWeldFeature::GetDefinition() const
{
    Definition definition = m_definition;
    for (size_t i = 0; i < m_parameters.size(); ++i)
        if (m_parameters[i])
            definition.values[i] = m_parameters[i]->GetEquation();
    return definition;
}

KYxWeldSide KYxWeldFeature::GetArrowSide() const
{
    return KYxWeldSide(TQuRef<KYxWeldFeature>(const_cast<KYxWeldFeature*>(this)));
}

TQuRef<KYxReal> KYxWeldFeature::GetParameter(KYxWeldValue value) const
{
    return size_t(value) < m_parameters.size() ? m_parameters[size_t(value)] : nullptr;
}

double KYxWeldFeature::GetValue(KYxWeldValue value) const
{
    // A value that wasn't given counts as 0. Where it matters whether it was given, as with the
    // pitch in Divide, GetParameter is asked instead.
    const TQuRef<KYxReal> parameter = GetParameter(value);
    return parameter ? parameter->GetValue() : 0;
}

std::vector<KYxWorkReference> KYxWeldFeature::GetReferences() const
{
    const Definition& weld = m_definition;
    std::vector<KYxWorkReference> references = weld.first;
    references.insert(references.end(), weld.second.begin(), weld.second.end());
    // These three are optional and are left out when they have no node, unlike the picks of the
    // two sides.
    for (const KYxWorkReference& each : {weld.from, weld.to, weld.fillDirection})
        if (each.node)
            references.push_back(each);
    return references;
}

void KYxWeldFeature::ChangeReferences(const std::function<void(KYxWorkReference&)>& change)
{
    // Reaches the same picks in the same order as GetReferences, but on a copy that is stored once
    // all are changed. The dependencies aren't set again here.
    Definition weld = m_definition;
    std::ranges::for_each(weld.first, change);
    std::ranges::for_each(weld.second, change);
    for (KYxWorkReference* each : {&weld.from, &weld.to, &weld.fillDirection})
        if (each->node)
            change(*each);
    m_definition = weld;
}

// --- What it is made from --------------------------------------------------------------------------------------------

JAxResult KYxWeldFeature::FindFaces(const std::vector<KYxWorkReference>& references,
                                    std::vector<KYxWeldFace>& faces) const
{
    // One pick can yield several faces. All of them carry its index, by which the callers find out
    // later which picks took part. After an error the list may hold the faces of earlier picks.
    for (size_t pick = 0; pick < references.size(); ++pick) {
        const KYxWorkReference& reference = references[pick];
        const auto seen = TQuRefCast<KYxOccurrenceNode>(reference.node);
        auto body = seen ? TQuRefCast<KYxBody>(seen->GetNode()) : nullptr;
        if (!body)
            return JAxResult(MSG_WELD_LOST_GEOMETRY);
        // This call may put another body in the place of the first, and it is that one whose shape
        // is taken below.
        body->FindEntity(reference.entity, nullptr, &body);
        const KYxOccurrencePath path = seen->GetPath();
        // The body as the assembly has cut it for this weld; without such a body its own geometry
        // serves.
        VYxBODY shape = GetAssembly()->GetCutBody(path, *body, this);
        if (!shape)
            shape = body->GetGeometry();
        const std::vector<VYxENTITY> pieces = vyx::find_pieces(shape, reference.entity);
        if (pieces.empty())
            return JAxResult(MSG_WELD_LOST_GEOMETRY);
        for (const VYxENTITY& piece : pieces) {
            const VYxFACE face(piece);
            if (!vyx::is_PlanarFace(face) && !vyx::is_CylindricalFace(face))
                return JAxResult(MSG_WELD_OTHER_FACE);
            // The face stays in the coordinates of its component, and the transform goes along to
            // place it in the assembly.
            faces.push_back({face, path.EffectiveTransform(), pick});
        }
    }
    return {};
}

JAxResult KYxWeldFeature::FindBothSides(std::vector<KYxWeldFace>& first, std::vector<KYxWeldFace>& second,
                                        bool atAllPieces) const
{
    // The picks are taken by value, since widening them to whole entities must not reach the
    // stored definition. Compute asks for that only in its second attempt.
    const auto find = [&](std::vector<KYxWorkReference> references, std::vector<KYxWeldFace>& faces) {
        for (KYxWorkReference& each : references)
            each.entity = atAllPieces ? vyx::get_whole(each.entity) : each.entity;
        return FindFaces(references, faces);
    };
    const JAxResult error = find(m_definition->first, first);
    return error.IsError() ? error : find(m_definition->second, second);
}

// A chain of faces can go on where there is nothing to which it is welded.
void KYxWeldFeature::LeaveOutFacesApart(Definition& weld) const
{
    std::vector<KYxWeldFace> first, second;
    // If a face of either side can't be found, nothing is left out; Compute then meets the same
    // picks and reports the fault.
    if (weld.kind != Definition::Fillet || FindFaces(weld.first, first).IsError() ||
        FindFaces(weld.second, second).IsError())
        return;
    const auto leaveOut = [&](std::vector<KYxWorkReference>& references, const std::vector<KYxWeldFace>& others) {
        std::vector<KYxWorkReference> joined;
        for (const KYxWorkReference& reference : references) {
            std::vector<KYxWeldFace> pieces;
            FindFaces({reference}, pieces);
            KYxSeam seam;
            for (const KYxWeldFace& piece : pieces)
                for (const KYxWeldFace& other : others)
                    seam.Add(piece, other);
            if (!seam.IsEmpty())
                joined.push_back(reference);
        }
        // When no pick meets the other side the list stays as it was. An empty one would hide from
        // Compute that the faces are apart.
        if (!joined.empty())
            references = joined;
    };
    leaveOut(weld.first, second);
    leaveOut(weld.second, first);
}

namespace {
std::unique_ptr<PkGeEntity3d> FindGeometryOf(const KYxWorkReference& reference, const KYxFeature& weld)
{
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    // Only the first piece of geometry counts; null means that there is none.
    return reference.GetGeometry(weld, geometry) && !geometry.empty() ? std::move(geometry.front()) : nullptr;
}
} // namespace

// Between the two picks, or as far as offsets and length say.
JAxResult KYxWeldFeature::GetExtent(const KYxSeam& seam, KYxSeam::Span& span) const
{
    const double length = seam.GetLength();
    span = {};
    if (m_definition->extent == Definition::FromTo) {
        std::vector<std::pair<double, const KYxWorkReference*>> places; // and what crosses the seam there
        for (const KYxWorkReference* each : {&m_definition->from, &m_definition->to}) {
            const auto geometry = FindGeometryOf(*each, *this);
            // Geometry that isn't planar gives no crossing, and a plane can cross the seam more
            // than once.
            if (const auto* const plane = dynamic_cast<const PkGePlanarEnt*>(geometry.get()))
                for (const double place : seam.FindCrossings({plane->pointOnPlane(), plane->normal()}))
                    places.emplace_back(place, each);
        }
        std::ranges::sort(places);
        // The first neighbours that belong to different picks enclose the span. With crossings of
        // one pick at 0 and 40 and of the other at 100, it goes from 40 to 100. Which pick is
        // named first makes no difference.
        const auto start = std::ranges::adjacent_find(
            places, [](const auto& one, const auto& next) { return one.second != next.second; });
        if (start == places.end())
            return JAxResult(MSG_WELD_NO_CROSSING);
        span = {start->first, std::next(start)->first};
    } else {
        // On a seam of 100, a start offset of 10 and an end offset of 20 give 10 to 80; a start
        // offset of 10 and a bead length of 50 give 10 to 60.
        span.first = GetValue(KYxWeldValue::StartOffset);
        if (m_definition->extent == Definition::ByLength)
            span.second = span.first + GetValue(KYxWeldValue::BeadLength);
        else
            span.second = length - GetValue(KYxWeldValue::EndOffset);
    }
    // This is decided before the span is cut to the seam, which would hide the excess. On a seam
    // of 100, a span from 10 to 130 becomes 10 to 100 and is still returned with the fault, so
    // that MakeFillet can show what there is room for.
    const bool fits = span.first >= -vyx::get_resabs() && span.second <= length + vyx::get_resabs();
    span = {std::max(span.first, 0.), std::min(span.second, length)};
    return fits && span.second - span.first > vyx::get_resabs() ? JAxResult() : JAxResult(MSG_WELD_TOO_LONG);
}

JAxResult KYxWeldFeature::Divide(const KYxSeam::Span& extent, bool isClosed, std::vector<KYxSeam::Span>& beads) const
{
    const double length = GetValue(KYxWeldValue::Length), spacing = GetValue(KYxWeldValue::Spacing),
                 all = extent.second - extent.first, tolerance = vyx::get_resabs();
    // Without a length for the single beads one bead fills the extent. It is made even if pitch,
    // spacing or number ask for a division, which is then a fault.
    if (length <= 0) {
        beads = {extent};
        const bool isDivided =
            spacing > 0 || GetValue(KYxWeldValue::Pitch) > 0 || std::lround(GetValue(KYxWeldValue::Number)) > 1;
        return isDivided ? JAxResult(MSG_WELD_NEEDS_LENGTH) : JAxResult();
    }
    // A given pitch goes before the spacing. A length of 20 with a spacing of 20 makes a pitch of
    // 40, and 0 means that neither was given.
    double pitch = GetParameter(KYxWeldValue::Pitch)     ? GetValue(KYxWeldValue::Pitch)
                   : GetParameter(KYxWeldValue::Spacing) ? length + spacing
                                                         : 0;
    auto count = int(std::lround(GetValue(KYxWeldValue::Number)));
    if (pitch > 0 && pitch <= length)
        return JAxResult(MSG_WELD_BEADS_OVERLAP);
    // All around, the last one stands before the first one again.
    const int fitting = length > all + tolerance ? 0
                        : pitch > 0 && isClosed  ? std::max(int((all + tolerance) / pitch), 1)
                        : pitch > 0              ? int((all - length + tolerance) / pitch) + 1
                                                 : int((all + tolerance) / length);
    // In an extent of 100, beads of 20 at a pitch of 40 fit three times when it is open, at 0, 40
    // and 80. When it is closed only two fit, because the third would end at 100, where the first
    // one begins.
    const bool isCounted = count > 0;
    // Without a number, a pitch is repeated as often as it fits, and without a pitch there is one
    // bead. Three beads of 20 without a pitch stand 40 apart in an open extent of 100, and a third
    // of it apart in a closed one.
    if (!isCounted)
        count = pitch > 0 ? fitting : 1;
    else if (pitch <= 0 && count > 1) // evenly from end to end
        pitch = isClosed ? all / count : (all - length) / (count - 1);
    // If fewer fit than were asked for, those are made and the fault is returned with them. The
    // test for 0 stands apart, because the count is 0 as well when it was taken from what fits.
    const int made = std::min(count, fitting);
    for (int i = 0; i < made; ++i)
        beads.emplace_back(extent.first + i * pitch, extent.first + i * pitch + length);
    return made == 0 || made < count ? JAxResult(MSG_WELD_TOO_LONG) : JAxResult();
}

// --- The kinds -------------------------------------------------------------------------------------------------------

VYxMaker KYxWeldFeature::GetMaker(const std::string& piece) const
{
    // The text is passed on as a pointer, so callers keep the string alive as long as the maker is
    // in use.
    return {GetNodeId() | kMark, TQuRef<KYxNode>(const_cast<KYxWeldFeature*>(this)).GetSerial(), piece.c_str()};
}

JAxResult KYxWeldFeature::GetBead(double angle, KYxWeldGeometry::Bead& bead) const
{
    const double given = GetValue(KYxWeldValue::SmallLeg), second = GetValue(KYxWeldValue::Size);
    if (given <= vyx::get_resabs())
        return JAxResult(MSG_WELD_NEEDS_LEG);
    // From the corner to the middle of a flat bead it is shorter than the legs.
    bead.firstLeg = m_definition->isThroatGiven ? given / std::cos(angle / 2) : given;
    // A throat of 5 at a right angle gives 5 / cos(45°), about 7.07, for both legs. A second leg
    // counts only when legs were given, and when it is missing it equals the first.
    bead.secondLeg = !m_definition->isThroatGiven && second > vyx::get_resabs() ? second : bead.firstLeg;
    if (m_definition->contour != KYxWeldContourEnum::Convex && m_definition->contour != KYxWeldContourEnum::Concave)
        return {};
    // A concave contour turns the sign of the offset. The limit below is compared with the
    // absolute value, so it holds for both directions, and a bulge that just reaches it is
    // refused.
    bead.bulge = GetValue(KYxWeldValue::ContourOffset) * (m_definition->contour == KYxWeldContourEnum::Convex ? 1 : -1);
    const double largest = bead.GetLargestBulge(angle);
    if (std::abs(bead.bulge) < largest)
        return {};
    const TQuRef<KYxUnitManager> units = GetFragment()->GetUnitManager();
    return JAxResult(MSG_WELD_CONTOUR_TOO_FAR, {KYxUnitUtil::ConvertAndDisplayDouble(
                                                   KYxUnitContext(units), nullptr, units->System().Length(), largest)});
}

using JoinedFaces = std::set<std::pair<bool, size_t>>; // whether it's one of the second side, and its place there

namespace {
PkGePoint3d GetMiddle(const KYxSeam& seam, const KYxSeam::Span& span)
{
    // The seam is cut from the start of the span to its middle, where the last piece ends. There
    // has to be at least one piece, so callers ask only once their shape has a seam.
    return seam.GetPieces({span.first, (span.first + span.second) / 2}).back().end;
}
} // namespace

JAxResult KYxWeldFeature::MakeFillet(Shape& shape) const
{
    std::vector<KYxWeldFace> first, second;
    if (const JAxResult error = FindBothSides(first, second, shape.isAtAllPieces); error.IsError())
        return error;
    KYxSeam seam;
    JoinedFaces joined;
    for (const KYxWeldFace& one : first)
        for (const KYxWeldFace& other : second) {
            // A pair of faces meets if the seam has more pieces after Add than before. Only then
            // do both picks count as joined.
            const size_t before = seam.GetPieces().size();
            seam.Add(one, other);
            if (seam.GetPieces().size() > before)
                joined.insert({{false, one.pick}, {true, other.pick}});
        }
    if (seam.IsEmpty())
        return JAxResult(MSG_WELD_FACES_APART);
    // Offsets and spans are measured along the joined seam, so this comes after the last Add and
    // before GetExtent.
    seam.Join(m_definition->isFlipped);

    KYxSeam::Span extent;
    std::vector<KYxSeam::Span> spans;
    JAxResult fault = GetExtent(seam, extent);
    // A closed seam counts as closed only when the weld goes all the way round; an offset at
    // either end gives it two ends.
    const bool isClosed = seam.IsClosed() && extent.second - extent.first >= seam.GetLength() - vyx::get_resabs();
    // Divide runs even after a fault of the extent, because it stands ahead of the condition. The
    // first fault is kept, and the beads that are possible are still made.
    if (const JAxResult other = Divide(extent, isClosed, spans); fault.IsOk())
        fault = other;
    // For errors at which no part of the weld should remain, unlike the faults above.
    const auto refuse = [&](const JAxResult& error) {
        shape = {};
        return error;
    };
    // A deque leaves its strings in place when it grows. The makers of earlier pieces were given
    // pointers into them, which a growing vector could make invalid.
    std::deque<std::string> names;
    for (const KYxSeam::Span& span : spans) {
        std::vector<KYxWeldGeometry::BeadPiece> pieces;
        for (const KYxSeamPiece& piece : seam.GetPieces(span)) {
            // Measured for each piece, as the angle between the faces can differ along the seam
            // and changes the legs that follow from a throat.
            const double angle = piece.firstLeg.angleTo(piece.secondLeg);
            KYxWeldGeometry::Bead bead;
            if (const JAxResult error = GetBead(angle, bead); error.IsError())
                return refuse(error);
            names.push_back(std::to_string(names.size() + 1) + " ");
            pieces.push_back({piece, bead, GetMaker(names.back())});
            shape.seam.Add(piece);
            // Area and leg are those of the last piece, while length and volume are sums over all
            // of them.
            shape.area = bead.GetArea(angle);
            shape.leg = bead.firstLeg;
            shape.length += piece.GetLength();
        }
        // The pieces of one bead are filled together. A single body that can't be made refuses the
        // whole weld.
        for (const VYxBODY& body : KYxWeldGeometry::Fill(pieces)) {
            if (!body)
                return refuse(JAxResult(MSG_WELD_NO_ROOM));
            shape.beads.push_back(body);
            shape.volume += vyx::get_mass_properties(body).volume;
        }
    }
    if (!shape.seam.IsEmpty()) {
        // The point lies on a bead and not in a gap: with five beads it is the third, with four
        // the second.
        const KYxSeam::Span& shown = spans[(spans.size() - 1) / 2];
        shape.middle = GetMiddle(seam, shown);
        // The second half of that bead begins at the middle, so its first piece has the direction
        // that holds there.
        shape.outside = seam.GetPieces({(shown.first + shown.second) / 2, shown.second}).front().secondLeg;
    }
    // A pick that met nothing is reported only if there is no other fault, and the beads remain.
    // The set holds each pick once, however many pieces it has, so its size can be compared with
    // the number of picks.
    return fault.IsOk() && joined.size() < m_definition->first.size() + m_definition->second.size()
               ? JAxResult(MSG_WELD_FACE_LEFT_OUT)
               : fault;
}

JAxResult KYxWeldFeature::GetGap(KYxWeldGeometry::Gap& gap) const
{
    const Definition& weld = m_definition;
    gap = {.isFullFirst = weld.isFullFace1,
           .isFullSecond = weld.isFullFace2,
           .ignoresInternalLoops = weld.ignoresInternalLoops};
    // A radial fill, or one over two full faces, needs no direction. The pick isn't looked up
    // then, so it can't cause a fault either.
    if (!weld.fillDirection.node || weld.isRadialFill || (weld.isFullFace1 && weld.isFullFace2))
        return {};
    const auto geometry = FindGeometryOf(weld.fillDirection, *this);
    if (const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(geometry.get()))
        gap.direction = line->direction();
    else if (const auto* plane = dynamic_cast<const PkGePlanarEnt*>(geometry.get()))
        gap.direction = plane->normal();
    else
        return JAxResult(MSG_WELD_NO_DIRECTION);
    return {};
}

namespace {
// What fills the gap between two faces.
struct Filling
{
    VYxBODY body{};
    KYxSeamPiece edge{}; // at which a symbol can stand
    double volume = 0, area = 0;
    PkGeVector3d outside{};
};

bool AreOpposite(const KYxWeldFace& one, const KYxWeldFace& other)
{
    // One face at height 0 looking up and another at height 5 looking down are opposite. With the
    // heights exchanged they stand back to back, and the product is negative.
    const PkGeVector3d normal = one.GetNormal();
    return other.GetNormal().isEqualTo(-normal) && (other.GetPoint() - one.GetPoint()).dotProduct(normal) > 0;
}

// The faces are flat.
Filling FillBetween(const KYxWeldFace& one, const KYxWeldFace& other, const KYxWeldGeometry::Gap& gap,
                    const VYxMaker& maker)
{
    Filling filling{.body = KYxWeldGeometry::Fill(one, other, gap, maker)};
    // The caller takes an empty body as faces that look at each other but have nothing to fill
    // between them.
    if (!filling.body)
        return filling;
    const KYxSeamPiece edge = KYxWeldGeometry::FindLongestEdge(filling.body, one);
    // From the centre of the body's box to the middle of the edge. The part along the normal is
    // taken off below, so that the outside direction lies in the plane of the face.
    const PkGeVector3d way = edge.start + (edge.end - edge.start) / 2 - vyx::get_centroid_box(filling.body),
                       normal = one.GetNormal();
    filling.edge = edge;
    filling.volume = vyx::get_mass_properties(filling.body).volume;
    // A mean over the longest edge: a volume of 20 at an edge of 10 gives 2.
    filling.area = filling.volume / edge.GetLength();
    filling.outside = (way - normal * way.dotProduct(normal)).normal();
    return filling;
}
} // namespace

JAxResult KYxWeldFeature::MakeGroove(Shape& shape) const
{
    std::vector<KYxWeldFace> first, second;
    if (const JAxResult error = FindBothSides(first, second, shape.isAtAllPieces); error.IsError())
        return error;
    KYxWeldGeometry::Gap gap;
    if (const JAxResult error = GetGap(gap); error.IsError())
        return error;
    // Facing is noted even for a pair that yields no body, which tells faces without a gap from
    // faces with nothing opposite.
    bool isFacing = false, hasRing = false;
    JoinedFaces joined;
    int number = 0;
    for (const KYxWeldFace& one : first)
        for (const KYxWeldFace& other : second) {
            // The number goes up for skipped pairs too, so the name of a pair doesn't depend on
            // whether the pairs before it gave a body.
            const std::string name = std::to_string(++number) + " ";
            const VYxMaker maker = GetMaker(name);
            Filling filling;
            // Two round faces make a ring and two flat ones a straight filling. A flat face with a
            // round one is passed over.
            if (!one.IsFlat() && !other.IsFlat()) {
                const KYxWeldGeometry::Ring ring = KYxWeldGeometry::FillRing(one, other, gap, maker);
                if (!ring.filling)
                    continue;
                if (!m_definition->isRadialFill) {
                    shape = {};
                    return JAxResult(MSG_WELD_IS_RADIAL);
                }
                hasRing = true;
                const double volume = vyx::get_mass_properties(ring.filling).volume;
                filling = {ring.filling, ring.edge, volume, ring.area, ring.edge.axis};
            } else if (one.IsFlat() && other.IsFlat() && AreOpposite(one, other)) {
                filling = FillBetween(one, other, gap, maker);
            } else
                continue;
            isFacing = true;
            if (!filling.body)
                continue;
            joined.insert({{false, one.pick}, {true, other.pick}});
            shape.beads.push_back(filling.body);
            shape.volume += filling.volume;
            shape.outside = filling.outside;
            // Such a filling adds its body and volume but no length. Its area is left aside, as
            // FillBetween divided by this length.
            if (filling.edge.GetLength() == 0)
                continue;
            shape.length += filling.edge.GetLength();
            shape.seam.Add(filling.edge);
            shape.area = filling.area;
        }
    if (!isFacing)
        return JAxResult(MSG_WELD_NO_GAP);
    if (m_definition->isRadialFill && !hasRing)
        return JAxResult(MSG_WELD_NOT_RADIAL);
    if (shape.beads.empty())
        return JAxResult(MSG_WELD_NOTHING_OPPOSITE);
    if (!shape.seam.IsEmpty())
        shape.middle = GetMiddle(shape.seam, {0, shape.seam.GetLength()});
    return joined.size() < m_definition->first.size() + m_definition->second.size() ? JAxResult(MSG_WELD_FACE_LEFT_OUT)
                                                                                    : JAxResult();
}

JAxResult KYxWeldFeature::MakeCosmetic(Shape& shape) const
{
    KYxSeam seam;
    for (const KYxWorkReference& each : m_definition->first) {
        // A pick stands for itself unless it is an entity of a body. Then the pieces it has now
        // take its place, and none at all means that the geometry is lost.
        std::vector<KYxWorkReference> pieces{each};
        const auto seen = TQuRefCast<KYxOccurrenceNode>(each.node);
        if (const auto body = seen ? TQuRefCast<KYxBody>(seen->GetNode()) : nullptr; body && !each.entity.IsEmpty()) {
            pieces.clear();
            const VYxBODY shown = vyx::find_owning_entity(body->FindEntity(each.entity));
            for (const VYxENTITY& piece : vyx::find_pieces(shown, each.entity))
                pieces.push_back({.node = each.node, .entity = piece.GetId()});
        }
        if (pieces.empty())
            return JAxResult(MSG_WELD_LOST_GEOMETRY);
        for (const KYxWorkReference& piece : pieces) {
            const auto geometry = FindGeometryOf(piece, *this);
            if (!geometry)
                return JAxResult(MSG_WELD_LOST_GEOMETRY);
            // Other geometry is passed over without a fault, as long as some curve remains for the
            // seam.
            if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(geometry.get()); curve && curve->hasEnds())
                seam.Add(*curve);
        }
    }
    if (seam.IsEmpty())
        return JAxResult(MSG_WELD_NO_EDGES);
    seam.Join(m_definition->isFlipped);
    KYxSeam::Span extent;
    // There is no Divide here: a cosmetic weld goes through its extent in one run. As in
    // MakeFillet, the part that fits is kept beside a fault.
    const JAxResult fault = GetExtent(seam, extent);
    for (const KYxSeamPiece& piece : seam.GetPieces(extent)) {
        shape.seam.Add(piece);
        shape.length += piece.GetLength();
    }
    if (!shape.seam.IsEmpty())
        shape.middle = GetMiddle(shape.seam, {0, shape.length});
    // No body is made, so the volume comes from the area that was entered: 0.2 over a length of 10
    // gives 2.
    shape.area = GetValue(KYxWeldValue::Area);
    shape.volume = shape.area * shape.length;
    return fault;
}

void KYxWeldFeature::Make(Shape& shape) const
{
    shape.fault = GetWeldKind() == Definition::Groove     ? MakeGroove(shape)
                  : GetWeldKind() == Definition::Cosmetic ? MakeCosmetic(shape)
                                                          : MakeFillet(shape);
}

JAxResult KYxWeldFeature::Compute()
{
    auto shape = std::make_shared<Shape>();
    Make(*shape);
    if (shape->length == 0) { // a cut that was moved may have left the seam at another piece of a face
        // It needs a shape of its own, because the methods add to the sums they find. It replaces
        // the first only if it has a length; otherwise the first fault stands.
        Shape other{.isAtAllPieces = true};
        Make(other);
        if (other.length > 0)
            *shape = other;
    }
    // Nothing is refused when the components move apart, or are gone. While they are only shown, the weld stays as it
    // is.
    const bool isLost = shape->fault.GetId() == MSG_WELD_LOST_GEOMETRY;
    // The shape from before is kept here, and m_isLost with it, so a weld that was sick earlier
    // still is.
    if (isLost && kyx::IsLightweight(*GetAssembly())) {
        *shape = m_shape.Get() ? *m_shape.Get() : Shape();
    } else {
        // Set for every fault, not just for lost geometry.
        m_isLost = shape->fault.IsError();
        if (isLost)
            *shape = {.fault = shape->fault};
    }
    // A new object takes the place of the old one, which is never changed. It is stored before the
    // dependents are told, so that they find the new shape.
    m_shape = std::shared_ptr<const Shape>(std::move(shape));
    TellDependents();
    return {};
}

// --- What it is ------------------------------------------------------------------------------------------------------

const KYxWeldFeature::Shape& KYxWeldFeature::GetShape() const
{
    static const Shape kNone;
    // The reference holds until the next Compute replaces the shape. A weld that isn't computed
    // shows an empty one, even if an older shape is still stored.
    return m_shape.Get() && kyx::IsComputed(*this) ? *m_shape.Get() : kNone;
}

bool KYxWeldFeature::IsHealthy() const
{
    // A weld that isn't computed counts as healthy, since the flag then tells of an earlier state.
    return !m_isLost || !kyx::IsComputed(*this);
}

namespace {
const KYxGeometryLoss s_lostWelds([](const TQuRef<KYxNode>& node) {
    const auto weld = TQuRefCast<KYxWeldFeature>(node);
    if (!weld || weld->IsHealthy())
        return KYxGeometryLoss::Fault();
    const JAxResult& fault = weld->GetFault(); // nobody knows it as long as the components are only shown
    // Lost geometry and an unknown fault are told as sick geometry, any other fault as a sick fit.
    // The text stays empty when there is no fault to quote.
    return KYxGeometryLoss::Fault{
        fault.IsOk() || fault.GetId() == MSG_WELD_LOST_GEOMETRY ? MSG_KY_SICK_GEOMETRY : MSG_KY_SICK_FIT,
        fault.IsOk() ? std::wstring() : JAx::LoadJAxMessage(MSG_WELD_ABOUT_FAULT, weld->GetName(), fault.GetString())};
});
} // namespace

double KYxWeldFeature::GetCosmeticVolume() const
{
    // The other kinds give 0 here, as they have bodies for their beads.
    return GetWeldKind() == Definition::Cosmetic ? GetVolume() : 0;
}

TQuRef<KYxFollower> KYxWeldFeature::GetSymbol() const
{
    for (const TQuRef<KYxNode>& dependent : GetDependents())
        if (const auto symbol = TQuRefCast<KYxFollower>(dependent))
            return symbol;
    return {};
}

KYxWeldFeature::Seam KYxWeldFeature::GetSeam() const
{
    Seam seam;
    for (const KYxSeamPiece& piece : GetShape().seam.GetPieces()) {
        // Five points of a piece make four segments. The end of one piece isn't connected with the
        // start of the next.
        const std::vector<PkGePoint3d> points = piece.GetPoints();
        for (size_t i = 1; i < points.size(); ++i)
            seam.emplace_back(points[i - 1], points[i]);
    }
    return seam;
}

KYxWorkReference KYxWeldFeature::GetAnchor(PkGePoint3d& point) const
{
    // Without a seam the point is left untouched. Otherwise it is set even if no anchor is found
    // and the reference comes back empty.
    if (GetShape().seam.IsEmpty())
        return {};
    point = GetShape().middle;
    KYxWorkReference anchor; // the shortest, or the point would go along the seam with the end of a long beam
    double length = std::numeric_limits<double>::max();
    const auto take = [&](const KYxWorkReference& reference, double itsLength) {
        constexpr double kSame = 1e-6;
        // A candidate must be shorter by more than the tolerance, so among equal lengths the first
        // one found stays. The second side is searched first and therefore wins a tie.
        if (itsLength > length - kSame)
            return;
        anchor = reference;
        length = itsLength;
    };
    for (const std::vector<KYxWorkReference>* side : {&m_definition->second, &m_definition->first})
        for (const KYxWorkReference& reference : *side) {
            // Here lengths aren't compared: the first pick on which the point lies is the anchor.
            if (GetWeldKind() == Definition::Cosmetic) {
                const auto geometry = FindGeometryOf(reference, *this);
                if (geometry && geometry->isOn(point))
                    return reference;
                continue;
            }
            std::vector<KYxWeldFace> faces;
            // The whole entity is searched, since the piece that was picked may not be the one at
            // the middle of the seam.
            if (FindFaces({{.node = reference.node, .entity = vyx::get_whole(reference.entity)}}, faces).IsError())
                continue;
            for (const KYxWeldFace& piece : faces) {
                // The faces are in the coordinates of their component, so the point is brought
                // there.
                const PkGePoint3d there = piece.place.inverse() * point;
                for (const VYxEDGE& edge : vyx::get_all_edges(piece.face))
                    if (vyx::is_point_on_edge(there, edge))
                        take({.node = reference.node, .entity = edge.GetId()}, vyx::edge_length(edge));
                // A face competes with the diagonal of its box, so a shorter edge at the same
                // point goes before it.
                if (vyx::is_point_on_face(there, piece.face))
                    take({.node = reference.node, .entity = piece.face.GetId()},
                         vyx::get_entity_box(piece.face).Diagonal());
            }
        }
    return anchor;
}

std::wstring KYxWeldFeature::Describe() const
{
    const wchar_t* const kind = GetWeldKind() == Definition::Groove     ? L"groove weld"
                                : GetWeldKind() == Definition::Cosmetic ? L"cosmetic weld"
                                                                        : L"fillet weld";
    return KYxDescription(kind, GetName())
        .Add(L"beads", double(GetBeads().size()))
        .Add(L"length", GetLength())
        .Add(L"volume", GetVolume());
}

void KYxNodeVisitorWYKernel::Visit(KYxWeldFeature* weld) // who doesn't know the kind sees a plain node
{
    // The cast chooses the overload for plain nodes; without it this method would call itself
    // without end.
    Visit(static_cast<KYxNode*>(weld));
}

void KYxWeldFeature::Accept(KYxNodeVisitorWYKernel& visitor)
{
    visitor.Visit(this);
}
