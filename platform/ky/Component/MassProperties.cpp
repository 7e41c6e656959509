/*
 * Adds up volume, area, mass, centre and inertia of a part or an assembly. MassMeasurement walks
 * down from the component, sums states with operator+=, and turns those of instances into the axes
 * of the assembly with Place; the user's own values replace what was computed on the way up. The
 * same walk without a requestor gathers only the pieces, and a document's records are compared
 * with these to see whether they still hold. Both Compute functions pass the result through Check
 * before they hand it out, while MeasureMass returns the state directly.
 */
#include "ky/Component/MassProperties.h"

#include "KU/MaterialStyle.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Assembly/PlaceholderComponent.h"
#include "ky/Part/MeshFeature.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "tqu/Unrecorded.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <set>

TQU_HELPER_META_IMPL(KYxMassOverrides, TQuIDed)
TQU_META_IMPL(KYxPlaceholderComponent, TQuIDed)

using State = VYxMassPropState;
using Requestor = VYxMassPropRequestor;

// --- Sums ------------------------------------------------------------------------------------------------------------

namespace {
// Adds the inertia of a mass that lies beside the centre.
void MoveAxes(State& state, double mass, const PkGeVector3d& aside)
{
    // This is the parallel axis theorem. A mass of 2 that lies 3 aside along x adds 2 * 9 = 18 to
    // the moments about y and z, and 2 * (9 - 9) = 0 to the one about x. Off the diagonal the
    // products are subtracted, so the matrix stays a tensor that Place can turn.
    const double place[3] = {aside.x, aside.y, aside.z};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            state.inertia[row][column] +=
                mass * ((row == column ? aside.lengthSqrd() : 0) - place[row] * place[column]);
}

// The relative error of a sum, in which each part counts by its size: 3 with an error of 0.01 and
// 1 with 0.03 give (0.03 + 0.03) / 4 = 0.015. A sum of zero has no error, which also avoids the
// division by zero.
double Share(double value, double error, double otherValue, double otherError)
{
    const double sum = std::abs(value + otherValue);
    return sum > 0 ? (std::abs(value) * error + std::abs(otherValue) * otherError) / sum : 0;
}

// A status survives only when both sides share it. Two overridden values still make a derived sum,
// because the user has set the parts and not the total.
State::EStatus Join(State::EStatus one, State::EStatus other)
{
    return one == other && one != State::Overridden ? one : State::Derived;
}

State::Extra operator+(const State::Extra& one, const State::Extra& other)
{
    return {one.mass + other.mass, one.volume + other.volume, one.area + other.area};
}
} // namespace

// Both states must be given in the same axes. The order of the steps matters: errors and centre
// are weighed with the old volume, area and mass, so these grow only after they have been used.
State& State::operator+=(const State& other)
{
    // Names are taken over even from a state without valid values; that is how a sum knows what it
    // lacks.
    unweighed.insert(unweighed.end(), other.unweighed.begin(), other.unweighed.end());
    if (!other.valid)
        return *this;
    if (!valid) {
        // The assignment would overwrite the names, which already include those of the other
        // state, so they are put aside and brought back.
        std::vector<std::wstring> names = std::move(unweighed);
        *this = other;
        unweighed = std::move(names);
        return *this;
    }

    volumeError = Share(volume, volumeError, other.volume, other.volumeError);
    areaError = Share(area, areaError, other.area, other.areaError);
    volume += other.volume;
    area += other.area;
    // Unplaced mass counts in the total but is kept out of the centre and the inertia. It has to
    // be read before the masses are added.
    const double unplaced = GetUnplacedMass(), otherUnplaced = other.GetUnplacedMass();
    const double placed = mass - unplaced, otherPlaced = other.mass - otherUnplaced;
    if (Has(Center) && other.Has(Center)) {
        // Masses of 1 at x = 0 and 3 at x = 4 have their centre at 0 + 4 * 3 / 4 = 3. Moving both
        // there adds 1 * 9 + 3 * 1 = 12 to the moments about y and z. When neither side has placed
        // mass, the point halfway is taken.
        const double sum = placed + otherPlaced;
        const PkGePoint3d common = center + (other.center - center) * (sum > 0 ? otherPlaced / sum : 0.5);
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 3; ++column)
                inertia[row][column] += other.inertia[row][column];
        // Each tensor is about its own centre, so both need their shift to the common one. The old
        // centre is needed for this and is replaced only afterwards.
        MoveAxes(*this, placed, common - center);
        MoveAxes(*this, otherPlaced, common - other.center);
        center = common;
    } else if (other.Has(Center)) {
        // Only the other side knows a centre, so its centre and inertia hold for the sum. In the
        // opposite case this state keeps its own.
        center = other.center;
        inertia = other.inertia;
    }
    mass += other.mass;
    unplacedMass = unplaced + otherUnplaced;
    // Zero stands for mixed densities. It stays once it is set, since adding a further density
    // either differs from it or is zero too.
    if (density != other.density)
        density = 0;
    massStatus = Join(massStatus, other.massStatus);
    volumeStatus = Join(volumeStatus, other.volumeStatus);
    cosmeticWelds = cosmeticWelds + other.cosmeticWelds;
    quantityOverrides = quantityOverrides + other.quantityOverrides;
    valid |= other.valid;
    return *this;
}

