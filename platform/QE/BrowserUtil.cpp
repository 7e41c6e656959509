/*
 * Puts together the name under which an entry is shown, and finds the first child of a given type
 * below a path.
 */
#include "QE/BrowserUtil.h"

#include "QE/Entry.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"

std::wstring QExBrowserUtil::GetShownName(const QExEntry& entry)
{
    const bool isExtended = KAxUtil::GetPreferences()->GetPartPreferences()->GetExtendedNames();
    const std::wstring dimensions = isExtended ? entry.GetDimensions() : std::wstring();
    return dimensions.empty() ? entry.GetLabel() : entry.GetLabel() + L" (" + dimensions + L")";
}

QExAbsPath QExBrowserUtil::GetChildrenPathByType(const QExAbsPath& parent, const TQuMetaType* type)
{
    // Goes one level deep and takes the first match; an empty parent or no match gives an empty
    // path.
    if (parent.Entry())
        for (const TQuRef<QExEntry>& child : parent.Entry()->GetChildren())
            if (child && tqu::IsKindOf(child.get(), type)) {
                QExAbsPath path = parent;
                path.Push(child);
                return path;
            }
    return {};
}
