// Changes of materials and appearances. Each brings an asset that only a library has into the document first.
#pragma once

#include "KU/MaterialStyle.h"
#include "KU/TavrineUtil.h"
#include "ZOSrv/ChangeRequest.h"

// An asset, and what an edit has made of it.
struct QVxTavrineStyleData
{
    KUxTavrineAssetPtr asset{};
    KUxAssetPropDataSet oldSet{}, newSet{};
};

// An asset as text. Its pictures are named as transcripts name files.
void QVxExchangeAsset(ZOxRequestArguments& arguments, std::wstring_view name, std::wstring& asset);

// Makes a style of an asset, whose name it gets.
class QVxCreateTavrineStyleReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCreateTavrineStyleReq)

public:
    // The library is that from which the asset is; empty: it was made in the document.
    explicit QVxCreateTavrineStyleReq(std::string_view collection = {}, std::wstring libraryId = {},
                                      const KUxTavrineAssetPtr& asset = {});

    const TQuRef<ZOxTavrineStyleBase>& GetStyle() const { return m_style; } // that was made

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_collection, m_libraryId;
    std::wstring m_asset; // as text
    TQuRef<ZOxTavrineStyleBase> m_style;
};

// Changes what the new set names, perhaps also the name of the style. The rest stays as it is then.
class QVxEditTavrineStyleReq : public ZOxChangeRequest
{
    DECLARE_DYNAMIC(QVxEditTavrineStyleReq)

public:
    const TQuRef<ZOxTavrineStyleBase>& GetStyle() const { return m_result; } // that was changed; empty before

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    QVxEditTavrineStyleReq(const char* collection, std::wstring style, const QVxTavrineStyleData& data);

    void ExchangeArguments(ZOxRequestArguments& arguments) override;

    TQuRef<ZOxTavrineStyleBase> m_result;

private:
    const char* const m_collection;
    std::wstring m_style;
    std::wstring m_changes;              // as the text of an asset that has nothing else
    std::vector<std::wstring> m_removed; // what isn't connected any more
};

class QVxEditMaterialStyleReq : public QVxEditTavrineStyleReq
{
    DECLARE_DYNCREATE(QVxEditMaterialStyleReq)

public:
    explicit QVxEditMaterialStyleReq(std::wstring material = {}, const QVxTavrineStyleData& data = {})
        : QVxEditTavrineStyleReq(KUxStylesManager::c_MaterialCollection, std::move(material), data)
    {
    }

    // --- For other modules
    TQuRef<ZOxMaterialStyle> GetMaterialStyle() const { return TQuRefCast<ZOxMaterialStyle>(m_result); }
};

class QVxEditRendStyleReq : public QVxEditTavrineStyleReq
{
    DECLARE_DYNCREATE(QVxEditRendStyleReq)

public:
    explicit QVxEditRendStyleReq(std::wstring appearance = {}, const QVxTavrineStyleData& data = {})
        : QVxEditTavrineStyleReq(KUxStylesManager::c_RenderingCollection, std::move(appearance), data)
    {
    }

    // --- For other modules
    TQuRef<ZOxRenderingStyle> GetRenderingStyle() const { return TQuRefCast<ZOxRenderingStyle>(m_result); }
};

// Lets the user choose from a library. It belongs to no document, so this is no undo step.
class QVxOpenTavrineLibraryRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(QVxOpenTavrineLibraryRequest)

public:
    explicit QVxOpenTavrineLibraryRequest(std::wstring path = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_path;
};
