// What a document models: a part or an assembly. It is the first object of the document's database, and has a history:
// features, each computed from what comes before it.
#pragma once

#include "ky/Component/DesignUnit.h"
#include "ky/Part/Feature.h"
#include "ky/Part/Follower.h"
#include "pkge232/BBox.h"
#include "tqu/Interface.h"

#include <functional>
#include <memory>
#include <set>

class KYxComponent;
class KYxGeometry3;

// Leads from a document to its component.
class QOxComponent : public QOxInterface
{
public:
    virtual TQuRef<KYxComponent> GetComponent() const = 0;
};
constexpr JAxGUID JAxGuidForQOxComponent = JAxGUID::FromName("QOxComponent");

// Kinds of objects around the solids that the user can hide as a whole. Files and transcripts hold the bits.
enum KYxAuxiliaryKind : uint32_t
{
    KYX_ORIGIN_PLANES = 0x1,
    KYX_ORIGIN_AXES = 0x2,
    KYX_ORIGIN_POINT = 0x4,
    KYX_USER_PLANES = 0x8,
    KYX_USER_AXES = 0x10,
    KYX_USER_POINTS = 0x20,
    KYX_SKETCHES = 0x40, // in the plane
    KYX_SKETCHES_3D = 0x80,
    KYX_CONSTRUCTION_SURFACES = 0x100, // bodies without a volume
    KYX_UCS_PLANES = 0x200,            // of coordinate systems that the user has made
    KYX_UCS_AXES = 0x400,
    KYX_UCS_POINTS = 0x800,
    KYX_UCS_TRIADS = 0x1000, // which show those systems
    KYX_SKETCH_DIMENSIONS = 0x4000,
};

class KYxComponent : public KYxDesignUnit
{
    TQU_META(KYxComponent)

public:
    ~KYxComponent() override;

    static TQuRef<KYxComponent> Of(const TQuDatabase& database); // empty when the document has no model
    static TQuRef<KYxComponent> Of(const KYxNode& node);         // to which the node belongs

    // What is hidden by itself stays hidden when its kind is shown.
    uint32_t GetHiddenKinds() const { return m_hiddenKinds; }
    void SetHiddenKinds(uint32_t kinds) { m_hiddenKinds = kinds; }

    // --- History
    // Adds a feature at the end, before the end marker of a part. It is computed by the next Update.
    template <class Feature> TQuRef<Feature> NewFeature(const std::wstring& kind)
    {
        TQuRef<Feature> feature = GetFragment()->New<Feature>();
        Enter(*feature, kind);
        return feature;
    }

    // With its own parameters, unless others name them, and with the body that only it worked on. What is made from it
    // stays as it was at last, and steps that change its body make nothing.
    JAxResult DeleteFeature(const TQuRef<KYxFeature>& feature);
    JAxResult RemoveFeature(const TQuRef<KYxFeature>& feature); // the same, without an update
    // The steps that lose what they are made from when these go, in their order. With a condition only those that meet
    // it go too.
    std::vector<TQuRef<KYxFeature>>
    GetLostWithout(std::set<TQuRef<KYxFeature>> gone,
                   const std::function<bool(const TQuRef<KYxFeature>&)>& goesToo = {}) const;

    // Computes what has changed since the last time, from the first changed feature on, and nothing else. The first
    // error ends it; the change request that called it fails then, and the model is as before.
    virtual JAxResult Update();
    void MarkChanged(const KYxFeature& feature);
    virtual bool IsUpToDate() const { return m_changed.empty(); }
    std::vector<TQuRef<KYxFeature>> GetChanged() const; // the steps that the next update begins with

    std::vector<TQuRef<KYxFeature>> GetAllFeatures() const; // of the history
    // The planes YZ, XZ and XY, the axes X, Y and Z, and the centre point. They are there before the history.
    std::vector<TQuRef<KYxGeometry3>> GetOriginFeatures() const;
    // Those of the origin first, and in their places those of coordinate systems.
    std::vector<TQuRef<KYxGeometry3>> GetWorkFeatures() const;
    TQuRef<KYxFeature> GetFeature(uint32_t nodeId) const; // empty when there is none
    size_t CountFeatures() const { return m_features.size(); }
    TQuRef<KYxFeature> GetPrevious(const KYxFeature& feature) const; // empty for the first

    // The objects that stand at the top of the browser, in its order: see KYxBrowserOrder.
    virtual std::vector<TQuRef<KYxNode>> ArrangeForBrowser(std::vector<TQuRef<KYxNode>> nodes) const { return nodes; }

    // --- What follows the finished model
    // Each update computes it, after the last feature.
    template <class Follower> TQuRef<Follower> NewFollower(const std::wstring& kind)
    {
        TQuRef<Follower> follower = GetFragment()->New<Follower>();
        follower->Rename(NewName(kind));
        m_followers.insert(follower);
        return follower;
    }
    template <class Follower = KYxFollower>
    std::vector<TQuRef<Follower>> GetFollowers() const // in the order of their age
    {
        std::vector<TQuRef<Follower>> followers;
        for (const TQuRef<KYxFollower>& each : m_followers)
            if (const auto follower = TQuRefCast<Follower>(each))
                followers.push_back(follower);
        return followers;
    }

    virtual BBox GetBoundingBox() const = 0; // of what is solid

protected:
    KYxComponent();

    void Create(); // the fragment, the document's units and the origin
    bool IsWhole() const override;
    void OnLoaded() override;
    void SetHistory(const std::vector<TQuRef<KYxFeature>>& order); // of all features
    void ForgetChanges() { m_changed.clear(); }
    std::wstring NewName(const std::wstring& kind); // "Box1", "Box2", …

private:
    class Interface;
    class ChangeNote;
    friend class KYxFollower;

    void CreateOrigin();
    void Enter(KYxFeature& feature, const std::wstring& kind);
    void NoteChange(uint32_t place, bool isChanged);
    uint32_t MakePlace(); // for what comes next
    void SetPlace(uint32_t place, const TQuRef<KYxFeature>& feature);

    TQuValue<uint32_t> m_hiddenKinds{this, 0, "hiddenKinds"};
    TQuOrderedMap<uint32_t, TQuRef<KYxFeature>> m_features{this, "features"}; // by their place in the history
    TQuOrderedMap<std::wstring, uint32_t> m_lastNumbers{this, "lastNumbers"}; // in names, by kind
    std::set<uint32_t> m_changed;              // places of features to compute; undo brings them back
    std::set<TQuRef<KYxFollower>> m_followers; // with those that undo may bring back
    std::unique_ptr<QOxComponent> m_interface;
};
