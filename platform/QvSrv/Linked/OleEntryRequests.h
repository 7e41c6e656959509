// The change requests for what other programs have made, as the browser shows it.
#pragma once

#include "QvQeObjects/OleLinkEmbedEntry.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Linked/OleClientItem.h"

// Puts a file into the document, as a link or as a copy of it.
class QVxInsertOleObjectRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxInsertOleObjectRequest)

public:
    // Extents are hundredths of a millimetre; an empty one is that of the picture.
    explicit QVxInsertOleObjectRequest(const std::wstring& file = {}, ZOxOleContent::EType type = ZOxOleContent::Link,
                                       const CSize& extent = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

    ZOxOleClientItem* GetCntrItem() const { return m_item; } // that was made

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_file;
    ZOxOleContent::EType m_type;
    CSize m_extent;
    ZOxOleClientItem* m_item = nullptr;
};

// With its pictures, and with the file to which it was linked.
class QVxDeleteOleLinkEmbedEntryRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteOleLinkEmbedEntryRequest)

public:
    explicit QVxDeleteOleLinkEmbedEntryRequest(const ZOxOleClientItem* item = nullptr);
    explicit QVxDeleteOleLinkEmbedEntryRequest(const TQuRef<QVxOleLinkEmbedEntry>& entry);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZOxSavedClientItem> m_item;
};

class QVxRenameOleLinkEmbedEntryRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxRenameOleLinkEmbedEntryRequest)

public:
    explicit QVxRenameOleLinkEmbedEntryRequest(const TQuRef<QVxOleLinkEmbedEntry>& entry = {},
                                               const std::wstring& name = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZOxSavedClientItem> m_item;
    std::wstring m_name;
};

// Points a link at another file, and shows that.
class QVxChangeOleLinkSourceRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxChangeOleLinkSourceRequest)

public:
    explicit QVxChangeOleLinkSourceRequest(const ZOxOleClientItem* item = nullptr, const std::wstring& file = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZOxSavedClientItem> m_item;
    std::wstring m_file;
};
