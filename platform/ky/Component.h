// What a document models: a part or an assembly. It is the first object of the document's database.
#pragma once

#include "WyKernel/Fragment.h"
#include "tqu/Interface.h"

#include <memory>

class KYxComponent;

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
    KYX_SKETCHES = 0x40,
    KYX_UCS_PLANES = 0x200, // of coordinate systems that the user has made
    KYX_UCS_AXES = 0x400,
    KYX_UCS_POINTS = 0x800,
    KYX_UCS_TRIADS = 0x1000, // which show those systems
};

class KYxComponent : public TQuIDed
{
    TQU_META(KYxComponent)

public:
    ~KYxComponent() override;

    static TQuRef<KYxComponent> Of(const TQuDatabase& database); // empty when the document has no model

    TQuRef<KYxFragment> GetFragment() const { return m_fragment; }
    TQuRef<KYxUnitManager> GetUnitManager() const { return m_fragment ? m_fragment->GetUnitManager() : nullptr; }

    // What is hidden by itself stays hidden when its kind is shown.
    uint32_t GetHiddenKinds() const { return m_hiddenKinds; }
    void SetHiddenKinds(uint32_t kinds) { m_hiddenKinds = kinds; }

protected:
    KYxComponent();

    void Create(); // the fragment and the document's units
    void OnLoaded() override;

private:
    class Interface;

    TQuValue<TQuRef<KYxFragment>> m_fragment{this, {}, "fragment"};
    TQuValue<uint32_t> m_hiddenKinds{this, 0, "hiddenKinds"};
    std::unique_ptr<QOxComponent> m_interface;
};
