// What developers can do with the bodies, faces, edges and vertices that they have picked. Each operation registers
// itself, with a static object in the source that knows it.
//
//     const QVxBodyOperation dump(L"Body Dump", [](QVxBodyRun& run) { ... });
#pragma once

#include "KU/SelectionSet.h"
#include "ky/Component/Component.h"

class QVxDebugBodyDisplay;
class ZOxSceneDoc;

// One run of an operation.
struct QVxBodyRun
{
    ZOxSceneDoc& document;
    const ZOxSelectionSet::List& picks;
    std::wstring file;      // to be written; empty: the operation chooses one, which is deleted in the end
    std::wstring faceTexts; // what the user has typed to name faces
    QVxDebugBodyDisplay& display;
    TQuRef<KYxComponent> model{};
    std::vector<VYxBODY> bodies{}; // on which the picks are; without picks, all bodies of the part
    std::wstring written{};        // the file with the report, from the operation
};

class QVxBodyOperation
{
public:
    using Run = void (*)(QVxBodyRun& run);

    QVxBodyOperation(const wchar_t* name, Run run);
    QVxBodyOperation(const QVxBodyOperation&) = delete;
    QVxBodyOperation& operator=(const QVxBodyOperation&) = delete;

    static std::vector<std::wstring> GetNames(); // in the order in which they are offered
    static Run Find(const std::wstring& name);   // null when nothing is called that
};

class QVxDebugReportDlg;

// Does it, and shows in the window what it has written. A file that the user hasn't named is deleted then.
void RunBodyOperation(QVxBodyRun& run, const std::wstring& operation, QVxDebugReportDlg* report);