// Expects a place that turns and shifts but doesn't scale. The inertia is about the centre of
// mass, so the shift concerns the centre alone.
State kyx::Place(State state, const PkGeMatrix3d& place)
{
    state.center = place * state.center;
    const auto before = state.inertia;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            // Computes R * I * R transposed, cell by cell. Each cell is cleared and then summed in
            // place, which is why the old tensor was copied first. A quarter turn about z swaps
            // the moments about x and y.
            double& turned = state.inertia[row][column] = 0;
            for (int i = 0; i < 3; ++i)
                for (int j = 0; j < 3; ++j)
                    turned += place(row, i) * before[i][j] * place(column, j);
        }
    return state;
}

JAxResult kyx::TellUnweighed(const State& state)
{
    // Two names A and B become "A, B". When nothing is unweighed the result carries no message.
    std::wstring names;
    for (const std::wstring& name : state.unweighed)
        names += (names.empty() ? L"" : L", ") + name;
    return names.empty() ? JAxResult() : JAxResult(MSG_KY_UNWEIGHED, {names});
}

double Requestor::GetReqAccuracy(int level)
{
    // Levels outside the range count as the nearest valid one. Level 1 asks for 0.1 ^ 2 = 0.01,
    // and each further level for a tenth of that.
    return std::pow(0.1, std::clamp(level, 1, kAccuracyLevels) + 1);
}

// --- The user's own values -------------------------------------------------------------------------------------------

KYxMassOverrides::KYxMassOverrides() = default;

const KYxMassOverrides* KYxMassOverrides::Find(const TQuDatabase& database)
{
    // Reading never creates the list: without one the result is null, and Get and GetExtra answer
    // as if nothing had been set.
    return database.MainSegment().FindHelper<KYxMassOverrides>().get();
}

KYxMassOverrides& KYxMassOverrides::Need(TQuDatabase& database)
{
    if (const TQuRef<KYxMassOverrides> known = database.MainSegment().FindHelper<KYxMassOverrides>())
        return *known;
    const TQuUnrecorded unrecorded; // undo takes the values away, and leaves the empty list
    return *TQuNew<KYxMassOverrides>(database.MainSegment());
}

KYxMassOverrides::Values KYxMassOverrides::Get(const TQuDatabase& database, uint32_t id)
{
    const KYxMassOverrides* all = Find(database);
    const Values* values = all ? all->m_values.Find(id) : nullptr;
    return values ? *values : Values();
}

void KYxMassOverrides::Set(TQuDatabase& database, uint32_t id, const Values& values)
{
    // Values that are already there change nothing, so no list is made for them.
    if (values == Get(database, id))
        return;
    // Empty values are stored by having no entry. As they differ from what Get has returned, there
    // is an entry to erase, and Need finds the list instead of making it.
    if (!values.mass && !values.volume)
        Need(database).m_values.Erase(id);
    else
        Need(database).m_values.Set(id, values);
}

std::optional<State::Extra> KYxMassOverrides::GetExtra(const TQuDatabase& database, State::EValid kind)
{
    const KYxMassOverrides* all = Find(database);
    const State::Extra* extra = all ? all->m_extras.Find(kind) : nullptr;
    // Nothing stored is told apart from a stored extra of zero, because Measure sets the valid bit
    // only for the latter.
    return extra ? std::optional(*extra) : std::nullopt;
}

void KYxMassOverrides::SetExtra(TQuDatabase& database, State::EValid kind, const State::Extra& extra)
{
    Need(database).m_extras.Set(kind, extra);
}

KYxPlaceholderComponent::KYxPlaceholderComponent(EKind kind)
{
    m_kind = kind;
}

TQuRef<KYxPlaceholderComponent> KYxPlaceholderComponent::Of(const TQuRef<KYxComponentInstance>& instance)
{
    return instance ? TQu::FindAttribute<KYxPlaceholderComponent>(*instance) : nullptr;
}

TQuRef<KYxPlaceholderComponent> KYxPlaceholderComponent::OfWelds(const KYxComponent& assembly)
{
    // Looks at the assembly itself, whereas Of looks at one of its instances.
    return TQu::FindAttribute<KYxPlaceholderComponent>(assembly);
}

bool KYxPlaceholderComponent::IsVirtual(const TQuRef<KYxComponentInstance>& instance)
{
    const TQuRef<KYxPlaceholderComponent> placeholder = Of(instance);
    return placeholder && placeholder->GetKind() == Virtual;
}

