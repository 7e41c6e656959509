// Steps that print what the application holds, and take pictures of it.
#include "Application.h"
#include "KU/SelectionSet.h"
#include "KeptPicture.h"
#include "Steps.h"
#include "Text.h"
#include "VO/SceneView.h"
#include "VOData/Selection.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/ControlClasses.h"
#include "Windows/Image.h"
#include "Windows/ListBox.h"
#include "Windows/Message.h"
#include "Windows/Registry.h"
#include "Windows/Screen.h"
#include "Windows/Window.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command.h"
#include "ZOUI/SceneDocUI.h"
#include "ZOUI/MainFrame.h"
#include "ZOUI/MiniToolbar.h"
#include "ky/Line3.h"
#include "ky/Part.h"
#include "ky/Plane.h"
#include "ky/Point3.h"
#include "ky/SolidFeature.h"
#include "tqu/TxnMgr.h"

#include <ostream>

namespace {
std::string Quote(std::wstring_view text)
{
    return "\"" + ToUtf8(text) + "\"";
}

// The three coordinates, separated by blanks. A trace such as -3e-17 comes out as a plain 0,
// without a sign.
std::string Print(const PkGePoint3d& point)
{
    // What is computed leaves a trace where there should be nothing.
    const auto print = [](double value) { return FormatNumber(std::abs(value) < 1e-9 ? 0 : value); };
    return ToUtf8(print(point.x) + L" " + print(point.y) + L" " + print(point.z));
}

// Prints nothing for a feature that is neither plane, axis nor point. PrintModel can therefore
// pass every feature through here and add the solids itself.
void PrintWorkFeature(std::ostream& output, const TQuRef<KYxFeature>& feature)
{
    // A direction is printed as the point it leads to from the origin, and so gets the same
    // rounding to 0.
    const auto print = [](const PkGeVector3d& vector) { return Print(PkGePoint3d::kOrigin + vector); };
    if (const auto plane = TQuRefCast<KYxPlane>(feature)) {
        output << "plane " << Quote(plane->GetName()) << " origin " << Print(plane->GetPlane().pointOnPlane())
               << " normal " << print(plane->GetPlane().normal());
        // The extent is printed only where it is fixed; a plane that resizes itself is described
        // by its origin and normal alone.
        if (PkGePoint3d low, high; !plane->IsAutoResizable()) {
            plane->GetExtent(low, high);
            output << " from " << Print(low) << " to " << Print(high);
        }
        output << "\n";
    }
    if (const auto axis = TQuRefCast<KYxLine3>(feature))
        output << "axis " << Quote(axis->GetName()) << " point " << Print(axis->GetRootPosition()) << " direction "
               << print(axis->GetDirection()) << "\n";
    if (const auto point = TQuRefCast<KYxPoint3>(feature))
        output << "point " << Quote(point->GetName()) << " at " << Print(point->GetPoint()) << "\n";
}

// A line for each object: its kind, its name in quotes, then names and values.
void PrintModel(std::ostream& output, const ZOxSceneDoc& document)
{
    // Reading needs the database in a form that isn't const, though nothing is changed here. In a
    // document that holds no part the cast gives null and nothing is printed.
    const TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(const_cast<ZOxSceneDoc&>(document).GetTQuDb()));
    if (!part)
        return;
    // Variables of another kind than KYxReal are passed over.
    for (const auto& [id, variable] : part->GetFragment()->GetVariables())
        if (const TQuRef<KYxReal> real = TQuRefCast<KYxReal>(variable))
            output << "parameter " << Quote(real->GetName()) << " equation " << Quote(real->GetEquation()) << " value "
                   << ToUtf8(FormatNumber(real->GetValue())) << "\n";
    for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures()) {
        PrintWorkFeature(output, feature);
        if (const TQuRef<KYxSolidFeature> solid = TQuRefCast<KYxSolidFeature>(feature)) {
            // The number of the shape is the index, so the names must stand in the order of
            // EShape, and a shape added there needs its name at the same place here.
            static const char* const kShapes[] = {"box", "cylinder", "cone", "sphere", "prism", "sheet", "torus"};
            output << kShapes[static_cast<size_t>(solid->GetShape())] << " " << Quote(solid->GetName());
            for (const TQuRef<KYxReal>& parameter : solid->GetParameters())
                output << " " << ToUtf8(parameter->GetName()) << " " << ToUtf8(FormatNumber(parameter->GetValue()));
            output << "\n";
        }
    }
    // These figures are computed from the geometry of the body, so they show what the features
    // printed above have led to.
    for (const TQuRef<KYxBody>& body : part->GetBodies()) {
        const VYxBODY geometry = body->GetGeometry();
        const BBox box = vyx::get_entity_box(geometry);
        output << "body " << Quote(body->GetName()) << " faces " << vyx::get_all_faces(geometry).size() << " volume "
               << ToUtf8(FormatNumber(vyx::get_mass_properties(geometry).volume)) << " from " << Print(box.Min())
               << " to " << Print(box.Max()) << "\n";
    }
}

