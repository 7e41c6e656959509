/*
 * Copies a document's sketch options and line weight display out of its modeling settings for a
 * page to edit, and writes the edited copy back as one change of the model.
 */
#include "QvSrv/Sketch/SketchPageReq.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Sketch/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

IMPLEMENT_CHANGE_REQUEST(QVxSketchPageReq, ZOxChangeRequest, L"SketchSettings")

QVxSketchPageData::QVxSketchPageData(const ZOxSceneDoc* document)
    : hasBendRadius(bool(TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()))))
{
    // Without settings the options and line weights keep their defaults, while hasBendRadius is
    // set already, as it depends on the component being a part.
    const TQuRef<KYxModelingSettings> settings = KYxModelingSettings::Of(document->GetTQuDb());
    if (!settings)
        return;
    options = settings->GetSketchOptions();
    lineWeights = settings->GetLineWeights();
}

QVxSketchPageReq::QVxSketchPageReq() : ZOxChangeRequest(MSG_QV_SKETCH_SETTINGS, TQU_CHANGES_MODEL) {}

QVxSketchPageReq::QVxSketchPageReq(QVxSketchPageData data)
    : ZOxChangeRequest(MSG_QV_SKETCH_SETTINGS, TQU_CHANGES_MODEL), m_data(std::move(data))
{
}

// Both groups are written whole, so the data has to start as a copy read from the document, or
// fields that nobody edited go back to defaults.
JAxResult QVxSketchPageReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxModelingSettings> settings = KYxModelingSettings::Of(document->GetTQuDb());
    if (!settings)
        return JAxResult(MSG_QV_NO_MODELING_SETTINGS);
    settings->SetSketchOptions(m_data.options);
    settings->SetLineWeights(m_data.lineWeights);
    return {};
}

void QVxSketchPageReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.Fields(m_data.options);
    arguments(L"ShowWeights", m_data.lineWeights.isShown);
    arguments(L"AsDrawn", m_data.lineWeights.isAsDrawn);
    arguments.List(L"Range", m_data.lineWeights.ranges,
                   [&](double& value, const std::wstring& number) { arguments(L"Range" + number, value); });
}