bool KYxPlaceholderComponent::IsWelds(const TQuRef<KYxComponentInstance>& instance)
{
    const TQuRef<KYxPlaceholderComponent> placeholder = Of(instance);
    return placeholder && placeholder->GetKind() == Welds;
}

// --- Measuring -------------------------------------------------------------------------------------------------------

double kyx::GetDensity(const TQuDatabase& database)
{
    const TQuRef<ZOxMaterialStyle> material = ZOxMaterialStyle::GetActive(database);
    return material ? material->GetDensity() : ZOxMaterialData::kDefaultDensity;
}

namespace {
// Empty when there is no placeholder or its material isn't found among the styles, so that each
// caller can choose its own fallback: the default density for a placeholder, the assembly's
// density for welds.
std::optional<double> GetDensityOf(const TQuRef<KYxPlaceholderComponent>& placeholder, const TQuDatabase& database)
{
    const auto material =
        placeholder ? TQuRefCast<ZOxMaterialStyle>(KUxStylesManager::FindStyle(database, placeholder->GetMaterial()))
                    : nullptr;
    return material ? std::optional(material->GetDensity()) : std::nullopt;
}

// What tells whether the model has changed: each solid in its place.
struct Piece
{
    VYxBODY body;
    PkGeMatrix3d place;
    // Stays empty for a solid, as the body does for a mesh.
    VYxMeshBody mesh = {};

    bool operator==(const Piece&) const = default;
};

// The greatest number there is, so that std::min prefers any real depth and a test for "not cut
// from outside" needs no special case.
constexpr size_t kNowhere = size_t(-1);

// What one walk brings back. Without a requestor no values are computed, but pieces, weld volume
// and flags come out as in a full run; otherwise the two couldn't be compared.
struct Measured
{
    State state;
    std::vector<Piece> pieces;
    double cosmeticWelds = 0; // volume of those of the model
    size_t cutAt = kNowhere;  // the depth of the outermost assembly whose features have cut something
    bool lacksFiles = false;  // or parts that aren't loaded
    bool isLightweight = false;
};

// An assembly around the component that is measured.
struct Around
{
    std::vector<TQuRef<KYxAssemblyFeature>> features; // the last one first
    KYxOccurrencePath path;                           // from the assembly to the component, when there are features
};

// Keeps a stack of the assemblies that the walk is inside of. An entry's index is its depth, and
// cutAt refers to it, so Enter and Leave, and GoTo and GoBack, have to be called in pairs while
// assemblies are walked. The requestor is held by pointer and must outlive the object.
class MassMeasurement
{
public:
    using Tell = std::function<void(const KYxComponent& component, const Measured& measured)>;

    // Without a requestor it only finds the pieces. The function hears of each component on the way that is as in its
    // own document, once.
    explicit MassMeasurement(const Requestor* requestor, Tell tell = {})
        : m_requestor(requestor), m_tell(std::move(tell))
    {
    }

    // isAsked is true only for the component that the requestor means. Its trial values and trial
    // material don't reach the components below, which are measured with what is stored.
    Measured Measure(const KYxComponent& component, uint32_t solid = 0, bool isAsked = true);
    Measured Measure(const KYxOccurrencePath& path);

private:
    void Enter(const KYxAssembly& assembly);
    void Leave() { m_around.pop_back(); }
    void GoTo(const TQuRef<KYxComponentInstance>& instance); // of the assembly that was entered last
    void GoBack();
    VYxBODY GetBody(const KYxBody& body, size_t& cutAt) const;
    State MeasureSolid(const vyx::MassProperties& properties, double density) const;
    State MeasurePlaceholder(const KYxComponentInstance& instance, bool isAsked) const;
    void Override(State& state, const TQuDatabase& database, uint32_t id, double density, bool isAsked) const;
    void AddSolids(Measured& result, const KYxPart& part, uint32_t solid, double density, bool isAsked) const;
    double AddWelds(Measured& result, double density) const; // of the assembly that was entered last
    void AddComponent(Measured& result, const TQuRef<KYxComponentInstance>& instance);

