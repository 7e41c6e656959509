/*
 * Describes nodes of the model as rows of a label and a value, for two visitors. DebugVisitor
 * tells the state and the data of the node itself; its more specific overloads also call the one
 * for KYxNode, which adds the general rows. AdvanceDebugVisitor tells what stands around it: its
 * place in the history, the data of a fillet weld, or the occurrences and the shown bodies of an
 * assembly. For the snapshot it walks down the instances with one path that is extended and
 * shortened on the way, and adds the welds of the top assembly after the bodies.
 */
#include "DebugCommands/Model/NodeVisitors.h"

#include "Control/Hosted/ActivatorContext.h"
#include "Fusari/WeldData.h"
#include "VOData/SceneNodeUtil.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Component/ComponentDef.h"
#include "ky/NodeStatus.h"
#include "ky/Part/Appearances.h"
#include "ky/Part/FeatureVersionUtil.h"
#include "ky/Part/Part.h"

#include <array>

namespace {
const wchar_t* YesOrNo(bool is)
{
    return is ? L"yes" : L"no";
}

const wchar_t* YesOrEmpty(bool is)
{
    return is ? L"yes" : L"";
}

std::wstring DescribeAddress(const TQuIDed& object)
{
    // Widened to 64 bits to match %016llX: 0x1F2C gives "Address = 0x0000000000001F2C".
    return FormatText(L"Address = 0x%016llX", {uint64_t(VOxSceneNodeUtil::GetAddress(object))});
}

std::wstring GetDocumentPath(const TQuRefBase& object)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(object);
    // An object without a document gives an empty text, so callers can add the row without a test
    // of their own.
    return document ? document->GetPathName() : std::wstring();
}

std::wstring GetDocumentTitle(const TQuRefBase& object)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(object);
    return document ? document->GetTitle() : std::wstring();
}
} // namespace

// The same address as in DescribeAddress, but in small letters, without a prefix and padded to
// eight digits only: 0x1F2C gives "00001f2c".
std::wstring FormatAddress(const TQuIDed& object)
{
    return FormatText(L"%08lx", {VOxSceneNodeUtil::GetAddress(object)});
}

// --- States and data -------------------------------------------------------------------------------------------------

void DebugVisitor::Visit(KYxNode* node)
{
    // The casts and helpers below work on a TQuRef, while the visitor is given a plain pointer.
    const TQuRef<KYxNode> self(node);
    const KYxNodeStatus status = kyx::GetStatus(*node);
    Add(L"Information from : ", L"KYxNode Visitor");
    Add(node->GetMeta()->GetName(), L" ");
    Add(L"Address", FormatAddress(*node));
    // A node without a label in the browser gets no row, not an empty one.
    if (const std::wstring name = QVxActivatorContext::GetBrowserLabel(self); !name.empty())
        Add(L"Browser Name", name);
    // Each pair becomes a row with yes or no, in this order. Healthy, Sick and Comatose compare
    // one and the same value, so at most one of them says yes.
    for (const auto& [name, is] : {
             std::pair(L"Behind", status.isBehind),
             std::pair(L"Edited", status.isEdited),
             std::pair(L"Healthy", status.health == KYxNodeStatus::Healthy),
             std::pair(L"Sick", status.health == KYxNodeStatus::Sick),
             std::pair(L"Comatose", status.health == KYxNodeStatus::Comatose),
             std::pair(L"Consistent", status.IsConsistent()),
             std::pair(L"Unsuppressed", node->IsUnsuppressed()),
             std::pair(L"DirectlySuppressed", node->IsDirectlySuppressed()),
             std::pair(L"IndirectlySuppressed", node->IsIndirectlySuppressed()),
             std::pair(L"Excluded", node->IsExcluded()),
             std::pair(L"Visible", node->IsVisible()),
         })
        Add(name, YesOrNo(is));

    const auto feature = TQuRefCast<KYxFeature>(self);
    // Worked out once because a feature shows it twice: here, and again after the rows of a value.
    const std::wstring birthday = feature ? std::to_wstring(KYxFeatureVersionUtil::GetBirthday(*feature)) : L"";
    if (feature)
        Add(L"Birthday", birthday);
    if (const auto real = TQuRefCast<KYxReal>(self)) {
        Add(L"Name", real->GetName());
        Add(L"Value", FormatText(L"%lf", {real->GetValue()}));
        Add(L"Pending Value", FormatText(L"%lf", {real->GetNominalValue()}));
    }
    if (feature) // as a constraint
        Add(L"Birthday", birthday);
    else if (kyx::IsDirectedConstraint(*node) || kyx::IsUndirectedConstraint(*node)) // computed as this release does it
        Add(L"Birthday", std::to_wstring(KYxFeatureVersionUtil::GetFeatureBehavioralVersion()));
}

