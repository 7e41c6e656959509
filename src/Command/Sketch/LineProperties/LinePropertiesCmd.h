// Opens the dialog for how the selected lines look, lets sketches show their lines without that, and keeps the toolbar
// of line properties up to date.
#pragma once

#include "ZOUI/Command/DocCmd.h"
#include "tqu/IDed.h"

class QVxLinePropertiesContainerWnd;
class ZOxCtxMenuExtender;

class QVxLinePropertiesCmd : public ZOxDocStateCmd
{
    DECLARE_DYNAMIC(QVxLinePropertiesCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxLinePropertiesCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    static bool IsCableAndHarness(const ZOxSceneDoc* document); // in whose space sketches lines are wires
    static QVxLinePropertiesContainerWnd* GetToolbar();         // null when the main window has none

    void OnActivate() override;
    virtual int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

private:
    bool IsForSelection() const; // whether the selected objects, and nothing else, have line properties
    TQuRef<TQuIDed> GetEditedSketch() const;

    void OnUndoRedoEvent();
    int OnSystemUnitChange(void*);
    void OnCheckToggle();
    void OnUpdateLineProperties(CCmdUI* ui);
    void OnUpdateToggle(CCmdUI* ui);
    void OnUpdateToolBar(CCmdUI* ui);
};
