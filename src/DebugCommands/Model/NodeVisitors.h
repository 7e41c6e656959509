// What developers see of a node of the model: names and values, by the kind of the node.
#pragma once

#include "WyKernel/NodeVisitor.h"
#include "ky/Assembly/Assembly.h"

using QVxDebugInfo = std::vector<std::pair<std::wstring, std::wstring>>;

std::wstring FormatAddress(const TQuIDed& object); // as all dumps write it, see VOxSceneNodeUtil::GetAddress

// Its states, and the data of its kind.
class DebugVisitor : public KYxNodeVisitorWYKernel
{
public:
    const QVxDebugInfo& GetInfo() const { return m_info; }

    void Visit(KYxNode* node) override;
    void Visit(KYxComponentInstance* instance) override;
    void Visit(KYxComponentDef* definition) override;
    void Visit(KYxWeldFeature* weld) override;

private:
    void Add(std::wstring name, std::wstring value) { m_info.emplace_back(std::move(name), std::move(value)); }

    QVxDebugInfo m_info;
};

// What stands around it: its place in the history and in transcripts, the sizes of a weld, and of a component all that
// an assembly knows of the places in it.
class AdvanceDebugVisitor : public KYxNodeVisitorWYKernel
{
public:
    QVxDebugInfo TakeInfo() { return std::exchange(m_info, {}); }

    void DumpComponent(const TQuRef<KYxComponent>& component); // does nothing without one

    void Visit(KYxNode* node) override;
    void Visit(KYxComponentInstance* instance) override;
    void Visit(KYxComponentDef* definition) override;
    void Visit(KYxWeldFeature* weld) override;

private:
    void Add(std::wstring name, std::wstring value = {}) { m_info.emplace_back(std::move(name), std::move(value)); }
    void DumpOccurrences(const KYxAssembly& assembly);
    void DumpSnapshot(const TQuRef<KYxAssembly>& assembly);

    QVxDebugInfo m_info;
};