    const Requestor* m_requestor;
    const Tell m_tell;
    std::set<const KYxComponent*> m_told;
    std::vector<Around> m_around; // the outermost first
};

void MassMeasurement::Enter(const KYxAssembly& assembly)
{
    // The new entry starts with an empty path, which GoTo extends. Only features that can cut are
    // gathered, and they are reversed so that GetBody meets the last one first.
    m_around.emplace_back();
    for (const TQuRef<KYxFeature>& feature : assembly.GetAllFeatures())
        if (const auto cut = TQuRefCast<KYxAssemblyFeature>(feature))
            m_around.back().features.push_back(cut);
    std::ranges::reverse(m_around.back().features);
}

void MassMeasurement::GoTo(const TQuRef<KYxComponentInstance>& instance)
{
    // Every surrounding assembly gets the step, not just the innermost, since each path leads from
    // its own assembly down to the component. Assemblies without features are never asked for cut
    // bodies and need no path.
    for (Around& around : m_around)
        if (!around.features.empty())
            around.path.Push(instance);
}

void MassMeasurement::GoBack()
{
    // Uses the same condition as GoTo, so exactly the paths that were extended get shorter again.
    for (Around& around : m_around)
        if (!around.features.empty())
            around.path.Pop();
}

// The last cut of the outermost assembly is what is seen.
VYxBODY MassMeasurement::GetBody(const KYxBody& body, size_t& cutAt) const
{
    // Goes from the outermost assembly inwards and takes the first cut body it meets. If
    // assemblies at depths 0 and 2 have both cut the body, that of depth 0 is returned and cutAt
    // becomes 0 at most. A body that nobody has cut keeps the part's own geometry.
    for (size_t depth = 0; depth < m_around.size(); ++depth)
        for (const TQuRef<KYxAssemblyFeature>& feature : m_around[depth].features)
            if (VYxBODY cut = feature->GetCutBody(m_around[depth].path, body)) {
                cutAt = std::min(cutAt, depth);
                return cut;
            }
    return body.GetGeometry();
}

State MassMeasurement::MeasureSolid(const vyx::MassProperties& properties, double density) const
{
    State state;
    state.volume = properties.volume;
    // The kernel's properties are those of a density of 1, so mass and inertia are multiplied by
    // the real one: a volume of 10 at a density of 2 weighs 20.
    state.mass = properties.volume * density;
    state.area = properties.area;
    state.volumeError = properties.volumeError;
    state.areaError = properties.areaError;
    state.center = properties.center;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            state.inertia[row][column] = properties.inertia[row][column] * density;
    state.density = density;
    state.massStatus = state.volumeStatus = State::Computed;
    state.valid = State::Volume | State::Mass | State::Center | State::Inertia | State::Area;
    return state;
}

// Sets a total and fits the rest to it. Inertia and unplaced mass grow in proportion, so going
// from 4 to 6 multiplies them by 1.5; the centre stays. Without a mass before, the factor is 0 and
// no inertia remains.
void SetMass(State& state, double mass, State::EStatus status)
{
    const double factor = state.mass > 0 ? mass / state.mass : 0;
    for (auto& row : state.inertia)
        for (double& moment : row)
            moment *= factor;
    state.unplacedMass *= factor;
    // A given total covers the parts that couldn't be weighed, so none are missing any more.
    state.unweighed.clear();
    state.mass = mass;
    state.massStatus = status;
    state.valid |= State::Mass;
}

// Says that no value is given. It is negative so that a mass or volume of 0 still counts as one.
constexpr double kNone = -1;

// The user's own values, or those that are tried for what was asked.
void MassMeasurement::Override(State& state, const TQuDatabase& database, uint32_t id, double density,
                               bool isAsked) const
{
    // Needs a requestor; the callers make sure that there is one. The id is 0 for the whole model,
    // otherwise that of a solid or of a placeholder's instance.
    const KYxMassOverrides::Values stored = KYxMassOverrides::Get(database, id);
    // Stored values hold unless this is the object that was asked for and its mode says otherwise.
    // Then the trial value is taken, or in the remaining case none at all, which leaves the
    // computed one.
    const auto choose = [&](const std::optional<double>& own, Requestor::EMode mode, double tried) {
        if (!isAsked || mode == Requestor::AsStored)
            return own.value_or(kNone);
        return mode == Requestor::Tried ? tried : kNone;
    };
    const double volume = choose(stored.volume, m_requestor->volumeMode, m_requestor->trialVolume),
                 mass = choose(stored.mass, m_requestor->massMode, m_requestor->trialMass);
    // This has to come before SetMass, which empties the list. A volume given by the user is
    // marked valid again below.
    if (!state.unweighed.empty() && (volume != kNone || mass != kNone))
        state.valid &= ~(State::Volume | State::Area); // they are those of the rest alone
    if (volume != kNone) {
        // A new volume keeps the mass per volume: with volume 2 and mass 16, an own volume of 3
        // gives 3 * 8 = 24. Where there was no volume, as with a placeholder, the density is used.
        const double perVolume = state.volume > 0 ? state.mass / state.volume : density;
        state.volume = volume;
        state.volumeStatus = State::Overridden;
        state.volumeError = 0;
        state.valid |= State::Volume;
        SetMass(state, volume * perVolume, State::Derived);
    }
    // Comes last, so that the user's mass wins over the one that follows from the volume.
    if (mass != kNone)
        SetMass(state, mass, State::Overridden);
}

// It has only what the user says.
State MassMeasurement::MeasurePlaceholder(const KYxComponentInstance& instance, bool isAsked) const
{
    // The values stand in the document of the assembly that holds the instance, under the
    // instance's id. If there are none the state stays without valid bits, and adding it to a sum
    // changes nothing.
    const TQuDatabase& database = *instance.GetSegment()->GetDatabase();
    const TQuRef<KYxPlaceholderComponent> placeholder = TQu::FindAttribute<KYxPlaceholderComponent>(instance);
    const double density = isAsked && m_requestor->isMaterialTried
                               ? m_requestor->trialDensity
                               : GetDensityOf(placeholder, database).value_or(ZOxMaterialData::kDefaultDensity);
    State state;
    state.density = density;
    Override(state, database, instance.GetId(), density, isAsked);
    return state;
}

Measured MassMeasurement::Measure(const KYxOccurrencePath& path)
{
    Measured result;
    if (!path.IsValid())
        return result;
    // There is no geometry to walk through or to place, so the user's values are the whole answer.
    if (KYxPlaceholderComponent::Of(path.Last())) {
        if (m_requestor)
            result.state = MeasurePlaceholder(*path.Last(), true);
        return result;
    }
    const TQuRef<KYxComponent> component = path.Last()->GetComponent();
    // With a display mesh the instance is lightweight, and without one its file is missing. Check
    // treats the two differently.
    if (!component) {
        (path.Last()->GetDisplayMesh() ? result.isLightweight : result.lacksFiles) = true;
        return result;
    }
    // Rebuilds the surroundings that a walk from the top would have, so that GetBody sees the cuts
    // of all assemblies along the path. The entries stay on the stack, so an object measures one
    // path only.
    for (const TQuRef<KYxComponentInstance>& instance : path) {
        Enter(*instance->GetOwner());
        GoTo(instance);
    }
    result = Measure(*component);
    // The assemblies of the path have the depths 0 to count - 1. A cut at count or deeper was made
    // by the component's own features or below it, so the component is as in its own document. It
    // is told before the state is placed, while that is still in its own axes.
    if (m_tell && result.cutAt >= path.GetCount())
        m_tell(*component, result);
    result.state = kyx::Place(result.state, path.EffectiveTransform());
    return result;
}

// All of the part, or the one that is meant.
void MassMeasurement::AddSolids(Measured& result, const KYxPart& part, uint32_t solid, double density,
                                bool isAsked) const
{
    const TQuDatabase& database = *part.GetSegment()->GetDatabase();
    // Pieces are gathered before the requestor is looked at, here and for the meshes, so that both
    // kinds of walk list the same ones in the same order.
    for (const TQuRef<KYxBody>& body : part.GetBodies()) {
        if (solid != 0 && body->GetNodeId() != solid)
            continue;
        const VYxBODY geometry = GetBody(*body, result.cutAt);
        if (!geometry || !vyx::is_SolidBody(geometry))
            continue;
        result.pieces.push_back({geometry, {}});
        if (!m_requestor)
            continue;
        State state = MeasureSolid(vyx::get_mass_properties(geometry), density);
        // Trial values concern the solid only when a single one was asked for. For the whole part
        // Measure applies them to the sum, and each solid keeps its stored values.
        Override(state, database, body->GetNodeId(), density, isAsked && solid != 0);
        result.state += state;
    }
    // Meshes belong to the whole part and never to a single solid.
    if (solid != 0)
        return;
    for (const TQuRef<KYxMeshFeature>& mesh : KYxMeshFeature::FindAll(part)) {
        result.pieces.push_back({{}, {}, mesh->GetMesh()});
        if (!m_requestor)
            continue;
        if (const std::optional<vyx::MassProperties>& properties = mesh->GetMesh().GetMassProperties())
            result.state += MeasureSolid(*properties, density);
        else
            result.state.unweighed.push_back(mesh->GetName());
    }
}

// Returns the volume of those that are only drawn.
double MassMeasurement::AddWelds(Measured& result, double density) const
{
    // Real welds are bodies with a mass and enter the sum like solids. Cosmetic ones have only a
    // volume, which is kept apart from the model's own.
    double cosmetic = 0;
    for (const TQuRef<KYxAssemblyFeature>& feature : std::vector(m_around.back().features)) {
        for (const VYxBODY& added : feature->GetAddedBodies()) {
            result.pieces.push_back({added, {}});
            if (m_requestor)
                result.state += MeasureSolid(vyx::get_mass_properties(added), density);
        }
        cosmetic += feature->GetCosmeticVolume();
    }
    return cosmetic;
}

void MassMeasurement::AddComponent(Measured& result, const TQuRef<KYxComponentInstance>& instance)
{
    // Own values of the user's are added without a place, and no piece is recorded for them.
    if (KYxPlaceholderComponent::Of(instance)) {
        if (m_requestor)
            result.state += MeasurePlaceholder(*instance, false);
        return;
    }
    // The sum goes on without the instance and keeps its name, and the flag tells the caller why
    // it is incomplete.
    if (instance->IsUnresolved()) {
        (instance->GetDisplayMesh() ? result.isLightweight : result.lacksFiles) = true;
        result.state.unweighed.push_back(instance->GetName());
        return;
    }
    GoTo(instance);
    const Measured below = Measure(*instance->GetComponent(), 0, false);
    GoBack();
    // Here the stack's size is the depth that the component itself had while it was measured, so
    // only cuts from outside keep it from being told. The insertion is tested last: an instance
    // that is cut doesn't use up the turn of a later one that isn't.
    if (m_tell && below.cutAt >= m_around.size() && m_told.insert(instance->GetComponent().get()).second)
        m_tell(*instance->GetComponent(), below);
    const PkGeMatrix3d& place = instance->GetPosition();
    // Pieces below are in the component's axes, and multiplying from the left brings them into
    // those of this assembly. Moving an instance thus changes the pieces and makes old records
    // outdated.
    for (const Piece& piece : below.pieces)
        result.pieces.push_back({piece.body, place * piece.place, piece.mesh});
    result.cosmeticWelds += below.cosmeticWelds;
    result.cutAt = std::min(result.cutAt, below.cutAt);
    result.lacksFiles |= below.lacksFiles;
    result.isLightweight |= below.isLightweight;
    if (!m_requestor)
        return;
    State state = kyx::Place(below.state, place);
    // Whatever is missing deeper down is reported under the name of the direct instance, so at
    // each level the list names that level's own components.
    if (!state.unweighed.empty())
        state.unweighed = {instance->GetName()};
    result.state += state;
}

Measured MassMeasurement::Measure(const KYxComponent& component, uint32_t solid, bool isAsked)
{
    Measured result;
    const TQuDatabase& database = *component.GetSegment()->GetDatabase();
    // Without a requestor nothing is weighed, and the material isn't even looked up.
    const double density = !m_requestor                              ? 0
                           : isAsked && m_requestor->isMaterialTried ? m_requestor->trialDensity
                                                                     : kyx::GetDensity(database);
    double ownWelds = 0, weldDensity = density; // the volume of cosmetic ones

    if (const auto* part = dynamic_cast<const KYxPart*>(&component)) {
        AddSolids(result, *part, solid, density, isAsked);
    } else if (const auto* assembly = dynamic_cast<const KYxAssembly*>(&component)) {
        Enter(*assembly);
        weldDensity = GetDensityOf(KYxPlaceholderComponent::OfWelds(*assembly), database).value_or(density);
        // Taken before the components add theirs. The extras of the components arrive with their
        // states, so only this assembly's own welds may be added to the extra below; using the
        // total would count the others twice.
        ownWelds = result.cosmeticWelds = AddWelds(result, weldDensity);
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            if (!instance->IsSuppressed())
                AddComponent(result, instance);
        // Must follow the last component, since their bodies are looked up with this assembly's
        // features on the stack.
        Leave();
    }
    if (!m_requestor)
        return result;

    // An empty model weighs nothing, which is known.
    if (!result.state.valid) {
        result.state.valid = State::Volume | State::Mass | State::Area;
        result.state.massStatus = result.state.volumeStatus = State::Computed;
        result.state.density = density;
    }
    // The model's own values have the id 0. Those of a single solid have been applied in AddSolids
    // already.
    if (solid == 0)
        Override(result.state, database, 0, density, isAsked);
    // Cosmetic welds come after the override and in a field of their own, so a mass that the user
    // has set neither contains nor scales them. A volume of 5 at a density of 2 shows up as an
    // extra mass of 10.
    if (ownWelds > 0) {
        result.state.cosmeticWelds =
            result.state.cosmeticWelds + State::Extra{.mass = ownWelds * weldDensity, .volume = ownWelds};
        result.state.valid |= State::CosmeticWelds;
    }
    // The stored welds are added to the computed ones, while the stored quantities below replace
    // what the components have brought along.
    if (const auto welds = KYxMassOverrides::GetExtra(database, State::CosmeticWelds)) {
        result.state.cosmeticWelds = result.state.cosmeticWelds + *welds;
        result.state.valid |= State::CosmeticWelds;
    }
    if (const auto quantities = KYxMassOverrides::GetExtra(database, State::QuantityOverrides)) {
        result.state.quantityOverrides = *quantities;
        result.state.valid |= State::QuantityOverrides;
    }
    return result;
}
} // namespace

