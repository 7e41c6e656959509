/*
 * Turns the sizes of a hole or slot into the text of a note, and keeps these sizes in step with
 * the model. Follow takes the annotation's first reference, finds the hole at that edge through
 * HoleEdge and stores its sizes, counts, parameters and type; the 3D note then adds the units of
 * the hole's document. GetFormattedText doesn't look at the model's faces again: it takes a format
 * and replaces its tokens by what SizeWriter makes of the stored sizes with the settings and the
 * style. BuildDisplayList draws the result with its leader.
 */
#include "Ze/Annotation/HoleNoteState.h"

#include "QOBSrv/Parser.h"
#include "Vy-Qoj/Topology.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/DimensionStyle.h"
#include "Ze/SizeText.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Component/Component.h"
#include "ky/Description.h"
#include "ky/Part/Body.h"
#include "ky/Part/HoleFactory.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <set>
#include <tuple>

TQU_META_IMPL(ZExHoleNoteState, ZExSymbolState)
TQU_META_IMPL(ZEx3daHoleNoteState, ZExHoleNoteState)
TQU_META_IMPL(ZEx3daThreadNoteState, ZEx3daHoleNoteState)

ZExHoleNoteState::ZExHoleNoteState() = default;
ZEx3daHoleNoteState::ZEx3daHoleNoteState() = default;
ZEx3daThreadNoteState::ZEx3daThreadNoteState() = default;

namespace {
ZExDimensionStyleWrapper GetStyle(const ZExHoleNoteState& note)
{
    // The wrapper takes a reference that isn't const, hence the cast; the callers here only read
    // through it.
    return ZExDimensionStyleWrapper(TQuRef<TQuIDed>(const_cast<ZExHoleNoteState*>(&note)));
}
} // namespace

const ZExNoteSettings& ZExHoleNoteState::GetSettings() const
{
    return m_hasSettings ? m_settings.Get() : GetStyle(*this).GetData().notes;
}

void ZExHoleNoteState::SetSettings(const ZExNoteSettings& settings)
{
    // Settings equal to the style's aren't kept as the note's own, so the note goes on following
    // the style when that changes. The member is then reset to the defaults, and GetSettings
    // doesn't read it.
    m_hasSettings = settings != GetStyle(*this).GetData().notes;
    m_settings = m_hasSettings ? settings : ZExNoteSettings();
}

ZExUnitUtil::ELengthUnit ZExHoleNoteState::GetLengthUnit() const
{
    return GetStyle(*this).GetLengthUnit();
}

ZExUnitUtil::ELengthUnit ZEx3daHoleNoteState::GetLengthUnit() const
{
    // Sizes are written in the units of the part or of the style, never a mixture:
    // GetFormattedText asks this override once for all lengths of the note.
    return UsesPartUnits() ? GetOwnLengthUnit() : ZExHoleNoteState::GetLengthUnit();
}

namespace {
KYxUnitSystem GetUnits(const TQuDatabase* document)
{
    const TQuRef<KYxUnitManager> units = document ? KYxUnitManager::Of(*document) : nullptr;
    return units ? units->System() : KYxUnitSystem();
}

ZExUnitUtil::ELengthUnit GetLengthUnitOf(const TQuDatabase* document)
{
    const double factor = GetUnits(document).InstanceLength()->InternalFactor();
    for (int i = ZExUnitUtil::Centimeter; i <= ZExUnitUtil::Kilometer; ++i) {
        const auto unit = ZExUnitUtil::ELengthUnit(i);
        // The factors are floating point, so they may differ by a billionth of the factor: for 0.1
        // by less than 1e-10. A document whose unit matches none of the range gets millimetres.
        if (std::abs(ZExUnitUtil::GetTransientDefaultLengthUnit(unit)->InternalFactor() - factor) < factor * 1e-9)
            return unit;
    }
    return ZExUnitUtil::Millimeter;
}

ZEx3daHoleNoteState::EAngleUnit GetAngleUnitOf(const TQuDatabase* document)
{
    // Radians are the internal unit, so their factor is exactly 1. Whatever else the document has
    // is written in degrees.
    return GetUnits(document).InstanceAngle()->InternalFactor() == 1 ? ZEx3daHoleNoteState::Radians
                                                                     : ZEx3daHoleNoteState::Degrees;
}
} // namespace

