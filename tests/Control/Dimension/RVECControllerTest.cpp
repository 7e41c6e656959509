// What is touched in the view gets into the value edit, or to the command.
#include "Control/Dimension/RVECController.h"
#include "Control/Dimension/RVECTouchHandlers.h"
#include "Control/Dimension/Resources.h"
#include "Control/MiniToolbar/MtbEditCtrl.h"
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "PickBench.h"
#include "PreviewDimensions.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Edit/FeaturePlacementPreviewSelection.h"
#include "Scene/Selector/Resources.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Geometry3.h"

namespace {

// Takes the faces of the boxes for dimensions.
class FaceHandler : public QVxRVECTouchHandler
{
public:
    void AddFilters(ZOxSelectionFilter& filter) override
    {
        filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(BoxFaceSelection), 0u, true));
    }
    std::wstring GetParameterName(const SmartPtr<ZOxSelection>& pick, TQuRef<KYxReal>&) override
    {
        return DynamicCast<BoxFaceSelection>(pick) ? L"d7" : L"";
    }
    UINT GetCursorId(const SmartPtr<ZOxSelection>&) override { return 0; }
    uint32_t GetPromptMessage(const SmartPtr<ZOxSelection>&) override { return 0; }
};

class Command : public ZOxDocStateCmd
{
public:
    Command(ZOxSceneDoc* document, QVxRVECController& controller)
        : ZOxDocStateCmd(document, true), m_resolver(&controller)
    {
    }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    ZOxTargetStateResolver m_resolver;
};

class Notifier : public QVxNonWAxMTBNotifier
{
public:
    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item, EventArgs* args) override
    {
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args);
        if (type == KeyPressed)
            key = args->key;
    }
    void OnRvecState(ZOxState* newState) override { state = newState; }
    void OnRvecCommitValue(const std::wstring&, const std::wstring& text) override { value = text; }

    ZOxState* state = nullptr;
    std::wstring value;
    int key = 0;
};

class RVECController : public PickBench
{
protected:
    RVECController()
    {
        toolbar.BuildEmptyQtMiniToolbar(L"Touch");
        toolbar.AddRVECToQtMiniToolbar(L"Value", false, false, false);
        edit = toolbar.RegisterRvec(L"Value");
        edit->SetWindowText_Base(L"2*x");
        edit->SetSel_Base(2, 3);
    }

    void Run(QVxRVECController& controller)
    {
        controller.AddTouchHandler(new FaceHandler);
        auto command = std::make_unique<Command>(document, controller);
        Command& running = *command;
        document->UI()->AddCommand(std::move(command));
        running.Execute();
        PumpMessages();
    }

    Notifier* notifier = new Notifier;
    QVxNonWAxMiniToolbar toolbar{std::unique_ptr<Notifier>(notifier)};
    QVxMtbEditCtrl* edit;
};

TEST_F(RVECController, PutsTheTouchedParameterWhereTheEditIsSelected)
{
    QVxRVECController controller;
    controller.SetRVEC(edit);
    Run(controller);
    Click(kNothing);
    EXPECT_EQ(edit->GetValueText(), L"2*x");
    Click(kLeft);
    EXPECT_EQ(edit->GetValueText(), L"2*d7");
    Click(kRight);
    EXPECT_EQ(edit->GetValueText(), L"2*d7d7") << "one after the other, until the user is done";
    document->UI()->TerminateDynamicContexts();
    Click(kLeft);
    EXPECT_EQ(edit->GetValueText(), L"2*d7d7");
}

TEST_F(RVECController, EndsAfterOneTouchIfItShall)
{
    QVxRVECController controller;
    controller.SetRVEC(edit);
    controller.SetFinishOnSatisfied(true);
    Run(controller);
    Click(kLeft);
    EXPECT_FALSE(controller.IsActive());
}

TEST_F(RVECController, TakesTheDimensionsOfAPreview)
{
    KYxPart::Create(document->GetTQuDb());
    PreviewDimensions dimensions(document);
    dimensions.Initialize(); // while no command runs that would hear of the clicks
    dimensions.Show();
    const struct
    {
        bool isLeftOut;
        UINT cursor;
        std::wstring value;
    } cases[] = {{false, IDC_TOUCH_DIMENSION, L"2*d0"}, {true, IDC_PICK_CURSOR, L"2*x"}};
    for (const auto& [isLeftOut, cursor, value] : cases) {
        QVxLinearDimensionPreviewSelectHelper::SetNeedFilterOutLinearDimension(isLeftOut);
        edit->SetWindowText_Base(L"2*x");
        edit->SetSel_Base(2, 3);
        QVxRVECController controller;
        controller.SetRVEC(edit);
        if (!isLeftOut) // otherwise the step adds one, to tell the user why
            controller.AddTouchHandler(new QVxPreviewDimensionTouchHandler);
        Run(controller);
        Move({400, 300});
        Move({401, 300});
        EXPECT_EQ(frame->GetCursorShape(), cursor);
        Click({400, 300});
        EXPECT_EQ(edit->GetValueText(), value);
        document->UI()->TerminateDynamicContexts();
    }
    QVxLinearDimensionPreviewSelectHelper::SetNeedFilterOutLinearDimension(false);
}