namespace {
Requestor MakeRequestor(int accuracyLevel)
{
    Requestor requestor;
    requestor.volumeAccuracy = requestor.areaAccuracy = Requestor::GetReqAccuracy(accuracyLevel);
    return requestor;
}
} // namespace

State kyx::MeasureMass(const KYxComponent& component, uint32_t solid, int accuracyLevel)
{
    // No function is passed that hears of components, so this leaves the documents' records alone.
    const Requestor requestor = MakeRequestor(accuracyLevel);
    return MassMeasurement(&requestor).Measure(component, solid).state;
}

bool kyx::LacksParts(const KYxComponent& component)
{
    // Needs no values, so the walk is done without a requestor and computes no mass.
    const Measured model = MassMeasurement(nullptr).Measure(component);
    return model.lacksFiles || model.isLightweight;
}

State kyx::MeasureMass(const KYxOccurrencePath& path, int accuracyLevel)
{
    const Requestor requestor = MakeRequestor(accuracyLevel);
    return MassMeasurement(&requestor).Measure(path).state;
}

// --- A document's ----------------------------------------------------------------------------------------------------

namespace {
// What was computed last. The model tells by its solids and their places whether that still holds, also after undo.
class Record
{
public:
    // Keeps the larger of the two errors, so that a single number can be compared in Answers.
    explicit Record(const Measured& measured)
        : m_pieces(measured.pieces), m_cosmeticWelds(measured.cosmeticWelds),
          m_error(std::max(measured.state.volumeError, measured.state.areaError)), m_lacksFiles(measured.lacksFiles)
    {
    }

