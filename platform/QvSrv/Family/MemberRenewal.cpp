#include "QvSrv/Family/MemberRenewal.h"

#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "JAx/String.h"
#include "JAxShared/Util.h"
#include "QvSrv/Document/LODUtil.h"
#include "QvSrv/Family/MemberMaker.h"
#include "QvSrv/Family/Resources.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/ChangingTogether.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Diagnosis/Examination.h"
#include "tqu/FileTypes.h"
#include "tqu/TxnMgr.h"

namespace {
int FindRow(const TQuRef<KYxDeselTable>& table, const std::wstring& memberName)
{
    for (int row = 1; table && row < table->NumRows(); ++row)
        if (QVxPartDeselUtil::GetRowName(table, row) == memberName)
            return row;
    return -1;
}

// The row as it is now, with what the user had typed for the member.
QVxMemberMaker MakeAsNow(ZOxSceneDoc& family, const TQuRef<KYxDeselTable>& table, int row, const ZOxSceneDoc& member)
{
    const KYxFamilyMember::Origin& origin = KYxFamilyMember::Of(member.GetTQuDb())->GetOrigin();
    const KYxFragment& fragment = *KYxComponent::Of(member.GetTQuDb())->GetFragment();
    YAZxTableFields fields = table->GetFields(row);
    std::set<int> filled;
    for (const int column : QVxPartDeselUtil::GetFreeList(table, row))
        if (const std::wstring* typed = origin.FindTyped(*table, column)) {
            const auto real = TQuRefCast<KYxReal>(fragment.GetNode(table->GetColumn(column).nodeId));
            fields[size_t(column)].SetData(real && !typed->empty() ? real->NameUnits(*typed) : *typed);
            filled.insert(column);
        }
    return QVxMemberMaker(family, row, std::move(fields), std::move(filled));
}

// What was taken back since it was saved is still in its file.
bool IsAsItWasMade(const ZOxSceneDoc& document, const KYxFamilyMember& member)
{
    const JAxGUID inFile = ZOxDocumentChanges::GetRevisionOfFile(document.GetPathName());
    return !document.HasFileOfOthers() && (inFile == member.GetOwnRevision() || inFile == JAxGUID()) &&
           member.GetOwnRevision() == ZOxDocumentChanges::Of(document.GetTQuDb())->GetRevision();
}

// Somebody else has written its file, and nothing was changed here. One that can't be read any more stays as it is.
bool IsToBeReadAgain(const ZOxSceneDoc& document)
{
    return !document.HasUnsavedSteps() && document.HasFileOfOthers() &&
           TQuDatabase().Load(JAx::MakeNarrowString(document.GetPathName())).IsOk();
}

// As it is open, saved or not. None when there is no such file.
JAxGUID GetRevision(const std::wstring& file)
{
    const ZOxSceneDoc* const open = KAxUtil::GetDocManager()->FindDocument(file);
    return open ? ZOxDocumentChanges::Of(open->GetTQuDb())->GetRevision() : ZOxDocumentChanges::GetRevisionOfFile(file);
}

// Those that are gone stay as they were: it needs them no more.
KYxFamilyMember::Sources GetSourcesNow(const KYxFamilyMember& member)
{
    KYxFamilyMember::Sources sources = member.GetPlacedBy();
    for (KYxFamilyMember::Source& each : sources)
        if (const JAxGUID revision = GetRevision(each.file); revision != JAxGUID())
            each.revision = revision;
    return sources;
}

// What is told and asked while members follow their families: once what several have in common.
struct Talk
{
    std::set<std::wstring> told;    // texts
    std::set<std::wstring> granted; // the files of members that may lose what only they have
};

// Of a member that isn't as its family is now.
struct Renewal
{
    enum ELoss
    {
        Nothing,
        Unknown, // until its file is read again
        OwnChanges,
        ChangesOfFamily, // which it had when the member was made; then they went into another file, or into none
        ShownState,      // a model state in which an open assembly shows it
    };

