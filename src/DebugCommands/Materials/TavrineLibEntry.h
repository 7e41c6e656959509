// Where materials and appearances are from: the styles of a document, a material library, or a file that was exported.
#pragma once

#include "JAxShared/XmlElement.h"
#include "KU/Asset.h"

#include <variant>

class KUxTavrineLib;
class QOxStyles;

enum class TavrineAssetType : uint8_t
{
    Colors, // the user calls them appearances
    Materials,
};

struct TavrineAssetRecord
{
    KUxTavrineAssetPtr asset; // null: it isn't resolved yet, or from a file
    KUxXmlElement xml;
};

class TavrineLibEntry
{
public:
    using Source = std::variant<QOxStyles*, KUxTavrineLib*, KUxXmlElement>; // a document without styles has null

    TavrineLibEntry(std::wstring name, Source source) : m_name(std::move(name)), m_source(std::move(source)) {}

    const std::wstring& GetName() const { return m_name; }
    KUxTavrineLib* GetLibrary() const; // null: it is none

    // What was read once stays as it was.
    std::vector<std::wstring> GetAssetNames(TavrineAssetType type);                      // sorted
    const TavrineAssetRecord* GetAsset(TavrineAssetType type, const std::wstring& name); // null: there is none
    KUxXmlElement GetXml(std::initializer_list<TavrineAssetType> types);                 // all assets of these types

private:
    using Records = std::map<std::wstring, TavrineAssetRecord>;

    Records& Load(TavrineAssetType type);
    void ReadXml(const KUxXmlElement& source, TavrineAssetType type);

    const std::wstring m_name;
    const Source m_source;
    Records m_appearances, m_materials;
};
