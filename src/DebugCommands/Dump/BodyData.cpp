/*
 * Builds the rows of the browser from bodies, lists of collected bodies or a whole document, and
 * makes their texts. The FillTree for a document walks its parts, or its assembly with all
 * components inside, and hands their bodies to the FillTree for plain lists. Both lists of bodies
 * end in a TopologyRows for each body, which nests lumps, shells, faces, loops, coedges, edges and
 * vertices as rows. Rows own their children through Add, and their details are built when first
 * asked for.
 */
#include "DebugCommands/Dump/BodyData.h"

#include "QvSrv/PartDocUtil.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Description.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "tqu/DumpObj.h"

#include <set>

namespace {
using Row = QVxVYxENTITYDebugBodyData;
using enum QVxVYxENTITYDebugBodyData::EKind;

// A source of 0 means none. Address 0x1F alone gives [0X0000001F]; with source 3 it gives
// [0X0000001F <- 0X00000003].
std::wstring FormatAddress(uint32_t address, uint32_t source = 0)
{
    return source ? FormatText(L" [0X%08X <- 0X%08X]", {address, source}) : FormatText(L" [0X%08X]", {address});
}

template <class Entity> std::vector<VYxENTITY> PartsOf(const std::vector<Entity>& entities)
{
    return {entities.begin(), entities.end()};
}
} // namespace

// --- Rows ------------------------------------------------------------------------------------------------------------

std::wstring QVxIDumpDebugBodyData::GetText() const
{
    const std::vector<std::wstring> name = m_object.Dump_Name();
    return name.empty() ? L"[NULL]" : name.front();
}

// For a row that stands for one entity, as opposed to the list of parts below.
QVxVYxENTITYDebugBodyData::QVxVYxENTITYDebugBodyData(EKind kind, const VYxENTITY& entity, uint32_t address)
    : m_kind(kind), m_isWhole(true), m_parts{entity}, m_address(address)
{
}

// For lumps, shells and wires, which are known here by their parts. Their address is a running
// number.
QVxVYxENTITYDebugBodyData::QVxVYxENTITYDebugBodyData(EKind kind, std::vector<VYxENTITY> parts, uint32_t address)
    : m_kind(kind), m_isWhole(false), m_parts(std::move(parts)), m_address(address)
{
}

VYxBODY QVxVYxENTITYDebugBodyData::GetBody() const
{
    // The first part stands for all of them; a row without parts has a null body.
    return m_parts.empty() ? VYxBODY() : vyx::find_owning_entity(m_parts.front());
}

std::wstring QVxVYxENTITYDebugBodyData::GetKindName() const
{
    // Indexed by the value of EKind, so the names have to keep the order of its enumerators.
    static constexpr const wchar_t* kNames[] = {L"Face", L"Edge",  L"Coedge", L"Vertex", L"Loop",
                                                L"Body", L"Shell", L"Lump",   L"Wire"};
    return kNames[size_t(m_kind)];
}

std::wstring QVxVYxENTITYDebugBodyData::GetText() const
{
    // A body at address 1 with label A and source 2 reads: Body (A) [0X00000001 <- 0X00000002].
    return GetKindName() + (m_label.empty() ? L"" : L" (" + m_label + L")") + FormatAddress(m_address, m_source);
}

std::wstring QVxVYxENTITYDebugBodyData::GetDetails() const
{
    if (!m_details) {
        // Set before anything is added, so that an empty result counts as built too. The text is
        // kept from then on, even if the entity changes.
        m_details = L"";
        for (const VYxENTITY& part : m_parts)
            *m_details += part.GetKind() == VYxENTITY::Kind::Loop
                              ? L"loop " + FromUtf8(part.GetId().text) + L": " +
                                    std::to_wstring(vyx::get_all_edges(part).size()) + L" edges\n"
                              : vyx::describe(part);
    }
    return *m_details;
}

QVxVYxVERTEXDebugBodyData::QVxVYxVERTEXDebugBodyData(const VYxVERTEX& vertex, bool isStart)
    : QVxVYxENTITYDebugBodyData(Vertex, vertex, vyx::get_address(vertex)), m_isStart(isStart)
{
}

std::wstring QVxVYxATTRIBDebugBodyData::GetText() const
{
    return L"Attribute" + FormatAddress(m_address);
}

// --- What bodies consist of ------------------------------------------------------------------------------------------

namespace {
// Adds the rows below one body. The counters for shells, wires and coedges run through the whole
// body, so a number isn't used again in the next lump; a new body needs a new object.
class TopologyRows // of one body
{
public:
    using Sources = std::unordered_map<VYxENTITY, VYxENTITY>;