    bool IsOf(const Measured& model) const
    {
        // Also the order of the pieces counts. Densities and the user's own values aren't part of
        // the comparison; Invalidate drops the records whatever the pieces say.
        return m_pieces == model.pieces && m_cosmeticWelds == model.cosmeticWelds;
    }
    bool Answers(const Requestor& requestor) const
    {
        // Errors of 0.001 and 0.002 were kept as 0.002, which is enough only if the stricter of
        // the two wanted accuracies is 0.002 or more. A result without some files answers only
        // those who ask for what is loaded.
        return m_error <= std::min(requestor.volumeAccuracy, requestor.areaAccuracy) &&
               (!m_lacksFiles || requestor.method == Requestor::WhatIsLoaded);
    }

private:
    std::vector<Piece> m_pieces;
    double m_cosmeticWelds, m_error;
    bool m_lacksFiles;
};

JAxResult Check(const Measured& measured, const Requestor& requestor)
{
    // Lightweight parts are refused whatever the method, while missing files matter only to those
    // who want everything.
    if (measured.isLightweight)
        return JAxResult(MSG_KY_MASS_OF_LIGHTWEIGHT);
    const bool isPartial = measured.lacksFiles && requestor.method == Requestor::Everything;
    return isPartial ? JAxResult(MSG_KY_MASS_WITHOUT_FILES) : JAxResult();
}

// Only a quantity that is being tried needs a stored value. When neither is tried the answer is
// true.
bool HasOwnValues(const TQuDatabase& database, uint32_t id, const Requestor& requestor)
{
    const KYxMassOverrides::Values values = KYxMassOverrides::Get(database, id);
    return (requestor.massMode != Requestor::Tried || values.mass) &&
           (requestor.volumeMode != Requestor::Tried || values.volume);
}

class MassPropInterface : public QOxMassProp, public TQuInterface
{
public:
    explicit MassPropInterface(KYxComponent& component)
        : TQuInterface(*component.GetSegment()->GetDatabase(), JAxGuidForQOxMassProp), m_component(&component)
    {
    }

