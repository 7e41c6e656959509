#include "ZOSrv/SceneDocExBuilder.h"

#include <vector>

namespace {
std::vector<ZOxQOxSceneDocExBuilder*>& DocumentBuilders()
{
    static std::vector<ZOxQOxSceneDocExBuilder*> builders;
    return builders;
}
} // namespace

ZOxQOxSceneDocExBuilder::ZOxQOxSceneDocExBuilder()
{
    DocumentBuilders().push_back(this);
}

ZOxQOxSceneDocExBuilder::~ZOxQOxSceneDocExBuilder()
{
    std::erase(DocumentBuilders(), this);
}

ZOxQOxSceneDocExBuilder* ZOxQOxSceneDocExBuilder::Get()
{
    return DocumentBuilders().empty() ? nullptr : DocumentBuilders().back();
}
