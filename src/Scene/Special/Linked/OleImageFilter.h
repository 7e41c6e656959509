// Admits the entries and the pictures of linked and embedded objects.
#pragma once

#include "Scene/Selector/FilterItem.h"
#include "Scene/Special/Linked/OleLinkEmbedEntrySelection.h"

class QVxOleImageFilter : public QVxFilterItemFor<QVxOleLinkEmbedEntrySelection>
{
public:
    enum ESubType : uint32_t
    {
        AllSubTypes = 0,
    };

    explicit QVxOleImageFilter(ESubType subType = AllSubTypes);

protected:
    bool Admits(const QVxOleLinkEmbedEntrySelection&) override { return true; }
};
