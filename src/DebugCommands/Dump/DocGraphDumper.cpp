/*
 * Collects nodes and their dependencies as attribute maps and writes them as a Graphviz graph. The
 * Add methods choose nodes and hand them to Record, which describes the new ones and then links
 * them to all that is recorded. WriteFile lets Writer filter the nodes, nest them by fragment and
 * finish their attributes, before it writes the edges between those shown. Nodes and edges stay
 * recorded between writes until Clear, while the marks "new" and "selected" are used up when their
 * node or edge is written.
 */
#include "DebugCommands/Dump/DocGraphDumper.h"

#include "Control/Hosted/ActivatorContext.h"
#include "JAx/String.h"
#include "VOData/SceneNodeUtil.h"

#include <fstream>
#include <unordered_set>

namespace {
// A backslash and an n, not a line feed: the graph language turns the pair into a new line.
constexpr const char* kLineBreak = "\\n"; // inside a label

// Names may hold what ends a text or begins a code of the language, and letters that viewers don't expect.
std::string EscapeForGraph(std::wstring_view text)
{
    // Quotes and backslashes get a backslash, ampersands and characters above 0x7E become numeric
    // codes, and control characters become blanks. So A"é turns into A\"&#233;.
    std::string escaped;
    for (const wchar_t c : text)
        if (c == L'"' || c == L'\\')
            escaped += {'\\', char(c)};
        else if (c == L'&' || c > 0x7E)
            escaped += "&#" + std::to_string(uint32_t(c)) + ";";
        else
            escaped += c < L' ' ? ' ' : char(c);
    return escaped;
}

// A missing attribute reads as an empty text, which matches SetAttribute, where an empty value
// removes the entry.
std::string GetAttribute(const std::map<std::string, std::string>& attributes, const std::string& name)
{
    const auto found = attributes.find(name);
    return found == attributes.end() ? std::string() : found->second;
}

void SetAttribute(std::map<std::string, std::string>& attributes, const std::string& name, const std::string& value)
{
    // Removing instead of storing an empty value keeps the attribute out of the file, so that the
    // default of the graph applies there.
    if (value.empty())
        attributes.erase(name);
    else
        attributes[name] = value;
}

using Neighbours = std::vector<TQuRef<KYxNode>> (*)(const KYxNode& node);

// Has the signature of Neighbours, so that one walk serves both directions.
std::vector<TQuRef<KYxNode>> GetDependencies(const KYxNode& node)
{
    return KYxFragment::GetImmediateDependencies(node);
}

std::vector<TQuRef<KYxNode>> GetDependents(const KYxNode& node)
{
    return KYxFragment::GetImmediateDependents(node);
}

// Adds what can be reached in so many steps, the nearest first: so each node is met once, with all that is left of the
// depth.
void CollectNeighbours(const TQuRef<KYxNode>& start, uint32_t depth, Neighbours getNeighbours,
                       const TQuRef<KYxFragment>& only, std::vector<TQuRef<KYxNode>>& nodes)
{
    // The start counts as seen, so a cycle that leads back to it doesn't add it again.
    std::unordered_set<TQuRef<KYxNode>> seen{start};
    std::vector<TQuRef<KYxNode>> last{start};
    // Each round goes one step further. If A depends on B and B on C, depth 1 from A adds B, and
    // depth 2 adds B, then C. An empty round ends the walk early, so a very large depth does no
    // harm.
    for (; depth && !last.empty(); --depth) {
        std::vector<TQuRef<KYxNode>> next;
        for (const TQuRef<KYxNode>& node : last)
            for (const TQuRef<KYxNode>& neighbour : getNeighbours(*node))
                if ((!only || neighbour->GetFragment() == only) && seen.insert(neighbour).second)
                    next.push_back(neighbour);
        nodes.insert(nodes.end(), next.begin(), next.end());
        last = std::move(next);
    }
}
} // namespace

