// The steps that let the user type a value, as commands run them among their own.
#include "Control/Dimension/DimensionEditor.h"
#include "Control/Dimension/Resources.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "QvVoObjects/DimensionItem.h"
#include "Scene/Edit/FeaturePlacementPreviewSelection.h"
#include "Workbench.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ky/Assembly/AssyConstraint.h"
#include "ky/Part/Part.h"

namespace {

class Command : public ZOxDocStateCmd
{
public:
    Command(ZOxSceneDoc* document, ZOxState& step) : ZOxDocStateCmd(document, true), m_resolver(&step) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnTerminate(int64_t reason) override { ended = reason; }

    std::optional<int64_t> ended;

private:
    ZOxTargetStateResolver m_resolver;
};

class DimensionEditor : public Workbench
{
protected:
    TQuRef<KYxReal> AddValue(const std::wstring& text)
    {
        TQuRef<KYxReal> parameter;
        EXPECT_TRUE(model->GetFragment()->NewDimension(text, *KYxUnitSystem().InstanceLength(), parameter).IsOk());
        return parameter;
    }
    // Why the step ended, if it did.
    std::optional<int64_t> Run(ZOxState& step, std::wstring_view text = {}, int key = 0)
    {
        auto command = std::make_unique<Command>(part, step);
        Command& running = *command;
        UI().AddCommand(std::move(command));
        running.Execute();
        PumpMessages();
        if (key) {
            Type(text);
            Press({key});
        }
        return running.ended;
    }

    LoadedLibrary library;
    TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
};

TEST_F(DimensionEditor, GivesTheCommandWhatWasConfirmed)
{
    const TQuRef<KYxReal> value = AddValue(L"6 mm");
    QVxDimensionEditor editor;
    for (const auto& [key, isConfirmed] : {std::pair(VK_ESCAPE, false), {VK_RETURN, true}}) {
        editor.SetRealForEdit(value, false, false);
        EXPECT_EQ(Run(editor, L"8 mm", key), isConfirmed ? 0 : yux::kCancel);
        EXPECT_EQ(editor.IsConfirmed(), isConfirmed);
        EXPECT_EQ(bool(editor.GetRequest()), isConfirmed);
        EXPECT_EQ(value->GetEquation(), L"6 mm") << "the command changes the model, not the step";
    }
    EXPECT_EQ(editor.GetEditedDocument(), part);

    editor.SetSelection(nullptr);
    EXPECT_TRUE(Run(editor)) << "there is nothing to wait for";
    EXPECT_FALSE(editor.GetRequest());
}

TEST_F(DimensionEditor, GivesTheTextOfWhatIsStillBeingPlaced)
{
    const TQuRef<KYxReal> value = AddValue(L"6 mm");
    const auto dimension = ZExDimState::Create({.parameter = value});
    const TQuRef<QVxHolePlacementDimensionItem> item(
        new QVxHolePlacementDimensionItem(TQuRef<ZExDimState>(dimension.get())));
    const auto pick = MakeCounted<QVxFeaturePlacementPreviewSelection>(VOxScenePath(), PkGePoint3d(), item);
    QVxDimensionEditor editor;
    editor.SetSelection(pick, item, model->GetFragment(), value, nullptr, nullptr);
    EXPECT_EQ(Run(editor, L"8 mm", VK_RETURN), 0);
    EXPECT_EQ(editor.GetDimensionValue(), L"8 mm");
    editor.SetSelection(pick, nullptr, model->GetFragment(), value, nullptr, nullptr);
    EXPECT_FALSE(editor.HasDimension());

    QVxConstraintParameterEditor ofConstraint;
    using Modifier = KYxAssyConstraintModifier;
    const auto constraint = model->GetFragment()->New<KYxAssyConstraint>(
        KYxAssyConstraint::Mate, std::vector<Modifier>{{Modifier::Measure, Modifier::Nominal, value}});
    for (const auto& [key, text] : {std::pair(VK_ESCAPE, L""), {VK_RETURN, L"9 mm"}}) {
        ofConstraint.SetRealForEdit(constraint);
        Run(ofConstraint, L"9 mm", key);
        EXPECT_EQ(ofConstraint.GetDimensionValue(), text);
    }
}

} // namespace
