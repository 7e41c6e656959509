// Keeps what the user selects in a sketch together with the constraints whose glyphs are clicked: a selection of its
// own, beside that of the default command, until a click elsewhere, Esc or Space.
#pragma once

#include "KU/SelectionSet.h"
#include "Scene/Selector/SelectorStateObserver.h"
#include "ZOUI/Command/EventTarget.h"

#include <vector>

// Watches the mouse and the keyboard of the default commands, and changes nothing for them.
class QVxSketchConstraintListener : public ZOxEventTarget, private QVxSelectorStateObserver
{
    DECLARE_MESSAGE_MAP()

public:
    ~QVxSketchConstraintListener() override;

    // The picking steps that it serves, until they are destroyed.
    void AddSelectorState(QVxSelectorState* state);
    void RemoveSelectorState(QVxSelectorState* state);
    QVxSelectorState* FindSelectorState() const; // of the active document, or null

    YUxTargetStatus OnKeyDown(YUxEvent* event);
    YUxTargetStatus OnKeyUp(YUxEvent* event) { return {}; }
    YUxTargetStatus OnLButtonDown(YUxEvent* event);
    YUxTargetStatus OnRButtonDown(YUxEvent* event);

private:
    void OnSelectorActivated(QVxSelectorState*) override {}
    void OnSelectorTerminated(QVxSelectorState*) override {}
    void OnSelectionSetChanged(QVxSelectorState*) override {}
    void OnFlagsChanged(QVxSelectorState*, uint32_t, uint32_t) override {}
    void OnSelectorDestroyed(QVxSelectorState* state) override { std::erase(m_states, state); }

    std::vector<QVxSelectorState*> m_states;
};

// While the default command is suspended, what leaves its selection leaves the kept one too.
class QVxSketchContraintObserver : public ZOxSelectionSetObserver
{
public:
    void OnRemove(SmartPtr<ZOxSelectionSet> selections) override;
    void OnRemove(SmartPtr<ZOxSelection> selection) override;
};

class QVxSketchConstraintEx
{
public:
    static constexpr wchar_t kSetName[] = L"WUxSketchConstraintSelectionSet"; // under which the document knows the set

    static QVxSketchConstraintEx& Get(); // one for the whole process

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selections; }
    QVxSketchConstraintListener* GetListener() { return &m_listener; }

    bool IsVisible() const; // the active document has the set

    void ClearSelection();
    void MoveToPreSelection(); // what is kept becomes the document's selection
    // Glyphs were clicked while the step had these selections. To add means that each of them changes sides.
    void UpdateSelection(const SmartPtr<ZOxSelectionSet>& selections, const SmartPtr<ZOxSelectionSet>& glyphs,
                         bool add);
    void RemoveFromSelection(const SmartPtr<ZOxSelectionSet>& selections) { m_selections->Subtract(selections); }
    void SetSuspended(ZOxSceneDoc* document, bool isSuspended); // only where a sketch is edited
    static bool IsSketching(ZOxSceneDoc* document);             // whether one is

    struct Found
    {
        bool any = false, only = false;
    };
    static Found HasConstraintSelections(const SmartPtr<ZOxSelectionSet>& selections);

    // --- For other modules
    QVxSketchContraintObserver* GetObserver() { return &m_observer; }
    bool IsEditing() const { return m_isEditing; }

private:
    QVxSketchConstraintEx() = default;

    SmartPtr<ZOxSelectionSet> m_selections = MakeCounted<ZOxSelectionSet>();
    QVxSketchContraintObserver m_observer;
    QVxSketchConstraintListener m_listener;
    bool m_isSuspended = false;
    bool m_isEditing = false;
};
