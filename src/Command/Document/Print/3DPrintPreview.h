// The road of a 3D print that its commands, its dialog and the bar of the preview share.
#pragma once

#include "Windows/Types.h"

#include <string>

class QVx3DPrintPreviewCmd;
class ZOxSceneDoc;

// Shows what is printed of the document, of the edited one when it is null. The command has the bar above the preview;
// null: there is none. False when the preview doesn't come.
bool Start3DPrintPreview(ZOxSceneDoc* document, QVx3DPrintPreviewCmd* command);
// Makes the preview's document and shows it; null when that can't be made. With a mode nothing else can be done.
ZOxSceneDoc* Enter3DPrintPreview(QVx3DPrintPreviewCmd* command, bool entersMode);
void Update3DPrintPreview(bool fitsView); // draws it anew
void Exit3DPrintPreview();                // back to the document

enum : uint32_t // with what SaveCopyAsFor3DPrint is called
{
    kSavesAnyCopy = 0xFFFFFFFF,
    kSavesForService = 8,
};
std::wstring SaveCopyAsFor3DPrint(uint32_t flags); // where the copy is; empty when there is none

bool Check3DPrintDocument(ZOxSceneDoc* document); // true: it can't be printed now, and the user knows why
void Apply3DPrintFileOptions(const std::wstring& extension);
void ShowNo3DPrintBodiesMessage();
void RestartStaticCommands();
void PostCommandToActiveView(UINT id); // it runs after the current message

// Tells the application's observers about a command. False: one of them keeps it from starting.
bool Announce3DPrintCommand(UINT id);
void Announce3DPrintCommandEnd(UINT id);