void DebugVisitor::Visit(KYxComponentDef* definition)
{
    const TQuRef<KYxComponent> component = definition->GetComponent();
    const auto instances = definition->GetInstances();
    Add(L"Information from : ", L"KYxComponentDef Visitor");
    Add(L"Name and Path", GetDocumentPath(component));
    Add(L"Display Name", GetDocumentTitle(component));
    Add(L"Is Composite: ", YesOrNo(bool(TQuRefCast<KYxAssembly>(component))));
    // A definition may have no component; it then counts as having no change pending.
    Add(L"eShapeChangePending", YesOrNo(component && !component->IsUpToDate()));
    // One adaptive instance is enough for the definition to count as adaptive.
    Add(L"Is Adpative: ", YesOrNo(std::ranges::any_of(instances, [](const auto& each) { return each->IsAdaptive(); })));
    // The cast selects the overload for nodes. Without it the method would call itself without
    // end.
    Visit(static_cast<KYxNode*>(definition));
}

void DebugVisitor::Visit(KYxComponentInstance* instance)
{
    const std::vector<TQuRef<KYxComponentInstance>> all = instance->GetOwner()->GetInstances();
    // Counted from 0 in the list of the owner: the third instance gives 2. The list holds
    // references, so each is compared by its plain pointer. If the instance weren't in the list,
    // the result would be the length of the list.
    const auto place = std::ranges::find(all, instance, [](const auto& each) { return each.get(); }) - all.begin();
    Add(L"Information from : ", L"KYxComponentInstance Visitor");
    Add(L"Name", instance->GetName());
    Add(L"Instance Index : ", std::to_wstring(place));
    Add(L"Instance Id: ", std::to_wstring(instance->GetId()));
    Add(L"Is Suppressed : ", YesOrNo(instance->IsSuppressed()));
    Add(L"Is Pattern Instance : ", YesOrNo(false)); // components aren't repeated
    Add(L"Is Adpative: ", YesOrNo(instance->IsAdaptive()));
    const PkGeMatrix3d& position = instance->GetPosition();
    // Four rows for one matrix: only the first carries the name, the others are marked as its
    // continuation.
    for (int row = 0; row < 4; ++row)
        Add(row ? L".." : L"matrix",
            FormatText(L"%f, %f, %f, %f", {position(row, 0), position(row, 1), position(row, 2), position(row, 3)}));
    Visit(static_cast<KYxNode*>(instance));
}

void DebugVisitor::Visit(KYxWeldFeature* weld)
{
    // Here the general rows come first, while definitions and instances add them last.
    Visit(static_cast<KYxNode*>(weld));
    Add(L"Information from : ", L"KYxWeldFeature Visitor");
    Add(L"Length", FormatText(L"%lf", {weld->GetLength()}));
    Add(L"Cross-Section Area", FormatText(L"%lf", {weld->GetCrossSectArea()}));
    Add(L"Volume", FormatText(L"%lf", {weld->GetVolume()}));
    Add(L"Was Truncated", weld->IsTruncated() ? L"Yes" : L"No");
}

// --- What stands around it -------------------------------------------------------------------------------------------

void AdvanceDebugVisitor::Visit(KYxNode* node)
{
    const TQuRef<KYxNode> self(node);
    // Only features in the history have a row with their number; others are left out silently.
    if (const auto feature = TQuRefCast<KYxFeature>(self); feature && feature->IsInHistory())
        Add(feature->GetMeta()->GetName(), FormatText(L"ChronoId = %u", {feature->GetChronoId()}));
    // Added only if the transcript manager can express the reference as text.
    if (std::wstring text; KAxUtil::GetTranscriptMgr()->StringFromRef(self, text).IsOk())
        Add(L"Transcript TQuRef ID:", text);
}

