// How bills of materials count a document: what its structure is there, and how much one piece of it is.
#pragma once

#include "WyKernel/Real.h"

class TQuDatabase;

// Depends on the parameter by which a piece is measured, so that nobody deletes that.
class KYxBOMSettings : public KYxNode
{
    TQU_META(KYxBOMSettings)

public:
    KYxBOMSettings();

    // Empty while a document has nothing but the defaults: a normal one, of which pieces are counted.
    static TQuRef<KYxBOMSettings> Of(const TQuDatabase& database);

    int32_t GetStructure() const { return m_structure; } // the index in the list of structures
    void SetStructure(int32_t structure) { m_structure = structure; }

    TQuRef<KYxReal> GetBaseQuantity() const; // empty: pieces are counted
    const std::wstring& GetBaseUnit() const { return m_baseUnit; }
    void SetBaseQuantity(const TQuRef<KYxReal>& parameter, const std::wstring& unit);

    // The quantity is that of a catalogue, from which the part comes.
    bool IsBaseQuantityLocked() const { return m_isLocked; }
    void LockBaseQuantity(bool isLocked) { m_isLocked = isLocked; }

private:
    TQuValue<int32_t> m_structure{this, 0, "structure"};
    TQuValue<std::wstring> m_baseUnit{this, {}, "baseUnit"};
    TQuValue<bool> m_isLocked{this, false, "isLocked"};
};

// What bills of materials know of a virtual component.
class WoRxVirtualComponent : public KYxBOMSettings
{
    TQU_META(WoRxVirtualComponent)

public:
    WoRxVirtualComponent();
};

// One that an assembly needs and nobody models, such as grease.
class KYxVirtualComponent : public KYxNode
{
    TQU_META(KYxVirtualComponent)

public:
    explicit KYxVirtualComponent(const TQuRef<WoRxVirtualComponent>& component = {});

    const TQuRef<WoRxVirtualComponent>& GetComponent() const { return m_component; }

private:
    TQuValue<TQuRef<WoRxVirtualComponent>> m_component{this, {}, "component"};
};
