/*
 * Runs the host around the library: it loads the resources and modules, makes a document of the
 * right class for each type, and shows it in the one main window. The constructor registers a
 * factory per type; a document that comes from one gets its view in OnNewDocument, then passes
 * through Show, which makes it the active one, and is handed to the modules for their commands.
 * LoadModules has to run before the first document is opened, since a document is set up once and
 * a module that comes later would be left out. On the way out documents close before the modules
 * are unloaded, and the window goes last.
 */
#include "Application.h"
#include "LastClick.h"
#include "LaterDocuments.h"
#include "Resources.h"
#include "Text.h"
#include "Views.h"

#include "JAx/Message.h"
#include "JAx/PostedErrors.h"
#include "JAx/String.h"
#include "JAx/Util.h"
#include "KU/Document.h"
#include "KU/LocalStylesManager.h"
#include "KU/StylesManager.h"
#include "KU/TextStyleManager.h"
#include "MFC/ExtensionModule.h"
#include "QE/DocManager.h"
#include "QojUia/Accessible.h"
#include "QvQeObjects/ComponentEntry.h"
#include "QvSrv/Family/MemberRenewal.h"
#include "QvSrv/Print/3DPrintContext.h"
#include "QvSrv/Print/DataManager.h"
#include "QvSrv/SheetMetal/Part.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VO/SceneView.h"
#include "Windows/Menu.h"
#include "Windows/Screen.h"
#include "Windows/System/Path.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/Frame/DockableWindowManager.h"
#include "ZOUI/Frame/MainFrame.h"
#include "Ze/StandardStyle.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Component/DimensionSettings.h"
#include "ky/Part/Body.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"
#include "tqu/Unrecorded.h"

#include <fstream>
#include <iostream>

namespace {
// All scene views share the first id and all browsers the second, so an id can't tell the windows
// of two documents apart.
constexpr UINT kViewId = 0xE900, kBrowserId = 0xE901;
constexpr SIZE kScreen{1280, 822}; // scenarios rely on the size that it leaves for the views

// Hands the closing of the window to the application, which may refuse it.
class MainFrame : public ZOxMainFrame
{
    DECLARE_MESSAGE_MAP()

public:
    explicit MainFrame(Application& application) : m_application(application) {}

