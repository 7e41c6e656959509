// Asks what is sent to the 3D print service, and how large it becomes. The scale and the three sizes belong together:
// whoever types one of them changes the others. What was chosen is kept in QVx3DPrintContext.
#pragma once

#include "Command/Document/Print/ScaleEdit.h"
#include "MFC/Button.h"
#include "MFC/ComboBox.h"
#include "WJ/Dialog.h"

class ZOxSceneDoc;

class QVxSendTo3DPrintServiceDialog : public QVxDialog
{
    DECLARE_DYNAMIC(QVxSendTo3DPrintServiceDialog)
    DECLARE_MESSAGE_MAP()

public:
    QVxSendTo3DPrintServiceDialog(); // for the document that is edited

    BOOL OnInitDialog() override;
    void OnOK() override;
    BOOL PreTranslateMessage(MSG* message) override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    struct Size
    {
        explicit Size(const QVxSendTo3DPrintServiceDialog& dialog) : edit(dialog.m_unitManager, dialog.m_unit) {}

        QVxRealEditCtrl edit;
        double ofModel = 0; // centimetres
    };

    std::array<QVxRealEditCtrl*, 4> GetEdits() { return {&m_scaleEdit, &m_length.edit, &m_width.edit, &m_height.edit}; }

    // --- What it shows
    void LoadSizes(); // of what is printed now
    void ShowStored();
    void ShowScale();
    void ShowSize(Size& size, const CString& unit);
    void ShowSizes(Size* typed = nullptr); // all but the one that the user has typed
    void Write(QVxRealEditCtrl& edit, double value, const CString& text);
    CString GetUnitOf(Size& size); // in which it is shown

    // --- What the user does
    void OnScaleChanged();
    void OnSizeChanged(Size& size);
    void OnLengthChanged() { OnSizeChanged(m_length); }
    void OnWidthChanged() { OnSizeChanged(m_width); }
    void OnHeightChanged() { OnSizeChanged(m_height); }
    void OnPrintChoice();
    void OnOptions();
    void OnPreview();

    bool IsScaleValid();
    static bool IsSizeValid(Size& size);
    bool MustStay(); // tells the user why
    void Commit();

    ZOxSceneDoc* m_document;
    TQuRef<KYxUnitManager> m_unitManager;
    KYxUnitComplex m_unit;
    CString m_documentUnit;
    CButton m_all, m_selected;
    CComboBox m_fileType;
    CScaleEdit m_scaleEdit;
    Size m_length, m_width, m_height; // along X, Z and Y
    double m_scale = 1;
    bool m_isWriting = false; // what changes now was not typed
    bool m_hasGeometry = true;
};