QVxDocGraphDumper::QVxDocGraphDumper(const std::string& path, const QVxDGDCallback* callback)
    : m_path(path), m_callback(callback)
{
}

void QVxDocGraphDumper::Clear()
{
    m_nodes.clear();
    m_edges.clear();
}

bool QVxDocGraphDumper::SetOption(int option, bool isOn)
{
    // Tells the caller whether the new value differs from the old one.
    const bool changes = m_options[size_t(option)] != isOn;
    m_options[size_t(option)] = isOn;
    return changes;
}

bool QVxDocGraphDumper::IsFiltering() const
{
    // Relies on the filter options being numbered without a gap from IncludeHealthy to
    // IncludeNotSuppressed, with no other kind of option among them.
    for (size_t option = IncludeHealthy; option <= IncludeNotSuppressed; ++option)
        if (!m_options[option])
            return true;
    return false;
}

bool QVxDocGraphDumper::IsNodeShown(const TQuRef<KYxNode>& node, const KYxNodeStatus& status) const
{
    // Picks the option that fits the node's state: of a pair, the first if the state holds, else
    // the second.
    const auto passes = [&](size_t ifTrue, size_t ifFalse, bool is) { return m_options[is ? ifTrue : ifFalse]; };
    const std::map<KYxNodeStatus::EHealth, size_t> options{{KYxNodeStatus::Healthy, IncludeHealthy},
                                                           {KYxNodeStatus::Comatose, IncludeComatose},
                                                           {KYxNodeStatus::Sick, IncludeSick},
                                                           {KYxNodeStatus::Dead, IncludeDead}};
    // The option for the node's health must be on, and so must at least one of the four that fit
    // its other states. A healthy node that is consistent, not edited, not behind and not
    // suppressed passes with IncludeHealthy and IncludeNotEdited alone.
    return m_options[options.at(status.health)] &&
           (passes(IncludeConsistent, IncludeNotConsistent, status.IsConsistent()) ||
            passes(IncludeEdited, IncludeNotEdited, status.isEdited) ||
            passes(IncludeBehind, IncludeNotBehind, status.isBehind) ||
            passes(IncludeSuppressed, IncludeNotSuppressed, !node->IsUnsuppressed()));
}

KYxNodeStatus QVxDocGraphDumper::GetStatus(const TQuRef<KYxNode>& node) const
{
    // A node without a component gets a default status.
    const TQuRef<KYxComponent> component = KYxComponent::Of(*node);
    if (!component)
        return {};
    // The statuses of a component are worked out together at the first question and kept for its
    // other nodes. Record and WriteFile empty this store before and after their work, so that no
    // status outlives a change of the model.
    auto found = m_statuses.find(component);
    if (found == m_statuses.end())
        found = m_statuses.emplace(component, KYxNodeStatuses(*component)).first;
    return found->second.Get(node);
}

// --- What is in the graph -------------------------------------------------------------------------------------------

