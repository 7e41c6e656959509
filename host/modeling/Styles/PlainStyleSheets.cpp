// The sheet of standards: one page, with what users change most.
#include "Control/Styles/StylesPropertySheet.h"
#include "JAx/ScopedFlag.h"
#include "MFC/Edit.h"
#include "QvSrv/Style/StyleRequests.h"
#include "Styles/Resources.h"
#include "Styles/StyleTypes.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"

namespace {

class PlainPage : public QVxStylesPropertyPage
{
public:
    PlainPage(UINT templateId, UINT editId) : QVxStylesPropertyPage(templateId), m_editId(editId) {}

    void SetIsDirty(bool isDirty) override
    {
        m_isDirty = isDirty;
        QVxStylesPropertyPage::SetIsDirty(isDirty);
    }
    bool IsDirty() const override { return m_isDirty; }

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        if (LOWORD(wParam) == m_editId && HIWORD(wParam) == EN_CHANGE && !m_isShowing)
            SetIsDirty(true);
        return QVxStylesPropertyPage::OnCommand(wParam, lParam);
    }

    bool m_isShowing = false; // a style's value, which is no edit

private:
    const UINT m_editId;
    bool m_isDirty = false;
};

class StandardPage : public PlainPage
{
public:
    StandardPage() : PlainPage(IDD_STANDARD_PAGE, IDC_STANDARD_DESCRIPTION) {}

    void Show(const ZExStandardStyle& style)
    {
        const JAxScopedFlag showing(m_isShowing);
        m_description.SetWindowText(style.GetStyleDescription());
    }
    CString GetDescription() const
    {
        CString text;
        m_description.GetWindowText(text);
        return text;
    }

private:
    void DoDataExchange(CDataExchange* exchange) override
    {
        DDX_Control(exchange, IDC_STANDARD_DESCRIPTION, m_description);
    }

    CEdit m_description;
};

template <class Style, class Page> class PlainSheet : public QVxStylesPropertySheet
{
public:
    PlainSheet() { AddPage(&m_page); }

    void InitPages() override
    {
        if (const TQuRef<Style> style = TQuRefCast<Style>(m_style); style && m_page.m_hWnd)
            m_page.Show(*style);
        SetIsDirty(false);
    }

    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override
    {
        const TQuRef<Style> style = TQuRefCast<Style>(data.m_style);
        const auto request = MakeRequest(style, data);
        const JAxResult result = document->ProcessChangeRequest(*request);
        if (result.IsError())
            return result;
        m_style = data.m_style = request->GetStyle();
        SetIsDirty(false);
        return result;
    }

protected:
    using Request = SmartPtr<QVxStandardSubStyleRequestBase>;
    using New = QVxNewStandardSubStyleRequest<Style>;
    using Update = QVxUpdateStandardSubStyleRequest<Style>;

    virtual void Store(typename Style::Data& data) = 0;

    virtual Request MakeRequest(const TQuRef<Style>& style, const QVxStylesRequestData& data)
    {
        typename Style::Data values = style ? style->GetData() : typename Style::Data();
        Store(values);
        if (data.m_kind == QVxStylesRequestData::NewStyle)
            return MakeCounted<New>(data.m_name, values, data.m_standard);
        return MakeCounted<Update>(style, values,
                                   data.m_kind == QVxStylesRequestData::Rename ? data.m_name : std::wstring());
    }

    Page m_page;
};

class StandardSheet : public PlainSheet<ZExStandardStyle, StandardPage>
{
public:
    bool IsWorthSaving() override
    {
        return IsDirty() && m_style && m_page.GetDescription() != CString(m_style->GetStyleDescription());
    }

    // The extra is the organisation on whose rules the new standard is based.
    TQuRef<ZOxStyle> CreateNewStyleExtra(ZOxSceneDoc* document, const TQuRef<ZOxStyle>& source, const CString& name,
                                         void* extra) override
    {
        m_basis = static_cast<ZExStandardData::EBasis>(*static_cast<const int*>(extra));
        const TQuRef<ZOxStyle> style = CreateNewStyle(document, source, name, {});
        m_basis.reset();
        return style;
    }
    using QVxStylesPropertySheet::CreateNewStyle;

private:
    void Store(ZExStandardData& data) override { data.basis = m_basis.value_or(data.basis); }

    Request MakeRequest(const TQuRef<ZExStandardStyle>& style, const QVxStylesRequestData& data) override
    {
        const Request request = PlainSheet::MakeRequest(style, data);
        request->SetDescription(m_page.GetDescription());
        return request;
    }

    std::optional<ZExStandardData::EBasis> m_basis; // of a new standard; none: that of the one from which it is made
};

template <class Sheet> std::unique_ptr<QVxStylesPropertySheet> Make(ZOxSceneDoc*)
{
    return std::make_unique<Sheet>();
}

const StyleType standards(ZExStandardStyle::m_sStandardCollectionName, &Make<StandardSheet>, {.isActiveAllowed = true});

} // namespace
