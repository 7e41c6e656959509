// Commands that this application offers beside a selected object, once the text command Offer has been given.
#include "Areas.h"
#include "Command/WorkFeature/Resources.h"
#include "Control/MiniToolbar/HoverMiniToolbar.h"
#include "JAxShared/TextCommand.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
// Adds two work plane commands to the glyphs that appear beside a selection. A command in the
// document's UI answers the framework's request for glyphs, but only after the text command has
// set this flag, which all documents share and which stays set.
bool s_isOffering = false;

class OfferCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit OfferCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

private:
    int OnOffer(QVxSelectionGlyphContext* context)
    {
        // Each document has its own OfferCmd, so the request may reach several. Only the one of
        // the active document adds glyphs, or they could appear more than once.
        if (s_isOffering && GetDocument() == KAxDocUtil::GetActiveServerDocument()) {
            context->AddGlyph(ID_CG_OFFSET_PLANE, 5);
            context->AddGlyph(ID_CG_PLANE, 1);
        }
        return 0; // others are asked, too
    }
};

BEGIN_MESSAGE_MAP(OfferCmd, ZOxDocStateCmd)
ON_FRAMEWORK_EVENT(QVxSelectionGlyphContext::kRequest, OnOffer)
END_MESSAGE_MAP()

const CommandArea offerCommands([](ZOxSceneDoc* document) {
    // The command is added but not executed here; it has no steps of its own and just answers the
    // request.
    document->UI()->AddCommand(std::make_unique<OfferCmd>(document));
});

class OfferTextCommand : public JAxTextCommand
{
public:
    OfferTextCommand()
        : JAxTextCommand(L"Offer", L"Offers commands for work planes beside whatever is selected.\r\nUsage: Offer")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        s_isOffering = true;
        return {};
    }
} s_offerTextCommand;
} // namespace
