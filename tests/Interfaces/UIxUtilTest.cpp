// What commands with inputs, and other modules, get from this library without linking to it.
#include "ZOUI/Interaction/UIxUtil.h"
#include "Bench.h"
#include "Command/Input/WAxSelect.h"
#include "Control/MiniToolbar/Glyph.h"
#include "JAxShared/XmlElement.h"
#include "Pravik/SelectButton.h"
#include "QvSrv/Selection/Assembly/ComponentFilter.h"
#include "Scene/Part/BodyFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Selector/CmdSelectorState.h"
#include "VO/SceneView.h"
#include "VO/SelectionController.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Interaction/Command.h"

namespace {
constexpr UINT kCommandId = 40127;

class PickInteractor : public WAxInteractor
{
public:
    explicit PickInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        AllowApply(true);
        face->Optional(true);
        edge->Optional(true);
        ++made;
    }

    WAxSelect* face = new QVxWAxSelect(this, L"face", L"", {}, WAxSelectFactories::c_strDefault, L"");
    WAxSelect* edge = new QVxWAxSelect(this, L"edge", L"", {}, WAxSelectFactories::c_strDefault, L"");
    static inline int made = 0;
};

class PickInputCmd : public WAxCommand
{
public:
    explicit PickInputCmd(ZOxSceneDoc* document) : WAxCommand(document, kCommandId) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<PickInteractor>(this); }
};

class UIxUtilTest : public testing::Test
{
protected:
    UIxUtilTest() { bench.Play({"part"}); }

    VOxSceneView& View() const { return *bench.GetApplication().GetView(); }
    ZOxSceneDoc* Document() const { return View().GetDocument(); }
    PickInteractor* Running() const
    {
        const WAxCommand* command = WAxCommand::GetActive(Document());
        return command ? static_cast<PickInteractor*>(command->RunningInteractor()) : nullptr;
    }
    void Start()
    {
        Document()->UI()->AddCommand(WAxCommand::MakeFWCommand(std::make_unique<PickInputCmd>(Document())));
        Document()->UI()->OnCmdMsg(kCommandId, CN_COMMAND, nullptr, nullptr);
        PumpMessages();
    }

    Bench bench;
    const QOxUIxUtil& util = *QOxUIxUtil::Get();
};

TEST_F(UIxUtilTest, SolidsAreComparedWithThoseOfABaseline)
{
    KUxXmlElement empty(L"Result"), solid(L"Result");
    util.WriteGeometryChecksum(Document(), empty);
    std::wstring message = L"as before";
    EXPECT_TRUE(util.CompareGeometryChecksum(Document(), empty, &message));
    EXPECT_EQ(message, L"as before");
    EXPECT_TRUE(util.IsBaseFeature(Document()));

    bench.Play({"box 0 0 0  4 3 2"});
    EXPECT_FALSE(util.IsBaseFeature(Document()));
    EXPECT_TRUE(util.IsOnlyOneSolid(Document()));
    EXPECT_EQ(util.CountSolidBodiesWithFaces(Document()), 1u);
    EXPECT_FALSE(util.CompareGeometryChecksum(Document(), empty, &message));
    EXPECT_EQ(message, L"Solid geometry differences detected  ==>  No solid in baseline, but there is a solid in the "
                       L"current document");
    util.WriteGeometryChecksum(Document(), solid);
    EXPECT_TRUE(util.CompareGeometryChecksum(Document(), solid, nullptr));

    bench.Play({"box 0 0 2  2 3 3 join"});
    EXPECT_FALSE(util.CompareGeometryChecksum(Document(), solid, &message));
    EXPECT_TRUE(message.starts_with(L"Solid geometry differences detected  ==>  "));
    EXPECT_NE(message.find(L"1.volume: 30 instead of 24"), std::wstring::npos) << testing::PrintToString(message);
    bench.Play({"undo", "undo"});
    EXPECT_FALSE(util.CompareGeometryChecksum(Document(), solid, &message));
    EXPECT_NE(message.find(L"not in the current document"), std::wstring::npos);
}

TEST_F(UIxUtilTest, GlyphsStandBesideWindows)
{
    const HWND window = View().GetSafeHwnd();
    CRect rect;
    View().GetWindowRect(&rect);
    const double w = rect.Width(), h = rect.Height();
    const struct
    {
        int direction;
        PkGeVector2d offset;
    } cases[] = {{0, {0, 0}},          {2, {w, h - 5}},         {4, {w - 34, -40}},      {6, {-6, h}},
                 {8, {-6, h - 5}},     {9, {-6, 13.5 - h / 2}}, {10, {w, 13.5 - h / 2}}, {11, {-4, h + 1}},
                 {12, {w + 12, h - 5}}};
    for (const auto& [direction, offset] : cases)
        for (const bool besideIt : {false, true}) {
            const auto glyphs = util.CreateGlyphContainerAtWindow(
                Document(), WAxGlyphTypes::ECompassDirection(direction), {1, 2, 3}, window, besideIt);
            EXPECT_EQ(glyphs->compassDirection, direction);
            EXPECT_NEAR(glyphs->deviceOffset.x, offset.x + (besideIt ? 40 : 0), 1e-9) << direction;
            EXPECT_NEAR(glyphs->deviceOffset.y, offset.y - (besideIt ? 40 : 0), 1e-9) << direction;
        }
    EXPECT_FALSE(util.CreateGlyphContainerAtWindow(nullptr, WAxGlyphTypes::Right, {}, window, false));
}

