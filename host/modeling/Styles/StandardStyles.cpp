// The styles of drafting standards: one page, on which users change their description.
#include "JAx/ScopedFlag.h"
#include "MFC/Edit.h"
#include "QvSrv/Style/StyleRequests.h"
#include "Styles/Resources.h"
#include "Styles/StyleTypes.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"

namespace {

class StandardPage : public QVxStylesPropertyPage
{
public:
    StandardPage() : QVxStylesPropertyPage(IDD_STANDARD_PAGE) {}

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

    void SetIsDirty(bool isDirty) override
    {
        m_isDirty = isDirty;
        QVxStylesPropertyPage::SetIsDirty(isDirty);
    }
    bool IsDirty() const override { return m_isDirty; }

protected:
    void DoDataExchange(CDataExchange* exchange) override
    {
        DDX_Control(exchange, IDC_STANDARD_DESCRIPTION, m_description);
    }
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        if (LOWORD(wParam) == IDC_STANDARD_DESCRIPTION && HIWORD(wParam) == EN_CHANGE && !m_isShowing)
            SetIsDirty(true);
        return QVxStylesPropertyPage::OnCommand(wParam, lParam);
    }

private:
    CEdit m_description;
    bool m_isShowing = false; // a style's description, which is no edit
    bool m_isDirty = false;
};

class StandardSheet : public QVxStylesPropertySheet
{
public:
    StandardSheet() { AddPage(&m_page); }

    void InitPages() override
    {
        if (const auto style = TQuRefCast<ZExStandardStyle>(m_style); style && m_page.m_hWnd)
            m_page.Show(*style);
        SetIsDirty(false);
    }

    bool IsWorthSaving() override
    {
        return IsDirty() && m_style && m_page.GetDescription() != CString(m_style->GetStyleDescription());
    }

    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override
    {
        const SmartPtr<QVxStandardSubStyleRequestBase> request = MakeRequest(data);
        request->SetDescription(m_page.GetDescription());
        const JAxResult result = document->ProcessChangeRequest(*request);
        if (result.IsError())
            return result;
        m_style = data.m_style = request->GetStyle();
        SetIsDirty(false);
        return result;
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

private:
    SmartPtr<QVxStandardSubStyleRequestBase> MakeRequest(const QVxStylesRequestData& data) const
    {
        const auto style = TQuRefCast<ZExStandardStyle>(data.m_style);
        ZExStandardData values = style ? style->GetData() : ZExStandardData();
        values.basis = m_basis.value_or(values.basis);
        if (data.m_kind == QVxStylesRequestData::NewStyle)
            return MakeCounted<QVxNewStandardSubStyleRequest<ZExStandardStyle>>(data.m_name, values, data.m_standard);
        return MakeCounted<QVxUpdateStandardSubStyleRequest<ZExStandardStyle>>(
            style, values, data.m_kind == QVxStylesRequestData::Rename ? data.m_name : std::wstring());
    }

    StandardPage m_page;
    std::optional<ZExStandardData::EBasis> m_basis; // of a new standard; none: that of the one from which it is made
};

const StyleType standards(ZExStandardStyle::m_sStandardCollectionName, MakeStyleSheet<StandardSheet>,
                          {.isActiveAllowed = true});

} // namespace
