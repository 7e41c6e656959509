// The style library: styles that all documents share. Each collection has a file, which is read when somebody asks.
#pragma once

#include "JAx/Result.h"
#include "KU/StylesManager.h"

#include <filesystem>

class KUxGlobalStylesManager
{
public:
    static KUxGlobalStylesManager& GetInstance();

    void SetFolder(const std::wstring& folder); // of the files; empty: there is no library
    const std::wstring& GetFolder() const { return m_folder; }

    // Empty when there is no library, or no module has such styles. What a damaged file holds isn't there. Materials
    // and appearances are in the material library of that id, or in the active one.
    TQuRef<ZOxStylesCollection> GetStylesCollection(std::string_view name, std::wstring_view materialLibrary = {});
    // In which to look for a name, one after the other: materials and appearances may be in any library, and those of
    // the active one come first.
    std::vector<TQuRef<ZOxStylesCollection>> GetStylesCollections(std::string_view name);
    bool IsOfLibrary(const TQuDatabase& database) const; // also of a material library

    // Takes the styles over, and replaces the files. This is no part of any transaction. When a file can't be written,
    // or the one that is there is damaged, the library stays as it was. Materials and appearances are left out.
    JAxResult SaveStyles(const std::vector<TQuRef<ZOxStyle>>& styles);

    bool WillMigrate() const;       // saving gives files a form that earlier versions of the application don't know
    bool CollectionsInSync() const; // the files are those that were read
    // Whoever shows what is in the libraries, or is going to change it, asks for this before: it reads again what
    // somebody else has changed, also in material libraries. False: that was nothing.
    bool Synchronize();
    void Unload(); // they are read again when somebody asks; references to the library's styles empty

private:
    struct File
    {
        std::filesystem::file_time_type time{}; // the earliest one: there is no file
        JAxResult result;
    };

    KUxGlobalStylesManager() = default;

    std::wstring PathOf(std::string_view collection) const;

    std::wstring m_folder;
    std::unique_ptr<TQuDatabase> m_database;
    std::map<std::string, File, std::less<>> m_files; // that were read, by collection
};
