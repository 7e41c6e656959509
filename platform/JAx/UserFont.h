// The font that the user has chosen for dialogs. Its face and size are display preferences; these say whether it is on.
#pragma once

namespace JAxUtil {
bool UserFontEnabled();
bool UserFontSizeEnabled(); // otherwise it has the default size
int DefaultFontSize();      // points
void SetUserFont(bool isEnabled, bool hasOwnSize);
} // namespace JAxUtil
