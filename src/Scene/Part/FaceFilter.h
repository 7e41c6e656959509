// Filter items that admit the faces of parts, and points on them.
#pragma once

#include "Scene/Part/NamedFilterItem.h"

class QIxFaceSelection;

class QIxFaceFilter : public QVxNamedFilterItem
{
public:
    enum ESubType : uint32_t
    {
        Plane = 0x1,
        Cylinder = 0x2,
        Cone = 0x4,
        Torus = 0x8,
        Sphere = 0x10,
        OtherFace = 0x20,
        AnyFace = 0x3F,
        ExceptSolidBodies = 0x40,
        SurfaceBodies = 0x80,
        CompositeBodies = 0x100,
    };

    explicit QIxFaceFilter(uint32_t subtypes = AnyFace);

    using QVxNamedFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;

private:
    bool AdmitsBodyOf(const QIxFaceSelection& face) const;
};

// The same for what is picked in a view that shows only a part of the scene.
class QIxViewTypeFaceFilter : public QIxFaceFilter
{
public:
    explicit QIxViewTypeFaceFilter(uint32_t subtypes = AnyFace);
};

class QIxFacePointFilter : public QVxNamedFilterItem
{
public:
    QIxFacePointFilter();

    using QVxNamedFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
    bool GetString(int index, CString& text) override { return QVxNamedFilterItem::GetString(text); }
};
