/*
 * Converts the styles of an older library, kept as XML files, into assets of a material library.
 * Colours are done first, then materials unless only colours are wanted. Each pass reads its own
 * file, opens or creates the library, adds what it can convert and commits, so the second pass
 * opens what the first one saved. A pass without a file succeeds and leaves the library alone.
 */
#include "Request/Material/MigrateColorMaterialXMLReq.h"

#include "JAxShared/XmlElement.h"
#include "KU/MigratedStyle.h"
#include "KU/TavrineLib.h"
#include "Request/Material/Resources.h"
#include "Windows/System/Path.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(QVxMigrateColorMaterialXMLReq, ZOxNoTxnRequest, L"Migrate Legacy Color/Material Library")

QVxMigrateColorMaterialXMLReq::QVxMigrateColorMaterialXMLReq(std::wstring xmlFolderPath, std::wstring libPath,
                                                             bool migrateColorOnly)
    : ZOxNoTxnRequest(MSG_MIGRATE_STYLES, TQU_CHANGES_SETTINGS), m_libPath(std::move(libPath)),
      m_xmlFolderPath(std::move(xmlFolderPath)), m_migrateColorOnly(migrateColorOnly)
{
}

void QVxMigrateColorMaterialXMLReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"LibPath", m_libPath);
    arguments.File(L"XmlFolderPath", m_xmlFolderPath);
    arguments(L"MigrateColorOnly", m_migrateColorOnly);
}

JAxResult QVxMigrateColorMaterialXMLReq::_Execute(ZOxSceneDoc*)
{
    // Materials refer to colours.
    const JAxResult result = MigrateLegacyXML(Colors);
    // An error in the colours, even one damaged style, keeps the materials from being started.
    return m_migrateColorOnly || result.IsError() ? result : MigrateLegacyXML(Materials);
}

JAxResult QVxMigrateColorMaterialXMLReq::GetLibrary(KUxTavrineLib*& library) const
{
    KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
    std::error_code error;
    JAxResult result;
    // This overload reports through the error code instead of throwing. A path that can't be
    // examined counts as absent and leads to creation.
    if (std::filesystem::exists(ToPath(m_libPath), error)) {
        library = manager.LoadTavrineLibByPath(m_libPath, false, &result); // a damaged one isn't replaced
        return library && library->IsReadOnly() ? JAxResult(MSG_MIGRATION_READ_ONLY, {m_libPath}) : result;
    }
    JAxGUID id;
    id.Randomize();
    library = manager.CreateTavrineLib(m_libPath, id.AsString(), &result);
    return library ? result : JAxResult(MSG_MIGRATION_CANNOT_CREATE, {m_libPath});
}

JAxResult QVxMigrateColorMaterialXMLReq::MigrateLegacyXML(EMigrationType type) const
{
    const std::string collection =
        type == Colors ? KUxStylesManager::c_RenderingCollection : KUxStylesManager::c_MaterialCollection;
    // The name of the collection is also the name of its file.
    const std::filesystem::path file = ToPath(m_xmlFolderPath) / (collection + ".xml");
    std::error_code error;
    if (!std::filesystem::exists(file, error))
        return {};
    KUxXmlElement root;
    if (!root.load(FromPath(file)))
        return JAxResult(MSG_MIGRATION_DAMAGED_FILE, {FromPath(file)});
    KUxTavrineLib* library = nullptr;
    JAxResult result = GetLibrary(library);
    if (result.IsError())
        return result;

    bool isIncomplete = false;
    for (const KUxXmlElement& style : root.GetChildren()) {
        if (style.GetName() != L"Style")
            continue;
        const KUxMigratedStyle migrated = type == Colors
                                              ? KUxMigratedStyle::MigrateColor(style, *library, file.parent_path())
                                              : KUxMigratedStyle::MigrateMaterial(style, *library);
        isIncomplete = isIncomplete || migrated.isIncomplete;
        // A style without an asset that is known is passed over quietly; one that isn't known
        // counts as damaged. Only the first damaged one is reported: if the second and fifth of
        // six are, the other four can still be added and the message names the second.
        if (migrated.asset)
            library->AddAssetToLibrary(migrated.asset);
        else if (!migrated.isKnown && result.IsOk())
            result = JAxResult(MSG_MIGRATION_DAMAGED_STYLE, {style.attribute_value(L"Name"), FromPath(file)});
    }
    // Posted, not returned, so that it doesn't stop the materials.
    if (isIncomplete)
        JAxResult(MSG_MIGRATION_INCOMPLETE).PostResult();
    // Also reached after a damaged style, so the converted ones are kept. A failed commit replaces
    // the earlier error.
    if (KUxTavrineLibManager::GetTavrineLibManager().CommitLibrary(*library).IsError())
        return JAxResult(MSG_MIGRATION_CANNOT_SAVE, {m_libPath});
    return result;
}
