// The sections that a stored analysis has found, with a row for each, and what the user does with them.
#pragma once

#include "Command/Analysis/CrossSection/CrossSectionPages.h"
#include "MFC/ImageList.h"
#include "VeqNative/XtraTreeList.h"
#include "ky/SectionAnalysis.h"

class QVxATCSListCtrl : public VEQxXtraTreeList
{
public:
    bool CreateOver(CWnd& page, UINT placeholderId); // in its place
    void AddColumnWithFont(int column, const std::wstring& title, int width);
};

class QVxATAnalysisResultPage : public CrossSectionPage
{
    DECLARE_MESSAGE_MAP()

public:
    QVxATAnalysisResultPage(QVxATCrossSectionDialog& dialog, QVxATCrossSectionData& data);
    ~QVxATAnalysisResultPage() override;

    BOOL OnInitDialog() override;
    void UpdateFromData() override { RefreshResults(); }
    void RefreshResults(); // from the stored analysis

private:
    using Info = KYxATCSConstraint::Info;

    void AddColumns();
    std::vector<int> LoadColumnOrder() const; // empty: the user has none
    void SaveColumnOrder() const;

    bool IsCurrent() const; // the rows are those of the model, which may have changed
    void UpdateRow(const KYxATCSSectionAnalysisInfo& section, int row);
    void WriteValues(const KYxATCSSectionAnalysisInfo& section, int row);
    void UpdateComputeButton();

    template <class IsShown> void ShowSections(UINT buttonId, const IsShown& isShown);
    void OnHideAll();
    void OnShowAll();
    void OnShowBeyondLimits();
    void UncheckFilters(UINT except = 0);
    void OnShownSectionsChanged();
    LRESULT OnCellClick(WPARAM wParam, LPARAM cell);
    void OnRowOffset(NMHDR* header, LRESULT* result);
    void OnCompute();
    void OnExport();
    void OnColumns();
    void OnDestroy();

    QVxATCSListCtrl m_list;
    TQuRef<KYxATCSConstraint> m_constraint; // of the rows; empty until there are some
    std::vector<Info> m_sections;           // by their rows
};
