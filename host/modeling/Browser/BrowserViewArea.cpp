// Lets other modules work with the browser view of each document.
#include "Areas.h"
#include "Interfaces/BrowserViewUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
// Lasts as long as the document's commands.
class BrowserViewUtil : public ZOxDocCommandGroup, public QVxQOxBrowserViewUtil
{
public:
    explicit BrowserViewUtil(ZOxSceneDoc* document)
        : ZOxDocCommandGroup(document), QVxQOxBrowserViewUtil(document->GetTQuDb())
    {
    }
};

const CommandArea s_browserViewUtils([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<BrowserViewUtil>(document));
});
} // namespace
