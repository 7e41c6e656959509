// How a picking step lets the user choose among everything that lies under the cursor: whether there is a choice, and
// what Select Other lists and shows.
#pragma once

#include "KU/SelectionSet.h"

#include <optional>

struct PkGePoint3d;
class QVxSelectorState;
class VOxSceneView;
class VOxSelection;

class QVxOtherChoice
{
public:
    explicit QVxOtherChoice(QVxSelectorState* state) : m_state(state) {}

    // One candidate is enough when a click doesn't take it, and in a sorted pick: more can be had by picking deeper.
    bool HasSeveralCandidates(const SmartPtr<ZOxSelectionSet>& candidates) const;
    void SetHidden(bool hidden) { m_isHidden = hidden; } // a click passed over some, which lie behind a face

    bool IsAllowed() const;
    // Whether clicks on the candidates would select different things. One of them may be highlighted.
    bool ShowSelectOther(const SmartPtr<VOxSelection>& highlighted) const;

    // Select Other comes with a message of its own, which may find that the mouse has only rested.
    void AskAfterHover(VOxSceneView& view);
    bool WasAskedAfterHover() { return std::exchange(m_isAfterHover, false); }

    // Leaves only what a click would select. False: nothing to choose from.
    bool PrepareCandidates(bool isAfterHover, const SmartPtr<VOxSelection>& highlighted) const;
    void Show(VOxSceneView* view, const PkGePoint3d& point, bool isAfterHover) const;

    // The entry that the user looks at is seen through what lies before it, as long as the list is open.
    void Preview(const SmartPtr<ZOxSelectionSet>& preview, const SmartPtr<ZOxSelectionSet>& entry);
    void EndPreview();

private:
    // The state previews what a click would do with the candidate about which it was asked last.
    void PreviewAgain(const SmartPtr<VOxSelection>& highlighted) const;

    QVxSelectorState* m_state;
    bool m_isAfterHover = false;
    bool m_isHidden = false;
    SmartPtr<ZOxSelectionSet> m_preview; // while the list is open
    bool m_wasAlwaysVisible = false;
};