ZExUnitUtil::ELengthUnit ZEx3daHoleNoteState::GetOwnLengthUnit() const
{
    // The note's own choice comes first, then the unit of the component that the hole is in, then
    // that of the note's document. A negative number means that nothing is set, and the next one
    // is asked.
    for (const int unit : {m_lengthUnit.Get(), m_componentLengthUnit.Get()})
        if (unit >= 0)
            return ZExUnitUtil::ELengthUnit(unit);
    return GetLengthUnitOf(TQu::DatabaseOf(this));
}

ZEx3daHoleNoteState::EAngleUnit ZEx3daHoleNoteState::GetOwnAngleUnit() const
{
    for (const int unit : {m_angleUnit.Get(), m_componentAngleUnit.Get()})
        if (unit >= 0)
            return EAngleUnit(unit);
    return GetAngleUnitOf(TQu::DatabaseOf(this));
}

void ZEx3daHoleNoteState::Follow(const ZEx3DAnnotation& annotation)
{
    // The base class reads the sizes; only the units are added here. When no hole is found, the
    // component's units stay as they were last read, just as the sizes do.
    ZExHoleNoteState::Follow(annotation);
    const std::vector<KYxWorkReference>& references = annotation.GetReferences();
    const auto hole = references.empty() ? std::nullopt : FindHole(references.front());
    if (!hole)
        return;
    const TQuDatabase* const part = TQu::DatabaseOf(hole->diameter);
    // The database of the diameter's parameter tells where the hole was made. For a hole of the
    // note's own document -1 is stored, which lets GetOwnLengthUnit and GetOwnAngleUnit go on to
    // that document and so notice when its units change.
    const bool isOfComponent = part != TQu::DatabaseOf(this);
    m_componentLengthUnit = isOfComponent ? GetLengthUnitOf(part) : -1;
    m_componentAngleUnit = isOfComponent ? GetAngleUnitOf(part) : -1;
}

namespace {
// Writes sizes with their tolerances, as the settings want those of a type.
class SizeWriter
{
public:
    // The writer keeps references to the style's data and to the settings, so both must outlive
    // it. The two switches that differ between holes and slots are read once here.
    SizeWriter(const ZExDimensionStyleWrapper& style, const ZExNoteSettings& settings, int type, bool isSlot,
               ZExUnitUtil::ELengthUnit unit, bool isInRadians)
        : m_style(style.GetData()), m_settings(settings), m_type(type),
          m_isGlobal(settings.Get(
              int(isSlot ? ZExNoteSetting::SlotUseGlobalPrecision : ZExNoteSetting::HoleUseGlobalPrecision), type)),
          m_usesPart(
              settings.Get(int(isSlot ? ZExNoteSetting::SlotUseTolerance : ZExNoteSetting::HoleUseTolerance), type)),
          m_display(style.GetUnitDisplaySettings()),
          m_length(ZExUnitUtil::GetTransientDefaultLengthUnit(unit)->InternalFactor()), m_isInRadians(isInRadians)
    {
    }