void AdvanceDebugVisitor::Visit(KYxComponentInstance* instance)
{
    // The cast leads to the overload for nodes, so an instance gets the same rows as any other
    // node.
    Visit(static_cast<KYxNode*>(instance));
}

void AdvanceDebugVisitor::Visit(KYxComponentDef* definition)
{
    // The definition itself gets no rows, only the component behind it.
    DumpComponent(definition->GetComponent());
}

void AdvanceDebugVisitor::Visit(KYxWeldFeature* weld)
{
    const TQuRef<KYxWeldFeature> self(weld);
    // Built with the units of the weld's own database, since the values below are asked for as
    // text.
    KYxWeldData data(KYxUnitManager::Of(*TQu::DatabaseOf(self)));
    // Adds nothing at all if the data can't be had or the weld is no fillet. The type is looked at
    // only after the data was read without error.
    if (KYxWeldmentUtil::GetWeldFeatureData(self, data, {}).IsError() || data.GetType() != KYxWeldDefinition::Fillet)
        return;
    // Indexed by the value of the contour, so the order must match the enumeration: value 2 gives
    // "eConcave". A value beyond the list makes `at` throw.
    static constexpr std::array kContours{L"eBlank", L"eFlat", L"eConcave", L"eConvex"};
    Add(L"Arrow side");
    Add(L"  type", L"Fillet");
    Add(L"  Leg Length 1", data.GetText(KYxWeldValue::SmallLeg));
    Add(L"  Leg Length 2", data.GetText(KYxWeldValue::Size));
    Add(L"  Contour", kContours.at(size_t(data.GetContour())));
    // Relies on the order of the enumeration as well: Concave and whatever follows it have an
    // offset.
    if (data.GetContour() >= KYxWeldContourEnum::Concave)
        Add(L"    Contour Offset", data.GetText(KYxWeldValue::ContourOffset));
    Add(L"  Intermittent", YesOrNo(data.IsIntermittent()));
    if (data.IsIntermittent()) {
        Add(L"    Instance Count", data.GetText(KYxWeldValue::Number));
        Add(L"    Pitch", data.GetText(KYxWeldValue::Pitch));
        Add(L"    Instance Length", data.GetText(KYxWeldValue::Length));
    }
}

void AdvanceDebugVisitor::DumpComponent(const TQuRef<KYxComponent>& component)
{
    if (!component)
        return;
    Add(L"Display Name", GetDocumentTitle(component));
    Add({});
    const auto assembly = TQuRefCast<KYxAssembly>(component);
    // A part ends here with its name; occurrences and a snapshot exist only for assemblies.
    if (!assembly)
        return;
    Add(L"Occurrence Manager");
    DumpOccurrences(*assembly);
    Add({});
    Add(L"Assembly Snapshot");
    DumpSnapshot(assembly);
}

void AdvanceDebugVisitor::DumpOccurrences(const KYxAssembly& assembly)
{
    // Occurrences are found among all nodes of the assembly's fragment, as nodes of one special
    // type.
    for (const TQuRef<KYxNode>& node : assembly.GetFragment()->GetNodes()) {
        const auto occurrence = TQuRefCast<KYxOccurrenceNode>(node);
        if (!occurrence)
            continue;
        Add(L"  Occurrence", DescribeAddress(*occurrence));
        Add(L"      Root<KYxComponent>", DescribeAddress(assembly));
        // Counts the nodes that depend directly on the occurrence, not the references held to the
        // object.
        Add(L"      RefCount", std::to_wstring(KYxFragment::GetImmediateDependents(*occurrence).size()));
        // The path is listed instance by instance, with the id in hexadecimal: 26 gives
        // "Instance[1a]".
        for (const TQuRef<KYxComponentInstance>& instance : occurrence->GetPath())
            Add(FormatText(L"      Instance[%x]", {instance->GetId()}), DescribeAddress(*instance));
    }
}

namespace {
// Calls the function with each body that the assembly shows, and the path to its part.
template <class Function>
void ForEachPlacedBody(const TQuRef<KYxComponent>& component, KYxOccurrencePath& path, const Function& function)
{
    // A part ends the descent and hands over its bodies; an assembly goes on into its instances.
    // Anything else is passed over.
    if (const auto part = TQuRefCast<KYxPart>(component)) {
        for (const TQuRef<KYxBody>& body : part->GetBodies())
            function(path, body);
    } else if (const auto assembly = TQuRefCast<KYxAssembly>(component)) {
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
            // Skips everything below the instance too, since its component isn't entered.
            if (instance->IsSuppressed())
                continue;
            // Each push has its pop, so the one shared path is right again for the next instance.
            // The function gets it by reference and would have to copy it to keep it.
            path.Push(instance);
            ForEachPlacedBody(instance->GetComponent(), path, function);
            path.Pop();
        }
    }
}
} // namespace

