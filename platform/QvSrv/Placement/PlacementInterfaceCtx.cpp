/*
 * Holds the arguments of a feature template while they are filled in, one element each in the
 * template's order, with the size table last. Each element owns a machinery that makes a value of
 * what was given; the context collects these values for a request, or puts those of an edited
 * feature back by position. The table's row travels apart from the values, as a size.
 */
#include "QvSrv/Placement/PlacementInterfaceCtx.h"

#include "QvSrv/Placement/TooformUtil.h"
#include "ky/Template/TemplateTable.h"

std::wstring QVxInterfaceElementCtx::Prompt() const
{
    return m_arg ? m_arg->GetPrompt() : std::wstring();
}

namespace {
// What has a value from the start: the user may change it, but needn't.
bool HasValue(const KYxTemplateArg& arg)
{
    // Goes by the order of the enumerators: a kind added behind Curve counts as having a value
    // from the start.
    return arg.GetKind() == KYxTemplateArg::Real || arg.GetKind() > KYxTemplateArg::Curve;
}
} // namespace

// The machinery is made while the element is still being built. Feature, index and display id are
// set by then, but the set of picks isn't, because members are initialized in the order of their
// declaration.
QVxPlacementInterfaceElementCtx::QVxPlacementInterfaceElementCtx(const TQuRef<KYxTemplateFeature>& feature,
                                                                 const TQuRef<KYxTemplateArg>& arg, size_t index)
    : QVxInterfaceElementCtx(arg), m_feature(feature), m_index(index), m_displayId(static_cast<int32_t>(index) + 1),
      m_machinery(QVxInterfaceElementMachinery::Make(*this)), m_isSatisfied(HasValue(*arg))
{
}

QVxPlacementInterfaceElementCtx::~QVxPlacementInterfaceElementCtx() = default;

void QVxPlacementInterfaceElementCtx::SetSelectionSet(const SmartPtr<ZOxSelectionSet>& picks)
{
    // Null empties the element's set. Its own set, handed back, is left alone, as there is nothing
    // to take over.
    if (!picks)
        m_picks->RemoveAll();
    else if (picks != m_picks)
        m_picks->SetSelections(picks->GetSelections());
}

QVxPlacementInterfaceCtx::QVxPlacementInterfaceCtx(const TQuRef<KYxTemplateFeature>& feature) : m_feature(feature)
{
    if (feature)
        for (const TQuRef<KYxTemplateArg>& arg : feature->GetArgs())
            m_elements.push_back(std::make_unique<QVxPlacementInterfaceElementCtx>(feature, arg, m_elements.size()));
    // After three arguments the table gets index 3 and display id 4.
    if (const TQuRef<KYxTemplateArg> table = feature ? feature->GetTableArg() : nullptr)
        m_elements.push_back(std::make_unique<QVxPlacementInterfaceElementCtx>(feature, table, m_elements.size()));
}

QVxPlacementInterfaceCtx::~QVxPlacementInterfaceCtx() = default;

bool QVxPlacementInterfaceCtx::Satisfied() const
{
    // An argument with a driver counts as given without a pick. Without elements the answer is
    // true.
    return std::ranges::all_of(
        m_elements, [](const auto& each) { return each->IsSatisfied() || each->GetElementMachinery()->GetDriver(); });
}

std::vector<KYxTemplateValue> QVxPlacementInterfaceCtx::GetValues() const
{
    std::vector<KYxTemplateValue> values;
    for (const auto& element : m_elements)
        if (element->GetElementMachinery()->GetKind() != KYxTemplateArg::Table)
            values.push_back(element->GetElementMachinery()->GetValue());
    return values;
}

QVxTableElementMachinery* QVxPlacementInterfaceCtx::FindTable() const
{
    return m_elements.empty() ? nullptr
                              : dynamic_cast<QVxTableElementMachinery*>(m_elements.back()->GetElementMachinery());
}

int QVxPlacementInterfaceCtx::GetSize() const
{
    const QVxTableElementMachinery* table = FindTable();
    return table ? table->GetActiveRow() : 0;
}

// Needs a feature that has a size table. If the row can't be chosen the typed texts stay;
// otherwise only numbers whose parameter is in the table lose theirs.
JAxResult QVxPlacementInterfaceCtx::TakeSize()
{
    if (const JAxResult error = QVxTooformUtil::ChooseSize(*m_feature, GetSize()); error.IsError())
        return error;
    const auto table = TQu::FindAttribute<KYxTemplateTableArgAttr>(*m_feature->GetTableArg());
    for (const auto& element : m_elements)
        if (auto* number = dynamic_cast<QVxRealElementMachinery*>(element->GetElementMachinery());
            number && std::ranges::count(table->GetParameters(), number->GetParameter()))
            number->ForgetText();
    return {};
}

int QVxPlacementInterfaceCtx::GetSizeAsTyped() const
{
    return GetSize() ? QVxTooformUtil::FindSize(*m_feature) : 0;
}

void QVxPlacementInterfaceCtx::SetValues(const std::vector<KYxTemplateValue>& values)
{
    // The shorter list decides: two values for three elements leave the third as it was.
    for (size_t i = 0; i < std::min(values.size(), m_elements.size()); ++i) {
        m_elements[i]->GetElementMachinery()->SetValue(values[i]);
        m_elements[i]->SetSatisfied(true);
    }
    if (auto* table = FindTable())
        table->SetActiveRow(QVxTooformUtil::FindSize(*m_feature));
}
