#include "QvSrv/WorkFeature/CGRequest.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Selection/GeometrySelection.h"
#include "QvSrv/Selection/Resources.h"
#include "QvSrv/WorkFeature/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

IMPLEMENT_DYNCREATE(QVxCGRequest, ZOxChangeRequest)
IMPLEMENT_DYNAMIC(PlanarFacePlaneReqBase, QVxCGRequest)
IMPLEMENT_DYNAMIC(PlanarFacePlaneReq, PlanarFacePlaneReqBase)
IMPLEMENT_DYNAMIC(PlaneOffsetPlaneReq, PlanarFacePlaneReqBase)
IMPLEMENT_DYNAMIC(QVxCGRequestWrapperReq, ZOxChangeRequest)
IMPLEMENT_DYNCREATE(QVxCGFlipRequest, ZOxChangeRequest)

namespace {

constexpr wchar_t kName[] = L"WorkFeature";
constexpr wchar_t kFlipName[] = L"FlipWorkPlanes";
const auto registration = KAxUtil::GetTranscriptMgr() -> RegisterRequest(QVxCGRequest::GetThisClass(), kName);
const auto flipRegistration =
    KAxUtil::GetTranscriptMgr() -> RegisterRequest(QVxCGFlipRequest::GetThisClass(), kFlipName);

std::wstring Numbered(const wchar_t* name, size_t index)
{
    return name + std::to_wstring(index + 1);
}

} // namespace

QVxCGRequest::QVxCGRequest() : ZOxChangeRequest(TQU_CHANGES_MODEL) {}

QVxCGRequest::QVxCGRequest(const TQuRef<KYxPart>& part, const KYxGeometry3::Definition& definition) : QVxCGRequest()
{
    m_part = part;
    m_definition = definition;
}

void QVxCGRequest::SetInputRequest(size_t index, SmartPtr<QVxCGRequest> request)
{
    m_inputRequests.resize(std::max(m_inputRequests.size(), index + 1));
    m_inputRequests[index] = std::move(request);
}

void QVxCGRequest::SetScenePath(size_t index, const VOxScenePath& path)
{
    m_paths.resize(std::max(m_paths.size(), index + 1));
    m_paths[index] = path;
}

const VOxScenePath& QVxCGRequest::GetScenePath() const
{
    for (const VOxScenePath& path : m_paths)
        if (!path.IsEmpty())
            return path;
    return VOxScenePath::s_EmptyScenePath;
}

void QVxCGRequest::SetEditFeature(const TQuRef<KYxNode>& workFeature, const TQuRef<KYxFeature>&)
{
    m_feature = TQuRefCast<KYxGeometry3>(workFeature);
    m_isEdit = true;
}

bool QVxCGRequest::IsIPECommand(ZOxSceneDoc* document, ZOxSceneDoc** container, VOxScenePath* path)
{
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
    switch (kyx::KindOf(m_definition.method)) {
    case kyx::EWorkKind::Axis:
        return MSG_QV_WORK_AXIS;
    case kyx::EWorkKind::Point:
        return MSG_QV_WORK_POINT;
    default:
        return MSG_QV_WORK_PLANE;
    }
}

JAxResult QVxCGRequest::ValidateInputs(ZOxSceneDoc* document)
{
    if (m_isEdit && !m_feature)
        return JAxResult(MSG_QV_NO_WORK_FEATURE);
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    if (!m_part)
        m_part = TQuRefCast<KYxPart>(component);
    return m_part && m_part == component ? JAxResult::Ok() : JAxResult(MSG_QV_OTHER_COMPONENT);
}

JAxResult QVxCGRequest::_Execute(ZOxSceneDoc* document)
{
    for (size_t i = 0; i < m_inputRequests.size(); ++i)
        if (const SmartPtr<QVxCGRequest>& request = m_inputRequests[i]) {
            if (const JAxResult error = request->Execute(document); error.IsError())
                return error;
            m_definition.references[i] = {.node = request->GetFeature()};
        }
    const JAxResult result =
        m_isEdit ? m_feature->Redefine(m_definition) : KYxGeometry3::Create(m_part, m_definition, &m_feature);
    if (result.IsOk() && m_display != KYxUnit::AsInDocument && m_feature->GetParameter())
        m_feature->GetParameter()->SetLengthDisplay(m_display);
    return result;
}

