/*
 * Makes a member document by copying the family's file, applying one table row to the copy and
 * replacing its table by a record of where it came from. Make settles the file name, then Open
 * accepts a file that already holds this member, or Write creates it. Write collects the component
 * exchanges with FindChoices, lets Turn change the copy and saves it under its final name. An
 * exchange can need a member of another family, for which Find runs a second maker, so the making
 * goes down through assemblies. The constructor fixes table, row and fields for all steps; Check
 * has to pass before the others, as they use the table and its row without testing them.
 */
#include "QvSrv/Family/MemberMaker.h"

#include "JAx/String.h"
#include "JAxShared/TempFolder.h"
#include "JAxShared/Util.h"
#include "QvSrv/Family/MemberRenewal.h"
#include "QvSrv/Family/ModelStateTable.h"
#include "QvSrv/Family/Resources.h"
#include "Windows/System/Path.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "tqu/FileTypes.h"
#include "tqu/TxnMgr.h"
#include "tqu/Unrecorded.h"

#include <algorithm>
#include <filesystem>
#include <random>

namespace {
// A document that is open under the name counts too, even when no such file is on disk.
bool IsTaken(const std::wstring& file)
{
    return KAxUtil::GetDocManager()->FindDocument(file) || JAxSharedUtil::VerifyFileExists(file);
}
} // namespace

// A family without a table is accepted here and reported by Check. The keeper holds the family
// open, since m_family is a reference and the steps below close unreferenced documents.
QVxMemberMaker::QVxMemberMaker(ZOxSceneDoc& family, int row, YAZxTableFields fields, std::set<int> typed)
    : m_family(family), m_table(QVxPartDeselUtil::GetTableAndDefaultRow(&family)), m_row(row),
      m_fields(std::move(fields)), m_typed(std::move(typed)),
      m_familyStaysOpen(KAxUtil::GetDocManager()->KeepOpen(family))
{
    if (m_table && m_fields.empty())
        m_fields = m_table->GetFields(row);
    // Later code indexes the fields by any column of the table. With 5 columns and 3 given fields,
    // the last two become empty.
    if (m_table)
        m_fields.resize(size_t(m_table->NumCols()));
}

JAxResult QVxMemberMaker::Make(std::wstring& file, ZOxSceneDoc*& member, Keeper& keepsOpen) const
{
    if (const JAxResult error = Check(); error.IsError())
        return error;
    if (!file.empty()) {
        file = ZOxDocManager::GetWholePath(file);
        // A file that is there isn't overwritten: Open either recognises this member in it or
        // refuses.
        return IsTaken(file) ? Open(file, member, keepsOpen) : Write(file, member, keepsOpen);
    }
    // Only a file with other content leads to the next number; success and all other errors end
    // the search. Write can give that result too, when another file appears under the name in the
    // meantime.
    for (int number = 0;; ++number) {
        file = GetFile(number);
        const JAxResult result = IsTaken(file) ? Open(file, member, keepsOpen) : Write(file, member, keepsOpen);
        if (result.GetId() != MSG_QV_OTHER_FILE_THERE)
            return result;
    }
}

JAxResult QVxMemberMaker::Check() const
{
    if (!m_table)
        return JAxResult(MSG_QV_NO_FAMILY);
    // Row 0 is no member: a table with 5 rows has members 1 to 4.
    if (m_row < 1 || m_row >= m_table->NumRows())
        return JAxResult(MSG_QV_NO_TABLE_ROW, {std::to_wstring(m_row)});
    // A member follows the file of its family, so the table has to be there.
    const std::string file = JAx::MakeNarrowString(m_family.GetPathName());
    // The file is searched, not the open document, so a table that hasn't been saved yet is
    // refused.
    return TQu::FindTypeInFile(file, KYxDeselTable::_GetMeta()) ? JAxResult() : JAxResult(MSG_QV_FAMILY_WITHOUT_FILE);
}

