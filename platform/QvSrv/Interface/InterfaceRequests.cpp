/*
 * Adds, changes, orders and deletes the interfaces of one component. The constructors hand the
 * interfaces to QVxInterfaceRequest, whose _Execute finds the component they belong to, checks
 * them against it, calls the Change of the derived request and updates the component if that went
 * well. A Change can therefore rely on the references having passed that check, but an empty list
 * passes it too and means something different to each request. ExchangeArguments follows the same
 * layering: the base exchanges the interfaces, then the derived request its own values.
 */
#include "QvSrv/Interface/InterfaceRequests.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Interface/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Resources.h"

IMPLEMENT_CHANGE_REQUEST(QVxAtomicInterfaceReq, ZOxChangeRequest, L"DefineInterface")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteInterfacesReq, ZOxChangeRequest, L"DeleteInterfaces")
IMPLEMENT_CHANGE_REQUEST(QVxCompositeInterfaceReq, ZOxChangeRequest, L"GroupInterfaces")
IMPLEMENT_CHANGE_REQUEST(QVxReorderInterfaceDefReq, ZOxChangeRequest, L"MoveInterface")
IMPLEMENT_CHANGE_REQUEST(QVxSuppressInterfaceReq, ZOxChangeRequest, L"SuppressInterfaces")
IMPLEMENT_CHANGE_REQUEST(QVxRenameInterfaceReq, ZOxChangeRequest, L"RenameInterface")
IMPLEMENT_CHANGE_REQUEST(QVxEditInterfaceMatchListReq, ZOxChangeRequest, L"MatchInterface")
IMPLEMENT_CHANGE_REQUEST(QVxCompositeInterfaceDefPropReq, ZOxChangeRequest, L"PlaceInterface")
IMPLEMENT_CHANGE_REQUEST(QVxAtomicInterfaceDefPropReq, ZOxChangeRequest, L"ChangeInterface")

namespace {
KYxInterfaceIds ListOf(const KYxInterfaceId& interface)
{
    // An empty id gives an empty list rather than a list with a null reference. The requests rely
    // on this, as they tell by the empty list that there is no interface to work on.
    return interface.IsEmpty() ? KYxInterfaceIds() : KYxInterfaceIds{interface};
}

void ExchangeValue(ZOxRequestArguments& arguments, std::wstring& value, QVxJoinpinModifierLimitsData& limits)
{
    // The definition and the property request share this, so value and limits have the same
    // argument names in both. Only the value itself isn't optional.
    arguments(L"Value", value);
    arguments.Optional(L"UseNominal", limits.usesNominal);
    arguments.Optional(L"UseMinimum", limits.usesMinimum);
    arguments.Optional(L"Minimum", limits.minimum);
    arguments.Optional(L"UseMaximum", limits.usesMaximum);
    arguments.Optional(L"Maximum", limits.maximum);
}

void ExchangeMatchNames(ZOxRequestArguments& arguments, std::vector<std::wstring>& names)
{
    // Each name gets an argument of its own, with its number appended: the number 2 gives Match2.
    arguments.List(L"Match", names,
                   [&](std::wstring& name, const std::wstring& number) { arguments(L"Match" + number, name); });
}
} // namespace

// --- What they have in common ----------------------------------------------------------------------------------------

QVxInterfaceRequest::QVxInterfaceRequest(JAxStringResource identity, const KYxInterfaceIds& interfaces)
    : ZOxChangeRequest(identity, TQU_CHANGES_MODEL)
{
    // Only the owner of an id is kept; the rest of the id plays no part in the request.
    for (const KYxInterfaceId& each : interfaces)
        m_interfaces.push_back(each.owner);
}

void QVxInterfaceRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.Optional(L"Interfaces", m_interfaces);
}

JAxResult QVxInterfaceRequest::_Execute(ZOxSceneDoc* document)
{
    // A component that is edited in its assembly may be changed by a request to that one.
    const auto known = std::ranges::find_if(m_interfaces, [](const Ref& each) { return bool(each); });
    // The first reference that still leads to an interface decides on the component. If there is
    // none, as when an interface is added, it is the component of the document's database.
    const TQuRef<KYxComponent> component =
        known == m_interfaces.end() ? KYxComponent::Of(document->GetTQuDb()) : KYxComponent::Of(**known);
    // A reference to nothing passes only where the request allows it by MayBeGone. An interface of
    // another component doesn't pass, so one request can't change two components.
    const auto isOfComponent = [&](const Ref& each) {
        return each ? KYxComponent::Of(*each) == component : MayBeGone();
    };
    if (!component || !std::ranges::all_of(m_interfaces, isOfComponent))
        return JAxResult(MSG_QV_OBJECT_GONE);
    // An error from Change is returned without an update; otherwise the result of the update is
    // that of the request.
    const JAxResult error = Change(*component);
    return error.IsError() ? error : component->Update();
}

// --- Definition ------------------------------------------------------------------------------------------------------

QVxAtomicInterfaceReq::QVxAtomicInterfaceReq(KYxCompInterfaceConstraint::Definition definition, Path path,
                                             const KYxInterfaceId& edited)
    : QVxInterfaceRequest(MSG_QV_ADD_INTERFACE, ListOf(edited)), m_definition(std::move(definition)),
      m_path(std::move(path))
{
}