JAxResult QVxCGRequest::Script(ZOxSceneDoc* document)
{
    if (m_inputRequests.empty())
        return WriteOwnLine(document);
    return KAxUtil::GetTranscriptMgr()->WriteGroup(document, GetRequestIdentityString(), [&] {
        for (const SmartPtr<QVxCGRequest>& request : m_inputRequests)
            if (const JAxResult error = request ? request->Script(document) : JAxResult::Ok(); error.IsError())
                return error;
        return WriteOwnLine(document);
    });
}

JAxResult QVxCGRequest::WriteOwnLine(ZOxSceneDoc* document)
{
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    std::wstring line;
    JAxResult result = transcript.BeginDocRequest(line, document);
    const auto put = [&](auto write, const auto&... arguments) {
        if (result.IsOk())
            result = (transcript.*write)(line, arguments...);
    };
    put(&ZOxTranscriptMgr::PutDocRequestName, kName);
    put(&ZOxTranscriptMgr::PutUint32, L"Method", static_cast<uint32_t>(m_definition.method));
    for (size_t i = 0; i < m_definition.references.size(); ++i) {
        const KYxWorkReference& reference = m_definition.references[i];
        put(&ZOxTranscriptMgr::PutTQuRef, Numbered(L"Input", i), reference.node);
        if (!reference.entity.IsEmpty())
            put(&ZOxTranscriptMgr::PutENTITYVect, Numbered(L"Geometry", i), std::vector{reference.entity});
        if (reference.isMidpoint)
            put(&ZOxTranscriptMgr::PutBool, Numbered(L"Midpoint", i), true);
    }
    if (kyx::ValueOf(m_definition.method) != kyx::EWorkValue::None)
        put(&ZOxTranscriptMgr::PutString, L"Value", m_definition.value);
    if (m_definition.solution != 0)
        put(&ZOxTranscriptMgr::PutUint32, L"Solution", m_definition.solution);
    if (m_display != KYxUnit::AsInDocument)
        put(&ZOxTranscriptMgr::PutInt, L"Display", static_cast<int32_t>(m_display));
    if (m_isEdit)
        put(&ZOxTranscriptMgr::PutTQuRef, L"Redefines", m_feature);
    put(&ZOxTranscriptMgr::EndDocRequest);
    return result.IsOk() ? transcript.WriteLine(line) : result;
}

JAxResult QVxCGRequest::InitFromTranscript(ZOxSceneDoc*, const std::wstring& line)
{
    const ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    uint32_t method = 0;
    JAxResult result = transcript.GetUint32(line, L"Method", method);
    m_definition = {.method = static_cast<KYxWorkMethod>(method)};
    const auto read = [&](const std::wstring& name, const auto& get) {
        if (result.IsOk() && transcript.ArgumentExists(line, name))
            result = get(name);
        return result.IsOk();
    };
    for (size_t i = 0; result.IsOk() && transcript.ArgumentExists(line, Numbered(L"Input", i)); ++i) {
        KYxWorkReference& reference = m_definition.references.emplace_back();
        std::vector<_GeomId> ids;
        read(Numbered(L"Input", i), [&](auto& name) { return transcript.GetTQuRef(line, name, reference.node); });
        read(Numbered(L"Geometry", i), [&](auto& name) { return transcript.GetACISEntityIdVect(line, name, ids); });
        read(Numbered(L"Midpoint", i),
             [&](auto& name) { return transcript.GetBool(line, name, reference.isMidpoint); });
        if (!ids.empty())
            reference.entity = ids.front();
    }
    read(L"Value", [&](auto& name) { return transcript.GetString(line, name, m_definition.value); });
    read(L"Solution", [&](auto& name) { return transcript.GetUint32(line, name, m_definition.solution); });
    int32_t display = m_display;
    read(L"Display", [&](auto& name) { return transcript.GetInt(line, name, display); });
    m_display = static_cast<KYxUnit::EnglishLengthDisplay>(display);
    m_isEdit = transcript.ArgumentExists(line, L"Redefines");
    read(L"Redefines", [&](auto& name) { return transcript.GetTQuRef(line, name, m_feature); });
    return result;
}

