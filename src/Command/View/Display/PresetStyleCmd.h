// The list of presets for the whole picture: visual style, shadows and lighting. The chosen one holds for the document,
// and for the view at once.
#pragma once

#include "ZOUI/Command/DocCmd.h"

#include <map>

class VOxSceneView;

class QVxPresetStyleCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxPresetStyleCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxPresetStyleCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnUpdateCommand(CCmdUI* ui); // fills the combo box that shows the command
    void OnSelPresetStyle();

    // Both tell whether something has changed.
    bool ResetPreSets(); // offers those that the active document can have
    bool _resetSelectedStyle();
    void ActivateStyle(); // the selected one

private:
    static constexpr int kNone = -1;

    bool ApplyToDocument() const;
    void ApplyToView(VOxSceneView& view) const;

    int m_selected = kNone; // a preset, by its number
    std::map<int, std::wstring> m_offered;
    std::map<int, int> m_items;  // presets, by their places in the combo box
    int m_renderingMode = kNone; // of the active view, as it was last seen
};
