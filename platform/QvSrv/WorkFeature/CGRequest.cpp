/*
 * Makes or redefines work features, and flips work planes, each as a change request that the
 * transcript can write and read. A QVxCGRequest first executes the requests for inputs that are
 * still to be made, then turns the picked inputs into references of the edited component, and last
 * creates the feature or changes the one it was given. The definition member keeps the inputs as
 * they were picked, and only a copy gets the placed ones. ValidateInputs has to come before
 * _Execute, as it may supply the component. The offset-plane classes merely fill in a definition
 * for that same path.
 */
#include "QvSrv/WorkFeature/CGRequest.h"

#include "QvSrv/Assembly/PositionArguments.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Selection/GeometrySelection.h"
#include "QvSrv/Selection/Resources.h"
#include "QvSrv/WorkFeature/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "ky/Sketch/SketchOccNode.h"
#include "ky/WorkFeature/PlacedGeometry.h"
#include "ky/WorkFeature/WorkFeatures.h"

IMPLEMENT_CHANGE_REQUEST(QVxCGRequest, ZOxChangeRequest, L"WorkFeature")
IMPLEMENT_CHANGE_REQUEST(QVxCGFlipRequest, ZOxChangeRequest, L"FlipWorkPlanes")

// --- The place of an input -------------------------------------------------------------------------------------------

JAxResult QVxCGInputPlace::Refer(const TQuRef<KYxComponent>& component, KYxWorkReference& reference) const
{
    // Only sketch geometry can lie in a block, so for any other node the instances are ignored.
    // With instances A and B the node becomes the geometry as seen through A and then B.
    if (const auto geometry = TQuRefCast<KYxGeometry2>(reference.node); geometry && !instances.empty()) {
        KYxSketchOccPath inBlock;
        for (const TQuRef<KYxSketchInstance2>& instance : instances)
            inBlock.Append(instance);
        reference.node = KYxSketchOccNode::Create(KYxSketchOccGeom(geometry, inBlock));
    }
    // Comes after the block step because it wraps whatever node that one left. An empty path
    // leaves the node as it is.
    if (const auto assembly = TQuRefCast<KYxAssembly>(component); assembly && !path.empty())
        reference.node = assembly->GetOccurrenceNode(KYxOccurrencePath(path), reference.node, reference.entity);
    if (!isForeign)
        return {};
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    // The order of the test matters: front() may be looked at only once GetPresentGeometry has
    // succeeded. A kind of geometry that can't be held is refused before a node is made for it.
    if (!kyx::GetPresentGeometry(reference, geometry) || !KYxPlacedGeometry::CanHold(*geometry.front()))
        return JAxResult(MSG_KY_FOREIGN_GEOMETRY);
    geometry.front()->transformBy(toTarget);
    // Replaces the whole reference, so the entity and the midpoint flag of the old one go as well.
    // The new node holds geometry that has already been moved to the component's coordinates, and
    // no link to the input remains.
    reference = {.node = component->GetFragment()->New<KYxPlacedGeometry>(*geometry.front())};
    return {};
}

// Serves writing and reading alike. The flag has to be exchanged before the position, because in
// reading it decides whether a position is asked for. With the number "2" the names are Path2,
// Foreign2 and Instances2, which keeps the inputs of one request apart.
void QVxCGInputPlace::ExchangeArguments(ZOxRequestArguments& arguments, const std::wstring& number)
{
    arguments.Optional(L"Path" + number, path);
    arguments.Optional(L"Foreign" + number, isForeign);
    arguments.Optional(L"Instances" + number, instances);
    if (isForeign)
        ExchangePosition(arguments, toTarget, number);
}

// --- The request -----------------------------------------------------------------------------------------------------

QVxCGRequest::QVxCGRequest() : ZOxChangeRequest(MSG_QV_WORK_PLANE, TQU_CHANGES_MODEL) {}

// The component may be null here; ValidateInputs then takes that of the document.
QVxCGRequest::QVxCGRequest(const TQuRef<KYxComponent>& component, const KYxGeometry3::Definition& definition)
    : QVxCGRequest()
{
    m_component = component;
    m_definition = definition;
}

void QVxCGRequest::SetInputRequest(size_t index, SmartPtr<QVxCGRequest> request)
{
    // The list grows and never shrinks. Index 2 on an empty list gives three entries, with 0 and 1
    // null. _Execute uses the same index for the definition's references, so it must be below
    // their number.
    m_inputRequests.resize(std::max(m_inputRequests.size(), index + 1));
    m_inputRequests[index] = std::move(request);
}

void QVxCGRequest::SetInputPlace(size_t index, const QVxCGInputPlace& place)
{
    // Places that are skipped over get the default, for which Refer changes nothing: no path, no
    // instances and not foreign.
    m_inputPlaces.resize(std::max(m_inputPlaces.size(), index + 1));
    m_inputPlaces[index] = place;
}

void QVxCGRequest::SetScenePath(size_t index, const VOxScenePath& path)
{
    m_paths.resize(std::max(m_paths.size(), index + 1));
    m_paths[index] = path;
}

