// What the user types while a view has the keyboard, or a button over it, is for the value that the running command
// waits for: in a window beside the view, or in a toolbar.
#pragma once

#include "Windows/Message.h"

class ZOxView;

bool IsForFields(const MSG& key); // text, or Tab

// Text goes to the value where the user was last, or to the next one from there, and Tab to the next control. False:
// nothing waits for the key.
bool PassKeyToFields(const ZOxView& view, const MSG& key);
