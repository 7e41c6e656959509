#include "DebugCommands/Dump/DumpDocGraphManager.h"

#include "DebugCommands/Dump/Resources.h"
#include "JAx/ProcessCreator.h"
#include "JAxShared/Util.h"
#include "Windows/Text/Format.h"

#include <algorithm>

namespace {
bool HasToolFolder()
{
    return !GetGraphvizPath({}).empty();
}

std::string GetGraphFile() // among the temporary ones when nobody has named a folder
{
    const std::string file = "/graphs/dep_graph.dot";
    return HasToolFolder() ? GetGraphvizPath(file) : std::filesystem::temp_directory_path().string() + file;
}

// Fragments lie in others: the outermost tells to which model one belongs.
TQuRef<KYxFragment> GetRootFragment(TQuRef<KYxFragment> fragment)
{
    while (const TQuRef<KYxFragment> parent = fragment ? fragment->GetParentFragment() : nullptr)
        fragment = parent;
    return fragment;
}
} // namespace

std::string GetGraphvizPath(const std::string& suffix)
{
    std::string path;
    JAxSharedUtil::GetEnvVar("_GRAPHVIZ_BIN", path);
    path += suffix;
    std::ranges::replace(path, '\\', '/');
    return path;
}

std::wstring QuoteForCommandLine(const std::string& path)
{
    const std::wstring text = FromUtf8(path);
    return text.find(L' ') == std::wstring::npos ? text : L'"' + text + L'"';
}

QVxDumpDocGraphManager::QVxDumpDocGraphManager(const QVxDumpDocGraphOptions* options,
                                               const QVxDumpDocNodeFilters* filters)
    : m_options(options), m_filters(filters), m_dumper(GetGraphFile(), &m_callback)
{
    ApplyOptions();
    ApplyFilters();
}

void QVxDumpDocGraphManager::ApplyOptions()
{
    using enum QVxDocGraphDumper::EOption;
    m_predecessorDepth = m_options->PredecessorDepth;
    m_successorDepth = m_options->SuccessorDepth;
    m_dumper.SetOption(SubfragmentsAsClusters, m_options->UseGrouping);
    m_dumper.SetOption(ShadeSubfragments, m_options->UseShading);
    m_dumper.SetOption(HighlightNew, m_options->HighlightNewlyAddedNodesAndConnections);
    m_dumper.SetOption(CompactLabels, m_options->RemoveExtraneousInformationFromNodes);
    m_dumper.SetOption(OnlyConnectedNodes, m_options->HideNodesWithNoVisibleConnections);
}

bool QVxDumpDocGraphManager::ApplyFilters()
{
    using enum QVxDocGraphDumper::EOption;
    bool hasChanged = false;
    for (const auto& [option, isOn] : {
             std::pair(IncludeHealthy, m_filters->ShowHealthyNodes),
             std::pair(IncludeComatose, m_filters->ShowComatoseNodes),
             std::pair(IncludeSick, m_filters->ShowSickNodes),
             std::pair(IncludeDead, m_filters->ShowDeadNodes),
             std::pair(IncludeConsistent, m_filters->ShowConsistentNodes),
             std::pair(IncludeEdited, m_filters->ShowEditedNodes),
             std::pair(IncludeBehind, m_filters->ShowBehindNodes),
             std::pair(IncludeSuppressed, m_filters->ShowSuppressedNodes),
             std::pair(IncludeNotConsistent, m_filters->ShowNotConsistentNodes),
             std::pair(IncludeNotEdited, m_filters->ShowNotEditedNodes),
             std::pair(IncludeNotBehind, m_filters->ShowNotBehindNodes),
             std::pair(IncludeNotSuppressed, m_filters->ShowNotSuppressedNodes),
         })
        hasChanged |= m_dumper.SetOption(option, isOn);
    return hasChanged;
}

