// The appearance that a document has only while one is previewed. It is found by its name, but no list shows it.
#pragma once

constexpr wchar_t KUxPreviewStyleName[] = L"Preview of Appearance";
