// Entering sketches and leaving them: by commands, and by a double click in the view or in the browser.
#include "Areas.h"
#include "Browser/EntryHelper.h"
#include "JAxShared/TextCommand.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "MFC/Wnd.h"
#include "QvQeObjects/SketchEntry.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Selection/Sketch/SketchRigidSetInstSelection.h"
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "Scene/Sketch/ImageSelection.h"
#include "Scene/Sketch/RigidSetSelection.h"
#include "Sketch/Resources.h"
#include "Sketch/SketchEdit.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"
#include "ZrkYU/EventTarget.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/SketchRigidSetDef.h"

namespace {
// In the plane or in space.
TQuRef<KYxFeature> FindSketch(const ZOxSceneDoc& document, const std::wstring& name)
{
    // The name has to match exactly, in upper and lower case too. A feature of another kind with
    // the same name is passed over, and of several sketches with that name the first is taken.
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb()))
        for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
            if (feature->GetName() == name &&
                (TQuRefCast<KYxPlanarSketch>(feature) || TQuRefCast<KYxSketch3d>(feature)))
                return feature;
    return {};
}

// The instances that lead from the sketch to the block; empty when it doesn't show it.
KYxSketchOccPath FindInstance(const KYxPlanarSketch& sketch, const KYxPlanarSketch& block,
                              const KYxSketchOccPath& around = {})
{
    // Goes depth first. Say the sketch holds instance a of block A, and A holds instance b of
    // block B. In search of B, a leads to A, which isn't B, so A is searched with the path a, and
    // b completes it to a, b.
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries())
        if (const auto instance = TQuRefCast<KYxSketchInstance2>(geometry); instance && instance->GetDefinition()) {
            // A copy for each instance, so that a branch that leads nowhere leaves nothing behind
            // in the path for the next one.
            KYxSketchOccPath path = around;
            path.Append(instance);
            // The inner call returns the whole path, including the part passed in, or an empty
            // one. Empty drops this instance too, and the loop tries the next.
            if (instance->GetDefinition().get() != &block)
                path = FindInstance(*instance->GetDefinition(), block, path);
            if (!path.IsEmpty())
                return path;
        }
    return {};
}

// A block is edited where an instance shows it: the one that is selected, or else the first.
KYxSketchOccPath FindPlace(const TQuRef<KYxFeature>& edited, const ZOxSelectionSet& selected)
{
    // A sketch that isn't a block needs no instance, so its path is empty. For a block, empty
    // means that no place was found.
    const auto block = TQuRefCast<KYxSketchRigidSetDef>(edited);
    if (!block)
        return {};
    for (const SmartPtr<ZOxSelection>& selection : selected.GetSelections())
        if (const auto instance = DynamicCast<WUxSketchSelection>(selection)) {
            const KYxSketchOccPath path = instance->GetSketchOccPath();
            // Only the last instance counts, as it is the one that shows the block: the path a, b
            // fits the block of b, not that of a.
            if (!path.IsEmpty() && path[path.GetCount() - 1]->GetDefinition() == block)
                return path;
        }
    // No selection fits, so the sketches of the block's own component are searched. Blocks are
    // left out as starting points: a path from inside one would lack the instance that shows that
    // block itself.
    for (const TQuRef<KYxFeature>& feature : KYxComponent::Of(*block)->GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature);
            sketch && !TQuRefCast<KYxSketchRigidSetDef>(sketch))
            if (const KYxSketchOccPath path = FindInstance(*sketch, *block); !path.IsEmpty())
                return path;
    return {};
}

class EditSketchCommand : public JAxTextCommand
{
public:
    EditSketchCommand()
        : JAxTextCommand(L"EditSketch", L"Enters a sketch, or leaves the one that is edited.\r\n"
                                        L"Usage: EditSketch [name]")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        // The document in the window and the one that is edited there may differ, as with a part
        // inside an assembly. Running commands and the selection belong to the first, the sketches
        // to the second.
        ZOxSceneDoc* shown = KAxDocUtil::GetActiveDocument();
        ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(shown);
        if (!document)
            return L"There is no document.";
        TQuRef<KYxFeature> sketch;
        // An unknown name ends the command here, before anything that runs is stopped. Without a
        // name the sketch stays empty, which further down means leaving.
        if (parameters.Parameters() && !(sketch = FindSketch(*document, parameters.Parameter(0))))
            return L"No sketch is called " + parameters.Parameter(0) + L".";
        if (sketch || SketchEdit::IsOpen(*document))
            shown->UI()->TerminateDynamicContexts(); // what runs belongs to where the user was
        // The view stays as it is, while EditSketchCmd asks for it to turn.
        if (sketch)
            SketchEdit::Enter(sketch, FindPlace(sketch, *shown->GetPreSelectionSet()), SketchEdit::EView::Stays);
        else
            SketchEdit::Leave(*document);
        return {};
    }
} s_editSketchCommand;