bool QVxDumpDocGraphManager::SetRootFragment(const TQuRef<KYxFragment>& fragment)
{
    const TQuRef<KYxFragment> root = GetRootFragment(fragment);
    if (root == m_rootFragment)
        return false;
    m_rootFragment = root;
    m_callback.SetRootFragment(root);
    return true;
}

bool QVxDumpDocGraphManager::Enter(const TQuRef<KYxFragment>& fragment)
{
    if (!SetRootFragment(fragment))
        return false;
    CloseGraphViewer();
    m_dumper.Clear();
    return true;
}

void QVxDumpDocGraphManager::ShowFragment(const TQuRef<KYxFragment>& fragment, const TQuRef<KYxNode>& selected)
{
    if (!fragment)
        return;
    Enter(fragment);
    m_dumper.AddFragment(fragment, m_options->DoNotExpandNodesAcrossSubFragments);
    if (selected)
        m_dumper.MarkSelected(selected);
    WriteAndShowGraph();
}

void QVxDumpDocGraphManager::ShowNode(const TQuRef<KYxNode>& node)
{
    ShowNode(node, m_predecessorDepth, m_successorDepth);
}

void QVxDumpDocGraphManager::ShowNode(const TQuRef<KYxNode>& node, int32_t predecessorDepth, int32_t successorDepth)
{
    if (!node)
        return;
    if (!Enter(node->GetFragment()))
        CloseGraphViewer();
    m_dumper.AddNode(node, uint32_t(predecessorDepth), uint32_t(successorDepth),
                     m_options->DoNotExpandNodesAcrossSubFragments);
    m_dumper.MarkSelected(node);
    WriteAndShowGraph();
}

void QVxDumpDocGraphManager::ShowNodeWithAllConnections(const TQuRef<KYxNode>& node)
{
    if (!node)
        return;
    const bool ownFragmentOnly = m_options->DoNotExpandNodesAcrossSubFragments;
    if (!Enter(node->GetFragment()))
        CloseGraphViewer();
    m_dumper.AddNode(node, 0, 0, ownFragmentOnly);
    m_dumper.AddAllDependencies(node, ownFragmentOnly);
    m_dumper.AddAllDependents(node, ownFragmentOnly);
    m_dumper.MarkSelected(node);
    WriteAndShowGraph();
}

void QVxDumpDocGraphManager::ExpandPredecessors(const TQuRef<KYxNode>& node)
{
    if (m_isGraphShown)
        ShowNode(node, m_predecessorDepth, m_options->ExpandNodesOnlyInTheDirectionOfTraversal ? 0 : m_successorDepth);
}

void QVxDumpDocGraphManager::ExpandSuccessors(const TQuRef<KYxNode>& node)
{
    if (m_isGraphShown)
        ShowNode(node, m_options->ExpandNodesOnlyInTheDirectionOfTraversal ? 0 : m_predecessorDepth, m_successorDepth);
}

void QVxDumpDocGraphManager::Reset()
{
    CloseGraphViewer();
    m_dumper.Clear();
    m_isGraphShown = false;
    SetRootFragment({});
}

void QVxDumpDocGraphManager::WriteAndShowGraph()
{
    m_isGraphShown = true;
    const std::string file = GetGraphFile();
    if (!m_dumper.WriteFile()) { // the viewer would show the last one
        JAxResult(MSG_GRAPH_UNWRITTEN, {FromUtf8(file)}).PostResult();
        return;
    }
    const std::string viewer = HasToolFolder() ? GetGraphvizPath("/bin/dotty.exe") : "dotty"; // that of the desktop
    JAxProcessCreator(QuoteForCommandLine(viewer) + L' ' + QuoteForCommandLine(file), JAxProcessCreator::NewConsole);
}

// The viewer runs in a process of its own, which knows nothing of us.
void QVxDumpDocGraphManager::CloseGraphViewer()
{
    JAxProcessCreator(QuoteForCommandLine(GetGraphvizPath("/Process.exe")) + L" -k lefty.exe",
                      JAxProcessCreator::NoWindow);
}
