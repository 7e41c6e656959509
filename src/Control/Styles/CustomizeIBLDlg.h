// The dialog that makes an environment from a picture, and shows what it looks like. The environment is registered when
// the user confirms it.
#pragma once

#include "Jo/ImageDesc.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"
#include "ZOUI/Controls/ImageStatic.h"
#include "ZOUI/Controls/MonitorSlider.h"

class ZOxIBLSource;

class QVxCustomizeIBLDlg : public QVxDialog, private ZOxMonitorSliderNotify
{
    DECLARE_DYNAMIC(QVxCustomizeIBLDlg)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCustomizeIBLDlg(CWnd* parent = nullptr);

    // After OK. Somebody else may have made an environment of the same name meanwhile; then that one is meant.
    const std::wstring& GetEnvironment() const { return m_id; }
    bool HasCreatedSource() const { return m_createdSource != nullptr; }

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnBrowse();
    void OnToneMappingClick() { RenderPreview(); }
    void OnPathKillFocus() { TakePath(); }
    void OnNameKillFocus() { TakeName(); }
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    void OnToolTipText(UINT id, NMHDR* header, LRESULT* result);
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);
    void OnDragStarted() override { m_isDragging = true; }
    void OnDragEnded() override { m_isDragging = false; }

    bool TakePath(); // what is typed. False: it is no picture of an environment
    bool TakeName();
    bool LoadSourceImage(const CString& path);
    void RefuseImage(UINT message); // 0: without telling why
    void SetName(const CString& name);
    void UpdateButtons();
    void ShowValues();
    void RenderPreview(bool findsExposure = false);
    bool CreateSource(); // false: it can't be saved; nothing is left of it then
    bool SaveSource(const std::wstring& folder);

    CString m_path, m_name;
    std::wstring m_id;
    JOxImageDesc m_image;
    Image m_picture; // the preview
    ZOxIBLSource* m_createdSource = nullptr;
    float m_exposure = 0;
    int m_rotation = 0;
    BOOL m_usesSkyBox = TRUE, m_usesToneMapping = TRUE;
    bool m_isImageValid = true, m_isNameValid = true;
    bool m_isDragging = false;

    QojButton m_browse, m_help;
    ZOxMonitorSlider m_exposureSlider, m_rotationSlider;
    ZOxImageStatic m_preview;
};