    // The sources map an entity to the one it came from; without them the rows show plain
    // addresses.
    explicit TopologyRows(const VYxBODY& body, Sources sources = {}) : m_body(body), m_sources(std::move(sources)) {}

    Row& AddTo(QVxDebugBodyData& parent, uint32_t address)
    {
        Row& row = parent.Add<Row>(Body, m_body, address);
        uint32_t lumps = 0;
        for (const VYxLump& lump : vyx::get_lumps(m_body)) {
            // A lump row holds the parts of all its shells, so that selecting it can show them
            // together.
            std::vector<VYxENTITY> parts;
            for (const VYxShell& shell : lump.shells)
                for (const VYxENTITY& part : PartsOf(shell))
                    parts.push_back(part);
            Row& ofLump = row.Add<Row>(Lump, std::move(parts), ++lumps);
            for (const VYxShell& shell : lump.shells)
                AddShell(ofLump, shell);
        }
        return row;
    }

private:
    static std::vector<VYxENTITY> PartsOf(const VYxShell& shell)
    {
        // The member hides the template of the same name, hence the leading colons.
        std::vector<VYxENTITY> parts = ::PartsOf(shell.faces);
        for (const VYxWire& wire : shell.wires)
            parts.insert(parts.end(), wire.edges.begin(), wire.edges.end());
        return parts;
    }

    void AddShell(Row& lump, const VYxShell& shell)
    {
        Row& row = lump.Add<Row>(Shell, PartsOf(shell), ++m_shells);
        for (const VYxFACE& face : shell.faces) {
            Row& ofFace = AddEntity(row, Face, face);
            for (const VYxLOOP& loop : vyx::get_all_loops(face)) {
                Row& ofLoop = AddEntity(ofFace, Loop, loop);
                for (const VYxCoedge& coedge : vyx::get_coedges(loop))
                    AddCoedge(ofLoop, coedge.edge);
            }
        }
        for (const VYxWire& wire : shell.wires) {
            // Wires have no loops, so their coedge rows stand directly below them.
            Row& ofWire = row.Add<Row>(Wire, ::PartsOf(wire.edges), ++m_wires);
            for (const VYxEDGE& edge : wire.edges)
                AddCoedge(ofWire, edge);
        }
    }

    void AddCoedge(Row& parent, const VYxEDGE& edge)
    {
        // The coedge row gets a running number and the edge row below it the address of the edge.
        // A cube has 6 faces with 4 coedges each, so 24 coedge rows for 12 edges, and each edge
        // shows up twice.
        Row& row = AddEntity(parent.Add<Row>(Coedge, edge, ++m_coedges), Edge, edge);
        // A missing vertex gets no row. If an edge starts and ends in the same vertex, that vertex
        // gets two, told apart by the flag.
        if (const VYxVERTEX start = vyx::get_start_vertex(edge))
            Complete(row.Add<QVxVYxVERTEXDebugBodyData>(start, true), start);
        if (const VYxVERTEX end = vyx::get_end_vertex(edge))
            Complete(row.Add<QVxVYxVERTEXDebugBodyData>(end, false), end);
    }

    Row& AddEntity(Row& parent, Row::EKind kind, const VYxENTITY& entity) const
    {
        return Complete(parent.Add<Row>(kind, entity, vyx::get_address(entity)), entity);
    }

    Row& Complete(Row& row, const VYxENTITY& entity) const
    {
        // An entity that isn't in the map keeps a row without a source.
        if (const auto source = m_sources.find(entity); source != m_sources.end())
            row.SetSource(vyx::get_address(source->second));
        AddAttributes(row, entity);
        return row;
    }

    static void AddAttributes(QVxDebugBodyData& row, const VYxENTITY& entity)
    {
        const std::vector<VYxAttrib> attribs = vyx::get_all_attribs(entity);
        // Leaves before the group is made, so that no empty one appears.
        if (attribs.empty())
            return;
        QVxDebugBodyData& group = row.Add<QVxDummyDebugBodyData>(L"[Attributes]");
        uint32_t address = 0;
        for (const VYxAttrib& attrib : attribs)
            group.Add<QVxVYxATTRIBDebugBodyData>(attrib, ++address);
    }

