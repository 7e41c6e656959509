// The commands that `text Block` starts, each in a file of its own.
#pragma once

#include <memory>

class WAxCommand;
class ZOxSceneDoc;

std::unique_ptr<WAxCommand> MakeBlockTableCmd(ZOxSceneDoc* document);
