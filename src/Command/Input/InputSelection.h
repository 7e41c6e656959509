// The base of what commands put into the scene for the user to grab: handles, not objects of the model.
#pragma once

#include "VOData/Selection.h"

class WAxSelection : public VOxSelection
{
public:
    static constexpr int32_t kType = 329;

    WAxSelection(const VOxScenePath& path, const PkGePoint3d& point);
    ~WAxSelection() override;

    // While one exists, picks give way to it.
    static bool InstancesExist() { return s_count > 0; }

    std::wstring GetTypeName() const override;
    int32_t GetSelectionType() const override { return kType; }
    bool IsKindOf(int32_t type) const override { return type == kType || VOxSelection::IsKindOf(type); }

private:
    static int s_count;
};
