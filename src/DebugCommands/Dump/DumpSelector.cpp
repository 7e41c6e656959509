/*
 * Shows an object of a dump in the view, either as selections in one of the manager's selection
 * sets or as shapes and texts drawn by the visualizer. Attach has to come first, since the other
 * steps reach the view, the sets and the options through the manager it stores. Prepare follows,
 * then the highlighting calls, and Clear takes back what they added. The complex selector passes
 * these calls on to child selectors that it creates in Prepare.
 */
#include "DebugCommands/Dump/DumpSelector.h"

#include "DebugCommands/Dump/DumpSelectManager.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/DesignUnit.h"

void QVxDumpSelector::Attach(QVxDumpSelectManager& manager, const TQuDumpRef& object, const QVxDumpPlace& place,
                             uint16_t set)
{
    m_manager = &manager;
    m_object = object;
    m_place = place;
    m_set = set;
}

// Destroying a selector doesn't take its selections out of the set, so this has to run before. It
// relies on GetShownSet giving the same set as it did in Select.
void QVxDumpSelector::Clear()
{
    if (const SmartPtr<ZOxSelectionSet>& set = m_manager->GetSelectionSet(GetShownSet()))
        for (const SmartPtr<ZOxSelection>& selection : m_selections)
            set->Remove(selection);
    m_selections.clear();
    m_visualizer.ClearDisplay();
}

void QVxDumpSelector::Select(const SmartPtr<ZOxSelection>& selection)
{
    const SmartPtr<ZOxSelectionSet>& set = m_manager->GetSelectionSet(GetShownSet());
    // Only what the set accepted is remembered, so Clear doesn't remove a selection that Add
    // refused.
    if (selection && set && set->Add(selection))
        m_selections.push_back(selection);
}

// --- What is drawn ---------------------------------------------------------------------------------------------------

void QVxDumpSelector::ShowGeometry(const PkGeEntity3d& geometry)
{
    if (const SmartPtr<ZOxSelectionSet>& set = m_manager->GetSelectionSet(GetShownSet()))
        m_visualizer.SetColor(set->GetColor());
    m_visualizer.AddGeometry(geometry);
    m_visualizer.Display(m_manager->GetView(), ItemTransform());
}

void QVxDumpSelector::ShowLabel(std::wstring_view caption, const PkGePoint3d& point)
{
    const bool isGlobal = m_manager->GetOptions().CoordinatesType == QVxDumpDocSelectOptions::Global;
    // Only the numbers are moved into the assembly. The point itself stays as it is, because
    // ShowText draws with ItemTransform and would otherwise move it twice.
    const PkGePoint3d told = isGlobal ? ItemTransform() * point : point;
    ShowText(FormatCoordinates(caption, {told.x, told.y, told.z}), point);
}

void QVxDumpSelector::ShowText(const std::wstring& text, const PkGePoint3d& point)
{
    m_visualizer.SetColor({0, 0, 0, 1});
    m_visualizer.AddText(text, point);
    m_visualizer.Display(m_manager->GetView(), ItemTransform());
}

// Three numbers with the caption Min become "Min: a/b/c", followed by " [a/b/c]" with the
// unconverted values if the option asks for them. Without a document or its design unit the text
// is empty.
std::wstring QVxDumpSelector::FormatCoordinates(std::wstring_view caption,
                                                std::initializer_list<double> coordinates) const
{
    const ZOxSceneDoc* document = m_manager->GetDocument();
    const TQuRef<KYxDesignUnit> unit = document ? KYxDesignUnit::Of(document->GetTQuDb()) : nullptr;
    if (!unit)
        return {};
    const KYxUnitContext context(unit->GetUnitManager());
    const KYxUnitPtr length = context.System().InstanceLength();
    std::wstring inUnits, asInside;
    for (const double coordinate : coordinates) {
        if (!inUnits.empty()) {
            inUnits += L'/';
            asInside += L'/';
        }
        inUnits += KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, *length, coordinate);
        asInside += KYxUnitUtil::FormatNumeric(context, coordinate);
    }
    std::wstring text = L"  "; // beside the point
    if (!caption.empty())
        text.append(caption) += L": ";
    text += inUnits;
    return m_manager->GetOptions().IncludeCoreValues ? text + L" [" + asInside + L']' : text;
}

// --- Several at once -------------------------------------------------------------------------------------------------

void QVxDumpComplexSelector::Clear()
{
    QVxDumpSelector::Clear();
    // The children have to take back their own selections before they are destroyed.
    for (const std::unique_ptr<QVxDumpSelector>& child : m_children)
        child->Clear();
    m_children.clear();
}

void QVxDumpComplexSelector::Prepare()
{
    // Objects that get no selector are left out. Children are appended, so a second Prepare
    // without Clear would show them twice.
    for (const TQuDumpRef& object : m_findObjects(GetObject()))
        if (std::unique_ptr<QVxDumpSelector> child = GetManager().CreateSelector(object, GetPlace(), GetSet()))
            m_children.push_back(std::move(child));
    for (const std::unique_ptr<QVxDumpSelector>& child : m_children)
        child->Prepare();
}

void QVxDumpComplexSelector::Highlight()
{
    for (const std::unique_ptr<QVxDumpSelector>& child : m_children)
        child->Highlight();
}

void QVxDumpComplexSelector::HighlightWithCoordinates()
{
    for (const std::unique_ptr<QVxDumpSelector>& child : m_children)
        child->HighlightWithCoordinates();
}

void QVxDumpComplexSelector::DrawCoordinates()
{
    for (const std::unique_ptr<QVxDumpSelector>& child : m_children)
        child->DrawCoordinates();
}
