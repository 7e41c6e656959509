// Pictures of linked and embedded objects can be picked in the view, and have their commands.
#include "Areas.h"
#include "Command/Document/Linked/OlePropertiesCmdGroup.h"
#include "Scene/Special/Linked/OleImageFilter.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

namespace {
const PickKind pictures(L"pictures", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QVxOleImageFilter>(); });

const CommandArea linkedObjects([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<QVxOlePropertiesCmdGroup>(document));
});
} // namespace
