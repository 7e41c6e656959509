// What the commands for folders ask of selections and of the entries behind them.
#pragma once

#include "KU/SelectionSet.h"
#include "QE/Entry.h"

class IQVxFolderRequest;
class ZOxSceneDoc;

namespace FolderScope {

// Whether all that is selected has an entry that belongs to the document, in the place in which that is edited.
bool Holds(const ZOxSceneDoc* document, const SmartPtr<ZOxSelectionSet>& selected);

const IQExFolderEntry* GetFolder(const QExAbsPath& path); // null when the path doesn't end with one
QExAbsPath GetParent(QExAbsPath path);

// Lets the user type the name of a folder that was just made.
void RenameNewFolder(const ZOxSceneDoc* shownIn, const IQVxFolderRequest& request);

} // namespace FolderScope
