// Steps that print what the application holds.
#include "Application.h"
#include "Controls.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "Steps.h"
#include "Text.h"
#include "VOData/Selection.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/System/Registry.h"
#include "Windows/Window.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"
#include "ky/Text/Notes.h"
#include "steps/Document/StyleSteps.h"
#include "tqu/TxnMgr.h"

#include <ostream>

namespace {
std::string Print(const PkGePoint3d& point)
{
    // What is computed leaves a trace where there should be nothing.
    const auto print = [](double value) { return FormatNumber(std::abs(value) < 1e-9 ? 0 : value); };
    return ToUtf8(print(point.x) + L" " + print(point.y) + L" " + print(point.z));
}

void PrintParameter(std::ostream& output, const TQuRef<KYxScalar>& parameter)
{
    output << "parameter " << Quote(parameter->GetName());
    if (const auto real = TQuRefCast<KYxReal>(parameter))
        output << " equation " << Quote(real->GetEquation()) << " value "
               << ToUtf8(FormatNumber(real->GetNominalValue()));
    else if (const auto text = TQuRefCast<KYxSimpleString>(parameter))
        output << " text " << Quote(text->GetValue());
    else if (const auto boolean = TQuRefCast<KYxBool>(parameter))
        output << (boolean->GetValue() ? " true" : " false");
    output << (parameter->IsKeyParameter() ? " key" : "") << (parameter->IsExportedParameter() ? " exported" : "")
           << (parameter->IsLinkedParameter() ? " linked" : "") << (parameter->IsBrokenParameter() ? " broken" : "");
    if (!parameter->GetComment().empty())
        output << " comment " << Quote(parameter->GetComment());
    output << "\n";
}

// A line for each object: its kind, its name in quotes, then names and values.
void PrintModel(std::ostream& output, ZOxSceneDoc& document)
{
    const ZOxSceneDoc* edited = KAxDocUtil::GetServerDocument(&document);
    if (const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(edited->GetTQuDb()))
        for (const auto& [id, variable] : owner->GetFragment()->GetVariables())
            if (variable && !variable->IsInternalParameter())
                PrintParameter(output, variable);
    const TQuRef<KYxComponent> component = KYxComponent::Of(edited->GetTQuDb());
    if (!component)
        return;
    for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
        output << ToUtf8(feature->Describe()) << "\n";
    for (const TQuRef<KYxFollower>& follower : component->GetFollowers())
        output << ToUtf8(follower->Describe()) << "\n";
    const auto part = TQuRefCast<KYxPart>(component);
    if (!part)
        return;
    for (const TQuRef<KYxString>& note : KYxNotes::GetAll(*part))
        output << ToUtf8(note->Describe()) << "\n";
    for (const TQuRef<KYxBody>& body : part->GetBodies()) {
        const VYxBODY geometry = body->GetGeometry();
        const BBox box = vyx::get_entity_box(geometry);
        if (box.IsEmpty())
            continue; // nothing makes the body now: maybe that stands behind the end of the part
        output << "body " << Quote(body->GetName()) << " faces " << vyx::get_all_faces(geometry).size() << " volume "
               << ToUtf8(FormatNumber(vyx::get_mass_properties(geometry).volume)) << " from " << Print(box.Min())
               << " to " << Print(box.Max()) << "\n";
    }
}

void PrintSelections(std::ostream& output, const SmartPtr<ZOxSelectionSet>& selections)
{
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections()) {
        const std::vector<std::wstring> names = selection->Dump_Name(); // the kind, and which one it is
        output << ToUtf8(names.empty() ? selection->GetTypeName() : names.front());
        for (size_t i = 1; i < names.size(); ++i)
            output << " " << Quote(names[i]);
        output << "\n";
    }
}

// What a command keeps selected under a name.
void PrintSet(std::ostream& output, const ZOxSceneDoc& document, const std::wstring& name)
{
    if (const SmartPtr<ZOxSelectionSet> set = document.GetSelectionSetMgr()->Get(name, false))
        PrintSelections(output, set);
    else
        output << "no such set\n";
}

// The control that gets what is typed; one of a mini-toolbar by the name of its item.
void PrintFocus(std::ostream& output)
{
    const HWND focus = GetFocus();
    if (!focus) {
        output << "nothing\n";
        return;
    }
    for (const ZOxMiniToolbar* toolbar : ZOxMiniToolbar::GetVisibleToolbars())
        for (const ZOxMiniToolbar::Item& item : toolbar->GetItems())
            if (toolbar->GetItemWindow(item.name) == focus) {
                output << Quote(item.name) << " " << Quote(GetWindowText(focus)) << "\n";
                return;
            }
    output << DescribeKind(focus) << " " << GetDlgCtrlID(focus) << " " << Quote(GetWindowText(focus)) << "\n";
}

