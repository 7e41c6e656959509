// What a part or an assembly weighs, as texts in the units of its document.
#pragma once

#include "MFC/String.h"
#include "ky/Component/MassProperties.h"

#include <array>

class ZOxSceneDoc;

class QVxMassPropUnits
{
public:
    using Tensor = std::array<CString, 6>; // Ixx, Iyx, Iyy, Izx, Izy, Izz

    virtual ~QVxMassPropUnits() = default;

    virtual void Initialize() { *this = {}; } // without values
    // Values that the state doesn't have stay empty. The transform says where the axes are along which places and
    // moments are told. The material is that of the component, or of the document; the density is only told when it is
    // wanted. False: there is nothing to tell.
    bool Initialize(const VYxMassPropState& state, const ZOxSceneDoc* document, CString* material,
                    const TQuRef<KYxComponentInstance>& component, const PkGeMatrix3d& transform,
                    const double* density);

    CString volume, mass, area, density;
    std::array<CString, 3> center;
    Tensor centralInertia; // about the centre of gravity
    Tensor globalInertia;  // about the origin
    std::array<CString, 3> principalMoments, radiiOfGyration;
    double volumeError = 0, areaError = 0; // relative

protected:
    virtual void InitializeStrings() {} // once the values are there: they can be added to

    // What stands behind values that aren't exact.
    virtual std::wstring VolumeCalcPrecisionString() const { return {}; }
    virtual std::wstring AreaCalcPrecisionString() const { return {}; }
};
