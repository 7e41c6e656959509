// A module of another team. Its menu has a command that asks for a length and makes a peg, and whoever saves a document
// reads that in the status bar.
#include "JAx/Message.h"
#include "MFC/ExtensionModule.h"
#include "Resources.h"
#include "WJ/Dialog.h"
#include "Windows/Menu.h"
#include "Windows/System/Path.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Part/ClientFeature.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

namespace {

// --- What the user asks for, and what becomes of it

class PegDlg : public QVxDialog
{
public:
    PegDlg() : QVxDialog(IDD_PEG) {}

    CString length = L"20 mm";

protected:
    void DoDataExchange(CDataExchange* exchange) override
    {
        QVxDialog::DoDataExchange(exchange);
        DDX_Text(exchange, IDC_PEG_LENGTH, length);
    }
};

// One step of the history, one undo step, and one line of the transcript.
class PegReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(PegReq)

public:
    explicit PegReq(const std::wstring& length = {}) : ZOxChangeRequest(MSG_PEG, TQU_CHANGES_MODEL), m_length(length) {}

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        using Solid = KYxSolidFeature;
        const TQuRef<KYxPart> part = KYxPart::Of(document->GetTQuDb());
        TQuRef<Solid> pin, head;
        JAxResult result =
            Solid::Create(part, {.shape = Solid::EShape::Cylinder, .dimensions = {L"3 mm", m_length}}, &pin);
        if (result.IsOk())
            result = Solid::Create(part, {.shape = Solid::EShape::Sphere, .dimensions = {L"5 mm"}}, &head);
        return result.IsOk() ? KYxClientFeature::Create(part, {pin, head}) : result;
    }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override { arguments(L"Length", m_length); }

private:
    std::wstring m_length;
};

IMPLEMENT_CHANGE_REQUEST(PegReq, ZOxChangeRequest, L"Peg")

class PegCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit PegCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override
    {
        PegDlg dialog;
        if (dialog.DoModal() != IDOK)
            return;
        PegReq request(dialog.length);
        GetDocument()->ProcessChangeRequest(request); // which tells the user of an error
    }
    YUxTargetResolver* GetResolver() override { return nullptr; } // it has no steps
};

BEGIN_MESSAGE_MAP(PegCmd, ZOxDocCmd)
ON_COMMAND(ID_PEG, OnCommand)
ON_UPDATE_COMMAND_UI(ID_PEG, OnUpdateCommand)
END_MESSAGE_MAP()

// --- The listener

bool OnAppEvent(TQuEvent& event)
{
    ZOxStatusBar* const statusBar = ZOxUtil::GetStatusBar();
    if (statusBar && event.GetCode() == ZOxAppEvent::DocumentSaved && !event.IsPre()) // it hears others too
        statusBar->ShowNotice(
            JAx::LoadJAxMessage(MSG_PEG_SAVED, static_cast<ZOxAppEvent&>(event).GetDocument()->GetTitle()));
    return false;
}

// --- The module

AFX_EXTENSION_MODULE s_module;
HMODULE s_resources = nullptr;
HMENU s_menu = nullptr;
std::unique_ptr<TQuObjectObserver> s_listener;

HMENU GetMenuBar()
{
    return ZOxUtil::GetMainFrameWindow()->GetMenuBar();
}

bool Attach(HMODULE module)
{
    constexpr uint16_t kLibraryId = 100; // no other module has it
    s_resources = AfxLoadLibrary(FromPath(GetModuleFileName(module).parent_path() / "PegRes.dll"));
    if (!s_resources)
        return false;
    AfxInitExtensionModule(s_module, module);
    s_module.hResource = s_resources;
    new CDynLinkLibrary(s_module);                 // dialogs are found; s_module owns it
    JAx::RegisterLibrary(s_resources, kLibraryId); // so are messages

    s_menu = CreatePopupMenu();
    AppendMenuW(s_menu, MF_STRING, ID_PEG, L"&Peg...");
    AppendMenuW(GetMenuBar(), MF_POPUP, reinterpret_cast<uintptr_t>(s_menu), L"Pe&gs"); // which owns it
    s_listener = std::make_unique<TQuFunctionalObjectObserver>(&OnAppEvent);
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), *s_listener, TQuEventMask(ZOxAppEvent::DocumentSaved));
    return true;
}

void Detach()
{
    s_listener = nullptr;
    for (int i = GetMenuItemCount(GetMenuBar()) - 1; i >= 0; --i)
        if (GetSubMenu(GetMenuBar(), i) == s_menu)
            DeleteMenu(GetMenuBar(), i, MF_BYPOSITION);
    AfxTermExtensionModule(s_module);
    FreeLibrary(s_resources);
}
} // namespace

extern "C" BOOL DllMain(HMODULE module, DWORD reason, void*)
{
    if (reason == DLL_PROCESS_ATTACH)
        return Attach(module);
    if (reason == DLL_PROCESS_DETACH)
        Detach();
    return TRUE;
}

// Each document gets its own commands.
extern "C" void SetUpDocument(ZOxSceneDoc* document)
{
    if (KYxPart::Of(document->GetTQuDb()))
        document->UI()->AddCommand(std::make_unique<PegCmd>(document));
}
