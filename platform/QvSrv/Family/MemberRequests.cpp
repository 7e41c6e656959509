#include "QvSrv/Family/MemberRequests.h"

#include "JAx/String.h"
#include "JAxShared/Util.h"
#include "QvSrv/Family/FamilyMember.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Family/Resources.h"
#include "QvSrv/Family/TableRequests.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "tqu/FileTypes.h"
#include "tqu/Unrecorded.h"

#include <filesystem>

IMPLEMENT_DYNAMIC(QVxMemberRequest, ZOxNoTxnRequest)
IMPLEMENT_CHANGE_REQUEST(QVxFamvarSaveMemberRequest, QVxMemberRequest, L"SavePartMember")
IMPLEMENT_CHANGE_REQUEST(QVxElaborateMemberRequest, QVxMemberRequest, L"SaveAssemblyMember")

namespace {
using Keeper = std::shared_ptr<const void>;

// A row of a family's table, with the values that the user has typed for it, as a file of its own.
class MemberMaker
{
public:
    MemberMaker(ZOxSceneDoc& family, int row, YAZxTableFields fields)
        : m_family(family), m_table(QVxPartDeselUtil::GetTableAndDefaultRow(&family)), m_row(row),
          m_fields(std::move(fields)), m_familyStaysOpen(KAxUtil::GetDocManager()->KeepOpen(family))
    {
        if (m_table && m_fields.empty())
            m_fields = m_table->GetFields(row);
        if (m_table)
            m_fields.resize(size_t(m_table->NumCols()));
    }

    // Finds the member, or makes it.
    JAxResult Make(std::wstring& file, ZOxSceneDoc*& member, Keeper& keepsOpen) const
    {
        if (const JAxResult error = Check(); error.IsError())
            return error;
        if (!file.empty()) {
            file = ZOxDocManager::GetWholePath(file);
            return IsTaken(file) ? Open(file, member, keepsOpen) : Write(file, member, keepsOpen);
        }
        for (int number = 0;; ++number) {
            file = GetFile(number);
            if (!IsTaken(file))
                return Write(file, member, keepsOpen);
            if (Open(file, member, keepsOpen).IsOk())
                return {};
        }
    }

    // Null when there is no such file yet.
    ZOxSceneDoc* Find() const
    {
        ZOxSceneDoc* member = nullptr;
        Keeper keepsOpen;
        if (Check().IsError())
            return nullptr;
        for (int number = 0; IsTaken(GetFile(number)); ++number)
            if (Open(GetFile(number), member, keepsOpen).IsOk())
                return member;
        return nullptr;
    }

private:
    // What components are exchanged for: another model state of the same file, or another member of its family.
    struct Choice
    {
        TQuRef<KYxComponentInstance> instance{};
        std::wstring modelState{};
        std::wstring file{};
        ZOxSceneDoc* member = nullptr;
        Keeper keepsOpen{};
    };

    JAxResult Check() const
    {
        if (!m_table)
            return JAxResult(MSG_QV_NO_FAMILY);
        if (m_row < 1 || m_row >= m_table->NumRows())
            return JAxResult(MSG_QV_NO_TABLE_ROW, {std::to_wstring(m_row)});
        return m_family.GetPathName().empty() ? JAxResult(MSG_QV_FAMILY_WITHOUT_FILE) : JAxResult();
    }

    // plate/plate-04.qpk, and with a number plate/plate-041.qpk.
    std::wstring GetFile(int number) const
    {
        const auto getCell = [&](int column) {
            return column < 0 ? std::wstring() : m_fields[size_t(column)].GetData();
        };
        const std::filesystem::path family = ToPath(m_family.GetPathName());
        std::wstring name = getCell(QVxPartDeselUtil::GetFilenameCol(m_table));
        const std::wstring extension = FromPath(family.extension());
        if (name.ends_with(extension))
            name.resize(name.size() - extension.size());
        if (name.empty())
            name = getCell(QVxPartDeselUtil::GetMemberNameCol(m_table));
        if (name.empty())
            name = FromPath(family.stem()) + L"-" + std::to_wstring(m_row);
        for (wchar_t& character : name)
            if (!YAZxDocument::IsSuitableUserName(L"a" + std::wstring(1, character) + L"a"))
                character = L'_';
        if (number > 0)
            name += std::to_wstring(number);
        return FromPath(family.parent_path() / family.stem() / ToPath(name + extension));
    }

    static bool IsTaken(const std::wstring& file)
    {
        return KAxUtil::GetDocManager()->FindDocument(file) || JAxSharedUtil::VerifyFileExists(file);
    }

