// How fast a view draws. It measures while VOxDebugPreferences::PostStat says so.
#pragma once

#include <chrono>
#include <string>

class VOxSceneView;

class VOxRenderStatistics
{
public:
    static VOxRenderStatistics& Of(const VOxSceneView& view);
    static void Forget(const VOxSceneView& view); // it is being destroyed

    void ResetFrameRate(); // measures anew
    // Pictures that the view can draw in a second: -1 until enough of them were drawn.
    float GetFrameRate() const { return m_frameRate; }
    std::wstring GetText() const; // empty while nothing is measured

    // Around the drawing of the scene.
    void BeginFrame() { m_start = std::chrono::steady_clock::now(); }
    void EndFrame(bool isComplete);

    // Whether a picture that is urgent would take too long with its bodies, and has their boxes instead.
    void ChooseBoxes(bool isUrgent);
    bool ShowsBoxes() const { return m_showsBoxes; }

private:
    std::chrono::steady_clock::time_point m_start;
    double m_completeTime = 0; // seconds that the last picture took that left nothing out
    bool m_showsBoxes = false;
    double m_time = 0; // since the rate was last computed
    int m_frames = 0;
    float m_frameRate = -1;
};