    ZOxSceneDoc* family = nullptr; // null: there is nothing to do
    QVxMemberMaker::Keeper keepsOpen{};
    TQuRef<KYxDeselTable> table{};
    int row = 0;
    ELoss loss = Nothing;
};

// At that revision: the one that is open, or what its file holds.
JAxResult LoadFamily(const std::wstring& file, const JAxGUID& revision, ZOxSceneDoc*& family)
{
    const ZOxDocManager& documents = *KAxUtil::GetDocManager();
    const ZOxSceneDoc* const open = documents.FindDocument(file);
    if (!open)
        return documents.LoadDocument(file, family);
    family = ZOxUtil::GetApp()->FindDocument([&](const ZOxSceneDoc& each) {
        return each.GetPathName() == open->GetPathName() &&
               ZOxDocumentChanges::Of(each.GetTQuDb())->GetRevision() == revision;
    });
    return family ? JAxResult() : ZOxUtil::GetApp()->LoadCopy(open->GetPathName(), family);
}

JAxResult Prepare(const ZOxSceneDoc& document, const KYxFamilyMember& member, QVxMemberRenewal::EFamily state,
                  Renewal& renewal)
{
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    const std::wstring& file = member.GetFamilyFile();
    const ZOxSceneDoc* const open = documents.FindDocument(file);
    const bool hasChanges = open && open->HasUnsavedSteps();
    const bool isWorkedOn = hasChanges && state == QVxMemberRenewal::Saved; // so its file counts, as if it were closed
    const JAxGUID revision =
        hasChanges && !isWorkedOn ? GetRevision(file) : ZOxDocumentChanges::GetRevisionOfFile(file);
    const bool standsAsBefore = GetSourcesNow(member) == member.GetPlacedBy();
    if (standsAsBefore &&
        (member.GetFamilyRevision() == revision || (isWorkedOn && !QVxMemberRenewal::IsBehind(member, *open))))
        return {};
    ZOxSceneDoc* family = nullptr;
    if (LoadFamily(file, revision, family).IsError())
        return JAxResult(MSG_QV_MEMBERS_WITHOUT_FAMILY, {FromPath(ToPath(file).filename())});
    renewal.keepsOpen = documents.KeepOpen(*family);
    // It has changes of the family that the file of that never got. Nobody is asked about them while the family is
    // worked on, nor, as long as its file stays the same, who has changed the member himself.
    const bool isAhead = member.GetUnsavedSince() != JAxGUID() &&
                         !ZOxDocumentChanges::Of(family->GetTQuDb())->WasUsedAt(member.GetFamilyRevision());
    if (standsAsBefore && isAhead &&
        (isWorkedOn || (member.GetUnsavedSince() == revision && !IsAsItWasMade(document, member))))
        return {};
    renewal.table = QVxPartDeselUtil::GetTableAndDefaultRow(family);
    const KYxFamilyMember::Origin& origin = member.GetOrigin();
    if (!renewal.table)
        return JAxResult(MSG_QV_MEMBERS_WITHOUT_TABLE, {family->GetTitle()});
    if (renewal.table->GetFamilyId() != origin.familyId)
        return JAxResult(MSG_QV_MEMBER_OF_OTHER_FAMILY, {document.GetTitle(), family->GetTitle()});
    renewal.row = FindRow(renewal.table, origin.memberName);
    if (renewal.row < 1)
        return JAxResult(MSG_QV_MEMBER_WITHOUT_ROW, {document.GetTitle(), family->GetTitle()});
    if (document.IsReadOnly() || KAxDocUtil::IsFileOSReadOnly(document.GetPathName()))
        return JAxResult(MSG_QV_MEMBER_PROTECTED, {document.GetTitle()});
    if (!IsAsItWasMade(document, member))
        renewal.loss = IsToBeReadAgain(document) ? Renewal::Unknown : Renewal::OwnChanges;
    else if (isAhead)
        renewal.loss = Renewal::ChangesOfFamily;
    else if (std::ranges::any_of(QVxLODUtil::FindPlaces(document), [&](const auto& place) {
                 return !place->GetModelState().empty() && !ZOxModelState::Has(*family, place->GetModelState()) &&
                        !ZOxModelState::Find(*family, place->GetModelStateId());
             }))
        renewal.loss = Renewal::ShownState;
    renewal.family = family;
    return {};
}

// Asked once for each state of the family and of what stands in it, and for all that follow it together.
bool MayLose(const ZOxSceneDoc& document, const Renewal& renewal, QVxMemberRenewal::EFamily state,
             const std::vector<std::wstring>& together, Talk* talk)
{
    using State = std::pair<JAxGUID, KYxFamilyMember::Sources>;
    static std::map<std::wstring, State> refused; // by files, since documents may close before the answer
    if (renewal.loss == Renewal::Nothing)
        return true;
    if (KAxUtil::GetTranscriptMgr()->IsReplaying())
        return KAxUtil::GetTranscriptMgr()->WasRenewed(document.GetPathName());
    if (!talk || talk->granted.contains(document.GetPathName()))
        return talk != nullptr;

    std::map<std::wstring, State> asked;
    std::wstring names;
    const auto ask = [&](const ZOxSceneDoc& member) {
        const State now(ZOxDocumentChanges::Of(renewal.family->GetTQuDb())->GetRevision(),
                        GetSourcesNow(*KYxFamilyMember::Of(member.GetTQuDb())));
        const auto before = refused.find(member.GetPathName());
        if ((before == refused.end() || before->second != now) && asked.emplace(member.GetPathName(), now).second)
            names += (names.empty() ? L"" : L", ") + member.GetTitle();
    };
    ask(document);
    if (asked.empty())
        return false;
    const ZOxDocManager& documents = *KAxUtil::GetDocManager();
    for (const std::wstring& file : together) {
        const ZOxSceneDoc* const other = documents.FindDocument(file);
        const TQuRef<KYxFamilyMember> member = other ? KYxFamilyMember::Of(other->GetTQuDb()) : nullptr;
        Renewal same;
        if (member && member->GetFamilyFile() == KYxFamilyMember::Of(document.GetTQuDb())->GetFamilyFile() &&
            Prepare(*other, *member, state, same).IsOk() && same.family && same.loss == renewal.loss)
            ask(*other);
    }
    const bool isOne = asked.size() == 1;
    const std::wstring family = FromPath(ToPath(renewal.family->GetPathName()).filename());
    const std::wstring question =
        renewal.loss == Renewal::OwnChanges
            ? JAx::LoadJAxMessage(isOne ? MSG_QV_RENEW_CHANGED : MSG_QV_RENEW_ALL_CHANGED, names)
        : renewal.loss == Renewal::ChangesOfFamily
            ? JAx::LoadJAxMessage(isOne ? MSG_QV_RENEW_AHEAD : MSG_QV_RENEW_ALL_AHEAD, names, family)
            : JAx::LoadJAxMessage(isOne ? MSG_QV_RENEW_SHOWN : MSG_QV_RENEW_ALL_SHOWN, names, family);
    const bool isGranted = ZOxUIUtil::MessageBoxDummy(question, MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2) == IDYES;
    for (const auto& [file, now] : asked)
        if (isGranted)
            talk->granted.insert(file);
        else
            refused[file] = now;
    return isGranted;
}

void FollowNeeded(const ZOxSceneDoc& document, Talk* talk);

JAxResult Renew(ZOxSceneDoc& document, const KYxFamilyMember& member, QVxMemberRenewal::EFamily state,
                const std::vector<std::wstring>& together, Talk* talk, bool& isRenewed, bool& isOutdated)
{
    static std::map<std::wstring, bool> underWay; // a family may have got a component that shows its own member
    bool& isUnderWay = underWay[document.GetPathName()];
    if (isUnderWay)
        return {};
    const JAxScopedFlag renewing(isUnderWay);
    const QVxMemberMaker::Keeper keepsOpen = KAxUtil::GetDocManager()->KeepOpen(document);
    Renewal renewal;
    if (const JAxResult error = Prepare(document, member, state, renewal); error.IsError())
        return error;
    isOutdated = talk && renewal.loss == Renewal::Unknown; // a colleague may only have made it anew
    if (isOutdated || !renewal.family || !MayLose(document, renewal, state, together, talk))
        return {};
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    transcript.NoteRenewal(document.GetPathName());
    if (const JAxResult error = transcript.NeedOwnFile(document); error.IsError())
        return error;
    FollowNeeded(*renewal.family, talk);
    const JAxResult result =
        MakeAsNow(*renewal.family, renewal.table, renewal.row, document).Replace(document.GetPathName());
    isRenewed = result.IsOk();
    return result.IsOk() ? result : JAxResult(MSG_QV_MEMBER_NOT_RENEWED, {document.GetTitle(), result.GetString()});
}

// Without a talk nobody is asked, or hears why it can't follow.
ZOxSceneDoc* FollowFamily(ZOxSceneDoc& document, QVxMemberRenewal::EFamily family, Talk* talk,
                          const std::vector<std::wstring>& together = {})
{
    const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document.GetTQuDb());
    if (!member || document.GetPathName().empty())
        return &document;
    bool isRenewed = false, isOutdated = false;
    if (const JAxResult error = Renew(document, *member, family, together, talk, isRenewed, isOutdated);
        error.IsError() && talk && !KAxUtil::GetTranscriptMgr()->IsReplaying() &&
        talk->told.insert(error.GetString()).second)
        error.PostResult();
    if (!isRenewed && !isOutdated)
        return &document;

