// What parts, assemblies and their solids weigh, and where their mass lies. All of it counts in grams and centimetres,
// in the coordinates of the document that was asked.
//
// The user may replace the mass and the volume of a solid, or of all that a document models. Assemblies add up what
// their components have, as their features cut them.
#pragma once

#include "JAx/Result.h"
#include "ky/Assembly/OccurrencePath.h"
#include "tqu/Interface.h"
#include "tqu/Value.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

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
        template <class Archive> friend void TQuFields(Archive& archive, Extra& extra)
        {
            archive(extra.mass, extra.volume, extra.area);
        }
    };

    double volume = 0, mass = 0, area = 0;
    double addedMass = 0;    // that was added for somebody who is shown it: center and inertia leave it out
    double unplacedMass = 0; // of what only has a mass: the centre stays where it is, and carries that too
    double volumeError = 0, areaError = 0; // relative
    PkGePoint3d center{};
    std::array<std::array<double, 3>, 3> inertia{}; // of the mass, about the centre
    uint16_t valid = 0;
    double density = 0; // with which the mass was computed; 0: several
    EStatus massStatus = Unknown, volumeStatus = Unknown;
    Extra cosmeticWelds{};     // comes on top
    Extra quantityOverrides{}; // stands for the values above
    // Names of what counts for nothing here although it has a mass: a mesh with gaps, or a component without its file.
    std::vector<std::wstring> unweighed{};

    bool Has(uint16_t values) const { return (valid & values) == values; }
    double GetUnplacedMass() const { return Has(Center) ? unplacedMass : mass; }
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
//
// It remembers what was computed last, until the document is closed.
class QOxMassProp : public QOxInterface
{
public:
    // False when the model has changed since its mass properties were computed. It hasn't when they never were, and
    // neither has a component without a document.
    virtual bool IsUpToDate(const TQuRef<KYxComponentInstance>& virtualComponent = {}) const = 0;
    // Whether what is wanted was computed, at least so accurately. Who asks with a mode for something that is tried
    // wants to know whether the user has given that a value of his own.
    virtual bool IsAvailable(const VYxMassPropRequestor& requestor, uint32_t solid = 0) const = 0;
    virtual JAxResult Compute(const VYxMassPropRequestor& requestor, VYxMassPropState& state, uint32_t solid = 0) = 0;
    virtual void Invalidate() = 0; // forgets what was computed
    // False while parts aren't loaded, as in a lightweight assembly. When files are missing the rest can be computed.
    virtual bool CanMassPropsBeCalculated(bool& lacksFiles) const = 0;
    virtual bool HasSeveralMaterials() const = 0; // those of its components; it can't be given another one
};
constexpr JAxGUID JAxGuidForQOxMassProp = JAxGUID::FromName("QOxMassProp");

namespace kyx {
std::unique_ptr<QOxMassProp> MakeMassProp(KYxComponent& component); // for the component itself
// As it is now, with the accuracy of that level. They remember nothing.
VYxMassPropState MeasureMass(const KYxComponent& component, uint32_t solid = 0, int accuracyLevel = 1);
VYxMassPropState MeasureMass(const KYxOccurrencePath& path, int accuracyLevel); // see KYxOccurrenceMassProps
bool LacksParts(const KYxComponent& component); // since files are missing, or aren't loaded: they weigh nothing there
JAxResult TellUnweighed(const VYxMassPropState& state);                    // a word about it; none when all was weighed
double GetDensity(const TQuDatabase& database);                            // of the document's material
VYxMassPropState Place(VYxMassPropState state, const PkGeMatrix3d& place); // in the coordinates around it
} // namespace kyx

// The same for a component in one of its places, as the features of assemblies have cut it there, and in the
// coordinates of the assembly in which the path begins.
class KYxOccurrenceMassProps
{
public:
    static bool IsMassPropertiesAvailable(const KYxOccurrencePath& path, const VYxMassPropRequestor& requestor);
    static JAxResult Compute(const KYxOccurrencePath& path, const VYxMassPropRequestor& requestor,
                             VYxMassPropState& state);
    static bool IsModifiedByFeature(const KYxOccurrencePath& path); // of an assembly on the path
};

// The values that the user has given to solids, to all that a document models (0), and to components that have no
// document, by the ids of their nodes; and what other modules know of a document's mass.
class KYxMassOverrides : public TQuIDed
{
    TQU_META(KYxMassOverrides)

public:
    struct Values
    {
        std::optional<double> mass{}, volume{}; // grams, cubic centimetres

        bool operator==(const Values&) const = default;
        template <class Archive> friend void TQuFields(Archive& archive, Values& values)
        {
            bool hasMass = values.mass.has_value(), hasVolume = values.volume.has_value();
            double mass = values.mass.value_or(0), volume = values.volume.value_or(0);
            archive(hasMass, mass, hasVolume, volume);
            values.mass = hasMass ? std::optional(mass) : std::nullopt;
            values.volume = hasVolume ? std::optional(volume) : std::nullopt;
        }
    };

    KYxMassOverrides();

    static Values Get(const TQuDatabase& database, uint32_t id);
    static void Set(TQuDatabase& database, uint32_t id, const Values& values);

    // CosmeticWelds: those that have no geometry. QuantityOverrides: what bills of materials count instead of it.
    static std::optional<VYxMassPropState::Extra> GetExtra(const TQuDatabase& database, VYxMassPropState::EValid kind);
    static void SetExtra(TQuDatabase& database, VYxMassPropState::EValid kind, const VYxMassPropState::Extra& extra);

private:
    static const KYxMassOverrides* Find(const TQuDatabase& database); // null: there are none
    static KYxMassOverrides& Need(TQuDatabase& database);

    TQuOrderedMap<uint32_t, Values> m_values{this, "values"};
    TQuOrderedMap<int, VYxMassPropState::Extra> m_extras{this, "extras"}; // by their kind
};