TEST_F(UIxUtilTest, RecordedPicksFindTheirObjectAgain)
{
    bench.Play({"box 0 0 0  4 3 2", "view top"});
    ZOxSelectionFilter faces;
    faces.Add(MakeCounted<QIxFaceFilter>(0x1BF));
    const auto pick = [&](int next) {
        VOxSelectionController* controller = VOxSelectionController::Get();
        util.SetRecordSelectionOptions(controller);
        View().Select({2, 1.5, 2}, MakeCounted<ZOxSelectionSet>(), &faces);
        controller->RecordNextSelection(next);
        util.ClearRecordSelectionOptions(controller);
        QVxCmdSelectorState state(MakeCounted<ZOxSelectionSet>(), &faces, 0);
        const auto found = DynamicCast<VOxSelection>(util.ReplaySelection(&faces, &state));
        return found ? found->BoundingBox().Min().z : -1;
    };
    EXPECT_EQ(pick(0), 2);
    EXPECT_EQ(pick(-1), 0) << "the last one lies behind";
    EXPECT_EQ(pick(7), -1);
    EXPECT_EQ(pick(-7), -1);
}

TEST_F(UIxUtilTest, RecordedClicksTakeTheSameThinComponentAgain)
{
    bench.Play({"box 0 0 0  4 3 1", "save plate.qpk", "part", "box 0 0 0  4 3 0.1", "save gasket.qpk", "assembly",
                "place plate.qpk 0 0 0 Lower", "place plate.qpk 0 0 1.1 Upper", "place gasket.qpk 0 0 1 Gasket",
                "view iso"});
    VOxSelectionController* controller = VOxSelectionController::Get();
    util.SetRecordSelectionOptions(controller);
    bench.Play({"click at 1 0 1.05"});
    util.ClearRecordSelectionOptions(controller);
    ZOxSelectionFilter components;
    components.Add(MakeCounted<WOxComponentFilter>(Document()));
    components.Add(MakeCounted<QIxBodyFilter>(QIxBodyFilter::SolidAndSurfaceBodies, true, false));
    QVxCmdSelectorState state(MakeCounted<ZOxSelectionSet>(), &components, 0);
    const SmartPtr<ZOxSelection> found = util.ReplaySelection(&components, &state);
    ASSERT_TRUE(found);
    EXPECT_TRUE(found->IsEqual(Document()->GetPreSelectionSet()->GetFirst()));
    EXPECT_NEAR(DynamicCast<VOxSelection>(found)->BoundingBox().Max().z, 1.1, 1e-6);
}

TEST_F(UIxUtilTest, KeysGoToTheInteractorWhileNothingCanBePicked)
{
    Start();
    PickInteractor* interactor = Running();
    ASSERT_TRUE(interactor);
    EXPECT_TRUE(interactor->IsInert());
    interactor->Activate(interactor->face);
    EXPECT_FALSE(interactor->IsInert());
    interactor->Activate(nullptr);
    EXPECT_TRUE(interactor->IsInert());
    const auto press = [&](int key, int held = 0) {
        if (held)
            Input::KeyDown(held);
        Input::KeyDown(key);
        Input::KeyUp(key);
        if (held)
            Input::KeyUp(held);
        PumpMessages();
        return std::exchange(PickInteractor::made, 0);
    };
    press(VK_CONTROL);
    EXPECT_EQ(interactor->ActiveInput(), interactor->face);
    interactor->Activate(nullptr);
    EXPECT_EQ(press(VK_OEM_PLUS), 0) << "that is another character";
    EXPECT_EQ(press(VK_OEM_PLUS, VK_SHIFT), 1);
    EXPECT_EQ(press(VK_ADD), 1);
    ASSERT_TRUE(Running());
    press(VK_ESCAPE);
    EXPECT_FALSE(Running());
}

TEST_F(UIxUtilTest, SelectButtonsOfDialogsStandForInputs)
{
    Start();
    PickInteractor& interactor = *Running();
    JEVxSelectButton button(nullptr, L"face");
    button.Create(L"BUTTON", L"", WS_CHILD | BS_CHECKBOX, {0, 0, 20, 20}, &View(), 7);
    interactor.Activate(interactor.edge);

    button.SetDownState(true);
    util.OnSelectButtonClicked(&button, interactor.face);
    EXPECT_EQ(interactor.ActiveInput(), interactor.face);
    button.SetDownState(false);
    util.OnSelectButtonClicked(&button, interactor.face);
    EXPECT_EQ(interactor.ActiveInput(), interactor.edge) << "that was active before";

    interactor.Activate(interactor.face);
    interactor.face->Optional(false);
    util.OnSelectButtonClicked(&button, interactor.face);
    EXPECT_EQ(interactor.ActiveInput(), interactor.face) << "the command can't do without it";
    EXPECT_TRUE(button.GetDownState());

    interactor.face->Disabled(true);
    util.UpdateSelectButton(&button, interactor.face, WAxEventArgs(WAxEventArgs::Deactivated, interactor.face));
    EXPECT_FALSE(button.GetDownState());
    EXPECT_FALSE(button.IsWindowEnabled());
    button.DestroyWindow();
}
} // namespace