    // The parameter is that of the size; it may be null.
    std::wstring Write(double size, ZExNoteValue value, const TQuRef<KYxReal>& parameter) const
    {
        using Attribute = ZExNoteAttribute;
        const bool isAngle = ZExNoteSettings::IsAngle(value);
        // How many radians the written unit has: with pi / 180 an angle of 1.5708 is 90 degrees.
        const double ofAngles = m_isInRadians ? 1 : M_PI / 180;
        // The global switch takes the precision of the value and of its alternate from the style.
        // The precisions of the tolerances come from the note's settings in either case.
        return ZExWriteSize({.value = size,
                             .unit = isAngle ? ofAngles : m_length,
                             .isAngle = isAngle,
                             .tolerance = GetTolerance(value, parameter),
                             .precision = !m_isGlobal ? GetPrecision(value, Attribute::Precision)
                                          : isAngle   ? ZExPrecision{m_style.angularPrecision}
                                                      : GetGlobalPrecision(),
                             .tolerancePrecision = int(Get(value, Attribute::TolPrecision)),
                             .alternatePrecision = m_isGlobal ? ZExPrecision{m_style.alternatePrecision,
                                                                             m_style.isAlternatePrecisionFraction}
                                                              : GetPrecision(value, Attribute::AltPrecision),
                             .alternateTolerancePrecision = int(Get(value, Attribute::AltTolPrecision))},
                            m_style, m_display);
    }

private:
    double Get(ZExNoteValue value, ZExNoteAttribute attribute) const
    {
        return m_settings.Get(ZExNoteSettings::GetNumber(value, attribute), m_type);
    }
    ZExPrecision GetGlobalPrecision() const { return {m_style.linearPrecision, m_style.isLinearPrecisionFraction}; }
    ZExPrecision GetPrecision(ZExNoteValue value, ZExNoteAttribute attribute) const
    {
        return {int(Get(value, attribute)),
                m_settings.IsFraction(ZExNoteSettings::GetNumber(value, attribute), m_type)};
    }
    ZExTolerance GetTolerance(ZExNoteValue value, const TQuRef<KYxReal>& parameter) const
    {
        // With the part's tolerances in use, the settings' own aren't asked, even if there is no
        // parameter: the size is then written without a tolerance. This is so for holes of another
        // document, whose parameters Follow doesn't keep.
        if (m_usesPart && !ZExNoteSettings::IsFreeOfPart(value))
            return parameter ? ZExTolerance::Of(*parameter) : ZExTolerance();
        if (!Get(value, ZExNoteAttribute::HasTolerance))
            return {};
        return {int(Get(value, ZExNoteAttribute::TolMethod)),
                KYxStandardToleranceTables::Deviations{Get(value, ZExNoteAttribute::Upper),
                                                       Get(value, ZExNoteAttribute::Lower)}};
    }

    const ZExDimensionStyleData& m_style;
    const ZExNoteSettings& m_settings;
    const int m_type;
    const bool m_isGlobal;
    const bool m_usesPart; // its tolerances
    const KYxUnitDisplaySettings m_display;
    const double m_length; // of the unit
    const bool m_isInRadians;
};

void ReplaceAll(std::wstring& text, const std::wstring& token, const std::wstring& value)
{
    // The search goes on behind the inserted value, so a value that contains its own token can't
    // keep the loop running. The token must not be empty, as that would be found at every place
    // without end.
    for (size_t at = text.find(token); at != text.npos; at = text.find(token, at + value.size()))
        text.replace(at, token.size(), value);
}
} // namespace

// A hole and a slot share the fields, and so do a counterbore and a countersink, which are both
// the head. The format of the note decides which of these tokens appear. What has no field gives
// 0, which the text treats as a size that isn't there.
double ZExHoleNoteState::GetSize(ZExNoteValue value) const
{
    using Value = ZExNoteValue;
    switch (value) {
    case Value::HoleDia:
    case Value::SlotWidth:
        return m_sizes->diameter;
    case Value::SlotLength:
        return m_sizes->length;
    case Value::HoleDepth:
    case Value::SlotDepth:
        return m_sizes->depth;
    case Value::HoleCBore:
    case Value::HoleCSink:
    case Value::SlotCBoreWidth:
    case Value::SlotCSinkWidth:
        return m_sizes->headDiameter;
    case Value::SlotCBoreLength:
    case Value::SlotCSinkLength:
        return m_sizes->headLength;
    case Value::HoleCBoreDepth:
    case Value::HoleCSinkDepth:
    case Value::SlotCBoreDepth:
    case Value::SlotCSinkDepth:
        return m_sizes->headDepth;
    case Value::HoleCSinkAngle:
    case Value::SlotCSinkAngle:
        return m_sizes->headAngle;
    case Value::HoleThreadDepth:
        return m_sizes->threadDepth;
    case Value::HoleTapDrillDia:
        return m_sizes->tapDrillDiameter;
    default:
        return 0;
    }
}

