/*
 * Builds trees of dump objects that describe a document for debugging: its views, commands,
 * browser panes and mass properties. It also finds the model object, node or browser path behind a
 * selection or another object, and the name of an enumeration value. The document methods append
 * to lists owned by the caller, while the others return one object, which is empty if nothing
 * fits. Interfaces are looked up at each call, and a missing one shortens the result instead of
 * failing.
 */
#include "Interfaces/DebugUtil.h"

#include "Command/Parameters/EquationParamDlg.h"
#include "DebugCommands/States/StateBrowserDlg.h"
#include "JAx/Util.h"
#include "JAxShared/XmlElement.h"
#include "KU/Selection.h"
#include "QE/AbsPath.h"
#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/Selection/NamedObjects.h"
#include "QvVoObjects/PathUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SaveReasons.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/SceneDocDump.h"
#include "ZOUI/Command/CommandDump.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ky/Component/MassTexts.h"
#include "tqu/TempDumpObj.h"

void QVxQOxDebugUtil::UpdateYAZxDialog()
{
    DebugYAZxBrowserDlg::RefreshOpen();
}

// --- A document ------------------------------------------------------------------------------------------------------

namespace {
// Makes a dump whose name has a single part; the properties further down build theirs with two.
std::unique_ptr<TQuTempDumpObj> NewDump(std::wstring name)
{
    return std::make_unique<TQuTempDumpObj>(std::vector{std::move(name)});
}

std::unique_ptr<TQuTempDumpObj> DumpView(VOxSceneView& view)
{
    auto dump = NewDump(L"VOxSceneView");
    CRect area;
    view.GetClientRect(&area);
    // A client area 800 wide and 600 high becomes "800 x 600".
    dump->AddAttr(L"Size", std::to_wstring(area.Width()) + L" x " + std::to_wstring(area.Height()));
    dump->AddAttr(L"ViewType", std::to_wstring(view.GetViewType()));
    if (const TQuRef<VOxSceneNode> root = view.GetSceneRoot())
        dump->AddChild(root);
    return dump;
}

std::unique_ptr<TQuTempDumpObj> DumpViews(const ZOxSceneDoc& document)
{
    auto dump = NewDump(L"[Views]");
    // GetNextView moves the position on and makes it null after the last view, which ends the
    // loop. Views of other types are passed over.
    for (POSITION position = document.GetFirstViewPosition(); position;)
        if (auto* const view = dynamic_cast<VOxSceneView*>(document.GetNextView(position)))
            dump->AddChild(DumpView(*view));
    return dump;
}

// Of the command that shows the dump nobody wants to know.
std::unique_ptr<TQuTempDumpObj> DumpSteps(const std::vector<std::wstring>& lines)
{
    constexpr std::wstring_view kBetween = L" = ";
    auto dump = NewDump(L"CommandStates");
    for (const std::wstring& line : lines) {
        if (line.find(L"QVxObjectBrowserCmdState") != line.npos)
            continue;
        const size_t end = line.find(kBetween);
        // Splits at the first separator only: "Step = 3 = x" gives the name "Step" and the value
        // "3 = x". A line without one becomes a name with an empty value, as substr up to npos
        // takes all of it.
        dump->AddAttr(line.substr(0, end), end == line.npos ? L"" : line.substr(end + kBetween.size()));
    }
    return dump;
}

std::unique_ptr<TQuTempDumpObj> DumpCommands(const ZOxSceneDoc& document)
{
    auto dump = NewDump(L"[Commands]");
    if (const ZOxSceneDocUI* const ui = document.UI()) {
        // Without lines the CommandStates child is left out altogether.
        if (const std::vector<std::wstring> lines = zoui::Dump_Debug(*ui); !lines.empty())
            dump->AddChild(DumpSteps(lines));
        // Of the stacked commands, those that aren't a ZOxDocStateCmd are skipped.
        for (ZOxCommand* const command : ui->GetStackedCommands())
            if (auto* const withStates = dynamic_cast<ZOxDocStateCmd*>(command))
                dump->AddChild(zoui::Dump(*withStates));
    }
    // The dialog is looked up without the document, so its content lands in the dump of whichever
    // document is asked for while it is there.
    if (const EquationParamDlg* const parameters = EquationParamDlg::GetDlg())
        parameters->Dump(*dump);
    return dump;
}
} // namespace