std::wstring QVxMemberMaker::GetFile(int number) const
{
    const auto getCell = [&](int column) { return column < 0 ? std::wstring() : m_fields[size_t(column)].GetData(); };
    const std::filesystem::path family = ToPath(m_family.GetPathName());
    const std::wstring extension = FromPath(family.extension());
    // The name comes from the filename column, else from the member name column, else from the
    // family's name and the row. The extension is taken off here because it is added again at the
    // end.
    std::wstring name = QVxPartDeselUtil::StripExtension(getCell(QVxPartDeselUtil::GetFilenameCol(m_table)), extension);
    if (name.empty())
        name = getCell(QVxPartDeselUtil::GetMemberNameCol(m_table));
    if (name.empty())
        name = FromPath(family.stem()) + L"-" + std::to_wstring(m_row);
    // Each character is tried between two letters, so that it is judged by itself and not by its
    // place at the start or end. Names that become equal this way are kept apart by the number
    // from Make.
    for (wchar_t& character : name)
        if (!YAZxDocument::IsSuitableUserName(L"a" + std::wstring(1, character) + L"a"))
            character = L'_';
    if (number > 0)
        name += std::to_wstring(number);
    return FromPath(family.parent_path() / family.stem() / ToPath(name + extension));
}

KYxFamilyMember::Origin QVxMemberMaker::GetOrigin() const
{
    KYxFamilyMember::Origin origin{.familyId = m_table->GetFamilyId(),
                                   .memberName = QVxPartDeselUtil::GetRowName(m_table, m_row)};
    const KYxComponent& component = *KYxComponent::Of(m_family.GetTQuDb());
    for (int column = 0; column < m_table->NumCols(); ++column) {
        const KYxDeselColumn& head = m_table->GetColumn(column);
        // Node 0 stands for a column that isn't a parameter. Names, values and nodes get one entry
        // per column, so they share the column as index.
        const uint32_t node = head.content == KYxDeselColumn::Parameter ? head.nodeId : 0;
        const auto real = TQuRefCast<KYxReal>(component.GetFragment()->GetNode(node));
        const std::wstring& text = m_fields[size_t(column)].GetData();
        origin.names.push_back(m_table->GetColumnLabel(column));
        origin.values.push_back(real && !text.empty() ? real->NameUnits(text) : text); // the family may get others
        origin.nodes.push_back(node);
        // With 10 in the table, a field of 10 is untyped and a field of 12 is typed. If the column
        // is in m_typed, 10 counts as typed too, and so stays when the table changes.
        if (!m_typed.contains(column) &&
            QVxPartDeselUtil::IsSameText(component, *m_table, column, text, m_table->GetField(m_row, column).GetData()))
            origin.untyped.push_back(uint32_t(column));
    }
    return origin;
}

// Accepts a member with the same values in the same columns, or one that is behind its family but
// would get these values when renewed.
bool QVxMemberMaker::IsThisMember(const ZOxSceneDoc& document) const
{
    if (!QVxMemberRenewal::IsMemberOf(document, m_family))
        return false;
    const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document.GetTQuDb());
    const KYxFamilyMember::Origin sought = GetOrigin();
    const KYxFamilyMember::Origin& known = member->GetOrigin();
    const KYxComponent& component = *KYxComponent::Of(m_family.GetTQuDb());
    const auto isThere = [&](int column) { return known.FindColumn(*m_table, column) == size_t(column); };
    const auto isSame = [&](int column, const std::wstring& text) {
        return QVxPartDeselUtil::IsSameText(component, *m_table, column, text, sought.values[size_t(column)]);
    };
    int column = 0;
    // The sizes are compared before the values are indexed. The loop stops at the first
    // difference: if the third of 3 columns differs, column ends at 2 and the looser test below
    // decides.
    while (known.names.size() == sought.names.size() && column < m_table->NumCols() && isThere(column) &&
           isSame(column, known.values[size_t(column)]))
        ++column;
    if (column == m_table->NumCols())
        return true;

    // The table may have changed since. What is left is the name, and what the user has typed for the member.
    if (QVxPartDeselUtil::GetMemberNameCol(m_table) < 0 || known.memberName != sought.memberName ||
        !QVxMemberRenewal::IsBehind(*member, m_family))
        return false;
    // Untyped columns are compared by the table's present cell. If a cell went from 10 to 12, an
    // untyped member fits a request for 12, while one with a typed 10 doesn't.
    return std::ranges::all_of(QVxPartDeselUtil::GetFreeList(m_table, m_row), [&](int each) {
        const std::wstring* const typed = known.FindTyped(*m_table, each);
        return isSame(each, typed ? *typed : m_table->GetField(m_row, each).GetData());
    });
}