KYxFormattedText ZExHoleNoteState::GetFormattedText() const
{
    using Style = ZExDimensionStyle;
    using Value = ZExNoteValue;
    const ZExNoteSettings& settings = GetSettings();
    const ZExDimensionStyleWrapper style = GetStyle(*this);
    const SizeWriter writer(style, settings, m_isSlot ? int(m_slotType) : int(m_holeType), m_isSlot, GetLengthUnit(),
                            IsInRadians());
    const auto write = [&](Value ofHole, Value ofSlot) {
        const Value value = m_isSlot ? ofSlot : ofHole;
        const double size = GetSize(value);
        // A size of 0 is one that the hole doesn't have; its token vanishes instead of becoming a
        // written zero.
        if (size == 0)
            return std::wstring();
        const auto parameter = m_parameters->find(value);
        return writer.Write(size, value, parameter == m_parameters->end() ? nullptr : parameter->second);
    };
    const Sizes& sizes = m_sizes;
    const auto counted =
        m_isSlot ? ZExNoteSetting::SlotQtyVariableDefinition : ZExNoteSetting::HoleQtyVariableDefinition;
    // The count is either that of the hole's feature or that of equal holes in the face, as the
    // settings say. Both were counted by Follow, so the switch works without the model.
    const int quantity =
        int(settings.Get(int(counted), 0)) == ZExDimStyle::eHolesOfFace ? sizes.quantityOnFace : sizes.quantity;
    // These widths are written once for two tokens each, so a format may name the hole's or the
    // slot's and gets the same text.
    const std::wstring width = write(Value::HoleDia, Value::SlotWidth),
                       cboreWidth = write(Value::HoleCBore, Value::SlotCBoreWidth),
                       csinkWidth = write(Value::HoleCSink, Value::SlotCSinkWidth);
    // What our holes don't have is left out.
    const std::pair<std::wstring, std::wstring> values[] = {
        {Style::GetHoleDiaToken(), width},
        {Style::GetSlotWidthToken(), width},
        {Style::GetSlotLengthToken(), write(Value::SlotLength, Value::SlotLength)},
        {Style::GetHoleDepthToken(), write(Value::HoleDepth, Value::SlotDepth)},
        {Style::GetHoleCBDiaToken(), cboreWidth},
        {Style::GetSlotCBWidthToken(), cboreWidth},
        {Style::GetSlotCBLengthToken(), write(Value::SlotCBoreLength, Value::SlotCBoreLength)},
        {Style::GetHoleCBDepthToken(), write(Value::HoleCBoreDepth, Value::SlotCBoreDepth)},
        {Style::GetHoleCSDiaToken(), csinkWidth},
        {Style::GetSlotCSWidthToken(), csinkWidth},
        {Style::GetSlotCSLengthToken(), write(Value::SlotCSinkLength, Value::SlotCSinkLength)},
        {Style::GetHoleCSAngleToken(), write(Value::HoleCSinkAngle, Value::SlotCSinkAngle)},
        {Style::GetHoleCSDepthToken(), write(Value::HoleCSinkDepth, Value::SlotCSinkDepth)},
        {Style::GetHoleThreadDesignationToken(), sizes.thread},
        {Style::GetHoleThreadDepthToken(), write(Value::HoleThreadDepth, Value::HoleThreadDepth)},
        {Style::GetHoleTapDrillDiaToken(), write(Value::HoleTapDrillDia, Value::HoleTapDrillDia)},
        {Style::GetHoleQuantityToken(), std::to_wstring(quantity)},
        {Style::GetHoleThreadPitchToken(), {}},
        {Style::GetHoleThreadCustomDesignationToken(), {}},
        {Style::GetHoleThreadClassToken(), {}},
        {Style::GetHoleThreadDirectionToken(), {}},
        {Style::GetHoleDrillPointToken(), {}},
        {Style::GetHoleFastenerTypeToken(), {}},
        {Style::GetHoleFastenerSizeToken(), {}},
        {Style::GetHoleFastenerFitToken(), {}},
    };
    const bool isUsual = m_usesDefault || m_format->empty(); // or nobody could find the note again
    KYxFormattedText text{.value = !isUsual   ? m_format.Get()
                                   : m_isSlot ? Style::GetDefaultSlotFormat(m_slotType)
                                              : Style::GetDefaultHoleFormat(m_holeType),
                          .defaultFont = m_font};
    // The quantity note goes in before the values because it can contain the quantity token
    // itself, which the loop below then fills in. It isn't escaped, as it may have font codes,
    // which ReplaceFonts changes too.
    ReplaceAll(
        text.value, Style::GetHoleQuantityNoteToken(),
        settings.GetText(m_isSlot ? ZExNoteSetting::SlotQuantityNoteStr : ZExNoteSetting::HoleQuantityNoteStr, 0));
    // Values are plain text, so their special characters are escaped, or the parser would take
    // them for codes.
    for (const auto& [token, value] : values)
        ReplaceAll(text.value, token, QOBxBaseUtil::EscapeSpecialChars(value));
    return text;
}

