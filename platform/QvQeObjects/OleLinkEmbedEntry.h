// The entries of the model browser for what other programs have made: one for each item of the document, in a folder.
#pragma once

#include "QE/GlobalManager.h"
#include "QvQeObjects/FolderEntry.h"

class ZOxOleClientItem;

class QVxOleLinkEmbedEntry : public QExEntry, public IQExIconEntry
{
    TQU_META(QVxOleLinkEmbedEntry)

public:
    explicit QVxOleLinkEmbedEntry(ZOxOleClientItem* item);

    ZOxOleClientItem* GetCntrItem() const { return m_item; }
    void Update();                 // to what the item is called now
    bool ConsistentSource() const; // a link finds its file

    bool CanRename() const override { return true; }
    void Rename(const std::wstring& name) override;

    uint32_t GetIconId(const QExContext& context) const override;
    bool HasLargeIcon(const QExContext&) const override { return false; }

private:
    ZOxOleClientItem* m_item;
};

class QVxOleLinkEmbedFolderEntry : public QVxFolderEntry
{
    TQU_META(QVxOleLinkEmbedFolderEntry)

public:
    explicit QVxOleLinkEmbedFolderEntry(const TQuRef<KYxComponent>& component);

    bool IsNeeded() const { return MayHaveChildren(); } // the document has such an item

protected:
    std::vector<TQuRef<QExEntry>> Collect() override;
    bool MayHaveChildren() const override;
};
