// What a document's file holds: its representations (the primary one, model states, members of a family, substitutes),
// and the family's table when there is one.
#pragma once

#include "tqu/Value.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class TQuDatabase;
class YAZxDocument;

// Model states are saved and take part in transactions. The others are made anew with the document.
class YAZxRep : public TQuIDed
{
    TQU_META(YAZxRep)

public:
    enum EKind
    {
        Primary,
        ModelState,
        ModelStateFactory, // from which the model states are made
        FamilyMember,
        Substitute, // stands for others that aren't loaded
    };

    YAZxRep();

    YAZxDocument* Document() const { return m_document; }
    uint32_t RepID() const { return m_id; } // never 0
    const std::wstring& Name() const { return m_name; }
    void SetName(const std::wstring& name) { m_name = name; }

    bool IsAbandonedRep() const { return !m_document; } // its document was closed
    bool IsPrimary() const { return m_kind == Primary; }
    bool IsFactoryRep() const { return m_kind == ModelStateFactory; }
    bool IsLODMemberRep() const { return m_kind == ModelState; }
    bool IsLODFactoryRep() const { return m_kind == ModelStateFactory; }
    bool IsMemberRep() const { return m_kind == ModelState || m_kind == FamilyMember; }
    bool IsSubstituteRep() const { return m_kind == Substitute; }

protected:
    void OnMemberChanged() override { Changed(); }
    void OnErased() override { Changed(); }
    void OnRestored() override { Changed(); }

private:
    friend class YAZxDocument;

    void Changed();

    YAZxDocument* m_document = nullptr;
    TQuValue<uint32_t> m_id{this, 0, "id"};
    TQuValue<std::wstring> m_name{this, {}, "name"};
    TQuValue<EKind> m_kind{this, ModelState, "kind"};
    TQuValue<bool> m_isActive{this, false, "isActive"};
};

// What lists show of a representation.
class YAZxRepInfo
{
public:
    explicit YAZxRepInfo(const YAZxRep& rep) : m_id(rep.RepID()), m_name(rep.Name()), m_isPrimary(rep.IsPrimary()) {}

    uint32_t RepID() const { return m_id; }
    const std::wstring& Name() const { return m_name; }
    bool IsPrimary() const { return m_isPrimary; }

private:
    uint32_t m_id;
    std::wstring m_name;
    bool m_isPrimary;
};

class YAZxFactoryRow
{
public:
    explicit YAZxFactoryRow(std::wstring memberName) : m_memberName(std::move(memberName)) {}

    const std::wstring& GetMemberName() const { return m_memberName; }

private:
    std::wstring m_memberName;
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
    ~YAZxDocument();

    TQuDatabase* Database() const { return m_database; }
    const std::wstring& FilePath() const { return m_filePath; } // empty until it has a file
    void SetFilePath(const std::wstring& path) { m_filePath = path; }

    // Whether bodies may have the name, and files it as a part of theirs.
    static bool IsSuitableUserName(std::wstring_view name);

    YAZxRep* AddRep(const std::wstring& name, YAZxRep::EKind kind);
    void AddLoadedRep(YAZxRep& rep);
    size_t Reps() const { return GetReps().size(); }
    YAZxRep* Rep(size_t index) const { return GetReps()[index]; }
    std::vector<YAZxRep*> GetReps() const; // that exist now, in the order in which they were made
    std::vector<YAZxRepInfo> RepInfos() const;
    YAZxRep* RepByID(uint32_t id) const; // null when there is none
    YAZxRep* RepByName(std::wstring_view name) const;

    // The model state that the document is in, or the primary representation.
    YAZxRep* GetActiveRep() const;
    void ActivateRep(const YAZxRep& rep);

    uint32_t GetChangeCount() const { return m_changeCount; } // grows with every change of its representations

    const YAZxFactory* GetFactory() const { return m_factory.get(); } // null: the file isn't that of a family
    void SetFactory(std::unique_ptr<YAZxFactory> factory) { m_factory = std::move(factory); }

    // Whether a model state that isn't there is replaced by itself; otherwise the user is asked. Undo restores it.
    bool AutoResolvesModelStates() const { return m_autoResolvesModelStates; }
    void AutoResolveModelStates(bool resolve);

private:
    friend class YAZxRep;

    TQuDatabase* m_database;
    std::wstring m_filePath;
    std::vector<TQuRef<YAZxRep>> m_reps; // with deleted ones, which may come back
    uint32_t m_lastId = 0;
    uint32_t m_changeCount = 0;
    std::unique_ptr<YAZxFactory> m_factory;
    bool m_autoResolvesModelStates = true;
};
