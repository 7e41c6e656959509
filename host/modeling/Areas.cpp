#include "Areas.h"

#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

#include <map>

namespace {
std::vector<ViewArea::SetUp>& ViewAreas()
{
    static std::vector<ViewArea::SetUp> areas;
    return areas;
}

std::multimap<CommonListener::ERank, CommonListener::Make>& CommonListeners()
{
    static std::multimap<CommonListener::ERank, CommonListener::Make> listeners;
    return listeners;
}

std::vector<CommandArea::SetUp>& CommandAreas()
{
    static std::vector<CommandArea::SetUp> areas;
    return areas;
}

std::vector<std::pair<std::wstring, PickKind::Make>>& PickKinds()
{
    static std::vector<std::pair<std::wstring, PickKind::Make>> kinds;
    return kinds;
}
} // namespace

CommandArea::CommandArea(SetUp setUp)
{
    CommandAreas().push_back(setUp);
}

void CommandArea::SetUpAll(ZOxSceneDoc* document)
{
    for (const SetUp setUp : CommandAreas())
        setUp(document);
}

ViewArea::ViewArea(SetUp setUp)
{
    ViewAreas().push_back(setUp);
}

void ViewArea::SetUpAll(VOxSceneView* view)
{
    for (const SetUp setUp : ViewAreas())
        setUp(view);
}

CommonListener::CommonListener(ERank rank, Make make)
{
    CommonListeners().emplace(rank, make);
}

void CommonListener::AddAll(ZOxSceneDoc* document)
{
    for (const auto& [rank, make] : CommonListeners())
        document->UI()->AddCommonListener(make(document), rank == Navigation);
}

PickKind::PickKind(const wchar_t* name, Make make)
{
    PickKinds().emplace_back(name, make);
}

SmartPtr<ZOxFilterItem> PickKind::MakeItem(const std::wstring& name)
{
    for (const auto& [kind, make] : PickKinds())
        if (kind == name)
            return make();
    return nullptr;
}

const std::vector<std::pair<std::wstring, PickKind::Make>>& PickKind::GetAll()
{
    return PickKinds();
}
