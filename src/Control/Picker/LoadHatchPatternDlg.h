// Adds hatch patterns of a file to the document.
#pragma once

#include "Control/Picker/HatchPreviewCtrl.h"
#include "Control/Picker/LoadStylesDlg.h"

class KUxHatchPatternManager;

// Hears immediately before and after a dialog changes the patterns of the document.
class IQVxLoadHatchPatternDlgParent
{
public:
    virtual ~IQVxLoadHatchPatternDlgParent() = default;
    virtual void OnPatternsChanging() = 0;
    virtual void OnPatternsChanged() = 0;
};

class CLoadHatchPatternListCtrl : public CPickListCtrl
{
protected:
    // The rows stay in the order of the file.
    int Compare(uintptr_t, uintptr_t, int, bool) const override { return 0; }
};

class QVxLoadHatchPatternDlg : public QVxLoadStylesDlg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxLoadHatchPatternDlg(IQVxLoadHatchPatternDlgParent* parent, ZOxSceneDoc* document); // the parent may be null

    const std::vector<uint32_t>& GetLoadedPatterns() const { return m_loaded; } // that the document didn't have before

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OfferFiles() override;
    void ReadFile(const CString& path) override;
    void AddToDocument() override;
    void OnListChanged(NMLISTVIEW* change, LRESULT* result) override;

    static const Form kForm;

    IQVxLoadHatchPatternDlgParent* const m_parent;
    KUxHatchPatternManager* const m_manager;
    std::vector<KUxHatchPattern> m_patterns; // of the rows
    std::vector<uint32_t> m_loaded;
    CLoadHatchPatternListCtrl m_list;
    HatchPreviewCtrl m_preview;
};
