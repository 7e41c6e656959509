/*
 * Carries out the changes to design views: making, copying, activating, deleting and renaming
 * them, and setting the camera, annotation scale or body visibility of one. Most requests of the
 * first group find their view by name when they run; those that change a setting hold a reference
 * and share a check that the view exists and is not locked. Cameras are stored in the coordinates
 * of the document and converted to those of the scene when shown. Moving the window's camera is
 * part of the transaction, so undo brings it back.
 */
#include "QvSrv/Document/DesignViewRequests.h"

#include "QvSrv/Document/LODUtil.h"
#include "QvSrv/Document/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Appearances.h"
#include "tqu/TakeMembers.h"

IMPLEMENT_CHANGE_REQUEST(QVxNewDesignViewRequest, ZOxChangeRequest, L"CreateDesignView")
IMPLEMENT_CHANGE_REQUEST(QVxCopyDesignViewRequest, ZOxChangeRequest, L"CopyDesignView")
IMPLEMENT_CHANGE_REQUEST(QVxActivateDesignViewRequest, ZOxChangeRequest, L"ActivateDesignView")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteDesignViewRequest, ZOxChangeRequest, L"DeleteDesignView")
IMPLEMENT_CHANGE_REQUEST(QVxRenameDesignViewRequest, ZOxChangeRequest, L"RenameDesignView")
IMPLEMENT_CHANGE_REQUEST(QVxRestoreDesignViewCameraRequest, ZOxChangeRequest, L"DesignViewCamera")
IMPLEMENT_CHANGE_REQUEST(QVx3daScaleRequest, ZOxChangeRequest, L"DesignViewAnnotationScale")
IMPLEMENT_CHANGE_REQUEST(QVxShowBodyInDesignViewRequest, ZOxChangeRequest, L"DesignViewBody")

namespace {
class DesignViewRequests : public QOxDesignViewRequests, public TQuStaticInterface
{
public:
    // Registers the object under its id, so that other modules can get a delete request without
    // knowing its class.
    DesignViewRequests() : TQuStaticInterface(JAxGuidForQOxDesignViewRequests) {}

