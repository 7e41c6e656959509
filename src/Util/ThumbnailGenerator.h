// Draws the small pictures of documents for the framework, as long as the library is loaded.
#pragma once

bool InstallThumbnailGenerator(); // whether there is one now
void RemoveThumbnailGenerator();
