// A step in the history of a part.
//
// A feature that makes or changes bodies derives from KYxBodyFeature. Work planes, axes and points derive from this
// class: they compute themselves from the geometry that comes before them (KYxBody::GetGeometryBefore).
#pragma once

#include "JAx/Result.h"
#include "Vy-Qoj/Entity.h"
#include "ky/Instance.h"
#include "tqu/Database.h"

#include <functional>
#include <set>
#include <span>

class KYxBody;
class KYxPart;
class KYxTemplateCopy;
struct KYxFeatureDimInfo;
struct KYxWorkReference;

class KYxFeature : public KYxInstance
{
    TQU_META(KYxFeature)

public:
    TQuRef<KYxPart> GetPart() const;
    // Its place in the history: what comes later has a higher one. What is of the origin comes before everything.
    virtual uint32_t GetChronoId() const { return m_place; }
    bool IsInHistory() const { return m_place != 0; } // itself, and not only what it belongs to
    bool IsOfOrigin() const { return GetObjID() >= TQuSegment::kFirstFixedId; }
    TQuRef<KYxFeature> GetPrevious() const;
    // It stands behind the end marker of the part: it is neither computed nor seen.
    bool IsTruncated() const { return m_isTruncated; }

    // The bodies that it made or changed, and the last of them as it is after this feature.
    virtual std::vector<TQuRef<KYxBody>> GetOutputBodies() const;
    virtual VYxBODY GetResult() const { return {}; }
    TQuRef<KYxBody> GetOutputBody() const;
    bool IsSurfaceFeature() const; // its result is a surface body

    // What was made with it and has dependencies of its own, such as the geometry of a sketch.
    virtual std::vector<TQuRef<KYxNode>> GetContents() const { return {}; }

    virtual std::vector<KYxFeatureDimInfo> GetDimensions() const; // in the part, for those who want to see them

    // Computes the result from the dependencies and tells the dependents when it is another one than before.
    virtual JAxResult Compute() = 0;
    // After an update has computed all steps: what was only noted has to be there now.
    virtual JAxResult Finish() { return {}; }

    // The step to which a node belongs: geometry of a sketch or a coordinate system to that one. Empty for others.
    static TQuRef<KYxFeature> GetStepOf(const TQuRef<KYxNode>& node);
    // Whether it loses what it is made from when these steps go.
    virtual bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const;
    // The history before it has changed: what it is made from may depend on another step than before.
    virtual void FollowHistory() {}
    // Goes through the geometry that it is made from, to put other in its place. FollowHistory then takes notice.
    virtual void ChangeReferences(const std::function<void(KYxWorkReference&)>& /*change*/) {}

    // Makes it again in another part. A kind of step that doesn't say how can't be stored in feature templates.
    virtual JAxResult CopyTo(KYxTemplateCopy& copies, TQuRef<KYxFeature>& copy) const;

    virtual std::wstring Describe() const; // in one line, see KYxDescription

    bool IsDirectlySuppressed() const override;
    bool IsIndirectlySuppressed() const override;
    bool IsExcluded() const override { return m_isTruncated; }
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override; // with its KYxBrepIds

protected:
    KYxFeature();

    void OnDependencyChanged() override;
    void FollowReferences(std::span<const KYxWorkReference> references); // for FollowHistory
    virtual JAxResult DeleteContents() { return {}; } // what is nothing without it, when it is deleted

private:
    friend class KYxComponent;
    friend class KYxPart;

    TQuValue<uint32_t> m_place{this, 0, "place"}; // the component keeps it
    TQuValue<bool> m_isTruncated{this, false, "isTruncated"};
};

// Marks a feature that was made directly as the child of another one.
class KYxDirectFeatureChildAttr : public KYxAttribute
{
    TQU_META(KYxDirectFeatureChildAttr)

public:
    KYxDirectFeatureChildAttr();
};
