// Changes of object defaults, which an editor collects and which are one undo step.
#pragma once

#include "KU/ObjectDefaultsStyle.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/CompositeRequest.h"

class QVxObjectDefaultsRequest : public ZOxGenericCompositeRequest
{
public:
    QVxObjectDefaultsRequest();

    // The name of the style that the requests work on when they name none, and of the one that they make.
    const std::wstring& NameData() const { return m_name; }
    void NameData(const std::wstring& name) { m_name = name; }
    // The style that was made or changed last. Once there is one, the requests work on it.
    const TQuRef<ZOxStyle>& StyleData() const { return m_style; }
    void StyleData(const TQuRef<ZOxStyle>& style) { m_style = style; }

    // What a request works on. Without a name of its own or of the composite it is what the current standard names.
    TQuRef<KUxObjectDefaultsStyle> FindStyle(const std::wstring& name, const ZOxSceneDoc& document) const;

private:
    std::wstring m_name;
    TQuRef<ZOxStyle> m_style;
};

// A request of the composite, which has to outlive it. What it changes is settled when it is executed.
class QVxObjectDefaultsSubRequest : public QVxStandardSubStyleRequestBase
{
public:
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    QVxObjectDefaultsSubRequest(QVxObjectDefaultsRequest* parent, std::wstring style, std::wstring newName = {},
                                const TQuRef<ZOxStyle>& standard = {});

    virtual JAxResult Prepare(ZOxSceneDoc& document); // finds the style

    QVxObjectDefaultsRequest& Parent() const { return *m_parent; }
    const TQuRef<KUxObjectDefaultsStyle>& Target() const { return m_target; }

private:
    QVxObjectDefaultsRequest* m_parent;
    std::wstring m_styleName;
    TQuRef<KUxObjectDefaultsStyle> m_target;
};

// A new style with the entries of another one. Without a name it gets that of the composite.
class QVxAddObjectDefaultsRequest : public QVxObjectDefaultsSubRequest
{
public:
    QVxAddObjectDefaultsRequest(QVxObjectDefaultsRequest* parent, std::wstring name, std::wstring copied,
                                const TQuRef<ZOxStyle>& standard = {});

protected:
    JAxResult Prepare(ZOxSceneDoc& document) override;

private:
    std::wstring m_name, m_copied;
};

class QVxRenameObjectDefaultsRequest : public QVxObjectDefaultsSubRequest
{
public:
    QVxRenameObjectDefaultsRequest(QVxObjectDefaultsRequest* parent, const TQuRef<ZOxStyle>& style,
                                   std::wstring newName);
};

class QVxDefaultsDescriptionRequest : public QVxObjectDefaultsSubRequest
{
public:
    QVxDefaultsDescriptionRequest(QVxObjectDefaultsRequest* parent, std::wstring style, const std::wstring& text);
};

// Changes what new objects of an entry get.
class QVxDefaultsEntryRequest : public QVxObjectDefaultsSubRequest
{
protected:
    QVxDefaultsEntryRequest(QVxObjectDefaultsRequest* parent, std::wstring style, std::string entry,
                            KUxStyleLink KUxObjectDefaultsStyleEntry::* field, KUxStyleLink used);

    JAxResult Prepare(ZOxSceneDoc& document) override;

private:
    std::string m_entry;
    KUxStyleLink KUxObjectDefaultsStyleEntry::* m_field;
    KUxStyleLink m_used;
};

class QVxDefaultStyleRequest : public QVxDefaultsEntryRequest
{
public:
    QVxDefaultStyleRequest(QVxObjectDefaultsRequest* parent, std::wstring style, std::string entry,
                           std::string collection, std::wstring objectStyle)
        : QVxDefaultsEntryRequest(parent, std::move(style), std::move(entry), &KUxObjectDefaultsStyleEntry::objectStyle,
                                  {std::move(collection), std::move(objectStyle)})
    {
    }
};

class QVxDefaultLayerRequest : public QVxDefaultsEntryRequest
{
public:
    QVxDefaultLayerRequest(QVxObjectDefaultsRequest* parent, std::wstring style, std::string entry, std::wstring layer)
        : QVxDefaultsEntryRequest(parent, std::move(style), std::move(entry), &KUxObjectDefaultsStyleEntry::layer,
                                  {KUxStylesManager::c_LayersCollection, std::move(layer)})
    {
    }
};