    // The base class isn't called, so the window survives the click. Application::Close asks about
    // changes first and, when all is closed, only hides the window; the destructor of the
    // application destroys it.
    void OnClose() { m_application.Close(); }

private:
    Application& m_application;
};

BEGIN_MESSAGE_MAP(MainFrame, ZOxMainFrame)
ON_WM_CLOSE()
END_MESSAGE_MAP()

// Drawings in the other program's format are only shown; saving them makes a new file.
bool IsForeign(const std::wstring& file)
{
    // Goes by the extension alone and doesn't look into the file.
    return JAxUtil::IsPelmoraExtension(FromPath(ToPath(file).extension()));
}

// Documents of this application stand on the XY plane and turn their front against Y.
class Document : public ZOxSceneDoc
{
public:
    // A foreign file lends the document only its bare name: "plans/bridge.xyz", if that extension
    // were foreign, would give the title "bridge".
    Document(int type, const std::wstring& title, const std::wstring& file)
        : ZOxSceneDoc(type, IsForeign(file) ? FromPath(ToPath(file).stem()) : title)
    {
        // A foreign file is not opened here; ShowFile has a translator fill the empty document
        // later. An error leaves through the constructor and the factory, so the bodies of the
        // derived constructors never see a document that was only half read.
        if (!file.empty() && !IsForeign(file))
            if (const JAxResult result = Open(file); result.IsError())
                throw std::runtime_error(ToUtf8(result.GetString()));
        UI()->AddCommonListener(std::make_unique<LastClick>(*this));
        // Lasts to the end of this body, thus before the body of a derived constructor begins.
        const TQuUnrecorded opening;
        VOxTextStyleManager::Of(GetTQuDb()); // whoever asks for fonts later makes nothing that no step knows
    }

protected:
    // Needs the component of the document, so derived constructors call it after they have made
    // sure that there is one.
    void MakeBrowser()
    {
        m_browser = std::make_unique<QExDocManager>(GetTQuDb(), QVxComponentEntry::New(KYxComponent::Of(GetTQuDb())));
    }

private:
    // Presentations and print previews leave it null too, as they don't call MakeBrowser.
    std::unique_ptr<QExDocManager> m_browser; // null in drawings
    // This member and the next two are made before the constructor body runs, so they exist before
    // Open reads the file.
    KYxDimensionUtil m_dimensionUtil{GetTQuDb()};
    ZExStylesOfStandard m_stylesOfStandard{*this};
    KUxStyles m_styles{GetTQuDb(), {.front = {0, 1, 0}, .up = {0, 0, 1}, .iso = {1, -1, 1}, .isoUp = {0, 0, 1}}};
};

// A part document shows its part from the start: a new one, or that of a file.
class PartDocument : public Document
{
public:
    // The base constructor has already read the file when this body starts, which is why the body
    // can ask what is there.
    PartDocument(const std::wstring& title, const std::wstring& file) : Document(QOxDocument::PartDocument, title, file)
    {
        // A file brings its component along; making another would leave the document with two.
        if (!KYxComponent::Of(GetTQuDb()))
            KYxPart::Create(GetTQuDb());
        KUxStylesManager::Of(GetTQuDb()).GetStylesCollection(KUxStylesManager::c_SheetMetalCollection);
        // Only a new part takes these from the style library. One from a file stays as it was
        // saved.
        if (file.empty()) {
            StyleLibrary::GiveLights(*this);
            StyleLibrary::GiveMaterial(*this);
            StyleLibrary::GiveStandard(*this);
        }
        MakeBrowser();
        GetCommandContext(ECommandContext::Sketch, true); // inactive until a sketch is edited
    }
};

// Built like a part document, but without a material and without the collection of sheet metal
// styles.
class AssemblyDocument : public Document
{
public:
    AssemblyDocument(const std::wstring& title, const std::wstring& file)
        : Document(QOxDocument::AssemblyDocument, title, file)
    {
        // Empty only in a new document, as the base constructor has read the file by now.
        if (!KYxComponent::Of(GetTQuDb()))
            KYxAssembly::Create(GetTQuDb());
        if (file.empty()) {
            StyleLibrary::GiveLights(*this);
            StyleLibrary::GiveStandard(*this);
        }
        MakeBrowser();
        GetCommandContext(ECommandContext::Sketch, true); // inactive until a sketch is edited
    }
};

// Has no component of its own and therefore no browser; its content hangs on a design unit
// instead.
class DrawingDocument : public Document
{
public:
    DrawingDocument(const std::wstring& title, const std::wstring& file)
        : Document(QOxDocument::DrawingDocument, title, file)
    {
        // Also true for a foreign file, which the base constructor skipped: the translator then
        // draws into the drawing that is made here.
        if (!KYxDesignUnit::Of(GetTQuDb()))
            KYxDrawing::Create(GetTQuDb());
        // A foreign file has a name, so its drawing gets no standard from the style library.
        if (file.empty())
            StyleLibrary::GiveStandard(*this);
        UI()->AddCommand(LaterDocuments::MakeBaseViewCommand(this));
    }

private:
    // Made after the whole base part, so the file is already open, but before the body above runs.
    ZExStandardUtil m_standardUtil{*this};
};

// Needs only a unit manager to begin with, and has neither component nor browser.
class PresentationDocument : public Document
{
public:
    PresentationDocument(const std::wstring& title, const std::wstring& file)
        : Document(QOxDocument::PresentationDocument, title, file)
    {
        // A presentation from a file that already has its unit manager keeps it.
        if (!KYxUnitManager::Of(GetTQuDb()))
            TQuNewFixed<KYxUnitManager>(GetTQuDb().MainSegment(), TQuSegment::kFirstFixedId + 0x90);
        LaterDocuments::Describe(*this, L"FileNameEvent");
    }
};

// Shows how a document is going to be printed in 3D.
class PrintPreviewDocument : public Document
{
public:
    // The empty file name makes the base constructor open nothing. The lights are given without a
    // condition, because a preview is new each time.
    explicit PrintPreviewDocument(const std::wstring& title) : Document(QVx3DPrintContext::kPreviewDocument, title, {})
    {
        StyleLibrary::GiveLights(*this);
    }
};

// Gives the first top-level window that isn't the frame, or null when the frame is alone.
// FreeModules destroys the result and asks again from the start, so the walk never goes on from a
// window that is gone.
HWND FindOtherWindow(const CWnd& frame)
{
    for (HWND window = GetWindow(GetDesktopWindow(), GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT))
        if (window != frame.m_hWnd)
            return window;
    return nullptr;
}
} // namespace

