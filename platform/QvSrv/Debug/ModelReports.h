// Reports for developers: how a model names its geometry, and what depends on it.
#pragma once

#include "ky/Assembly/Assembly.h"

// Of an assembly: that of all its parts.
std::wstring DebugMainNameTable(const KYxComponent& component);  // the names of faces, edges and vertices
std::wstring DebugFaceMergeData(const KYxComponent& component);  // the features whose faces each body has
std::wstring DebugNameReferences(const KYxComponent& component); // the names that features refer to

// The assemblies of a document in which a component stands, directly or in others.
class KYxAssemblyDAG
{
public:
    bool IncludeDependers(const TQuRef<KYxComponent>& component, const TQuRef<KYxComponent>& document);
    std::wstring OutputDebug() const;

private:
    struct Depender
    {
        TQuRef<KYxAssembly> assembly;
        TQuRef<KYxComponentInstance> instance; // that shows the component, or an assembly with it
    };
    std::vector<Depender> m_dependers; // the nearest to the document first
};

// Writes the nodes with what they are made from into a file of the temporary folder. False when that fails; the path is
// then that of the file that couldn't be written.
bool KYxNodeUtilXmlGenFragmentNodes(const KYxFragment& fragment, std::wstring& path);
