// Show work planes, axes and points in the scene.
#pragma once

#include "VOData/DisplayListNode.h"
#include "ky/Component/Component.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/WorkFeature/Plane.h"

// Leads from what is drawn to the work feature, and to the component in which it is shown.
template <class Feature> class QVxWorkFeatureProxy : public VOxModelProxy
{
public:
    QVxWorkFeatureProxy(const TQuRef<KYxComponent>& component, const TQuRef<Feature>& feature)
        : m_component(component), m_feature(feature)
    {
    }

    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }
    const TQuRef<Feature>& GetFeature() const { return m_feature; }

private:
    TQuRef<KYxComponent> m_component;
    TQuRef<Feature> m_feature;
};

class QVxWorkplaneProxy : public QVxWorkFeatureProxy<KYxPlane>
{
public:
    using QVxWorkFeatureProxy::QVxWorkFeatureProxy;
};

class QVxWorkaxisProxy : public QVxWorkFeatureProxy<KYxLine3>
{
public:
    using QVxWorkFeatureProxy::QVxWorkFeatureProxy;
};

class QVxWorkpointProxy : public QVxWorkFeatureProxy<KYxPoint3>
{
public:
    using QVxWorkFeatureProxy::QVxWorkFeatureProxy;
};

// The node's matrix places the feature's own coordinates in the part.
class QVxWorkFeatureNode : public VOxDisplayListNode
{
    TQU_META(QVxWorkFeatureNode)

public:
    // The node for a work feature of whichever kind. It shows nothing yet.
    static TQuRef<QVxWorkFeatureNode> Create(TQuSegment& segment, const TQuRef<KYxComponent>& component,
                                             const TQuRef<KYxGeometry3>& feature);

    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }
    virtual TQuRef<KYxGeometry3> GetFeature() const = 0;
    bool IsHiddenBelow(const VOxScenePath& above) const override;

    virtual void Update() = 0; // shows the feature as it is now

protected:
    explicit QVxWorkFeatureNode(const TQuRef<KYxComponent>& component) : m_component(component) {}

private:
    TQuRef<KYxComponent> m_component;
};

// A rectangle in the XY plane of the node.
class QVxWorkplaneNode : public QVxWorkFeatureNode
{
    TQU_META(QVxWorkplaneNode)

public:
    // The items of its display list. The grips can be picked but show only when they are highlighted.
    enum EItem : uint32_t
    {
        Face = 0,
        Frame = 1,
        LowerLeftGrip = 5,
        UpperLeftGrip = 6,
        UpperRightGrip = 7,
        LowerRightGrip = 8,
    };

    QVxWorkplaneNode(const TQuRef<KYxComponent>& component, const TQuRef<KYxPlane>& plane)
        : QVxWorkFeatureNode(component), m_plane(plane)
    {
    }

    const TQuRef<KYxPlane>& GetWorkplane() const { return m_plane; }
    const PkGePoint3d& GetLowerLeft() const { return m_lowerLeft; }
    const PkGePoint3d& GetUpperRight() const { return m_upperRight; }
    PkGePoint3d GetCorner(uint32_t grip) const;

    TQuRef<KYxGeometry3> GetFeature() const override { return m_plane; }
    void Update() override;

    // The same picture for previews. A name is written into the lower left corner; without component and plane the
    // items lead to no model object.
    static void BuildDisplayList(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight, VOxDisplayList& list,
                                 bool hasGrips, const std::wstring& name = {},
                                 const TQuRef<KYxComponent>& component = {}, const TQuRef<KYxPlane>& plane = {});
    static void UpdateBox(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight, VOxDisplayList& list,
                          const std::wstring& name = {}); // keeps what was pushed on the list

private:
    TQuRef<KYxPlane> m_plane;
    PkGePoint3d m_lowerLeft, m_upperRight;
};

// A segment on the X axis of the node.
class QVxWorkaxisNode : public QVxWorkFeatureNode
{
    TQU_META(QVxWorkaxisNode)

public:
    enum EItem : uint32_t
    {
        Line = 0,
        StartGrip = 1,
        EndGrip = 2,
    };

    QVxWorkaxisNode(const TQuRef<KYxComponent>& component, const TQuRef<KYxLine3>& axis)
        : QVxWorkFeatureNode(component), m_axis(axis)
    {
    }

    const TQuRef<KYxLine3>& GetWorkaxis() const { return m_axis; }
    void GetDisplayBoundary(PkGePoint3d& start, PkGePoint3d& end) const;

    TQuRef<KYxGeometry3> GetFeature() const override { return m_axis; }
    void Update() override;

    static void BuildDisplayList(VOxDisplayList& list, const PkGePoint3d& start, const PkGePoint3d& end,
                                 const SmartPtr<QVxWorkaxisProxy>& proxy, bool isPreview); // without grips
    static void UpdateDisplayList(VOxDisplayList& list, const PkGePoint3d& start, const PkGePoint3d& end);

private:
    TQuRef<KYxLine3> m_axis;
    PkGePoint3d m_start, m_end;
};

// A marker at the origin of the node.
class QVxWorkpointNode : public QVxWorkFeatureNode
{
    TQU_META(QVxWorkpointNode)

public:
    QVxWorkpointNode(const TQuRef<KYxComponent>& component, const TQuRef<KYxPoint3>& point)
        : QVxWorkFeatureNode(component), m_point(point)
    {
    }

    TQuRef<KYxGeometry3> GetFeature() const override { return m_point; }
    void Update() override;

    // --- For other modules
    const TQuRef<KYxPoint3>& GetWorkpoint() const { return m_point; }

private:
    TQuRef<KYxPoint3> m_point;
};
