// Draws a shape by numbers and changes it, in a part of its own. Each step is written down as the host plays it.
#pragma once

#include "Change.h"
#include "SketchPen.h"

#include <filesystem>
#include <fstream>

class Draftsman
{
public:
    explicit Draftsman(const std::filesystem::path& steps);

    void Draw(const Shape& shape);
    void MakeEqual(const ShapeSize& sides);
    TQuRef<KYxReal> Measure(const ShapeSize& size, double value); // answers the new dimension's parameter
    void Set(const TQuRef<KYxReal>& parameter, double value);

    Shape Read() const; // as the model has it now

private:
    using Geometries = std::vector<TQuRef<KYxGeometry2>>;

    void Change(const std::function<JAxResult()>& change);

    std::ofstream m_steps;
    TQuDatabase m_database;
    TQuRef<KYxPart> m_part = KYxPart::Create(m_database);
    SketchPen m_pen{m_part};
    std::vector<TQuRef<KYxCurve2>> m_sides;
};
