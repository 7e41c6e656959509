/*
 * Changes the constraints between the components of an assembly: one request matches two
 * components, the others rename, suppress or delete a constraint that exists. Matching goes
 * through the candidates of FindAll in their order, tries each in a transaction of its own and
 * stops at the first that succeeds. After the first failure, a QVxPlay sorts out candidates before
 * they are tried. The other requests share one _Execute, which finds the assembly through the
 * constraint, lets Change do the work and updates the assembly only if that succeeded.
 */
#include "QvSrv/Assembly/InterfaceResultRequests.h"

#include "QvSrv/Assembly/FaceOutline.h"
#include "QvSrv/Assembly/Play.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Document/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/CompInterface.h"
#include "ky/Resources.h"
#include "ky/Sketch/ByEye.h"
#include "tqu/TxnMgr.h"

#include <algorithm>
#include <optional>
#include <set>

IMPLEMENT_CHANGE_REQUEST(QVxMatchInterfacesReq, ZOxChangeRequest, L"MatchComponents")
IMPLEMENT_CHANGE_REQUEST(QVxRenameResultRequest, ZOxChangeRequest, L"RenameInterfaceResult")
IMPLEMENT_CHANGE_REQUEST(QVxSuppressResultRequest, ZOxChangeRequest, L"SuppressInterfaceResult")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteResultRequest, ZOxChangeRequest, L"DeleteInterfaceResult")

// --- Matching --------------------------------------------------------------------------------------------------------

QVxMatchInterfacesReq::QVxMatchInterfacesReq(const QVxInterfaceMatch::Pick& first,
                                             const QVxInterfaceMatch::Pick& second)
    : ZOxChangeRequest(MSG_QV_MATCH_INTERFACES, TQU_CHANGES_MODEL), m_first(first), m_second(second)
{
}

namespace {
// Needs an active mate of two planes whose outlines overlap; whatever else comes in gives false,
// lost geometry included. Planes that are flush don't suffice: if one face reaches from 0 to 10
// along a tested direction and the other from 20 to 30, they are apart.
bool LieOnEachOther(const KYxAssyConstraint& constraint)
{
    KYxAssyGeometry first, second;
    if (constraint.IsSuppressed() || constraint.GetType() != KYxAssyConstraint::Mate ||
        !constraint.GetGeometry(first, second) || !first.IsPlane() || !second.IsPlane())
        return false;
    const QVxFaceOutline one = QVxFaceOutline::Find(constraint.GetReferences().front()),
                         other = QVxFaceOutline::Find(constraint.GetReferences().back());
    // Both directions lie in the plane of the first face, at right angles to each other. Being
    // apart along one of them is enough to say that the faces don't touch.
    const PkGeVector3d way = first.direction.perpVector();
    return !one.IsApartFrom(other, way) && !one.IsApartFrom(other, first.direction.crossProduct(way));
}

// By which the two hold each other already, with faces that are nearly parallel to those that match now.
std::vector<TQuRef<KYxAssyConstraint>> FindTouching(const KYxAssembly& assembly, const QVxInterfaceMatch& match)
{
    // Only the first pair of the match sets the direction that is compared, also for composites
    // with several pairs.
    const auto& [first, second] = match.pairs.front();
    const std::set both{first.instance, second.instance};
    const auto matched = KYxAssyGeometry::Find(first.interface->GetGeometry()->GetReference());
    const PkGeVector3d side = matched ? first.instance->GetPosition() * matched->direction : PkGeVector3d();
    // The absolute value lets faces that look opposite ways count as parallel: dot products of 1
    // and -1 both give 1.
    const auto runsAlong = [&](const KYxAssyConstraint& constraint) {
        KYxAssyGeometry one, other;
        return constraint.GetGeometry(one, other) && std::abs(one.direction.dotProduct(side)) >= -kyx::byEye::kFacing;
    };
    std::vector<TQuRef<KYxAssyConstraint>> touching = assembly.GetConstraints();
    std::erase_if(touching, [&](const TQuRef<KYxAssyConstraint>& each) {
        // Sets are compared because either component may be the holder or the moved one. The
        // outlines come last, so they are looked up only for constraints between these two that
        // run along the side.
        return std::set{each->GetHolder(), each->GetMoved()} != both || !runsAlong(*each) || !LieOnEachOther(*each);
    });
    return touching;
}

// Such faces stay on each other: what was drawn by eye has ends that lean a little, so that the others meet too, but
// far away.
JAxResult Make(KYxAssembly& assembly, const QVxInterfaceMatch& match)
{
    // Has to be listed before the first pair is made: the check at the end asks whether contacts
    // from before have survived, and one that came apart meanwhile would no longer be found.
    const std::vector<TQuRef<KYxAssyConstraint>> touching = FindTouching(assembly, match);
    for (const auto& [first, second] : match.pairs) {
        // An error here or below can come after earlier pairs of the same match were made. Nothing
        // is taken back in this function; it relies on running inside the transaction that
        // _Execute opens.
        for (const KYxAssembly::Matched& each : {first, second})
            if (!each.interface->HasGeometry())
                return JAxResult(MSG_QV_MATCH_LOST, {each.interface->GetName(), each.instance->GetName()});
        if (const JAxResult error = assembly.NewInterfaceResult(first, second); error.IsError())
            return error;
    }
    const auto isKept = [](const TQuRef<KYxAssyConstraint>& each) { return LieOnEachOther(*each); };
    // Without earlier contacts this is true at once. If one has come apart, the match counts as
    // failed although all its pairs were made, and _Execute goes on to the next.
    return std::ranges::all_of(touching, isKept) ? JAxResult() : JAxResult(MSG_KY_UNSOLVED_ASSEMBLY);
}
} // namespace

