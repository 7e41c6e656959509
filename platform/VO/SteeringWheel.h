// The steering wheel: a disc that follows the cursor. Dragging one of its wedges moves the camera.
#pragma once

#include "Jo/DrawTarget.h"
#include "MFC/Rect.h"
#include "VO/ZorloNavTool.h"

class VOxSteeringWheel
{
public:
    struct Wedge
    {
        const wchar_t* label;
        int operation; // of the navigation tool
    };

    explicit VOxSteeringWheel(VOxZorloNavTool::EWheelType type) : m_type(type) {}

    void Follow(CPoint cursor); // only as far as the cursor would leave it
    void Draw(JOxDrawTarget& target, int highlighted) const;
    int Find(CPoint pixel) const; // the number of a wedge, or −1
    const Wedge& GetWedge(int index) const { return GetWedges()[index]; }

    VOxZorloNavTool::EWheelType GetType() const { return m_type; }
    void SetType(VOxZorloNavTool::EWheelType type) { m_type = type; }

private:
    bool IsMini() const { return m_type <= VOxZorloNavTool::MiniFullNavigationWheel; }
    double GetRadius() const { return IsMini() ? 24 : 74; }
    double GetHole() const { return IsMini() ? 5 : 18; }
    std::span<const Wedge> GetWedges() const;

    VOxZorloNavTool::EWheelType m_type;
    CPoint m_center{100, 100};
};
