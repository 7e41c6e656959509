// The text control as the dialogs use it: fractions are stacked while they are typed, or by command, and percent codes
// become the signs that they stand for.
#pragma once

#include "Control/MTextEditor/PelmRichEdit.h"

class CScaleCorrection;

class CPelmTextEdit : public CPelmRichEdit
{
    DECLARE_MESSAGE_MAP()

public:
    // Objects that map heights and lengths to the document's units; not owned.
    void SetFontScaleCorrection(CScaleCorrection* correction) { m_fontScale = correction; }
    void SetUnitsScaleCorrection(CScaleCorrection* correction) { m_unitsScale = correction; }

    // Whether the selection can be stacked, or is one stack, which can be unstacked.
    int CanStack(int* isStack = nullptr, bool ignoreFields = false);
    void OnStack(); // or unstacks
    void HandleAutoStack();

    void OnStackProperties();
    void OnClearFormatting();
    void OnRemoveParagraphMarks();
    void RemoveParagraphMarks();
    void ReplaceSelEx(const CString& text, bool canUndo) { ReplaceSel(text.c_str(), canUndo); }
    BOOL OnChange();
    void OnRightMenuPopup(CMenu* menu) override;

    static CString TranslateMetaCharacter(const CString& text); // a code of three characters; empty: it stays

    // --- For other modules
    int SelectionIsStack();                     // and nothing else
    int GetNonStackedSelectionTwipSize() const; // the height of text that doesn't belong to stacks, -1: there is none
    static CString RichTextTab() { return kRichTextTab; }
    static CString RichTextNonBreakingSpace() { return L"\\~"; }
    static CString RichTextDegreeSymbol();
    static CString RichTextPlusMinusSymbol();
    static CString RichTextDiameterSymbol() { return kDiameterCode; }

private:
    bool StackSelection(const CString& text);
    void ProcessMetaCharactersAroundSelection();

    CScaleCorrection* m_fontScale = nullptr;
    CScaleCorrection* m_unitsScale = nullptr;
};