    const std::wstring file = document.GetPathName();
    std::vector<ZOxSceneDoc*> shown = ZOxUtil::GetApp()->GetAllDocuments();
    std::erase_if(shown, [&](const ZOxSceneDoc* each) { return each->GetPathName() != file; });
    ZOxUtil::GetApp()->ReopenDocuments(shown);
    const ZOxDocManager& documents = *KAxUtil::GetDocManager();
    documents.ShowInLightweightAssemblies(file);
    ZOxSceneDoc* renewed = nullptr;
    if (documents.LoadDocument(file, renewed).IsError()) // somebody has just deleted it: the caller tells that
        return nullptr;
    return isOutdated ? FollowFamily(*renewed, family, talk, together) : renewed;
}

// Files that aren't there, or lack what the document shows of them.
void CollectLacking(const ZOxSceneDoc& document, std::set<std::wstring>& files)
{
    if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb()))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            if (kyx::HasLostFile(instance))
                files.insert(instance->GetFile());
}

void FollowNeeded(const ZOxSceneDoc& document, Talk* talk)
{
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    std::vector<std::wstring> files; // renewing one may read others anew
    std::set<std::wstring> lacking;
    CollectLacking(document, lacking);
    for (const ZOxSceneDoc* each : documents.GetNeeded(document)) {
        files.push_back(each->GetPathName());
        CollectLacking(*each, lacking);
    }
    for (const std::wstring& file : files)
        if (ZOxSceneDoc* const needed = documents.FindDocument(file))
            FollowFamily(*needed, QVxMemberRenewal::Saved, talk, files);
    for (const std::wstring& file : lacking) // a member's family may have it again
        if (ZOxSceneDoc* member = nullptr;
            TQu::FindTypeInFile(JAx::MakeNarrowString(file), KYxFamilyMember::_GetMeta()) &&
            documents.LoadDocument(file, member).IsOk()) {
            const QVxMemberMaker::Keeper keepsOpen = documents.KeepOpen(*member);
            FollowFamily(*member, QVxMemberRenewal::Saved, talk);
        }
}