    SmartPtr<ZOxChangeRequest> MakeDeleteRequest(const std::wstring& name) const override
    {
        return MakeCounted<QVxDeleteDesignViewRequest>(name);
    }
};
const DesignViewRequests s_requests;

JAxResult CheckNewViewName(const ZOxSceneDoc& document, const std::wstring& name)
{
    // An unsuitable name and one already in use give the same message.
    const bool isFree = YAZxDocument::IsSuitableUserName(name) && !ZOxDesignView::Find(document, name);
    return isFree ? JAxResult() : JAxResult(MSG_QV_DESIGN_VIEW_NAME, {name});
}

// "View1", "View2", …
std::wstring ProposeViewName(const ZOxSceneDoc& document, std::wstring base)
{
    // Digits at the end are dropped, so a copy of "View12" is tried as "View1", "View2" and so on,
    // not as "View121". A name of digits alone leaves an empty base and gives "1", "2".
    while (!base.empty() && base.back() >= L'0' && base.back() <= L'9')
        base.pop_back();
    // Takes the lowest free number: with "View1" and "View3" present, the result is "View2".
    for (int number = 1;; ++number)
        if (const std::wstring name = base + std::to_wstring(number); !ZOxDesignView::Find(document, name))
            return name;
}

TQuRef<ZOxDesignView> CopyView(ZOxSceneDoc& document, const ZOxDesignView& view, const std::wstring& name)
{
    const TQuRef<ZOxDesignView> copy = ZOxDesignView::New(document, name);
    // The copy keeps its own name and does not take over being active or locked; everything else
    // comes from the view.
    TQu::TakeMembers(*copy, view, {"name", "isActive", "isLocked"});
    return copy;
}

void ExchangeCamera(ZOxRequestArguments& arguments, JOxCameraRecord& camera)
{
    // The up direction is a vector but is exchanged as a point, by its offset from the origin. It
    // is turned back at the end, which changes nothing when writing and takes over the new value
    // when reading.
    PkGePoint3d up = PkGePoint3d::kOrigin + camera.up;
    arguments(L"Eye", camera.position);
    arguments(L"Target", camera.target);
    arguments(L"Up", up);
    arguments(L"Width", camera.fieldWidth);
    arguments(L"Height", camera.fieldHeight);
    arguments(L"Perspective", camera.isPerspective);
    camera.up = up - PkGePoint3d::kOrigin;
}

// --- The view of the document ----------------------------------------------------------------------------------------

// From the coordinates of the document to those of the scene that shows it, while it is edited in an assembly.
PkGeMatrix3d GetPlace(ZOxSceneDoc& document)
{
    const ZOxSceneDoc* shown = KAxDocUtil::GetEditingDocument(&document);
    // A document shown by itself needs no conversion; one edited in place takes the transform of
    // its whole path in the assembly.
    return shown == &document ? PkGeMatrix3d::kIdentity : shown->GetInPlaceEditor()->GetScenePath().NetXform();
}

JOxCameraRecord TakeCamera(ZOxSceneDoc& document)
{
    VOxSceneView* view = VOxSceneUtil::GetViewOf(&document);
    if (!view)
        return {};
    // The inverse leads from the scene back to the document. For a component moved by 100 along x,
    // an eye at x = 150 in the scene is stored as 50, and ShowFrom makes it 150 again.
    return JOxCameraRecord::Of(*view->GetGraphicsContext()->GetCamera()).TransformedBy(GetPlace(document).inverse());
}

// Moves a view as a part of the transaction: undo shows again what was seen before. It is a step also without a view,
// so that a replay has as many steps as were recorded, whatever its windows show.
class CameraBulletin : public TQuTxnBulletin
{
public:
    CameraBulletin(ZOxSceneDoc& document, VOxSceneView* view, const JOxWorldCamera& camera)
        : TQuTxnBulletin(&document.GetTQuDb().MainSegment()), m_view(view), m_serial(view ? view->GetSerial() : 0),
          m_other(camera)
    {
        // The constructor already moves the view. From then on m_other holds the camera that was
        // there before.
        Swap();
    }

    void Abort() override { Swap(); }
    void Undo() override { Swap(); }
    void Redo() override { Swap(); }

private:
    // Exchanges the camera of the view with the kept one, which is why one method serves doing,
    // undoing and redoing. With the view at A and B kept, the first call shows B and keeps A; the
    // next shows A and keeps B.
    void Swap()
    {
        // The bulletin can outlive the window, so the serial number is tested before the pointer
        // is used.
        if (!m_view || !SerialNumber::IsAlive(m_serial))
            return;
        // This has to be a copy, because the camera it is read from is about to change.
        const JOxWorldCamera now = *m_view->GetGraphicsContext()->GetCamera();
        m_view->RememberCurrentCamera();
        m_view->AnimateCameraTransition(now, m_other);
        m_other = now;
    }

    VOxSceneView* m_view;
    uint64_t m_serial;
    JOxWorldCamera m_other;
};

void ShowFrom(ZOxSceneDoc& document, const JOxCameraRecord& record)
{
    // A view that never got a camera leaves the window as it is and adds no bulletin.
    if (record.IsEmpty())
        return;
    VOxSceneView* view = VOxSceneUtil::GetViewOf(&document);
    JOxWorldCamera camera;
    if (view) {
        // The record is applied on top of the present camera, so what it does not set stays as the
        // window has it.
        camera = *view->GetGraphicsContext()->GetCamera();
        record.TransformedBy(GetPlace(document)).ApplyTo(camera);
    }
    TQuTxnMgr::AddBulletin(std::make_unique<CameraBulletin>(document, view, camera));
}
} // namespace

// --- All of them -----------------------------------------------------------------------------------------------------

QVxNewDesignViewRequest::QVxNewDesignViewRequest(const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_NEW_DESIGN_VIEW, TQU_CHANGES_MODEL), m_name(name)
{
}

