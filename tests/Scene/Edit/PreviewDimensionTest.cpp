// Dimensions that a command shows of something that isn't there yet.
#include "PickBench.h"
#include "PreviewDimensions.h"
#include "Scene/Edit/FeaturePlacementPreviewSelection.h"
#include "VOData/PrimAttr.h"
#include "ky/Part/Part.h"

namespace {

// Collects the dimensions whose clicks are reported to it, and leaves all other messages to the
// base class.
class Command : public PickCmd
{
public:
    using PickCmd::PickCmd;

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (id != QVX_PREVIEW_DIMENSION_CLICKED)
            return PickCmd::OnCmdMsg(id, code, extra, info);
        // The message carries a bare pointer. Holding it in a smart pointer keeps the selection
        // for the checks after the click.
        clicked.push_back(static_cast<ZOxSelection*>(extra));
        return TRUE;
    }

    std::vector<SmartPtr<ZOxSelection>> clicked;
};

class PreviewDimension : public PickBench
{
protected:
    PreviewDimension()
    {
        // The document takes ownership here, and the member remains a plain pointer to the running
        // command.
        document->UI()->AddCommand(std::unique_ptr<ZOxCommand>(command));
        command->Execute();
        PumpMessages();
    }

    // The names of the highlighted dimensions.
    std::wstring Preview() const { return Names(document->GetPreviewSelectionSet()->GetSelections()); }
    static std::wstring Names(const std::vector<SmartPtr<ZOxSelection>>& selections)
    {
        // Selections of other kinds are skipped, so an empty result means that no dimension is
        // among them, not that there are no selections at all.
        std::wstring names;
        for (const SmartPtr<ZOxSelection>& selection : selections)
            if (const auto picked = DynamicCast<QVxFeaturePlacementPreviewSelection>(selection))
                names += TQuRefCast<QVxPlacementDimensionItem>(picked->GetDisplayList())
                             ->GetDimState()
                             ->GetParameter()
                             ->GetName();
        return names;
    }
    void Show(PreviewDimensions& controller)
    {
        // Initialize comes before Show each time, also when a controller is shown again after its
        // nodes were removed.
        controller.Initialize();
        EXPECT_TRUE(controller.Show());
    }

    // The pixels at which the tests find the dimensions d0 and d1.
    static constexpr CPoint kFirst{400, 300}, kSecond{400, 150};

    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    Command* command = new Command(document, &faces, 0, true);
};

TEST_F(PreviewDimension, TakesTheClickFromTheCommand)
{
    PreviewDimensions controller(document);
    Show(controller);
    Move(kFirst);
    EXPECT_EQ(Preview(), L"d0");
    Move(kSecond);
    EXPECT_EQ(Preview(), L"d1");
    Click(kSecond);
    // The click reaches the command as a message about the dimension.
    EXPECT_EQ(Names(command->clicked), L"d1");
    Move(kNothing);
    EXPECT_EQ(Preview(), L"");
    Click(kNothing);
    // A click beside the dimensions reports none, so the count stays at 1.
    EXPECT_EQ(command->clicked.size(), 1);
    Click(kLeft);
    EXPECT_EQ(command->selector.GetSelectionSet()->GetCount(), 1) << "the command picks beside them";

    // Without its listener the controller highlights nothing, and starting it again is enough to
    // bring that back.
    controller.StopPreviewListener();
    Move(kFirst);
    EXPECT_EQ(Preview(), L"");
    controller.StartPreviewListener();
    Move(kSecond);
    EXPECT_EQ(Preview(), L"d1");

    // The key goes to the window that has the focus.
    view->SetFocus();
    Input::KeyDown(VK_ESCAPE);
    Input::KeyUp(VK_ESCAPE);
    PumpMessages();
    EXPECT_TRUE(command->ended) << "although the cursor is over a dimension";
    EXPECT_EQ(Preview(), L"");
}

TEST_F(PreviewDimension, CanBeKeptFromClicks)
{
    PreviewDimensions controller(document);
    Show(controller);
    PreviewDimensions::ShowTextDimBoxState(controller.GetItem(0), false);
    Move(kFirst);
    EXPECT_EQ(Preview(), L"") << "its text is hidden";
    PreviewDimensions::ShowTextDimBoxState(controller.GetItem(0), true);
    // The cursor already rests on the first pixel, so it goes one further to cause a real
    // movement.
    Move(kFirst + CPoint(1, 0));
    EXPECT_EQ(Preview(), L"d0");
    // Clears the view of the first controller, so that only the second one could answer the next
    // move.
    controller.RemoveGraphicsNodes();

    // With false the dimensions are shown but don't react to the cursor.
    PreviewDimensions other(document, false);
    Show(other);
    Move(kFirst);
    EXPECT_EQ(Preview(), L"");
}

