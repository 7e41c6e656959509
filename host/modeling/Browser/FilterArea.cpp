// The filters of the model browser, and what its pane offers.
#include "Areas.h"
#include "Command/Browser/Filter/FilterCommands.h"
#include "Command/Browser/Filter/SupportActions.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_filterCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<QVxBrowserFilterCommandGroup>(document));
});

const QVxBrowserSupportActions s_paneActions(L"model");
} // namespace
