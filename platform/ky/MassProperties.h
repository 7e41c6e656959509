// What parts, assemblies and their solids weigh, and where their mass lies. All of it counts in grams and centimetres,
// in the coordinates of the document that was asked.
//
// The user may replace the mass and the volume of a solid, or of all that a document models. Assemblies add up what
// their components have, as their features cut them.
#pragma once

#include "JAx/Result.h"
#include "ky/OccurrencePath.h"
#include "tqu/Interface.h"

#include <array>
#include <cstdint>

struct VYxMassPropState
{
    enum EValid : uint16_t // the numbers can be combined
    {
        Volume = 0x1,
        Mass = 0x2,
        Center = 0x8,
        Inertia = 0x10,
        Area = 0x20,
        CosmeticWelds = 0x40,
        QuantityOverrides = 0x80,
    };
    enum EStatus : uint32_t
    {
        Unknown = 0,
        Computed = 1,
        Overridden = 2, // the user's own value
        Derived = 3,    // from the user's own value of something else: a mass from a typed volume
    };
    struct Extra
    {
        double mass = 0, volume = 0, area = 0;

        bool operator==(const Extra&) const = default;
    };

    double volume = 0, mass = 0, area = 0;
    double volumeError = 0, areaError = 0; // relative
    PkGePoint3d center;
    std::array<std::array<double, 3>, 3> inertia{}; // of the mass, about the centre
    uint16_t valid = 0;
    double density = 0; // with which the mass was computed; 0: several
    EStatus massStatus = Unknown, volumeStatus = Unknown;
    Extra cosmeticWelds;     // comes on top
    Extra quantityOverrides; // stands for the values above

    bool Has(uint16_t values) const { return (valid & values) == values; }
    VYxMassPropState& operator+=(const VYxMassPropState& other); // both together, in the same coordinates
    void Invalidate() { *this = {}; }
};

// What somebody wants to know, and what he tries.
struct VYxMassPropRequestor
{
    enum EMode : uint32_t
    {
        AsStored = 1, // the user's own value if there is one
        Tried = 2,    // the value given here
        Computed = 3, // although the user has a value of his own
    };
    enum EMethod : uint32_t
    {
        Everything = 1,
        WhatIsLoaded = 2, // of an assembly that lacks files
    };
    static constexpr int kAccuracyLevels = 4;
    static constexpr uint16_t kAllProperties = 0xFF;

    static double GetReqAccuracy(int level); // the relative error that levels 1 to 4 admit: 1, 0.1, 0.01, 0.001 %

    double volumeAccuracy = GetReqAccuracy(1), areaAccuracy = GetReqAccuracy(1);
    double trialDensity = 1;
    double trialMass = 0, trialVolume = 0;
    EMethod method = Everything;
    EMode massMode = AsStored, volumeMode = AsStored;
    uint16_t properties = kAllProperties; // see VYxMassPropState::EValid
    bool isMaterialTried = false;         // the trial density counts
};

// Every document of a part or an assembly has it. Solid 0 is all that it models.
class QOxMassProp : public QOxInterface
{
public:
    // What IsUpToDate compares.
    enum EAspect : uint32_t
    {
        Solids = 0x2,
        Places = 0x4, // of components
        Cuts = 0x8,   // of components, by features of the assembly
        Components = 0x10,
        AllAspects = 0x1E,
    };

    // False when the model has changed since its mass properties were computed. It hasn't when they never were.
    virtual bool IsUpToDate(const TQuRef<KYxComponentInstance>& virtualComponent, uint32_t aspects) const = 0;
    // Whether what is wanted can be told without computing it: it was computed at least so accurately. A mode that asks
    // for a trial asks for the user's own value here.
    virtual bool IsAvailable(const VYxMassPropRequestor& requestor, uint32_t solid) const = 0;
    virtual JAxResult Compute(const VYxMassPropRequestor& requestor, VYxMassPropState& state, uint32_t solid) = 0;
    virtual bool HasSeveralMaterials() const = 0; // those of its components; it can't be given another one
};
constexpr JAxGUID JAxGuidForQOxMassProp = JAxGUID::FromName("QOxMassProp");