// The order counts: the resource libraries come before the frame, whose menu and keys are taken
// from the resource handle that the loop sets. The factories only need to be there before the
// first document.
Application::Application(const std::filesystem::path& folder, const std::filesystem::path& styles)
    : ZOxApp(L"Zedadaro"), m_folder(folder), m_styles(styles), m_frame(new MainFrame(*this)),
      m_saving([this](const TQuEvent& event) {
          // Any document may have been saved, but the title is that of the active one, which
          // ShowTitle looks up itself.
          if (event.GetCode() == ZOxAppEvent::DocumentSaved)
              ShowTitle();
          return false;
      })
{
    TQuNotifier::NotifyOnEventTo(this, m_saving, TQuEventMask(ZOxAppEvent::DocumentSaved) & kAfterChange);
    JAxUtil::SetIsZedadaroX(true);
    JAxUtil::SetLPResourceFolder(FromPath(folder));
    // Counts only libraries that were loaded: with both, PlatformRes.dll gets 0 and HostRes.dll 1;
    // without the first, HostRes.dll gets 0.
    uint16_t libraryId = 0;
    for (const char* name : {"PlatformRes.dll", "HostRes.dll"})
        if (const HINSTANCE resources = AfxLoadLibrary(FromPath(folder / name))) {
            JAx::RegisterLibrary(resources, libraryId++);
            AfxSetResourceHandle(resources); // in the end those of the host
        }
    constexpr size_t kDaylight = 1; // the colour scheme that has a picture
    ZOxColorSchemeImages images;
    images.background = L">#" + std::to_wstring(IDB_HILLS) + L".png";
    KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetColorSchemes()[kDaylight].SetImages(images);
    // Each factory ties a type to its class. What a constructor throws, for instance for a file
    // that can't be read, passes through it to whoever asked for the document.
    SetDocumentFactory(QOxDocument::PartDocument, [](const std::wstring& title, const std::wstring& file) {
        return std::make_unique<PartDocument>(title, file);
    });
    SetDocumentFactory(QOxDocument::AssemblyDocument, [](const std::wstring& title, const std::wstring& file) {
        return std::make_unique<AssemblyDocument>(title, file);
    });
    SetDocumentFactory(QOxDocument::DrawingDocument, [](const std::wstring& title, const std::wstring& file) {
        return std::make_unique<DrawingDocument>(title, file);
    });
    SetDocumentFactory(QOxDocument::PresentationDocument, [](const std::wstring& title, const std::wstring& file) {
        return std::make_unique<PresentationDocument>(title, file);
    });
    // The preview ignores the file and is named after the document being printed: "Bracket"
    // becomes "Bracket - 3D Print Preview". Without an original the given title stays.
    SetDocumentFactory(QVx3DPrintContext::kPreviewDocument, [](const std::wstring& title, const std::wstring&) {
        const ZOxSceneDoc* source = QVx3DPrintContext::Get()->GetOriginalDoc();
        return std::make_unique<PrintPreviewDocument>(source ? source->GetTitle() + L" - 3D Print Preview" : title);
    });
    // Screen and frame get the same size, so the frame fills the screen and the views always start
    // with the same area.
    SetScreenSize(kScreen.cx, kScreen.cy);
    m_frame->CreateFrame(m_pszAppName, {0, 0, kScreen.cx, kScreen.cy});
    m_frame->SetMenuBar(LoadMenuW(AfxGetResourceHandle(), IDR_MAIN_FRAME));
    m_frame->SetAccelerators(FindAccelerators(AfxGetResourceHandle(), IDR_MAIN_FRAME));
    m_pMainWnd = m_frame;
    m_frame->ShowWindow(SW_SHOW);
}

// Documents have to go before the frame, since closing one ends in Show, which still uses it. The
// frame deletes itself with its window, so m_frame must not be used after this.
Application::~Application()
{
    FreeModules();
    m_frame->DestroyWindow();
}

