// Tells the styles editor which styles a document of this application has, and how they are edited.
#include "KU/StylesUISupport.h"
#include "Areas.h"
#include "Control/Styles/StylesCollectorSheet.h"
#include "Control/Styles/StylesEditorPluginEntry.h"
#include "Styles/StyleTypes.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "Ze/StandardStyle.h"

namespace {

// Is no command, but lasts as long as those of the document.
class StylesUISupport : public ZOxDocCmd, public QOxStylesUISupport, public TQuInterface
{
public:
    explicit StylesUISupport(ZOxSceneDoc* document)
        : ZOxDocCmd(document, false), TQuInterface(document->GetTQuDb(), JAxGuidForQOxStylesUISupport)
    {
    }

    std::vector<std::string> GetStyleTypes(bool withSettings) const override
    {
        std::vector<std::string> collections;
        for (const StyleType* type : StyleType::GetAll())
            if (IsOffered(*type))
                collections.push_back(type->collection);
        if (withSettings && GetDocument()->GetDocumentType() != QOxDocument::DrawingDocument)
            for (const char* collection :
                 {KUxStylesManager::c_MaterialCollection, ZExStandardStyle::m_sStandardCollectionName})
                if (!std::ranges::count(collections, collection))
                    collections.push_back(collection);
        return collections;
    }

    std::unique_ptr<QVxStylesEditorPluginEntry> CreatePluginEntry(const std::string& collection) const override
    {
        const auto& types = StyleType::GetAll();
        const auto type = std::ranges::find(types, collection, &StyleType::collection);
        const KUxStyleClass* const styles = KUxStyleClass::Find(collection);
        if (type == types.end() || !styles || !IsOffered(**type))
            return nullptr;
        auto entry = std::make_unique<QVxStylesEditorPluginEntry>(
            collection, (*type)->makeSheet(GetDocument()).release(),
            new QVxStylesCollectorSheet(KUxStylesManager::Of(GetDocument()->GetTQuDb()).GetStylesCollection(collection),
                                        CString(JAxUtil::LoadJAxMessage(styles->title)), GetDocument(),
                                        (*type)->options.isActiveAllowed));
        if ((*type)->options.icon)
            entry->m_icon.LoadBitmap((*type)->options.icon);
        entry->m_isActiveAllowed = (*type)->options.isActiveAllowed;
        return entry;
    }

private:
    bool IsOffered(const StyleType& type) const
    {
        return (type.options.documents & GetDocument()->GetDocumentType()) &&
               (!type.options.isOffered || type.options.isOffered(*GetDocument()));
    }
};

const CommandArea s_stylesUISupportCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<StylesUISupport>(document));
});

} // namespace
