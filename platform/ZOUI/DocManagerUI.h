// Asks the user for files, to open them or to save a document.
#pragma once

#include "ZOUI/FileDialog.h"

#include <string>

class ZOxSceneDoc;

namespace KAxUtilTypes {
enum EFileDialogType
{
    SaveFile,
    OpenFile,
};
}

class ZOxDocManagerUI
{
public:
    static ZOxDocManagerUI* Get();

    // True when the user chose a file. The name is where the prompt starts and what was chosen; without an extension it
    // gets the default one. The filter holds pairs of a text and a pattern, each followed by "|".
    bool DoPromptFileName(std::wstring& fileName, UINT titleId, DWORD flags, KAxUtilTypes::EFileDialogType type,
                          const std::wstring& filter, const std::wstring& defaultExtension);

    // Asks for a name when the document has none yet. False when it wasn't saved.
    bool SaveDocument(ZOxSceneDoc* document);
};
