// The filter items that admit the features of parts, and what repeats or holds some.
#pragma once

#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "Scene/Selector/FilterItem.h"

class QIxFeatureFilter : public QVxNamedFilterItem
{
public:
    enum ESubType : uint32_t
    {
        OfSurfaces = 0x1,
        OfOtherBodies = 0x2,
        ExceptInvalidForPattern = 0x8,
        DirectChildren = 0x10, // features that carry a KYxDirectFeatureChildAttr, whatever they made
        ExceptImported = 0x20, // those that follow the file from which they came
        ExceptFlatPattern = 0x40,
    };

    explicit QIxFeatureFilter(uint32_t subtypes = OfSurfaces | OfOtherBodies);

    using QVxNamedFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;

private:
    bool Admits(const QIxFeatureSelection& selection) const;
};

class QIxPatternOccuranceFilter : public QVxFilterItemFor<QIxPatternOccuranceSelection>
{
public:
    explicit QIxPatternOccuranceFilter(uint32_t subtypes = 0);

    bool GetString(CString&) override { return true; } // it has no name

protected:
    bool Admits(const QIxPatternOccuranceSelection& selection) override
    {
        return selection.IsInModel() && CanSelectAll();
    }
};

class QIxBrowserCollectorFilter : public QVxFilterItemFor<QIxBrowserCollectorSelection>
{
public:
    enum ESubType : uint32_t
    {
        ValidForPattern = 0x2, // only such folders, and no unfolded features
    };

    explicit QIxBrowserCollectorFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QIxBrowserCollectorSelection& selection) override;
};

// These two admit entries of the browser, switched on or not. The first names no class to a view that asks what is
// worth a look.
class QIxClientFeatureFilter : public ZOxTypeFilterItem
{
public:
    explicit QIxClientFeatureFilter(uint32_t subtypes = 0) : ZOxTypeFilterItem(subtypes, true) {}

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override
    {
        return selection && selection->IsA<QIxClientFeatureSelection>();
    }
};

class QVxUserBrowserFolderFilter : public ZOxTypeFilterItem
{
public:
    QVxUserBrowserFolderFilter() : ZOxTypeFilterItem(typeid(QVxUserBrowserFolderSelection), 0, true) {}

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override
    {
        return selection && selection->IsA<QVxUserBrowserFolderSelection>();
    }
};
