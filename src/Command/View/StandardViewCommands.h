// The commands that look at the whole model from one of its sides. Where its front is, the document says.
#pragma once

#include "KU/SelectionSet.h"
#include "ZOUI/Command/ViewCmd.h"
#include "pkge232/BBox.h"

class JOxWorldCamera;
class VOxGraphicsContext;
class VOxSceneView;
class ZOxCtxMenuExtender;

class QVxZoomViewCmd : public ZOxViewCmd
{
public:
    explicit QVxZoomViewCmd(ZOxView* view) : ZOxViewCmd(view, false) {}

    int OnExecute() override;

protected:
    virtual BBox ComputeBBox(VOxGraphicsContext* context); // of what the view shows
    virtual void OrientCamera(JOxWorldCamera& camera, const PkGePoint3d& target) = 0;

    VOxSceneView* GetSceneView() const; // null for a view that shows no scene
};

// One of the six sides.
class QVxSideViewCmd : public QVxZoomViewCmd
{
public:
    using QVxZoomViewCmd::QVxZoomViewCmd;

protected:
    struct Directions
    {
        PkGeVector3d along; // the way to look
        PkGeVector3d up;
    };
    virtual Directions Turn(const Directions& front) const = 0;

    void OrientCamera(JOxWorldCamera& camera, const PkGePoint3d& target) override;
};

class QVxTopViewCmd : public QVxSideViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxSideViewCmd::QVxSideViewCmd;

protected:
    Directions Turn(const Directions& front) const override { return {-front.up, front.along}; }
};

class QVxBottomViewCmd : public QVxSideViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxSideViewCmd::QVxSideViewCmd;

protected:
    Directions Turn(const Directions& front) const override { return {front.up, front.along}; }
};

class QVxFrontViewCmd : public QVxSideViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxSideViewCmd::QVxSideViewCmd;

protected:
    Directions Turn(const Directions& front) const override { return front; }
};

class QVxBackViewCmd : public QVxSideViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxSideViewCmd::QVxSideViewCmd;

protected:
    Directions Turn(const Directions& front) const override { return {-front.along, front.up}; }
};

class QVxLeftViewCmd : public QVxSideViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxSideViewCmd::QVxSideViewCmd;

protected:
    Directions Turn(const Directions& front) const override { return {front.along.crossProduct(front.up), front.up}; }
};

class QVxRightViewCmd : public QVxSideViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxSideViewCmd::QVxSideViewCmd;

protected:
    Directions Turn(const Directions& front) const override { return {front.up.crossProduct(front.along), front.up}; }
};

// Nothing but whole components is selected. Their context menu is long enough without the views.
bool AreComponents(const SmartPtr<ZOxSelectionSet>& selections);

// The home view, or the isometric one where the user has chosen none.
class QVxIsoViewCmd : public QVxZoomViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxZoomViewCmd::QVxZoomViewCmd;

    int OnExecute() override;
    void OnCommandNoAnim();
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

protected:
    void OrientCamera(JOxWorldCamera& camera, const PkGePoint3d& target) override;
};

class QVxTrimetricViewCmd : public QVxZoomViewCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxZoomViewCmd::QVxZoomViewCmd;

    int OnExecute() override;

protected:
    void OrientCamera(JOxWorldCamera& camera, const PkGePoint3d& target) override;
};
