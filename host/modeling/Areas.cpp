#include "Areas.h"

#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

#include <map>

namespace {
std::vector<CommandArea::SetUp>& CommandAreas()
{
    static std::vector<CommandArea::SetUp> areas;
    return areas;
}

std::map<ListenerArea::Place, ListenerArea::Make>& Listeners()
{
    static std::map<ListenerArea::Place, ListenerArea::Make> listeners;
    return listeners;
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

ListenerArea::ListenerArea(Place place, Make make)
{
    Listeners()[place] = make;
}

void ListenerArea::SetUpAll(ZOxSceneDoc* document)
{
    for (const auto& [place, make] : Listeners())
        document->UI()->AddCommonListener(make());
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
