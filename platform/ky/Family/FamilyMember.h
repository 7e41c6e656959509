// What a member of a family knows of where it comes from.
#pragma once

#include "Windows/Guid.h"
#include "tqu/Database.h"
#include "tqu/FamilyTable.h"
#include "tqu/Value.h"

class KYxDeselTable;
class KYxScalar;

// Hangs on the component of the member's document.
class KYxFamilyMember : public TQuIDed
{
    TQU_META(KYxFamilyMember)

public:
    struct Origin
    {
        JAxGUID familyId{};
        std::wstring memberName{};
        std::vector<std::wstring> names{}; // the labels of the table's columns, and what the member got for each
        std::vector<std::wstring> values{};
        std::vector<uint32_t> nodes{};   // parameters may have got other names since; 0 for others
        std::vector<uint32_t> untyped{}; // the columns for which it got what the row had

        bool HasValueFor(const KYxScalar& parameter) const;
        size_t FindColumn(const KYxDeselTable& table, int column) const; // of its family; behind the last for none
        const std::wstring* FindTyped(const KYxDeselTable& table, int column) const; // null: it follows the row

        bool operator==(const Origin&) const = default;
        template <class Archive> friend void TQuFields(Archive& archive, Origin& origin)
        {
            archive(origin.familyId, origin.memberName, origin.names, origin.values, origin.nodes, origin.untyped);
        }
    };

    struct Source
    {
        std::wstring file{}; // the whole path
        JAxGUID revision{};

        bool operator==(const Source&) const = default;
        template <class Archive> friend void TQuFields(Archive& archive, Source& source)
        {
            archive(source.file, source.revision);
        }
    };
    using Sources = std::vector<Source>;

    KYxFamilyMember();
    static TQuRef<KYxFamilyMember> Of(const TQuDatabase& database); // empty when it is no member
    // The parameter is as the member's row says, whatever a workbook or another document has for it.
    static bool Sets(const KYxScalar& parameter);

    const Origin& GetOrigin() const { return m_origin; }
    void SetOrigin(const Origin& origin) { m_origin = origin; }
    const std::wstring& GetFamilyFile() const { return m_familyFile; } // the whole path
    void SetFamilyFile(const std::wstring& file) { m_familyFile = file; }

    // What the family was when the member was made of it, and what the member was then: see
    // ZOxDocumentChanges::GetRevision.
    const JAxGUID& GetFamilyRevision() const { return m_familyRevision; }
    const JAxGUID& GetOwnRevision() const { return m_ownRevision; }
    void SetRevisions(const JAxGUID& ofFamily, const JAxGUID& own)
    {
        m_familyRevision = ofFamily;
        m_ownRevision = own;
    }
    // That of the family's file then, if the family had changes that this may never have got. Otherwise null.
    const JAxGUID& GetUnsavedSince() const { return m_unsavedSince; }
    void SetUnsavedSince(const JAxGUID& revision) { m_unsavedSince = revision; }

    // What its components stood by when it was made, if the row leaves some of them out: what these held has its place
    // from then. Empty when all are there, which hold each other.
    const Sources& GetPlacedBy() const { return m_placedBy; }
    void SetPlacedBy(const Sources& sources) { m_placedBy = sources; }

private:
    TQuValue<Origin> m_origin{this, {}, "origin"};
    TQuValue<std::wstring> m_familyFile{this, {}, "familyFile"};
    TQuValue<JAxGUID> m_familyRevision{this, {}, "familyRevision"};
    TQuValue<JAxGUID> m_ownRevision{this, {}, "ownRevision"};
    TQuValue<JAxGUID> m_unsavedSince{this, {}, "unsavedSince"};
    TQuVector<Source> m_placedBy{this, "placedBy"};
};
