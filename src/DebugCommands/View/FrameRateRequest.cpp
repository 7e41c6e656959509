#include "DebugCommands/View/FrameRateRequest.h"

#include "Command/View/Resources.h"
#include "DebugCommands/View/Resources.h"
#include "VO/RenderStatistics.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/DebugPreferences.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "ZOSrv/RequestArguments.h"

#include <fstream>
#include <numbers>

IMPLEMENT_CHANGE_REQUEST(QVxDebugFrameRateRequest, ZOxNoTxnRequest, L"Frame Rate Performance")

namespace {

// While it exists, the rate is that of so many pictures.
class MeasuredFrames
{
public:
    explicit MeasuredFrames(int frames)
        : m_postStat(Preferences::PostStat()), m_interval(Preferences::FPSStatFrameInterval())
    {
        Preferences::SetPostStat(Preferences::StatByFrames);
        Preferences::SetFPSStatFrameInterval(uint32_t(std::max(frames, 0)));
    }
    MeasuredFrames(const MeasuredFrames&) = delete;
    MeasuredFrames& operator=(const MeasuredFrames&) = delete;
    ~MeasuredFrames()
    {
        Preferences::SetPostStat(m_postStat);
        Preferences::SetFPSStatFrameInterval(m_interval);
    }

private:
    using Preferences = VOxDebugPreferences;

    const int m_postStat;
    const uint32_t m_interval;
};

void MoveCamera(JOxWorldCamera& camera, uint32_t manipulation, double angle, bool isBack)
{
    using Request = QVxDebugFrameRateRequest;
    if (manipulation == Request::Roll)
        camera.Roll(0.5 * std::numbers::inv_pi);
    else if (manipulation == Request::Orbit)
        camera.Orbit(isBack ? angle : -angle, 0);
    else if (manipulation == Request::Zoom) {
        constexpr double kFactor = 1.1;
        double width = 0, height = 0;
        camera.GetNominalFieldOfView(width, height);
        const double factor = isBack ? kFactor : 1 / kFactor;
        camera.SetFieldOfView(width * factor, height * factor);
    }
}

std::string FormatRate(const char* format, double rate)
{
    char text[100];
    std::snprintf(text, sizeof text, format, rate);
    return text;
}

} // namespace

QVxDebugFrameRateRequest::QVxDebugFrameRateRequest() : ZOxNoTxnRequest(MSG_FRAME_RATE, TQU_CHANGES_DISPLAY) {}

QVxDebugFrameRateRequest::QVxDebugFrameRateRequest(int runs, int steps, uint32_t manipulation)
    : QVxDebugFrameRateRequest()
{
    m_runs = runs;
    m_steps = steps;
    m_manipulation = manipulation;
}

QVxDebugFrameRateRequest::QVxDebugFrameRateRequest(int runs, int steps, uint32_t manipulation, std::wstring resultsFile)
    : QVxDebugFrameRateRequest(runs, steps, manipulation)
{
    m_resultsFile = std::move(resultsFile);
    m_writesResults = true;
}

void QVxDebugFrameRateRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"NumberOfIterations", m_runs);
    arguments(L"NumberOfRotations", m_steps);
    arguments.Optional(L"Manipulation", m_manipulation);
    std::optional<std::wstring> file;
    if (arguments.IsWriting() && m_writesResults)
        file = KAxUtil::GetTranscriptMgr()->StringFromFile(m_resultsFile);
    arguments(L"ResultsFile", file);
    if (arguments.IsWriting() || !file)
        return;
    m_resultsFile = KAxUtil::GetTranscriptMgr()->FindFile(*file);
    m_writesResults = true;
}

// What was measured follows in lines that replay passes over.
JAxResult QVxDebugFrameRateRequest::Script(ZOxSceneDoc* document)
{
    JAxResult result = ZOxNoTxnRequest::Script(document);
    for (; result.IsOk() && !m_rates.empty(); m_rates.pop_front())
        result =
            KAxUtil::GetTranscriptMgr()->WriteLine(L"'-- RotateAxis=Z \t\tRotations=" + std::to_wstring(m_steps) +
                                                   L" \tFrames/sec=" + FromUtf8(FormatRate("%g", m_rates.front())));
    return result;
}

