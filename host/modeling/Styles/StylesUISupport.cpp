// Tells the styles editor which styles a document of this application has, and how they are edited.
#include "KU/StylesUISupport.h"
#include "Control/Styles/StylesCollectorSheet.h"
#include "Control/Styles/StylesEditorPluginEntry.h"
#include "Styles/Resources.h"
#include "Styles/StyleTypes.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"

namespace {

// Documents without a window have it too: the styles of components are updated from their assembly.
class StylesUISupport : public QOxStylesUISupport, public TQuInterface
{
public:
    // The document is kept by reference, so it has to outlive this object.
    explicit StylesUISupport(ZOxSceneDoc& document)
        : TQuInterface(document.GetTQuDb(), JAxGuidForQOxStylesUISupport), m_document(document)
    {
    }

    // Offered style types come first, in the order of StyleType::GetAll. With settings, documents
    // other than drawings also get the material and standard collections.
    std::vector<std::string> GetStyleTypes(bool withSettings) const override
    {
        std::vector<std::string> collections;
        for (const StyleType* type : StyleType::GetAll())
            if (IsOffered(*type))
                collections.push_back(type->collection);
        // The count keeps a collection that is already listed as an offered style type from
        // appearing twice.
        if (withSettings && m_document.GetDocumentType() != QOxDocument::DrawingDocument)
            for (const char* collection :
                 {KUxStylesManager::c_MaterialCollection, ZExStandardStyle::m_sStandardCollectionName})
                if (!std::ranges::count(collections, collection))
                    collections.push_back(collection);
        return collections;
    }

    // Null for a collection without a StyleType or a style class, and for one that this document
    // does not offer. The collections that GetStyleTypes adds for settings therefore get an entry
    // only if they are offered style types as well.
    std::unique_ptr<QVxStylesEditorPluginEntry> CreatePluginEntry(const std::string& collection) const override
    {
        const auto& types = StyleType::GetAll();
        const auto type = std::ranges::find(types, collection, &StyleType::collection);
        const KUxStyleClass* const styles = KUxStyleClass::Find(collection);
        // The comparison with the end has to come first, because IsOffered dereferences the
        // iterator.
        if (type == types.end() || !styles || !IsOffered(**type))
            return nullptr;
        // Both sheets go in as raw pointers, the first one released from its unique_ptr, so
        // nothing in this function deletes them.
        auto entry = std::make_unique<QVxStylesEditorPluginEntry>(
            collection, (*type)->makeSheet(&m_document).release(),
            new QVxStylesCollectorSheet(KUxStylesManager::Of(m_document.GetTQuDb()).GetStylesCollection(collection),
                                        CString(JAxUtil::LoadJAxMessage(styles->title)), &m_document,
                                        (*type)->options.isActiveAllowed));
        // With icon 0 the entry keeps the picture it was constructed with.
        if ((*type)->options.icon)
            entry->m_icon.LoadBitmap((*type)->options.icon);
        entry->m_isActiveAllowed = (*type)->options.isActiveAllowed;
        return entry;
    }

    int GetObjectDefaultsImage(const ZOxStyle&, std::string_view internalName) const override
    {
        return internalName == "Notes" ? int(IDB_DEFAULT_OF_NOTES) : -1;
    }

private:
    // The kinds are bits of a mask. The predicate runs only after the kind has matched, so one
    // that is registered for parts alone is never asked about a drawing.
    bool IsOffered(const StyleType& type) const
    {
        return (type.options.documents & m_document.GetDocumentType()) &&
               (!type.options.isOffered || type.options.isOffered(m_document));
    }

    ZOxSceneDoc& m_document;
};

const ZOxDocumentPart s_stylesUISupport([](ZOxSceneDoc& document) {
    return std::make_unique<StylesUISupport>(document);
});

} // namespace
