/*
 * Turns picked geometry into welds and puts welding symbols on them. A pick keeps the path to its
 * component, and executing the weld request resolves it into the assembly before the weld is
 * created or edited. A new weld that wants a symbol is put into the symbol's data first, then goes
 * through the same MakeWeldSymbol as the request that makes a symbol alone. Both requests also
 * share ExchangeSymbolData, so a symbol is written the same way in either transcript.
 */
#include "QvSrv/Weld/WeldRequests.h"

#include "Fusari/Resources.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Weld/Resources.h"
#include "QvSrv/WorkFeature/CGRequestBuilder.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/AnnotationView.h"
#include "Ze/Weld/WeldState.h"
#include "ky/Assembly/Assembly.h"

IMPLEMENT_CHANGE_REQUEST(QVxWeldFeatureReq, ZOxChangeRequest, L"Weld")
IMPLEMENT_CHANGE_REQUEST(QVxWeldingSymbolReq, ZOxChangeRequest, L"WeldingSymbol")

// --- Picks -----------------------------------------------------------------------------------------------------------

QVxWeldPick QVxWeldPick::Of(const SmartPtr<ZOxSelection>& selection)
{
    // A selection that yields no node returns early with an empty path, so callers can tell a
    // useless pick by its missing node.
    QVxWeldPick pick{.reference = QVxReferenceUtil::MakeReference(selection)};
    if (!pick.reference.node)
        return pick;
    // As the edited assembly sees it. What stands beside that one in another can't be welded to it.
    const QVxCGInputPlace place = QVxCGRequestBuilder::GetInputPlace(selection, KYxComponent::Of(*pick.reference.node));
    pick.path = place.path;
    // An empty pick rather than the one found, so that foreign geometry looks to the caller just
    // like a selection without a node.
    return place.isForeign ? QVxWeldPick() : pick;
}

std::vector<QVxWeldPick> QVxWeldPick::Of(const std::vector<KYxWorkReference>& references)
{
    std::vector<QVxWeldPick> picks;
    for (const KYxWorkReference& reference : references)
        picks.push_back({.reference = reference}); // it is the assembly's own already
    return picks;
}

// The single references keep an empty path too, like those in the lists, so _Execute looks them up
// from the assembly itself.
QVxWeldPicks QVxWeldPicks::Of(const KYxWeldDefinition& definition)
{
    return {.first = QVxWeldPick::Of(definition.first),
            .second = QVxWeldPick::Of(definition.second),
            .from = {.reference = definition.from},
            .to = {.reference = definition.to},
            .fillDirection = {.reference = definition.fillDirection}};
}

// --- Symbols ---------------------------------------------------------------------------------------------------------