JAxResult QVxNewDesignViewRequest::_Execute(ZOxSceneDoc* document)
{
    if (!QVxLODUtil::IsModelStateOperationSupport(document))
        return JAxResult(MSG_QV_NO_DESIGN_VIEW, {m_name});
    // The proposed name is stored in the request, so the transcript gets the name that was really
    // used.
    if (m_name.empty())
        m_name = ProposeViewName(*document, JAxUtil::LoadJAxMessage(MSG_QV_DESIGN_VIEW));
    JAxResult result = CheckNewViewName(*document, m_name);
    if (result.IsError())
        return result;
    // A camera read from a transcript is kept; only an empty one is taken from the window. A
    // replay thus does not depend on where its window looks.
    if (m_camera.IsEmpty())
        m_camera = TakeCamera(*document);
    const TQuRef<ZOxDesignView> seen = ZOxDesignView::GetActiveDesignView(*document);
    m_view = seen ? CopyView(*document, *seen, m_name) : ZOxDesignView::New(*document, m_name);
    // This must follow the copying, which brings along the camera of the view that was active.
    m_view->SetCamera(m_camera);
    ZOxDesignView::Activate(*document, m_view);
    return {};
}

void QVxNewDesignViewRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
    // An empty camera is not written, but reading asks for one in any case.
    if (!arguments.IsWriting() || !m_camera.IsEmpty())
        ExchangeCamera(arguments, m_camera);
}

QVxCopyDesignViewRequest::QVxCopyDesignViewRequest(const std::wstring& name, const std::wstring& copyName)
    : ZOxChangeRequest(MSG_QV_COPY_DESIGN_VIEW, TQU_CHANGES_MODEL), m_name(name), m_copyName(copyName)
{
}

JAxResult QVxCopyDesignViewRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<ZOxDesignView> view = ZOxDesignView::Find(*document, m_name);
    if (!view)
        return JAxResult(MSG_QV_NO_DESIGN_VIEW, {m_name});
    // Copying "View2" while "View1" and "View2" exist proposes "View3".
    if (m_copyName.empty())
        m_copyName = ProposeViewName(*document, m_name);
    JAxResult result = CheckNewViewName(*document, m_copyName);
    if (result.IsError())
        return result;
    const TQuRef<ZOxDesignView> copy = CopyView(*document, *view, m_copyName);
    // Kept paints are not members of the view, so CopyView does not bring them. The copy gets a
    // list of its own and, unlike a new view, is not activated.
    if (const KYxViewPaints* paints = KYxAppearances::FindKept(*view))
        KYxAppearances::Keep({copy, std::vector(paints->paints)});
    return {};
}

void QVxCopyDesignViewRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
    arguments(L"Copy", m_copyName);
}

QVxActivateDesignViewRequest::QVxActivateDesignViewRequest(const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_ACTIVATE_DESIGN_VIEW, TQU_CHANGES_MODEL), m_name(name)
{
}

JAxResult QVxActivateDesignViewRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<ZOxDesignView> view = ZOxDesignView::Find(*document, m_name);
    if (!view)
        return JAxResult(MSG_QV_NO_DESIGN_VIEW, {m_name});
    ZOxDesignView::Activate(*document, view);
    // For a picture the paints are shown at once and the camera stays where it is.
    if (m_isForPicture)
        KYxAppearances::ShowKept(*view); // which follows other steps by itself
    else
        ShowFrom(*document, view->GetCamera());
    return {};
}

void QVxActivateDesignViewRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
}

QVxDeleteDesignViewRequest::QVxDeleteDesignViewRequest(const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_name(name)
{
}

JAxResult QVxDeleteDesignViewRequest::_Execute(ZOxSceneDoc* document)
{
    // The name is resolved only now, so the request can be made before the view exists.
    const TQuRef<ZOxDesignView> view = ZOxDesignView::Find(*document, m_name);
    if (!view)
        return JAxResult(MSG_QV_NO_DESIGN_VIEW, {m_name});
    TQuRefDeleteTarget(view);
    return {};
}

void QVxDeleteDesignViewRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
}

