/*
 * Turns the lengths of a sheet-metal rule, which are kept as equation texts, into parameters, and
 * tells the styles editor which styles a part follows. GetValues puts the texts in an order in
 * which they can be created, CopyToFragment makes parameters of them in a transient fragment, and
 * the state's destructor deletes them backwards. TakeEquations writes the texts back with units;
 * it looks names up in the same fragment, so it counts on the parameters being there already.
 */
#include "ZuKy/RuleStyle.h"

#include "KU/StylesUISupport.h"
#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
#include "ZuKy/Resources.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZUxSheetMetalRuleStyle, ZOxStyle)
TQU_META_IMPL(ZUxRuleStyleOverrideAttr, KYxAttribute)
TQU_META_IMPL(ZUxPrivateParameterStyleAttr, KYxAttribute)
TQU_META_IMPL(ZUxSheetMetalRuleStyleState, TQuIDed)
TQU_META_IMPL(ZUxUserSettingsAttribute, KYxAttribute)

static const KUxStyleClassFor<ZUxSheetMetalRuleStyle> s_sheetMetalRules(MSG_ZU_RULES);

bool ZUxRuleValue::Names(const std::wstring& other) const
{
    return KYxUnitEquationParser::Names(equation, other);
}

// Ties the names that equations use to the members that hold the texts. GetValues and SetValue
// both go by this table, so a length that is missing here never becomes a parameter. Its order
// also decides which of several possible values comes first.
static constexpr std::pair<const wchar_t*, std::wstring ZUxSheetMetalRuleData::*> kRuleValues[] = {
    {L"Thickness", &ZUxSheetMetalRuleData::thickness},
    {L"BendRadius", &ZUxSheetMetalRuleData::bendRadius},
    {L"BendReliefWidth", &ZUxSheetMetalRuleData::reliefWidth},
    {L"BendReliefDepth", &ZUxSheetMetalRuleData::reliefDepth},
    {L"CornerReliefSize", &ZUxSheetMetalRuleData::cornerSize},
    {L"JacobiCornerReliefSize", &ZUxSheetMetalRuleData::jacobiCornerSize},
    {L"MinimumRemnant", &ZUxSheetMetalRuleData::minimumRemnant},
    {L"TransitionRadius", &ZUxSheetMetalRuleData::transitionRadius},
    {L"GapSize", &ZUxSheetMetalRuleData::gapSize}};

std::vector<ZUxRuleValue> ZUxSheetMetalRuleData::GetValues() const
{
    std::vector<ZUxRuleValue> values, rest;
    for (const auto& [name, member] : kRuleValues)
        rest.push_back({name, this->*member});
    // True when the equation names nothing that is still waiting. A value that names itself never
    // passes.
    const auto needsNone = [&](const ZUxRuleValue& value) {
        return std::ranges::none_of(rest, [&](const ZUxRuleValue& other) { return value.Names(other.name); });
    };
    // Each search starts again at the front, since the value just taken may have freed an earlier
    // one. If BendRadius is "GapSize" and GapSize is "Thickness", Thickness is taken first,
    // BendRadius is passed over until GapSize has gone, and then it comes before TransitionRadius,
    // which names it.
    for (auto next = rest.begin(); (next = std::ranges::find_if(rest, needsNone)) != rest.end();) {
        values.push_back(std::move(*next));
        rest.erase(next);
    }
    // What is left names itself, is part of a circle or depends on one. It is kept, so that the
    // caller still gets every value and can report those that fail.
    values.insert(values.end(), rest.begin(), rest.end());
    return values;
}

void ZUxSheetMetalRuleData::SetValue(std::wstring_view name, const std::wstring& text)
{
    // A name that isn't in the table changes nothing.
    for (const auto& [each, member] : kRuleValues)
        if (name == each)
            this->*member = text;
}

ZUxSheetMetalRuleStyle::ZUxSheetMetalRuleStyle() = default;

ZUxSheetMetalRuleStyle::~ZUxSheetMetalRuleStyle() = default;

TQuRef<ZOxMaterialStyle> ZUxSheetMetalRuleStyle::GetMaterialStyle() const
{
    return TQuRefCast<ZOxMaterialStyle>(KUxStylesManager::FindStyle(*GetSegment()->GetDatabase(), GetData().material));
}

TQuRef<ZUxSheetMetalUnfoldStyle> ZUxSheetMetalRuleStyle::GetSheetMetalUnfoldStyle() const
{
    return TQuRefCast<ZUxSheetMetalUnfoldStyle>(
        KUxStylesManager::FindStyle(*GetSegment()->GetDatabase(), GetData().unfoldRule));
}

static TQuRef<ZOxStyle> FindActiveStyle(const ZUxUserSettingsAttribute& settings, const char* collection)
{
    const KUxStylesManager* const manager = KUxStylesManager::Find(*settings.GetSegment()->GetDatabase());
    // A document may have no styles manager or lack the collection; both give an empty reference,
    // as does a collection without a default style.
    const TQuRef<ZOxStylesCollection> styles = manager ? manager->FindStylesCollection(collection) : nullptr;
    return styles ? styles->GetDefaultStyle() : nullptr;
}

// Tells the styles editor by which styles the part goes.
class ZUxUserSettingsAttribute::DocSupport : public QOxStylesDocSupport, public TQuInterface
{
public:
    explicit DocSupport(const ZUxUserSettingsAttribute& settings)
        : TQuInterface(*settings.GetSegment()->GetDatabase(), JAxGuidForQOxStylesDocSupport), m_settings(settings)
    {
    }

