// What is offered beside a selected object while something in the model is repaired.
#include "Control/MiniToolbar/HoverMiniToolbar.h"
#include "Bench.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Document/EnvironmentInterfaces.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"

#include <gtest/gtest.h>

namespace {
constexpr UINT kHeal = 24688, kRemove = 24841; // any that are there
constexpr UINT kElsewhere = 40129;

class RepairNotifier : public QVxErrorGlyphNotifier
{
public:
    using QVxErrorGlyphNotifier::ExecuteCommand;
    // This override would hide the base's other ExecuteCommand, the one that takes a bool, if the
    // using-declaration above didn't keep it visible. The last test needs that one.
    void ExecuteCommand(UINT command, const SmartPtr<VOxSelection>& selection) override
    {
        executed = command;
        hadObject = bool(selection);
    }

    UINT executed = 0;
    bool hadObject = false;
};

// Answers the request for repairs as a command of the document would. The notifier is public and
// shared, so a test can read what was executed after the command has been handed over to the
// document.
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
        // The second value decides the order: this offer has 1 and is shown before "Heal" with 5,
        // though it is added later.
        context->AddGlyph({kRemove, 1, object, L"Remove"}, notifier);
        // An offer without a notifier has nobody to execute it, so it must not appear.
        context->AddGlyph({kRemove, 2, object, L"Nobody"}, nullptr);
        return 0;
    }
};

BEGIN_MESSAGE_MAP(RepairCmd, ZOxDocStateCmd)
ON_FRAMEWORK_EVENT(QVxErrorGlyphContext::kRequest, OnOffer)
END_MESSAGE_MAP()

class OfferCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit OfferCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

private:
    int OnOffer(QVxSelectionGlyphContext* context)
    {
        // The two offers have the same text. The toolbar has to give their buttons different
        // names, "Edit" and "Edit 2", to tell them apart.
        context->AddGlyph({kHeal, 1, context->GetSelection(), L"Edit"});
        context->AddGlyph({kRemove, 2, context->GetSelection(), L"Edit"});
        context->AddGlyph({kElsewhere, 3, context->GetSelection(), L"Elsewhere"});
        return 0;
    }
    void OnElsewhere() {}
    // The command is disabled just while the hover toolbar is being made, which is enough to keep
    // "Elsewhere" out of it.
    void OnUpdateElsewhere(CCmdUI* ui) { ui->Enable(!QVxHoverMiniToolbarCreation::IsCreateHoverMiniToolbar()); }
};

BEGIN_MESSAGE_MAP(OfferCmd, ZOxDocStateCmd)
ON_FRAMEWORK_EVENT(QVxSelectionGlyphContext::kRequest, OnOffer)
ON_COMMAND(kElsewhere, OnElsewhere)
ON_UPDATE_COMMAND_UI(kElsewhere, OnUpdateElsewhere)
END_MESSAGE_MAP()

// Turns the order round and leaves out what is last then.
class Amender : public QOxHoverCommands
{
public:
    // Needs at least one command, as pop_back on an empty vector is undefined. Of the two "Edit"
    // commands the first call drops the one that came first, and a second call takes the other.
    void Amend(std::vector<ZOxCTBCommandData>& commands) override
    {
        std::ranges::reverse(commands);
        commands.pop_back();
    }
};
class Application : public Amender, public TQuStaticInterface
{
public:
    Application() : TQuStaticInterface(JAxGuidForQOxHoverCommands) {}
};
// Stands for the manager of environments in the given database. While current is null there is no
// environment, and nothing is amended on its behalf.
class Environments : public QOxEnvironmentMgr, public TQuInterface
{
public:
    explicit Environments(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxEnvironmentMgr) {}
    QOxHoverCommands* GetCurrentEnvironment() const override { return current; }

    QOxHoverCommands* current = nullptr;
};

TEST(HoverMiniToolbar, OffersWhatApplicationAndEnvironmentAllow)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2", "view iso"});
    ZOxSceneDoc& document = *bench.GetApplication().GetActiveDocument();
    document.UI()->AddCommand(std::make_unique<OfferCmd>(&document));
    // Esc comes first so that the click selects afresh and the offers are asked for again. The
    // point is the middle of the box's top face: 4 / 2, 3 / 2 and the height 2.
    const auto getOffers = [&] {
        bench.Play({"key Esc", "click at 2 1.5 2"});
        return bench.Print("toolbar");
    };
    EXPECT_EQ(getOffers(), "\"HoverMTB\"\nbutton \"Edit\" text \"Edit\"\nbutton \"Edit 2\" text \"Edit\"\n"
                           "button \"Close\" text \"\u2715\"\n");

    Environments environments(document.GetTQuDb());
    EXPECT_NE(getOffers().find("Edit 2"), std::string::npos);
    Amender environment;
    environments.current = &environment;
    // One command is left, and it is called plain "Edit" although it was the second. The names are
    // thus given after the amending.
    EXPECT_EQ(getOffers().find("Edit 2"), std::string::npos);
    // Being alive is what makes it count, so it is made no sooner than here: the checks above must
    // see the environment alone.
    const Application application;
    EXPECT_EQ(getOffers().find("Edit"), std::string::npos) << "each has taken one away";
}

TEST(HoverMiniToolbar, RepairsHaveAToolbarEach)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2", "view iso"});
    ZOxSceneDoc& document = *bench.GetApplication().GetActiveDocument();
    auto owned = std::make_unique<RepairCmd>(&document);
    // Taken before the command is moved to the document's UI, since the test goes on changing and
    // reading it there.
    RepairCmd& command = *owned;
    document.UI()->AddCommand(std::move(owned));
    document.GetCommandContext(ZOxSceneDoc::ECommandContext::RepairEnvironment, true)->Activate(nullptr);

    bench.Play({"click at 2 1.5 2"});
    const std::string shown = bench.Print("toolbar");
    // Comparing positions in the printed text is enough to check the order of the two toolbars.
    EXPECT_LT(shown.find("Remove"), shown.find("Heal")) << shown;
    EXPECT_EQ(shown.find("Nobody"), std::string::npos);
    bench.Play({"push Heal"});
    EXPECT_EQ(command.notifier->executed, kHeal);
    EXPECT_TRUE(command.notifier->hadObject);

    // As many equal offers as kMost are already too many, so "Heal" isn't shown at all.
    command.count = QVxErrorGlyphContext::kMost;
    bench.Play({"key Esc", "click at 2 1.5 2"});
    EXPECT_EQ(bench.Print("toolbar").find("Heal"), std::string::npos) << "nobody can read so many";

    command.count = 1;
    // This overload is called without an object, so the switch is common to the whole class. While
    // it is on, no repairs are offered, and it is put back at the end so that other tests aren't
    // affected.
    RepairNotifier::ExecuteCommand(true);
    bench.Play({"key Esc", "click at 2 1.5 2"});
    EXPECT_EQ(bench.Print("toolbar").find("Heal"), std::string::npos);
    RepairNotifier::ExecuteCommand(false);
}
} // namespace
