// Editing a component in its assembly, for the steps that enter and leave what is edited.
#pragma once

#include <string>

class Application;

void EditInPlace(const Application& application, const std::string& component); // "A", or "Frame/A"
void EndEdit(const Application& application);
