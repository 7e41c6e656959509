// What has an appearance of its own in a document, and the filter that lets the user pick only that.
#pragma once

#include "KU/FilterItem.h"

class ZOxSceneDoc;

bool DocumentHasAppearanceOverrides(ZOxSceneDoc& document);
// In an assembly also a body in a component that has one.
bool SelectionHasAppearanceOverride(ZOxSceneDoc& document, const SmartPtr<ZOxSelection>& selection);

class QVxAppearanceOverrideSelFilter : public ZOxEntityFilterItem
{
public:
    explicit QVxAppearanceOverrideSelFilter(ZOxSceneDoc* document);

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
    // A body of a component that has one means the nearest such component.
    bool TranslateSelection(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result) override;

private:
    ZOxSceneDoc* m_document;
};
