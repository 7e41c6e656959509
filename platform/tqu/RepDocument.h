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

    // Whether bodies may have the name, and files it as a part of theirs.
    static bool IsSuitableUserName(std::wstring_view name);

    YAZxRep* AddRep(std::wstring name, YAZxRep::EKind kind);
    size_t Reps() const { return m_reps.size(); }
    YAZxRep* Rep(size_t index) const { return m_reps[index].get(); }
    YAZxRep* RepByID(uint32_t id) const; // null when there is none
    YAZxRep* RepByName(std::wstring_view name) const;

    const YAZxFactory* GetFactory() const { return m_factory.get(); } // null: the file isn't that of a family
    void SetFactory(std::unique_ptr<YAZxFactory> factory) { m_factory = std::move(factory); }

    // Whether a model state that isn't there is replaced by itself; otherwise the user is asked. Undo restores it.
    bool AutoResolvesModelStates() const { return m_autoResolvesModelStates; }
    void AutoResolveModelStates(bool resolve);

private:
    TQuDatabase* m_database;
    std::vector<std::unique_ptr<YAZxRep>> m_reps;
    std::unique_ptr<YAZxFactory> m_factory;
    bool m_autoResolvesModelStates = true;
};
