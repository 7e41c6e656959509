// The sections that a stored analysis has found, with a row for each, and what the user does with them.
#pragma once

#include "Command/Analysis/CrossSection/CrossSectionPages.h"
#include "JAx/Async.h"
#include "MFC/ImageList.h"
#include "VeqNative/XtraTreeList.h"
#include "ky/Analysis/SectionAnalysis.h"

class QVxATCSListCtrl : public VEQxXtraTreeList
{
public:
    bool CreateOver(CWnd& page, UINT placeholderId); // in its place
    void AddColumnWithFont(int column, const std::wstring& title, int width);
};

class QVxATAnalysisResultPage : public CrossSectionPage, private TQuTxnObserver, private JAxQOxAsyncSupport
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

    // The model has other sections now.
    void OnPostCommit(const TQuTxn&) override { RefreshLater(); }
    void OnPostAbort(uint32_t) override { RefreshLater(); }
    void OnPostUndo(const TQuTxn&) override { RefreshLater(); }
    void OnPostRedo(const TQuTxn&) override { RefreshLater(); }
    void RefreshLater(); // once for all that one message changes

    const Info& GetSection(int row) const { return m_sections.at(row); }
    void UpdateRow(int row);
    void WriteValues(int row);

    void Filter(UINT buttonId, const std::function<bool(const KYxATCSSectionAnalysisInfo&)>& isShown);
    void OnHideAll();
    void OnShowAll();
    void OnShowBeyondLimits();
    void UncheckFilters(UINT except = 0);
    void OnShownSectionsChanged();
    void UpdateViews() const;
    LRESULT OnCellClick(WPARAM wParam, LPARAM cell);
    void OnRowOffset(NMHDR* header, LRESULT* result);
    void OnCompute();
    void OnExport();
    void OnColumns();

    QVxATCSListCtrl m_list;
    TQuRef<KYxATCSConstraint> m_constraint; // of the rows; empty until there are some
    std::vector<Info> m_sections;           // by their rows
    bool m_isRefreshedLater = false;
};
