/*
 * Compares families with their tables, asks the user whether the rows follow, and sends a request
 * for those accepted. An offer takes its text and rows when it is constructed and doesn't refresh
 * them. The callback asks about all documents first, then runs the accepted requests, then tells
 * of sizes that only model states have. Declined and told differences are kept as text in the
 * tables.
 */
#include "QvSrv/Family/TableOffer.h"

#include "JAx/Message.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Family/Resources.h"
#include "QvSrv/Family/TableRequests.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

QVxTableOffer::QVxTableOffer(ZOxSceneDoc& document) : m_document(document)
{
    bool isNeeded = false;
    QVxPartDeselUtil::VerifyDefaultRow(&document, QVxPartDeselUtil::GetTableAndDefaultRow(&document), m_differences,
                                       isNeeded, m_rows);
}

int QVxTableOffer::Ask(UINT buttons) const
{
    return ZOxUIUtil::MessageBoxDummy(JAx::LoadJAxMessage(MSG_QV_OFFER_PUSH_TABLE) + L"\n" + m_differences,
                                      buttons | MB_ICONQUESTION, 0, m_document.GetTitle());
}

JAxResult QVxTableOffer::Accept() const
{
    // The request carries row numbers, not row ids: sorting the table after the offer was made
    // would send the values to other members.
    return m_document.ProcessChangeRequest(*MakeCounted<QVxPushTableRequest>(m_rows));
}

// Rows count in all model states of the members: the user is told once of each size that a state has only here.
static void TellOwnOfStates(const ZOxSceneDoc& family)
{
    const TQuRef<KYxDeselTable> states = QVxPartDeselUtil::FindDeselTable(&family);
    // With a line break on both sides a size matches whole lines only: "d0 = 8 cm (Low)" isn't
    // found within "dd0 = 8 cm (Low)".
    const std::wstring known = states ? L"\n" + states->GetWantedDifferences() : std::wstring();
    std::wstring all, news;
    for (const std::wstring& size : QVxPartDeselUtil::GetOwnOfStates(family)) {
        all += size + L"\n";
        if (known.find(L"\n" + size + L"\n") == std::wstring::npos)
            news += (news.empty() ? L"" : L", ") + size;
    }
    // The list is replaced, not extended, so a size that vanishes and comes back is told again.
    if (states && states->GetWantedDifferences() != all)
        states->SetWantedDifferences(all);
    if (!news.empty())
        JAxResult(MSG_QV_ONLY_IN_FAMILY, {family.GetTitle(), news}).PostResult();
}

// Members are made of what is saved. Who wants the table as it is isn't asked again before something else differs.
static const ZOxDocumentPart s_tablesOfSaved({}, {}, {}, [](const std::vector<ZOxSceneDoc*>& documents) {
    std::vector<QVxTableOffer> accepted;
    for (ZOxSceneDoc* each : documents) {
        const QVxTableOffer offer(*each);
        const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(each);
        if (!offer.IsNeeded() || table->GetWantedDifferences() == offer.GetDifferences())
            continue;
        // A Yes is only collected, so that Cancel at a later document leaves the rows unchanged. A
        // No is already remembered by then.
        switch (offer.Ask(MB_YESNOCANCEL)) {
        case IDYES:
            accepted.push_back(offer);
            break;
        case IDNO:
            table->SetWantedDifferences(offer.GetDifferences());
            break;
        default:
            return false;
        }
    }
    if (!std::ranges::all_of(accepted, [](const QVxTableOffer& each) { return each.Accept().IsOk(); }))
        return false;
    for (const ZOxSceneDoc* each : documents)
        TellOwnOfStates(*each);
    return true;
});