uint32_t ZExHoleNoteState::GetLeaderTag(ZExLeaderNodeTree::EPart part, int) const
{
    constexpr uint32_t kElbow = 2, kLine = 4, kAnchor = 10;
    // Whatever is neither the anchor nor the leader line gets the elbow's tag. The index isn't
    // used, so parts of one kind share their tag.
    return part == ZExLeaderNodeTree::AnchorPoint ? kAnchor : part == ZExLeaderNodeTree::LeaderLine ? kLine : kElbow;
}

void ZExHoleNoteState::BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    AddTextWithLeader(list, place, GetFormattedText(), m_look);
}

namespace {
// An edge of a body, with what there is to know of the holes around it.
class HoleEdge
{
public:
    // The reference names a body itself or an occurrence of one in an assembly. If it is neither,
    // the members stay empty: without faces GetHole finds nothing, and Find, which needs the
    // component, isn't reached.
    explicit HoleEdge(const KYxWorkReference& edge)
    {
        auto body = TQuRefCast<KYxBody>(edge.node);
        if (const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(edge.node))
            body = TQuRefCast<KYxBody>(elsewhere->GetNode());
        if (!body)
            return;
        m_component = KYxComponent::Of(*body);
        // FindEntity gets the address of the body and may change it, so the geometry is taken only
        // afterwards.
        m_faces = vyx::get_all_faces(body->FindEntity(edge.entity, nullptr, &body));
        m_body = body->GetGeometry();
        // GetHole takes the first face that belongs to a hole, so where two holes meet in an edge
        // the one of the later feature wins.
        std::ranges::sort(m_faces, std::greater(), &vyx::get_feature); // the newest first
    }

    std::optional<KYxFeatureHoleDimInfo> GetHole() const
    {
        for (const VYxFACE& face : m_faces)
            if (const auto hole = Find(face))
                return hole;
        return std::nullopt;
    }

