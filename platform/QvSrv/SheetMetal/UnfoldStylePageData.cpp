/*
 * Changes the page's own copy of an unfold rule's values: choosing a style overwrites the copy,
 * and the other methods read or edit its lists in place. The style itself isn't written to here.
 * Sheets and rows are addressed by position, so an index may mean another one after an insertion,
 * a deletion or a sort.
 */
#include "QvSrv/SheetMetal/UnfoldStylePageData.h"

#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

void QVxSheetMetalUnfoldStylePageData::SetUnfoldStyle(const TQuRef<ZUxSheetMetalUnfoldStyle>& style)
{
    m_style = style;
    m_data = style ? style->GetData() : ZUxSheetMetalUnfoldData();
}

// --- Bend tables -----------------------------------------------------------------------------------------------------

std::vector<double> QVxSheetMetalUnfoldStylePageData::GetThicknessList() const
{
    std::vector<double> list;
    for (const ZUxBendTableSheet& sheet : m_data.tables)
        list.push_back(sheet.GetThickness());
    return list;
}

ZUxBendTableSheet* QVxSheetMetalUnfoldStylePageData::GetBendTableSheet(size_t index)
{
    // Points into the vector, so it is good until sheets are added or deleted or another style is
    // chosen.
    return index < m_data.tables.size() ? &m_data.tables[index] : nullptr;
}

void QVxSheetMetalUnfoldStylePageData::DeleteSheet(size_t index)
{
    if (index < m_data.tables.size())
        m_data.tables.erase(m_data.tables.begin() + ptrdiff_t(index));
}

// --- Custom equations ------------------------------------------------------------------------------------------------

void QVxSheetMetalUnfoldStylePageData::InsertCustomRow(size_t index, const ZUxCustomBoundedEquation& equation)
{
    const ZUxCustomBoundedEquation inserted = equation; // which may be one of the list
    m_data.equations.insert(m_data.equations.begin() + ptrdiff_t(std::min(index, m_data.equations.size())), inserted);
}

void QVxSheetMetalUnfoldStylePageData::DeleteCustomRow(size_t index)
{
    if (index < m_data.equations.size())
        m_data.equations.erase(m_data.equations.begin() + ptrdiff_t(index));
}

void QVxSheetMetalUnfoldStylePageData::SortCustomEquationWithBound(const ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    // Without a component there are no units to read the bounds with, so the order stays as it is.
    if (!component)
        return;
    const KYxUnitSystem& system = component->GetUnitManager()->System();
    const auto place = [&](const ZUxCustomBoundedEquation& equation) {
        constexpr std::wstring_view kVariables = L"βρμ";
        const bool isAngle = equation.GetVariable() == L"β";
        const KYxUnitComplex unit = isAngle ? system.Angle() : system.Length();
        double bound = 0;
        const bool isBound = equation.GetFirOperator() != ZUxCustomBoundedEquation::NoBound &&
                             KYxUnitUtil::EqnIsDouble(equation.GetFirNumber(), bound, component->GetUnitManager(),
                                                      component->GetFragment(), &unit);
        // The position in kVariables ranks the variable: β 0, ρ 1, μ 2, and npos, so last, for one
        // that isn't there. A row of ρ without a bound, or with one that can't be read, gives (1,
        // -HUGE_VAL) and precedes the bounded rows of ρ.
        return std::pair(kVariables.find(equation.GetVariable()), isBound ? bound : -HUGE_VAL);
    };
    // Rows with equal keys keep their order.
    std::ranges::stable_sort(m_data.equations, {}, place);
}
