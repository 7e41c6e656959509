// Commands that start, interrupt and end one another, and the ways to them.
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "Recording.h"
#include "Workbench.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/Command/ContextualCommands.h"
#include "ZOUI/Interaction/ManagedCommand.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

namespace {

constexpr UINT kPlane = 29809, kZoom = 24870, kDelete = 24619;

// A command with one step that ends with the key that it gets.
class TestCommand : public RecordingCommand
{
public:
    // The base gets the address of step before step is constructed, so its constructor may keep
    // the pointer but must not use the object.
    TestCommand(ZOxSceneDoc* document, const std::string& name, bool endsOthers = true)
        : RecordingCommand(document, name, &step, endsOthers), step(name + ".step")
    {
        // The key code itself becomes the status, so kCancel sent as a key ends the step.
        step.target.onEvent = [](YUxEvent& event) { return YUxTargetStatus(int(event.wParam)); };
    }

    // Returning 0 lets the event go on to further commands, which the menu test relies on.
    int OnExtendMenu(void* data)
    {
        Note(name + ".menu");
        static_cast<ZOxCtxMenuExtender*>(data)->GetMenu()->AppendMenu(MF_STRING, kPlane, L"Plane");
        return 0;
    }

    RecordingTargetState step;
};

class PlaneCommand : public TestCommand
{
public:
    explicit PlaneCommand(ZOxSceneDoc* document) : TestCommand(document, "plane") {}
    DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(PlaneCommand, ZOxDocStateCmd)
ON_COMMAND(kPlane, OnCommand)
ON_UPDATE_COMMAND_UI(kPlane, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendMenu)
END_MESSAGE_MAP()

class ZoomCommand : public TestCommand
{
public:
    // The false makes it an interruption: what runs is suspended beneath it and not ended.
    explicit ZoomCommand(ZOxSceneDoc* document) : TestCommand(document, "zoom", false) {}
    DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(ZoomCommand, ZOxDocStateCmd)
ON_COMMAND(kZoom, OnCommand)
ON_UPDATE_COMMAND_UI(kZoom, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendMenu)
END_MESSAGE_MAP()

// Does all its work when it is activated.
class DeleteCommand : public ZOxDocCmd
{
public:
    // It has no state to run, so it ends right after OnActivate, with the reason 0.
    explicit DeleteCommand(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}
    void OnActivate() override { Note("delete+"); }
    void OnTerminate(int64_t reason) override { Note("delete-" + std::to_string(reason)); }
    DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(DeleteCommand, ZOxDocCmd)
ON_COMMAND(kDelete, OnCommand)
END_MESSAGE_MAP()

class TestGroup : public ZOxDocCommandGroup
{
public:
    using ZOxDocCommandGroup::ZOxDocCommandGroup;
    int IsEnabled() override { return isEnabled; }
    bool isEnabled = true;
};

class CommandTest : public Workbench
{
protected:
    CommandTest()
    {
        // Ownership moves to the UI below, so the raw pointer is taken first; through it a test
        // can switch the group off.
        auto newGroup = std::make_unique<TestGroup>(part);
        group = newGroup.get();
        group->Add(std::make_unique<PlaneCommand>(part));
        group->Add(std::make_unique<ZoomCommand>(part));
        group->Add(std::make_unique<DeleteCommand>(part));
        UI().AddCommandGroup(std::move(newGroup));
        UI().SetStaticCommand(std::make_unique<TestCommand>(part, "select"));
        // Drops what was noted during the setup, so each test begins with an empty log.
        TakeLog();
    }

    // An empty result means that no command noted anything, which is how the tests recognize a
    // refusal.
    std::string After(UINT id)
    {
        ZOxUtil::InvokeCommand(id, nullptr, false);
        return TakeLog();
    }

