// The panel of the ribbon that repeats the lists of line properties. There is no ribbon here: what it was told last is
// recorded.
#pragma once

#include <optional>

class ZOxRibbonLinePropertiesFacilitator
{
public:
    struct Update
    {
        bool areListsNew = false; // the lists have other entries than before
        bool isSelectionNew = false;
    };

    static void UpdateRibbonLineProperties(bool areListsNew, bool isSelectionNew)
    {
        s_lastUpdate = {areListsNew, isSelectionNew};
    }

    // --- For other modules
    static const std::optional<Update>& GetLastUpdate() { return s_lastUpdate; }

private:
    static std::optional<Update> s_lastUpdate;
};
