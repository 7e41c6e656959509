// What a rectangle selects unless a picking step says otherwise. The folders that know the kinds add them.
#pragma once

#include <vector>

class QVxSelectorState;
class ZOxSelectionFilter;

class QVxAreaKinds
{
public:
    using Add = void (*)(ZOxSelectionFilter& filter, const QVxSelectorState& step);

    explicit QVxAreaKinds(Add add) { s_kinds.push_back(add); }

    static void AddTo(ZOxSelectionFilter& filter, const QVxSelectorState& step)
    {
        for (const Add add : s_kinds)
            add(filter, step);
    }

private:
    inline static std::vector<Add> s_kinds;
};
