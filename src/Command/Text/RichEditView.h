// Views of formatted texts: one that other modules put into their windows, whose text may hold buttons, and one that
// only stands between text code and a text control.
#pragma once

#include "Command/Text/RichEditCtrl.h"
#include "MFC/RichEditView.h"

class CMenu;

enum ETextInputMode
{
    InsertText = 0,
    OverwriteText = 1,
};

// A button in a text, where it takes the place of one character.
class QVxTextBtn : public TextObject
{
public:
    static const JAxGUID kClassId;

    void SetText(const std::wstring& text);
    const std::wstring& GetText() const { return m_text; }
    void SetValue(int value) { m_value = value; } // what it stands for
    int GetValue() const { return m_value; }
    void SetSize(SIZE size);

    SIZE GetSize() const override { return m_size; }
    void Draw(HDC dc, const RECT& place, bool isSelected) override;
    JAxGUID GetClassId() const override { return kClassId; }
    std::string Save() const override;
    bool Load(std::string_view data) override;

private:
    std::wstring m_text;
    int m_value = 0;
    SIZE m_size{40, 16};
};

class QVxRichEditView : public CRichEditView
{
    DECLARE_MESSAGE_MAP()

public:
    static bool CanPaste(); // text only

    void OnUpdateUIPopup(CMenu& menu);

    // --- For other modules
    ETextInputMode GetInputMode() const { return m_inputMode; }
    // Without undo; the format is one of `QVxRichEditUtil::BuildCharFormat`.
    void InsertFormattedText(const CString& text, const CHARFORMAT2W& format);
    // At the start of the selection; the caret comes behind it. What is typed there isn't protected.
    std::shared_ptr<QVxTextBtn> InsertButtonObject(const CString& caption, int value, CSize size, CHARFORMAT2W format);

protected:
    void PreSubclassWindow() override;

private:
    // Takes nothing but text.
    class Callback : public IRichEditOleCallback
    {
    public:
        explicit Callback(QVxRichEditView& view) : m_view(view) {}
        RichEditAnswer QueryAcceptData(const RichEditData& data, UINT& format, bool isImporting) override;

    private:
        QVxRichEditView& m_view;
    };

    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnRButtonUp(UINT keys, CPoint point);
    void OnEditCommand(UINT id);

    Callback m_callback{*this};
    ETextInputMode m_inputMode = InsertText;
};

class JUWxQVxRichEditView
{
public:
    QVxRichEditCtrl* GetRichEditCtrl() const { return m_control; }

    CWnd* SetFocus() { return m_control ? m_control->SetFocus() : nullptr; } // the window that had it

    // --- For other modules
    void SetRichEditCtrl(QVxRichEditCtrl* control) { m_control = control; } // not owned
    void SetPaperSize(CSize size) { m_paperSize = size; }
    CSize GetPaperSize() const { return m_paperSize; }
    void InsertFormattedText(const CString& text, const CHARFORMAT2W& format)
    {
        m_control->InsertFormattedText(text, format);
    }
    void SetCharFormat(const CHARFORMAT2W& format) { m_control->SetSelectionCharFormat(format); }
    void Invalidate()
    {
        if (m_control)
            m_control->Invalidate();
    }

private:
    QVxRichEditCtrl* m_control = nullptr;
    CSize m_paperSize{0, 0};
};

namespace QVxRichEditUtil {

// Whether a field may replace what is selected.
bool CanBeInserted(const JUWxQVxRichEditView& view);
bool CanBeInserted(const QVxRichEditView& view);

} // namespace QVxRichEditUtil
