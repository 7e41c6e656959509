// Editing a component in its assembly, for the steps that enter and leave what is edited.
#pragma once

#include "ky/Assembly/OccurrencePath.h"

#include <string>

class Application;
class ZOxSceneDoc;

KYxOccurrencePath FindOccurrence(const ZOxSceneDoc& document, const std::string& names); // "A", or "Frame/A"

void EditInPlace(const Application& application, const std::string& component); // "A", or "Frame/A"
void EndEdit(const Application& application);