namespace {
JAxResult SetWeldSymbol(ZEx3DAnnotation& symbol, const ZExWeldSymbolData& data)
{
    // The symbol must have a weld state. _Execute checks that for a symbol it was given, and
    // MakeWeldSymbol creates its own with one.
    data.ApplyTo(*symbol.GetState<ZExWeldState>());
    return KYxComponent::Of(symbol)->Update();
}

JAxResult MakeWeldSymbol(KYxAssembly& assembly, const ZExWeldSymbolData& data)
{
    // An empty list and a null first weld end the same way, with no symbol made. Further welds in
    // the list don't affect where the symbol goes.
    const TQuRef<KYxWeldFeature> weld = data.consumedFeatures.empty() ? nullptr : data.consumedFeatures.front();
    if (!weld)
        return JAxResult(MSG_WELD_GONE);
    PkGePoint3d point;
    // Gives both the reference that the symbol hangs on and, through the argument, the point it is
    // placed at.
    const KYxWorkReference anchor = weld->GetAnchor(point);
    if (!anchor.node)
        return JAxResult(MSG_WELD_LOST_GEOMETRY);
    constexpr double kAway = 3, kAside = 0.5;
    const auto [start, end] = weld->GetSeam().front();
    const double enlargement = ZEx3daView::OfActiveView(*TQu::DatabaseOf(weld)).GetEnlargement();
    // The text stands off by three times the outward vector and by half a unit along the first
    // piece of the seam, both scaled by the view's enlargement. With an enlargement of 2 that
    // makes factors of 6 and 1.
    const PkGePoint3d text = point + (weld->GetOutside() * kAway + (end - start).normal() * kAside) * enlargement;
    TQuRef<ZEx3DAnnotation> symbol;
    if (const JAxResult error = ZEx3DAnnotation::Create(
            assembly, {}, {.state = L"ZExWeldState", .references = {anchor}, .points = {point}, .textPoint = text},
            &symbol);
        error.IsError())
        return error;
    // Create was told only where the symbol stands; what it says is applied here, followed by the
    // update.
    return SetWeldSymbol(*symbol, data);
}

// The prefix keeps the sides apart: the size of one is ArrowSize, that of the other OtherSize.
void ExchangeSymbolSide(ZOxRequestArguments& arguments, const std::wstring& which, ZExWeldSymbolData::Side& side)
{
    const auto exchange = [&](const wchar_t* name, auto& value) { arguments.Optional(which + name, value); };
    exchange(L"Type", side.type);
    exchange(L"Contour", side.contour);
    exchange(L"Brazed", side.isBrazed);
    exchange(L"Prefix", side.prefix);
    exchange(L"SmallLeg", side.smallLeg);
    exchange(L"Size", side.size);
    exchange(L"Length", side.length);
    exchange(L"Pitch", side.pitch);
    exchange(L"Number", side.number);
    exchange(L"Spacing", side.spacing);
    exchange(L"Thickness", side.thickness);
    exchange(L"Method", side.method);
    exchange(L"Angle", side.angle);
    exchange(L"Gap", side.gap);
    exchange(L"Secondary", side.hasSecondary);
    exchange(L"SecondarySmallLeg", side.secondarySmallLeg);
    exchange(L"SecondarySize", side.secondarySize);
    exchange(L"SecondaryLength", side.secondaryLength);
    exchange(L"SecondaryPitch", side.secondaryPitch);
    exchange(L"SecondaryNumber", side.secondaryNumber);
    exchange(L"SecondarySpacing", side.secondarySpacing);
    exchange(L"SecondaryMethod", side.secondaryMethod);
    exchange(L"SecondaryContour", side.secondaryContour);
    exchange(L"Link", side.link);
    // A weld that is still to be made can't be named as a link, so this flag stands for it until
    // QVxWeldFeatureReq has created it.
    exchange(L"LinkToNewWeld", side.isLinkedToNewWeld);
}

// For a new weld these names share the transcript with the weld's own arguments, so they must not
// clash: Size is the weld's leg, ArrowSize the symbol's.
void ExchangeSymbolData(ZOxRequestArguments& arguments, ZExWeldSymbolData& data)
{
    arguments.Optional(L"Welds", data.consumedFeatures);
    arguments(L"Standard", data.standard);
    arguments.Optional(L"IdentLine", data.identLineType);
    arguments.Optional(L"Stagger", data.staggerType);
    arguments.Optional(L"Spacer", data.hasSpacer);
    arguments.Optional(L"Note", data.hasNote);
    arguments.Optional(L"FieldWeld", data.isFieldWeld);
    arguments.Optional(L"AllAround", data.allAround);
    arguments.Optional(L"TailNote", data.tailNote);
    arguments.Optional(L"PresetId", data.presetId);
    arguments.Optional(L"PresetName", data.presetName);
    ExchangeSymbolSide(arguments, L"Arrow", data.arrowSide);
    ExchangeSymbolSide(arguments, L"Other", data.otherSide);
}

} // namespace

QVxWeldingSymbolReq::QVxWeldingSymbolReq() : ZOxChangeRequest(MSG_QV_WELDING_SYMBOL, TQU_CHANGES_MODEL) {}

QVxWeldingSymbolReq::QVxWeldingSymbolReq(const ZExWeldSymbolData& data) : QVxWeldingSymbolReq()
{
    m_data = data;
}

