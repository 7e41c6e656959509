// Filter items that admit the faces of parts, and points on them.
#pragma once

#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Scene/Part/BodyEntityFilter.h"

class QIxFaceFilter : public QIxBodyEntityFilterFor<QIxFaceSelection>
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
        ExceptUnfoldedBends = 0x200, // of sheet metal that was laid flat
        ExceptImported = 0x400,      // bodies that follow the part from which they came
    };

    explicit QIxFaceFilter(uint32_t subtypes = AnyFace);

protected:
    bool Admits(const QIxFaceSelection& selection) override;
};

// The same for what is picked in a view that shows only a part of the scene.
class QIxViewTypeFaceFilter : public QIxFaceFilter
{
public:
    explicit QIxViewTypeFaceFilter(uint32_t subtypes = AnyFace);
};

class QIxFacePointFilter : public QIxBodyEntityFilterFor<QIxFacePointSelection>
{
public:
    QIxFacePointFilter();

    using QIxBodyEntityFilter::GetString;
    bool GetString(int index, CString& text) override { return GetString(text); } // it has but one kind

protected:
    bool Admits(const QIxFacePointSelection&) override { return true; }
};