QVxDocGraphDumper::Attributes QVxDocGraphDumper::Describe(const TQuRef<KYxNode>& node) const
{
    static const std::map<KYxNodeStatus::EHealth, std::string> kHealth{{KYxNodeStatus::Healthy, "Healthy"},
                                                                       {KYxNodeStatus::Sick, "Sick"},
                                                                       {KYxNodeStatus::Comatose, "Comatose"},
                                                                       {KYxNodeStatus::Dead, "Dead"}};
    const KYxNodeStatus status = GetStatus(node);
    // Each state has a fixed place, in the order C, E, B, S, and a dash where it doesn't hold: a
    // consistent, suppressed node gives "C--S".
    std::string compute = "----";
    const std::pair<bool, char> marks[] = {
        {status.IsConsistent(), 'C'}, {status.isEdited, 'E'}, {status.isBehind, 'B'}, {!node->IsUnsuppressed(), 'S'}};
    for (size_t i = 0; i < std::size(marks); ++i)
        if (marks[i].first)
            compute[i] = marks[i].second;

    Attributes attributes;
    SetAttribute(attributes, "ID", std::to_string(node->GetNodeId()));
    SetAttribute(attributes, "Class_Name", JAx::MakeNarrowString(node->GetMeta()->GetName()));
    // The label can hold any character and is escaped here, since WriteAttributes puts values
    // between quotes as they are.
    SetAttribute(attributes, "Browser_Label", EscapeForGraph(QVxActivatorContext::GetBrowserLabel(node)));
    SetAttribute(attributes, "Node_Type",
                 kyx::IsDirectedConstraint(*node)     ? "Directed Constraint"
                 : kyx::IsUndirectedConstraint(*node) ? "Undirected Constraint"
                                                      : "State");
    SetAttribute(attributes, "Health_Status", kHealth.at(status.health));
    SetAttribute(attributes, "Compute_Status", compute);
    // Lasts until the node is first written; PrepareNode then removes it.
    SetAttribute(attributes, "status", "new");
    return attributes;
}

void QVxDocGraphDumper::Record(const Nodes& nodes)
{
    m_statuses.clear();
    // An id that is already recorded keeps its attributes, so a node may occur twice in the list
    // or come again in a later call.
    for (const TQuRef<KYxNode>& node : nodes)
        if (const uint32_t id = m_callback->GetNodeId(node); !m_nodes.contains(id))
            m_nodes.emplace(id, Describe(node));
    // Needs a pass of its own: AddEdge drops an edge unless both ends are recorded, so all nodes
    // must be in before the first is connected.
    for (const TQuRef<KYxNode>& node : nodes)
        Connect(node);
    m_statuses.clear();
}

void QVxDocGraphDumper::Connect(const TQuRef<KYxNode>& node)
{
    // Both directions are needed, because a new node may depend on nodes recorded by earlier calls
    // or be what they depend on.
    for (const TQuRef<KYxNode>& dependency : KYxFragment::GetImmediateDependencies(*node))
        AddEdge(dependency, node);
    for (const TQuRef<KYxNode>& dependent : KYxFragment::GetImmediateDependents(*node))
        AddEdge(node, dependent);
}

void QVxDocGraphDumper::AddEdge(const TQuRef<KYxNode>& tail, const TQuRef<KYxNode>& head)
{
    // Edges run from the dependency to the node that depends on it. One found from both ends is
    // stored once, and try_emplace leaves the attributes of a known edge alone.
    const std::pair edge(m_callback->GetNodeId(tail), m_callback->GetNodeId(head));
    if (m_nodes.contains(edge.first) && m_nodes.contains(edge.second))
        m_edges.try_emplace(edge, Attributes{{"status", "new"}});
}

void QVxDocGraphDumper::AddNode(const TQuRef<KYxNode>& node, uint32_t predecessorDepth, uint32_t successorDepth,
                                bool ownFragmentOnly)
{
    // Null means no limit to a fragment.
    const TQuRef<KYxFragment> only = ownFragmentOnly ? node->GetFragment() : nullptr;
    // The node itself comes first, since the walks leave out their start. One that is reached in
    // both directions is listed twice, which Record tolerates.
    Nodes nodes{node};
    CollectNeighbours(node, predecessorDepth, GetDependencies, only, nodes);
    CollectNeighbours(node, successorDepth, GetDependents, only, nodes);
    Record(nodes);
}

void QVxDocGraphDumper::AddFragment(const TQuRef<KYxFragment>& fragment, bool thisFragmentOnly)
{
    const Nodes nodes = fragment->GetNodes();
    Record(nodes);
    // Goes down as far as the callback names child fragments; with a callback that gives none,
    // only this fragment is recorded.
    if (!thisFragmentOnly)
        for (const TQuRef<KYxNode>& node : nodes)
            if (const TQuRef<KYxFragment> child = m_callback->GetChildFragment(node))
                AddFragment(child, false);
}

