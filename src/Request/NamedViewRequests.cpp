/*
 * Requests that set the home, front or top view, or reset the front, by handing the work to the
 * navigation tool. The camera or view comes from the constructor or, for a transcript, from the
 * recorded view, and ValidateInputs turns the request down when it is missing. The front and top
 * requests share QVxViewDirectionReq and differ only in their message and the command they call.
 */
#include "Request/NamedViewRequests.h"

#include "QvSrv/Document/Resources.h"
#include "Request/Resources.h"
#include "Request/View/RecordedView.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(QVxSetViewHomeReq, ZOxChangeRequest, L"SetHomeView")
IMPLEMENT_CHANGE_REQUEST(QVxSetViewFrontReq, ZOxChangeRequest, L"SetFrontView")
IMPLEMENT_CHANGE_REQUEST(QVxSetViewTopReq, ZOxChangeRequest, L"SetTopView")
IMPLEMENT_CHANGE_REQUEST(QVxResetViewFrontReq, ZOxChangeRequest, L"ResetFrontView")

// --- Home ------------------------------------------------------------------------------------------------------------

QVxSetViewHomeReq::QVxSetViewHomeReq(const JOxWorldCamera* camera, bool isFloating)
    : ZOxChangeRequest(MSG_SET_HOME_VIEW, TQU_CHANGES_SETTINGS), m_camera(camera), m_isFloating(isFloating)
{
}

void QVxSetViewHomeReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Floating Camera", m_isFloating);
}

JAxResult QVxSetViewHomeReq::InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line)
{
    // The line doesn't hold the camera, so it is taken from the recorded view. Without a view
    // m_camera stays as it is, and ValidateInputs refuses it if null.
    if (VOxSceneView* view = GetRecordedView(document))
        m_camera = view->GetGraphicsContext()->GetCamera();
    // Cleared before the line is read, so that a line without the argument means a camera that
    // isn't floating.
    m_isFloating = false;
    return ZOxChangeRequest::InitFromTranscript(document, line);
}

JAxResult QVxSetViewHomeReq::ValidateInputs(ZOxSceneDoc*)
{
    return m_camera ? JAxResult::Ok() : JAxResult(MSG_QV_NOT_THERE);
}

JAxResult QVxSetViewHomeReq::_Execute(ZOxSceneDoc* document)
{
    VOxZorloNavTool::SetHomeView(document, m_camera, m_isFloating, true);
    return {};
}

// --- Front and top ---------------------------------------------------------------------------------------------------

QVxViewDirectionReq::QVxViewDirectionReq(JAxStringResource identity, VOxSceneView* view)
    : ZOxChangeRequest(identity, TQU_CHANGES_SETTINGS), m_view(view)
{
}

// Nothing is read from the line. A missing view is no error yet; ValidateInputs reports it.
JAxResult QVxViewDirectionReq::InitFromTranscript(ZOxSceneDoc* document, const std::wstring&)
{
    m_view = GetRecordedView(document);
    return {};
}

JAxResult QVxViewDirectionReq::ValidateInputs(ZOxSceneDoc*)
{
    return m_view ? JAxResult::Ok() : JAxResult(MSG_QV_NOT_THERE);
}

QVxSetViewFrontReq::QVxSetViewFrontReq(VOxSceneView* view) : QVxViewDirectionReq(MSG_SET_FRONT_VIEW, view) {}

JAxResult QVxSetViewFrontReq::_Execute(ZOxSceneDoc*)
{
    // Relies on ValidateInputs having passed, as m_view isn't tested again. A view without the
    // tool changes nothing and still gives success.
    if (VOxZorloNavTool* tool = m_view->GetZorloNavTool())
        tool->OnViewFrontCmd();
    return {};
}

QVxSetViewTopReq::QVxSetViewTopReq(VOxSceneView* view) : QVxViewDirectionReq(MSG_SET_TOP_VIEW, view) {}

JAxResult QVxSetViewTopReq::_Execute(ZOxSceneDoc*)
{
    if (VOxZorloNavTool* tool = m_view->GetZorloNavTool())
        tool->OnViewTopCmd();
    return {};
}

QVxResetViewFrontReq::QVxResetViewFrontReq(VOxSceneView* view) : QVxViewDirectionReq(MSG_RESET_FRONT_VIEW, view) {}

JAxResult QVxResetViewFrontReq::_Execute(ZOxSceneDoc*)
{
    // Without the tool there is nothing to reset, and that is no error either.
    if (VOxZorloNavTool* tool = m_view->GetZorloNavTool())
        tool->OnResetFrontCmd();
    return {};
}
