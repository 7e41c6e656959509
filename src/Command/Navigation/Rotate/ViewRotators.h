// Drags that turn the camera of a view. The last step of each can be repeated without the mouse. When the user wants a
// constrained orbit, the navigation tool of the view does the work.
#pragma once

#include "Command/View/ViewDragger.h"

class VOxZorloNavTool;

class QVxViewRotator : public QVxViewDragger
{
public:
    ~QVxViewRotator() override { EndOperation(); }

    void BeginRotation(CPoint point, VOxSceneView* view);
    void Drag(CPoint point) final;
    void BeginRepeating();
    void Repeat() final;
    void End() override;
    void Cancel() override;
    bool CanRepeat() const { return m_lastStep != CSize() || HasStep(); }

protected:
    // What the navigation tool does for the same drag.
    struct Operation
    {
        int type;
        bool onlyVertical = false, onlyHorizontal = false; // of the mouse; both: it goes around the middle
    };

    explicit QVxViewRotator(const Operation& operation) : m_operation(operation) {}

    virtual bool Turn(JOxWorldCamera& camera, CPoint point) = 0; // false: the point says nothing
    virtual void TurnAgain(JOxWorldCamera& camera) = 0;
    virtual bool HasStep() const = 0; // there is something to repeat

private:
    VOxZorloNavTool* GetTool() const; // null: the camera is turned here
    void BeginOperation(VOxZorloNavTool& tool);
    void EndOperation();

    const Operation m_operation;
    bool m_usesTool = false;
    CSize m_lastStep; // of the tool, in pixels
};

// Wherever the mouse goes: a pixel is a degree, less for small moves.
class QVxViewFreeRotator : public QVxViewRotator
{
public:
    QVxViewFreeRotator();

protected:
    bool HasStep() const override { return m_horizontal != 0 || m_vertical != 0; }
    bool Turn(JOxWorldCamera& camera, CPoint point) override;
    void TurnAgain(JOxWorldCamera& camera) override { camera.Orbit(m_horizontal, m_vertical); }

private:
    double m_horizontal = 0, m_vertical = 0; // the last step
};

// About one axis, by one angle. Near quarter turns from where the drag began it stops at them.
class QVxViewAxisRotator : public QVxViewRotator
{
protected:
    using QVxViewRotator::QVxViewRotator;

    bool HasStep() const override { return m_step != 0; }
    bool Turn(JOxWorldCamera& camera, CPoint point) override;
    void TurnAgain(JOxWorldCamera& camera) override { TurnBy(camera, m_step); }

    virtual void TurnBy(JOxWorldCamera& camera, double angle) const = 0;
    virtual int PixelOf(CPoint point) const = 0; // along the direction that counts

    double m_step = 0; // the last one
};

// About the horizontal axis of the screen.
class QVxViewXRotator : public QVxViewAxisRotator
{
public:
    QVxViewXRotator();

protected:
    void TurnBy(JOxWorldCamera& camera, double angle) const override { camera.Orbit(0, angle); }
    int PixelOf(CPoint point) const override { return point.y; }
};

// About the vertical one.
class QVxViewYRotator : public QVxViewAxisRotator
{
public:
    QVxViewYRotator();

protected:
    void TurnBy(JOxWorldCamera& camera, double angle) const override { camera.Orbit(angle, 0); }
    int PixelOf(CPoint point) const override { return point.x; }
};

// About the view direction: the picture follows the mouse around the middle of the view.
class QVxViewZRotator : public QVxViewRotator
{
public:
    QVxViewZRotator();

protected:
    bool HasStep() const override { return m_step != 0; }
    bool Turn(JOxWorldCamera& camera, CPoint point) override;
    void TurnAgain(JOxWorldCamera& camera) override { camera.Roll(m_step); }

private:
    double m_step = 0; // the last one; 0 at a quarter turn
};
