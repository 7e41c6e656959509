// Drawings and presentations, whose modules aren't there yet: they only keep the description of the model that they are
// to show.
#pragma once

#include "JAxShared/XmlElement.h"

#include <memory>

class VOxSceneView;
class ZOxCommand;
class ZOxSceneDoc;

class LaterDocuments
{
public:
    // Takes the description that waits as a private event of that name.
    static void Describe(const ZOxSceneDoc& document, std::wstring_view event);
    static const KUxXmlElement* Find(const ZOxSceneDoc& document); // null: the document shows no model

    // The view tells that the module is missing that would show the model in it.
    static void Explain(VOxSceneView& view);

    static std::unique_ptr<ZOxCommand> MakeBaseViewCommand(ZOxSceneDoc* drawing);
};