// The open ones that were made of the file, as far as nobody has to be asked or told something about them.
void RenewMembers(const std::wstring& savedFile)
{
    if (TQuTxnMgr::GetCurrentTxn())
        return;
    std::vector<std::wstring> files; // renewing one may read others anew
    for (ZOxSceneDoc* each : ZOxUtil::GetApp()->GetAllDocuments())
        if (const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(each->GetTQuDb());
            member && (ZOxDocManager::GetWholePath(member->GetFamilyFile()) == savedFile ||
                       std::ranges::count(member->GetPlacedBy(), savedFile, &KYxFamilyMember::Source::file)))
            files.push_back(each->GetPathName());
    const ZOxChangingTogether together;
    for (const std::wstring& file : files)
        if (ZOxSceneDoc* const member = KAxUtil::GetDocManager()->FindDocument(file);
            member && KAxDocUtil::GetEditingDocument(member) == member) // nobody is working in it
            FollowFamily(*member, QVxMemberRenewal::Saved, nullptr);
    if (!files.empty())
        KAxDocUtil::CloseUnreferencedDocuments();
}
} // namespace

bool QVxMemberRenewal::IsMemberOf(const ZOxSceneDoc& document, const ZOxSceneDoc& family)
{
    const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document.GetTQuDb());
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(&family);
    if (!member || !table || member->GetOrigin().familyId != table->GetFamilyId())
        return false;
    const std::wstring followed = ZOxDocManager::GetWholePath(member->GetFamilyFile());
    return followed == ZOxDocManager::GetWholePath(family.GetPathName()) ||
           (!JAxSharedUtil::VerifyFileExists(followed) && !IsBehind(*member, family));
}