// One with which the module was compiled, and the application wasn't: each would spoil the memory of the other.
static std::string FindOtherHeader(std::filesystem::path module, const std::filesystem::path& folder)
{
    // The module's list lies beside it under the same name, peg.headers for peg.so; that of the
    // application is called headers.
    std::ifstream theirs(module.replace_extension("headers")), ours(folder / "headers");
    std::set<std::string> known;
    // Without a list of the module nothing is read, known stays empty, and the module passes
    // unchecked. The same happens when the application has no list.
    for (std::string line; theirs && std::getline(ours, line);)
        known.insert(line);
    // Whole lines are compared, so a header that both know still counts as different when the rest
    // of its line differs. Only the last word is returned: "12ab JAx/Message.h" gives
    // "JAx/Message.h". In a line without a blank rfind gives npos, and adding 1 makes that 0, so
    // the whole line is returned.
    for (std::string line; !known.empty() && std::getline(theirs, line);)
        if (!known.contains(line))
            return line.substr(line.rfind(' ') + 1);
    return {};
}

// The two libraries named here are required and throw when they fail; those in the modules folder
// are extras, whose failure is only written to the error stream.
void Application::LoadModules()
{
    for (const char* name : {"libqv.so", "libmodeling.so"}) {
        const HMODULE module = AfxLoadLibrary(FromPath(m_folder / name));
        if (!module) {
            // A missing resource library is looked for first, because its name helps the user more
            // than the message of the loader.
            const std::filesystem::path resources = ToPath(JAxUtil::GetLPResourceDLLPath(L"QvRes.dll"));
            const bool isComplete = std::filesystem::exists(resources);
            throw std::runtime_error(
                std::string(name) + " was not loaded: " +
                (isComplete ? GetLoadError() : "its resources are missing (" + resources.string() + ")"));
        }
        // Stored at once, so that FreeModules also unloads the first library when the second one
        // throws.
        m_modules.push_back(module);
    }
    // With an error code the iterator of a missing folder equals the end, and the loop does
    // nothing instead of throwing.
    std::error_code error; // there may be no folder
    // The set sorts the paths, so modules load in the same order whatever order the folder lists
    // them in.
    std::set<std::filesystem::path> others;
    for (const auto& entry : std::filesystem::directory_iterator(m_folder / "modules", error))
        if (entry.path().extension() == ".so")
            others.insert(entry.path());
    for (const std::filesystem::path& path : others) {
        const std::string name = path.filename().string();
        if (const std::string header = FindOtherHeader(path, m_folder); !header.empty()) {
            std::cerr << name << " was not loaded: it was built with another " << header << " than the application\n";
            continue;
        }
        // Has to be written before the load, during which code of the module already runs.
        if (std::filesystem::exists(std::filesystem::path(path).replace_extension("headers"))) // another team's
            std::cerr << "Loading " << name << "\n"; // nothing else would name it when it crashes
        if (const HMODULE module = AfxLoadLibrary(FromPath(path)))
            m_modules.push_back(module);
        else
            std::cerr << name << " was not loaded: " << GetLoadError() << "\n";
    }
}

// Doesn't ask about unsaved changes; Close does that beforehand. The destructor calls it too, and
// finds no documents or modules left if it has already run.
void Application::FreeModules()
{
    // A document may lose what it took from another one that closes before it: nobody has to hear of that.
    const JAxPostedErrors untold([](const std::wstring&) { return true; });
    // The list is read anew in each round, since CloseDocument changes it.
    while (!GetDocuments().empty()) // their commands are the modules'
        CloseDocument(GetDocuments().back().get());
    CloseUnreferencedDocuments();                         // one that was still being opened
    while (const HWND dialog = FindOtherWindow(*m_frame)) // so is what they left open
        DestroyWindow(dialog);
    QVxDataManager::Instance()->ClearData(); // so is what was selected for a print that is still being prepared
    UiaAccessible::UnregisterAll();          // and what assistive programs saw
    // Unloads in reverse order, so the library that was loaded first goes last, after the modules
    // that may use it.
    for (; !m_modules.empty(); m_modules.pop_back())
        FreeLibrary(m_modules.back());
}

// Gives back the document that Follow settles on, which callers must use instead of the one they
// had. The path is copied beforehand, so that the message doesn't need the document after Follow
// has given null.
ZOxSceneDoc* Application::OnOpened(ZOxSceneDoc* document)
{
    const std::wstring file = document->GetPathName();
    if (ZOxSceneDoc* const followed = QVxMemberRenewal::Follow(*document))
        return followed;
    throw std::runtime_error(ToUtf8(JAx::LoadJAxMessage(MSG_ZO_FILE_NOT_FOUND, file))); // somebody has just deleted it
}

