// The signs that stand for the arguments of a stored feature while it is placed: what the user may pick for each, and
// by what he moves and turns the feature.
#pragma once

#include "VOData/DisplayListItem.h"
#include "pkge232/Curves3d.h"

#include <array>

class JOxDrawTarget;
class KYxTemplateArg;

class QVxCatalogGlyph : public VOxDisplayListItem
{
public:
    const TQuRef<KYxTemplateArg>& GetTemplateArg() const { return m_argument; } // for which it stands

protected:
    explicit QVxCatalogGlyph(const TQuRef<KYxTemplateArg>& argument) : m_argument(argument) {}

    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) final;
    virtual void DrawLines(JOxDrawTarget& target) = 0;

private:
    const TQuRef<KYxTemplateArg> m_argument;
};

// A cross at a point.
class QVxCatalogPointGlyph : public QVxCatalogGlyph
{
    TQU_META(QVxCatalogPointGlyph)

public:
    QVxCatalogPointGlyph(const TQuRef<KYxTemplateArg>& argument, const PkGePoint3d& point, int /*unused*/ = 0)
        : QVxCatalogGlyph(argument), m_point(point)
    {
    }

    const PkGePoint3d& GetPoint() const { return m_point; }

    BBox BoundingBox(VOxDLContext*) override { return {m_point, m_point}; }
    bool IsViewDependent() override { return true; }
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;

protected:
    void DrawLines(JOxDrawTarget& target) override;

private:
    using Segments = std::array<std::array<PkGePoint3d, 2>, 3>;
    Segments GetSegments(double pixel) const;

    const PkGePoint3d m_point;
};

// Goes from one point to another.
class QVxCatalogSegmentGlyph : public QVxCatalogGlyph
{
public:
    BBox BoundingBox(VOxDLContext*) override;
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;

protected:
    QVxCatalogSegmentGlyph(const TQuRef<KYxTemplateArg>& argument, const PkGePoint3d& start, const PkGePoint3d& end)
        : QVxCatalogGlyph(argument), m_ends{start, end}
    {
    }

    void DrawLines(JOxDrawTarget& target) override;

private:
    const std::array<PkGePoint3d, 2> m_ends;
};

// A straight edge, drawn a little longer than it is.
class QVxCatalogLineGlyph : public QVxCatalogSegmentGlyph
{
    TQU_META(QVxCatalogLineGlyph)

public:
    QVxCatalogLineGlyph(const TQuRef<KYxTemplateArg>& argument, const PkGeLineSeg3d& segment);
};

// A direction, as long as its vector.
class QVxCatalogVectorGlyph : public QVxCatalogSegmentGlyph
{
    TQU_META(QVxCatalogVectorGlyph)

public:
    QVxCatalogVectorGlyph(const TQuRef<KYxTemplateArg>& argument, const PkGePoint3d& point, const PkGeVector3d& vector);
};

// The outline of a piece of a plane.
class QVxCatalogPlaneGlyph : public QVxCatalogGlyph
{
    TQU_META(QVxCatalogPlaneGlyph)

public:
    // Four corners; when two of them are the same, or there is no normal, a square about the origin stands for them.
    QVxCatalogPlaneGlyph(const TQuRef<KYxTemplateArg>& argument, const std::vector<PkGePoint3d>& corners,
                         const PkGeVector3d& normal);

    std::vector<PkGePoint3d> GetPoints() const { return {m_outline.begin(), m_outline.end() - 1}; }
    const PkGeVector3d& GetNormal() const { return m_normal; }

    BBox BoundingBox(VOxDLContext*) override;
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;

protected:
    void DrawLines(JOxDrawTarget& target) override;

private:
    std::vector<PkGePoint3d> m_outline; // the first corner stands at its end again
    PkGeVector3d m_normal;
};

// What is dragged lies about an origin, in a plane with two directions, and is so many pixels large.
class QVxCatalogDragGlyph : public QVxCatalogGlyph
{
public:
    BBox BoundingBox(VOxDLContext*) override { return {m_origin, m_origin}; }
    bool IsViewDependent() override { return true; }
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;

protected:
    QVxCatalogDragGlyph(const TQuRef<KYxTemplateArg>& argument, const PkGePoint3d& origin, const PkGeVector3d& u,
                        const PkGeVector3d& v)
        : QVxCatalogGlyph(argument), m_origin(origin), m_u(u), m_v(v)
    {
    }

    void DrawLines(JOxDrawTarget& target) final;
    virtual void DrawInPlane(JOxDrawTarget& target, double pixel) = 0;
    virtual void DrawFromSide(JOxDrawTarget& target, const PkGePoint3d& origin) = 0; // in pixels
    virtual bool IsHit(double pixels) const = 0;                                     // so far from the origin

    // So many pixels along both directions.
    PkGePoint3d At(double alongU, double alongV, double pixel) const
    {
        return m_origin + (m_u * alongU + m_v * alongV) * pixel;
    }

    const PkGePoint3d m_origin;
    const PkGeVector3d m_u, m_v;
};

// Two double arrows: moves the feature in its plane.
class QVxCatalogTranslateGlyph : public QVxCatalogDragGlyph
{
    TQU_META(QVxCatalogTranslateGlyph)

public:
    QVxCatalogTranslateGlyph(const TQuRef<KYxTemplateArg>& argument, const PkGePoint3d& origin, const PkGeVector3d& u,
                             const PkGeVector3d& v)
        : QVxCatalogDragGlyph(argument, origin, u, v)
    {
    }

protected:
    void DrawInPlane(JOxDrawTarget& target, double pixel) override;
    void DrawFromSide(JOxDrawTarget& target, const PkGePoint3d& origin) override;
    bool IsHit(double pixels) const override { return pixels <= 20; }
};

// Most of a circle with two arrowheads: turns it.
class QVxCatalogRotateGlyph : public QVxCatalogDragGlyph
{
    TQU_META(QVxCatalogRotateGlyph)

public:
    QVxCatalogRotateGlyph(const TQuRef<KYxTemplateArg>& argument, const PkGePoint3d& origin, const PkGeVector3d& u,
                          const PkGeVector3d& v)
        : QVxCatalogDragGlyph(argument, origin, u, v)
    {
    }

protected:
    void DrawInPlane(JOxDrawTarget& target, double pixel) override;
    void DrawFromSide(JOxDrawTarget& target, const PkGePoint3d& origin) override;
    bool IsHit(double pixels) const override { return pixels > 20 && pixels <= 35; } // anywhere in the ring
};

// Stands for a point at which a punch tool is set. Modules that show such points draw them in their own way.
class QVxCatalogToolPointGlyph : public QVxCatalogGlyph
{
    TQU_META(QVxCatalogToolPointGlyph)

protected:
    using QVxCatalogGlyph::QVxCatalogGlyph;
};
