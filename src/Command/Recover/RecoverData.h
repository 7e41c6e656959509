// What the user decides in the recover dialog.
#pragma once

#include "Command/Recover/Treatment.h"
#include "MFC/TreeCtrl.h"
#include "WyKernel/Node.h"

#include <map>

class KYxComponent;

struct RecoverData
{
    struct Entry // of the tree
    {
        TQuRef<KYxObject> patient{};
        SmartPtr<JAxDiagnosis> diagnosis{}; // null for what can't be selected
        TQuRef<KYxComponent> component{};   // of the entry of a document
        bool isMarked = false;              // with a red frame: another patient depends on it
    };
    struct Choice
    {
        TQuRef<KYxObject> patient{};
        SmartPtr<JAxDiagnosis> diagnosis{};
        // When several are chosen, each has its own.
        std::shared_ptr<const QVxTreatment> deletion{}, repair{};
    };

    HTREEITEM FindItem(const JAxDiagnosis* diagnosis) const
    {
        const auto found = std::ranges::find_if(
            entries, [&](const auto& each) { return each.second.diagnosis && each.second.diagnosis == diagnosis; });
        return found == entries.end() ? nullptr : found->first;
    }

    bool isInRootCauseMode = false; // the user looks for what has to be repaired first
    std::map<HTREEITEM, Entry> entries;
    std::vector<Choice> choices; // in the order in which they were selected
    QVxTreatmentHandbook::Treatments offered;
    std::shared_ptr<const QVxTreatment> treatment; // that is to be applied
};
