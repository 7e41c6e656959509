// Lets the user choose another source for a link: a part or assembly with one of its model states, or a spreadsheet.
#pragma once

#include "MFC/String.h"

class CCmdTarget;
class CWnd;
class ZOxSceneDoc;

namespace QVxReplaceReferenceUtil {

// Adds the files of the kind that the path has, for a file prompt. False, and nothing is added, for other files.
bool GetFileFilters(const CString& path, CString& filter, CString& defaultExtension);

// What a link to the open document has to name.
bool GetSelectedFileAndModelStateName(const ZOxSceneDoc* document, CString& path, CString& modelState);

// Whether the holder's link may point to the document. The user is told why not.
bool IsSelectComponentValid(const ZOxSceneDoc* document, const CString& path, const ZOxSceneDoc* holder);

// True when the user chose another source than the current one, and the holder's link may point there. The target gets
// the wait cursor while a file is opened, and may be null.
bool SelectComponentFromOpenFileDlg(const CString& currentPath, const CString& currentModelState, CWnd* parent,
                                    CCmdTarget* waiting, const ZOxSceneDoc* holder, CString& path, CString& modelState);
bool SelectExcelFileFromOpenFileDlg(const CString& currentPath, ZOxSceneDoc* holder, CString& path);

} // namespace QVxReplaceReferenceUtil
