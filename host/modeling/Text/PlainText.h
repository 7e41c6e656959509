// Texts that name no font are in the usual face. The text formatting dialog names a font for each of their letters all
// the same.
#pragma once

#include "ky/Text/String.h"

class ZOxSceneDoc;

// As the dialog shows it: the grips of a text give it a box, too.
KYxTextLook GetShownLook(const KYxString& text);

bool IsPlainText(const KYxString& text);
bool IsBlank(const std::wstring& formattedText); // with nothing that could ever be seen
bool IsBlank(const KYxString& text);
int GetPlainFont(const KYxString& text, ZOxSceneDoc& document);
// From its sketch, since nobody could find it any more: one that is blank when its dialog is confirmed.
void DeleteText(ZOxSceneDoc& document, const TQuRef<KYxString>& text);
// Whether the dialog's copy says or looks anything else. The plain font is the one that a plain text had there.
bool IsTextChanged(const KYxString& copy, const KYxString& text, int plainFont);
