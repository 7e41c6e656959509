// Hands the desktop what the user wants to open: addresses, files, folders and programs. Help is shown here.
#pragma once

class ZOxMainFrame;

void ForgetDesktopRequests(); // those that a scenario has made

// Comes back at once; what the desktop can't open the user is told later. True: work for the message loop is waiting.
bool MakeDesktopRequests(const ZOxMainFrame& frame);
