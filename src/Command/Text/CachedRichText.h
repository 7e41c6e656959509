// The text control of the text formatting dialog. A preset keeps the edited string, which it stands for, as one text:
// the codes and fonts, and how the string is set. Its fields and links are kept beside it, and its angle belongs to the
// place.
#pragma once

#include "Command/Text/RichEditCtrl.h"
#include "Pravik/PresetEdit.h"
#include "QojUia/ControlAccessible.h"

#include <optional>

class QVxTextFormater;

class QVxFullCachedRichText : public QVxRichEditCtrl, public JEVxEditableInterface
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFullCachedRichText(QVxTextFormater& formater) : m_formater(formater) {}

    // What a preset gets, from the edited string as it is now. It holds until the control's text changes.
    void CacheRichText();
    void ClearRichText();                       // empties the control
    bool GetText(CString& text) const override; // empty unless it was cached

    // Fills the edited string. False, and it stays as it was, when the text is damaged. Otherwise UpdateControl has to
    // follow.
    bool SetText(const CString& text) override;
    bool CanSetText(const std::wstring& text) const;
    bool ResetUpdateControlFlag() { return std::exchange(m_needsUpdate, false); }

    std::wstring GetSuggestedPresetName() const; // from the first line
    void GetSimpleTextFromEditWindow(CString& text) const { text = GetTextUC(); }

    void UIA_OnCreate(); // once the control has its window

    // --- For other modules
    void SetUpdateControlFlag() { m_needsUpdate = true; }

private:
    std::wstring GenerateNamingStringFromKYxData() const;
    std::wstring GenerateNamingStringFromEditWindow() const;

    BOOL OnChange();
    void OnDestroy();

    QVxTextFormater& m_formater;
    std::optional<CString> m_cached;
    bool m_needsUpdate = false;
};

// The control as assistive programs see it. They read the letters, and write rich text.
class QVxFullCachedRichTextAccessible : public UiaControlAccessible<QVxFullCachedRichText>,
                                        public UiaAccessibleValueInterface
{
public:
    explicit QVxFullCachedRichTextAccessible(const QVxFullCachedRichText& text);

    EControlType GetControlTypeId() const override { return EditControl; }
    bool HasKeyboardFocus() const override { return true; }
    std::wstring GetValue() const override;
    void SetValue(const std::wstring& value) override;

    void PostValueChanged(); // the rich text

protected:
    std::wstring _GenerateAutomationId() const override;
};
