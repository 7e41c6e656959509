// Lists parameters that nothing needs, and lets the user say of each whether it goes.
#pragma once

#include "MFC/ListCtrl.h"
#include "WJ/Dialog.h"
#include "WyKernel/Scalar.h"

class QVxPurgeParamsDialog : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    enum EState : uint32_t
    {
        Purge = 0,
        Keep = 1,
    };

    explicit QVxPurgeParamsDialog(CWnd* parent);

    void Add(const TQuRef<KYxScalar>& parameter, EState state); // once
    bool IsEmpty() const { return m_entries.empty(); }
    std::vector<TQuRef<KYxScalar>> GetChosen() const; // that are to go

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    struct Entry
    {
        TQuRef<KYxScalar> parameter;
        EState state;

        bool operator==(const Entry&) const = default;
    };

    void OnItemChanging(NMHDR* header, LRESULT* result);
    void OnClick(NMHDR* header, LRESULT* result);
    void OnPurgeAll();
    void OnKeepAll();
    void Set(int index, EState state);

    std::vector<Entry> m_entries;
    CListCtrl m_list;
};