    // Static, so that it can be handed to MassMeasurement as its function. It reaches the
    // interface of the told component's own document, and the result is kept there for the whole
    // model.
    static void Remember(const KYxComponent& component, const Measured& measured)
    {
        if (auto* massProp = TQu::InterfaceSet(&component).Find<MassPropInterface>(JAxGuidForQOxMassProp))
            massProp->Keep(0, measured);
    }

    bool IsUpToDate(const TQuRef<KYxComponentInstance>& virtualComponent) const override
    {
        // Each record costs a walk through the model. Without any records the answer is true.
        return virtualComponent || std::ranges::none_of(m_records, [&](const auto& each) { return IsOutdated(each); });
    }

    bool IsAvailable(const Requestor& requestor, uint32_t solid) const override
    {
        // Trials are never answered from records, which say nothing about the modes they were
        // computed with.
        if (requestor.massMode == Requestor::Tried || requestor.volumeMode == Requestor::Tried)
            return HasOwnValues(GetDatabase(), solid, requestor);
        const auto record = m_records.find(solid);
        return record != m_records.end() && record->second.Answers(requestor);
    }

    JAxResult Compute(const Requestor& requestor, State& state, uint32_t solid) override
    {
        // Comes before measuring, so it succeeds even when files are missing.
        if (TellOwnValues(requestor, state, solid))
            return {};
        const Measured measured = MassMeasurement(&requestor, &Remember).Measure(*m_component, solid);
        // On an error the caller's state stays as it was and no record is kept for this component.
        // Components below may have been remembered already during the walk.
        if (const JAxResult error = Check(measured, requestor); error.IsError())
            return error;
        state = measured.state;
        Keep(solid, measured);
        return {};
    }

