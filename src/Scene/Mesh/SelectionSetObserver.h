// Highlights what mirrors the selected faces, edges and vertices of freeform bodies.
#pragma once

#include "KU/SelectionSet.h"

// Whoever makes one adds it to the set.
class KOxSelectionSetObserver : public ZOxSelectionSetObserver
{
public:
    explicit KOxSelectionSetObserver(SmartPtr<ZOxSelectionSet> selections) : m_selections(std::move(selections)) {}

    void OnAdd(SmartPtr<ZOxSelectionSet>) override { UpdateCrossHighlighting(); }
    void OnAdd(SmartPtr<ZOxSelection>) override { UpdateCrossHighlighting(); }
    void OnRemove(SmartPtr<ZOxSelectionSet>) override { UpdateCrossHighlighting(); }
    void OnRemove(SmartPtr<ZOxSelection>) override { UpdateCrossHighlighting(); }

private:
    void UpdateCrossHighlighting() const;

    SmartPtr<ZOxSelectionSet> m_selections;
};