    TestGroup* group;
};

TEST_F(CommandTest, OneCommandEndsTheOthersAnotherInterruptsThem)
{
    EXPECT_FALSE(UI().IsCommandContext());
    // Although plane ends others, the static command is only suspended, since it comes back later.
    // Starting goes from the command inwards to the target, suspending and ending from the target
    // outwards.
    EXPECT_EQ(After(kPlane), "select.step.target.suspend select.suspend plane+ plane.step+ plane.step.target+");
    EXPECT_EQ(After(kZoom), "plane.step.target.suspend plane.suspend zoom+ zoom.step+ zoom.step.target+");
    EXPECT_EQ(UI().NumStackedCommands(), 2u);
    // Started again, it begins anew without the one below noticing.
    EXPECT_EQ(After(kZoom), "zoom.step.target-4 zoom.step-4 zoom-4 zoom+ zoom.step+ zoom.step.target+");
    EXPECT_EQ(UI().GetActiveCommand(), UI().FindCommand(kZoom));

    UI().TerminateInterruptContexts();
    EXPECT_EQ(TakeLog(), "zoom.step.target-4 zoom.step-4 zoom-4 plane.step.target.resume plane.resume");
    UI().TerminateInterruptContexts(); // the only command is no interruption
    EXPECT_EQ(TakeLog(), "");

    // Delete ends the stack from the top, zoom before plane, each with the reason 4. Only then
    // does it do its work, and select resumes without plane having been resumed in between.
    After(kZoom);
    EXPECT_EQ(After(kDelete), "zoom.step.target-4 zoom.step-4 zoom-4 plane.step.target-4 plane.step-4 plane-4 "
                              "delete+ delete-0 select.step.target.resume select.resume");
    EXPECT_EQ(UI().GetActiveCommand(), UI().GetStaticCommand());
}

TEST_F(CommandTest, TheDefaultCommandStartsAgainWhenItEnds)
{
    // The target answers the key with its own code, so select ends with 4. Being the default, it
    // is started anew at once.
    Send(WM_KEYDOWN, yux::kCancel);
    EXPECT_EQ(TakeLog(), "select.step.target?4 select.step.cancel select.step.target-4 select.step-4 select-4 "
                         "select+ select.step+ select.step.target+");
    // Ending the static command by this call has no effect, in contrast to the key.
    UI().TerminateActiveContext(yux::kCancel);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(CommandTest, ACommandThatLosesItsResolverIsCancelled)
{
    auto* plane = static_cast<PlaneCommand*>(UI().FindCommand(kPlane));
    // Activation itself takes the resolver away, so plane+ is noted but the step never starts. The
    // command then ends with 4, as after a cancel.
    plane->onActivate = [&] { plane->GetEventContext()->SetResolver(nullptr); };
    EXPECT_EQ(After(kPlane), "select.step.target.suspend select.suspend plane+ plane-4 select.step.target.resume "
                             "select.resume");
}

TEST_F(CommandTest, ADisabledGroupOrALockedDocumentTakesNoCommand)
{
    EXPECT_TRUE(ZOxUIUtil::IsCommandEnabled(kPlane));
    EXPECT_FALSE(ZOxUIUtil::IsCommandEnabled(kPlane + 1));
    group->isEnabled = false;
    EXPECT_FALSE(ZOxUIUtil::IsCommandEnabled(kPlane));
    EXPECT_EQ(After(kPlane), "");
    group->isEnabled = true;

    // Delete would have to end plane, which the lock forbids, so its log stays empty.
    After(kPlane);
    app.LockDownCommands(part);
    EXPECT_EQ(After(kDelete), "");
    EXPECT_FALSE(UI().PermittedCommand(TQU_CHANGES_MODEL));
    EXPECT_TRUE(UI().PermittedCommand(TQU_CHANGES_DISPLAY));
    EXPECT_TRUE(ZOxUIUtil::IsCommandEnabled(kZoom)); // it ends nothing
    app.UnLockDownCommands(part);
    EXPECT_TRUE(UI().PermittedCommand(TQU_CHANGES_MODEL));
}

TEST_F(CommandTest, AMenuExtensionReachesEachCommandOnce)
{
    After(kZoom);
    CMenu menu;
    menu.CreatePopupMenu();
    ZOxMenuContext menuContext(view, {}, &menu);
    ZOxCtxMenuExtender extender(&menuContext, part->GetPreSelectionSet());
    EXPECT_FALSE(part->OnCmdMsg(ZOX_MENU_EDIT, CN_RELAYED_EVENT, &extender, nullptr));
    // Only zoom was started, yet plane gets the event too, as a member of the group. Zoom is both
    // active and in the group but is reached once, and first. Delete has no handler for the event.
    EXPECT_EQ(TakeLog(), "zoom.menu plane.menu");
    EXPECT_EQ(menu.GetMenuItemCount(), 2u);
}

TEST_F(CommandTest, ACommandOfAnEditedPartRunsInItsAssembly)
{
    ZOxSceneDoc* assembly = app.NewDocument(QOxDocument::AssemblyDocument);
    AddView(assembly);
    // From here on the assembly is the active document, while part is the one being edited in it.
    assembly->GetInPlaceEditor()->Connect(part, {});
    EXPECT_EQ(KAxDocUtil::GetActiveDocument(), assembly);
    EXPECT_EQ(KAxDocUtil::GetActiveServerDocument(), part);
    EXPECT_EQ(KAxDocUtil::GetEditingDocument(part), assembly);
    EXPECT_EQ(KAxDocUtil::DocumentOf(&part->GetTQuDb()), part);

    // No select.suspend appears: the command is activated in the UI of the assembly, so the static
    // command of part is not disturbed.
    EXPECT_EQ(After(kPlane), "plane+ plane.step+ plane.step.target+");
    EXPECT_EQ(assembly->UI()->GetActiveCommand(), UI().FindCommand(kPlane));

    assembly->GetInPlaceEditor()->Disconnect(); // what edits the part ends
    EXPECT_EQ(TakeLog(), "plane.step.target-4 plane.step-4 plane-4");
    EXPECT_EQ(KAxDocUtil::GetEditingDocument(part), part);
    EXPECT_EQ(KAxDocUtil::GetActiveServerDocument(), assembly);
}

class ContextualState : public RecordingTargetState
{
public:
    using RecordingTargetState::RecordingTargetState;
    // Noted before the id is judged, so even a refused call would leave a trace.
    bool OnContextualCmd(UINT id) override
    {
        Note("contextual" + std::to_string(id));
        return id == ZOX_CONTEXTUAL_OK;
    }
    // Two answers are combined: the return value tells whether the id is known here, Enable
    // whether it can be used now. The command is available only if both agree.
    bool OnUpdateContextualCmd(UINT id, CCmdUI* ui) override
    {
        ui->Enable(isEnabled);
        return id == ZOX_CONTEXTUAL_OK;
    }
    bool isEnabled = true;
};

TEST_F(CommandTest, ContextualCommandsMeanWhatRunsOrADialogThatIsOpen)
{
    // Declared before the command that is given its address, so that it is destroyed after it.
    ContextualState state("state");
    RecordingCommand command(part, "command", &state);
    ZOxContextualCommands& contextual = ZOxContextualCommands::Get();
    EXPECT_FALSE(contextual.IsContextualCommandAvailable(ZOX_CONTEXTUAL_OK));
    command.Execute();
    EXPECT_TRUE(contextual.IsContextualCommandAvailable(ZOX_CONTEXTUAL_OK));
    EXPECT_FALSE(contextual.IsContextualCommandAvailable(ZOX_CONTEXTUAL_COMMIT));
    TakeLog();
    EXPECT_EQ(After(ZOX_CONTEXTUAL_OK), "contextual24612");
    CMenu menu;
    menu.CreatePopupMenu();
    ZOxMenuContext menuContext(view, {}, &menu);
    contextual.InsertContextualCommand(0, &menuContext, ZOX_CONTEXTUAL_OK);
    contextual.InsertContextualCommand(0, &menuContext, ZOX_CONTEXTUAL_COMMIT); // not available
    EXPECT_EQ(menu.GetMenuItemCount(), 1u);
    state.isEnabled = false;
    EXPECT_FALSE(contextual.IsContextualCommandAvailable(ZOX_CONTEXTUAL_OK));
    // The state is not even asked to execute, or "contextual24612" would be noted.
    EXPECT_EQ(After(ZOX_CONTEXTUAL_OK), "");

    // Answers for COMMIT, which the running state refuses, so that a positive result can only come
    // from the dialog.
    struct Dialog : ZOxQOxContextualCommandsProvider
    {
        bool IsCommandAvailable(UINT id) override { return id == ZOX_CONTEXTUAL_COMMIT; }
        bool ExecuteCommand(UINT id) override
        {
            if (IsCommandAvailable(id))
                Note("dialog");
            return IsCommandAvailable(id);
        }
        bool UpdateCommandUI(UINT id, CCmdUI*) override { return IsCommandAvailable(id); }
    } dialog;
    contextual.AddProvider(&dialog);
    EXPECT_TRUE(contextual.IsContextualCommandAvailable(ZOX_CONTEXTUAL_COMMIT));
    EXPECT_EQ(After(ZOX_CONTEXTUAL_COMMIT), "dialog");
    // The provider is registered by its address, so it has to be removed before dialog goes out of
    // scope.
    contextual.RemoveProvider(&dialog);
}

TEST_F(CommandTest, ACommandSupportNeedsNoDocument)
{
    struct Support : ZOxCommandSupport
    {
        using ZOxCommandSupport::ZOxCommandSupport;
        bool ShouldEnable() const override { return isEnabled; }
        void OnCommand() override { Note("support"); }
        bool isEnabled = true;
    };
    {
        // The id is served only as long as this object lives; the same call after the block does
        // nothing.
        Support support(24698);
        EXPECT_EQ(After(24698), "support");
        support.isEnabled = false;
        EXPECT_EQ(After(24698), "");
        EXPECT_FALSE(ZOxUIUtil::IsCommandEnabled(24698));
    }
    EXPECT_EQ(After(24698), "");
}

TEST(ManagedCommands, AreFoundWhileTheirModuleIsThere)
{
    {
        const ZOxManagedCommand plane(L"Work.Plane", kPlane);
        ASSERT_TRUE(ZOxManagedCommand::Find(L"Work.Plane"));
        EXPECT_EQ(ZOxManagedCommand::Find(L"Work.Plane")->CommandId(), kPlane);
        // The whole name has to match; a leading part of it finds nothing.
        EXPECT_FALSE(ZOxManagedCommand::Find(L"Work"));
    }
    EXPECT_FALSE(ZOxManagedCommand::Find(L"Work.Plane"));
}

} // namespace
