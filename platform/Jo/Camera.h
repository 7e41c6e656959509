// Cameras: where the eye is, what it looks at, and how much it sees.
#pragma once

#include "Jo/ViewTransform.h"
#include "pkge232/BBox.h"

#include <memory>

class JOxCamera
{
public:
    enum EProjection
    {
        Parallel = 0,
        Perspective = 1
    };

    virtual ~JOxCamera() = default;
    virtual std::unique_ptr<JOxCamera> clone() const = 0;

    // For a picture of so many pixels.
    virtual JOxViewTransform GetTransform(double width, double height) const = 0;
};

class JOxEyepointCamera : public JOxCamera
{
public:
    const PkGePoint3d& GetPosition() const { return m_position; }
    void SetPosition(const PkGePoint3d& position) { m_position = position; }
    const PkGeVector3d& GetUpVector() const { return m_up; }
    void SetUpVector(const PkGeVector3d& up) { m_up = up.normal(); }

protected:
    PkGePoint3d m_position{0, 0, 100};
    PkGeVector3d m_up{0, 1, 0};
};

// Looks from the eye at a target. The field is what it must show at the target, so wide and so high; a picture of
// another shape shows more in one direction.
class JOxWorldCamera : public JOxEyepointCamera
{
public:
    JOxWorldCamera() = default;
    JOxWorldCamera(double fieldWidth, double fieldHeight) : m_fieldWidth(fieldWidth), m_fieldHeight(fieldHeight) {}

    std::unique_ptr<JOxCamera> clone() const override { return std::make_unique<JOxWorldCamera>(*this); }
    JOxViewTransform GetTransform(double width, double height) const override;

    const PkGePoint3d& GetTarget() const { return m_target; }
    // The eye keeps its place, or moves along.
    void SetTarget(const PkGePoint3d& target, bool moveEye = false);
    PkGeVector3d GetViewDirection() const { return (m_target - m_position).normal(); } // from the eye to the target
    double GetDistance() const { return m_position.distanceTo(m_target); }

    EProjection GetProjectionType() const { return m_projection; }
    void SetProjectionType(EProjection projection) { m_projection = projection; }
    void GetNominalFieldOfView(double& width, double& height) const;
    void GetFieldOfView(double& width, double& height) const; // with what the shape of the picture adds
    void SetFieldOfView(double width, double height);
    void SetPerspectiveFieldOfView(double width, double height);
    double GetAspectRatio() const { return m_aspectRatio; }
    void SetAspectRatio(double widthByHeight) { m_aspectRatio = widthByHeight; }

    void Dolly(const PkGeVector3d& way);            // moves eye and target
    void Pan(double horizontal, double vertical);   // turns about the eye
    void Orbit(double horizontal, double vertical); // turns about the target
    void Roll(double angle);                        // about the view direction
    void LookAlong(const PkGeVector3d& direction, const PkGeVector3d& up);
    void FrameExtent(const BBox& box, double margin = 1.1); // shows the whole box, from the same side

    bool operator==(const JOxWorldCamera& other) const;

private:
    PkGeVector3d GetRight() const;
    void Turn(const PkGePoint3d& center, double horizontal, double vertical);

    PkGePoint3d m_target;
    EProjection m_projection = Parallel;
    double m_fieldWidth = 10, m_fieldHeight = 10;
    double m_aspectRatio = 1;
};

// Draws in pixels, in front of everything.
class JOxDirectCamera : public JOxCamera
{
public:
    std::unique_ptr<JOxCamera> clone() const override { return std::make_unique<JOxDirectCamera>(*this); }
    JOxViewTransform GetTransform(double width, double height) const override;
};
