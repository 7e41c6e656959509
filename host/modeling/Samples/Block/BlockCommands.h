// The commands that `text Block` starts, each in a file of its own.
#pragma once

#include <memory>

class WAxCommand;
class ZOxCommand;
class ZOxSceneDoc;

std::unique_ptr<WAxCommand> MakeBlockTableCmd(ZOxSceneDoc* document);
std::unique_ptr<ZOxCommand> MakeBlockHostedCmd(ZOxSceneDoc* document);
