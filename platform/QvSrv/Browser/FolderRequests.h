// The change requests of the browser's folders. They are made of entries, and recorded with the objects behind them.
#pragma once

#include "QE/Entry.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Browser/BrowserOrder.h"

class IQVxFolderRequest : public ZOxChangeRequest
{
public:
    using ZOxChangeRequest::ZOxChangeRequest;
    virtual QExAbsPath GetNewFolderPath() const = 0; // once it was executed
};

class QVxQExFolderRequest : public IQVxFolderRequest
{
    DECLARE_DYNCREATE(QVxQExFolderRequest)

public:
    QVxQExFolderRequest();
    // An empty one: behind the entry in which the path ends, or in it if that is a folder of the user.
    explicit QVxQExFolderRequest(const QExAbsPath& place, const std::wstring& name = {});
    // Around entries that stand below the path, at the place of the first.
    QVxQExFolderRequest(const QExAbsPath& parent, const std::vector<TQuRef<QExEntry>>& entries,
                        const std::wstring& name = {});

    QExAbsPath GetNewFolderPath() const override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    QExAbsPath m_parent; // of the folder
    KYxBrowserPlace m_place;
    std::vector<TQuRef<KYxNode>> m_nodes;
    std::wstring m_name; // empty: it gets one
    TQuRef<KYxUserBrowserFolder> m_created;
};

// What was in the folders stays, in their places.
class QVxQExDeleteFolderRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxQExDeleteFolderRequest)

public:
    explicit QVxQExDeleteFolderRequest(const std::vector<QExAbsPath>& folders = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<TQuRef<KYxNode>> m_folders;
};

// Moves entries beside another one or into a folder; in a part also in the history.
class QVxQExReorderRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxQExReorderRequest)

public:
    explicit QVxQExReorderRequest(std::vector<TQuRef<KYxNode>> nodes = {}, KYxBrowserPlace place = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<TQuRef<KYxNode>> m_nodes;
    KYxBrowserPlace m_place;
};