JAxResult QVxDebugFrameRateRequest::_Execute(ZOxSceneDoc*)
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!view)
        return JAxResult(MSG_FRAME_RATE_NO_VIEW);
    const uint64_t serial = view->GetSerial();
    view->SendMessage(WM_COMMAND, ID_VIEW_ISO);
    if (!SerialNumber::IsAlive(serial))
        return JAxResult(MSG_FRAME_RATE_VIEW_CLOSED);
    const JOxWorldCamera camera = *view->GetGraphicsContext()->GetCamera();
    view->AnimateCameraTransition(camera, camera); // the picture is there at once
    view->GetGraphicsContext()->SetIsAnimating(true);
    const JAxResult result = TestAdministrator(*view, m_runs, m_steps);
    if (SerialNumber::IsAlive(serial)) {
        view->GetGraphicsContext()->SetIsAnimating(false);
        view->InvalidateView(ZOX_UPDATE_SCENE, false);
    }
    return result;
}

JAxResult QVxDebugFrameRateRequest::TestAdministrator(VOxSceneView& view, int runs, int steps)
{
    JAxResult result = m_writesResults ? PrepareResultsFile(runs, steps) : JAxResult();
    bool hasFailed = false;
    for (int run = 1; run <= runs && result.IsOk(); ++run) {
        double rate = -1;
        result = RunFrameRateTest(view, steps, rate);
        if (result.IsError())
            break;
        hasFailed = hasFailed || rate == -1;
        m_rates.push_back(rate);
        if (m_writesResults)
            result = WriteResults(run, hasFailed, rate);
    }
    return result;
}

JAxResult QVxDebugFrameRateRequest::RunFrameRateTest(VOxSceneView& view, int steps, double& rate)
{
    const uint64_t serial = view.GetSerial();
    const MeasuredFrames measured(steps);
    VOxRenderStatistics::Of(view).ResetFrameRate();
    for (int step = 0; step < steps; ++step) {
        const bool isBack = step >= steps / 4 && step < int(0.75 * steps);
        MoveCamera(*view.GetGraphicsContext()->GetCamera(), m_manipulation, 0.2 / steps, isBack);
        view.InvalidateView(ZOX_UPDATE_SCENE, true);
        PumpMessages(); // which paint the view, or close it
        if (!SerialNumber::IsAlive(serial))
            return JAxResult(MSG_FRAME_RATE_VIEW_CLOSED);
    }
    rate = VOxRenderStatistics::Of(view).GetFrameRate();
    return {};
}

JAxResult QVxDebugFrameRateRequest::PrepareResultsFile(int runs, int steps) const
{
    if (const JAxResult result = KAxUtil::GetTranscriptMgr()->AllowWriting(m_resultsFile); result.IsError())
        return result;
    return Write("Morvanta Zedadaro Frame Rate Performance Test: Auto-generated RESULTS File\n"
                 "Note: This data is based on " +
                     std::to_string(runs) + " iterations of " + std::to_string(steps) +
                     " manipulations each.\n"
                     "File: Currently Active Zedadaro Document (at time of command invocation)\n"
                     "\n"
                     "Iteration:\tFrame Rate (frames/sec):\n"
                     "----------\t------------------------\n",
                 std::ios::trunc);
}

JAxResult QVxDebugFrameRateRequest::WriteResults(int run, bool hasFailed, double rate) const
{
    return Write("iteration: " + std::to_string(run) +
                     (hasFailed ? "\t<ERROR>" : FormatRate("\t%3.3f frames/sec", rate)) + "\n",
                 std::ios::app);
}

JAxResult QVxDebugFrameRateRequest::Write(const std::string& text, std::ios::openmode mode) const
{
    std::ofstream file(ToPath(m_resultsFile), mode);
    file << text;
    file.close();
    return file ? JAxResult() : JAxResult(MSG_FRAME_RATE_NOT_WRITTEN, {m_resultsFile});
}