void AdvanceDebugVisitor::DumpSnapshot(const TQuRef<KYxAssembly>& assembly)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(assembly);
    // Without a document or an active view this is null, and the bodies hidden in a view aren't
    // taken into account.
    const TQuRef<ZOxDesignView> view = document ? ZOxDesignView::GetActiveDesignView(*document) : nullptr;
    // Gives bodies and welds the same rows in the same order. A body comes without a weld kind,
    // which equals no kind, so both weld rows stay blank. Otherwise exactly one of them says yes:
    // CosmeticWeld for the cosmetic kind, Weldbead for any other.
    const auto addLook = [this](bool isReference, std::optional<KYxWeldDefinition::EKind> weld, bool isVisible,
                                bool isPainted, const std::wstring& color) {
        const bool isCosmetic = weld == KYxWeldDefinition::Cosmetic;
        Add(L"      Reference ", YesOrEmpty(isReference));
        Add(L"      Weldbead ", YesOrEmpty(weld && !isCosmetic));
        Add(L"      CosmeticWeld ", YesOrEmpty(isCosmetic));
        Add(L"      Visible ", YesOrEmpty(isVisible));
        Add(L"      Background ", YesOrEmpty(false)); // nothing is shown as one
        Add(L"      Colored ", YesOrEmpty(isPainted));
        Add(L"      Color ", color);
    };
    // Runs on from the bodies to the welds and is written in hexadecimal: after ten bodies, 0 to
    // 9, the first weld is OccurrenceRef[a].
    uint32_t number = 0;
    KYxOccurrencePath path;
    ForEachPlacedBody(assembly, path, [&](const KYxOccurrencePath& place, const TQuRef<KYxBody>& body) {
        std::wstring ids;
        bool isVisible = body->IsVisible();
        // Joins the ids from the top down, so 1 and 26 give "1,1a". A single invisible instance on
        // the way makes the body invisible.
        for (const TQuRef<KYxComponentInstance>& instance : place) {
            ids += FormatText(ids.empty() ? L"%x" : L",%x", {instance->GetId()});
            isVisible &= instance->IsVisible();
        }
        // A hidden body is matched by its path and its node id together, so the same body stays
        // visible in its other places.
        if (view)
            isVisible &= !std::ranges::count(view->GetHiddenBodies(),
                                             ZOxBodyPlace{place.MakePassiveOccPath(), body->GetNodeId()});
        const KYxShownAppearance look = KYxShownAppearance::Of(*body, {}, place);
        // Only a colour given in the assembly or to the component counts as painted. The name of
        // the look is shown in either case.
        const bool isPainted =
            look.source == KYxShownAppearance::BodyInAssembly || look.source == KYxShownAppearance::Component;
        // The path is never empty here: the walk starts at an assembly, so a part is reached
        // through at least one instance.
        Add(FormatText(L"  OccurrenceRef[%x]", {number++}), DescribeAddress(*place.Last()));
        Add(L"      Passive path", ids);
        // A body counts as reference if any instance on its path is one, not just the last.
        addLook(std::ranges::any_of(place, [](const auto& instance) { return instance->IsReference(); }), {}, isVisible,
                isPainted, look.GetName());
        Add(L"      KYxBody ", DescribeAddress(*body));
        Add(L"      KYxBody DB", GetDocumentPath(body));
    });
    // Covers the features of this assembly alone; unlike the bodies, welds of the assemblies below
    // it aren't visited.
    for (const TQuRef<KYxFeature>& feature : assembly->GetAllFeatures()) {
        const auto weld = TQuRefCast<KYxWeldFeature>(feature);
        if (!weld)
            continue;
        Add(FormatText(L"  OccurrenceRef[%x]", {number++}), DescribeAddress(*weld));
        Add(L"      Passive path");
        addLook(false, weld->GetWeldKind(), weld->IsVisible(), false, {}); // its colour has no name
    }
}
