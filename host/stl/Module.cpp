// The module for STL files, which 3D printers read. The application works without it, but can't print then.
#include "FacetEdges.h"
#include "ImportMeshRequest.h"
#include "JAx/Message.h"
#include "MFC/Dialog.h"
#include "QvSrv/Print/3DPrintContext.h"
#include "QvSrv/Print/Resources.h"
#include "Resources.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListNode.h"
#include "VOData/PrimAttr.h"
#include "Windows/System/Path.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/ProgressMeter.h"

namespace {

struct StlOptions : ZOxFileOptions
{
    QVxDataManager::EOutputStructure structure = QVxDataManager::OneFile;
};

class StlOptionsDlg : public CDialog
{
public:
    // Keeps a reference, so the options must outlive the dialog.
    explicit StlOptionsDlg(StlOptions& options) : CDialog(IDD_STL_OPTIONS), m_options(options) {}

private:
    void DoDataExchange(CDataExchange* exchange) override
    {
        // DDX_Radio works on an int, hence the detour. The same lines serve both directions:
        // filling the dialog, and reading it when it is confirmed. The enumerators must therefore
        // follow the order of the radio buttons.
        int structure = m_options.structure;
        DDX_Radio(exchange, IDC_STL_ONE_FILE, structure);
        m_options.structure = QVxDataManager::EOutputStructure(structure);
    }

    StlOptions& m_options;
};

// One file to write. The component is only pointed to, so the vector given to GetOutputs must
// live, unchanged, as long as the outputs do.
struct Output
{
    std::wstring path;
    const QVxDataManager::Component* component;
    // Which of the component's GetCount() places this is, from 0.
    size_t place;
};

// Several files have the names of their parts behind that which the user has chosen.
std::vector<Output> GetOutputs(const std::wstring& path, const std::vector<QVxDataManager::Component>& components)
{
    std::vector<Output> outputs;
    for (const QVxDataManager::Component& component : components)
        for (size_t place = 0; place < component.GetCount(); ++place)
            outputs.push_back({path, &component, place});
    // A single file keeps exactly the path that the user chose.
    if (outputs.size() == 1)
        return outputs;
    const std::filesystem::path chosen = ToPath(path);
    // Counts for each part name, not for each component, so two components of the same name still
    // get different files.
    std::map<std::wstring, int> numbers;
    for (Output& output : outputs) {
        const std::wstring& part = output.component->name;
        // With rack.stl chosen, two places of Leg and one of Top give rack_Leg_1.stl,
        // rack_Leg_2.stl and rack_Top_1.stl, all in the chosen folder.
        const std::wstring name = FromPath(chosen.stem()) + L"_" + part + L"_" + std::to_wstring(++numbers[part]) +
                                  FromPath(chosen.extension());
        output.path = FromPath(chosen.parent_path() / ToPath(name));
    }
    return outputs;
}

// The prompt for a file has asked about that one only.
bool MayReplace(const std::vector<Output>& outputs)
{
    // Asks for one existing file after the other and stops at the first that isn't answered with
    // yes. When the test for existence itself fails, it counts as not there and nothing is asked.
    return outputs.size() == 1 || std::ranges::all_of(outputs, [](const Output& output) {
               std::error_code error;
               return !std::filesystem::exists(ToPath(output.path), error) ||
                      JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_REPLACE_FILE, output.path), {},
                                          MB_YESNO | MB_ICONWARNING | MB_DEFBUTTON2) == IDYES;
           });
}

class Translator : public ZOxTranslatorExtension
{
public:
    JAxResult Import(const std::wstring& path, const ZOxFileOptions*) override
    {
        std::optional<StlFile::Facets> facets = StlFile::Read(path);
        if (!facets)
            return JAxResult(MSG_MESH_NOT_READ, {path});
        // The document tells the user what is wrong with the request.
        KAxDocUtil::GetActiveServerDocument()->ProcessChangeRequest(
            *MakeCounted<ImportMeshRequest>(std::move(*facets)));
        // Tells only that the file was read; the outcome of the request isn't passed on.
        return {};
    }

    JAxResult Export(ZOxSceneDoc& document, const std::wstring& path, std::vector<std::wstring>& files) override
    {
        QVxDataManager& manager = *QVxDataManager::Instance();
        // Must be asked before InitBodiesData. Data that was there already belongs to a running
        // print and has to survive the export.
        const bool isOwnData = !manager.HasDataOf(&document); // nobody prints: the file is only a copy
        if (isOwnData)
            manager.InitBodiesData(&document);
        // The result is held back so that the data made above is cleared after a failure too.
        const JAxResult result = Write(manager, document, path, files);
        if (isOwnData)
            manager.ClearData();
        return result;
    }

    uint64_t GetFileSize(size_t facets) const override { return StlFile::GetSize(facets); }

