// The filter items that admit annotations: all of them, or those of one kind.
#pragma once

#include "KU/SelectionFilter.h"
#include "Scene/Annotation/3daCompositeSelection.h"
#include "VOData/FilterItem.h"

// A filter item that admits a selection by the number of its type. The derived templates below
// supply the number of one kind, while this class used directly covers annotations in general.
// Stricter items override Qualify and call this test as well.
class QVx3daFilter : public VOxTypeFilterItem
{
public:
    using ESubType = uint32_t;

    explicit QVx3daFilter(ESubType subtype = 1) : QVx3daFilter(typeid(QVx3daSelection), 499, subtype) {}

    // One item for all, or one for each kind.
    static void Add3daFilterItems(ZOxSelectionFilter& filter, bool perKind);

    using VOxTypeFilterItem::Qualify;
    // An inactive item admits nothing, and a null selection is refused before it is asked for its
    // kind. The test uses the number m_type, not the type_info that the base was given.
    bool Qualify(const SmartPtr<VOxSelection>& selection) override
    {
        return IsActive() && selection && selection->IsKindOf(m_type);
    }
    using VOxTypeFilterItem::GetString;
    // Reports one entry, at index 0, in agreement with GetCount. The text is left as the caller
    // passed it.
    bool GetString(int index, CString& /*text*/) override { return index == 0; }
    bool GetString(CString& /*text*/) override { return true; }
    size_t GetCount() override { return 1; }

protected:
    // The type_info and the number must describe the same class: the base gets the first, Qualify
    // tests the second.
    QVx3daFilter(const std::type_info& selection, int32_t type, ESubType subtype)
        : VOxTypeFilterItem(selection, subtype, true), m_type(type)
    {
    }

private:
    // The number from the record of the selection's class, or 499 for the item that covers all
    // annotations.
    int32_t m_type;
};

// Takes both the type_info and the number from one selection class, so they can't disagree. A new
// kind needs just an alias, provided that its class has a kRecord.
template <class Selection> class QVx3daFilterOf : public QVx3daFilter
{
public:
    explicit QVx3daFilterOf(ESubType subtype = 1) : QVx3daFilter(typeid(Selection), Selection::kRecord.type, subtype) {}
};

using QVx3daDimFilter = QVx3daFilterOf<QVx3daDimSelection>; // all dimensions
using QVx3daSymFilter = QVx3daFilterOf<QVx3daSymSelection>;
using QVx3daLinDimFilter = QVx3daFilterOf<QVx3daLinDimSelection>;
using QVx3daAngDimFilter = QVx3daFilterOf<QVx3daAngDimSelection>;
using QVx3daDiaDimFilter = QVx3daFilterOf<QVx3daDiaDimSelection>;
using QVx3daRadDimFilter = QVx3daFilterOf<QVx3daRadDimSelection>;
using QVx3daHoleNoteFilter = QVx3daFilterOf<QVx3daHoleNoteSelection>;
using QVx3daThreadNoteFilter = QVx3daFilterOf<QVx3daThreadNoteSelection>;
using QVx3daGDTFilter = QVx3daFilterOf<QVx3daGDTSelection>;
using QVx3daSrfTxtSymFilter = QVx3daFilterOf<QVx3daSrfTxtSymSelection>;
using QVx3daDatumIdFilter = QVx3daFilterOf<QVx3daDatumIdSelection>;
using QVx3daDatumTargetFilter = QVx3daFilterOf<QVx3daDatumTargetSelection>;
using QVx3daLeaderTextFilter = QVx3daFilterOf<QVx3daLeaderTextSelection>;
using QVx3daCompositeFilter = QVx3daFilterOf<QVx3daCompositeSelection>;
using QVx3daTextFilter = QVx3daFilterOf<QVx3daTextSelection>;

// Has the type number of QVx3daTextFilter, and so differs from it only in the stricter test. The
// using declaration keeps the base's other overloads of Qualify visible, which the override would
// hide.
class QVx3daTextOnSceneFilter : public QVx3daTextFilter // general notes that aren't fixed to the screen
{
public:
    using QVx3daTextFilter::Qualify;
    using QVx3daTextFilter::QVx3daTextFilter;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};

// The sub-type given to the constructor decides how strict this item is; with the default of 1 it
// is passed on like that of any other kind.
class QVxWeldSymbolFilter : public QVx3daFilterOf<QVxWeldSymbolSelection>
{
public:
    using QVx3daFilterOf::Qualify;
    using QVx3daFilterOf::QVx3daFilterOf;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override; // with the sub-type 2 only those of welds
};
