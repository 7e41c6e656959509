#include "QvSrv/Family/MemberRenewal.h"

#include "JAx/Message.h"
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
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"
#include "ky/Component/Component.h"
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

bool IsAsItWasMade(const ZOxSceneDoc& document, const KYxFamilyMember& member)
{
    return !document.HasFileOfOthers() &&
           member.GetOwnRevision() == ZOxDocumentChanges::Of(document.GetTQuDb())->GetRevision();
}

// Asked once for each state of the family.
bool MayLoseChanges(const ZOxSceneDoc& document, const KYxFamilyMember& member, const JAxGUID& familyRevision)
{
    static std::map<std::wstring, JAxGUID> refused;
    if (IsAsItWasMade(document, member))
        return true;
    if (KAxUtil::GetTranscriptMgr()->IsReplaying())
        return KAxUtil::GetTranscriptMgr()->WasRenewed(document.GetPathName());
    const auto before = refused.find(document.GetPathName());
    if (before != refused.end() && before->second == familyRevision)
        return false;
    const std::wstring question = JAx::LoadJAxMessage(MSG_QV_RENEW_CHANGED, document.GetTitle());
    if (ZOxUIUtil::MessageBoxDummy(question, MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2) == IDYES)
        return true;
    refused[document.GetPathName()] = familyRevision;
    return false;
}

JAxResult Renew(ZOxSceneDoc& document, const KYxFamilyMember& member, QVxMemberRenewal::EFamily state, bool& isRenewed)
{
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    ZOxSceneDoc* family = documents.FindDocument(member.GetFamilyFile());
    const bool isUnsaved = family && state == QVxMemberRenewal::Saved && family->HasUnsavedSteps();
    if ((!family || isUnsaved) &&
        member.GetFamilyRevision() == ZOxDocumentChanges::GetRevisionOfFile(member.GetFamilyFile()))
        return {};
    if (!family && documents.LoadDocument(member.GetFamilyFile(), family).IsError())
        return JAxResult(MSG_QV_MEMBERS_WITHOUT_FAMILY, {FromPath(ToPath(member.GetFamilyFile()).filename())});
    const QVxMemberMaker::Keeper keepers[] = {documents.KeepOpen(*family), documents.KeepOpen(document)};
    if (!QVxMemberRenewal::IsBehind(member, *family))
        return {};
    if (isUnsaved)
        return JAxResult(MSG_QV_FAMILY_UNSAVED, {document.GetTitle(), family->GetTitle()});
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(family);
    const KYxFamilyMember::Origin& origin = member.GetOrigin();
    if (table && table->GetFamilyId() != origin.familyId)
        return JAxResult(MSG_QV_MEMBER_OF_OTHER_FAMILY, {document.GetTitle(), family->GetTitle()});
    const int row = FindRow(table, origin.memberName);
    if (row < 1)
        return JAxResult(MSG_QV_MEMBER_WITHOUT_ROW, {document.GetTitle(), family->GetTitle()});
    if (document.IsReadOnly() || KAxDocUtil::IsFileOSReadOnly(document.GetPathName()))
        return JAxResult(MSG_QV_MEMBER_PROTECTED, {document.GetTitle()});
    if (!MayLoseChanges(document, member, ZOxDocumentChanges::Of(family->GetTQuDb())->GetRevision()))
        return {};
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    transcript.NoteRenewal(document.GetPathName());
    if (const JAxResult error = transcript.NeedOwnFile(document); error.IsError())
        return error;
    const JAxResult result = MakeAsNow(*family, table, row, document).Replace(document.GetPathName());
    isRenewed = result.IsOk();
    return result.IsOk() ? result : JAxResult(MSG_QV_MEMBER_NOT_RENEWED, {document.GetTitle(), result.GetString()});
}

using Told = std::set<std::wstring>; // texts: what several members have in common is told once

