// The commands that `text Block` starts, each in a file of its own.
#pragma once

#include <memory>

class WAxCommand;
class WAxInteractor;
class ZOxCommand;
class ZOxSceneDoc;

std::unique_ptr<WAxCommand> MakeBlockTableCmd(ZOxSceneDoc* document);
std::unique_ptr<ZOxCommand> MakeBlockHostedCmd(ZOxSceneDoc* document);

// Draws the bodies over the scene as the command would leave them.
void ShowPreview(WAxInteractor& interactor);
