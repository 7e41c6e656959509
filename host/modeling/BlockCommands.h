// The commands that `text Block` starts, each in a file of its own.
#pragma once

#include <memory>

class WAxCommand;
class WAxInteractor;
class ZOxSceneDoc;

std::unique_ptr<WAxCommand> MakeBlockTableCmd(ZOxSceneDoc* document);

// Draws the bodies over the scene as the command would leave them.
void ShowPreview(WAxInteractor& interactor);
