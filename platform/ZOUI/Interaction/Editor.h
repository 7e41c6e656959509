// The input for a text.
#pragma once

#include "ZOUI/Interaction/Input.h"

struct WAxEditorFactories
{
    static constexpr wchar_t c_strDefault[] = L"Default";
};

class WAxEditor : public WAxInput
{
public:
    WAxEditor(WAxInteractor* interactor, std::wstring name, WAxToken token = {},
              std::wstring factory = WAxEditorFactories::c_strDefault)
        : WAxInput(interactor, std::move(name), std::move(token), EditorInput), m_factory(std::move(factory))
    {
    }

    std::wstring Type() const override { return L"Editor"; }
    std::wstring Factory() const override { return m_factory; }
    WAxToken Value() const override { return m_text; }
    bool Satisfied() const override { return !m_text.empty(); }

    const std::wstring& Get() const { return m_text; }
    void Set(const std::wstring& text, WAxInputView* view = nullptr) { Change(text, view, WAxInputView::AllViews); }
    void Set_Old(const std::wstring& text, uint32_t kinds) { Change(text, nullptr, kinds); }
    bool IsEnabled() const { return !Disabled(); }
    void Enable_Old(bool enable) { Disabled(!enable); }

    void ExportProperties(KUxXmlElement& element, const WAxEventArgs* args) const override;
    bool ImportProperties(const KUxXmlElement& element, std::wstring* error) override;

protected:
    virtual void Change(const std::wstring& text, WAxInputView* view, uint32_t kinds);

private:
    std::wstring m_factory;
    std::wstring m_text;
};
