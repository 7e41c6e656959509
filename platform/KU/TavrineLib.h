// The material libraries: files with materials and appearances that all documents can use. To them a style of a library
// is what one of the style library is to the others, and goes by its name too.
#pragma once

#include "JAx/Result.h"
#include "KU/Asset.h"
#include "KU/StyleRecords.h"
#include "KU/StylesManager.h"

#include <filesystem>
#include <functional>
#include <map>
#include <memory>

class KUxTavrineLib
{
public:
    KUxTavrineLib(std::wstring path, std::wstring id, bool isReadOnly);

    const std::wstring& GetLibPath() const { return m_path; }
    const std::wstring& GetLibraryId() const { return m_head.id; } // stays when the file gets another name
    std::wstring GetLibName() const;                               // the file's, with its extension
    bool IsReadOnly() const { return m_isReadOnly; }
    void SetReadOnly() { m_isReadOnly = true; } // it is complete

    TQuRef<ZOxStylesCollection> GetStylesCollection(std::string_view name); // empty: it holds no such styles
    bool Owns(const TQuDatabase& database) const { return &m_database == &database; }

    // --- Its assets, by the collection in which their styles are
    std::vector<KUxTavrineDefinitionPtr> GetDefinitions(std::string_view collection);
    KUxTavrineAssetPtr InstantiateAsset(std::string_view collection, std::wstring_view name); // null: it has none such

    // --- Categories, in which the user sorts them. An asset is in one of them, or in none (empty). Each change is
    // written at once, or the library stays as it was.
    const std::vector<std::wstring>& GetCategories() const { return m_head.categories; }
    std::wstring GetCategoryOf(std::string_view collection, std::wstring_view name) const;
    JAxResult CreateCategory(const std::wstring& name);
    JAxResult RenameCategory(const std::wstring& name, const std::wstring& newName);
    JAxResult DeleteCategory(const std::wstring& name); // what is in it stays
    JAxResult PutInto(const std::wstring& category, std::string_view collection, const std::wstring& name);

    // Takes a style over, with what it uses, or an asset with what is connected to it. The library has them once
    // CommitLibrary has replaced the file. A style gets the place of the one that has its name; what it uses takes a
    // free name beside another one.
    void AddAssetToLibrary(const ZOxStyle& style);
    void AddAssetToLibrary(const KUxTavrineAssetPtr& asset);

private:
    friend class KUxTavrineLibManager;

    JAxResult Load();
    JAxResult Commit();
    std::vector<KUxStyleRecord> WithAdded() const; // what the file holds once all is written

    using Categories = std::map<std::pair<std::string, std::wstring>, std::wstring>; // by collection and name
    JAxResult Change(const std::function<JAxResult(KUxLibraryHead&, Categories&)>& change);
    JAxResult Write(const KUxLibraryHead& head, const Categories& categories);

    const std::wstring m_path;
    std::filesystem::file_time_type m_time{}; // of the file as it was read or written
    KUxLibraryHead m_head;
    Categories m_categories;
    bool m_isReadOnly;
    TQuDatabase m_database;
    struct Added
    {
        KUxStyleRecord style;
        std::vector<KUxStyleRecord> used;
    };
    std::vector<Added> m_added; // since the last commit
};

// Hears what the user does with libraries. Whoever keeps his settings remembers it.
class KUxTavrineLibObserver
{
public:
    virtual ~KUxTavrineLibObserver() = default;
    virtual void OnOpened(const KUxTavrineLib& library) = 0;
    virtual void OnRemoved(const KUxTavrineLib& library) = 0;
    virtual void OnActivated(std::string_view collection, const KUxTavrineLib* library) = 0;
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

    // Null when the file can't be read or written. The user is told, unless the caller takes the result.
    KUxTavrineLib* LoadTavrineLibByPath(const std::wstring& path, bool isReadOnly = false, JAxResult* result = nullptr);
    KUxTavrineLib* CreateTavrineLib(const std::wstring& path, const std::wstring& id, JAxResult* result = nullptr);
    // Writes all that was added, or nothing of it: then the library stays as it was.
    JAxResult CommitLibrary(KUxTavrineLib& library) { return library.Commit(); }
    // The file stays. Who has chosen from it chooses from that of the application again.
    void RemoveTavrineLib(KUxTavrineLib& library);
    void UnloadLibs();
    // Reads those again whose files somebody else has changed. False: there was none.
    bool Synchronize();

    // From which the user chooses; null: none. There is one for materials, and one for appearances.
    KUxTavrineLib* GetActiveLib(std::string_view collection = KUxStylesManager::c_MaterialCollection) const;
    void SetActiveLib(std::string_view collection, KUxTavrineLib* library);
    void SetActiveLib(KUxTavrineLib* library);                   // for both
    KUxTavrineLib* GetFavoriteLib() const { return m_favorite; } // the user's own; null: none
    void SetFavoriteLib(KUxTavrineLib* library) { m_favorite = library; }

    void SetObserver(std::unique_ptr<KUxTavrineLibObserver> observer) { m_observer = std::move(observer); }

private:
    KUxTavrineLibManager() = default;

    KUxTavrineLib* Add(std::unique_ptr<KUxTavrineLib> library, const JAxResult& result, JAxResult* taken);

    std::vector<std::unique_ptr<KUxTavrineLib>> m_libraries;
    KUxTavrineLib* m_activeMaterials = nullptr;
    KUxTavrineLib* m_activeAppearances = nullptr;
    KUxTavrineLib* m_favorite = nullptr;
    std::unique_ptr<KUxTavrineLibObserver> m_observer; // may be null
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
