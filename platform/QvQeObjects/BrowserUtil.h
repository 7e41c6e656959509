// Small services of the model browser, and icons of it that other trees show too.
#pragma once

#include "QE/AbsPath.h"
#include "QE/Resources.h"

#include <string>

class TQuMetaType;

struct QVxBrowserUtil
{
    static constexpr UINT WeldBeadsIcon = IDI_WELD_BEADS;
    static constexpr UINT ErrorIcon = IDI_BROWSER_ERROR;
    static constexpr UINT WarningIcon = IDI_BROWSER_WARNING;
    static constexpr UINT EnabledPartIcon = IDI_PART_DOCUMENT;
    static constexpr UINT EnabledAssemblyIcon = IDI_ASSEMBLY_DOCUMENT;
};

struct QExBrowserUtil
{
    static std::wstring GetShownName(const QExEntry& entry);     // its label, with dimensions if the user wants them
    static std::wstring GetTextInBrowser(const QExEntry& entry); // the same, and what is wrong with it
    // The first entry of that type directly below the path's last one; empty when there is none.
    static QExAbsPath GetChildrenPathByType(const QExAbsPath& parent, const TQuMetaType* type);

    // As the browser shows them: what filters leave out doesn't count.
    static std::vector<QExAbsPath> GetBrowserChildrenPaths(const QExAbsPath& parent);
    static QExAbsPath GetPrevSiblingEntryPath(const QExAbsPath& path); // empty for the first
};
