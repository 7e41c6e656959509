// A list of things to draw, under one transform.
#pragma once

#include "Jo/DrawTarget.h"
#include "Windows/SmartPtr.h"

// Counted, so that a list and others can hold the same item.
class JOxDisplayListItem : public CountedObj
{
public:
    // May change the target's state freely when called by the list, which restores it afterwards.
    virtual void Draw(JOxDrawTarget& target) const = 0;
};

class JOxDisplayListLine : public JOxDisplayListItem
{
public:
    JOxDisplayListLine(const PkGePoint3d& start, const PkGePoint3d& end, JOxLineStyle::ELinePattern pattern,
                       const JOxColor& color, float width = 1)
        : m_points{start, end}, m_style{pattern, width}, m_color(color)
    {
    }
    void Draw(JOxDrawTarget& target) const override;

private:
    PkGePoint3d m_points[2];
    JOxLineStyle m_style;
    JOxColor m_color;
};

class JOxDisplayListTriangles : public JOxDisplayListItem
{
public:
    // Three corners for each triangle; the pattern is not used.
    JOxDisplayListTriangles(std::vector<PkGePoint3d> corners, JOxLineStyle::ELinePattern, const JOxColor& color);
    void Draw(JOxDrawTarget& target) const override; // in the plain colour

private:
    std::vector<PkGePoint3d> m_points;
    // Needed because DrawTriangles takes numbers of points; here each point is used once.
    std::vector<uint32_t> m_corners;
    JOxColor m_color;
};

class JOxDisplayListMarker : public JOxDisplayListItem
{
public:
    JOxDisplayListMarker(const PkGePoint3d& point, double pixels, const JOxColor& color)
        : m_point(point), m_pixels(pixels), m_color(color)
    {
    }
    void Draw(JOxDrawTarget& target) const override;

private:
    PkGePoint3d m_point;
    // The diameter on the screen, so zooming doesn't change it.
    double m_pixels;
    JOxColor m_color;
};

class JOxDisplayList
{
public:
    // The position holds until RemoveAll, since items are only added at the end.
    int Add(SmartPtr<JOxDisplayListItem> item); // its position; −1 without an item
    // The transform stays for the items that come next.
    void RemoveAll() { m_items.clear(); }
    size_t GetCount() const { return m_items.size(); }
    // Takes effect at the next Draw and replaces the former transform.
    void SetTransform(const PkGeMatrix3d& transform) { m_transform = transform; }

    void Draw(JOxDrawTarget& target) const;

    // --- For other modules
    const PkGeMatrix3d& GetTransform() const { return m_transform; }

private:
    std::vector<SmartPtr<JOxDisplayListItem>> m_items;
    PkGeMatrix3d m_transform;
};
