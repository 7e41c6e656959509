// Whether whole bodies are meant, and not what is on them.
#pragma once

class VOxSelectionContextBase;

// The user, with no command running, picks bodies.
bool IsPickingBodies(const VOxSelectionContextBase& context);

// Set by the module that offers to select bodies: QVxSelectCmd shows it to others.
inline bool s_bodyLevelTask = false;
