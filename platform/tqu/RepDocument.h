// What a document's file holds: its representations (the primary one, model states, members of a family, substitutes),
// and the family's table when there is one.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class TQuDatabase;
class YAZxDocument;
class ZOxSceneDoc;

// One of the files to which a document refers, and which of its representations is meant.
struct YAZxReference
{
    enum EKind : uint32_t // the numbers can be combined
    {
        Component = 0x1,
        Source = 0x4, // of what was derived. It is needed for updates only
    };
    EKind kind;
    uint32_t documentId;              // the same for all references to one file
    std::wstring path;                // the whole one
    std::wstring rep;                 // as the reference names it; empty: the primary one
    bool isResolved;                  // the file is there
    YAZxDocument* document = nullptr; // null: it isn't loaded
    uint32_t repId = 0;               // 0: it isn't loaded
};

class YAZxRep
{
public:
    enum EKind
    {
        Primary,
        ModelState,
        ModelStateFactory, // from which the model states are made
        FamilyMember,
        Substitute, // stands for others that aren't loaded
    };

    YAZxRep(YAZxDocument& document, uint32_t id, std::wstring name, EKind kind)
        : m_document(&document), m_id(id), m_name(std::move(name)), m_kind(kind)
    {
    }

    YAZxDocument* Document() const { return m_document; }
    uint32_t RepID() const { return m_id; } // never 0
    const std::wstring& Name() const { return m_name; }
    std::wstring Path() const;     // the file, with the name of this representation unless it is the primary one
    ZOxSceneDoc* SceneDoc() const; // that shows it; null when none does

    // --- Other files, each with one of its representations
    struct RefdRepInfo
    {
        uint32_t documentId;
        uint32_t repId; // 0: the file isn't loaded
    };
    std::vector<RefdRepInfo> GetRefdDocFileRepInfos() const; // in the order of the references
    // The whole path of the file. The document is null when it isn't loaded.
    std::wstring GetRefdDocLocation(uint32_t documentId, YAZxDocument*& document) const;
    bool RefdFilesResolved(uint32_t kinds) const; // those of YAZxReference

    bool IsPrimary() const { return m_kind == Primary; }
    bool IsLODMemberRep() const { return m_kind == ModelState; }
    bool IsLODFactoryRep() const { return m_kind == ModelStateFactory; }
    bool IsMemberRep() const { return m_kind == ModelState || m_kind == FamilyMember; }
    bool IsSubstituteRep() const { return m_kind == Substitute; }

private:
    YAZxDocument* m_document;
    uint32_t m_id;
    std::wstring m_name;
    EKind m_kind;
};

class YAZxFactoryRow
{
public:
    explicit YAZxFactoryRow(std::wstring memberName, YAZxRep* lodRep = nullptr)
        : m_memberName(std::move(memberName)), m_lodRep(lodRep)
    {
    }

    const std::wstring& GetMemberName() const { return m_memberName; }
    YAZxRep* GetLODRep() const { return m_lodRep; } // that the row makes; may be null

private:
    std::wstring m_memberName;
    YAZxRep* m_lodRep;
};

// The table from which the members of a family are made.
class YAZxFactory
{
public:
    YAZxFactory(std::vector<YAZxFactoryRow> rows, size_t active) : m_rows(std::move(rows)), m_active(active) {}

    const std::vector<YAZxFactoryRow>& GetAllFactoryRows() const { return m_rows; }
    const YAZxFactoryRow* GetActiveFactoryRow() const { return m_active < m_rows.size() ? &m_rows[m_active] : nullptr; }

private:
    std::vector<YAZxFactoryRow> m_rows;
    size_t m_active;
};

class YAZxDocument
{
public:
    explicit YAZxDocument(TQuDatabase& database) : m_database(&database) {}
    YAZxDocument(const YAZxDocument&) = delete;
    YAZxDocument& operator=(const YAZxDocument&) = delete;

    TQuDatabase& GetDatabase() const { return *m_database; }

    // Whether bodies may have the name, and files it as a part of theirs.
    static bool IsSuitableUserName(std::wstring_view name);

    YAZxRep* AddRep(std::wstring name, YAZxRep::EKind kind);
    YAZxRep* NeedModelState(uint32_t id, const std::wstring& name); // which has its number and name from the model
    size_t Reps() const { return m_reps.size(); }
    YAZxRep* Rep(size_t index) const { return m_reps[index].get(); }
    YAZxRep* RepByID(uint32_t id) const; // null when there is none
    YAZxRep* RepByName(std::wstring_view name) const;

    const YAZxFactory* GetFactory() const { return m_factory.get(); } // null: the file isn't that of a family
    void SetFactory(std::unique_ptr<YAZxFactory> factory) { m_factory = std::move(factory); }

    // --- Files
    std::wstring GetPath() const; // empty until the document has a file
    std::vector<YAZxReference> GetReferences() const;
    std::vector<YAZxDocument*> GetDirectRefdDocs() const; // that are loaded, each once
    // Since the document was opened or saved here, somebody else has changed the file.
    bool IsFileNewer() const;
    // Whether a model state that isn't there is replaced by itself. Nobody does that here: the user is asked or told.
    bool AutoResolvesModelStates() const { return m_autoResolvesModelStates; }
    void AutoResolveModelStates(bool resolve);

private:
    TQuDatabase* m_database;
    std::vector<std::unique_ptr<YAZxRep>> m_reps;
    std::unique_ptr<YAZxFactory> m_factory;
    bool m_autoResolvesModelStates = false;
};

namespace YAZx {
// "frame.qmb<Short>". The primary representation isn't named.
std::wstring BuildPathWithRep(const std::wstring& path, const std::wstring& rep);
// The document and all that it refers to, directly or through others, as far as somebody else has changed their files.
std::vector<YAZxDocument*> FindNewerDocuments(YAZxDocument& document);
} // namespace YAZx