    const VYxBODY m_body;
    const Sources m_sources;
    uint32_t m_shells = 0, m_wires = 0, m_coedges = 0;
};

void AddPart(const KYxPart& part, QVxDebugBodyData& parent)
{
    // A body without geometry is left out together with its name. The others are passed on one by
    // one, so the address of each is 1.
    for (const TQuRef<KYxBody>& body : part.GetBodies())
        if (const VYxBODY shape = body->GetGeometry())
            QVxDebugBodyHelpers::FillTree({shape}, parent.Add<QVxDummyDebugBodyData>(body->GetName()));
}

// Each part once, and each body that the assembly has cut with the place where it did.
void AddAssembly(const TQuRef<KYxAssembly>& assembly, QVxDebugBodyData& parent, std::set<TQuRef<KYxComponent>>& known)
{
    for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
        // A suppressed instance counts as having no component and is skipped with all below it.
        const TQuRef<KYxComponent> component = instance->IsSuppressed() ? nullptr : instance->GetComponent();
        // The set is shared by the whole recursion, so a component used in two subassemblies is
        // listed where it is met first.
        if (!component || !known.insert(component).second)
            continue;
        // Parts get a row with the title of their document. An inner assembly gets none: its parts
        // are added to the same parent, which keeps the list flat.
        if (const auto part = TQuRefCast<KYxPart>(component))
            AddPart(*part, parent.Add<QVxDummyDebugBodyData>(KAxDocUtil::DocumentOf(part)->GetTitle()));
        else if (const auto inner = TQuRefCast<KYxAssembly>(component))
            AddAssembly(inner, parent, known);
    }
    const auto scene = VOxDataUtil::GetSceneTagMap().GetScene<WOxAssmNode>(assembly);
    // An assembly without a scene has no cut bodies to show.
    for (const TQuRef<WOxCutBodyNode>& cut : scene ? scene->GetCutBodies() : std::vector<TQuRef<WOxCutBodyNode>>()) {
        const VOxScenePath& place = cut->GetPlace(); // ends with the part, below its instance
        // In a place of 4 nodes, index 3 is the part and index 2 its instance.
        const auto instance = TQuRefCast<WOxComponentInstanceNode>(place[place.GetCount() - 2]);
        // The name of the instance tells apart cuts of the same body in different places, as in
        // Body1(Bracket:2).
        const std::wstring name = cut->GetBody()->GetName() + L"(" + instance->GetComponentInstance()->GetName() + L")";
        QVxDebugBodyHelpers::FillTree(cut->GetModelerBodies(), parent.Add<QVxDummyDebugBodyData>(name));
    }
}
} // namespace

void QVxDebugBodyHelpers::FillTree(const std::vector<VYxBODY>& bodies, QVxDebugBodyData& parent)
{
    // Null bodies take no number: of A, null and B, A gets 1 and B gets 2.
    uint32_t address = 0;
    for (const VYxBODY& body : bodies)
        if (body)
            TopologyRows(body).AddTo(parent, ++address);
}

void QVxDebugBodyHelpers::FillTree(const std::vector<QVxCollectedBody>& bodies, QVxDebugBodyData& parent)
{
    std::vector<VYxENTITY> numbered; // by their addresses: what only was a source stands behind the others
    // All bodies are listed before any row is made, so a source that comes later in the list is
    // found as well. Null ones are skipped here as below, which keeps place + 1 equal to the
    // address.
    for (const QVxCollectedBody& each : bodies)
        if (each.body)
            numbered.push_back(each.body);
    uint32_t address = 0;
    for (const QVxCollectedBody& each : bodies) {
        if (!each.body)
            continue;
        Row& row = TopologyRows(each.body, each.sources).AddTo(parent, ++address);
        row.SetLabel(each.name);
        // With bodies A and B, where A came from X and B from A, the list starts as A, B. X isn't
        // in it and is appended, so A shows source 3; A is at place 0, so B shows source 1.
        if (const auto source = each.sources.find(each.body); source != each.sources.end() && source->second) {
            const auto place = std::ranges::find(numbered, source->second) - numbered.begin();
            if (size_t(place) == numbered.size())
                numbered.push_back(source->second);
            row.SetSource(uint32_t(place) + 1);
        }
    }
}

void QVxDebugBodyHelpers::FillTree(const ZOxSceneDoc& document, QVxDebugBodyData& parent)
{
    if (const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb()))) {
        // Starts empty for each document, so it limits repeats within one assembly only.
        std::set<TQuRef<KYxComponent>> known;
        AddAssembly(assembly, parent, known);
        return;
    }
    // Without the utility for part documents nothing is added.
    if (const auto* util = TQu::StaticInterfaceSet().Find<QOxPartDocUtil>(JAxGuidForQOxPartDocUtil))
        for (const TQuRef<KYxPart>& participant : util->GetParticipants(document.GetTQuDb()))
            AddPart(*participant, parent);
}
