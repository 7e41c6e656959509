// Shows the dependencies of nodes in the graph viewer, and lets the user follow them from node to node.
#pragma once

#include "DebugCommands/Dump/DebugNodesCallback.h"
#include "DebugCommands/Dump/DumpDocOptions.h"

// The folder of the graph tools, as the switch _GRAPHVIZ_BIN names it, with the suffix behind it.
std::string GetGraphvizPath(const std::string& suffix);
std::wstring QuoteForCommandLine(const std::string& path); // when there are blanks in it

class QVxDumpDocGraphManager
{
public:
    // Both records belong to the caller.
    QVxDumpDocGraphManager(const QVxDumpDocGraphOptions* options, const QVxDumpDocNodeFilters* filters);
    QVxDumpDocGraphManager(const QVxDumpDocGraphManager&) = delete;
    QVxDumpDocGraphManager& operator=(const QVxDumpDocGraphManager&) = delete;
    virtual ~QVxDumpDocGraphManager() = default;

    // The records have changed. What is shown follows with the next graph.
    void ApplyOptions();
    bool ApplyFilters(); // whether other nodes are shown now

    // Each adds to the graph that is shown, unless the nodes belong to another model.
    void ShowFragment(const TQuRef<KYxFragment>& fragment, const TQuRef<KYxNode>& selected = {});
    void ShowNode(const TQuRef<KYxNode>& node); // with its surroundings
    void ShowNodeWithAllConnections(const TQuRef<KYxNode>& node);
    // The user has come to the node from one that needs it, or that it needs. Nothing happens before a graph is shown.
    void ExpandPredecessors(const TQuRef<KYxNode>& node);
    void ExpandSuccessors(const TQuRef<KYxNode>& node);
    bool IsGraphShown() const { return m_isGraphShown; }
    void Reset(); // closes the viewer and forgets the graph

    // Whose nodes are meant. True when that is another model than before.
    bool SetRootFragment(const TQuRef<KYxFragment>& fragment);
    const QVxDebugNodesCallback& GetNodesCallback() const { return m_callback; }
    const QVxDocGraphDumper& GetDumper() const { return m_dumper; } // says which nodes the filters let pass

private:
    bool Enter(const TQuRef<KYxFragment>& fragment); // true: of another model, and the graph is empty
    void ShowNode(const TQuRef<KYxNode>& node, int32_t predecessorDepth, int32_t successorDepth);
    void WriteAndShowGraph();
    static void CloseGraphViewer();

    const QVxDumpDocGraphOptions* m_options;
    const QVxDumpDocNodeFilters* m_filters;
    bool m_isGraphShown = false;
    TQuRef<KYxFragment> m_rootFragment;
    QVxDebugNodesCallback m_callback;
    int32_t m_predecessorDepth = 0, m_successorDepth = 0;
    QVxDocGraphDumper m_dumper;
};