    TQuRef<ZOxStyle> GetActiveSheetMetalRule() const override { return m_settings.GetActiveStyle(); }
    TQuRef<ZOxStyle> GetActiveSheetMetalUnfold() const override
    {
        return FindActiveStyle(m_settings, ZUxSheetMetalUnfoldStyle::c_CollectionName);
    }
    bool DoesUnfoldFollowRule() const override
    {
        const TQuRef<ZOxStyle> style = m_settings.GetRuleUnfoldStyle();
        // An empty reference means that no style was taken over from the rule, and doesn't count
        // as following, even when no style is active either.
        return style && style == GetActiveSheetMetalUnfold();
    }
    bool DoesMaterialFollowRule() const override
    {
        const TQuRef<ZOxStyle> material = m_settings.GetRuleMaterial();
        return material && material == ZOxMaterialStyle::GetActive(*m_settings.GetSegment()->GetDatabase());
    }
    bool CanExport(const ZOxStyle&, std::wstring&) const override { return true; }

private:
    const ZUxUserSettingsAttribute& m_settings;
};

// DocSupport reads the database from this attribute while it is being made, so the attribute must
// already have its segment.
ZUxUserSettingsAttribute::ZUxUserSettingsAttribute() : m_docSupport(std::make_unique<DocSupport>(*this)) {}

ZUxUserSettingsAttribute::~ZUxUserSettingsAttribute() = default;

void ZUxUserSettingsAttribute::OnErased()
{
    // Dropped before the base class handles the erasure, so that the editor's interface doesn't
    // stay behind for an erased attribute.
    m_docSupport = nullptr;
    KYxAttribute::OnErased();
}

void ZUxUserSettingsAttribute::OnRestored()
{
    KYxAttribute::OnRestored();
    // Made anew after the base class has restored the attribute, because its constructor needs the
    // segment and database.
    m_docSupport = std::make_unique<DocSupport>(*this);
}

TQuRef<ZUxSheetMetalRuleStyle> ZUxUserSettingsAttribute::GetActiveStyle() const
{
    return TQuRefCast<ZUxSheetMetalRuleStyle>(
        FindActiveStyle(*this, ZUxSheetMetalRuleStyle::GetInternalStylesCollectionNameStatic()));
}

ZUxPrivateParameterStyleAttr::ZUxPrivateParameterStyleAttr(const TQuRef<ZUxSheetMetalRuleStyle>& style)
    : m_style(this, style, "style")
{
}

ZUxRuleStyleOverrideAttr::ZUxRuleStyleOverrideAttr(const TQuRef<ZUxSheetMetalRuleStyle>& style)
    : m_style(this, style, "style")
{
}

ZUxSheetMetalRuleStyleState::ZUxSheetMetalRuleStyleState(const TQuRef<KYxFragment>& component,
                                                         const TQuRef<ZUxSheetMetalRuleStyle>& style)
    : m_style(style)
{
    // Without a component there is no fragment, and copying or taking equations then does nothing.
    // The new fragment shares the component's unit manager, so its texts are read in the same
    // units.
    if (component)
        m_fragment = TQuOwned<KYxFragment>(
            TQuNew<KYxFragment>(TQu::TransientSegment(), component->GetOwner(), component->GetUnitManager()));
}

ZUxSheetMetalRuleStyleState::~ZUxSheetMetalRuleStyleState()
{
    if (!m_fragment.get())
        return;
    // Collected first, so that deleting doesn't disturb the map that is being walked.
    std::vector<TQuRef<KYxScalar>> values;
    for (const auto& [id, value] : m_fragment->GetVariables())
        values.push_back(value);
    for (auto value = values.rbegin(); value != values.rend(); ++value) // what names others goes first
        TQuRefDeleteTarget(*value);
}

void ZUxSheetMetalRuleStyleState::CopyToFragment()
{
    if (m_style)
        CopyToFragment(m_style->GetValues());
}

// Expects the order of GetValues: an equation can only be understood once the parameters that it
// names exist. With "Thickness * 2" ahead of Thickness, the name would not be found in this
// fragment.
JAxResult ZUxSheetMetalRuleStyleState::CopyToFragment(const std::vector<ZUxRuleValue>& values)
{
    if (!m_fragment.get())
        return {};
    const KYxUnitSimple& length = m_fragment->GetUnitManager()->System().Length();
    JAxResult result;
    for (const ZUxRuleValue& value : values) {
        TQuRef<KYxReal> real;
        if (m_fragment->NewUserParameter(value.name, value.equation, length, real).IsOk())
            real->SetDocumentParameter(true);
        else if (result.IsOk())
            result = JAxResult(MSG_ZU_BROKEN_VALUE, {value.name});
    }
    return result;
}

void ZUxSheetMetalRuleStyleState::TakeEquations(ZUxSheetMetalRuleData& data) const
{
    if (!m_fragment.get())
        return;
    KYxUnitContext context(m_fragment->GetUnitManager());
    context.SetLookupFnCtx(KYxUnitUtil::LookupIn(m_fragment));
    // GetValues returns copies, so the texts in data can be replaced during the loop.
    for (const ZUxRuleValue& value : data.GetValues())
        data.SetValue(value.name, KYxUnitEquationParser::NameUnits(value.equation, context, context.System().Length()));
}