TEST_F(PreviewDimension, LeavesTheSceneAsItWas)
{
    // Both are taken before any controller exists, to be compared once its nodes have come and
    // gone.
    const size_t before = document->GetSceneRoot()->GetChildren().size();
    const BBox box = document->GetSceneRoot()->BoundingBox(nullptr);
    {
        PreviewDimensions controller(document);
        Show(controller);
        EXPECT_EQ(document->GetSceneRoot()->BoundingBox(nullptr), box) << "it takes no room in the scene";
        // Takes away the first dimension only. The second must still be found at its place.
        controller.RemoveDimensionsPreview(0);
        Move(kFirst);
        EXPECT_EQ(Preview(), L"");
        Move(kSecond);
        EXPECT_EQ(Preview(), L"d1");
        controller.RemoveGraphicsNodes();
        EXPECT_EQ(document->GetSceneRoot()->GetChildren().size(), before);
        // Removing a dimension when the nodes are already gone must do no harm, and the next Show
        // brings the first one back.
        controller.RemoveDimensionsPreview(0);
        Show(controller);
        Move(kFirst);
        EXPECT_EQ(Preview(), L"d0");
    }
    // The controller was shown again and then destroyed without RemoveGraphicsNodes, so its
    // destructor has to take the nodes out.
    EXPECT_EQ(document->GetSceneRoot()->GetChildren().size(), before) << "its owner has gone without a word";
    // Moves over the place of a former dimension, where no listener of the destroyed controller
    // may answer. The model has gained no parameter from all this.
    Move(kSecond);
    EXPECT_TRUE(part->GetFragment()->GetVariables().empty());
}

TEST_F(PreviewDimension, HasAParameterOfItsOwn)
{
    const TQuRef<KYxFragment> model = part->GetFragment();
    // The preview has a fragment of its own in the transient segment, and shares just the unit
    // manager with the model.
    const TQuRef<KYxFragment> preview =
        TQuNew<KYxFragment>(document->GetTQuDb().TransientSegment(), TQuRef<TQuIDed>(), model->GetUnitManager());
    const KYxUnitContext units(model->GetUnitManager());
    const KYxUnitComplex inch(KYxUnitSimple::Inch);
    TQuRef<KYxReal> existing;
    // The first dimension of the model, which gets the name d0 that is looked up below.
    ASSERT_TRUE(model->NewDimension(L"3 cm", KYxUnitSimple(KYxUnitSimple::Metre, 0.001), existing).IsOk());
    KYxRealToleranceInfo tolerance;
    tolerance.precision = 1;
    existing->SetTolerance(tolerance);

    const auto valueOf = [](const DimData& data) { return data.GetDimReal()->GetValue(); };
    // Plain numbers are taken in the given unit and stored in centimetres: 2 inches are 5.08. A
    // text with a unit of its own overrides that, so "2 cm" stays 2. An angle of 90 degrees is
    // stored as half of pi.
    EXPECT_DOUBLE_EQ(valueOf(LinDimData(L"a", units, preview, model, &inch, 2)), 5.08);
    EXPECT_DOUBLE_EQ(valueOf(LinDimData(L"a", units, preview, model, &inch, L"2 cm")), 2);
    EXPECT_DOUBLE_EQ(valueOf(DiamDimData(L"a", units, preview, model, &inch, 1)), 2.54);
    EXPECT_NEAR(valueOf(AngDimData(L"a", units, preview, model, 90)), std::acos(0), 1e-12);

    // The model already has a d0, so its 3 cm win over the 2 inches given here, and its tolerance
    // comes along.
    LinDimData data(L"d0", units, preview, model, &inch, 2);
    EXPECT_NEAR(valueOf(data), 3, 1e-12) << "that of the model's parameter";
    EXPECT_EQ(data.GetDimReal()->GetTolerance().precision, 1);
    // A mass can't be a length, so no parameter results and callers have to expect null.
    EXPECT_FALSE(LinDimData(L"b", units, preview, model, &inch, L"2 kg").GetDimReal());

    int number = 0;
    // The search starts at 0, finds d0 taken and settles on d1. The number is left at 2, one past
    // the name it gave.
    EXPECT_EQ(PreviewDimensions::GetDimensionName(model, number), L"d1");
    EXPECT_EQ(number, 2);
}

TEST_F(PreviewDimension, IsColouredAsAWhole)
{
    PreviewDimensions controller(document);
    Show(controller);
    const auto colorOf = [](const TQuRef<VOxDisplayListItem>& item) {
        // An item without a colour attribute counts as having no colour.
        const auto attribute = item->FindAttribute(VOxPrimitiveAttr::ColorMaterial);
        return attribute ? static_cast<VOxColorMaterialPrimAttr&>(*attribute).GetColor() : JOxColor::notAColor;
    };
    size_t count = 0;
    PreviewDimensions::IterateOverDimensionItems(controller.GetNodeDisplayList(), [&](const auto& item) {
        // The checks sit inside the callback and would pass unnoticed if it were never called,
        // hence the count.
        ++count;
        PreviewDimensions::SetDLItemColor(item, JOxColor::notAColor2, 5);
        EXPECT_EQ(colorOf(item), JOxColor::notAColor);
        // The second colour has to replace the first on the same item. The alpha of 0.2 isn't kept
        // in the colour, which reads back as opaque.
        for (const float red : {0.5f, 1.0f}) {
            PreviewDimensions::SetDLItemColor(item, {red, 0, 0, 0.2f}, 5);
            EXPECT_EQ(colorOf(item), JOxColor(red, 0, 0, 1));
        }
    });
    EXPECT_EQ(count, 2);
}

} // namespace
