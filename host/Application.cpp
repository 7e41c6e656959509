#include "Application.h"
#include "Text.h"

#include "JAx/Message.h"
#include "JAx/Util.h"
#include "KU/Document.h"
#include "MFC/ExtensionModule.h"
#include "QvVoObjects/PartNode.h"
#include "VO/SceneView.h"
#include "Windows/SystemColors.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/MainFrame.h"
#include "ky/Body.h"
#include "ky/Part.h"
#include "ky/SolidFeature.h"

namespace {
constexpr UINT kViewId = 0xE900;

// A part document shows its part from the start: a new one, or that of a file.
class PartDocument : public ZOxSceneDoc
{
public:
    explicit PartDocument(const std::wstring& title, const std::wstring& file = {})
        : ZOxSceneDoc(QOxDocument::PartDocument, title)
    {
        if (!file.empty())
            if (const JAxResult result = Open(file); result.IsError())
                throw std::runtime_error(ToUtf8(result.GetString()));
        TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(GetTQuDb()));
        if (!part)
            part = KYxPart::Create(GetTQuDb());
        QIxPartNode::Create(part, *GetSceneRoot());
        GetCommandContext(ECommandContext::Sketch, true); // inactive until a sketch is edited
    }
};
} // namespace

Application::Application(const std::filesystem::path& folder)
    : ZOxApp(L"Host"), m_folder(folder), m_frame(new ZOxMainFrame)
{
    JAxUtil::SetIsZedadaroX(true);
    JAxUtil::SetLPResourceFolder(folder.wstring());
    uint16_t libraryId = 0;
    for (const char* name : {"PlatformRes.dll", "HostRes.dll"})
        if (const HINSTANCE resources = AfxLoadLibrary((folder / name).wstring())) {
            JAx::RegisterLibrary(resources, libraryId++);
            AfxSetResourceHandle(resources); // in the end those of the host
        }
    SetDocumentFactory(QOxDocument::PartDocument, [this](const std::wstring& title) {
        return std::make_unique<PartDocument>(title, std::exchange(m_fileToOpen, {}));
    });
    m_frame->CreateFrame(L"Host", {0, 0, GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN)});
    m_pMainWnd = m_frame;
    m_frame->ShowWindow(SW_SHOW);
}

Application::~Application()
{
    FreeModules();
    m_frame->DestroyWindow();
}

void Application::LoadModules()
{
    for (const char* name : {"libqv.so", "libmodeling.so"}) {
        const HMODULE module = AfxLoadLibrary((m_folder / name).wstring());
        if (!module) {
            const std::filesystem::path resources = JAxUtil::GetLPResourceDLLPath(L"QvRes.dll");
            const bool isComplete = std::filesystem::exists(resources);
            throw std::runtime_error(
                std::string(name) + " was not loaded: " +
                (isComplete ? GetLoadError() : "its resources are missing (" + resources.string() + ")"));
        }
        m_modules.push_back(module);
    }
}

void Application::FreeModules()
{
    while (!GetDocuments().empty()) // their commands are the modules'
        CloseDocument(GetDocuments().back().get());
    for (; !m_modules.empty(); m_modules.pop_back())
        FreeLibrary(m_modules.back());
}

ZOxSceneDoc* Application::ShowNewDocument(int type)
{
    ZOxSceneDoc* document = NewDocument(type);
    SetActiveDocument(document);
    CRect area;
    m_frame->GetClientRect(&area);
    auto* view = new VOxSceneView(document); // destroys itself with its window
    view->Create(L"", L"", WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, area, m_frame, kViewId);
    m_frame->RecalcLayout();  // leaves room for the status bar
    view->BringWindowToTop(); // before those of other documents
    m_frame->SetActiveView(view);
    view->SetFocus();
    for (const HMODULE module : m_modules)
        if (void* setUp = GetProcAddress(module, "SetUpDocument"))
            reinterpret_cast<void (*)(ZOxSceneDoc*)>(setUp)(document);
    m_frame->SetWindowText(document->GetTitle());
    return document;
}

ZOxSceneDoc* Application::ShowFile(const std::wstring& file)
{
    m_fileToOpen = file;
    return ShowNewDocument(QOxDocument::PartDocument);
}

VOxSceneView* Application::GetView() const
{
    const ZOxSceneDoc* document = GetActiveDocument();
    POSITION position = document ? document->GetFirstViewPosition() : nullptr;
    return position ? dynamic_cast<VOxSceneView*>(document->GetNextView(position)) : nullptr;
}
