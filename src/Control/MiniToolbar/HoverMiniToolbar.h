// The small toolbar beside what the user has selected while no command runs: it offers the commands for that object.
#pragma once

#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "JAx/Idle.h"
#include "KU/SelectionSet.h"
#include "VO/SceneViewObserver.h"
#include "VOData/Selection.h"
#include "Windows/Types.h"

class ZOxSceneDoc;

// One command that is offered for an object.
struct ZOxCTBCommandData
{
    UINT command;
    int priority; // the lowest comes first, and of two with the same the one that was offered first
    SmartPtr<VOxSelection> selection;
    std::wstring tooltip;
    uint32_t imageResourceId = 0; // 0: the command's own
};

class QVxHoverSelectGlyph : public QVxGlyph
{
public:
    explicit QVxHoverSelectGlyph(const ZOxCTBCommandData& data);

    UINT CommandId() const { return m_command; }
    const SmartPtr<VOxSelection>& AssociatedSelection() const { return m_selection; }

private:
    UINT m_command;
    SmartPtr<VOxSelection> m_selection;
};

// What the commands of a document are asked with. Who has one for the selected object adds it.
class QVxSelectionGlyphContext
{
public:
    static constexpr UINT kRequest = 24578; // the framework event that carries the context

    explicit QVxSelectionGlyphContext(const SmartPtr<VOxSelection>& selection) : m_selection(selection) {}

    const SmartPtr<VOxSelection>& GetSelection() const { return m_selection; }
    void AddGlyph(ZOxCTBCommandData data);     // one that is disabled isn't offered
    void AddGlyph(UINT command, int priority); // under its own name, for the selected object
    const std::vector<ZOxCTBCommandData>& GetGlyphs() const { return m_commands; } // by priority

private:
    SmartPtr<VOxSelection> m_selection;
    std::vector<ZOxCTBCommandData> m_commands;
};

// Shows the toolbar of one document.
class QVxGlyphHoverSelectObserver : private ZOxSelectionSetObserver, private JAxIdle, private VOxSceneViewObserver
{
public:
    explicit QVxGlyphHoverSelectObserver(ZOxSceneDoc* document);
    ~QVxGlyphHoverSelectObserver() override;

    ZOxSceneDoc* GetDocument() const { return m_document; }
    void Dismiss();
    void Refresh(); // made anew as soon as there is time

private:
    void OnAdd(SmartPtr<ZOxSelectionSet>) override { Refresh(); }
    void OnAdd(SmartPtr<ZOxSelection>) override { Refresh(); }
    void OnRemove(SmartPtr<ZOxSelectionSet>) override { Refresh(); }
    void OnRemove(SmartPtr<ZOxSelection>) override { Refresh(); }
    void OnCompositeChange() override { Refresh(); }
    bool OnIdle(int count) override;

    // While the camera moves, the toolbar isn't where its object is.
    void BeginInteractive() override { m_toolbar.reset(); }
    void EndInteractive() override { Refresh(); }

    void Show();

    ZOxSceneDoc* m_document;
    std::unique_ptr<QVxNonWAxMiniToolbar> m_toolbar;
    bool m_isChanged = false; // the selection, since the toolbar was last made
};

// Finds the observers. A document has one while its default command runs.
class QVxGlyphHoverManager
{
public:
    static QVxGlyphHoverSelectObserver* FindObserver(const ZOxSceneDoc* document); // null: it has none
    static void DismissHoverToolbars(const ZOxSceneDoc* document);
};
