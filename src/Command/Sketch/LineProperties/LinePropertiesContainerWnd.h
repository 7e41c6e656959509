// The toolbar with the lists of line properties. It shows how the selected lines look, and changes them. With nothing
// selected it is about new lines. What is chosen for selected lines holds for new ones too.
#pragma once

#include "Command/Sketch/LineProperties/LinePropertiesComboBox.h"
#include "KU/SelectionSetObserver.h"
#include "tqu/Notifier.h"

class QVxLinePropertiesContainerWnd;

// Follows the selections of the documents in which the user works.
class QVxLinePropertyObserver : public ZOxSelectionSetObserver, public TQuObjectObserver
{
public:
    explicit QVxLinePropertyObserver(QVxLinePropertiesContainerWnd& container);

    void OnAdd(SmartPtr<ZOxSelectionSet>) override { OnSelectionChange(); }
    void OnAdd(SmartPtr<ZOxSelection>) override { OnSelectionChange(); }
    void OnRemove(SmartPtr<ZOxSelectionSet>) override { OnSelectionChange(); }
    void OnRemove(SmartPtr<ZOxSelection>) override { OnSelectionChange(); }
    void OnCompositeChange() override { OnSelectionChange(); }
    void OnEndBatch() override;
    bool OnEvent(TQuEvent& event) override;

private:
    void OnSelectionChange();
    void Observe(ZOxSceneDoc* document);

    QVxLinePropertiesContainerWnd& m_container;
};

class QVxLinePropertiesContainerWnd : public CWnd
{
    DECLARE_MESSAGE_MAP()

public:
    // Whether sketches show their lines without line properties.
    enum EToggleState : int
    {
        Shown = 0,
        Suppressed = 1,
        Undefined = 4, // they differ, or no whole sketch is selected
    };

    static QVxLinePropertiesContainerWnd* Find(); // in the main window; null when it isn't there

    int OnCreate(CREATESTRUCT* creation); // makes the lists; −1 when they can't be made

    void Refresh(bool refill);         // everything, for another selection or document
    void UpdateToolBarUI(bool refill); // what the lists show
    void SyncFromToFragment(bool fromModel);
    void RefillWeights(); // in another unit of length

    bool IsEnabled() const { return m_isEnabled; }
    bool IsApplicable() const { return m_isApplicable; } // to what is selected
    EToggleState GetToggleState() const { return m_toggleState; }
    void SetToggleState(EToggleState state) { m_toggleState = state; }

private:
    void OnEnable(BOOL enable);
    void OnShowWindow(BOOL show, UINT status);
    void OnChoice() { Apply(); }
    void OnListClosed();

    bool FindApplicability(); // also finds the toggle state
    void EnableLists(bool enable);
    void Apply();

    QVxLinePropertiesLists m_lists;
    QVxLinePropertiesData m_data; // exactly; the lists may only show what comes nearest
    uint32_t m_different = 0;     // the properties that differ among the selected lines
    bool m_isEnabled = true;
    bool m_isApplicable = true;
    EToggleState m_toggleState = Shown;
    QVxLinePropertyObserver m_observer{*this};
};

namespace QVxLinePropertiesUIUtil {
// How the selected lines look, and the flags of what differs among them. False when something else is selected too, or
// nothing.
bool GetStyleDataFromSelection(const SmartPtr<ZOxSelectionSet>& selections, QVxLinePropertiesData& data,
                               uint32_t& different);
// The toolbar, if there is one, shows what new lines get, or sets it.
void SyncFromToFragment(bool fromModel); // for other modules
void UpdateToolBarUI(bool refill);
} // namespace QVxLinePropertiesUIUtil
