/*
 * Reads, merges and stores the line type, colour, weight and scale of sketch geometry, and the
 * defaults for new geometry. Values travel with a mask of unchanged properties: a flag that is set
 * keeps the old value, and with the flag clear even an empty value is written, which leaves the
 * property to the layer. The requests for existing and for new geometry follow one path, reading
 * the present data, merging by the mask and storing the result, and share one form of arguments.
 * Two smaller requests add a line colour and suppress or restore the formatting of sketches.
 */
#include "QvSrv/Style/LinePropertiesReq.h"

#include "QvSrv/Style/Resources.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/LineTypeUtil.h"
#include "ky/Component/Component.h"
#include "ky/Sketch/Geometry2.h"
#include "ky/Sketch3d/Point3.h"

IMPLEMENT_CHANGE_REQUEST(QVxLinePropertiesRequest, ZOxChangeRequest, L"LineProperties")
IMPLEMENT_CHANGE_REQUEST(QVxSketchFormattingInfoRequest, ZOxChangeRequest, L"SketchFormattingInfo")
IMPLEMENT_CHANGE_REQUEST(QVxNewLineColorRequest, ZOxChangeRequest, L"NewLineColor")
IMPLEMENT_CHANGE_REQUEST(QVxSketchGeomAttrsToggleRequest, ZOxChangeRequest, L"SketchGeomAttrsToggle")

using Util = QVxLinePropertiesUtil;

namespace {
// Calls the function for each property with its member and its flag.
template <class Function> void ForEachProperty(const Function& function)
{
    // Merge and GetStyleData see only what is listed here, so a new property needs a line here and
    // one in Exchange. The members differ in type, hence the generic callbacks.
    function(&QVxLinePropertiesData::lineType, Util::LineType);
    function(&QVxLinePropertiesData::color, Util::Color);
    function(&QVxLinePropertiesData::weight, Util::LineWeight);
    function(&QVxLinePropertiesData::scale, Util::LineScale);
}

bool IsPoint(const TQuRef<KYxNode>& geometry)
{
    return TQuRefCast<KYxPoint2>(geometry) || TQuRefCast<KYxPoint3>(geometry);
}

// A property that the line doesn't name comes from the layer, or is left alone.
void Exchange(ZOxRequestArguments& arguments, QVxLinePropertiesData& data, uint32_t& unchanged)
{
    arguments.Optional(L"Unchanged", unchanged);
    // An empty value goes out as the number for missing, and that number turns back into an empty
    // value. A weight of 0.5 passes as it is; an empty one travels as -1. The number must
    // therefore be one that no real value takes.
    const auto exchange = [&](const wchar_t* name, auto& value, auto missing) {
        auto argument = value.value_or(missing);
        arguments.Optional(name, argument, missing);
        if (argument == missing)
            value.reset();
        else
            value = argument;
    };
    // Colour takes a detour as an RGB number, since the data holds it as another type.
    std::optional<uint32_t> color;
    constexpr uint32_t kNone = 0xFFFFFFFF;
    if (data.color)
        color = ZExToRGB(*data.color);
    exchange(L"Color", color, kNone);
    // On writing, data.color is left as it was and isn't rebuilt from the number.
    if (!arguments.IsWriting() && color)
        data.color = ZExFromRGB(*color);
    exchange(L"Type", data.lineType, kNone);
    exchange(L"Weight", data.weight, -1.0);
    exchange(L"Scale", data.scale, -1.0);
}
} // namespace

// --- What requests and lists ask -------------------------------------------------------------------------------------

void QVxLinePropertiesUtil::Merge(QVxLinePropertiesData& old, const QVxLinePropertiesData& data, uint32_t unchanged)
{
    // With just the Color flag set, the line type, weight and scale are copied, empty or not, and
    // the old colour stays.
    ForEachProperty([&](auto property, uint32_t flag) {
        if (!(unchanged & flag))
            old.*property = data.*property;
    });
}

void QVxLinePropertiesUtil::GetStyleData(const KYxGeometries& geometries, QVxLinePropertiesData& data,
                                         uint32_t& different, size_t reference)
{
    // The reference has to be a valid index, so the list can't be empty. Its values are what the
    // caller gets; the other geometries only set flags.
    data = KYxLineProperties::Get(*geometries[reference]);
    different = 0;
    for (const TQuRef<KYxNode>& geometry : geometries) {
        // Points are compared only with points and other geometry only with its like: with a line
        // as reference, a selected point can't set a flag.
        if (IsPoint(geometry) != IsPoint(geometries[reference]))
            continue;
        const QVxLinePropertiesData other = KYxLineProperties::Get(*geometry);
        ForEachProperty([&](auto property, uint32_t flag) {
            if (other.*property != data.*property)
                different |= flag;
        });
    }
}

