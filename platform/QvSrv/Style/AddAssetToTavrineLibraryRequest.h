// Adds a material or an appearance of the document to a material library, or replaces the library's. The library
// belongs to no document, so this can't be undone.
#pragma once

#include "KU/MaterialStyle.h"
#include "ZOSrv/ChangeRequest.h"

class QVxAddAssetToTavrineLibraryRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(QVxAddAssetToTavrineLibraryRequest)

public:
    explicit QVxAddAssetToTavrineLibraryRequest(const TQuRef<ZOxTavrineStyleBase>& style = {},
                                                std::wstring libraryPath = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_collection, m_style;
    std::wstring m_libraryPath;
};
