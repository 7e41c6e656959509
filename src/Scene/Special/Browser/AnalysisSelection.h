// Selections of the analyses of a part, and of their folder, in the model browser.
#pragma once

#include "KU/PathedObject.h"
#include "QvSrv/Selection/PatientUtil.h"
#include "Scene/Special/Browser/BrowserSelection.h"
#include "ky/Analysis/AnalysisSetup.h"

class QVxATFolderSelection : public QVxBrowserSelection
{
public:
    explicit QVxATFolderSelection(const QExAbsPath& path);
    // QVxBrowserSelection::IsEqual compares this number along with the path, so it has to differ
    // from that of other browser selections, such as 609 for an analysis.
    static int32_t SelectionTypeID() { return 608; }
};

class QVxATSelection : public QVxBrowserSelection
{
public:
    QVxATSelection(const TQuRef<VOxAnalysisSetup>& setup, const QExAbsPath& path, const std::wstring& name);
    static int32_t SelectionTypeID() { return 609; }

    const TQuRef<VOxAnalysisSetup>& GetSetup() const { return m_setup; }
    const std::wstring& GetName() const { return m_name; }

    bool CanDelete() const override; // also while its part is edited in an assembly
    // Renaming follows deleting, so a new condition in CanDelete restricts both.
    bool CanRename() const override { return CanDelete(); }
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;
    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override;
    bool IsThere() const override { return m_setup && QVxBrowserSelection::IsThere(); }
    // An empty setup counts as healthy here, while IsThere gives false for it; the two answer
    // different questions and have to be read together.
    bool IsHealthy() const override { return !m_setup || QVxPatientUtil::IsHealthy(m_setup); }
    TQuRef<TQuIDed> GetPatient() const override { return m_setup; }

private:
    TQuRef<VOxAnalysisSetup> m_setup;
    // The name given at construction; Rename passes the new one to its request and leaves this as
    // it was.
    std::wstring m_name;
};
