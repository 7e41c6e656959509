// The cameras that a view had before, and those that the user stepped back from. Holds only views that differ: a change
// that moved nothing leaves no trace.
#pragma once

#include "Jo/Camera.h"

#include <optional>
#include <vector>

class VOxCameraHistory
{
public:
    void Remember(const JOxWorldCamera& current); // what comes next changes it

    // Everything between the two is one change. A change within another belongs to that one.
    void BeginChange(const JOxWorldCamera& current);
    void EndChange(const JOxWorldCamera& current);

    bool HasPrevious(const JOxWorldCamera& current) const;
    bool HasNext(const JOxWorldCamera& current) const;
    // Without one the camera stays as it is.
    bool StepBack(JOxWorldCamera& current);
    bool StepForward(JOxWorldCamera& current);

private:
    using Cameras = std::vector<JOxWorldCamera>; // the nearest one last

    void Settle(const JOxWorldCamera& current);
    static bool Step(Cameras& from, Cameras& to, JOxWorldCamera& current);

    Cameras m_previous, m_next;
    std::optional<JOxWorldCamera> m_remembered; // until it is known whether the camera moved
    std::optional<JOxWorldCamera> m_changeStart;
    int m_openChanges = 0;
};