// The first part of a name is printed bare and the others in quotes: "face" and "3" become face
// "3". A selection without a name shows its type instead.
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

void PrintEntries(std::ostream& output, HWND list, int depth)
{
    // Without a selected entry this is LB_ERR, -1, which equals none of the indices below.
    const LRESULT current = SendMessage(list, LB_GETCURSEL, 0, 0);
    for (LRESULT i = 0, count = SendMessage(list, LB_GETCOUNT, 0, 0); i < count; ++i) {
        // The length doesn't count the final null that LB_GETTEXT writes as well. It falls on the
        // null the string itself keeps behind its last character.
        std::wstring text(SendMessage(list, LB_GETTEXTLEN, i, 0), L' ');
        SendMessage(list, LB_GETTEXT, i, reinterpret_cast<LPARAM>(text.data()));
        output << std::string(depth * 2, ' ') << Quote(text) << (i == current ? " selected" : "") << "\n";
    }
}

// One line for the window, then its children indented by two more blanks. A hidden window ends the
// walk, and its children are left out with it.
void PrintWindow(std::ostream& output, HWND window, int depth)
{
    if (!IsWindowVisible(window))
        return;
    output << std::string(depth * 2, ' ') << ToUtf8(GetClassName(window)) << " " << GetDlgCtrlID(window) << " "
           << Quote(GetWindowText(window)) << (IsWindowEnabled(window) ? "" : " disabled")
           << (GetFocus() == window ? " focus" : "") << "\n";
    // The entries of a list box aren't windows, so the walk over the children below wouldn't find
    // them.
    if (GetClassName(window) == WC_LISTBOX)
        PrintEntries(output, window, depth + 1);
    for (HWND child = GetWindow(window, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT))
        PrintWindow(output, child, depth + 1);
}

void PrintDialogs(std::ostream& output, const Application& application)
{
    // The children of the desktop are the top-level windows, met from the front to the back. The
    // main frame is skipped with all it contains.
    for (HWND window = GetWindow(GetDesktopWindow(), GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT))
        if (window != application.GetFrame()->GetSafeHwnd())
            PrintWindow(output, window, 0);
}

// The control that gets what is typed; one of a mini-toolbar by the name of its item.
void PrintFocus(std::ostream& output)
{
    const HWND focus = GetFocus();
    if (!focus) {
        output << "nothing\n";
        return;
    }
    // The toolbars are asked first, because class and number say little about one of their items.
    // Only the window of the item itself counts; a focus in a child of it gets the general line at
    // the end.
    for (const ZOxMiniToolbar* toolbar : ZOxMiniToolbar::GetVisibleToolbars())
        for (const ZOxMiniToolbar::Item& item : toolbar->GetItems())
            if (toolbar->GetItemWindow(item.name) == focus) {
                output << Quote(item.name) << " " << Quote(GetWindowText(focus)) << "\n";
                return;
            }
    output << ToUtf8(GetClassName(focus)) << " " << GetDlgCtrlID(focus) << " " << Quote(GetWindowText(focus)) << "\n";
}

