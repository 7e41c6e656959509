/*
 * Reads the direct entries of one folder into two sorted lists of bare names; a folder that can't
 * be opened leaves both empty.
 */
#include "ZOUI/Files/FolderContent.h"

#include "Windows/System/Path.h"

#include <algorithm>

FolderContent::FolderContent(const std::filesystem::path& folder)
{
    std::error_code error;
    for (std::filesystem::directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
        if (entry->path().filename().native().front() == '.')
            continue;
        // When the type can't be found out, is_directory gives false and the name lands among the
        // files.
        std::error_code unreadable;
        try {
            (entry->is_directory(unreadable) ? folders : files).push_back(FromPath(entry->path().filename()));
        } catch (const std::system_error&) {
            // A name in another encoding is no text.
        }
    }
    std::ranges::sort(folders);
    std::ranges::sort(files);
}
