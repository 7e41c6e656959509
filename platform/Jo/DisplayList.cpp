/*
 * Draws the items in the order they were added, each by setting its own colour or material on the
 * target before its points. The list saves the target's state around itself and around each item.
 */
#include "Jo/DisplayList.h"

#include <numeric>

void JOxDisplayListLine::Draw(JOxDrawTarget& target) const
{
    target.SetColor(m_color);
    target.SetLineStyle(m_style);
    target.DrawPolyline(m_points);
}

JOxDisplayListTriangles::JOxDisplayListTriangles(std::vector<PkGePoint3d> corners, JOxLineStyle::ELinePattern,
                                                 const JOxColor& color)
    : m_points(std::move(corners)), m_corners(m_points.size()), m_color(color)
{
    // Numbers the points 0, 1, 2 and so on, so three successive ones make a triangle.
    std::iota(m_corners.begin(), m_corners.end(), 0u);
}

void JOxDisplayListTriangles::Draw(JOxDrawTarget& target) const
{
    target.SetMaterial(JOxMaterial(m_color));
    target.SetLit(false);
    target.DrawTriangles({m_points, {}, m_corners});
}

void JOxDisplayListMarker::Draw(JOxDrawTarget& target) const
{
    target.SetColor(m_color);
    target.DrawMarker(m_point, m_pixels);
}

int JOxDisplayList::Add(SmartPtr<JOxDisplayListItem> item)
{
    if (!item)
        return -1;
    m_items.push_back(std::move(item));
    return static_cast<int>(m_items.size()) - 1;
}

void JOxDisplayList::Draw(JOxDrawTarget& target) const
{
    target.Push(0, 0);
    // The list's transform acts first, then the matrix the caller had set.
    target.SetModelingMatrix(target.GetModelingMatrix() * m_transform);
    for (const SmartPtr<JOxDisplayListItem>& item : m_items) {
        // Keeps what one item sets from reaching the next.
        target.Push(0, 0);
        item->Draw(target);
        target.Pop(0);
    }
    target.Pop(0);
}
