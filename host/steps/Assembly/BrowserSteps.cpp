// Steps that use the model browser and change what it alone shows, and what is printed of it.
#include "Application.h"
#include "Controls.h"
#include "QE/Context.h"
#include "QE/DocManager.h"
#include "QvQeObjects/BrowserUtil.h"
#include "QvSrv/Document/DesignViewRequests.h"
#include "QvSrv/Document/ModelStateRequests.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Message.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Frame/DockableWindowManager.h"

#include <ostream>
#include <sstream>

namespace {
// Every entry in a line of its own, further in than the one that it is below.
void Print(std::ostream& output, const QExArrangement& browser, const QExEntry& entry, size_t level)
{
    output << std::string(2 * level, ' ') << ToUtf8(QExBrowserUtil::GetTextInBrowser(entry)) << "\n";
    for (const TQuRef<QExEntry>& child : browser.GetChildren(entry))
        Print(output, browser, *child, level + 1);
}

// The first entry with the label, in the order in which the browser shows them.
class EntrySearch : public QExVisitor
{
public:
    EntrySearch(const QExContext& start, std::wstring label) : m_label(std::move(label)) { start.Traverse(*this); }

    void Visit(const QExContext& context, const TQuRef<QExEntry>& entry) override
    {
        if (!found.IsEmpty() || entry->GetLabel() != m_label)
            return;
        found = context.path;
        found.Push(entry);
    }
    bool OnDecideToVisitChildren(const QExContext&, const TQuRef<QExEntry>&) override { return found.IsEmpty(); }

