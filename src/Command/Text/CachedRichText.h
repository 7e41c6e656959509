// The text control of the text formatting dialog, whose contents a preset keeps as one text.
#pragma once

#include "Command/Text/RichEditCtrl.h"
#include "Pravik/PresetEdit.h"

class QVxTextFormater;

class QVxFullCachedRichText : public QVxRichEditCtrl, public JEVxEditableInterface
{
public:
    explicit QVxFullCachedRichText(QVxTextFormater& formater) : m_formater(formater) {}

    // The text that a preset gets: the one given, or that of the edited string.
    void CacheRichText(const CString& text);
    void ClearRichText();
    bool GetText(CString& text) const override; // empty after a change, until it is cached
    // Fills the edited string. False, and it stays as it was, when the text is damaged. Then UpdateControl has to
    // follow.
    bool SetText(const CString& text) override;

    std::wstring GetSuggestedPresetName() const;
    void GetSimpleTextFromEditWindow(CString& text) const;

    void SetUpdateControlFlag() { m_needsUpdate = true; }
    bool ResetUpdateControlFlag() { return std::exchange(m_needsUpdate, false); }

    void UIA_OnCreate();

private:
    QVxTextFormater& m_formater;
    CString m_cached;
    bool m_isCacheValid = false;
    bool m_needsUpdate = false;
};