// Appends up to three groups in a fixed order: views, commands and panes. A null document adds
// nothing.
void QVxQOxDebugUtil::DumpChildrenForZOxSceneDoc(ZOxSceneDoc* document, Objects& children) const
{
    if (!document)
        return;
    children.emplace_back(DumpViews(*document));
    children.emplace_back(DumpCommands(*document));
    const auto* const controls =
        TQu::InterfaceSet(document->GetTQuDb()).Find<QOxBrowserControls>(JAxGuidForQOxBrowserControls);
    // The views and commands are already in the list and stay there; just the panes are missing
    // then.
    if (!controls)
        return;
    auto panes = NewDump(L"[BrowserPanes]");
    for (const SmartPtr<ZOxBrowserPane>& pane : controls->GetPanes())
        if (pane)
            panes->AddChild(std::make_unique<ZOxBrowserPaneDumpImpl>(pane));
    children.emplace_back(std::move(panes));
}

void QVxQOxDebugUtil::DumpDesignUnitForZOxSceneDoc(ZOxSceneDoc* document, Objects& children) const
{
    if (document)
        children.emplace_back(KYxDesignUnit::Of(document->GetTQuDb()));
}

std::vector<std::wstring> ZOxBrowserPaneDumpImpl::Dump_Name() const
{
    return {L"ZOxBrowserPane", m_pane->GetName()};
}

std::vector<TQuDumpRef> ZOxBrowserPaneDumpImpl::Dump_Children(int relation, std::wstring&) const
{
    // A relation other than Children is answered with an empty list, and so is a pane without
    // content.
    const TQuDumpRef content = relation == Children ? m_pane->GetContent() : TQuDumpRef();
    return content ? std::vector{content} : std::vector<TQuDumpRef>();
}

void ZOxBrowserPaneDumpImpl::Dump_Attributes(TQuDumpAttrs& attributes) const
{
    attributes.AddAttr(L"Name", m_pane->GetName());
    attributes.AddAttr(L"InternalName", m_pane->InternalName());
    attributes.AddAttr(L"Identifier", m_pane->Identifier());
    attributes.AddAttrBool(L"Hidden", m_pane->Hidden());
    attributes.AddAttrBool(L"ManagedPane", m_pane->ManagedPane());
    // A pane without a help location shows an empty text, so the attribute is there in either
    // case.
    attributes.AddAttr(L"HelpLocation", m_pane->GetHelpLocation().value_or(L""));
    attributes.AddAttr(L"HelpContextID", std::to_wstring(m_pane->GetHelpContextID()));
    attributes.AddAttrBool(L"BuiltIn", m_pane->IsBuiltIn());
}

// --- Mass ------------------------------------------------------------------------------------------------------------

namespace {
// What was measured last, if the model is still the same.
VYxMassPropState GetKnownMass(const TQuRef<KYxComponent>& component)
{
    VYxMassPropState known;
    auto* const massProp = TQu::InterfaceSet(component).Find<QOxMassProp>(JAxGuidForQOxMassProp);
    // Stale results are refused as a whole: the returned state then has no valid flags.
    if (!massProp || !massProp->IsUpToDate())
        return known;
    // Asks for one property at a time, so that a failure with one doesn't cost the others.
    for (const auto kind : {VYxMassPropState::Mass, VYxMassPropState::Area, VYxMassPropState::Volume}) {
        VYxMassPropRequestor wanted;
        wanted.properties = kind;
        VYxMassPropState state;
        // Availability is tested before Compute is called. A result is also dropped if it lacks
        // the wanted flag or if something was left unweighed, since the sum would then be
        // incomplete.
        if (!massProp->IsAvailable(wanted) || massProp->Compute(wanted, state).IsError() || !state.Has(kind) ||
            !state.unweighed.empty())
            continue;
        // Collects one flag for each property that passed. The density comes along with the mass
        // and sets no flag of its own here.
        known.valid |= kind;
        if (kind == VYxMassPropState::Mass) {
            known.mass = state.mass;
            known.density = state.density;
        } else if (kind == VYxMassPropState::Area) {
            known.area = state.area;
        } else {
            known.volume = state.volume;
        }
    }
    return known;
}

// The name has two parts, the kind of object and the property, while id and value become
// attributes.
std::unique_ptr<TQuTempDumpObj> DumpProperty(int id, const wchar_t* name, const std::wstring& value)
{
    auto dump = std::make_unique<TQuTempDumpObj>(std::vector<std::wstring>{L"KUxProperty", name});
    dump->AddAttr(L"Id", std::to_wstring(id));
    dump->AddAttr(L"Value", value);
    return dump;
}

bool IsFlatPattern(const TQuRef<KYxComponent>& component)
{
    const auto* const flatPatterns = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    const ZOxSceneDoc* const document = KAxDocUtil::DocumentOf(component);
    // False also if the interface or the component's document can't be found, so the mass
    // properties are then dumped as usual.
    return flatPatterns && document && flatPatterns->IsShowingFlatPattern(document);
}
} // namespace

