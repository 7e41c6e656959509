// Puts the planes, the axes and the centre point of the edited part's origin into the menu of a select button, so that
// they can be picked though they are hidden.
#pragma once

class QVxSelectButtonWithMenu;
class QVxSelectorState;

// Whoever owns the button clears its menu before the state is gone.
namespace QVxSelectButtonCallbacks {
void AddOriginPlanesToMenu(QVxSelectButtonWithMenu& button, QVxSelectorState& state); // YZ, XZ, XY
void AddOriginAxesToMenu(QVxSelectButtonWithMenu& button, QVxSelectorState& state);
void AddOriginPointToMenu(QVxSelectButtonWithMenu& button, QVxSelectorState& state); // for other modules
void AddAllOriginGeomsToMenu(QVxSelectButtonWithMenu& button, QVxSelectorState& state);
} // namespace QVxSelectButtonCallbacks
