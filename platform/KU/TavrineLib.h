// The material libraries: files with materials and appearances that all documents can use. To them a style of a library
// is what one of the style library is to the others, and goes by its name too.
#pragma once

#include "JAx/Result.h"
#include "KU/StylesManager.h"

#include <memory>

class KUxTavrineLib
{
public:
    KUxTavrineLib(std::wstring path, std::wstring id, bool isReadOnly);

    const std::wstring& GetLibPath() const { return m_path; }
    const std::wstring& GetLibraryId() const { return m_id; } // stays when the file gets another name
    std::wstring GetLibName() const;                          // the file's, with its extension
    bool IsReadOnly() const { return m_isReadOnly; }

    TQuRef<ZOxStylesCollection> GetStylesCollection(std::string_view name); // empty: it holds no such styles
    bool Owns(const TQuDatabase& database) const { return &m_database == &database; }

    // Takes a style over, with what it uses, and replaces the file. On an error the library stays as it was.
    JAxResult AddAssetToLibrary(const ZOxStyle& style, const std::wstring& assetName);

private:
    friend class KUxTavrineLibManager;

    JAxResult Load();

    const std::wstring m_path;
    std::wstring m_id;
    const bool m_isReadOnly;
    TQuDatabase m_database;
};

class KUxTavrineLibManager
{
public:
    static KUxTavrineLibManager& GetTavrineLibManager();

    static bool HoldsCollection(std::string_view name); // whether such styles are in material libraries

    std::vector<KUxTavrineLib*> GetAllTavrineLibs() const;
    KUxTavrineLib* FindTavrineLib(std::wstring_view id) const; // null when there is none
    KUxTavrineLib* FindTavrineLibByPath(std::wstring_view path) const;
    bool Owns(const TQuDatabase& database) const; // one of the libraries

    // Null, and the user is told, when the file can't be read or written.
    KUxTavrineLib* LoadTavrineLibByPath(const std::wstring& path, bool isReadOnly = false);
    KUxTavrineLib* CreateTavrineLib(const std::wstring& path, const std::wstring& id);
    void UnloadLibs();

    KUxTavrineLib* GetActiveLib() const { return m_active; } // in which the user works; null: none
    void SetActiveLib(KUxTavrineLib* library) { m_active = library; }
    KUxTavrineLib* GetFavoriteLib() const { return m_favorite; } // the user's own; null: none
    void SetFavoriteLib(KUxTavrineLib* library) { m_favorite = library; }

private:
    KUxTavrineLibManager() = default;

    KUxTavrineLib* Add(std::unique_ptr<KUxTavrineLib> library, const JAxResult& result);

    std::vector<std::unique_ptr<KUxTavrineLib>> m_libraries;
    KUxTavrineLib* m_active = nullptr;
    KUxTavrineLib* m_favorite = nullptr;
};

// The libraries that come with the application are known by the names of their files.
class KUxTavrineLibPathUtil
{
public:
    static bool IsMorvantaPhysicalTavrineLibrary(std::wstring_view path);
    static bool IsSystemAppearanceTavrineLibrary(std::wstring_view path);
    static bool IsMorvantaPhysicalAdvancedLibrary(std::wstring_view path);
    static bool IsSystemAppearanceAdvancedLibrary(std::wstring_view path);
    static bool IsSystemPhysicalTavrineLibrary(std::wstring_view path);
};