    // With the copies that patterns have made of it.
    int CountHolesOfFeature() const
    {
        // The parameters themselves are compared here, not their values: another feature's hole
        // with a diameter of its own doesn't count, even if it is equally wide.
        return Count({m_body}, [](auto& one, auto& other) { return one.diameter == other.diameter; });
    }
    // Those that begin in the face beside the hole. An edge inside of it is beside none.
    int CountEqualHolesOfFace() const
    {
        // Gathers the edges of the faces at this edge that aren't a hole's; Count then looks at
        // the faces on both sides of them. With four equal holes in the top of a plate, the rim of
        // one leads to the top face, its edges lead to all four, and the result is 4. An edge
        // inside the hole gathers nothing, and the maximum makes that 1.
        std::vector<VYxENTITY> around;
        for (const VYxFACE& face : m_faces)
            if (!Find(face))
                std::ranges::copy(vyx::get_all_edges(face), std::back_inserter(around));
        return std::max(1, Count(around, [](auto& one, auto& other) {
                            // An internal parameter stands for a size that the hole doesn't have,
                            // such as the depth of a through hole. Two holes that both lack it
                            // agree whatever the values are, and one that lacks it never equals
                            // one that has it. Real sizes must have exactly the same value.
                            const auto isEqual = [](const TQuRef<KYxReal>& size, const TQuRef<KYxReal>& same) {
                                return size->IsInternalParameter() == same->IsInternalParameter() &&
                                       (size->IsInternalParameter() || size->GetValue() == same->GetValue());
                            };
                            return isEqual(one.diameter, other.diameter) && isEqual(one.depth, other.depth) &&
                                   isEqual(one.counterboreDiameter, other.counterboreDiameter) &&
                                   isEqual(one.counterboreDepth, other.counterboreDepth);
                        }));
    }

private:
    std::optional<KYxFeatureHoleDimInfo> Find(const VYxFACE& face) const
    {
        // Which faces are a hole's is known to the factory that another module registers. While
        // there is none, no face counts as one.
        const auto* const holes = TQu::StaticInterfaceSet().Find<QOxHoleFactory>(JAxGuidForQOxHoleFactory);
        const auto info = holes ? holes->GetHoleInfo(face, *m_component) : std::nullopt;
        return info ? std::optional(info->values) : std::nullopt;
    }

    template <class IsSame> int Count(const std::vector<VYxENTITY>& entities, const IsSame& isSame) const
    {
        const std::optional<KYxFeatureHoleDimInfo> own = GetHole();
        // A hole can have several faces, and a face is met again from each of its edges. The set
        // keeps one entry for all of these: a bore with a counterbore and its step counts once,
        // while each copy in a pattern has a number of its own and counts separately.
        std::set<std::tuple<uint32_t, uint32_t, TQuRef<KYxReal>>> holes; // who made it, which copy it is, and of what
        // If this edge has no hole itself, there is nothing to compare with and the count is 0.
        for (const VYxENTITY& entity : entities)
            for (const VYxFACE& face : vyx::get_all_faces(entity))
                if (const auto hole = Find(face); hole && own && isSame(*own, *hole))
                    holes.emplace(vyx::get_feature(face), vyx::get_copy(face), hole->diameter);
        return int(holes.size());
    }

    TQuRef<KYxComponent> m_component;
    VYxBODY m_body;
    std::vector<VYxFACE> m_faces;
};
} // namespace

std::optional<KYxFeatureHoleDimInfo> ZExHoleNoteState::FindHole(const KYxWorkReference& edge)
{
    return HoleEdge(edge).GetHole();
}

bool ZExHoleNoteState::CanFollow(const ZEx3DAnnotation& annotation) const
{
    const std::vector<KYxWorkReference>& references = annotation.GetReferences();
    // A note whose diameter was never read can't lose its hole, so it always may follow. Any other
    // needs a hole at its first reference.
    const bool hasRead = m_sizes->diameter > 0; // threads on shafts have no hole from the start
    return !hasRead || (!references.empty() && FindHole(references.front()));
}