QVxRenameDesignViewRequest::QVxRenameDesignViewRequest(const TQuRef<ZOxDesignView>& view, const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_RENAME, TQU_CHANGES_MODEL), m_view(view), m_name(name)
{
}

JAxResult QVxRenameDesignViewRequest::_Execute(ZOxSceneDoc* document)
{
    if (!m_view)
        return JAxResult(MSG_QV_OBJECT_GONE);
    // This test must come before the name check, which would find the view itself and refuse its
    // own name.
    if (m_view->GetName() == m_name)
        return {};
    JAxResult result = CheckNewViewName(*document, m_name);
    if (result.IsOk())
        m_view->SetName(m_name);
    return result;
}

void QVxRenameDesignViewRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"View", m_view);
    arguments(L"Name", m_name);
}

// --- One -------------------------------------------------------------------------------------------------------------

QVxDesignViewSettingRequest::QVxDesignViewSettingRequest(JAxStringResource identity, const TQuRef<ZOxDesignView>& view)
    : ZOxChangeRequest(identity, TQU_CHANGES_MODEL), m_view(view)
{
}

// The derived requests use m_view in _Execute without testing it, so this has to succeed first.
JAxResult QVxDesignViewSettingRequest::ValidateInputs(ZOxSceneDoc*)
{
    if (!m_view)
        return JAxResult(MSG_QV_OBJECT_GONE);
    return m_view->IsLocked() ? JAxResult(MSG_QV_DESIGN_VIEW_LOCKED, {m_view->GetName()}) : JAxResult();
}

void QVxDesignViewSettingRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"View", m_view);
}

QVxRestoreDesignViewCameraRequest::QVxRestoreDesignViewCameraRequest(const TQuRef<ZOxDesignView>& view,
                                                                     const JOxCameraRecord& camera)
    : QVxDesignViewSettingRequest(MSG_QV_DESIGN_VIEW_CAMERA, view), m_camera(camera)
{
}

JAxResult QVxRestoreDesignViewCameraRequest::_Execute(ZOxSceneDoc* document)
{
    m_view->SetCamera(m_camera);
    // The camera is stored in any case, but the window moves only when it is showing this view.
    if (m_view->IsActive())
        ShowFrom(*document, m_camera);
    return {};
}

void QVxRestoreDesignViewCameraRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxDesignViewSettingRequest::ExchangeArguments(arguments);
    ExchangeCamera(arguments, m_camera);
}

QVx3daScaleRequest::QVx3daScaleRequest(const TQuRef<ZOxDesignView>& view, double scale)
    : QVxDesignViewSettingRequest(MSG_QV_ANNOTATION_SCALE, view), m_scale(scale)
{
}

JAxResult QVx3daScaleRequest::_Execute(ZOxSceneDoc*)
{
    m_view->SetAnnotationScale(m_scale);
    return {};
}

void QVx3daScaleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxDesignViewSettingRequest::ExchangeArguments(arguments);
    arguments(L"Scale", m_scale);
}

QVxShowBodyInDesignViewRequest::QVxShowBodyInDesignViewRequest(const TQuRef<ZOxDesignView>& view,
                                                               const ZOxBodyPlace& body, bool isShown)
    : QVxDesignViewSettingRequest(MSG_QV_DESIGN_VIEW_BODY, view), m_body(body), m_isShown(isShown)
{
}

JAxResult QVxShowBodyInDesignViewRequest::_Execute(ZOxSceneDoc*)
{
    m_view->ShowBody(m_body, m_isShown);
    return {};
}

void QVxShowBodyInDesignViewRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxDesignViewSettingRequest::ExchangeArguments(arguments);
    // The path cannot be exchanged in place. Its ids are copied out, exchanged as a numbered list
    // and made into a path again, which when writing gives the same path.
    std::vector<uint32_t> path = m_body.path.GetInstanceIds();
    arguments.List(L"Instance", path,
                   [&](uint32_t& id, const std::wstring& number) { arguments(L"Instance" + number, id); });
    m_body.path = YAZxPassiveOccPath(path);
    arguments(L"Body", m_body.bodyId);
    arguments(L"Shown", m_isShown);
}
