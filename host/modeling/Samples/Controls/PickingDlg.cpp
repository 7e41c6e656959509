// A dialog that picks faces in the view, or work features. Its list shows what it hears, and a small view shows the
// part.
#include "Command/Input/Points/SelectButtonCallbacks.h"
#include "Control/Common/SceneCtl.h"
#include "Control/Common/SelectButtonSyncronizer.h"
#include "Control/Common/SelectButtonWithMenu.h"
#include "JAxShared/TextCommand.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/Dialog.h"
#include "MFC/ListBox.h"
#include "Samples/Controls/Resources.h"
#include "Scene/Selector/SelectorState.h"
#include "VOData/GroupNode.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/DocUtil.h"

namespace {

// A modeless dialog around the text command Pick. Pressing its button starts that command, and a
// synchronizer ties the command's selection set to the button. Releasing the button or closing the
// dialog cancels the command.
class PickingDlg : public CDialog
{
public:
    PickingDlg(ZOxSceneDoc* document, bool picksWorkFeatures)
        : m_document(document), m_picksWorkFeatures(picksWorkFeatures)
    {
    }

private:
    // A menu entry that does no more than report what the button calls. It refers to the dialog,
    // whose button holds the entries, so the dialog must outlive them.
    class Entry : public QVxSelectButtonWithMenu::MenuCallback
    {
    public:
        Entry(PickingDlg& dialog, std::wstring text) : m_dialog(dialog), m_text(std::move(text)) {}
        void Run() override { m_dialog.Hear(m_text + L" is chosen"); }
        void ClearPreview() override { m_dialog.Hear(L"Nothing is previewed"); }
        void Preview() override { m_dialog.Hear(m_text + L" is previewed"); }
        std::wstring GetText() const override { return m_text; }

    private:
        PickingDlg& m_dialog;
        std::wstring m_text;
    };

    void DoDataExchange(CDataExchange* exchange) override
    {
        DDX_Control(exchange, IDC_PICKING_BUTTON, m_button);
        DDX_Control(exchange, IDC_PICKING_HEARD, m_heard);
        DDX_Control(exchange, IDC_PICKING_SCENE, m_scene);
    }
    BOOL OnInitDialog() override
    {
        // The base class attaches the button, the list and the scene control, which the lines
        // below use.
        CDialog::OnInitDialog();
        // Moves the window and nothing else: the flags make the call ignore the zero sizes and the
        // null window.
        SetWindowPos(nullptr, 10, 70, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
        if (m_picksWorkFeatures)
            SetDlgItemText(IDC_PICKING_FACES, L"Work features");
        m_button.SetLinkedControlID(IDC_PICKING_FACES);
        for (const wchar_t* text : {L"Largest face", L"All faces"})
            m_button.AddMenuItem(std::make_shared<Entry>(*this, text));
        m_scene.Initialize();
        // This is the scene of the document itself, not a copy, so the small view shows the same
        // part as the main one.
        m_scene.SetSceneRoot(m_document->GetSceneRoot());
        JOxWorldCamera camera(2, 2);
        // The direction is set before the extent is framed, so that the box is fitted as seen from
        // there. The camera looks towards -X and +Y and downwards, with Z up.
        camera.LookAlong({-1, 1, -0.8}, PkGeVector3d::kZAxis);
        // The box is taken once, when the dialog opens; the camera does not follow later changes
        // in size.
        camera.FrameExtent(m_document->GetSceneRoot()->BoundingBox(nullptr));
        m_scene.SetCamera(camera);
        return TRUE;
    }

    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override
    {
        // Notices begin with an NMHDR, whose code tells which larger structure the pointer really
        // leads to. The code must therefore be compared before casting further.
        const auto* header = reinterpret_cast<const NMHDR*>(lParam);
        if (header->code == QVXN_SELECT_BUTTON_DOWN) {
            const auto* notice = reinterpret_cast<const QVxSelectButtonDown*>(header);
            // The button acts as a switch: down starts picking, up cancels the running command.
            notice->isDown ? StartPicking() : ZOxDocUtil::CancelDynamicCommands(m_document);
        } else if (header->code == QVXN_SELECT_BUTTON_FILLED)
            Hear(reinterpret_cast<const QVxSelectButtonFilled*>(header)->isFilled ? L"Filled" : L"Empty");
        // The notices handled above go on to the base class as well.
        return CDialog::OnNotify(wParam, lParam, result);
    }

    void StartPicking()
    {
        // The dialog does no picking of its own. It runs the text command, which differs only in
        // the kinds of things to pick.
        JAxTextCommand::Run(m_picksWorkFeatures ? L"Pick 0 planes axes points" : L"Pick 0 faces");
        if (m_picksWorkFeatures) {
            // Takes out the entries from OnInitDialog, and those of an earlier press, so that the
            // menu does not grow each time.
            m_button.ClearMenuItems();
            // Must come after Run, because the states are those of the command it has just
            // started.
            const ZOxState* innermost = m_document->UI()->GetActiveCommand()->GetCurrentCommandState();
            // Not every running state selects something; those that do not fail the cast and add
            // nothing to the menu.
            for (ZOxState* state : innermost->GetResolver()->GetRunningStates())
                if (auto* selector = dynamic_cast<QVxSelectorState*>(state))
                    QVxSelectButtonCallbacks::AddAllOriginGeomsToMenu(m_button, *selector);
        }
        const SmartPtr<ZOxSelectionSet> picked = m_document->GetSelectionSetMgr()->Get(L"PickSelectionSet", true);
        // A later press replaces the synchronizer by one for the set just fetched, which is why
        // the member is optional.
        m_synchronizer.emplace(picked, &m_button);
        picked->AddObserver(&*m_synchronizer);
    }

    // Does not call the base class, whose EndDialog is meant for modal dialogs and would leave
    // this window undestroyed. The command is cancelled first, while the button and the list still
    // exist.
    void OnCancel() override
    {
        ZOxDocUtil::CancelDynamicCommands(m_document);
        DestroyWindow();
    }
    // The last call that MFC makes for a window, so the object can go here. It must therefore be
    // made with new, and nobody may use it after the window is destroyed.
    void PostNcDestroy() override { delete this; }
    void Hear(const std::wstring& what) { m_heard.AddString(what); }

    ZOxSceneDoc* m_document;
    bool m_picksWorkFeatures;
    QVxSelectButtonWithMenu m_button;
    CListBox m_heard;
    QVxSceneCtl m_scene;
    // Declared after the button to which it points, so that it is destroyed first.
    std::optional<QVxSelectButtonSyncronizer> m_synchronizer;
};

class PickingCommand : public JAxTextCommand
{
public:
    PickingCommand()
        : JAxTextCommand(L"Picking",
                         L"Opens a dialog that picks faces, or work features.\r\nUsage: Picking [workfeatures]")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        if (!document)
            return L"There is no document.";
        // The parameter's text is not compared: whatever word follows the command selects work
        // features.
        auto* dialog = new PickingDlg(document, parameters.Parameters() > 0); // deletes itself
        // Create returns at once, so the command ends while the dialog stays open.
        dialog->Create(IDD_PICKING);
        dialog->ShowWindow(SW_SHOW);
        return {};
    }
} s_pickingCommand;

} // namespace