// Prints the values of a key, then goes down into the keys below it. Each line starts with the
// path from the first key, whose own path is empty.
void PrintKey(std::ostream& output, HKEY key, const std::string& path)
{
    std::wstring name;
    RegistryValue value;
    // The enumeration counts up until a call doesn't succeed, so nothing may add or delete values
    // during the walk.
    for (DWORD i = 0; RegEnumValue(key, i, &name, &value) == ERROR_SUCCESS; ++i) {
        output << path << " " << Quote(name);
        // A value with another kind of data is listed with its name alone.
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
            // The first level gets no separator: "" and "Software" give "Software", and the next
            // level is joined to it by a backslash. A key that can't be opened is passed over in
            // silence.
            PrintKey(output, below, path + (path.empty() ? "" : "\\") + ToUtf8(name));
            RegCloseKey(below);
        }
    }
}

// The order of the cases matters. Those before the test for a document work without one; those
// behind it use the pointer unchecked, so a new case that needs the document belongs there.
void Print(std::ostream& output, const Application& application, const std::string& what)
{
    ZOxSceneDoc* document = application.GetActiveDocument();
    if (what == "transcript") {
        for (const std::wstring& line : KAxUtil::GetTranscriptMgr()->GetLines())
            output << ToUtf8(line) << "\n";
    } else if (what == "status")
        output << ToUtf8(application.GetFrame()->GetStatusBar()->GetPaneText(0)) << "\n";
    else if (what == "registry")
        PrintKey(output, HKEY_CURRENT_USER, "");
    else if (what == "dialog")
        PrintDialogs(output, application);
    else if (what == "focus")
        PrintFocus(output);
    else if (what == "toolbar") {
        for (const ZOxMiniToolbar* toolbar : ZOxMiniToolbar::GetVisibleToolbars())
            output << Quote(toolbar->ToolbarId()) << "\n" << ToUtf8(toolbar->Describe());
    } else if (!document)
        throw StepError("there is no document");
    else if (what == "model")
        PrintModel(output, *document);
    else if (what == "selection")
        PrintSelections(output, document->GetPreSelectionSet());
    else if (what == "preview")
        PrintSelections(output, document->GetPreviewSelectionSet());
    else if (what == "picked") {
        // Without an active command, or with one that has no selection set, nothing is printed and
        // the step still succeeds.
        ZOxCommand* command = document->UI()->GetActiveCommand();
        if (const SmartPtr<ZOxSelectionSet> picked = command ? command->GetSelectionSet() : nullptr)
            PrintSelections(output, picked);
    } else if (what == "undo") {
        for (const TQuTxn* transaction : TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()))
            output << ToUtf8(transaction->GetName()) << "\n";
    } else
        throw StepError("there is nothing called '" + what + "' to print");
}

// Copies the area row by row. The area must lie within the image, as nothing is clipped. In an
// image 1920 wide, row 2 of an area at left 5 and top 10 starts at pixel 12 * 1920 + 5 = 23045.
Image CutOut(const Image& image, const CRect& area)
{
    Image result(area.Width(), area.Height());
    for (int y = 0; y < result.height; ++y)
        std::copy_n(&image.pixels[size_t(area.top + y) * image.width + area.left], result.width, &result.At(0, y));
    return result;
}
} // namespace

// The steps keep references to all three arguments and use them when a scenario is played, so
// these must live as long as the steps.
void AddPrintSteps(Scenario& scenario, Application& application, const Folders& folders)
{
    scenario.Add("print", [&](Words& words) { Print(scenario.Output(), application, words.Next("what")); });
    scenario.Add("say", [&](Words& words) { scenario.Output() << words.Rest() << "\n"; });
    scenario.Add("picture", [&](Words& words) {
        const std::filesystem::path file = folders.output / words.Next("file");
        // The picture shows the whole screen, so dialogs outside the main window are on it too.
        // `compare` cuts out the view instead.
        if (!TakeScreenPicture().WritePng(file.string()))
            throw StepError("cannot write " + file.string());
    });
    scenario.Add("compare", [&](Words& words) {
        const std::string file = words.Next("file");
        const VOxSceneView* view = application.GetView();
        if (!view)
            throw StepError("there is no view");
        CRect area;
        view->GetClientRect(&area);
        // The client area starts at 0, 0 of the view, but the picture is of the screen, so the
        // rectangle is moved there before it is cut out.
        view->ClientToScreen(&area);
        // The same name is used twice: for the picture kept beside the scenario and for a path in
        // the output folder.
        CompareWithKept(CutOut(TakeScreenPicture(), area), folders.scenario / "pictures" / file, folders.output / file);
    });
}
