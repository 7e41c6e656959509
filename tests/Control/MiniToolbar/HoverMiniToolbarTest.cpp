// What is offered beside a selected object while something in the model is repaired.
#include "Control/MiniToolbar/HoverMiniToolbar.h"
#include "Bench.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"

#include <gtest/gtest.h>

namespace {
constexpr UINT kHeal = 24688, kRemove = 24841; // any that are there

class RepairNotifier : public QVxErrorGlyphNotifier
{
public:
    using QVxErrorGlyphNotifier::ExecuteCommand;
    void ExecuteCommand(UINT command, const SmartPtr<VOxSelection>& selection) override
    {
        executed = command;
        hadObject = bool(selection);
    }

    UINT executed = 0;
    bool hadObject = false;
};

class RepairCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit RepairCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    const std::shared_ptr<RepairNotifier> notifier = std::make_shared<RepairNotifier>();
    size_t count = 1; // of the same offer

private:
    int OnOffer(QVxErrorGlyphContext* context)
    {
        const auto object = DynamicCast<VOxSelection>(context->GetSelectionSet()->GetFirst());
        for (size_t i = 0; i < count; ++i)
            context->AddGlyph({kHeal, 5, object, L"Heal"}, notifier);
        context->AddGlyph({kRemove, 1, object, L"Remove"}, notifier);
        context->AddGlyph({kRemove, 2, object, L"Nobody"}, nullptr);
        return 0;
    }
};

BEGIN_MESSAGE_MAP(RepairCmd, ZOxDocStateCmd)
ON_FRAMEWORK_EVENT(QVxErrorGlyphContext::kRequest, OnOffer)
END_MESSAGE_MAP()

TEST(HoverMiniToolbar, RepairsHaveAToolbarEach)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2", "view iso"});
    ZOxSceneDoc& document = *bench.GetApplication().GetActiveDocument();
    auto owned = std::make_unique<RepairCmd>(&document);
    RepairCmd& command = *owned;
    document.UI()->AddCommand(std::move(owned));
    document.GetCommandContext(ZOxSceneDoc::ECommandContext::RepairEnvironment, true)->Activate(nullptr);

    bench.Play({"click at 2 1.5 2"});
    const std::string shown = bench.Print("toolbar");
    EXPECT_LT(shown.find("Remove"), shown.find("Heal")) << shown;
    EXPECT_EQ(shown.find("Nobody"), std::string::npos);
    bench.Play({"push Heal"});
    EXPECT_EQ(command.notifier->executed, kHeal);
    EXPECT_TRUE(command.notifier->hadObject);

    command.count = QVxErrorGlyphContext::kMost;
    bench.Play({"key Esc", "click at 2 1.5 2"});
    EXPECT_EQ(bench.Print("toolbar").find("Heal"), std::string::npos) << "nobody can read so many";

    command.count = 1;
    RepairNotifier::ExecuteCommand(true);
    bench.Play({"key Esc", "click at 2 1.5 2"});
    EXPECT_EQ(bench.Print("toolbar").find("Heal"), std::string::npos);
    RepairNotifier::ExecuteCommand(false);
}
} // namespace
