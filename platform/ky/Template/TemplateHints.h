// Attributes of template arguments: the geometry that the author of the template had there. Previews draw it.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "WyKernel/Object.h"
#include "pkge232/Curves3d.h"

class KYxTemplatePointArgHint : public KYxAttribute
{
    TQU_META(KYxTemplatePointArgHint)

public:
    explicit KYxTemplatePointArgHint(const PkGePoint3d& point = {});

    const PkGePoint3d& GetPoint() const { return m_point; }

private:
    TQuValue<PkGePoint3d> m_point{this, {}, "point"};
};

class KYxTemplateEdgeArgHint : public KYxAttribute
{
    TQU_META(KYxTemplateEdgeArgHint)

public:
    explicit KYxTemplateEdgeArgHint(const PkGePoint3d& start = {}, const PkGePoint3d& end = {});

    const PkGePoint3d& GetStart() const { return m_start; }
    const PkGePoint3d& GetEnd() const { return m_end; }

private:
    TQuValue<PkGePoint3d> m_start{this, {}, "start"};
    TQuValue<PkGePoint3d> m_end{this, {}, "end"};
};

class KYxTemplateFaceArgHint : public KYxAttribute
{
    TQU_META(KYxTemplateFaceArgHint)

public:
    KYxTemplateFaceArgHint();
    // A square with that half diagonal about the plane's origin.
    KYxTemplateFaceArgHint(const PkGePlanarEnt& plane, double reach);

    const std::vector<PkGePoint3d>& GetCorners() const { return m_corners; } // four, one after the other
    const PkGeVector3d& GetNormal() const { return m_normal; }

protected:
    bool IsWhole() const override { return m_corners->size() == 4; }

private:
    TQuValue<std::vector<PkGePoint3d>> m_corners{this, {}, "corners"};
    TQuValue<PkGeVector3d> m_normal{this, PkGeVector3d::kZAxis, "normal"};
};

// A circle or an ellipse, or a piece of one.
class KYxTemplateCurveArgHint : public KYxAttribute
{
    TQU_META(KYxTemplateCurveArgHint)

public:
    KYxTemplateCurveArgHint();
    explicit KYxTemplateCurveArgHint(const PkGeEllipArc3d& arc);

    std::unique_ptr<PkGeEllipArc3d> GetCurve() const;

private:
    TQuValue<bool> m_isCircular{this, true, "isCircular"};
    TQuValue<PkGePoint3d> m_center{this, {}, "center"};
    TQuValue<PkGeVector3d> m_first{this, PkGeVector3d::kXAxis, "first"}; // half axes
    TQuValue<PkGeVector3d> m_second{this, PkGeVector3d::kYAxis, "second"};
    TQuValue<double> m_start{this, 0, "start"};
    TQuValue<double> m_end{this, 0, "end"};
};

// A face as it is drawn: the lines around it, and its triangles.
class KYxTemplateSurfaceArgHint : public KYxAttribute
{
    TQU_META(KYxTemplateSurfaceArgHint)

public:
    struct Picture
    {
        std::vector<uint32_t> counts{}; // the number of lines, and then how many points each of them has
        std::vector<PkGePoint3d> linePoints{};
        std::vector<PkGePoint3d> points{};
        std::vector<uint32_t> indices{}; // three for each triangle
        std::vector<PkGeVector3d> normals{};

        bool operator==(const Picture&) const = default;
    };

    KYxTemplateSurfaceArgHint();
    explicit KYxTemplateSurfaceArgHint(const VYxFACE& face);

    const Picture& GetPicture() const { return m_picture; }
    std::unique_ptr<PkGeSurface> GetSurface() const; // null when the file has lost it

private:
    TQuValue<Picture> m_picture{this, {}, "picture"};
    TQuValue<std::string> m_body{this, {}, "body"}; // with the face
    TQuValue<_GeomId> m_face{this, {}, "face"};
};

template <class Archive> void TQuFields(Archive& archive, KYxTemplateSurfaceArgHint::Picture& picture)
{
    archive(picture.counts, picture.linePoints, picture.points, picture.indices, picture.normals);
}

// Where the template's sketch stood when it was stored.
class KYxTransformInitialValueAttribute : public KYxAttribute
{
    TQU_META(KYxTransformInitialValueAttribute)

public:
    KYxTransformInitialValueAttribute();
    KYxTransformInitialValueAttribute(const PkGeMatrix3d& transform, const PkGePoint3d& point);

    const PkGeMatrix3d& GetTransform() const { return m_transform; }
    const PkGePoint3d& GetPoint() const { return m_point; } // of the sketch, that goes to the picked one

private:
    TQuValue<PkGeMatrix3d> m_transform{this, {}, "transform"};
    TQuValue<PkGePoint3d> m_point{this, {}, "point"};
};

// Hangs on a template once for each sketch that stands on a plane of its own.
class KYxInterfaceSketchIdentifier : public KYxAttribute
{
    TQU_META(KYxInterfaceSketchIdentifier)

public:
    explicit KYxInterfaceSketchIdentifier(uint32_t sketch = 0);

private:
    TQuValue<uint32_t> m_sketch{this, 0, "sketch"}; // its node id
};
