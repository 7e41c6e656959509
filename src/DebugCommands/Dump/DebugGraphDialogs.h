// What the user chooses for the page that lists the nodes of a model: which of them it shows, and how it draws their
// dependencies. The dialogs keep that as long as the library is there.
#pragma once

#include "DebugCommands/Dump/DumpDocOptions.h"

// Keeps a record of settings. The user changes a copy, which counts once he has pressed OK.
template <class Record> class QVxDebugSettingsDlg : public QVxDialogWithFields<QVxDialog>
{
public:
    const Record& Get() const { return m_chosen; }

    void Ask()
    {
        m_edited = m_chosen;
        if (DoModal() == IDOK)
            m_chosen = m_edited;
    }

protected:
    explicit QVxDebugSettingsDlg(UINT templateId) : QVxDialogWithFields(templateId) {}

    Record m_edited;

private:
    Record m_chosen;
};

class QVxGraphPrefsDlg : public QVxDebugSettingsDlg<QVxDumpDocGraphOptions>
{
    DECLARE_MESSAGE_MAP()

public:
    QVxGraphPrefsDlg();
    static QVxGraphPrefsDlg& Shared();

private:
    void OnHelp();
};

class QVxNodeFiltersDlg : public QVxDebugSettingsDlg<QVxDumpDocNodeFilters>
{
public:
    QVxNodeFiltersDlg();
    static QVxNodeFiltersDlg& Shared();
};

void DeleteDebugGraphDialogs(); // both, with what was chosen. Nobody may use them any more