// --- Planes at a distance --------------------------------------------------------------------------------------------

PlanarFacePlaneReqBase::PlanarFacePlaneReqBase(const TQuRef<KYxPart>& part, const KYxWorkReference& from,
                                               const std::wstring& distance)
    : QVxCGRequest(part, {.method = KYxWorkMethod::PlaneOffset, .references = {from}, .value = distance})
{
}

PlanarFacePlaneReq::PlanarFacePlaneReq(const TQuRef<KYxPart>& part, const TQuRef<KYxBody>& body, const VYxFACE& face,
                                       const std::wstring& distance)
    : PlanarFacePlaneReqBase(part, {.node = body, .entity = face.GetId()}, distance)
{
}

PlaneOffsetPlaneReq::PlaneOffsetPlaneReq(const TQuRef<KYxPart>& part, const TQuRef<KYxPlane>& plane,
                                         const std::wstring& distance)
    : PlanarFacePlaneReqBase(part, {.node = plane}, distance)
{
}

// --- Others ----------------------------------------------------------------------------------------------------------

QVxCGRequestWrapperReq::QVxCGRequestWrapperReq(SmartPtr<QVxCGRequest> request, const TQuRef<KYxComponent>& component)
    : ZOxChangeRequest(request->GetClassification()), m_request(std::move(request)), m_component(component)
{
}

JAxResult QVxCGRequestWrapperReq::ValidateInputs(ZOxSceneDoc* document)
{
    return m_component == KYxComponent::Of(document->GetTQuDb()) ? JAxResult::Ok() : JAxResult(MSG_QV_OTHER_COMPONENT);
}

QVxCGFlipRequest::QVxCGFlipRequest() : ZOxChangeRequest(TQU_CHANGES_MODEL) {}

QVxCGFlipRequest::QVxCGFlipRequest(const std::vector<SmartPtr<ZOxSelection>>& selections) : QVxCGFlipRequest()
{
    for (const SmartPtr<ZOxSelection>& selection : selections)
        if (const auto object = DynamicCast<QVxObjectSelection>(selection))
            if (const auto plane = TQuRefCast<KYxPlane>(object->GetSelectionObject()))
                m_planes.push_back(plane);
}

JAxStringResource QVxCGFlipRequest::GetRequestIdentity() const
{
    return MSG_QV_FLIP;
}

JAxResult QVxCGFlipRequest::_Execute(ZOxSceneDoc*)
{
    for (const TQuRef<KYxPlane>& plane : m_planes) {
        if (!plane)
            return JAxResult(MSG_QV_NO_WORK_FEATURE);
        plane->Flip();
        if (const JAxResult error = plane->GetPart()->Update(); error.IsError())
            return error;
    }
    return {};
}

JAxResult QVxCGFlipRequest::Script(ZOxSceneDoc* document)
{
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    std::wstring line;
    JAxResult result = transcript.BeginDocRequest(line, document);
    if (result.IsOk())
        result = transcript.PutDocRequestName(line, kFlipName);
    if (result.IsOk())
        result = transcript.PutTQuRefVect(line, L"Planes", m_planes);
    if (result.IsOk())
        result = transcript.EndDocRequest(line);
    return result.IsOk() ? transcript.WriteLine(line) : result;
}

JAxResult QVxCGFlipRequest::InitFromTranscript(ZOxSceneDoc*, const std::wstring& line)
{
    return KAxUtil::GetTranscriptMgr()->GetTQuRefVect(line, L"Planes", m_planes);
}
