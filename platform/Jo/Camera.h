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

    bool operator==(const JOxCamera&) const = default;
};

// Has an eye that moves and turns. Angles are radians.
class JOxEyepointCamera : public JOxCamera
{
public:
    const PkGePoint3d& GetPosition() const { return m_position; }
    const PkGePoint3d& GetTarget() const { return m_target; }
    const PkGeVector3d& GetUpVector() const { return m_up; }
    void SetUpVector(const PkGeVector3d& up) { m_up = up.normal(); }
    PkGeVector3d GetViewDirection() const { return (m_target - m_position).normal(); } // from the eye to the target
    double GetDistance() const { return m_position.distanceTo(m_target); }

    void Dolly(const PkGeVector3d& way);            // moves eye and target
    void Pan(double horizontal, double vertical);   // turns about the eye
    void Orbit(double horizontal, double vertical); // turns about the target
    void Roll(double angle);                        // about the view direction

    bool operator==(const JOxEyepointCamera&) const = default;

protected:
    PkGeVector3d GetRight() const;

    PkGePoint3d m_position{0, 0, 100};
    PkGePoint3d m_target;
    PkGeVector3d m_up{0, 1, 0};

private:
    void Turn(const PkGePoint3d& center, double horizontal, double vertical);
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

    // The other end keeps its place. The field stays as it is, unless a perspective shall keep its angle.
    void SetPosition(const PkGePoint3d& position, bool keepsAngle = false);
    void SetTarget(const PkGePoint3d& target, bool keepsAngle = false);
    void SetPositionTargetUpVector(const PkGePoint3d& position, const PkGePoint3d& target, const PkGeVector3d& up);
    void LookAlong(const PkGeVector3d& direction, const PkGeVector3d& up); // at the same target

    EProjection GetProjectionType() const { return m_projection; }
    void SetProjectionType(EProjection projection) { m_projection = projection; } // at the target the sizes stay

    void GetNominalFieldOfView(double& width, double& height) const;
    void GetFieldOfView(double& width, double& height) const; // with what the shape of the picture adds
    // Between 1e-6 and 1e8 cm.
    void SetFieldOfView(double width, double height);            // from the same eye
    void SetPerspectiveFieldOfView(double width, double height); // at the same angle: the eye comes nearer or goes back
    // Half the field for the way to it: how much a perspective distorts.
    double GetPerspectiveRatio() const;
    double GetAspectRatio() const { return m_aspectRatio; }
    void SetAspectRatio(double widthByHeight) { m_aspectRatio = widthByHeight; }
    void SetAspectRatio(double width, double height) { m_aspectRatio = width / height; }

    // Between which distances from the eye it sees, as coordinates along its own axis: what is in front is negative.
    void GetDepthLimits(double& nearest, double& farthest) const;

    BBox FromWorld(const BBox& box) const; // in its own coordinates: right, up, and towards the viewer from the eye
    void FrameExtent(double width, double height);          // shows so much; a perspective keeps its angle
    void FrameExtent(const BBox& box, double margin = 1.1); // shows the whole box, from the same side

    bool operator==(const JOxWorldCamera&) const = default;
    bool ShowsSameAs(const JOxWorldCamera& other) const; // as far as anybody sees, whatever the shape of the picture

private:
    void KeepAngle(double oldDistance);

    EProjection m_projection = Parallel;
    double m_fieldWidth = 10, m_fieldHeight = 10;
    double m_aspectRatio = 1;
};

// Says directly how the world comes into the picture.
class JOxDirectCamera : public JOxCamera
{
public:
    explicit JOxDirectCamera(const JOxViewTransform& view) : m_view(view) {}
    static JOxDirectCamera ForPixels(); // x and y are the pixel, z comes towards the viewer

    std::unique_ptr<JOxCamera> clone() const override { return std::make_unique<JOxDirectCamera>(*this); }
    JOxViewTransform GetTransform(double, double) const override { return m_view; }

    PkGeMatrix3d GetViewingMatrix() const; // to the camera's coordinates, in which the eye looks from 0 along −z

    // --- For other modules
    EProjection GetProjectionType() const { return m_view.IsPerspective() ? Perspective : Parallel; }

private:
    JOxViewTransform m_view;
};
