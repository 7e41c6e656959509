// How notes tell the number of the features that they stand for: its wording, and what is counted.
#pragma once

#include "Command/DimensionFormat/NoteTextDlg.h"
#include "Pravik/Button.h"

class QVxFontCodes;

class QVxQuantityNoteDlg : public QVxNoteTextDlg
{
    DECLARE_MESSAGE_MAP()

public:
    struct Kind
    {
        UINT text;
        ZExNoteSetting note, definition;
        std::wstring (*getToken)();
        UINT tokenBitmap;
        UINT ofFeature, ofFace; // buttons
        int featureValue;       // of the first; the other one stands for 1 less that
    };

    ~QVxQuantityNoteDlg() override;

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    QVxQuantityNoteDlg(UINT templateId, const Kind& kind, QVxDimStylesData& data, ZOxSceneDoc* document, CWnd* parent,
                       CCmdTarget* notifyTarget);

    void SetKind(const Kind& kind) { m_kind = &kind; } // before the dialog opens

    QVxRichEditCtrl& GetTextControl() override { return m_richEdit; }
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnInsertQuantityToken();

    const Kind* m_kind;
    std::unique_ptr<QVxFontCodes> m_fonts;
    QVxRichEditCtrl m_richEdit;
    QojButton m_quantityTokenButton;
};

class QVxEditQtyNoteDlg : public QVxQuantityNoteDlg // of holes, or of slots
{
public:
    QVxEditQtyNoteDlg(QVxDimStylesData& data, ZOxSceneDoc* document, CWnd* parent, CCmdTarget* notifyTarget);

    void SetIsSlot(bool isSlot); // before the dialog opens
};

class QVxEditPunchQtyNoteDlg : public QVxQuantityNoteDlg
{
public:
    QVxEditPunchQtyNoteDlg(QVxDimStylesData& data, ZOxSceneDoc* document, CWnd* parent, CCmdTarget* notifyTarget);
};
