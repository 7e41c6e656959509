// Styles as they stand in a file: a definition file that the user exports, one of the style library, or a material
// library, which has an id.
//
//     <Styles Version="1">
//       <TextStyles>
//         <Style Name="Note" Description="" Size="0.35"/>
//       </TextStyles>
//       <Category Name="Signs"/>
//     </Styles>
#pragma once

#include "JAx/Result.h"
#include "KU/StyleFields.h"

#include <filesystem>

class KUxXmlElement;
class ZOxStyle;

struct KUxStyleRecord
{
    explicit KUxStyleRecord(const ZOxStyle& style);
    KUxStyleRecord(std::string collection, std::wstring name, KUxStyleValues values)
        : collection(std::move(collection)), name(std::move(name)), values(std::move(values))
    {
    }

    bool IsOfSameStyle(const KUxStyleRecord& other) const
    {
        return KUxStyleLink{collection, name}.Names({other.collection, other.name});
    }

    void SaveTo(KUxXmlElement& style) const; // its attributes

    // A value of those that a definition file holds only because an exported style uses them.
    static constexpr wchar_t kOnlyUsedField[] = L"OnlyUsed";

    std::string collection;
    std::wstring name;
    KUxStyleValues values;
};

// What a material library has beside its styles. A record of one names its category in the field kCategoryField.
struct KUxLibraryHead
{
    static constexpr wchar_t kCategoryField[] = L"Category";

    std::wstring id;
    std::vector<std::wstring> categories{}; // in which the user has sorted them
};

class KUxStyleRecords
{
public:
    // All of the file or an error.
    static JAxResult Read(const std::wstring& path, std::vector<KUxStyleRecord>& records,
                          KUxLibraryHead* library = nullptr);
    // The file is replaced only when everything could be written.
    static JAxResult Write(const std::wstring& path, const std::vector<KUxStyleRecord>& records,
                           const KUxLibraryHead& library = {});
    static std::filesystem::file_time_type TimeOf(const std::wstring& path); // the earliest one: there is no file
    // Writing the file again gives it a form that earlier versions of the application don't know.
    static bool IsOfOlderVersion(const std::wstring& path);
    // Makes the styles that the database doesn't have, and gives the others the values of the file. On an error the
    // caller takes back what was changed until then.
    static JAxResult Take(const std::vector<KUxStyleRecord>& records, TQuDatabase& database, const std::wstring& path);
};
