// The sheets of styles that a standard offers for its symbols: a page each, with boxes for the styles that the edited
// one uses and buttons that lead to these.
#pragma once

#include "Control/Styles/StylesPropertySheet.h"
#include "Control/ValueEntry/CommittingCtrl.h"
#include "JAx/ScopedFlag.h"
#include "MFC/Edit.h"
#include "Pravik/Button.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Controls/ComboBox.h"

#include <concepts>

// What the page shows is written into the style only when it is saved.
class QVxSubStylePage : public QVxStylesPropertyPage
{
public:
    // A box with the styles of a collection, and the button beside it.
    struct Choice
    {
        UINT boxId, buttonId;
        std::string collection;
        uint32_t tipId; // a message for the button
    };

    static constexpr UINT kNoDescription = 0;

    QVxSubStylePage(UINT templateId, UINT descriptionId, const std::vector<Choice>& choices);

    bool HasDescription() const { return m_descriptionId != kNoDescription; }
    CString GetDescription() const;
    void SetDescription(const CString& text) { m_description.SetWindowText(text); }

    void SetIsDirty(bool isDirty) override;
    bool IsDirty() const override { return m_isDirty; }
    void OnRefreshDialog() override; // the styles may have changed

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

    // False when the document lacks the style: another one is shown then, and saving takes that.
    bool ShowStyle(size_t choice, const KUxStyleLink& style);
    void TakeStyle(size_t choice, KUxStyleLink& style) const;

    // Whether what was typed can be taken, of those fields that can be used. When it is final, it is, or the user gets
    // one message and is back at the field.
    bool AreTaken(const std::vector<QVxCommittingCtrl*>& fields, bool isFinal) const;

    // What else tells of the user's edits: a change of a box or text, or a click on a button.
    virtual bool IsEdit(UINT id, UINT notification) const { return false; }

    bool m_isShowing = false; // a style: no change is an edit

private:
    struct Box
    {
        Choice choice;
        ZOxComboBoxWithTip box;
        QojButton button;
    };

    std::vector<std::unique_ptr<Box>> m_boxes;
    const UINT m_descriptionId;
    CEdit m_description;
    bool m_isDirty = false;
};

// `Page::Show` shows the values of a style, and tells whether it has found all that it uses. `Page::Store` writes them.
template <class Style, class Page> class QVxSubStyleSheet : public QVxStylesPropertySheet
{
public:
    template <class... Arguments> requires std::constructible_from<Page, Arguments...>
    explicit QVxSubStyleSheet(Arguments... arguments) : m_page(arguments...)
    {
        AddPage(&m_page);
    }

    BOOL OnInitDialog() override { return InitWithoutTabs(); }

    using QVxStylesPropertySheet::InitPages;
    void InitPages() override
    {
        const TQuRef<Style> style = TQuRefCast<Style>(m_style);
        if (!style || !m_page.m_hWnd)
            return;
        const bool isWhole = m_page.Show(style->GetData());
        if (m_page.HasDescription())
            m_page.SetDescription(style->GetStyleDescription());
        SetIsDirty(false);
        m_page.SetIsDirty(!isWhole);
    }

    bool IsDirty() const override { return QVxStylesPropertySheet::IsDirty() || m_page.IsDirty(); }
    bool IsWorthSaving() override
    {
        const TQuRef<Style> style = TQuRefCast<Style>(m_style);
        if (!style || !m_page.m_hWnd || !m_page.UpdateStyleData(false))
            return IsDirty();
        typename Style::Data values = style->GetData();
        Store(values);
        return values != style->GetData() ||
               (m_page.HasDescription() && m_page.GetDescription() != CString(style->GetStyleDescription()));
    }
    void DiscardChanges() override
    {
        Forget();
        InitPages(); // or the next new style would have them
    }

    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override
    {
        if (!m_page.UpdateStyleData(true))
            return JAxResult(kWrongValues); // whoever renames a style hasn't asked yet
        const TQuRef<Style> style = TQuRefCast<Style>(data.m_style);
        typename Style::Data values = style ? style->GetData() : typename Style::Data();
        Store(values);
        SmartPtr<QVxStandardSubStyleRequestBase> request;
        if (data.m_kind == QVxStylesRequestData::NewStyle)
            request = MakeCounted<QVxNewStandardSubStyleRequest<Style>>(data.m_name, values, data.m_standard);
        else
            request = MakeCounted<QVxUpdateStandardSubStyleRequest<Style>>(
                style, values, data.m_kind == QVxStylesRequestData::Rename ? data.m_name : std::wstring());
        if (m_page.HasDescription())
            request->SetDescription(m_page.GetDescription());
        const JAxResult result = Process(document, request, values);
        if (result.IsError())
            return result; // the user's edits are still there
        m_style = data.m_style = request->GetStyle();
        Forget();
        return result;
    }

protected:
    virtual void Store(typename Style::Data& data) { m_page.Store(data); }
    virtual JAxResult Process(ZOxSceneDoc* document, const SmartPtr<QVxStandardSubStyleRequestBase>& request,
                              const typename Style::Data&)
    {
        return document->ProcessChangeRequest(*request);
    }

    Page m_page;

private:
    static constexpr uint32_t kWrongValues = 0x200402F1; // the user has seen a message of its own

    void Forget()
    {
        SetIsDirty(false);
        m_page.SetIsDirty(false);
    }
};
