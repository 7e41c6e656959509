/*
 * Says when an analysis picked in the browser may be deleted or renamed, and makes the requests
 * for it. Delete and Rename change nothing themselves; they hand a request back to the caller.
 * Neither repeats the test of CanDelete, so callers have to ask it first.
 */
#include "Scene/Special/Browser/AnalysisSelection.h"

#include "QvSrv/Analysis/AnalysisCommon.h"
#include "QvSrv/Analysis/AnalysisRequests.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "Scene/Special/Browser/Resources.h"
#include "ZOSrv/DocUtil.h"

QVxATFolderSelection::QVxATFolderSelection(const QExAbsPath& path)
    : QVxBrowserSelection(SelectionTypeID(), MSG_ANALYSES, path)
{
}

QVxATSelection::QVxATSelection(const TQuRef<VOxAnalysisSetup>& setup, const QExAbsPath& path, const std::wstring& name)
    : QVxBrowserSelection(SelectionTypeID(), MSG_ANALYSIS, path), m_setup(setup), m_name(name)
{
}

bool QVxATSelection::CanDelete() const
{
    ZOxSceneDoc* document = nullptr;
    // IsATContext fills in document, so it has to stay ahead of the comparison that reads it.
    return m_setup && QVxATCommon::IsATContext(document) && KAxDocUtil::DocumentOf(m_setup) == document;
}

JAxResult QVxATSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    request = MakeCounted<QVxATDeleteRequest>(m_setup);
    return {};
}

JAxResult QVxATSelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    request = MakeCounted<QVxRenameDesignNodeRequest>(m_setup, name);
    return {};
}

bool QVxATSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const auto analysis = DynamicCast<QVxATSelection>(other);
    // The path isn't compared, unlike in the base.
    return analysis && analysis->m_setup == m_setup;
}