JAxResult QVxMemberMaker::Open(const std::wstring& file, ZOxSceneDoc*& member, Keeper& keepsOpen) const
{
    const JAxResult other(MSG_QV_OTHER_FILE_THERE, {FromPath(ToPath(file).filename())});
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    const bool isOpen = documents.FindDocument(file);
    // Looking for the type in the file spares loading documents that are no members.
    if (!isOpen && !TQu::FindTypeInFile(JAx::MakeNarrowString(file), KYxFamilyMember::_GetMeta()))
        return other;
    ZOxSceneDoc* found = nullptr;
    // A file that can't be loaded is reported like one with other content, so Make goes on to the
    // next number.
    if (documents.LoadDocument(file, found).IsError())
        return other;
    if (IsThisMember(*found)) {
        // Following may read the document anew, so the result has to be used from here on instead
        // of found.
        member = QVxMemberRenewal::Follow(*found, QVxMemberRenewal::AsItIsNow);
        if (!member) // somebody has just deleted it
            return other;
        keepsOpen = documents.KeepOpen(*member);
        return {};
    }
    // Closes just what was opened here; a document that was open before stays.
    if (!isOpen)
        KAxDocUtil::CloseUnreferencedDocuments(found);
    return other;
}

// On success the caller holds the new document through keepsOpen; on failure it is released and
// closed.
JAxResult QVxMemberMaker::Write(const std::wstring& file, ZOxSceneDoc*& member, Keeper& keepsOpen) const
{
    std::error_code error;
    std::filesystem::create_directories(ToPath(file).parent_path(), error);
    if (error)
        return JAxResult(MSG_QV_FOLDER_NOT_MADE, {FromPath(ToPath(file).filename())});
    TQuTxnMgr::TakeBackPreviews(); // a file holds only what was confirmed
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    // Until it is a member, nobody finds the family under the member's name: not even after a power failure.
    const JAxPassingFile passing(ToPath(file).filename());
    const std::wstring copy = FromPath(passing.GetPath());
    JAxResult result = ZOxDocManager::WriteFile(m_family, copy);
    ZOxSceneDoc* made = nullptr;
    if (result.IsOk())
        result = documents.LoadDocument(copy, made);
    std::vector<Choice> choices;
    if (result.IsOk()) {
        // Has to come before FindChoices, which may make other members and close unreferenced
        // documents on the way.
        keepsOpen = documents.KeepOpen(*made);
        result = FindChoices(*made, choices);
    }
    // Inside a running transaction the changes go in unrecorded; otherwise they get a transaction
    // of their own.
    if (result.IsOk() && TQuTxnMgr::GetCurrentTxn()) {
        const TQuUnrecorded making; // the file stays when that step is undone
        result = Turn(*made, choices);
    } else if (result.IsOk())
        result = TQuTxnMgr::WrapInUnidentifiedTxn([&] { return Turn(*made, choices); });
    if (result.IsOk())
        result = made->SaveAlone(file, std::filesystem::file_time_type::min());
    if (result.IsOk()) {
        member = made;
        return {};
    }
    // Released first, or the document would still be referenced and stay open. It is null when the
    // copy couldn't be written or loaded.
    keepsOpen.reset();
    if (made)
        KAxDocUtil::CloseUnreferencedDocuments(made);
    // The name was free when Make looked. Open now takes the file if it holds the same member,
    // else Make tries the next number.
    if (result.GetId() == MSG_ZO_FILE_JUST_WRITTEN) // somebody else was quicker
        return Open(file, member, keepsOpen);
    return result;
}

