// What the application may do with the folders that it shares with others. The project settles it.
#pragma once

namespace JAx {

enum EFolderKind : int
{
    StyleLibraryFolder = 5,
};

// How the style library is used: one of these.
enum EStyleLibraryMode : int
{
    NoStyleLibrary = 2,
    ReadWriteStyleLibrary = 4,
    ReadOnlyStyleLibrary = 6,
    StyleLibraryModeMask = 6,
};

int GetFolderOptions(int kind); // 0 until somebody has set them
void SetFolderOptions(int kind, int options);

} // namespace JAx
