/*
 * Keeps one pointer to the current panel, null until Set is called; ownership stays with the
 * caller.
 */
#include "Pravik/PropertyPanelTerm.h"

namespace {
JEVxPropertyPanelTerm*& ThePanel()
{
    static JEVxPropertyPanelTerm* panel = nullptr;
    return panel;
}
} // namespace

JEVxPropertyPanelTerm* JEVxPropertyPanelTerm::Get()
{
    return ThePanel();
}

void JEVxPropertyPanelTerm::Set(JEVxPropertyPanelTerm* panel)
{
    ThePanel() = panel;
}