    KYxFamilyMember::Origin GetOrigin() const
    {
        KYxFamilyMember::Origin origin{.familyId = m_table->GetFamilyId(),
                                       .memberName = QVxPartDeselUtil::GetRowName(m_table, m_row)};
        for (int column = 0; column < m_table->NumCols(); ++column) {
            origin.names.push_back(m_table->GetColumnLabel(column));
            origin.values.push_back(m_fields[size_t(column)].GetData());
        }
        return origin;
    }

    bool IsThisMember(const ZOxSceneDoc& document) const
    {
        const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document);
        const KYxFamilyMember::Origin sought = GetOrigin();
        if (!member || member->GetOrigin().familyId != sought.familyId || member->GetOrigin().names != sought.names)
            return false;
        const KYxComponent& component = *KYxComponent::Of(m_family.GetTQuDb());
        for (int column = 0; column < m_table->NumCols(); ++column)
            if (!QVxPartDeselUtil::IsSameText(component, *m_table, column, member->GetOrigin().values[size_t(column)],
                                              sought.values[size_t(column)]))
                return false;
        return true;
    }

    // Only this member.
    JAxResult Open(const std::wstring& file, ZOxSceneDoc*& member, Keeper& keepsOpen) const
    {
        const JAxResult other(MSG_QV_OTHER_FILE_THERE, {FromPath(ToPath(file).filename())});
        ZOxDocManager& documents = *KAxUtil::GetDocManager();
        const bool isOpen = documents.FindDocument(file);
        if (!isOpen && !TQu::FindTypeInFile(JAx::MakeNarrowString(file), KYxFamilyMember::_GetMeta()))
            return other;
        ZOxSceneDoc* found = nullptr;
        if (documents.LoadDocument(file, found).IsError())
            return other;
        if (IsThisMember(*found)) {
            member = found;
            keepsOpen = documents.KeepOpen(*found);
            return {};
        }
        if (!isOpen)
            KAxDocUtil::CloseUnreferencedDocuments(found);
        return other;
    }

    JAxResult Write(const std::wstring& file, ZOxSceneDoc*& member, Keeper& keepsOpen) const
    {
        std::error_code error;
        std::filesystem::create_directories(ToPath(file).parent_path(), error);
        if (error)
            return JAxResult(MSG_QV_FOLDER_NOT_MADE, {FromPath(ToPath(file).filename())});
        TQuTxnMgr::TakeBackPreviews(); // a file holds only what was confirmed
        ZOxDocManager& documents = *KAxUtil::GetDocManager();
        JAxResult result = ZOxDocManager::WriteFile(m_family, file);
        ZOxSceneDoc* made = nullptr;
        if (result.IsOk())
            result = documents.LoadDocument(file, made);
        std::vector<Choice> choices;
        if (result.IsOk()) {
            keepsOpen = documents.KeepOpen(*made);
            result = FindChoices(*made, choices);
        }
        if (result.IsOk() && TQuTxnMgr::GetCurrentTxn()) {
            const TQuUnrecorded making; // the file stays when that step is undone
            result = Turn(*made, choices);
        } else if (result.IsOk())
            result = TQuTxnMgr::WrapInUnidentifiedTxn([&] { return Turn(*made, choices); });
        if (result.IsOk())
            result = made->Save(file);
        if (result.IsOk()) {
            member = made;
            return {};
        }
        keepsOpen.reset();
        if (made)
            KAxDocUtil::CloseUnreferencedDocuments(made);
        std::filesystem::remove(ToPath(file), error);
        return result;
    }

    // The copy of the family into the member.
    JAxResult Turn(ZOxSceneDoc& copy, const std::vector<Choice>& choices) const
    {
        const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(&copy);
        const TQuRef<KYxComponent> component = KYxComponent::Of(copy.GetTQuDb());
        for (const Choice& choice : choices) {
            choice.instance->SetModelState(choice.modelState);
            if (!choice.member)
                continue;
            choice.instance->SetFile(choice.file);
            choice.instance->Resolve(KYxComponent::Of(choice.member->GetTQuDb()), choice.keepsOpen);
        }
        if (const JAxResult error = QVxPartDeselUtil::ApplyRow(*component, *table, m_fields); error.IsError())
            return error;
        TQuRefDeleteTarget(table);
        const auto member = TQuNew<KYxFamilyMember>(copy.GetTQuDb().MainSegment());
        member->SetOrigin(GetOrigin());
        member->SetFamilyFile(ZOxDocManager::GetWholePath(m_family.GetPathName()));
        TQu::AddAttribute(*component, *member);
        QVxPartDeselUtil::MarkParameters(*component);
        return {};
    }

