// Changes of styles. All classes of styles share them: what differs is in their lists of fields.
//
// The requests name styles by collection and name, so that a transcript also finds those that only the library has. The
// document gets its own of these before something is changed. What the user so takes from the library, or from a file,
// the document's current standard offers from then on: lists of styles show what that offers.
#pragma once

#include "KU/StylesManager.h"
#include "ZOSrv/ChangeRequest.h"

#include <optional>

class ZExStandardStyle;
class ZOxLightingStyle;

using ZOxStyles = std::vector<TQuRef<ZOxStyle>>;

class QVxStyleUtil
{
public:
    // The document's own style. One that only the library has is copied, with all that it uses.
    static TQuRef<ZOxStyle> NeedStyle(const TQuRef<ZOxStyle>& style, ZOxSceneDoc& document);
    static ZOxStyles WithSubStyles(ZOxStyles styles); // and all that they use, each once
};

// Makes a style, or changes one and perhaps its name.
class QVxStandardSubStyleRequestBase : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxStandardSubStyleRequestBase)

public:
    QVxStandardSubStyleRequestBase();
    // Changes the fields that are given. Without a style a new one is made; the standard, if any, offers it then.
    QVxStandardSubStyleRequestBase(std::string_view collection, std::wstring style, std::wstring name,
                                   KUxStyleValues values, const TQuRef<ZOxStyle>& standard = {});

    void SetDescription(const std::wstring& text) { m_fields.emplace_back(ZOxStyle::kDescription, text); }
    const TQuRef<ZOxStyle>& GetStyle() const { return m_result; } // the style that was made or changed

    JAxStringResource GetRequestIdentity() const override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

    template <class Data> static KUxStyleValues ValuesOf(Data data)
    {
        KUxStyleValues values;
        KUxStyleFieldWriter writer(values);
        KUxStyleFields(writer, data);
        return values;
    }
    // Only those of the members that are named.
    template <class Data, class... Members> static KUxStyleValues ValuesOf(Data data, Members Data::*... members)
    {
        KUxStyleValues values;
        KUxStyleFieldWriter writer(values);
        auto chosen = [&](const wchar_t* name, auto& value) {
            if (((static_cast<const void*>(&(data.*members)) == &value) || ...))
                writer(name, value);
        };
        KUxStyleFields(chosen, data);
        return values;
    }

    // For requests that know only when they are executed what they change.
    void SetStyle(std::wstring style) { m_style = std::move(style); }
    void SetName(std::wstring name) { m_name = std::move(name); }
    void SetValues(const KUxStyleValues& values) { m_fields.assign(values.begin(), values.end()); }

private:
    std::wstring m_collection;
    std::wstring m_style;    // empty: a new one
    std::wstring m_name;     // empty: it keeps its name
    std::wstring m_standard; // that offers the new one; may be empty
    std::vector<std::pair<std::wstring, std::wstring>> m_fields;
    TQuRef<ZOxStyle> m_result;
};

template <class Style> class QVxNewStandardSubStyleRequest : public QVxStandardSubStyleRequestBase
{
public:
    QVxNewStandardSubStyleRequest(std::wstring name, const typename Style::Data& data,
                                  const TQuRef<ZOxStyle>& standard = {})
        : QVxStandardSubStyleRequestBase(Style::GetInternalStylesCollectionNameStatic(), {}, std::move(name),
                                         ValuesOf(data), standard)
    {
    }
};

template <class Style> class QVxUpdateStandardSubStyleRequest : public QVxStandardSubStyleRequestBase
{
public:
    QVxUpdateStandardSubStyleRequest(const TQuRef<Style>& style, const typename Style::Data& data,
                                     std::wstring newName = {})
        : QVxStandardSubStyleRequestBase(Style::GetInternalStylesCollectionNameStatic(), style->GetStyleName(),
                                         std::move(newName), ValuesOf(data))
    {
    }
};

using QVxNewLightingStyleReq = QVxNewStandardSubStyleRequest<ZOxLightingStyle>;
using QVxUpdateLightingStyleReq = QVxUpdateStandardSubStyleRequest<ZOxLightingStyle>;

// The base of what is done to several styles at once.
class QVxStylesRequest : public ZOxChangeRequest
{
    DECLARE_DYNAMIC(QVxStylesRequest)

public:
    JAxResult ValidateInputs(ZOxSceneDoc* document) override;

protected:
    QVxStylesRequest(JAxStringResource identity, uint32_t classification, const ZOxStyles& styles);

    void ExchangeArguments(ZOxRequestArguments& arguments) override;
    ZOxStyles FindStyles(const ZOxSceneDoc& document, int filter) const; // without those that aren't there any more
    const std::vector<KUxStyleLink>& GetLinks() const { return m_styles; }

private:
    std::vector<KUxStyleLink> m_styles;
};

// Deletes styles of the document. Those that something uses stay, but being offered by a standard is no use.
class QVxStyleDeleteReq : public QVxStylesRequest
{
    DECLARE_DYNCREATE(QVxStyleDeleteReq)

public:
    // With their sub-styles also those go that nothing else uses, nor any standard offers.
    explicit QVxStyleDeleteReq(const ZOxStyles& styles = {}, bool withSubStyles = false);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    bool m_withSubStyles;
};

