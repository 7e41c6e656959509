// Asks which styles of an older library to take over, and into which material library.
#pragma once

#include "Pravik/Button.h"
#include "WJ/Dialog.h"

class QVxMaterialStylesMigrationDlg : public QVxDialog
{
    DECLARE_DYNAMIC(QVxMaterialStylesMigrationDlg)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxMaterialStylesMigrationDlg(CWnd* parent = nullptr);

    // --- After OK
    std::wstring GetLegacyStylesFolder() const { return m_folder; }
    std::wstring GetTargetLibraryPath() const { return m_library; }
    bool MigratesAppearances() const { return m_migratesAppearances; }
    bool MigratesMaterials() const { return m_migratesMaterials; } // and the appearances that these need

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void OnOK() override;

private:
    void OnBrowseFolder();
    void OnBrowseLibrary();
    void OnClickMaterials();
    void ShowWhatFolderHas();
    void UpdateOK();
    bool IsTargetUsable() const; // else the user was told why not
    bool IsTicked(int box) const { return IsDlgButtonChecked(box); }

    CString m_folder, m_library;
    QojButton m_browseFolder, m_browseLibrary;
    bool m_migratesAppearances = false, m_migratesMaterials = false;
    const bool m_wasToGeneric; // as the option was before
};