TQuDumpRef QVxQOxDebugUtil::DumpChildrenForMassProperties(TQuRef<KYxComponent> component) const
{
    // Gives an empty reference, rather than an empty dump, for no component or while its flat
    // pattern is shown.
    if (!component || IsFlatPattern(component))
        return {};
    const VYxMassPropState state = GetKnownMass(component);
    // Formats the values in the units of this component.
    const KYxMassPropTexts texts(component->GetUnitManager());
    // One row drives both the flag in the attributes and the child dump, so a new property needs
    // just a row. Its place in the table decides its bit.
    struct Property
    {
        int id;
        const wchar_t* flag;
        const wchar_t* name;
        bool isKnown;
        std::wstring value;
    };
    // The texts are made for unknown values too, but isKnown keeps those out of the dump. Density
    // counts as known when it is above zero, as it has no flag to ask for.
    const Property properties[] = {
        {58, L"MP_Mass", L"Mass", state.Has(VYxMassPropState::Mass), texts.Mass(state.mass)},
        {59, L"MP_SurfaceArea", L"Surface Area", state.Has(VYxMassPropState::Area), texts.Area(state.area)},
        {60, L"MP_Volume", L"Volume", state.Has(VYxMassPropState::Volume), texts.Volume(state.volume)},
        {61, L"MP_Density", L"Density", state.density > 0, texts.Density(state.density)},
    };

    TQuDumpAttrs flags;
    flags.AddAttrBool(L"MP_Initialized", state.valid != 0);
    // Bit 1 says that something is valid; the rows then take 2, 4, 8 and 16 in table order. With
    // mass, volume and density known but not the area, the sum is 1 + 2 + 8 + 16 = 27.
    int known = state.valid != 0;
    for (int bit = 2; const Property& property : properties) {
        flags.AddAttrBool(property.flag, property.isKnown);
        known |= property.isKnown ? bit : 0;
        bit *= 2;
    }
    auto dump = NewDump(L"[KUxProperties]");
    // Moves the collected flags into the dump as texts, ahead of the children.
    for (const auto& [name, value] : flags)
        dump->AddAttr(name, value);
    // This child is added even if nothing is known, with the value 0; the properties after it
    // appear only when known.
    dump->AddChild(DumpProperty(62, L"Known", std::to_wstring(known)));
    for (const Property& property : properties)
        if (property.isKnown)
            dump->AddChild(DumpProperty(property.id, property.name, property.value));
    return dump;
}

// --- Nodes, paths and names ------------------------------------------------------------------------------------------

uint32_t QVxQOxDebugUtil::GetNodeId(const TQuDumpRef& object) const
{
    const TQuRef<KYxNode> node = object.As<KYxNode>();
    // 0 means that the object is empty or isn't a node.
    return node ? node->GetNodeId() : 0;
}

