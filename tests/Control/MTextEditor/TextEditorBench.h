// A text control with all that an editor has, and texts written as a person sees them: fields stand in brackets, stacks
// in parentheses, "|" the caret or the end of the selection, and "^" its start.
#pragma once

#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/PelmTextEdit.h"
#include "Stage.h"

#include <gtest/gtest.h>

#include "LoadedLibrary.h"

// Sets up a live text control with its dialog, state, field list and an owner that records
// notifications, and translates between the control and a written notation. Show builds text,
// fields and selection from such a string, and Shown reads them back into one, so a test can
// compare two strings. Derived tests act on edit in between. The members depend on each other, so
// their order is part of the setup.
class TextEditorBench : public testing::Test
{
protected:
    class Owner : public QVxStubRichEditOwnerIF
    {
    public:
        using QVxStubRichEditOwnerIF::QVxStubRichEditOwnerIF;
        // Takes lParam for an NMHDR whatever the message is, so only notifications may arrive
        // here. The result is 1 if the code equals handled, which the control reads as dealt with,
        // and otherwise 0.
        LRESULT SendMessageW(UINT, WPARAM, LPARAM lParam) override
        {
            told.push_back(reinterpret_cast<const NMHDR*>(lParam)->code);
            return told.back() == handled;
        }
        std::vector<UINT> told;
        UINT handled = 0;
    };

    TextEditorBench()
    {
        edit.Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE | ES_WANTRETURN, CRect(0, 0, 380, 200), &stage, 7);
        dialog = std::make_unique<CMTextEditorDialog>(&owner, &edit);
        edit.SetParentDialog(dialog.get());
        edit.SetAllowedBehaviors(0x10000377);
        state.SetMTextFieldArray(&fields);
        edit.SetFocus();
    }
    // The window goes while the dialog, fields, owner and stage still exist, as members are
    // destroyed only after this body has run.
    ~TextEditorBench() override { edit.DestroyWindow(); }

    // The caller owns the result until InsertField succeeds; from then on it belongs to the field
    // list.
    static KYxTextField* NewField(const CString& text)
    {
        auto info = std::make_unique<KYxFieldInfo>();
        info->fieldText = text;
        return new KYxTextField(std::move(info), KYxTextField::TextParameter);
    }

    void Show(const CString& text)
    {
        edit.CleanupEditor();
        dialog->GetFieldCodesMap().clear();
        // Numbers start afresh with each text, so tests can rely on the first field having the id
        // 10.
        dialog->ForceNextFieldID(10);
        fields.clear();
        int caret = -1, anchor = -1;
        for (int at = 0; at < text.GetLength(); ++at) {
            // Marks add nothing to the control, so the length so far is the position they stand
            // for. In "a[1^0.0]|b" the field begins at 1, which puts the anchor at 2 and the caret
            // at 5.
            const int here = int(edit.GetTextLength());
            if (text[at] == L'|')
                caret = here;
            else if (text[at] == L'^')
                anchor = here;
            else if (text[at] != L'[')
                edit.CRichEditCtrl::ReplaceSel(CString(text[at]).c_str());
            else {
                // Marks inside are places in the field.
                const int end = text.Find(L']', at);
                CString shown;
                while (++at < end)
                    if (text[at] == L'|')
                        caret = here + shown.GetLength();
                    else if (text[at] == L'^')
                        anchor = here + shown.GetLength();
                    else
                        shown += text[at];
                edit.InsertField(NewField(shown));
            }
        }
        // Without "^" both ends are the caret, so nothing is selected.
        edit.SetSel(anchor < 0 ? caret : anchor, caret);
        edit.EmptyUndoBuffer();
        owner.told.clear();
    }

    CString Shown(bool withSelection = true) const
    {
        CHARRANGE selection;
        edit.GetSel(selection);
        CString result;
        // Runs one position past the last character, where a final "]" or "|" is written. At each
        // position "]" comes first, then the selection marks, then "[", so a caret between two
        // fields appears as "]|[".
        for (int at = 0, field = 0; at <= edit.GetTextLength(); ++at) {
            const int next = edit.GetFieldIdAt(at);
            if (field != next && field != 0)
                result += L']';
            if (withSelection && at == selection.cpMin && selection.cpMin != selection.cpMax)
                result += L'^';
            if (withSelection && at == selection.cpMax)
                result += L'|';
            if (field != next && next != 0)
                result += L'[';
            field = next;
            const CString character = edit.Mid(at, 1);
            // A stack is a single character in the control; its text comes from the object behind
            // it.
            if (const auto stack = edit.GetSpecialCharObjectAt(at))
                result += L'(' + stack->GetText() + L')';
            else
                result += character == L"\r" ? L"\n" : character;
        }
        return result;
    }

    LoadedLibrary library;
    Stage stage;
    CMTextEditorState state;
    // Needs the addresses of stage and state, which are therefore declared above it.
    Owner owner{&stage, &state};
    QVxFieldList fields;
    CPelmTextEdit edit;
    std::unique_ptr<CMTextEditorDialog> dialog;
};
