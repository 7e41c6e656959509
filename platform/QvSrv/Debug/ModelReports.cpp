/*
 * Builds text reports about a model for developers. The reports on names and the search for
 * dependers walk the component tree through GetAllComponents, which lists a component once however
 * often it is placed, and the body reports share DescribeBodies, which hands each body to a lambda
 * that writes its lines. KYxAssemblyDAG works in two steps: IncludeDependers collects, then
 * OutputDebug prints what was collected. The fragment report stands apart: it goes to an XML file
 * instead of a string.
 */
#include "QvSrv/Debug/ModelReports.h"

#include "JAxShared/TempFolder.h"
#include "JAxShared/XmlElement.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/System/Path.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/BrepId.h"
#include "ky/Part/Part.h"

namespace {
// A component that has no document gives an empty title, so a report line can still be written for
// it.
std::wstring GetTitleOf(const KYxComponent& component)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(&component);
    return document ? document->GetTitle() : std::wstring();
}

// Walks depth first and adds a component before what it contains, so an assembly stands ahead of
// its own parts unless these were reached earlier by another way.
void CollectComponents(const TQuRef<KYxComponent>& component, std::vector<TQuRef<KYxComponent>>& components)
{
    // An instance may have no component to show, hence the null test. The search for duplicates
    // keeps a part that is placed ten times from being reported ten times, and spares a second
    // walk through a shared subassembly.
    if (!component || std::ranges::count(components, component))
        return;
    components.push_back(component);
    if (const auto assembly = TQuRefCast<KYxAssembly>(component))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            CollectComponents(instance->GetComponent(), components);
}

std::vector<TQuRef<KYxComponent>> GetAllComponents(const KYxComponent& component)
{
    std::vector<TQuRef<KYxComponent>> components;
    // The cast is needed just to make a reference from a const object; collecting changes nothing
    // in the model.
    CollectComponents(TQuRef<KYxComponent>(const_cast<KYxComponent*>(&component)), components);
    return components;
}

// Calls describe with the part and the geometry of a body, and puts its text below a line with the
// document's title and the body's name. The text must bring its own line ends. Assemblies add
// nothing themselves, only through their parts.
template <class Describe> std::wstring DescribeBodies(const KYxComponent& component, const Describe& describe)
{
    std::wstring text;
    for (const TQuRef<KYxComponent>& each : GetAllComponents(component))
        if (const auto part = TQuRefCast<KYxPart>(each))
            for (const TQuRef<KYxBody>& body : part->GetBodies())
                text += GetTitleOf(*part) + L", " + body->GetName() + L"\r\n" + describe(*part, body->GetGeometry());
    return text;
}
} // namespace

std::wstring DebugMainNameTable(const KYxComponent& component)
{
    return DescribeBodies(component, [](const KYxPart&, const VYxBODY& body) {
        std::wstring text;
        const auto list = [&](const auto& entities) {
            for (const VYxENTITY& entity : entities)
                text += L"  " + FromUtf8(entity.GetId().text) + L"\r\n";
        };
        // The three lists follow each other without headings, so this order is what tells faces,
        // edges and vertices apart in the report.
        list(vyx::get_all_faces(body));
        list(vyx::get_all_edges(body));
        list(vyx::get_all_vertices(body));
        return text;
    });
}

std::wstring DebugFaceMergeData(const KYxComponent& component)
{
    return DescribeBodies(component, [](const KYxPart& part, const VYxBODY& body) {
        std::map<uint32_t, std::wstring> faces; // by the feature that made them
        // Names gather under the feature's number, each with a space in front, which is why the
        // format below has none after the colon. Faces A and C of feature 4 and B of feature 7
        // give "4 name: A C" and "7 name: B", in rising order of the numbers, as the map sorts
        // them.
        for (const VYxFACE& face : vyx::get_all_faces(body))
            faces[vyx::get_feature(face)] += L" " + FromUtf8(face.GetId().text);
        std::wstring text;
        for (const auto& [id, names] : faces) {
            // A feature that the part doesn't find leaves the name empty, but its number and faces
            // are still listed.
            const TQuRef<KYxFeature> feature = part.GetFeature(id);
            text += FormatText(L"  %u %s:%s\r\n", {id, feature ? feature->GetName() : std::wstring(), names});
        }
        return text;
    });
}

