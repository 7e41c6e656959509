// Copies what sketches hold into other sketches, or elsewhere in the same, and whole sketches into the model.
#pragma once

#include "Vy-Qoj/Topology.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Part/Body.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "ky/WorkFeature/Plane.h"

#include <limits>

class KYxRigidSetInstance2;

namespace kyx {
class SketchCopy;
}

// The base of the requests that put what they copy at a place of a sketch: its middle goes there.
class CloneSketchRequest : public ZOxChangeRequest
{
public:
    static constexpr PkGePoint2d kNoPlace{std::numeric_limits<double>::max(), std::numeric_limits<double>::max()};
    static constexpr PkGeVector2d kStep{0.5, -0.5}; // between copies that nobody has placed

protected:
    explicit CloneSketchRequest(const PkGePoint2d& place = kNoPlace);

    // Without a place the copy lies that way from the original.
    JAxResult Draw(kyx::SketchCopy& copy, const TQuRef<KYxPlanarSketch>& source, const TQuRef<KYxPlanarSketch>& target,
                   const PkGeVector2d& way) const;
    // The same in a new sketch on a face or a plane.
    JAxResult DrawOn(const TQuRef<KYxPart>& part, const KYxWorkReference& support,
                     const TQuRef<KYxPlanarSketch>& source) const;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    PkGePoint2d m_place;
};

class CloneSketchGeomRequest : public CloneSketchRequest
{
    DECLARE_DYNCREATE(CloneSketchGeomRequest)

public:
    CloneSketchGeomRequest() = default;
    // The counter tells how often the same was pasted: without a place the copies don't lie on one another.
    CloneSketchGeomRequest(const TQuRef<KYxPlanarSketch>& source, const std::vector<TQuRef<KYxNode>>& objects,
                           const TQuRef<KYxPlanarSketch>& target, int counter, const PkGePoint2d& place);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxPlanarSketch> m_source;
    std::vector<TQuRef<KYxNode>> m_objects;
    TQuRef<KYxPlanarSketch> m_target;
    int32_t m_counter = 1;
};

class CloneSketchToSketchRequest : public CloneSketchRequest
{
    DECLARE_DYNCREATE(CloneSketchToSketchRequest)

public:
    CloneSketchToSketchRequest() = default;
    CloneSketchToSketchRequest(const TQuRef<KYxPlanarSketch>& source, const TQuRef<KYxPlanarSketch>& target,
                               const PkGePoint2d& place);

    // A block can't show itself, not even through others.
    static bool CanCloneBlockInstance(const KYxRigidSetInstance2& instance, const KYxSketchRigidSetDef& target);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxPlanarSketch> m_source, m_target;
};

// Makes a new sketch on a flat face.
class CloneSketchToFaceRequest : public CloneSketchRequest
{
    DECLARE_DYNCREATE(CloneSketchToFaceRequest)

public:
    CloneSketchToFaceRequest() = default;
    CloneSketchToFaceRequest(const TQuRef<KYxPart>& part, const TQuRef<KYxBody>& body, const VYxFACE& face,
                             const TQuRef<KYxPlanarSketch>& sketch);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxPart> m_part;
    TQuRef<KYxBody> m_body;
    _GeomId m_face;
    TQuRef<KYxPlanarSketch> m_sketch;
};

class CloneSketchToPlaneRequest : public CloneSketchRequest
{
    DECLARE_DYNCREATE(CloneSketchToPlaneRequest)

public:
    CloneSketchToPlaneRequest() = default;
    CloneSketchToPlaneRequest(const TQuRef<KYxPart>& part, const TQuRef<KYxPlane>& plane,
                              const TQuRef<KYxPlanarSketch>& sketch);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxPart> m_part;
    TQuRef<KYxPlane> m_plane;
    TQuRef<KYxPlanarSketch> m_sketch;
};

// Copies blocks within their model, or into that of the document.
class CloneDefinitionRequest : public CloneSketchRequest
{
    DECLARE_DYNCREATE(CloneDefinitionRequest)

public:
    explicit CloneDefinitionRequest(const std::vector<TQuRef<KYxSketchRigidSetDef>>& definitions = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<TQuRef<KYxSketchRigidSetDef>> m_definitions;
};

// In space. Without a target a new sketch is made. The counter tells how often the same was pasted.
class QVxCloneSketch3dGeomsRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCloneSketch3dGeomsRequest)

public:
    explicit QVxCloneSketch3dGeomsRequest(const TQuRef<KYxSketch3d>& source = {},
                                          const TQuRef<KYxSketch3d>& target = {},
                                          const std::vector<TQuRef<KYxGeometry3>>& geometries = {},
                                          bool copiesAll = false, int counter = 1);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxSketch3d> m_source, m_target;
    std::vector<TQuRef<KYxGeometry3>> m_geometries;
    bool m_copiesAll;
    int32_t m_counter;
};