    JAxResult FindChoices(const ZOxSceneDoc& copy, std::vector<Choice>& choices) const
    {
        const TQuRef<KYxComponent> component = KYxComponent::Of(copy.GetTQuDb());
        for (int column = 0; column < m_table->NumCols(); ++column) {
            const std::wstring& text = m_fields[size_t(column)].GetData();
            QVxPartDeselUtil::EComponentAction action = QVxPartDeselUtil::NoAction;
            Choice choice;
            if (text.empty() ||
                !QVxPartDeselUtil::DeselUIIsComponent(component, m_table->GetColumnLabel(column), action,
                                                      &choice.instance) ||
                action != QVxPartDeselUtil::ChooseMember)
                continue;
            if (const JAxResult error = Find(text, choice); error.IsError())
                return error;
            choices.push_back(std::move(choice));
        }
        return {};
    }

    static JAxResult Find(const std::wstring& text, Choice& choice)
    {
        const JAxResult refused(MSG_QV_NO_SUCH_CHOICE, {choice.instance->GetName(), text});
        ZOxSceneDoc* shown = KAxDocUtil::DocumentOf(choice.instance->GetComponent());
        if (shown && ZOxModelState::Find(*shown, text)) {
            choice.modelState = text;
            return {};
        }
        const TQuRef<KYxFamilyMember> member = shown ? KYxFamilyMember::Of(*shown) : nullptr;
        ZOxSceneDoc* family = shown;
        if (member && KAxUtil::GetDocManager()->LoadDocument(member->GetFamilyFile(), family).IsError())
            return refused;
        const int row = QVxPartDeselUtil::GetIndexFromRowName(QVxPartDeselUtil::GetTableAndDefaultRow(family), text);
        return row < 1 ? refused : MemberMaker(*family, row, {}).Make(choice.file, choice.member, choice.keepsOpen);
    }

    ZOxSceneDoc& m_family;
    TQuRef<KYxDeselTable> m_table;
    int m_row;
    YAZxTableFields m_fields;
    Keeper m_familyStaysOpen;
};
} // namespace

// --- Finding members -------------------------------------------------------------------------------------------------

ZOxSceneDoc* QVxPartDeselUtil::FindMember(const ZOxSceneDoc& family, int row)
{
    return MemberMaker(const_cast<ZOxSceneDoc&>(family), row, {}).Find();
}

bool QVxPartDeselUtil::MatchingCustomMemberFile(const ZOxSceneDoc* family, const std::wstring& path)
{
    const TQuRef<KYxDeselTable> table = GetTableAndDefaultRow(family);
    if (!table || path.empty())
        return false;
    if (const ZOxSceneDoc* open = KAxUtil::GetDocManager()->FindDocument(path)) {
        const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(*open);
        return member && member->GetOrigin().familyId == table->GetFamilyId();
    }
    const auto origin = JAxSharedUtil::VerifyFileExists(path)
                            ? TQu::ReadMemberInFile<KYxFamilyMember::Origin>(JAx::MakeNarrowString(path),
                                                                             KYxFamilyMember::_GetMeta(), "origin")
                            : std::nullopt;
    return origin && origin->familyId == table->GetFamilyId();
}

// --- Requests --------------------------------------------------------------------------------------------------------

QVxMemberRequest::QVxMemberRequest(const TQuRef<KYxComponent>& component, const YAZxTableFields& fields, int row,
                                   const std::wstring& file)
    : ZOxNoTxnRequest(MSG_QV_SAVE_MEMBER, TQU_CHANGES_FILES), m_component(component), m_fields(fields), m_row(row),
      m_file(file)
{
}

JAxResult QVxMemberRequest::ValidateInputs(ZOxSceneDoc* document)
{
    ZOxSceneDoc* family = m_component ? KAxDocUtil::DocumentOf(m_component) : document;
    if (!m_family.empty() && !m_component)
        if (const JAxResult error = KAxUtil::GetDocManager()->LoadDocument(m_family, family); error.IsError())
            return error;
    m_family = family == document ? std::wstring() : family->GetPathName();
    return MemberMaker(*family, m_row, m_fields).Make(m_file, m_member, m_keepsOpen);
}

JAxResult QVxMemberRequest::_Execute(ZOxSceneDoc*)
{
    return m_member ? JAxResult() : JAxResult(MSG_QV_NO_FAMILY);
}

void QVxMemberRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    bool isOfOther = !m_family.empty();
    arguments.Optional(L"OfOther", isOfOther);
    if (isOfOther)
        arguments.File(L"Family", m_family);
    arguments(L"Row", m_row);
    QVxExchangeFields(arguments, m_fields);
    arguments.File(L"File", m_file);
}

QVxFamvarSaveMemberRequest::QVxFamvarSaveMemberRequest(const TQuRef<KYxComponent>& component,
                                                       const YAZxTableFields& fields, int row, const std::wstring& file)
    : QVxMemberRequest(component, fields, row, file)
{
}

QVxElaborateMemberRequest::QVxElaborateMemberRequest(const TQuRef<KYxComponent>& component,
                                                     const YAZxTableFields& fields, int row, const std::wstring& file)
    : QVxMemberRequest(component, fields, row, file)
{
}