JAxStringResource QVxAtomicInterfaceReq::GetRequestIdentity() const
{
    // The same class adds and edits. The constructor can only pass one identity to the base, so
    // the real one is chosen here, by the same test as in Change.
    return GetInterfaces().empty() ? MSG_QV_ADD_INTERFACE : MSG_QV_EDIT_INTERFACE;
}

JAxResult QVxAtomicInterfaceReq::Change(KYxComponent& component)
{
    KYxCompInterfaceConstraint::Definition definition = m_definition; // the transcript tells what was picked
    // With a path the geometry lies inside an occurrence, and the definition needs the assembly's
    // own node for it. That takes a component that is an assembly and a node that still exists.
    // Without a path the node is used as it is.
    if (!m_path.empty()) {
        auto* const assembly = dynamic_cast<KYxAssembly*>(&component);
        if (!assembly || !definition.geometry.node)
            return JAxResult(MSG_KY_NO_INTERFACE_GEOMETRY);
        definition.geometry.node = assembly->GetOccurrenceNode(KYxOccurrencePath(m_path), definition.geometry.node,
                                                               definition.geometry.entity);
    }
    // No interface means a new one; otherwise the first one, which is the only one the constructor
    // stores, gets the new definition.
    return GetInterfaces().empty() ? KYxCompInterfaceConstraint::Create(component, definition)
                                   : GetInterfaces().front()->Redefine(definition);
}

void QVxAtomicInterfaceReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // Type, node, point and value are needed for each definition; the rest, the path included, is
    // optional. The interfaces come from the base and decide between adding and editing.
    QVxInterfaceRequest::ExchangeArguments(arguments);
    arguments.Optional(L"Name", m_definition.name);
    arguments(L"Type", m_definition.type);
    arguments.Optional(L"SecondSolution", m_definition.isSecondSolution);
    arguments.Optional(L"Flipped", m_definition.isFlipped);
    arguments(L"Node", m_definition.geometry.node);
    arguments.Optional(L"Geometry", m_definition.geometry.entity);
    arguments.Optional(L"Midpoint", m_definition.geometry.isMidpoint);
    arguments.Optional(L"Path", m_path);
    arguments(L"Point", m_definition.point);
    ExchangeValue(arguments, m_definition.value, m_definition.limits);
    ExchangeMatchNames(arguments, m_definition.matchNames);
    arguments.Optional(L"Suppressed", m_definition.isSuppressed);
}

QVxDeleteInterfacesReq::QVxDeleteInterfacesReq(const KYxInterfaceIds& interfaces)
    : QVxInterfaceRequest(MSG_QV_DELETE_INTERFACES, interfaces)
{
}

JAxResult QVxDeleteInterfacesReq::Change(KYxComponent&)
{
    // The reference has to be tested inside the loop, right before its use, since deleting one
    // interface can empty a later reference in the same list.
    for (const Ref& each : GetInterfaces())
        if (each) // or it went with its composite
            each->Delete();
    return {};
}

// --- Order -----------------------------------------------------------------------------------------------------------

QVxCompositeInterfaceReq::QVxCompositeInterfaceReq(const std::wstring& name, const KYxInterfaceIds& interfaces)
    : QVxInterfaceRequest(MSG_QV_GROUP_INTERFACES, interfaces), m_name(name)
{
}

JAxResult QVxCompositeInterfaceReq::Change(KYxComponent& component)
{
    // The list goes on in its given order and without a test of its length, so it is Combine that
    // decides whether these interfaces can be grouped.
    return KYxCompInterfaceConstraint::Combine(component, m_name, GetInterfaces());
}

void QVxCompositeInterfaceReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxInterfaceRequest::ExchangeArguments(arguments);
    arguments.Optional(L"Name", m_name);
}

// The order in the list carries the meaning: first the moved interface, then the target. Without a
// target the list has one entry, which Change takes as the wish to leave the composite.
QVxReorderInterfaceDefReq::QVxReorderInterfaceDefReq(const KYxInterfaceId& moved, const KYxInterfaceId& target,
                                                     bool isAbove)
    : QVxInterfaceRequest(MSG_QV_MOVE_INTERFACE,
                          target.IsEmpty() ? KYxInterfaceIds{moved} : KYxInterfaceIds{moved, target}),
      m_isAbove(isAbove)
{
}

JAxResult QVxReorderInterfaceDefReq::Change(KYxComponent&)
{
    const std::vector<Ref>& interfaces = GetInterfaces();
    // The arguments are optional in the exchange, so the list may be empty even though the
    // constructor stores at least one interface.
    if (interfaces.empty())
        return JAxResult(MSG_QV_OBJECT_GONE);
    const Ref& moved = interfaces[0];
    if (interfaces.size() == 1)
        return moved->LeaveComposite();
    const Ref& target = interfaces[1];
    // A place above or below the target only makes sense among interfaces of the same composite,
    // and not relative to the moved one itself.
    if (moved == target || moved->GetComposite() != target->GetComposite())
        return JAxResult(MSG_KY_NO_SIBLING_INTERFACES);
    const uint32_t position = target->GetPosition(); // without the moved one it may be one less
    // MoveTo counts without the moved interface, so one that stood before the target shifts it
    // down by one. From 1 to a target at 4 this gives 4 + 0 - 1 = 3 for above and 4 + 1 - 1 = 4
    // for below; from 6 it gives 4 and 5. The subtraction can't go below zero, as it only happens
    // when the target's position is at least 1.
    return moved->MoveTo(position + !m_isAbove - (moved->GetPosition() < position));
}

void QVxReorderInterfaceDefReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxInterfaceRequest::ExchangeArguments(arguments);
    arguments.Optional(L"Above", m_isAbove);
}

// --- Properties ------------------------------------------------------------------------------------------------------

QVxSuppressInterfaceReq::QVxSuppressInterfaceReq(const KYxInterfaceIds& interfaces, bool isSuppressed)
    : QVxInterfaceRequest(MSG_QV_SUPPRESS_INTERFACES, interfaces), m_isSuppressed(isSuppressed)
{
}

JAxResult QVxSuppressInterfaceReq::Change(KYxComponent&)
{
    // The references are used without a test, so this request must not let missing interfaces
    // through by MayBeGone. An empty list changes nothing and counts as success.
    for (const Ref& each : GetInterfaces())
        each->SetSuppressed(m_isSuppressed);
    return {};
}

void QVxSuppressInterfaceReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxInterfaceRequest::ExchangeArguments(arguments);
    arguments(L"Suppressed", m_isSuppressed);
}

QVxRenameInterfaceReq::QVxRenameInterfaceReq(const KYxInterfaceId& interface, const std::wstring& name)
    : QVxInterfaceRequest(MSG_QV_RENAME_INTERFACE, ListOf(interface)), m_name(name)
{
}

JAxResult QVxRenameInterfaceReq::Change(KYxComponent&)
{
    // An empty list passes the check in _Execute, so it has to be caught before front() is called.
    // Whether the name is acceptable is left to Rename, whose error is passed on.
    return GetInterfaces().empty() ? JAxResult(MSG_QV_OBJECT_GONE) : GetInterfaces().front()->Rename(m_name);
}

void QVxRenameInterfaceReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxInterfaceRequest::ExchangeArguments(arguments);
    arguments(L"Name", m_name);
}

QVxEditInterfaceMatchListReq::QVxEditInterfaceMatchListReq(const KYxInterfaceId& interface,
                                                           std::vector<std::wstring> names)
    : QVxInterfaceRequest(MSG_QV_EDIT_INTERFACE, ListOf(interface)), m_names(std::move(names))
{
}

JAxResult QVxEditInterfaceMatchListReq::Change(KYxComponent&)
{
    if (GetInterfaces().empty())
        return JAxResult(MSG_QV_OBJECT_GONE);
    // The setter reports nothing, so a missing interface is the only error that can come from
    // here.
    GetInterfaces().front()->SetMatchNames(m_names);
    return {};
}

void QVxEditInterfaceMatchListReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxInterfaceRequest::ExchangeArguments(arguments);
    ExchangeMatchNames(arguments, m_names);
}

QVxCompositeInterfaceDefPropReq::QVxCompositeInterfaceDefPropReq(const KYxInterfaceId& interface, uint32_t position)
    : QVxInterfaceRequest(MSG_QV_EDIT_INTERFACE, ListOf(interface)), m_position(position)
{
}

JAxResult QVxCompositeInterfaceDefPropReq::Change(KYxComponent&)
{
    // The position is passed on as given, without the correction that QVxReorderInterfaceDefReq
    // makes, so it has to be counted without the moved interface already.
    return GetInterfaces().empty() ? JAxResult(MSG_QV_OBJECT_GONE) : GetInterfaces().front()->MoveTo(m_position);
}

void QVxCompositeInterfaceDefPropReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxInterfaceRequest::ExchangeArguments(arguments);
    arguments(L"Position", m_position);
}

QVxAtomicInterfaceDefPropReq::QVxAtomicInterfaceDefPropReq(const KYxInterfaceId& interface, const std::wstring& value,
                                                           QVxJoinpinModifierLimitsData limits, uint32_t position)
    : QVxCompositeInterfaceDefPropReq(interface, position), m_value(value), m_limits(std::move(limits))
{
}

JAxResult QVxAtomicInterfaceDefPropReq::Change(KYxComponent& component)
{
    // The base goes first because it also refuses an empty list, which makes front() valid in the
    // next line. If the move fails, value and limits stay untouched.
    const JAxResult error = QVxCompositeInterfaceDefPropReq::Change(component);
    return error.IsError() ? error : GetInterfaces().front()->SetValue(m_value, m_limits);
}

void QVxAtomicInterfaceDefPropReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // Going through the direct base brings in the position as well as the interfaces; calling
    // QVxInterfaceRequest here instead would lose the position.
    QVxCompositeInterfaceDefPropReq::ExchangeArguments(arguments);
    ExchangeValue(arguments, m_value, m_limits);
}
