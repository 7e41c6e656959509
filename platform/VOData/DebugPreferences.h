// What developers can see and set of how views draw. It holds for all views, until the application ends.
#pragma once

#include "Windows/System/Registry.h"

#include <cstdint>

class VOxDebugPreferences
{
public:
    enum EPostStat : int
    {
        NoStat = 0,
        StatByFrames = 2,
        StatByTime = 4,
    };

    static bool ShowFacets() { return s_showFacets; } // the triangles of all surfaces
    static void SetShowFacets(bool show) { s_showFacets = show; }

    // Whether views show how many pictures they draw in a second, and after how many pictures or seconds anew.
    static int PostStat() { return s_postStat; }
    static void SetPostStat(int postStat) { s_postStat = postStat; }
    static uint32_t FPSStatFrameInterval() { return s_frameInterval; }
    static void SetFPSStatFrameInterval(uint32_t frames) { s_frameInterval = frames; }
    static double FPSStatTimeInterval() { return s_timeInterval; }
    static void SetFPSStatTimeInterval(double seconds) { s_timeInterval = seconds; }

    static bool GetDoBoundingBoxShortcut() { return s_boxShortcut; } // what is selected is drawn as its box
    static void SetDoBoundingBoxShortcut(bool on) { s_boxShortcut = on; }

    // --- What pictures leave out that must come in time, since the user moves the camera. Rates are pictures in a
    // second.
    static constexpr double kUsualFullRate = 50;
    static double GetMinFullLODFrameRate() { return s_minFullRate; } // of large scenes that come slower, only a part
    static void SetMinFullLODFrameRate(double rate) { s_minFullRate = rate; }
    static double GetMinShowPartsFrameRate() { return s_minShowPartsRate; } // instead of slower bodies their boxes
    static void SetMinShowPartsFrameRate(double rate) { s_minShowPartsRate = rate; }
    static double GetDynamicLODFactor() { return s_lodFactor; } // how much larger things must be to be drawn for sure
    static void SetDynamicLODFactor(double factor) { s_lodFactor = factor; }
    // Bodies of fewer pixels are drawn as icosahedra, also while nothing moves.
    static double GetMinIcosaWrapTolerance() { return s_icosaTolerance; }
    static void SetMinIcosaWrapTolerance(double pixels) { s_icosaTolerance = pixels; }

private:
    static inline bool s_showFacets = false, s_boxShortcut = false;
    static inline int s_postStat = NoStat;
    static inline uint32_t s_frameInterval = 10;
    static inline double s_timeInterval = 1;
    static inline double s_minFullRate = kUsualFullRate, s_minShowPartsRate = 0, s_lodFactor = 1, s_icosaTolerance = 0;
};

// Keeps these below a key. What was never written there stays as it is.
class VOxPreferences
{
public:
    static void ReadPreferences(HKEY key);
    static void WritePreferences(HKEY key);
};
