// Show the points of a scan. What a pick on them becomes is the business of their extension.
#pragma once

#include "VOData/NodeExtension.h"
#include "VOData/SceneNode.h"
#include "Windows/Types.h"
#include "ky/Part/PointCloudHolder.h"

class JOxDrawTarget;
class VOxPickLine;
class VOxScenePath;

class QVxPointCloudBaseNode : public VOxSceneNode
{
    TQU_META(QVxPointCloudBaseNode)

public:
    // What a filter asks for. The numbers can be combined.
    enum EPointCloudFilterType : uint32_t
    {
        AnyType = 0,
        CloudPoint = 1,
        CloudPlane = 2, // on which the points lie where the cloud was picked
        NodePoint = 4,
    };

    // Shows the points from now on.
    static TQuRef<QVxPointCloudBaseNode> Create(TQuSegment& segment, const TQuRef<KYxPointCloudHolder>& holder);

    const TQuRef<KYxPointCloudHolder>& GetHolder() const { return m_holder; }
    PkGePoint3d GetNodePoint() const; // that stands for the cloud as a whole: its middle

    BBox BoundingBox(VOxSceneContext* context) override;
    void Select(VOxSelectionContextBase* context) override;
    void Render(VOxRenderContext* context) override;
    void DrawSelected(JOxDrawTarget& target, const VOxScenePath& path); // over what Render has drawn

protected:
    explicit QVxPointCloudBaseNode(const TQuRef<KYxPointCloudHolder>& holder) : m_holder(holder) {}

private:
    virtual size_t GetDrawnShare() const { return 1; } // each point, or only one of so many
    void DrawPoints(JOxDrawTarget& target, double size) const;

    // The one next to the line among the foremost that it hits.
    std::optional<PkGePoint3d> FindPoint(const VOxPickLine& line) const;

    TQuRef<KYxPointCloudHolder> m_holder;
};

class QVxPointCloudNode : public QVxPointCloudBaseNode
{
    TQU_META(QVxPointCloudNode)

public:
    explicit QVxPointCloudNode(const TQuRef<KYxPointCloudHolder>& holder) : QVxPointCloudBaseNode(holder) {}
};

// Shows large clouds: it draws only a share of their points.
class QVxPointCloudK2Node : public QVxPointCloudBaseNode
{
    TQU_META(QVxPointCloudK2Node)

public:
    static constexpr size_t kDrawnPoints = 100'000; // at most

    explicit QVxPointCloudK2Node(const TQuRef<KYxPointCloudHolder>& holder) : QVxPointCloudBaseNode(holder) {}

private:
    size_t GetDrawnShare() const override;
};

// The base of extensions of both. Nodes call it while they are picked.
class QVxPointCloudBaseNodeEx : public VOxNodeExtension
{
public:
    virtual bool CanSelectNode(QVxPointCloudBaseNode& node, VOxSelectionContextBase& context) = 0;
    virtual uint32_t GetRequestedFilterTypes(VOxSelectionContextBase& context) = 0;
    virtual void SelectNodePoint(QVxPointCloudBaseNode& node, VOxSelectionContextBase& context) = 0;
    virtual void SelectCloudPlane(QVxPointCloudBaseNode& node, VOxSelectionContextBase& context, const PkGePlane& plane,
                                  const PkGePoint3d& point, const BBox& box) = 0;
    virtual void SelectCloudPoint(QVxPointCloudBaseNode& node, VOxSelectionContextBase& context,
                                  const PkGePoint3d& point) = 0;
    virtual bool IsPreSelectedPath(const VOxScenePath& path) = 0; // then the points are drawn as selected

protected:
    using VOxNodeExtension::VOxNodeExtension;
};

class QVxPointCloudNodeEx : public QVxPointCloudBaseNodeEx
{
protected:
    QVxPointCloudNodeEx() : QVxPointCloudBaseNodeEx(QVxPointCloudNode::_GetMeta()) {}
};

class QVxPointCloudK2NodeEx : public QVxPointCloudBaseNodeEx
{
public:
    // Tells a window that what it shows of the cloud has changed.
    virtual void PostRefreshMessage(HWND window, bool first, bool second) = 0;

protected:
    QVxPointCloudK2NodeEx() : QVxPointCloudBaseNodeEx(QVxPointCloudK2Node::_GetMeta()) {}
};

class QVxPointCloudUtil
{
public:
    // Of all clouds below the node; those that can't be seen only when they are asked for.
    static std::vector<TQuRef<QVxPointCloudBaseNode>> GetPointCloudNodes(VOxSceneNode& root, bool withHidden);
};
