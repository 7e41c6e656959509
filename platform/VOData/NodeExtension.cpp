/*
 * Registers extensions by node type and finds the one that serves a node. Find walks from the
 * node's type up through its bases and remembers the answer. Making or destroying an extension
 * clears these answers, as they may no longer hold.
 */
#include "VOData/NodeExtension.h"

#include "VOData/SceneNode.h"

namespace {
struct Extensions
{
    std::unordered_map<const TQuMetaType*, std::vector<VOxNodeExtension*>> byType;
    std::unordered_map<const TQuMetaType*, VOxNodeExtension*> found; // for the types that were asked for
};

Extensions& GetExtensions()
{
    static Extensions& extensions = *new Extensions; // outlives every static extension
    return extensions;
}
} // namespace

VOxNodeExtension::VOxNodeExtension(const TQuMetaType* nodeType) : m_nodeType(nodeType)
{
    GetExtensions().byType[nodeType].push_back(this);
    GetExtensions().found.clear();
}

VOxNodeExtension::~VOxNodeExtension()
{
    std::erase(GetExtensions().byType[m_nodeType], this);
    GetExtensions().found.clear();
}

VOxNodeExtension* VOxNodeExtension::Find(const VOxSceneNode& node)
{
    Extensions& extensions = GetExtensions();
    // Null is remembered too, so a type without an extension is searched once until the registry
    // changes.
    const auto [place, isNew] = extensions.found.try_emplace(node.GetMeta(), nullptr);
    // A list emptied by destroyed extensions is passed over, and the search goes on to the base.
    for (const TQuMetaType* type = node.GetMeta(); isNew && type && !place->second; type = type->GetBase())
        if (const auto entry = extensions.byType.find(type); entry != extensions.byType.end() && !entry->second.empty())
            place->second = entry->second.back();
    return place->second;
}
