// Times and memory while the application runs: windows that show them after each step, and a log into which they write.
#pragma once

#include "DebugCommands/Group/DebugWindow.h"
#include "MFC/ComboBox.h"
#include "MFC/ListCtrl.h"
#include "MFC/TreeCtrl.h"
#include "ZOSrv/SegmentStats.h"
#include "ZOSrv/TxnStages.h"

#include <fstream>

class PerfInfoDetailsDlg;
class PerfInfoDlg;

class PerfInfo
{
public:
    enum EOption : uint32_t
    {
        Append = 1,
        // The windows that follow this stage write their record after it.
        AfterIdle = 1 << ZOxTxnStage::Idle,
        AfterIdentified = 1 << ZOxTxnStage::Identified,
        AfterPaint = 1 << ZOxTxnStage::Paint,
        AfterCycle = 1 << ZOxTxnStage::Cycle,
        OnlyChanges = 32, // but only when it isn't the same as before
    };

    static PerfInfo& Get();

    bool IsLogOpen() const { return m_log.is_open(); }
    uint32_t GetOptions() const { return m_options; }
    bool OpenLog(const std::wstring& file, uint32_t options); // false: it couldn't be opened
    void CloseLog();
    void WriteToLog(const std::wstring& text); // what can't be written ends the log, and the user is told

    void ShowLogDialog();

private:
    friend class PerfInfoDetailsDlg;
    friend class PerfInfoDlg;

    void Register(PerfInfoDetailsDlg* dialog);
    void Unregister(PerfInfoDetailsDlg* dialog);
    void OnStage(ZOxTxnStage::EStage stage);

    std::ofstream m_log;
    std::wstring m_file;
    uint32_t m_options = 0;
    std::vector<PerfInfoDetailsDlg*> m_details; // in the order in which they were opened
    PerfInfoDlg* m_logDialog = nullptr;         // there is one at most
};

// Opens and closes the log.
class PerfInfoDlg : public QVxDebugWindow
{
    DECLARE_MESSAGE_MAP()

public:
    PerfInfoDlg(CWnd* parent, const std::wstring& file);

    void EnableControls(); // whether there is a log has changed
    void OnDestroy();

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnOpen();
    void OnClose();

    static constexpr int kOptions = 6;
    int m_options[kOptions]{};
    CString m_file;
};

// Shows how long the stages of the last step took, or what each document keeps in memory.
class PerfInfoDetailsDlg : public QVxDebugWindow
{
    DECLARE_MESSAGE_MAP()

public:
    enum EMode
    {
        Timings,
        MemoryBySegment,
    };

    PerfInfoDetailsDlg(CWnd* parent, EMode mode);

    void OnStage(ZOxTxnStage::EStage stage);
    void OnDestroy();

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void Fill();
    void FillTree();
    void AddRow(const wchar_t* label, const std::wstring& value);
    void OnStageChosen();
    void OnSegmentSelected(NMHDR* header, LRESULT* result);
    void OnWrite();
    void Write(bool isOwnAccord);
    std::wstring GetHeader() const;
    std::wstring GetRecord() const;
    void WriteLevel(std::wstring& text, HTREEITEM item, size_t depth) const;

    CTreeCtrl m_tree;
    CListCtrl m_list;
    CComboBox m_stages;
    int m_stage = ZOxTxnStage::Cycle;
    CString m_comment;
    int m_writesHeader = TRUE;
    const EMode m_mode;
    bool m_isFilling = false;
    std::vector<TQuSegmentStats::Usage> m_segments; // an item's data is the index
    std::wstring m_lastRecord;
};