    // Fills two nodes below the scene's root, one for faces and one for edges. The edges are
    // rebuilt on each call, the faces only for a new mesh or when there is no node yet, so that
    // switching the edges on or off leaves the mesh in place.
    void DrawPreview(ZOxSceneDoc& preview) override
    {
        const QVx3DPrintContext& context = *QVx3DPrintContext::Get();
        const QVxDataManager& manager = *QVxDataManager::Instance();
        const auto components = manager.GetInstance(context.GetOriginalDoc(), manager.GetOutputStructure());
        const TQuRef<VOxGroupNode>& root = preview.GetSceneRoot();
        const auto style = context.GetShowStyle();
        const bool isNew = style == QVx3DPrintContext::NewMesh || style == QVx3DPrintContext::NewMeshWithEdges;
        if (isNew || !m_mesh)
            Replace(m_mesh, *root);
        Replace(m_edges, *root);
        // By now the old edges are gone, so an index past the end leaves none of them standing.
        if (context.GetCompIndex() >= components.size())
            return;
        QVxDataManager::Facets facets = manager.GetFacets(components[context.GetCompIndex()], 0);
        if (context.IsMeshEdgeVisible()) {
            // Takes a copy, since the facets are moved into the mesh further down.
            const TQuRef<FacetEdges> edges(new FacetEdges(facets));
            edges->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(JOxColor{0.1f, 0.1f, 0.1f, 1}));
            edges->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(1));
            m_edges->GetDisplayList()->Add(edges);
        }
        // The list is empty after Replace, or when the faces were hidden until now. Without the
        // count, a kept node would get the same mesh a second time.
        if (context.IsMeshFaceVisible() && m_mesh->GetDisplayList()->GetCount() == 0)
            m_mesh->GetDisplayList()->Add(TQuRef<VOxDisplayListItem>(
                new VOxDisplayListMesh(std::move(facets.points), std::move(facets.corners))));
    }

    void ShowOptions(ZOxSceneDoc&, std::shared_ptr<ZOxFileOptions>& options) override
    {
        auto own = std::dynamic_pointer_cast<StlOptions>(options);
        // Options that are missing or of another type are replaced, also for the caller, who then
        // shares this object.
        if (!own)
            options = own = std::make_shared<StlOptions>();
        QVxDataManager& manager = *QVxDataManager::Instance();
        // The manager's choice wins over what the options held. When the dialog is cancelled, the
        // value stays as it is and isOther becomes false.
        own->structure = manager.GetOutputStructure();
        StlOptionsDlg(*own).DoModal();
        // Compared before the manager takes the new value; afterwards both would be equal.
        const bool isOther = own->structure != manager.GetOutputStructure();
        manager.SetOutputStructure(own->structure);
        QVx3DPrintContext& context = *QVx3DPrintContext::Get();
        context.SetFileStrctrChgFlag(isOther);
        context.SetReDrawPreviewImageFlag(isOther);
        context.SetHomeViewFlag(isOther);
    }

private:
    static JAxResult Write(const QVxDataManager& manager, const ZOxSceneDoc& document, const std::wstring& path,
                           std::vector<std::wstring>& files)
    {
        const auto components = manager.GetInstance(&document, manager.GetOutputStructure());
        if (components.empty())
            return JAxResult(MSG_MESH_WITHOUT_BODIES);
        // All components are checked before the first file is written, so a faulty body leaves no
        // half of an export behind.
        for (const QVxDataManager::Component& component : components)
            if (!manager.IsWhole(component))
                return JAxResult(MSG_MESH_OF_FAULTY_BODY, {component.name});
        const std::vector<Output> outputs = GetOutputs(path, components);
        // A refusal isn't reported as an error: the result is empty, and no path is added to the
        // files.
        if (!MayReplace(outputs))
            return {};
        ZOxProgressMeter meter(JAx::LoadJAxMessage(MSG_MESH_IS_WRITTEN, FromPath(ToPath(path).filename())),
                               outputs.size());
        for (const Output& output : outputs) {
            // A failure ends the loop, but files written before it stay on disk and in the list.
            if (!StlFile::Write(output.path, manager.GetFacets(*output.component, output.place)))
                return JAxResult(MSG_MESH_NOT_WRITTEN, {output.path});
            files.push_back(output.path);
            meter.Tick();
        }
        return {};
    }

    // Leaves the root with a new, empty node in place of the old one. On the first call there is
    // nothing to destroy.
    static void Replace(TQuRef<VOxDisplayListNode>& node, VOxGroupNode& root)
    {
        if (node)
            node->Destroy();
        node = TQuNew<VOxDisplayListNode>(*root.GetSegment());
        root.AddChild(node);
    }

    TQuRef<VOxDisplayListNode> m_mesh, m_edges; // of the preview; empty when that is closed
};

// Ties the translator to the lifetime of a static object: it is added when the module is loaded
// and removed, by the same extension, when the module goes.
struct StlRegistration
{
    StlRegistration()
    {
        ZOxAppletManager::GetAppletManager()->AddTranslator(
            {JAxUtil::LoadJAxMessage(MSG_QV_PRINT_FILTER), L".stl", L".qpk", true},
            [] { return std::make_unique<Translator>(); });
    }
    ~StlRegistration() { ZOxAppletManager::GetAppletManager()->RemoveTranslator(L".stl"); }
} s_registration;

} // namespace
