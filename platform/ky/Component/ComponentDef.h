// What all instances of one file in an assembly have in common. It is made when somebody asks, and is never saved: so
// it isn't among the nodes that the assembly's fragment lists.
#pragma once

#include "ky/Assembly/ComponentInstance.h"

class KYxComponentDef : public KYxNode
{
    TQU_META(KYxComponentDef)

public:
    KYxComponentDef(const TQuRef<KYxAssembly>& assembly, std::wstring file);

    static TQuRef<KYxComponentDef> Of(const KYxComponentInstance& instance);

    const std::wstring& GetFile() const { return m_file; }
    TQuRef<KYxComponent> GetComponent() const; // empty while the file is missing
    std::vector<TQuRef<KYxComponentInstance>> GetInstances() const;

    void Accept(KYxNodeVisitorWYKernel& visitor) override;
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override; // its component

private:
    TQuRef<KYxAssembly> m_assembly;
    std::wstring m_file;
};
