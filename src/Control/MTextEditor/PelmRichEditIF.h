// What the multi-line text editor asks its owner: the window around it, the state of the edited text, fields and sizes.
#pragma once

#include "MFC/Wnd.h"

class CMTextEditorState;

class PelmRichEditIF
{
public:
    virtual ~PelmRichEditIF() = default;

    virtual CWnd* GetParentDialog() = 0;
    virtual CMTextEditorState* GetStateBackPointer() = 0;
    virtual LRESULT SendMessageW(UINT message, WPARAM wParam, LPARAM lParam); // to the owner's window; 0 without one

    // Between a true and a false one, changes are the program's own and no edits. They nest.
    virtual void IgnoreEditorChange(bool ignore) {}
    virtual bool IsIgnoringChange() const { return false; }
    virtual void ChangeIsNotTyping(bool isLoading) = 0;

    virtual void UpdateButtonSettings() {}
    virtual bool ZeroWidth() const = 0; // the text has no fixed width
    virtual bool AddUnitInFontSizeMap(int twips) { return true; }
    virtual int ConvertMappedHeightToTwips(int height, bool isExact) { return height; }

    virtual uint16_t GetNextFieldID() { return 0; }
    virtual void SetCanHandleField(bool canHandle) {}
    virtual bool CanHandleField() const { return false; }
};

// The owner of a text control that runs without an editor around it.
class QVxStubRichEditOwnerIF : public PelmRichEditIF
{
public:
    QVxStubRichEditOwnerIF(CWnd* parent, CMTextEditorState* state) : m_parent(parent), m_state(state) {}

    CWnd* GetParentDialog() override { return m_parent; }
    CMTextEditorState* GetStateBackPointer() override { return m_state; }

    void IgnoreEditorChange(bool ignore) override;
    bool IsIgnoringChange() const override { return m_ignoreCount > 0; }
    void ChangeIsNotTyping(bool isLoading) override { m_isLoading = isLoading; }

    bool ZeroWidth() const override { return m_hasNoWidth; }

    // --- For other modules
    bool ChangeIsNotTyping() const { return m_isLoading; }
    void ZeroWidth(bool hasNoWidth) { m_hasNoWidth = hasNoWidth; }

private:
    CWnd* m_parent;             // not owned
    CMTextEditorState* m_state; // not owned
    int m_ignoreCount = 0;
    bool m_isLoading = false;
    bool m_hasNoWidth = false;
};