QVxWeldingSymbolReq::QVxWeldingSymbolReq(const TQuRef<ZEx3DAnnotation>& symbol, const ZExWeldSymbolData& data)
    : QVxWeldingSymbolReq(data)
{
    m_symbol = symbol;
}

void QVxWeldingSymbolReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.Optional(L"Annotation", m_symbol);
    ExchangeSymbolData(arguments, m_data);
}

JAxResult QVxWeldingSymbolReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document->GetTQuDb());
    // A given symbol is changed in place, so a missing assembly matters only when a new one is
    // made. An annotation without a weld state is reported as gone.
    if (m_symbol)
        return m_symbol->GetState<ZExWeldState>() ? SetWeldSymbol(*m_symbol, m_data) : JAxResult(MSG_QV_OBJECT_GONE);
    return assembly ? MakeWeldSymbol(*assembly, m_data) : JAxResult(MSG_QV_NO_ASSEMBLY);
}

// --- Welds -----------------------------------------------------------------------------------------------------------

QVxWeldFeatureReq::QVxWeldFeatureReq() : ZOxChangeRequest(MSG_QV_FILLET_WELD, TQU_CHANGES_MODEL) {}

QVxWeldFeatureReq::QVxWeldFeatureReq(const KYxWeldDefinition& definition, const QVxWeldPicks& picks,
                                     const std::optional<ZExWeldSymbolData>& symbol)
    : QVxWeldFeatureReq()
{
    m_definition = definition;
    m_picks = picks;
    m_symbol = symbol;
}

// Passes no symbol on. An edit returns from _Execute before the part that makes one.
QVxWeldFeatureReq::QVxWeldFeatureReq(const TQuRef<KYxWeldFeature>& weld, const KYxWeldDefinition& definition,
                                     const QVxWeldPicks& picks)
    : QVxWeldFeatureReq(definition, picks)
{
    m_edited = weld;
}

// The constructor passes the fillet identity before the kind is known, so the real one is worked
// out here. Editing comes before the kind: an edited groove weld gives MSG_QV_EDIT_WELD.
JAxStringResource QVxWeldFeatureReq::GetRequestIdentity() const
{
    return m_edited                                           ? MSG_QV_EDIT_WELD
           : m_definition.kind == KYxWeldDefinition::Groove   ? MSG_QV_GROOVE_WELD
           : m_definition.kind == KYxWeldDefinition::Cosmetic ? MSG_QV_COSMETIC_WELD
                                                              : MSG_QV_FILLET_WELD;
}

void QVxWeldFeatureReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // The geometry in the definition isn't exchanged, since _Execute fills it from the picks.
    KYxWeldDefinition& weld = m_definition;
    arguments.Optional(L"Weld", m_edited);
    arguments(L"Kind", weld.kind);
    // One pick takes three names, such as FromPath, From and FromEntity. In the lists the number
    // comes before the suffix, as in First2Path.
    const auto exchangePick = [&](const std::wstring& name, QVxWeldPick& pick) {
        arguments.Optional(name + L"Path", pick.path);
        arguments.Optional(name, pick.reference.node);
        arguments.Optional(name + L"Entity", pick.reference.entity);
    };
    arguments.List(L"First", m_picks.first,
                   [&](QVxWeldPick& pick, const std::wstring& number) { exchangePick(L"First" + number, pick); });
    arguments.List(L"Second", m_picks.second,
                   [&](QVxWeldPick& pick, const std::wstring& number) { exchangePick(L"Second" + number, pick); });
    exchangePick(L"From", m_picks.from);
    exchangePick(L"To", m_picks.to);
    exchangePick(L"Direction", m_picks.fillDirection);

    // Listed in the order of KYxWeldValue, as the index pairs a name with its value. The assertion
    // checks the count, not the order.
    static constexpr const wchar_t* kValues[] = {L"SmallLeg",  L"Size",       L"ContourOffset", L"Length",
                                                 L"Spacing",   L"Number",     L"Pitch",         L"StartOffset",
                                                 L"EndOffset", L"BeadLength", L"Area"};
    static_assert(std::size(kValues) == size_t(KYxWeldValue::Count));
    for (size_t i = 0; i < weld.values.size(); ++i)
        arguments.Optional(kValues[i], weld.values[i]);
    // A fresh definition supplies the contour's default, so that it stays the one
    // KYxWeldDefinition starts with.
    const KYxWeldDefinition usual;
    arguments.Optional(L"BeadContour", weld.contour, usual.contour);
    arguments.Optional(L"Throat", weld.isThroatGiven);
    arguments.Optional(L"Extent", weld.extent);
    arguments.Optional(L"Flipped", weld.isFlipped);
    arguments.Optional(L"FullFace1", weld.isFullFace1);
    arguments.Optional(L"FullFace2", weld.isFullFace2);
    arguments.Optional(L"IgnoreLoops", weld.ignoresInternalLoops);
    arguments.Optional(L"RadialFill", weld.isRadialFill);
    arguments.Optional(L"Chain", weld.isAutomaticChain);
    arguments.Optional(L"Loop", weld.isLoopSelection);

    bool hasSymbol = m_symbol.has_value();
    arguments.Optional(L"Symbol", hasSymbol);
    // Reading can turn the flag on while there is no symbol yet, so an empty one is made for the
    // exchange below to fill. When writing, the flag already agrees with m_symbol.
    if (hasSymbol && !m_symbol)
        m_symbol.emplace();
    if (m_symbol)
        ExchangeSymbolData(arguments, *m_symbol);
}

JAxResult QVxWeldFeatureReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document->GetTQuDb());
    if (!assembly)
        return JAxResult(MSG_QV_NO_ASSEMBLY);
    // Finds what a pick means in this assembly: the path leads to the component, and the node is
    // replaced by the one that stands for it there. The pick itself stays as it was.
    const auto see = [&](const QVxWeldPick& pick) {
        KYxWorkReference reference = pick.reference;
        reference.node = assembly->GetOccurrenceNode(KYxOccurrencePath(pick.path), reference.node, reference.entity);
        return reference;
    };
    KYxWeldDefinition definition = m_definition; // the transcript tells what was picked
    // The transforms append, so geometry that came with the definition would otherwise remain
    // beside the resolved picks.
    definition.first.clear();
    definition.second.clear();
    std::ranges::transform(m_picks.first, std::back_inserter(definition.first), see);
    std::ranges::transform(m_picks.second, std::back_inserter(definition.second), see);
    definition.from = see(m_picks.from);
    definition.to = see(m_picks.to);
    definition.fillDirection = see(m_picks.fillDirection);
    if (m_edited) {
        m_weld = m_edited;
        // Compared ahead of Edit, while the weld still has its former contour. Annotations that
        // aren't weld symbols have no such state and are passed over.
        if (definition.contour != m_edited->GetDefinition().contour)
            for (const TQuRef<ZEx3DAnnotation>& each : assembly->GetFollowers<ZEx3DAnnotation>())
                if (const auto symbol = each->GetState<ZExWeldState>())
                    symbol->FollowContour(m_edited, definition.contour);
        return m_edited->Edit(definition);
    }
    // Without a wanted symbol this also returns the success of Create, and m_weld is set by then.
    if (const JAxResult error = KYxWeldFeature::Create(assembly, definition, &m_weld); error.IsError() || !m_symbol)
        return error;
    // A copy, because the request may run again after a preview. Changing m_symbol would leave the
    // earlier weld in its list and the flags used up.
    ZExWeldSymbolData symbol = *m_symbol;
    // In front, since MakeWeldSymbol anchors the symbol to the first weld.
    symbol.consumedFeatures.insert(symbol.consumedFeatures.begin(), m_weld);
    for (ZExWeldSymbolData::Side* side : {&symbol.arrowSide, &symbol.otherSide})
        if (std::exchange(side->isLinkedToNewWeld, false))
            side->link = m_weld;
    return MakeWeldSymbol(*assembly, symbol);
}
