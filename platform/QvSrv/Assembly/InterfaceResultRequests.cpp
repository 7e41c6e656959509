#include "QvSrv/Assembly/InterfaceResultRequests.h"

#include "MFC/String.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Document/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/CompInterface.h"
#include "tqu/TxnMgr.h"

#include <limits>

IMPLEMENT_CHANGE_REQUEST(QVxMatchInterfacesReq, ZOxChangeRequest, L"MatchComponents")
IMPLEMENT_CHANGE_REQUEST(QVxRenameResultRequest, ZOxChangeRequest, L"RenameInterfaceResult")
IMPLEMENT_CHANGE_REQUEST(QVxSuppressResultRequest, ZOxChangeRequest, L"SuppressInterfaceResult")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteResultRequest, ZOxChangeRequest, L"DeleteInterfaceResult")

// --- Matching --------------------------------------------------------------------------------------------------------

QVxMatchInterfacesReq::QVxMatchInterfacesReq(const TQuRef<KYxComponentInstance>& first,
                                             const TQuRef<KYxComponentInstance>& second)
    : ZOxChangeRequest(MSG_QV_MATCH_INTERFACES, TQU_CHANGES_MODEL), m_first(first), m_second(second)
{
}

namespace {
using Matched = KYxAssembly::Matched;

bool IsActive(const KYxCompInterfaceConstraint& interface)
{
    return !interface.IsComposite() && !interface.IsSuppressed();
}

// By which partners find it.
std::vector<std::wstring> GetMatchNames(const KYxCompInterfaceConstraint& interface)
{
    return interface.GetMatchNames().empty() ? std::vector{interface.GetName()} : interface.GetMatchNames();
}

// Letters match in either case.
bool ShareName(const KYxCompInterfaceConstraint& first, const KYxCompInterfaceConstraint& second)
{
    const std::vector<std::wstring> others = GetMatchNames(second);
    return std::ranges::any_of(GetMatchNames(first), [&](const std::wstring& name) {
        return std::ranges::any_of(others,
                                   [&](const std::wstring& other) { return CString(name).CompareNoCase(other) == 0; });
    });
}

std::vector<Matched> GetActiveInterfaces(const TQuRef<KYxComponentInstance>& instance)
{
    std::vector<Matched> active;
    const TQuRef<KYxComponent> component = instance && !instance->IsSuppressed() ? instance->GetComponent() : nullptr;
    if (!component)
        return active;
    for (const KYxCompInterfaceConstraint::Ref& each : KYxCompInterfaceConstraint::GetAll(*component)) {
        std::vector<KYxCompInterfaceConstraint::Ref> interfaces = each->GetMembers();
        interfaces.push_back(each);
        for (const KYxCompInterfaceConstraint::Ref& interface : interfaces)
            if (IsActive(*interface) && !(each->IsComposite() && each->IsSuppressed()))
                active.push_back({instance, interface});
    }
    return active;
}
} // namespace

JAxResult QVxMatchInterfacesReq::_Execute(ZOxSceneDoc* document)
{
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb()));
    if (!assembly)
        return JAxResult(MSG_QV_NO_ASSEMBLY);
    if (!m_first || !m_second)
        return JAxResult(MSG_QV_COMPONENT_GONE);
    for (const TQuRef<KYxComponentInstance>& each : {m_first, m_second})
        if (each->GetOwner() != assembly) {
            const std::wstring owner = KAxDocUtil::DocumentOf(each)->GetTitle();
            return JAxResult(MSG_QV_MATCH_BELOW, {each->GetName(), owner, owner});
        }
    struct Pair
    {
        Matched first, second;
        int rank; // motions hold nothing, and a hole takes no more bolts than the others have
    };
    std::vector<Pair> pairs;
    JAxResult reason;
    if (m_first != m_second)
        for (const Matched& second : GetActiveInterfaces(m_second))
            for (const Matched& first : GetActiveInterfaces(m_first))
                if (first.interface->GetConType() == second.interface->GetConType() &&
                    ShareName(*first.interface, *second.interface) && !assembly->HasInterfaceResult(first, second)) {
                    const Matched* lost = !first.interface->HasGeometry()    ? &first
                                          : !second.interface->HasGeometry() ? &second
                                                                             : nullptr;
                    if (lost) {
                        reason = JAxResult(MSG_QV_MATCH_LOST, {lost->interface->GetName(), lost->instance->GetName()});
                        continue;
                    }
                    const int rank = KYxInterfaceUtil::Holds(first.interface->GetConType())
                                         ? assembly->CountOccupants(first) + assembly->CountOccupants(second)
                                         : std::numeric_limits<int>::max();
                    pairs.push_back({first, second, rank});
                }
    if (pairs.empty())
        return reason.IsError() ? reason
                                : JAxResult(MSG_QV_NO_MATCHING_INTERFACES, {m_first->GetName(), m_second->GetName()});
    reason = {};
    std::ranges::stable_sort(pairs, {}, &Pair::rank);
    for (const auto& [first, second, rank] : pairs) {
        const JAxResult error =
            TQuTxnMgr::WrapInUnidentifiedTxn([&] { return assembly->NewInterfaceResult(first, second); });
        if (error.IsOk())
            return error;
        if (reason.IsOk())
            reason = error;
    }
    return reason;
}

void QVxMatchInterfacesReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"First", m_first);
    arguments(L"Second", m_second);
}

// --- Results ---------------------------------------------------------------------------------------------------------

JAxResult QVxInterfaceResultRequest::_Execute(ZOxSceneDoc*)
{
    // An assembly that is edited in another one may be changed by a request to that.
    const auto assembly = m_constraint ? TQuRefCast<KYxAssembly>(KYxComponent::Of(*m_constraint)) : nullptr;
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

JAxResult QVxDeleteResultRequest::Change(KYxAssembly& assembly, const TQuRef<KYxAssyConstraint>& constraint)
{
    return assembly.Delete(constraint);
}
