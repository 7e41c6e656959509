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
    return m_document.ProcessChangeRequest(*MakeCounted<QVxPushTableRequest>(m_rows));
}

// Members are made of what is saved. Who wants the table as it is isn't asked again before something else differs.
static const ZOxDocumentPart s_tablesOfSaved({}, {}, {}, [](const std::vector<ZOxSceneDoc*>& documents) {
    std::vector<QVxTableOffer> accepted;
    for (ZOxSceneDoc* each : documents) {
        const QVxTableOffer offer(*each);
        const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(each);
        if (!offer.IsNeeded() || table->GetWantedDifferences() == offer.GetDifferences())
            continue;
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
    return std::ranges::all_of(accepted, [](const QVxTableOffer& each) { return each.Accept().IsOk(); });
});