// A sketch in the document, with two dimensions.
TQuRef<KYxPlanarSketch> ShowSketch(ZOxSceneDoc& document)
{
    const TQuRef<KYxPart> part = KYxPart::Create(document.GetTQuDb());
    const TQuRef<QIxPartNode> node = QIxPartNode::Create(part, *document.GetSceneRoot());
    const auto& origin = part->GetOriginFeatures();
    const auto plane = std::ranges::find(origin, L"XY Plane", [](const auto& each) { return each->GetName(); });
    TQuRef<KYxPlanarSketch> sketch;
    EXPECT_TRUE(KYxPlanarSketch::Create(part, {.node = *plane}, &sketch).IsOk());
    for (const double x : {-20, 10}) {
        const auto line = sketch->NewLine(sketch->NewPoint({x, 20}), sketch->NewPoint({x + 10, 20}));
        EXPECT_TRUE(sketch->NewDimension(KYxConstraint2::Distance, {line}, {L"", {x + 5, 17}, false}).IsOk());
    }
    EXPECT_TRUE(part->Update().IsOk());
    node->Update();
    return sketch;
}

TEST_F(RVECController, TakesTheDimensionsOfASketchExceptExcludedOnes)
{
    ShowSketch(*document);
    constexpr CPoint kFirst{250, 130}, kSecond{550, 130};
    QVxRVECController controller;
    controller.SetRVEC(edit);
    Run(controller);
    Move(kFirst);
    EXPECT_EQ(frame->GetCursorShape(), UINT(IDC_TOUCH_DIMENSION));
    const auto excluded = MakeCounted<ZOxSelectionSet>();
    excluded->SetSelections(document->GetPreviewSelectionSet());
    ASSERT_EQ(excluded->GetCount(), 1);
    Click(kFirst);
    EXPECT_EQ(edit->GetValueText(), L"2*d0");
    controller.ExcludeSelectionSet(excluded);
    Click(kFirst);
    EXPECT_EQ(edit->GetValueText(), L"2*d0");
    Click(kSecond);
    EXPECT_EQ(edit->GetValueText(), L"2*d0d1");
    document->UI()->TerminateDynamicContexts();
}

TEST_F(RVECController, TakesNoDimensionsOfSketchesInOtherDocuments)
{
    ZOxSceneDoc* other = app.NewDocument(QOxDocument::PartDocument);
    QVxParametersFilter filter([this] { return document; });
    for (ZOxSceneDoc* each : {document, other}) {
        const TQuRef<KYxPlanarSketch> sketch = ShowSketch(*each);
        const auto dimension = TQuRefCast<KYxDimensionConstraint2>(sketch->GetConstraints().front());
        EXPECT_EQ(filter.Qualify(MakeCounted<WUxDimensionSelection>(sketch, dimension, VOxScenePath(), PkGePoint3d())),
                  each == document);
    }
    EXPECT_TRUE(
        filter.Qualify(MakeCounted<QVxFeaturePlacementPreviewSelection>(VOxScenePath(), PkGePoint3d(), nullptr)));
}

TEST_F(RVECController, BelongsToAValueOfAToolbar)
{
    ASSERT_TRUE(toolbar.ShowMiniToolbar());
    CRect field;
    ::GetWindowRect(toolbar.GetItemWindow(L"Value"), &field);
    Input::Move(field.CenterPoint());
    Input::Press();
    Input::Release();
    PumpMessages();
    QVxRVECController* controller = toolbar.GetRVECState(L"Value");
    ASSERT_EQ(notifier->state, controller) << "a click into the field lets the command run the controller";

    Run(*controller);
    edit->SetSel_Base(2, 3);
    Click(kLeft);
    EXPECT_EQ(edit->GetValueText(), L"2*d7");
    view->SetFocus();
    Input::KeyDown(VK_ESCAPE);
    Input::KeyUp(VK_ESCAPE);
    PumpMessages();
    EXPECT_EQ(notifier->key, VK_ESCAPE) << "means the same in the view as in the field";
    document->UI()->TerminateDynamicContexts();
}

} // namespace
