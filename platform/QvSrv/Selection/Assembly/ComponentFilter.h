// In an assembly, makes of what was picked on a component the component itself. While one is edited in its place, only
// what belongs to that one is picked: if that is a part, it stays what it is. So does a component or body that the user
// has chosen by its name.
#pragma once

#include "KU/FilterItem.h"

class ZOxSceneDoc;

class WOxComponentFilter : public ZOxEntityFilterItem
{
public:
    explicit WOxComponentFilter(ZOxSceneDoc* assembly);

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
    bool TranslateSelection(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result) override;
    static bool IsWhole(const SmartPtr<ZOxSelection>& selection); // a component or a body
    bool TranslateChosen(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result) override;

private:
    ZOxSceneDoc* m_assembly;
};
