// What a step has taken away leaves all selection sets in two moves. Between them previews are shown again, which may
// hide what was picked for them, or hold what was picked on them.
#pragma once

// Right after the step, without any preview: remembers what isn't there. ZOxSelectionSet::ForgetLostOnes then takes out
// what still isn't.
void NoteLostSelections();
