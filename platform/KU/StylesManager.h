// The collections of styles that a document has, or the style library. They are made when somebody asks for them.
#pragma once

#include "KU/StylesCollection.h"

class KUxStylesManager : public TQuIDed
{
    TQU_META(KUxStylesManager)

public:
    // The names of collections, which are those of the library's files too.
    static constexpr char c_AnalysisStyleCollection[] = "AnalysisStyles";
    static constexpr char c_AnalysisSetupCollection[] = "AnalysisSetups";
    static constexpr char c_TextStyleCollection[] = "TextStyles";
    static constexpr char c_MaterialCollection[] = "Materials";
    static constexpr char c_RenderingCollection[] = "Appearances";
    static constexpr char c_LayersCollection[] = "Layers";
    static constexpr char c_ObjectDefaultsCollection[] = "ObjectDefaults";
    static constexpr char c_SheetMetalCollection[] = "SheetMetalStyles";
    static constexpr char c_LightingCollection[] = "Lighting";

    KUxStylesManager();
    ~KUxStylesManager() override;

    static KUxStylesManager& Of(TQuDatabase& database);
    static const KUxStylesManager* Find(const TQuDatabase& database); // null while the document has no collection

    TQuRef<ZOxStylesCollection> GetStylesCollection(std::string_view name); // empty when no module has such styles
    TQuRef<ZOxStylesCollection> FindStylesCollection(std::string_view name) const;
    const std::vector<TQuRef<ZOxStylesCollection>>& GetAllCollections() const { return m_collections.Get(); }
    static TQuRef<ZOxStyle> FindStyle(const TQuDatabase& database, const KUxStyleLink& link, int filter = StylesOfBoth);

    // Writes the styles, with what they use, into a style definition file.
    static JAxResult ExportStyle(const std::vector<TQuRef<ZOxStyle>>& styles, const std::wstring& path);

protected:
    bool IsWhole() const override { return TQu::AreAllLoaded(m_collections); }

private:
    TQuVector<TQuRef<ZOxStylesCollection>> m_collections;
};
