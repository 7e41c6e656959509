// Writes down what is drawn, and how, for whoever wants to check it.
#pragma once

#include "Jo/DrawTarget.h"

// Stores each drawing call as an entry with its kind, the state at that moment and its points,
// instead of painting anything. The drawing methods pass through Add, which copies the points and
// moves them by the current modeling matrix, so later changes to matrix or state don't affect
// earlier entries. Size and view are fixed by the constructor.
class JOxRecordingDrawTarget : public JOxStateDrawTarget
{
public:
    enum class Kind
    {
        Triangles,
        Polyline,
        Marker,
        Text
    };
    struct Entry
    {
        Kind kind;
        JOxDrawState state;
        std::vector<PkGePoint3d> points; // in the world
        std::wstring text;
    };

    JOxRecordingDrawTarget(double width, double height, const JOxCamera& camera)
        : m_width(width), m_height(height), m_view(camera.GetTransform(width, height))
    {
    }

    const std::vector<Entry>& GetEntries() const { return m_entries; }
    void Clear() { m_entries.clear(); }

    // Keeps just the points; which of them form triangles isn't recorded.
    void DrawTriangles(const JOxTriangles& triangles) override { Add(Kind::Triangles, triangles.points); }
    void DrawPolyline(std::span<const PkGePoint3d> points) override { Add(Kind::Polyline, points); }
    void DrawMarker(const PkGePoint3d& point, double) override { Add(Kind::Marker, {&point, 1}); }
    void DrawText(const PkGePoint3d& anchor, double, double, std::wstring_view text, const JOxTextStyle&) override
    {
        Add(Kind::Text, {&anchor, 1});
        // Add has just appended the entry for this text, so it is the last one.
        m_entries.back().text = text;
    }
    double GetWidth() const override { return m_width; }
    double GetHeight() const override { return m_height; }

protected:
    const JOxViewTransform& GetSceneView() const override { return m_view; }

private:
    void Add(Kind kind, std::span<const PkGePoint3d> points)
    {
        // The points have to be copied, since the span may refer to a single point of the caller.
        Entry entry{kind, GetState(), {points.begin(), points.end()}, {}};
        for (PkGePoint3d& point : entry.points)
            point.transformBy(GetModelingMatrix());
        m_entries.push_back(std::move(entry));
    }

    double m_width, m_height;
    JOxViewTransform m_view;
    std::vector<Entry> m_entries;
};