// Deletes what nothing uses, nor any standard offers, of the given collections.
class QVxPurgeStyleRequest : public QVxStylesRequest
{
    DECLARE_DYNCREATE(QVxPurgeStyleRequest)

public:
    // With their sub-styles also those go that only deleted styles have used.
    explicit QVxPurgeStyleRequest(std::vector<std::string> collections = {}, const ZOxStyles& kept = {},
                                  bool withSubStyles = false);

    ZOxStyles FindPurged(const ZOxSceneDoc& document) const; // what would go, with the sub-styles

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<std::string> m_collections;
    bool m_withSubStyles;
};

// Changes which styles a standard offers. They may be in the library only, or come with an earlier request of the same
// composite.
class QVxStandardSubStyleReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxStandardSubStyleReq)

public:
    explicit QVxStandardSubStyleReq(const TQuRef<ZExStandardStyle>& standard = {}, const ZOxStyles& added = {},
                                    const ZOxStyles& removed = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KUxStyleLink m_standard;
    std::vector<KUxStyleLink> m_added, m_removed;
};

// Copies styles of one other document, with all that they use. Those whose names are taken are left out.
class QVxStyleCopyReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxStyleCopyReq)

public:
    explicit QVxStyleCopyReq(ZOxStyles styles = {});

    TQuRef<ZOxStyle> CopyOf(const TQuRef<ZOxStyle>& style) const; // empty when it was left out

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    ZOxStyles m_styles;
    std::map<const ZOxStyle*, TQuRef<ZOxStyle>> m_copies;
};

// What uses the styles uses the other one from now on.
class QVxReplaceStyleRequest : public QVxStylesRequest
{
    DECLARE_DYNCREATE(QVxReplaceStyleRequest)

public:
    explicit QVxReplaceStyleRequest(const ZOxStyles& styles = {}, const TQuRef<ZOxStyle>& replacement = {},
                                    bool purges = false);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KUxStyleLink m_replacement;
    bool m_purges;
};

// Makes a style the active one of its collection.
class QVxActivateStyleRequest : public QVxStylesRequest
{
    DECLARE_DYNCREATE(QVxActivateStyleRequest)

public:
    // The user may have agreed to weld a material that wasn't meant for it.
    explicit QVxActivateStyleRequest(const TQuRef<ZOxStyle>& style = {}, bool isForWelding = false);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    bool m_isForWelding;
};

// Takes the styles of a definition file over; those that the document has get the values of the file, but for those
// that the exported ones only use.
class QVxImportStyleRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxImportStyleRequest)

public:
    explicit QVxImportStyleRequest(std::wstring path = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_path;
};

// --- Between the document and the style library ----------------------------------------------------------------------

// Copies styles, and what they use that the other side lacks. Where both sides have a style of the name, the other
// side's is overwritten only when it is listed. Without a list these are the given styles, and nothing that they use.
class QVxStyleLibraryRequest : public QVxStylesRequest
{
    DECLARE_DYNAMIC(QVxStyleLibraryRequest)

public:
    // The library was read anew: references to its styles are empty now.
    bool UnloadedStylesLibrary() const { return m_hasUnloaded; }

protected:
    QVxStyleLibraryRequest(JAxStringResource identity, uint32_t classification, const ZOxStyles& styles,
                           const std::optional<ZOxStyles>& overwritten);

    void ExchangeArguments(ZOxRequestArguments& arguments) override;
    bool IsOverwritten(const ZOxStyle& style) const;
    JAxResult TakeFromLibrary(ZOxSceneDoc& document);
    void UnloadWhenOutdated(); // another session may have saved styles

    std::wstring m_materialLibrary; // the id; empty: that from which each material is

private:
    std::optional<std::vector<KUxStyleLink>> m_overwritten;
    bool m_hasUnloaded = false;
};

// Is no undo step: the library belongs to no document.
class QVxSaveLibraryStyleRequest : public QVxStyleLibraryRequest
{
    DECLARE_DYNCREATE(QVxSaveLibraryStyleRequest)

public:
    explicit QVxSaveLibraryStyleRequest(const ZOxStyles& styles = {}, const std::optional<ZOxStyles>& overwritten = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;
};

// Gives styles of the document the values that the library has.
class QVxUpdateStyleRequest : public QVxStyleLibraryRequest
{
    DECLARE_DYNCREATE(QVxUpdateStyleRequest)

public:
    explicit QVxUpdateStyleRequest(const ZOxStyles& styles = {}, const std::optional<ZOxStyles>& overwritten = {});

    void SetUpdateLibraryID(std::wstring id) { m_materialLibrary = std::move(id); } // of a material library

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;
};

// Gives the document its own copies of styles that only the library has. Its current standard offers them from now on.
class QVxCacheStyleRequest : public QVxStyleLibraryRequest
{
    DECLARE_DYNCREATE(QVxCacheStyleRequest)

public:
    explicit QVxCacheStyleRequest(const ZOxStyles& styles = {}, const std::optional<ZOxStyles>& overwritten = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;
};
