// Where a text finds the properties that it shows: in the drawing, in a model, and in the components on the way to one
// of its occurrences. Dialogs list these sources by their names, and the properties that each has.
#pragma once

#include "tqu/PassiveOccPath.h"

#include <memory>
#include <optional>
#include <vector>

class YAZxRep;
class QOxDrawUtil;
class ZOxSceneDoc;

class QVxPropertySources
{
public:
    using ModelSource = std::pair<YAZxRep*, YAZxPassiveOccPath>; // without a path the model itself
    struct Item
    {
        int kind = -1; // the category of what it has; see QVxTextFormater
        std::optional<YAZxPassiveOccPath> path{};
        uint64_t partsList = 0;
        std::wstring row{}; // of the parts list
    };
    using NamedItem = std::pair<std::wstring, Item>;
    using ExternalSet = std::pair<std::wstring, std::wstring>; // name and id
    using Property = std::pair<int, std::wstring>;             // its place in the set, and its name

    static const QOxDrawUtil* Drawings(); // null without the module that makes them

    // The first is the main one. Others count as far as they lead through components that no earlier one does.
    void SetModelPropertySourceDoc(const ModelSource& source);
    void Init(ZOxSceneDoc* document, uint32_t options); // those of QVxTextFormaterOptions; after the sources

    ZOxSceneDoc* GetModelPropertySourceDoc() const { return FindTarget(m_main); } // null when there is none

    std::vector<NamedItem> GetItems(int category) const; // as they are listed

    bool AreCustomPropertiesAvailable(const ZOxSceneDoc* document) const; // there, or in any source
    std::vector<std::wstring> GetCustomNames(const Item& item) const;
    std::vector<ExternalSet> GetExternalSets(const ZOxSceneDoc* document) const; // its own first
    std::vector<Property> GetExternalProperties(const std::wstring& setName) const;

    static ZOxSceneDoc* FindDocument(const YAZxRep* model);
    static size_t SizeOfParent(const YAZxPassiveOccPath& path, const YAZxPassiveOccPath& other); // that both have

    // --- For other modules
    const ModelSource& GetModelPropertySourcePath() const { return m_main; }

private:
    struct AddedSource
    {
        ModelSource source;
        size_t levels = 0; // the deepest of its path, which are its own
    };

    static ZOxSceneDoc* FindTarget(const ModelSource& source);
    size_t FindPathMark(const ModelSource& source) const;
    std::vector<ModelSource> GetAllModelPropertySources(const ModelSource& source) const; // from itself up
    std::vector<NamedItem> GenerateSourceItemsForAttachedPath(int category) const;
    std::vector<NamedItem> GenerateSourceItemsForAttachedPath(const ModelSource& source, int category, size_t limit,
                                                              bool isMain) const;
    std::wstring GetDrawingSourceName() const;
    std::wstring GetModelSourceName(int category, const ModelSource& source) const;
    void AppendModelName(std::wstring& label, const ModelSource& source, bool isPlain, bool isCustom) const;
    std::vector<const ZOxSceneDoc*> GetExternalDocuments(const ZOxSceneDoc* document) const;

    ZOxSceneDoc* m_document = nullptr;
    uint32_t m_options = 0;
    ModelSource m_main{};
    std::vector<AddedSource> m_added;
    const ZOxSceneDoc* m_additional = nullptr; // whose properties the document offers besides
    std::shared_ptr<const void> m_keepsOpen;
};
