// The small toolbar beside what the user has selected while no command runs: it offers the commands for that object.
#pragma once

#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "KU/SelectionSet.h"
#include "MFC/Idle.h"
#include "VO/SceneViewObserver.h"
#include "VOData/Selection.h"
#include "Windows/Types.h"

class ZOxSceneDoc;
class ZOxView;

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
    // Without a name it is called what it says.
    QVxHoverSelectGlyph(const ZOxCTBCommandData& data, std::shared_ptr<QVxGlyphNotifier> notifier,
                        const std::wstring& name = {});

    UINT CommandId() const { return m_command; }
    const SmartPtr<VOxSelection>& AssociatedSelection() const { return m_selection; }

private:
    UINT m_command;
    SmartPtr<VOxSelection> m_selection;
};

// While one exists, commands are asked for these toolbars: one that doesn't belong there says then that it is disabled.
class QVxHoverMiniToolbarCreation
{
public:
    QVxHoverMiniToolbarCreation() { ++s_count; }
    QVxHoverMiniToolbarCreation(const QVxHoverMiniToolbarCreation&) = delete;
    QVxHoverMiniToolbarCreation& operator=(const QVxHoverMiniToolbarCreation&) = delete;
    ~QVxHoverMiniToolbarCreation() { --s_count; }

    static bool IsCreateHoverMiniToolbar() { return s_count > 0; }

private:
    static int s_count;
};

// What the commands of a document are asked with. Who has one for the selected object adds it.
class QVxSelectionGlyphContext
{
public:
    static constexpr UINT kRequest = 24578; // the framework event that carries the context

    explicit QVxSelectionGlyphContext(const SmartPtr<VOxSelection>& selection) : m_selection(selection) {}

    const SmartPtr<VOxSelection>& GetSelection() const { return m_selection; }
    void AddGlyph(ZOxCTBCommandData data); // one that is disabled isn't offered
    // For the selected object, under its own name: the string that has the number of the command.
    void AddGlyph(UINT command, int priority);
    const std::vector<ZOxCTBCommandData>& GetGlyphs() const { return m_commands; } // by priority

private:
    SmartPtr<VOxSelection> m_selection;
    std::vector<ZOxCTBCommandData> m_commands;
};

// Runs what is offered while something in the model is repaired. Who offers it derives its own.
class QVxErrorGlyphNotifier : public QVxGlyphNotifier
{
public:
    static void ExecuteCommand(bool isRunning); // meanwhile nothing new is offered

    bool OnClick(QVxGlyph& glyph) override;
    virtual void ExecuteCommand(UINT /*command*/, const SmartPtr<VOxSelection>& /*selection*/) {}
};

// What the commands of a document are asked with while something in the model is repaired. Each one that is offered
// stands at the object for which it is.
class QVxErrorGlyphContext
{
public:
    using Offer = std::pair<ZOxCTBCommandData, std::shared_ptr<QVxGlyphNotifier>>;
    static constexpr UINT kRequest = 24577; // the framework event that carries the context
    static constexpr size_t kMost = 1000;   // of more than that none is shown

    explicit QVxErrorGlyphContext(const SmartPtr<ZOxSelectionSet>& selected) : m_selected(selected) {}

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selected; }
    void AddGlyph(ZOxCTBCommandData data, std::shared_ptr<QVxGlyphNotifier> notifier); // both are needed
    const std::vector<Offer>& GetGlyphs() const { return m_offers; }                   // by priority

private:
    SmartPtr<ZOxSelectionSet> m_selected;
    std::vector<Offer> m_offers;
};

// Shows the toolbars of one document.
class QVxGlyphHoverSelectObserver : private ZOxSelectionSetObserver, private JAxIdle, private VOxSceneViewObserver
{
public:
    explicit QVxGlyphHoverSelectObserver(ZOxSceneDoc* document);
    ~QVxGlyphHoverSelectObserver() override;

    ZOxSceneDoc* GetDocument() const { return m_document; }
    void Dismiss();
    void Refresh();                             // made anew as soon as there is time
    void RefreshLater() { m_isChanged = true; } // until then the old ones stay: one may have just been clicked

private:
    class CloseNotifier;

    void OnAdd(SmartPtr<ZOxSelectionSet>) override { OnSelected(); }
    void OnAdd(SmartPtr<ZOxSelection>) override { OnSelected(); }
    void OnRemove(SmartPtr<ZOxSelectionSet>) override { OnSelected(); }
    void OnRemove(SmartPtr<ZOxSelection>) override { OnSelected(); }
    void OnCompositeChange() override { OnSelected(); }
    void OnSelected();
    bool OnIdle(int count) override;

    // While the camera moves, the toolbar isn't where its object is.
    void BeginInteractive() override { m_toolbars.clear(); }
    void EndInteractive() override { Refresh(); }

    void Show();
    void ShowCommands(ZOxView& view, const SmartPtr<VOxSelection>& selection);
    void ShowRepairs(ZOxView& view);
    void ShowToolbar(const std::wstring& name, std::unique_ptr<QVxGlyphContainer> glyphs);

    ZOxSceneDoc* m_document;
    std::vector<std::unique_ptr<QVxNonWAxMiniToolbar>> m_toolbars;
    bool m_isClosed = false;  // by the user, until he selects something else
    bool m_isChanged = false; // the selection, since the toolbar was last made
};

// Finds the observers. A document has one while its default command runs.
class QVxGlyphHoverManager
{
public:
    static QVxGlyphHoverSelectObserver* FindObserver(const ZOxSceneDoc* document); // null: it has none
    static void DismissHoverToolbars(const ZOxSceneDoc* document);
    static void RefreshObserver(const ZOxSceneDoc* document);                 // another command runs now
    static const std::shared_ptr<QVxGlyphNotifier>& GetHoverSelectNotifier(); // runs what was clicked for its object
};
