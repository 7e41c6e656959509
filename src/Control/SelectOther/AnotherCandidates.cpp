/*
 * Keeps the candidates of a pick in two lists: one stays as the user sees it, the other is turned
 * until the current choice stands first. Preview finds an entry in the turned list, brings it to
 * the front, lets observers pass it over, and writes the order back to the shared set, whose first
 * selection is then the choice. With a sorted pick, reaching the last entry picks again and starts
 * both lists afresh. The texts come from the browser entry, the feature or the type.
 */
#include "Control/SelectOther/AnotherCandidates.h"

#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchSelection.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Selector/SelectorTargetEvent.h"
#include "Util/BrowserFolderUtil.h"
#include "VO/SelectionController.h"
#include "ky/Assembly/AssemblyFeature.h"

QVxAnotherCandidates::QVxAnotherCandidates(SmartPtr<ZOxSelectionSet> set, std::optional<QVxAnotherPickContext> pick)
    : m_set(std::move(set)), m_pick(std::move(pick))
{
    if (m_set)
        m_entries = m_order = m_set->GetSelections();
}

namespace {
// The sketch that holds what is selected; empty for anything else, and for a whole sketch.
TQuRef<KYxNode> FindOwningSketch(const SmartPtr<ZOxSelection>& selection)
{
    if (const auto inPlane = DynamicCast<WUxSketchSelection>(selection))
        return DynamicCast<WUxSketchObjectSelection>(selection) ? nullptr : inPlane->GetOwningSketch();
    if (const auto inSpace = DynamicCast<J4xSketch3dSelection>(selection))
        return DynamicCast<J4xSketch3dObjectSelection>(selection) ? nullptr : inSpace->GetSketch3d();
    return {};
}

// Geometry of a component has none: the browser finds it at the entry of the component.
TQuRef<QExEntry> FindOwnEntry(const SmartPtr<ZOxSelection>& selection)
{
    const auto object = DynamicCast<QVxObjectSelection>(selection);
    // Stopping here keeps GetOwnName from showing the component's label for a piece of its
    // geometry; it goes on to the feature or the type name.
    if (object && QVxPathUtil::FindBrowserPath(object->GetPath(), object->GetSelectionObject()).IsEmpty())
        return {};
    return QVxBrowserFolderUtil::GetSelectionsEntry(selection);
}

std::wstring GetOwnName(const SmartPtr<ZOxSelection>& selection)
{
    if (const TQuRef<QExEntry> entry = FindOwnEntry(selection))
        return entry->GetLabel();
    const auto feature = DynamicCast<QIxFeatureSelection>(selection);
    return feature && feature->Feature() ? feature->Feature()->GetName() : selection->GetTypeName();
}
} // namespace

std::wstring QVxAnotherCandidates::GetSelectionName(const SmartPtr<ZOxSelection>& selection)
{
    const TQuRef<KYxNode> sketch = FindOwningSketch(selection);
    if (!sketch)
        return GetOwnName(selection);
    // What an assembly cuts along a sketch is called like the cut.
    const TQuRef<KYxAssemblyFeature> cut = AssemblyFeatureUtils::GetOwningAssemblyFeature(*sketch);
    // A line of Sketch1 becomes "Line (Sketch1)", or "Line (Cut1)" when the sketch belongs to the
    // assembly feature Cut1.
    return GetOwnName(selection) + L" (" + (cut ? cut->GetName() : sketch->GetName()) + L")";
}

std::wstring QVxAnotherCandidates::GetEntryText(size_t entry) const
{
    return std::to_wstring(entry + 1) + L". " + GetSelectionName(m_entries[entry]);
}

bool QVxAnotherCandidates::IsListed(size_t entry) const
{
    const auto feature = DynamicCast<QIxFeatureSelection>(m_entries[entry]);
    const TQuDatabase* database = feature ? TQu::DatabaseOf(feature->Feature()) : nullptr;
    const auto* flatPatterns = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    // Hides an entry only when its feature, its database and the utility are all found and the
    // feature is that flat pattern; if a lookup fails, the entry is listed.
    return !database || !flatPatterns || flatPatterns->GetFlatPattern(*database) != feature->Feature();
}

bool QVxAnotherCandidates::Preview(size_t entry)
{
    // With three entries, previewing entry 2 picks again. The range is checked after that, since
    // the entry may exist just then.
    const bool isSorted = m_pick && VOxSelectionOptions::UseSortedSelection();
    if (isSorted && entry + 1 >= m_entries.size()) {
        // Only the nearest candidates were picked. The user goes on, so there may be one more.
        m_pick->Pick(m_set, uint32_t(entry + 1));
        m_entries = m_order = m_set->GetSelections();
    }
    if (entry >= m_entries.size())
        return false;
    // An index into the entries isn't a place in the turned order. With A B C listed and B chosen,
    // the order is B C A; entry 2 is C, found at 1, and turning gives C A B.
    const auto place = std::ranges::find(m_order, m_entries[entry]);
    const size_t position = size_t(place - m_order.begin());
    if (position == 0)
        return false;

    VOxSelectionController* controller = VOxSelectionController::Get();
    // Recorded are the steps from the current first candidate, 1 in this example, not the number
    // of the entry.
    if (controller->IsRecording())
        controller->RecordNextSelection(int(position));
    TurnTo(position);
    UpdateSet();
    return true;
}

// Brings the candidate to the front, then offers it to the observers. If one handles the event, a
// later candidate may end up first, and Preview still returns true.
void QVxAnotherCandidates::TurnTo(size_t position)
{
    std::ranges::rotate(m_order, m_order.begin() + ptrdiff_t(position));
    if (!m_pick || m_pick->state == TQuSubject())
        return;
    // Observers may take a candidate over, which passes on to the next. After one turn it is the wanted one again.
    for (size_t left = m_order.size(); left > 0; --left) {
        XSelectorTargetEvent event(m_pick->state, XSelectorTargetEvent::SelectOther);
        event.selection = m_order.front();
        event.Notify();
        if (!event.isHandled)
            return;
        std::ranges::rotate(m_order, m_order.begin() + 1);
    }
}

void QVxAnotherCandidates::UpdateSet() const
{
    if (m_set)
        m_set->SetSelections(m_order);
}
