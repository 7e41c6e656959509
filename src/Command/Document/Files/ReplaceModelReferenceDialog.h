// Lists the models to which a document refers, and lets the user choose another file for each. It only collects the
// choices: whoever derives from it says what can be chosen, and does afterwards what was.
#pragma once

#include "Command/Document/Files/RMRListCtrl.h"
#include "Control/Common/ResizableDlg.h"
#include "Pravik/Button.h"

class QVxReplaceModelReferenceDialog : public QVxResizableDlg
{
    DECLARE_DYNAMIC(QVxReplaceModelReferenceDialog)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxReplaceModelReferenceDialog(ZOxSceneDoc* document);

    // What the document refers to, and what was chosen for that: files with the names of representations behind them.
    static void GetTopLevelModelReference(const ZOxSceneDoc& document, QVxModelReferenceMap& references);
    void GetChangedModelReference(QVxModelReferenceMap& references) const; // also after OK has closed the dialog

    QVxRMRListCtrl& GetList() { return m_list; }
    void EnableExploreButton(bool enable);
    void UIA_OnCellLeftClick(int row, int column);

    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnGetMinMaxInfo(MINMAXINFO* info);

protected:
    void DoDataExchange(CDataExchange* exchange) override;

    // The filter and the default extension of the prompt for a file of the type (JAxPath).
    virtual void GetFileDialogTexts(int fileType, std::wstring& filter, std::wstring& extension) = 0;
    virtual bool AcceptFile(const std::wstring& /*path*/, const std::wstring& /*newPath*/, const QVxRMRItemData&)
    {
        return true;
    }
    virtual const wchar_t* GetPrompterId() const { return nullptr; } // of a question before a file is taken
    virtual bool CanReplace(ZOxSceneDoc& document, const std::wstring& path) = 0; // whether it can take the place

    ZOxSceneDoc* GetDocument() const { return m_document; }

private:
    void OnExplore();
    bool PromptForFile(const QVxRMRItemData& record, std::wstring& path, std::wstring& rep);
    bool IsAccepted(const QVxRMRItemData& record, const std::wstring& path, std::wstring& rep);

    ZOxSceneDoc* m_document; // not owned
    QojButton m_explore;
    QVxRMRListCtrl m_list;
    QVxModelReferenceMap m_confirmed;
};
