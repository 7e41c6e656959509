// The small toolbar beside what the user has selected while no command runs: it offers the commands for that object.
#pragma once

#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "JAx/Idle.h"
#include "KU/SelectionSet.h"
#include "VOData/Selection.h"
#include "Windows/Types.h"

class ZOxSceneDoc;

// What the commands of a document are asked with. Who has one for the selected object adds it.
class QVxSelectionGlyphContext
{
public:
    static constexpr UINT kRequest = 24578; // the framework event that carries the context

    explicit QVxSelectionGlyphContext(const SmartPtr<VOxSelection>& selection) : m_selection(selection) {}

    const SmartPtr<VOxSelection>& GetSelection() const { return m_selection; }
    void AddGlyph(UINT command, int priority); // the lowest comes first; one that is disabled isn't offered
    const std::vector<std::pair<int, UINT>>& GetGlyphs() const { return m_commands; } // by priority

private:
    SmartPtr<VOxSelection> m_selection;
    std::vector<std::pair<int, UINT>> m_commands;
};

// Shows the toolbar of one document.
class QVxGlyphHoverSelectObserver : private ZOxSelectionSetObserver, private JAxIdle
{
public:
    explicit QVxGlyphHoverSelectObserver(ZOxSceneDoc* document);

    void Dismiss();

private:
    void OnAdd(SmartPtr<ZOxSelectionSet>) override { Refresh(); }
    void OnAdd(SmartPtr<ZOxSelection>) override { Refresh(); }
    void OnRemove(SmartPtr<ZOxSelectionSet>) override { Refresh(); }
    void OnRemove(SmartPtr<ZOxSelection>) override { Refresh(); }
    void OnCompositeChange() override { Refresh(); }
    bool OnIdle(int count) override;

    void Refresh();
    void Show();

    ZOxSceneDoc* m_document;
    std::unique_ptr<QVxNonWAxMiniToolbar> m_toolbar;
    bool m_isChanged = false; // the selection, since the toolbar was last made
};
