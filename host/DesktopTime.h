// SDL dates an event when it hears of it, which is late after a long computation. Call this once, and the timestamps of
// mouse and keys are those of the display server where it tells them.
#pragma once

void TakeTimesOfDesktop();