// Without a place for what is told nobody hears why it can't follow.
ZOxSceneDoc* FollowFamily(ZOxSceneDoc& document, QVxMemberRenewal::EFamily family, Told* told)
{
    const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document.GetTQuDb());
    if (!member || document.GetPathName().empty())
        return &document;
    bool isRenewed = false;
    if (const JAxResult error = Renew(document, *member, family, isRenewed);
        error.IsError() && told && !KAxUtil::GetTranscriptMgr()->IsReplaying() &&
        told->insert(error.GetString()).second)
        error.PostResult();
    if (!isRenewed)
        return &document;

    const std::wstring file = document.GetPathName();
    std::vector<ZOxSceneDoc*> shown = ZOxUtil::GetApp()->GetAllDocuments();
    std::erase_if(shown, [&](const ZOxSceneDoc* each) { return each->GetPathName() != file; });
    ZOxUtil::GetApp()->ReopenDocuments(shown);
    const ZOxDocManager& documents = *KAxUtil::GetDocManager();
    documents.ShowInLightweightAssemblies(file);
    ZOxSceneDoc* renewed = nullptr;
    documents.LoadDocument(file, renewed).PostResult();
    return renewed;
}

// The open ones, as far as nobody has to be asked or told something about them.
void RenewMembers(const std::wstring& familyFile)
{
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    const JAxGUID revision = ZOxDocumentChanges::GetRevisionOfFile(familyFile);
    const auto isBehind = [&](const ZOxSceneDoc* document) {
        const TQuRef<KYxFamilyMember> member = document ? KYxFamilyMember::Of(document->GetTQuDb()) : nullptr;
        return member && ZOxDocManager::GetWholePath(member->GetFamilyFile()) == familyFile &&
               member->GetFamilyRevision() != revision;
    };
    ZOxSceneDoc* family = nullptr;
    if (TQuTxnMgr::GetCurrentTxn() || std::ranges::none_of(ZOxUtil::GetApp()->GetAllDocuments(), isBehind) ||
        documents.LoadDocument(familyFile, family).IsError() || family->HasUnsavedSteps())
        return;
    const QVxMemberMaker::Keeper keepsOpen = documents.KeepOpen(*family);
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(family);
    const auto canFollow = [&](ZOxSceneDoc* document) {
        const TQuRef<KYxFamilyMember> member = isBehind(document) ? KYxFamilyMember::Of(document->GetTQuDb()) : nullptr;
        return member && FindRow(table, member->GetOrigin().memberName) > 0 && IsAsItWasMade(*document, *member) &&
               !KAxDocUtil::IsFileOSReadOnly(document->GetPathName()) &&
               KAxDocUtil::GetEditingDocument(document) == document; // nobody is working in it
    };
    std::vector<std::wstring> files; // renewing one may read others anew
    for (ZOxSceneDoc* each : ZOxUtil::GetApp()->GetAllDocuments())
        if (canFollow(each))
            files.push_back(each->GetPathName());
    const ZOxChangingTogether together;
    for (const std::wstring& file : files)
        if (ZOxSceneDoc* const member = documents.FindDocument(file); canFollow(member))
            FollowFamily(*member, QVxMemberRenewal::Saved, nullptr);
}
} // namespace

bool QVxMemberRenewal::IsBehind(const KYxFamilyMember& member, const ZOxSceneDoc& family)
{
    return member.GetFamilyRevision() != ZOxDocumentChanges::Of(family.GetTQuDb())->GetRevision();
}

ZOxSceneDoc* QVxMemberRenewal::Follow(ZOxSceneDoc& document, EFamily family)
{
    if (TQuTxnMgr::GetCurrentTxn())
        return &document;
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    const QVxMemberMaker::Keeper keepsOpen = documents.KeepOpen(document);
    std::vector<std::wstring> files; // renewing one may read others anew
    for (const ZOxSceneDoc* each : documents.GetNeeded(document))
        files.push_back(each->GetPathName());
    const ZOxChangingTogether together;
    Told told;
    for (const std::wstring& file : files)
        if (ZOxSceneDoc* const needed = documents.FindDocument(file))
            FollowFamily(*needed, family, &told);
    return FollowFamily(document, family, &told);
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
static void RenewMembersLater(const std::wstring& familyFile)
{
    if (!KAxUtil::GetTranscriptMgr()->IsReplaying())
        PostWork([file = ZOxDocManager::GetWholePath(familyFile)] { RenewMembers(file); });
}

void QVxMemberRenewal::OnLeft(const ZOxSceneDoc& document)
{
    if (const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document.GetTQuDb()))
        RenewMembersLater(member->GetFamilyFile());
}

static const ZOxDocumentPart s_membersOfSaved({}, {}, [](const ZOxSceneDoc& family) {
    if (QVxPartDeselUtil::GetTableAndDefaultRow(&family))
        RenewMembersLater(family.GetPathName());
});