// Gives a document its window. The steps build on each other: the view, then the bars, the
// direction of the camera, activation, and at last the modules, which thus find a document that is
// visible and active.
void Application::OnNewDocument(ZOxSceneDoc* document)
{
    // A root that already has children is left alone, or the component would appear twice.
    if (document->GetSceneRoot()->GetChildren().empty())
        document->GetSceneRoot()->AddChild(QVxComponentNode::GetNodeOf(KYxComponent::Of(document->GetTQuDb())));
    CRect area;
    m_frame->GetClientRect(&area);
    auto* view = new VOxSceneView(document); // destroys itself with its window
    view->Create(L"", L"", WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, area, m_frame, kViewId);
    // Comes before the layout, because the pane of the browsers takes room from the view.
    if (m_showsBrowsers)
        AddBrowser(document);
    m_frame->RecalcLayout(); // leaves room for the bars
    if (m_showsViewCubes)
        TurnHome(*view);
    else
        TurnTo(*view, 0); // on which scenarios rely
    LaterDocuments::Explain(*view);
    Show(document);
    GiveCommands(document);
    // Called for each new view, whereas GiveCommands does its work only once for a document.
    CallModules("SetUpViews", document);
    if (m_showsViewCubes)
        CallModules("ShowViewCube", document);
}

// The documents share one pane, found by its internal name: the first call makes it, later ones
// add their browser to it.
void Application::AddBrowser(ZOxSceneDoc* document)
{
    constexpr wchar_t kPane[] = L"model";
    QojDockablePane* pane = ZOxDockableWindowManager::GetDockableWindowByInternalName(kPane);
    if (!pane) {
        pane = ZOxDockableWindowManager::AddDockableWindow(kPane, JAxUtil::LoadJAxMessage(MSG_MODEL_BROWSER));
        pane->EnableClose(false);
    }
    // Begins with an empty rectangle; its size comes from the pane.
    auto* browser = new ZOxBrowserView(document); // destroys itself with its window
    browser->Create(L"", L"", WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, {}, pane, kBrowserId);
    pane->AddChildWindow(browser);
}

void Application::ShowBrowsers()
{
    // Sets the flag and tests its old value in one go, so only the first call goes on. Documents
    // that open later get their browser in OnNewDocument.
    if (std::exchange(m_showsBrowsers, true))
        return;
    for (const auto& document : GetDocuments())
        AddBrowser(document.get());
    m_frame->RecalcLayout();
    // The browser added last may cover that of the active document, so this one is brought forward
    // again. Without a document, null is fine here.
    Show(GetActiveDocument());
}

void Application::ShowViewCubes()
{
    if (std::exchange(m_showsViewCubes, true))
        return;
    // Serves the documents that are already open; OnNewDocument sees to those that follow.
    for (const auto& document : GetDocuments())
        CallModules("ShowViewCube", document.get());
}

void Application::GiveCommands(ZOxSceneDoc* document)
{
    // The insertion succeeds only the first time. The key is the serial number and not the
    // address, which a later document could get again after this one is gone.
    if (m_isSetUp.insert(document->GetSerial()).second)
        CallModules("SetUpDocument", document);
}

// Calls an exported function by name in each module, in the order of loading. The cast can't check
// the signature, so whoever exports such a function must take one ZOxSceneDoc* and return nothing.
void Application::CallModules(const char* function, ZOxSceneDoc* document)
{
    for (const HMODULE module : m_modules)
        try {
            // A module without this function is skipped; none of them has to export all.
            if (void* setUp = GetProcAddress(module, function))
                reinterpret_cast<void (*)(ZOxSceneDoc*)>(setUp)(document);
        } catch (const std::exception& error) { // the document works without that module
            std::cerr << GetModuleFileName(module).filename().string() << ": " << error.what() << "\n";
        }
}

// Also sets where the file dialogs begin, so it must run whenever the active document or its path
// changes.
void Application::ShowTitle()
{
    const ZOxSceneDoc* document = GetActiveDocument();
    m_frame->SetWindowText(document ? document->GetTitle() : std::wstring(m_pszAppName));
    ZOxFileDialog::StartBeside(document ? document->GetPathName() : std::wstring());
}