// Accepts either the dump of a document or an object that lives in a database. From the database
// it goes to the component and looks the id up in that component's fragment.
TQuDumpRef QVxQOxDebugUtil::GetNodeById(const TQuDumpRef& ofDocument, uint32_t nodeId) const
{
    const auto* const dump = dynamic_cast<const ZOxSceneDocDump*>(ofDocument.get());
    // A document dump is asked for its document, which may be null, and then the result is empty.
    // The cast to TQuIDed is for objects that aren't such a dump.
    const TQuDatabase* const database = !dump                 ? TQu::DatabaseOf(ofDocument.As<TQuIDed>())
                                        : dump->GetDocument() ? &dump->GetDocument()->GetTQuDb()
                                                              : nullptr;
    const auto* const model =
        database ? TQu::InterfaceSet(*database).Find<QOxComponent>(JAxGuidForQOxComponent) : nullptr;
    const TQuRef<KYxComponent> component = model ? model->GetComponent() : nullptr;
    return component ? TQuDumpRef(component->GetFragment()->GetNode(nodeId)) : TQuDumpRef();
}

// Appends in path order and keeps what the list already holds.
static void AddEntries(const QExAbsPath& path, QOxDebugUtil::Objects& entries)
{
    entries.insert(entries.end(), path.GetEntries().begin(), path.GetEntries().end());
}

void QVxQOxDebugUtil::GetBrowserPathOf(JAxSelection* selection, Objects& entries) const
{
    auto* const picked = dynamic_cast<ZOxSelection*>(selection);
    // The path is requested by its type and comes back as a general one, hence the cast. The list
    // stays as it is if the selection has another type or no browser path.
    if (const auto* const path =
            picked ? dynamic_cast<const QExAbsPath*>(picked->GetHierPath(typeid(QExAbsPath))) : nullptr)
        AddEntries(*path, entries);
}

void QVxQOxDebugUtil::GetBrowserPathOf(const VOxScenePath& path, Objects& entries) const
{
    ZOxSceneDoc* const document = KAxDocUtil::DocumentOf(path.Root());
    QExAbsPath inBrowser;
    // The scene path has to be translated into a browser path first; if that fails, nothing is
    // appended.
    if (document && QVxPathUtil::PathToPath(document, path, inBrowser))
        AddEntries(inBrowser, entries);
}

void QVxQOxDebugUtil::GetDbSaveReasons(uint32_t databaseId, std::vector<std::pair<std::wstring, bool>>& reasons) const
{
    zosrv::GetDbSaveReasons(databaseId, reasons);
}

// Tries the known kinds of object one after the other, and the first that fits decides, even if
// what it refers to is empty. Another kind gives an empty reference.
TQuDumpRef QVxQOxDebugUtil::GetDumpObjForPathedObj(const KUxPathedObject& object) const
{
    const SmartPtr<KUxObject>& named = object.Object();
    if (const auto model = DynamicCast<KYxKUxObject>(named))
        return model->GetObject();
    if (const auto iDed = DynamicCast<KUxIDedObject>(named))
        return iDed->ObjectRef();
    if (const auto meta = DynamicCast<KUxVMetaObject>(named))
        return meta->GetObject();
    if (const auto inBrowser = DynamicCast<QExKUxObject>(named))
        return inBrowser->AbsPath().Entry();
    return {};
}

// The file lists the enumerations by the names of their types.
std::wstring QVxQOxDebugUtil::GetEnumMemberName(JAxGUID type, int32_t value) const
{
    // Kept for the life of the process, so the file is read once and later changes to it aren't
    // seen. After a failed load that leaves it without children, the next call tries again.
    static KUxXmlElement library;
    if (library.GetChildren().empty() &&
        !library.load(JAxUtil::GetCompatibilitySupportPathName() + L"RxZedadaroImpl.impl"))
        return {};
    // The file has names while the caller has a GUID, so the GUID is derived from each name and
    // compared.
    for (const KUxXmlElement& each : library.GetChildren())
        if (JAxGUID::FromName(ToUtf8(each.attribute_value(L"name")).c_str()) == type)
            for (const KUxXmlElement& constant : each.GetChildren())
                if (constant.attribute_value(L"value") == std::to_wstring(value))
                    return constant.attribute_value(L"name");
    // Reached when the type isn't listed or has no constant of this value.
    return {};
}