// --- For the user ----------------------------------------------------------------------------------------------------

// Of which something is selected: a block as a whole is one too, as long as a sketch shows it. Empty for what is edited
// already, and for what belongs to another document.
TQuRef<KYxFeature> FindSelected(const ZOxSelectionSet& selected)
{
    // Only the last selection decides. An instance leads to its block, not to the sketch that
    // holds it, so it is tested before sketch selections in general.
    const SmartPtr<ZOxSelection> last = selected.GetLast();
    TQuRef<KYxFeature> sketch;
    if (const auto block = DynamicCast<QVxSketchRigidSetDefSelection>(last))
        sketch = block->GetSketchRigidSetDef();
    else if (const auto instance = DynamicCast<QVxSketchRigidSetInstSelection>(last); instance && instance->GetNode())
        sketch = instance->GetSketchRigidSetInst()->GetBlock();
    else if (const auto inPlane = DynamicCast<WUxSketchSelection>(last))
        sketch = inPlane->GetSketch();
    else if (const auto inAssembly = DynamicCast<QVxAssemblyFeatureSketchSelection>(last))
        sketch = inAssembly->GetSketch();
    else if (const auto inSpace = DynamicCast<J4xSketch3dSelection>(last))
        sketch = inSpace->GetSketch3d();
    // In an assembly the selection may lie in a part other than the edited one; such a sketch is
    // refused.
    const bool isThere = sketch && KAxDocUtil::DocumentOf(sketch) == KAxDocUtil::GetActiveServerDocument();
    if (!isThere || !QVxSketchUtil::SketchIsNotActive(sketch))
        return {};
    // The kind is tested first because FindPlace is empty for ordinary sketches as well, and those
    // must pass. Only a block without a place is dropped.
    return TQuRefCast<KYxSketchRigidSetDef>(sketch) && FindPlace(sketch, selected).IsEmpty() ? nullptr : sketch;
}

// Enters the sketch that the selection points to. The menu, the double click and the browser all
// lead here through ID_EDIT_SKETCH, so the rules on what can be entered stand in one place,
// FindSelected.
class EditSketchCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit EditSketchCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override
    {
        // Searched anew rather than remembered from the update or the menu, so it goes by the
        // selection at this moment. Without a sketch nothing happens.
        if (const TQuRef<KYxFeature> sketch = FindSketch())
            SketchEdit::Enter(sketch, FindPlace(sketch, *GetPreSelectionSet()), SketchEdit::EView::Turns);
    }

private:
    // FindSelected goes by the active server document, but a command belongs to one document and
    // must answer only for that.
    TQuRef<KYxFeature> FindSketch() const
    {
        const TQuRef<KYxFeature> sketch = FindSelected(*GetPreSelectionSet());
        return KAxDocUtil::DocumentOf(sketch) == GetDocument() ? sketch : nullptr;
    }
    void OnUpdate(CCmdUI* ui)
    {
        // The base class goes first, and the test after it only narrows its answer: it can disable
        // the command but doesn't enable it.
        OnUpdateCommand(ui);
        if (!FindSketch())
            ui->Enable(FALSE);
    }
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender)
    {
        // Where there is nothing to enter the entry is left out of the menu, not greyed.
        if (FindSketch())
            extender->GetMenuContext()->AppendMenuResource(IDM_EDIT_SKETCH);
        return 0;
    }
};

BEGIN_MESSAGE_MAP(EditSketchCmd, ZOxDocCmd)
ON_COMMAND(ID_EDIT_SKETCH, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EDIT_SKETCH, OnUpdate)
ON_FRAMEWORK_EVENT(ZOX_MENU_FIRST, OnExtendContextMenu)
END_MESSAGE_MAP()

class FinishSketchCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit FinishSketchCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    // Needs no selection: what counts is whether a sketch is open in this command's document,
    // which the update and the menu test alike.
    void OnActivate() override { SketchEdit::Finish(*GetDocument()); }

private:
    void OnUpdate(CCmdUI* ui)
    {
        OnUpdateCommand(ui);
        if (!SketchEdit::IsOpen(*GetDocument()))
            ui->Enable(FALSE);
    }
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender)
    {
        if (SketchEdit::IsOpen(*GetDocument()))
            extender->GetMenuContext()->AppendMenuResource(IDM_FINISH_SKETCH);
        return 0;
    }
};

BEGIN_MESSAGE_MAP(FinishSketchCmd, ZOxDocCmd)
ON_COMMAND(ID_FINISH_SKETCH, OnCommand)
ON_UPDATE_COMMAND_UI(ID_FINISH_SKETCH, OnUpdate)
ON_FRAMEWORK_EVENT(ZOX_MENU_VIEW, OnExtendContextMenu)
END_MESSAGE_MAP()

const CommandArea sketchCommands([](ZOxSceneDoc* document) {
    // Documents without a component, which have no features to search for sketches, get neither
    // command.
    if (!KYxComponent::Of(document->GetTQuDb()))
        return;
    document->UI()->AddCommand(std::make_unique<EditSketchCmd>(document));
    document->UI()->AddCommand(std::make_unique<FinishSketchCmd>(document));
});

// --- Double clicks ---------------------------------------------------------------------------------------------------

// What has a dialog of its own, such as a dimension, opens that.
class SketchOpener : public YUxEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit SketchOpener(ZOxSceneDoc* document) : m_document(document) {}

private:
    // Turns a double click on sketch geometry into the edit command. In the other cases the empty
    // status lets the event go on to further targets.
    YUxTargetStatus OnDoubleClick(YUxEvent* event)
    {
        const SmartPtr<ZOxSelectionSet> selected = m_document->GetPreSelectionSet();
        const auto last = DynamicCast<VOxSelection>(selected->GetLast());
        // The kinds are listed one by one, so that others, such as dimensions, keep their own
        // double click even where FindSelected would find their sketch. A running command keeps
        // its clicks too.
        if (!last ||
            !last->IsA<WUxCurveSelection, WUxPointSelection, QVxSketchTextSelection, WUxImageSelection,
                       QVxSketchRigidSetInstSelection, J4xCurveSelection, J4xPointSelection>() ||
            m_document->UI()->IsCommandContext() || !FindSelected(*selected))
            return {};
        // Posted, not sent, so the sketch is entered only after this event has been dealt with.
        // EditSketchCmd then finds the sketch again from the selection.
        event->window->PostMessage(WM_COMMAND, ID_EDIT_SKETCH);
        return yux::kStopOffering;
    }

    ZOxSceneDoc* m_document;
};

BEGIN_MESSAGE_MAP(SketchOpener, YUxEventTarget)
ON_EVENT(WM_LBUTTONDBLCLK, OnDoubleClick)
END_MESSAGE_MAP()

const CommonListener opener(CommonListener::Navigation, [](ZOxSceneDoc* document) -> std::unique_ptr<YUxEventTarget> {
    return std::make_unique<SketchOpener>(document);
});

// Gives the three kinds of browser entries that stand for sketches and blocks the same behaviour;
// they differ only in the class of the entry.
template <class EntryClass> class SketchEntryHelper : public QVxEntryHelper<EntryClass>
{
public:
    bool Activate(const TQuRef<QExEntry>&, const QExContext& context) const override
    {
        // Starts the same command as the menu, and only for entries in scope. The base class
        // depends on the template parameter, so its members are found only through this->.
        return this->IsInScope(context) && this->StartInView(context, ID_EDIT_SKETCH);
    }

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<EntryClass>& entry, const QExAbsPath& path) const override
    {
        // The path tells which component is meant, since the same part can stand in an assembly
        // more than once.
        return QVxBrowserHelper::SelectNode(entry->GetNode(), this->ComponentOf(path));
    }
};

const QVxEntryHelperTable<SketchEntryHelper<WUxSketchEntry>, SketchEntryHelper<QVxSketchRigidSetDefEntry>,
                          SketchEntryHelper<J4xSketch3dEntry>>
    s_entryHelpers;
} // namespace
