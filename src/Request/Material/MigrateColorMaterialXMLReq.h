// Takes the colours and materials of an older style library over into a material library. That belongs to no document,
// so this can't be undone.
#pragma once

#include "ZOSrv/ChangeRequest.h"

class KUxTavrineLib;

class QVxMigrateColorMaterialXMLReq : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(QVxMigrateColorMaterialXMLReq)

public:
    enum EMigrationType : int
    {
        Colors = 0,
        Materials = 1,
    };

    // The folder has a file for each kind, and may lack them. The library is made when there is none.
    explicit QVxMigrateColorMaterialXMLReq(std::wstring xmlFolderPath = {}, std::wstring libPath = {},
                                           bool migrateColorOnly = false);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    JAxResult MigrateLegacyXML(EMigrationType type) const;
    JAxResult GetLibrary(KUxTavrineLib*& library) const;

    std::wstring m_libPath, m_xmlFolderPath;
    bool m_migrateColorOnly;
};