    QExAbsPath found;

private:
    std::wstring m_label;
};

// "Work Plane1", or "A/Work Plane1" for the one below A.
QExAbsPath FindEntry(const ZOxSceneDoc& document, const std::string& labels)
{
    const QExDocManager* browser = QExDocManager::Of(document.GetTQuDb());
    if (!browser)
        throw StepError("the document has no browser");
    QExContext context(browser->GetPathTranslator());
    std::istringstream stream(labels);
    for (std::string label; std::getline(stream, label, '/');) {
        context.path = EntrySearch(context, FromUtf8(label)).found;
        if (context.path.IsEmpty())
            throw StepError("the browser has no entry '" + label + "'");
    }
    return context.path;
}

ZOxBrowserView* GetBrowserView(const ZOxSceneDoc& document)
{
    ZOxBrowserView* browser = nullptr;
    for (POSITION position = document.GetFirstViewPosition(); position && !browser;)
        browser = dynamic_cast<ZOxBrowserView*>(document.GetNextView(position));
    return browser;
}

// What is open, without the top.
void PrintTree(std::ostream& output, const CTreeCtrl& tree, HTREEITEM parent, size_t level)
{
    for (HTREEITEM item = tree.GetChildItem(parent); item; item = tree.GetNextSiblingItem(item)) {
        output << std::string(2 * level, ' ') << ToUtf8(tree.GetItemText(item)) << "\n";
        if (tree.GetItemState(item, TVIS_EXPANDED) & TVIS_EXPANDED)
            PrintTree(output, tree, item, level + 1);
    }
}

// Where the label of the entry is on the screen, or without one the room below all. The browser opens beside the view.
CRect ShowLabel(Application& application, const std::string& labels)
{
    application.ShowBrowsers();
    QojDockablePane* pane = ZOxDockableWindowManager::GetDockableWindowByInternalName(L"model");
    if (pane && !pane->IsActiveTab())
        pane->SetActiveTab();
    PumpMessages();
    const ZOxSceneDoc& document = NeedDocument(application);
    ZOxBrowserView* browser = GetBrowserView(document);
    if (labels.empty()) {
        const CRect tree = browser->GetTreeRect();
        return {tree.left, tree.bottom - 10, tree.right, tree.bottom};
    }
    const QExAbsPath path = FindEntry(document, labels);
    browser->EnsureVisibleItem(path);
    const std::optional<CRect> label = browser->GetItemRectInTree(browser->GetHandleFromPath(path), true);
    if (!label)
        throw StepError("the entry isn't in sight");
    const CRect tree = browser->GetTreeRect();
    return {tree.left + label->left, tree.top + label->top, tree.left + label->right, tree.top + label->bottom};
}

// The picture in front of a model state or their folder tells whether changes apply to it.
void ClickEditScope(Application& application, const std::string& labels)
{
    const CRect label = ShowLabel(application, labels);
    CTreeCtrl& tree = GetBrowserView(NeedDocument(application))->GetTree();
    CRect shown;
    tree.GetWindowRect(&shown);
    for (CPoint place(label.left, label.CenterPoint().y); place.x >= shown.left; --place.x) {
        CPoint inTree = place;
        tree.ScreenToClient(&inTree);
        UINT flags = 0;
        tree.HitTest(inTree, &flags);
        if (flags & TVHT_ONITEMSTATEICON) {
            Click({place.x - 4, place.y}, MouseButton::Left);
            return PumpMessages();
        }
    }
    throw StepError("the entry has no such picture");
}

void Browse(Application& application, Words& words)
{
    if (words.Take("scope"))
        return ClickEditScope(application, words.Rest());
    const bool add = words.Take("ctrl");
    const int clicks = words.Take("double") ? 2 : 1;
    const MouseButton button = words.Take("right") ? MouseButton::Right : MouseButton::Left;
    const CRect label = ShowLabel(application, words.Rest());
    if (add)
        Input::KeyDown(VK_CONTROL);
    Click({label.left + 4, label.CenterPoint().y}, button, clicks);
    if (add)
        Input::KeyUp(VK_CONTROL);
    PumpMessages();
}

void Print(std::ostream& output, const ZOxDesignView& view)
{
    output << "design view " << Quote(view.GetName()) << (view.IsActive() ? " active" : "");
    if (view.GetAnnotationScale() != ZOxDesignView::kDefaultScale)
        output << " scale " << view.GetAnnotationScale();
    if (const JOxCameraRecord& camera = view.GetCamera(); !camera.IsEmpty()) {
        const PkGeVector3d direction = (camera.target - camera.position).normal();
        output << " along" << FormatNumbers(direction.x, direction.y, direction.z);
    }
    output << "\n";
}

void DragEntry(Application& application, Words& words)
{
    const std::string dragged = words.Next("entry");
    const std::string side = words.Next("onto, above or below");
    if (side != "onto" && side != "above" && side != "below")
        throw StepError("an entry goes onto, above or below another one");
    const std::string target = words.Next("other entry");
    const bool isHeld = words.Take("held");
    ShowLabel(application, dragged); // both have to be in sight at once
    const CRect to = ShowLabel(application, target), from = ShowLabel(application, dragged);
    const POINT start{from.left + 4, from.CenterPoint().y};
    const POINT end{to.left + 4, side == "above" ? to.top + 1 : side == "below" ? to.bottom - 2 : to.CenterPoint().y};
    MoveTo(start);
    Press(MouseButton::Left, true);
    constexpr int kSteps = 4;
    for (int i = 1; i <= kSteps; ++i)
        MoveTo({start.x + (end.x - start.x) * i / kSteps, start.y + (end.y - start.y) * i / kSteps});
    if (!isHeld)
        Press(MouseButton::Left, false);
    PumpMessages();
}

template <class Request> void Make(const Application& application, Words& words, const char* kind)
{
    if (!words.Take(kind))
        throw StepError(std::string("missing: ") + kind);
    Process(application, *MakeCounted<Request>(FromUtf8(words.Rest())));
}

// - `browse LABEL`: a click on the entry in the model browser, which opens beside the view; `browse A/Work Plane1` is
//   the one below A, `browse ctrl LABEL` adds it, `browse double LABEL` is a double click, `browse right LABEL` opens
//   its menu, and `browse right` that below all entries; `browse scope LABEL` is one on the picture that tells to
//   which model states changes apply
// - `drag entry A onto B`: also `above`, `below`; with `held` at the end the button stays down
// - `model state NAME`, `design view NAME`: new ones of the document
// - `print browser`: the entries of the model browser
// - `print tree`: those that it shows now, since what is above them is open
const StepArea s_browserSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.AddForPlay("browse", [&](Words& words) { Browse(application, words); });
    scenario.AddForPlay("drag entry", [&](Words& words) { DragEntry(application, words); });
    scenario.Add("model", [&](Words& words) { Make<QVxCreateLODRequest>(application, words, "state"); });
    scenario.Add("design", [&](Words& words) { Make<QVxNewDesignViewRequest>(application, words, "view"); });
    scenario.AddPrint("model", [&](std::ostream& output) {
        const ZOxSceneDoc& edited = NeedEditedDocument(application);
        for (const TQuRef<ZOxModelState>& state : ZOxModelState::GetAll(edited))
            output << "model state " << Quote(state->GetName()) << (state->IsActive() ? " active" : "") << "\n";
        for (const TQuRef<ZOxDesignView>& view : ZOxDesignView::GetAll(edited))
            Print(output, *view);
    });
    scenario.AddPrint("tree", [&](std::ostream& output) {
        application.ShowBrowsers();
        PumpMessages();
        CTreeCtrl& tree = GetBrowserView(NeedDocument(application))->GetTree();
        PrintTree(output, tree, tree.GetRootItem(), 0);
    });
    scenario.AddPrint("browser", [&](std::ostream& output) {
        if (const QExDocManager* browser = QExDocManager::Of(NeedDocument(application).GetTQuDb()))
            Print(output, *browser->GetPathTranslator(), *browser->GetRoot(), 0);
    });
});
} // namespace
