// An assembly: components in their places, constraints that hold them there, and features of its own.
#pragma once

#include "ky/Assembly/AssyConstraint.h"
#include "ky/Assembly/AssyGeometry.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Assembly/OccurrencePath.h"
#include "ky/Component/Component.h"

#include <map>
#include <set>

class KYxAssembly;
class KYxCompInterfaceConstraint;
class WoRxConfigurationTable;

// Only documents of assemblies have it.
class QOxAssembly : public QOxInterface
{
public:
    virtual TQuRef<KYxAssembly> GetAssembly() const = 0;
};
constexpr JAxGUID JAxGuidForQOxAssembly = JAxGUID::FromName("QOxAssembly");

class KYxAssembly : public KYxComponent
{
    TQU_META(KYxAssembly)

public:
    KYxAssembly();
    ~KYxAssembly() override;

    static TQuRef<KYxAssembly> Create(TQuDatabase& database);  // a document's own, with metric units
    static TQuRef<KYxAssembly> Of(const TQuDatabase& database) // empty when the document has another model
    {
        return TQuRefCast<KYxAssembly>(KYxComponent::Of(database));
    }

    TQuRef<WoRxConfigurationTable> GetPositionalVariationTable() const; // empty when it has but one position

    // --- Components, in their order
    std::vector<TQuRef<KYxComponentInstance>> GetInstances() const;
    TQuRef<KYxComponentInstance> FindInstance(const std::wstring& name) const; // empty when none has the name
    // Without a name it gets a new one from the other: "Plate:1", "Plate:2", …
    TQuRef<KYxComponentInstance> NewInstance(const std::wstring& name, const std::wstring& nameOfComponent);
    std::wstring NewInstanceName(const std::wstring& nameOfComponent);
    JAxResult Delete(const TQuRef<KYxComponentInstance>& instance); // with its constraints, before the next update
    bool Shows(const KYxComponent& component) const;                // itself, or anywhere below it

    std::vector<TQuRef<KYxNode>> ArrangeForBrowser(std::vector<TQuRef<KYxNode>> nodes) const override;
    void SetBrowserOrder(const std::vector<TQuRef<KYxNode>>& nodes);

    // What stands for a node of a component, or for an entity of it, among the assembly's own; one of its own stands
    // for itself.
    TQuRef<KYxNode> GetOccurrenceNode(const KYxOccurrencePath& path, const TQuRef<KYxNode>& node,
                                      const _GeomId& entity = {});

    // --- Constraints, in the order in which they hold
    std::vector<TQuRef<KYxAssyConstraint>> GetConstraints() const;
    // Holds the second geometry so far from the first, or at such an angle to it. The text is the value's expression;
    // without one the components stay where they are.
    JAxResult NewConstraint(KYxAssyConstraint::EType type, const KYxWorkReference& first,
                            const KYxWorkReference& second, const std::wstring& value,
                            TQuRef<KYxAssyConstraint>* created = nullptr);
    // Holds the second component as its interface says, seen from that of the first.
    struct Matched
    {
        TQuRef<KYxComponentInstance> instance;
        TQuRef<KYxCompInterfaceConstraint> interface;
    };
    JAxResult NewInterfaceResult(const Matched& first, const Matched& second);
    // Constraints that came of this interface, whether it held or was moved.
    std::vector<TQuRef<KYxAssyConstraint>> GetInterfaceResults(const Matched& matched) const;
    // By which interfaces of a component constraints hold it. Another one that takes its place is held by its own ones
    // of the same names. In a copy of the file they are the same ones: there the constraints keep the geometry that
    // they still find. However it was drawn, these begin where that was, or a linkage would close on its other side.
    // Only what the others hang on stays.
    struct HeldInterface
    {
        TQuRef<KYxAssyConstraint> constraint;
        size_t side; // of its references
        std::wstring name;
        uint32_t id;
        JAxGUID birth;                           // see KYxBirths
        std::optional<KYxAssyGeometry> geometry; // in the assembly
    };
    std::vector<HeldInterface> GetHeldInterfaces(const TQuRef<KYxComponentInstance>& instance) const;
    void HoldByInterfaces(const TQuRef<KYxComponentInstance>& instance, const std::vector<HeldInterface>& held);
    JAxResult Delete(const TQuRef<KYxAssyConstraint>& constraint);

    // --- Features
    // A body of a component as they have cut it, up to one of them if there is one, or else those of assemblies below;
    // empty when none has.
    VYxBODY GetCutBody(const KYxOccurrencePath& path, const KYxBody& body, const KYxFeature* before = nullptr) const;
    // What the feature is to be made from may be newer: it then goes in front of it, with all that it needs itself.
    void BringBefore(const TQuRef<KYxFeature>& feature, std::set<TQuRef<KYxFeature>> needed);

    // What has changed in the components moves them, and then what is made from them follows.
    JAxResult Update() override;
    // Moves the components as far as they can all follow, before some are deleted: what is left stands where these have
    // held it. The next update tells what can't be kept without them.
    void FollowValues();
    bool IsUpToDate() const override;
    bool HasChangedConstraints() const; // that were given other values since the last update, or wait for geometry
    void ComponentChanged(const TQuDatabase& database); // inside its own document
    // The same after changes that can't be refused. Constraints that components can't keep any more beside those before
    // them hold nothing, until a change of the components or constraints helps.
    JAxResult Follow();
    JAxResult FollowPreview();                                  // which goes again
    bool HasGivenUp(const KYxAssyConstraint& constraint) const; // it holds nothing for that reason
    JAxResult CheckConstraints() const;                         // names all of these
    BBox GetBoundingBox() const override;                       // of the components

protected:
    void OnLoaded() override;

private:
    class Interface;

    KYxWorkReference GetReference(const Matched& matched); // to the geometry of the interface
    JAxResult MoveComponents(bool mayLose);                // and then computes the features
    JAxResult PlaceComponents(bool mayLose);               // only that
    void KeepPlacesOfLoose();
    JAxResult AddConstraint(const TQuRef<KYxAssyConstraint>& constraint,
                            const std::vector<KYxAssyConstraintModifier>& modifiers);

    TQuOrderedMap<uint32_t, TQuRef<KYxComponentInstance>> m_instances{this, "instances"}; // by node id
    TQuOrderedMap<uint32_t, TQuRef<KYxAssyConstraint>> m_constraints{this, "constraints"};
    TQuOrderedMap<uint32_t, TQuRef<KYxNode>> m_occurrenceNodes{this, "occurrenceNodes"};
    TQuValue<TQuRef<KYxNode>> m_arrangement{this, {}, "arrangement"}; // once the user has moved something
    TQuValue<std::set<uint32_t>> m_lost{this}; // constraints that aren't kept, by node id; no part of the file
    std::unique_ptr<QOxAssembly> m_interface;

    struct Followed
    {
        PkGeMatrix3d from, to; // where the assembly's own steps have left the component, and where it stands since
    };
    std::map<uint32_t, Followed> m_followed; // by node id, since it was opened
};
