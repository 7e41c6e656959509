// The commands that lead into a component of an assembly, in its place or in a window of its own, and back.
#include "Areas.h"
#include "Assembly/Resources.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Assembly/InPlaceEdit.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/Assembly.h"

#include <map>

namespace {
// From which window the user has opened another one, by their serial numbers.
std::map<uint64_t, uint64_t>& Openers()
{
    // The key is the serial of the opened document, the value that of the document it was opened
    // from. Serials can outlast their documents, where pointers would dangle.
    static std::map<uint64_t, uint64_t> openers;
    return openers;
}

// Null when no opener was recorded, when it has been closed since, or when it has no view left to
// show. The application is asked for only if there is an entry, so the search never reads a
// missing one.
ZOxSceneDoc* FindOpener(const ZOxSceneDoc& document)
{
    const auto opener = Openers().find(document.GetSerial());
    const ZOxApp* app = opener == Openers().end() ? nullptr : ZOxUtil::GetApp();
    ZOxSceneDoc* found =
        app ? app->FindDocument([&](const ZOxSceneDoc& each) { return each.GetSerial() == opener->second; }) : nullptr;
    return found && found->GetFirstViewPosition() ? found : nullptr;
}

// The component that is selected alone.
SmartPtr<WOxOccurrenceSelection> GetSelected(const SmartPtr<ZOxSelectionSet>& selected)
{
    // With two components selected, neither counts.
    const auto component =
        selected && selected->GetCount() == 1 ? DynamicCast<WOxOccurrenceSelection>(selected->GetFirst()) : nullptr;
    // A selection without an instance is dropped here, so callers may use GetInstance of the
    // result without a check.
    return component && component->GetInstance() ? component : nullptr;
}

// They end what runs by themselves, since they change where it runs.
class ComponentCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit ComponentCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

private:
    void OnEdit()
    {
        // The selection is looked up again, as it isn't handed over from OnUpdateEdit.
        if (const auto component = GetSelected(GetPreSelectionSet()))
            QVxInPlaceEdit::GoTo(*GetActiveDocument(), component->GetOccurrencePath());
    }
    void OnUpdateEdit(CCmdUI* ui)
    {
        // The base class decides first; the checks after it can only disable the command, not
        // enable it.
        OnUpdateCommand(ui);
        const auto component = GetSelected(GetPreSelectionSet());
        const TQuRef<KYxComponentInstance> instance = component ? component->GetInstance() : nullptr;
        // The instance is tested first: once it is known to exist, so does the component that the
        // last condition reads. That condition turns the command off for the component that is
        // already being edited.
        if (!instance || instance->IsUnresolved() || instance->IsSuppressed() ||
            component->GetOccurrencePath() == QVxInPlaceEdit::GetEdited(*GetActiveDocument()))
            ui->Enable(false);
    }

    void OnOpen()
    {
        const auto component = GetSelected(GetPreSelectionSet());
        // Read before OpenDocument, so that it names the document the command started from even if
        // opening makes another one active.
        const uint64_t opener = GetActiveDocument()->GetSerial();
        // Without a selected component, or with one that names no file, the text stays empty and
        // nothing is opened.
        const std::wstring file = component ? component->GetInstance()->GetFile() : std::wstring();
        // Assigning overwrites, so a document that is opened again from elsewhere returns to its
        // latest opener.
        if (const ZOxSceneDoc* opened = file.empty() ? nullptr : KAxUtil::GetDocManager()->OpenDocument(file))
            Openers()[opened->GetSerial()] = opener;
    }
    void OnUpdateOpen(CCmdUI* ui)
    {
        OnUpdateCommand(ui);
        if (!GetSelected(GetPreSelectionSet()))
            ui->Enable(false);
    }

    // One assembly up; from a component's own window to where it was opened.
    void OnReturn()
    {
        ZOxSceneDoc& shown = *GetActiveDocument();
        KYxOccurrencePath place = QVxInPlaceEdit::GetEdited(shown);
        // While a component is edited in place, the path gets one step shorter: from A/B it goes
        // to A, from A to the empty path. An empty path isn't popped. The opener matters only when
        // the in-place editor isn't connected.
        if (shown.GetInPlaceEditor()->IsConnected()) {
            if (!place.IsEmpty())
                place.Pop();
            QVxInPlaceEdit::GoTo(shown, place);
        } else if (ZOxSceneDoc* opener = FindOpener(shown))
            ZOxUtil::GetApp()->Show(opener);
    }
    void OnUpdateReturn(CCmdUI* ui)
    {
        OnUpdateCommand(ui);
        const ZOxSceneDoc& shown = *GetActiveDocument();
        // Mirrors the two branches of OnReturn, so a change there has to be made here too.
        if (!shown.GetInPlaceEditor()->IsConnected() && !FindOpener(shown))
            ui->Enable(false);
    }

    int OnExtendContextMenu(ZOxCtxMenuExtender* extender)
    {
        // The menu goes by the selection it was opened for, which the extender holds, and not by
        // the preselection that the handlers read.
        if (GetSelected(extender->GetSelectionSet()))
            extender->GetMenuContext()->AppendMenuResource(IDM_COMPONENT);
        if (GetActiveDocument()->GetInPlaceEditor()->IsConnected())
            extender->GetMenuContext()->AppendMenuResource(IDM_RETURN);
        return 0;
    }
};

BEGIN_MESSAGE_MAP(ComponentCmd, ZOxDocCmd)
ON_COMMAND(ID_EDIT_COMPONENT, OnEdit)
ON_UPDATE_COMMAND_UI(ID_EDIT_COMPONENT, OnUpdateEdit)
ON_COMMAND(ID_OPEN_COMPONENT, OnOpen)
ON_UPDATE_COMMAND_UI(ID_OPEN_COMPONENT, OnUpdateOpen)
ON_COMMAND(ID_RETURN, OnReturn)
ON_UPDATE_COMMAND_UI(ID_RETURN, OnUpdateReturn)
ON_FRAMEWORK_EVENT(ZOX_MENU_FIRST, OnExtendContextMenu)
END_MESSAGE_MAP()

const CommandArea components([](ZOxSceneDoc* document) {
    // Not limited to assemblies: the window of an opened component needs the command that returns
    // from it.
    if (KYxComponent::Of(document->GetTQuDb()))
        document->UI()->AddCommand(std::make_unique<ComponentCmd>(document));
});
} // namespace
