// The cube in a corner of the view that shows from which side the user looks. Its sides, edges and corners can be
// pointed at.
#pragma once

#include "Jo/DrawTarget.h"
#include "MFC/Rect.h"

class VOxViewCube
{
public:
    // What can be pointed at, as the direction from the middle of the cube: two of the numbers are 0 for a side, one
    // for an edge.
    struct Zone
    {
        int right = 0, back = 0, up = 0;

        bool operator==(const Zone&) const = default;
    };

    // `front` is how one looks at the front of the model.
    VOxViewCube(const PkGeVector3d& front, const PkGeVector3d& up, const CRect& place);

    void Draw(JOxDrawTarget& target, const JOxWorldCamera& camera, const std::optional<Zone>& highlighted) const;
    std::optional<Zone> Find(CPoint pixel, const JOxWorldCamera& camera) const;
    const CRect& GetPlace() const { return m_place; }
    PkGeVector3d GetDirection(const Zone& zone) const; // in which one looks at it

private:
    PkGeVector3d ToWorld(const PkGeVector3d& own) const { return m_right * own.x + m_back * own.y + m_up * own.z; }

    PkGeVector3d m_right, m_back, m_up;
    CRect m_place;
};
