// What the context menu of a work plane offers, and how an edited distance is called.
#include "Bench.h"
#include "Command/WorkFeature/CGCommand.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"

namespace {

// The model has a box and one work plane, 10 mm above its top face. Coordinates are in
// centimetres, so the plane lies at z 2 + 1 = 3, and the last click there selects it for the menu.
class EditCommands : public testing::Test
{
protected:
    EditCommands()
    {
        bench.Play({"part", "box 0 0 0  4 3 2", "view iso", "command ID_CG_OFFSET_PLANE", "click at 2 1.5 2",
                    "type 10 mm", "key Enter", "click at 2 1.5 3"});
        document = KAxDocUtil::GetActiveDocument();
        // Runs through all features and keeps the last plane found, which is the new one, as those
        // of the origin come before it.
        for (const TQuRef<KYxFeature>& feature :
             TQuRefCast<KYxPart>(KYxPart::Of(document->GetTQuDb()))->GetAllFeatures())
            if (const auto found = TQuRefCast<KYxPlane>(feature))
                plane = found;
    }

    // Those that are enabled.
    std::vector<UINT> GetEntries() const
    {
        // Fills a menu the way a right click does, by sending its sections through the command
        // routing with the current preselection, and then asks for the state of each command.
        VOxSceneView* view = VOxSceneUtil::GetActiveView();
        CMenu menu;
        menu.CreatePopupMenu();
        ZOxMenuContext context(view, {}, &menu);
        ZOxCtxMenuExtender extender(&context, document->GetPreSelectionSet());
        for (const UINT section : {ZOX_MENU_FIRST, ZOX_MENU_EDIT})
            document->UI()->OnCmdMsg(section, CN_RELAYED_EVENT, &extender, nullptr);
        std::vector<UINT> entries;
        // This order is also the order of the result, so the expected lists below have to keep to
        // it.
        for (const UINT command : {29609, 31231, 29607}) {
            CTestCmdUI ui;
            ui.m_nID = command;
            // A command that is not in the menu is skipped. The comma makes the update run before
            // its result is read, and the false keeps MFC from disabling a command merely because
            // it finds no handler.
            if (context.IsCmdExist(command) && (ui.DoUpdate(view, false), ui.m_isEnabled))
                entries.push_back(command);
        }
        return entries;
    }

    Bench bench;
    ZOxSceneDoc* document;
    TQuRef<KYxPlane> plane;
};

TEST_F(EditCommands, AreOfferedWhereThePlaneAllowsThem)
{
    using State = KYxGeometry3;
    constexpr UINT kRedefine = 29609, kEditValue = 31231, kFlip = 29607;
    // Each state is tried alone, so a row tells which entries that one state takes away from the
    // usual three.
    const struct
    {
        const char* name;
        uint32_t state;
        std::vector<UINT> entries;
    } cases[] = {
        {"usual", 0, {kRedefine, kEditValue, kFlip}},
        {"of the origin", State::Base, {kEditValue}},
        {"from a drawing", State::FromDrawing, {kEditValue, kFlip}},
        {"derived", State::Derived, {}},
        {"grounded", State::Grounded, {kRedefine}},
        {"adaptive", State::Adaptive, {kRedefine, kEditValue}},
        {"of a printer", State::OfPrinter, {kEditValue}},
        {"of an application", State::OfClient, {}},
        {"fixed value", State::FixedValue, {kRedefine, kFlip}},
        {"fixed definition", State::FixedDefinition, {kEditValue}},
    };
    for (const auto& [name, state, entries] : cases) {
        plane->SetModelState(state);
        EXPECT_EQ(GetEntries(), entries) << name;
    }
}

TEST_F(EditCommands, NameTheEditedValueInItsToolTip)
{
    bench.Play({"command ID_CG_EDIT_PLANE_VALUE"});
    const auto* command = dynamic_cast<QVxCGCommand*>(document->UI()->GetActiveCommand());
    ASSERT_TRUE(command);
    // Reads the text anew at each call, as it follows what is typed.
    const auto getToolTip = [&] {
        std::wstring text;
        command->GetTool()->GetValueEntry().GetTriadRecord()->GetMiniToolbar()->GetItemInfo(
            L"WorkPlane_DistanceRVEC", ZOxMiniToolbar::Tooltip, text);
        return text;
    };
    EXPECT_EQ(getToolTip(), L"d3 = 10 mm");
    // The sum is worked out and shown in the unit of the document: 10 mm + 5 mm = 15 mm. The wait
    // gives the tool time to take over the typed text.
    bench.Play({"type 1 cm+5 mm", "wait 600"});
    EXPECT_EQ(getToolTip(), L"d3 = 15 mm");
    // With an empty field there is no value to show, so the tip asks for one and still names the
    // parameter.
    bench.Play({"key ctrl A", "key Delete", "wait 600"});
    EXPECT_EQ(getToolTip(), L"Enter a value : d3");
}

} // namespace
