// What a program tells whoever debugs it.
#pragma once

void OutputDebugStringW(const wchar_t* text); // nobody hears it without a debugger