bool QVxMemberRenewal::IsBehind(const KYxFamilyMember& member, const ZOxSceneDoc& family)
{
    return member.GetFamilyRevision() != ZOxDocumentChanges::Of(family.GetTQuDb())->GetRevision();
}

KYxFamilyMember::Sources QVxMemberRenewal::FindSources(const ZOxSceneDoc& document)
{
    const std::vector<std::wstring> own = ZOxDocManager::GetFollowedFiles(document); // some may be missing for now
    std::set<std::wstring> files(own.begin(), own.end());
    for (const ZOxSceneDoc* each : KAxUtil::GetDocManager()->GetNeeded(document)) {
        files.insert(each->GetPathName());
        if (const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(each->GetTQuDb())) {
            files.insert(member->GetFamilyFile());
            for (const KYxFamilyMember::Source& source : member->GetPlacedBy())
                files.insert(source.file);
        }
    }
    files.erase(L""); // of copies in other model states
    KYxFamilyMember::Sources sources;
    for (const std::wstring& file : files)
        sources.push_back({ZOxDocManager::GetWholePath(file), GetRevision(file)});
    return sources;
}

ZOxSceneDoc* QVxMemberRenewal::Follow(ZOxSceneDoc& document, EFamily family)
{
    if (TQuTxnMgr::GetCurrentTxn())
        return &document;
    const QVxMemberMaker::Keeper keepsOpen = KAxUtil::GetDocManager()->KeepOpen(document);
    const ZOxChangingTogether together;
    Talk talk;
    FollowNeeded(document, &talk);
    ZOxSceneDoc* const followed = FollowFamily(document, family, &talk);
    const QVxMemberMaker::Keeper keepsFollowed = followed ? KAxUtil::GetDocManager()->KeepOpen(*followed) : nullptr;
    KAxDocUtil::CloseUnreferencedDocuments(); // families that were only looked into
    return followed;
}

JAxResult QVxMemberRenewal::Load(const std::wstring& file, ZOxSceneDoc*& document)
{
    const ZOxDocManager& documents = *KAxUtil::GetDocManager();
    if (const JAxResult error = documents.LoadDocument(file, document); error.IsError())
        return error;
    document = Follow(*document);
    return document ? JAxResult() : documents.LoadDocument(file, document);
}

// After the message, since whoever saves or leaves may still need them.
static void RenewMembersLater(const std::wstring& savedFile)
{
    if (!KAxUtil::GetTranscriptMgr()->IsReplaying())
        PostWork([file = ZOxDocManager::GetWholePath(savedFile)] { RenewMembers(file); });
}

void QVxMemberRenewal::OnLeft(const ZOxSceneDoc& document)
{
    if (const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document.GetTQuDb()))
        RenewMembersLater(member->GetFamilyFile());
}

static const ZOxDocumentPart s_membersOfSaved({}, {}, [](const ZOxSceneDoc& document) {
    RenewMembersLater(document.GetPathName());
});
