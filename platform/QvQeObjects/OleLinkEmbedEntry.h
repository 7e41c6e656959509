// The entries of the model browser for what other programs have made: one for each item of the document that comes from
// a file, in a folder. Pictures that belong to a sketch are found there.
#pragma once

#include "QvQeObjects/FolderEntry.h"

class ZOxOleClientItem;

class QVxOleLinkEmbedEntry : public QExEntry
{
    TQU_META(QVxOleLinkEmbedEntry)

public:
    explicit QVxOleLinkEmbedEntry(ZOxOleClientItem* item);

    ZOxOleClientItem* GetCntrItem() const { return m_item; }
    void Update(); // to what the item is called now

    bool CanRename() const override { return true; }
    void Rename(const std::wstring& name) override;

private:
    ZOxOleClientItem* m_item;
};

class QVxOleLinkEmbedFolderEntry : public QVxFolderEntry
{
    TQU_META(QVxOleLinkEmbedFolderEntry)

public:
    explicit QVxOleLinkEmbedFolderEntry(const TQuRef<KYxComponent>& component);

    JAxStringResource GetFilter() const override;
    bool IsNeeded() const { return !GetItems().empty(); }

protected:
    std::vector<TQuRef<QExEntry>> Collect() override;
    bool MayHaveChildren() const override { return IsNeeded(); }

private:
    std::vector<ZOxOleClientItem*> GetItems() const;
};