// The result refers into m_paths, so a later SetScenePath, which may resize that list, can leave
// it dangling. Without any path the shared empty one is returned.
const VOxScenePath& QVxCGRequest::GetScenePath() const
{
    for (const VOxScenePath& path : m_paths)
        if (!path.IsEmpty())
            return path;
    return VOxScenePath::s_EmptyScenePath;
}

void QVxCGRequest::SetEditFeature(const TQuRef<KYxNode>& workFeature, const TQuRef<KYxFeature>&)
{
    // A node of another kind leaves m_feature null while m_isEdit is set. ValidateInputs
    // recognizes that pair and refuses, so that a failed edit doesn't turn into a new feature.
    m_feature = TQuRefCast<KYxGeometry3>(workFeature);
    m_isEdit = true;
}

bool QVxCGRequest::IsIPECommand(ZOxSceneDoc* document, ZOxSceneDoc** container, VOxScenePath* path)
{
    // The outputs are optional and are written only when the result is true; otherwise the
    // caller's variables keep what they held.
    ZOxSceneDoc* const editing = KAxDocUtil::GetEditingDocument(document);
    if (!editing || editing == document)
        return false;
    if (container)
        *container = editing;
    if (path)
        *path = editing->GetInPlaceEditor()->GetScenePath();
    return true;
}

JAxStringResource QVxCGRequest::GetRequestIdentity() const
{
    // The method decides the kind, so one class can serve all three. Planes fall through to the
    // base class, whose constructor was given their name.
    switch (kyx::KindOf(m_definition.method)) {
    case kyx::EWorkKind::Axis:
        return MSG_QV_WORK_AXIS;
    case kyx::EWorkKind::Point:
        return MSG_QV_WORK_POINT;
    default:
        return ZOxChangeRequest::GetRequestIdentity();
    }
}

JAxResult QVxCGRequest::ValidateInputs(ZOxSceneDoc* document)
{
    if (m_isEdit && !m_feature)
        return JAxResult(MSG_QV_NO_WORK_FEATURE);
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    // The component isn't among the exchanged arguments, so a request that was read back has none
    // and adopts the document's here. One that was given must be the document's own, and having
    // none on either side is an error too.
    if (!m_component)
        m_component = component;
    return m_component && m_component == component ? JAxResult::Ok() : JAxResult(MSG_QV_OTHER_COMPONENT);
}

JAxResult QVxCGRequest::_Execute(ZOxSceneDoc* document)
{
    for (size_t i = 0; i < m_inputRequests.size(); ++i)
        if (const SmartPtr<QVxCGRequest>& request = m_inputRequests[i]) {
            if (const JAxResult error = request->Execute(document); error.IsError())
                return error;
            // Goes into m_definition itself, unlike the places below, so that ExchangeArguments
            // finds the finished feature there.
            m_definition.references[i] = {.node = request->GetFeature()};
        }
    KYxGeometry3::Definition definition = m_definition; // the transcript tells what was picked
    // The lists may differ in length, since places are stored only for inputs that need one. With
    // three references and a place set for index 1 alone there are two places: the first changes
    // nothing, and the third reference stays as picked.
    for (size_t i = 0; i < std::min(m_inputPlaces.size(), definition.references.size()); ++i)
        if (const JAxResult error = m_inputPlaces[i].Refer(m_component, definition.references[i]); error.IsError())
            return error;
    // A new feature comes back through m_feature, from which GetFeature hands it to a request that
    // waits for it as an input.
    const JAxResult result = m_isEdit ? KYxPart::ChangeStep(m_feature, [&] { return m_feature->Redefine(definition); })
                                      : kyx::CreateWorkFeature(m_component, definition, &m_feature);
    // AsInDocument makes no call at all, rather than resetting a display. Features without a
    // parameter have nothing to set.
    if (result.IsOk() && m_display != KYxUnit::AsInDocument && m_feature->GetParameter())
        m_feature->GetParameter()->SetLengthDisplay(m_display);
    return result;
}

JAxResult QVxCGRequest::Script(ZOxSceneDoc* document)
{
    if (m_inputRequests.empty())
        return ZOxChangeRequest::Script(document);
    // The requests for inputs are written before the one that uses them, so that a replay has made
    // the inputs by the time they are named. Places without a request count as written, and the
    // first error ends the group.
    return KAxUtil::GetTranscriptMgr()->WriteGroup(document, GetRequestIdentityString(), [&] {
        for (const SmartPtr<QVxCGRequest>& request : m_inputRequests)
            if (const JAxResult error = request ? request->Script(document) : JAxResult::Ok(); error.IsError())
                return error;
        return ZOxChangeRequest::Script(document);
    });
}

void QVxCGRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Method", m_definition.method);
    arguments.List(L"Input", m_definition.references, [&](KYxWorkReference& reference, const std::wstring& number) {
        arguments(L"Input" + number, reference.node);
        arguments.Optional(L"Geometry" + number, reference.entity);
        arguments.Optional(L"Midpoint" + number, reference.isMidpoint);
        // Places run parallel to the references, so the index is taken from the element's address.
        // This holds only while List hands out the elements of the vector itself and not copies.
        const size_t index = &reference - m_definition.references.data();
        QVxCGInputPlace place = index < m_inputPlaces.size() ? m_inputPlaces[index] : QVxCGInputPlace();
        place.ExchangeArguments(arguments, number);
        // Only a place that says something is stored in reading, so plain inputs leave the list
        // short. Writing works on a copy and doesn't alter the list.
        if (!arguments.IsWriting() && (place.IsElsewhere() || !place.instances.empty()))
            SetInputPlace(index, place);
    });
    arguments.Optional(L"Value", m_definition.value);
    arguments.Optional(L"Solution", m_definition.solution);
    arguments.Optional(L"Display", m_display, KYxUnit::AsInDocument);
    ExchangeEdited(arguments);
}

void QVxCGRequest::ExchangeEdited(ZOxRequestArguments& arguments)
{
    // A request that makes a new feature writes no such argument. Reading asks for it in either
    // case, and whether a feature came with it decides if the request is an edit.
    if (m_isEdit || !arguments.IsWriting()) {
        arguments(L"Redefines", m_feature);
        m_isEdit = m_feature.IsLoaded();
    }
}

// --- Planes at a distance --------------------------------------------------------------------------------------------

PlanarFacePlaneReqBase::PlanarFacePlaneReqBase(const TQuRef<KYxComponent>& component, const KYxWorkReference& from,
                                               const std::wstring& distance)
    : QVxCGRequest(component, {.method = KYxWorkMethod::PlaneOffset, .references = {from}, .value = distance})
{
}

PlanarFacePlaneReq::PlanarFacePlaneReq(const TQuRef<KYxComponent>& component, const TQuRef<KYxBody>& body,
                                       const VYxFACE& face, const std::wstring& distance,
                                       const std::optional<PkGePoint3d>& pickedAt)
    : PlanarFacePlaneReqBase(
          component, {.node = body, .entity = pickedAt ? body->GetIdAt(face, *pickedAt) : face.GetId()}, distance)
{
}

PlanarMeshFacePlaneReq::PlanarMeshFacePlaneReq(const TQuRef<KYxComponent>& component,
                                               const TQuRef<KYxMeshFeature>& mesh, const VYxMeshFACE& face,
                                               const std::wstring& distance)
    : PlanarFacePlaneReqBase(component, {.node = mesh, .entity = face.GetId()}, distance)
{
}

// A work plane is named by its node alone, so the reference has no entity, unlike those to faces.
PlaneOffsetPlaneReq::PlaneOffsetPlaneReq(const TQuRef<KYxComponent>& component, const TQuRef<KYxPlane>& plane,
                                         const std::wstring& distance)
    : PlanarFacePlaneReqBase(component, {.node = plane}, distance)
{
}

// --- Others ----------------------------------------------------------------------------------------------------------

QVxCGRequestWrapperReq::QVxCGRequestWrapperReq(SmartPtr<QVxCGRequest> request, const TQuRef<KYxComponent>& component)
    : ZOxChangeRequest(request->GetRequestIdentity(), request->GetClassification()), m_request(std::move(request)),
      m_component(component)
{
}

JAxResult QVxCGRequestWrapperReq::ValidateInputs(ZOxSceneDoc* document)
{
    // Only compares, where the inner request's own check would fill in a missing component.
    return m_component == KYxComponent::Of(document->GetTQuDb()) ? JAxResult::Ok() : JAxResult(MSG_QV_OTHER_COMPONENT);
}

QVxCGFlipRequest::QVxCGFlipRequest() : ZOxChangeRequest(MSG_QV_FLIP, TQU_CHANGES_MODEL) {}

QVxCGFlipRequest::QVxCGFlipRequest(const std::vector<SmartPtr<ZOxSelection>>& selections) : QVxCGFlipRequest()
{
    // If no selection is a plane the list stays empty, and _Execute then succeeds without changing
    // anything. A plane that comes twice is stored twice.
    for (const SmartPtr<ZOxSelection>& selection : selections)
        if (const auto object = DynamicCast<QVxObjectSelection>(selection))
            if (const auto plane = TQuRefCast<KYxPlane>(object->GetSelectionObject()))
                m_planes.push_back(plane);
}

JAxResult QVxCGFlipRequest::_Execute(ZOxSceneDoc*)
{
    for (const TQuRef<KYxPlane>& plane : m_planes) {
        // The constructor stores no null planes, but reading the arguments fills the list without
        // it.
        if (!plane)
            return JAxResult(MSG_QV_NO_WORK_FEATURE);
        if (plane->HasState(KYxGeometry3::OfOrigin))
            return JAxResult(MSG_KY_OF_ORIGIN, {plane->GetName()});
        // Each plane's component is updated before the next plane is turned, so an error ends the
        // loop with the earlier planes already flipped.
        plane->Flip();
        if (const JAxResult error = KYxComponent::Of(*plane)->Update(); error.IsError())
            return error;
    }
    return {};
}

void QVxCGFlipRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Planes", m_planes);
}