// Without a reference or a hole everything stays as last read, so the note keeps its text when the
// edge is gone.
void ZExHoleNoteState::Follow(const ZEx3DAnnotation& annotation)
{
    const std::vector<KYxWorkReference>& references = annotation.GetReferences();
    if (references.empty())
        return;
    const HoleEdge edge(references.front());
    const std::optional<KYxFeatureHoleDimInfo> hole = edge.GetHole();
    if (!hole)
        return;
    const bool hasHead = !hole->counterboreDiameter->IsInternalParameter();
    // Starts from the old sizes, as the hole's information gives only some of them: thread, slot
    // lengths and the head's angle are kept.
    Sizes sizes = m_sizes;
    sizes.diameter = hole->diameter->GetValue();
    sizes.depth = hole->depth->GetValue();
    sizes.headDiameter = hasHead ? hole->counterboreDiameter->GetValue() : 0;
    // Zero takes the head out of the text, also when the hole had one before.
    sizes.headDepth = hasHead ? hole->counterboreDepth->GetValue() : 0;
    sizes.quantity = edge.CountHolesOfFeature();
    sizes.quantityOnFace = edge.CountEqualHolesOfFace();
    m_sizes = sizes;
    // The map starts empty, so parameters of an earlier hole don't stay behind. GetShown and the
    // part's tolerances depend on it.
    std::map<ZExNoteValue, TQuRef<KYxReal>> parameters;
    if (TQu::DatabaseOf(hole->diameter) == TQu::DatabaseOf(&annotation)) { // no file keeps what is another's
        parameters = {{ZExNoteValue::HoleDia, hole->diameter}, {ZExNoteValue::HoleDepth, hole->depth}};
        if (hasHead) {
            parameters[ZExNoteValue::HoleCBore] = hole->counterboreDiameter;
            parameters[ZExNoteValue::HoleCBoreDepth] = hole->counterboreDepth;
        }
    }
    m_parameters = std::move(parameters);
    // The head decides before the depth is looked at. Without one, an internal depth parameter
    // means that the hole goes through. The type selects both the default format and the column of
    // the settings.
    m_holeType = hasHead                              ? ZExDimStyle::eBlindCounterbore
                 : hole->depth->IsInternalParameter() ? ZExDimStyle::eThroughHole
                                                      : ZExDimStyle::eBlindHole;
}

std::function<void()> ZExHoleNoteState::ReadNominalSizes()
{
    // The sizes are copied now and put back when the function is called, whatever Follow has
    // stored in between. Type and parameters aren't restored. The function holds a plain pointer
    // to the note, which must still exist then.
    return [this, sizes = m_sizes.Get()] { m_sizes = sizes; };
}

std::vector<TQuRef<KYxNode>> ZExHoleNoteState::GetShown() const
{
    // Only parameters of the annotation's own document are in the map, so a note on another
    // document's hole names none.
    std::vector<TQuRef<KYxNode>> shown;
    for (const auto& [value, parameter] : m_parameters.Get())
        shown.push_back(parameter);
    return shown;
}

void ZExHoleNoteState::ReplaceFonts(const std::function<int(int font)>& replace)
{
    // Fonts are named by number in three places: in the format, in the two quantity notes and as
    // the default font. All must change together, or the text would mix old and new numbers.
    m_format = QOBxParser::ReplaceFonts(m_format.Get(), replace);
    ZExNoteSettings settings = m_settings;
    for (const auto text : {ZExNoteSetting::HoleQuantityNoteStr, ZExNoteSetting::SlotQuantityNoteStr})
        settings.SetText(text, 0, QOBxParser::ReplaceFonts(settings.GetText(text, 0), replace));
    m_settings = settings;
    // A negative number means that no font is set, so there is nothing to replace.
    if (m_font >= 0)
        m_font = replace(m_font);
}

void ZExHoleNoteState::Describe(KYxDescription& description) const
{
    description.Add(L"high", GetHeight()).Add(L"type", m_holeType);
}