JAxResult QVxMatchInterfacesReq::_Execute(ZOxSceneDoc* document)
{
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb()));
    if (!assembly)
        return JAxResult(MSG_QV_NO_ASSEMBLY);
    if (!m_first.instance || !m_second.instance)
        return JAxResult(MSG_QV_COMPONENT_GONE);
    // Both have to belong directly to this assembly. One that sits in a subassembly has another
    // owner, whose document title goes into the message.
    for (const TQuRef<KYxComponentInstance>& each : {m_first.instance, m_second.instance})
        if (each->GetOwner() != assembly) {
            const std::wstring owner = KAxDocUtil::DocumentOf(each)->GetTitle();
            return JAxResult(MSG_QV_MATCH_BELOW, {each->GetName(), owner, owner});
        }
    const std::vector<QVxInterfaceMatch> matches = QVxInterfaceMatch::FindAll(*assembly, m_first, m_second);
    if (matches.empty())
        return JAxResult(MSG_QV_NO_MATCHING_INTERFACES, {m_first.instance->GetName(), m_second.instance->GetName()});
    JAxResult reason; // of the best one
    std::optional<QVxPlay> play;
    for (const QVxInterfaceMatch& match : matches) {
        // Reads play without a test of its own, so it may run only behind the check for play in
        // the next line. A match without ways passes.
        const auto isAllowed = [&](const auto& way) { return play->Allows(way.first, way.second); };
        if (play && !std::ranges::all_of(match.ways, isAllowed))
            continue;
        const JAxResult error = TQuTxnMgr::WrapInUnidentifiedTxn([&] { return Make(*assembly, match); });
        if (error.IsOk())
            return error;
        // Entered once, after the first candidate that was tried has failed. If of three matches
        // the first fails, the second isn't allowed and the third succeeds, the result is OK; if
        // the third fails too, the error of the first is returned.
        if (!play) {
            reason = error;
            play.emplace(*assembly, m_first.instance, m_second.instance);
        }
    }
    return reason;
}

// A pick may name a component without an interface, so the interfaces are optional; a null
// instance is turned down by _Execute.
void QVxMatchInterfacesReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"First", m_first.instance);
    arguments.Optional(L"FirstInterface", m_first.interface);
    arguments(L"FirstPoint", m_first.point);
    arguments(L"Second", m_second.instance);
    arguments.Optional(L"SecondInterface", m_second.interface);
    arguments(L"SecondPoint", m_second.point);
}

// --- Results ---------------------------------------------------------------------------------------------------------

JAxResult QVxInterfaceResultRequest::_Execute(ZOxSceneDoc*)
{
    // An assembly that is edited in another one may be changed by a request to that.
    const auto assembly = m_constraint ? TQuRefCast<KYxAssembly>(KYxComponent::Of(*m_constraint)) : nullptr;
    // Catches a missing constraint as well as one whose component is no assembly, so Change can
    // use both its arguments without testing them.
    if (!assembly)
        return JAxResult(MSG_QV_OBJECT_GONE);
    const JAxResult error = Change(*assembly, m_constraint);
    return error.IsError() ? error : assembly->Update();
}

void QVxInterfaceResultRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Result", m_constraint);
}

QVxRenameResultRequest::QVxRenameResultRequest(const TQuRef<KYxAssyConstraint>& constraint, const std::wstring& name)
    : QVxInterfaceResultRequest(MSG_QV_RENAME_INTERFACE_RESULT, constraint), m_name(name)
{
}

// An empty name leaves the old one and counts as success, so the assembly is still updated
// afterwards.
JAxResult QVxRenameResultRequest::Change(KYxAssembly&, const TQuRef<KYxAssyConstraint>& constraint)
{
    return m_name.empty() ? JAxResult() : constraint->Rename(m_name);
}

void QVxRenameResultRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxInterfaceResultRequest::ExchangeArguments(arguments);
    arguments(L"Name", m_name);
}

QVxSuppressResultRequest::QVxSuppressResultRequest(const TQuRef<KYxAssyConstraint>& constraint, bool isSuppressed)
    : QVxInterfaceResultRequest(MSG_QV_SUPPRESS_INTERFACE_RESULT, constraint), m_isSuppressed(isSuppressed)
{
}

// Sets the state that was asked for instead of toggling it, so running the request twice gives the
// same as once.
JAxResult QVxSuppressResultRequest::Change(KYxAssembly&, const TQuRef<KYxAssyConstraint>& constraint)
{
    constraint->SetSuppressed(m_isSuppressed);
    return {};
}

void QVxSuppressResultRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxInterfaceResultRequest::ExchangeArguments(arguments);
    arguments(L"Suppressed", m_isSuppressed);
}

QVxDeleteResultRequest::QVxDeleteResultRequest(const TQuRef<KYxAssyConstraint>& constraint)
    : QVxInterfaceResultRequest(MSG_QV_DELETE_INTERFACE_RESULT, constraint)
{
}

// The constraint mustn't be used after this. The caller keeps to that: it found the assembly
// beforehand and needs only that for the update.
JAxResult QVxDeleteResultRequest::Change(KYxAssembly& assembly, const TQuRef<KYxAssyConstraint>& constraint)
{
    return assembly.Delete(constraint);
}
