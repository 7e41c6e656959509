// Names a face, an edge or a vertex from which a feature is made, for dumps.
#pragma once

#include "ky/Assembly/OccurrencePath.h"
#include "ky/Part/Feature.h"
#include "ky/WorkFeature/WorkReference.h"
#include "tqu/DumpRef.h"

class KYxBrepId : public IDumpObj
{
public:
    KYxBrepId(const TQuRef<KYxFeature>& feature, KYxWorkReference reference)
        : m_feature(feature), m_reference(std::move(reference))
    {
    }

    const TQuRef<KYxFeature>& GetFeature() const { return m_feature; } // empty when it is gone
    const KYxWorkReference& GetReference() const { return m_reference; }
    TQuRef<KYxBody> GetBody() const;   // also that of a component
    KYxOccurrencePath GetPath() const; // to that component
    VYxENTITY GetEntity() const;       // of the body as it was before the feature; empty when it has lost it
    bool IsLost() const;

    std::vector<std::wstring> Dump_Name() const override;
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override;
    void Dump_Attributes(TQuDumpAttrs& attributes) const override;
    bool Dump_IsTemporary() const override { return true; }

private:
    TQuRef<KYxFeature> m_feature;
    KYxWorkReference m_reference;
};
