// Filter items that admit what is found on the bodies of collectors, and these as a whole.
#pragma once

#include "QvSrv/Collector/FaceSelection.h"
#include "Scene/Part/Collector/VertexSelection.h"
#include "Scene/Selector/FilterItem.h"

class YOxFaceFilter : public QVxFilterItemFor<YOxFaceSelection>
{
public:
    // Both the kind of a face and that of its body have to be asked for.
    enum ESubType : uint32_t
    {
        Plane = 0x1,
        Cylinder = 0x2,
        Cone = 0x4,
        Torus = 0x8,
        Sphere = 0x10,
        OtherFace = 0x20,
        SolidBodies = 0x40,
        SurfaceBodies = 0x80,
        Any = 0xFF,
    };

    explicit YOxFaceFilter(uint32_t subtypes = Any);

protected:
    bool Admits(const YOxFaceSelection& selection) override;
};

class YOxEdgeFilter : public QVxFilterItemFor<YOxEdgeSelection>
{
public:
    enum ESubType : uint32_t
    {
        Line = 0x1,
        Ellipse = 0x2, // circles too
        OtherCurve = 0x4,
        SolidBodies = 0x8,
        SurfaceBodies = 0x10,
        WireBodies = 0x20,
        Any = 0x3F,
    };

    explicit YOxEdgeFilter(uint32_t subtypes = Any);

protected:
    bool Admits(const YOxEdgeSelection& selection) override;
};

class YOxVertexFilter : public QVxFilterItemFor<YOxVertexSelection>
{
public:
    // With less than all of them only vertices of wire bodies can be picked.
    enum ESubType : uint32_t
    {
        SolidBodies = 0x1,
        SurfaceBodies = 0x2,
        WireBodies = 0x4,
        Any = 0x7,
    };

    explicit YOxVertexFilter(uint32_t subtypes = Any);

protected:
    bool Admits(const YOxVertexSelection& selection) override;
};

// Admits the groups in which the browser lists bodies.
class YOxGroupFilter : public ZOxTypeFilterItem
{
public:
    YOxGroupFilter();
};

// Lets through only what is on bodies of collectors, and gives the body in its place.
class YOxBodyFilter : public ZOxEntityFilterItem
{
public:
    explicit YOxBodyFilter(bool accept = true, bool withWires = false);

    bool PreQualify(const JAxHierPath& path) override;
    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
    bool TranslateSelection(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result) override;

private:
    bool m_withWires;
};