std::wstring DebugNameReferences(const KYxComponent& component)
{
    std::wstring text;
    for (const TQuRef<KYxComponent>& each : GetAllComponents(component))
        for (const TQuRef<KYxFeature>& feature : each->GetAllFeatures()) {
            // Dump_Children wants a label to work with; the report makes no use of it.
            std::wstring label;
            // Of the objects that a feature lists as children, only the references to geometry
            // pass the cast. Children of children aren't searched.
            for (const TQuDumpRef& child : feature->Dump_Children(IDumpObj::Children, label))
                if (const auto* id = dynamic_cast<const KYxBrepId*>(child.get()))
                    text += FormatText(L"%s, %u %s: %s%s\r\n",
                                       {GetTitleOf(*each), feature->GetNodeId(), feature->GetName(),
                                        id->GetReference().entity.text, id->IsLost() ? L" (lost)" : L""});
        }
    return text;
}

// --- Assemblies ------------------------------------------------------------------------------------------------------

bool KYxAssemblyDAG::IncludeDependers(const TQuRef<KYxComponent>& component, const TQuRef<KYxComponent>& document)
{
    // Entries of an earlier call must go first, or the result would mix two searches. Without a
    // document the list stays empty and the answer is false.
    m_dependers.clear();
    for (const TQuRef<KYxComponent>& each :
         document ? GetAllComponents(*document) : std::vector<TQuRef<KYxComponent>>())
        if (const auto assembly = TQuRefCast<KYxAssembly>(each))
            for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
                const TQuRef<KYxComponent>& shown = instance->GetComponent();
                const auto inner = TQuRefCast<KYxAssembly>(shown);
                // An instance counts when it shows the component itself or an assembly that shows
                // it. If the document is A with subassembly S, and S holds part P, a search for P
                // gives A with its instance of S, then S with its instance of P. A null component
                // matches nothing, not even instances that have none to show.
                if (component && (shown == component || (inner && inner->Shows(*component))))
                    m_dependers.push_back({assembly, instance});
            }
    return !m_dependers.empty();
}

std::wstring KYxAssemblyDAG::OutputDebug() const
{
    std::wstring text;
    // The shown component can be dereferenced because IncludeDependers takes no instance without
    // one.
    for (const auto& [assembly, instance] : m_dependers)
        text += FormatText(L"%s: %u %s shows %s\r\n", {GetTitleOf(*assembly), instance->GetNodeId(),
                                                       instance->GetName(), GetTitleOf(*instance->GetComponent())});
    return text;
}

// --- Nodes -----------------------------------------------------------------------------------------------------------

bool KYxNodeUtilXmlGenFragmentNodes(const KYxFragment& fragment, std::wstring& path)
{
    KUxXmlElement root(L"Fragment");
    for (const TQuRef<KYxNode>& node : fragment.GetNodes()) {
        // The reference points into root. It is used up before the next node is added, since
        // adding could move the elements.
        KUxXmlElement& element = root.push_back(KUxXmlElement(L"Node"));
        element[L"id"] = std::to_wstring(node->GetNodeId());
        element[L"class"] = node->GetMeta()->GetName();
        element[L"name"] = node->GetName();
        for (const TQuRef<KYxNode>& dependency : KYxFragment::GetImmediateDependencies(*node))
            element.push_back(KUxXmlElement(L"DependsOn"))[L"id"] = std::to_wstring(dependency->GetNodeId());
    }
    // The path is set before saving so that the caller has it on failure too. The file name is
    // fixed, so each call writes to the same place.
    path = FromPath(JAxGetTempFolder() / "fragmentNodes.xml");
    return root.save(path);
}