    void Invalidate() override { m_records.clear(); }
    bool CanMassPropsBeCalculated(bool& lacksFiles) const override
    {
        const Measured model = GetModel(0);
        lacksFiles = model.lacksFiles;
        // Missing files are only reported, since what is loaded can still be measured.
        return !model.isLightweight;
    }
    // Goes by the kind of model: each assembly counts as having several, whatever its parts are
    // made of.
    bool HasSeveralMaterials() const override { return bool(TQuRefCast<KYxAssembly>(m_component)); }

private:
    using Records = std::map<uint32_t, Record>; // by solid

    const TQuDatabase& GetDatabase() const { return *m_component->GetSegment()->GetDatabase(); }
    Measured GetModel(uint32_t solid) const { return MassMeasurement(nullptr).Measure(*m_component, solid); }
    bool IsOutdated(const Records::value_type& record) const { return !record.second.IsOf(GetModel(record.first)); }

    void Keep(uint32_t solid, const Measured& measured)
    {
        // emplace wouldn't replace a record with the same key, so the old one has to go first. The
        // model may have changed since the others were made, so those that no longer fit are
        // dropped as well.
        m_records.erase(solid);
        std::erase_if(m_records, [&](const auto& each) { return IsOutdated(each); });
        m_records.emplace(solid, measured);
    }

    // Nothing need be computed when all that is wanted stands in the user's own values.
    bool TellOwnValues(const Requestor& requestor, State& state, uint32_t solid) const
    {
        constexpr uint16_t kOwn = State::Mass | State::Volume;
        const KYxMassOverrides::Values values = KYxMassOverrides::Get(GetDatabase(), solid);
        // Applies when mass or volume or both are wanted, nothing else, both modes are as stored,
        // and each wanted value is there. With only a mass of 5 stored, a request for the mass is
        // answered with 5 and an unknown volume, whereas one for mass and area has to be computed.
        if (!(requestor.properties & kOwn) || (requestor.properties & ~kOwn) ||
            requestor.massMode != Requestor::AsStored || requestor.volumeMode != Requestor::AsStored ||
            ((requestor.properties & State::Mass) && !values.mass) ||
            ((requestor.properties & State::Volume) && !values.volume))
            return false;
        state = {};
        state.mass = values.mass.value_or(0);
        state.volume = values.volume.value_or(0);
        state.massStatus = values.mass ? State::Overridden : State::Unknown;
        state.volumeStatus = values.volume ? State::Overridden : State::Unknown;
        state.valid = requestor.properties;
        return true;
    }

    TQuRef<KYxComponent> m_component;
    Records m_records;
};
} // namespace

std::unique_ptr<QOxMassProp> kyx::MakeMassProp(KYxComponent& component)
{
    return std::make_unique<MassPropInterface>(component);
}

// --- A component in its place ----------------------------------------------------------------------------------------

// What an assembly has cut no document remembers: it is always there to be measured.
bool KYxOccurrenceMassProps::IsMassPropertiesAvailable(const KYxOccurrencePath& path, const Requestor& requestor)
{
    if (!path.IsValid())
        return false;
    // The values of a placeholder are in the assembly's document under the instance's id, so no
    // component is asked.
    if (KYxPlaceholderComponent::Of(path.Last()))
        return HasOwnValues(*path.Last()->GetSegment()->GetDatabase(), path.Last()->GetId(), requestor);
    const TQuRef<KYxComponent> component = path.Last()->GetComponent();
    const auto* massProp = TQu::InterfaceSet(component).Find<QOxMassProp>(JAxGuidForQOxMassProp);
    return massProp && (massProp->IsAvailable(requestor) || IsModifiedByFeature(path));
}

JAxResult KYxOccurrenceMassProps::Compute(const KYxOccurrencePath& path, const Requestor& requestor, State& state)
{
    // A component that no assembly on the path has cut is remembered in its own document, so a
    // later question about it can be answered there.
    const Measured measured = MassMeasurement(&requestor, &MassPropInterface::Remember).Measure(path);
    if (const JAxResult error = Check(measured, requestor); error.IsError())
        return error;
    state = measured.state;
    return {};
}

bool KYxOccurrenceMassProps::IsModifiedByFeature(const KYxOccurrencePath& path)
{
    // Along a path of two instances the surrounding assemblies have the depths 0 and 1, so a cut
    // at 0 or 1 changes the component, while one at 2 is its own. Without any cut the depth is
    // kNowhere, which is never less.
    return MassMeasurement(nullptr).Measure(path).cutAt < path.GetCount();
}
