// What a document tells of its family.
#include "QvSrv/Family/PartDeselUtil.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Family/ExtractedFeature.h"
#include "ky/Family/FamilyMember.h"
#include "ky/Template/TemplateFeature.h"
#include "tqu/Desel.h"
#include "tqu/RepDocument.h"
#include "tqu/TxnMgr.h"
#include "tqu/ValueImpl.h"

namespace {
// Tells whether a template feature of the document still waits for its picks. DocumentDesel holds
// one and reads a found instance as a tooform.
class DocumentExtractedFeature : public QOxExtractedFeature, public TQuInterface
{
public:
    explicit DocumentExtractedFeature(TQuDatabase& database)
        : TQuInterface(database, JAxGuidForQOxExtractedFeature), m_database(&database)
    {
    }

    TQuRef<KYxInstance> GetInstance() const override
    {
        // The features are tried in their order, and the first one that isn't placed is the
        // answer. Without a component, or when none is left to place, the result is null.
        if (const TQuRef<KYxComponent> component = KYxComponent::Of(*m_database))
            for (const TQuRef<KYxFeature>& each : component->GetAllFeatures())
                if (const auto feature = TQuRefCast<KYxTemplateFeature>(each); feature && !IsPlaced(*feature))
                    return feature;
        return {};
    }

private:
    static bool IsPlaced(const KYxTemplateFeature& feature) // in a template nothing is picked
    {
        const std::vector<TQuRef<KYxTemplateArg>>& args = feature.GetArgs();
        // The test for empty is needed because any_of gives false for an empty list: a feature
        // without arguments would then count as still to be placed. A pick in one argument is
        // enough.
        return args.empty() || std::ranges::any_of(args, [](const auto& arg) { return !arg->GetPicks().empty(); });
    }

    TQuDatabase* m_database;
};

class DocumentDesel : public QOxDesel, public TQuInterface, private TQuTxnObserver
{
public:
    explicit DocumentDesel(ZOxSceneDoc& document)
        : TQuInterface(document.GetTQuDb(), JAxGuidForQOxDesel), m_document(&document),
          m_extractedFeature(document.GetTQuDb())
    {
    }

    // Gives the document's representation a factory with the names of the rows, or takes it away.
    // A tooform gets none, even with a table, since IsFamily is false for it.
    void FollowTable()
    {
        const TQuRef<KYxDeselTable> table = IsFamily() ? GetTable() : nullptr;
        YAZxDocument& file = *m_document->GetYAZxRep()->Document();
        // The exchange runs first, so the new state is noted either way. The factory is cleared
        // just when a family stops being one; a document that wasn't one before keeps what it has.
        if (std::exchange(m_wasFamily, bool(table)) && !table)
            file.SetFactory(nullptr);
        if (!table)
            return;
        std::vector<YAZxFactoryRow> rows;
        for (int row = 1; row < table->NumRows(); ++row)
            rows.emplace_back(QVxPartDeselUtil::GetRowName(table, row));
        // Row 0 of the table was left out above, so the index shifts by one: default row 2 becomes
        // index 1.
        file.SetFactory(std::make_unique<YAZxFactory>(std::move(rows), size_t(table->GetDefaultRow()) - 1));
    }

    bool IsFamily() const override { return GetTable() && !IsTooform(); }
    bool IsTooform() const override { return bool(m_extractedFeature.GetInstance()); }
    bool HasFullLayout() const override
    {
        const TQuRef<KYxDeselTable> table = GetTable();
        // One row with a free column is enough. Without a table the loop doesn't start.
        for (int row = 1; table && row < table->NumRows(); ++row)
            if (!QVxPartDeselUtil::GetFreeList(table, row).empty())
                return true;
        return false;
    }
    bool SkipsVerification() const override { return IsTooform(); }
    std::wstring GetHelpItem() const override
    {
        const TQuRef<KYxDeselTable> table = GetTable();
        return table ? table->GetHelpItem() : std::wstring();
    }

    bool IsMember() const override { return bool(GetMember()); }
    std::wstring GetMemberName() const override { return GetOrigin().memberName; }
    std::wstring GetFamilyFile() const override
    {
        const TQuRef<KYxFamilyMember> member = GetMember();
        return member ? member->GetFamilyFile() : std::wstring();
    }
    std::vector<std::wstring> GetMemberNames() const override { return GetOrigin().names; }
    std::vector<std::wstring> GetMemberValues() const override { return GetOrigin().values; }
    JAxGUID GetFamilyId() const override
    {
        const TQuRef<KYxDeselTable> table = GetTable();
        // Turning a copy into a member deletes its table, so the id of a member comes from its
        // origin.
        return table ? table->GetFamilyId() : GetOrigin().familyId;
    }

private:
    TQuRef<KYxDeselTable> GetTable() const { return QVxPartDeselUtil::GetTableAndDefaultRow(m_document); }
    TQuRef<KYxFamilyMember> GetMember() const { return KYxFamilyMember::Of(m_document->GetTQuDb()); }
    KYxFamilyMember::Origin GetOrigin() const
    {
        const TQuRef<KYxFamilyMember> member = GetMember();
        return member ? member->GetOrigin() : KYxFamilyMember::Origin();
    }

    // The count isn't tied to one document, so a table changed elsewhere also leads here to
    // FollowTable, which then builds the same rows again.
    void OnStep()
    {
        if (std::exchange(m_seenChanges, KYxDeselTable::GetChangeCount()) != KYxDeselTable::GetChangeCount())
            FollowTable();
    }
    void OnPostCommit(const TQuTxn&) override { OnStep(); }
    // Aborting, undoing and redoing can remove a table or bring it back, so they are handled like
    // a commit.
    void OnPostAbort(uint32_t) override { OnStep(); }
    void OnPostUndo(const TQuTxn&) override { OnStep(); }
    void OnPostRedo(const TQuTxn&) override { OnStep(); }

    ZOxSceneDoc* m_document;
    DocumentExtractedFeature m_extractedFeature;
    bool m_wasFamily = false;
    // Changes before construction don't count: a table that is already there is taken up through
    // FollowFamilyTable, not by the first step.
    uint64_t m_seenChanges = KYxDeselTable::GetChangeCount();
};

void FollowFamilyTable(const ZOxSceneDoc& document)
{
    if (auto* desel = TQu::InterfaceSet(document.GetTQuDb()).Find<DocumentDesel>(JAxGuidForQOxDesel))
        desel->FollowTable();
}

const ZOxDocumentPart s_deselPart([](ZOxSceneDoc& document) { return std::make_unique<DocumentDesel>(document); },
                                  &FollowFamilyTable);
} // namespace