void QVxDocGraphDumper::AddAllDependencies(const TQuRef<KYxNode>& node, bool ownFragmentOnly)
{
    // The list is complete before foreign nodes are dropped from it. AddNode instead drops them
    // during its walk and so doesn't get past them.
    Nodes nodes = KYxFragment::GetAllDependencies(*node);
    if (ownFragmentOnly)
        std::erase_if(nodes, [&](const auto& each) { return each->GetFragment() != node->GetFragment(); });
    Record(nodes);
}

void QVxDocGraphDumper::AddAllDependents(const TQuRef<KYxNode>& node, bool ownFragmentOnly)
{
    // Filtered after the search, as in AddAllDependencies.
    Nodes nodes = KYxFragment::GetAllDependents(*node);
    if (ownFragmentOnly)
        std::erase_if(nodes, [&](const auto& each) { return each->GetFragment() != node->GetFragment(); });
    Record(nodes);
}

void QVxDocGraphDumper::MarkSelected(const TQuRef<KYxNode>& node)
{
    // Does nothing for a node that isn't recorded. The mark replaces "new" and holds until the
    // node is next written.
    if (const auto found = m_nodes.find(m_callback->GetNodeId(node)); found != m_nodes.end())
        found->second["status"] = "selected";
}

// --- The file -------------------------------------------------------------------------------------------------------

class QVxDocGraphDumper::Writer
{
public:
    Writer(QVxDocGraphDumper& dumper, std::ostream& file) : m_dumper(dumper), m_file(file) {}

    void Write()
    {
        m_file << "digraph G\n{\n";
        m_level = 1;
        for (const char* line :
             {"node [fontname = Helvetica];", "fontname = Helvetica;", "remincross = true;", "ranksep = 1.0;"})
            Line(line);
        // Must come before WriteEdges, which writes only edges whose two ends are in m_shown,
        // filled here.
        WriteNodes();
        WriteEdges();
        m_file << "}\n";
    }

private:
    // What belongs to a fragment: its nodes, and the fragments below them.
    struct Tree
    {
        Nodes nodes;
        std::vector<TQuRef<KYxFragment>> fragments;
    };

    void Line(const std::string& text) { m_file << std::string(m_level, '\t') << text << "\n"; }

    void WriteAttributes(const std::string& name, const Attributes& attributes)
    {
        // Gives lines such as node12 [ID = "12", ]; where the language allows the last comma.
        // Values must already be escaped.
        std::string text = name + " [";
        for (const auto& [attribute, value] : attributes)
            text += attribute + " = \"" + value + "\", ";
        Line(text + "];");
    }

    void WriteNodes()
    {
        // The ids at either end of a recorded edge, for the option OnlyConnectedNodes.
        std::unordered_set<uint32_t> connected;
        for (const auto& [edge, attributes] : m_dumper.m_edges)
            connected.insert({edge.first, edge.second});
        std::map<TQuRef<KYxFragment>, Tree> trees;
        std::vector<TQuRef<KYxFragment>> roots;
        for (const auto& [id, attributes] : m_dumper.m_nodes) {
            // The graph keeps ids, so a node deleted since it was recorded is no longer found and
            // is left out.
            const TQuRef<KYxNode> node = m_dumper.m_callback->GetNodeById(id);
            if (!node || !m_dumper.IsNodeShown(node, m_dumper.GetStatus(node)))
                continue; // or deleted
            m_shown.insert(id);
            if (m_dumper.m_options[OnlyConnectedNodes] && !connected.contains(id))
                continue;
            TQuRef<KYxFragment> fragment = m_dumper.m_callback->GetNodeFragmentById(id);
            trees[fragment].nodes.push_back(node);
            // Hangs the fragment below its parent, that one below its own, and so on up to a root,
            // so that fragments without shown nodes still link their children to the tree. If one
            // is already listed, so are those above it, and the climb can stop.
            for (; fragment; fragment = fragment->GetParentFragment()) {
                const TQuRef<KYxFragment> parent = fragment->GetParentFragment();
                auto& siblings = parent ? trees[parent].fragments : roots;
                if (std::ranges::count(siblings, fragment))
                    break;
                siblings.push_back(fragment);
            }
        }
        // With nothing to show the graph stays empty, but the file is still complete.
        if (roots.empty())
            return;
        const TQuRef<KYxFragment> root = roots.front();
        size_t order = 0;
        // Numbers from 1 the nodes that lie directly in the root; labels of nodes without a number
        // leave the order out.
        for (const TQuRef<KYxNode>& node : root->SortNodesComputeOrder(trees[root].nodes))
            m_dumper.m_nodes.at(m_dumper.m_callback->GetNodeId(node))["Compute_Order"] = std::to_string(++order);
        WriteFragment(root, trees);
    }

