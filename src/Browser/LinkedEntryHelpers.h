// What the browser's entries do that stand for linked and embedded objects.
#pragma once

#include "Browser/EntryHelper.h"
#include "QvQeObjects/OleLinkEmbedEntry.h"

class OLEEntryHelper : public QVxEntryHelper<QVxOleLinkEmbedEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override; // opens the object

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxOleLinkEmbedEntry>& entry, const QExAbsPath& path) const override;
};

using OLEFolderEntryHelper = QVxEntryHelper<QVxOleLinkEmbedFolderEntry>; // the folder can't be selected
