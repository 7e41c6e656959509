#include "Areas.h"

namespace {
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
