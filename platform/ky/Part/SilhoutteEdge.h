// Silhouettes: the outlines that curved faces show from a direction, though no edge is there.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "Windows/SmartPtr.h"
#include "pkge232/BBox.h"
#include "pkge232/Curves3d.h"

struct KYxSilhoutteEdgeTypeEnum
{
    enum Evalue : int
    {
        None = 0,
        FirstLine = 2, // of a cylinder or cone, towards the direction × the axis
        SecondLine = 3,
        FirstOuterTube = 4, // half circles of a torus seen across its axis
        FirstInnerTube = 5,
        SecondOuterTube = 6,
        SecondInnerTube = 7,
        OuterRing = 8, // circles of a torus seen along its axis
        InnerRing = 9,
        UpperRim = 12, // circles of a torus seen across its axis
        LowerRim = 13,
        Sphere = 15,
    };
};

class KYxSilhoutteEdgeHelper : public CountedObj
{
public:
    KYxSilhoutteEdgeHelper(KYxSilhoutteEdgeTypeEnum::Evalue type, const PkGeVector3d& direction,
                           std::unique_ptr<const PkGeCurve3d> curve)
        : m_type(type), m_direction(direction), m_curve(std::move(curve))
    {
    }

    KYxSilhoutteEdgeTypeEnum::Evalue GetType() const { return m_type; }
    const PkGeVector3d& GetDirection() const { return m_direction; } // from which the face was looked at
    const PkGeCurve3d& GetCurve() const { return *m_curve; }         // as far as it lies on the face
    BBox GetBox() const;

private:
    KYxSilhoutteEdgeTypeEnum::Evalue m_type;
    PkGeVector3d m_direction;
    std::unique_ptr<const PkGeCurve3d> m_curve;
};

namespace KYxSilhoutteUtil {

// The piece of a silhouette that lies on the face and goes through the picked point. The curve is a line or an arc.
// False when the point isn't on the face.
bool GetSilhoutteEdgeHelper(const VYxFACE& face, const PkGeVector3d& direction, KYxSilhoutteEdgeTypeEnum::Evalue type,
                            SmartPtr<KYxSilhoutteEdgeHelper>& helper, const PkGeCurve3d& curve,
                            const PkGePoint3d& picked);

} // namespace KYxSilhoutteUtil
