#include "QE/BrowserUtil.h"

#include "QE/Entry.h"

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
