// A body of a part. Its geometry is the result of the last feature that worked on it.
#pragma once

#include "ky/Part/Feature.h"
#include "pkge232/Geometry3d.h"

class KYxBodyFeature;
class KYxBodyResult;

class KYxBody : public KYxNode
{
    TQU_META(KYxBody)

public:
    enum EModelState : uint32_t // files hold the bits
    {
        OfTemplate = 0x1, // stands for that of the part into which the template is placed
    };

    KYxBody();

    TQuRef<KYxPart> GetPart() const;
    VYxBODY GetGeometry() const; // empty until it is computed

    // As it is when the history has come to the feature: what the feature starts from.
    VYxBODY GetGeometryBefore(const KYxFeature& feature) const;
    std::shared_ptr<const KYxBodyResult> GetResultBefore(const KYxFeature& feature) const; // null: there is none
    TQuRef<KYxFeature> GetLastModifierBefore(const KYxFeature& feature) const;
    // What has that name, now or when the history has come to the feature. A join may have made one of this body and
    // another one since, or no longer does so: then the other one has it.
    VYxENTITY FindEntity(const _GeomId& name, const KYxFeature* before = nullptr,
                         TQuRef<KYxBody>* holder = nullptr) const;
    // The same as the steps after which it is called have left it: whatever is cut off it or joined to it later.
    VYxENTITY FindAsMade(const _GeomId& name) const;
    // By which what is picked there is found again. Of faces that have become one it is the one that lay there.
    _GeomId GetIdAt(const VYxENTITY& entity, const PkGePoint3d& point) const;
    const std::vector<TQuRef<KYxFeature>>& GetModifiers() const { return m_modifiers; }
    // What the steps of a template begin with while it is previewed: the body of the part. It is never saved.
    VYxBODY GetBase() const { return VYxBODY(m_base.Get()); }
    void SetBase(const VYxBODY& base);                                  // the part isn't updated yet
    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const; // one of these has made it
    bool HasLostMaker() const;                                          // it was deleted: others only change a body

private:
    friend class KYxBodyFeature;
    friend class KYxPart;

    TQuVector<TQuRef<KYxFeature>> m_modifiers{this, "modifiers"}; // in the order of the history
    TQuValue<std::shared_ptr<const VYxBodyData>> m_base{this};
};