void Application::Show(ZOxSceneDoc* document)
{
    // Comes first, since ShowTitle and GetView both ask for the active document.
    SetActiveDocument(document);
    ShowTitle();
    VOxSceneView* view = GetView();
    if (!view) {
        m_frame->SetMessageText({}); // that of a command whose document is gone
        return;
    }
    // Must happen before SetActiveView, while the frame still knows the view that is being left.
    // Showing the same document again stores nothing.
    if (const auto* before = dynamic_cast<VOxSceneView*>(m_frame->GetActiveView()); before && before != view)
        m_lastFocus[before->GetDocument()] = GetFocus();
    for (POSITION position = document->GetFirstViewPosition(); position;)
        document->GetNextView(position)->BringWindowToTop(); // before those of other documents
    m_frame->SetActiveView(view);
    // A document that was never left has no entry yet; the access adds a null one, and the focus
    // goes to the view. So it does when the remembered window has been destroyed or hidden
    // meanwhile.
    const HWND focus = m_lastFocus[document];
    ::SetFocus(IsWindow(focus) && IsWindowVisible(focus) ? focus : view->GetSafeHwnd());
}

// Closes without asking, and reloads changed documents that outlive their window, so that their
// unsaved steps don't live on unseen.
void Application::CloseDocument(ZOxSceneDoc* document)
{
    // The key is an address that is about to become invalid, and a new document might get the same
    // one.
    m_lastFocus.erase(document);
    ZOxDocManager& files = *KAxUtil::GetDocManager();
    // Gathered before the closing, while the document can still be asked what it keeps and whether
    // it has unsaved steps.
    std::vector<ZOxSceneDoc*> changed = files.GetKept(*document);
    changed.push_back(document);
    std::erase_if(changed, [](const ZOxSceneDoc* each) { return !each->HasUnsavedSteps(); });
    ZOxApp::CloseDocument(document);
    // Whoever still needs what nobody shows any more needs it as it was saved.
    std::vector<ZOxSceneDoc*> dropped = GetAllDocuments();
    // Some pointers in the first list may be dead by now, so they are only compared and never
    // followed. A changed part that still exists, has a file and isn't in use is reloaded; one
    // that was never saved has nothing to be reloaded from.
    std::erase_if(dropped, [&](const ZOxSceneDoc* each) {
        return !std::ranges::count(changed, each) || each->GetPathName().empty() || files.IsInUse(*each);
    });
    if (!dropped.empty())
        ReopenDocuments(dropped);
    Show(GetActiveDocument());
}

// Starts as an ordinary part document and is converted once it is shown, so its type remains that
// of a part.
ZOxSceneDoc* Application::ShowNewSheetMetalPart()
{
    ZOxSceneDoc* part = ShowNewDocument(QOxDocument::PartDocument);
    ZUxSheetMetalPart::Make(*part);
    return part;
}

ZOxSceneDoc* Application::ShowFile(const std::wstring& file)
{
    // With an error code a missing file doesn't throw here; it goes on and fails when it is
    // opened.
    if (std::error_code error; std::filesystem::is_other(ToPath(file), error)) // a pipe or device may never end
        throw std::runtime_error(ToUtf8(JAx::LoadJAxMessage(MSG_ZO_FILE_NOT_FOUND, file)));
    // Drawings and presentations are known by their extension in any case of letters, so "A.QDV"
    // is a drawing. For the others the type is asked of the file, and whatever isn't an assembly
    // is tried as a part.
    const CString extension = FromPath(ToPath(file).extension());
    const bool isDrawing = IsForeign(file) || extension.CompareNoCase(L".qdv") == 0;
    const bool isPresentation = extension.CompareNoCase(L".qpx") == 0;
    int type = isDrawing ? QOxDocument::DrawingDocument : QOxDocument::PresentationDocument;
    if (!isDrawing && !isPresentation)
        type = GetDocumentType(file) == QOxDocument::AssemblyDocument ? QOxDocument::AssemblyDocument
                                                                      : QOxDocument::PartDocument;
    ZOxSceneDoc* document = NewDocument(type, file);
    if (IsForeign(file)) {
        auto* translator = ZOxAppletManager::GetAppletManager()->GetTranslatorExtensionFromFileName(file);
        // The document is still empty and already on the screen. If there is no translator or it
        // fails, the document is closed again before the error is thrown, so no blank window stays
        // behind.
        const JAxResult result = translator ? translator->Show(file, *document) : JAxResult(MSG_NO_TRANSLATOR, {file});
        if (result.IsError()) {
            CloseDocument(document);
            throw std::runtime_error(ToUtf8(result.GetString()));
        }
    }
    // The difference of the pointers is the index of the side: if "top" were the fifth entry, this
    // would be 4.
    if (isDrawing)
        TurnTo(*GetView(), std::ranges::find(kSides, "top") - kSides);
    ShowFirst(*GetView(), m_showsViewCubes && !isDrawing);
    return document;
}

