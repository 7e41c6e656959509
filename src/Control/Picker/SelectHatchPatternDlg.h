// Shows the hatch patterns of a document: the user picks one, ticks those that are offered to him, and loads or exports
// some.
#pragma once

#include "Control/Picker/LoadHatchPatternDlg.h"

// Hears immediately before and after a dialog changes the patterns of the document.
class IQVxSelectHatchPatternDlgParent
{
public:
    virtual ~IQVxSelectHatchPatternDlgParent() = default;
    virtual void OnPatternsChanging() = 0;
    virtual void OnPatternsChanged() = 0;
};

class CSelectHatchPatternListCtrl : public CPickListCtrl
{
public:
    enum Column
    {
        Tick,
        Name,
        Description,
    };

    explicit CSelectHatchPatternListCtrl(ZOxSceneDoc* document) : m_document(document) {}

protected:
    bool IsPickedBy(int column) const override { return column != Tick; }
    int Compare(uintptr_t first, uintptr_t second, int column, bool isAscending) const override;

private:
    ZOxSceneDoc* const m_document;
};

class QVxSelectHatchPatternDlg : public QVxStylesDlg, private IQVxLoadHatchPatternDlgParent
{
    DECLARE_MESSAGE_MAP()

public:
    // The parent may be null.
    QVxSelectHatchPatternDlg(IQVxSelectHatchPatternDlgParent* parent, ZOxSceneDoc* document, uint32_t current);

    uint32_t GetSelectedPattern() const { return m_current; }

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;
    void OnOK() override;

private:
    void OnPatternsChanging() override;
    void OnPatternsChanged() override;

    void FillList();
    void SelectCurrent();
    void TakeCurrent();
    uint32_t GetId(int row) const { return static_cast<uint32_t>(m_list.GetItemData(row)); }
    void Tick(int row, bool isTicked);

    void OnLoad();
    void OnExport();
    void OnListChanged(NMLISTVIEW* change, LRESULT* result);

    IQVxSelectHatchPatternDlgParent* const m_parent;
    ZOxSceneDoc* const m_document;
    KUxHatchPatternManager* const m_manager;
    uint32_t m_current;
    std::vector<uint32_t> m_offered;
    bool m_isTicking = false;
    QojButton m_load, m_export;
    CSelectHatchPatternListCtrl m_list;
    HatchPreviewCtrl m_preview;
};