JAxResult QVxMemberMaker::Replace(const std::wstring& file) const
{
    if (const JAxResult error = Check(); error.IsError())
        return error;
    const std::filesystem::path path = ToPath(file);
    // Nobody else gives that name: a colleague may be making the same member anew.
    const std::wstring name = L"." + std::to_wstring(std::random_device()()) + FromPath(path.extension());
    // In the same folder, so that the final rename stays within one volume and needs no copying.
    const std::wstring beside = FromPath(path.parent_path() / ToPath(name));
    ZOxSceneDoc* made = nullptr;
    Keeper keepsOpen;
    if (const JAxResult error = Write(beside, made, keepsOpen); error.IsError())
        return error;
    // The family may have got a component that shows the member.
    const ZOxDocManager& documents = *KAxUtil::GetDocManager();
    const ZOxSceneDoc* const replaced = documents.FindDocument(file);
    // Has to be asked while the new document is still open, as its components are gone after
    // closing.
    const bool holdsItself = std::ranges::count(documents.GetComponents(*made), replaced) > 0;
    keepsOpen.reset();
    KAxDocUtil::CloseUnreferencedDocuments(made);
    std::error_code error;
    if (holdsItself) {
        std::filesystem::remove(ToPath(beside), error);
        return JAxResult(MSG_QV_MEMBER_IN_ITSELF, {FromPath(path.stem())});
    }
    // Up to here the old file is untouched. If the rename fails, just the new file beside it is
    // removed.
    std::filesystem::rename(ToPath(beside), path, error);
    if (!error)
        return {};
    std::filesystem::remove(ToPath(beside), error);
    return JAxResult(MSG_QV_FILE_NOT_REPLACED, {FromPath(path.filename())});
}

namespace {
// Design views that show the whole family show the whole member, from the same side and with as much around it.
void FitDesignViews(const ZOxSceneDoc& member, const BBox& familyBox, const BBox& box)
{
    if (box.IsEmpty() || familyBox.IsEmpty() || box == familyBox)
        return;
    for (const TQuRef<ZOxDesignView>& view : ZOxDesignView::GetAll(member)) {
        const JOxCameraRecord record = view->GetCamera();
        if (record.IsEmpty())
            continue;
        JOxWorldCamera camera;
        record.ApplyTo(camera);
        const BBox seen = camera.FromWorld(familyBox);
        // How many times the family fits into the view, measured from the centre to its farther
        // side. A field of 300 by 100 with x from -40 to 50 and y from -20 to 25 gives 300/100 = 3
        // and 100/50 = 2, so room is 2. Below 1 something is cut off.
        const double room = std::min(record.fieldWidth / (2 * std::max(-seen.Min().x, seen.Max().x)),
                                     record.fieldHeight / (2 * std::max(-seen.Min().y, seen.Max().y)));
        if (room < 1)
            continue; // a detail
        camera.FrameExtent(box, room);
        view->SetCamera(JOxCameraRecord::Of(camera));
    }
}
} // namespace

