// What the dialogs have in common in which users word notes: a text of letters, symbols, and tokens that stand for
// values of the feature. A token is a name in angle brackets; Backspace takes all of it.
#pragma once

#include "Command/Text/RichEditCtrl.h"
#include "Control/Picker/CharacterPopup.h"
#include "QvSrv/Dimension/DimStylesData.h"
#include "WJ/Dialog.h"

class ZOxSceneDoc;

class QVxNoteTextDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;

protected:
    // The data belong to the caller, or to the derived class.
    QVxNoteTextDlg(UINT templateId, QVxDimStylesData& data, ZOxSceneDoc* document, CWnd* parent,
                   CCmdTarget* notifyTarget);

    virtual QVxRichEditCtrl& GetTextControl() = 0; // its usual format is that of letters
    virtual void OnTextChange() {}                 // by the user

    void InsertToken(const std::wstring& token);
    void DoDataExchange(CDataExchange* exchange) override;

    QVxDimStylesData& GetData() const { return m_data; }
    ZOxSceneDoc* GetDocument() const { return m_document; }

private:
    void Insert(const std::wstring& text, const CHARFORMAT2W& format);
    CHARFORMAT2W GetLetterFormat();
    void OnControlChange(UINT id);
    void OnTextNotify(NMHDR* header, LRESULT* result); // what the text changes by itself
    void OnSelChange(NMHDR* header, LRESULT* result);
    BOOL OnCharacterPicked(QVxCharDesc* character);

    QVxDimStylesData& m_data;
    ZOxSceneDoc* const m_document;
    QVxCharInfo m_symbols;
    std::unique_ptr<QVxCharacterPopup> m_characterPopup;
    bool m_isFormatting = false; // the dialog itself changes the text or its formats
};
