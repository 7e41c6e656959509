// The commands that change the selected work feature: make it anew from other picks, edit a plane's distance or angle
// where it is, turn planes to the other side. The context menu of the feature offers them.
#pragma once

#include "Command/WorkFeature/CGCommand.h"
#include "Util/PartBefore.h"

class QVxObjectSelection;
class QVxSelectionGlyphContext;
class ZOxCtxMenuExtender;

// The base of those that work on one feature.
class QVxCGRedefineCommand : public QVxCGCommand
{
    DECLARE_DYNAMIC(QVxCGRedefineCommand)
    DECLARE_MESSAGE_MAP()

public:
    using QVxCGCommand::QVxCGCommand;

    void OnActivate() override;
    void OnTerminate(int64_t reason) override;

    void OnUpdateEdit(CCmdUI* ui);

protected:
    // The one that is selected, if the command can change it.
    virtual TQuRef<KYxGeometry3> FindFeature(const SmartPtr<ZOxSelectionSet>& selections) const = 0;
    TQuRef<KYxGeometry3> IfRedefinable(const TQuRef<KYxGeometry3>& feature) const; // empty otherwise
    SmartPtr<QVxObjectSelection> FindSelection(const TQuRef<KYxGeometry3>& feature) const;

    void Refuse(); // from OnActivate: the command ends before its tool starts
    int AddMenuEntry(ZOxCtxMenuExtender& extender, UINT command) const;

    std::optional<QVxPartBefore> m_partBefore; // while it runs
};

class QVxCGAxisEditCommand : public QVxCGRedefineCommand
{
    DECLARE_DYNAMIC(QVxCGAxisEditCommand)
    DECLARE_MESSAGE_MAP()

public:
    QVxCGAxisEditCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component);

    int OnExtendAxisEditMenu(ZOxCtxMenuExtender* extender) { return AddMenuEntry(*extender, ID_CG_EDIT_AXIS); }

protected:
    TQuRef<KYxGeometry3> FindFeature(const SmartPtr<ZOxSelectionSet>& selections) const override;
};

class QVxCGPointEditCommand : public QVxCGRedefineCommand
{
    DECLARE_DYNAMIC(QVxCGPointEditCommand)
    DECLARE_MESSAGE_MAP()

public:
    QVxCGPointEditCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component);

    int OnExtendPointEditMenu(ZOxCtxMenuExtender* extender) { return AddMenuEntry(*extender, ID_CG_EDIT_POINT); }

protected:
    TQuRef<KYxGeometry3> FindFeature(const SmartPtr<ZOxSelectionSet>& selections) const override;
};

class QVxCGPlaneEditCommand : public QVxCGRedefineCommand
{
    DECLARE_DYNAMIC(QVxCGPlaneEditCommand)
    DECLARE_MESSAGE_MAP()

public:
    QVxCGPlaneEditCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component);

    int OnExtendPlaneEditMenu(ZOxCtxMenuExtender* extender) { return AddMenuEntry(*extender, ID_CG_EDIT_PLANE); }

protected:
    TQuRef<KYxGeometry3> FindFeature(const SmartPtr<ZOxSelectionSet>& selections) const override;
};

// Makes any plane one at a distance.
class QVxCGPlanarFacePlaneEditCommand : public QVxCGPlaneEditCommand
{
    DECLARE_DYNAMIC(QVxCGPlanarFacePlaneEditCommand)
    DECLARE_MESSAGE_MAP()

public:
    QVxCGPlanarFacePlaneEditCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component);

    int AddNothing(ZOxCtxMenuExtender*) { return 0; } // the general command has its entry there
};

// Makes any plane one at an angle.
class QVxCGLinePlanePlaneEditCommand : public QVxCGPlaneEditCommand
{
    DECLARE_DYNAMIC(QVxCGLinePlanePlaneEditCommand)
    DECLARE_MESSAGE_MAP()

public:
    QVxCGLinePlanePlaneEditCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component);

    int AddNothing(ZOxCtxMenuExtender*) { return 0; }
};

// Lets the user change the distance or angle of a plane. The document is locked for other commands meanwhile.
class QVxCGPlaneDMUIEditCommand : public QVxCGPlaneEditCommand
{
    DECLARE_DYNAMIC(QVxCGPlaneDMUIEditCommand)
    DECLARE_MESSAGE_MAP()

public:
    using QVxCGPlaneEditCommand::QVxCGPlaneEditCommand;

    void OnActivate() override;
    void OnTerminate(int64_t reason) override;

    void OnUpdatePlaneDMUIEdit(CCmdUI* ui);
    int OnExtendPlaneDMUIEditGlyph(QVxSelectionGlyphContext* context);
    int OnExtendPlaneDMUIEditMenu(ZOxCtxMenuExtender* extender)
    {
        return AddMenuEntry(*extender, ID_CG_EDIT_PLANE_VALUE);
    }

protected:
    TQuRef<KYxGeometry3> FindFeature(const SmartPtr<ZOxSelectionSet>& selections) const override;
};

class CGFlipCommand : public ZOxDocCmd
{
    DECLARE_DYNAMIC(CGFlipCommand)
    DECLARE_MESSAGE_MAP()

public:
    explicit CGFlipCommand(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;

    void OnUpdateFlip(CCmdUI* ui);
    int OnExtendFlipMenu(ZOxCtxMenuExtender* extender);

private:
    static bool CanFlipWorkPlanes(const ZOxSelectionSet& selections); // all of them
};