double QVxLinePropertiesUtil::ConvertStringToDouble(std::wstring_view text)
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    KYxUnitContext context(document ? KYxUnitManager::Of(document->GetTQuDb()) : nullptr);
    // Without a document, or without display settings in it, the text is read with default
    // settings.
    if (!context.DisplaySettings())
        context.SetDisplaySettings({});
    const KYxUnitComplex length(context.System().Length());
    double weight = 0;
    // Text that can't be read as a number gives 0, the same as a typed 0.
    return KYxUnitUtil::EqnIsDouble(text, weight, context, &length) ? weight : 0;
}

// --- Of geometry -----------------------------------------------------------------------------------------------------

QVxLinePropertiesRequest::QVxLinePropertiesRequest(KYxGeometries geometries, const QVxLinePropertiesData& data,
                                                   uint32_t unchanged)
    : ZOxChangeRequest(MSG_QV_LINE_PROPERTIES, TQU_CHANGES_MODEL), m_geometries(std::move(geometries)), m_data(data),
      m_unchanged(unchanged)
{
}

JAxResult QVxLinePropertiesRequest::ValidateInputs(ZOxSceneDoc*)
{
    // all_of holds for an empty list, so emptiness is tested on its own. _Execute dereferences
    // each geometry and relies on both tests.
    const bool isComplete = std::ranges::all_of(m_geometries, [](const auto& each) { return bool(each); });
    return m_geometries.empty() || !isComplete ? JAxResult(MSG_QV_NO_LINES) : JAxResult::Ok();
}

JAxResult QVxLinePropertiesRequest::_Execute(ZOxSceneDoc*)
{
    for (const TQuRef<KYxNode>& geometry : m_geometries) {
        // The present data is read anew for each geometry, so a property left unchanged keeps its
        // own value on each and isn't evened out.
        QVxLinePropertiesData data = KYxLineProperties::Get(*geometry);
        Util::Merge(data, m_data, m_unchanged);
        KYxLineProperties::Set(*geometry, data);
    }
    return {};
}

void QVxLinePropertiesRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Geometry", m_geometries);
    Exchange(arguments, m_data, m_unchanged);
}

// --- Of new geometry -------------------------------------------------------------------------------------------------

QVxSketchFormattingInfoRequest::QVxSketchFormattingInfoRequest(const QVxLinePropertiesData& data, uint32_t unchanged)
    : ZOxChangeRequest(MSG_QV_SKETCH_FORMATTING, TQU_CHANGES_MODEL), m_data(data), m_unchanged(unchanged)
{
}

TQuRef<KYxFragment> QVxSketchFormattingInfoRequest::GetOwner(const ZOxSceneDoc& document)
{
    return KAxDocUtil::GetFragment(&document);
}

JAxResult QVxSketchFormattingInfoRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxFragment> owner = GetOwner(*document);
    if (!owner)
        return JAxResult(MSG_QV_NO_LINES);
    KYxSketchFormattingInfoAttribute& attribute = KYxLineProperties::NeedDefault(*owner);
    QVxLinePropertiesData data = attribute.GetLineStyle();
    Util::Merge(data, m_data, m_unchanged);
    attribute.SetLineStyle(data);
    // What the caller left unchanged is noted as varying. The note is set on each run, so a
    // property that gets a value now is passed as not varying.
    attribute.SetVaries(m_unchanged & Util::LineType, m_unchanged & Util::Color, m_unchanged & Util::LineWeight);
    return {};
}

void QVxSketchFormattingInfoRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    Exchange(arguments, m_data, m_unchanged);
}

// --- Colours ---------------------------------------------------------------------------------------------------------

QVxNewLineColorRequest::QVxNewLineColorRequest(uint32_t color)
    : ZOxChangeRequest(MSG_QV_LINE_COLOR, TQU_CHANGES_MODEL), m_color(color)
{
}

JAxResult QVxNewLineColorRequest::_Execute(ZOxSceneDoc* document)
{
    ZExLineTypeUtil::AddLineColor(m_color, document);
    return {};
}

void QVxNewLineColorRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Color", m_color);
}

// --- Of sketches -----------------------------------------------------------------------------------------------------

QVxSketchGeomAttrsToggleRequest::QVxSketchGeomAttrsToggleRequest(std::vector<TQuRef<KYxNode>> sketches,
                                                                 bool isSuppressed)
    : ZOxChangeRequest(MSG_QV_HIDE_FORMAT, TQU_CHANGES_MODEL), m_sketches(std::move(sketches)),
      m_isSuppressed(isSuppressed)
{
}

JAxResult QVxSketchGeomAttrsToggleRequest::_Execute(ZOxSceneDoc*)
{
    // Null references are skipped, and an empty list succeeds without a change, unlike in the
    // request for line properties.
    for (const TQuRef<KYxNode>& sketch : m_sketches)
        if (sketch)
            KYxLineProperties::SetSuppressed(*sketch, m_isSuppressed);
    return {};
}

void QVxSketchGeomAttrsToggleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Sketch", m_sketches);
    arguments(L"Suppressed", m_isSuppressed);
}