    void WriteFragment(const TQuRef<KYxFragment>& fragment, const std::map<TQuRef<KYxFragment>, Tree>& trees)
    {
        const TQuRef<KYxNode> progenitor = fragment->GetProgenitorNode();
        const bool isShaded = !progenitor || m_dumper.m_options[ShadeSubfragments];
        const bool isCluster = !progenitor || m_dumper.m_options[SubfragmentsAsClusters];
        // The grey starts at 100 and falls by 10 with each shaded level: gray90, gray80, gray70,
        // gray60, after which it begins again at 90.
        if (isShaded)
            m_grey = m_grey == 60 ? 90 : m_grey - 10;
        // Graphviz draws a labelled box only round subgraphs whose name begins with "cluster";
        // others merely share their defaults.
        Line((isCluster ? "subgraph cluster" : "subgraph subgraph") +
             std::to_string(VOxSceneNodeUtil::GetAddress(*fragment)));
        Line("{");
        ++m_level;
        if (isCluster) {
            const std::string label = progenitor ? "Subfragment of Node " + std::to_string(progenitor->GetNodeId()) +
                                                       " " + JAx::MakeNarrowString(progenitor->GetMeta()->GetName())
                                                 : "Root Fragment";
            Line("fontsize = 16;");
            Line("color = \"black\";");
            Line("label = \"" + label + "\";");
        }
        // A default for the nodes that follow in this subgraph, so it has to stand before them.
        // Those without a colour of their own take this grey.
        Line("node [style = filled, color = \"gray" + std::to_string(m_grey) + "\"];");
        // The entry exists, because WriteNodes makes one for each fragment that it hangs into the
        // tree.
        const Tree& tree = trees.at(fragment);
        for (const TQuRef<KYxNode>& node : tree.nodes) {
            const uint32_t id = m_dumper.m_callback->GetNodeId(node);
            PrepareNode(m_dumper.m_nodes.at(id));
            WriteAttributes("node" + std::to_string(id), m_dumper.m_nodes.at(id));
        }
        for (const TQuRef<KYxFragment>& child : tree.fragments)
            WriteFragment(child, trees);
        --m_level;
        if (isShaded)
            m_grey += 10;
        Line("}");
    }

    void WriteEdges()
    {
        for (auto& [edge, attributes] : m_dumper.m_edges) {
            // Skipped edges keep their status, so one can still be highlighted when both its ends
            // are shown in a later file.
            if (!m_shown.contains(edge.first) || !m_shown.contains(edge.second))
                continue;
            const bool isNew = GetAttribute(attributes, "status") == "new" && m_dumper.m_options[HighlightNew];
            SetAttribute(attributes, "color", isNew ? "slategray" : "darkslategray");
            SetAttribute(attributes, "style", isNew ? "bold" : "");
            // Used up now: in the next file this edge is no longer new, whether or not it was
            // highlighted.
            SetAttribute(attributes, "status", "");
            WriteAttributes("node" + std::to_string(edge.first) + " -> node" + std::to_string(edge.second), attributes);
        }
    }

