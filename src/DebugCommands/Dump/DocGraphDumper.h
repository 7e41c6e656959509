// Collects a part of a model's dependency graph and writes it for graph viewers, in the DOT language.
#pragma once

#include "ky/NodeStatus.h"

#include <bitset>
#include <filesystem>

// Leads from the ids that the dumper keeps to nodes and their fragments.
class QVxDGDCallback
{
public:
    virtual ~QVxDGDCallback() = default;

    virtual TQuRef<KYxNode> GetNodeById(uint32_t id) const = 0; // empty when there is none
    virtual uint32_t GetNodeId(const TQuRef<KYxNode>& node) const = 0;
    virtual TQuRef<KYxFragment> GetNodeFragment(const TQuRef<KYxNode>& node) const = 0;
    virtual TQuRef<KYxFragment> GetNodeFragmentById(uint32_t id) const = 0;
    virtual TQuRef<KYxFragment> GetChildFragment(const TQuRef<KYxNode>& node) const = 0; // which AddFragment adds too
    virtual TQuRef<KYxFragment> GetOwnedFragment(const TQuRef<KYxNode>& node) const = 0; // of any kind
    virtual TQuRef<KYxFragment> GetOwnedFragmentById(uint32_t id) const = 0;
};

class QVxDocGraphDumper
{
public:
    enum EOption : int
    {
        ShadeSubfragments,
        SubfragmentsAsClusters,
        // A node is drawn when one of the first four of these lets it pass, and one of the others.
        IncludeHealthy,
        IncludeComatose,
        IncludeSick,
        IncludeDead,
        IncludeConsistent,
        IncludeEdited,
        IncludeBehind,
        IncludeSuppressed,
        IncludeNotConsistent,
        IncludeNotEdited,
        IncludeNotBehind,
        IncludeNotSuppressed,

        HighlightNew, // since the last file
        CompactLabels,
        OnlyConnectedNodes,
        OptionCount
    };

    QVxDocGraphDumper(const std::string& path, const QVxDGDCallback* callback);

    void Clear();
    bool SetOption(int option, bool isOn); // whether that changes it
    bool IsFiltering() const;              // whether some nodes may be left out
    bool IsNodeShown(const TQuRef<KYxNode>& node, const KYxNodeStatus& status) const;

    // Nodes that are there already stay as they are; others are new until the next file.
    void AddNode(const TQuRef<KYxNode>& node, uint32_t predecessorDepth, uint32_t successorDepth, bool ownFragmentOnly);
    void AddFragment(const TQuRef<KYxFragment>& fragment, bool thisFragmentOnly);
    void AddAllDependencies(const TQuRef<KYxNode>& node, bool ownFragmentOnly);
    void AddAllDependents(const TQuRef<KYxNode>& node, bool ownFragmentOnly);
    void MarkSelected(const TQuRef<KYxNode>& node);

    bool WriteFile(); // false when it couldn't be written

private:
    using Attributes = std::map<std::string, std::string>; // without empty ones
    using Nodes = std::vector<TQuRef<KYxNode>>;

    class Writer;

    void Record(const Nodes& nodes);
    Attributes Describe(const TQuRef<KYxNode>& node) const;
    void Connect(const TQuRef<KYxNode>& node);
    void AddEdge(const TQuRef<KYxNode>& tail, const TQuRef<KYxNode>& head);
    KYxNodeStatus GetStatus(const TQuRef<KYxNode>& node) const;

    std::map<uint32_t, Attributes> m_nodes;
    std::map<std::pair<uint32_t, uint32_t>, Attributes> m_edges; // from what is needed to what needs it
    std::filesystem::path m_path;
    const QVxDGDCallback* m_callback;
    std::bitset<OptionCount> m_options;
    mutable std::map<TQuRef<KYxComponent>, KYxNodeStatuses> m_statuses; // while something is added or written
};
