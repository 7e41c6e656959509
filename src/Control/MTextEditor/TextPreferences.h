// What the user prefers for stacked fractions, and the code page of edited text.
#pragma once

int GetDefaultStackAlignment(); // a VerticalAlignment
void SetDefaultStackAlignment(int alignment);
int GetDefaultStackScale(); // percent
void SetDefaultStackScale(int scale);

int GetTextCodePage();
