// Admits the entry at the top of the model browser, which means all that the document holds.
#pragma once

#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "Scene/Selector/FilterItem.h"

class QVxDocumentEntryFilter : public QVxFilterItemFor<QVxDocSelection>
{
public:
    QVxDocumentEntryFilter() : QVxFilterItemFor(kTexts, 0) { ClearPreQualifyTypeInfo(); }

protected:
    bool Admits(const QVxDocSelection& selection) override { return !selection.IsA<WOxOccurrenceSelection>(); }

private:
    static constexpr Texts kTexts{L"Parts", {}};
};