// Tries three ways in turn: a document that is already open, a file to be imported into a new
// part, and a document file. Errors of the last are shown to the user here, and the result is then
// null.
ZOxSceneDoc* Application::OpenDocumentFile(const std::wstring& path)
{
    ZOxDocUtil::FollowFilesOfOthers(path);
    if (ZOxSceneDoc* open = KAxUtil::GetDocManager()->FindDocument(path)) {
        // Noted before Follow, which may replace the document or give null.
        const bool isShown = open->GetFirstViewPosition();
        open = QVxMemberRenewal::Follow(*open);
        // Without a window nobody has told the user yet, so the path is tried once more from the
        // start, which reports the error.
        if (!open) // somebody has just deleted it, which was told when its window was to come back
            return isShown ? nullptr : OpenDocumentFile(path);
        // An open document may lack a view, for instance when only another document needs it; then
        // it gets one and is shown as if newly opened.
        if (open->GetFirstViewPosition())
            Show(open);
        else {
            BringToUser(open);
            ShowFirst(*GetView(), m_showsViewCubes);
        }
        return open;
    }
    // A translator that imports into nothing is passed over here; foreign drawings take the way
    // through ShowFile.
    if (const ZOxTranslatorData* other =
            ZOxAppletManager::GetAppletManager()->GetTranslatorDataFromFileExt(FromPath(ToPath(path).extension()));
        other && !other->ImportsInto().empty())
        return ShowImported(path);
    try {
        ZOxSceneDoc* const document = ShowFile(path);
        ZOxDocUtil::FollowFilesOfOthers(path); // what it needs may have been open
        return document;
    } catch (const std::runtime_error& error) {
        // Tells a file of an unknown kind from a broken document: "notes.txt" is reported as no
        // document, while a file without an extension gets the text of the error.
        const bool isOfOther =
            ToPath(path).has_extension() && !ZOxDocManager::FindDocTemplate(path) && !IsForeign(path);
        JAx::SafeMessageBox(isOfOther ? JAx::LoadJAxMessage(MSG_NOT_A_DOCUMENT, path) : FromUtf8(error.what()), {},
                            MB_ICONERROR);
        return nullptr;
    }
}

// What another program has made becomes a new part.
ZOxSceneDoc* Application::ShowImported(const std::wstring& file)
{
    // Remembered so that the user returns to it when the import fails.
    ZOxSceneDoc* before = GetActiveDocument();
    ZOxSceneDoc* part = ShowNewDocument(QOxDocument::PartDocument);
    // The translator isn't tested for null, so this may only be called for a file that has one;
    // OpenDocumentFile has made sure of that.
    const JAxResult result =
        ZOxAppletManager::GetAppletManager()->GetTranslatorExtensionFromFileName(file)->Import(file, nullptr);
    // An import that reports success but leaves the part without a step counts as failed too, or
    // an empty part would stay open.
    if (result.IsError() || !part->HasUnsavedSteps()) { // of a refused step the user has been told
        result.PostResult();
        CloseDocument(part);
        Show(before);
        return nullptr;
    }
    ShowAll(*GetView());
    return part;
}

// Looks only at the first view of the document, so the scene view has to come before its browser,
// as it does in OnNewDocument. Null without a document, without a view, or when the first view is
// of another class.
VOxSceneView* Application::GetView() const
{
    const ZOxSceneDoc* document = GetActiveDocument();
    POSITION position = document ? document->GetFirstViewPosition() : nullptr;
    return position ? dynamic_cast<VOxSceneView*>(document->GetNextView(position)) : nullptr;
}
