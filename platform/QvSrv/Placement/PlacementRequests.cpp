/*
 * Requests that store features as a template file, place such a template in a part, and give a
 * placed feature new values. The last two share the list of values and the row of the size table,
 * and exchange them under the same numbered names. Placing goes in two steps: the validation opens
 * the template and keeps it in the request, and the execution relies on finding it there.
 */
#include "QvSrv/Placement/PlacementRequests.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Feature/Resources.h"
#include "QvSrv/Placement/Resources.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "QvSrv/Sketch/DocumentTranslator.h"
#include "Windows/System/Path.h"
#include "ZOSrv/ReplayedFiles.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_CHANGE_REQUEST(QVxStoreTemplateReq, ZOxNoTxnRequest, L"StoreTemplate")
IMPLEMENT_CHANGE_REQUEST(QVxPlaceTemplateReq, ZOxChangeRequest, L"PlaceTemplate")
IMPLEMENT_CHANGE_REQUEST(QVxEditTemplateReq, ZOxChangeRequest, L"EditTemplate")

QVxStoreTemplateReq::QVxStoreTemplateReq(std::wstring file, KYxTemplateFeature::Choice choice)
    : ZOxNoTxnRequest(MSG_QV_STORE_TEMPLATE, TQU_CHANGES_FILES), m_file(std::move(file)), m_choice(std::move(choice))
{
}

JAxResult QVxStoreTemplateReq::_Execute(ZOxSceneDoc*)
{
    // While files are replayed the path comes from there, but the name passed on is still the stem
    // of the path in the request: Slot for a file called Slot with any extension.
    ZOxReplayedFiles* const replayed = ZOxReplayedFiles::GetCurrent();
    return QVxTooformUtil::StoreTemplate(replayed ? replayed->Need(m_file) : m_file, m_choice,
                                         FromPath(ToPath(m_file).stem()));
}

void QVxStoreTemplateReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"File", m_file);
    arguments(L"Features", m_choice.features);
    arguments.Optional(L"Parameters", m_choice.parameters);
    arguments.Optional(L"PunchTool", m_choice.isPunchTool);
}

QVxPlaceTemplateReqBase::QVxPlaceTemplateReqBase(JAxStringResource identity, std::vector<KYxTemplateValue> values,
                                                 const TQuRef<KYxTemplateFeature>& feature, int size)
    : ZOxChangeRequest(identity, TQU_CHANGES_MODEL), m_values(std::move(values)), m_feature(feature), m_size(size)
{
}

// The names are built from the number of the value and the index of the pick: for value 2 and pick
// 1 they are Angle2, Pick2_1 and Geometry2_1. Changing a name changes what recorded arguments must
// be called.
void QVxPlaceTemplateReqBase::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.Optional(L"Size", m_size);
    arguments.List(L"Angle", m_values, [&](KYxTemplateValue& value, const std::wstring& number) {
        arguments(L"Angle" + number, value.angle);
        // The origin has two coordinates but is exchanged as a point in space, with z as 0. It is
        // copied back afterwards so that a point that was read in reaches the value; its z is
        // dropped.
        PkGePoint3d origin{value.origin.x, value.origin.y, 0};
        arguments.Optional(L"Origin" + number, origin);
        value.origin = {origin.x, origin.y};
        arguments.Optional(L"Reversed" + number, value.isReversed);
        arguments.Optional(L"Text" + number, value.text);
        // The underscore keeps the numbers apart. Without it pick 11 of value 1 and pick 1 of
        // value 11 would both be Pick111.
        arguments.List(L"Pick" + number + L"_", value.picks, [&](KYxWorkReference& pick, const std::wstring& index) {
            const std::wstring place = number + L"_" + index;
            arguments(L"Pick" + place, pick.node);
            arguments.Optional(L"Geometry" + place, pick.entity);
            arguments.Optional(L"Midpoint" + place, pick.isMidpoint);
        });
    });
}

// --- A new one -------------------------------------------------------------------------------------------------------

QVxPlaceTemplateReq::QVxPlaceTemplateReq(std::wstring file, std::vector<KYxTemplateValue> values,
                                         const TQuRef<KYxBody>& body, int size)
    : QVxPlaceTemplateReqBase(MSG_QV_PLACE_TEMPLATE, std::move(values), {}, size), m_file(std::move(file)), m_body(body)
{
}

QVxPlaceTemplateReq::~QVxPlaceTemplateReq() = default;

void QVxPlaceTemplateReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"File", m_file);
    arguments.Optional(L"Body", m_body);
    QVxPlaceTemplateReqBase::ExchangeArguments(arguments);
}

JAxResult QVxPlaceTemplateReq::ValidateInputs(ZOxSceneDoc* document)
{
    if (!TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())))
        return JAxResult(MSG_QV_NO_PART);
    // Once the template is open a further call neither reads the file nor chooses the row again.
    if (m_template)
        return {};
    const JAxResult result = QVxTooformUtil::OpenTemplate(m_file, m_template);
    // Size 0 leaves the template as it was stored. Any other row is chosen here, before the
    // execution hands over the single values.
    return result.IsError() || m_size == 0
               ? result
               : QVxTooformUtil::ChooseSize(*KYxTemplateFeature::Of(m_template->GetTQuDb()), m_size);
}

// Comes after a successful validation, since it uses the opened template unchecked. The translator
// links the template with the document and has to live until Place returns.
JAxResult QVxPlaceTemplateReq::_Execute(ZOxSceneDoc* document)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    QVxDocumentTranslator translator(m_template.get(), document);
    translator.KeepProperties();
    const JAxResult result = KYxTemplateFeature::Place(*KYxTemplateFeature::Of(m_template->GetTQuDb()), part, m_values,
                                                       m_body, translator.Get(), &m_feature);
    // Place fills in the feature, so it is looked at only after success. A feature that cuts
    // nothing makes the request fail even though placing it worked.
    return result.IsOk() && m_feature->HasCutNothing() ? JAxResult(MSG_QV_CUTS_NOTHING) : result;
}

// --- One that is there -----------------------------------------------------------------------------------------------

QVxEditTemplateReq::QVxEditTemplateReq(const TQuRef<KYxTemplateFeature>& feature, std::vector<KYxTemplateValue> values,
                                       int size)
    : QVxPlaceTemplateReqBase(MSG_QV_EDIT_TEMPLATE, std::move(values), feature, size)
{
}

void QVxEditTemplateReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Feature", m_feature);
    QVxPlaceTemplateReqBase::ExchangeArguments(arguments);
}

JAxResult QVxEditTemplateReq::_Execute(ZOxSceneDoc* document)
{
    // The feature must still exist and belong to the component of this very document; the null
    // test comes first because the feature is dereferenced next.
    const bool isThere = m_feature && KYxComponent::Of(*m_feature) == KYxComponent::Of(document->GetTQuDb());
    // The row is chosen before the values are set, so that the values have the last word. If the
    // feature is gone or the row can't be chosen, no values are set.
    const JAxResult result = !isThere      ? JAxResult(MSG_QV_OBJECT_GONE)
                             : m_size == 0 ? JAxResult()
                                           : QVxTooformUtil::ChooseSize(*m_feature, m_size);
    return result.IsOk() ? m_feature->SetValues(m_values) : result;
}
