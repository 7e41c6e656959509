/*
 * Makes the file of a family's member while a request is being validated, and tells whether a file
 * holds a member of a given family. ValidateInputs finds the family, lets QVxMemberMaker provide
 * the member, and keeps its document and path in the request; _Execute then just reports whether
 * there is one. So ValidateInputs has to run first. The two derived requests add no behaviour of
 * their own, and Make picks between them.
 */
#include "QvSrv/Family/MemberRequests.h"

#include "JAx/String.h"
#include "JAxShared/Util.h"
#include "QvSrv/Family/MemberMaker.h"
#include "QvSrv/Family/Resources.h"
#include "QvSrv/Family/TableRequests.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/ReplayedFiles.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "tqu/FileTypes.h"

IMPLEMENT_DYNAMIC(QVxMemberRequest, ZOxNoTxnRequest)
IMPLEMENT_CHANGE_REQUEST(QVxFamvarSaveMemberRequest, QVxMemberRequest, L"SavePartMember")
IMPLEMENT_CHANGE_REQUEST(QVxElaborateMemberRequest, QVxMemberRequest, L"SaveAssemblyMember")

// --- Finding members -------------------------------------------------------------------------------------------------

bool QVxPartDeselUtil::MatchingCustomMemberFile(const ZOxSceneDoc* family, const std::wstring& path)
{
    const TQuRef<KYxDeselTable> table = GetTableAndDefaultRow(family);
    if (!table || path.empty())
        return false;
    // An open document is asked itself, since what it holds in memory can differ from its file.
    // Its answer is final, also when it is no member at all.
    if (const ZOxSceneDoc* open = KAxUtil::GetDocManager()->FindDocument(path)) {
        const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(open->GetTQuDb());
        return member && member->GetOrigin().familyId == table->GetFamilyId();
    }
    // From a closed file just the origin is read, without opening the document. A missing file
    // gives no origin and so false.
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

SmartPtr<QVxMemberRequest> QVxMemberRequest::Make(const TQuRef<KYxComponent>& family, const YAZxTableFields& fields,
                                                  int row, const std::wstring& file)
{
    if (TQuRefCast<KYxAssembly>(family))
        return MakeCounted<QVxElaborateMemberRequest>(family, fields, row, file);
    return MakeCounted<QVxFamvarSaveMemberRequest>(family, fields, row, file);
}

JAxResult QVxMemberRequest::ValidateInputs(ZOxSceneDoc* document)
{
    ZOxSceneDoc* family = m_component ? KAxDocUtil::DocumentOf(m_component) : document;
    // A component from the constructor wins over a file name. The component isn't among the
    // exchanged arguments, so a request rebuilt from them goes by m_family, or by the executing
    // document if that is empty.
    if (!m_family.empty() && !m_component)
        if (const JAxResult error = KAxUtil::GetDocManager()->LoadDocument(m_family, family); error.IsError())
            return error;
    // Empty stands for the executing document itself, so ExchangeArguments names a family file
    // just for another one.
    m_family = family == document ? std::wstring() : family->GetPathName();
    const QVxMemberMaker maker(*family, m_row, m_fields);
    const JAxResult result = maker.Make(m_file, m_member, m_keepsOpen);
    ZOxReplayedFiles* const replayed = ZOxReplayedFiles::GetCurrent();
    // One case is tried again: another file is in the way while a replay is running. The second
    // result is final.
    if (result.GetId() != MSG_QV_OTHER_FILE_THERE || !replayed)
        return result;
    m_file = replayed->Need(m_file); // the user has that of the family that was recorded
    return maker.Make(m_file, m_member, m_keepsOpen);
}

JAxResult QVxMemberRequest::_Execute(ZOxSceneDoc*)
{
    return m_member ? JAxResult() : JAxResult(MSG_QV_NO_FAMILY);
}

void QVxMemberRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // Starts from m_family for writing. When reading, the exchange can change it, so the test has
    // to come after.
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
