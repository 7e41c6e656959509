// What the browser's entries of linked and embedded objects do. A double click opens them.
#pragma once

#include "Browser/EntryHelper.h"
#include "QvQeObjects/OleLinkEmbedEntry.h"

class OLEEntryHelper : public QVxEntryHelper<QVxOleLinkEmbedEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override;

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxOleLinkEmbedEntry>& entry, const QExAbsPath& path) const override;
};

using OLEFolderEntryHelper = QVxEntryHelper<QVxOleLinkEmbedFolderEntry>; // it can't be selected
