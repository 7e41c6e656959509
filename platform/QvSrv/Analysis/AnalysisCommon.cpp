#include "QvSrv/Analysis/AnalysisCommon.h"

#include "JAx/Message.h"
#include "QvSrv/Analysis/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part.h"

namespace {
TQuRef<KYxPart> GetPartOf(const ZOxSceneDoc* document)
{
    return document ? TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())) : nullptr;
}
} // namespace

bool QVxATCommon::IsATContext(ZOxSceneDoc*& document)
{
    document = KAxDocUtil::GetActiveServerDocument();
    return bool(GetPartOf(document));
}

bool QVxATCommon::IsInTSpline(const ZOxSceneDoc* document)
{
    return document && const_cast<ZOxSceneDoc*>(document)->FindActiveContext(ZOxSceneDoc::ECommandContext::TSpline);
}

bool QVxATCommon::IsAnalysisTypeAvailableInTSpline(const TQuRef<VOxAnalysisSetup>& setup)
{
    const VOxAnalysisStyle::EKind kind = setup ? setup->GetStyle().kind : VOxAnalysisStyle::None;
    return kind == VOxAnalysisStyle::Zebra || kind == VOxAnalysisStyle::Draft || kind == VOxAnalysisStyle::Gaussian;
}

VOxAnalysisStyle::EKind QVxATCommon::GetKind(QVxATData::ATTYPE type)
{
    switch (type) {
    case QVxATData::Zebra:
        return VOxAnalysisStyle::Zebra;
    case QVxATData::Draft:
        return VOxAnalysisStyle::Draft;
    case QVxATData::Curvature:
        return VOxAnalysisStyle::Curvature;
    case QVxATData::Gaussian:
        return VOxAnalysisStyle::Gaussian;
    case QVxATData::CrossSection:
        return VOxAnalysisStyle::CrossSection;
    }
    return VOxAnalysisStyle::None;
}

std::wstring QVxATCommon::CreateName(const KYxComponent& part, VOxAnalysisStyle::EKind kind)
{
    static constexpr uint32_t kNames[]{MSG_QV_ZEBRA,    MSG_QV_ZEBRA,     MSG_QV_DRAFT,
                                       MSG_QV_GAUSSIAN, MSG_QV_CURVATURE, MSG_QV_CROSS_SECTION};
    const std::wstring base = JAxUtil::LoadJAxMessage(kNames[kind]);
    for (int number = 1;; ++number)
        if (std::wstring name = base + std::to_wstring(number); !VOxAnalysisSetup::Find(part, name))
            return name;
}

std::wstring QVxATCommon::CreateName(const ZOxSceneDoc* document, QVxATData::ATTYPE type)
{
    const TQuRef<KYxPart> part = GetPartOf(document);
    return part ? CreateName(*part, GetKind(type)) : std::wstring();
}

TQuRef<VOxAnalysisSetup> QVxATCommon::GetAT(const ZOxSceneDoc* document, const std::wstring& name)
{
    const TQuRef<KYxPart> part = GetPartOf(document);
    return part ? VOxAnalysisSetup::Find(*part, name) : nullptr;
}

TQuRef<VOxAnalysisSetup> QVxATCommon::GetActiveAT(const ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = GetPartOf(document);
    return part ? VOxAnalysisSetup::GetActive(*part) : nullptr;
}

bool QVxATCommon::IsATExisting(const ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = GetPartOf(document);
    return part && !VOxAnalysisSetup::GetAll(*part).empty();
}

bool QVxATCommon::IsATVisible(const ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = GetPartOf(document);
    return part && VOxAnalysisSetup::AreShown(*part);
}