// Works on the copy in a fixed order: exchange components, go to the primary model state, apply
// the row, then drop the table and attach the member record.
JAxResult QVxMemberMaker::Turn(ZOxSceneDoc& copy, const std::vector<Choice>& choices) const
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(&copy);
    const TQuRef<KYxComponent> component = KYxComponent::Of(copy.GetTQuDb());
    // Measured before anything changes, as FitDesignViews compares it with the box of the finished
    // member.
    const BBox familyBox = component->GetBoundingBox();
    for (const Choice& choice : choices) {
        choice.instance->SetModelState(choice.modelState);
        if (choice.member)
            choice.instance->SetFile(choice.file);
        // For a mere change of model state the same original is shown again. If there is none, the
        // step is skipped.
        ZOxSceneDoc* shown = choice.member ? choice.member : KAxDocUtil::OriginalOf(choice.instance->GetComponent());
        if (const JAxResult error =
                shown ? KAxUtil::GetDocManager()->ShowComponent(*choice.instance, *shown) : JAxResult();
            error.IsError())
            return error;
    }
    // Whichever model state the family was saved in, its members are in the primary one.
    if (ZOxModelState::GetActiveName(copy) != ZOxModelState::GetPrimaryName(copy)) {
        ZOxModelState::Activate(copy, {});
        if (const JAxResult error = QVxModelStateTable::ApplyActive(copy); error.IsError())
            return error;
    }
    // Sources and count are taken before the row is applied, since that may remove components.
    const KYxFamilyMember::Sources sources = QVxMemberRenewal::FindSources(copy);
    const auto assembly = TQuRefCast<KYxAssembly>(component);
    const size_t count = assembly ? assembly->GetInstances().size() : 0;
    if (const JAxResult error = QVxPartDeselUtil::ApplyRow(*component, *table, m_fields, true); error.IsError())
        return error;
    FitDesignViews(copy, familyBox, component->GetBoundingBox());
    // ApplyRow needed the table until here. GetOrigin below reads the family's own table, not this
    // one.
    TQuRefDeleteTarget(table);
    const auto member = TQuNew<KYxFamilyMember>(copy.GetTQuDb().MainSegment());
    member->SetOrigin(GetOrigin());
    member->SetFamilyFile(ZOxDocManager::GetWholePath(m_family.GetPathName()));
    // IsBehind compares the first revision with the family's; the second one shows later whether
    // the member itself was changed.
    member->SetRevisions(ZOxDocumentChanges::Of(m_family.GetTQuDb())->GetRevision(),
                         ZOxDocumentChanges::Of(copy.GetTQuDb())->StartRevision());
    member->SetUnsavedSince(ZOxDocumentChanges::Of(m_family.GetTQuDb())->NoteUnsavedUse());
    // With 4 components before and 3 after, the member no longer refers to everything that stood
    // there, so the sources are kept to notice their changes. With 4 and 4 they aren't stored.
    if (assembly && assembly->GetInstances().size() < count)
        member->SetPlacedBy(sources);
    TQu::AddAttribute(*component, *member);
    QVxPartDeselUtil::MarkParameters(*component);
    return {};
}

// Looks in the copy, so that the instances Turn changes are those of the copy and not the
// family's. An empty cell leaves its component as it is.
JAxResult QVxMemberMaker::FindChoices(const ZOxSceneDoc& copy, std::vector<Choice>& choices) const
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

JAxResult QVxMemberMaker::Find(const std::wstring& text, Choice& choice)
{
    const JAxResult refused(MSG_QV_NO_SUCH_CHOICE, {choice.instance->GetName(), text});
    ZOxSceneDoc* shown = KAxDocUtil::OriginalOf(choice.instance->GetComponent());
    // A model state of the shown file wins over a table row of the same name.
    if (shown && ZOxModelState::Has(*shown, text)) {
        choice.modelState = text;
        return {};
    }
    const TQuRef<KYxFamilyMember> member = shown ? KYxFamilyMember::Of(shown->GetTQuDb()) : nullptr;
    // A component that isn't a member is taken as the family itself; for a member its family is
    // loaded.
    ZOxSceneDoc* family = shown;
    if (member && KAxUtil::GetDocManager()->LoadDocument(member->GetFamilyFile(), family).IsError())
        return refused;
    const int row = QVxPartDeselUtil::GetIndexFromRowName(QVxPartDeselUtil::GetTableAndDefaultRow(family), text);
    if (row < 1)
        return refused;
    // Without fields the maker takes the row's own, and without a file name it picks one. The
    // choice keeps the member open until Turn has placed it.
    const JAxResult result = QVxMemberMaker(*family, row, {}).Make(choice.file, choice.member, choice.keepsOpen);
    // If the new member lacks that model state, the name stays empty.
    if (result.IsOk() && ZOxModelState::Has(*choice.member, choice.instance->GetModelState()))
        choice.modelState = choice.instance->GetModelState(); // it is shown in the same one
    return result;
}
