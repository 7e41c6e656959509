/*
 * Composes the text shown for an entry and finds paths of neighbouring entries. Paths are built by
 * copying the parent's path and pushing a child. GetChildrenPathByType looks at all children of
 * the entry, whereas the sibling search follows the browser's arrangement.
 */
#include "QvQeObjects/BrowserUtil.h"

#include "QE/Context.h"
#include "QE/Entry.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

std::wstring QExBrowserUtil::GetShownName(const QExEntry& entry)
{
    const bool isExtended = KAxUtil::GetPreferences()->GetPartPreferences()->GetExtendedNames();
    const std::wstring dimensions = isExtended ? entry.GetDimensions() : std::wstring();
    // Label Plate with dimensions 10 x 20 gives "Plate (10 x 20)"; with extended names off, or no
    // dimensions, it is just "Plate".
    return dimensions.empty() ? entry.GetLabel() : entry.GetLabel() + L" (" + dimensions + L")";
}

std::wstring QExBrowserUtil::GetTextInBrowser(const QExEntry& entry)
{
    const std::wstring fault = entry.GetFault();
    // The fault follows in parentheses of its own, so both additions can appear: "Plate (10 x 20)
    // (fault)".
    return fault.empty() ? GetShownName(entry) : GetShownName(entry) + L" (" + fault + L")";
}

QExAbsPath QExBrowserUtil::GetChildrenPathByType(const QExAbsPath& parent, const TQuMetaType* type)
{
    if (parent.Entry())
        for (const TQuRef<QExEntry>& child : parent.Entry()->GetChildren())
            if (child && tqu::IsKindOf(child.get(), type)) {
                QExAbsPath path = parent;
                path.Push(child);
                return path;
            }
    return {};
}

std::vector<QExAbsPath> QExBrowserUtil::GetBrowserChildrenPaths(const QExAbsPath& parent)
{
    std::vector<QExAbsPath> paths;
    // Without an entry or an arrangement the list stays empty.
    if (const QExContext context(parent); parent.Entry() && context.arrangement)
        for (const TQuRef<QExEntry>& child : context.arrangement->GetChildren(*parent.Entry())) {
            paths.push_back(parent);
            paths.back().Push(child);
        }
    return paths;
}

QExAbsPath QExBrowserUtil::GetPrevSiblingEntryPath(const QExAbsPath& path)
{
    QExAbsPath parent = path, previous;
    if (parent.IsEmpty())
        return {};
    parent.Pop();
    for (const QExAbsPath& sibling : GetBrowserChildrenPaths(parent)) {
        // Of siblings A, B and C, path C gives B. For A, previous is still empty. A path that
        // isn't among the shown siblings also ends with an empty result, after the loop.
        if (sibling == path)
            return previous;
        previous = sibling;
    }
    return {};
}
