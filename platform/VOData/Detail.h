// How much of a scene is drawn while the user moves the camera. Pictures must come in time then: of a large scene only
// the faces are drawn, and small things are thinned out as far as it takes.
#pragma once

#include <array>
#include <chrono>
#include <cstddef>
#include <cstdint>

class VOxDetail
{
public:
    // Around the drawing of the scene. Only between the two things may be left out. The pixel's length is that at the
    // camera's target.
    void BeginScene(bool isUrgent, double pixelLength);
    void EndScene() { m_isDrawing = false; }
    void OnPictureDone(); // with all that the scene needed

    bool IsDrawing() const { return m_isDrawing; }
    bool IsThinned() const { return m_isDrawing && m_isThinned; }
    bool WasThinned() const { return m_isThinned; }

    // Whether to draw something that is so many pixels large. The number tells it from others of its size: the same
    // ones remain from picture to picture.
    bool Draws(double pixels, uint64_t number);
    void AddFaces(size_t count) { m_faceCount += m_isDrawing && !m_isThinned ? count : 0; }

private:
    static constexpr size_t kClasses = 64; // of sizes, four for each doubling
    static size_t GetClass(double pixels);
    static double GetSize(size_t sizeClass);
    double FindLimit(double zoom) const;

    // Of the last complete picture
    std::array<uint32_t, kClasses> m_counts{};
    size_t m_faceCount = 0;
    double m_completeTime = 0; // milliseconds
    double m_pixelLength = 1;

    double m_most = 1500; // things that can be drawn in time, as experience tells
    double m_limit = 0;   // pixels: what is smaller is thinned out
    std::chrono::steady_clock::time_point m_start;
    bool m_isDrawing = false, m_isThinned = false, m_isMeasuring = false;
};
