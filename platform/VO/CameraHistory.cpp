/*
 * Keeps two stacks of cameras, one for each direction, and a camera that is still pending.
 * Remember and BeginChange note the camera before a move; Settle later compares it with the
 * current one and files it as a previous camera if the view differs. Both steps settle first, so a
 * move that is still pending isn't lost.
 */
#include "VO/CameraHistory.h"

#include <algorithm>

namespace {
constexpr size_t kMostCameras = 200;

bool IsSame(const JOxWorldCamera& a, const JOxWorldCamera& b)
{
    return a.ShowsSameAs(b);
}

bool HasOther(const std::vector<JOxWorldCamera>& cameras, const JOxWorldCamera& current)
{
    return std::any_of(cameras.begin(), cameras.end(), [&](const auto& camera) { return !IsSame(camera, current); });
}
} // namespace

void VOxCameraHistory::Settle(const JOxWorldCamera& current)
{
    // Taken out in any case, so that one move can't be filed twice.
    const std::optional<JOxWorldCamera> remembered = std::exchange(m_remembered, {});
    if (!remembered || IsSame(*remembered, current))
        return;
    // A new move starts another branch, so the cameras stepped back from no longer follow.
    m_next.clear();
    if (m_previous.empty() || !IsSame(m_previous.back(), *remembered))
        m_previous.push_back(*remembered);
    // The oldest camera is at the front and goes first.
    if (m_previous.size() > kMostCameras)
        m_previous.erase(m_previous.begin());
}

void VOxCameraHistory::Remember(const JOxWorldCamera& current)
{
    if (m_openChanges)
        return;
    Settle(current);
    m_remembered = current;
}

void VOxCameraHistory::BeginChange(const JOxWorldCamera& current)
{
    // Counts the nesting; just the outermost call notes the start.
    if (m_openChanges++)
        return;
    Settle(current);
    m_changeStart = current;
}

void VOxCameraHistory::EndChange(const JOxWorldCamera& current)
{
    // Ignores an end without a beginning, and waits for the outermost end.
    if (!m_openChanges || --m_openChanges)
        return;
    // The start becomes the pending camera, so the whole change is filed as one move.
    m_remembered = std::exchange(m_changeStart, {});
    Settle(current);
}

bool VOxCameraHistory::HasPrevious(const JOxWorldCamera& current) const
{
    // A pending camera that differs counts too, because StepBack would file it before it steps.
    return (m_remembered && !IsSame(*m_remembered, current)) || HasOther(m_previous, current);
}

bool VOxCameraHistory::HasNext(const JOxWorldCamera& current) const
{
    // Settling such a move would clear the next cameras, so they no longer count.
    const bool isSuperseded = m_remembered && !IsSame(*m_remembered, current);
    return !isSuperseded && HasOther(m_next, current);
}

bool VOxCameraHistory::Step(Cameras& from, Cameras& to, JOxWorldCamera& current)
{
    // Drops cameras that show the current view, since stepping to one would seem to do nothing.
    while (!from.empty() && IsSame(from.back(), current))
        from.pop_back();
    if (from.empty())
        return false;
    // With A, B as previous cameras and C as the current one, a step back leaves A, shows B and
    // puts C among the next ones.
    to.push_back(current);
    const double aspectRatio = current.GetAspectRatio(); // the window may have another shape by now
    current = from.back();
    current.SetAspectRatio(aspectRatio);
    from.pop_back();
    return true;
}

bool VOxCameraHistory::StepBack(JOxWorldCamera& current)
{
    Settle(current);
    return Step(m_previous, m_next, current);
}

bool VOxCameraHistory::StepForward(JOxWorldCamera& current)
{
    Settle(current);
    return Step(m_next, m_previous, current);
}
