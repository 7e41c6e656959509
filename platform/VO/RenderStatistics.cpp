/*
 * Times the drawing of each view's scene, for a text with its frame rate and for the choice
 * between bodies and boxes. A frame runs from BeginFrame through ChooseBoxes to EndFrame, whose
 * times the next ChooseBoxes judges by.
 */
#include "VO/RenderStatistics.h"

#include "VOData/DebugPreferences.h"

#include <algorithm>
#include <map>

namespace {
std::map<const VOxSceneView*, VOxRenderStatistics>& GetAllStatistics()
{
    static std::map<const VOxSceneView*, VOxRenderStatistics> all;
    return all;
}
} // namespace

VOxRenderStatistics& VOxRenderStatistics::Of(const VOxSceneView& view)
{
    // Makes the entry at first use; references to entries of a std::map stay valid while others
    // come and go.
    return GetAllStatistics()[&view];
}

void VOxRenderStatistics::Forget(const VOxSceneView& view)
{
    GetAllStatistics().erase(&view);
}

void VOxRenderStatistics::ChooseBoxes(bool isUrgent)
{
    // With a last complete time of 0.25 s and a minimum of 5 pictures per second, 1.25 > 1 chooses
    // boxes.
    m_showsBoxes = isUrgent && m_completeTime * VOxDebugPreferences::GetMinShowPartsFrameRate() > 1;
}

void VOxRenderStatistics::ResetFrameRate()
{
    m_time = 0;
    m_frames = 0;
    m_frameRate = -1;
}

void VOxRenderStatistics::EndFrame(bool isComplete)
{
    using Preferences = VOxDebugPreferences;
    const double time = std::chrono::duration<double>(std::chrono::steady_clock::now() - m_start).count();
    // A picture of boxes must not count: its short time would bring the slow bodies back in the
    // next one.
    m_completeTime = isComplete && !m_showsBoxes ? time : m_completeTime;
    if (Preferences::PostStat() == Preferences::NoStat)
        return;
    m_time += time;
    ++m_frames;
    const bool isEnough = Preferences::PostStat() == Preferences::StatByTime
                              ? m_time >= Preferences::FPSStatTimeInterval()
                              : m_frames >= int(Preferences::FPSStatFrameInterval());
    if (!isEnough)
        return;
    m_frameRate = float(m_frames / std::max(m_time, 1e-6));
    m_time = 0;
    m_frames = 0;
}

std::wstring VOxRenderStatistics::GetText() const
{
    if (VOxDebugPreferences::PostStat() == VOxDebugPreferences::NoStat || (m_frameRate < 0 && !m_frames))
        return {};
    const double rate = m_frameRate < 0 ? m_frames / std::max(m_time, 1e-6) : m_frameRate;
    return std::to_wstring(int(rate + 0.5)) + L" frames/sec";
}
