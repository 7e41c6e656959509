// What the mouse does with the camera while it is dragged over a view.
#pragma once

#include "MFC/Rect.h"
#include "pkge232/Geometry3d.h"

class VOxGraphicsContext;

class VOxCameraMotion
{
public:
    explicit VOxCameraMotion(VOxGraphicsContext& context) : m_context(context) {}

    // Orbits turn about the center; zooms leave it where it is seen.
    void Begin(CPoint point, const PkGePoint3d& center)
    {
        m_last = point;
        m_center = center;
    }
    const PkGePoint3d& GetCenter() const { return m_center; }
    void Orbit(CPoint point);
    void Pan(CPoint point);
    void Look(CPoint point); // turns about the eye
    void Roll(CPoint point); // about the middle of the view
    void Zoom(CPoint point);

    void Turn(double horizontal, double vertical); // an orbit by so many pixels
    void RollOn();                                 // by the last step
    void Constrain(bool onlyVertical, bool onlyHorizontal);
    void SetUprightAxis(const PkGeVector3d& up) { m_upright = up; } // what is up stays up; null: it turns freely

private:
    void TurnAbout(const PkGePoint3d& center, double horizontal, double vertical);
    void RollBy(double angle);
    PkGeVector3d StepTo(CPoint point); // in pixels

    VOxGraphicsContext& m_context;
    CPoint m_last;
    PkGePoint3d m_center;
    PkGeVector3d m_upright;
    double m_lastRoll = 0;
    bool m_onlyVertical = false, m_onlyHorizontal = false;
};
