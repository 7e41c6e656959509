// What a measurement tells of one pick, or of what lies between them: a value for each result that there is.
#pragma once

#include "Windows/SmartPtr.h"

#include <map>
#include <string>
#include <vector>

class QVxMeasureValues : public CountedObj
{
public:
    // The numbers are those by which dialogs know the results. A place or difference takes three, for X, Y and Z.
    enum EResult : int
    {
        Nothing = -1,
        Intersection = 0, // the picks meet
        NoProperties = 2, // there is nothing to tell of the pick
        CenterDistance = 3,
        CenterDelta = 4,
        MinDistance = 7,
        MinDelta = 8,
        MaxDistance = 11,
        MaxDelta = 12,
        Radius = 15,
        MajorRadius = 16,
        MinorRadius = 17,
        Diameter = 18,
        MajorDiameter = 19,
        MinorDiameter = 20,
        Length = 21,
        Angle = 22,
        Perimeter = 23,
        LoopLength = 24,
        Area = 25,
        Mass = 26,
        Volume = 27,
        CenterPosition = 28,       // of what is round
        VolumeCenterPosition = 31, // of what has a mass
        Position = 34,             // of a point
        ThreadDesignation = 37,
        ThreadClass = 38,
        ThreadDepth = 39,
        ThreadDirection = 40,
        PointPosition = 41, // on the pick, where the distance was measured
        TotalDistance = 44,
        TotalArea = 45,
        TotalVolume = 46,
        TotalAngle = 47,
        TotalMass = 48,
    };

    explicit QVxMeasureValues(std::wstring title = {}) : m_title(std::move(title)) {}

    const std::wstring& GetTitle() const { return m_title; } // what was picked

    const std::map<int, double>& GetAll() const { return m_values; } // by result
    bool Has(int result) const { return m_values.contains(result); }
    double Get(int result) const { return Has(result) ? m_values.at(result) : 0; }
    void Set(int result, double value) { m_values[result] = value; }
    void Remove(int result) { m_values.erase(result); }

    // The result that is told first; −1 when none stands out.
    int GetMainType() const { return m_mainType; }
    void SetMainType(int result) { m_mainType = result; }
    double GetMainValue() const { return Get(m_mainType); }
    void SetMainValue(double value) { Set(m_mainType, value); }

private:
    std::wstring m_title;
    std::map<int, double> m_values;
    int m_mainType = Nothing;
};