void PrintKey(std::ostream& output, HKEY key, const std::string& path)
{
    std::wstring name;
    RegistryValue value;
    for (DWORD i = 0; RegEnumValue(key, i, &name, &value) == ERROR_SUCCESS; ++i) {
        if (name == L"EnvironmentFolder")
            continue; // the host has put it there, and it is another one in each run
        output << path << " " << Quote(name);
        if (const auto* number = std::get_if<DWORD>(&value.data))
            output << " " << *number;
        else if (const auto* text = std::get_if<std::wstring>(&value.data))
            output << " " << Quote(*text);
        else if (const auto* texts = std::get_if<std::vector<std::wstring>>(&value.data))
            for (const std::wstring& each : *texts)
                output << " " << Quote(each);
        output << "\n";
    }
    for (DWORD i = 0; RegEnumKeyEx(key, i, &name) == ERROR_SUCCESS; ++i) {
        HKEY below = nullptr;
        if (RegOpenKeyEx(key, name, &below) == ERROR_SUCCESS) {
            PrintKey(output, below, path + (path.empty() ? "" : "\\") + ToUtf8(name));
            RegCloseKey(below);
        }
    }
}

void PrintPicked(std::ostream& output, ZOxSceneDoc& document)
{
    ZOxCommand* command = document.UI()->GetActiveCommand();
    if (const SmartPtr<ZOxSelectionSet> picked = command ? command->GetSelectionSet() : nullptr)
        PrintSelections(output, picked);
}

// As the button of the command would show it now.
void PrintCommand(std::ostream& output, ZOxMainFrame& frame, UINT id)
{
    class State : public CTestCmdUI
    {
    public:
        void SetCheck(int check) override { tick = check == 2 ? ", partly ticked" : check ? ", ticked" : ""; }
        void SetRadio(BOOL on) override { SetCheck(on != 0); }

        const char* tick = "";
    } state;
    state.m_nID = id;
    state.DoUpdate(&frame, TRUE);
    output << (state.m_isEnabled ? "enabled" : "disabled") << state.tick << "\n";
}

// - `say TEXT`: prints the text
// - `print model`: components, bodies, parameters, features, notes, hatch patterns and line types that were loaded
// - `print selection`, `print preview`, `print picked`: what is selected, what the mouse is over, what the running
//   command has picked
// - `print undo`, `print transcript`, `print status`, `print title`: the undo steps, the transcript, the status bar,
//   the title of the main window
// - `print toolbar`, `print focus`, `print registry`: the mini-toolbars, the window with the focus, what the
//   application has stored
// - `print set NAME`: what commands keep selected under that name
// - `print command ID_ZOOM`: how its button looks now: enabled or disabled, ticked
const StepArea s_printSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("print", [&](Words& words) {
        if (words.Take("command"))
            PrintCommand(scenario.Output(), *application.GetFrame(), ReadId(words, "command"));
        else if (words.Take("set"))
            PrintSet(scenario.Output(), NeedDocument(application), FromUtf8(words.Next("name")));
        else if (words.Take("styles"))
            PrintNamedStyles(scenario.Output(), words, NeedEditedDocument(application));
        else
            scenario.Print(words.Rest());
    });
    scenario.Add("say", [&](Words& words) { scenario.Output() << words.Rest() << "\n"; });

    scenario.AddPrint("transcript", [](std::ostream& output) {
        for (const std::wstring& line : KAxUtil::GetTranscriptMgr()->GetLines())
            output << ToUtf8(line) << "\n";
    });
    scenario.AddPrint("status", [&](std::ostream& output) {
        const ZOxStatusBar& statusBar = *application.GetFrame()->GetStatusBar();
        const CString& notice = statusBar.GetNotice();
        output << ToUtf8(notice.empty() ? statusBar.GetPaneText(0) : notice) << "\n";
    });
    scenario.AddPrint("title", [&](std::ostream& output) {
        CString title;
        application.GetFrame()->GetWindowText(title);
        output << ToUtf8(title) << "\n";
    });
    scenario.AddPrint("registry", [](std::ostream& output) { PrintKey(output, HKEY_CURRENT_USER, ""); });
    scenario.AddPrint("focus", PrintFocus);
    scenario.AddPrint("toolbar", [](std::ostream& output) {
        for (const ZOxMiniToolbar* toolbar : ZOxMiniToolbar::GetVisibleToolbars())
            output << Quote(toolbar->ToolbarId()) << "\n" << ToUtf8(toolbar->Describe());
    });

    const auto addOfDocument = [&](const char* name, void (*print)(std::ostream&, ZOxSceneDoc&)) {
        scenario.AddPrint(name,
                          [&application, print](std::ostream& output) { print(output, NeedDocument(application)); });
    };
    addOfDocument("model", PrintModel);
    addOfDocument("picked", PrintPicked);
    addOfDocument("selection", [](std::ostream& output, ZOxSceneDoc& document) {
        PrintSelections(output, document.GetPreSelectionSet());
    });
    addOfDocument("preview", [](std::ostream& output, ZOxSceneDoc& document) {
        PrintSelections(output, document.GetPreviewSelectionSet());
    });
    addOfDocument("undo", [](std::ostream& output, ZOxSceneDoc& document) {
        for (const TQuTxn* transaction : KAxUtil::GetDocManager()->GetUndoSteps(document))
            output << ToUtf8(transaction->GetName()) << "\n";
    });
});
} // namespace