    std::string GetLabel(const Attributes& attributes) const
    {
        const bool isCompact = m_dumper.m_options[CompactLabels];
        const auto get = [&](const char* name) { return GetAttribute(attributes, name); };
        const std::string order = get("Compute_Order");
        const std::string name = get("Browser_Label");
        std::string label;
        // The short form, for node 12 with order 3: "12", class, line break, "(Healthy)", line
        // break, "C---, 3", with the browser label on a line of its own if there is one.
        if (isCompact) {
            label = get("ID") + " " + get("Class_Name") + kLineBreak;
            if (!name.empty())
                label += name + kLineBreak;
            label += "(" + get("Health_Status") + ")" + kLineBreak + get("Compute_Status");
            return order.empty() ? label : label + ", " + order;
        }
        label = "ID: " + get("ID") + kLineBreak + "Class: " + get("Class_Name") + kLineBreak;
        if (!name.empty())
            label += "Browser Label: " + name + kLineBreak;
        // The same node ends here with "State (Healthy)", line break, "Compute Status, Order:
        // C---, 3", or with "Compute Status: C---" if it has no order.
        label += get("Node_Type") + " (" + get("Health_Status") + ")" + kLineBreak + "Compute Status";
        return order.empty() ? label + ": " + get("Compute_Status")
                             : label + ", Order: " + get("Compute_Status") + ", " + order;
    }

    void PrepareNode(Attributes& attributes) const
    {
        struct Colors
        {
            std::string fill, selected;
        };
        static const std::map<std::string, Colors> kColors{{"Dead", {"gray0", "gray40"}},
                                                           {"Sick", {"firebrick4", "firebrick1"}},
                                                           {"Comatose", {"darkolivegreen4", "olivedrab3"}},
                                                           {"Healthy", {"royalblue4", "royalblue1"}}};
        const Colors& colors = kColors.at(GetAttribute(attributes, "Health_Status"));
        // Read before the end of the method removes it.
        const std::string status = GetAttribute(attributes, "status");
        SetAttribute(attributes, "label", GetLabel(attributes));
        const std::string type = GetAttribute(attributes, "Node_Type");
        SetAttribute(attributes, "shape",
                     type == "State"                 ? "ellipse"
                     : type == "Directed Constraint" ? "box"
                                                     : "diamond");
        SetAttribute(attributes, "style", "filled");
        // New nodes stand out only if the option is on, selected ones in either case.
        if (status == "new" && m_dumper.m_options[HighlightNew]) {
            SetAttribute(attributes, "fontcolor", "white");
            SetAttribute(attributes, "color", colors.fill);
        } else if (status == "selected") {
            SetAttribute(attributes, "fontcolor", "white");
            SetAttribute(attributes, "color", colors.selected);
        } else { // on the grey of its fragment
            SetAttribute(attributes, "fontcolor", colors.fill);
            // Removes the colour left by an earlier file, which would otherwise hide the grey.
            SetAttribute(attributes, "color", "");
        }
        SetAttribute(attributes, "status", "");
    }

    QVxDocGraphDumper& m_dumper;
    std::ostream& m_file;
    size_t m_level = 0;
    int m_grey = 100;
    std::unordered_set<uint32_t> m_shown;
};

bool QVxDocGraphDumper::WriteFile()
{
    std::error_code error;
    // Failure isn't reported here: if the folder is missing after all, the file can't be opened
    // and the result is false.
    std::filesystem::create_directories(m_path.parent_path(), error);
    std::ofstream file(m_path);
    m_statuses.clear();
    Writer(*this, file).Write();
    m_statuses.clear();
    // Closing writes out what is still buffered, so the check after it covers those errors too.
    file.close();
    return !file.fail();
}
