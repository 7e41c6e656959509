// Changes of object defaults: the styles and layers that new objects of drawings get.
#pragma once

#include "KU/ObjectDefaultsStyle.h"
#include "ZOSrv/CompositeRequest.h"

// Several changes of the same object defaults, which are one undo step.
class QVxObjectDefaultsRequest : public ZOxGenericCompositeRequest
{
public:
    QVxObjectDefaultsRequest();

    // The object defaults that are changed, for those parts that don't name any. Empty: those of the current standard.
    const std::wstring& NameData() const { return m_name; }
    void NameData(const std::wstring& name) { m_name = name; }
    const TQuRef<ZOxStyle>& StyleData() const { return m_style; } // what was made or changed
    void StyleData(const TQuRef<ZOxStyle>& style) { m_style = style; }

private:
    std::wstring m_name;
    TQuRef<ZOxStyle> m_style;
};

// The base of its parts. Replay makes them without the whole, so each notes what it has changed.
class QVxObjectDefaultsPartRequest : public ZOxChangeRequest
{
    DECLARE_DYNAMIC(QVxObjectDefaultsPartRequest)

protected:
    QVxObjectDefaultsPartRequest(QVxObjectDefaultsRequest* parent, std::wstring style);

    // The document's own; empty when there is none.
    TQuRef<KUxObjectDefaultsStyle> FindStyle(ZOxSceneDoc& document, bool asksParent = true);
    JAxResult GetNoStyle() const; // the error then
    void SetChanged(const TQuRef<ZOxStyle>& style);
    QVxObjectDefaultsRequest* GetParent() const { return m_parent; }

    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    QVxObjectDefaultsRequest* m_parent; // null in replay; it owns this one
    std::wstring m_style;
};

// New object defaults with the entries of others. Without any to copy they are like those of the current standard.
class QVxAddObjectDefaultsRequest : public QVxObjectDefaultsPartRequest
{
    DECLARE_DYNCREATE(QVxAddObjectDefaultsRequest)

public:
    // Without a name they get the parent's. A standard that is given offers them.
    explicit QVxAddObjectDefaultsRequest(QVxObjectDefaultsRequest* parent = nullptr, std::wstring name = {},
                                         std::wstring copied = {}, const TQuRef<ZOxStyle>& standard = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
    std::wstring m_standard;
};

class QVxRenameObjectDefaultsRequest : public QVxObjectDefaultsPartRequest
{
    DECLARE_DYNCREATE(QVxRenameObjectDefaultsRequest)

public:
    explicit QVxRenameObjectDefaultsRequest(QVxObjectDefaultsRequest* parent = nullptr,
                                            const TQuRef<ZOxStyle>& style = {}, std::wstring name = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
};

class QVxDefaultsDescriptionRequest : public QVxObjectDefaultsPartRequest
{
    DECLARE_DYNCREATE(QVxDefaultsDescriptionRequest)

public:
    explicit QVxDefaultsDescriptionRequest(QVxObjectDefaultsRequest* parent = nullptr, std::wstring style = {},
                                           std::wstring description = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_description;
};

// --- One entry, which goes by its internal name ----------------------------------------------------------------------

class QVxDefaultEntryRequest : public QVxObjectDefaultsPartRequest
{
    DECLARE_DYNAMIC(QVxDefaultEntryRequest)

public:
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    QVxDefaultEntryRequest(QVxObjectDefaultsRequest* parent, std::wstring style, std::string_view entry,
                           KUxStyleLink link, KUxStyleLink KUxObjectDefaultsStyleEntry::*changed);

    void ExchangeArguments(ZOxRequestArguments& arguments) override;

    KUxStyleLink m_link; // what the entry gives from now on

private:
    std::wstring m_entry;
    KUxStyleLink KUxObjectDefaultsStyleEntry::*m_changed;
};

class QVxDefaultStyleRequest : public QVxDefaultEntryRequest
{
    DECLARE_DYNCREATE(QVxDefaultStyleRequest)

public:
    // The style is one of the collection.
    explicit QVxDefaultStyleRequest(QVxObjectDefaultsRequest* parent = nullptr, std::wstring style = {},
                                    std::string_view entry = {}, std::string_view collection = {},
                                    std::wstring objectStyle = {});

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;
};

class QVxDefaultLayerRequest : public QVxDefaultEntryRequest
{
    DECLARE_DYNCREATE(QVxDefaultLayerRequest)

public:
    explicit QVxDefaultLayerRequest(QVxObjectDefaultsRequest* parent = nullptr, std::wstring style = {},
                                    std::string_view entry = {}, std::wstring layer = {});
};
