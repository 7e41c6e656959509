// How the owner of a combo box tells whether the user has done with its list.
#pragma once

// True while a combo box tells of an entry that a key or the wheel has reached in its closed list. The user may go on
// from there, so the focus stays.
bool IsSteppingThroughClosedList();
